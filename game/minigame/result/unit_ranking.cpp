/*
 * Shows the units whose ranking has risen, one to a page, in two windows. The first is built on
 * the spot, opened by its own Create and also shows the idols whose points have grown; the second
 * already lies on its screen, is given its units by SetUnitData and is then opened and closed with
 * an animation. Both keep a list without null units, let a page view say which page to fill, and
 * use the page's index for the unit and the arrows.
 */
#include "game/minigame/result/unit_ranking.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/result/detail/detail_window.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::UpdateUnitHighScore::UnitPageView)
KNOWN(Vexa::Scenes::MiniGame::MGResult::UpdateUnitHighScore::View)
KNOWN(Vexa::Scenes::MiniGame::MGResult::UnitRankingUpdateWindow::ItemView)
KNOWN(Vexa::Scenes::MiniGame::MGResult::UnitRankingUpdateWindow::View)

namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Button;
using platform::Callback;
using platform::Node;
using platform::Ref;
using QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;
using Cue = Vexa::Sound::SE;

namespace {

// A page needs a unit.
UnitRanks known(const UnitRanks& units) {
  // The index in this list is the page's index, so a null is left out here rather than skipped
  // while a page is filled.
  UnitRanks found;
  std::ranges::copy_if(units, std::back_inserter(found), [](auto& unit) { return unit != nullptr; });
  return found;
}

}  // namespace

// ---------------------------------------------------------------- the news

namespace UpdateUnitHighScore {

namespace {

constexpr auto kLayer = QRVFW::uGUI::Layer::System;
const std::string kFolder = "Prefabs/Scenes/MiniGame/MGResult/UI/UpdateUnitHighScore/";

}  // namespace

Ref<UnitPageView> UnitPageView::Create(const Unit& unit, const IdolResults& idols, const Ref<Node>& parent) {
  auto page = Manager::Create<UnitPageView>(kFolder + "cell_idole_ranking_high_score",
                                            {.root = parent, .layer = kLayer});
  if (page) page->Setup(unit, idols);
  return page;
}

void UnitPageView::Refresh(const Unit& unit, const IdolResults& idols) {
  // A better rank is a smaller number: from 12 to 9 shows ↑3.
  upRankValue->setText("↑" + std::to_string(unit.before_rank - unit.after_rank));
  if (oldPoint) oldPoint->setText(amount(unit.before_point));
  newPoint->setText(amount(unit.after_point));
  newRanking->setText(std::to_string(unit.after_rank));
  upPointValue->setText("+" + amount(unit.after_point - unit.before_point));
  // The page is filled again for other units, so whoever was shown before goes first.
  for (auto& member : charImageAry) member->setActive(false);
  auto group = Context::data().basedata()->GetCharaGroupBase(unit.group_id);
  if (!group) return;
  logo->setEnabled(false);  // the page may have shown another unit
  Util::Loader::Manager::LoadTexture(group->logo + ".png", {}, logo);

  auto played = MGContext::data().GetCharIdList();
  // `stand` counts places on the stage and `member` places in the unit, and they can differ: with
  // idols 7 and 3 on stage and a unit of 3, 5, 7, stand 0 lights image 2 and stand 1 image 0. An
  // idol outside the unit, or one without an image, is passed over.
  for (std::size_t stand = 0; stand < played.size() && stand < idols.size(); ++stand) {
    auto place = std::ranges::find(group->list, played[stand]);
    std::size_t member = place - group->list.begin();
    if (place == group->list.end() || member >= charImageAry.size()) continue;
    // An idol who has no result, or whose points have not grown, stays hidden.
    if (!idols[stand] || idols[stand]->old_point >= idols[stand]->point) continue;
    charImageAry[member]->setActive(true);
    DeepInfoWindow::showIdol(charImageAry[member]->find("raw_chara")->component<platform::RawImage>(),
                             played[stand]);
  }
}

Ref<View> View::Create(const std::string& title, const UnitRanks& units, const IdolResults& idols,
                       Callback<> closed) {
  auto window = CreateBase<View>(title, kFolder + "ui_update_unit_highscore_dialog");
  if (!window) return {};
  auto close = [window] {
    Sounds::PlayCancel();
    window->CloseWindow();
  };
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), close}, false);
  window->AddCloseWindowDelegate(std::move(closed));
  window->Setup(units, idols);
  window->OpenWindow();
  return window;
}

void View::Setup(const UnitRanks& units, const IdolResults& idols) {
  if (!pageView) return;
  units_ = known(units);
  idols_ = idols;
  int count = static_cast<int>(units_.size());
  // Set ahead of pageView->Setup, so that it is there for the first page as well.
  pageView->onStart = {this, [this](int index, const Ref<Node>& shown) { refresh(index, shown); }};
  for (int i = 0; i < count; ++i) {
    auto dot = Manager::Create(kFolder + "point_01", {.root = rootNaviPoints, .layer = kLayer});
    if (!dot) break;
    dot->find("off")->setActive(true);
    dot->find("on")->setActive(i == 0);
    naviPointList.push_back(dot);
  }
  arrowLeft->setActive(false);
  arrowRight->setActive(false);
  // A single page has no neighbour to turn to, so neither the change callback nor the arrow clicks
  // are wired for it.
  if (count > 1) {
    pageView->onChange = {this, [this](int index, const Ref<Node>& shown) { showPage(index, shown); }};
    arrowLeft->find("Button")->component<Button>()->onClick().add({this, [this] { pageView->Play(false); }});
    arrowRight->find("Button")->component<Button>()->onClick().add({this, [this] { pageView->Play(true); }});
  }
  if (count > 0) pageView->Setup(count, page);
}

void View::refresh(int index, const Ref<Node>& shown) {
  if (index < 0 || index >= static_cast<int>(units_.size())) return;
  shown->component<UnitPageView>()->Refresh(*units_[index], idols_);
}

// Of three pages, index 0 has the right arrow, 1 has both and 2 the left one. An index outside the
// units changes nothing and makes no sound.
void View::showPage(int index, const Ref<Node>& shown) {
  if (index < 0 || index >= static_cast<int>(units_.size())) return;
  Sounds::Play(Cue::SE_00_0007);
  refresh(index, shown);
  arrowLeft->setActive(index > 0);
  arrowRight->setActive(index + 1 < static_cast<int>(units_.size()));
  for (int i = 0; i < static_cast<int>(naviPointList.size()); ++i)
    naviPointList[i]->find("on")->setActive(i == index);
}

}  // namespace UpdateUnitHighScore

// ---------------------------------------------------------------- the same over a screen

namespace UnitRankingUpdateWindow {

Ref<ItemView> ItemView::Create(const Unit& unit, const Ref<Node>& parent) {
  auto page = Manager::Create<ItemView>("Prefabs/Scenes/MiniGame/MGResult/UI/page", {.root = parent});
  if (page) page->Setup(unit);
  return page;
}

void ItemView::Refresh(const Unit& unit) {
  constexpr int kPerKind = 100;
  oldPoint->setText(amount(unit.before_point));
  newPoint->setText(amount(unit.after_point));
  newRanking->setText(std::to_string(unit.after_rank));
  // Ids count from 1 within each hundred: 203 gives 2, the third sprite, while 200 gives -1 and so
  // no logo.
  int number = unit.group_id % kPerKind - 1;
  bool isKnown = number >= 0 && number < static_cast<int>(unitLogo.size());
  logo->setSprite(isKnown ? unitLogo[number] : nullptr);
  logo->setEnabled(isKnown);
}

void View::awake() {
  btnOnClickCloseWindow->onClick().add({this, [this] {
                                          // isOpenWindow turns true as the entry animation ends,
                                          // so a press during it does nothing.
                                          if (isOpenWindow) CloseWindow();
                                        }});
  mask->setActive(false);
  windowBase->setActive(false);
}

// The index must lie within unitDataList; a unit without a group has an empty name.
std::string View::nameOf(int index) const {
  auto group = Context::data().basedata()->GetCharaGroupBase(unitDataList[index]->group_id);
  return group ? group->name : "";
}

void View::SetUnitData(const UnitRanks& units) {
  unitDataList = known(units);
  arrowLeft->setActive(false);
  // With nothing to show, whoever waits for the close is told at once, so onClickClose has to be
  // set before this call to be of use.
  if (unitDataList.empty()) return onClickClose();
  arrowRight->setActive(unitDataList.size() > 1);
  scrollRect->setActive(unitDataList.size() > 1);  // what takes the finger that turns the page
  unitName->setText(nameOf(0));
}

void View::OpenWindow() {
  Sounds::Play(Cue::SE_03);
  if (unitDataList.empty()) return;
  mask->setActive(true);
  windowBase->setActive(true);
  pageView->onStart = {this, [this](int index, const Ref<Node>& shown) {
                         if (index < static_cast<int>(unitDataList.size()))
                           shown->component<ItemView>()->Refresh(*unitDataList[index]);
                       }};
  pageView->onChange = {this, [this](int index, const Ref<Node>& shown) { showPage(index, shown); }};
  pageView->Setup(static_cast<int>(unitDataList.size()));
  play("entry", {this, [this] { isOpenWindow = true; }});
}

void View::showPage(int index, const Ref<Node>& shown) {
  if (index < 0 || index >= static_cast<int>(unitDataList.size())) return;
  Sounds::Play(Cue::SE_00_0007);
  shown->component<ItemView>()->Refresh(*unitDataList[index]);
  unitName->setText(nameOf(index));
  arrowLeft->setActive(index > 0);
  arrowRight->setActive(index + 1 < static_cast<int>(unitDataList.size()));
}

void View::OnClickArraw(bool forward) {
  Sounds::Play(Cue::SE_00_0007);
  pageView->Play(forward);
}

void View::OnClickClose() {
  Sounds::Play(Cue::SE_02);
  onClickClose();
  CloseWindow();
}

void View::CloseWindow() {
  Sounds::Play(Cue::SE_02);
  play("out", {this, [this] { CloseAnimFinished(); }});
}

void View::CloseAnimFinished() {
  isOpenWindow = false;
  windowBase->setActive(false);
  mask->setActive(false);
}

void View::play(const char* trigger, Callback<> ended) {
  // Drops a wait that is still running: if the window closes during its entry, the late end of
  // that one would set isOpenWindow while it goes.
  stopRoutines();
  windowAnim->setTrigger(trigger);
  startRoutine(afterAnimation(std::move(ended)));
}

platform::Routine View::afterAnimation(Callback<> ended) {
  // The animator needs a frame to take up the trigger; read earlier, the state it is leaving could
  // already be at 1 and end the wait at once.
  co_yield platform::Wait{};
  while (windowAnim->current().normalizedTime < 1) co_yield platform::Wait{};
  ended();
}

}  // namespace UnitRankingUpdateWindow

}  // namespace Vexa::Scenes::MiniGame::MGResult
