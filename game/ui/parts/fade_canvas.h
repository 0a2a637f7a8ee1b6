#pragma once

#include "game/common/colour_fade.h"
#include "platform/core/component.h"
#include "platform/ui/graphic.h"

namespace Vexa::Common::UI {

// Fades a cover from one colour to another. The cover is an object of its own: it is hidden while it is
// clear, and the fade must go on.
class FadeCanvas final : public platform::Component {
 public:
  FIELDS(targetCanvas, ignoreTimeScale)
  void SetColor(platform::Color color);
  // The listeners hear of its end, unless it takes no time.
  void Run(platform::Color from, platform::Color to, float seconds);
  platform::Color GetColor() const { return targetCanvas->color(); }
  float GetAlpha() const { return GetColor().a; }
  void Pause() { paused = true; }
  void Play() { paused = false; }
  int AddDoneEvent(platform::Callback<> done) { return onDone.add(std::move(done)); }
  void RemoveDoneEvent(int id) { onDone.remove(id); }
  void RemoveAllDoneEvent() { onDone.clear(); }
  void update() override;

 private:
  void show(platform::Color color);
  platform::Ref<platform::Graphic> targetCanvas;
  Common::ColourFade fade;
  bool paused = false, isDone = false, ignoreTimeScale = false;
  platform::Event<> onDone;
};

}  // namespace Vexa::Common::UI
