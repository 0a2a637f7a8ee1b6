/*
 * Blends an image's colour in a straight line from one value to another, and switches the image
 * off while its alpha is 0.01 or less. Play chooses the two ends, Run works out the change per
 * unit of timer, and OnUpdate moves the timer on until the exact end colour is set and the done
 * actions run.
 */
#include "game/minigame/drama/screen_fade.h"

#include "platform/core/clock.h"

namespace Vexa::Scenes::MiniGame::MG01 {

void ScreenFade::OnInitialize(const platform::Ref<platform::Image>& image) {
  imgFill = image;
  if (imgFill) clrOrignal = imgFill->color();
}

void ScreenFade::Play(bool forward, Color color) {
  forward ? Run(clrOrignal, color, TIME) : Run(color, clrOrignal, TIME);
}

void ScreenFade::Run(Color from, Color to, float time) {
  pause = false;
  clrDest = to;
  // Without a positive time the end colour is set at once, which avoids dividing by zero below;
  // the done actions stay waiting.
  isDone = time <= 0;
  if (isDone) return SetColor(to);
  clrStart = from;
  clrDelta = {(to.r - from.r) / time, (to.g - from.g) / time, (to.b - from.b) / time, (to.a - from.a) / time};
  timer = 0;
  fadeTime = time;
}

void ScreenFade::SetColor(Color color) {
  constexpr float kInvisible = 0.01f;
  if (!imgFill) return;
  imgFill->setColor(color);
  imgFill->node().setActive(color.a > kInvisible);
  imgFill->setEnabled(color.a > kInvisible);
}

void ScreenFade::OnUpdate() {
  constexpr float kSpeed = 2;
  if (isDone || pause) return;
  timer += kSpeed * platform::Clock::unscaledDelta();
  if (timer < fadeTime)
    return SetColor({clrStart.r + clrDelta.r * timer, clrStart.g + clrDelta.g * timer,
                     clrStart.b + clrDelta.b * timer, clrStart.a + clrDelta.a * timer});
  SetColor(clrDest);
  isDone = true;
  auto done = std::exchange(onDone, {});  // what runs may start the next fade, with actions of its own
  done();
}

}  // namespace Vexa::Scenes::MiniGame::MG01
