/*
 * Puts pictures and a poster on a film, and finds its animator when it is first asked for.
 */
#include "game/minigame/drama/filming/film.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::AnimationReceiver)

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

const platform::Ref<platform::Animator>& AnimationReceiver::Anim() {
  if (!anim_) anim_ = component<platform::Animator>();
  return anim_;
}

void AnimationReceiver::SetPictures(const std::vector<Picture>& pictures) {
  // This runs over the places, not the pictures: surplus pictures are dropped, and a place whose
  // picture is null or missing is switched off.
  for (std::size_t i = 0; i < cutAry.size(); ++i) {
    bool there = i < pictures.size() && pictures[i];
    cutAry[i]->setEnabled(there);
    if (there) cutAry[i]->setTexture(pictures[i]);
  }
}

void AnimationReceiver::SetPoster(const Picture& poster) {
  for (auto& place : posterAry) {
    place->setEnabled(poster != nullptr);
    if (poster) place->setTexture(poster);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
