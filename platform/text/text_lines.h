#pragma once

#include "platform/text/font.h"
#include "platform/text/markup.h"

namespace platform {

// What is never broken: a word, one Japanese character, some blanks, a line feed.
struct TextPiece {
  enum class Kind { Word, Wide, Blank, Feed, Hidden };
  Kind kind = Kind::Word;
  std::size_t begin = 0, end = 0;   // its bytes
  std::size_t unit = 0, units = 0;  // its first UTF-16 unit, and how many it has
  std::size_t span = 0;
  const ShapedText* shaped = nullptr;  // none for blanks and line feeds
  float width = 0;
  bool mayOpen = false;   // a line may begin with it
  bool isInWord = false;  // but better doesn't: it goes on with the word before it
};

struct TextLine {
  std::size_t begin = 0, end = 0;  // its pieces
  float width = 0;
  float size = 0;      // its greatest font size
  float baseline = 0;  // below the upper edge of the text
};

// A text broken into lines. One object serves many texts and keeps its memory.
class TextLines {
 public:
  void read(std::string_view text, const TextStyle& style, float width);

  float width() const;
  // The height of the first `lines`.
  float height(std::size_t lines) const;
  // Whether a word was wider than the lines, and was cut.
  bool cutsWord() const { return cutsWord_; }

  std::vector<TextSpan> spans;
  std::vector<TextPiece> pieces;
  std::vector<TextLine> lines;

 private:
  void readPieces(std::string_view text, const TextStyle& style);
  void breakLines(std::string_view text, const TextStyle& style, float width);
  void breakParagraph(std::string_view text, const TextStyle& style, float width, std::size_t& at);
  void keepWords(std::string_view text, const TextStyle& style, float width, std::size_t first);
  std::size_t wordEnd(std::size_t piece) const;
  float wordWidth(std::size_t piece) const;
  bool cutWord(std::string_view text, const TextStyle& style, std::size_t first);
  void placeLines(const TextStyle& style);

  bool cutsWord_ = false;
};

// Whether a line had better not begin between two characters. Japanese words begin with kanji or katakana and
// end with hiragana, which also has the particles behind them; a number goes with what it counts, and a rank
// or a unit in Latin letters with its name.
bool areOneWord(char32_t last, char32_t next);

// The font of a span, and whether bold letters must be drawn heavier than the font has them.
Font& fontOf(const TextStyle& style, const TextSpan& span);
bool isHeavy(const TextStyle& style, const TextSpan& span);

}  // namespace platform
