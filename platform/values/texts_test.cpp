/*
 * Checks the value helpers against known results: numbers and dates written by patterns, rounding
 * and limits, string handling, and codecs. Most tests walk through a table or a short list of
 * inputs. The codecs are run there and back, and then given damaged or oversized input, which they
 * have to refuse. One test changes the time zone of the whole process and restores it at its end.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <limits>

#include "platform/values/arithmetic.h"
#include "platform/values/base64.h"
#include "platform/values/date.h"
#include "platform/values/digest.h"
#include "platform/values/format.h"
#include "platform/values/gzip.h"
#include "platform/values/squeeze.h"
#include "platform/values/strings.h"

namespace platform {
namespace {
using testing::ElementsAre;

TEST(Format, WritesNumbers) {
  // Halves are written away from zero here, 0.25 as "0.3", while roundEven below gives 0.2. A
  // negative number that rounds to nothing loses its sign. The smallest 64-bit number is included
  // because it has no positive counterpart, so it can't simply be negated.
  struct {
    FormatValue number;
    const char *how, *text;
  } cases[] = {
      {7, "00", "07"},
      {-7, "00", "-07"},
      {123, "00", "123"},
      {0, "#,0", "0"},
      {999, "#,0", "999"},
      {1234567, "#,0", "1,234,567"},
      {-1000, "N0", "-1,000"},
      {1234.5, "N", "1,234.50"},
      {42, "D6", "000042"},
      {-42, "D4", "-0042"},
      {5, "D", "5"},
      {2, "0.##", "2"},
      {2.5f, "0.##", "2.5"},
      {0.155f, "0.##", "0.16"},
      {0.004, "0.##", "0"},
      {-0.004, "0.##", "0"},
      {2, "#.0", "2.0"},
      {0.5, "#.0", ".5"},
      {9.97f, "f2", "9.97"},
      {0.25, "F1", "0.3"},
      {0.15f, "F1", "0.2"},
      {9.96, "F1", "10.0"},
      {0.96, "0.0", "1.0"},
      {0.06, "0.0", "0.1"},
      {12.5, "0.0秒", "12.5秒"},
      {1e9, "0", "1000000000"},
      {255, "x8", "000000ff"},
      {-1, "X", "FFFFFFFF"},
      {1.5e10, "", "15000000000"},
      {0.1f, "", "0.1"},
      {0, "", "0"},
      {1e-7, "", "0.0000001"},
      {"text", "00", "text"},
      {std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"},
  };
  for (auto& [number, how, text] : cases) EXPECT_EQ(formatNumber(number, how), text) << how;
}

TEST(Format, PutsValuesInTheirPlaces) {
  std::string name = "花";
  EXPECT_EQ(format("{1}枚の{0}", name, 3), "3枚の花");
  // A positive width pads on the left, a negative one on the right. Width counts characters, not
  // bytes: the flower takes three bytes, yet gets two blanks to fill three places.
  EXPECT_EQ(format("icon{0:00}|{0,3}|{0,-3}|{1,3}", 5, name), "icon05|  5|5  |  花");
  EXPECT_EQ(format("{{0}} {0}}}", 5), "{0} 5}");
  // A pattern with a broken or unknown place comes back unchanged instead of failing.
  for (auto* same : {"{1}", "{", "}", "{x}", "{0", "{0,x}", "{-1}", "{}", "{ {"})
    EXPECT_EQ(format(same, 5), same);
  EXPECT_EQ(format("a { {0}", 5), "a { 5");
  EXPECT_EQ(format("{0}"), "{0}");
  // Inserted values are not searched for places again, so the "{1}" that comes from the first
  // value stays.
  EXPECT_EQ(format("{1}{0}", std::vector<std::string>{"{1}", "b"}), "b{1}");
}

TEST(Date, IsWrittenByAPattern) {
  constexpr std::int64_t kTime = 1'583'020'984'056;  // still February in UTC
  struct {
    const char *pattern, *text;
  } cases[] = {
      {"yyyy/MM/dd HH:mm", "2020/03/01 09:03"},
      {"yyyy/MM/dd  HH:mm:ss", "2020/03/01  09:03:04"},
      {"yy/M/d H:m:s.fff", "20/3/1 9:3:4.056"},
      {"M月d日(ddd)", "3月1日(日)"},
      {"MMMM dddd", "3月 日曜日"},
      {"tth時", "午前9時"},
      {"'day' \\d", "day d"},
      {"", ""},
  };
  for (auto& [pattern, text] : cases) EXPECT_EQ(formatDate(dateTime(kTime), pattern), text);
  // 754,999 ms are 12 minutes and 34.999 seconds; the fraction is cut off, not rounded up to 35.
  EXPECT_EQ(formatDate(dateTime(754'999, TimeZone::Utc), "m:ss"), "12:34");
}

TEST(Date, KeepsToItsTimeZone) {
  EXPECT_EQ(dateTime(0), (DateTime{1970, 1, 1, 9}));
  // Times before 1970 have to round down, so that one millisecond earlier is the last one of 1969.
  EXPECT_EQ(dateTime(-1, TimeZone::Utc), (DateTime{1969, 12, 31, 23, 59, 59, 999}));

  const char* before = std::getenv("TZ");
  // Copied because setenv may invalidate the pointer; afterwards that only tells whether the
  // variable was set at all.
  std::string old = before ? before : "";
  // The rule is spelled out in full, with summer time from the second Sunday in March to the first
  // in November, so the result needs no zone database.
  setenv("TZ", "EST5EDT,M3.2.0,M11.1.0", 1);
  tzset();
  for (std::int64_t time : {1'500'000'000'123, 1'580'000'000'000, 0l}) {
    for (auto zone : {TimeZone::Japan, TimeZone::Utc, TimeZone::Device})
      EXPECT_EQ(unixMilliseconds(dateTime(time, zone), zone), time);
  }
  // 02:40 in UTC less four hours; the winter time below is 00:53 less five.
  EXPECT_EQ(dateTime(1'500'000'000'000, TimeZone::Device).hour, 22);  // summer time
  EXPECT_EQ(dateTime(1'580'000'000'000, TimeZone::Device).hour, 19);
  // An unset variable and an empty one can mean different zones, so each is restored as it was.
  before ? setenv("TZ", old.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(Arithmetic, RoundsHalvesToEven) {
  EXPECT_THAT((std::array{nearest(0.5f), nearest(1.5f), nearest(2.5f), nearest(-2.5f), nearest(2.6)}),
              ElementsAre(0, 2, 2, -2, 3));
  // These numbers are exact in binary and so are true halves; a number like 0.15 would lie
  // slightly to one side.
  EXPECT_EQ(roundEven(0.25f, 1), 0.2f);
  EXPECT_EQ(roundEven(0.75f, 1), 0.8f);
  EXPECT_EQ(roundEven(1.0625, 3), 1.062);
}

TEST(Arithmetic, StaysInRange) {
  constexpr int kMost = std::numeric_limits<int>::max(), kLeast = std::numeric_limits<int>::min();
  EXPECT_EQ(wrapped(std::int64_t{kMost} + 1), kLeast);
  // 31 * (2^31 - 1) is 31 * 2^31 - 31, and modulo 2^32 that leaves 2^31 - 31, which is kMost - 30.
  EXPECT_EQ(wrapped(std::int64_t{kMost} * 31), kMost - 30);
  EXPECT_THAT((std::array{truncated(-2.9f), truncated(3e9f), truncated(-3e9), truncated(std::nanf(""))}),
              ElementsAre(-2, kMost, kLeast, 0));
  EXPECT_EQ(truncated(2147483647.0), kMost);
}

TEST(Strings, AreTakenApart) {
  EXPECT_EQ(trim(" \r\n a b\t"), "a b");
  EXPECT_EQ(trim("  "), "");
  EXPECT_THAT(split("a,,b,", ','), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(split("", ','), ElementsAre(""));
  EXPECT_TRUE(equalIgnoringCase("Live.PNG", "liVe.png"));
  EXPECT_FALSE(equalIgnoringCase("live", "lives"));
  EXPECT_EQ(lowerCase("ÄB花"), "Äb花");
}

TEST(Codecs, GiveBackWhatTheyWereGiven) {
  std::string bytes;
  for (int i = 0; i < 256; ++i) bytes += static_cast<char>(i);
  // Lengths 0 to 3 cover each remainder of Base64's groups of three; 256 covers every byte value,
  // zero included.
  for (std::size_t length : {0, 1, 2, 3, 256}) {
    std::string text = bytes.substr(256 - length);
    EXPECT_EQ(unescapeUrl(escapeUrl(text)), text);
    EXPECT_EQ(gunzip(gzip(text)), text);
    EXPECT_EQ(unsqueeze(squeeze(text)), text);
    EXPECT_EQ(fromBase64(toBase64(text)).value_or(""), text);
  }
  EXPECT_EQ(escapeUrl("a b/花~"), "a%20b%2F%E8%8A%B1~");
  EXPECT_EQ(unescapeUrl("100%+%4"), "100%+%4");
  EXPECT_EQ(toBase64("talvi"), "dGFsdmk=");
  EXPECT_EQ(md5Text("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(Codecs, RefuseWhatIsDamaged) {
  for (auto* text : {"dGFsdmk", "dGF=dmk=", "dG Fsdm", "d===", "dGFs\ndmk=", "dGF*"})
    EXPECT_FALSE(fromBase64(text)) << text;
  std::string packed = gzip(std::string(100'000, 'a'));
  // The limit itself is still allowed; one byte less refuses.
  EXPECT_TRUE(gunzip(packed, 100'000));
  EXPECT_FALSE(gunzip(packed, 99'999));
  EXPECT_FALSE(gunzip(packed.substr(0, packed.size() - 1)));
  EXPECT_FALSE(gunzip("no gzip"));
  packed = squeeze(std::string(100'000, 'a'));
  EXPECT_TRUE(unsqueeze(packed, 100'000));
  EXPECT_FALSE(unsqueeze(packed, 99'999));
  EXPECT_FALSE(unsqueeze(packed.substr(0, packed.size() - 1)));
  EXPECT_FALSE(unsqueeze(""));
}

}  // namespace
}  // namespace platform
