/*
 * Measures the processor's share of one frame of a crowded screen. The screen is built once; then
 * each iteration changes some texts, may move the list or switch it on again, runs a frame and
 * reports the time from its start to the stamp that the last drawer leaves in handedOver. Waiting
 * for the picture comes after that stamp and so isn't counted.
 */
#include <benchmark/benchmark.h>

#include "platform/core/loop.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/render/window.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/layout.h"
#include "platform/ui/text.h"

namespace platform {
namespace {

// A busy screen: 250 cells of 8 objects, two of them texts.
struct Screen {
  std::vector<Ref<Text>> texts;
  Ref<Node> list;

  Screen() {
    Loop::reset();
    auto camera = Node::create("camera")->add<Camera>();
    auto canvas = Node::create("canvas");
    canvas->add<Canvas>()->setCamera(camera);
    list = Node::create("list", canvas);
    list->add<Rect>()->stretch();
    list->add<GridLayout>()->setCell({53, 73});
    for (int i = 0; i < 250; ++i) addCell(i);
    // These frames run before the measuring, so that the first building of lists, layouts and
    // meshes stays out of it.
    for (int i = 0; i < 3; ++i) Loop::frame(1 / 30.f);
  }

  void addCell(int number) {
    auto cell = add<Image>(list);
    auto card = add<Image>(cell);
    for (int i = 0; i < 4; ++i) add<Image>(card);
    for (std::string text : {"歌唱力 ", "Lv."}) {
      auto label = add<Text>(card)->component<Text>();
      label->setFontSize(12);
      label->setText(text + std::to_string(number));
      texts.push_back(label);
    }
  }
  template <class T>
  static Ref<Node> add(const Ref<Node>& parent) {
    auto node = Node::create("part", parent);
    node->add<Rect>()->stretch();
    node->add<T>();
    return node;
  }
};

// What comes after the last drawer is the graphics card's work, which the processor does here.
std::chrono::steady_clock::time_point handedOver;
const Drawer kLast(1000, [](const Camera&) { handedOver = std::chrono::steady_clock::now(); });

void busyScreen(benchmark::State& state) {
  Window::openHeadless();
  Screen screen;
  int frame = 0;
  for (auto _ : state) {
    auto begin = std::chrono::steady_clock::now();
    ++frame;
    // 250 cells with two labels make the 500 texts. Steps of 10 reach 50 different ones in a
    // frame: frame 1 takes 7, 17 and so on up to 497. Within a frame the indexes are all odd or
    // all even, so it changes one of the two labels in a cell and never both.
    for (int i = 0; i < state.range(0); ++i)
      screen.texts[(frame * 7 + i * 10) % 500]->setText("経験値 " + std::to_string(frame * 31 + i));
    if (state.range(1)) screen.list->setLocalPosition({0, static_cast<float>(frame % 100), 0});
    // The list is active already; nothing here switches it off.
    if (state.range(2)) screen.list->setActive(true);
    Loop::frame(1 / 30.f);
    state.SetIterationTime(std::chrono::duration<double>(handedOver - begin).count());
    Window::picture();  // waits until it is drawn, as a window's next frame would
  }
  state.counters["vertices"] = Renderer::counts().vertices;
  state.counters["draw calls"] = Renderer::counts().drawCalls;
  Loop::reset();
}
BENCHMARK(busyScreen)
    ->ArgNames({"texts", "scrolls", "shows"})
    ->Args({0, 0, 0})
    ->Args({50, 0, 0})
    ->Args({50, 1, 0})
    ->Args({50, 1, 1})
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace platform
