#pragma once

#include "game/minigame/common/icons/icon_bar.h"

// For pages of developers, whose buttons call them.
namespace Test {

// An icon bar without idols.
class MGTestCharaIcon final : public platform::Component {
 public:
  FIELDS(mMGCharaIconManager, mMiniGameNo)
  OPERATIONS(OnClick, OnClick2)
  void OnClick() { startRoutine(WaitFrame()); }
  void OnClick2() {}
  void start() override;

 private:
  static platform::Routine WaitFrame() { co_yield platform::Wait{}; }
  platform::Ref<Vexa::Scenes::MiniGame::Common::MGCharaIconManager> mMGCharaIconManager;
  int mMiniGameNo = 1;
};

// Five skill cut-ins, as their template has them.
class MGTestCutIN final : public platform::Component {
 public:
  FIELDS(_Name, _Description, _Rank, _Level, _CharaNumber, _CutinPfb, mPoint)
  OPERATIONS(OnClick)
  void OnClick() { startRoutine(showAll()); }

 private:
  platform::Routine showAll();
  std::string _Name, _Description;
  int _Rank = 0, _Level = 0, _CharaNumber = 0;
  platform::Ref<platform::Node> _CutinPfb;
  std::vector<platform::Ref<platform::Node>> mPoint;
};

}  // namespace Test
