#pragma once

#include "platform/core/component.h"
#include "platform/ui/text.h"

namespace QRVFW::uGUI {

// Breaks the text beside it into lines by the rules of Japanese typesetting, and keeps Latin words whole.
class TextHyphenation final : public platform::Component {
 public:
  MEMBERS(text, disableHyphenation, wholeWords)

  // The text as it was given; what the text component shows has line feeds added.
  const std::string& Text() const { return text_; }
  void SetText(std::string text);

  float Width() const;
  void SetWidth(float width);
  int Size() const { return TxtComp()->fontSize(); }
  void SetSize(int size) { TxtComp()->setFontSize(size); }
  platform::Ref<platform::Text> TxtComp() const { return component<platform::Text>(); }

  void resized() override;

 private:
  void UpdateText();
  std::string GetFormatedText(std::string_view text) const;
  void addLine(std::string& result, std::string_view line, float width) const;
  std::size_t wordLength(std::string_view line) const;

  std::string text_;
  bool disableHyphenation_ = false;  // a line may then end after any character
  bool wholeWords_ = false;          // leaves it to the text, which breaks no Japanese word without need
};

}  // namespace QRVFW::uGUI
