#pragma once

#include "game/api/records/story_master.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// How many diamonds a story takes, what is left then, and how it would open without them.
class EventStoryOpenView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, RectItemIcon, ValueText, OpenConditionText)

  // `chosen` runs when the player wants it.
  static platform::Ref<EventStoryOpenView> CreateEventStoryOpenWindow(
      int owned, const ::HttpRequest::Story::SvStoryBase& story, platform::Callback<> chosen);

 private:
  void SetItemIcon();

  platform::Ref<platform::Node> RectItemIcon;
  platform::Ref<platform::Text> ValueText, OpenConditionText;
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
