/*
 * Tests the icon, the row and the opening together on a real page, with a small set of master
 * data. The fixture prepares the game context, creates the game and a row of three idols, and
 * collects in `chosen` what the row's callback reports. The tests then change an idol's parameters
 * or tap her button, let frames pass and look at which parts of the icon are active.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/icons/passion_production.h"
#include "game/minigame/common/mg_context.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using P = MGCharcterParam;
using platform::Callback;
using SkillIcon = MGCharaIcon::SkillIconType;

class CharaIconsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  CharaIconsTest() {
    // Game 7 is of type 1, whose `para` switches on parameters 1, 2 and 5. Its `plus_param` is 2,
    // which is among them, so the further mark has nothing new to show.
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"passion_max":300,"plus_param":2}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true]}]})");
    auto& play = MGContext::data();
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(7);
    play.SetMGUseCharDataList(std::vector<MGUseCharaData>(3));
    page = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Debug/Page");
    game = page->add<MGGameMain>();
    game->InitCommonGameData();
    bar = makeBar(3);
  }
  platform::Ref<MGCharaIconManager> makeBar(int unit) {
    auto idols = page->add<MGCharaManager>();
    for (int i = 0; i < unit; ++i) {
      auto idol = std::make_shared<MGCharData>();
      idol->mMGCharcterParam->Initialize(i, i, 0, {}, 1, "", {}, 0, game->mPassionMax);
      idols->AddCharData(idol);
    }
    auto made = platform::Templates::create("Prefabs/Scenes/MiniGame/Common/CharaIconBar", page)
                    ->component<MGCharaIconManager>();
    made->Initializ(idols, 1, Callback<int>::always([this](int no) { chosen.push_back(no); }),
                    game->mPassionMax);
    return made;
  }
  P& param(int i) { return *bar->Item(i)->mMGCharData->mMGCharcterParam; }
  void showAll() {
    // The row hides its icons in start(), so that has to run before they are switched on.
    frames(1);
    for (auto& icon : bar->mMGCharaIconList) icon->node().setActive(true);
    // The icons' own start() ends in AllReset(), which locks the buttons; tests call BtnOn() only
    // after this.
    frames(2);
  }
  bool shows(int i, const char* part) {
    return bar->Item(i)->node().find(std::string("card/") + part)->active();
  }

  platform::Ref<platform::Node> page;
  platform::Ref<MGGameMain> game;
  platform::Ref<MGCharaIconManager> bar;
  std::vector<int> chosen;
};

TEST_F(CharaIconsTest, AUnitOfAnySizeStandsInTheMiddle) {
  for (int unit : {1, 2, 3, 4, 5}) {
    auto row = makeBar(unit);
    float sum = 0;
    // Offsets from the row's own position cancel out when the icons stand evenly around it.
    for (auto& icon : row->mMGCharaIconList) sum += icon->node().position().x - row->node().position().x;
    EXPECT_NEAR(sum, 0, 0.1f) << unit;
  }
}

TEST_F(CharaIconsTest, OneIdolAtATimeIsChosen) {
  showAll();
  for (auto& icon : bar->mMGCharaIconList) icon->BtnOn();
  auto tap = [this](int i) { bar->Item(i)->component<platform::Button>()->click(); };
  // This tap must leave no trace: `chosen` is compared as a whole below, so a report from here
  // would show up as an extra 1.
  tap(1);
  EXPECT_EQ(bar->mSelectChara, -1);  // not yet
  bar->mIsEnable = true;
  tap(1);
  tap(2);
  EXPECT_THAT(chosen, testing::ElementsAre(1, 2));
  EXPECT_FALSE(shows(1, "select"));
  EXPECT_TRUE(shows(2, "select"));
  bar->UnselectReset();
  EXPECT_EQ(bar->mSelectChara, -1);
  EXPECT_FALSE(shows(2, "select"));
}

TEST_F(CharaIconsTest, AnIconTellsWhatIsInForceForHer) {
  showAll();
  auto buff = [](P::ParamType type) {
    return std::make_shared<P::BuffData>(type, P::BuffType::MUL, nullptr, 0.1f);
  };
  auto first = buff(P::PARAM1), further = buff(P::SUBPARAM);
  param(0).AddBuff(first);
  param(0).AddBuff(further);
  param(0).AddPattion(50);
  // The gauge halves its distance each frame, so from 0 to 0.5 it is within 0.008 after six
  // frames; the rest is room for the marks to come in.
  frames(20);
  EXPECT_TRUE(shows(0, "buffs/param1"));
  EXPECT_FALSE(shows(0, "buffs/further"));  // one of the main parameters, which has an icon
  EXPECT_FALSE(shows(0, "max"));
  EXPECT_NEAR(bar->GetPassionAmountList()[0], 0.5f, 0.01f);
  param(0).AddPattion(50);
  // One buff ends and the next comes while the mark is on its way out.
  param(0).BuffRest(first);
  param(0).DataInit();
  // Long enough for the mark to start leaving, so that the buff returns to a mark which is already
  // on its way out. It must then end up in "Stay" again, not hidden.
  frames(4);
  param(0).AddBuff(first);
  frames(30);
  auto mark = bar->Item(0)->node().find("card/buffs/param1")->component<platform::Animator>();
  EXPECT_TRUE(mark->current().isTag("Stay"));
  param(0).BuffRest(first);
  param(0).DataInit();
  frames(30);
  EXPECT_FALSE(shows(0, "buffs/param1"));
  EXPECT_TRUE(shows(0, "max"));
}

TEST_F(CharaIconsTest, TheOpeningPoursEachIdolsPassionIntoHerIcon) {
  for (float frame : {1 / 30.f, 0.7f}) {  // in a long one all that flies arrives at once
    SCOPED_TRACE(frame);
    // Takes away what the first round poured in, so both frame lengths start from zero.
    for (int i = 0; i < 3; ++i) param(i).AddPattion(-param(i).GetPassion());
    auto opening =
        platform::Templates::create("Prefabs/Scenes/MiniGame/Common/PassionProduction", &game->node())
            ->component<MGPassionProduction>();
    opening->Entry(bar, {4, 0, 9}, {0.12f, 1, 0}, game->mPassionMax);
    // The opening removes its own node at the end, which empties the reference and stops the loop.
    // The 300 frames are only a limit, 10 seconds at the shorter frame.
    for (int i = 0; i < 300 && opening; ++i) frames(1, frame);
    EXPECT_FALSE(opening);
    // The share of 0.12 travels as 0.05, 0.05 and 0.02, so this also checks that the smaller last
    // portion arrives.
    EXPECT_NEAR(param(0).GetPassion(), 12, 0.001f);
    EXPECT_NEAR(param(1).GetPassion(), 100, 0.001f);
    EXPECT_EQ(param(2).GetPassion(), 0);
    for (auto& icon : bar->mMGCharaIconList) {
      EXPECT_TRUE(icon->node().active());
      EXPECT_EQ(icon->node().localPosition(), platform::Vec3(0));
    }
  }
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
