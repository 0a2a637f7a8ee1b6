#pragma once

#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MGResult {

// A score that rolls through random numbers, or counts up. It stands on the text that shows it; with flaps,
// each digit has a text of its own, and leading zeros are pale.
class ScoreRoll final : public platform::Component {
 public:
  FIELDS(rollTime, flaps)
  static constexpr float kCountRate = 1.5f, kLongestCount = 2;

  void StartRoll(int digits);
  void OnEnd();
  bool IsEnd() const { return RollState > 0; }
  // A tap ends it.
  void OnCountUp(int from, int to);
  // After a roll, the digits stop one after the other, the highest first.
  void TechnicalStop(int value);
  bool IsTechnicalStop() const { return isTechnicalStop; }
  void show(int value);

  bool IsEndCountUp = false;

  void awake() override { scoreText = component<platform::Text>(); }
  void update() override;

 private:
  platform::Routine countUp(int from, int to);
  void stopDigits();
  void write(const std::string& number);

  float rollTime = 2.5f;
  std::vector<platform::Ref<platform::Text>> flaps;  // the highest digit first

  platform::Ref<platform::Text> scoreText;
  int digits_ = 1, max = 99999999;
  float timer = 0;
  int RollState = -1;  // 0 rolls, 1 has rolled
  bool isTechnicalStop = false;
  int score = 0, digitCnt = 0;
  int cnt = 8;     // digits that still roll
  int drawNo = 0;  // what has stopped
};

// What a special appeal adds, in percent.
class MGResultSPBonus final : public platform::Component {
 public:
  FIELDS(mScoreValue)
  void SetScore(int value) { mScoreValue->setText(std::to_string(value) + "%"); }

 private:
  platform::Ref<platform::Text> mScoreValue;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
