/*
 * Drives position, turn, width and opacity from one sine wave around the place held at the start.
 */
#include "game/story/stage/stage_life.h"

#include "game/chara/drawn/flat_picture.h"

KNOWN(StageLife)

void StageLife::start() {
  place_ = node().localPosition();
  picture_ = component<FlatPicture>();
}

void StageLife::update() {
  constexpr float kCircle = 6.2831853f, kEdge = 12;  // beyond what the camera sees
  time_ += platform::Clock::delta();
  // With 4 seconds and phase 0 it peaks at 1 second and is lowest at 3.
  float wave = std::sin(kCircle * (time_ / seconds + phase));
  platform::Vec3 place = place_ + platform::Vec3(way * wave, 0);
  if (flight != 0) {
    // Wraps x into -12 to 12: 13 comes back as -11. fmod keeps the sign, so a negative rest gets a
    // full width added.
    float along = std::fmod(place.x + flight * time_ + kEdge, 2 * kEdge);
    place.x = (along < 0 ? along + 2 * kEdge : along) - kEdge;
  }
  node().setLocalPosition(place);
  if (turn != 0) node().setLocalEuler({0, 0, turn * wave});
  if (sweeps) node().setLocalScale({wave, 1, 1});
  if (picture_ && shine.x != shine.y)
    picture_->setTint(picture_->tint().withAlpha(shine.x + (shine.y - shine.x) * (wave + 1) / 2));
}
