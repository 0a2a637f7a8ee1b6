/*
 * Steps the idols' screen from waiting for the unit logos to building its view, and from then on
 * lets the mode name the page on show. A page asks for the other one through a callback, and a
 * coroutine swaps them once the fade has closed. The chosen page and idol are read from the
 * argument when the view is made and written back when the scene ends.
 */
#include "game/idols/idol_info_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/common/transition.h"
#include "game/data/chara_data.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::IdolInfo::Scene)

namespace Vexa::Scenes::IdolInfo {

// ---------------------------------------------------------------- entering and leaving

void Scene::OnInitScene() {
  // The way back to this scene brings the argument again.
  if (!argument_) attr->arg = argument_ = std::make_shared<Argument>();
  Util::Loader::Manager::SetupDownloadView();
  logos_.load(InfoGroupName);
}

void Scene::OnStartScene() {
  // A second start must not make another background or throw the mode back to Wait.
  if (std::exchange(isStarted_, true)) return;
  Common::UI::SystemBG::View::Create(InfoGroupName);
  mode_.set(SubState::Wait);
}

void Scene::Wait_Proc() {
  if (!logos_.isLoading()) mode_.set(SubState::Main);
}

void Scene::Main_Init() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/IdolInfo/UI/ui_idol_info",
                                                 {.group = InfoGroupName});
  view_->Init({this, [this](SubState next) { ChangeSubScene(next); }}, {this, [this] { OnBack(); }});
  auto& data = *view_->viewData;
  data.logoList = logos_.list();
  data.selectPage = std::max(argument_->selectPage, 0);
  if (CharaData::getByCharaId(argument_->selectChara)) data.selectChara = argument_->selectChara;
  Util::Sound::Player::PlayHomeBGM();
  show(data.selectChara ? SubState::IdolInfo : SubState::UnitInfo);
}

void Scene::OnBack() const {
  if (enableBack) QRVFW::Scene::Manager::BackSceneResultNothing();
}

void Scene::OnEndScene() {
  // Without a view the scene ended before Main_Init, and the argument keeps what it brought.
  if (!view_) return;
  argument_->selectPage = view_->viewData->selectPage;
  argument_->selectChara = view_->viewData->selectChara;
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(InfoGroupName); }

// ---------------------------------------------------------------- the pages

void Scene::show(SubState page) {
  view_->Setup(page);
  mode_.set(page);
  enableBack = true;
}

void Scene::ChangeSubScene(SubState next) {
  // enableBack doubles as a lock: taken down here, it drops further changes and OnBack until
  // show() raises it again.
  if (!std::exchange(enableBack, false)) return;
  if (next == SubState::UnitInfo) view_->ClearSelectCharaUnitInfo();
  view_->startRoutine(change(next));
}

platform::Routine Scene::change(SubState next) {
  auto fade = Transition::Manager::Get(Transition::TYPE::FADE);
  fade->Play(true);
  while (!fade->IsDone()) co_yield platform::Wait{};
  co_yield platform::Wait{};
  // Clear hides whichever page the view holds as current, so it has to run before show() picks the
  // next.
  view_->Clear();
  show(next);
  fade->Play(false);
}

}  // namespace Vexa::Scenes::IdolInfo
