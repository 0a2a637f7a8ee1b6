/*
 * Drives the skill window, the special appeal window and the appeal icon as a player would, by
 * clicking buttons and reading back the texts and marks on the screen. SkillsTest loads the master
 * data that both groups of tests share, and the fixtures derived from it add makers for records
 * and readers for the visible state. The expected names and numbers follow from that data together
 * with the levels that the makers give, so a change to either shifts the results of several tests.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/ui/skills/appeal_icon.h"
#include "game/ui/skills/appeal_window.h"
#include "game/ui/skills/skill_window.h"

namespace Vexa::Common::UI {
namespace {

using platform::Button;
using platform::Callback;
using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

class SkillsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  SkillsTest() {
    // The gaps are deliberate cases for the tests: link skill 3 names a minigame that has no
    // record, link skill 9 has no rarity, and id 404 is nowhere. Minigames are found by type and
    // program_id, not by id: link skill 2 asks for type 2 and number 2 and gets the one with id
    // 202.
    addMasterData(R"({
      "CharacterSkill":[{"id":1,"name":"高音","text":"よく<BR>響く","rarity":1,"max_lv":10},
                        {"id":2,"name":"早口","rarity":2,"max_lv":9},{"id":3,"name":"宙返り","rarity":3,"max_lv":8},
                        {"id":4,"rarity":9},{"id":5,"rarity":0},{"id":6,"rarity":1},{"id":7,"rarity":1}],
      "Character":[{"id":1,"name":"汐音"},{"id":2,"name":"つづみ"},{"id":3,"name":"硯"}],
      "Minigame":[{"id":101,"type":1,"program_id":1,"name":"潮風"},{"id":202,"type":2,"program_id":2,"name":"怪盗"}],
      "LinkSkill":[
        {"id":1,"name":"波","rarity":1,"score_value":500,"minigame_type":1,"minigame_id":1,"chara1":1,"chara2":2,"chara3":3},
        {"id":2,"name":"屋根","rarity":2,"score_value":100,"value_up":20,"minigame_type":2,"minigame_id":2,"chara1":2},
        {"id":3,"name":"火","rarity":2,"score_value":130,"minigame_type":3,"minigame_id":9,"chara1":3},
        {"id":9,"minigame_type":1,"minigame_id":1}]})");
  }
};

// ---------------------------------------------------------------- skills of an idol

class SkillWindowTest : public SkillsTest {
 protected:
  using View = SkillWindow::View;
  using Icon = IdolSkillIconView::SkillIconView;
  static View::Skills skills(std::initializer_list<int> ids) {
    View::Skills made(0);
    for (int id : ids) {
      made.push_back(std::make_shared<HttpRequest::Chara::SvCharaSkill>());
      // The level follows from the id, so skill 2 has level 5 and a text can be traced to its
      // record.
      made.back()->id = id, made.back()->lv = id + 3;
    }
    return made;
  }
  // Looks only below the list, so the large icon isn't counted. The order is that of the skills
  // given to Create.
  std::vector<Ref<Icon>> icons() const {
    return window->node().find("list/view/content")->componentsBelow<Icon>();
  }
  // "2+" for a chosen skill with the badge 2; "" for a plain one.
  std::vector<std::string> marks() const {
    std::vector<std::string> found;
    for (auto& icon : icons()) {
      auto badge = icon->node().find("anim_root/number/number_base");
      found.push_back((badge->active() ? textAt(*badge, "base_on/txt") : "") + (icon->IsSelect() ? "+" : ""));
    }
    return found;
  }
  // Name, level and highest level; then whether the large icon is there.
  std::vector<std::string> shown() const {
    // The window only deactivates the large icon when nothing is chosen, so an empty last entry
    // stands for a hidden icon, not a removed one.
    auto skill = window->node().find("skill");
    return {textAt(*skill, "name"), textAt(*skill, "level/now"), textAt(*skill, "level/max"),
            skill->find("icon")->componentBelow<Icon>() ? "icon" : ""};
  }
  Ref<View> window;
};

TEST_F(SkillWindowTest, ASkillIsChosenForOnePlaceOfTheDeck) {
  int decided = -1;
  // Position 1 is the second place and holds skill 2, so that one starts as the choice with the
  // badge 2. Skill 1 stands in the first place, and the 0 in the third matches no cell.
  window =
      View::Create("スキル選択", skills({1, 2, 3}), {},
                   Callback<>::always([&] { decided = window->selectSkill->id; }), {}, 1, skills({1, 2, 0}));
  EXPECT_THAT(marks(), ElementsAre("1+", "2+", ""));
  EXPECT_THAT(shown(), ElementsAre("早口", "5", "9", "icon"));

  auto tap = [this](int place) { icons().at(place)->component<Button>()->click(); };
  tap(0);  // is in another place: only looked at
  EXPECT_THAT(shown(), ElementsAre("高音", "4", "10", "icon"));
  EXPECT_EQ(textAt(window->node(), "skill/effect"), "よく\n響く");
  EXPECT_EQ(window->selectSkill->id, 2);
  // Skill 3 takes over the badge 2, and skill 2 loses both badge and mark. Skill 1 keeps its own,
  // since it belongs to another place.
  tap(2);
  EXPECT_THAT(marks(), ElementsAre("1+", "", "2+"));
  tap(2);
  EXPECT_THAT(marks(), ElementsAre("1+", "", ""));
  EXPECT_THAT(shown(), ElementsAre("ー", "ー", "ー", ""));
  // The callback ran with nothing chosen: decided went from -1 to the id 0 of the empty record.
  press("決定");
  EXPECT_EQ(decided, 0);
}

TEST_F(SkillWindowTest, WithoutADeckTheSkillsAreOnlyShown) {
  window = View::Create("スキル一覧", skills({1, 2, 3, 4, 5, 6, 7}));
  // The first skill is chosen at once, but without a badge, because there is no place to number.
  EXPECT_THAT(marks(), ElementsAre("+", "", "", "", "", "", ""));
  auto rows = window->node().find("list/view/content")->children();
  // Six icons fill a row, so the seventh skill opens a second one and stands there alone.
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_TRUE(rows[1]->find("null_00")->componentBelow<Icon>());
  EXPECT_FALSE(rows[1]->find("null_01")->componentBelow<Icon>());
  // Each tap moves the choice, so only the last tapped cell is marked in the end.
  for (int place : {1, 2}) icons().at(place)->component<Button>()->click();
  EXPECT_THAT(marks(), ElementsAre("", "", "+", "", "", "", ""));
  EXPECT_THAT(shown(), ElementsAre("宙返り", "6", "8", "icon"));

  int cancelled = 0;
  // With an empty list the window offers a button to close it, and that button runs the cancel
  // callback.
  window = View::Create("スキル一覧", skills({}), Callback<>::always([&] { ++cancelled; }));
  EXPECT_TRUE(window->node().find("list/nothing")->active());
  press("閉じる");
  EXPECT_EQ(cancelled, 1);
}

// ---------------------------------------------------------------- special appeals

class AppealTest : public SkillsTest {
 protected:
  using View = SpecialAppealWindow::View;
  using Cell = SpecialAppealWindow::SpecialCellView;
  using Data = SpecialAppealWindow::SpecialAppealData;
  // The maximum level is 10 for each record; the rest of what a cell shows comes from the master
  // data of that id.
  static Data appeal(int id, int lv = 1, bool locked = false, Callback<int> act = {}) {
    auto skill = std::make_shared<HttpRequest::Chara::SvCharaLinkSkill>();
    skill->id = id, skill->lv = lv, skill->max_lv = 10;
    return Data(skill, locked, act);
  }
  static std::vector<Ref<Cell>> cells(const Ref<View>& window) {
    return window->node().componentsBelow<Cell>();
  }
  static std::vector<std::string> textsOf(const Cell& cell) {
    std::vector<std::string> texts;
    for (const char* path : {"info/name", "info/level/now", "info/target", "info/value"})
      texts.push_back(textAt(cell.node(), path));
    return texts;
  }
  static std::vector<int> members(const Cell& cell) {
    std::vector<int> ids;
    for (auto& icon : cell.node().componentsBelow<SDCharaIconView::SDCharaIconView>())
      ids.push_back(icon->CharId());
    return ids;
  }
};

TEST_F(AppealTest, TheBestComesFirstAndATapChoosesIt) {
  // 404 has no master data and is left out, so four records give three cells. Rarity weighs more
  // than value: the 500 of rarity 1 comes after 140 and 130 of rarity 2.
  auto window = View::Create("選択", {appeal(1), appeal(404), appeal(3), appeal(2, 3)}, 1, true);
  auto shown = cells(window);
  ASSERT_EQ(shown.size(), 3u);
  // The value grows by value_up for each level above the first: 100 + 20 * 2 = 140 at level 3.
  EXPECT_THAT(textsOf(*shown[0]), ElementsAre("屋根", "3", "怪盗", "140"));
  // The target is empty because no minigame has type 3 and number 9.
  EXPECT_THAT(textsOf(*shown[1]), ElementsAre("火", "1", "", "130"));
  EXPECT_THAT(textsOf(*shown[2]), ElementsAre("波", "1", "潮風", "500"));
  EXPECT_THAT(members(*shown[2]), ElementsAre(3, 1, 2));

  auto isMarked = [&](int i) { return shown[i]->node().find("selected")->active(); };
  // The third argument of Create is the id chosen at the start; skill 1 stands last.
  EXPECT_TRUE(isMarked(2));
  shown[0]->component<Button>()->click();
  EXPECT_EQ(window->SelectId(), 2);
  EXPECT_TRUE(isMarked(0) && !isMarked(2));
  // A second tap takes the choice back, which leaves -1.
  shown[0]->component<Button>()->click();
  EXPECT_EQ(window->SelectId(), -1);
  EXPECT_FALSE(isMarked(0));
}

TEST_F(AppealTest, ALockedOneTellsNothingButHowToGetIt) {
  int asked = 0;
  auto window = View::Create(
      "一覧", {appeal(2, 1, true, Callback<int>::always([&](int id) { asked = id; })), appeal(1)}, -1, false);
  auto shown = cells(window);
  EXPECT_THAT(textsOf(*shown[0]), ElementsAre("???", "??", "???", "??"));
  EXPECT_THAT(members(*shown[0]), IsEmpty());
  // A tap on a locked cell hands its id to the callback and chooses nothing.
  shown[0]->component<Button>()->click();
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(window->SelectId(), -1);
  // With false as the last argument an open cell can't be tapped.
  EXPECT_FALSE(shown[1]->component<Button>()->interactable());

  window = View::Create("一覧", {appeal(404)}, -1, true);  // nothing that the game knows
  EXPECT_TRUE(window->node().find("nothing")->active());
  press("閉じる");
}

TEST_F(AppealTest, TheIconShowsWhatTheDeckHas) {
  int taps = 0;
  auto icon = SpAppealIcon::Create(9, Node::any("UI"), Callback<>::always([&] { ++taps; }));
  auto body = icon->node().find("body");
  // Reads only the direct children of the body that are active, by name.
  auto marks = [&] {
    std::vector<std::string> found;
    for (Node* mark : body->children())
      if (mark->active()) found.push_back(mark->name());
    return found;
  };
  EXPECT_THAT(marks(), IsEmpty());
  icon->SetData(2);
  EXPECT_THAT(marks(), ElementsAre("gold", "drama"));
  icon->SetData(3, Callback<>::always([&] { taps += 10; }));
  EXPECT_THAT(marks(), ElementsAre("gold", "variety"));
  // The action given with the second SetData replaces the one from Create; if both ran, the sum
  // would be 11.
  body->component<Button>()->click();
  EXPECT_EQ(taps, 10);
}

}  // namespace
}  // namespace Vexa::Common::UI
