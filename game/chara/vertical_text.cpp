/*
 * Gives each letter of a text mesh a quarter turn about its own centre, unless it is listed as
 * upright, and moves it by the shift set for it. modify pairs groups of six vertices with the
 * letters by their order.
 */
#include <span>

#include "game/chara/vertical_text.h"

#include "platform/text/utf16.h"
#include "platform/ui/text.h"

KNOWN(VexaRotateText)

using platform::Vec2;

namespace {

constexpr std::size_t kPoints = 6;  // of a letter

void change(std::span<platform::Vertex, kPoints> letter, bool turns, Vec2 shift) {
  Vec2 low(letter[0].place), high = low;
  for (auto& point : letter) low = glm::min(low, Vec2(point.place)), high = glm::max(high, Vec2(point.place));
  Vec2 centre = (low + high) / 2.f;
  for (auto& point : letter) {
    // The turn maps (x, y) to (-y, x): a corner at (3, 1) from the centre goes to (-1, 3).
    Vec2 away = Vec2(point.place) - centre;
    if (turns) away = {-away.y, away.x};
    point.place = platform::Vec3(centre + away + shift, point.place.z);
  }
}

}  // namespace

void VexaRotateText::modify(platform::Mesh& mesh) {
  auto text = component<platform::Text>();
  if (!text || text->text().empty()) return;
  // Effects like shadows repeat all letters.
  std::u16string letters = platform::toUtf16(text->text()),
                 upright = platform::toUtf16(NonRotatableCharacters);
  for (std::size_t i = 0; i + kPoints <= mesh.vertices.size(); i += kPoints) {
    // The index wraps: with 2 letters, the third group is letter 0 again.
    char16_t letter = letters[i / kPoints % letters.size()];
    change(std::span<platform::Vertex, kPoints>(&mesh.vertices[i], kPoints),
           upright.find(letter) == upright.npos, GetPixelShiftCharactor(letter));
  }
}

Vec2 VexaRotateText::GetPixelShiftCharactor(char16_t character) const {
  // The first match counts. x and y are swapped: ShiftPixel (2, 5) moves the letter by (5, 2).
  for (auto& shift : ShiftCharcterDataList)
    if (platform::toUtf16(shift.ShiftCharacter) == std::u16string(1, character))
      return {shift.ShiftPixel.y, shift.ShiftPixel.x};
  return Vec2(0);
}
