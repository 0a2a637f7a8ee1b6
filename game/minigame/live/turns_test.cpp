/*
 * Plays parts of a song on the fixture's game and checks the reaction, the passion, the recorded
 * scores and who asks. A part is begun through ItemSequenceStart and GamaProc, after which a test
 * gives an item or lets the time run out and advances some frames for the delayed steps.
 */
#include <gmock/gmock.h>

#include "game/minigame/live/testing/live_test.h"
#include "platform/values/random.h"

namespace Vexa::Scenes::MiniGame::MG00 {
namespace {

using Common::CharReactionType;
using testing::ElementsAre;

class TurnsTest : public LiveTest {
 protected:
  // Begins a part of the song; she then asks for `wish`.
  void part(int chara, int wish) {
    game->ItemSequenceStart(1);
    // This call draws random wishes, so the wanted one can be set only after it.
    game->GamaProc();
    (*game->mMGCharaManager)[chara]->mEmotionStatus = static_cast<EmotionStatus>(wish);
  }
  CharReactionType give(int chara, int item) {
    Common::MGItemData data;
    data.mIconNo = data.mIconID = item;
    return game->UseItem(chara, data).second;
  }
};

TEST_F(TurnsTest, SheIsGladOfWhatSheAskedFor) {
  // Four is one past the last reaction, so UseItem ignores it just as it ignores -1.
  constexpr int kNothing = 3, kNoPromise = 4;
  struct Case {
    int wish, item, promised;
    CharReactionType reaction;
    float passion;  // 100 is the most; 30 % and 5, 20 % and 3, 12 % and 2, then nothing
  };
  for (auto& [wish, item, promised, reaction, passion] :
       {Case{0, 0, kNoPromise, CharReactionType::Excellent, 35},
        {0, 1, kNoPromise, CharReactionType::Good, 23},
        {kNothing, 2, kNoPromise, CharReactionType::OK, 14},
        {2, 1, 0, CharReactionType::Excellent, 35},
        {2, 2, 3, CharReactionType::Bad, 0},
        {2, 2, -1, CharReactionType::Excellent, 35}}) {
    SCOPED_TRACE(testing::Message() << wish << " " << item << " " << promised);
    auto& idol = *game->mMGCharaManager->Item(1)->mMGCharcterParam;
    // The cases share one idol, so her passion goes back to 0 before each; otherwise the gains
    // would add up.
    idol.AddPattion(-idol.GetPassion());
    idol.mBoolParamtor[0] = promised;
    part(1, wish);
    EXPECT_EQ(give(1, item), reaction);
    EXPECT_EQ(give(2, item), CharReactionType::Non);  // one item a part
    frames(2);
    EXPECT_FLOAT_EQ(idol.GetPassion(), passion);
    EXPECT_EQ(actions().back().reactionType, static_cast<int>(reaction));
    EXPECT_EQ(actions().back().charId, 2);
  }
}

// Parameters 420 and 160; passion adds half at its height, below that a quarter of its share.
TEST_F(TurnsTest, TheWholeUnitScores) {
  for (auto [idol, passion] : {std::pair{0, 100.f}, {1, 50.f}, {2, 0.f}})
    game->mMGCharaManager->Item(idol)->mMGCharcterParam->AddPattion(passion);
  part(3, 0);
  game->TimeUp(0);
  frames(2);
  auto& scored = actions().at(0);
  EXPECT_THAT(scored.getScoreList, ElementsAre(420, 420, 420, 420, 420));
  EXPECT_THAT(scored.subParamScoreList, ElementsAre(160, 160, 160, 160, 160));
  // Idol 0 has full passion and gets half of 420 + 160, which is 290. Idol 1 has half of it: 580 *
  // 0.5 * 0.25 is 72.5, cut to 72. Together they make the 362 in the total, and idol 1 ends with
  // 580 + 72 = 652.
  EXPECT_THAT(scored.passionScoreList, ElementsAre(290, 72, 0, 0, 0));
  EXPECT_EQ(scored.getTotalScore, 5 * 580 + 362);
  EXPECT_EQ(game->mMGCharaManager->Item(1)->mScore(), 652);
  EXPECT_EQ(scored.reactionType, static_cast<int>(CharReactionType::Non));
}

TEST_F(TurnsTest, SomebodyAlwaysAsks) {
  constexpr int kParts = 600;
  platform::Random::seed(7);
  game->mSeqenceBar->SequenceStart();
  frames(40);  // a part for parameter 1 has begun, which the first idol's place favours
  ASSERT_EQ(game->mSeqenceBar->GetSeqType(), 1);
  std::array<int, 5> asked{};
  for (int i = 0; i < kParts; ++i) {
    // The fixed wish changes only her emotion; the mIsActiv counted below is still the one that
    // was drawn.
    part(0, 0);
    int all = 0;
    for (int idol = 0; idol < 5; ++idol) {
      bool asks = (*game->mMGCharaManager)[idol]->mProposingData->mIsActiv;
      asked[idol] += asks;
      all += asks;
    }
    EXPECT_GE(all, 1);
  }
  // Slightly above the table's 0.6 and 0.3, because a part in which nobody asks forces one idol
  // to. The expected counts are 366 and 192 of 600, each with 40 to spare.
  EXPECT_NEAR(asked[0], kParts * 0.61, 40);
  EXPECT_NEAR(asked[1], kParts * 0.32, 40);

  // Effect type 101 is the one requestItems looks for; with it the draw no longer matters.
  MGContext::data().UseItemList = {boost(101, 1)};
  part(0, 0);
  for (int idol = 0; idol < 5; ++idol) EXPECT_TRUE((*game->mMGCharaManager)[idol]->mProposingData->mIsActiv);
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG00
