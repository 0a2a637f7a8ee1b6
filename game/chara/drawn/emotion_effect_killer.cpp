/*
 * Gathers particle systems and animators once in awake, then checks them each frame and, when none
 * is still going, calls onFinished before removing the node.
 */
#include "game/chara/drawn/emotion_effect_killer.h"

#include "platform/core/node.h"

KNOWN(EmotionEffectKiller)

void EmotionEffectKiller::awake() {
  _ps = node().componentsBelow<platform::ParticleSystem>(true);
  _anim = node().componentsBelow<platform::Animator>(true);
}

void EmotionEffectKiller::update() {
  // Those already gone count as ended.
  if (std::ranges::any_of(_ps, [](auto& particles) { return particles && particles->alive(); })) return;
  if (std::ranges::any_of(_anim,
                          [](auto& animator) { return animator && animator->current().normalizedTime < 1; }))
    return;
  onFinished();
  node().remove();
}
