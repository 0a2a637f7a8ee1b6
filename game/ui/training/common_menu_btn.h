#pragma once

#include <string>
#include <vector>

#include "game/ui/window/base_window.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::Common {

// One round entry of a menu. It tells its owner to open and to close a window.
class CommonMenu final : public platform::Component {
 public:
  platform::Event<int> OnOpen, OnClose;  // with its id
  platform::Ref<platform::Image> img;
  platform::Ref<platform::Text> txt;
  platform::Ref<platform::Button> button;
  int id = 0;

  bool isEnable() const { return button->interactable(); }
  void isEnable(bool enable) { button->setInteractable(enable); }
  bool isOpened() const { return isOpenedMenu; }
  // For owners whose window has closed by itself. Does nothing while it is closed.
  void CloseInvoke();
  // Opens a window with the entry and closes it with the entry. Whichever closes first takes the other along.
  using Window = platform::Ref<Vexa::Common::UI::BaseWindow::ContentViewBase>;
  void SetWindow(std::function<Window(platform::Callback<> closed)> open);

  void awake() override;
  void start() override;
  void enable() override { pose(); }

 private:
  friend class CommonMenuBtn;
  void press();
  void show(bool shown) { isShown = shown, pose(); }
  void pose();

  platform::Ref<platform::Animator> animator;
  bool isShown = false, isOpenedMenu = false;
};

// The round menu button of the story and of the calendar. Pressed, it fans out its entries; of their windows
// one is open at a time. Added to an object that has the parts of "Prefabs/UI/Adv/ui_adv_menu_btn".
class CommonMenuBtn final : public platform::Component {
 public:
  // None when there is no place left. Its window opens after those of the others have closed.
  platform::Ref<CommonMenu> AddMenuContent(const std::string& groupName);
  void Open();
  void Close();
  bool IsOpen() const { return isOpen; }
  platform::Ref<platform::Button> menuBtn() const { return menuBtn_; }

  void awake() override;
  void start() override;
  void update() override;
  void enable() override;

 private:
  platform::Routine fanOut();
  platform::Routine fold();

  platform::Ref<platform::Node> root;
  platform::Ref<platform::Animator> animator_;
  platform::Ref<platform::Button> menuBtn_;
  std::vector<platform::Ref<platform::Node>> childNullPosList;  // where the entries go
  std::vector<platform::Ref<CommonMenu>> childObjMap;           // by their ids
  bool isOpen = false, isAnimation = false;
};

}  // namespace Vexa::Scenes::Training::Common
