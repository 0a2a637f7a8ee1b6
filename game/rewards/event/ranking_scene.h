/*
 * Declares the page with an event's rankings and the argument that opens it. Whoever opens the
 * page names the event and the tab to begin with; the scene copies both, asks the server for that
 * event and gives the tab to the view once the answer is there.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/rewards/event/ranking_view.h"

namespace Vexa::Scenes::EventRanking {

struct Argument {
  int eventId = 0;
  Tab tab = PtReward;

  Argument() = default;
  Argument(int event, Tab tab) : eventId(event), tab(tab) {}
};

// Who stands where in an event, and what places and points bring.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SubState, None, Initialize, Main)
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "EventRanking";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void Main_Init();

 private:
  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& argument) {
    // Copied, so the scene doesn't depend on the shared object afterwards. The pointer has to hold
    // an argument, as it is dereferenced at once.
    sceneArgs = *argument;
  }

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<SubState> mode_{*this};
  platform::Ref<UI::EventRankingView> ui_view;
  Argument sceneArgs;
};

}  // namespace Vexa::Scenes::EventRanking
