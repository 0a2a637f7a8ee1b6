/*
 * Tests the catching on the game's own layout, without idols. The fixture builds the screen from
 * its template, switches the scene's own steps off and starts the game through begin; the tests
 * then feed drags and clicks or let frames pass, and look at the row of frames and the counts of
 * requests. The last test removes that screen and runs the ending scene's template on its own.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/minigame/variety/appeal/appeal_scene.h"
#include "game/minigame/variety/appeal/rehearsal.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {
namespace {

using platform::Node;
using platform::Ref;
using platform::Vec3;

// The game's own screen, with frames but nobody in them.
class CatchingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  CatchingTest() {
    screen = platform::Templates::create("Prefabs/Scenes/MiniGame/MG02/AppealChance/MG02AppealChanceScene",
                                         QRVFW::uGUI::Manager::Root());
    // Its update would walk through the introduction and the countdowns; here begin starts the
    // game directly.
    screen->component<MG02AppealChanceScene>()->setEnabled(false);
    area = screen->find("area");
    frames_ = area->find("boats")->component<CharaList::MG02CharaFrameList>();
    game = screen->find("game")->component<AppealChanceManager>();
    requests = area->find("requests")->component<Item::ItemManager>();
    idols = Node::create("idols")->add<MG02CharaManager>();
    frames_->node().setActive(true);
  }
  void begin(int count) {
    // The frames come first, since the game is handed them and looks them up by index.
    frames_->OnInitialize(count, area);
    game->OnInitialize(idols, frames_, count, area);
  }
  float row() const { return frames_->CharactersParent->position().x; }

  Ref<Node> screen, area;
  Ref<CharaList::MG02CharaFrameList> frames_;
  Ref<AppealChanceManager> game;
  Ref<Item::ItemManager> requests;
  Ref<MG02CharaManager> idols;
};

TEST_F(CatchingTest, TheRowFollowsTheFingerAndStaysOnTheScreen) {
  begin(2);
  float width = frames_->GetFrame(0)->Area().rect()->width();
  EXPECT_FLOAT_EQ(frames_->GetFrame(1)->node().position().x - frames_->GetFrame(0)->node().position().x,
                  width);
  EXPECT_NEAR(row(), 0, 1);
  platform::InputFeed::drag({667, 200}, {900, 200}, 6);
  frames(20);
  EXPECT_NEAR(row(), 900 - 667, 1);
  platform::InputFeed::drag({900, 200}, {1330, 200}, 6);
  frames(20);
  // The finger goes 430 further, which would make 663, but the row stops when its right end meets
  // the edge: two frames reach one width from the centre, and the edge is at 667.
  EXPECT_NEAR(row(), 667 - width, 1);
  platform::EventSystem::click(screen->find("panel/left"));
  frames(10);
  EXPECT_LT(row(), 667 - width - 100);
}

// Whatever lies between two frames is caught by one of them, and what is caught can't fall out as well.
TEST_F(CatchingTest, EveryRequestCountsOnce) {
  requests->itemNum = 12;
  requests->specialItemNum = 2;
  begin(5);
  // The limit turns a game that never ends into a failure instead of a hang.
  int steps = 0;
  while (!game->OnFinish() && ++steps < 3000) frames(1);
  EXPECT_LT(steps, 3000);
  EXPECT_GT(requests->getNum, 0);
  EXPECT_LE(requests->getNum, 14);
  EXPECT_LE(requests->getSpecialNum, 2);
  EXPECT_TRUE(requests->node().children().empty());
  EXPECT_FALSE(requests->OnItemDelete(3)) << "it has gone";
}

TEST_F(CatchingTest, CanBeRehearsedWithoutAShow) {
  using Ending::MG02EndingScene;
  // The rehearsal brings its own screen.
  screen->remove();
  auto rehearsal = platform::Templates::create("Prefabs/Scenes/MiniGame/MG02/Ending/MG02EndingScene",
                                               QRVFW::uGUI::Manager::Root())
                       ->component<MG02EndingScene>();
  frames(150);  // both countdowns
  EXPECT_EQ(rehearsal->state, MG02EndingScene::eState::GamePlaying);
  EXPECT_TRUE(rehearsal->node().find("area/boats/row/charaFrame_item_5"));
  EXPECT_FALSE(rehearsal->node().find("area/requests")->children().empty());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
