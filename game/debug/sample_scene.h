/*
 * Declares a page with a title, a pair of buttons whose actions can be replaced, and the scene
 * that moves from page to page beneath them. The scene's mode holds the current state; entering a
 * state makes its page and hands the buttons their actions, and leaving it removes the page.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Sample {

// A page of the sample scene.
class View final : public platform::Component {
 public:
  FIELDS(txtTitleName, imgBg)
  platform::Ref<platform::Text> textTitleName() const { return txtTitleName; }
  platform::Ref<platform::Image> imageBg() const { return imgBg; }
  void SetTitleName(const std::string& title) { txtTitleName->setText(title); }

 private:
  // Has to be bound before SetTitleName is called, which writes straight to it.
  platform::Ref<platform::Text> txtTitleName;
  platform::Ref<platform::Image> imgBg;
};

namespace UI::NextPrev {

// Two buttons that lead on and back. One without an action is hidden.
class View final : public platform::Component {
 public:
  FIELDS(btnNextScene, txtNextScene, btnPrevScene, txtPrevScene)
  void SetNextButton(platform::Callback<> action, const std::string& label);
  void SetPrevButton(platform::Callback<> action, const std::string& label);
  platform::Ref<platform::Button> buttonNext() const { return btnNextScene; }
  platform::Ref<platform::Text> textNext() const { return txtNextScene; }
  platform::Ref<platform::Button> buttonPrev() const { return btnPrevScene; }
  platform::Ref<platform::Text> textPrev() const { return txtPrevScene; }
  void awake() override;

 private:
  platform::Ref<platform::Button> btnNextScene, btnPrevScene;
  platform::Ref<platform::Text> txtNextScene, txtPrevScene;
  // Kept apart from the buttons, so that replacing an action leaves the handlers from awake as
  // they are.
  platform::Callback<> onClickNextScene, onClickPrevScene;
};

}  // namespace UI::NextPrev

// The smallest complete screen: three pages in turn, and the ways out to Home.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Start, Main, Result)

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Start_Init();
  void Start_Proc();
  void Start_Term();
  void Main_Init();
  void Main_Term();
  void Result_Init();
  void Result_Term();

 private:
  // Ties the creation of the buttons to the clearing in OnDestroyScene: both must use the same
  // name.
  static constexpr const char* GroupName = "Sample";
  platform::Ref<platform::Node> makePage(const std::string& title);

  QRVFW::Scene::PageMode<State> mode_{*this};
  // Made in Start_Init and used again by Main_Init and Result_Init, which expect it to exist.
  platform::Ref<UI::NextPrev::View> view_;
  platform::Ref<platform::Node> goStartScene, goMainScene, goResultScene;
  Once onStartSceneOnce;
  // Start_Init sets this again, so the countdown's length is decided there.
  float timer = 5;
};

}  // namespace Vexa::Scenes::Sample
