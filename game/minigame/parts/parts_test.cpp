/*
 * Checks the star row and the info window as the player would see them. Each test has a helper
 * that sets up the widget, reads the nodes that are active and packs them into one string, so an
 * expectation compares a whole state at once.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/minigame/parts/difficulty.h"
#include "game/minigame/parts/info_window.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {
namespace {

class MiniGamePartsTest : public QRVFW::uGUI::ScreenTest {};

TEST_F(MiniGamePartsTest, StarsTellHowHardAGameIs) {
  auto row = platform::Templates::create("Prefabs/Scenes/MiniGame/MGModeSelect/piece/difficulty",
                                         QRVFW::uGUI::Manager::Root());
  // * lit, x lit and locked, . unlit
  auto stars = [&](int difficulty, int max, bool locked) {
    row->component<Difficulty>()->OnSetDifficulty(difficulty, max, locked);
    std::string shown;
    for (auto* star : row->children()) {
      if (!star->active()) continue;
      bool lit = star->find("01_on")->active();
      // On and off have to be opposites on each star that is shown.
      EXPECT_NE(lit, star->find("01_off")->active());
      shown += star->find("01_lock")->active() ? 'x' : lit ? '*' : '.';
    }
    return shown;
  };
  EXPECT_EQ(stars(3, 5, false), "***..");
  EXPECT_EQ(stars(3, 5, true), "xxx..");
  // Five stars in four places: the fifth is hidden, so the loop skips it and the string has four
  // signs.
  EXPECT_EQ(stars(5, 4, false), "****");
}

TEST_F(MiniGamePartsTest, TheWindowTellsOfASongOrAStory) {
  auto shows = [](int type, int roles) {
    MGSelectInfoView::Game game;
    game.type = type;
    game.chara_max = roles;
    game.lyricist = "硯", game.composer = "汐音", game.arranger = "はっか";
    game.story = "猫が消えた。";
    game.cast1 = "探偵", game.cast_param1 = 4, game.cast1_chara = "とばり";
    // The second role has no role name and a parameter of 99, and its row must still appear with
    // the idol.
    game.cast2_chara = "硯", game.cast_param2 = 99;
    auto window = MGSelectInfoView::Create(game, {});
    if (!window) return std::string("none");
    auto& node = window->node();
    std::string shown;
    // Each row adds its idol and a comma, so the string also tells how many rows were made and in
    // which order.
    for (auto& row : node.componentsBelow<MGSelectInfoItem>()) shown += textAt(row->node(), "idol") + ",";
    if (node.find("story")->active()) shown += textAt(*node.find("story/view/content"), "txt");
    if (node.find("live")->active()) shown += textAt(node, "live/credits/txt");
    window->Dispose();
    frames(1);
    return shown;
  };
  // Type 1 is a song: two rows, then the credits, and no story although the game has one.
  EXPECT_EQ(shows(1, 2), "とばり,硯,作詞者　：　硯\n作曲者　：　汐音\n編曲者　：　はっか");
  // One role is asked for here, so the second idol must be missing. Type 3 shares the layout and
  // gives the same string.
  EXPECT_EQ(shows(2, 1), "とばり,猫が消えた。");
  EXPECT_EQ(shows(3, 1), "とばり,猫が消えた。");
  // Type 4 has no title, so Create returns no window.
  EXPECT_EQ(shows(4, 1), "none");
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
