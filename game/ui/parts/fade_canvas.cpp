/*
 * Steps a cover's colour once a frame and tells the listeners when the fade is over.
 */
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
  if (seconds <= 0) return SetColor(to);
  fade = {from, to, seconds};
  isDone = false;
  show(from);
  // A clear start colour has just hidden the cover, so it is switched on again.
  targetCanvas->node().setActive(true);
}

void FadeCanvas::update() {
  if (isDone || paused) return;
  show(fade.advance(ignoreTimeScale ? platform::Clock::unscaledDelta() : platform::Clock::delta()));
  if (!fade.isOver()) return;
  // Set before the listeners run, so that one of them can start the next fade.
  isDone = true;
  onDone();
}

}  // namespace Vexa::Common::UI
