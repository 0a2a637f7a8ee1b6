#pragma once

#include "game/data/ends_with_start.h"
#include "game/shop/parts/item_buy_set_content.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::Shop {

// The diamonds that can be bought for money, and the road of one purchase. While the store works, the whole
// window waits.
class DiaBuyView final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, SetCellitemBoard, SetShikinBtn, noListText)
  using Lineup = std::shared_ptr<::HttpRequest::CpShop::CpShopListResponse>;
  using Product = ItemBuySetContent::ProductInfo;

  static platform::Ref<DiaBuyView> CreateDiamondBuyListWindow(const Lineup& lineup,
                                                              platform::Callback<> closed);

  // The balance after the last purchase; 0 while none has succeeded since its beginning.
  static int GetAddFreeCP() { return addFreeCP; }
  static int GetAddBuyCP() { return addBuyCP; }
  // What was bought last; empty once the shelves have been filled anew.
  static const std::string& BuyDiamondProductID() { return buyDiamondId; }

  void update() override;

 private:
  void SetDiamondList(const Lineup& lineup);
  void createLegalNotice();
  static void BuyDiaExecHttp(const Product& product);
  static void DiaBuyResult(const Product& product);
  static void addToBalance(const Product& product);
  static void track(const Product& product);
  static void refresh();

  platform::Ref<platform::Node> SetCellitemBoard, SetShikinBtn;
  platform::Ref<platform::Text> noListText;
  std::vector<Product> products_;  // the store's, as they were when the window opened
  bool waits_ = false;

  static inline platform::Ref<DiaBuyView> _view;
  static inline int addFreeCP = 0, addBuyCP = 0;
  static inline std::string buyDiamondId;
  static inline const EndsWithStart kEnds{addFreeCP, addBuyCP, buyDiamondId};
};

}  // namespace Vexa::Common::UI::Shop
