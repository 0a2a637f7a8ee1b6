/*
 * Runs the front page of one event. It builds the view and the bars, asks the server for the event
 * and gives the answer to the view. Only a reply with event info moves the mode on from Initialize
 * to Main; without one the page stays where it is, with the view's note shown. The back button and
 * the chapter button lead to other scenes, and the chapter button first loads the chapters into
 * `chapters_`, which the choice of chapters then gets handed over.
 */
#include "game/rewards/event/event_top_scene.h"

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/guide/free_guide.h"
#include "game/idols/release_condition.h"
#include "game/training/chapters/category/category_scene.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::EventTop::Scene)

namespace Vexa::Scenes::EventTop {

using SceneManager = QRVFW::Scene::Manager;
using Sounds = Util::Sound::Player;
constexpr int kEventChapters = 2;

void Scene::ReceiveArgument(const std::string&, const platform::Array<int>& argument) {
  if (!argument.empty()) openEventId = argument[0];
  // True unless the second number is exactly 1: {12} and {12, 0} lead back Home, {12, 1} to the
  // choice of chapters. The size is looked at first, so that a lone id isn't read past its end.
  isReturnToTop = argument.size() < 2 || argument[1] != 1;
}

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    mode_.set(SubState::Initialize);
  });
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

// The bars come before the answer: there is a way back in any case.
void Scene::Initialize_Init() {
  constexpr int kHelp = 10;
  ui_view_ = QRVFW::uGUI::Manager::Create<UI::EventTopView>("Prefabs/Scenes/Event/Top/UI/ui_event_top",
                                                            {.group = GroupName});
  ui_view_->onClickChapter = {this, [this] { OnChapterButton(); }};
  Common::UI::Header::Manager::Create(Common::UI::Header::TYPE::NORMAL);
  Common::UI::Header::Manager::Start();
  Common::UI::HeadTitle::Manager::Create(
      {.title = "イベントTOP", .back = {this, [this] { OnBackButton(); }}, .help_id = kHelp});
  Common::UI::HeadTitle::Manager::Start();
  Sounds::PlayBGM(Util::Sound::BGM_ID::bgm_03_0050);

  // The reply writes into the view, so the view has to be there before this. In the reply the data
  // comes before the change of mode, because Main_Init calls Setup, which dereferences topInfo.
  Connection::Http::Request(::HttpRequest::Event::EventTopRequest::Create(openEventId),
                            {this, [this](auto& reply, int, auto&) {
                               if (!reply || !reply->event_info) return ui_view_->ShowMissing();
                               ui_view_->viewData = {openEventId, reply->event_info};
                               ui_view_->storyBadge = reply->is_story_badge;
                               if (reply->navi_id > 0) Training::ShowFreeGuide(reply->navi_id, {});
                               mode_.set(SubState::Main);
                             }});
}

void Scene::Main_Init() { ui_view_->Setup(); }

// ---------------------------------------------------------------- the ways on

void Scene::OnBackButton() {
  Sounds::PlayCancel();
  // topInfo is null until an answer has brought an event. changeChapterSelectScene reads the end
  // from it, so without it the way leads Home, whatever the flag says.
  if (isReturnToTop || !ui_view_->viewData.topInfo) return SceneManager::ChangeSceneNoReturn("Home");
  changeChapterSelectScene(false);
}

void Scene::OnChapterButton() {
  Sounds::PlayOk();
  // Kept in a member, since goToChapters reads it from the callback and changeChapterSelectScene
  // may pass it on.
  chapters_ = std::make_shared<Training::ChapterSelect::ChapterSelectRes>();
  chapters_->set({this, [this] { goToChapters(); }});
}

// A chapter that was left in the middle goes first. Who has just begun to play may have to wait for the
// event's.
void Scene::goToChapters() {
  if (!chapters_->get()) return;
  if (chapters_->isRestart())
    return SceneManager::ChangeScene("ChapterSelect.Category",
                                     std::make_shared<ChapterSelect::Category::Argument>(-1, false));
  // The first nonempty condition among the event chapters that were passed over. With two closed
  // ones that say "A" and "B", the window tells "A".
  std::string condition;
  for (auto& group : chapters_->get()->group_list) {
    if (group->tab != kEventChapters) continue;
    for (auto& chapter : group->chapter_list) {
      if (chapter->is_open && !chapter->is_skip()) return changeChapterSelectScene(true);
      if (condition.empty()) condition = chapter->open_txt();
    }
  }
  auto story = std::make_shared<::HttpRequest::Util::SvJumpAction>();
  story->type = 1;
  story->target = "Training.ChapterSelect";
  IdolInfo::OpenReleaseCondition(
      "イベントチャプターが開くのは、\n" + condition + "です。\n\nアイドル活動でも、イベントPtはたまります。",
      story, {});
}

// `comesBack`: its back button leads here. That isn't so for who goes back themselves, or they would go to
// and fro.
void Scene::changeChapterSelectScene(bool comesBack) {
  // In milliseconds; 0 stands for no end. The event is over from `end` itself on, not just after
  // it, and then both ways to the chapters lead Home.
  std::int64_t end = ui_view_->viewData.topInfo->end_tm;
  if (end != 0 && QRVFW::Common::Time::Manager::clientTime() >= end)
    return SceneManager::ChangeSceneNoReturn("Home");
  SceneManager::ChangeScene("Training.ChapterSelect",
                            std::make_shared<Training::ChapterSelect::Argument>(
                                kEventChapters, -1, comesBack ? chapters_ : nullptr, comesBack, end));
}

}  // namespace Vexa::Scenes::EventTop
