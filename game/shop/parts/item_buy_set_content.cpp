/*
 * Fills one shop cell with name, kind, price, description and limit, and returns the button the
 * caller attaches its action to. There is one path for diamonds sold for money, one for a
 * partner's offer, one for catalogue items and one for stamina recovery. Only the recovery path
 * can offer a number of uses, which is kept in useItemNum and shown by setUseItemNum. The cell
 * itself buys and uses nothing.
 */
#include "game/shop/parts/item_buy_set_content.h"

#include "framework/core/time.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/shop/parts/purchase.h"
#include "game/shop/recovery/select_num_view.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::Shop::ItemBuySetContent)

namespace Vexa::Common::UI::Shop {

using platform::format;
using QRVFW::Common::Time::UnixTime;

namespace {

constexpr const char* kTime = "yyyy/MM/dd  HH:mm";

std::string kindOf(int itemType) { return Context::data().basedata()->GetMessage("ITEM_TYPE", itemType); }

// More diamonds are a larger heap.
std::string heapOf(int diamonds) {
  // An amount equal to a bound already belongs to the larger heap: 199 gives picture 1, 200 gives
  // 2, and 5000 or more gives 6.
  constexpr int kFrom[] = {200, 500, 1000, 2000, 5000};
  auto heap = std::ranges::upper_bound(kFrom, diamonds) - kFrom + 1;
  return "goods/diamonds_" + std::to_string(heap);
}

}  // namespace

ItemBuySetContent::Button ItemBuySetContent::SetDiaContent(const ProductInfo& product) {
  int diamonds = product.add_cp_buy + product.add_cp_free;
  write(ItemNameText, product.name);
  write(ItemEffectText, "価格");
  write(ItemEffectDscText, product.store_view_price);
  // The plain diamond icon with the amount stands in when no picture of the heap can be shown.
  if (!showGoods(heapOf(diamonds))) createIcon(DIA_PICTURE, diamonds, SetItemIcon);
  return createButton("購入する");
}

ItemBuySetContent::Button ItemBuySetContent::SetDiaYelkOffer(const std::string& message) {
  write(ItemKindText, "ダイヤ");
  write(ItemNameText, " 条件達成でダイヤをＧＥＴ！");
  write(ItemEffectText, "価格");
  write(ItemEffectDscText, "￥0　\n" + message);
  createIcon(DIA_PICTURE, 0, SetItemIcon);
  return createButton("確認する");
}

ItemBuySetContent::Button ItemBuySetContent::SetItemContent(const Catalog& entry) {
  auto item = entry.get_prize ? Context::data().basedata()->GetItemData(entry.get_prize->id) : nullptr;
  // An entry without a prize, or with one the master data lacks, leaves before any text is
  // written. The caller has to check for the empty button before using it.
  if (!item) return {};
  write(ItemNameText, PrizeData(entry.get_prize).name());
  write(ItemKindText, kindOf(item->type));
  write(ItemEffectDscText, broken(item->text));
  write(ItemUseLimitText, limitLine(entry));
  writeNeed(withDiamond(entry.cost_item_num));
  bool soldOut = isUsedUp(entry);
  auto button = createButton(soldOut ? "購入済" : "購入する");
  // A used-up entry keeps its button, with another label, but it can't be pressed.
  offer(*button, !soldOut);
  return button;
}

ItemBuySetContent::Button ItemBuySetContent::SetItemContent(Stamina mode, const Option& option, Uses uses,
                                                            int diamonds) {
  bool forDiamonds = isForDiamonds(option);
  // Null both for options paid in diamonds and for unknown items; the kind and the description
  // below handle the two cases apart.
  auto item = forDiamonds ? nullptr : Context::data().basedata()->GetItemData(option.use_item_id);
  write(ItemNameText, nameOf(option));
  write(ItemEffectText, forDiamonds ? std::to_string(option.use_cp) : "");
  write(ItemKindText, forDiamonds ? "ダイヤ" : item ? kindOf(item->type) : "");
  write(ItemEffectDscText, broken(item ? item->text : option.text));
  write(ItemUseLimitText, option.limit == 0
                              ? "消費期限：なし"
                              : "消費期限： " + UnixTime::ConvertDateTimeString(option.limit, kTime));
  writeNeed(forDiamonds ? withDiamond(diamonds) : std::to_string(option.user_item_num));

  // For AP the number stays 0. RecoveryView reads that 0 as a single use without a choice of
  // number, so don't preset it to 1.
  NumButton->node().setActive(mode == Stamina::SP);
  if (mode == Stamina::SP) {
    setUseItemNum(uses.toMax);
    // The limits are copied into the handler, so they stay as they were when the cell was filled.
    NumButton->onClick().add({this, [this, uses] {
                                Util::Sound::Player::PlayOk();
                                SelectNumView::CreateSelectNumWindow(
                                    1, uses.overMax, uses.toMax,
                                    {this, [this](int count) { setUseItemNum(count); }});
                              }});
  }
  return createButton("使用する");
}

// Keeps the stored number and the shown one equal; the number should change only through here.
void ItemBuySetContent::setUseItemNum(int count) {
  useItemNum = count;
  write(NumText, std::to_string(count));
}

}  // namespace Vexa::Common::UI::Shop
