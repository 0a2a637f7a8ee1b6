/*
 * Checks the widgets for idols and chapters by building them from templates and reading back what
 * their nodes show. The fixture supplies a small set of master data and a parent node, and the
 * tests feed the widgets with records read from JSON. Ids that the master data lacks, null entries
 * and lists that are too short are mixed in on purpose, to pin down what is hidden, kept or left
 * out. Paths such as "name/txt" belong to the templates, so renaming a node there breaks the tests
 * here.
 */
#include <gmock/gmock.h>

#include "framework/json/record.h"
#include "framework/ui/testing/screen_test.h"
#include "game/api/play/chapter_list.h"
#include "game/data/testing/master_data.h"
#include "game/ui/idols/chapter_lists.h"
#include "game/ui/idols/chara_info_cell.h"
#include "game/ui/idols/colour_assign.h"
#include "game/ui/idols/limit_break_window.h"
#include "game/ui/training/resource_db.h"
#include "platform/templates/templates.h"

namespace Vexa::Common::UI {
namespace {

using platform::Button;
using platform::Node;
using platform::Ref;
using Scenes::Training::AdvConditionInfo;
using SDCharaIconView::SDCharaIconView;
using testing::ElementsAre;
using UiManager = QRVFW::uGUI::Manager;

template <class T>
platform::Shared<T> read(const std::string& json) {
  return QRVFW::Common::Json::readRecord<T>(json);
}

class IdolsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  IdolsTest() {
    root->add<platform::Rect>();
    // Idols 3 and 5 exist, and 99 serves below as the unknown id. Chapter 7 has two goals and some
    // prizes, while chapter 8 exists without either.
    addMasterData(R"({
      "Character":[{"id":3,"alias":"a3","name":"墨田 硯","like_param":6},{"id":5,"alias":"a5","name":"若竹 ささら"}],
      "MinigameType":[{"type":2,"para":[false,true,false,true,false,false,false]}],
      "Item":[{"id":1,"name":"コイン","icon_s":"coin"}],
      "Chapter":[{"id":7,"clear_info":[{"text":"歌う","chara_ids":[3,5,3,5]},{"text":"踊る"}],
                  "prime_prize":[{"type":2,"id":1,"num":5},null],"prize1":{"type":2,"id":1,"num":9}},{"id":8}]})");
  }
  // RowMarksWhatTheGameUses opens the resources and expects them closed when it starts, so they
  // mustn't outlive a test.
  ~IdolsTest() override { Scenes::Training::Scene::ResourceDB::Close(); }
  static bool shown(const Ref<Node>& node, std::string_view path) { return node->find(path)->active(); }

  Ref<Node> root = Node::create("widgets", UiManager::Root());
};

// ---------------------------------------------------------------- icons

TEST_F(IdolsTest, UnitShowsItsIdolsAndItsGuests) {
  auto icon =
      UI_member_character_icon::setCharaIcon(root, read<HttpRequest::Adv::SvAdvChara>(R"({"chara":[3]})"));
  EXPECT_EQ(icon->IdolId(), 3);
  EXPECT_EQ(textAt(icon->node(), "name/txt"), "墨田 硯");
  EXPECT_FALSE(shown(&icon->node(), "deck"));
  // The lookup finds nothing and SetIdolData returns before it changes anything, so the icon keeps
  // idol 3.
  icon->SetIdolData(99);
  EXPECT_EQ(icon->IdolId(), 3);

  // Two ids in one place make it a guest's, so the general name replaces an idol's and the face is
  // off.
  auto guest =
      UI_member_character_icon::setCharaIcon(root, read<HttpRequest::Adv::SvAdvChara>(R"({"chara":[3,5]})"));
  EXPECT_EQ(textAt(guest->node(), "name/txt"), "ゲストメンバー");
  EXPECT_FALSE(shown(&guest->node(), "frame/face"));

  int taps = 0;
  guest->setShitFrameButton({root.get(), [&] { ++taps; }});
  guest->component<Button>()->click();
  EXPECT_EQ(taps, 1);
}

TEST_F(IdolsTest, SmallFigureTellsWhoWasTapped) {
  auto icon =
      UiManager::Create<SDCharaIconView>("Prefabs/UI/Common/ui_character_icon_s_item", {.root = root});
  auto node = Ref<Node>(&icon->node());
  std::vector<int> tapped;
  icon->OnInitialize(3, false);
  icon->OnSetButtonAct({root.get(), [&](int id) { tapped.push_back(id); }});
  auto button = node->find("anim_root")->component<Button>();
  button->click();
  EXPECT_TRUE(shown(node, "anim_root/selected"));
  // Neither the listeners nor the selection frame are reset by this. The second tap therefore
  // hides the frame that the first one showed, and reports 5 through the listener added for 3.
  icon->OnInitialize(5, false);
  button->click();
  EXPECT_FALSE(shown(node, "anim_root/selected"));
  icon->OnButtonLock();
  // This third tap meets a locked button, which is why the list below ends after two ids.
  button->click();
  EXPECT_THAT(tapped, ElementsAre(3, 5));

  icon->OnCustomed();
  EXPECT_TRUE(icon->IsCustomed() && shown(node, "anim_root/customed_base/custom_frame/Image_04/Image"));
  icon->OnUnCustomed();
  EXPECT_FALSE(shown(node, "anim_root/customed_base/customed_base"));

  // The like_param of idol 3 is 6, which picks the sixth sprite, the one ending in 06.
  icon->OnInitialize(3, true);
  EXPECT_EQ(node->find("anim_root/favourite/icon")->component<platform::Image>()->sprite()->name,
            "parameter/ui_icon_parameter06");
  icon->SetParamData(3, 12);
  EXPECT_TRUE(textAt(*node, "anim_root/level/txt").ends_with("Lv12"));
  // 0 stands for an empty place and 99 for an id without master data; both end in the same early
  // return.
  for (int nobody : {0, 99}) {
    icon->OnInitialize(nobody, false);
    EXPECT_FALSE(node->active()) << nobody;
  }
}

// ---------------------------------------------------------------- the window of raised levels

TEST_F(IdolsTest, LimitBreakWindowPagesThroughAllAndCloses) {
  using namespace IdolLimitBrreak;
  int closed = 0;
  // Create drops the null in the middle, so there are two pages: idol 3, then the unknown 99. The
  // first tap turns the page and the second closes the window.
  View::Entries ups = {read<View::Entry>(R"({"id":3,"type":1,"old_max_lv":20,"max_lv":30})"), nullptr,
                       read<View::Entry>(R"({"id":99,"type":3,"old_max_lv":40,"max_lv":45})")};
  auto window = View::Create("レベル上限突破", ups, {root.get(), [&] { ++closed; }});
  auto node = Ref<Node>(&window->node());
  EXPECT_EQ(textAt(*node, "page/info"), "墨田 硯の歌唱力の最大レベルが上がりました。");
  frames(20);
  auto button = window->BaseWindowView()->GetButton(0);
  button->click();
  EXPECT_EQ(
      textAt(*node, "page/levels/name") + textAt(*node, "page/levels/old") + textAt(*node, "page/levels/new"),
      "トーク力Lv40Lv45");
  // The icon made for idol 3 is still there on the second page, but switched off because 99 has no
  // master data.
  EXPECT_FALSE(node->find("page/idol")->children().at(0)->active());
  frames(2);
  button->click();
  frames(20);
  EXPECT_FALSE(window);
  EXPECT_EQ(closed, 1);
  // Without entries no window is made: the callback runs inside Create, and the count goes from 1
  // to 2.
  EXPECT_FALSE(View::Create("", {}, {root.get(), [&] { ++closed; }}));
  EXPECT_EQ(closed, 2);
}

// ---------------------------------------------------------------- units

TEST_F(IdolsTest, WidgetsTakeTheColoursOfAUnit) {
  auto plate = platform::Templates::create("Prefabs/UI/Common/piece/unit_colours", root);
  auto colours = plate->component<Scenes::IdolInfo::UI::ColorAssign>();
  auto front = plate->find("front")->component<platform::Image>(),
       base = plate->find("base")->component<platform::Image>();
  auto named = [](const char* name) { return platform::namedColors().at(name); };
  colours->setBaseColor(1);
  EXPECT_EQ(base->color(), named("unit_b"));
  // 7 is beyond the lists. The base keeps the colour from id 1, while the front is clamped to its
  // last entry.
  colours->setBaseColor(7);
  EXPECT_EQ(base->color(), named("unit_b"));
  EXPECT_EQ(front->color(), named("unit_e_light"));
  colours->setNameColor(false, 2);
  EXPECT_FALSE(shown(plate, "name"));
}

// ---------------------------------------------------------------- lists of a chapter

TEST_F(IdolsTest, RowMarksWhatTheGameUses) {
  // LoadInfo gives nothing until the resources are opened in the next line.
  EXPECT_FALSE(CellAdvCharaInfo::LoadInfo());
  Scenes::Training::Scene::ResourceDB::Create();
  auto sprites =
      platform::Templates::create("Prefabs/UI/Adv/piece/idol_sprites", root)->component<SpriteManager>();
  // Place 0 of `param` belongs to no parameter, so 120 is the value of number 1 and 35 that of
  // number 3. The list ends there, and numbers 4 to 6 must show 0.
  auto chara = read<HttpRequest::Adv::SvAdvChara>(R"({"chara":[3],"param":[0,120,0,35]})");
  auto game = read<HttpRequest::Minigame::SvMinigameBase>(R"({"type":2,"plus_param":3})");

  auto cell = CellAdvCharaInfo::Create(CellAdvCharaInfo::LoadInfo(), root, sprites);
  cell->setParameterList(game, *chara, true);
  std::string marks, values;
  for (Node* line : cell->node().find("list/parameters")->children()) {
    // Two characters are added for each line: x if the game uses the parameter, then ! if it is
    // the game's plus_param. Type 2 uses 1 and 3, and plus_param is 3, so the first line gives "x
    // " and the third "x!".
    marks += shown(line, "drama") ? 'x' : '-';
    marks += shown(line, "bonus") ? '!' : ' ';
    values += textAt(*line, "name") + textAt(*line, "value") + (shown(line, "frame") ? "|" : "");
  }
  EXPECT_EQ(marks, "x - x!- - - ");
  EXPECT_EQ(values, "歌唱力120|身体能力0トーク力35|演技力0アピール力0教養0");

  auto condition = cell->node().find("condition");
  // The last digit of the sprite's name is compared, and it runs against the condition: 0 is 5 and
  // 4 is 1. 7 is past the table and gets the middle mark.
  for (auto [cond, code] : {std::pair(0, '5'), {2, '3'}, {4, '1'}, {7, '3'}}) {
    cell->setConditionImage(cond);
    EXPECT_EQ(condition->component<platform::Image>()->sprite()->name.back(), code) << cond;
  }
  cell->setConditionImage(-1);
  EXPECT_FALSE(condition->active());

  auto total = CellAdvCharaInfo::Create(CellAdvCharaInfo::LoadTotal(), root, sprites);
  // Parameter 1 rises from level 4 to 5, and its earlier gauge is hidden. Parameter 2 stays at
  // level 2, so the earlier gauge is shown and the experience of 70 fills 0.7.
  total->setTotalParameterList(*read<HttpRequest::Adv::SvAdvChara>(
      R"({"chara":[3],"b_lv":[0,4,2],"a_lv":[0,5,2],"b_exp":[0,10,20],"a_exp":[0,30,70]})"));
  auto& lines = total->node().find("parameters")->children();
  EXPECT_EQ(textAt(*lines[0], "before") + textAt(*lines[0], "after"), "Lv4Lv5");
  EXPECT_FALSE(shown(lines[0], "gauge/before"));
  EXPECT_TRUE(shown(lines[1], "gauge/before"));
  EXPECT_FLOAT_EQ(lines[1]->find("gauge/fill")->component<platform::Image>()->fillAmount(), 0.7f);
}

TEST_F(IdolsTest, ChapterListsItsGoalsAndPrizes) {
  auto missions =
      read<HttpRequest::Adv::SvAdvRestart>(
          R"({"mission_info":[{"progress":1,"complete":4},{"progress":3,"complete":3},{"complete":1}]})")
          ->mission_info;
  // Chapter 7 describes two goals but three are reported. Convert keeps the third with chapterID
  // -1, whereas ConvertList leaves it out.
  auto goals = AdvConditionInfo::Convert(missions, 7);
  EXPECT_EQ(AdvConditionInfo::ConvertList(missions, 7).size(), 2u);
  EXPECT_EQ(goals.at(2).chapterID, -1);
  EXPECT_EQ(AdvConditionInfo::ConvertList({nullptr, missions[1]}, 7).size(), 1u)
      << "nothing is known of the first";
  auto list = platform::Templates::create("Prefabs/UI/Adv/piece/goal_list", root);
  list->component<UI_goal_item>()->setItemList(goals, 0.8f);
  auto& rows = list->find("rows")->children();
  // The list is given all three goals and makes rows for the two known ones. 1 of 4 is still open,
  // and 3 of 3 is cleared.
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(textAt(*rows[0], "progress/so_far") + textAt(*rows[0], "progress/goal"), "1/4");
  EXPECT_FALSE(shown(rows[0], "progress/clear"));
  EXPECT_TRUE(shown(rows[1], "progress/clear"));
  EXPECT_TRUE(list->active());
  list = platform::Templates::create("Prefabs/UI/Adv/piece/goal_list", root);
  list->component<UI_goal_item>()->setItemList({goals.at(2)}, 0.8f);
  EXPECT_FALSE(list->active()) << "there is none to show";

  // Chapter 7 has one prize beside a null, which gets no icon. Chapter 8 has no prizes and 99
  // doesn't exist, and both must show the "none" text without a bonus.
  for (auto [chapter, icons] : {std::pair(7, 1u), {8, 0u}, {99, 0u}}) {
    auto prizes = platform::Templates::create("Prefabs/UI/Adv/piece/prize_list", root);
    prizes->component<UI_itemList>()->setItemList(chapter, true);
    EXPECT_EQ(prizes->find("prizes/row")->children().size(), icons);
    EXPECT_EQ(shown(prizes, "none"), icons == 0);
    EXPECT_EQ(shown(prizes, "bonus"), icons == 1);
  }
}

}  // namespace
}  // namespace Vexa::Common::UI
