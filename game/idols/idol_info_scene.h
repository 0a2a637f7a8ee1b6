#pragma once

#include "framework/scene/page.h"
#include "game/idols/idol_info_view.h"
#include "game/idols/unit_logos.h"

namespace Vexa::Scenes::IdolInfo {

// Where the scene opens. When the player comes back to it, that's where they left it.
struct Argument {
  int selectPage = -1;  // of the units; -1: the first
  int selectChara = 0;  // the idol whose page opens; 0: the units' page
};

// The idols' tab of the footer: all of them by unit, and each of them. Its two pages take turns behind a
// fade.
class Scene final : public QRVFW::Scene::Page, public Steps {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* InfoGroupName = "IdolInfo";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnEndScene() override;
  void OnDestroyScene() override;

  void Wait_Proc();
  void Main_Init();

 private:
  void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    argument_ = std::move(argument);
  }
  void show(SubState page);
  void ChangeSubScene(SubState next);
  platform::Routine change(SubState next);
  void OnBack() const;

  QRVFW::Scene::PageMode<SubState> mode_{*this};
  std::shared_ptr<Argument> argument_;
  UnitLogos logos_;
  platform::Ref<UI::View> view_;
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::IdolInfo
