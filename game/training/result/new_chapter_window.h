#pragma once

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterResult::UI::NewChapter {

// A small window that tells of a new chapter.
class View final : public platform::Component {
 public:
  FIELDS(title, deco, content, anim, close)

  // It opens at once. None when there is no such template; `closed` is called then.
  static platform::Ref<View> Create(const std::string& title, const std::string& deco,
                                    const std::string& content, platform::Callback<> closed);
  // Empty texts keep the template's.
  void Setup(const std::string& title, const std::string& deco, const std::string& content,
             platform::Callback<> closed);
  void OpenWindow();
  void CloseWindow();

 private:
  void play(std::string_view state);

  platform::Ref<platform::Text> title, deco, content;
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Button> close;
  platform::Callback<> closed_func;
};

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::NewChapter
