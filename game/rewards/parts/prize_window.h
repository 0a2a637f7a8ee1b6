#pragma once

#include "game/data/prize_data.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Rewards {

// One prize in the window below.
class PrizeRow : public platform::Component {
 public:
  FIELDS(PrizeImage, PrizeName, PrizeCalc, prizeCount)
  void SetPrize(const PrizeData& prize);

 private:
  platform::Ref<platform::RawImage> PrizeImage;
  platform::Ref<platform::Text> PrizeName, PrizeCalc, prizeCount;
};

// 報酬獲得: what was just won. It lies in the present box, to which one of the buttons leads.
class PrizeWindow : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, setItemRect, RewardBounusItem)
  using Pack = platform::Shared<::HttpRequest::Util::SvRewardPack>;

  // Whether the last one was left for the present box, which has opened then.
  static bool GetBtnPresent() { return checkResult; }

 protected:
  // Not open yet: a derived window may add to it first.
  template <class T>
  static platform::Ref<T> Make(std::string_view path, const Pack& pack, platform::Callback<> closed) {
    auto window = CreateBase<T>("報酬獲得", path, {.layer = QRVFW::uGUI::Layer::UI});
    if (window) window->prepare(pack, std::move(closed));
    return window;
  }

  platform::Ref<platform::Node> setItemRect;       // holds the rows
  platform::Ref<platform::Node> RewardBounusItem;  // a row is a copy of it

 private:
  void prepare(const Pack& pack, platform::Callback<> closed);
  static inline bool checkResult = false;
};

}  // namespace Vexa::Scenes::Rewards
