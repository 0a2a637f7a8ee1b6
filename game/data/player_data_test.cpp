/*
 * Tests how cards, idols, items, skills, prizes, stamina and names come out of server records
 * joined with master data. Each test starts from the fixture's small master data and a clock that
 * moves by hand, feeds records written as JSON to update() or add(), and looks at the views. The
 * expected numbers derive from the JSON in the fixture, so a change there touches several tests at
 * once. The caches and the hooks are shared by the whole program, which is why the fixture puts
 * the hooks back afterwards.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/json/record.h"
#include "game/api/play/chapter_list.h"
#include "game/data/adv_text_util.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "game/data/prize_data.h"
#include "game/data/stamina_point.h"

namespace {

using HttpRequest::BaseData::SvBaseData;
using HttpRequest::Util::SvPrize;
using HttpRequest::Util::SvRewardPack;
using platform::Loop;
using QRVFW::Common::Json::readRecord;
using testing::ElementsAre;
using testing::IsEmpty;
using Vexa::Context;

template <class T>
platform::Shared<T> record(const std::string& json) {
  return readRecord<T>(json);
}

// A little world: two idols, some cards, items and skills. The clock stands at one million.
class PlayerDataTest : public testing::Test {
 protected:
  PlayerDataTest() {
    Loop::reset();
    platform::Clock::stepReal(true);
    platform::Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // In milliseconds, as are the limits and max_time below, while Loop::frame takes seconds.
    QRVFW::Common::Time::Manager::AddResponseTime(1'000'000, 0);
    Context::data().basedata()->merge(*record<SvBaseData>(R"({
      "Character":[{"id":1,"name":"汐音","unit_id":1,"icon_s":[{"cos":1,"face":2,"file":"smile"},{"file":"usual"}]},
                   {"id":2,"name":"つづみ"}],
      "CharacterGroup":[{"id":1,"name":"汐音","list":[1]},{"id":12,"name":"二人","icon":"both","list":[1,2]}],
      "Card":[{"id":10,"name":"夏の桟橋","rarity":3,"group_id":12,"param":[200,333],"recipe":[0,7],
               "icon":[{"type":0,"s":"s0","m":"m0"},{"type":1,"s":"s1"}],
               "epsd":[{"rank":1,"exp":100,"name":"出会い"},null,{"rank":2,"exp":300}]},
              {"id":11,"name":"名札","rarity":5,"group_id":99}],
      "CardLv":[{"rarity":3,"lv":1,"rate":1000},{"rarity":3,"lv":10,"rate":1500},
                {"rarity":3,"lv":20,"rate":1800},{"rarity":3,"lv":40,"rate":2005,"limitbreak":1}],
      "Rarity":[{"rarity":3,"gold_evo1":5,"gold_evo2":5}],
      "Chapter":[{"id":8,"name":"春の埠頭"}],
      "Item":[{"id":1,"name":"コイン","text":"お金","icon_s":"coin","get_text":"箱へ"},{"id":2,"tab":1,"is_limit":true}],
      "CharacterSkill":[{"id":5,"name":"高音","text":"よく響く","max_lv":9}],
      "CharacterSkillPack":[{"id":50,"chara":1,"skill":5},{"id":51,"chara":1,"skill":6}],
      "LinkSkill":[{"id":3,"name":"二重唱","max_lv":4}],
      "CharacterCostume":[{"id":70,"group_id":700}],
      "Icon":[{"id":20001,"sub":1,"file":"cp"},{"id":20007,"sub":3,"file":"card3"}],
      "Message":[{"k":"CP_NAME","v":"ダイヤ"}]})"));
  }
  ~PlayerDataTest() override {
    Loop::reset();
    platform::Clock::stepReal(false);
    // A test may set a hook that refers to its own local variables, so the defaults must be back
    // before the next one runs.
    Vexa::dataHooks() = {};
  }
};

TEST_F(PlayerDataTest, ACardGrowsWithItsLevelAndBloom) {
  // Level 10 has the rate 1500, in thousandths: 200 becomes 300, and 333 becomes 499.5, cut to
  // 499.
  auto card = CardData::create(record<HttpRequest::Card::SvCard>(R"({"base_id":10,"lv":10,"num":1})"));
  EXPECT_THAT(card->param, ElementsAre(300, 499));
  EXPECT_THAT(card->getParamByEvo(1), ElementsAre(340, 566));
  // There is no row for level 33, so the plain parameters come back.
  EXPECT_THAT(card->getParamByLv(33), ElementsAre(200, 333));
  EXPECT_EQ(card->evo_max, 2);
  // The row for level 40 asks for a limitbreak, which this card hasn't had, so it ends at 20.
  EXPECT_EQ(card->lv_max, 20);
  EXPECT_EQ(card->name_full(), "夏の桟橋 二人");
  card->set_disp_type(1);
  EXPECT_EQ(card->icon_s(), "s1");

  // Made from what the master data has, which lacks its group and levels.
  auto bare = CardData::create(11);
  EXPECT_TRUE(bare->param.isNull());
  EXPECT_THAT(bare->getParamByLvEvo(1, 3), IsEmpty());
  EXPECT_THAT(bare->chara_list(), IsEmpty());
  // The space stays although group 99 has no name to follow it.
  EXPECT_EQ(bare->name_full(), "名札 ");
  EXPECT_FALSE(CardData::create(12));
}

TEST_F(PlayerDataTest, EpisodesOpenWithPoints) {
  struct {
    int points, rank, next;
    float rate;
  } rows[] = {{0, 0, 100, 0}, {150, 1, 150, 0.25f}, {300, 2, -300, 0}};
  // The ranks begin at 100 and 300 points. With 150 points rank 1 is reached, 300 - 150 = 150 are
  // left, and (150 - 100) / (300 - 100) = 0.25 of the way is done. At the last rank the next value
  // is minus the points, and the rate is 0.
  auto card = CardData::create(10);
  for (auto& [points, rank, next, rate] : rows) {
    EXPECT_EQ(card->getEpisodeRank(points), rank);
    EXPECT_EQ(card->getEpisodeNext(points), next);
    EXPECT_EQ(card->getEpisodePointRate(points), rate);
  }
  // The null between the two episodes doesn't count as a rank.
  EXPECT_EQ(card->episode_max_rank(), 2);
  EXPECT_EQ(card->episode_name(1), "出会い");
}

// One pack reaches every cache; a second one brings them up to date.
TEST_F(PlayerDataTest, ARewardGoesToAllThatThePlayerHas) {
  // The default addCp stores cp in an existing user and drops it otherwise, so the check of
  // cp->free needs this one.
  Context::data().userdata().userData = std::make_shared<HttpRequest::User::SvUser>();
  // The idol comes first, so that chara_lv_max and costume in the reward have a record to change.
  CharaData::update(record<HttpRequest::Chara::SvChara>(
      R"({"id":1,"param":[{"type":1,"lv":1,"max_lv":10},{"type":2,"lv":2,"max_lv":10}]})"));
  // Some entries lead nowhere on purpose: card 404 isn't in the master data, one item is null, and
  // the idol has no parameter 9. The others must still arrive.
  auto shown = PrizeData::add(record<SvRewardPack>(R"({
    "card":[{"base_id":10,"lv":10,"max_lv":20,"num":1,"old_limit_break":0},{"base_id":404,"num":1}],
    "item":[{"item":{"uniq_id":900,"id":1,"num":30}},null],
    "link_skill":[{"skill":{"id":3,"lv":2}}],
    "chara_skill":[{"skill":{"id":5,"chara_id":1,"lv":4}}],
    "chara_lv_max":[{"id":1,"type":2,"max_lv":15},{"id":1,"type":9,"max_lv":15}],
    "costume":[{"id":70,"chara_id":1}],
    "cp":{"buy":1,"free":2},
    "prize":[{"type":1,"id":10,"num":1},{"type":2,"id":1,"num":30,"item":900},{"type":7,"id":50}]})"));
  ASSERT_EQ(shown.size(), 3u);
  // This compares pointers: the prize has to lead to the very card in the cache, not to a copy.
  EXPECT_EQ(shown[0]->card(), CardData::getByBaseId(10));
  EXPECT_EQ(shown[1]->item()->num(), 30);
  // The prize names pack 50, which stands for idol 1 with skill 5; the reward brought that skill
  // at level 4.
  EXPECT_EQ(shown[2]->chara_skill()->data->lv, 4);
  EXPECT_EQ(CardData::getList().size(), 1u);
  EXPECT_EQ(LinkSkillData::getByBaseId(3)->data->lv, 2);
  auto idol = CharaData::getByCharaId(1);
  EXPECT_EQ(idol->param.at(2)->max_lv, 15);
  EXPECT_EQ(idol->data->style->costume_list.size(), 1u);
  EXPECT_EQ(Context::data().userdata().userData->cp->free, 2);

  // A further copy opens levels and leaves the card as it is; the costume is known.
  PrizeData::add(record<SvRewardPack>(R"({"costume":[{"id":70,"chara_id":1}],
    "card":[{"base_id":10,"lv":1,"max_lv":40,"num":2,"limit_break":1,"old_limit_break":0}]})"));
  auto card = CardData::getByBaseId(10);
  // The second record says level 1, yet from a reward only the higher max_lv reaches a card that
  // is already there.
  EXPECT_EQ(card->data->lv, 10);
  EXPECT_EQ(card->lv_max, 40);
  EXPECT_EQ(idol->data->style->costume_list.size(), 1u);
  // This reward has no cp, so addCp gets null and the earlier amount stays.
  EXPECT_EQ(Context::data().userdata().userData->cp->free, 2);
  // A later state of the same card replaces it.
  CardData::update(record<HttpRequest::Card::SvCard>(R"({"base_id":10,"lv":20,"num":2,"limit_break":1})"));
  // The reference taken before the update shows the new state: at rate 1800, 333 becomes 599.4,
  // cut to 599.
  EXPECT_THAT(card->param, ElementsAre(360, 599));
  // Idol 2 finds the card because its group 12 lists both idols.
  EXPECT_EQ(CardData::getListByIdolId(2).size(), 1u);
}

TEST_F(PlayerDataTest, GrowthLeavesTheOtherParametersAlone) {
  using HttpRequest::Chara::SvCharaUp;
  CharaData::update(record<HttpRequest::Chara::SvChara>(
      R"({"id":1,"rank":1,"param":[{"type":1,"lv":1},{"type":2,"lv":2}],"style":{"equip_costume_id":70}})"));
  // Just the entry for type 2 can be used. Types 0 and 7 lie outside the six parameters, and type
  // 1 comes without a param, so its old value must stay.
  auto idol = CharaData::update(record<SvCharaUp>(
      R"({"id":1,"rank":3,"param":[{"type":2,"param":{"type":2,"lv":8}},{"type":0,"param":{}},{"type":7,"param":{}},{"type":1}]})"));
  EXPECT_EQ(idol->data->rank, 3);
  EXPECT_EQ(idol->param.at(1)->lv, 1);
  EXPECT_EQ(idol->param.at(2)->lv, 8);
  // The record and the table by type have to share one object, or a later change would reach only
  // one of them.
  EXPECT_EQ(idol->data->param[1], idol->param.at(2));
  EXPECT_EQ(idol->param.size(), 2u);
  // Idol 2 is in the master data, but the player has no record of her that could grow.
  EXPECT_FALSE(CharaData::update(record<SvCharaUp>(R"({"id":2})")));

  // Costume 1 with face 2 has a picture of its own; without arguments the entry that names neither
  // is taken.
  EXPECT_EQ(idol->imageS(1, 2), "smile");
  EXPECT_EQ(idol->imageS(), "usual");
  EXPECT_EQ(idol->imageL(), "");
  EXPECT_EQ(idol->costumeGroupId(), 700);
}

TEST_F(PlayerDataTest, ItemsExpire) {
  // Against the clock at 1000000: stack 1 ended a millisecond ago, stack 2 is empty but has a
  // minute left, stacks 3 and 4 have no end, and stack 5 is unknown to the master data.
  ItemData::update(record<SvRewardPack>(R"({"item":[
    {"item":{"uniq_id":1,"id":2,"num":5,"limit":999999}},
    {"item":{"uniq_id":2,"id":2,"num":0,"limit":1060000}},
    {"item":{"uniq_id":3,"id":2,"num":7,"limit":-1}},
    {"item":{"uniq_id":4,"id":1,"num":9}},
    {"item":{"uniq_id":5,"id":404,"num":9}}]})")
                       ->item);
  auto names = [](const ItemData::List& items) {
    std::vector<std::int64_t> ids;
    for (auto& item : items) ids.push_back(item->uniq_id);
    return ids;
  };
  EXPECT_THAT(names(ItemData::getList()), ElementsAre(3, 4));
  // Item 1 has no tab in the master data, which puts it under 5.
  EXPECT_THAT(names(ItemData::getListByTab(5)), ElementsAre(4));
  auto item = ItemData::getByItemId(2);  // the first one that counts, though it is empty
  EXPECT_EQ(item->uniq_id, 2);
  EXPECT_EQ(item->limitRemain(), 60'000);
  // 1060000 ms are 17 minutes and 40 seconds after the epoch, shown in Japanese time, nine hours
  // ahead.
  EXPECT_EQ(item->limit(), "1970/01/01 09:17");
  EXPECT_EQ(ItemData::getByUniqId(3)->limit(), "---");
  // One second more than the minute left, as a stack isn't over yet when the clock equals its
  // limit.
  Loop::frame(61);
  EXPECT_TRUE(item->overLimit());
  EXPECT_EQ(ItemData::getByItemId(2)->uniq_id, 3);
  ItemData::DataClear();
  // The view outlives its record. It then reads the record of zeros, whose limit of 0 doesn't
  // count as expired, so the 0 is that record's num.
  EXPECT_EQ(item->num(), 0);
}

TEST_F(PlayerDataTest, TheMasterDataNamesPrizesAndChapters) {
  struct Row {
    const char* prize;
    std::vector<std::string> look;  // name, text, small, middle and large picture
  };
  // Words in the prize itself go before those of the master data. A pack shows its pp_icon, else
  // the pictures of its first entry. Pack 51 points to skill 6, which doesn't exist, hence the
  // question marks.
  const Row rows[] = {
      {R"({"type":1,"id":10,"num":2})", {"夏の桟橋 二人", "2枚", "card3", "m0", "card3"}},
      {R"({"type":1,"id":10,"name":"記念","text":"おめでとう"})",
       {"記念", "おめでとう", "card3", "m0", "card3"}},
      {R"({"type":2,"id":1})", {"コイン", "お金", "coin", "coin", "coin"}},
      {R"({"type":3,"id":1,"text":"無料"})", {"ダイヤ", "無料", "cp", "cp", "cp"}},
      {R"({"type":4,"pack":[{"type":1,"id":10},{"type":2,"id":1}]})", {"", "", "card3", "m0", "card3"}},
      {R"({"type":4,"pp_icon":"box","pack":[]})", {"", "", "box", "box", "box"}},
      {R"({"type":4})", {"", "", "", "", ""}},
      {R"({"type":5,"id":8})", {"春の埠頭", "", "", "", ""}},
      {R"({"type":7,"id":50})", {"汐音:高音", "よく響く", "", "", ""}},
      {R"({"type":7,"id":51})", {"???", "", "", "", ""}},
      {R"({"type":2,"id":404})", {"", "", "", "", ""}},
  };
  for (auto& [prize, look] : rows) {
    PrizeData shown(record<SvPrize>(prize));
    EXPECT_THAT((std::vector{shown.name(), shown.text(), shown.icon_s(), shown.icon_m(), shown.icon_p()}),
                look)
        << prize;
  }
  HttpRequest::Adv::SvAdvChapterSelement listed;
  listed.chapter_id = 8;
  EXPECT_EQ(listed.name(), "春の埠頭");
}

TEST_F(PlayerDataTest, StaminaComesBackOverTime) {
  struct {
    int now;
    std::int64_t span, untilFull;
    int result;
    std::int64_t remainder;
  } rows[] = {
      {3, 300'000, 1'000'000, 6, 100'000}, {3, 300'000, 900'000, 7, 0}, {3, 300'000, 0, 10, 0},
      {12, 300'000, 900'000, 12, 0},       {3, 0, 900'000, 3, 0},       {3, 1, std::int64_t{1} << 40, 0, 0},
  };
  for (auto& [now, span, untilFull, result, remainder] : rows) {
    HttpRequest::User::SvUserAp gauge{.now = now, .max = 10, .span = span, .max_time = 1'000'000 + untilFull};
    // Starts at -1, so that an expected 0 shows that GetNow has written it.
    std::int64_t left = -1;
    EXPECT_EQ(StaminaPoint::GetNow(gauge, &left), result) << now << ' ' << span << ' ' << untilFull;
    EXPECT_EQ(left, remainder);
  }
  auto header = record<HttpRequest::Home::SvHomeHeader>(
      R"({"adv_stm":{"now":1,"max":10,"span":60000,"max_time":1540000}})");
  // The default homeHeader gives no header, which counts as 0.
  EXPECT_EQ(StaminaPoint::GetNowAp(), 0);
  Vexa::dataHooks().homeHeader = [&] { return header; };
  // 540 seconds until full are 9 steps of 60, so 10 - 9 = 1; after 120 seconds more, 7 steps are
  // missing and 3 are there.
  EXPECT_EQ(StaminaPoint::GetNowAp(), 1);
  Loop::frame(120);
  EXPECT_EQ(StaminaPoint::GetNowAp(), 3);
  EXPECT_EQ(StaminaPoint::GetMaxAp(), 10);
}

TEST_F(PlayerDataTest, NamesArePlainTextInsideOthers) {
  auto& user = Context::data().userdata().userData;
  user = record<HttpRequest::User::SvUser>(
      R"({"last_name":"<size=300>","first_name":"<NICK>","nick_name":"<b>"})");
  AdvTextUtil::SetPlayerName();
  // The opening bracket inside a name becomes a full-width one, so a name can neither act as a tag
  // nor be taken for another placeholder. The tags of the text around it stay, and placeholders
  // work in capitals and small letters.
  EXPECT_EQ(AdvTextUtil::ReplacePlayerNames("<b><PLAYER></b>、<nick>さん"),
            "<b>＜size=300> ＜NICK></b>、＜b>さん");
}

}  // namespace
