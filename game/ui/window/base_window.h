#pragma once

#include <string>
#include <vector>

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// Every window of the game is a content in one common frame. A window class derives from ContentViewBase,
// and its `Create` builds both, fills in texts and buttons, and opens it:
//
//   auto window = ContentViewBase::CreateBase<ItemView>("アイテム", "Prefabs/.../ui_item_window");
//   window->SetButton(1, "使う", {window.get(), [...] {...}}, true);
//   window->OpenWindow();

namespace Vexa::Common::UI::BaseWindow {

// What every frame does: it comes in, takes touches, leaves, and tells so. It may blur what lies behind.
class Frame : public platform::Component {
 public:
  enum class BUTTON_TYPE : std::int32_t { Type1, Type2, Type3 };  // one, two or three buttons
  enum class BUTTON_COLOR : std::int32_t { Blue, Red, White, Pink };
  struct ButtonSetting {
    FIELDS(color, text)
    BUTTON_COLOR color = BUTTON_COLOR::Blue;
    std::string text;
  };
  FIELDS(content_root, anim, frame_canvas, title, button_base_type1, button_base_type2, button_base_type3)

  platform::Ref<platform::Node> content() const { return content_root; }

  // Shows one row; none of its buttons has a listener then.
  virtual void SetButtonType(BUTTON_TYPE type) = 0;
  virtual int GetButtonNum() const = 0;
  // None, with a warning, outside the row.
  platform::Ref<platform::Button> GetButton(int index) const;
  virtual void SetButtonText(int index, const std::string& label) = 0;
  virtual void SetButtonImage(int index, BUTTON_COLOR color) = 0;

  void SetBlockRaycasts(bool blocks);
  void SetInteractable(bool interactable);
  // The device's back key presses the first button, which closes most windows, as long as nothing lies over
  // it. Others name the one that does, or one of these: the window just closes, or waits for its answer.
  static constexpr int kJustCloses = -1, kWaits = -2;
  void SetBackKey(int button) { back_key = button; }

  void SetOpenWindowDelegate(platform::Callback<> opened) { opened_func = std::move(opened); }
  void SetCloseWindowDelegate(platform::Callback<> closed);
  void AddCloseWindowDelegate(platform::Callback<> closed) { closed_func.add(std::move(closed)); }

  // Takes touches once it has come in.
  virtual void OpenWindow();
  // Goes once it has left, and keeps touches from what lies below it until then. After that, and only once,
  // the closed callbacks run.
  void CloseWindow();
  // Goes at once.
  void Dispose();

  void update() override;
  void destroy() override { endBlur(); }

 protected:
  // The triggers of its animations.
  Frame(const char* entry, const char* out) : entry_(entry), out_(out) {}
  template <class T>
  static platform::Ref<T> make(const char* path, const std::optional<std::string>& title,
                               QRVFW::uGUI::Layer layer, bool blur) {
    auto frame = QRVFW::uGUI::Manager::Create<T>(
        path, {.group = std::string(QRVFW::uGUI::Manager::DefaultGroupName), .layer = layer});
    frame->prepare(title, blur);
    return frame;
  }
  // Returns its number, from 0.
  int showRow(BUTTON_TYPE type);
  // A warning says when the row has no such button.
  bool hasButton(int index) const;

  platform::Ref<platform::Animator> anim;

 private:
  virtual platform::Ref<platform::Button> buttonAt(int index) const = 0;
  void prepare(const std::optional<std::string>& shown, bool blur);
  void play(const char* trigger, platform::Callback<> ended);
  void cover();
  void endBlur();
  void tellClosed();

  const char *entry_, *out_;
  platform::Ref<platform::Node> content_root, button_base_type1, button_base_type2, button_base_type3;
  platform::Ref<platform::CanvasGroup> frame_canvas;
  platform::Ref<platform::Text> title;
  bool _screen_blur = false, blurs_ = false;  // whether it shall, and whether it does
  int back_key = 0;
  platform::Callback<> opened_func;
  platform::Event<> closed_func;
};

// The frame of most windows.
class View final : public Frame {
 public:
  using Buttons = std::vector<platform::Ref<platform::Button>>;

  FIELDS_AFTER(Frame, button_list_type1, button_list_type2, button_list_type3, button_spr_blue,
               button_spr_red, button_spr_white, button_spr_pink)

  View() : Frame("entry", "out") {}
  // No title gives the frame without one, `fit` the one that is as large as its content.
  static platform::Ref<View> Create(const std::optional<std::string>& title, QRVFW::uGUI::Layer layer,
                                    bool blur, bool fit);

  void SetButtonType(BUTTON_TYPE type) override;
  int GetButtonNum() const override { return static_cast<int>(button_list.size()); }
  // None, with a warning, outside the row.
  platform::Ref<platform::Text> GetButtonText(int index) const;
  // An empty label keeps the template's.
  void SetButtonText(int index, const std::string& label) override;
  void SetButtonImage(int index, BUTTON_COLOR color) override;
  // Nothing at all can be touched in its first frames.
  void OpenWindow() override;

 private:
  platform::Ref<platform::Button> buttonAt(int index) const override { return button_list[index]; }

  Buttons button_list_type1, button_list_type2, button_list_type3, button_list;
  std::shared_ptr<platform::Sprite> button_spr_blue, button_spr_red, button_spr_white, button_spr_pink;
};

// The base of every window's content.
class ContentViewBase : public platform::Component {
 public:
  using BUTTON_COLOR = Frame::BUTTON_COLOR;
  FIELDS(button_type, button_setting, _open_window_se, _close_window_se)

  struct Options {
    QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::System;
    bool blur = true, fit = false;
  };
  // The window in its frame, not open yet. None when the template is missing or isn't a T.
  template <class T>
  static platform::Ref<T> CreateBase(const std::optional<std::string>& title, std::string_view path,
                                     Options options) {
    return fill<T>(View::Create(title, options.layer, options.blur, options.fit), path, options.layer);
  }

  platform::Ref<Frame> BaseWindowView() const { return _base_view; }
  void OpenWindow();
  void CloseWindow();
  void Dispose() { _base_view->Dispose(); }
  void SetOpenWindowDelegate(platform::Callback<> opened) {
    _base_view->SetOpenWindowDelegate(std::move(opened));
  }
  void SetCloseWindowDelegate(platform::Callback<> closed) {
    _base_view->SetCloseWindowDelegate(std::move(closed));
  }
  void AddCloseWindowDelegate(platform::Callback<> closed) {
    _base_view->AddCloseWindowDelegate(std::move(closed));
  }
  // 0 or less is silent.
  void open_window_se(int cue) { _open_window_se = cue; }
  void close_window_se(int cue) { _close_window_se = cue; }
  static constexpr int kJustCloses = Frame::kJustCloses, kWaits = Frame::kWaits;
  void SetBackKey(int button) { _base_view->SetBackKey(button); }

  void SetButtonName(int index, const std::string& label) { _base_view->SetButtonText(index, label); }
  void SetButtonColor(int index, BUTTON_COLOR color) { _base_view->SetButtonImage(index, color); }
  // Adds a listener; `closes` closes the window first.
  void SetButtonDelegate(int index, platform::Callback<> pressed, bool closes);
  void SetButton(int index, const std::string& label, BUTTON_COLOR color, platform::Callback<> pressed,
                 bool closes);
  void SetButton(int index, const std::string& label, platform::Callback<> pressed, bool closes);

 protected:
  template <class T>
  static platform::Ref<T> fill(const platform::Ref<Frame>& frame, std::string_view path,
                               QRVFW::uGUI::Layer layer) {
    auto made = QRVFW::uGUI::Manager::Create<T>(path, {.root = frame->content(), .layer = layer});
    if (made)
      made->settle(frame);
    else
      frame->Dispose();
    return made;
  }

 private:
  void settle(const platform::Ref<Frame>& frame);

  platform::Ref<Frame> _base_view;
  Frame::BUTTON_TYPE button_type = Frame::BUTTON_TYPE::Type1;
  std::vector<Frame::ButtonSetting> button_setting;
  static const int kOpenSound;
  int _open_window_se = kOpenSound, _close_window_se = -1;
};

}  // namespace Vexa::Common::UI::BaseWindow
