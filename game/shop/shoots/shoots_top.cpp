/*
 * Builds the screen where a shoot is chosen and keeps it in step with the player from frame to
 * frame. SetGachaTop sorts the server's lineup into groups, and a group's position in groups_ is
 * its page number in both scrolls, its place in btnGroupId and the value of selectGachaNo. Tabs,
 * banners and arrows only move a scroll; synchronisePages, run from update, notices the new page,
 * moves the other scroll and refreshes what depends on the choice. gachaTopData and gachaMode must
 * be set before SetGachaTop, and GachaButtonName must have counted the groups before the pages can
 * follow each other.
 */
#include "framework/assets/manager.h"
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/services/yelk_manager.h"
#include "framework/ui/manager.h"
#include "framework/ui/text_hyphenation.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/shop/shoots/shoots_view.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/rect.h"
#include "platform/ui/canvas.h"
#include "platform/values/date.h"

KNOWN(Vexa::Scenes::Gacha::GachaTop::View)

namespace Vexa::Scenes::Gacha::GachaTop {

using Common::UI::CommonButton::ButtonView;
using platform::Node;
using platform::Ref;
using QRVFW::Server::GameDef;
using QRVFW::uGUI::Manager;
using Ads = QRVFW::YelkPass::Yelk::Manager;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;

namespace {

using Info = View::Info;

// Walks a copy of the child list, so that removing a child cannot disturb the loop.
void clear(const Ref<Node>& holder) {
  for (Node* child : std::vector(holder->children())) child->remove();
}

// Both parameters are taken by value because the coroutine goes on after the caller's temporaries
// have gone; a reference would dangle by the time the wait ends.
platform::Routine callLater(float seconds, platform::Callback<> call) {
  co_yield platform::Wait{seconds};
  call();
}

}  // namespace

// These nodes are patterns and must not be seen themselves. A copy is switched on where it is
// made, as addTabs and addBanners do.
void View::awake() {
  for (auto& original : {panelTop.one, panelTop.ten, panelTop.special, panelTop.changeButton, panelTop.tab,
                         panelTop.banner, panelTop.even})
    original->setActive(false);
}

void View::update() {
  synchronisePages();
  stage();
}

void View::later(float seconds, void (View::*call)()) {
  startRoutine(callLater(seconds, {this, [this, call] { (this->*call)(); }}));
}

// ---------------------------------------------------------------- the whole screen

void View::SetGachaTop() {
  // The old tabs and banners have to go first: markTab numbers tabs by their position among the
  // children, so leftovers would shift every page.
  ClearGachaTop();
  pressBack = false;
  btnGroupId.clear();
  groups_.clear();
  auto& lineup = gachaTopData->info_list;
  // A shoot whose photos may be taken again stands alone until the player has kept them.
  auto isMeant = [&](const Info& info) {
    return gachaMode != GachaMode::TopReDraw || info->gacha_type == GameDef::GACHA_TYPE_REDRAW;
  };
  for (auto& info : lineup) {
    if (!isMeant(info)) continue;
    // A group's page is where its id first turned up. Group ids 7, 7, 3, 7 give btnGroupId {7, 3},
    // with three infos on page 0 and one on page 1. An id not yet listed yields an index equal to
    // the size, which opens a new page. Hence no page is empty, and groups_[page][0] is valid for
    // any existing page.
    std::size_t page = std::ranges::find(btnGroupId, info->group_id) - btnGroupId.begin();
    if (page == btnGroupId.size()) {
      btnGroupId.push_back(info->group_id);
      groups_.emplace_back();
    }
    groups_[page].push_back(info);
  }
  // With page 2 chosen and only two groups left, the choice falls back to page 0 and both scrolls
  // go with it. An empty lineup also ends with selectGachaNo at 0, so code that indexes groups_
  // must still check for emptiness.
  if (selectGachaNo >= static_cast<int>(groups_.size())) {  // there are fewer now
    nowBg = nowTab = selectGachaNo = 0;
    for (auto& scroll : {panelTop.bannerScroll, panelTop.tabScroll}) scroll->SetPage(0);
  }
  addTabs();
  addBanners();
  panelTop.charge->setText(std::to_string(gachaTopData->charge_point) + "/" +
                           std::to_string(gachaTopData->charge_point_max));
  addBack();
  addPageButtons();
  addOfferWall();
  ChangeTopGachaText();
  // Has to follow addTabs and addBanners, since it turns the scrolls to a page that must already
  // exist.
  selectFirstGachaID();
  constexpr float kSecondTap = 0.4f;
  holdTouches(kSecondTap);
}

void View::ClearGachaTop() {
  clear(panelTop.tabContent);
  clear(panelTop.bannerContent);
  banners_.clear();
  // BTN_BACK lies before this range and BTN_YELK after it. Both refer to nodes of the template,
  // which are reused rather than made anew, so they must not be removed here.
  for (int slot = BTN_LIST; slot < BTN_YELK; ++slot) removeButton(slot);
}

// Emptying both entries matters as much as removing the node: synchronisePages and the BtnView
// methods test topBtnObj to learn whether a button exists.
void View::removeButton(int slot) {
  if (topBtnObj[slot]) topBtnObj[slot]->remove();
  topBtnObj[slot] = {};
  topBtn[slot] = {};
}

void View::GachaButtonName(const Lineup& lineup) {
  gachaIDList.clear();
  // The flag is used up by the call that sees it, so the next call counts groups again. In this
  // branch gachaIDList stays empty.
  if (std::exchange(redraw, false)) {
    gachaCount = 1;
    gachaMode = GachaMode::ResultReDraw;
    return;
  }
  for (auto& info : lineup->info_list) gachaIDList.push_back(info->group_id);
  // Sorting a copy leaves gachaIDList in the server's order. Ids 7, 7, 3, 7 become 3, 7, 7, 7, and
  // unique leaves two, so gachaCount is 2. synchronisePages uses that number as its page limit.
  std::vector<int> distinct = gachaIDList;
  std::ranges::sort(distinct);
  gachaCount = static_cast<int>(std::ranges::unique(distinct).begin() - distinct.begin());
}

void View::BtnViewEnable(bool enable) {
  // A slot may be empty and an object may have no button below it; both are passed over.
  auto set = [enable](const Ref<Node>& object) {
    if (auto button = object ? object->componentBelow<platform::Button>(true) : Ref<platform::Button>())
      button->setInteractable(enable);
  };
  for (int slot = BTN_ONE; slot <= BTN_CHANGE; ++slot)
    if (slot != BTN_HISTORY) set(topBtnObj[slot]);
  for (auto& balloon : panelTop.balloons) set(balloon);
  set(panelTop.back);
  letTouch(enable);
}

// Tabs, banners and pages, too: nothing else may begin while a shoot does, or the way back.
void View::letTouch(bool enable) {
  panelTop.root->component<platform::CanvasGroup>()->setCatchesTouches(enable);
}

// Only hides. The objects stay in their slots until ClearGachaTop, and addBack shows the back
// button again.
void View::BtnViewErase() {
  for (int slot = BTN_ONE; slot <= BTN_CHANGE; ++slot)
    if (topBtnObj[slot]) topBtnObj[slot]->setActive(false);
  for (auto& balloon : panelTop.balloons) balloon->setActive(false);
  panelTop.back->setActive(false);
}

// ---------------------------------------------------------------- tabs and banners

void View::addTabs() {
  for (int page = 0; page < static_cast<int>(groups_.size()); ++page) {
    auto tab = Manager::Create(panelTop.tab, {.root = panelTop.tabContent});
    tab->setActive(true);
    for (auto& name : tab->componentsBelow<QRVFW::uGUI::TextHyphenation>(true))
      name->SetText(groups_[page][0]->group_name);
    // Only the tab scroll is moved here; synchronisePages then sees a tab page that differs from
    // nowTab and brings the banners along. The page is captured by value, as the loop variable is
    // gone when the tap comes.
    tab->componentBelow<platform::Button>(true)->onClick().add({this, [this, page] {
                                                                  if (gachaMode != GachaMode::TopNormal)
                                                                    return;
                                                                  Sound::PlayOk();
                                                                  panelTop.tabScroll->SetPage(page);
                                                                }});
  }
  markTab();
}

void View::markTab() {
  int page = 0;
  // Children are matched to pages by order alone, so tabs must be added in page order.
  for (Node* tab : panelTop.tabContent->children()) {
    bool isChosen = page++ == selectGachaNo;
    tab->find("on")->setActive(isChosen);
    tab->find("off")->setActive(!isChosen);
  }
}

void View::addBanners() {
  constexpr const char* kAny = "img_banner_gacha_main_000000.png";
  for (auto& group : groups_) {
    // The first info of a group lends the banner its picture and its closing date.
    auto& info = group[0];
    auto banner = Manager::Create(panelTop.banner, {.root = panelTop.bannerContent});
    banner->setActive(true);
    banners_.push_back(banner);
    auto picture = banner->componentBelow<platform::RawImage>(true);
    // Switched off before loading, so that the pattern's own picture is not shown meanwhile.
    picture->setEnabled(false);
    std::string file = info->file + ".png";
    Loader::LoadTexture(QRVFW::Ab::Manager::GetData(file) ? file : kAny, GroupName, picture);
    // An end of 0 or less means no limit. A shoot that may be retaken is shown as unlimited even
    // if it has an end.
    bool hasEnd = gachaMode != GachaMode::TopReDraw && info->end_ts > 0;
    banner->find("base_txt_limit/txt_limit")
        ->component<platform::Text>()
        ->setText(hasEnd
                      ? platform::formatDate(platform::dateTime(info->end_ts), "yyyy/MM/dd  HH:mm") + "まで"
                      : "無期限");
  }
  // Forgetting the last size makes fitBanners treat the new banners, which it would otherwise skip
  // on an unchanged screen.
  fitted_ = {};
  fitBanners();
}

// Each is as wide as the screen, which its picture covers.
void View::fitBanners() {
  constexpr platform::Vec2 kPicture{1750, 750};
  platform::Rect& screen = *panelTop.bannerScroll->node().rect();
  platform::Vec2 size(screen.width(), screen.height());
  // Compares and remembers in one step, so the call made each frame costs little until the screen
  // changes size.
  if (size == std::exchange(fitted_, size)) return;
  // The larger ratio wins, so no edge is left bare: a 1750 by 900 screen gives 1 and 1.2, hence
  // 1.2. The floor of 1 means a picture is never shrunk; 1400 by 600 keeps scale 1.
  float cover = std::max({1.f, size.x / kPicture.x, size.y / kPicture.y});
  for (auto& banner : banners_) {
    banner->rect()->setWidth(size.x);
    banner->componentBelow<platform::RawImage>(true)->node().setLocalScale({cover, cover, 1});
  }
}

// One leads the other, whichever the player has moved.
void View::synchronisePages() {
  // The check on BTN_LEFT protects showArrows, which uses the arrows without testing them; they
  // don't exist until addPageButtons has run.
  if (gachaCount <= 0 || gachaMode != GachaMode::TopNormal || groups_.empty() || !topBtnObj[BTN_LEFT]) return;
  fitBanners();
  auto pageOf = [this](SimplePageScroll& scroll) {
    // A negative page counts as 0, and one just past the end is turned back: with three groups,
    // page 3 becomes page 2.
    int page = std::max(scroll.PageNum(), 0);
    return page == gachaCount ? scroll.SetPage(page - 1) : page;
  };
  int banner = pageOf(*panelTop.bannerScroll), tab = pageOf(*panelTop.tabScroll);
  showArrows(banner);
  auto choose = [this](int page, SimplePageScroll& follower) {
    sameFlag = false;
    follower.SetPage(page);
    nowTab = nowBg = selectGachaNo = page;
    ChangeTopGachaText();
    markTab();
  };
  // A scroll leads if its page differs from the one last recorded. If the banner goes from 0 to 1
  // while the tab is at 0, the second branch sends the tab to 1 and records 1 everywhere. The
  // assignment inside the call also updates the local page, so the test below already holds in
  // this frame. If both have moved, the tab wins.
  if (sameFlag && tab != nowTab && tab != selectGachaNo)
    choose(banner = tab, *panelTop.bannerScroll);
  else if (sameFlag && banner != nowBg && banner != selectGachaNo)
    choose(tab = banner, *panelTop.tabScroll);
  if (banner == tab && nowBg == nowTab && banner == nowBg) sameFlag = true;
}

void View::selectFirstGachaID() {
  // Zero means that no group was asked for.
  if (firstGachaId == 0) return;
  for (auto& scroll : {panelTop.bannerScroll, panelTop.tabScroll}) scroll->Reset();
  auto found = std::ranges::find(btnGroupId, firstGachaId);
  // The wish is kept when its group isn't there, so a later SetGachaTop can try again; it is
  // dropped only once it has been met. With btnGroupId {7, 3}, a wish for 3 turns both scrolls to
  // page 1.
  if (panelTop.tabScroll->PageMax() < 1 || found == btnGroupId.end()) return;
  for (auto& scroll : {panelTop.bannerScroll, panelTop.tabScroll}) {
    scroll->SetPage(static_cast<int>(found - btnGroupId.begin()));
    scroll->Jump();
  }
  firstGachaId = 0;
}

// ---------------------------------------------------------------- buttons beside the banner

void View::addBack() {
  panelTop.back->setActive(true);
  // A filled slot shows that the handlers are already attached. Without this return, each
  // SetGachaTop would add another to the back and help buttons, and one tap would act several
  // times.
  if (topBtnObj[BTN_BACK]) return;
  topBtnObj[BTN_BACK] = panelTop.back;
  topBtn[BTN_BACK] = panelTop.back->componentBelow<platform::Button>(true);
  topBtn[BTN_BACK]->onClick().add({this, [this] {
                                     // pressBack stays set until the next SetGachaTop, so further
                                     // presses during the wait do nothing.
                                     if (!onClickBackInTop || pressBack) return;
                                     BtnViewErase();
                                     letTouch(false);
                                     pressBack = true;
                                     later(BCK_WAIT, &View::ClickBackInTop);
                                   }});
  panelTop.help->onClick().add({this, [this] { onClickHelpButton(); }});
}

// Overwrites the slot without removing what stood there, so the slot must have been cleared first,
// as SetGachaTop does through ClearGachaTop.
Ref<platform::Button> View::addButton(int slot, const char* path, const Ref<Node>& place) {
  topBtnObj[slot] = Manager::Create(path, {.root = place});
  return topBtn[slot] = topBtnObj[slot]->componentBelow<platform::Button>(true);
}

void View::addPageButtons() {
  constexpr const char *kSmall = "Prefabs/UI/Common/ui_btn_s_white_01",
                       *kArrow = "Prefabs/UI/Common/ui_btn_arrow_01";
  auto addSmall = [this](int slot, const Ref<Node>& place, const char* label, platform::Callback<> act) {
    addButton(slot, kSmall, place);
    topBtnObj[slot]->component<ButtonView>()->Setup(label, std::move(act));
  };
  addSmall(BTN_LIST, panelTop.list, "提供割合", {this, [this] { onClickPercentage(); }});
  addSmall(BTN_DESCRIPTION, panelTop.description, "詳細", {this, [this] {
                                                             if (groups_.empty()) return;
                                                             // Stored before the handler is called, so that the
                                                             // choice is in place when it runs.
                                                             selectDetailInfo = groups_[selectGachaNo][0];
                                                             onClickDitail();
                                                           }});
  addSmall(BTN_HISTORY, panelTop.history, "フォト履歴", {this, [] {}});
  topBtn[BTN_HISTORY]->setInteractable(false);
  topBtnObj[BTN_HISTORY]->setActive(false);

  // Like the tabs, the arrows move one scroll only, here the banners, and leave the rest to
  // synchronisePages.
  addButton(BTN_LEFT, kArrow, panelTop.left)->onClick().add({this, [this] {
                                                               if (gachaMode == GachaMode::TopNormal &&
                                                                   nowBg > 0)
                                                                 panelTop.bannerScroll->PagePrev();
                                                             }});
  addButton(BTN_RIGHT, kArrow, panelTop.right)->onClick().add({this, [this] {
                                                                 int last =
                                                                     static_cast<int>(groups_.size()) - 1;
                                                                 if (gachaMode == GachaMode::TopNormal &&
                                                                     nowBg < last)
                                                                   panelTop.bannerScroll->PageNext();
                                                               }});
  // synchronisePages sets the arrows only in TopNormal, so the other modes depend on this call.
  showArrows(selectGachaNo);
}

void View::showArrows(int page) {
  topBtnObj[BTN_LEFT]->setActive(page > 0);
  // The cast comes before the subtraction: with no groups the limit is -1 and the arrow is hidden,
  // whereas an unsigned size would wrap round to a huge number.
  topBtnObj[BTN_RIGHT]->setActive(page < static_cast<int>(groups_.size()) - 1);
}

void View::addOfferWall() {
  topBtnObj[BTN_YELK] = panelTop.offer;
  bool isOffered = Ads::Instance()->IsOfferEnable() && Context::isYelkEnable;
  panelTop.offer->setActive(isOffered);
  if (!isOffered) return;
  topBtn[BTN_YELK] = panelTop.offerButton->componentBelow<platform::Button>(true);
  topBtn[BTN_YELK]->node().setActive(true);
  // This button outlives a rebuild of the screen, so the handler from the last time is taken off
  // first; otherwise one tap would open the offers more than once.
  topBtn[BTN_YELK]->onClick().clear();
  topBtn[BTN_YELK]->onClick().add({this, [] {
                                     Sound::PlayOk();
                                     Ads::Instance()->Offer();
                                   }});
}

}  // namespace Vexa::Scenes::Gacha::GachaTop
