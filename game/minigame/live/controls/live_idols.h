#pragma once

#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/windows/buttons.h"

// The idols of a live show, and their icons.
namespace Vexa::Scenes::MiniGame::MG00 {

// What she wants: the first three are the items.
enum class EmotionStatus : std::int32_t {
  Individual,
  Unit,
  audience,
  Non,
  happy0,
  happy1,
  happy2,
  happy3,
  Impatience,
  Fatigue,
  Max
};

class MG00CharaData final : public Common::MGCharData {
 public:
  // What she asks for in this part of the song.
  struct ProposingData {
    bool mIsActiv = false;
    int mStringID = 0;
    std::string mText;
  };
  using Request = platform::Shared<ProposingData>;

  // Takes her onto the stage, where the song's timeline moves her.
  void SetCharacter(const platform::Ref<Vexa::Common::SDCharacter>& chara,
                    const platform::Ref<platform::Node>& parent);

  EmotionStatus mEmotionStatus = EmotionStatus::Non;
  Request mProposingData = std::make_shared<ProposingData>();
};

class MG00CharaManager final : public Common::MGCharaManager {
 public:
  using Live = platform::Shared<MG00CharaData>;
  // None when there is no such idol of a show.
  static Live of(const Idol& idol) { return std::dynamic_pointer_cast<MG00CharaData>(idol); }
  Live operator[](int index) const { return of(Item(index)); }

  void LoadEnd();
  void StartAllMotion(const std::string& motion);
  void update() override;
};

// Shows how many seconds are left to choose in.
class MG00CharaIconManager final : public Common::MGCharaIconManager {
 public:
  FIELDS_AFTER(Common::MGCharaIconManager, mTimeCountObj, mTimeCountTex, mCharIconAnim)
  void TapOpen() { show(true); }
  void TaClose() { show(false); }
  void EmotionReset() { TaClose(); }
  void CharIconOut() override;
  void update() override;

 private:
  void show(bool shown) {
    if (mTimeCountObj) mTimeCountObj->setActive(shown);
  }
  platform::Ref<platform::Node> mTimeCountObj;
  platform::Ref<platform::Text> mTimeCountTex;
  std::vector<platform::Ref<platform::Animator>> mCharIconAnim;  // leave with the icons
};

class CharIconButton final : public Common::MGButton {
 public:
  FIELDS_AFTER(Common::MGButton, mSelectButton)
  void SelectSet(bool chosen) { mSelectButton->setActive(chosen); }

 private:
  platform::Ref<platform::Node> mSelectButton;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
