/*
 * Checks how the game list is filled and how it scrolls. The first test turns ids into cells and
 * compares them as a string of digits. The second drags and taps a list made from its template,
 * then looks at the chosen cell and the resting place; its taps start from where the last drag
 * ended.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/modes/carousel.h"
#include "platform/core/rect.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {
namespace {

class ModesTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Odd ids aren't offered.
  static std::string cellsOf(std::initializer_list<int> ids) {
    Games games;
    for (int id : ids) {
      auto game = std::make_shared<SvMinigameData>();
      game->id = id;
      games.push_back(game);
    }
    std::string shown;
    for (auto& cell : MGMusicSelect::cellsOf(games)) {
      EXPECT_EQ(cell.dataid, static_cast<int>(shown.size()));
      // One digit for each cell, so ids have to stay below 10.
      shown += static_cast<char>('0' + cell.id);
    }
    return shown;
  }
};

TEST_F(ModesTest, AFewGamesFillTheListInWholeRounds) {
  addMasterData(R"({"Minigame":[{"id":1,"is_view":false}, {"id":2,"is_view":true}, {"id":4,"is_view":true},
                                {"id":6,"is_view":true}, {"id":8,"is_view":true}]})");
  // The games are repeated in whole rounds up to at least eight cells: one game gives 8, three
  // give 3 * 3 = 9, and nine stay nine.
  EXPECT_EQ(cellsOf({2}), "22222222");
  EXPECT_EQ(cellsOf({1, 2, 4, 6}), "246246246");
  EXPECT_EQ(cellsOf({2, 4, 6, 8, 2, 4, 6, 8, 2}), "246824682");
  EXPECT_EQ(cellsOf({1, 3}), "") << "one hidden, one unknown";
  EXPECT_EQ(cellsOf({}), "");
}

TEST_F(ModesTest, TheListRestsOnTheNearestGameAndHasNoEnds) {
  auto list = platform::Templates::create("Prefabs/Scenes/MiniGame/MGModeSelect/UI/games",
                                          QRVFW::uGUI::Manager::Root())
                  ->find("list/scroll");
  list->parent()->parent()->setActive(true);
  auto scroll = list->component<CustomScrollRect>();
  auto driver = list->component<ScrollManager>();
  driver->SellMax = 8;
  platform::Rect& content = *scroll->content()->rect();
  struct Case {
    float letGo;
    int chosen;
    float rest;
  };
  // Cell n rests at 10 + 150 * n, and the numbers go round after eight. Letting go at 1300 ends at
  // n = 9, which is 10 + 1350 = 1360 and cell 9 - 8 = 1; -65 ends at n = -1, which is -140 and
  // cell 7.
  for (auto [letGo, chosen, rest] : {Case{64, 0, 10},
                                     {65, 1, 160},
                                     {214, 1, 160},
                                     {215, 2, 310},
                                     {-64, 0, 10},
                                     {-65, 7, -140},
                                     {1300, 1, 1360}}) {
    platform::PointerEvent finger;
    scroll->onBeginDrag(finger);
    content.setAnchoredPosition({0, letGo});
    driver->update();
    scroll->onEndDrag(finger);
    for (int i = 0; i < 20; ++i) driver->update();
    EXPECT_EQ(driver->CurrentId(), chosen) << letGo;
    EXPECT_NEAR(content.anchoredPosition().y, rest, 0.1) << letGo;
  }
  // The list stands at n = 9. Cell 2 is one step on, at 10 + 1500 = 1510. From there cell 7 is
  // three steps back, at 1060, against five forward. Tapping it again moves nothing.
  for (auto [tapped, rest] : {std::pair{2, 1510}, {7, 1060}, {7, 1060}}) {  // from the second game
    RepertoirData cell;
    cell.dataid = tapped;
    driver->OnClickCell(cell);
    for (int i = 0; i < 20; ++i) driver->update();
    EXPECT_EQ(driver->CurrentId(), tapped);
    EXPECT_NEAR(content.anchoredPosition().y, rest, 0.1) << "the shorter way to " << tapped;
  }
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
