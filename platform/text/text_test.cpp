/*
 * Feeds short texts to the layout functions and boils the answers down to strings and boxes that
 * are easy to compare. `lay` and `extents` show what the UTF-16 units of a text got, `broken`
 * where its lines end, and `bounds` where the picture stands. Many expected numbers rest on a
 * full-width character being as wide as the font size. The glyph atlas and the pixel scale are
 * shared by the tests, so whoever changes them must leave them usable for the next.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/text/glyphs.h"
#include "platform/text/text_lines.h"
#include "platform/text/utf16.h"

namespace platform {
namespace {

using testing::ElementsAre;

std::vector<TextQuad> lay(std::string_view text, const TextStyle& style = {},
                          const Box& box = {0, 0, 2000, 100}) {
  std::vector<TextQuad> quads;
  layText(text, style, box, quads);
  return quads;
}

// One letter for each quad: shown, without a picture, or without any extent.
std::string extents(const std::vector<TextQuad>& quads) {
  std::string result;
  for (const TextQuad& quad : quads) result += quad.uv.width > 0 ? 'x' : quad.place.width > 0 ? 'o' : '.';
  return result;
}

// Around all that is shown.
Box bounds(const std::vector<TextQuad>& quads) {
  // Starts inside out, so that the first quad with an extent sets both corners. Without any such
  // quad the width and height come out negative.
  Vec2 low(1e9f), high(-1e9f);
  for (const TextQuad& quad : quads) {
    if (quad.place.width <= 0) continue;
    low = glm::min(low, Vec2(quad.place.x, quad.place.y));
    high = glm::max(high, Vec2(quad.place.right(), quad.place.top()));
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// At size 10 a full-width character is 10 wide, so a width of 40 holds four of them and the cases
// can be checked by counting.
std::vector<std::string> broken(std::string_view text, float width) {
  TextLines lines;
  lines.read(text, {.size = 10}, width);
  std::vector<std::string> result;
  for (const TextLine& line : lines.lines) {
    std::string& shown = result.emplace_back();
    // A line is a range of pieces, and a piece a range of bytes. Tags are in no piece, so they are
    // missing from the result.
    for (std::size_t i = line.begin; i < line.end; ++i)
      shown += text.substr(lines.pieces[i].begin, lines.pieces[i].end - lines.pieces[i].begin);
  }
  return result;
}

TEST(Text, HasOneQuadForEachUtf16Unit) {
  // Tags keep their quads, without extent, so that an index into the quads is also a unit of the
  // text: the colour tag takes 17, the icon's room 3 and the closing tag 8.
  struct Case {
    std::string_view text, quads;
  } cases[] = {
      {"", ""},
      {"a b\nc\r", "x.x.x."},
      {"<b>海</b>!", "...x....x"},
      {"𠮟る", "x.x"},                                                   // a pair of surrogates
      {"か\u3099!", "x.x"},                                              // joined into one glyph
      {"<color=#00000000>[+]</color>", ".................ooo........"},  // the room for an icon
      {"a\xFF\xE6\xB5", "xxxx"},                                         // no UTF-8
  };
  for (auto& [text, quads] : cases) {
    EXPECT_EQ(extents(lay(text)), quads) << text;
    EXPECT_EQ(utf16Length(text), quads.size()) << text;
  }

  EXPECT_EQ(extents(lay("海", {.size = 0})), ".");

  std::string_view text = "a𠮟é海";
  // The characters take 1, 4, 2 and 3 bytes, but 1, 2, 1 and 1 units. The last pair is the end of
  // the text.
  for (auto [unit, byte] : {std::pair(0, 0), {1, 1}, {3, 5}, {4, 7}, {5, 10}}) {
    EXPECT_EQ(utf8Position(text, unit), byte);
    EXPECT_EQ(utf16Position(text, byte), unit);
  }
  // Unit 2 is the second half of the surrogate pair, so the answer is where the whole character
  // starts.
  EXPECT_EQ(utf8Position(text, 2), 1u);
  EXPECT_EQ(utf8Position(text, 99), text.size());
}

TEST(Text, BreaksLinesAtBlanksAndBetweenJapaneseCharacters) {
  EXPECT_THAT(broken("灯台の光", 30), ElementsAre("灯台の", "光"));
  EXPECT_THAT(broken("灯台の光", 40), ElementsAre("灯台の光"));
  EXPECT_THAT(broken("the sea sings", 40), ElementsAre("the sea ", "sings"));
  EXPECT_THAT(broken("海のsea海", 35), ElementsAre("海の", "sea海"));
  EXPECT_THAT(broken("a\n\n海\n", 100), ElementsAre("a", "", "海", ""));
  // A word stays whole when its style changes, and is cut only when no line can hold it.
  EXPECT_THAT(broken("no li<b>gh</b>t", 25), ElementsAre("no ", "light"));
  EXPECT_THAT(broken("a 000000", 20), ElementsAre("a ", "000", "000"));
}

TEST(Text, KeepsSignsOnTheLineWhereTheyBelong) {
  // Closing signs and small kana may not begin a line, nor opening brackets end one, so a
  // neighbour moves down with them. In the first case 30 has room for 海と光, yet 光 goes down to its
  // full stop. A run of signs longer than a line is cut all the same.
  struct Case {
    std::string_view text;
    float width;
    std::vector<std::string> lines;
  } cases[] = {
      {"海と光。", 30, {"海と", "光。"}},
      {"はい」、と", 20, {"は", "い」", "、と"}},  // no room for all three
      {"海の「光」", 30, {"海の", "「光」"}},
      {"海へちょっと", 30, {"海へ", "ちょっ", "と"}},
      {"海辺<b>ー</b>！", 20, {"海", "辺ー", "！"}},
      {"海だよ!", 30, {"海だ", "よ!"}},
      {"海の(光)", 32, {"海の", "(光)"}},
      {"海 :)", 15, {"海 ", ":)"}},
      {"海辺だ　海", 30, {"海辺だ　", "海"}},  // a blank hangs over the edge
      {"海。。。。", 20, {"海。", "。。", "。"}},
      {"000000。", 41, {"00000", "0。"}},
  };
  for (auto& [text, width, lines] : cases) EXPECT_EQ(broken(text, width), lines) << text;
}

TEST(Text, BreaksNoJapaneseWordWhereAnotherLineHasRoomForIt) {
  // 80 holds eight characters. The first text has twelve and needs two lines either way, so the
  // break moves back from the eighth to the sixth and アイドル stays whole. In the last case twelve
  // characters fill two lines of six exactly: a break after five would leave seven, and so need a
  // third line.
  struct Case {
    std::string_view text;
    float width;
    std::vector<std::string> lines;
  } cases[] = {
      {"港のみんなとアイドル活動", 80, {"港のみんなと", "アイドル活動"}},
      {"今日もおつかれ達成の報酬", 80, {"今日もおつかれ", "達成の報酬"}},
      {"光を使って、SPを10回復します", 120, {"光を使って、SPを", "10回復します"}},
      {"毎日そろってもう一度お願いします", 100, {"毎日そろってもう", "一度お願いします"}},
      {"まつりのステージでランクB以上をとる", 160, {"まつりのステージで", "ランクB以上をとる"}},
      {"今日の舞台は「灯台」です。", 120, {"今日の舞台は", "「灯台」です。"}},
      {"海でシルバーステージを見る", 80, {"海でシルバース", "テージを見る"}},  // it would leave too little
      {"灯台の下で踊りを見る光", 60, {"灯台の下で", "踊りを見る光"}},
      {"灯台の下で踊りを見る光る", 60, {"灯台の下で踊", "りを見る光る"}},  // it would take a line more
  };
  for (auto& [text, width, lines] : cases) EXPECT_EQ(broken(text, width), lines) << text;
  // What is typed must not jump.
  TextLines typed;
  typed.read("港のみんなとアイドル活動", {.size = 10, .keepsWords = false}, 80);
  // `end` counts pieces: eight of them, each 10 wide, fill the 80 even though that cuts アイドル.
  EXPECT_EQ(typed.lines[0].end, 8u);
}

TEST(Text, StandsWhereItIsAligned) {
  const Box box{-100, -50, 200, 100};
  for (float x : {0.f, 0.5f, 1.f})
    for (float y : {0.f, 0.5f, 1.f}) {
      // Two lines of size 20 are 24 + 28 = 52 high, which leaves 48 of the box's 100: the middle
      // moves from -24 to 24. Sideways a width of 20 leaves 180, from -90 to 90.
      Box shown = bounds(lay("田\n田", {.size = 20, .align = {x, y}}, box));
      EXPECT_NEAR(shown.x + shown.width / 2, glm::mix(-90, 90, x), 1.5f);
      EXPECT_NEAR(shown.y + shown.height / 2, glm::mix(-24, 24, y), 3.5f) << y;
    }
  // Letters of all sizes share the line's base.
  auto mixed = lay("H<size=46>H</size>", {.size = 22});
  // Index 10 is the second H: the first takes one unit and the tag nine.
  EXPECT_EQ(mixed.front().place.y, mixed[10].place.y);
}

TEST(Text, TellsWhereTypingGoesOn) {
  const Box box{-100, -50, 200, 100};
  const TextStyle style{.size = 20, .align = {0, 1}};
  struct {
    std::size_t unit;
    Vec2 place;  // in letters, and lines from the upper edge
  } const cases[] = {{0, {0, 0}}, {2, {2, 0}}, {3, {0, 1}}, {5, {2, 1}}};
  for (auto& [unit, place] : cases) {
    // The caret's y is the middle of its line: 12 below the upper edge at 50 for the first, which
    // is 24 high, and 28 lower for the next.
    Vec2 caret = caretPlace("田田\n田田", style, box, unit);
    EXPECT_NEAR(caret.x, -100 + 20 * place.x, 0.5f) << unit;
    EXPECT_NEAR(caret.y, 50 - 12 - 28 * place.y, 1.5f) << unit;
  }
  // Ten have room on a line.
  EXPECT_NEAR(caretPlace("田田田田田田田田田田田田", style, box, 12).x, -60, 0.5f);
  EXPECT_EQ(caretPlace("", style, box, 0).x, -100);
}

TEST(Text, MeasuresWhatItLaysOut) {
  for (std::string_view text :
       {"経験値 128,400", "おはようございます。\nThe <b>lighthouse</b> is <size=40>lost</size>"})
    for (float width : {90.f, 240.f, 2000.f}) {
      // Without overflow a line that lacks room loses the extent of its quads, so comparing
      // `extents` below would reveal it.
      TextStyle style{.overflow = false};
      Vec2 size = measureText(text, style, width);
      EXPECT_LE(size.x, width);
      // In a box of just that size nothing moves to another line and no line is dropped.
      auto roomy = lay(text, style, {0, 0, width, 1000}), tight = lay(text, style, {0, 0, size.x, size.y});
      EXPECT_EQ(extents(roomy), extents(tight));
      EXPECT_NEAR(bounds(roomy).height, bounds(tight).height, 1.01f);
      EXPECT_LE(bounds(tight).width, size.x + 3);
    }
  // A blank at the end counts in the width, so parts can be measured one by one and added up.
  EXPECT_FLOAT_EQ(measureText("海 ", {}).x + measureText("の", {}).x, measureText("海 の", {}).x);
  EXPECT_FLOAT_EQ(measureText("", {.size = 20}).y, measureText("海", {.size = 20}).y);
}

TEST(Text, DropsLinesWithoutRoomButNeverTheFirst) {
  // At size 20 one line is 24 high, two are 52 and three 80, so a box of 55 holds two. The quads
  // of a dropped line stay, without extent.
  TextStyle style{.size = 20, .overflow = false};
  EXPECT_EQ(extents(lay("海\n海\n海", style, {0, 0, 100, 55})), "x.x..");
  EXPECT_EQ(extents(lay("海\n海\n海", style, {0, 0, 100, 5})), "x....");
  style.overflow = true;
  EXPECT_EQ(extents(lay("海\n海\n海", style, {0, 0, 100, 5})), "x.x.x");
}

TEST(Text, ReadsTagsAndLeavesTheRestAsWritten) {
  // Tells only how a span departs from size 24 and plain black. A colour without alpha keeps the
  // style's 0.5 and reads "red"; any other alpha reads "faint".
  auto shown = [](std::string_view text, TextStyle style = {.size = 24, .color = {0, 0, 0, 0.5f}}) {
    std::vector<TextSpan> spans;
    readMarkup(text, style, spans);
    std::string result;
    for (const TextSpan& span : spans) {
      result += "|" + std::string(text.substr(span.begin, span.end - span.begin));
      if (span.size != 24) result += " " + std::to_string(static_cast<int>(span.size));
      if (span.color.r > 0) result += span.color.a == 0.5f ? " red" : " faint";
      result += std::string(span.bold ? " b" : "") + (span.italic ? " i" : "");
    }
    return result;
  };
  // Tags may cross: the end of bold leaves italic on.
  EXPECT_EQ(shown("a<b>b<i>c</b>d</i>e"), "|a|b b|c b i|d i|e");
  // Sizes nest, so the end of 40 goes back to 30, which is never closed and outlasts the colour.
  EXPECT_EQ(shown("<color=red>a<size=30>b<size=40>c</size></color>d"), "|a red|b 30 red|c 40 red|d 30");
  EXPECT_EQ(shown("<color=#FF0000>a</color><color=#ff000080>b"), "|a red|b faint");
  EXPECT_EQ(shown("a</b></color>b"), "|a|b");
  EXPECT_EQ(shown("<b>"), "| b");
  for (std::string text : {"1 < 2 > 1", "<br>", "<B>", "<b", "<color=#12>", "<color=>", "<size=-4>",
                           "<size=9x>", "<size=99999999999>", "< b>", "<>"})
    EXPECT_EQ(shown(text), "|" + text);
  EXPECT_EQ(shown("a<<b>b"), "|a<|b b");
  EXPECT_EQ(shown("<b>a</b>", {.color = {0, 0, 0, 1}, .rich = false}), "|<b>a</b>");
}

TEST(Text, FitsTheBoxWithTheGreatestSize) {
  struct Case {
    std::string_view text;
    Box box;
    float size;
  } cases[] = {
      {"灯台", {0, 0, 60, 60}, 30},   // two lines of 31 would be 81 high
      {"灯台", {0, 0, 400, 30}, 25},  // 1.2 times the size high
      {"灯台", {0, 0, 400, 100}, 40},
      {"灯台", {0, 0, 4, 4}, 10},
  };
  std::vector<TextQuad> quads;
  // In the third box the maximum sets the limit; in the last the minimum stays although it has no
  // room.
  for (auto& [text, box, size] : cases)
    EXPECT_EQ(layText(text, {.minSize = 10, .maxSize = 40}, box, quads), size)
        << box.width << " " << box.height;
  // No word is cut for a greater size.
  float size = layText("lighthouse", {.minSize = 10, .maxSize = 40}, {0, 0, 100, 200}, quads);
  EXPECT_LE(measureText("lighthouse", {.size = size}).x, 100);
  // The box is 200 high, so a larger size would have room if the word were cut in two.
  EXPECT_GT(measureText("lighthouse", {.size = size + 1}).x, 100);
}

bool hasPixels(const GlyphAtlas::Area& area) {
  for (int y = 0; y < area.height; ++y)
    for (int x = 0; x < area.width; ++x)
      if (glyphAtlas().row(area.y + y)[area.x + x]) return true;
  return false;
}

TEST(Text, StartsTheAtlasOverWhenItIsFull) {
  GlyphAtlas& atlas = glyphAtlas();
  lay("海");
  atlas.takeChange();
  // Taking the change also forgets it.
  EXPECT_EQ(atlas.takeChange().width, 0);
  std::uint32_t generation = atlas.generation(), id = 2000;
  // Each call asks for a new id, so no picture can be reused and the atlas fills up.
  auto drawsNext = [&] { return hasPixels(drawnGlyph(Font::bold(), ++id, {.pixels = 200}).area); };
  while (!atlas.isCleared()) ASSERT_TRUE(drawsNext());
  EXPECT_GT(atlas.generation(), generation);
  EXPECT_EQ(atlas.takeChange().height, atlas.height());
  EXPECT_EQ(extents(lay("海")), "x");

  // Once a frame at most: what is too much for it is not shown.
  while (!atlas.isCleared()) ASSERT_TRUE(drawsNext());
  generation = atlas.generation();
  // Nobody takes the change during this loop, so the atlas can't start over a second time and at
  // last a glyph gets no picture.
  while (drawsNext()) {
  }
  EXPECT_EQ(atlas.generation(), generation);
  // Taking the change stands for the next frame: from here on the atlas may start over again.
  atlas.takeChange();
  EXPECT_TRUE(drawsNext());
}

TEST(Text, KeepsItsPlaceInLargerWindows) {
  Box before = bounds(lay("海 Sea", {.size = 20}));
  setPixelScale(2);
  auto quads = lay("海 Sea", {.size = 20});
  // Other tests share the scale, so it goes back before anything is checked.
  setPixelScale(1);
  Box after = bounds(quads);
  EXPECT_NEAR(after.x, before.x, 1);
  EXPECT_NEAR(after.width, before.width, 2);
  // `uv` is a share of the atlas; times the atlas's width it gives pixels, two for each unit of
  // place at this scale.
  EXPECT_NEAR(quads[0].uv.width * static_cast<float>(glyphAtlas().width()), 2 * quads[0].place.width, 0.1f);
}

TEST(Text, ShowsBoxesWithoutAFont) {
  int errors = 0;
  int log = Log::subscribe([&](const Log::Line& line) { errors += line.kind == Log::Kind::Error; });
  Font font("Missing");
  // The listener writes to a local variable, so it must be gone before this function ends.
  Log::unsubscribe(log);
  EXPECT_EQ(errors, 1);
  const ShapedText& text = font.shape("海a");
  ASSERT_EQ(text.glyphs.size(), 2u);
  // Widths are in font sizes: each of the two boxes counts 1, also that of the Latin letter.
  EXPECT_FLOAT_EQ(text.width, 2);
  EXPECT_TRUE(hasPixels(drawnGlyph(font, text.glyphs[0].id, {.pixels = 23.5f}).area));
}

}  // namespace
}  // namespace platform
