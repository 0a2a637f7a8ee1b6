/*
 * Checks the state that a play carries: which game it belongs to, the times of a song, the waits,
 * and where a prefab is looked for. The fixture works on the shared data of MGContext, so it
 * resets the loop before and after each test.
 */
#include <gmock/gmock.h>

#include "game/common/common_load.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/mg_context.h"

namespace Vexa {
namespace {

using platform::Callback;
using platform::Loop;
using testing::ElementsAre;

class MiniGameState : public testing::Test {
 protected:
  MiniGameState() {
    // The reference below is bound before this runs, and outlasts the reset because the data is
    // emptied in place.
    Loop::reset();
    addMasterData(R"({"Minigame":[{"id":7,"type":1,"plus_param":5},{"id":8,"type":1,"plus_param":6}],
                      "MinigameType":[{"type":1,"para":[false,true,true,true,false]}]})");
  }
  ~MiniGameState() override { Loop::reset(); }
  MiniGameDataManager& data = MGContext::data();
};

TEST_F(MiniGameState, BelongsToItsChapterUntilTheResultIsLeft) {
  int ended = 0;
  // Set outside a chapter, so this is the player's own game, which has to be back when the
  // chapter's play has ended.
  data.SetGameId(8);
  data.SetAdvFlg(true, Callback<>::always([&] { ++ended; }), true);
  data.SetGameId(7);
  EXPECT_EQ(data.GetGameId(), 7);
  EXPECT_THAT(data.UseParamList, ElementsAre(1, 2, 3, 5));
  data.SetGameId(0);
  EXPECT_EQ(data.UseParamList.size(), 4u);
  data.OnEndResultAct();
  // The act was dropped by the first call, so this one does nothing.
  data.OnEndResultAct();
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(data.GetGameId(), 8);
}

TEST_F(MiniGameState, KnowsWhenPartsOfASongBegin) {
  data.SetLiveTimingData({1, 2}, {3, 10, 20, 30, 40});
  EXPECT_EQ(data.liveTimingData.mStartSec, 3);
  EXPECT_THAT(data.liveTimingData.mParamSecList, ElementsAre(10, 20));
  EXPECT_EQ(data.liveTimingData.mSpSec, 30);
  EXPECT_EQ(data.liveTimingData.mEndSec, 40);
  // Too few times also clear the song before.
  data.SetLiveTimingData({1, 2}, {3});
  EXPECT_TRUE(data.liveTimingData.mParamList.empty());
}

TEST_F(MiniGameState, ASpedUpGameDoesNotWait) {
  int called = 0;
  auto context = MGContext::Get();
  auto count = Callback<>::always([&] { ++called; });
  context->startRoutine(MiniGameDataManager::GameWaitSeconds(0.25f, count));
  MiniGameDataManager::IsSpeedUp = true;
  // Started while the flag is up, so its nine seconds are skipped; the wait begun before goes on.
  context->startRoutine(MiniGameDataManager::GameWaitSeconds(9, count));
  MiniGameDataManager::IsSpeedUp = false;
  EXPECT_EQ(called, 1);
  // Two frames make 0.2 of the 0.25 seconds.
  for (int i = 0; i < 2; ++i) Loop::frame(0.1f);
  EXPECT_EQ(called, 1);
  for (int i = 0; i < 3; ++i) Loop::frame(0.1f);
  EXPECT_EQ(called, 2);
  context->startRoutine(
      MiniGameDataManager::WaitSeconds(0, 7, Callback<int>::always([&](int id) { called = id; })));
  Loop::frame(0.1f);
  EXPECT_EQ(called, 7);
}

TEST_F(MiniGameState, AThingIsLookedForWhereItIsMeantToBe) {
  using Node = platform::Ref<platform::Node>;
  for (auto [type, isThere] : {std::pair{LoadType::LoadAuto, true},
                               {LoadType::LoadResources, true},
                               {LoadType::LoadAssetBundle, false},
                               {LoadType::LoadAssetAtPath, false}}) {
    int found = 0, failed = 0;
    MGCommonLoad<platform::Node>("Prefabs/Scenes/MiniGame/Common/Wipe", {},
                                 Callback<Node>::always([&](const Node& one) { found += bool(one); }),
                                 Callback<>::always([&] { ++failed; }), type);
    // No frame runs in between, so one of the two callbacks must have been called before
    // MGCommonLoad returned, and not both.
    EXPECT_EQ(found, isThere);
    EXPECT_EQ(failed, !isThere);
  }
}

}  // namespace
}  // namespace Vexa
