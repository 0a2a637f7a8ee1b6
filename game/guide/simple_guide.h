#pragma once

#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/text.h"

// Windows that explain a topic when the player first meets it. They need no server: what they show comes with
// the game, and the device remembers what has been seen.

namespace Vexa::Scenes::Tutorial::Simple {

struct Scene {
  struct Data {
    std::string title;
    std::vector<std::string> images;
  };

  // True when the topic hasn't been seen yet, or `force` says so; its window opens then if `open` is set.
  static bool CheckTutorial(int id, bool open, bool force = false, platform::Callback<> closed = {});
  static bool IsOpen();
  // No topic has been seen any more.
  static void ClearPrefs();
};

namespace UI {

class View final : public platform::Component {
 public:
  FIELDS(title, anim, scroll, cell_tex, page_text, left_arrow, right_arrow, close)

  static platform::Ref<View> Create(const Scene::Data& data, platform::Callback<> closed);
  void OpenWindow();
  // Runs the callback and goes once it has left.
  void CloseWindow();
  void LeftScroll() { showPage(page_num - 1); }
  void RightScroll() { showPage(page_num + 1); }

 private:
  void setUp(const Scene::Data& data);
  void showPage(int page);

  platform::Ref<platform::Text> title, page_text;
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::ScrollView> scroll;
  platform::Ref<platform::Node> cell_tex;
  platform::Ref<platform::Button> left_arrow, right_arrow, close;
  platform::Callback<> closed_func;
  int page_num = 0, page_num_max = 0;
};

}  // namespace UI

}  // namespace Vexa::Scenes::Tutorial::Simple
