#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/debug/gui.h"

namespace QRVFW::Common {

// The widgets of the developers' tools, with sizes in the units of a reference screen. For use within a pass
// of the debug menu: in what a panel draws.
class FitGUI {
 public:
  // The last call counts, whoever makes it.
  static void Initialize(int width, int height, int fontSize, int fontSizeSmall, int fontSizeLarge,
                         int marginWidth, int marginHeight);
  static void Initialize();
  static void CalcScreenFitRatio(int screenWidth, int screenHeight);
  static std::shared_ptr<platform::Texture> CreateColorTexture(float r, float g, float b, float a);

  static inline float orgWidth = 640, orgHeight = 1136;
  static inline float marginWidth = 24, marginHeight = 0;
  static inline float fontSize = 15, fontSizeSmall = 10, fontSizeLarge = 20;
  // Fonts never shrink below their size in the reference, so `ratio` is at least 1.
  static inline float ratio = 0, ratioWidth = 0, ratioHeight = 0;
  static inline std::shared_ptr<platform::Texture> bgTexBlue, bgTexRed, bgTexGray, bgTexPink, bgTexGreen;

  // Of the reference screen, without margins.
  static float width() { return orgWidth - marginWidth; }
  static float height() { return orgHeight - marginHeight; }

  // From its units to pixels.
  static float GetLength(float length) { return ratio * length; }
  static float GetWidth(float width) { return ratioWidth * width; }
  static float GetHeight(float height) { return ratioHeight * height; }
  static GuiSize Width(float w) { return {GetWidth(w), 0}; }
  static GuiSize Height(float h) { return {0, GetHeight(h)}; }
  static GuiSize Size(float w, float h) { return {GetWidth(w), GetHeight(h)}; }
  static GuiSize TextSize(const std::string& text);

  static GuiStyle MakeStyle(GuiStyle style, float fontSize);
  static GuiStyle ButtonStyle();
  static GuiStyle LabelStyle();
  static GuiStyle TextAreaStyle();
  static GuiStyle SelectionGridStyle();
  static GuiStyle ToggleStyle();
  static GuiStyle HorizontalSliderStyle();
  static GuiStyle HorizontalSliderThumbStyle();
  // "blue", "red", "gray", "pink" or "green"; blue for any other.
  static GuiStyle BoxStyle(std::string_view color = {});

  static void LabelFit(const std::string& text, const GuiStyle& style = LabelStyle());
  static void Label(const std::string& text);
  static void Label(const std::string& text, float w, const GuiStyle& style = LabelStyle());
  static void Label(const std::string& text, float w, float h, const GuiStyle& style = LabelStyle());
  static void LabelLarge(const std::string& text, float w);

  // True in the pass in which it is clicked.
  static bool Button(const std::string& text, float w, float h, const GuiStyle& style = ButtonStyle());
  static bool ButtonSmall(const std::string& text, float w, float h);
  static bool ButtonLeft(const std::string& text, float w, float h);
  static bool ButtonLabel(const std::string& label, const std::string& text, float w, float h);
  static void ButtonLabel(const std::string& label, bool& flag, float w);

  // These return the new value.
  static bool Toggle(bool value, const std::string& text, float w, float h);
  static std::string TextField(const std::string& text, float w, float h);
  static std::string TextFieldLabel(const std::string& label, const std::string& text, float w, float h);
  static float HorizontalSlider(float value, float min, float max);
  // One of the texts; any other index stands for none.
  static int SelectionGrid(int selected, const std::vector<std::string>& texts, int columns);

  // What pickers choose from: keys with their texts, addressed by position.
  using Items = std::vector<std::pair<int, std::string>>;
  static int GetDictionaryKey(const Items& items, int index) { return items.at(index).first; }
  static const std::string& GetDictionaryValue(const Items& items, int index) {
    return items.at(index).second;
  }
  // One flag for each item. Less than 0 for `w`: as wide as its text.
  static std::vector<bool>& SelecMulitList(const std::string& label, std::vector<bool>& flags,
                                           const Items& items, float w, int columns);
  // One step to either side, around the ends. The middle shows the item and can be pressed.
  static int SelectLR(const std::string& label, int index, const Items& items, float w);
  static int SelectLRPush(const std::string& label, int index, const Items& items, bool& pressed, float w);

  static void Separator(float height, bool noBar = false);
};

}  // namespace QRVFW::Common
