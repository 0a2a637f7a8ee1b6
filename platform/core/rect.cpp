/*
 * Works out a rectangle from the parent's size, the anchors and its own offsets. Setters store
 * values and call `changed`; `localPlace` computes the size into `actual_`, which `box` reads.
 */
#include "platform/core/rect.h"

#include "platform/core/node.h"

KNOWN(platform::Rect)

namespace platform {

void Rect::setOffsets(Vec2 min, Vec2 max) {
  size = max - min;
  place = min + size * pivot;
  changed();
}

Box Rect::box() const {
  // Called for its effect: it brings `actual_` up to date before the next lines read it.
  node().matrix();
  Vec2 corner = -actual_ * pivot;
  return {corner.x, corner.y, actual_.x, actual_.y};
}

void Rect::setWidth(float width) {
  // With a parent 500 wide and anchors from 0 to 1, a width of 100 is stored as -400.
  setSizeDelta({width - parentSize().x * (anchorMax.x - anchorMin.x), size.y});
}
void Rect::setHeight(float height) {
  setSizeDelta({size.x, height - parentSize().y * (anchorMax.y - anchorMin.y)});
}

void Rect::stretch() {
  anchorMin = {0, 0}, anchorMax = {1, 1};
  place = size = {0, 0};
  changed();
}

bool Rect::takeResize() {
  Vec2 size = box().size();
  return size != std::exchange(told_, size);
}

void Rect::changed() { node().moved(); }

Vec2 Rect::parentSize() const {
  Rect* above = node().parent() ? node().parent()->rect() : nullptr;
  return above ? above->box().size() : Vec2(0);
}

Vec2 Rect::localPlace() const {
  Rect* above = node().parent() ? node().parent()->rect() : nullptr;
  Box outer = above ? above->box() : Box{};
  actual_ = outer.size() * (anchorMax - anchorMin) + size;
  return Vec2(outer.x, outer.y) + outer.size() * glm::mix(anchorMin, anchorMax, pivot) + place;
}

void Rect::takeLocalPlace(Vec2 position) { place += position - localPlace(); }

}  // namespace platform
