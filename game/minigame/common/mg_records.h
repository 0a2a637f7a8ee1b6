#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/api/records/chara.h"

// What the screens of a mini-game hand on to one another.
namespace Vexa {

// An idol who takes part.
struct MGUseCharaData {
  int charId = 0;
  std::vector<int> param;  // for each of MiniGameDataManager::UseParamList
  // What her three main parameters and the further one score, also with what her role adds.
  std::vector<int> mainBaseScore, mainUpScore;
  int subBaseScore = 0, subUpScore = 0;
  int condition = 0;
  float passion = 0;  // at the start, of the most that she can have
  HttpRequest::Records<HttpRequest::Chara::SvCharaSkill> setSkillList;

  const std::vector<int>& GetBaseScore() const { return mainBaseScore; }
  std::vector<int> GetGameUseScore() const;
  int GetSetSkillPos(int skillId) const;  // -1 when it isn't set
};

struct MGResultData {
  int totalScore = 0, spAppealScore = 0;
  std::vector<int> charScore;  // in the order of the stage
};

// When the parts of a song begin, in seconds.
struct LiveTimingData {
  enum eTimingType : std::int32_t { Start, Param_1, Param_2, Param_3, Param_4, Param_5, Sp, End };
  int mStartSec = 0, mSpSec = 0, mEndSec = 0;  // mSpSec: the appeal chance
  std::vector<int> mParamList;                 // what each part asks for
  std::vector<float> mParamSecList;
};
struct MusicParamTiming {
  float time = 0;
  int param = 0;
};

struct VarietyData {
  enum eTiming : std::int32_t { Corner_1, Corner_2, Corner_3 };
  std::vector<int> ParamList;
};

// ---- what happened in a live show

struct LiveSupportActionData {
  int No = 0, charId = 0, msgId = 0, actionId = 0, paramId = 0, getTotalScore = 0, reactionType = 0;
  std::vector<int> getScoreList, passionScoreList, subParamScoreList, skillScoreList;  // for each idol
  std::vector<float> passionAmountLIst;
};
struct LiveSpecialAppealData {
  bool isSuccess = false;
  int score = 0;
  float passionGaugeAmount = 0;
  std::array<int, 5> tapResult{};  // how many taps of each rating
  std::array<float, 5> addPassionList{};
};
struct MGLiveDeepResultData {
  std::vector<LiveSupportActionData> supportActionList;
  LiveSpecialAppealData specialAppealData;
};

// ---- what happened in a drama

struct DramaSupportActionData {
  int actionId = 0;
  std::string actionText;
  std::vector<float> passionAry;
  std::vector<int> status, upValue;
};
struct DramaPhotoData {
  explicit DramaPhotoData(int idols)
      : passionScore(idols), subScore(idols), skillScore(idols), score(idols), passionAmount(idols) {}
  int totalScore = 0, param = 0;
  std::vector<int> passionScore, subScore, skillScore, score;
  std::string sceneName;
  std::vector<float> passionAmount;
};
struct DramaSpecialApeealData {
  bool isSuccess = false;
  int score = 0;
  std::vector<float> passion;
  int yellCnt = 0;
};
struct MGDramaDeepResultData {
  std::vector<DramaSupportActionData> supportActList;
  std::vector<DramaPhotoData> photoList;
  DramaSpecialApeealData specialAp;
};
// How its waiting room begins.
struct MGDramaWaitingRandData {
  int actionCnt = 0;
  std::vector<int> addAction, status, supportCommond;
};

}  // namespace Vexa
