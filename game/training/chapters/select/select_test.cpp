/*
 * Checks the chapter select from the server's JSON to what the player sees: the grid's layout and
 * scrolling, the month list, locked categories, the queue of openings, and the texts and lists of
 * its windows. Most tests feed a small reply or plain numbers to a static function and turn the
 * result into a short string or list, so that one comparison covers order, gaps and left-out
 * records at once. The grid and the goals window are built as real nodes instead, and the grid is
 * given frames to settle.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/training/chapters/category/category_scene.h"
#include "game/training/chapters/select/chapter_select_view.h"

namespace Vexa::Scenes::Training::ChapterSelect {
namespace {

using testing::ElementsAre;
using Category = Scenes::ChapterSelect::Category::Control;
using Reply = ChapterSelectRes::Reply;

class ChapterSelectTest : public QRVFW::uGUI::ScreenTest {
 protected:
  template <class T>
  static std::shared_ptr<T> read(const std::string& json) {
    return QRVFW::Common::Json::readRecord<T>(json);
  }
};

// ---------------------------------------------------------------- the grid

TEST_F(ChapterSelectTest, ChaptersStandWhereTheServerPutsThem) {
  // Writes the columns from left to right: the ID of each chapter, "-" for a place without one,
  // and a space after every column.
  auto ids = [](const std::string& chapters) {
    std::string text;
    for (auto& column : View::Arrange(*read<ChapterGroup>("{\"chapter_list\":[" + chapters + "]}"))) {
      for (auto& chapter : column) text += chapter ? std::to_string(chapter->chapter_id) : "-";
      text += " ";
    }
    return text;
  };
  EXPECT_EQ(ids(""), "");
  // Column 2 has chapters at y 2 and 3 only, so its first place is kept as a gap: "-23".
  EXPECT_EQ(ids(R"({"chapter_id":1,"x":1,"y":1},{"chapter_id":2,"x":2,"y":2},{"chapter_id":3,"x":2,"y":3})"),
            "1 -23 ");
  // Both chapters have x 3, so columns 1 and 2 come out empty and leave just their spaces. The
  // null record takes no place.
  EXPECT_EQ(ids(R"({"chapter_id":1,"x":3,"y":1},{"chapter_id":2,"x":3,"y":3},null)"), "  1-2 ");
  // Without x and y a chapter lands in the first place of the first column, above the one at y 2.
  EXPECT_EQ(ids(R"({"chapter_id":1},{"chapter_id":2,"x":1,"y":2})"), "12 ") << "places from 1";
}

TEST_F(ChapterSelectTest, TheGridRestsOnWholeTickets) {
  auto node = platform::Node::create("grid", QRVFW::uGUI::Manager::Root());
  node->add<platform::Rect>();
  auto content = platform::Node::create("content", node);
  content->add<platform::Rect>();
  auto grid = node->add<ChapterScrollRect>();
  grid->setContent(content);
  grid->setMovement(platform::ScrollView::Movement::Unrestricted);
  auto place = [&] { return content->rect()->anchoredPosition(); };

  // With three rows the content rests at y -392, -196 or 0 for the first, second or third row, as
  // a row is 196 high. A column is 328 wide.
  grid->setItemCount(6, 3);
  frames(2);
  EXPECT_EQ(place(), platform::Vec2(0, -392)) << "the first ticket";
  grid->clipScreen(3, 1);
  frames(2);
  EXPECT_EQ(place(), platform::Vec2(0, -392)) << "it is in view";
  // Column 5, row 2 is out of view, so the grid moves there: x is -5 * 328, and y is 0 for the
  // last of the three rows. The 60 frames leave time for the movement.
  grid->clipScreen(5, 2);
  frames(60);
  EXPECT_EQ(place(), platform::Vec2(-5 * 328, 0));

  // The wheel goes a column either way, and on until the last one is in view.
  grid->setItemCount(6, 1);
  frames(2);
  // Each pair is the notches turned and the column reached. The third pair stays at 2, since the
  // last column is in view by then, and three notches back from column 1 stop at 0.
  for (auto [notches, column] : {std::pair(1, 1), {1, 2}, {1, 2}, {-1, 1}, {-3, 0}}) {
    grid->onWheel(notches);
    frames(60);
    EXPECT_EQ(place().x, column * -328.f);
  }
  grid->setItemCount(6, 3);

  // Let go between two places, it settles on the nearest: -150 is closer to 0 than to -328, and
  // -180 closer to -196 than to 0.
  content->rect()->setAnchoredPosition({-150, -180});
  frames(1);
  EXPECT_EQ(place(), platform::Vec2(0, -196));
  // Dragged past the left end, the content comes back to column 0.
  content->rect()->setAnchoredPosition({900, 0});
  frames(1);
  EXPECT_EQ(place().x, 0);
}

TEST_F(ChapterSelectTest, AMonthScrollsNoFurtherThanItMust) {
  // -1 stands for an empty result, which means that the month is in view and nothing has to
  // scroll.
  auto first = [](int index, int count, float position) {
    return MonthItemViewHolder::firstToShow(index, count, position).value_or(-1);
  };
  EXPECT_EQ(first(4, 12, 0), -1);
  // From the start, the last of twelve months needs month 7 as the first one shown. That leaves 7
  // to 11 in view, five in all, which is why index 4 in the line before needs no scrolling.
  EXPECT_EQ(first(11, 12, 0), 7);
  EXPECT_EQ(first(0, 12, 1), 0);
  EXPECT_EQ(first(2, 3, 0), -1);
}

// ---------------------------------------------------------------- what is open

TEST_F(ChapterSelectTest, CategoriesAreLockedForWantOfChaptersOrByTheServer) {
  // Chapter 9 is marked is_skip here, and a category that has only this chapter counts as locked
  // although the server calls it open.
  addMasterData(R"({"Chapter":[{"id":1},{"id":2},{"id":9,"is_skip":true}]})");
  auto status = [](const std::string& groups) {
    std::string text;
    // Three marks for each category: L for locked, S for locked by the server, N for new. A
    // category under the server's lock shows no N even with a new chapter in it, and neither tab 7
    // nor the null record adds an entry.
    for (auto& tab : Category::Read(*read<Reply>("{\"group_list\":[" + groups + "]}")))
      text += std::string(tab.isLocked ? "L" : "-") + (tab.isServerLocked ? "S" : "-") +
              (tab.isNew ? "N " : "- ");
    return text;
  };
  EXPECT_EQ(status(R"({"tab":1,"chapter_list":[{"chapter_id":1,"is_open":true,"is_new":true}]},
                      {"tab":2,"is_lock":true,"chapter_list":[{"chapter_id":2,"is_open":true,"is_new":true}]},
                      {"tab":3,"chapter_list":[{"chapter_id":9,"is_open":true}]},{"tab":7},null)"),
            "--N LS- L-- ");

  auto reply = read<Reply>(
      R"({"group_list":[{"tab":1,"chapter_list":[{"chapter_id":1}]},{"tab":3,"chapter_list":[{"chapter_id":1}]}]})");
  // Chapter 1 is listed under tabs 1 and 3, and 3 is the answer. An ID that is in no group gives
  // 0.
  EXPECT_EQ(Category::TabOf(*reply, 1), 3);
  EXPECT_EQ(Category::TabOf(*reply, 0), 0);
}

TEST_F(ChapterSelectTest, ChaptersOpenInTheirOrder) {
  ChapterGroup april;
  april.tab = 1;
  // The IDs are 20, 10, 20, so after sorting 10 is at the head. Once that is removed, a search for
  // 20 finds the first of the two left.
  for (int order : {2, 1, 2}) {
    auto chapter = std::make_shared<Chapter>();
    chapter->chapter_id = order * 10;
    chapter->open_eff = order;
    PendingOpenings::AddOpenChapter(april, chapter);
  }
  PendingOpenings::sort();
  EXPECT_EQ(PendingOpenings::getHeadBlock()->getChapter()->chapter_id, 10);
  PendingOpenings::remove();
  EXPECT_FALSE(PendingOpenings::isOpenPrepare(10));
  EXPECT_TRUE(PendingOpenings::isOpenPrepare(20));
  // The queue is static and would carry its entries into later tests. The remove() that follows
  // shows that an empty queue is left as it is.
  PendingOpenings::CleanOpenChapter();
  PendingOpenings::remove();
  EXPECT_FALSE(PendingOpenings::getHeadBlock());
}

// ---------------------------------------------------------------- windows

TEST_F(ChapterSelectTest, DropsAreListedOnceCurrencyFirst) {
  addMasterData(R"({"Card":[{"id":5,"rarity":2},{"id":3,"rarity":4}]})");
  auto reply = read<::HttpRequest::Adv::SvAdvChapterBase>(
      R"({"drop_prize":[{"type":4,"id":1},{"type":1,"id":5},{"type":2,"id":8},{"type":1,"id":3},null,{"type":2,"id":7},
                        {"type":3,"id":0},{"type":2,"id":8,"num":3}]})");
  // Each prize becomes type * 10 + ID. Type 3 leads, then type 2 by ID with the second 8 dropped,
  // then card 3, which has the higher rarity, before card 5, and type 4 last. The null record is
  // gone.
  std::vector<int> order;
  for (auto& prize : ItemWindow::View::SortDrops(reply->drop_prize))
    order.push_back(prize->type * 10 + prize->id);
  EXPECT_THAT(order, ElementsAre(30, 27, 28, 13, 15, 41));
}

TEST_F(ChapterSelectTest, TheStartButtonTellsWhatIsLeft) {
  using Window = DeckSelect::Menu::CapterInfo::View;
  // AP that just covers the cost is enough and leaves 0. With 30 against a cost of 40, the text
  // names the missing 10 instead.
  EXPECT_EQ(Window::setCostApMessage(40, 40), "チャプター開始\nAP 40→0");
  EXPECT_EQ(Window::setCostApMessage(30, 40), "AP回復\n<color=red>APが 10不足しています</color>");
}

TEST_F(ChapterSelectTest, AChapterWithoutGoalsSaysSo) {
  using Window = DeckSelect::Menu::CapterInfo::View;
  // Master data knows chapter 7 but has no goals for it, so the progress record has nothing to
  // belong to and the window shows its "none" part.
  addMasterData(R"({"Chapter":[{"id":7}]})");
  // The server tells of one that the master data doesn't have.
  auto goals = AdvConditionInfo::Convert({std::make_shared<AdvConditionInfo::Progress>()}, 7);
  auto window = Window::Create(goals, {}, {}, 7);
  ASSERT_TRUE(window);
  EXPECT_TRUE(window->node().find("none")->active());
  EXPECT_FALSE(window->node().find("goals")->active());
}

}  // namespace
}  // namespace Vexa::Scenes::Training::ChapterSelect
