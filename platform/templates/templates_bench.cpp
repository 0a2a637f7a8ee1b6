/*
 * Times how long Node::copy takes to build a window from a template that is already parsed. The
 * XML is assembled and read once before the loop, so the measured part is the copy alone; counting
 * and taking down happen with the clock paused.
 */
#include <benchmark/benchmark.h>

#include "platform/core/loop.h"
#include "platform/core/tree.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace platform {
namespace {

// A window of 100 objects: a list of buttons, each with a picture and two texts.
std::shared_ptr<Node> window() {
  std::string rows;
  // With the 24 rows of four nodes each, the root, title, list and close make 24 * 4 + 4 = 100
  // nodes.
  for (int i = 0; i < 24; ++i)
    rows +=
        R"(<node name="row" height="80"><Image/><Button target="icon"/>
               <node name="icon" width="64"><Image/></node>
               <node name="name" left="80"><Text text="汐音"/></node><node name="value" right="20"><Text text="1"/></node></node>)";
  std::shared_ptr<Node> made;
  Templates::read(
      "window",
      R"(<node><Image/><node name="title"><Text text="一覧"/></node><node name="list"><VerticalLayout/>)" +
          rows + R"(</node><node name="close"><Image/><Button/></node></node>)",
      [&](auto root) { made = std::move(root); });
  return made;
}

void createsAWindow(benchmark::State& state) {
  Loop::reset();
  auto pattern = window();
  auto canvas = Node::create("canvas");
  canvas->add<Canvas>();
  for (auto _ : state) {
    Ref<Node> made = Node::copy(pattern.get(), canvas);
    // Each copy is taken down before the next, so that the canvas doesn't fill up over the
    // iterations.
    state.PauseTiming();
    state.counters["objects"] = static_cast<double>(Tree::count() - 1);
    made->remove();
    Tree::destroyRemoved();
    state.ResumeTiming();
  }
  Loop::reset();
}
BENCHMARK(createsAWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace platform
