/*
 * Gathers small helpers for how screens look: texts for numbers, a soft glow, a size fitted to
 * cells and a colour fade. They don't depend on one another. The glow works on a mesh handed to
 * it, the fitting runs at the start and on each resize, and the fade moves on with every update
 * until its time is up.
 */
#include "game/ui/parts/looks.h"

#include <array>
#include <numbers>

#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(UguiSoftShadow)
KNOWN(UIRectCellStretch)
KNOWN(SortingLayer)
KNOWN(Vexa::Common::UI::FadeCanvas)

using platform::Color;

namespace {

// The entry of a table that counts from 1.
template <std::size_t N> std::string entry(const std::array<const char*, N>& table, int number) {
  // The index is one less than the number, so 0 and anything past the table give an empty text
  // instead of a read outside it.
  return number >= 1 && number <= static_cast<int>(N) ? table[number - 1] : "";
}

}  // namespace

std::string Def2String::WeekId2ShortName(int day) {
  return entry(std::array{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"}, day);
}
std::string Def2String::Month2Name(int month) {
  return entry(std::array{"JANUARY", "FEBRUARY", "MARCH", "APRIL", "MAY", "JUNE", "JULY", "AUGUST", "SEPTEMBER",
                          "OCTOBER", "NOVEMBER", "DECEMBER"},
               month);
}
std::string Def2String::ChapterClearRank2Txt(int rank) { return entry(std::array{"D", "C", "B", "A", "S"}, rank); }
std::string Def2String::GetIdolId2String(int idol) {
  return entry(std::array{"A1", "A2", "A3", "A4", "A5", "B1", "B2", "B3", "B4", "C1", "C2", "C3", "C4", "D1", "D2",
                          "D3", "E1", "E2"},
               idol);
}

// Lays copies in rings around the original, in evenly spaced directions: with the defaults, 12
// directions 30 degrees apart and 4 rings each.
void UguiSoftShadow::modify(platform::Mesh& mesh) {
  std::size_t begin = 0, end = mesh.vertices.size();
  mesh.vertices.reserve(end * 5);
  for (int i = 0; i < _OutLineResolution; ++i) {
    float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(_OutLineResolution);
    for (int ring = 0; static_cast<float>(ring) < _BlurResolution; ++ring) {
      // Outer rings are fainter. With a blur of 4, ring 0 gives 191/255 and ring 2 gives 128/255.
      // The loop's condition keeps the divisor above zero.
      float strength = std::nearbyint(255 - 255 / (_BlurResolution - static_cast<float>(ring))) / 255;
      float reach = static_cast<float>(ring) * _OutlineWidth;
      platform::Vec2 offset{reach * std::sin(angle) + distance_.x, reach * std::cos(angle) + distance_.y};
      addCopy(mesh, begin, end, color_.withAlpha(color_.a * strength * BlurContrast), offset);
      // Moves the range on to the vertices added last, which the next copy is then made from.
      begin = end;
      end = mesh.vertices.size();
    }
  }
}

void UIRectCellStretch::resized() {
  // Without rectangles of its own choosing it sizes its own node by the parent; when either is
  // missing, nothing changes.
  platform::Rect* own = myRect ? myRect.get() : node().rect();
  platform::Rect* measured = tgtRect ? tgtRect.get() : node().parent() ? node().parent()->rect() : nullptr;
  if (!own || !measured) return;
  // Cuts off what doesn't fill a cell and keeps the gap: a length of 330 with cells of 100 and a
  // gap of 10 becomes 310.
  auto fitted = [](float length, float cell, float gap) { return length - std::fmod(length - gap, cell); };
  // An axis with a cell size of 0 keeps its length, which also avoids a remainder by zero.
  if (cellsize.x > 0) own->setWidth(fitted(measured->width(), cellsize.x, spacing.x));
  if (cellsize.y > 0) own->setHeight(fitted(measured->height(), cellsize.y, spacing.y));
}

namespace Vexa::Common::UI {

void FadeCanvas::show(Color color) {
  targetCanvas->setColor(color);
  if (bool visible = color.a > 0.01f; visible != targetCanvas->node().active()) targetCanvas->node().setActive(visible);
}

// Also ends a running fade, without telling the listeners.
void FadeCanvas::SetColor(Color color) {
  show(color);
  isDone = true;
}

void FadeCanvas::Run(Color from, Color to, float seconds) {
  paused = false;
  clrStart = from, clrDest = to;
  if (seconds <= 0) return SetColor(to);
  timer = 0, fadeTime = seconds;
  isDone = false;
  show(from);
  // The cover has to be on at the start even if the first colour is clear and show has just hidden
  // it.
  targetCanvas->node().setActive(true);
}

void FadeCanvas::update() {
  if (isDone || paused) return;
  timer += ignoreTimeScale ? platform::Clock::unscaledDelta() : platform::Clock::delta();
  if (timer < fadeTime) {
    // Half a second into a fade of two seconds, t is 0.25, so an alpha going from 0 to 1 stands at
    // 0.25.
    float t = timer / fadeTime;
    auto mix = [t](float a, float b) { return a + (b - a) * t; };
    return show({mix(clrStart.r, clrDest.r), mix(clrStart.g, clrDest.g), mix(clrStart.b, clrDest.b),
                 mix(clrStart.a, clrDest.a)});
  }
  // Uses the exact target, since the last step may have run past the fade's time.
  show(clrDest);
  // Has to come before the listeners: a fade that one of them starts would otherwise be marked as
  // done.
  isDone = true;
  onDone();
}

}  // namespace Vexa::Common::UI
