/*
 * Pins down how the master data registry merges JSON documents and answers lookups. Most tests
 * merge small documents straight into a registry of their own and then query it. The one about the
 * worker pool goes through the shared Context instead, and drives the main loop by hand until its
 * jobs complete. The last test checks the hashes and the equality of the composite keys.
 */
#include <gmock/gmock.h>

#include <future>

#include "framework/http/manager.h"
#include "framework/json/record.h"
#include "framework/text/manager.h"
#include "game/data/context.h"
#include "game/data/hooks.h"

namespace Vexa {
namespace {

using HttpRequest::BaseData::SvBaseData;
using platform::Loop;
using testing::ElementsAre;

// The loop is reset before and after each test, so that state shared through it doesn't reach the
// next one. The hooks are cleared as well, since a test may leave a lambda there that refers to
// its own locals.
class RegistryTest : public testing::Test {
 protected:
  RegistryTest() { Loop::reset(); }
  ~RegistryTest() override { Loop::reset(), dataHooks() = {}; }

  // The JSON must be readable: the result is dereferenced unchecked.
  void merge(const std::string& json) { master.merge(*QRVFW::Common::Json::readRecord<SvBaseData>(json)); }
  template <class List>
  static std::vector<int> ids(const List& list) {
    std::vector<int> ids;
    for (auto& record : list) ids.push_back(record->id);
    return ids;
  }

  std::shared_ptr<BaseDataManager> registry = std::make_shared<BaseDataManager>();
  BaseDataManager& master = *registry;
};

TEST_F(RegistryTest, ADocumentReplacesTheTablesThatItNames) {
  EXPECT_FALSE(master.hasItemData());
  EXPECT_FALSE(master.GetItemData(1));
  merge(R"({"Item":[{"id":1,"name":"コイン"},null,{"id":7}],"Card":[{"id":5},{"id":2}],
            "CharacterStyle":[{"id":3,"level":1,"name":"a"},{"id":3,"level":2,"name":"b"}]})");
  // Item is replaced as a whole, so item 1 is gone. A table given as null, like Card here, or not
  // named, like CharacterStyle, keeps its rows.
  merge(R"({"Item":[{"id":2}],"Card":null})");
  EXPECT_FALSE(master.GetItemData(1));
  EXPECT_TRUE(master.GetItemData(2));
  // The list comes in the order asked for, and the unknown 99 is left out.
  EXPECT_THAT(ids(master.GetCardBaseList({5, 99, 2})), ElementsAre(5, 2));
  EXPECT_EQ(master.GetCharaStyleBase(3, 2)->name, "b");
  platform::Shared<const HttpRequest::Item::SvItemBase> item;
  EXPECT_FALSE(master.tryGetData(1, item));

  // An empty list, unlike null, does empty the table.
  merge(R"({"Item":[]})");
  EXPECT_FALSE(master.hasItemData());
  EXPECT_TRUE(master.hasCardBase());
}

// It stops there; what came before it counts.
TEST_F(RegistryTest, AKeyThatComesTwiceIsAnError) {
  merge(R"({"Item":[{"id":9}],"School":[{"id":9}]})");
  EXPECT_THROW(
      merge(
          R"({"School":[{"id":1}],"Card":[{"id":1}],"Item":[{"id":1},{"id":1},{"id":2}],"Unit":[{"id":1}]})"),
      DuplicateKey);
  EXPECT_TRUE(master.GetCardBase(1));
  EXPECT_TRUE(master.GetCharaSchoolBase(1));
  // The first item 1 is in before its twin is met, and stays. Item 2 stands behind the twin and
  // Unit behind Item, so neither arrives.
  EXPECT_TRUE(master.GetItemData(1));
  EXPECT_FALSE(master.GetItemData(2));
  EXPECT_FALSE(master.hasCharaUnitBase());
}

TEST_F(RegistryTest, CardLevelsTellTheHighestOnes) {
  // Without any rows the answers are rate 1000, highest level 1 and no limit break.
  EXPECT_EQ(master.GetCardLvRate(3, 1), 1000);
  EXPECT_EQ(master.GetCardLvMax(3, 0), 1);
  EXPECT_EQ(master.GetCardLimitBreakMax(3), 0);
  merge(
      R"({"CardLv":[{"rarity":3,"lv":50,"limitbreak":1},{"rarity":3,"lv":1,"rate":1000},{"rarity":3,"lv":40},
                      {"rarity":3,"lv":41,"limitbreak":1},{"rarity":3,"lv":40,"rate":1500}]})");
  // The rows are out of order on purpose. Without a limit break the levels are 1, 40 and 40, which
  // gives 40; with one they are 50 and 41, which gives 50.
  EXPECT_EQ(master.GetCardLvMax(3, 0), 40);
  EXPECT_EQ(master.GetCardLvMax(3, 1), 50);
  EXPECT_EQ(master.GetCardLimitBreakMax(3), 1);
  // Level 40 is there twice. That is no error in this table, and the later row's rate is the one
  // found.
  EXPECT_EQ(master.GetCardLvRate(3, 40), 1500);
}

TEST_F(RegistryTest, TextsAndAddresses) {
  merge(R"({"Message":[{"k":"PRIZE_TYPE_3","v":"ダイヤ \"青\"\n\\"},{"k":"b","v":"{0}"}]})");
  // The prefix and the number are joined by an underscore into the key PRIZE_TYPE_3. Merged
  // messages also reach the text manager.
  EXPECT_EQ(master.GetMessage("PRIZE_TYPE", 3), "ダイヤ \"青\"\n\\");
  EXPECT_EQ(QRVFW::Text::Manager::GetText("PRIZE_TYPE_3"), "ダイヤ \"青\"\n\\");
  EXPECT_EQ(master.GetMessage("none"), "");

  QRVFW::Http::Manager::SetServerRoot("sim", "https://sim/");
  merge(R"({"Url":[{"k":2,"v":"help/{0}?{x}&{1}{"},{"k":6,"v":"https://day"},{"k":1,"v":"old"}]})");
  // Addresses are merged one by one: this changes 1 from "old" to "law", while 2 and 6 stay.
  merge(R"({"Url":[{"k":1,"v":"law"}]})");
  // Only the {0} that has an argument is filled in; other braces stay as they are. A relative
  // address gets the server root in front, a complete one doesn't.
  EXPECT_EQ(master.GetUrlData(2, "card"), "https://sim/help/card?{x}&{1}{");
  EXPECT_EQ(master.GetUrlData(6), "https://day");
  EXPECT_EQ(master.GetUrlData(1), "https://sim/law");
}

TEST_F(RegistryTest, SearchesGiveTheFirstThatFits) {
  merge(
      R"({"Minigame":[{"id":4,"type":2,"program_id":1},{"id":3,"type":1,"program_id":1},{"id":2,"type":1,"program_id":1}],
            "CharacterSkillPack":[{"id":8,"chara":1,"skill":5},{"id":9,"chara":2,"skill":5}],
            "Chapter":[{"id":1,"group":7,"tab":3},{"id":2,"group":7,"tab":1}],
            "UserLv":[{"lv":9,"deck_card":5},{"lv":4,"deck_card":5,"skill_size":2},{"lv":1,"deck_card":4}],
            "EventAbility":[{"card_id":1,"text":"a"},{"card_id":2},{"card_id":1,"text":"b"}]})");
  // Games 3 and 2 both fit, and 3 stands first in the document.
  EXPECT_EQ(master.GetMinigameBaseByProgramId(1, 1)->id, 3);
  EXPECT_EQ(master.GetCharaSkillPackBase(2, 5)->id, 9);
  EXPECT_EQ(master.getTabID(7), 3);
  EXPECT_EQ(master.getTabID(8), -1);
  // Levels 9 and 4 both allow five cards; the lower one is the answer, though its row comes later.
  EXPECT_EQ(master.getOpenLvDeckCard(5), 4);
  // No level gives a skill size of 9, so the answer is a level that nobody reaches.
  EXPECT_EQ(master.getOpenLvSkillSize(9), std::numeric_limits<int>::max());
  auto abilities = master.GetEventAility(1);
  ASSERT_EQ(abilities.size(), 2u);
  EXPECT_EQ(abilities[1]->text, "b");
}

// On the worker pool: each job completes, and one that outlives a return to the title changes nothing any
// more.
TEST_F(RegistryTest, DocumentsAreMergedOnTheWorkerPool) {
  platform::Node::create("boot")->add<QRVFW::Thread::ThreadPool>();
  std::vector<std::size_t> models;
  dataHooks().setModels = [&](auto& table) { models.push_back(table.size()); };
  auto wait = [](auto result) {
    while (!result->isCompleted()) platform::Outside::waitForWork(0.1), Loop::frame(0.01f);
    Loop::frame(0.01f);
    return !result->isFailed();
  };
  Loop::frame(0.01f);
  DataManager& data = Context::data();
  EXPECT_TRUE(wait(data.mergeBaseData(R"({"Item":[{"id":1}],"MinigameModel":[{"id":1},{"id":2}]})")));
  EXPECT_TRUE(data.basedata()->GetItemData(1));
  EXPECT_THAT(models, ElementsAre(2));
  // In turn a repeated key, JSON that is cut off, and something that isn't JSON: each job has to
  // complete as failed, or the wait would never end.
  for (const char* broken : {R"({"Item":[{"id":1},{"id":1}]})", R"({"Item":[{"id":1})", "<html>"})
    EXPECT_FALSE(wait(data.mergeBaseData(broken))) << broken;

  std::promise<void> free;
  QRVFW::Thread::ThreadPool::Instance()->SetThreadsMax(1);
  // The only thread left is kept busy, so the next merge is sure to be still queued when Clear
  // runs. The future is shared because a lambda that holds a plain one can't be copied.
  QRVFW::Thread::ThreadPool::Invoke([busy = free.get_future().share()] { busy.wait(); });
  auto late = data.mergeBaseData(
      R"({"Card":[{"id":1}],"Message":[{"k":"late","v":"an old text"}],"MinigameModel":[{"id":1}]})");
  data.Clear();
  free.set_value();
  // The late job ends without an error, yet its card, its text and its model table go nowhere.
  EXPECT_TRUE(wait(late));
  EXPECT_FALSE(data.basedata()->hasCardBase());
  EXPECT_FALSE(data.basedata()->hasItemData());
  EXPECT_THAT(models, ElementsAre(2));
  EXPECT_FALSE(QRVFW::Text::Manager::Exists("late"));
}

TEST(KeyTest, EqualPartsMakeEqualKeys) {
  enum class Reaction { Good = 3 };
  // The hash starts at 17 and, for each part, is multiplied by 31 and has the part added: 17 * 31
  // + 1 = 528, then 528 * 31 + 2 = 16370. Swapped parts therefore give another number, and bools
  // and enums count by their values.
  EXPECT_EQ(Key2(1, 2).GetHashCode(), 16370);
  EXPECT_EQ(Key2(2, 1).GetHashCode(), 16400);
  EXPECT_EQ(Key2(true, Reaction::Good).GetHashCode(), 16371);
  EXPECT_EQ(Key2(1, std::string("a")), Key2(1, std::string("a")));
  EXPECT_NE(Key3(1, 2, 3), Key3(1, 2, 4));
}

}  // namespace
}  // namespace Vexa
