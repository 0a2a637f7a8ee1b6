#pragma once

#include "framework/scene/page.h"
#include "game/idols/records.h"
#include "game/rewards/awards/awards_view.h"

namespace Vexa::Scenes::AwardsReceived {

// The awards of an idol, a unit or the producer, laid over the screen that asks for them.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Init, RecodeListConnect, AwardListConnect, Awards)
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "AwardsReceived";

  void OnInitScene() override;
  void OnDestroyScene() override;

  void Init_Init();
  void RecodeListConnect_Init();
  void AwardListConnect_Init();
  void Awards_Init();

 private:
  void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    sceneArg = std::move(argument);
  }
  void CharaAwardRequest();
  void UnitAwardRequest();
  void ProducerAwardRequest();
  template <class Request>
  void request(std::shared_ptr<Request> asked);

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
  std::shared_ptr<Argument> sceneArg;
};

}  // namespace Vexa::Scenes::AwardsReceived
