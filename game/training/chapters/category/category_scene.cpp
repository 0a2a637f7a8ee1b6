/*
 * Runs the category screen as a chain of states. OnStart enters Connect; its reply leads to Home,
 * to the restart screen or to CategorySelect, which either jumps to a named chapter's tab or shows
 * the buttons. A tap on a button enters that category's state, which opens the chapter selection.
 * The reply is held in `res`, and the scenes that follow receive the same holder.
 */
#include "game/training/chapters/category/category_scene.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/training/chapters/restart/restart_scene.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::ChapterSelect::Category::Control)
KNOWN(Vexa::Scenes::ChapterSelect::Category::Scene)

namespace Vexa::Scenes::ChapterSelect::Category {

using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;
using namespace Vexa::Common::UI;

void Control::OnStart() {
  // The flag guards the background alone: a later start enters Connect again but keeps the
  // background.
  if (!std::exchange(isStarted, true)) bg_view_ = SystemBG::View::Create(GroupName);
  mode_.set(State::Connect);
}

void Control::OnOverrideDestroy() {
  // There may be no view yet, as when the reply led straight to another scene.
  if (view_) view_->node().remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Header::Manager::Dispose();
  HeadTitle::Manager::Dispose();
  Footer::Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset();
  ControlBase::OnOverrideDestroy();
}

// ---------------------------------------------------------------- where to

void Control::Connect_Init() {
  res->set({this, [this] {
              // This is the one test for a missing reply. CategorySelect_Init and Setup
              // dereference it, so they may run only after this.
              if (!res->get()) return Manager::ChangeSceneNoReturn("Home");
              mode_.set(res->isRestart() ? State::RestartSelect : State::CategorySelect);
            }});
}

void Control::selectChapterGroup(int tab, const std::shared_ptr<Holder>& res) {
  Manager::ChangeScene("Training.ChapterSelect",
                       std::make_shared<Training::ChapterSelect::Argument>(tab, -1, res, false, 0));
}

void Control::RestartSelect_Init() {
  Manager::ChangeScene("Training.Restart", std::make_shared<Training::Restart::Argument>(res));
}

int Control::TabOf(const Holder::Reply& reply, int chapter_id) {
  int tab = 0;
  for (auto& group : reply.group_list)
    if (group)
      for (auto& chapter : group->chapter_list)
        if (chapter && !chapter->is_skip() && chapter->id() == chapter_id) tab = group->tab;
  return tab;
}

void Control::CategorySelect_Init() {
  if (int tab = TabOf(*res->get(), model_->chapter_id)) {
    // Whoever comes back wants to choose.
    model_->chapter_id = 0;
    // The argument kept in the scene is emptied along with the model's id, since ReceiveArgument
    // copies the one into the other.
    scene_->attr->arg = {};
    return selectChapterGroup(tab, res);
  }
  // Setup runs only when there was no view before, so entering this state again does not make the
  // headers and icons twice.
  bool isNew = !view_;
  view_ = View::Create();
  if (isNew && view_) Setup();
}

// ---------------------------------------------------------------- the buttons

std::array<Control::Status, 3> Control::Read(const Holder::Reply& reply) {
  std::array<Status, 3> status;
  std::array<int, 3> open{};
  for (auto& group : reply.group_list) {
    if (!group || group->tab < 1 || group->tab > 3) continue;
    Status& tab = status[group->tab - 1];
    // One group with a lock closes its whole tab. The flag is never lowered again, so open
    // chapters in another group of that tab do not undo it.
    if (group->is_lock) tab.isLocked = tab.isServerLocked = true;
    // A group whose first chapter is missing or skipped is left out as a whole and adds nothing to
    // the count.
    if (tab.isLocked || group->chapter_list.empty() || !group->chapter_list[0] ||
        group->chapter_list[0]->is_skip())
      continue;
    for (auto& chapter : group->chapter_list) {
      if (!chapter) continue;
      // An event's chapter may tell when the next one begins.
      if (!chapter->is_open && tab.opens.empty())
        tab.opens = chapter->baloon ? chapter->baloon->mes : chapter->open_txt();
      if (!chapter->is_open) continue;
      ++open[group->tab - 1];
      tab.isNew |= chapter->is_new;
    }
  }
  // With open counts of 2, 0 and 1 the second tab is locked as well. Its isServerLocked stays
  // false, by which Setup can tell a want of chapters from a lock that was sent.
  for (int i = 0; i < 3; ++i) status[i].isLocked |= open[i] == 0;
  return status;
}

void Control::Setup() {
  auto status = Read(*res->get());
  view_->initBtn({this, [this] { OnClickNormal(); }}, {this, [this] { OnClickBoost(); }},
                 {this, [this] { OnClickEvent(); }});
  for (int i = 0; i < 3; ++i)
    if (status[i].isNew && !status[i].isLocked) view_->createNewIcon(i);
  // Tabs count from 1 and the status from 0: Boost is tab 3 and stands at place 2.
  view_->isEnableBtn(View::Boost, status[View::Boost - 1].isLocked);
  auto& event = status[View::Event - 1];
  view_->isEnableBtn(View::Event, event.isLocked);
  // Under a lock that was sent, the text from View::Setup stays instead.
  if (event.isLocked && !event.isServerLocked) view_->noEventList(event.opens);
  // With several events, the last one that has a picture is the one shown.
  for (auto& group : res->get()->group_list)
    if (group && group->event_id > 0) view_->showEvent(group->event_id);

  Header::Manager::Create(Header::TYPE::SIMPLE);
  Header::Manager::Start();
  HeadTitle::Manager::Create({.title = "チャプター選択",
                              .info = "チャプターを選んでください",
                              .back = {this, [] {
                                         Sound::PlayCancel();
                                         Manager::ChangeSceneNoReturn("Home");
                                       }}});
  HeadTitle::Manager::Start();
  Footer::Manager::Create(Footer::Manager::NowTab::None);
  Footer::Manager::Start();
  startGuide();
  Sound::PlayHomeBGM();
}

void Control::choose(State category) {
  // The actions are taken off first, so a second tap cannot choose another category while the
  // scene changes.
  view_->initBtn({}, {}, {});
  mode_.set(category);
  Sound::PlayOk();
}

void Control::startGuide() {
  using Guide = Tutorial::GuideSystem::Manager;
  constexpr int kStep = QRVFW::Server::TutorialFlagDef::STEP_ADV_CHAPTER_SELECT_CATEGORY;
  // Guide::Create comes last because it has an effect: it is reached only in the tutorial, and
  // only while the status of this step is 0.
  if (!Tutorial::Manager::IsTutorial() || Tutorial::Manager::CheckTutorialStatus(kStep) != 0 ||
      !Guide::Create(kStep))
    return;
  Guide::SetOnClickButton("button1", view_->BtnNormal());
  Guide::SetTargetTransform("arrow1", &view_->BtnNormal()->node());
  Guide::Start();
}

}  // namespace Vexa::Scenes::ChapterSelect::Category
