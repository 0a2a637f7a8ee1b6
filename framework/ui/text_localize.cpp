/*
 * Collects changes of key and arguments in a flag, and update turns them into one new text a
 * frame. The text goes to the first that is there: pictures, hyphenation, plain text.
 */
#include "framework/ui/text_localize.h"

#include "framework/ui/text_hyphenation.h"
#include "framework/ui/text_manager.h"

KNOWN(QRVFW::uGUI::TextLocalize)

namespace QRVFW::uGUI {

// Setting the same key again raises no flag, and one already raised stays.
void TextLocalize::SetKey(std::string key) { modify_ |= std::exchange(key_, std::move(key)) != key_; }

void TextLocalize::SetArgs(std::vector<std::string> args) {
  args_ = std::move(args);
  modify_ = true;
}

void TextLocalize::update() {
  if (std::exchange(modify_, false)) UpdateText();
}

void TextLocalize::UpdateText() {
  if (!Text::Manager::IsSetup()) return;
  Text::Args args(args_.begin(), args_.end());
  if (auto pictures = component<TextWithPictures>()) return TextManager::SetText(pictures, key_, args);
  std::string text = Text::Manager::GetText(key_, args);
  if (auto lines = component<TextHyphenation>())
    lines->SetText(text);
  else if (auto plain = component<platform::Text>())
    plain->setText(text);
}

}  // namespace QRVFW::uGUI
