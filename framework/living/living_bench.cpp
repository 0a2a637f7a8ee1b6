/*
 * Times one frame's work for three figures at 60 frames a second, and separately the reading of
 * one figure. The three are read before the timed loop, so their loading doesn't count.
 */
#include <benchmark/benchmark.h>

#include "framework/living/figure.h"
#include "framework/living/life.h"
#include "framework/living/stance.h"

namespace QRVFW::Living {
namespace {

// All that three characters need in a frame besides drawing.
void BM_ThreeCharacters(benchmark::State& state) {
  struct One {
    std::shared_ptr<const Figure> figure;
    Life life;
    Springs springs;
    std::vector<float> points;
  };
  std::vector<One> all;
  for (const char* idol : {"c3", "d1", "e2"}) all.push_back({Figure::read(idol, 1), Life(idol[0]), {}, {}});
  for (auto _ : state)
    for (One& one : all) {
      // The order matters: the springs take the turn this step has just produced, and the points
      // take both.
      one.life.step(1 / 60.f);
      one.springs.step(one.life.values().turn, 0, 0, 1 / 60.f);
      Points::move(*one.figure, one.life.values(), one.springs, one.points);
    }
}
BENCHMARK(BM_ThreeCharacters)->Unit(benchmark::kMicrosecond);

void BM_ReadFigure(benchmark::State& state) {
  // DoNotOptimize keeps the compiler from dropping a result nobody uses.
  for (auto _ : state) benchmark::DoNotOptimize(Figure::read("c3", 2));
}
BENCHMARK(BM_ReadFigure)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace QRVFW::Living
