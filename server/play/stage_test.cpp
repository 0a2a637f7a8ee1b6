#include <gmock/gmock.h>

#include "game/api/play/event.h"
#include "game/api/play/mg00.h"
#include "game/api/play/ranking.h"
#include "game/api/player/home.h"
#include "game/api/player/present.h"
#include "server/testing/stage_test.h"

namespace server {
namespace {

using namespace testing;
using namespace ::HttpRequest::Event;
using namespace ::HttpRequest::Rank;

TEST_F(StageTest, AMiniGameTakesStaminaAndGivesItsRewards) {
  constexpr int kGame = 103, kLocked = 104;
  train(100);
  auto offered = get<MinigameSelectRequest>();
  EXPECT_EQ(offered.live_list.size(), 8u);
  EXPECT_FALSE(offered.live_list[1]->is_lock);
  EXPECT_TRUE(offered.live_list[3]->is_lock);
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(kLocked, 0), Code::ERR_MINIGAME_NOT_OPEN);
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(kGame, 1), Code::ERR_CHAPTER_NOT_START);

  int sp = offered.mgm_stm->now;
  auto fix = [&](const Array<int>& charas, int stamina, const Array<int>& skills = {}) {
    auto reply = ask<MinigameDeckFixedRequest>(kGame, stamina, charas, skills);
    return reply ? reply->head->mgm_stm->now : -code;
  };
  const Array<int> unit = {1, 2, 3, 4, 5};
  EXPECT_EQ(fix({1, 2, 3, 4, 4}, 1), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix({1, 2, 3}, 1), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 9), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 1, {101, 0, 0}), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 5, {1, 0, 0}), sp - 5);
  EXPECT_EQ(fix(unit, 3, {1, 0, 0}), sp - 3);  // instead of the first

  // Interrupted, gone on with after a restart.
  restart();
  EXPECT_TRUE(get<Home::HomeRequest>().is_minigame);
  auto again = get<MinigameRestartRequest>(1);
  EXPECT_EQ(again.minigame_id, kGame);
  EXPECT_EQ(again.deck_data[0]->set_skill_data[0]->id, 1);
  win(GameDef::PRIZE_TYPE_ITEM, 4003, 1);
  std::int64_t cheer = 0;
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list)
    if (stack->id == 4003) cheer = stack->uniq_id;
  EXPECT_EQ(refusal<MinigamePreStartRequest>(kGame, Array<std::int64_t>{77}, 0), Code::ERR_LESS_ITEM_COUNT);
  float usual = get<MinigamePreStartRequest>(kGame, Array<std::int64_t>(), 0).passion_list[2];
  EXPECT_EQ(get<MinigamePreStartRequest>(kGame, Array<std::int64_t>{cheer}, 0).passion_list[2], usual)
      << "the deck has raised the condition already";
  get<MinigameStartRequest>(0);
  EXPECT_EQ(held(4003), 0);
  clockLead += 60'000;

  EXPECT_EQ(refusal<MinigameResultRequest>(kGame, Array<int>(5, 9000), Array<int>{1, 2, 3, 4, 6}, 0, 0),
            Code::ILLEGAL_ARGUMENT);
  auto result = get<MinigameResultRequest>(kGame, Array<int>{9000, 3000, 3000, 1000, 1500}, unit, 0, 0);
  EXPECT_EQ(result.result->new_score, 17500);
  EXPECT_EQ(result.result->rank, GameDef::MINIGAME_CLEAR_RANK_B);
  EXPECT_TRUE(result.chara_result[0]->is_mvp);
  EXPECT_EQ(result.chara_result[0]->point, 36);
  EXPECT_TRUE(result.prize->clear_prize);
  EXPECT_EQ(result.prize->rank_prize.size(), 2u);
  EXPECT_THAT(result.unlock_text_list, ElementsAre("「宵の口のアリア」が選べるようになりました！"));
  EXPECT_EQ(refusal<MinigameResultRequest>(kGame, Array<int>(5, 9), unit, 0, 0),
            Code::ERR_MINIGAME_ALREADY_END);
  EXPECT_FALSE(get<Home::HomeRequest>().is_minigame);
  EXPECT_EQ(get<MinigameSelectRequest>().live_list[2]->high_score, 17500);

  // One that is given up before it began costs nothing.
  fix(unit, 2);
  get<MinigameRestartRequest>(0);
  EXPECT_EQ(get<MinigameSelectRequest>().mgm_stm->now, sp - 3);

  auto drama = play(201, false, 1000, 1);
  EXPECT_FALSE(drama.prize->drop_prize.isNull());
  EXPECT_EQ(get<::HttpRequest::MG00::TestARequest>(1, 7, Array<int>{3, 5}).Charcter.size(), 2u);
}

// The additional parameter counts in every part of a program, for the game's own choice, too.
TEST_F(StageTest, TheRecommendedDeckScoresMost) {
  constexpr int kGame = 101, kPlus = 6, kDance = 2, kIdol = 9, kDancer = 3;
  EXPECT_THAT(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck, Not(Contains(kIdol)));
  change([](Player& player) { player.chara(kIdol)->param[kPlus - 1]->lv = 40; });
  EXPECT_THAT(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck, Contains(kIdol));
  change([](Player& player) { player.chara(kIdol)->param[kDance - 1]->lv = 40; });
  EXPECT_EQ(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck[kDancer], kIdol) << "where she does best";
}

// Nobody wins what wasn't played.
TEST_F(StageTest, AResultHasToBePossible) {
  constexpr int kGame = 101;
  const Array<int> unit = {1, 2, 3, 4, 5}, none;
  auto result = [&](int score, int appeal = 0) {
    return refusal<MinigameResultRequest>(kGame, Array<int>(5, score), unit, 0, appeal);
  };
  win(GameDef::PRIZE_TYPE_ITEM, 4001, 1);
  win(GameDef::PRIZE_TYPE_ITEM, 4005, 1);
  std::int64_t candy = 0, other = 0;
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list)
    if (stack->id == 4001 || stack->id == 4005) (stack->id == 4001 ? candy : other) = stack->uniq_id;
  get<MinigameDeckFixedRequest>(kGame, 1, unit, none, none, none, none, none, 1, 0);
  EXPECT_EQ(result(1000), Code::ERR_MINIGAME_ALREADY_END);
  get<MinigamePreStartRequest>(kGame, Array<std::int64_t>{candy, other}, 0);
  EXPECT_EQ(result(1000), Code::ERR_MINIGAME_ALREADY_END);

  // Its item has expired meanwhile; the client plays on without it.
  change([&](Player& player) {
    for (auto& stack : player.items)
      if (stack->uniq_id == candy) stack->limit = 1;
  });
  EXPECT_EQ(refusal<MinigameStartRequest>(0), Code::ERR_LESS_ITEM_COUNT);
  EXPECT_EQ(held(4005), 0);                         // the other one has served
  clockLead += 13'000;
  EXPECT_EQ(result(1000), Code::ILLEGAL_ARGUMENT);  // the song still plays, also at the highest speed
  clockLead += 4'000;
  EXPECT_EQ(result(3200), Code::ILLEGAL_ARGUMENT) << "a new player's S";
  EXPECT_EQ(result(-1), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(result(1000, 5000), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(result(1000, 1350), 0);  // 27 percent, by the five who are all there

  // It is better after three successes, and stands ready for the next time.
  for (int i = 0; i < 2; ++i) {
    get<MinigameDeckFixedRequest>(kGame, 1, unit, none, none, none, none, none, 1, 0);
    get<MinigamePreStartRequest>(kGame, Array<std::int64_t>(), 0);
    get<MinigameStartRequest>(0);
    clockLead += 17'000;
    EXPECT_EQ(result(1000, 1350), 0);
  }
  auto deck = get<MinigameDeckSelectRequest>(kGame, 0);
  EXPECT_EQ(deck.link_skill_id, 1);
  EXPECT_THAT(deck.link_skill_list, Contains(Pointee(AllOf(Field(&Chara::SvCharaLinkSkill::id, 1),
                                                           Field(&Chara::SvCharaLinkSkill::lv, 2)))));
  EXPECT_THAT(deck.link_skill_list,
              Contains(Pointee(Field(&Chara::SvCharaLinkSkill::id, 101))));  // without members
}

// An interrupted play begins again with what it has paid for, and pays only for what is added.
TEST_F(StageTest, ItemsAreTakenOnce) {
  constexpr int kGame = 101, kCandy = 4001, kClap = 4005;
  const Array<int> unit = {1, 2, 3, 4, 5};
  std::map<int, std::int64_t> stacks;
  for (int item : {kCandy, kClap}) win(GameDef::PRIZE_TYPE_ITEM, item, item == kCandy ? 1 : 2);
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list) stacks[stack->id] = stack->uniq_id;
  using Stacks = Array<std::int64_t>;
  auto begin = [&](const Stacks& items) {
    get<MinigamePreStartRequest>(kGame, items, 0);
    get<MinigameStartRequest>(0);
  };
  get<MinigameDeckFixedRequest>(kGame, 1, unit);
  int sp = get<MinigameSelectRequest>().mgm_stm->now;
  begin({stacks[kCandy]});
  restart();
  EXPECT_THAT(get<MinigameRestartRequest>(1).use_item_list, ElementsAre(stacks[kCandy]));
  begin({stacks[kCandy], stacks[kClap]});
  get<MinigameStartRequest>(0);  // the answer got lost
  EXPECT_EQ(held(kCandy), 0);
  EXPECT_EQ(held(kClap), 1);
  restart();
  begin({});  // they are in effect all the same
  EXPECT_THAT(get<MinigameRestartRequest>(1).use_item_list, ElementsAre(stacks[kCandy], stacks[kClap]));
  EXPECT_EQ(held(kClap), 1);
  get<MinigamePreStartRequest>(kGame, Stacks(), 0);
  get<MinigameRestartRequest>(0);
  EXPECT_EQ(get<MinigameSelectRequest>().mgm_stm->now, sp) << "it had begun";
}

TEST_F(StageTest, UnitsRiseInTheRankings) {
  train(600);
  auto top = get<RankingTopRequest>();
  EXPECT_TRUE(top.is_silver);
  EXPECT_FALSE(top.is_gold);
  EXPECT_EQ(top.now_data->end_ts, top.next_data->start_ts);
  EXPECT_EQ(get<RankingBronzeInfoRequest>(1).group_info.size(), 5u);
  EXPECT_EQ(get<RankingGroupRankRequest>().ranking.size(), 5u);

  auto result = play(101, false, 90000, 1);
  ASSERT_FALSE(result.unit_rank_local_list.empty());
  EXPECT_EQ(result.unit_rank_local_list[0]->after_rank, 1);
  EXPECT_FALSE(get<RankingTopRequest>().is_gold);

  // The week ends, and whoever is among the first ten rises.
  clockLead += 7 * kDay;
  get<Home::HomeRequest>();
  EXPECT_FALSE(get<MinigameSelectRequest>().stage_up_group_list.empty());
  EXPECT_TRUE(get<MinigameSelectRequest>().stage_up_group_list.empty());
  play(101, false, 90000, 1);
  auto gold = get<RankingGoldInfoRequest>(1);
  ASSERT_FALSE(gold.info.empty());
  EXPECT_EQ(gold.info.size() + get<RankingSilverInfoRequest>(1).group_info.size(), 5u);
  EXPECT_EQ(gold.mvp->my_mvp->point, 360);
  EXPECT_EQ(get<RankingIconListRequest>(1).icon_list[0]->icon.size(), 10u);

  // Places in gold are paid when their week ends, once.
  clockLead += 7 * kDay;
  get<Home::HomeRequest>();
  get<Home::HomeRequest>();
  EXPECT_EQ(get<RankingGoldInfoRequest>(1).info[0]->group_info->pt, 0);
  int paid = 0;
  for (auto& present : get<::HttpRequest::Present::PresentListRequest>().list)
    paid += present->id == ItemDef::RANKING_MEDAL &&
            present->present_text.find("ランキングで") != std::string::npos;
  EXPECT_EQ(paid, static_cast<int>(gold.info.size()));
}

TEST_F(StageTest, AnEventCountsItsPoints) {
  EXPECT_EQ(refusal<EventTopRequest>(99), Code::ERR_OUT_OF_TERM);
  auto top = get<EventTopRequest>(1);
  EXPECT_EQ(top.event_info->event_pt, 0);
  EXPECT_GT(top.navi_id, 0);
  EXPECT_EQ(get<EventTopRequest>(1).navi_id, 0);
  EXPECT_TRUE(get<EventRankingRequest>(1).user_ranking_data.empty());

  train(100);
  win(GameDef::PRIZE_TYPE_CARD, 651, 1);  // a special effect
  auto played = play(106, false, 15000, 2).event_data;
  EXPECT_EQ(played->add_pt, 25 * 2 * 120 / 100);
  EXPECT_EQ(played->ability_rate, 20);
  EXPECT_EQ(held(2002), played->add_pt);
  EXPECT_EQ(get<EventTopRequest>(1).event_info->next_pt, 100);
  auto ranking = get<EventRankingRequest>(1);
  auto own = std::ranges::find(ranking.user_ranking_data, true, [](auto& row) { return row->is_p; });
  ASSERT_NE(own, ranking.user_ranking_data.end());
  EXPECT_EQ((*own)->po, played->after_pt);
  EXPECT_EQ(ranking.catalog_list[0]->user_cost_num, played->after_pt);
  EXPECT_EQ(ranking.reward[2]->border_point, 45);  // what the tenth has

  // Its places are paid when it has ended.
  clockLead = 4102412400000 - now() + clockLead;
  get<Home::HomeRequest>();
  auto presents = get<::HttpRequest::Present::PresentListRequest>().list;
  EXPECT_THAT(presents,
              Contains(Pointee(Field(&Util::SvPresent::present_text, "「灯台まつり」で10位になりました"))));
}

}  // namespace
}  // namespace server
