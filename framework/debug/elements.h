#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/math.h"

// What the debug menu is made of: panels that hold controls and further panels. All are found by their
// titles.

namespace QRVFW::DebugMenu {

class Tab;

class Window : public std::enable_shared_from_this<Window> {
 public:
  enum class WindowType { Window, Panel, Button, Toggle, Text, Slider, Label, SelectionGrid };
  Window(WindowType type, std::string title) : title_(std::move(title)), type_(type) {}
  Window(const Window&) = delete;
  virtual ~Window() = default;

  virtual float ItemHeight() const { return 0; }  // in units of the reference screen
  virtual void draw() {}

  const std::string& Title() const { return title_; }
  void Title(std::string title) { title_ = std::move(title); }
  WindowType Type() const { return type_; }
  std::weak_ptr<Window> Parent;  // none for a tab's own panel, and once it has been removed

  std::string getPath() const;  // " / Root / System"
  std::shared_ptr<const Window> getRoot() const;
  std::shared_ptr<Tab> getTab() const;

 protected:
  static float part(float ofHeight);

 private:
  std::string title_;
  WindowType type_;
};

class Button final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Button;
  explicit Button(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.1f); }
  void draw() override;
  int add(platform::Callback<Button&> clicked) { return onClick_.add(std::move(clicked)); }
  void remove(int id) { onClick_.remove(id); }

 private:
  platform::Event<Button&> onClick_;
};

class Toggle final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Toggle;
  explicit Toggle(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.05f); }
  void draw() override;
  int add(platform::Callback<Toggle&, bool> switched) { return onToggle_.add(std::move(switched)); }
  void remove(int id) { onToggle_.remove(id); }
  bool Value() const { return value_; }
  void Value(bool value);

 private:
  platform::Event<Toggle&, bool> onToggle_;
  bool value_ = true;
};

class Text final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Text;
  explicit Text(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.05f); }
  void draw() override;
  int add(platform::Callback<Text&> changed) { return onValueChanged_.add(std::move(changed)); }
  void remove(int id) { onValueChanged_.remove(id); }
  const std::string& Value() const { return value_; }
  void Value(std::string value);

 private:
  platform::Event<Text&> onValueChanged_;
  std::string value_;
};

class Slider final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Slider;
  explicit Slider(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.08f); }
  void draw() override;
  int add(platform::Callback<Slider&, float> moved) { return onSlider_.add(std::move(moved)); }
  void remove(int id) { onSlider_.remove(id); }
  void setMinMax(float a, float b);  // in any order
  float minValue() const { return minValue_; }
  float maxValue() const { return maxValue_; }
  float Value() const { return value_; }
  void Value(float value);

 private:
  platform::Event<Slider&, float> onSlider_;
  float minValue_ = 0, maxValue_ = 1, value_ = 0;
};

class Label final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Label;
  explicit Label(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.05f); }
  void draw() override;
  const std::string& Value() const { return Title(); }
  void Value(std::string value) { Title(std::move(value)); }
};

// One of several texts; their number stands for none.
class SelectionGrid final : public Window {
 public:
  static constexpr WindowType kType = WindowType::SelectionGrid;
  explicit SelectionGrid(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.1f); }
  void draw() override;
  int add(platform::Callback<SelectionGrid&, int> chosen) { return onSelectionGrid_.add(std::move(chosen)); }
  void remove(int id) { onSelectionGrid_.remove(id); }
  int Value() const { return value_; }
  void Value(int value);
  std::vector<std::string> texts;

 private:
  platform::Event<SelectionGrid&, int> onSelectionGrid_;
  int value_ = 0;
};

// Whatever is added under a title that is there already changes that one: its value, not its callbacks.
class Panel final : public Window {
 public:
  static constexpr WindowType kType = WindowType::Panel;
  explicit Panel(std::string title) : Window(kType, std::move(title)) {}
  float ItemHeight() const override { return part(0.08f); }
  void draw() override;
  std::weak_ptr<Tab> ParentTab;  // whose own panel it is

  std::shared_ptr<Panel> addPanel(const std::string& title, platform::Callback<Panel&> draws = {});
  std::shared_ptr<Button> addButton(const std::string& title, platform::Callback<Button&> clicked = {});
  std::shared_ptr<Toggle> addToggle(const std::string& title, platform::Callback<Toggle&, bool> switched,
                                    bool value);
  std::shared_ptr<Text> addText(const std::string& title, platform::Callback<Text&> changed,
                                std::string value = {});
  std::shared_ptr<Slider> addSlider(const std::string& title, platform::Callback<Slider&, float> moved,
                                    float value, float min, float max);
  std::shared_ptr<Label> addLabel(const std::string& title);
  std::shared_ptr<SelectionGrid> addSelectionGrid(const std::string& title, std::vector<std::string> texts,
                                                  platform::Callback<SelectionGrid&, int> chosen, int value);

  // Widgets of its own, drawn below the others.
  int add(platform::Callback<Panel&> draws) { return onDraw_.add(std::move(draws)); }
  void remove(int id) { onDraw_.remove(id); }
  // The first with that title. Its tab returns to its own panel.
  void remove(const std::string& title);

  const std::vector<std::shared_ptr<Window>>& children() const { return children_; }
  std::shared_ptr<Panel> findChildPanel(const std::string& title) const;
  std::shared_ptr<Window> findChildControl(const std::string& title) const;
  // Goes on in the first panel below.
  std::shared_ptr<Panel> findPanel(const std::string& title) const;
  std::shared_ptr<Window> findControl(const std::string& title) const;

 private:
  template <class T>
  std::shared_ptr<T> child(const std::string& title) const;
  // The child of that title, made when there is none; then it gets the callback.
  template <class T, class Prepare>
  std::shared_ptr<T> child(const std::string& title, Prepare prepare);
  std::shared_ptr<Panel> firstPanel() const;
  bool drawWay();
  void drawChildren();

  platform::Event<Panel&> onDraw_;
  std::vector<std::shared_ptr<Window>> children_;
  platform::Vec2 scrollPosition{0};
};

// A tree of panels, and those of them that are open: the last one is shown.
class Tab final : public std::enable_shared_from_this<Tab> {
 public:
  static std::shared_ptr<Tab> make(const std::string& title);
  const std::string& Title() const { return panel_->Title(); }
  const std::shared_ptr<Panel>& panel() const { return panel_; }
  const std::shared_ptr<Panel>& top() const { return stack_.back(); }

  void push(std::shared_ptr<Panel> panel);
  void pop();
  void clearStack() { stack_.resize(1); }
  void draw();
  std::shared_ptr<Panel> findPanel(const std::string& title) const;
  std::shared_ptr<Window> findControl(const std::string& title) const { return panel_->findControl(title); }

 private:
  std::shared_ptr<Panel> panel_;
  std::vector<std::shared_ptr<Panel>> stack_;
};

}  // namespace QRVFW::DebugMenu
