/*
 * Checks the mission screen by giving it made-up missions and reading back the texts, buttons and
 * nodes it has built from them. The fixture creates the view anew for each test, and show replaces
 * the whole list and lets two frames pass before anything is read. Calls of show within one test
 * work on the same view, so they also check that nothing is left over from the list before.
 */
#include <gmock/gmock.h>

#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/rewards/missions/mission_view.h"

namespace Vexa::Scenes::Mission::UI {
namespace {

using QRVFW::Server::GameDef;
using testing::ElementsAre;
using testing::IsEmpty;

enum { kNovice = 1, kDaily = 2, kEvent = 6 };
enum {
  kOpen = GameDef::MISSION_STATE_RUNTIME,
  kCleared = GameDef::MISSION_STATE_CLEARED,
  kReceived = GameDef::MISSION_STATE_COMPLETE
};

class MissionViewTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Without val and max a mission stands at 0 of 1. Its name is its id as text, by which the tests
  // recognise its row.
  static Mission mission(int id, int tab, int state, int val = 0, int max = 1) {
    auto made = std::make_shared<::HttpRequest::Home::SvHomeMission>();
    made->id = id, made->tab = tab, made->state = state, made->val = val, made->max = max;
    made->name = std::to_string(id);
    return made;
  }
  void show(std::initializer_list<Mission> missions) {
    Missions list(0);
    for (auto& one : missions) list.push_back(one);
    view->SetMissionList(list);
    frames(2);
  }
  // Reads one text from each child of parent, in their order, so a leftover row or tab would show
  // up as a surplus entry. Every child must have the given path with a Text on it, since neither
  // is checked.
  std::vector<std::string> texts(const char* parent, const char* child) {
    std::vector<std::string> found;
    for (auto* one : view->node().find(parent)->children())
      found.push_back(one->find(child)->component<platform::Text>()->text());
    return found;
  }
  auto tabs() { return texts("tabs", "anim_root/btn_tab_off/txt_desc"); }
  auto rows() { return texts("list/view/content", "txt"); }
  auto counts() { return texts("list/view/content", "count"); }

  platform::Ref<View> view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Mission/UI/ui_mission");
};

TEST_F(MissionViewTest, TabsFollowWhatThereIs) {
  view->SetActiveTab(kEvent);  // there is none
  // Mission 3 has tab 9, which is none of the known ones, so no tab may appear for it. The event
  // tab asked for above has no mission either, and the first tab there is opens instead.
  show({mission(1, kNovice, kCleared), mission(2, kDaily, kOpen), mission(3, 9, kOpen)});
  EXPECT_THAT(tabs(), ElementsAre("初心者", "デイリー"));
  EXPECT_EQ(view->openTab(), kNovice);
  EXPECT_THAT(rows(), ElementsAre("1\n"));

  // First steps are over; an event has begun.
  show({mission(1, kNovice, kReceived), mission(2, kDaily, kOpen), mission(4, kEvent, kOpen)});
  // The only novice mission has been received, so its tab goes although it was the open one, and
  // the choice moves to the first that is left.
  EXPECT_THAT(tabs(), ElementsAre("デイリー", "限定"));
  EXPECT_EQ(view->openTab(), kDaily);
  EXPECT_THAT(rows(), ElementsAre("2\n"));

  // A received novice mission alone leaves no tab at all; the note has to show in place of the
  // rows.
  show({mission(1, kNovice, kReceived)});
  EXPECT_THAT(tabs(), IsEmpty());
  EXPECT_THAT(rows(), IsEmpty());
  EXPECT_TRUE(view->node().find("note")->active());
}

TEST_F(MissionViewTest, ARowTellsHowFarItIs) {
  std::string pressed;
  view->onClickDitail = {view.get(), [&](auto& mission) { pressed += mission->name + " detail "; }};
  view->onClickRecieve = {view.get(), [&](auto& mission) { pressed += mission->name + " prize "; }};
  // The first has 9 of 5 and must read 5/5, the second has 0 of 0 and must not divide by zero, and
  // the third has 1 of the default 1.
  show({mission(1, kDaily, kCleared, 9, 5), mission(2, kDaily, kOpen, 0, 0),
        mission(3, kDaily, kReceived, 1)});
  EXPECT_THAT(counts(), ElementsAre("5/5", "0/0", "1/1"));
  auto list = view->node().find("list/view/content")->children();
  EXPECT_FLOAT_EQ(list[1]->find("bar/fill")->component<platform::Image>()->fillAmount(), 0);
  // The received row has no button and is skipped. The string gathers which handler ran for which
  // mission, so a swapped or doubled call would change it.
  for (auto* row : list)
    if (auto button = row->find("button")->componentBelow<platform::Button>()) button->click();
  EXPECT_EQ(pressed, "1 prize 2 detail ");
  EXPECT_TRUE(list[2]->find("stamp")->active());
}

}  // namespace
}  // namespace Vexa::Scenes::Mission::UI
