/*
 * Fits or slants what is drawn beside it. TextFitWidth and Italic rewrite the points of a finished
 * mesh, while TextFitHeight listens to onMeshDirty and sets a font size instead.
 */
#include "framework/ui/text_effects.h"

#include "platform/core/rect.h"

KNOWN(QRVFW::uGUI::TextFitWidth)
KNOWN(QRVFW::uGUI::TextFitHeight)
KNOWN(QRVFW::uGUI::Italic)

namespace QRVFW::uGUI {

using platform::Vec2;

// ---------------------------------------------------------------- width

void TextFitWidth::awake() {
  // A wrapped text would break at the rectangle's edge and leave nothing to squeeze.
  if (auto text = component<platform::Text>()) text->setWraps(false);
}

void TextFitWidth::modify(platform::Mesh& mesh) {
  auto text = component<platform::Text>();
  if (!text || mesh.vertices.empty()) return;
  float room = node().rect()->width(), width = text->preferredWidth();
  bool fits = width <= 0 || room == width || (room > width && !extend_width);
  scale_x_ = fits ? 1 : room / width;
  if (fits) return;

  // The mesh shrinks around the pivot; this brings its left or right edge back to that of the rectangle.
  int column = static_cast<int>(text->align()) % 3;
  float pivot = node().rect()->pivotPoint().x, offset = 0;
  // With a room of 100, a width of 200 and the pivot at 0.5 the text reaches from -50 to 150,
  // halved from -25 to 75; the offset of -25.25 brings its left edge to -50.25.
  if (column == 0) offset = scale_x_ * ((room - width) * pivot - 0.5f);
  if (column == 2) offset = scale_x_ * ((width - room) * (1 - pivot) - 0.5f);
  for (auto& vertex : mesh.vertices) vertex.place.x = offset + vertex.place.x * scale_x_;
}

// ---------------------------------------------------------------- height

void TextFitHeight::enable() {
  auto text = component<platform::Text>();
  if (!text) return;
  listener_ = text->onMeshDirty.add({this, [this] { ResizeFontToFitHeight(); }});
  text->markAll();
}

void TextFitHeight::disable() {
  auto text = component<platform::Text>();
  if (!text) return;
  text->onMeshDirty.remove(listener_);
  text->setFontSize(maxSize);
}

void TextFitHeight::ResizeFontToFitHeight() {
  auto text = component<platform::Text>();
  Vec2 room = node().rect()->box().size();
  // Measuring is repeated only for a new text or room; otherwise a size set from outside is just
  // replaced by the last result.
  if (fitted_ != text->text() || room_ != room) {
    fitted_ = text->text();
    room_ = room;
    // The search goes down from maxSize and stops at minSize even if the text is still too high.
    prevFontSize_ = maxSize;
    while (prevFontSize_ > minSize && text->heightOf(*fitted_, prevFontSize_) > room.y) --prevFontSize_;
  }
  text->setFontSize(prevFontSize_);
}

// ---------------------------------------------------------------- slant

void Italic::modify(platform::Mesh& mesh) {
  constexpr float kDegree = glm::pi<float>() / 180;
  auto turn = [](Vec2 point, float degrees) {
    float cosine = std::cos(degrees * kDegree), sine = std::sin(degrees * kDegree);
    return Vec2(point.x * cosine - point.y * sine, point.x * sine + point.y * cosine);
  };
  float half = targetAngle / 2;
  const float back[] = {0, half, -half, 90 - half, half - 90};
  // At the default 60 degrees this is 1.732; with Type1 the x axis then goes to (1.414, 0) and
  // stays level, the y axis to (0.707, 1.225), leaning by 30 degrees.
  float wider = std::tan((90 - half) * kDegree);
  auto slanted = [&](Vec2 point) {
    Vec2 turned = turn({point.x * widthScale, point.y}, italicRight ? -45 : 45);
    return turn({turned.x * wider, turned.y}, back[static_cast<int>(adjust)]);
  };
  // The same change for all points: it is enough to know where the two axes go.
  Vec2 x = slanted({1, 0}), y = slanted({0, 1});
  for (auto& vertex : mesh.vertices) {
    Vec2 place = x * vertex.place.x + y * vertex.place.y;
    vertex.place.x = place.x, vertex.place.y = place.y;
  }
}

}  // namespace QRVFW::uGUI
