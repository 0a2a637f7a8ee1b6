#pragma once

#include "game/ui/buttons/button_view.h"
#include "platform/ui/controls/scroll_view.h"

// What the lists of stories share.
namespace Vexa::Scenes::EpisodeChapter::UI {

// A story of a list, or a chapter of several. One that is locked tells in `text` how it opens, and keeps its
// name to itself.
struct Story {
  std::string text, label = "読む";
  bool isNew = false, isLocked = false;
  bool isSpecial = false;  // aside from the main story
  platform::Callback<> press;
};

// Its line: what it is called, and a button.
class StoryCell final : public platform::Component {
 public:
  FIELDS(desc_txt, base_episode, base_story_02_sp, base_lock, lock_txt, null_ui_icon_new, null_ui_btn_m_blue)
  void Show(const Story& story);

 private:
  platform::Ref<platform::Text> desc_txt, lock_txt;
  platform::Ref<platform::Node> base_episode, base_story_02_sp, base_lock;  // of which one is shown
  platform::Ref<platform::Node> null_ui_icon_new;
  platform::Ref<Common::UI::CommonButton::ButtonView> null_ui_btn_m_blue;
};

// The lines on the right page. A button, wherever the page has it, may leave only what hasn't been read.
class StoryList final : public platform::Component {
 public:
  FIELDS(scroll, filter, none)

  // In place of those before. The list begins at its top, with all stories.
  void Show(const std::vector<Story>& stories);

  void awake() override;

 private:
  void showUnread(bool only);

  platform::Ref<platform::ScrollView> scroll;
  platform::Ref<Common::UI::CommonButton::ButtonView> filter;  // may be missing
  platform::Ref<platform::Node> none;                          // all have been read
  std::vector<platform::Ref<platform::Node>> read_;            // the lines without news
  bool onlyNew = false;
};

// What a tab begins with: a picture for each month or event, two a row, one on each page.
struct Picture {
  std::string file;
  platform::Callback<> press;
  std::string name, condition;  // of one that is still to come: only its outlines show
};
class PictureList final : public platform::Component {
 public:
  FIELDS(content)
  void Show(const std::vector<Picture>& pictures);

 private:
  platform::Ref<platform::Node> content;
};

// How a locked story opens. `go` leads to where that can be done.
void ShowCondition(const std::string& text, platform::Callback<> go, bool hasSound = false);

}  // namespace Vexa::Scenes::EpisodeChapter::UI
