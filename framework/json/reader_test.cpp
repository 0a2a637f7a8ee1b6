/*
 * Checks the token reader by itself: which tokens a text gives, how their values convert, and how
 * whole values are skipped. The first test turns tokens into short marks with tokens(), so that a
 * case is just a text and a list. The others call a Reader directly, and since each call moves it
 * on, their lines depend on the order they stand in.
 */
#include "framework/json/reader.h"

#include <gmock/gmock.h>

namespace QRVFW::Common::Json {
namespace {

// The tokens up to the end, as short texts.
std::vector<std::string> tokens(const std::string& text, int most = 20) {
  // Indexed by the number of the token's type, so the order here has to follow Token::Type. An
  // empty mark stands for a token shown by its value.
  constexpr const char* kMarks[] = {"?", "{", "}", "[", "]", "", "", "", "", "", "$"};
  Reader reader(text);
  std::vector<std::string> found;
  // The limit is needed because a bad character is met again at each call and End would never
  // come.
  while (most-- > 0) {
    Token token = reader.GetToken();
    std::string mark = kMarks[static_cast<int>(token.type)];
    // The leading quote tells the text "1" from the number 1.
    if (mark.empty()) mark = (token.type == Token::Type::String ? "\"" : "") + token.GetString();
    found.push_back(mark);
    if (token.type == Token::Type::End) break;
  }
  return found;
}

TEST(JsonReaderTest, ReadsLeniently) {
  struct Case {
    std::string text;
    std::vector<std::string> tokens;
  } cases[] = {
      {R"({"a":1,"b":[true,null,"x"],})",
       {"{", "\"a", "1", "\"b", "[", "true", "null", "\"x", "]", "}", "$"}},
      {R"({"a" 1 "b" [true null "x"]})", {"{", "\"a", "1", "\"b", "[", "true", "null", "\"x", "]", "}", "$"}},
      {"1.50 150 -0 1e5 -2.5 3-4 7", {"1.5", "150", "0", "?", "-2.5", "?", "7", "$"}},
      {"99999999999999999999 1", {"?", "1", "$"}},
      {"\xEF\xBB\xBF // first\n /* two\nlines */ [] // end", {"[", "]", "$"}},
      {R"("\u0041\uD83D\uDE00\n\/" "\uD83D" "日本")",
       {"\"A\xF0\x9F\x98\x80\n/", "\"\xEF\xBF\xBD", "\"日本", "$"}},
      {"'a' '\\n' '' 'ab'", {"97", "10", "0", "98", "$"}},
      {R"("open)", {"?", "$"}},
      {R"("\u00)", {"?"}},
      {R"("\x")", {"?", "?"}},
  };
  // Reads only as many tokens as are expected, so a case may stop at its first bad one.
  for (auto& [text, expected] : cases)
    EXPECT_EQ(tokens(text, static_cast<int>(expected.size())), expected) << text;
  EXPECT_EQ(tokens("<html>", 3), (std::vector<std::string>{"?", "?", "?"}));
  // The literal takes four characters, and the reader then stays at the s.
  EXPECT_EQ(tokens("nulls", 3), (std::vector<std::string>{"null", "?", "?"}));
}

TEST(JsonReaderTest, GettersConvertBetweenAllForms) {
  Reader reader(R"(2.9 -2.9 "12" "12a" "TRUE" " yes" 7 false null 300 1.5e300 { )");
  EXPECT_EQ(reader.GetToken().Int(), 2);
  EXPECT_EQ(reader.GetToken().Int(), -2);
  EXPECT_EQ(reader.GetToken().Int(), 12);
  EXPECT_EQ(reader.GetToken().Int(), 0);
  EXPECT_TRUE(reader.GetToken().Bool());
  EXPECT_FALSE(reader.GetToken().Bool());
  EXPECT_EQ(reader.GetToken().String(), "7");
  EXPECT_EQ(reader.GetToken().String(), "false");
  EXPECT_EQ(reader.GetToken().Double(), 0);
  // 300 doesn't fit a byte and keeps its low eight bits: 300 - 256 = 44.
  EXPECT_EQ(reader.GetToken().Byte(), 44);
  // Far beyond 64 bits, 1.5e300 gives 0.
  EXPECT_EQ(reader.GetToken().Long(), 0);
  EXPECT_THROW(reader.GetToken().Int(), TypeMismatch);
  EXPECT_EQ(Token().GetString(), "");
}

TEST(JsonReaderTest, SkipsWholeValues) {
  Reader reader(R"(1 {"a":[{"b":[]}]} [ 2 ])");
  reader.SkipValue();
  reader.SkipValue();
  EXPECT_EQ(reader.GetToken().type, Token::Type::ArrayBegin);
  EXPECT_EQ(reader.GetToken().Int(), 2);
  // This call takes the closing bracket and the next one meets the end; neither fails.
  reader.SkipValue();
  reader.SkipValue();
  EXPECT_EQ(reader.GetToken().type, Token::Type::End);
  Reader deep(std::string(1'000'000, '['));
  deep.SkipValue();
  EXPECT_EQ(deep.GetToken().type, Token::Type::End);
}

}  // namespace
}  // namespace QRVFW::Common::Json
