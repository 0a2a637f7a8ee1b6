#pragma once

#include "game/api/play/calendar.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::Calendar::UI::DailyInfo {

// Tells about a day that can't be begun: what can come of it, and what it asks for. What was said on a past
// day can be read again.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, item_root, dayTxt, scheduleItemObj, scheduleTxt, eventIconRoot, noEventRoot,
               icons, iconText, branchTxt)
  using Block = platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock>;
  using Reply = ::HttpRequest::Adv::ChapterBlockInfoResponse;

  // Opens when the server has answered, and goes unseen when it refuses.
  static platform::Ref<View> Create(const Block& block, platform::Callback<> closed = {});
  void Setup(const Block& block, const Reply& reply);

 private:
  void Connect(const Block& block, platform::Callback<> closed);
  void setEventIcon(const Reply& reply);

  platform::Ref<platform::Node> item_root, scheduleItemObj, eventIconRoot, noEventRoot;
  platform::Ref<platform::Text> dayTxt, scheduleTxt, branchTxt;
  std::vector<platform::Ref<platform::Node>> icons;     // by the effect's id, from 1
  std::vector<platform::Ref<platform::Text>> iconText;  // likewise
};

}  // namespace Vexa::Scenes::Training::Calendar::UI::DailyInfo
