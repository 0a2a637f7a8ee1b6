/*
 * Drives the unit page with a fake server and small master data, and checks which idols it lists,
 * which one is chosen and where the next and previous steps lead. Each test lays out its data
 * first, starts the loading, lets frames pass with wait and only then looks at the result. The
 * logo loader is tested apart from the page.
 */
#include "game/idols/unit_page.h"

#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/data/testing/replies.h"
#include "game/idols/unit_logos.h"

namespace Vexa::Scenes::IdolInfo::UI {
namespace {

using platform::Node;

class UnitPageTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Each round lets outside work come in and then runs one frame, so that the screen can take it
  // up. A count of zero or less does nothing.
  static void wait(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(0.5);
      frames(1);
    }
  }
};

// The idols stand on the pages of their units, and follow one another over all of them.
TEST_F(UnitPageTest, AnIdolLeadsToHerPageAndToTheNextOne) {
  auto boot = Node::create("boot");
  boot->add<QRVFW::Common::Time::Manager>();
  Replies server(boot);
  server.says("CharaUnitList.do", "");
  addMasterData(R"({"Character":[{"id":1,"name":"汐音","alias":"a1"},{"id":2,"name":"つづみ","alias":"a2"},
                                 {"id":6,"name":"燈吾","alias":"b1"}]})");
  auto page = QRVFW::uGUI::Manager::Create<UnitInfoView>("Prefabs/Scenes/IdolInfo/UI/unit_page");
  std::vector<SubState> changes;
  page->Init({page.get(), [&](SubState next) { changes.push_back(next); }});
  EXPECT_FALSE(page->node().find("all")->active());

  auto data = std::make_shared<ViewData>();
  data->unitList = {{{1, 2}, 0}, {{6}, 1}};
  // The second round uses the same page and data, so anything that Clear or ClearSelectChara left
  // behind would show here.
  for (int visit = 0; visit < 2; ++visit) {
    page->Setup(data);
    wait(20);
    EXPECT_THAT(page->GetCharaIDList(), testing::ElementsAre(1, 2, 6));
    EXPECT_EQ(page->node().find("all/page/scroll/content")->children().size(), 2u);
    press("つづみ");
    EXPECT_EQ(std::pair(data->selectChara, page->GetSelectCharaID()), std::pair(2, 2));
    // Idol 2 is the last of her unit, so the next is 6 and the page moves on to 1 with her.
    page->OnClickNextChara();
    wait(40);
    EXPECT_EQ(std::pair(data->selectChara, data->selectPage), std::pair(6, 1));
    // 6 ends the whole list, so the next step wraps to 1, and the step back from there wraps to 6.
    page->OnClickNextChara();
    EXPECT_EQ(data->selectChara, 1);
    page->OnClickPrevChara();
    EXPECT_EQ(data->selectChara, 6);
    page->Clear();
    page->ClearSelectChara();
    EXPECT_EQ(std::pair(data->selectChara, page->GetSelectCharaID()), std::pair(0, -1));
  }
  // A round reports four changes, one press and three steps, so two rounds make 8. Clearing must
  // report none.
  EXPECT_EQ(changes, std::vector(8, SubState::IdolInfo));

  // The player leaves before the server has answered.
  page->Setup(data);
  page->Clear();
  // Twenty more frames give a late answer time to arrive; it must not build pages on a cleared
  // screen.
  wait(20);
  EXPECT_TRUE(page->node().find("all/page/scroll/content")->children().empty());
}

// The screen waits for the logos; a missing one must not keep it waiting.
TEST_F(UnitPageTest, ALogoThatCantBeHadIsLeftOut) {
  addMasterData(R"({"Character":[{"id":1,"unit_id":1},{"id":6,"unit_id":2}],
                    "Icon":[{"id":10002,"sub":1,"file":"lost"}]})");
  UnitLogos logos;
  logos.load("logos");
  wait(20);
  EXPECT_FALSE(logos.isLoading());
  EXPECT_EQ(logos.list(), UnitLogos::List(5));
}

}  // namespace
}  // namespace Vexa::Scenes::IdolInfo::UI
