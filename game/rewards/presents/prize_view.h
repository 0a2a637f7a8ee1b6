#pragma once

#include "game/data/prize_data.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::PresentBox::Dialog::UI {

// A line of what was received.
class ReceiveItem final : public platform::Component {
 public:
  FIELDS(prizeImage, prizeName, prizeCount)
  void SetReceivePrizeItem(const PrizeData& prize);

 private:
  platform::Ref<platform::RawImage> prizeImage;
  platform::Ref<platform::Text> prizeName, prizeCount;
};

// All that was received at once, but for what came in place of photos: that has a window of its own.
class PrizeView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, listItemParent, listItem, listDescText, descTextKey, closeBtnTextKey)
  static platform::Ref<PrizeView> CreatePriseWindow(const PrizeData::List& prizes,
                                                    platform::Callback<> closed);

 private:
  void Setup(const PrizeData::List& prizes);

  platform::Ref<platform::ScrollView> listItemParent;
  platform::Ref<platform::Node> listItem;  // a line is a copy of it
  platform::Ref<platform::Text> listDescText;
  std::string descTextKey = "以下のアイテムを受け取りました", closeBtnTextKey = "閉じる";
};

}  // namespace Vexa::Scenes::PresentBox::Dialog::UI
