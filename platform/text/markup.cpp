/*
 * Cuts a text with tags into spans of one style. readMarkup looks for angle brackets and hands
 * what lies between them to Tags, which keeps count of the open tags and lays them over the base
 * style. Tags that are read fall between the spans; anything else in brackets stays in the text.
 */
#include "platform/text/markup.h"

#include <charconv>

namespace platform {

namespace {

struct NamedColor {
  std::string_view name, value;
};
// Understood beside the colours of the look.
constexpr NamedColor colors[] = {
    {"black", "#000000"}, {"white", "#FFFFFF"},  {"red", "#FF0000"},     {"green", "#008000"},
    {"blue", "#0000FF"},  {"yellow", "#FFFF00"}, {"orange", "#FFA500"},  {"lime", "#00FF00"},
    {"cyan", "#00FFFF"},  {"aqua", "#00FFFF"},   {"magenta", "#FF00FF"}, {"purple", "#800080"},
    {"brown", "#A52A2A"}, {"grey", "#808080"},   {"gray", "#808080"},    {"silver", "#C0C0C0"},
    {"navy", "#000080"},  {"teal", "#008080"},   {"olive", "#808000"},   {"maroon", "#800000"},
};

// fromText goes first, so a name it knows wins over the same name in the table. The table wants an
// exact match: "Red" is not in it.
bool readColor(std::string_view name, Color& color) {
  if (fromText(color, name)) return true;
  for (const NamedColor& known : colors)
    if (known.name == name) return fromText(color, known.value);
  return false;
}

// The whole text must be a number from 1 to 1000. "24px", "12.5" and an empty text are refused,
// and `size` then stays as it was.
bool readSize(std::string_view text, float& size) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < 1 || number > 1000) return false;
  size = static_cast<float>(number);
  return true;
}

// What the open tags ask for. An end closes the last tag of its kind, however they are nested.
class Tags {
 public:
  Tags(const TextStyle& style) : style_(style) {}

  // False when it is no tag.
  bool read(std::string_view tag) {
    if (tag == "b") return ++bold_, true;
    if (tag == "i") return ++italic_, true;
    // A surplus end tag changes nothing, but still counts as markup.
    if (tag == "/b") return bold_ -= bold_ > 0, true;
    if (tag == "/i") return italic_ -= italic_ > 0, true;
    if (tag == "/color") return close(colors_);
    if (tag == "/size") return close(sizes_);
    if (tag.starts_with("color=")) {
      Color color;
      if (!readColor(tag.substr(6), color)) return false;
      // This way a fully transparent style hides its coloured parts too.
      color.a *= style_.color.a;
      return colors_.push_back(color), true;
    }
    if (tag.starts_with("size=")) {
      float size = 0;
      return readSize(tag.substr(5), size) && (sizes_.push_back(size), true);
    }
    return false;
  }

  TextSpan span(std::size_t begin, std::size_t end) const {
    return {begin,
            end,
            sizes_.empty() ? style_.size : sizes_.back(),
            colors_.empty() ? style_.color : colors_.back(),
            style_.bold || bold_ > 0,
            style_.italic || italic_ > 0};
  }

 private:
  template <class T>
  static bool close(std::vector<T>& open) {
    if (!open.empty()) open.pop_back();
    return true;
  }

  const TextStyle& style_;
  int bold_ = 0, italic_ = 0;
  std::vector<Color> colors_;
  std::vector<float> sizes_;
};

}  // namespace

void readMarkup(std::string_view text, const TextStyle& style, std::vector<TextSpan>& spans) {
  spans.clear();
  Tags tags(style);
  std::size_t begin = 0;
  for (std::size_t open = 0; style.rich && (open = text.find('<', open)) != text.npos; ++open) {
    std::size_t close = text.find('>', open);
    if (close == text.npos) break;
    // Taken before read(), which changes the style for what follows.
    TextSpan before = tags.span(begin, open);
    // The search goes on one character later: in "<<b>" the first try reads "<b" and fails, the
    // second finds the tag, and the first bracket stays text.
    if (!tags.read(text.substr(open + 1, close - open - 1))) continue;
    if (before.begin < before.end) spans.push_back(before);
    begin = close + 1;
    open = close;
  }
  // An empty text, or one of tags alone, gets an empty span here; placeLines relies on
  // spans.back().
  if (begin < text.size() || spans.empty()) spans.push_back(tags.span(begin, text.size()));
}

}  // namespace platform
