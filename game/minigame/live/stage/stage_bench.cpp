#include <benchmark/benchmark.h>

#include "game/minigame/live/stage/rehearsal.h"

namespace {

// A frame of a song with five idols, lights and the audience. Nothing is drawn.
void showFrame(benchmark::State& state) {
  platform::Loop::reset();
  auto stage = Rehearsal::begin(1);
  for (int i = 0; i < 10; ++i) platform::Loop::frame(1 / 30.f);
  stage->m_goNext = true;
  for (auto _ : state) {
    platform::Loop::frame(1 / 30.f);
    if (stage->IsEnd()) stage->MoveOn(-1000);
  }
  platform::Loop::reset();
}
BENCHMARK(showFrame)->Unit(benchmark::kMillisecond);

}  // namespace
