#include "game/ui/parts/fade_canvas.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Common::UI::FadeCanvas)

namespace Vexa::Common::UI {

using platform::Color;

void FadeCanvas::show(Color color) {
  targetCanvas->setColor(color);
  if (bool visible = color.a > 0.01f; visible != targetCanvas->node().active())
    targetCanvas->node().setActive(visible);
}

void FadeCanvas::SetColor(Color color) {
  show(color);
  isDone = true;
}

void FadeCanvas::Run(Color from, Color to, float seconds) {
  paused = false;
  clrStart = from, clrDest = to;
  if (seconds <= 0) return SetColor(to);
  timer = 0, fadeTime = seconds;
  isDone = false;
  show(from);
  targetCanvas->node().setActive(true);
}

void FadeCanvas::update() {
  if (isDone || paused) return;
  timer += ignoreTimeScale ? platform::Clock::unscaledDelta() : platform::Clock::delta();
  if (timer < fadeTime) {
    float t = timer / fadeTime;
    auto mix = [t](float a, float b) { return a + (b - a) * t; };
    return show({mix(clrStart.r, clrDest.r), mix(clrStart.g, clrDest.g), mix(clrStart.b, clrDest.b),
                 mix(clrStart.a, clrDest.a)});
  }
  show(clrDest);
  isDone = true;
  onDone();
}

}  // namespace Vexa::Common::UI
