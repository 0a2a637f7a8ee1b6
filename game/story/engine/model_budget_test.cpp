#include "game/story/engine/model_budget.h"

#include <gtest/gtest.h>

using Vexa::Scenes::Drama::ModelBudget;

// The casts of real stories are all held, so only this sees the rest.
TEST(ModelBudget, TheLeastNeededGoesForWhoComes) {
  ModelBudget budget;
  budget.begin();
  int count = static_cast<int>(ModelBudget::L2DMODEL_ONMEMORY_PRELOAD_NUM);
  for (int i = 0; i < count; ++i) EXPECT_TRUE(budget.take("m" + std::to_string(i), i));
  for (int i = 0; i < 10; ++i) EXPECT_FALSE(budget.take("late" + std::to_string(i), 2000 + i));

  // One that waits joins with each who is shown, until there are too many.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(budget.shown("m500", 500), "");
  EXPECT_EQ(budget.shown("m500", 500), "m0");
  budget.hidden("m500", 0);
  EXPECT_EQ(budget.shown("m501", 501), "m500");
  EXPECT_FALSE(budget.holds("m500"));
  EXPECT_TRUE(budget.holds("late6"));
  // Nobody goes who is still to come.
  EXPECT_EQ(budget.shown("m502", 0), "");
}
