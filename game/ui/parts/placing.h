#pragma once

#include "platform/core/component.h"
#include "platform/core/rect.h"

// As large as a whole number of cells that fit into another rectangle.
class UIRectCellStretch final : public platform::Component {
 public:
  FIELDS(myRect, tgtRect, cellsize, spacing)
  void start() override { resized(); }
  void resized() override;

 private:
  platform::Ref<platform::Rect> myRect, tgtRect;
  platform::Vec2 cellsize{0}, spacing{0};
};

// Beside a notch there is less room than a page is wide: then it shrinks.
class ShrinkToFit final : public platform::Component {
 public:
  FIELDS(page)
  void start() override { resized(); }
  void resized() override;

 private:
  platform::Ref<platform::Rect> page;
};

// Takes the layer of another object.
class SortingLayer final : public platform::Component {
 public:
  FIELDS(_target)
  void awake() override {
    if (_target) node().setLayer(_target->layer());
  }

 private:
  platform::Ref<platform::Node> _target;
};
