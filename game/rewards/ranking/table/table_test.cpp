/*
 * Checks ranks and page contents of the ranking table against small made-up rankings, and the
 * screen without data. TableTest builds a server reply and rival master data and has
 * CreateUnitList turn them into one list; TabsTest adds the real screen layout and creates the
 * three pages on its nodes. Tests of the pages call fill first and Setup after it, since a page
 * only reads what is in `data` at that moment.
 */
#include <gmock/gmock.h>

#include "framework/ui/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/rewards/ranking/table/table_view.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Ranking::Table::UI {
namespace {

using testing::ElementsAre;
using testing::Pair;

class TableTest : public QRVFW::uGUI::ScreenTest {
 protected:
  using Points = std::vector<std::pair<int, int>>;  // by the unit's id

  // Rivals are there in grade 0, and one more in another grade.
  void fill(const Points& own, const Points& rivals, const std::vector<int>& borders = {}) {
    std::string npc;
    for (auto& [id, points] : rivals)
      npc += platform::format("{{\"id\":{0},\"gu\":0,\"pt\":{1}}},", id, points);
    // The unit in grade 1 closes the array after the trailing comma, so the JSON is valid without
    // rivals too. Its 9999 points would show in the ranks if grades were mixed.
    addMasterData("{\"NpcUnit\":[" + npc + R"({"id":999,"gu":1,"pt":9999}]})");
    auto reply = std::make_shared<::HttpRequest::Rank::RankingBronzeInfoResponse>();
    for (auto& [id, points] : own) {
      auto unit = std::make_shared<::HttpRequest::Rank::SvRankingGroupInfo>();
      unit->id = id, unit->pt = points;
      reply->group_info.push_back(unit);
      // Each of the player's units gets its own reward for each border, so the rewards page has to
      // pick by chara.
      for (int border : borders) {
        auto reward = std::make_shared<::HttpRequest::Home::SvHomeRecode>();
        reward->chara = id, reward->max = border;
        reply->reward_list.push_back(reward);
      }
    }
    data.silver.response = reply;
    data.silver.CreateUnitList(*reply);
  }
  // The id must be in the list, since the found iterator is dereferenced.
  UnitRef unit(int id) const {
    return *std::ranges::find(data.silver.unitDataList, id, [](auto& unit) { return unit->id(); });
  }
  std::vector<std::pair<int, int>> ranks() const {
    std::vector<std::pair<int, int>> found;
    for (auto& unit : data.silver.unitDataList) found.emplace_back(unit->id(), unit->rank);
    return found;
  }
  // From 101 on; the last one has 100 points, each before it 100 more.
  static Points rivals(int count) {
    Points all;
    for (int i = 0; i < count; ++i) all.emplace_back(101 + i, 100 * (count - i));
    return all;
  }

  TableData data;
};

TEST_F(TableTest, EqualPointsShareARank) {
  fill({{3, 500}, {1, 0}}, {{7, 500}, {8, 300}});
  // The two units with 500 points are both first, the next one is third, and the unit without
  // points still gets rank 4.
  EXPECT_THAT(ranks(), ElementsAre(Pair(3, 1), Pair(7, 1), Pair(8, 3), Pair(1, 4)));
}

class TabsTest : public TableTest {
 protected:
  TabsTest() {
    auto& screen = screen_->node();
    auto at = [&](const char* list) {
      return Tab::ScrollContent{{screen.find(list), list},
                                screen.find(list)->component<QRVFW::uGUI::ReuseScroll>()};
    };
    Tab::TabVertical::Content tabs{platform::Templates::get("Prefabs/Scenes/Ranking/UI/piece/tab"),
                                   screen.find("tabs")};
    auto sprites = platform::Templates::get("Prefabs/Scenes/Ranking/Table/UI/idol_ranking_sprite_manager")
                       ->component<SpriteManager>();
    rewards.Create(tabs, at("rewards"));
    top.CreateList(tabs, at("top"), sprites);
    around.CreateList(tabs, at("around"), sprites, {});
  }
  std::vector<int> ranksAround(int id) {
    around.Setup(data, unit(id));
    std::vector<int> found;
    for (auto& unit : around.dataList) found.push_back(unit->rank);
    return found;
  }

  platform::Ref<View> screen_ =
      QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Ranking/Table/UI/ui_idol_ranking");
  Tab::SRewardTabList rewards;
  Tab::STopTabList top;
  Tab::SPlayerTabList around;
};

TEST_F(TabsTest, RewardsTellWhatTheirPlaceTakesNow) {
  // The rivals hold 4900 down to 100 points. 24 of them are above 2550, so unit 1 is 25th; rank 10
  // has 4000 points and rank 30 has 2100. Only 51 units are there, so border 100 takes the last
  // one's 10.
  fill({{1, 2550}, {2, 10}}, rivals(49), {10, 30, 100});
  rewards.Setup(data, unit(1));
  std::vector<std::tuple<int, int, int>> rows;  // the border, its points, the unit's rank there
  for (auto& row : rewards.dataList) rows.emplace_back(row.reward->max, row.borderPt, row.pRank);
  EXPECT_THAT(rows, ElementsAre(std::tuple(10, 4000, 0), std::tuple(30, 2100, 25), std::tuple(100, 10, 0)));
  EXPECT_TRUE(rewards.dataList[1].isSelect);
  EXPECT_FALSE(rewards.dataList[2].isSelect);
}

TEST_F(TabsTest, TheOthersStandAroundAUnit) {
  // Unit 1 leads and 119 rivals follow with 200 points or more, so unit 2 is 121st. The rival with
  // 100 points is 122nd, and unit 3 comes last.
  fill({{1, 99999}, {2, 150}, {3, 0}}, rivals(120));
  top.Setup(data, unit(2));
  EXPECT_EQ(top.dataList.size(), 100u);
  EXPECT_EQ(ranksAround(1).size(), 11u);
  auto low = ranksAround(2);  // near the end, and nobody without points
  EXPECT_EQ(low.front(), 111);
  EXPECT_EQ(low.back(), 122);
  EXPECT_TRUE(ranksAround(3).empty());
}

TEST_F(TabsTest, WithoutUnitsTheScreenIsEmpty) {
  // The order is the scene's: the tabs are made before SetupList fills them.
  screen_->SetViewTab();
  screen_->SetupList();
  frames(2);
  EXPECT_TRUE(screen_->node().find("missing")->active());
  EXPECT_TRUE(screen_->node().find("units")->children().empty());
}

}  // namespace
}  // namespace Vexa::Scenes::Ranking::Table::UI
