/*
 * Loads and plays movies one after the other as a chain of states, of which update() takes at most
 * one step per frame. play() starts reading a bundle, then its assets are requested, a scene is
 * copied from it with its animator held still, and the sound and the animator start together. The
 * end of one movie opens the next in files_ or rests in PlayEnd. The scene hangs below the
 * player's own node, or on a separate stage with its own camera once picture() has been called.
 */
#include "platform/movie/movie_player.h"

#include <filesystem>

#include "platform/animation/animator.h"
#include "platform/audio/wave_bank.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"

KNOWN(platform::MoviePlayer)

namespace platform {

void MoviePlayer::play() {
  clear();
  paused_ = false;
  // file() refers to an entry of the list, so there has to be one.
  if (files_.empty()) files_.emplace_back();
  open(0);
}

void MoviePlayer::open(std::size_t index) {
  playing_ = index;
  opening_ = Bundle::openLater(file());
  status_ = MovieStatus::DecodingHeader;
}

// The last picture stays until the next movie is ready.
bool MoviePlayer::goOn() {
  // Nothing changes when there is no next one, so this can be asked again in every frame of
  // PlayEnd and finds a movie appended late.
  if (playing_ + 1 >= files_.size()) return false;
  open(playing_ + 1);
  return true;
}

const std::shared_ptr<Texture>& MoviePlayer::picture() {
  if (picture_) return picture_;
  picture_ = Texture::makeTarget(512, 288);
  stage_ = Node::create("movie");
  auto camera = Node::create("camera", stage_)->add<Camera>();
  camera->setCullingMask(0);  // but for the canvas
  camera->setTarget(picture_);
  stage_->add<Canvas>()->setCamera(camera);
  // Inactive until makeScene() has something to show on it.
  stage_->setActive(false);
  return picture_;
}

void MoviePlayer::destroy() {
  if (stage_) stage_->remove();
}

void MoviePlayer::stop() {
  clear();
  // A player at rest stays Stopped; any other passes through Stopping until the next update().
  if (status_ != MovieStatus::Stopped) status_ = MovieStatus::Stopping;
}

// Drops all that belongs to the running movie, but keeps the files, the picture and the stage for
// the next play(). The callers set the status.
void MoviePlayer::clear() {
  sound_.stop();
  if (scene_) scene_->node().remove();
  scene_ = nullptr;
  if (stage_) stage_->setActive(false);
  opening_ = nullptr;
  request_.reset();
  bundle_ = nullptr;
}

void MoviePlayer::setPaused(bool paused) {
  paused_ = paused;
  sound_.setPaused(paused);
  // In the other states the animator keeps its speed; a new one has 0 and gets the right one on
  // entering Playing.
  if (status_ == MovieStatus::Playing) scene_->speed = paused ? 0 : 1;
}

void MoviePlayer::update() {
  switch (status_) {
    case MovieStatus::DecodingHeader:
      if (!opening_->done) return;
      bundle_ = opening_->bundle;
      status_ = bundle_ ? MovieStatus::WaitingForPreparation : MovieStatus::Error;
      return;
    case MovieStatus::WaitingForPreparation:
      request_.emplace(bundle_->all());
      status_ = MovieStatus::Preparing;
      return;
    case MovieStatus::Preparing:
      if (!request_->isDone()) return;
      // The scene of the movie before is removed only now, when its successor can take its place.
      if (scene_) scene_->node().remove();
      scene_ = makeScene();
      status_ = scene_ ? MovieStatus::Ready : MovieStatus::Error;
      return;
    case MovieStatus::Ready:
      if (!paused_) status_ = MovieStatus::ReadyForRendering;
      return;
    case MovieStatus::ReadyForRendering:
      startSound();
      status_ = MovieStatus::Playing;
      // Gives the animator its speed, also if a pause came in since Ready.
      setPaused(paused_);
      return;
    case MovieStatus::Playing: {
      auto now = scene_->current();
      fadeSound(now.length * (1 - now.normalizedTime));
      // goOn() sets the status itself when it opens another movie.
      if (now.normalizedTime >= 1 && !now.loop && !goOn()) status_ = MovieStatus::PlayEnd;
      return;
    }
    case MovieStatus::PlayEnd: goOn(); return;
    case MovieStatus::Stopping: status_ = MovieStatus::Stopped; return;
    default: return;
  }
}

std::string MoviePlayer::title() const { return std::filesystem::path(file()).filename(); }

Ref<Animator> MoviePlayer::makeScene() {
  auto scenes = bundle_->loadAll<Node>();
  // Switched on before the copy is made, so that the scene is put on an active stage.
  if (stage_) stage_->setActive(true);
  auto scene = scenes.empty() ? nullptr : Node::copy(scenes.front(), stage_ ? stage_ : &node());
  auto animator = scene ? scene->component<Animator>() : nullptr;
  if (!animator) {
    Log::error("There is no movie in " + title());
    if (scene) scene->remove();
    return {};
  }
  animator->speed = 0;
  animator->unscaled = true;
  auto painted = std::make_shared<Material>(shaderChoice_ ? shaderChoice_({}, false) : "movie");
  for (auto& graphic : scene->componentsBelow<Graphic>(true)) {
    // Graphics without a material of their own share this one.
    if (!graphic->material()) graphic->setMaterial(painted);
    if (stage_) graphic->setTouchable(false);
  }
  return animator;
}

void MoviePlayer::startSound() {
  for (auto& asset : bundle_->all()) {
    if (!asset->is(".awb")) continue;
    std::string name = std::filesystem::path(asset->name()).stem();
    auto bank = WaveBank::open(Bytes::ofMemory(std::string(asset->bytes())));
    const Bytes* wave = bank ? bank->find(name) : nullptr;
    // Without its wave the movie still plays, but silently.
    if (!wave) return Log::error("There is no sound " + name + " in " + title());
    sound_.setVolume(volume_);
    Wave encoded(name, *wave);
    sound_.playWave(encoded, "");
  }
}

// The sound may go on for longer than the pictures.
void MoviePlayer::fadeSound(float secondsLeft) {
  constexpr float kFade = 1.2f;
  // With 0.6 s left the volume is halved; before the last 1.2 s it is the full one.
  sound_.setVolume(volume_ * std::clamp(secondsLeft / kFade, 0.f, 1.f));
}

}  // namespace platform
