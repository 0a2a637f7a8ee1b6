#include "framework/core/mode.h"

#include <benchmark/benchmark.h>

namespace {

struct Screen {
  STATES(State, None, Wait, Home)
  QRVFW::Common::Mode<State> mode{*this};
  int steps = 0;
  void Wait_Proc() { mode.set(State::Home), ++steps; }
  void Home_Init() { ++steps; }
  void Home_Proc() { mode.set(State::Wait), ++steps; }
};

// As many machines as a busy screen has, each changing its state at every step.
void stepMachines(benchmark::State& state) {
  std::vector<Screen> screens(300);
  for (auto& screen : screens) screen.mode.set(Screen::State::Wait);
  for (auto _ : state)
    for (auto& screen : screens) screen.mode.proc();
}
BENCHMARK(stepMachines)->Unit(benchmark::kMicrosecond);

}  // namespace
