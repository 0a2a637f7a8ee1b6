#pragma once

#include "framework/scene/page.h"
#include "game/data/ends_with_start.h"
#include "game/training/calendar/calendar_view.h"

namespace Vexa::Scenes::Training::Calendar {

// The chapter under way, day by day. Each finished day leads here again, until the chapter is over.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Connect, ScriptLoad, ScriptCheckDL, ScriptCheck, Init, RouteOpen, Tutorial,
         ScheduleTalk, BonusCutin, Main, AutoSchedule, Reset)
  static constexpr const char* GroupName = View2::GroupName;
  // Set by whoever has just loaded the chapter: its diary opens then.
  static inline bool isChapterStart = false;

  void OnStartScene() override;
  void OnDestroyScene() override;

  // ---- what the calendar shows, and the chapter's scripts

  void Connect_Init();
  void ScriptLoad_Init();
  void ScriptLoad_Proc();
  void ScriptCheckDL_Init();
  void ScriptCheck_Proc();
  void Init_Init();

  // ---- until the player can choose, and again after a day that AUTO let pass

  void RouteOpen_Init();
  void Tutorial_Init();
  void ScheduleTalk_Init();
  void BonusCutin_Init();
  void Main_Proc();
  void AutoSchedule_Init();
  void Reset_Init();

 private:
  using Home = View2::Home;
  void askHome(platform::Callback<const Home&> take);
  platform::Callback<> goesTo(State next) {
    return {this, [this, next] { mode_.set(next); }};
  }

  QRVFW::Scene::PageMode<State> mode_{*this};
  Home chapHomeRes;
  platform::Ref<View2> view_;
  bool isStarted = false;

  static inline const EndsWithStart kEnds{isChapterStart};
};

}  // namespace Vexa::Scenes::Training::Calendar
