#pragma once

#include "framework/scene/page.h"
#include "game/menu/profile/name_window.h"

namespace Vexa::Scenes::Tutorial::NameEntry {

// What the windows stand in front of.
class View final : public platform::Component {
 public:
  FIELDS(ui_window_root)

 private:
  platform::Ref<platform::Node> ui_window_root;
};

// Where the first run begins: a new producer gets a pass with their names, and with their birthday if they
// like.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Main)
  static constexpr const char* GroupName = "NameEntry";

  void OnInitScene() override;
  void OnDestroyScene() override;

  void Main_Init();
  void Main_Term() { closeWindows(); }

 private:
  void RequestEntryName();
  void openBirthday();
  void confirmBirthday();
  void RequestEntryBirth();
  void closeWindows();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<View> base_view_;
  platform::Ref<UI::View> ui_view_name_, ui_view_birth_;
  bool is_sending_name = false, is_sending_birth = false;
};

}  // namespace Vexa::Scenes::Tutorial::NameEntry
