#include <benchmark/benchmark.h>

#include "platform/text/text_layout.h"

namespace platform {
namespace {

// 50 labels of 10 characters with new numbers, as in one frame of a busy screen.
void changedLabels(benchmark::State& state) {
  std::vector<TextQuad> quads;
  int number = 100000;
  for (auto _ : state)
    for (int i = 0; i < 50; ++i) layText("経験値 " + std::to_string(++number), {}, {0, 0, 200, 30}, quads);
}
BENCHMARK(changedLabels);

void knownMessage(benchmark::State& state) {
  std::vector<TextQuad> quads;
  for (auto _ : state)
    layText("おはようございます。<color=#FF4F83>今日は海</color>まで歩きます？ 灯台の鍵はここにあります。",
            {}, {0, 0, 300, 120}, quads);
}
BENCHMARK(knownMessage);

void measuredMessage(benchmark::State& state) {
  for (auto _ : state)
    benchmark::DoNotOptimize(measureText("おはようございます。今日は海まで歩きます？", {}));
}
BENCHMARK(measuredMessage);

}  // namespace
}  // namespace platform
