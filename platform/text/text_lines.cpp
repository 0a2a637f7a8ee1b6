#include "platform/text/text_lines.h"

#include <array>

#include "platform/text/utf16.h"

namespace platform {

namespace {

using Kind = TextPiece::Kind;

// Parts of the font size. Both ends are equally far from the middle of a Japanese character, so that a
// centred line looks centred.
constexpr float ascent = 0.98f, descent = 0.22f, gap = 0.2f;
// What rounding may add to the width of a line that just fits.
constexpr float tolerance = 0.01f;

constexpr char32_t kWideBlank = 0x3000;

Kind kindOf(char32_t character) {
  if (character == '\n') return Kind::Feed;
  if (character == ' ' || character == '\t' || character == kWideBlank) return Kind::Blank;
  if (character < ' ' || character == 0x7F) return Kind::Hidden;
  return character >= 0x2020 ? Kind::Wide : Kind::Word;  // Latin quotation marks and dashes lie below
}

// Accents, voicing marks, joiners and variation selectors stay with the character before them.
bool isMark(char32_t c) {
  return (c >= 0x300 && c < 0x370) || c == 0x200C || c == 0x200D || (c >= 0x20D0 && c < 0x2100) ||
         c == 0x3099 || c == 0x309A || (c >= 0xFE00 && c < 0xFE10) || (c >= 0x1F3FB && c < 0x1F400) ||
         (c >= 0xE0100 && c < 0xE01F0);
}

// What no line begins with, and what none ends with.
class Edges {
 public:
  constexpr explicit Edges(std::u32string_view characters) {
    for (char32_t c : characters) bits_[c / 64] |= std::uint64_t{1} << c % 64;
  }
  bool has(char32_t c) const { return c < 0x10000 && (bits_[c / 64] >> c % 64 & 1); }

 private:
  std::array<std::uint64_t, 0x10000 / 64> bits_{};
};
constexpr Edges closing(
    U"、。，．・：；？！‼⁇⁈⁉゛゜ヽヾゝゞ々〻ー〜～…‥％♪♡♥’”）〕］｝〉》」』】〙〗〟｠｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ!),.:;?]}");
constexpr Edges opening(U"‘“（〔［｛〈《「『【〘〖〝｟｢([{");

// Moves `at` behind the character and its marks; returns their number of UTF-16 units.
std::size_t skipCharacter(std::string_view text, std::size_t& at, std::size_t end) {
  std::size_t units = utf16Units(nextCharacter(text, at));
  for (std::size_t next = at; next < end; at = next) {
    char32_t mark = nextCharacter(text, next);
    if (!isMark(mark)) break;
    units += utf16Units(mark);
  }
  return units;
}

// The next piece of a span that ends at `end`.
TextPiece cutPiece(std::string_view text, std::size_t at, std::size_t end, char32_t& first) {
  TextPiece piece{.begin = at};
  std::size_t next = at;
  first = nextCharacter(text, next);
  piece.kind = kindOf(first);
  bool grows = piece.kind == Kind::Word || piece.kind == Kind::Blank;
  do {
    piece.units += skipCharacter(text, at, end);
    next = at;
  } while (grows && at < end && kindOf(nextCharacter(text, next)) == piece.kind);
  piece.end = at;
  return piece;
}

void measure(TextPiece& piece, std::string_view text, Font& font, float size) {
  if (piece.kind == Kind::Blank) {
    auto wide = static_cast<float>((piece.end - piece.begin - piece.units) / 2);  // three bytes each
    piece.width = (font.shape(" ").width * (static_cast<float>(piece.units) - wide) + wide) * size;
  } else if (piece.kind != Kind::Feed && piece.kind != Kind::Hidden) {
    piece.shaped = &font.shape(text.substr(piece.begin, piece.end - piece.begin));
    piece.width = piece.shaped->width * size;
  }
}

char32_t firstOf(const TextPiece& piece, std::string_view text) {
  std::size_t at = piece.begin;
  return nextCharacter(text, at);
}
// Of a word only what may end with a bracket.
char32_t lastOf(const TextPiece& piece, std::string_view text, char32_t first) {
  return piece.kind == Kind::Word ? static_cast<unsigned char>(text[piece.end - 1]) : first;
}

// Whether no line may begin between two characters. Latin signs belong to the Japanese before them, but may
// begin a word of their own after a blank.
bool areTied(char32_t last, Kind before, char32_t next) {
  if (before == Kind::Feed) return false;
  return opening.has(last) || (closing.has(next) && (next >= 0x80 || before == Kind::Wide));
}

bool isRegular(const TextStyle& style) { return style.font == "Regular"; }

}  // namespace

bool areOneWord(char32_t last, char32_t next) {
  auto isHiragana = [](char32_t c) { return c > 0x3040 && c < 0x30A0; };
  auto isKatakana = [](char32_t c) { return (c > 0x30A0 && c < 0x30FB) || c == U'ー'; };
  auto isKanji = [](char32_t c) { return (c >= 0x3400 && c < 0xA000) || c == U'々' || c == U'〇'; };
  auto isDigit = [](char32_t c) { return (c >= '0' && c <= '9') || (c >= U'０' && c <= U'９'); };
  auto isLetter = [](char32_t c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
  if (isHiragana(next))
    return isHiragana(last) || isKatakana(last) || isKanji(last) || isDigit(last) || isLetter(last) ||
           last == U'」' || last == U'』' || last == U'）';
  if (isDigit(last) || isLetter(last)) return isDigit(next) || isKanji(next) || isKatakana(next);
  return (isKatakana(last) && (isKatakana(next) || isLetter(next))) ||
         (isKanji(next) && (isKanji(last) || last == U'お' || last == U'ご'));
}

Font& fontOf(const TextStyle& style, const TextSpan& span) {
  return isRegular(style) && !span.bold ? Font::regular() : Font::bold();
}

bool isHeavy(const TextStyle& style, const TextSpan& span) { return span.bold && !isRegular(style); }

void TextLines::read(std::string_view text, const TextStyle& style, float width) {
  readMarkup(text, style, spans);
  readPieces(text, style);
  breakLines(text, style, style.wrap ? width : std::numeric_limits<float>::infinity());
  placeLines(style);
}

void TextLines::readPieces(std::string_view text, const TextStyle& style) {
  for (const TextSpan& span : spans) fontOf(style, span).forget();
  pieces.clear();
  std::size_t at = 0, unit = 0;
  Kind before = Kind::Feed;
  char32_t first = 0, last = 0;  // of this piece, and of the one before
  for (std::size_t i = 0; i < spans.size(); ++i) {
    const TextSpan& span = spans[i];
    Font& font = fontOf(style, span);
    unit += utf16Length(text.substr(at, span.begin - at));
    for (at = span.begin; at < span.end;) {
      TextPiece piece = cutPiece(text, at, span.end, first);
      piece.unit = unit;
      piece.span = i;
      unit += piece.units;
      at = piece.end;
      measure(piece, text, font, span.size);
      if (piece.kind == Kind::Wide || (piece.kind == Kind::Word && before != Kind::Word))
        piece.mayOpen = !areTied(last, before, first);
      bool isAlone = piece.kind == Kind::Blank || before == Kind::Blank || before == Kind::Feed;
      piece.isInWord = !isAlone && (!piece.mayOpen || areOneWord(last, first));
      if (piece.kind != Kind::Hidden) {
        before = piece.kind;
        last = lastOf(piece, text, first);
      }
      pieces.push_back(piece);
    }
  }
}

void TextLines::breakLines(std::string_view text, const TextStyle& style, float width) {
  lines.clear();
  cutsWord_ = false;
  for (std::size_t at = 0; at <= pieces.size(); ++at) {
    std::size_t first = lines.size();
    breakParagraph(text, style, width, at);
    if (style.keepsWords) keepWords(text, style, width, first);
  }
}

// Fills one line after the other, up to the next line feed.
void TextLines::breakParagraph(std::string_view text, const TextStyle& style, float width, std::size_t& at) {
  std::size_t begin = at;
  float pen = 0, shown = 0;  // with and without the blanks at the end, which may hang over the edge
  auto endLine = [&] {
    lines.push_back({begin, at, std::max(shown, std::min(pen, width))});
    begin = at;
    pen = shown = 0;
  };
  for (; at < pieces.size() && pieces[at].kind != Kind::Feed; ++at) {
    if (pieces[at].mayOpen) {
      float word = wordWidth(at);
      if (at > begin && pen + word > width + tolerance) {
        pen = shown;
        endLine();
      }
      while (word > width + tolerance && cutWord(text, style, at)) word = wordWidth(at);
    }
    pen += pieces[at].width;
    if (pieces[at].kind != Kind::Blank) shown = pen;
  }
  endLine();
}

// Lets a Japanese word that was broken begin the next line, where the paragraph gets no longer by that and
// the line stays half full.
void TextLines::keepWords(std::string_view text, const TextStyle& style, float width, std::size_t first) {
  for (std::size_t next = first + 1; next < lines.size(); ++next) {
    const TextLine whole = lines[next - 1];
    std::size_t word = whole.end;
    while (word > whole.begin && pieces[word].isInWord) --word;
    float pen = 0, left = 0;
    for (std::size_t i = whole.begin; i < word; ++i) {
      pen += pieces[i].width;
      if (pieces[i].kind != Kind::Blank) left = pen;
    }
    if (word == whole.end || left < width / 2) continue;
    std::vector<TextLine> before(lines.begin() + static_cast<std::ptrdiff_t>(next - 1), lines.end());
    lines.resize(next - 1);
    lines.push_back({whole.begin, word, left});
    breakParagraph(text, style, width, word);
    if (lines.size() == next - 1 + before.size()) continue;
    lines.resize(next - 1);
    lines.insert(lines.end(), before.begin(), before.end());
  }
}

// Behind what has to stay on one line with this piece: the other parts of a word whose style changes, and
// what no line begins with. Blanks at the end don't count.
std::size_t TextLines::wordEnd(std::size_t piece) const {
  std::size_t end = ++piece;
  for (; piece < pieces.size() && !pieces[piece].mayOpen && pieces[piece].kind != Kind::Feed; ++piece)
    if (pieces[piece].kind == Kind::Word || pieces[piece].kind == Kind::Wide) end = piece + 1;
  return end;
}

float TextLines::wordWidth(std::size_t piece) const {
  float width = pieces[piece].width;
  if (piece + 1 == pieces.size() || pieces[piece + 1].mayOpen) return width;
  for (std::size_t end = wordEnd(piece); ++piece < end;) width += pieces[piece].width;
  return width;
}

// Makes each letter of a word a piece of its own. Where even letters that belong together have no room side
// by side, they part. False when there is nothing left to cut.
bool TextLines::cutWord(std::string_view text, const TextStyle& style, std::size_t first) {
  std::vector<TextPiece> letters;
  std::size_t last = wordEnd(first);
  for (std::size_t i = first; i < last; ++i) {
    const TextPiece& word = pieces[i];
    std::size_t unit = word.unit;
    for (std::size_t at = word.begin; at < word.end;) {
      TextPiece letter{.kind = word.kind, .begin = at, .unit = unit, .span = word.span};
      letter.units = skipCharacter(text, at, word.end);
      letter.end = at;
      unit += letter.units;
      measure(letter, text, fontOf(style, spans[word.span]), spans[word.span].size);
      letters.push_back(letter);
    }
    cutsWord_ |= word.kind == Kind::Word && letters.back().unit != word.unit;
  }
  if (letters.size() == 1) return false;
  bool wereLetters = letters.size() == last - first;
  letters.front().mayOpen = true;
  for (std::size_t i = 1; i < letters.size(); ++i)
    letters[i].mayOpen = letters[i].kind != Kind::Blank &&
                         (wereLetters || !areTied(firstOf(letters[i - 1], text), letters[i - 1].kind,
                                                  firstOf(letters[i], text)));
  auto place = pieces.erase(pieces.begin() + static_cast<std::ptrdiff_t>(first),
                            pieces.begin() + static_cast<std::ptrdiff_t>(last));
  pieces.insert(place, letters.begin(), letters.end());
  return true;
}

void TextLines::placeLines(const TextStyle& style) {
  const TextLine* above = nullptr;
  for (TextLine& line : lines) {
    for (std::size_t i = line.begin; i < line.end; ++i)
      line.size = std::max(line.size, spans[pieces[i].span].size);
    if (line.begin == line.end)
      line.size = (line.end < pieces.size() ? spans[pieces[line.end].span] : spans.back()).size;
    line.baseline = ascent * line.size;
    if (above)
      line.baseline = above->baseline + ((descent + gap / 2) * above->size + (ascent + gap / 2) * line.size) *
                                            style.lineSpacing;
    above = &line;
  }
}

float TextLines::width() const {
  float width = 0;
  for (const TextLine& line : lines) width = std::max(width, line.width);
  return width;
}

float TextLines::height(std::size_t count) const {
  return lines[count - 1].baseline + descent * lines[count - 1].size;
}

}  // namespace platform
