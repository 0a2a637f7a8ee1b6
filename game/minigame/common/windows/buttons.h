#pragma once

#include <functional>

#include "game/minigame/common/chara_param.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGButton;

// Takes the taps of several buttons.
class UIAction : public platform::Component {
 public:
  virtual void OnClick([[maybe_unused]] MGButton& button) {}
};

// A button that knows its number.
class MGButton : public platform::Component {
 public:
  FIELDS(UID, mUIAction)
  OPERATIONS(OnClick)
  // A template's button has no number to tell, and 0 is one: who needs the own number overrides the other.
  virtual void OnClick([[maybe_unused]] int no) { OnClick(); }
  virtual void OnClick() {
    if (mUIAction) mUIAction->OnClick(*this);
  }
  int UID = -1;
  platform::Ref<UIAction> mUIAction;
};

// A white button with one line or two.
class WhiteButtonSetter final : public platform::Component {
 public:
  FIELDS(anim, btn, btnName_A, btnName_B)
  void OnInitialize();
  void OnSetBtn(const std::string& name, platform::Callback<> action) { set(name, std::move(action), false); }
  void OnSetBtnTwoLine(const std::string& name, platform::Callback<> action) {
    set(name, std::move(action), true);
  }

  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Button> btn;
  platform::Ref<platform::Text> btnName_A, btnName_B;

 private:
  void set(const std::string& name, platform::Callback<> action, bool twoLines);
};

// Gives the text on its object the game's font.
class AttachFont final : public platform::Component {
 public:
  void awake() override;
};

// A panel with buttons and two pictures.
class MGStage final : public platform::Component {
 public:
  FIELDS(btnActionArray, image1_, image2_)
  struct ButtonAction {
    FIELDS(btn)
    platform::Ref<platform::Button> btn;
    platform::Callback<> act;
  };
  void SetButtonAction(int _num, platform::Callback<> action, const std::string& label);
  void SetImage(std::shared_ptr<platform::Texture> first, std::shared_ptr<platform::Texture> second);
  // Three fingers or the middle button call it in the developers' build; their menu sets it.
  static inline std::function<void()> toggleDebugMenu = [] {};
  // Once a frame; `on` stays set while the gesture is being made.
  static void watchGesture(bool& on);
  void awake() override;
  void update() override { watchGesture(on_); }

 private:
  std::vector<ButtonAction> btnActionArray;
  platform::Ref<platform::RawImage> image1_, image2_;
  bool on_ = false;
};

class MGCharacter final : public platform::Component {
 public:
  MGCharcterParam mCharaParam;
};

}  // namespace Vexa::Scenes::MiniGame::Common

// The result finds the frames of its idols by it.
class ResultCharaFrame final : public platform::Component {};
