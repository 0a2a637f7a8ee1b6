/*
 * Compares the designed aspect ratio with the screen's and raises the camera's half height by
 * their quotient.
 */
#include "game/story/player/camera_resize.h"

#include "platform/render/camera.h"

KNOWN(ADVCameraResize)

void ADVCameraResize::SetCameraSize() {
  auto camera = component<platform::Camera>();
  if (!camera) return;
  constexpr float kHalfHeight = 5;
  auto screen = platform::kScreenSize;
  float original = w / h, now = screen.x / screen.y;
  // 1334 by 750 on a 4:3 screen gives 1.779 / 1.333 * 5, about 6.67.
  if (original > now) camera->setHalfHeight(original / now * kHalfHeight);
  if (!isDebug) return;
  platform::Log::info("original:" + std::to_string(original));
  platform::Log::info("w:" + std::to_string(screen.x) + "h:" + std::to_string(screen.y));
  platform::Log::info("now:" + std::to_string(now));
}
