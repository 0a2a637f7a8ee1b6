#include "framework/debug/fit_gui.h"

#include "framework/device/screen_resolution.h"
#include "platform/render/bitmap.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

namespace QRVFW::Common {

namespace {

using Anchor = GuiStyle::Anchor;
constexpr auto kButton = Anchor::MiddleCenter;

Gui& gui() { return Gui::current(); }

// Around the widgets that share a row.
struct Row {
  Row() { gui().begin(Gui::Group::Row); }
  ~Row() { gui().end(); }
  Row(const Row&) = delete;
};

}  // namespace

// ---------------------------------------------------------------- the reference screen

void FitGUI::Initialize(int width, int height, int font, int small, int large, int marginW, int marginH) {
  orgWidth = static_cast<float>(width), orgHeight = static_cast<float>(height);
  fontSize = static_cast<float>(font), fontSizeSmall = static_cast<float>(small);
  fontSizeLarge = static_cast<float>(large);
  marginWidth = static_cast<float>(marginW), marginHeight = static_cast<float>(marginH);
  Initialize();
}

void FitGUI::Initialize() {
  static platform::Ref<ScreenResolution::Manager> heard;
  platform::Vec2 size = platform::Window::drawnSize();
  CalcScreenFitRatio(static_cast<int>(size.x), static_cast<int>(size.y));
  auto screen = ScreenResolution::Manager::Instance();
  if (screen && screen.get() != heard.get())
    screen->onScreenResolutionChanged.add(platform::Callback<int, int>::always(CalcScreenFitRatio));
  heard = screen;
  bgTexBlue = CreateColorTexture(112 / 256.f, 146 / 256.f, 190 / 256.f, 1);
  bgTexRed = CreateColorTexture(1, 0, 0, 1);
  bgTexGray = CreateColorTexture(127 / 256.f, 127 / 256.f, 127 / 256.f, 1);
  bgTexPink = CreateColorTexture(255 / 256.f, 174 / 256.f, 201 / 256.f, 1);
  bgTexGreen = CreateColorTexture(39 / 256.f, 177 / 256.f, 79 / 256.f, 1);
}

void FitGUI::CalcScreenFitRatio(int screenWidth, int screenHeight) {
  ratioWidth = static_cast<float>(screenWidth) / orgWidth;
  ratioHeight = static_cast<float>(screenHeight) / orgHeight;
  ratio = std::max(std::min(ratioWidth, ratioHeight), 1.f);
}

std::shared_ptr<platform::Texture> FitGUI::CreateColorTexture(float r, float g, float b, float a) {
  return platform::Texture::make(platform::Bitmap(1, 1, {r, g, b, a}));
}

GuiSize FitGUI::TextSize(const std::string& text) {
  platform::Vec2 size = gui().measure(text, LabelStyle());
  return {size.x, size.y};
}

// ---------------------------------------------------------------- styles

GuiStyle FitGUI::MakeStyle(GuiStyle style, float size) {
  style.fontSize = static_cast<int>(ratio * size);
  style.bold = true;
  return style;
}
GuiStyle FitGUI::ButtonStyle() { return MakeStyle({kButton}, fontSizeLarge); }
GuiStyle FitGUI::LabelStyle() { return MakeStyle({}, fontSize); }
GuiStyle FitGUI::TextAreaStyle() { return MakeStyle({}, fontSize); }
GuiStyle FitGUI::SelectionGridStyle() { return MakeStyle({kButton}, fontSize); }
GuiStyle FitGUI::ToggleStyle() { return MakeStyle({Anchor::MiddleLeft}, fontSize); }
GuiStyle FitGUI::HorizontalSliderStyle() { return MakeStyle({}, fontSize); }
GuiStyle FitGUI::HorizontalSliderThumbStyle() { return MakeStyle({}, fontSize); }

GuiStyle FitGUI::BoxStyle(std::string_view color) {
  auto& texture = color == "red"     ? bgTexRed
                  : color == "gray"  ? bgTexGray
                  : color == "pink"  ? bgTexPink
                  : color == "green" ? bgTexGreen
                                     : bgTexBlue;
  return {kButton, static_cast<int>(fontSize), false, texture};
}

// ---------------------------------------------------------------- single widgets

void FitGUI::LabelFit(const std::string& text, const GuiStyle& style) {
  gui().label(text, style, TextSize(text));
}
void FitGUI::Label(const std::string& text) { gui().label(text, LabelStyle()); }
void FitGUI::Label(const std::string& text, float w, const GuiStyle& style) {
  gui().label(text, style, Width(w));
}
void FitGUI::Label(const std::string& text, float w, float h, const GuiStyle& style) {
  gui().label(text, style, Size(w, h));
}
void FitGUI::LabelLarge(const std::string& text, float w) { Label(text, w, MakeStyle({}, fontSizeLarge)); }

bool FitGUI::Button(const std::string& text, float w, float h, const GuiStyle& style) {
  return gui().button(text, style, Size(w, h));
}
bool FitGUI::ButtonSmall(const std::string& text, float w, float h) {
  GuiStyle style = MakeStyle({kButton}, fontSizeSmall);
  style.bold = false;
  return Button(text, w, h, style);
}
bool FitGUI::ButtonLeft(const std::string& text, float w, float h) {
  GuiStyle style = ButtonStyle();
  style.anchor = Anchor::MiddleLeft;
  return Button(text, w, h, style);
}
bool FitGUI::ButtonLabel(const std::string& label, const std::string& text, float w, float h) {
  Row row;
  LabelFit(label);
  return Button(text, w, h);
}
void FitGUI::ButtonLabel(const std::string& label, bool& flag, float w) {
  Row row;
  GuiStyle style = ButtonStyle();
  if (flag) style.background = bgTexRed;
  bool clicked = Button(flag ? "ON" : "OFF", 50, 40, style);
  Label(label, w);
  if (clicked) flag = !flag;
}

bool FitGUI::Toggle(bool value, const std::string& text, float w, float h) {
  return gui().toggle(value, text, ToggleStyle(), Size(w, h));
}
std::string FitGUI::TextField(const std::string& text, float w, float h) {
  return gui().textField(text, TextAreaStyle(), Size(w, h));
}
std::string FitGUI::TextFieldLabel(const std::string& label, const std::string& text, float w, float h) {
  Row row;
  LabelFit(label);
  return TextField(text, w, h);
}
float FitGUI::HorizontalSlider(float value, float min, float max) {
  return gui().slider(value, min, max, HorizontalSliderStyle(), HorizontalSliderThumbStyle());
}

void FitGUI::Separator(float height, bool noBar) {
  gui().space(GetHeight(height / 2));
  if (!noBar) gui().button("", ButtonStyle(), Height(2));
  gui().space(GetHeight(height / 2));
}

// ---------------------------------------------------------------- pickers

int FitGUI::SelectionGrid(int selected, const std::vector<std::string>& texts, int columns) {
  int count = static_cast<int>(texts.size());
  columns = std::clamp(columns, 1, std::max(count, 1));
  gui().begin(Gui::Group::Column);
  float width = gui().room().x / static_cast<float>(columns);
  int result = selected;
  for (int first = 0; first < count; first += columns) {
    Row row;
    for (int i = first; i < std::min(first + columns, count); ++i) {
      GuiStyle style = SelectionGridStyle();
      if (i == selected) style.background = bgTexBlue;
      if (gui().button(texts[i], style, {width, 0})) result = i;
    }
  }
  gui().end();
  return result;
}

std::vector<bool>& FitGUI::SelecMulitList(const std::string& label, std::vector<bool>& flags,
                                          const Items& items, float w, int columns) {
  gui().begin(Gui::Group::Box);
  gui().begin(Gui::Group::Row);
  LabelFit(label);
  if (ButtonSmall("AllON", 50, 30)) flags.assign(flags.size(), true);
  if (ButtonSmall("AllOFF", 50, 30)) flags.assign(flags.size(), false);
  for (int i = 0; i < static_cast<int>(std::min(items.size(), flags.size())); ++i) {
    // The two buttons are the first row's first cells.
    if (columns >= 1 && (i + 2) % columns == 0) {
      gui().end();
      gui().begin(Gui::Group::Row);
    }
    flags[i] =
        gui().toggle(flags[i], GetDictionaryValue(items, i), ToggleStyle(), w < 0 ? GuiSize() : Width(w));
  }
  gui().end();
  gui().end();
  return flags;
}

int FitGUI::SelectLR(const std::string& label, int index, const Items& items, float w) {
  bool pressed;
  return SelectLRPush(label, index, items, pressed, w);
}

int FitGUI::SelectLRPush(const std::string& label, int index, const Items& items, bool& pressed, float w) {
  pressed = false;
  Row row;
  LabelFit(label);
  int count = static_cast<int>(items.size());
  if (count == 0) return index;
  index = std::clamp(index, 0, count - 1);
  if (Button("＜", 50, 30)) index = (index + count - 1) % count;
  pressed = Button(GetDictionaryValue(items, index), w, 40);
  if (Button("＞", 50, 30)) index = (index + 1) % count;
  return index;
}

}  // namespace QRVFW::Common
