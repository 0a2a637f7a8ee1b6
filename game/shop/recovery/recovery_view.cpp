/*
 * Shows the ways to recover AP or SP and hands the chosen one back when the window closes.
 * SetItemRecoveryList makes a cell for each usable option, and a tap on its button leads to
 * confirm, which asks the player. A yes is stored in choice_ and closes the window, whose close
 * delegate passes it on. Nothing is used up here; that is left to whoever receives the choice.
 */
#include "game/shop/recovery/recovery_view.h"

#include "framework/http/define_game.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/check_window.h"
#include "game/ui/screen/header.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::Shop::RecoveryView)

namespace Vexa::Common::UI::Shop {

using platform::Ref;
using Sound = Util::Sound::Player;

Ref<RecoveryView> RecoveryView::CreateRecoveryItemListWindow(const Options& options, const Head& head,
                                                             Stamina mode, const std::string& text,
                                                             platform::Callback<Choice> closed) {
  auto window =
      CreateBase<RecoveryView>(mode == Stamina::SP ? "SP回復" : "AP回復",
                               "Prefabs/UI/Shop/ui_shop_recovery_window", {.layer = QRVFW::uGUI::Layer::UI});
  RecoveryView* self = window.get();
  self->txt_desc->setText(text);
  self->txt_desc->node().setActive(!text.empty());
  self->shelf->setSprite(mode == Stamina::SP ? "goods/shelf_blue" : "goods/shelf_pink");
  // The cells are made before the window opens, and their number also sets its width.
  self->SetItemRecoveryList(options, head, mode);
  self->SetButton(0, "閉じる", BUTTON_COLOR::White, {self, [] { Sound::PlayCancel(); }}, true);
  // choice_ is read at closing time, not now, so the callback gets what confirm stored, or the
  // untouched value if the player just leaves.
  self->SetCloseWindowDelegate({self, [self, closed = std::move(closed)] { closed(self->choice_); }});
  self->OpenWindow();
  return window;
}

void RecoveryView::SetItemRecoveryList(const Options& options, const Head& head, Stamina mode) {
  using QRVFW::Server::GameDef;
  auto& gauge = gaugeOf(head, mode);
  // SP can be recovered past its gauge up to the fixed maximum, so a full gauge alone doesn't
  // block it. For AP the header decides.
  bool fits = mode == Stamina::SP ? gauge.now < Uses::kMostSp : !Header::Manager::IsMaxAp();
  // The user and the diamond record must be there; neither is checked. Paid and free diamonds
  // count together.
  int diamonds = head.user->cp->buy + head.user->cp->free, cells = 0;
  for (const Option& option : options) {
    // Options with another kind of payment get no cell and don't count for the width or the empty
    // notice.
    if (option->use_type != GameDef::USE_TYPE_CP && option->use_type != GameDef::USE_TYPE_ITEM) continue;
    // `cell` serves as the pattern that is copied, and its width is measured again in fitWidth.
    auto made = QRVFW::uGUI::Manager::Create<ItemBuySetContent>(cell, {.root = SetCellItemBoard});
    made->node().setActive(true);
    if (!made->showGoods(isForDiamonds(*option) ? "goods/diamond"
                                                : "goods/item_" + std::to_string(option->use_item_id)))
      SetItemIcon(option, made->GetItemIconRect(), 1);
    auto button = made->SetItemContent(mode, *option, Uses::of(*option, gauge, mode), diamonds);
    button->setInteractable(fits);
    // The points are worked out now and kept by value, while the number of uses is read at the
    // tap, after the player may have changed it.
    button->onClick().add({this, [this, option, made, points = recoveredPoints(*option, gauge)] {
                             Sound::PlayOk();
                             confirm(option, made->UseItemNum(), points);
                           }});
    ++cells;
  }
  noListText->node().setActive(cells == 0);
  fitWidth(cells);
}

// Up to three are seen at once, and of a fourth the edge: there is more to the right.
void RecoveryView::fitWidth(int cells) {
  // One cell still gets the width of two, and four or more get 3.2. With cells 200 wide, four give
  // 640, less the frame 560.
  float width = cell->rect()->width() * std::clamp(static_cast<float>(cells), 2.0F, 3.2F);
  constexpr float kFrame = 80;  // what the window adds on both sides
  node().rect()->setWidth(width - kFrame);
}

BuyCell::Icon RecoveryView::SetItemIcon(const Option& option, const Ref<platform::Node>& parent, int count) {
  // AP options come with a count of 0 but still show one use.
  count = std::max(count, 1);
  if (!isForDiamonds(*option))
    return BuyCell::createIcon("img_icon_item_" + std::to_string(option->use_item_id), count, parent);
  constexpr int kDiamond = 20001;
  auto base = Context::data().basedata()->GetIconBase(kDiamond);
  // Shows the whole price: 2 uses at 5 diamonds show 10. The stock picture is used when the master
  // data has no icon.
  return BuyCell::createIcon(base ? base->file : BuyCell::DIA_PICTURE, count * option->use_cp, parent);
}

void RecoveryView::confirm(const Option& option, int count, int points) {
  BaseWindowView()->SetInteractable(false);  // also while the question leaves: the answer counts
  // An item option takes one item a use, a diamond option its price.
  int unit = isForDiamonds(*option) ? option->use_cp : 1;
  // A count of 0 means AP and names no amounts. For SP, 2 uses at 5 diamonds and 10 points ask for
  // 10 diamonds and promise 20 SP.
  std::string text =
      count == 0 ? platform::format("{0} を使用して、\nAPを回復します。\nよろしいですか？", wordFor(*option))
                 : platform::format("{0} {1}個を使用して、\nSPを{2}回復します。\nよろしいですか？",
                                    wordFor(*option), unit * count, points * count);
  auto icon = SetItemIcon(option, {}, count);
  Item::View::CreateItemTextBtnTwo("使用確認", {&icon->node()}, text,
                                   {this, [this, option, count] {
                                      // Only a no unlocks the window again; after a yes it stays
                                      // locked while it closes.
                                      if (!Item::View::Decide())
                                        return BaseWindowView()->SetInteractable(true);
                                      // Must be set before CloseWindow, because the close delegate
                                      // reads it.
                                      choice_ = {option, count};
                                      CloseWindow();
                                    }});
}

}  // namespace Vexa::Common::UI::Shop
