/*
 * Fits a rectangle to the room it has, by sizing it to whole cells or by scaling it down.
 */
#include "game/ui/parts/placing.h"

KNOWN(UIRectCellStretch)
KNOWN(ShrinkToFit)
KNOWN(SortingLayer)

void UIRectCellStretch::resized() {
  platform::Rect* own = myRect ? myRect.get() : node().rect();
  platform::Rect* measured = tgtRect ? tgtRect.get() : node().parent() ? node().parent()->rect() : nullptr;
  if (!own || !measured) return;
  // The remainder is cut off: 535 with cells of 100 and a gap of 10 loses 25.
  auto fitted = [](float length, float cell, float gap) { return length - std::fmod(length - gap, cell); };
  if (cellsize.x > 0) own->setWidth(fitted(measured->width(), cellsize.x, spacing.x));
  if (cellsize.y > 0) own->setHeight(fitted(measured->height(), cellsize.y, spacing.y));
}

void ShrinkToFit::resized() {
  if (!page || page->width() <= 0) return;
  float scale = std::min(1.0f, node().rect()->width() / page->width());
  page->node().setLocalScale({scale, scale, 1});
}
