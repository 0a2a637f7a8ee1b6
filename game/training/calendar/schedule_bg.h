#pragma once

#include <string>

#include "game/chara/camera/screen_effects.h"
#include "platform/animation/animator.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::Calendar {

// What lies behind the days: the diary, its title, and a picture of where the chapter plays.
class ScheduleBgView final : public platform::Component {
 public:
  FIELDS(titleText, nameText, bgRenderer, bgAnimator, doodle)

  static platform::Ref<ScheduleBgView> Create(const platform::Ref<platform::Node>& parent);
  // A chapter without such a picture goes on without it.
  void LoadBg(const std::string& name, platform::Callback<> done);
  // What somebody has drawn on the page of this chapter.
  void SetDoodle(int chapter);
  void EntryAnimation(bool isSkip, platform::Callback<> done);

  platform::Ref<platform::Text> titleText, nameText;

 private:
  platform::Routine waitForPicture(platform::Callback<> done);
  platform::Ref<VexaBackgroundRenderer> bgRenderer;
  platform::Ref<platform::Animator> bgAnimator;
  platform::Ref<platform::Image> doodle;
};

}  // namespace Vexa::Scenes::Training::Calendar
