/*
 * Declares small display parts for frames and for idols' points, and a plain record of values kept
 * for one idol. The two list components only hold references and address their entries by
 * position. A point display gets its id and its cleared tags from Init(), so that call belongs
 * before scores, marks and the roll.
 */
#pragma once

// Nothing in the game leads here so far.

#include "game/chara/sd_character.h"
#include "game/minigame/common/chara_param.h"
#include "game/minigame/result/score_roll.h"

// Smaller pieces that a result can be made of.
namespace Vexa::Scenes::MiniGame::MGResult {

class ResultCharaFrame final : public platform::Component {};

// Frames around the idols. A number without one changes nothing.
class ResultCharaFrameList final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(charFrameList)
  void OnUnActive_All();
  void SetActive(int index, bool active);
  // Empty when the index is negative or past the end, so test the result before use.
  Node GetCharFrame(int index) const;

 private:
  std::vector<platform::Ref<ResultCharaFrame>> charFrameList;
};

// An idol's points alone.
class IdolPoint final : public platform::Component {
 public:
  FIELDS(name, score, scoreRoll, newTag, mvpTag)
  void Init(const std::string& idol, int chara);
  void StartRoll();
  // The roll alone decides this; the text set by SetScore() has no part in it.
  bool IsEnd() const { return scoreRoll->IsEnd(); }
  void OnEnd() { scoreRoll->OnEnd(); }
  void SetScore(int value);
  void SetNew(bool isNew) { newTag->setActive(isNew); }
  // Works one way only: calling Init() again is what hides the tag.
  void SetMvp() { mvpTag->setActive(true); }
  int GetCharId() const { return charId; }

 private:
  platform::Ref<platform::Text> name, score;
  platform::Ref<ScoreRoll> scoreRoll;
  platform::Ref<platform::Node> newTag, mvpTag;
  // Stays 0 until Init() stores the id.
  int charId = 0;
};

class IdolPointBase final : public platform::Component {
 public:
  FIELDS(charScoreList)
  static constexpr std::array<const char*, 3> debugCharNama{"アイドル1", "アイドル2", "アイドル3"};
  void InitScores(const std::vector<int>& idols);
  void StartRoll();
  bool IsEnd() const;
  void OnEndRoll();
  void SetScore(const std::vector<int>& values);
  void SetNew(const std::vector<bool>& isNew);
  void SetMvp(const std::vector<bool>& best);

 private:
  // The order matters, because scores and flags are matched to it by index.
  std::vector<platform::Ref<IdolPoint>> charScoreList;
};

// What a result remembers of an idol.
struct CharData {
  static constexpr float mTime = 5;
  platform::Ref<platform::Node> mObject;
  // A new record makes a parameter object of its own, but a copied record shares it with the
  // source.
  std::shared_ptr<Common::MGCharcterParam> mBaseData = std::make_shared<Common::MGCharcterParam>();
  platform::Ref<Vexa::Common::SDCharacter> mCharaManager;
  float mTension = 0, mBiorhythm = 0;
  int mScore = 0;
  // Both start from mTime: 2 * 5 = 10 for the first, 5 for the second.
  float mCount = 2 * mTime, mTensionCount = mTime;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
