/*
 * Holds each idol's file against the first idol's, so that both have words for the same occasions.
 */
#include "game/data/idol_ways.h"

#include <gmock/gmock.h>

#include "framework/living/acting.h"

namespace Vexa {
namespace {

// Whoever is new among the idols needs all that the first one has.
TEST(IdolWaysTest, EveryIdolHasWordsForEveryOccasion) {
  auto isWay = [](const IdolWays::Act& act) {
    return act.pose >= 1 && act.pose <= 4 && QRVFW::Living::Acting::get().number(act.expression) >= 0;
  };
  for (auto name : IdolCodes::kAll) {
    std::string code(name);
    auto& ways = IdolWays::of(code);
    EXPECT_TRUE(isWay(ways.alone)) << code;
    EXPECT_LT(ways.page_camera, 0) << code;
    EXPECT_EQ(ways.motions.size(), 10u) << code;
    for (auto& [occasion, act] : IdolWays::of(1).acts)
      EXPECT_FALSE(ways.when(occasion).text.empty()) << code << ' ' << occasion;
    // The loop above misses an occasion that the first idol lacks; this one goes the other way.
    for (auto& [occasion, act] : ways.acts) {
      EXPECT_TRUE(isWay(act)) << code << ' ' << occasion;
      EXPECT_FALSE(IdolWays::of(1).when(occasion).text.empty()) << code << " alone has " << occasion;
    }
  }
  // There are 18 codes, so 19 is the first unknown number and gets the silent Act.
  EXPECT_EQ(IdolWays::of(19).when("name").text, "");
}

}  // namespace
}  // namespace Vexa
