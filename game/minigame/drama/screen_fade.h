#pragma once

#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG01 {

// Covers the whole screen in a colour, and uncovers it. It keeps to real time, however fast the game runs.
class ScreenFade {
 public:
  using Color = platform::Color;
  static constexpr float TIME = 1;  // half a second of real time

  // The image's own colour is that of an uncovered screen.
  void OnInitialize(const platform::Ref<platform::Image>& image);

  // Forward covers the screen with the colour, otherwise it is uncovered from there.
  void Play(bool forward, Color color);
  void Play(bool forward) { Play(forward, Color{0, 0, 0, 1}); }
  void Play() { pause = false; }
  void Pause() { pause = true; }
  void Run(Color from, Color to, float time);
  void SetColor(Color color);
  void OnUpdate();

  // Each runs once, in the order of adding, when the fade has ended.
  int AddDoneEvent(platform::Callback<> action) { return onDone.add(std::move(action)); }
  void RemoveDoneEvent(int id) { onDone.remove(id); }
  void RemoveAllDoneEvent() { onDone.clear(); }
  bool IsDone() const { return isDone; }

 private:
  platform::Ref<platform::Image> imgFill;
  Color clrDest{0, 0, 0, 0}, clrStart{0, 0, 0, 0}, clrOrignal{0, 0, 0, 0}, clrDelta{0, 0, 0, 0};
  bool isDone = false, pause = false;
  float timer = 0, fadeTime = 0;
  platform::Event<> onDone;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
