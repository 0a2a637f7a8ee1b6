/*
 * Pins down what callers of Array, OrderedMap and Random may rely on: null against empty, bounds
 * that throw, the order of walking, and rolls that repeat for a seed. One test copies a tracked
 * object by its field list, with a Remap that tells which references move to the copy. The random
 * test seeds the generator itself, so it doesn't depend on what ran before.
 */
#include <gmock/gmock.h>

#include "platform/values/array.h"
#include "platform/values/ordered_map.h"
#include "platform/values/random.h"

namespace platform {
namespace {
using testing::ElementsAre;
using testing::Pair;

TEST(Array, TellsNullFromEmpty) {
  Array<int> list;
  EXPECT_TRUE(list.isNull());
  for (int item : list) ADD_FAILURE() << item;
  EXPECT_EQ(list.size(), 0u);
  EXPECT_THROW(list.back(), std::out_of_range);

  list.clear();
  EXPECT_FALSE(list.isNull());
  EXPECT_NE(list, Array<int>());
  // The 0 is taken as a count, which makes an empty list, and not as a null pointer.
  EXPECT_EQ(list, Array<int>(0));
  list = nullptr;
  EXPECT_TRUE(list.isNull());
  list.push_back(1);
  EXPECT_FALSE(list.isNull());
}

TEST(Array, IsUsedLikeAVector) {
  Array<std::string> list = {"b", "d"};
  list.insert(list.begin(), "a");
  list.insert(list.begin() + 2, "c");
  list.emplace_back("e");
  EXPECT_THAT(list, ElementsAre("a", "b", "c", "d", "e"));
  list.erase(list.begin() + 1);
  list.pop_back();
  EXPECT_EQ(erase_if(list, [](auto& item) { return item == "a"; }), 1u);
  EXPECT_THAT(list, ElementsAre("c", "d"));
  // -1 turns into the largest index, so the one bounds check catches it too.
  EXPECT_THROW(list[-1], std::out_of_range);

  Array<bool> flags(2);
  // A std::vector<bool> could not hand out this reference; the cells behind it are whole objects.
  bool& last = flags.emplace_back(true);
  last = !last;
  flags[0] = true;
  EXPECT_THAT(flags, ElementsAre(true, false, false));
}

struct Row : Tracked {
  FIELDS(numbers, others, missing)
  Array<int> numbers, missing;
  Array<Ref<Row>> others;
};

TEST(Array, IsCopiedWithItsObject) {
  Row row, copy, stranger;
  row.numbers = {1, 2};
  row.others = {&row, &stranger, nullptr};
  // Filled first, to show that copying a null list wipes what was there.
  copy.missing = {3};
  Remap remap;
  remap.add(&row, &copy);
  copyFields(row, copy, remap);
  EXPECT_EQ(copy.numbers, row.numbers);
  EXPECT_TRUE(copy.missing.isNull());
  // Only row is in the remap, so the stranger and the null stay as they are.
  EXPECT_THAT(copy.others, ElementsAre(&copy, &stranger, nullptr));
}

TEST(OrderedMap, IsWalkedInTheOrderOfAdding) {
  OrderedMap<std::string, int> map = {{"c", 1}, {"a", 2}, {"b", 3}};
  map["c"] = 4;
  EXPECT_THAT(map, ElementsAre(Pair("c", 4), Pair("a", 2), Pair("b", 3)));
  EXPECT_TRUE(map.remove("a"));
  EXPECT_FALSE(map.remove("a"));
  EXPECT_EQ(map.find("a"), nullptr);
  EXPECT_THROW(map.at("a"), std::out_of_range);
  map["a"] = 5;
  EXPECT_THAT(map, ElementsAre(Pair("c", 4), Pair("b", 3), Pair("a", 5)));
  EXPECT_EQ(map.at("b"), 3);
}

TEST(OrderedMap, FindsEachOfManyKeys) {
  OrderedMap<int, int> map;
  // Multiples of 4096 share their low 12 bits, which would crowd them into few slots if the hash
  // were not spread.
  for (int i = 0; i < 5000; ++i) map[i * 4096] = i;
  EXPECT_EQ(map.removeIf([](auto& entry) { return entry.second % 2 == 1; }), 2500u);
  for (int i = 0; i < 5000; ++i) {
    auto* found = map.find(i * 4096);
    ASSERT_EQ(found != nullptr, i % 2 == 0) << i;
    ASSERT_EQ(found ? *found : i, i);
  }
  map.clear();
  EXPECT_FALSE(map.contains(0));
}

TEST(Random, RepeatsWhatItWasSeededFor) {
  auto roll = [] {
    Random::seed(7);
    Array<int> rolls;
    for (int i = 0; i < 1000; ++i) rolls.push_back(Random::range(-1, 2));
    return rolls;
  };
  auto rolls = roll();
  EXPECT_EQ(rolls, roll());
  // The upper bound 2 is left out, so each of the three sides is due about 333 times.
  for (int side : {-1, 0, 1}) EXPECT_GT(std::ranges::count(rolls, side), 250);
  EXPECT_EQ(std::ranges::max(rolls), 1);
  EXPECT_EQ(Random::range(5, 5), 5);

  Array<int> cards = {1, 2, 3, 4, 5, 6, 7, 8};
  Random::shuffle(cards);
  EXPECT_THAT(cards, testing::UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
  EXPECT_FALSE(std::ranges::is_sorted(cards));
}

}  // namespace
}  // namespace platform
