#pragma once

#include <string>
#include <vector>

#include "framework/ui/child_gray.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI {

namespace Badge {

// A mark on a button or an icon: something has changed, or how many there are.
class View final : public platform::Component {
 public:
  enum class Type : std::int32_t { Update, Count };
  FIELDS(updateSprite, image, countText)
  static platform::Ref<platform::Node> CreateUpdate(const platform::Ref<platform::Node>& parent);
  static platform::Ref<platform::Node> CreateCount(const platform::Ref<platform::Node>& parent, int count);
  void Setup(Type type, int count = 0);

 private:
  std::shared_ptr<platform::Sprite> updateSprite;
  platform::Ref<platform::Image> image;
  platform::Ref<platform::Text> countText;
};

}  // namespace Badge

namespace CommonButton {

// A ready-made button. It has one label, or two lines with a label each, and one action.
class ButtonView : public platform::Component {
 public:
  FIELDS(btn, tgl, oneLineText, twoLineText)

  platform::Ref<platform::Button> button() const { return btn; }
  platform::Ref<platform::Toggle> toggle() const { return tgl; }
  void Setup(const std::string& label, platform::Callback<> act, bool twoLines = false);
  // Replaces the action before it.
  void SetAct(platform::Callback<> act);
  void SetAct(platform::Callback<bool> act);
  virtual void SetOneLineLabel(const std::string& text);
  // Without texts for two lines nothing changes.
  virtual void SetTwoLineLabel(const std::string& text);
  void SetMultiTwoLineLabel(const std::string& first, const std::string& second);

 protected:
  using Texts = std::vector<platform::Ref<platform::Text>>;
  static void showOneLine(const platform::Ref<platform::Text>& one, const Texts& two,
                          const std::string& text);
  static void showTwoLines(const platform::Ref<platform::Text>& one, const Texts& two,
                           const std::string& first, const std::string* second = nullptr);

  platform::Ref<platform::Button> btn;
  platform::Ref<platform::Toggle> tgl;
  platform::Ref<platform::Text> oneLineText;
  Texts twoLineText;

 private:
  platform::Callback<> btnOnClick;
  platform::Callback<bool> tglOnChange;
  bool listensToButton = false, listensToToggle = false;
};

// Turns grey while it can't be used.
class CheckboxButtonView final : public ButtonView {
 public:
  FIELDS_AFTER(ButtonView, gray)
  bool interactable() const { return tgl->interactable(); }
  void setInteractable(bool interactable);

 private:
  platform::Ref<QRVFW::uGUI::VexaChildGray> gray;
};

// Has a second look while it is pressed in.
class CollapseButtonView final : public ButtonView {
 public:
  FIELDS_AFTER(ButtonView, activeObj, oneLineTextActive, twoLineTextActive, gray)
  platform::Ref<platform::Node> ActiveObj() const { return activeObj; }
  void SetPressButton(bool pressed) { activeObj->setActive(pressed); }
  void SetOneLineLabel(const std::string& text) override;
  void SetTwoLineLabel(const std::string& text) override;
  bool interactable() const { return btn->interactable(); }
  void setInteractable(bool interactable);
  void awake() override;

 private:
  platform::Ref<platform::Node> activeObj;
  platform::Ref<platform::Text> oneLineTextActive;
  Texts twoLineTextActive;
  platform::Ref<QRVFW::uGUI::VexaChildGray> gray;
};

// With an icon, and places for badges.
class MenuButtonView final : public ButtonView {
 public:
  FIELDS_AFTER(ButtonView, iconText, iconImage, markBadgeRoot, newBadgeRoot)
  void SetIcon(const std::string& text, std::shared_ptr<platform::Sprite> picture);
  void SetBadgeUpdate(bool mark, bool isNew);
  void SetBadgeNew(bool isNew);
  void SetBadgeCount(bool mark, int count, bool isNew);
  void ClearBadge();
  void SetLock(bool locked) { btn->setInteractable(!locked); }

 private:
  platform::Ref<platform::Text> iconText;
  platform::Ref<platform::Image> iconImage;
  platform::Ref<platform::Node> markBadgeRoot, newBadgeRoot, markBadgeObj, newBadgeObj;
};

class SpButtonView final : public ButtonView {
 public:
  FIELDS_AFTER(ButtonView, infoText, anim)
  void SetInfoLabel(const std::string& text);
  platform::Ref<platform::Animator> animator() const { return anim; }

 private:
  platform::Ref<platform::Text> infoText;
  platform::Ref<platform::Animator> anim;
};

// Makes them by kind.
class ButtonManager {
 public:
  // clang-format off
  enum class Type : std::int32_t {
    WhiteMain, WhiteS1, WhiteS2, WhiteM, WhiteL, BlueM, BlueL, BlueLL, MainBlue, MainRed, MainWhite, Sp, MenuGreen,
    CollapseM, CheckBox, SubMenu, TopMenu,
  };
  // clang-format on
  // None, with an error, for an unknown kind.
  static platform::Ref<ButtonView> CreateButton(Type type, const std::string& label,
                                                const platform::Ref<platform::Node>& parent,
                                                platform::Callback<> act = {}, bool twoLines = false);

  // For a screen that makes buttons later on and mustn't read their templates then:
  //
  //   buttons = ButtonManager::Load();
  //   if (buttons.IsLoaded()) buttons.Create(ButtonManager::Type::BlueM, "進む", place, {this, [] { ... }});
  static ButtonManager Load();
  bool IsLoaded() const;
  // None while they aren't loaded.
  platform::Ref<ButtonView> Create(Type type, const std::string& label,
                                   const platform::Ref<platform::Node>& parent,
                                   platform::Callback<> act = {}) const;

 private:
  std::vector<platform::Ref<platform::Node>> loaderList;  // their templates, by kind
};

}  // namespace CommonButton

}  // namespace Vexa::Common::UI
