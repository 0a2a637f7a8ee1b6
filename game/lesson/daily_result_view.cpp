/*
 * Runs the result panel of a day from creation to close. One SetData overload picks the page
 * through begin and fills it; StartEntry then keeps the caller's callback, plays the entrance and
 * may start a timer. A tap and the timer both end in OnEnd, which plays the exit and then calls
 * back. Between start and destroy the panel holds the camera blur, and objects borrowed through
 * AddObj can be given back or removed.
 */
#include "game/lesson/daily_result_view.h"

#include <algorithm>
#include <map>

#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/lesson/play_once.h"
#include "game/ui/items/item_icon.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::Drama::DailyResultView)

namespace Vexa::Scenes::Drama {

using platform::Callback;
using platform::Ref;
using QRVFW::uGUI::Manager;
using AutoPlay = Training::ADVAutoPlayManager;
using Cameras = Util::Cam::Manager;
using Times = Training::Calendar::AutoPlayTimes;

Ref<DailyResultView> DailyResultView::Create(bool enableLetterBox) {
  auto panel = Manager::Create<DailyResultView>("Prefabs/UI/Adv/ui_daily_result");
  if (panel) panel->letterBoxObj->setActive(enableLetterBox);
  return panel;
}

void DailyResultView::awake() {
  // The button sits on the panel's own node, so it is the panel that takes the tap.
  component<platform::Button>()->onClick().add({this, [this] { OnEnd(); }});
  bonusIcon->setActive(false);
}

// With all that its maker has put on it, it lies above the blur.
void DailyResultView::start() {
  blurs_ = true;
  Cameras::AddDrawOverlayStack(&node());
  Cameras::EnableCameraBlur(true);
}

void DailyResultView::destroy() {
  // blurs_ is set only in start, so a panel destroyed before it started doesn't switch off a blur
  // it never turned on.
  if (!std::exchange(blurs_, false)) return;
  Cameras::DelDrawOverlayStack(&node());
  Cameras::EnableCameraBlur(false);
}

// ---------------------------------------------------------------- the page

void DailyResultView::begin(DailyResultType page, const char* title) {
  // SetAutoClose chooses its waiting time by this, so a SetData must come before StartEntry.
  type = page;
  titleText->setText(title);
  paramParentObj->setActive(page != DailyResultType::ItemGet);
  itemParentObj->setActive(page == DailyResultType::ItemGet);
}

// Those who have learned come first, then those whose form alone has changed.
void DailyResultView::SetData(const ParamUps& paramUpList, const ConditionUps& conditionUpList) {
  begin(DailyResultType::PramaterUp, "能力値UP！");
  std::vector<int> idols;
  // The maps borrow pointers from the lists passed in and live no longer than this call.
  std::map<int, const ::HttpRequest::Adv::SvAdvCharaUpParam*> params;
  std::map<int, const ::HttpRequest::Adv::SvAdvMgmConditionUp*> conditions;
  std::size_t width = 0;
  for (auto& up : paramUpList) {
    if (!up) continue;
    params[up->chara_id] = up.get();
    idols.push_back(up->chara_id);
    // The widest row sets the measure for all: if one idol gained three parameters and another
    // one, both rows become three places wide.
    width = std::max(width, DailyResultIdolParamCell::RisenCount(*up));
  }
  for (auto& up : conditionUpList) {
    // An unchanged form is shown only beside gains. An idol with gains and the same form keeps her
    // record, while one with neither gets no row.
    bool isShown = up && params.contains(up->chara_id);
    if (!up || (!isShown && up->old_cond == up->cond)) continue;
    conditions[up->chara_id] = up.get();
    if (!isShown) idols.push_back(up->chara_id);
  }
  for (int idol : idols) {
    auto row = DailyResultIdolParamCell::Create(paramParentObj);
    if (!row) return;
    row->SetCharaImage(idol);
    // Asked with contains first, because operator[] would insert a null pointer for an idol
    // without gains.
    params.contains(idol) ? row->SetParamUpData(*params[idol]) : row->ParamIconDisable();
    row->SetUpCondUpData(conditions.contains(idol) ? conditions[idol] : nullptr);
    row->ResizeWidth(width);
  }
  // A width of 0 means no parameter rose for anyone, so the rows hold faces and forms alone.
  if (width == 0) placeFacesInARow();
  enlarge(idols.size());
}

// Without gains beside them they would leave most of their cells empty, and cover each other's signs.
void DailyResultView::placeFacesInARow() {
  auto grid = paramParentObj->component<platform::GridLayout>();
  if (!grid) return;
  // Only the width of a cell changes; its height is kept from the layout.
  grid->setCell({150, grid->cell().y});
  grid->setColumns(5);
}

void DailyResultView::enlarge(std::size_t rows) {
  // Few rows are enlarged to fill the panel: one at 1.8, two at 1.3, three or four at 1.15, and
  // from five on the normal size.
  float scale = rows == 1 ? 1.8f : rows == 2 ? 1.3f : rows <= 4 ? 1.15f : 1;
  paramParentObj->setLocalScale({scale, scale, 1});
}

void DailyResultView::SetData(const PrizeData::List& prizes) {
  using Icon = Common::UI::Item::ItemIconView;
  constexpr int kIdolSkill = 7;
  begin(DailyResultType::ItemGet, "アイテム獲得！");
  for (auto& prize : prizes) {
    // Empty entries and prizes of type kIdolSkill get no icon on this page.
    if (!prize || prize->type() == kIdolSkill) continue;
    if (auto icon = Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = itemParentObj}))
      icon->SetPrize(prize, true, false);
  }
}

void DailyResultView::SetData(const Skills& skillList) {
  begin(DailyResultType::SkillLvUp, "アイドルスキル");
  // Shows no more than IDOLSKILLUP_MAX entries, and an empty one among them takes up no cell.
  for (std::size_t i = 0; i < std::min(skillList.size(), IDOLSKILLUP_MAX); ++i)
    if (auto cell = skillList[i] ? DailyResultIdolSkillCell::Create(paramParentObj) : nullptr)
      cell->SetData(*skillList[i]);
  enlarge(skillList.size());
}

void DailyResultView::SetData(const std::vector<int>& idolList) {
  begin(DailyResultType::MemberProduce, "メンバープロデュース完了！");
  if (auto cell = SkipMemberProduceCell::Create(paramParentObj)) cell->SetData(idolList);
}

// ---------------------------------------------------------------- its course

void DailyResultView::StartEntry(Callback<> ended) {
  // Kept until the exit has played. The entrance reports to nobody, and the timer of SetAutoClose
  // starts with it, so the wait includes the entrance.
  cbEnd = std::move(ended);
  Entry({});
  if (infoLabel) infoLabel->Entry();
  SetAutoClose();
}

void DailyResultView::Entry(Callback<> ended) {
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0042);
  Lesson::PlayOnce(animator, "entry", std::move(ended));
}
void DailyResultView::Out(Callback<> ended) { Lesson::PlayOnce(animator, "out", std::move(ended)); }

void DailyResultView::OnEnd() {
  // A tap and the timer may both arrive; the first sets the flag and later ones do nothing, so the
  // exit plays once.
  if (std::exchange(isAlreadyOut, true)) return;
  if (infoLabel) infoLabel->Out();
  // The callback is taken out of cbEnd before it runs, so the panel no longer holds it while the
  // caller's code is at work.
  Out({this, [this] { std::exchange(cbEnd, nullptr)(); }});
}

// Removes every listener of the button, after which a tap no longer closes the panel; the timer
// still can.
void DailyResultView::DisableEndButton() { component<platform::Button>()->onClick().clear(); }

void DailyResultView::SetAutoClose() {
  auto& autoPlay = AutoPlay::Instance();
  // The page of a finished unit answers only to its own automatic mode and ignores the two general
  // ones. On the other pages isAutoPlay goes before isAutoStory when both are set.
  if (type == DailyResultType::MemberProduce) {
    if (autoPlay.isAutoPlayType(AutoPlay::AutoPlayType::SKIP_MEMBER_PRODUCE))
      startRoutine(closeAfter(this, Times::AUTO_MEMBERPRODUCE_WAIT));
  } else if (autoPlay.isAutoPlay) {
    startRoutine(closeAfter(this, Times::AUTO_SIMPLERESULT_WAIT));
  } else if (autoPlay.isAutoStory) {
    startRoutine(closeAfter(this, Times::AUTO_STORY_RESULT_WAIT));
  }
}

// The panel is passed by value, so the routine keeps its own reference across the wait. If a tap
// came first, OnEnd returns at once.
platform::Routine DailyResultView::closeAfter(Ref<DailyResultView> panel, float seconds) {
  co_yield platform::Wait{seconds};
  panel->OnEnd();
}

// ---------------------------------------------------------------- what is lent to it

void DailyResultView::AddObj(const NodeRef& obj) {
  // The old parent must be noted before the move; afterwards parent() would give the panel's own
  // root.
  disableBlurObject.push_back({obj->parent(), obj});
  obj->setParent(rootTransform);
}

void DailyResultView::ReturnItem() {
  // Entries lacking the object or its former parent are passed over. The list itself is kept.
  for (auto& lent : disableBlurObject)
    if (lent.Obj && lent.baseTransform) lent.Obj->setParent(lent.baseTransform);
}

void DailyResultView::DestroyItem() {
  // The list is emptied before the objects are removed, so a second call, or a later ReturnItem,
  // finds nothing left to touch.
  for (auto& lent : std::exchange(disableBlurObject, {}))
    if (lent.Obj) lent.Obj->remove();
}

void DailyResultView::SetGoalParam(const Ref<Gauge>& gauge, const Gauge::Border& border) {
  // Without both a gauge and a border nothing is kept, and StartScoreAnimation does nothing unless
  // a gauge was set earlier.
  if (!gauge || !border) return;
  _view_goal_param = gauge;
  gauge->SetSvData(border);
  gauge->setGaugeUpBG(true);
  gauge->node().setActive(true);
}

void DailyResultView::StartScoreAnimation(int score) {
  if (!_view_goal_param) return;
  _view_goal_param->SetActiveRecomendedMark(false);
  _view_goal_param->SetPredictScore(score);  // the number, which the bar follows
  _view_goal_param->StartScoreAnimation(score);
}

}  // namespace Vexa::Scenes::Drama
