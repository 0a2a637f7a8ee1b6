/*
 * Fetches a movie, plays it over the whole screen and then leaves the scene. OnStartScene enters
 * Load, where Load_Init chooses the file and creates the canvas; Play follows once the download is
 * there. The end of the movie, a playback error and a failed download meet in goOn.
 */
#include "game/firstrun/opening_movie.h"

#include "framework/scene/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/firstrun/next_step.h"

KNOWN(Vexa::Scenes::Tutorial::MoviePlay::Scene)

namespace Vexa::Scenes::Tutorial::MoviePlay {

using Loader = Util::Loader::Manager;
using Scenes = QRVFW::Scene::Manager;

void Scene::OnStartScene() {
  if (std::exchange(onStartSceneOnce, true)) return;
  Util::Sound::Player::BgmStop(false);
  mode_.set(State::Load);
}

void Scene::Load_Init() {
  constexpr int kStep = QRVFW::Server::TutorialFlagDef::STEP_MOVIE;
  // While this step is still open, the opening replaces whatever an earlier caller left in the two
  // static members, and cb leads on through finishStep.
  if (Manager::IsTutorial() && Manager::CheckTutorialStatus(kStep) == 0) {
    fileName = "movie_op1";
    cb = platform::Callback<>::always([] { finishStep(kStep); });
  }
  auto movie = Loader::Store::GetData(fileAbName());
  if (!movie) {
    platform::Log::warning("ムービーファイルがABに存在しません。");
    return Scenes::IsBackScene() ? Scenes::BackSceneResultNothing() : goOn();
  }
  movCanvas = Common::UI::CRIMovieCanvas::Create({}, GroupName);
  movCanvas->onMovieEnd = movCanvas->onMovieError = {this, [this] { goOn(); }};
  Loader::Download(movie,
                   {this,
                    [this](auto& there) {
                      if (!movCanvas) return;  // skipped before it was there
                      movCanvas->Play(there->StorageFullPath());
                      mode_.set(State::Play);
                    }},
                   {this, [this] { goOn(); }});
}

// However the movie ended: nobody is left with an empty screen.
void Scene::goOn() {
  if (movCanvas) movCanvas->node().remove();
  // cb decides alone where to go; the back scene and Home are considered only when it is empty.
  if (cb) return cb();
  Scenes::IsBackScene() ? Scenes::BackSceneResultNothing() : Scenes::ChangeSceneNoReturn("Home");
}

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Tutorial::MoviePlay
