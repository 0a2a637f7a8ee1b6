/*
 * Runs the mini-game effects on a debug page, stepping frames and checking what is shown, told or
 * played in between and at the end. The expected values rest on frames of about a thirtieth of a
 * second, so a change of an effect's timing moves the counts given to frames(). Effects are made
 * under `page`, from stored templates or from ones written in the test.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/common/cues.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/effects/fade.h"
#include "game/minigame/common/effects/score_effect.h"
#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/effects/timed_sounds.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using platform::Callback;
using platform::Node;

class EffectsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Creates the template under `page` and returns its component of type T.
  template <class T>
  platform::Ref<T> make(const char* path) {
    return platform::Templates::create(path, page)->component<T>();
  }
  // Owns the root of a template read from text, because Node::copy gets just a raw pointer to it.
  std::shared_ptr<Node> template_;
  platform::Ref<Node> page = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Debug/Page");
};

// The singer brings 100 and 30, the silent idol nothing. The callback must not come while the
// numbers are still up, and afterwards the effect removes itself and its numbers.
TEST_F(EffectsTest, AScoringShowsEachIdolsPointsThenTellsTheTotal) {
  int told = 0;
  auto effect = make<ScoreEffect>("Prefabs/Scenes/MiniGame/Common/ScoreEffect");
  ScoreEffect::Data silent{}, singer{};
  singer.mNum = 100, singer.mNumPassion = 30;
  effect->SetData({singer, silent}, 130, Callback<int>::always([&](int total) { told = total; }), 2, true,
                  20);
  auto numbers = [&] { return page->componentsBelow<ScoreNumEffect>().size(); };
  frames(29);  // cheers
  EXPECT_EQ(numbers(), 0u);
  frames(10);
  EXPECT_EQ(numbers(), 1u);  // who has no points shows none
  frames(32);
  // Matches the singer's mNum of 100 plus her mNumPassion of 30.
  EXPECT_EQ(textAt(page->componentsBelow<ScoreNumEffect>().front()->node(), "number/txt"), "130");
  EXPECT_EQ(told, 0);
  frames(60);
  // The 130 passed in and the last argument, 20, together.
  EXPECT_EQ(told, 150);
  EXPECT_FALSE(effect);
  EXPECT_EQ(numbers(), 0u);
}

TEST_F(EffectsTest, ASpecialAppealScoresItsShareOfWhatTheUnitHas) {
  addMasterData(R"({"LinkSkill":[{"id":4,"name":"灯台","rarity":1,"score_value":140,"value_up":5}]})");
  auto icons = make<MGCharaIconManager>("Prefabs/Scenes/MiniGame/Common/CharaIconBar");
  // Level 1 takes 140%: 12345 becomes 17283. Each further level adds 5 points, so level 3 takes
  // 150%, and 18517.5 is cut to 18517. Without a skill the score counts tenfold, and 2000000000
  // stops at the largest int instead of overflowing.
  struct Case {
    int skill, level, score, gains;
  } cases[] = {
      {4, 1, 12345, 17283}, {4, 3, 12345, 18517}, {0, 0, 12345, 123450}, {0, 0, 2000000000, 2147483647}};
  for (auto& each : cases) {
    auto window = make<MGSpAppealWindow>("Prefabs/UI/MG/MG_SpAppeal_window02");
    window->SetData(icons, each.skill, each.level);
    EXPECT_EQ(textAt(window->node(), "call/name_1"), each.skill ? "灯台Lv" + std::to_string(each.level) : "");
    EXPECT_EQ(window->PopScore(each.score), each.gains);
    window->Out();
  }
}

TEST_F(EffectsTest, SoundsOfATemplateComeInTheirTime) {
  std::string heard;
  int log = platform::Log::subscribe([&](auto& line) {
    // Cuts the eight characters of "Play SE[" and keeps the closing bracket, which parts the
    // sounds in `heard`.
    if (line.message.starts_with("Play SE[")) heard += line.message.substr(8);
  });
  platform::Templates::read("sounds", R"(<node name="sounds" namespace="Vexa.Scenes.MiniGame.Common">
      <MGEffectSE><mSETimeDataMiniGame><item mTime="0.5" mSENo="SE_20_0073"/></mSETimeDataMiniGame>
                  <mSETimeDataSE><item mTime="0.2" mSENo="SE_00_0002"/></mSETimeDataSE></MGEffectSE>
      <ParticleSE><mSESet><item mTime="0.4"/><item mTime="9"/></mSESet></ParticleSE></node>)",
                            [&](std::shared_ptr<Node> root) { template_ = std::move(root); });
  auto sounds = Node::copy(template_.get(), page);
  // Added with time 0, so it is due in the first frame, ahead of the template's own sounds.
  sounds->component<MGEffectSE>()->AddEffect(0, Vexa::Sound::SE::SE_00_0001);
  frames(1);
  EXPECT_EQ(heard, "SE:SE_00_0001]");
  // About 0.57 seconds in all, past 0.2 and 0.5. The order heard follows the times, not the order
  // of the lists in the template.
  frames(16);
  EXPECT_EQ(heard, "SE:SE_00_0001]SE:SE_00_0002]MINIGAME:SE_20_0073]");
  // The entry at 0.4 has been used up and the one at 9 still waits.
  EXPECT_EQ(sounds->component<ParticleSE>()->mSESet.size(), 1u);
  // The subscriber refers to the local `heard`, so it must go before the test returns.
  platform::Log::unsubscribe(log);
}

TEST_F(EffectsTest, AFadeStaysClosedForAMomentBeforeItOpens) {
  auto screen = platform::Templates::create("Prefabs/UI/Common/piece/gauge", page);  // any picture
  auto fade = screen->add<MGFade>();
  // Set before the first frame, so that start() already sees Out and begins covered.
  fade->ModeChange(MGFade::Mode::Out);
  auto alpha = [&] { return screen->component<platform::Image>()->color().a; };
  // The count has gone from 1 to about 0.53, still above the fade time of 0.5, so the picture is
  // opaque.
  frames(14);
  EXPECT_FLOAT_EQ(alpha(), 1);
  // After 22 frames about 0.27 seconds are left, and 0.27 / 0.5 is close to one half.
  frames(8);
  EXPECT_NEAR(alpha(), 0.5f, 0.1f);
  frames(10);
  EXPECT_EQ(alpha(), 0);
  fade->ModeChange(MGFade::Mode::In);
  frames(16);
  EXPECT_FLOAT_EQ(alpha(), 1);
}

TEST_F(EffectsTest, AWipeClosesHoldsAndOpens) {
  platform::Ref<MGWipeCamera> wipe;
  platform::Templates::read("wipe", R"(<node name="wipe" namespace="Vexa.Scenes.MiniGame.Common">
      <MGWipeCamera mFadeEffectPre="template:Prefabs/Scenes/MiniGame/Common/Wipe"/></node>)",
                            [&](std::shared_ptr<Node> root) { template_ = std::move(root); });
  wipe = Node::copy(template_.get(), page)->component<MGWipeCamera>();
  EXPECT_TRUE(wipe->IsFadeIn());
  wipe->FadeOut();
  // Six frames are too few for the closing to reach its held state; the same holds for the opening
  // below.
  frames(6);
  EXPECT_FALSE(wipe->IsFadeOut());
  frames(60);
  EXPECT_TRUE(wipe->IsFadeOut());
  wipe->FadeIn();
  frames(6);
  EXPECT_FALSE(wipe->IsFadeIn());
  frames(10);
  EXPECT_TRUE(wipe->IsFadeIn());
  // Opening ends with the wipe's copy removed, so nothing stays over the picture.
  EXPECT_TRUE(wipe->node().children().empty());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
