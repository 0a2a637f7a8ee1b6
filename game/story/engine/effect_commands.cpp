/*
 * Starts, fades and removes effects, which are nodes copied from loaded prefabs. The name decides
 * the parent, either the stage's effect root or the camera's object, and is also how a running
 * effect is found again among that parent's children. SetEffect adds or restarts one; DelEffect
 * fades it out, and StopEffect waits for its particles. Both of these end in removeEffect, which
 * takes it out of bgManager's records before the node goes.
 */
#include "game/common/event_receiver.h"
#include "game/story/engine/script_engine.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/effect_fade.h"
#include "platform/animation/tween.h"
#include "platform/particles/particle_system.h"

// Effects of light and particles. Those whose name ends in "_3d" stand on the stage, among people and layers;
// the others lie before the camera.

namespace Vexa::Scenes::Drama {

using platform::Log;
using platform::Tween;

namespace {

bool isOnStage(const std::string& name) { return name.ends_with("_3d"); }

// Looks only at direct children, not deeper.
std::vector<platform::Ref<platform::Node>> childrenNamed(const platform::Node& parent,
                                                         const std::string& name) {
  std::vector<platform::Ref<platform::Node>> found;
  for (auto* child : parent.children())
    if (child->name() == name) found.push_back(child);
  return found;
}

}  // namespace

void ScriptEngine::effect(const ScriptLine& line) {
  const std::string& name = line[2];
  auto target = isOnStage(name) ? bgManager->effectRoot : bgCameraObject;
  // Without a number an effect comes or goes at once. The linked forms ignore it and use the
  // background's time: with a fade of 2 seconds, "linkstart" waits 1 and fades in for 1, while
  // "linkstop" fades out in 1.
  float seconds = line.number(3).value_or(0), half = bgManager->fadeTime() / 2;
  if (line.is(1, "start")) SetEffect(name, target, seconds, 0);
  // With the background that comes: in its second half, or gone after its first.
  else if (line.is(1, "linkstart"))
    SetEffect(name, target, half, half);
  else if (line.is(1, "linkstop"))
    DelEffect(name, target, half);
  else if (line.is(1, "stop"))
    DelEffect(name, target, seconds);
  else if (line.is(1, "particlestop"))
    for (auto& child : childrenNamed(*target, name)) startRoutine(StopEffect(child));
}

void ScriptEngine::SetEffect(const std::string& name, const Ref<Node>& target, float seconds, float delay) {
  auto found = EffectPrefabMap.find(name);
  if (!found || !*found) return Log::error("指定したエフェクトがABに存在しません:" + name);
  // An effect that is already there is switched on and played again, so a name is not doubled
  // under one parent. No fade is started for it.
  if (auto there = childrenNamed(*target, name); !there.empty()) {
    for (auto& child : there) {
      child->setActive(true);
      for (auto& particles : child->componentsBelow<platform::ParticleSystem>(true)) particles->play();
    }
    return;
  }
  auto effect = Node::copy(*found, target);
  effect->setName(name);
  effect->setActive(true);
  auto fader = effect->component<VexaEffectFade>();
  if (!fader) return Log::error("Effect PrefabにVexaEffectComponentがアタッチされていません。");
  if (seconds > 0) {
    // Set before the tween, which may wait first; otherwise the effect would be seen in full
    // during the delay.
    fader->SetOpacity(0);
    Tween::value(effect, 0, 1, {.seconds = seconds, .ease = platform::Ease::Linear, .delay = delay},
                 {fader.get(), [fader](float opacity) { fader->SetOpacity(opacity); }});
  }
  // Only effects on the stage hand over their parts, to be placed among the layers; SetSunEffect
  // is told of both kinds.
  if (isOnStage(name)) bgManager->AddEffect(name, fader->parts());
  bgManager->SetSunEffect(name, effect);
}

void ScriptEngine::DelEffect(const std::string& name, const Ref<Node>& target, float seconds) {
  auto there = childrenNamed(*target, name);
  if (there.empty()) return;
  auto effect = there.front();
  auto fader = effect->component<VexaEffectFade>();
  // Without a time, or without a fader to change the opacity, it goes at once.
  if (seconds <= 0 || !fader) return removeEffect(effect);
  Tween::value(effect, 1, 0,
               {.seconds = seconds,
                .ease = platform::Ease::Linear,
                .onEnd = {this, [this, effect] { removeEffect(effect); }}},
               {fader.get(), [fader](float opacity) { fader->SetOpacity(opacity); }});
}

void ScriptEngine::removeEffect(const Ref<Node>& effect) {
  // Fades and StopEffect get here long after they looked the effect up, so it may be gone by now.
  if (!effect) return;
  // The records go by name, which has to be read while the node still exists.
  if (isOnStage(effect->name())) bgManager->RemoveEffect(effect->name());
  bgManager->RemoveSunEffect(effect->name());
  effect->remove();
}

// Lets the particles that fly die out.
platform::Routine ScriptEngine::StopEffect(Ref<Node> effect) {
  // An upper limit, 30 seconds at 60 frames a second, after which the effect is removed even if
  // particles are left.
  constexpr int kFrames = 1800;
  auto particles = effect->componentsBelow<platform::ParticleSystem>(true);
  for (auto& system : particles) system->stop();
  auto isAlive = [](auto& system) { return system && system->alive(); };
  auto isOnAgain = [](auto& system) { return system && system->playing(); };
  for (int frame = 0; frame < kFrames && std::ranges::any_of(particles, isAlive); ++frame) {
    // All were stopped above, so one that plays has been started again, as SetEffect does. The
    // effect is wanted once more and must not be removed.
    if (std::ranges::any_of(particles, isOnAgain)) co_return;
    co_yield platform::Wait{};
  }
  removeEffect(effect);
}

}  // namespace Vexa::Scenes::Drama
