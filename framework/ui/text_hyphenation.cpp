/*
 * Adds line feeds to a text before the text component gets it. GetFormatedText takes the given
 * lines one by one; addLine cuts each that is too wide into pieces from wordLength and begins a
 * new line before a piece that no longer fits. The given text stays in text_, so that a new width
 * breaks it afresh.
 */
#include "framework/ui/text_hyphenation.h"

#include "framework/ui/icon_text.h"
#include "platform/core/rect.h"
#include "platform/text/utf16.h"

KNOWN(QRVFW::uGUI::TextHyphenation)

namespace QRVFW::uGUI {
namespace {

// May not begin a line.
constexpr std::u32string_view HYP_FRONT =
    U",)]｝、。）〕〉》」』】〙〗〟’”｠»ァィゥェォッャュョヮヵヶっぁぃぅぇぉっゃゅょゎゝゞ々〻‐゠–〜ー?!"
    U"！？‼⁇⁈⁉・:;。.";
// May not end a line.
constexpr std::u32string_view HYP_BACK = U"(（[｛〔〈《「『【〘〖〝‘“｟«";
// Stay together.
constexpr std::u32string_view HYP_LATIN =
    U"abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!\"#$%&'()[]<>{}=~|@:;/?,.-+*`—…‥〳〴〵";

bool isIn(std::u32string_view set, char32_t character) { return set.find(character) != set.npos; }

// In UTF-8 each byte of a character beyond ASCII is 0x80 or more, so looking at bytes is enough.
bool isAscii(std::string_view text) {
  return std::ranges::all_of(text, [](char c) { return static_cast<unsigned char>(c) < 0x80; });
}

// The length of the tag at the beginning of the text; 0 when there is none.
std::size_t tagLength(std::string_view text) {
  for (std::string_view whole : {"</color>", "</size>", "<b>", "</b>", "<i>", "</i>"})
    if (text.starts_with(whole)) return whole.size();
  if (!text.starts_with("<color=") && !text.starts_with("<size=")) return 0;
  std::size_t end = text.find('>');
  return end == text.npos ? 0 : end + 1;
}

// The next character that is seen, which `at` passes with the tags before it; 0 when none is left. The place
// of an icon counts as one.
char32_t nextSeen(std::string_view text, std::size_t& at) {
  while (std::size_t tag = tagLength(text.substr(at))) at += tag;
  if (at >= text.size()) return 0;
  // The plus sign is in HYP_LATIN, so an icon and a number right after it stay on one line.
  if (text.substr(at).starts_with("[+]")) return at += 3, U'+';
  return platform::nextCharacter(text, at);
}

// The size tag that holds after a word, when `open` held before it.
std::string_view openSize(std::string_view word, std::string_view open) {
  // The later of the two tags decides; a word with neither keeps what was open before it.
  std::size_t begin = word.rfind("<size="), end = word.rfind("</size>");
  if (begin != word.npos && (end == word.npos || begin < end))
    return word.substr(begin, tagLength(word.substr(begin)));
  return end == word.npos ? open : std::string_view();
}

}  // namespace

void TextHyphenation::SetText(std::string text) {
  text_ = std::move(text);
  UpdateText();
}

float TextHyphenation::Width() const { return node().rect()->width(); }
void TextHyphenation::SetWidth(float width) { node().rect()->setWidth(width); }

void TextHyphenation::resized() {
  if (text_.empty()) return;
  auto pictures = component<TextWithPictures>();
  // A plain setText makes a text with pictures drop them, so the same names go through Show again.
  if (pictures)
    pictures->Show(pictures->pictureNames(), [this] { UpdateText(); });
  else
    UpdateText();
}

void TextHyphenation::UpdateText() {
  TxtComp()->setText(wholeWords_ || isAscii(text_) ? text_ : GetFormatedText(text_));
}

std::string TextHyphenation::GetFormatedText(std::string_view text) const {
  std::string result;
  float width = Width();
  // The equal sign keeps a line feed at the very end: it leaves an empty last line to add.
  for (std::size_t at = 0; at <= text.size();) {
    std::size_t end = std::min(text.find('\n', at), text.size());
    if (at > 0) result += '\n';
    addLine(result, text.substr(at, end - at), width);
    at = end + 1;
  }
  return result;
}

void TextHyphenation::addLine(std::string& result, std::string_view line, float width) const {
  auto component = TxtComp();
  if (component->widthOf(line) <= width) {
    result += line;
    return;
  }
  float used = 0;
  std::string measured;
  std::string_view size;
  while (!line.empty()) {
    std::string_view word = line.substr(0, wordLength(line));
    // A word alone would be measured in the font size of the component, so a size tag left open by
    // an earlier word is put before it.
    measured.assign(size).append(word);
    float length = component->widthOf(measured);
    // At 20 a character and a width of 100, five fit exactly; a piece of 40 after 80 goes below.
    if (width < used + length) {
      result += '\n';
      used = 0;
    }
    result += word;
    used += length;
    size = openSize(word, size);
    line.remove_prefix(word.size());
  }
}

std::size_t TextHyphenation::wordLength(std::string_view line) const {
  std::size_t at = 0;
  char32_t last = nextSeen(line, at);
  for (;;) {
    // The old place stays before any tags that precede the next character, so after a break they
    // open the new line with it.
    std::size_t after = at;
    char32_t next = nextSeen(line, after);
    if (!next) return line.size();
    bool goesOn =
        (isIn(HYP_LATIN, last) && isIn(HYP_LATIN, next)) || isIn(HYP_FRONT, next) || isIn(HYP_BACK, last);
    if (disableHyphenation_ || !goesOn) return at;
    at = after, last = next;
  }
}

}  // namespace QRVFW::uGUI
