/*
 * Checks with a table of catalogue entries that the number of purchases left and the line shown on
 * the shelf follow from the same counters.
 */
#include "game/shop/parts/purchase.h"

#include <gtest/gtest.h>

#include "framework/core/time.h"

namespace Vexa::Common::UI::Shop {
namespace {

TEST(PurchaseTest, LimitsAreToldAndKept) {
  // The expected date goes through the same conversion as the code under test, so the test doesn't
  // depend on how a date is written out.
  constexpr std::int64_t kEnd = 1'800'000'000'000;
  std::string until = "購入期限： " +
                      QRVFW::Common::Time::UnixTime::ConvertDateTimeString(kEnd, "yyyy/MM/dd  HH:mm") +
                      "まで";
  // The columns are the repeating limit, the sale's limit, its start and end, then the two
  // expected results. A limit of 0 beside a used count checks that the count is ignored.
  struct {
    int type, limit, used, termLimit, termUsed;
    std::int64_t start, end;
    int left;
    std::string line;
  } cases[] = {
      {1, 0, 4, 0, 0, 0, 0, -1, "購入制限：なし"}, {1, 2, 1, 0, 0, 0, 0, 1, " 日に2回（1/2）"},
      {2, 3, 3, 0, 0, 0, 0, 0, " 月に3回（3/3）"}, {3, 2, 0, 0, 0, 0, 0, 2, ""},
      {0, 0, 0, 0, 0, 0, 0, -1, "購入制限：なし"}, {0, 0, 0, 0, 0, 5, 0, -1, ""},
      {0, 0, 0, 0, 0, 5, kEnd, -1, until},         {0, 0, 1, 1, 1, 0, kEnd, 0, until + " 1回（1/1）"},
      {1, 5, 1, 3, 2, 0, 0, 1, " 日に5回（1/5）"},  // the nearer limit counts
      {1, 5, 7, 0, 0, 0, 0, 0, " 日に5回（7/5）"},  // it was higher once
  };
  for (auto& c : cases) {
    ::HttpRequest::ItemShop::SvCatalogList entry;
    entry.limit_type = c.type;
    entry.limit_num = c.limit, entry.user_limit_num = c.used;
    entry.term_limit_num = c.termLimit, entry.user_term_limit_num = c.termUsed;
    entry.term_start = c.start, entry.term_end = c.end;
    // The expected line is added to the message to tell which row failed.
    EXPECT_EQ(timesLeft(entry), c.left) << c.line;
    EXPECT_EQ(limitLine(entry), c.line);
  }
}

}  // namespace
}  // namespace Vexa::Common::UI::Shop
