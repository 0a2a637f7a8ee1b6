/*
 * Settles the chapter grid on whole cells after a drag, a turn of the wheel or a jump. Each update
 * rounds the content's position to a cell index, and snap pulls the axis towards that cell, so the
 * goal is simply the nearest one. clipScreen and onWheel use this: they put the content close to
 * the wanted cell and leave the rest of the way to update. The time of an axis has to go back to 0
 * before a new glide.
 */
#include "game/training/chapters/select/chapter_scroll_rect.h"

#include <cmath>

#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterScrollRect)

namespace Vexa::Scenes::Training::ChapterSelect {

void ChapterScrollRect::awake() {
  ScrollView::awake();
  contentSize = {contentWidth, contentHeight};
}

void ChapterScrollRect::setItemCount(int x, int y) {
  itemCount = {x, y};
  float height = contentSize.y * static_cast<float>(std::max(y - 1, 0));
  content()->rect()->setSizeDelta({contentSize.x, height});
  setContentPosition({0, -height});
}

int ChapterScrollRect::index(float pos, float length, float count) {
  // With a count of 0 this stays 0, so the bounds of the clamp don't cross.
  float last = std::max(count - 1, 0.f);
  return static_cast<int>(std::clamp(std::nearbyint(pos / length), -last, 0.f));
}

// ---------------------------------------------------------------- coming to rest

void ChapterScrollRect::update() {
  if (!content()) return;
  index_X = getIndexX(contentPosition().x);
  snap(0, isDragX, static_cast<float>(index_X));
  index_Y = geIndexY(contentPosition().y);
  snap(1, isDragY, static_cast<float>(index_Y));
}

void ChapterScrollRect::snap(int axis, bool isDrag, float cell) {
  constexpr float kFling = 300;  // units a second; until then it runs on
  if (isDrag || std::abs(velocity()[axis]) >= kFling) return;
  Vec2 rest = velocity(), position = contentPosition();
  rest[axis] = 0;
  setVelocity(rest);
  target[axis] = std::min(cell * contentSize[axis], 0.f);
  time[axis] += platform::Clock::delta();
  // The share grows with the time on the way, so the cell is reached within one second and held
  // from then on.
  position[axis] = glm::mix(position[axis], target[axis], std::min(time[axis], 1.f));
  setContentPosition(position);
}

void ChapterScrollRect::clipScreen(int column, int row) {
  Vec2 bias = getScreenBias(column, row);
  int x = static_cast<int>(bias.x), y = static_cast<int>(bias.y);
  if (isXover(x)) bring(0, x, index_X);
  if (isYover(y)) bring(1, y, index_Y);
}

void ChapterScrollRect::bring(int axis, int place, int from) {
  constexpr float kSeen = 0.48f;  // of a cell
  Vec2 position = contentPosition();
  // Less than half a cell short, so that update rounds to the wanted place: from 0 to -4 it starts
  // at -3.52 cells, which rounds to -4.
  position[axis] = (static_cast<float>(place) + (place > from ? -kSeen : kSeen)) * contentSize[axis];
  (axis ? isDragY : isDragX) = false;
  time[axis] = 0;
  setContentPosition(position);
}

// ---------------------------------------------------------------- the finger and the wheel

void ChapterScrollRect::onBeginDrag(platform::PointerEvent& event) {
  pressed = event.position;
  ScrollView::onBeginDrag(event);
}

void ChapterScrollRect::onDrag(platform::PointerEvent& event) {
  constexpr float kDecides = 8;
  ScrollView::onDrag(event);
  if (isDragX || isDragY) return;
  Vec2 way = pressed - event.position;
  if (glm::length(way) <= kDecides) return;
  isDragX = std::abs(way.x) > std::abs(way.y);
  isDragY = !isDragX;
  setScrolls(isDragX, isDragY);
}

void ChapterScrollRect::onEndDrag(platform::PointerEvent& event) {
  isDragX = isDragY = false;
  time = {0, 0};
  setScrolls(true, true);
  ScrollView::onEndDrag(event);
}

// A column for each notch, until the last one is in view.
void ChapterScrollRect::onWheel(int notches) {
  // The second bound keeps the wheel from pulling back a column that clipScreen has brought beyond
  // the usual end. With 7 columns at index -2, 3 notches ask for 5 but get 3, so place is -3.
  int last = std::max(static_cast<int>(itemCount.x) - 4, -index_X);
  int place = -std::clamp(notches - index_X, 0, last);
  if (place == index_X) return;
  // A fling that still runs would keep snap from acting.
  stopMovement();
  bring(0, place, index_X);
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
