/*
 * Measures two costs in milliseconds: a frame of a running show, without and with springs, and
 * setting a timeline together with the frame after it. The loop is reset before and after each.
 */
#include <benchmark/benchmark.h>

#include "platform/core/core.h"
#include "platform/models/figure.h"
#include "platform/models/springs.h"
#include "platform/templates/templates.h"
#include "platform/timeline/director.h"

namespace platform {
namespace {

// A frame of a song with five dancers: timeline, bones, springs, cameras. Nothing is drawn.
void fiveDancers(benchmark::State& state) {
  Loop::reset();
  Ref<Node> stage = Templates::create("Prefabs/Stage/ShowStage");
  auto director = stage->add<Director>();
  director->setTimeline(Templates::get("shows/mg00_01"));
  for (int i = 0; i < 5; ++i) {
    std::string name = "models/ch_a" + std::to_string(i + 1);
    Ref<Node> figure = Templates::create(name + "_0000100_bo", stage);
    for (const char* part : {"_0000000_fa", "_0000000_ha"})
      putOn(figure, Templates::create(name + part, stage));
    if (state.range(0)) figure->find("scale")->add<Springs>();
    // The names run from CharaA to CharaE, the dancers' tracks in a show that doesn't rename them.
    director->bind(std::string("Chara") + static_cast<char>('A' + i), figure);
  }
  // Without it the song could run out while frames are still being counted.
  director->setLoops(true);
  for (auto _ : state) Loop::frame(1 / 60.f);
  Loop::reset();
}
BENCHMARK(fiveDancers)->ArgName("springs")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// What loading a song's timeline costs.
void readShow(benchmark::State& state) {
  // Fetched before the measured loop, so the template's own reading isn't in the result.
  Ref<Node> show = Templates::get("shows/mg00_01");
  Loop::reset();
  auto director = Node::create("stage")->add<Director>();
  for (auto _ : state) {
    director->setTimeline(show);
    Loop::frame(1 / 60.f);
  }
  Loop::reset();
}
BENCHMARK(readShow)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace platform
