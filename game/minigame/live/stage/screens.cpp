/*
 * Puts movies or still pictures onto the numbered screens of a stage, a dancer's bust onto an
 * image, and a tinted light onto her face. Calls for a single screen go through one lookup, so a
 * wrong index does nothing. SetMovie replaces what a player has and AddMovie lines up more behind
 * it, while Play is a call of its own.
 */
#include "game/minigame/live/stage/screens.h"

#include "game/chara/cat_eye_controller.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/ui/image.h"

KNOWN(VexaStageMovieManager)
KNOWN(VexaStagePortrait)
KNOWN(VexaSpotLit)

using platform::MoviePlayer;

namespace {

void tell(const std::string& movie, int screen) {
  platform::Log::info("<color=yellow>" + std::to_string(screen) + "</color>");
  platform::Log::info("<color=yellow>" + VexaStageMovieManager::FileOf(movie) + "</color>");
}

}  // namespace

// Looks for ".usm" anywhere, not just at the end: "sea" becomes "sea.usm", but "a.usm.b" stays as
// it is.
std::string VexaStageMovieManager::FileOf(const std::string& movie) {
  return movie.find(".usm") == std::string::npos ? movie + ".usm" : movie;
}

// Null below 0, from count() on, and where the list holds an empty reference, so one check is
// enough for callers.
MoviePlayer* VexaStageMovieManager::screen(int idx) const {
  return idx >= 0 && idx < count() ? m_ctrl[idx].get() : nullptr;
}

void VexaStageMovieManager::SetMovie(const std::string& movie, int idx) {
  auto* player = screen(idx);
  if (!player) return;
  tell(movie, idx);
  player->setFile(FileOf(movie));
  auto image = player->component<platform::RawImage>();
  if (!image) return;
  image->setTexture(player->picture());
  image->setEnabled(true);
}

void VexaStageMovieManager::AddMovie(const std::string& movie, int idx) {
  auto* player = screen(idx);
  if (!player) return;
  tell(movie, idx);
  player->append(FileOf(movie));
}

void VexaStageMovieManager::Play(int idx) {
  if (auto* player = screen(idx)) player->play();
}

void VexaStageMovieManager::Stop(int idx) {
  if (auto* player = screen(idx)) player->stop();
}

void VexaStageMovieManager::pauseAll(bool paused) {
  for (auto& player : m_ctrl)
    if (player) player->setPaused(paused);
}

bool VexaStageMovieManager::IsPlayMovie() const {
  auto* first = screen(0);
  return first && first->status() == platform::MovieStatus::Playing;
}

void VexaStageMovieManager::ShowStill(int idx, std::shared_ptr<platform::Texture> picture) {
  auto* player = screen(idx);
  if (!player || !picture) return;
  // The player goes off even if its object turns out to have no image for the picture.
  player->setEnabled(false);
  auto image = player->component<platform::RawImage>();
  if (!image) return;
  image->setMaterial(nullptr);  // it needs no movie to be bright
  image->setTexture(std::move(picture));
  image->setEnabled(true);
}

// Pauses again in each frame while the clock stands. Nothing here resumes the movies, so
// RestartMovie has to be called once the clock runs again.
void VexaStageMovieManager::update() {
  if (platform::Clock::scale() <= 0) PauseMovie();
}

void VexaStagePortrait::Show(const std::string& idol) {
  if (auto image = component<platform::Image>()) image->setSprite(platform::Sprite::get("bust/" + idol));
}

// The face is searched below the parent, since this object hangs on the figure. Without a parent
// or a face nothing happens.
void VexaSpotLit::light(float value) {
  auto figure = node().parent();
  if (auto face = figure ? figure->componentBelow<CatEyeController>(true) : nullptr)
    face->SetSoloLight(value, tint_);
}

void VexaSpotLit::ShowUnit(const std::string& idol) {
  // The first letter names the unit: "a2" asks for "unit_a_light". An unknown colour leaves
  // everything as it was.
  if (!platform::fromText(tint_, "unit_" + idol.substr(0, 1) + "_light")) return;
  for (auto& shining : node().componentsBelow<platform::Graphic>(true)) shining->setColor(tint_);
  // The face got the old tint when the light went on, so it has to be told again.
  if (isActive()) enable();
}
