/*
 * Measures whole frames with many quads, frames with and without a blur, and the mere collecting
 * of quads. The first two put a function into draws, which the drawer calls while a camera draws,
 * and fetch the window's picture within the measured time; the last calls the renderer directly.
 */
#include <benchmark/benchmark.h>

#include "platform/core/loop.h"
#include "platform/render/bitmap.h"
#include "platform/render/blur.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

namespace platform {
namespace {

std::function<void()> draws;
// Calls draws without a check, so it must hold a function whenever a frame runs.
const Drawer kDrawer(0, [](const Camera&) { draws(); });

std::vector<Vertex> quad(Box box) {
  Vertex a{{box.x, box.y, 0}}, b{{box.x, box.top(), 0}, {0, 1}}, c{{box.right(), box.top(), 0}, {1, 1}},
      d{{box.right(), box.y, 0}, {1, 0}};
  return {a, b, c, c, d, a};
}

// A frame of small graphics and a few that fill the screen, with so many textures in turn.
void frame(benchmark::State& state) {
  Loop::reset();
  if (!Window::openHeadless()) return state.SkipWithError("nothing can be drawn here");
  Node::create("camera")->add<Camera>();
  std::vector<std::shared_ptr<Texture>> textures;
  for (int i = 0; i < state.range(0); ++i)
    textures.push_back(Texture::make(Bitmap(256, 256, {1, 1, 1, 0.5f})));
  auto small = quad({-20, -20, 40, 40}), large = quad({-667, -375, 1334, 750});
  draws = [&] {
    // Numbers 0, 500, 1000 and 1500 cover 1334 by 750, the other 1996 are small. With several
    // textures each quad has another one than the quad before.
    for (int i = 0; i < 2000; ++i)
      Renderer::draw(textures[i % textures.size()].get(), nullptr, i % 500 ? small : large);
  };
  for (auto _ : state) {
    Loop::frame(0.03f);
    benchmark::DoNotOptimize(Window::picture());
  }
  // The function so far refers to locals that end with this call.
  draws = [] {};
  state.counters["draw calls"] = Renderer::counts().drawCalls;
}
// 8 is kMaxTextures, so the number of textures alone splits no batch in these runs.
BENCHMARK(frame)->Arg(1)->Arg(4)->Arg(8)->Unit(benchmark::kMillisecond);

// What a dialog costs: all that lies behind it is softened anew each frame.
void blurred(benchmark::State& state) {
  Loop::reset();
  if (!Window::openHeadless()) return state.SkipWithError("nothing can be drawn here");
  auto camera = Node::create("camera")->add<Camera>();
  // The run with 0 differs only in this, so the gap between both is the price of the blur.
  if (state.range(0)) camera->node().add<Blur>();
  auto large = quad({-667, -375, 1334, 750});
  draws = [&] { Renderer::draw(nullptr, nullptr, large); };
  for (auto _ : state) {
    Loop::frame(0.03f);
    benchmark::DoNotOptimize(Window::picture());
  }
  draws = [] {};
}
BENCHMARK(blurred)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The batching alone: nothing of these is seen.
void collect(benchmark::State& state) {
  auto texture = Texture::make(Bitmap(4, 4));
  auto small = quad({});
  if (!Window::openHeadless()) return state.SkipWithError("nothing can be drawn here");
  for (auto _ : state) {
    for (int i = 0; i < 10000; ++i) Renderer::draw(texture.get(), nullptr, small);
    // Drawing is kept out of the measured time, and the next round starts with an empty batch.
    state.PauseTiming();
    Renderer::flush();
    state.ResumeTiming();
  }
}
BENCHMARK(collect)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace platform
