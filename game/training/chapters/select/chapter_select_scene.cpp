/*
 * Drives the chapter select as a chain of modes: get the list, build the view, play the openings,
 * then hand over to the player. OpenCheck is the hub. While PendingOpenings has a head, the mode
 * runs through ChapterTypeChange, ChapterMove and ChapterOpen and back; when there is none, the
 * screen returns to its default tab and month. Changes of page on the way can happen behind a
 * cover, and isFade remembers that one is up until FadeOut takes it away. If the tab has no
 * chapter to play, the player is sent home.
 */
#include "game/training/chapters/select/chapter_select_scene.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/common/transition.h"
#include "game/data/context.h"
#include "game/guide/free_guide.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::Control)
KNOWN(Vexa::Scenes::Training::ChapterSelect::Scene)

namespace Vexa::Scenes::Training::ChapterSelect {

using QRVFW::Scene::Manager;
using Header = ::Vexa::Common::UI::Header::Manager;
using Step = QRVFW::Server::TutorialFlagDef;

void Control::OnStart() {
  if (std::exchange(isStarted, true)) return;
  bg_view = ::Vexa::Common::UI::SystemBG::View::Create(GroupName);
  // res_ may be there and still hold nothing; Connect_Init then asks the server.
  if (model_->res_) res = model_->res_->get();
  mode_.set(State::Connect);
}

void Control::OnOverrideDestroy() {
  // There is no view when the scene left for home before Create_Init made one.
  if (view_) view_->node().remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
  ControlBase::OnOverrideDestroy();
}

// ---------------------------------------------------------------- the list

void Control::Connect_Init() {
  if (res) return mode_.set(State::Create);
  // Kept as a member, since the reply may come long after this method has returned.
  holder_ = std::make_shared<ChapterSelectRes>();
  holder_->set({this, [this] {
                  res = holder_->get();
                  mode_.set(State::Create);
                }});
}

bool Control::hasChapters() const {
  if (!res) return false;
  for (auto& group : res->group_list)
    if (group && group->tab == model_->selectChapterGroup)
      for (auto& chapter : group->chapter_list)
        if (chapter && chapter->is_open && !chapter->is_skip()) return true;
  return false;
}

void Control::startGuide() {
  using Guide = Tutorial::GuideSystem::Manager;
  if (!Tutorial::Manager::IsTutorial()) return ShowFreeGuide(Step::FREE_ADV_CHAPTER_SP_SELECT, {});
  if (Tutorial::Manager::CheckTutorialStatus(Step::STEP_ADV_CHAPTER_SELECT) == 0 &&
      Guide::Create(Step::STEP_ADV_CHAPTER_SELECT))
    Guide::Start();
}

void Control::Create_Init() {
  // This also catches a list that never came, so the code below may use res without a check.
  if (!hasChapters()) return mode_.set(State::ReturnHome);
  startGuide();
  view_ = View::Create();
  view_->setHeader(bg_view, model_->selectChapterGroup);
  // SetChapterList filters by the tab and picks the month by targetgroupID, so these have to be
  // set first.
  view_->selectChapterGroup = defaultGroup = model_->selectChapterGroup;
  view_->targetgroupID = model_->groupID;
  view_->fromEventPage = model_->fromEventPage;
  view_->end_tm = model_->end_tm;
  // Before the tickets are made, because addOpenItem asks PendingOpenings whether a ticket is to
  // start closed.
  collectOpenings();
  view_->SetChapterList(res->group_list);
  showFirstOpening();
  view_->tuto_up = res->tuto_up;
  showTips();
  Header::Create(::Vexa::Common::UI::Header::TYPE::SIMPLE);
  Header::Start();
  startRoutine(enterLater(State::OpenCheck, PendingOpenings::getHeadBlock() ? 0.5f : 0));
}

// Those of groups that the player can't see open unseen.
void Control::collectOpenings() {
  PendingOpenings::CleanOpenChapter();
  for (auto& group : res->group_list) {
    // The same test as in SetChapterList: such a group gets no month, so its chapters would have
    // no ticket to open.
    if (!group || group->chapter_list.empty() || !group->chapter_list[0] || group->chapter_list[0]->is_skip())
      continue;
    for (auto& chapter : group->chapter_list)
      if (chapter && chapter->open_eff != 0 && chapter->is_open)
        PendingOpenings::AddOpenChapter(*group, chapter);
  }
  PendingOpenings::sort();
}

void Control::showFirstOpening() {
  auto* head = PendingOpenings::getHeadBlock();
  if (!head) return;
  if (head->tabID != defaultGroup) setTab(head->tabID);
  // getMonth searches the months of the current tab, so the tab has to be changed first.
  monthID = view_->getMonth(head->groupName);
  if (monthID != view_->getDefaultMonthID()) view_->ClickMonth(monthID, true);
}

void Control::showTips() {
  constexpr int kMainChapters = 1, kExtraTraining = 3;
  if (model_->selectChapterGroup == kExtraTraining) {
    auto invitation = std::make_shared<::HttpRequest::Util::SvDecoBaloon>();
    invitation->file = "img_chara_a5_s_00_0";
    invitation->mes = "強化は、いつでも何度でもどうぞ！\n五日でぐんと伸びますよ！";
    return view_->setTalkTips(invitation, 10, 2);
  }
  if (model_->selectChapterGroup != kMainChapters || !res->baloon) return;
  bool hasBalloon = std::ranges::any_of(res->group_list, [](auto& group) {
    return group &&
           std::ranges::any_of(group->chapter_list, [](auto& chapter) { return chapter && chapter->baloon; });
  });
  // The short wait is for openings ahead in a list where no chapter has a balloon of its own;
  // otherwise it is 2 seconds.
  view_->setTalkTips(res->baloon, 10, hasBalloon || !PendingOpenings::getHeadBlock() ? 2.f : 0.2f);
}

// ---------------------------------------------------------------- chapters that open

void Control::setTab(int tab) {
  view_->setHeader(bg_view, tab);
  view_->selectChapterGroup = tab;
  view_->OnClickChangeChapter();
}

void Control::monthChange(int month) {
  // Does nothing when that month is already shown; the scroll below is needed all the same.
  view_->ClickMonth(month, true);
  auto* head = PendingOpenings::getHeadBlock();
  auto item = head ? view_->getItem(head->chapter->chapter_id) : nullptr;
  if (item)
    view_->getScroll()->clipScreen(static_cast<int>(item->getIndex().x),
                                   static_cast<int>(item->getIndex().y));
}

void Control::OpenCheck_Init() {
  if (PendingOpenings::getHeadBlock()) return mode_.set(State::ChapterTypeChange);
  // Nothing is left to open. A wrong tab is put right first; the month then follows in
  // setUpDefaultMonthID, so it needs no step here.
  if (view_->getChapterGroup() != defaultGroup)
    return FadeIn({this, [this] {
                     setTab(defaultGroup);
                     FadeOut(State::ChapterSelect);
                   }});
  if (view_->getSelectedMonthID() == view_->getDefaultMonthID()) return FadeOut(State::ChapterSelect);
  FadeIn({this, [this] {
            monthChange(monthID = view_->getDefaultMonthID());
            FadeOut(State::ChapterSelect);
          }});
}

void Control::ChapterTypeChange_Init() {
  auto& head = *PendingOpenings::getHeadBlock();
  if (head.tabID != view_->getChapterGroup())
    return FadeIn({this, [this] {
                     // Asked for again, as this runs only after the waits in cover.
                     auto& head = *PendingOpenings::getHeadBlock();
                     setTab(head.tabID);
                     monthChange(monthID = view_->getMonth(head.groupName));
                     mode_.set(State::ChapterMove);
                   }});
  monthID = view_->getMonth(head.groupName);
  if (monthID == view_->getSelectedMonthID()) return FadeOut(State::ChapterMove);
  // The cover stays up into ChapterMove, whose FadeOut takes it away, so the change of month isn't
  // seen.
  FadeIn({this, [this] { mode_.set(State::ChapterMove); }});
}

void Control::ChapterMove_Init() {
  monthChange(monthID);
  FadeOut(State::ChapterOpen);
}

void Control::ChapterOpen_Init() {
  // A chapter without a ticket on this page is waited for and dropped all the same, so the round
  // goes on.
  if (auto item = view_->getItem(PendingOpenings::getHeadBlock()->chapter->chapter_id))
    item->animSet(ChapterItemView::AnimParam::_OPEN);
  startRoutine(endOpening());
}

platform::Routine Control::endOpening() {
  co_yield platform::Wait{0.7f};
  // Before OpenCheck, which would otherwise find the same head and open it again.
  PendingOpenings::remove();
  mode_.set(State::OpenCheck);
}

platform::Routine Control::enterLater(State next, float seconds) {
  if (seconds > 0) co_yield platform::Wait{seconds};
  mode_.set(next);
}

platform::Routine Control::cover(platform::Callback<> act) {
  isFade = true;
  auto fade = Transition::Manager::Get(Transition::TYPE::FADE);
  co_yield platform::Wait{0.2f};
  fade->Play(true);
  while (!fade->IsDone()) co_yield platform::Wait{};
  co_yield platform::Wait{};
  act();
}

void Control::FadeOut(State next) {
  // With no cover up the next mode follows at once, so callers needn't know whether they came
  // through FadeIn.
  if (isFade)
    startRoutine(uncover(next));
  else
    mode_.set(next);
}

platform::Routine Control::uncover(State next) {
  auto fade = Transition::Manager::Get(Transition::TYPE::FADE);
  fade->Play(false);
  while (!fade->IsDone()) co_yield platform::Wait{};
  co_yield platform::Wait{0.2f};
  isFade = false;
  mode_.set(next);
}

// ---------------------------------------------------------------- the player's turn

void Control::ChapterSelect_Init() {
  SetUpClickAction();
  mode_.set(State::Wait);
}

void Control::SetUpClickAction() {
  view_->onClickChapter = {this, [this](int chapter) { OnClickChapter(chapter); }};
  view_->onClickMask = {this, [this] { view_->RootSelectWindowClose(); }};
  view_->onClickArrowL = {this, [this] { view_->onClickArrow(-1); }};
  view_->onClickArrowR = {this, [this] { view_->onClickArrow(1); }};
  view_->onOpenWindow = {this, [this](bool isEnable) { OnOpenWindow(isEnable); }};
  view_->onClickBanner = {this, [this] { OnClickBanner(); }};
  view_->setUpDefaultMonthID();
  // Until here OnOpenWindow is ignored, so nothing that the change of month reports can switch the
  // mode.
  enableOpenWindow = true;
  view_->openEffectEnd();
  view_->tutorialButtonSet();
}

void Control::OnClickChapter(int chapter_id) {
  Context::data().userdata().SetCurrentChapter(chapter_id);
  view_->SkipDeckScene(chapter_id);
}

void Control::OnOpenWindow(bool isEnable) {
  // SelectWindow turns the way back off while it lasts; going to Wait turns it on again through
  // SelectWindow_Term.
  if (enableOpenWindow) mode_.set(isEnable ? State::SelectWindow : State::Wait);
}

void Control::OnClickBanner() {
  Manager::ChangeScene("EventTop", platform::Array<int>{view_->getEventID(), 1, 0, 0});
}

void Control::ReturnHome_Init() { Manager::ChangeSceneNoReturn("Home"); }

}  // namespace Vexa::Scenes::Training::ChapterSelect
