/*
 * Loads the waiting and the past presents, collects one or all of them, and shows what that
 * brought. The mode leads through it: reload sends both requests and enters Wait, and once no
 * answer is outstanding List fills the pages. Collecting one present tells what has grown and then
 * reloads. Collecting all asks for the lists first, waits in AllRecvWait, and shows the prizes
 * over the new lists in AllRecvList before it returns to List. isReceive is only ever set, never
 * cleared, and goes to the opener at the end.
 */
#include "game/rewards/presents/present_box.h"

#include "framework/http/define.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/home/hooks.h"
#include "game/rewards/presents/prize_view.h"

KNOWN(Vexa::Scenes::PresentBox::UI::View)

namespace Vexa::Scenes::PresentBox::UI {

using namespace ::HttpRequest::Present;
using Connection::Http;
using platform::Callback;
using platform::Ref;
using Sounds = Util::Sound::Player;

namespace {

enum Buttons { kClose, kReceiveAll };

// The constant is there for its initialiser, which sets the hook during static initialisation, so
// the home screen can open the box through the hook alone.
const bool kOpensFromHome = [] {
  Home::hooks().openPresents = [](Callback<bool> closed) { View::Create(std::move(closed)); };
  return true;
}();

}  // namespace

Ref<View> View::Create(Callback<bool> closeedAct) {
  auto window = CreateBase<View>("プレゼントBOX", "Prefabs/Scenes/PresentBox/UI/ui_presentbox", {});
  // Nothing can have changed without a window, so the opener hears false and isn't left waiting.
  if (!window) return closeedAct(false), nullptr;
  window->Setup();
  // isReceive is read when the window closes, not here, so it covers all that was collected in
  // between.
  window->SetCloseWindowDelegate({window.get(), [window, closeedAct] { closeedAct(window->isReceive); }});
  window->OpenWindow();
  return window;
}

void View::Setup() {
  SetButtonDelegate(kClose, {this, [] { Sounds::PlayCancel(); }}, true);
  SetButtonDelegate(kReceiveAll, {this, [this] { OnClickAllRecvButton(); }}, false);
  Callback<> changed(this, [this] { SetActiveAllRecvButton(); });
  allViewList.Create(listContent, allPage, changed);
  logViewList.Create(listContent, logPage, changed);
  allViewList.SetTabSelect();
  // No list has come yet and the count is 0, so the button for receiving all starts disabled.
  SetActiveAllRecvButton();
  reload();
}

// ---------------------------------------------------------------- the lists

void View::reload() {
  // List_Init fills the pages only while this is false; otherwise the old rows would stay after
  // the new answers.
  isSetupList = false;
  SetListViewRequest();
  mode_.set(SubState::Wait);
}

void View::SetListViewRequest() {
  // Set before the requests are sent, so that no answer can be counted before the number stands.
  waiting_ = 2;
  Http::Request(PresentListRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                 // A failed request counts as answered too, or Wait
                                                 // would never end. The data from the last good
                                                 // answer is then kept.
                                                 --waiting_;
                                                 if (reply) presentData = {reply->list, reply->count};
                                               }});
  // For the log the count is simply the length of its list, whereas the waiting presents bring a
  // count that may be larger.
  Http::Request(PresentLogRequest::Create(1), {this, [this](auto& reply, int, auto&) {
                                                 --waiting_;
                                                 if (reply)
                                                   logData = {reply->list,
                                                              static_cast<int>(reply->list.size())};
                                               }});
}

void View::Wait_Proc() {
  if (waiting_ == 0) mode_.set(SubState::List);
}

void View::List_Init() {
  // The exchange returns the old flag and sets it in one go: after reload the pages are filled
  // once, and on the way back from AllRecvList, where that has been done, they are left alone.
  if (!std::exchange(isSetupList, true)) fillLists();
}

void View::fillLists() {
  Callback<const Present&> receive(this, [this](auto& present) { OnClickRecvButton(present); });
  allViewList.Setup(presentData, receive);
  logViewList.Setup(logData, receive);
  // The number of presents may have become 0 or risen from it, which decides whether all can be
  // received.
  SetActiveAllRecvButton();
}

void View::SetActiveAllRecvButton() {
  BaseWindowView()
      ->GetButton(kReceiveAll)
      ->setInteractable(allViewList.IsTabSelect() && allViewList.Count() > 0);
}

// ---------------------------------------------------------------- receiving

void View::OnClickRecvButton(const Present& present) {
  Http::Request(PresentRecvRequest::Create(::HttpRequest::Array<std::int64_t>{present->present_id}),
                {this, [this](auto& reply, int code, auto&) {
                   if (reply) {
                     receive(reply->reward);
                     // The reload waits until the growth windows hand on, so the lists don't
                     // change beneath them.
                     tellGrowth({this, [this] { reload(); }});
                   } else if (code == QRVFW::Server::ResCode::ERR_HOME_PRESENT_OUT_OF_TERM) {
                     // Nothing was gained, but the opener's knowledge of the presents is out of
                     // date all the same.
                     isReceive = true;  // it is no longer there
                     reload();
                   }
                 }});
}

void View::OnClickAllRecvButton() {
  if (!allViewList.IsTabSelect()) return;
  Sounds::PlayOk();
  Http::Request(PresentRecvAllRequest::Create(),
                {this, [this](auto& reply, int code, auto&) {
                   if (reply) {
                     receive(reply->reward);
                     // The lists are asked for directly and not by reload, which would enter Wait
                     // and so pass by the window with the prizes.
                     SetListViewRequest();
                     mode_.set(SubState::AllRecvWait);
                   } else if (code == QRVFW::Server::ResCode::ERR_HOME_PRESENT_OUT_OF_TERM) {
                     isReceive = true;
                     reload();
                   }
                 }});
}

void View::receive(const Reward& reward) {
  isReceive = true;
  recvPrizeList = PrizeData::add(reward);
  // Without a reward the entries are emptied, so tellGrowth doesn't repeat those of an earlier
  // collection.
  lvUp = reward ? reward->chara_lv_max : Common::UI::IdolLimitBrreak::View::Entries();
}

void View::AllRecvWait_Proc() {
  if (waiting_ == 0) mode_.set(SubState::AllRecvList);
}

void View::AllRecvList_Init() {
  // Filled here, behind the prize window; the flag keeps List_Init from doing it a second time.
  isSetupList = true;
  fillLists();
  Dialog::UI::PrizeView::CreatePriseWindow(
      recvPrizeList, {this, [this] { tellGrowth({this, [this] { mode_.set(SubState::List); }}); }});
}

// What idols and photos can do now that they couldn't before.
void View::tellGrowth(Callback<> nextProc) {
  // Windows left from an earlier collection are disposed of before their references are
  // overwritten.
  if (idolLimitBreakView) idolLimitBreakView->Dispose();
  if (limitBreakView) limitBreakView->Dispose();
  idolLimitBreakView = Common::UI::IdolLimitBrreak::View::Create("レベル上限突破", lvUp);
  // Only this window carries nextProc, so the way on to the lists runs through it and not through
  // the one for idols.
  limitBreakView = LimitBreak::UI::View::OpenLimitBreakDialog(recvPrizeList, std::move(nextProc));
}

}  // namespace Vexa::Scenes::PresentBox::UI
