/*
 * Tests the achievement view on its real prefab, with a small set of master data. The fixture
 * builds the view, feeds it made-up records and reads back the visible row texts, while the
 * callbacks write each press into one string. The tests cover which rows a group shows, what is
 * remembered between tabs, and which record a button stands for.
 */
#include <gmock/gmock.h>

#include "framework/http/define_game.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/idols/records.h"
#include "game/rewards/achievements/achievement_view.h"
#include "platform/files/preferences.h"

namespace Vexa::Scenes::Achievement::UI {
namespace {

using platform::Preferences;
using QRVFW::Server::GameDef;
using testing::ElementsAre;
using testing::IsEmpty;

enum {
  kOpen = GameDef::MISSION_STATE_RUNTIME,
  kCleared = GameDef::MISSION_STATE_CLEARED,
  kReceived = GameDef::MISSION_STATE_COMPLETE
};

class AchievementViewTest : public QRVFW::uGUI::ScreenTest {
 protected:
  AchievementViewTest() {
    // Two idols and two units exist, so there are choices for groups 1, 2, 101 and 102. Group 105
    // is in the valid range but has no choice.
    addMasterData(R"({"Character":[{"id":1,"alias":"a1","name":"汐音"},{"id":2,"alias":"a2","name":"つづみ"}],
                      "Unit":[{"id":1,"name":"ナミオト"},{"id":2,"name":"ヒバナ"}]})");
    // The view writes these keys when a group is chosen; left over, they would decide the starting
    // group of the next test.
    for (auto* key : {kSelectChara, kSelectUnit, kCharaScroll, kUnitScroll}) Preferences::remove(key);
    view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Achievement/UI/ui_achievement");
    view->onClickDitail = {view.get(), [this](auto& record) { pressed += record->text + " detail "; }};
    view->onClickRecieve = {view.get(), [this](auto& record) { pressed += record->text + " prize "; }};
  }
  static Record record(int id, int tab, int chara, int state, int max = 1) {
    auto made = std::make_shared<::HttpRequest::Home::SvHomeRecode>();
    made->id = id, made->tab = tab, made->chara = chara, made->state = state, made->max = max;
    // The id doubles as the text, so rows() and pressed can be compared with plain numbers.
    made->text = std::to_string(id);
    return made;
  }
  void show(std::initializer_list<Record> records, const std::vector<int>& received = {}) {
    Records list(0);
    for (auto& one : records) list.push_back(one);
    view->SetRecordList(list, received);
    frames(2);
  }
  // What the open tab's list says.
  std::vector<std::string> rows() const {
    std::vector<std::string> found;
    // All three lists are searched, so a row left visible in a tab that is not open would turn up
    // in the result too.
    for (const char* list : {"idols", "units", "producer"})
      for (auto* row : view->node().find(list)->find("view/content")->children())
        if (row->activeInTree()) found.push_back(textAt(*row, "txt"));
    return found;
  }
  bool canTakeAll() const {
    return view->node().find("all")->componentBelow<platform::Button>()->interactable();
  }

  platform::Ref<View> view;
  std::string pressed;
};

TEST_F(AchievementViewTest, EachGroupHasItsRows) {
  Preferences::write(kSelectUnit, 999);  // there is none
  view->SetOpeningTab(Argument::Idol);
  // Record 3 has a max of 0 and must still get its row. Record 5 belongs to idol 77, who is not
  // chosen, and record 6 to tab 8, so neither may appear.
  show({record(1, 3, 1, kOpen), record(2, 3, 2, kCleared), record(3, 4, 105, kOpen, 0),
        record(4, 5, 0, kOpen), record(5, 3, 77, kCleared), record(6, 8, 1, kCleared)});
  EXPECT_THAT(rows(), ElementsAre("1"));
  EXPECT_FALSE(canTakeAll());
  press("つづみ");
  EXPECT_THAT(rows(), ElementsAre("2"));
  EXPECT_TRUE(canTakeAll());
  press("プロデュース");
  EXPECT_THAT(rows(), ElementsAre("4"));
  EXPECT_EQ(view->GetCharaNo(), 0);
  // The stored 999 has been clamped to 105, which is the group of record 3.
  press("ユニット");
  EXPECT_THAT(rows(), ElementsAre("3"));
  press("ナミオト");
  EXPECT_THAT(rows(), IsEmpty());
  EXPECT_TRUE(view->node().find("note")->active());

  // It opens again where it was left.
  press("アイドル");
  EXPECT_EQ(view->GetCharaNo(), 2);
  // Pressing ナミオト has replaced the 999 by 101.
  EXPECT_EQ(Preferences::read(kSelectUnit, 0), 101);
}

// Also after a list in another order has come.
TEST_F(AchievementViewTest, AButtonMeansTheRowThatShowsIt) {
  view->SetOpeningTab(Argument::Producer);
  show({record(1, 5, 0, kCleared), record(2, 5, 0, kOpen)});
  press("受け取る");
  // The same ids return in reverse order with their states swapped, so a button bound to a
  // position instead of a record would report the wrong id.
  show({record(2, 5, 0, kCleared), record(1, 5, 0, kOpen)});
  press("受け取る");
  press("詳細");
  EXPECT_EQ(pressed, "1 prize 2 prize 1 detail ");

  // Record 2 is now received and record 1 still open, so nothing is left to take, yet both rows
  // stay.
  show({record(1, 5, 0, kOpen), record(2, 5, 0, kReceived)}, {2});
  EXPECT_FALSE(canTakeAll());
  EXPECT_THAT(rows(), ElementsAre("1", "2"));
}

}  // namespace
}  // namespace Vexa::Scenes::Achievement::UI
