/*
 * Reveals a text over time by moving it from text to view_text, tags in one piece and characters
 * by the clock. SetText() resets the state, Start() lets update() spend the passed time on
 * characters, and SendUIText() hands over the visible part with its open tags closed. Once
 * update() has seen the end of a text, the next one needs Start() again.
 */
#include "game/ui/parts/text_area_anim.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Drama::TextAreaAnim)

namespace Vexa::Scenes::Drama {

void TextAreaAnim::enable() {
  if (auto_start) Start();
}

void TextAreaAnim::SetText(std::string txt, const std::string& head) {
  close_tag_stack.clear();
  std::size_t at = 0;
  // Run only for the closing tags: a head that opens color and then size gives a tail that closes
  // size and then color. What this adds to view_text is cleared below.
  takeTags(head, at);
  tail_tag = closingTags();
  head_tag = head;
  text = std::move(txt);
  view_text.clear();
  close_tag_stack.clear();
  timer = 0;
  view_count = 0;
  if (!target) return;
  target->setKeepsWords(false);
  target->setColor(color);
  fade();
  SendUIText();
}

void TextAreaAnim::Skip() {
  if (IsFinished()) return;
  close_tag_stack.clear();
  view_text = text;
  view_count = text.size();
  SendUIText();
}

void TextAreaAnim::Clear() {
  for (auto* part : {&text, &view_text, &head_tag, &tail_tag}) part->clear();
  close_tag_stack.clear();
  timer = 0;
  view_count = 0;
  SendUIText();
}

void TextAreaAnim::update() {
  if (!target) return;
  fade();
  // Checked before characters are taken, so anim_start stays true in the frame that shows the last
  // one and falls in the next update.
  if (anim_start) anim_start = !IsFinished();
  if (!anim_start) return;
  timer += ignore_timescale ? platform::Clock::unscaledDelta() : platform::Clock::delta();
  while (!IsFinished() && timer >= speed) takeCharacter();
  SendUIText();
}

void TextAreaAnim::takeCharacter() {
  takeTags(text, view_count);
  // Tags at the very end come without a character and use up none of the timer.
  if (IsFinished()) return;
  do view_text += text[view_count++];
  while (!IsFinished() && (text[view_count] & 0xC0) == 0x80);  // the rest of a character in UTF-8
  timer -= speed;
}

// Stops at the first character that belongs to no tag. Closing tags close whatever was opened last.
void TextAreaAnim::takeTags(const std::string& from, std::size_t& at) {
  while (at < from.size() && from[at] == '<') {
    std::size_t end = from.find('>', at);
    std::string tag = from.substr(at, end - at);
    view_text += end == from.npos ? tag : tag + ">";
    at = end == from.npos ? from.size() : end + 1;
    if (end == from.npos) return;
    if (tag[1] == '/') {
      if (!close_tag_stack.empty()) close_tag_stack.pop_back();
    } else {
      // Letters only: for a tag with color=red the closing tag takes just color.
      std::size_t name = 1;
      while (name < tag.size() && std::isalpha(static_cast<unsigned char>(tag[name]))) ++name;
      close_tag_stack.push_back("</" + tag.substr(1, name - 1) + ">");
    }
  }
}

std::string TextAreaAnim::closingTags() const {
  std::string tags;
  for (std::size_t i = close_tag_stack.size(); i-- > 0;) tags += close_tag_stack[i];
  return tags;
}

void TextAreaAnim::SendUIText() {
  if (target) target->setText(head_tag + view_text + closingTags() + tail_tag);
}

void TextAreaAnim::fade() {
  platform::Color shown = target->color();
  if (std::exchange(shown.a, color.a * alpha) != shown.a) target->setColor(shown);
}

}  // namespace Vexa::Scenes::Drama
