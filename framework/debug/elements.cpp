#include "framework/debug/elements.h"

#include <algorithm>

#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"

namespace QRVFW::DebugMenu {

using Common::FitGUI;
using Common::Gui;

namespace {

// A control of several widgets. Its size is in pixels, whatever the reference.
struct Row {
  explicit Row(const Window& control) {
    Gui::current().begin(Gui::Group::Row, {FitGUI::width(), control.ItemHeight()});
  }
  ~Row() { Gui::current().end(); }
  Row(const Row&) = delete;
};

}  // namespace

// ---------------------------------------------------------------- what all have

float Window::part(float ofHeight) { return ofHeight * FitGUI::orgHeight; }

std::string Window::getPath() const {
  auto parent = Parent.lock();
  return (parent ? parent->getPath() : "") + " / " + title_;
}

std::shared_ptr<const Window> Window::getRoot() const {
  auto at = shared_from_this();
  while (auto parent = at->Parent.lock()) at = parent;
  return at;
}

std::shared_ptr<Tab> Window::getTab() const {
  auto root = std::dynamic_pointer_cast<const Panel>(getRoot());
  return root ? root->ParentTab.lock() : nullptr;
}

// ---------------------------------------------------------------- controls

void Button::draw() {
  if (FitGUI::Button(Title(), FitGUI::width(), ItemHeight())) onClick_(*this);
}

void Toggle::draw() { Value(FitGUI::Toggle(value_, Title(), FitGUI::width(), ItemHeight())); }
void Toggle::Value(bool value) {
  if (std::exchange(value_, value) != value) onToggle_(*this, value);
}

void Text::draw() {
  std::string value;
  {
    Row row(*this);
    FitGUI::Label(Title(), FitGUI::width() * 0.25f);
    value = FitGUI::TextField(value_, FitGUI::width() * 0.7f, 30);
  }
  Value(value);
}
void Text::Value(std::string value) {
  if (value == value_) return;
  value_ = std::move(value);
  onValueChanged_(*this);
}

void Slider::draw() {
  float value;
  {
    Row row(*this);
    FitGUI::Label(Title(), FitGUI::width() * 0.2f);
    value = FitGUI::HorizontalSlider(value_, minValue_, maxValue_);
  }
  Value(value);
}
void Slider::setMinMax(float a, float b) {
  minValue_ = std::min(a, b), maxValue_ = std::max(a, b);
  if (maxValue_ - minValue_ < 0.00001f) maxValue_ = minValue_ + 0.0001f;
}
void Slider::Value(float value) {
  if (value == value_) return;
  value_ = std::clamp(value, minValue_, maxValue_);
  onSlider_(*this, value_);
}

void Label::draw() { FitGUI::Label(Title(), FitGUI::width(), ItemHeight()); }

void SelectionGrid::draw() {
  if (texts.empty()) return;
  int value;
  FitGUI::Label(Title(), FitGUI::width());
  {
    Row row(*this);
    value = FitGUI::SelectionGrid(value_, texts, static_cast<int>(texts.size()));
  }
  Value(value);
}
void SelectionGrid::Value(int value) {
  if (value == value_) return;
  value_ = std::clamp(value, 0, static_cast<int>(texts.size()));
  onSelectionGrid_(*this, value_);
}

// ---------------------------------------------------------------- what a panel holds

template <class T>
std::shared_ptr<T> Panel::child(const std::string& title) const {
  for (auto& child : children_)
    if (child->Type() == T::kType && child->Title() == title) return std::static_pointer_cast<T>(child);
  return nullptr;
}

template <class T, class Prepare>
std::shared_ptr<T> Panel::child(const std::string& title, Prepare prepare) {
  auto found = child<T>(title);
  if (found) return found;
  found = std::make_shared<T>(title);
  found->Parent = weak_from_this();
  prepare(*found);
  children_.push_back(found);
  return found;
}

std::shared_ptr<Panel> Panel::addPanel(const std::string& title, platform::Callback<Panel&> draws) {
  return child<Panel>(title, [&](auto& panel) { panel.add(std::move(draws)); });
}
std::shared_ptr<Button> Panel::addButton(const std::string& title, platform::Callback<Button&> clicked) {
  return child<Button>(title, [&](auto& button) { button.add(std::move(clicked)); });
}
std::shared_ptr<Toggle> Panel::addToggle(const std::string& title, platform::Callback<Toggle&, bool> switched,
                                         bool value) {
  auto toggle = child<Toggle>(title, [&](auto& toggle) { toggle.add(std::move(switched)); });
  toggle->Value(value);
  return toggle;
}
std::shared_ptr<Text> Panel::addText(const std::string& title, platform::Callback<Text&> changed,
                                     std::string value) {
  auto text = child<Text>(title, [&](auto& text) { text.add(std::move(changed)); });
  text->Value(std::move(value));
  return text;
}
std::shared_ptr<Slider> Panel::addSlider(const std::string& title, platform::Callback<Slider&, float> moved,
                                         float value, float min, float max) {
  auto slider = child<Slider>(title, [&](auto& slider) {
    slider.setMinMax(min, max);
    slider.add(std::move(moved));
  });
  slider->Value(value);
  return slider;
}
std::shared_ptr<Label> Panel::addLabel(const std::string& title) {
  return child<Label>(title, [](auto&) {});
}
std::shared_ptr<SelectionGrid> Panel::addSelectionGrid(const std::string& title,
                                                       std::vector<std::string> texts,
                                                       platform::Callback<SelectionGrid&, int> chosen,
                                                       int value) {
  auto grid = child<SelectionGrid>(title, [&](auto& grid) { grid.add(std::move(chosen)); });
  grid->texts = std::move(texts);
  grid->Value(value);
  return grid;
}

void Panel::remove(const std::string& title) {
  auto found = std::ranges::find(children_, title, [](auto& child) { return child->Title(); });
  if (found == children_.end()) return;
  (*found)->Parent.reset();
  children_.erase(found);
  if (auto tab = getTab()) tab->clearStack();
}

std::shared_ptr<Panel> Panel::findChildPanel(const std::string& title) const { return child<Panel>(title); }
std::shared_ptr<Window> Panel::findChildControl(const std::string& title) const {
  for (auto& child : children_)
    if (child->Type() != kType && child->Title() == title) return child;
  return nullptr;
}
std::shared_ptr<Panel> Panel::firstPanel() const {
  auto found = std::ranges::find(children_, kType, &Window::Type);
  return found == children_.end() ? nullptr : std::static_pointer_cast<Panel>(*found);
}
std::shared_ptr<Panel> Panel::findPanel(const std::string& title) const {
  if (auto found = findChildPanel(title)) return found;
  auto below = firstPanel();
  return below ? below->findPanel(title) : nullptr;
}
std::shared_ptr<Window> Panel::findControl(const std::string& title) const {
  if (auto found = findChildControl(title)) return found;
  auto below = firstPanel();
  return below ? below->findControl(title) : nullptr;
}

// ---------------------------------------------------------------- how it is drawn

void Panel::draw() {
  Gui& gui = Gui::current();
  gui.begin(Gui::Group::Column);
  if (!drawWay()) {
    bool scrolls = Manager::verticalSlider() && !children_.empty();
    if (scrolls) gui.beginScroll(scrollPosition, {FitGUI::orgWidth, 0});
    drawChildren();
    if (scrolls) gui.endScroll();
    onDraw_(*this);
  }
  gui.end();
}

// The ways back, and where it is. True when one of them was taken.
bool Panel::drawWay() {
  float width = FitGUI::width(), height = ItemHeight();
  auto tab = getTab();
  Gui::current().begin(Gui::Group::Row);
  bool back = FitGUI::Button("Back", width * 0.333f, height);
  bool top = !back && FitGUI::Button("Top", width * 0.333f, height);
  Gui::current().end();
  if (back && tab) tab->pop();
  if (top && tab) tab->clearStack();
  if (!back && !top) FitGUI::Label(getPath(), width, height * 0.75f);
  return back || top;
}

void Panel::drawChildren() {
  // A callback may remove some of them.
  for (auto& child : std::vector(children_)) {
    if (child->Parent.lock().get() != this) continue;
    if (child->Type() != kType) {
      child->draw();
    } else if (FitGUI::Button(child->Title(), FitGUI::width(), ItemHeight())) {
      if (auto tab = getTab()) tab->push(std::static_pointer_cast<Panel>(child));
      return;
    }
  }
}

// ---------------------------------------------------------------- tabs

std::shared_ptr<Tab> Tab::make(const std::string& title) {
  auto tab = std::make_shared<Tab>();
  tab->panel_ = std::make_shared<Panel>(title);
  tab->panel_->ParentTab = tab;
  tab->stack_ = {tab->panel_};
  return tab;
}

void Tab::push(std::shared_ptr<Panel> panel) {
  constexpr std::size_t kDeepest = 16;
  if (stack_.size() < kDeepest) stack_.push_back(std::move(panel));
}

void Tab::pop() {
  if (stack_.size() > 1) stack_.pop_back();
}

void Tab::draw() {
  Gui& gui = Gui::current();
  auto shown = top();  // a button may leave it
  gui.page = shown.get();
  gui.begin(Gui::Group::Column);
  shown->draw();
  gui.end();
}

std::shared_ptr<Panel> Tab::findPanel(const std::string& title) const {
  return panel_->Title() == title ? panel_ : panel_->findPanel(title);
}

}  // namespace QRVFW::DebugMenu
