#pragma once

#include <vector>

#include "game/chara/sd_chara_data.h"
#include "game/minigame/common/chara_param.h"
#include "platform/core/component.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGCharaIcon;

// An idol in a play. Each game derives its own kind.
class MGCharData {
 public:
  virtual ~MGCharData() = default;

  // ---- her passion as a share of the most that she can have; her score so far
  float mPassion() const;
  int mScore() const;

  // Each returns what her buffs add, and shows it on her icon.
  float AddPassion(float passion);
  // Adds the plain score: the score formula has her buffs in it.
  float AddScore(float score);
  // What AddPassion would bring.
  float GetCalcAddPassion(float passion) const;

  void Change3DEmotion(int type);
  void Reset3DEmotion();
  void SetIconData(const platform::Ref<MGCharaIcon>& icon) { mIconData = icon; }

  platform::Shared<MGCharcterParam> mMGCharcterParam = std::make_shared<MGCharcterParam>();
  platform::Ref<Vexa::Common::SDCharacter> mCharaManager;
  int mEmotionType = 0;
  platform::Ref<MGCharaIcon> mIconData;
  int mCharaId = 0;
  platform::Shared<const HttpRequest::Chara::SvCharaBase> mBaseData;
};

// The idols of a play in the order in which they stand.
class MGCharaManager : public platform::Component {
 public:
  using Idol = platform::Shared<MGCharData>;
  using Idols = std::vector<Idol>;

  virtual void Init() { mMGCharData.clear(); }
  virtual void AddCharData(Idol idol) { mMGCharData.push_back(std::move(idol)); }
  int Count() const { return static_cast<int>(mMGCharData.size()); }
  Idol Item(int index) const { return index >= 0 && index < Count() ? mMGCharData[index] : Idol(); }

  void EmotionReset3D();
  void CharReactionTypeReset();
  void ChengeCharReactionType(int no, CharReactionType type);

  bool IsLoadEnd = true, LoadFlag = false;
  Idols mMGCharData;
};

// Places that things can be moved to.
class MGCharaNullGet final : public platform::Component {
 public:
  using Place = platform::Ref<platform::Node>;
  FIELDS(mTransformNull)
  Place Item(int index) const {
    return index >= 0 && index < static_cast<int>(mTransformNull.size()) ? mTransformNull[index] : Place();
  }
  const std::vector<Place>& GetNullList() const { return mTransformNull; }

 private:
  std::vector<Place> mTransformNull;
};

}  // namespace Vexa::Scenes::MiniGame::Common
