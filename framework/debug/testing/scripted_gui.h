#pragma once

#include <optional>
#include <vector>

#include "framework/debug/gui.h"

namespace QRVFW::Common {

// Notes the widgets of the last pass and does once what a player would: press a text, write, pull a slider.
class ScriptedGui final : public Gui {
 public:
  struct Widget {
    std::string kind, text;
    GuiStyle style;
    GuiSize size;
  };
  std::vector<Widget> widgets;
  std::string pressed;               // the button or toggle with this text, in the next pass
  std::optional<std::string> typed;  // into the next text field
  std::optional<float> pulled;       // the next slider

  ScriptedGui() { standIn = this; }
  ~ScriptedGui() override { standIn = nullptr; }

  const Widget* find(const std::string& text) const {
    for (auto& widget : widgets)
      if (widget.text == text) return &widget;
    return nullptr;
  }
  // Kinds and texts in their order, groups in brackets: "[label a|button b]".
  std::string shown;

  void pass(const std::function<void()>& draw) override {
    widgets.clear(), shown.clear();
    draw();
  }
  void begin(Group, GuiSize) override { shown += "["; }
  void end() override { shown += "]"; }
  void beginScroll(platform::Vec2&, GuiSize) override { shown += "{"; }
  void endScroll() override { shown += "}"; }
  void space(float) override {}
  platform::Vec2 room() const override { return {1000, 1000}; }
  platform::Vec2 measure(const std::string& text, const GuiStyle& style) const override {
    return {static_cast<float>(style.fontSize) * static_cast<float>(text.size()), style.fontSize};
  }

  void label(const std::string& text, const GuiStyle& style, GuiSize size) override {
    note("label", text, style, size);
  }
  bool button(const std::string& text, const GuiStyle& style, GuiSize size) override {
    note("button", text, style, size);
    return press(text);
  }
  bool toggle(bool value, const std::string& text, const GuiStyle& style, GuiSize size) override {
    note(value ? "on" : "off", text, style, size);
    return press(text) != value;
  }
  std::string textField(const std::string& text, const GuiStyle& style, GuiSize size) override {
    note("field", text, style, size);
    return std::exchange(typed, {}).value_or(text);
  }
  float slider(float value, float, float, const GuiStyle& style, const GuiStyle&) override {
    note("slider", std::to_string(value), style, {});
    return std::exchange(pulled, {}).value_or(value);
  }

 private:
  void note(const char* kind, const std::string& text, const GuiStyle& style, GuiSize size) {
    if (!shown.empty() && shown.back() != '[' && shown.back() != '{') shown += "|";
    shown += std::string(kind) + " " + text;
    widgets.push_back({kind, text, style, size});
  }
  bool press(const std::string& text) {
    if (pressed.empty() || pressed != text) return false;
    pressed.clear();
    return true;
  }
};

}  // namespace QRVFW::Common
