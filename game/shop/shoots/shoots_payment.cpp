/*
 * Builds the shoot buttons for the chosen group and takes a press on them through to its start.
 * ChangeTopGachaText() clears the old buttons, settles ticketMode and has the balance, the shoots
 * and the switch between tickets and diamonds set up again. A press runs through shoot(): first
 * the balance is checked, then the player confirms, then one of the next...Gacha() methods starts
 * the call. The check leaves the diamonds to be taken in minusDiaBuy and minusDiaFree, which the
 * confirmation text reads, and the scene after it when it lowers the shown balance.
 */
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/ui/text_manager.h"
#include "game/common/sound.h"
#include "game/shop/dialogs/manager.h"
#include "game/shop/shoots/shoots_view.h"
#include "game/ui/parts/amount.h"
#include "game/ui/window/text_window.h"

namespace Vexa::Scenes::Gacha::GachaTop {

using platform::Node;
using platform::Ref;
using QRVFW::Server::GameDef;
using QRVFW::Server::ItemDef;
using QRVFW::uGUI::Manager;
using QRVFW::uGUI::TextManager;
using QRVFW::uGUI::TextWithPictures;
using Sound = Util::Sound::Player;

namespace {

using Info = View::Info;
using Color = Common::UI::BaseWindow::View::BUTTON_COLOR;

// The id means an item only when the type says so, which is why both are compared.
bool isPaidWith(const Info& info, int ticket) {
  return info->point_type == GameDef::GACHA_POINT_TYPE_ITEM && info->point_id == ticket;
}
bool takesTickets(const Info& info) {
  return isPaidWith(info, ItemDef::GACHA_NORMAL) || isPaidWith(info, ItemDef::GACHA_PREMIUM);
}
bool takesOnlyBought(const Info& info) { return info->point_type == GameDef::GACHA_POINT_TYPE_CP_BUY; }
// The first two buttons take what everybody has, the third what is rare.
bool isUsual(const Info& info) {
  return info->point_type == GameDef::GACHA_POINT_TYPE_CP || isPaidWith(info, ItemDef::GACHA_NORMAL);
}
bool isSpecial(const Info& info) { return takesOnlyBought(info) || isPaidWith(info, ItemDef::GACHA_PREMIUM); }

// With multi set, cost is for one photo: a cost of 300 with a lineup_num of 10 makes 3000. Without
// it, cost is the price of the whole shoot.
int priceOf(const Info& info) { return info->multi > 0 ? info->cost * info->lineup_num : info->cost; }

std::string icon(const std::string& name) { return "[cus icon=ui_icon_txt_" + name + "] "; }
std::string iconOf(int item) { return icon(std::to_string(item)); }

void showText(const Ref<Node>& holder, const char* path, const std::string& text) {
  if (auto found = holder->find(path)) TextManager::SetTextRaw(found->component<TextWithPictures>(), text);
}

}  // namespace

// ---------------------------------------------------------------- what the player has

const HttpRequest::User::SvCp& View::balance() const {
  // Static, since a reference to it is returned. It stands in when the header, the user or the
  // balance is null; gachaTopData itself must be there.
  static const HttpRequest::User::SvCp kNone;
  auto& header = gachaTopData->header;
  return header && header->user && header->user->cp ? *header->user->cp : kNone;
}

void View::SetCPAndTicket() {
  if (!gachaTopData) return;
  // 999 is still written out, 1000 becomes "999+".
  auto tickets = [](int count) { return count > 999 ? std::string("999+") : std::to_string(count); };
  panelTop.tickets->setActive(ticketMode);
  panelTop.diamonds->setActive(!ticketMode);
  if (ticketMode) {
    TextManager::SetTextRaw(panelTop.premium,
                            iconOf(ItemDef::GACHA_PREMIUM) + tickets(gachaTopData->premium_ticket));
    TextManager::SetTextRaw(panelTop.normal,
                            iconOf(ItemDef::GACHA_NORMAL) + tickets(gachaTopData->normal_ticket));
    return;
  }
  strBuy = icon("diamond") + amount(balance().buy);
  strFree = icon("diamond") + amount(balance().free);
  TextManager::SetTextRaw(panelTop.buy, strBuy);
  TextManager::SetTextRaw(panelTop.free, strFree);
}

void View::SetGachaTicketButton() {
  auto& group = groups_[selectGachaNo];
  ticketGacha = std::ranges::any_of(group, takesTickets);
  // The faces are set just once, when the button is made, and show the mode that a press leads to.
  // A button kept over a change of mode would show the wrong one, so ChangeTopGachaText() removes
  // it first.
  if (!topBtnObj[BTN_CHANGE]) {
    auto made = topBtnObj[BTN_CHANGE] = Manager::Create(panelTop.changeButton, {.root = panelTop.change});
    topBtn[BTN_CHANGE] = made->componentBelow<platform::Button>(true);
    made->find("root_btn/btn_anim_root/root_ticket")->setActive(!ticketMode);
    made->find("root_btn/btn_anim_root/root_diamond")->setActive(ticketMode);
    topBtn[BTN_CHANGE]->onClick().add({this, [this] {
                                         Sound::PlayOk();
                                         ticketMode = !ticketMode;
                                         ChangeTopGachaText();
                                       }});
  }
  topBtnObj[BTN_CHANGE]->setActive(ticketGacha);
}

void View::ChangeTopGachaText() {
  // The methods below fill a slot only while it is empty, so the buttons of the old group or mode
  // have to go first.
  for (int slot : {BTN_ONE, BTN_TEN, BTN_SPECIAL, BTN_CHANGE}) removeButton(slot);
  // Falls back to diamonds when the group has nothing for tickets. It has to be settled before the
  // next three calls, as they all read it.
  ticketMode = ticketMode && std::ranges::any_of(groups_[selectGachaNo], takesTickets);
  SetCPAndTicket();
  SetGachaButtonAndBaloon();
  SetGachaTicketButton();
}

// ---------------------------------------------------------------- the buttons that shoot

// What the chosen group offers for tickets or for diamonds. A shoot of several for tickets can be taken one
// by one, too.
std::vector<Info> View::candidates() const {
  std::vector<Info> found;
  for (auto& info : groups_[selectGachaNo]) {
    bool isForTickets = info->point_type == GameDef::GACHA_POINT_TYPE_ITEM;
    // When photos may be taken again, both kinds pass, whatever ticketMode says.
    if (isForTickets != ticketMode && gachaMode != GachaMode::TopReDraw) continue;
    // With a lineup_num of 10 and a cost of 1 the list gets a shoot of one for 1 ticket, and after
    // it the shoot of ten for 10. The single one is a copy because the original is shared with the
    // group; its multi of 0 also goes to the server with the request.
    if (isForTickets && info->lineup_num > 1 && info->multi > 0) {
      auto single = std::make_shared<::HttpRequest::Gacha::SvGachaInfo>(*info);
      single->lineup_num = 1;
      single->multi = 0;
      found.push_back(single);
    }
    found.push_back(info);
  }
  return found;
}

void View::SetGachaButtonAndBaloon() {
  pressGacha = false;
  for (auto& balloon : panelTop.balloons) balloon->setActive(false);
  selectGroupId = btnGroupId[selectGachaNo];
  bool isRedraw = gachaMode == GachaMode::TopReDraw;
  // What a button takes is erased from this list, so no shoot appears on two buttons. That makes
  // the order of the three blocks matter: the special one gets what the others have left.
  std::vector<Info> left = candidates();

  if (!topBtnObj[BTN_ONE] && !isRedraw) {
    auto isSingle = [](const Info& info) { return info->lineup_num == 1; };
    // A lone single shoot is picked whatever it costs, and isUsual() then decides whether it is
    // shown. If it takes bought diamonds or premium tickets, it stays in the list for the third
    // button.
    auto pick = std::ranges::count_if(left, isSingle) == 1
                    ? std::ranges::find_if(left, isSingle)
                    : std::ranges::find_if(left, [&](auto& info) { return isSingle(info) && isUsual(info); });
    bool isShown = pick != left.end() && isUsual(*pick);
    // An empty Info still makes a button, though a hidden one. The slot is filled by it and isn't
    // built again until it has been removed.
    addShoot(BTN_ONE, panelTop.one, isShown ? *pick : Info(), &View::nextOneGacha);
    if (isShown) left.erase(pick);
  }
  if (!topBtnObj[BTN_TEN]) {
    // Just the first shoot of several is looked at. One that takes what is rare is left for the
    // third button, except in a redraw, where that button isn't built.
    auto pick = std::ranges::find_if(left, [](auto& info) { return info->lineup_num > 1; });
    bool isShown = pick != left.end() && (isRedraw || isUsual(*pick));
    addShoot(BTN_TEN, panelTop.ten, isShown ? *pick : Info(), &View::nextTenGacha);
    if (isShown) left.erase(pick);
  }
  if (!topBtnObj[BTN_SPECIAL] && !isRedraw) {
    auto pick = std::ranges::find_if(left, [](auto& info) { return info->lineup_num > 0; });
    bool isShown = pick != left.end() && isSpecial(*pick);
    addShoot(BTN_SPECIAL, panelTop.special, isShown ? *pick : Info(), &View::nextSpecialGacha);
  }
}

// A button for the shoot, which is hidden when there is none.
void View::addShoot(int slot, const Ref<Node>& original, const Info& info, void (View::*start)()) {
  // Counts on the three slots following one another from BTN_ONE. The first has no balloon, so the
  // balloons are shifted by one: BTN_TEN has balloon 0.
  const int place = slot - BTN_ONE;
  auto made = topBtnObj[slot] = Manager::Create(original, {.root = panelTop.odd[place]});
  topBtn[slot] = made->componentBelow<platform::Button>(true);
  made->setActive(info != nullptr);
  if (!info) return;
  std::string price = std::to_string(priceOf(info));
  showText(made, "btn_gacha_root/txt_icon",
           ticketMode ? iconOf(info->point_id) + price
                      : icon("diamond") + (takesOnlyBought(info) ? "有償" : "") + price);
  // The handler holds the Info itself. For a single shoot made in candidates() nothing else keeps
  // it alive.
  topBtn[slot]->onClick().add({this, [this, info, start] { shoot(info, start); }});
  if (slot == BTN_ONE) return;
  made->find("btn_gacha_root/txt_value")
      ->component<platform::Text>()
      ->setText(std::to_string(info->lineup_num) + "回撮る");
  auto& balloon = panelTop.balloons[place - 1];
  balloon->find("txt_icon")->component<platform::Text>()->setText(info->comment);
  balloon->setActive(!info->comment.empty());
}

// ---------------------------------------------------------------- payment

void View::shoot(const Info& info, void (View::*start)()) {
  Sound::PlayOk();
  // Must come before the window is made: it works out the amounts that SetChackPhotoDialog()
  // writes into the text.
  if (!CheckNotEnoughDialog(info)) return;
  auto window = Common::UI::TextWindow::View::Create("確認", SetChackPhotoDialog(info), {},
                                                     Common::UI::TextWindow::View::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", Color::Red, {this, [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "OK", Color::Blue,
                    {this,
                     [this, info, start] {
                       // The buttons stay off until the server has answered; the scene turns them
                       // on again when the shoot fails. selectGachaInfo has to be set before the
                       // start, since the scene reads the request from it.
                       BtnViewEnable(false);
                       selectGachaInfo = info;
                       (this->*start)();
                     }},
                    true);
}

// Tells what is missing, when something is.
bool View::CheckNotEnoughDialog(const Info& info) {
  const int price = priceOf(info);
  // Reset for tickets, too, or a ticket shoot would take the diamonds of an earlier check from the
  // shown balance.
  minusDiaBuy = minusDiaFree = 0;
  if (ticketMode) {
    const bool isPremium = isPaidWith(info, ItemDef::GACHA_PREMIUM);
    const int missing = price - (isPremium ? gachaTopData->premium_ticket : gachaTopData->normal_ticket);
    if (missing <= 0) return true;
    auto window = Common::UI::TextWindow::View::Create(
        "確認", std::string(isPremium ? "フォトチケット(★4以上確定)が " : "フォトチケットが ") +
                    std::to_string(missing) + "枚、不足しています。");
    window->SetButton(0, "閉じる", Color::White, {this, [] { Sound::PlayCancel(); }}, true);
    return false;
  }
  const auto& has = balance();
  const bool onlyBought = takesOnlyBought(info);
  // For a price of 300 with 100 bought and 150 free, 50 are missing; if only bought ones count,
  // 200.
  const int missing = price - has.buy - (onlyBought ? 0 : has.free);
  if (missing <= 0) {
    // Free diamonds go first: a price of 300 with 120 free takes these and 180 bought ones. The
    // check above has made sure that the bought ones suffice.
    minusDiaFree = onlyBought ? 0 : std::min(has.free, price);
    minusDiaBuy = price - minusDiaFree;
    return true;
  }
  auto window =
      Common::UI::TextWindow::View::Create("確認",
                                           std::string(onlyBought ? "有償ダイヤが " : "ダイヤが ") +
                                               std::to_string(missing) + "個不足しています。\n購入しますか？",
                                           {}, Common::UI::TextWindow::View::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", Color::Red, {this, [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "OK", Color::Blue,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       // Once diamonds were bought, the slot has the scene fetch the balance
                       // again. The shoot isn't resumed: the player has to press its button once
                       // more.
                       Common::UI::Shop::Manager::CreateBuyDia(onClickAfterBuyDia);
                     }},
                    true);
  return false;
}

std::string View::SetChackPhotoDialog(const Info& info) const {
  const int price = priceOf(info);
  auto change = [](const std::string& what, int before, int after, const char* unit) {
    return "[" + what + amount(before) + unit + "→" + amount(after) + unit + "]";
  };
  if (ticketMode) {
    std::string text = "フォトチケット" + std::to_string(price) + "枚使用して撮影しますか？\n\n";
    const int premium = gachaTopData->premium_ticket, normal = gachaTopData->normal_ticket;
    return text + (isPaidWith(info, ItemDef::GACHA_PREMIUM)
                       ? change("フォトチケット(★4以上確定)", premium, premium - price, "枚")
                       : change("フォトチケット", normal, normal - price, "枚"));
  }
  if (price == 0) return "今回は無料です。\n撮影をはじめますか？";
  std::string text = "ダイヤ" + std::to_string(price) + "個使用して撮影しますか？\n\n";
  const auto& has = balance();
  // Names just the kinds that are really taken. With 500 bought and 180 of them used, the line
  // goes from 500 to 320.
  if (minusDiaBuy > 0) text += change("有償", has.buy, has.buy - minusDiaBuy, "個") + "\n";
  if (minusDiaFree > 0) text += change("無償", has.free, has.free - minusDiaFree, "個") + "\n";
  return text;
}

// ---------------------------------------------------------------- the start of a shoot

void View::nextOneGacha() { begin(onClickStartGachaOne, &View::GachaOne); }

void View::nextTenGacha() {
  // Serves the button for several and the one under a result that retakes it. The state of the
  // result decides which of the two calls is made.
  bool isAgain = redraw || gachaMode == GachaMode::ResultReDraw;
  begin(isAgain ? onClickRedrawStart : onClickStartGachaTen, isAgain ? &View::GachaRedraw : &View::GachaTen);
}

void View::nextSpecialGacha() {
  // pressGacha lets one press through until the scene or a new set of buttons resets it.
  if (!std::exchange(pressGacha, true)) later(BTN_WAIT, &View::GachaSpecial);
}

void View::begin(const Slot& start, void (View::*call)()) {
  if (!start) return;
  // Prizes of the last shoot that still wait to be shown come first. Their window calls the start
  // itself when it closes, so the timer isn't needed on this path.
  if (limitBreakReward) return SetLimitBreak(prizeList, start);
  if (!std::exchange(pressGacha, true)) later(BTN_WAIT, call);
}

}  // namespace Vexa::Scenes::Gacha::GachaTop
