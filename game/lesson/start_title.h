#pragma once

#include <string>

#include "game/ui/animation/simple_anim_view.h"
#include "game/ui/animation/sprites.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama::Lesson {

namespace StartTitle {

// Opens a lesson: its name comes in with its icon, and leaves by itself.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, title_txt, sub_title_txt, lesson_icon, sprManager)
  // Without such an icon in the master data the template's own stays.
  void SetStatus(const std::string& title, const std::string& subTitle, int iconId);
  void Entry(platform::Callback<> ended);
  void awake() override { node().setActive(false); }

 private:
  platform::Ref<platform::Animator> root_anim;
  platform::Ref<platform::Text> title_txt, sub_title_txt;
  platform::Ref<platform::Image> lesson_icon;
  platform::Ref<Common::UI::SpriteManager> sprManager;
};

}  // namespace StartTitle

// A title that comes in and leaves, "Prefabs/UI/Lesson/ui_lesson_end_eff": a day is over.
class LessonEndSimpleAnimView final : public Common::UI::SimpleAnimView {
 public:
  FIELDS_AFTER(SimpleAnimView, titleText)
  const platform::Ref<platform::Text>& title() const { return titleText; }

 private:
  platform::Ref<platform::Text> titleText;
};

}  // namespace Vexa::Scenes::Drama::Lesson
