#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/core/math.h"

namespace platform {
class Texture;
}

namespace QRVFW::Common {

// How a widget of the developers' tools looks.
struct GuiStyle {
  enum class Anchor { UpperLeft, MiddleLeft, MiddleCenter };
  Anchor anchor = Anchor::UpperLeft;
  int fontSize = 0;  // in pixels
  bool bold = false;
  std::shared_ptr<platform::Texture> background;  // none: the widget's own
};

// In pixels; 0 is as much as it needs.
struct GuiSize {
  float width = 0, height = 0;
};

// Widgets that live for one pass: each call shows one and returns what the player did with it since the last.
class Gui {
 public:
  enum class Group { Column, Row, Box };

  // The one over the whole screen, or what stands in for it in tests.
  static Gui& current();
  static inline Gui* standIn = nullptr;
  virtual ~Gui() = default;

  // Shows what `draw` calls up. Once a frame, not after the drawing.
  virtual void pass(const std::function<void()>& draw) = 0;
  // There are no passes for now, so nobody writes any more.
  virtual void leave() {}
  // Widgets of different pages are told apart, wherever they stand.
  const void* page = nullptr;

  virtual void begin(Group group, GuiSize size = {}) = 0;
  virtual void end() = 0;
  // What doesn't fit is reached by dragging. `position` is how far that has gone.
  virtual void beginScroll(platform::Vec2& position, GuiSize size = {}) = 0;
  virtual void endScroll() = 0;
  virtual void space(float height) = 0;
  virtual platform::Vec2 room() const = 0;  // what is left of the present group
  virtual platform::Vec2 measure(const std::string& text, const GuiStyle& style) const = 0;

  virtual void label(const std::string& text, const GuiStyle& style, GuiSize size = {}) = 0;
  virtual bool button(const std::string& text, const GuiStyle& style, GuiSize size = {}) = 0;
  virtual bool toggle(bool value, const std::string& text, const GuiStyle& style, GuiSize size = {}) = 0;
  virtual std::string textField(const std::string& text, const GuiStyle& style, GuiSize size = {}) = 0;
  virtual float slider(float value, float min, float max, const GuiStyle& bar, const GuiStyle& thumb) = 0;
};

}  // namespace QRVFW::Common
