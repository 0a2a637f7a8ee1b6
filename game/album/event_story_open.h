#pragma once

#include "game/api/records/story_master.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// How many diamonds a story takes, what is left then or how many are missing, and how it would open without
// them.
class EventStoryOpenView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, RectItemIcon, HeldText, ValueText, OpenConditionText)

  // `chosen` runs when the player wants it, or more diamonds when there are too few.
  static platform::Ref<EventStoryOpenView> CreateEventStoryOpenWindow(
      int owned, const ::HttpRequest::Story::SvStoryBase& story, platform::Callback<> chosen);

 private:
  void showCost(int owned, int cost);
  void SetItemIcon();

  platform::Ref<platform::Node> RectItemIcon;
  platform::Ref<platform::Text> HeldText, ValueText, OpenConditionText;
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
