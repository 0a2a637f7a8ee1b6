/*
 * Answers questions about an animator's states and a camera's layers by name, so that callers need
 * neither controller data nor layer numbers.
 */
#pragma once

#include "platform/animation/animator.h"
#include "platform/render/camera.h"

// What an animator can play, and which layers a camera shows, by their names.
namespace QRVFW::Common {

inline std::vector<std::string> GetClipNames(const platform::Animator& animator) {
  std::vector<std::string> names;
  auto controller = platform::AnimatorController::get(animator.controllerPath());
  if (!controller || animator.controllerPath().empty()) return names;
  // Names are gathered from every layer in order, and a name used in two layers appears twice.
  for (auto& layer : controller->layer)
    for (auto& state : layer.state) names.push_back(state.name);
  return names;
}
inline bool HasClip(const platform::Animator& animator, std::string_view name) {
  auto names = GetClipNames(animator);
  return std::ranges::find(names, name) != names.end();
}
// Empty while nothing plays.
inline std::string GetPlayingName(const platform::Animator& animator) { return animator.current().name; }

// An unknown name changes nothing.
inline void SetCullingMask(platform::Camera& camera, std::string_view layer, bool enable) {
  int number = platform::layerByName(layer);
  // Number 0 counts as unknown unless the default layer itself was asked for; without this a
  // misspelt name would switch that layer.
  if (number == 0 && layer != "Default") return;
  // Layer 3 gives bit 8: enabling it turns a mask of 1 into 9, and disabling it turns 9 back into
  // 1. The number has to be below 32.
  std::uint32_t bit = 1u << number;
  camera.setCullingMask(enable ? camera.cullingMask() | bit : camera.cullingMask() & ~bit);
}
inline bool IsCullingMaskEnable(const platform::Camera& camera, std::string_view layer) {
  int number = platform::layerByName(layer);
  return (number != 0 || layer == "Default") && camera.shows(number);
}

}  // namespace QRVFW::Common
