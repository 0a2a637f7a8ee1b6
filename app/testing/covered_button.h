#pragma once

#include <algorithm>
#include <string>

#include "platform/render/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/selectable.h"
#include "platform/ui/events.h"
#include "platform/ui/text.h"

// The part of the screen that an object takes.
inline platform::Box onScreen(const platform::Node& node) {
  auto canvas = platform::Canvas::nearest(node);
  auto camera = canvas ? canvas->camera() : nullptr;
  if (!camera || !node.rect()) return {};
  platform::Box box = node.rect()->box();
  platform::Vec2 from = camera->worldToScreen(node.toWorld({box.x, box.y, 0}));
  platform::Vec2 to = camera->worldToScreen(node.toWorld({box.right(), box.top(), 0}));
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// A button under words that keep a finger from it, as words do unless their template says otherwise; empty
// when there is none. Where a window's ground lies between them, the button is meant to be out of reach.
inline std::string coveredButton() {
  using namespace platform;
  auto taker = [](const Ref<Node>& node) { return EventSystem::taker<PointerClickHandler>(node); };
  auto controls = Node::any("UI")->componentsBelow<Selectable>();
  std::erase_if(controls, [](auto& control) { return !control->isActive() || !control->isInteractable(); });
  for (auto& text : Node::any("UI")->componentsBelow<Text>()) {
    if (!text->isActive() || !text->touchable() || taker(&text->node())) continue;
    Box words = onScreen(text->node());
    for (auto& control : controls) {
      Box button = onScreen(control->node());
      Vec2 from(std::max(words.x, button.x), std::max(words.y, button.y));
      Vec2 to(std::min(words.right(), button.right()), std::min(words.top(), button.top()));
      if (to.x - from.x < 1 || to.y - from.y < 1) continue;
      auto hits = EventSystem::hitTest((from + to) / 2.f);
      auto first = std::ranges::find_if(
          hits, [&](auto& hit) { return taker(hit.node) || !dynamic_cast<Text*>(hit.graphic.get()); });
      if (first != hits.begin() && first != hits.end() && taker(first->node) == &control->node())
        return control->node().path() + " under " + hits.front().node->path();
    }
  }
  return {};
}
