/*
 * Checks the result screen's views, windows and prize sorting against records written as JSON. A
 * fixture fills the master data and the player's idols and photos, and a test then builds a view,
 * lets a number of frames pass and reads the texts, gauges and visibility of its nodes. The frame
 * counts belong to the animations' lengths, so a change of pace there shows up here. Scene itself
 * isn't run; the views are called directly, with a counting callback in place of its next().
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/json/record.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/loader.h"
#include "game/common/testing/game_cameras.h"
#include "game/data/chara_data.h"
#include "game/data/testing/master_data.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/training/result/chapter_info_panel.h"
#include "game/training/result/new_chapter_window.h"
#include "game/training/result/photo_story_window.h"
#include "game/training/result/prizes.h"
#include "game/training/result/random_reward.h"
#include "game/training/result/result_dialog.h"
#include "game/training/result/result_view.h"

namespace Vexa::Scenes::Training::ChapterResult {
namespace {

using namespace ::HttpRequest;
using platform::Callback;
using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using UiManager = QRVFW::uGUI::Manager;

template <class T>
platform::Shared<T> read(const std::string& json) {
  return QRVFW::Common::Json::readRecord<T>(json);
}

// Three idols and seven photos of the player.
class ResultTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The two managers need a node to live on and are set up before any data or view.
  ResultTest() : ScreenTest(makeGameCameras) {
    auto boot = Node::create("boot");
    boot->add<QRVFW::Common::Time::Manager>();
    boot->add<Util::Loader::Manager>();
    // Tests lean on these numbers. Photo 11 has story ranks at 50 and 150 points, photo 12 one at
    // 50, and the others none. Chapter 10 has a single prize for rank A and three goal texts.
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"汐音"},{"id":2,"alias":"b1","name":"燈吾"},{"id":3,"alias":"c1","name":"なのか"}],
      "CharacterSkill":[{"id":7,"name":"朝の声"},{"id":8,"name":"夜の声"}],
      "Card":[{"id":11,"rarity":3,"epsd":[{"rank":1,"exp":50},{"rank":2,"exp":150}]},{"id":12,"rarity":3,"epsd":[{"rank":1,"exp":50}]},
              {"id":13,"rarity":3},{"id":14,"rarity":3},{"id":15,"rarity":3},{"id":16,"rarity":3},{"id":17,"rarity":3}],
      "Item":[{"id":1,"name":"コイン"}],
      "LinkSkill":[{"id":3,"name":"潮風","minigame_type":1,"chara1":1,"chara3":2},{"id":4,"name":"灯","minigame_type":1,"chara1":2,"chara3":3}],
      "Minigame":[{"id":50,"name":"うた","type":1,"diff":3}],
      "Chapter":[{"id":10,"name":"第1話","sub":"朝","a_prize":[{"type":2,"id":1,"num":5}],
                  "clear_info":[{"text":"一"},{"text":"二"},{"text":"三"}]},
                 {"id":11,"name":"第2話","sub":"昼"},{"id":12,"name":"第3話","sub":"夜"}]})");
    // Parameter 1 is at its maximum of 10, parameter 2 has 25 of 100, and there is no third one.
    // The idols' tests show these values for whoever gained nothing.
    for (int id = 1; id <= 3; ++id)
      CharaData::update(read<Chara::SvChara>(
          "{\"id\":" + std::to_string(id) +
          R"(,"rank":2,"param":[{"type":1,"lv":10,"max_lv":10},{"type":2,"lv":4,"max_lv":10,"exp":25,"max_exp":100}]})"));
    // The seven photos begin with 20 story points, the value from which the photo window's test
    // counts up.
    for (int id = 11; id <= 17; ++id)
      CardData::update(
          read<Card::SvCard>("{\"base_id\":" + std::to_string(id) + ",\"lv\":1,\"epsd_point\":20}"));
  }
  // Both stores are static and would carry this test's idols and photos into the next.
  ~ResultTest() override {
    CharaData::DataClear();
    CardData::DataClear();
  }

  // The count is never reset within a test, so a second callback is expected as 2, and a callback
  // that ran twice would be noticed.
  Callback<> counts() {
    return Callback<>::always([this] { ++calls; });
  }
  int calls = 0;

  // The helpers dereference what find returns, so a path has to exist in the prefab even if its
  // node is hidden.
  static std::string text(const Node& node, std::string_view path) { return textAt(node, path); }
  static bool isShown(const Node& node, std::string_view path) { return node.find(path)->active(); }
  static float fill(const Node& node, std::string_view path) {
    return node.find(path)->component<platform::Image>()->fillAmount();
  }
};

// ---------------------------------------------------------------- one parameter

class ParameterRowTest : public ResultTest {
 protected:
  // From level 3 to 5.
  platform::Shared<Chara::SvCharaParamUp> up = read<Chara::SvCharaParamUp>(
      R"({"type":3,"old_lv":3,"old_exp":40,"old_max_exp":100,"add_exp":250,
          "param":{"type":3,"lv":5,"exp":90,"max_exp":160,"max_lv":10}})");
  Ref<CellParamInfoItem> row = UiManager::Create<CellParamInfoItem>(
      "Prefabs/Scenes/Training/ChapterResult/UI/ui_cell_parameter_info_item");
  // Puts the old level, the new one and the points still missing into one string: "3>5 70" is
  // level 3 to 5 with 70 to go. The new level is blank while a count hasn't yet reached one.
  std::string shown() const {
    auto& node = row->node();
    return text(node, "levels/old") + ">" + text(node, "levels/level/txt") + " " + text(node, "next/value");
  }
};

// The 250 points are split at the levels: 60 complete level 3, which stood at 40 of 100, another
// 100 complete level 4, and 90 remain in level 5. There 160 - 90 leaves the 70 that is shown at
// the end.
TEST_F(ParameterRowTest, CountsLevelByLevel) {
  row->SetParam(up);
  EXPECT_EQ(shown(), "3>5 70");
  EXPECT_EQ(text(row->node(), "gain"), "+250");
  row->StartExpAnime();
  EXPECT_EQ(shown(), "3> 60");
  frames(1);
  EXPECT_EQ(shown(), "3> 58") << "two points a frame";
  frames(30);
  // After 31 frames 62 points are counted, two more than level 3 needed.
  EXPECT_EQ(text(row->node(), "levels/level/txt"), "4");
  EXPECT_TRUE(isShown(row->node(), "rise"));
  EXPECT_FALSE(row->ParamUpEnd());
  // Makes 131 frames in all; at two points a frame the 250 are done after 125.
  frames(100);
  EXPECT_EQ(shown(), "3>5 70");
  EXPECT_FLOAT_EQ(fill(row->node(), "gauge/fill"), 90 / 160.f);
  EXPECT_TRUE(row->ParamUpEnd());
}

// A row can be given another parameter while it counts. The old count must stop then, or it would
// write over the new values in the 60 frames that follow.
TEST_F(ParameterRowTest, ARowThatShowsSomeoneElseCountsNoMore) {
  row->SetParam(up);
  row->StartExpAnime();
  frames(5);
  row->SetParam(read<Chara::SvCharaParam>(R"({"type":1,"lv":10,"max_lv":10})"));
  frames(60);
  // A parameter without a gain has its level in the place of the old one and leaves the new one
  // blank.
  EXPECT_EQ(shown(), "10> MAX");
  EXPECT_FLOAT_EQ(fill(row->node(), "gauge/fill"), 1);
  EXPECT_FALSE(isShown(row->node(), "rise"));

  row->SetParam(up);
  row->StartExpAnime();
  frames(5);
  row->SkipExpAnime();
  EXPECT_EQ(shown(), "3>5 70");
  // Skipping must end the count too, not just show its result; these frames would reveal one that
  // goes on.
  frames(20);
  EXPECT_EQ(shown(), "3>5 70");
}

// ---------------------------------------------------------------- the producer

TEST_F(ResultTest, TheProducersExperienceCountsUp) {
  auto view = UiManager::Create<View>("Prefabs/Scenes/Training/ChapterResult/ui_chapter_result");
  // Brings the producer's page up without its entry, and the three frames let that take effect
  // before the panel is used.
  view->SetAnimTrigger("level_episode_skip");
  frames(3);
  auto& panel = *view->playerLevelEpisodeView();
  auto& node = panel.node();
  // Of the 150 points 20 complete level 4, 100 complete level 5 and 30 remain in level 6, where
  // 140 - 30 leaves 110.
  auto up = read<User::SvUserUp>(R"({"old_lv":4,"old_exp":80,"old_max_exp":100,"add_exp":150,
                                     "user":{"lv":6,"exp":30,"max_exp":140,"max_lv":99}})");
  auto shown = [&] { return text(node, "producer/rank/level") + " " + text(node, "producer/next/value"); };
  panel.SetExp(up);
  panel.SetEpisodePoint(0, false);
  EXPECT_EQ(text(node, "story/points"), "+0");
  panel.StartExpAnime(counts());
  frames(25);
  EXPECT_EQ(text(node, "producer/rank/level"), "5");
  frames(100);
  EXPECT_EQ(text(node, "producer/rank/level"), "6");
  // The last level is reached by now, but the callback takes longer: it hasn't come after 125
  // frames and has come once after 165.
  EXPECT_EQ(calls, 0);
  frames(40);
  EXPECT_EQ(shown(), "6 110");
  EXPECT_EQ(calls, 1);

  // Setting the same record again must take the panel back to the start, 20 points short of the
  // next level.
  panel.SetExp(up);
  EXPECT_EQ(shown(), "4 20");
  // A skip shows the end and calls back within the call itself; no frame passes in between.
  panel.SkipExpAnime(counts());
  EXPECT_EQ(shown(), "6 110");
  EXPECT_EQ(calls, 2);
}

// ---------------------------------------------------------------- goals

TEST_F(ResultTest, GoalsCountAndThoseThatAreReachedPay) {
  auto view = UiManager::Create<View>("Prefabs/Scenes/Training/ChapterResult/ui_chapter_result");
  frames(2);
  EXPECT_FALSE(view->isGoalParamEnd);
  // The missing goal in the middle checks that the rows close up while the texts keep to the
  // goals' positions. The third goal lands in row 2 with the third text, and row 3 stays hidden.
  Records<Adv::SvAdvConditionInfo> goals{read<Adv::SvAdvConditionInfo>(R"({"progress":2,"complete":3})"),
                                         nullptr,
                                         read<Adv::SvAdvConditionInfo>(R"({"progress":5,"complete":3})")};
  view->SetMissionParamSet(10, goals);
  // Starts the goals from the entry's callback, as Entry1_Init does.
  view->SetAnimTrigger("rank_chapter_entry_trigger", {view.get(), [&] { view->SetMissionGoal(goals); }});
  frames(50);
  EXPECT_FALSE(view->isGoalParamEnd);
  frames(35);
  auto list = view->node().find("anim_root/rank/user_chapter_goal_details");
  EXPECT_EQ(text(*list, "1/count/now") + text(*list, "1/count/all"), "2/3");
  EXPECT_FALSE(isShown(*list, "1/reward"));
  EXPECT_EQ(text(*list, "2/name"), "三") << "a goal keeps its text when another is missing";
  // Progress beyond the target isn't cut off: 5 of 3 is shown as 5.
  EXPECT_EQ(text(*list, "2/count/now"), "5");
  EXPECT_FALSE(isShown(*list, "3"));
  // The reward's mark comes after the count, and only then is the flag set that Entry1_Proc waits
  // for.
  frames(20);
  EXPECT_TRUE(isShown(*list, "2/reward/got"));
  EXPECT_TRUE(view->isGoalParamEnd);
}

// ---------------------------------------------------------------- the idols

class IdolPanelTest : public ResultTest {
 protected:
  IdolPanelTest() {
    view->SetAnimTrigger("acquisition_parameter_skip");
    frames(3);
    panel.Init({1, 2, 3}, 1);
    panel.SetParameter({up(1, 300), up(2, 150), up(3, 0)});
  }
  // Parameter 1 goes from 9 to its maximum of 10, and parameter 2 stays at 4. Idol 3 gets the same
  // levels and the same rise in rank but no points, which shows that the points decide whether an
  // idol is marked and announced.
  static platform::Shared<Chara::SvCharaUp> up(int id, int exp) {
    auto gain = std::to_string(exp);
    return read<Chara::SvCharaUp>("{\"id\":" + std::to_string(id) + R"(,"old_rank":1,"rank":2,"param":[
      {"type":1,"old_lv":9,"old_exp":0,"old_max_exp":100,"add_exp":)" +
                                  gain + R"(,"param":{"type":1,"lv":10,"max_lv":10}},
      {"type":2,"old_lv":4,"old_max_exp":100,"param":{"type":2,"lv":4,"exp":25,"max_exp":100,"max_lv":10}}]})");
  }
  // The skill starts at level 1 and its maximum is 5, so just one given level 5 counts as
  // finished.
  static platform::Shared<Chara::SvCharaSkillGet> skill(int idol, int id, int lv) {
    return read<Chara::SvCharaSkillGet>("{\"old_lv\":1,\"skill\":{\"id\":" + std::to_string(id) +
                                        ",\"chara_id\":" + std::to_string(idol) +
                                        ",\"lv\":" + std::to_string(lv) + ",\"max_lv\":5}}");
  }
  Node& row(int index) { return *panel.node().find("panel/parameters/rows")->children()[index]; }
  std::string title() { return text(panel.node(), "panel/head/title"); }
  // What the open window says; then it is closed.
  std::string readWindow() {
    // Twenty frames let a window open, and another twenty after the press let it close and its
    // callback open the next. A caller can thus read a chain of windows by calling again and
    // again.
    frames(20);
    for (auto& window : UiManager::Root()->componentsBelow<RankUpDialogView>()) {
      std::string said = text(window->node(), "title/txt") + ":";
      // The dialog has a part for each kind of news; those that are hidden add nothing to the
      // text.
      for (const char* part : {"maximum/info", "idol_rank/info"})
        if (window->node().find(part)->activeInTree()) said += text(window->node(), part);
      press("閉じる");
      frames(20);
      return said;
    }
    // No window was open, so an unexpected end of the chain fails the comparison.
    return "";
  }

  Ref<View> view = UiManager::Create<View>("Prefabs/Scenes/Training/ChapterResult/ui_chapter_result");
  // Refers to a part of view and so must be declared after it. Both are ready before the
  // constructor's body runs.
  ParameterSkillView& panel = *view->parameterSkillView();
};

// The callback of StartParamUpAnime comes while the numbers still run, which is what lets
// enterIdols unlock NEXT early.
TEST_F(IdolPanelTest, OnlyTheFirstIdolsCountIsPlayed) {
  EXPECT_EQ(title(), "汐音　育成リザルト");
  EXPECT_EQ(text(row(0), "levels/level/txt"), "") << "it begins where she stood before";
  panel.StartParamUpAnime(counts());
  frames(3);
  EXPECT_EQ(calls, 1) << "the player can go on while it counts";
  panel.OnClickChara(1, 2);
  EXPECT_EQ(title(), "燈吾　育成リザルト");
  // The second idol's level stands there at once, without a frame passing; only the one shown
  // first counts up.
  EXPECT_EQ(text(row(0), "levels/level/txt"), "10");
  frames(60);
  EXPECT_EQ(text(row(0), "gain"), "+150");
  // Who has learned nothing is shown as she is.
  panel.OnClickChara(2, 3);
  // These come from the player's record, not from the gain: parameter 1 is full, and parameter 2
  // lacks 100 - 25 points.
  EXPECT_EQ(text(row(0), "next/value"), "MAX");
  EXPECT_EQ(text(row(1), "next/value"), "75");
  EXPECT_FALSE(row(2).active()) << "the player's record lacks it";
}

TEST_F(IdolPanelTest, MarksWhatIsNewAndWhoLearnedMost) {
  panel.SetSkill({skill(1, 7, 2), skill(1, 8, 5)});
  // Called after SetParameter and SetSkill, in the same order as in Entry3_Init.
  panel.setArrows();
  auto icons = panel.node().find("idols/row")->children();
  EXPECT_TRUE(isShown(*icons[0], "arrow"));
  EXPECT_TRUE(isShown(*icons[1], "arrow"));
  EXPECT_FALSE(isShown(*icons[2], "arrow"));
  auto arrow = [&](int idol) { return icons[idol]->find("arrow")->component<platform::Image>()->sprite(); };
  // Idol 1 gained 300 and idol 2 gained 150, so the large arrow goes to the first and the small
  // one to the second. Idol 3 gained 0 and has none.
  EXPECT_EQ(arrow(0), platform::Sprite::get("result/ui_icon_chapter_result_arrow_l"));
  EXPECT_EQ(arrow(1), platform::Sprite::get("result/ui_icon_chapter_result_arrow_s"));

  // The mark hangs below the second tab, the one for skills. It is fetched before the tab is
  // pressed and asked again afterwards.
  auto mark = UiManager::Root()
                  ->find("ui_chapter_result/anim_root/parameter/panel/head/tabs")
                  ->children()[1]
                  ->find("anim_root/null_ui_icon_mark")
                  ->children()[0];
  EXPECT_TRUE(mark->active());
  press("スキル");
  EXPECT_FALSE(mark->active()) << "they have been seen";
  int shown = 0;
  // Hidden cells may be among them, so the active ones are counted rather than the cells.
  for (auto& cell : panel.node().componentsBelow<CellSkillInfoItem>()) shown += cell->node().active();
  EXPECT_EQ(shown, 2);
  // Idol 2 was given no skill, so the list gives way to its notice.
  panel.OnClickChara(1, 2);
  EXPECT_TRUE(isShown(panel.node(), "panel/no_skill"));
}

// Each opener calls back once, after its last window. Idols 1 and 2 have news about parameters and
// ranks, and idol 3, without points, is passed over.
TEST_F(IdolPanelTest, AnnouncesOneThingAfterTheOther) {
  panel.SetSkill({skill(1, 7, 2), skill(1, 8, 5)});
  panel.OpenParamMaxWindow(counts());
  // Just the beginning is compared, since the parameter's name follows it.
  EXPECT_THAT(readWindow(), testing::HasSubstr("MAX Lv:汐音の"));
  EXPECT_EQ(calls, 0);
  EXPECT_THAT(readWindow(), testing::HasSubstr("MAX Lv:燈吾の"));
  EXPECT_EQ(calls, 1);
  panel.OpenSkillMaxWindow(counts());
  // Of the two skills the one at level 2 of 5 isn't mentioned. The callback right after this
  // window shows that no other was waiting.
  EXPECT_EQ(readWindow(), "MAX Lv:汐音の夜の声が\n最大レベルになりました！");
  EXPECT_EQ(calls, 2);
  panel.OpenRankUpWindow(counts());
  EXPECT_EQ(readWindow(), "Rank UP!:汐音の\nアイドルランクが上がりました！");
  EXPECT_EQ(readWindow(), "Rank UP!:燈吾の\nアイドルランクが上がりました！");
  EXPECT_EQ(calls, 3);
}

// ---------------------------------------------------------------- windows

TEST_F(ResultTest, ListsNewChaptersInTheirOrder) {
  auto window = RankUpDialogView::Create("チャプター", {});
  window->SetCommonText("新チャプター開放！", "");
  Records<Adv::SvAdvOpenChapter> opened;
  // The ids are out of order on purpose; the rows are expected as 10, 11, 12.
  for (int id : {12, 10, 11})
    opened.push_back(read<Adv::SvAdvOpenChapter>("{\"open_id\":" + std::to_string(id) + "}"));
  // No callback is given, as in the tutorial, so the rows have no button to go to a chapter.
  window->SetOpenChapterList(opened);
  std::vector<std::string> names;
  for (auto* row : window->node().find("chapters/view/content")->children()) {
    names.push_back(text(*row, "ticket/flag/txt_title"));
    EXPECT_FALSE(isShown(*row, "go")) << "nobody listens";
  }
  EXPECT_THAT(names, ElementsAre("第1話", "第2話", "第3話"));
  EXPECT_FALSE(isShown(window->node(), "message"));
  EXPECT_EQ(text(window->node(), "title/txt"), "新チャプター開放！");
}

TEST_F(ResultTest, ARankUpWithoutMoreStaminaSaysLess) {
  auto window = RankUpDialogView::Create("プロデューサーランク", {});
  auto up = read<User::SvUserUp>(R"({"old_lv":4,"user":{"lv":5}})");
  window->Set(*up, read<User::SvUserApUp>(R"({"old_max":30,"ap":{"max":31}})"));
  EXPECT_EQ(text(window->node(), "producer/ap/new"), "31");
  // An unchanged maximum and missing stamina data both hide the line. The same window is used
  // again, so Set has to take back what the call before it showed.
  for (const char* stamina : {R"({"old_max":31,"ap":{"max":31}})", R"({"old_max":31})"}) {
    window->Set(*up, read<User::SvUserApUp>(stamina));
    EXPECT_FALSE(isShown(window->node(), "producer/ap"));
  }
}

TEST_F(ResultTest, PhotosTakeTheStoryPointsWhenTheWindowCloses) {
  using UI::LoveMax2::View;
  View::Cards cards;
  // The reply has these photos at 50 points while the player's data still says 20, and the
  // difference is the 30 given to the window.
  for (int id = 11; id <= 17; ++id)
    cards.push_back(read<Card::SvCardChapterEnd>("{\"card\":{\"base_id\":" + std::to_string(id) +
                                                 ",\"lv\":1,\"epsd_point\":50}}"));
  auto window = View::Create(30, cards, counts());
  auto& node = window->node();
  EXPECT_EQ(node.find("photos/view/content")->children().size(), 2u) << "five and two";
  auto first = [&] { return text(*node.find("photos/view/content")->children()[0], "1/next/txt"); };
  EXPECT_EQ(text(node, "points/value"), "+30");
  frames(30);
  EXPECT_THAT(first(), testing::StartsWith("ランクアップまで"));
  // A press during the count doesn't close the window, so the callback must not have come.
  press("閉じる");
  frames(20);
  EXPECT_EQ(calls, 0) << "it still counts";
  frames(30);
  // The points run down as they go over to the photos, from +30 to 0.
  EXPECT_EQ(text(node, "points/value"), "0");
  // Photo 11's last story rank needs 150 points, and 150 - 50 leaves 100. Photo 12 needs 50 in all
  // and is full.
  EXPECT_EQ(first(), "ランクアップまで100");
  EXPECT_EQ(text(*node.find("photos/view/content")->children()[0], "2/next/txt"), "MAX");
  // The window shows the new points, but the player's data keeps the old ones until it has closed.
  EXPECT_EQ(CardData::getByBaseId(11)->data->epsd_point, 20);
  press("閉じる");
  frames(20);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(CardData::getByBaseId(11)->data->epsd_point, 50);
}

// Photo 11 has two story ranks, so two hearts. The first fills over points 0 to 50, which makes 25
// half of it, and the second stays empty until then.
TEST_F(ResultTest, AHeartForEachStory) {
  auto item = UiManager::Create<UI::LoveMax2::StoryRankItem>("Prefabs/UI/Adv/piece/story_hearts");
  item->SetData(read<Card::SvCardChapterEnd>(R"({"card":{"base_id":11,"epsd_point":25}})"));
  auto hearts = item->node().find("hearts")->children();
  ASSERT_EQ(hearts.size(), 2u);
  EXPECT_FLOAT_EQ(fill(*hearts[0], "on"), 0.5f);
  EXPECT_FLOAT_EQ(fill(*hearts[1], "on"), 0);
}

// ---------------------------------------------------------------- the treasure

class TreasureTest : public ResultTest {
 protected:
  // Uses chapter 10, and rank 4 unless a test asks for another. The callback given to Entry counts
  // when the treasure is closed.
  void open(const std::string& reward, int rank = 4) {
    view = RandomRewardView::Create();
    view->Setup(rank, read<::HttpRequest::Util::SvRewardPack>(reward), 10);
    view->Entry(counts());
  }
  // Searches the whole screen for the text, so it doesn't depend on where the view puts its
  // button.
  static bool hasButton() {
    for (auto& text : UiManager::Root()->componentsBelow<platform::Text>())
      if (text->text() == "OK") return true;
    return false;
  }
  Ref<RandomRewardView> view;
};

// A rank of 0 has no letter, and it shares the picture of rank 1.
TEST_F(TreasureTest, TheRankNamesIt) {
  for (auto& [rank, name, picture] : {std::tuple{5, "Sランク", "img_adv_icon_treasure_s.png"},
                                      {4, "Aランク", "img_adv_icon_treasure_a.png"},
                                      {1, "Dランク", "img_adv_icon_treasure_c.png"},
                                      {0, "ランク", "img_adv_icon_treasure_c.png"}}) {
    EXPECT_EQ(RandomRewardView::GetRankString(rank), name);
    EXPECT_EQ(RandomRewardView::GetRankPresentImageName(rank), picture);
  }
}

TEST_F(TreasureTest, ATapShowsThePrizeAtOnce) {
  open(R"({"prize":[{"type":2,"id":1,"num":3,"cause":104,"is_base":true}]})");
  frames(5);
  EXPECT_FALSE(hasButton());
  // Without this tap the prize takes far longer to appear; the next test still finds no button
  // after 80 frames.
  platform::InputFeed::tap({600, 300});
  frames(5);
  EXPECT_TRUE(hasButton());
  EXPECT_EQ(text(view->node(), "page/get/root/base/txt_desc"), "コイン");
  EXPECT_EQ(text(view->node(), "page/get/root/base/base_value/txt_value"), "x3");
  // Rank 4 is A, for which the chapter lists one possible prize.
  EXPECT_EQ(view->node().find("page/possible/null_item")->children().size(), 1u);
  press("OK");
  frames(15);
  EXPECT_EQ(calls, 1);
}

// A special appeal that is mastered already has become something else.
TEST_F(TreasureTest, ThePrizeTurnsIntoAnother) {
  // The first prize has cause 104, and the second, with cause 202, is what it turns into. The
  // change is played after the first prize, so the button comes later: not at 80 frames, but by
  // 115.
  open(
      R"({"prize":[{"type":6,"id":3,"num":1,"cause":104,"is_base":true},{"type":2,"id":1,"num":1,"cause":202,"is_base":true}],
           "link_skill":[{"skill":{"id":3}}]})",
      1);
  frames(80);
  EXPECT_FALSE(hasButton());
  frames(35);
  EXPECT_TRUE(hasButton());
  EXPECT_FALSE(isShown(view->node(), "change/root/base/base_value")) << "one needs no number";
  // Rank 1 has no list of possible prizes in this chapter.
  EXPECT_TRUE(view->node().find("page/possible/null_item")->children().empty());
}

TEST_F(TreasureTest, EachNewSpecialAppealIsAnnounced) {
  using Announcement = Drama::UI::SkillAppealGet::View;
  // Just one appeal is the prize itself, but two are in link_skill, and both have to be announced.
  open(R"({"prize":[{"type":6,"id":3,"num":1,"cause":104,"is_base":true}],
           "link_skill":[{"skill":{"id":3,"lv":1,"max_lv":5}},{"skill":{"id":4,"lv":1,"max_lv":5}}]})");
  frames(90);
  for (const char* name : {"潮風", "灯"}) {
    auto shown = UiManager::Root()->componentsBelow<Announcement>();
    // Two announcements must not be open together. This also guards the access to the first one
    // below.
    ASSERT_EQ(shown.size(), 1u) << name;
    EXPECT_EQ(text(shown[0]->node(), "root/name/txt"), name);
    EXPECT_EQ(calls, 0);
    shown[0]->TapScreen();
    frames(40);
  }
  // With announcements there is no button to press; the tap on the last one ends the treasure and
  // calls back.
  EXPECT_FALSE(hasButton());
  EXPECT_EQ(calls, 1);
}

TEST_F(ResultTest, WhatNothingElseTellsIsLeftOver) {
  auto reward = read<::HttpRequest::Util::SvRewardPack>(
      R"({"prize":[{"type":2,"id":1,"num":500,"cause":104},{"type":1,"id":11,"num":1,"cause":103},
                   {"type":2,"id":2,"num":3,"cause":105},{"type":7,"id":1,"num":1,"cause":105},
                   {"type":2,"id":1,"num":5000,"cause":202},{"type":2,"id":2,"num":2,"cause":105},
                   {"type":2,"id":2,"num":9,"cause":106},{"type":6,"id":3,"num":1,"cause":107}],
          "link_skill":[{"old_lv":0,"skill":{"id":3,"lv":1}},{"old_lv":5,"skill":{"id":4,"lv":5}}]})");
  std::string told;
  for (auto& prize : OtherPrizes(*reward))
    told += std::to_string(prize->id()) + "x" + std::to_string(prize->num()) + " ";
  // The two entries of item 2 with cause 105 are joined, 3 + 2 = 5. The 5000 stay because the
  // treasure, the entry with cause 104, was a plain item, so they can't be what it turned into.
  // The other entries are left out.
  EXPECT_EQ(told, "2x5 1x5000 ") << "coins for a mastered skill are no exchange of the treasure";
  // The second appeal stood at level 5 before and after, so it is no news.
  ASSERT_EQ(OtherAppeals(*reward).size(), 1u);
  EXPECT_EQ(OtherAppeals(*reward)[0]->skill->id, 3);
  // The treasure tells of them itself when one was in it.
  reward->prize[0]->type = 6;
  reward->prize[4]->cause = 105;
  EXPECT_TRUE(OtherAppeals(*reward).empty());
}

// ---------------------------------------------------------------- panels of their own

TEST_F(ResultTest, TheActivitysScoreCountsAndThenGivesItsRank) {
  auto panel =
      UiManager::Create<UI::ChapterInfo::View>("Prefabs/Scenes/Training/ChapterResult/UI/ui_chapter_info");
  AdvConditionInfo goal;
  panel->Setup({goal},
               read<Adv::SvAdvMinigameBorder>(
                   R"({"minigame_id":50,"play_score":1200,"border_b":500,"border_a":800,"border_s":2000})"),
               4);
  constexpr const char* kInfo = "bg/root/info/idol_info/mg_info/";
  EXPECT_EQ(panel->node().find(std::string(kInfo) + "difficulty/null_difficulty_icon")->children().size(),
            3u);
  panel->PlayGaugeAnime(counts());
  // The rank waits for the gauge: it is hidden after 55 frames and shown after 75, and the
  // callback has come by 95.
  frames(55);
  EXPECT_FALSE(isShown(panel->node(), std::string(kInfo) + "rank/icon"));
  frames(20);
  EXPECT_TRUE(isShown(panel->node(), std::string(kInfo) + "rank/icon"));
  frames(20);
  EXPECT_EQ(calls, 1);

  // One that was left before its end.
  panel->Setup({}, {}, 0);
  EXPECT_THAT(text(panel->node(), "bg/root/none/txt"), testing::StartsWith("チャプターを途中終了したため"));
}

TEST_F(ResultTest, ASmallWindowClosesOnce) {
  auto window = UI::NewChapter::View::Create("", "開放！", "第2話", counts());
  EXPECT_EQ(text(window->node(), "window/title/txt"), "チャプター");
  frames(15);
  // The second press comes while the window is already closing and must not call back again.
  for (int i = 0; i < 2; ++i) press("閉じる");
  frames(20);
  EXPECT_EQ(calls, 1);
  // The reference turns false once the window is gone, though the test still holds it.
  EXPECT_FALSE(window);
}

}  // namespace
}  // namespace Vexa::Scenes::Training::ChapterResult
