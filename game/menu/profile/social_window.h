/*
 * Declares the window that shows whether a Twitter account is registered, and the scene that owns
 * it and runs the registration. The window only reports the click; the scene acts on it and passes
 * the outcome back through SetRegistStatus and EnableRegistButton.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/base_window.h"

// A social account as the key with which the player's account moves to another device.

namespace Vexa::Scenes::UserProf::RegistTwitterWindow {

namespace UI {

class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, ui_regist_btn_base, ui_regist_txt_base, ui_unregist_txt_base,
               ui_regist_info_txt)
  static platform::Ref<View> Create(bool isRegistered, platform::Callback<> closed);
  platform::Callback<> onClickRegistTwitter;
  void SetRegistStatus(bool isRegistered);
  // Does nothing before the first SetRegistStatus, which creates the button.
  void EnableRegistButton(bool enable);

 private:
  platform::Ref<platform::Node> ui_regist_btn_base, ui_regist_txt_base, ui_unregist_txt_base;
  platform::Ref<platform::Text> ui_regist_info_txt;
  platform::Ref<Common::UI::CommonButton::ButtonView> _v_btn;
};

}  // namespace UI

// An overlay over the profile, which ends when its window has closed.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Regist)
  static constexpr const char* GroupName = "RegistAccountTwitter";

  void OnStartScene() override {
    // Guarded so that a repeated start doesn't set the state again.
    onStartSceneOnce.exec([this] { mode_.set(State::Regist); });
  }
  void OnDestroyScene() override;

  void Regist_Init();

 private:
  void regist(bool wasRegistered);
  platform::Routine RegistAccountTwitter();
  // Static and given its window, because the answer can come after the scene has let go of _view.
  static void OnFinishedRegistAccountTwitter(const platform::Ref<UI::View>& window, int code,
                                             const std::string& message);

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<State> mode_{*this};
  // Set by Regist_Init and emptied by OnDestroyScene, so check it after any wait.
  platform::Ref<UI::View> _view;
};

}  // namespace Vexa::Scenes::UserProf::RegistTwitterWindow
