/*
 * Plays mini-games through the server's requests, from choosing a deck to the result, and then the
 * weekly rankings and the events that count their points. A play goes through MinigameDeckFixed,
 * MinigamePreStart, MinigameStart and MinigameResult in this order, and the tests leave it, repeat
 * it or break it off between these steps. Time passes by adding milliseconds to clockLead. The
 * steps of a test build on each other, since stamina, items, points and the clock carry over from
 * one to the next.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/api/play/event.h"
#include "game/api/play/mg00.h"
#include "game/api/play/ranking.h"
#include "game/api/play/story.h"
#include "game/api/player/home.h"
#include "game/api/player/present.h"
#include "platform/values/format.h"
#include "server/testing/stage_test.h"
#include "server/testing/wait.h"

namespace server {
namespace {

using namespace testing;
using namespace ::HttpRequest::Event;
using namespace ::HttpRequest::Rank;

// It reports no end: whoever asks for another screen has left it, and gets the stamina back.
TEST_F(StageTest, AVarietyShowIsForFun) {
  constexpr int kShow = 301, kLocked = 303;
  const Array<int> unit = {1, 2, 3, 4, 5};
  auto offered = get<MinigameSelectRequest>();
  int sp = offered.mgm_stm->now;
  auto& shows = offered.variety_list;
  ASSERT_EQ(shows.size(), 4u);
  EXPECT_FALSE(shows[0]->is_lock || shows[0]->is_new || shows[1]->is_lock);
  EXPECT_THAT(shows[2]->lock_msg, HasSubstr("魚市場は撮影中"));
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(kLocked, 0), Code::ERR_MINIGAME_NOT_OPEN);
  // Owning the show opens it without the chapter that the message asks for.
  win(GameDef::PRIZE_TYPE_MINIGAME, kLocked, 1);
  EXPECT_FALSE(get<MinigameDeckSelectRequest>(kLocked, 0).border_info);

  // The show is left once by way of the home screen and once directly for the selection. Each
  // round pays 1 stamina and must end with the full amount, or the second round would start from
  // too little.
  for (bool atHome : {true, false}) {
    EXPECT_EQ(get<MinigameDeckFixedRequest>(kShow, 1, unit).head->mgm_stm->now, sp - 1);
    get<MinigamePreStartRequest>(kShow, Array<std::int64_t>(), 0);
    if (atHome) {
      EXPECT_FALSE(get<Home::HomeRequest>().is_minigame);
    }
    EXPECT_EQ(get<MinigameSelectRequest>().mgm_stm->now, sp);
  }
  // It counts for missions, unless it was left before it began.
  get<MinigameDeckFixedRequest>(kShow, 1, unit);
  get<MinigameSelectRequest>();
  // The two rounds above got as far as MinigamePreStart and count; the third had only its deck
  // fixed and doesn't.
  change([](Player& player) { EXPECT_EQ(player.noted("variety"), 2); });
}

TEST_F(StageTest, AMiniGameTakesStaminaAndGivesItsRewards) {
  constexpr int kGame = 103, kLocked = 104;
  train(100);
  auto offered = get<MinigameSelectRequest>();
  EXPECT_EQ(offered.live_list.size(), 8u);
  EXPECT_FALSE(offered.live_list[1]->is_lock);
  EXPECT_TRUE(offered.live_list[3]->is_lock);
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(kLocked, 0), Code::ERR_MINIGAME_NOT_OPEN);
  // The 1 asks for the deck of a chapter, and none is under way.
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(kGame, 1), Code::ERR_CHAPTER_NOT_START);

  int sp = offered.mgm_stm->now;
  // Returns the stamina left, or the refusal's code with a minus, so that one comparison serves
  // both outcomes.
  auto fix = [&](const Array<int>& charas, int stamina, const Array<int>& skills = {}) {
    auto reply = ask<MinigameDeckFixedRequest>(kGame, stamina, charas, skills);
    return reply ? reply->head->mgm_stm->now : -code;
  };
  const Array<int> unit = {1, 2, 3, 4, 5};
  // An idol twice, too few idols, too much stamina and a skill that doesn't fit are refused. None
  // of them may cost anything, which the first accepted deck shows by leaving exactly sp - 5.
  EXPECT_EQ(fix({1, 2, 3, 4, 4}, 1), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix({1, 2, 3}, 1), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 9), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 1, {101, 0, 0}), -Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(fix(unit, 5, {1, 0, 0}), sp - 5);
  // The 5 of the earlier deck come back before the 3 are taken; otherwise sp - 8 would be left.
  EXPECT_EQ(fix(unit, 3, {1, 0, 0}), sp - 3);  // instead of the first

  // Interrupted, gone on with after a restart.
  restart();
  EXPECT_TRUE(get<Home::HomeRequest>().is_minigame);
  // 1 goes on with the interrupted play; 0, used further down, gives it up.
  auto again = get<MinigameRestartRequest>(1);
  EXPECT_EQ(again.minigame_id, kGame);
  EXPECT_EQ(again.deck_data[0]->set_skill_data[0]->id, 1);
  win(GameDef::PRIZE_TYPE_ITEM, 4003, 1);
  std::int64_t cheer = 0;
  // Items are named by the id of their stack, not by that of the item, so it has to be looked up
  // first.
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list)
    if (stack->id == 4003) cheer = stack->uniq_id;
  EXPECT_EQ(refusal<MinigamePreStartRequest>(kGame, Array<std::int64_t>{77}, 0), Code::ERR_LESS_ITEM_COUNT);
  float usual = get<MinigamePreStartRequest>(kGame, Array<std::int64_t>(), 0).passion_list[2];
  EXPECT_EQ(get<MinigamePreStartRequest>(kGame, Array<std::int64_t>{cheer}, 0).passion_list[2], usual)
      << "the deck has raised the condition already";
  get<MinigameStartRequest>(0);
  EXPECT_EQ(held(4003), 0);
  // A minute has to pass, since a result that comes sooner than the program can end is refused.
  clockLead += 60'000;

  // The result names idol 6 where the deck has 5.
  EXPECT_EQ(refusal<MinigameResultRequest>(kGame, Array<int>(5, 9000), Array<int>{1, 2, 3, 4, 6}, 0, 0),
            Code::ILLEGAL_ARGUMENT);
  // The scores add up to 17500. The first idol has the highest share, 9000, and is the MVP.
  auto result = get<MinigameResultRequest>(kGame, Array<int>{9000, 3000, 3000, 1000, 1500}, unit, 0, 0);
  EXPECT_EQ(result.result->new_score, 17500);
  EXPECT_EQ(result.result->rank, GameDef::MINIGAME_CLEAR_RANK_B);
  EXPECT_TRUE(result.chara_result[0]->is_mvp);
  EXPECT_EQ(result.chara_result[0]->point, 36);
  EXPECT_TRUE(result.prize->clear_prize);
  EXPECT_EQ(result.prize->rank_prize.size(), 2u);
  EXPECT_THAT(result.unlock_text_list, ElementsAre("「宵の口のアリア」が選べるようになりました！"));
  // The first result has ended the play, so a repeated one can't pay its prizes again.
  EXPECT_EQ(refusal<MinigameResultRequest>(kGame, Array<int>(5, 9), unit, 0, 0),
            Code::ERR_MINIGAME_ALREADY_END);
  EXPECT_FALSE(get<Home::HomeRequest>().is_minigame);
  EXPECT_EQ(get<MinigameSelectRequest>().live_list[2]->high_score, 17500);

  // One that is given up before it began costs nothing.
  fix(unit, 2);
  get<MinigameRestartRequest>(0);
  // The 2 of the abandoned deck are back; the 3 missing are those of the play that was finished.
  EXPECT_EQ(get<MinigameSelectRequest>().mgm_stm->now, sp - 3);

  auto drama = play(201, false, 1000, 1);
  EXPECT_FALSE(drama.prize->drop_prize.isNull());
  EXPECT_EQ(get<::HttpRequest::MG00::TestARequest>(1, 7, Array<int>{3, 5}).Charcter.size(), 2u);
}

// The additional parameter counts in every part of a program, for the game's own choice, too.
TEST_F(StageTest, TheRecommendedDeckScoresMost) {
  constexpr int kGame = 101, kPlus = 6, kDance = 2, kIdol = 9, kDancer = 3;
  EXPECT_THAT(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck, Not(Contains(kIdol)));
  // The list of levels starts at 0 while parameters are counted from 1, hence the - 1. This one
  // level is enough to bring in an idol who was left out before.
  change([](Player& player) { player.chara(kIdol)->param[kPlus - 1]->lv = 40; });
  EXPECT_THAT(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck, Contains(kIdol));
  change([](Player& player) { player.chara(kIdol)->param[kDance - 1]->lv = 40; });
  // Here her place matters, not just that she takes part: with dance raised as well she has to
  // stand at index 3.
  EXPECT_EQ(get<MinigameDeckSelectRequest>(kGame, 0).recommand_deck[kDancer], kIdol) << "where she does best";
}

// Nobody wins what wasn't played.
TEST_F(StageTest, AResultHasToBePossible) {
  constexpr int kGame = 101;
  const Array<int> unit = {1, 2, 3, 4, 5}, none;
  // Gives each of the five the same score and returns the code of the refusal, or 0 when the
  // result is accepted.
  auto result = [&](int score, int appeal = 0) {
    return refusal<MinigameResultRequest>(kGame, Array<int>(5, score), unit, 0, appeal);
  };
  win(GameDef::PRIZE_TYPE_ITEM, 4001, 1);
  win(GameDef::PRIZE_TYPE_ITEM, 4005, 1);
  std::int64_t candy = 0, other = 0;
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list)
    if (stack->id == 4001 || stack->id == 4005) (stack->id == 4001 ? candy : other) = stack->uniq_id;
  // The 1 before the last argument is the link skill, which the deck names again at the end of the
  // test.
  get<MinigameDeckFixedRequest>(kGame, 1, unit, none, none, none, none, none, 1, 0);
  // Neither a fixed deck nor MinigamePreStart begins a play; until MinigameStart there is nothing
  // that could have a result.
  EXPECT_EQ(result(1000), Code::ERR_MINIGAME_ALREADY_END);
  get<MinigamePreStartRequest>(kGame, Array<std::int64_t>{candy, other}, 0);
  EXPECT_EQ(result(1000), Code::ERR_MINIGAME_ALREADY_END);

  // Its item has expired meanwhile; the client plays on without it.
  change([&](Player& player) {
    // A limit of 1 lies far in the past, so the stack runs out between naming it and starting.
    for (auto& stack : player.items)
      if (stack->uniq_id == candy) stack->limit = 1;
  });
  // The start is refused for the missing item, yet the play has begun: from here on results are
  // judged by their time and scores and no longer answered with ERR_MINIGAME_ALREADY_END.
  EXPECT_EQ(refusal<MinigameStartRequest>(0), Code::ERR_LESS_ITEM_COUNT);
  EXPECT_EQ(held(4005), 0);  // the other one has served
  clockLead += 13'000;
  EXPECT_EQ(result(1000), Code::ILLEGAL_ARGUMENT);  // the song still plays, also at the highest speed
  // That makes 17 seconds, enough for the song. The refusals that follow are therefore due to the
  // scores alone, and none of them ends the play, as the last result is still accepted.
  clockLead += 4'000;
  EXPECT_EQ(result(3200), Code::ILLEGAL_ARGUMENT) << "a new player's S";
  EXPECT_EQ(result(-1), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(result(1000, 5000), Code::ILLEGAL_ARGUMENT);
  // Five times 1000 is 5000, and 27 percent of it is 1350, the highest appeal score that this test
  // expects to pass.
  EXPECT_EQ(result(1000, 1350), 0);  // 27 percent, by the five who are all there

  // It is better after three successes, and stands ready for the next time.
  for (int i = 0; i < 2; ++i) {
    // With the play above these two make three successes, which lift link skill 1 to level 2. Each
    // needs its own 17 seconds.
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
  // There is one candy and two claps: the candy shows that a used-up stack may be named again, and
  // the second clap would reveal a double payment.
  for (int item : {kCandy, kClap}) win(GameDef::PRIZE_TYPE_ITEM, item, item == kCandy ? 1 : 2);
  for (auto& stack : get<MinigameDeckSelectRequest>(kGame, 0).item_list) stacks[stack->id] = stack->uniq_id;
  using Stacks = Array<std::int64_t>;
  auto begin = [&](const Stacks& items) {
    get<MinigamePreStartRequest>(kGame, items, 0);
    get<MinigameStartRequest>(0);
  };
  get<MinigameDeckFixedRequest>(kGame, 1, unit);
  // Read after the deck has been paid, so finding the same number at the end means that nothing
  // came back. Asking for the selection doesn't disturb this play, as it does a variety show.
  int sp = get<MinigameSelectRequest>().mgm_stm->now;
  begin({stacks[kCandy]});
  restart();
  EXPECT_THAT(get<MinigameRestartRequest>(1).use_item_list, ElementsAre(stacks[kCandy]));
  // The candy's stack is already empty. It is accepted because this play has paid for it, and only
  // the clap is taken.
  begin({stacks[kCandy], stacks[kClap]});
  // Repeating the start must not take the second clap.
  get<MinigameStartRequest>(0);  // the answer got lost
  EXPECT_EQ(held(kCandy), 0);
  EXPECT_EQ(held(kClap), 1);
  restart();
  begin({});  // they are in effect all the same
  EXPECT_THAT(get<MinigameRestartRequest>(1).use_item_list, ElementsAre(stacks[kCandy], stacks[kClap]));
  EXPECT_EQ(held(kClap), 1);
  // Going back to MinigamePreStart doesn't make the play count as not begun, so giving it up
  // refunds nothing.
  get<MinigamePreStartRequest>(kGame, Stacks(), 0);
  get<MinigameRestartRequest>(0);
  EXPECT_EQ(get<MinigameSelectRequest>().mgm_stm->now, sp) << "it had begun";
}

TEST_F(StageTest, UnitsRiseInTheRankings) {
  train(600);
  auto top = get<RankingTopRequest>();
  EXPECT_TRUE(top.is_silver);
  EXPECT_FALSE(top.is_gold);
  // The weeks follow each other without a gap.
  EXPECT_EQ(top.now_data->end_ts, top.next_data->start_ts);
  EXPECT_EQ(get<RankingBronzeInfoRequest>(1).group_info.size(), 5u);
  EXPECT_EQ(get<RankingGroupRankRequest>().ranking.size(), 5u);

  // What was sent for places, by its text.
  auto paid = [&](const char* text) {
    // A multiset keeps equal texts apart, so that a place paid twice can be noticed.
    std::multiset<std::string> texts;
    for (auto& present : get<::HttpRequest::Present::PresentListRequest>().list)
      if (present->id == ItemDef::RANKING_MEDAL && present->present_text.find(text) != std::string::npos)
        texts.insert(present->present_text);
    return texts;
  };
  // A place is paid when it is reached, once a week.
  auto result = play(101, false, 20000, 1);
  ASSERT_FALSE(result.unit_rank_local_list.empty());
  EXPECT_GT(result.unit_rank_local_list[0]->after_rank, 10);
  result = play(101, false, 90000, 1);
  EXPECT_LE(result.unit_rank_local_list[0]->after_rank, 10);
  auto places = paid("位以内");
  // A set drops repeated texts, so equal sizes mean that no place was paid twice.
  EXPECT_EQ(std::set(places.begin(), places.end()).size(), places.size());
  EXPECT_FALSE(paid("10位以内").empty());
  EXPECT_FALSE(get<RankingTopRequest>().is_gold);

  // The week ends, and whoever is among the first ten rises, but keeps a place in the table.
  clockLead += 7 * kDay;
  // The home screen is asked for first, so that the end of the week has taken effect before the
  // lists are read.
  get<Home::HomeRequest>();
  EXPECT_FALSE(get<MinigameSelectRequest>().stage_up_group_list.empty());
  // The news of the rise is told once; the second request finds it gone.
  EXPECT_TRUE(get<MinigameSelectRequest>().stage_up_group_list.empty());
  auto isProgram = [&] { return get<RankingTopRequest>().now_data->minigame_id == 101; };
  // The play that follows has to bring the plain points, as the end of the test compares the
  // doubled ones with them. If 101 is the program of this week, the next week is taken.
  if (isProgram()) clockLead += 7 * kDay;
  play(101, false, 90000, 1);
  auto gold = get<RankingGoldInfoRequest>(1);
  ASSERT_FALSE(gold.info.empty());
  auto table = get<RankingBronzeInfoRequest>(1);
  EXPECT_EQ(table.group_info.size(), 5u);
  // A unit with gu above 0 in this table is one that has risen, so their number must match the
  // units in the gold stage.
  EXPECT_EQ(std::ranges::count_if(table.group_info, [](auto& unit) { return unit->gu > 0; }),
            static_cast<int>(gold.info.size()));
  EXPECT_EQ(gold.mvp->my_mvp->point, 360);
  EXPECT_EQ(get<RankingIconListRequest>(1).icon_list[0]->icon.size(), 10u);

  // Places in gold are paid when their week ends, once.
  clockLead += 7 * kDay;
  get<Home::HomeRequest>();
  // The second visit must not send the prizes again; the count below would then exceed the number
  // of units.
  get<Home::HomeRequest>();
  // The new week begins with no points, which also makes the comparison at the end a fair one.
  EXPECT_EQ(get<RankingGoldInfoRequest>(1).info[0]->group_info->pt, 0);
  EXPECT_EQ(paid("ランキングで").size(), gold.info.size());

  // The program of the week counts twice there.
  while (!isProgram()) clockLead += 7 * kDay;
  play(101, false, 90000, 1);
  EXPECT_EQ(get<RankingGoldInfoRequest>(1).info[0]->group_info->pt, 2 * gold.info[0]->group_info->pt);
}

TEST_F(StageTest, AnEventCountsItsPoints) {
  waitForEvent(1);
  EXPECT_EQ(refusal<EventTopRequest>(99), Code::ERR_OUT_OF_TERM);
  auto top = get<EventTopRequest>(1);
  EXPECT_EQ(top.event_info->event_pt, 0);
  EXPECT_GT(top.navi_id, 0);
  // The guide appears on the first visit only.
  EXPECT_EQ(get<EventTopRequest>(1).navi_id, 0);
  EXPECT_TRUE(get<EventRankingRequest>(1).user_ranking_data.empty());

  train(100);
  win(GameDef::PRIZE_TYPE_CARD, 651, 1);  // a special effect
  auto played = play(106, false, 15000, 2).event_data;
  // 25 points times 2 are 50, and the card's 20 percent make them 60. The division comes last, so
  // nothing is lost to rounding.
  EXPECT_EQ(played->add_pt, 25 * 2 * 120 / 100);
  EXPECT_EQ(played->ability_rate, 20);
  // The points are also held as item 2002, in the same number.
  EXPECT_EQ(held(2002), played->add_pt);
  EXPECT_EQ(get<EventTopRequest>(1).event_info->next_pt, 100);
  auto ranking = get<EventRankingRequest>(1);
  auto own = std::ranges::find(ranking.user_ranking_data, true, [](auto& row) { return row->is_p; });
  ASSERT_NE(own, ranking.user_ranking_data.end());
  EXPECT_EQ((*own)->po, played->after_pt);
  EXPECT_EQ(ranking.catalog_list[0]->user_cost_num, played->after_pt);
  EXPECT_EQ(ranking.reward[2]->border_point, ranking.top_ranking_data.at(9)->po);  // what the tenth has
  EXPECT_EQ(ranking.top_ranking_data.size(), 51u);
  // Kept for later, because the text of the present names the place.
  int place = (*own)->ra;

  // Its places are counted for a day, then paid once; its page tells of them until the other event begins.
  auto paid = [&] {
    get<Home::HomeRequest>();
    auto presents = get<::HttpRequest::Present::PresentListRequest>().list;
    return std::ranges::count(presents, platform::format("「灯台まつり」で{0}位になりました", place),
                              [](auto& present) { return present->present_text; });
  };
  EXPECT_EQ(paid(), 0);
  // The event is over now, but its places are still being counted, so nothing is paid yet.
  clockLead += 10 * kDay;
  EXPECT_EQ(paid(), 0);
  top = get<EventTopRequest>(1);
  EXPECT_TRUE(top.event_info->is_rank_calc && !top.event_info->is_event_open);
  EXPECT_EQ(get<EventRankingRequest>(1).event_ranking_info->status, GameDef::EVENT_STATUS_AGGR);
  clockLead += kDay;
  EXPECT_EQ(paid(), 1);
  top = get<EventTopRequest>(1);
  EXPECT_FALSE(top.event_info->is_rank_calc || top.event_info->is_event_open);
  // After the payment the page still shows the points that were reached.
  EXPECT_EQ(top.event_info->event_pt, played->after_pt);
  clockLead += 3 * kDay;
  EXPECT_EQ(refusal<EventTopRequest>(1), Code::ERR_OUT_OF_TERM);
  EXPECT_TRUE(get<EventTopRequest>(2).event_info->is_event_open);

  // The next round begins at 0, but what opens the event's stories stays.
  waitForEvent(1);
  // Still one: the wait for the next round has brought no second payment.
  EXPECT_EQ(paid(), 1);
  EXPECT_EQ(get<EventTopRequest>(1).event_info->event_pt, 0);
  EXPECT_FALSE(get<::HttpRequest::Story::StoryEventSelectRequest>(1).story.at(0)->is_lock);

  // Behind the last reward one comes again and again.
  auto loop = std::ranges::find(ranking.catalog_list, true, [](auto& entry) { return entry->is_loop; });
  ASSERT_NE(loop, ranking.catalog_list.end());
  // The entry before the repeating one holds the last fixed border, and the repeating one holds
  // the distance from one reward to the next.
  int last = (*(loop - 1))->cost_item_num, step = (*loop)->cost_item_num;
  change([&](Player& player) {
    const Event& event = **rules<EventTable>().list.begin();
    // Brings the player to the given total and counts the repeating reward among the prizes. gain
    // adds the card's 20 percent itself, so the missing points are first divided by 1.2: for 60 it
    // gets 50.
    auto rewardsUpTo = [&](int points) {
      Util::SvRewardPack pack;
      event.gain(player, pack, (points - event.pointsOf(player)) * 100 / 120);
      return std::ranges::count(pack.prize, (*loop)->get_prize->num, [](auto& prize) { return prize->num; });
    };
    // Totals half a step past a border leave room for rounding. The first lies before last + step
    // and wins nothing; the second has passed last + step and last + 2 * step, hence 2.
    EXPECT_EQ(rewardsUpTo(last + step / 2), 0);
    EXPECT_EQ(rewardsUpTo(last + 2 * step + step / 2), 2);
  });
  // With two and a half steps behind the last border, the next reward waits at the third.
  EXPECT_EQ(get<EventTopRequest>(1).event_info->next_pt, last + 3 * step);
}

}  // namespace
}  // namespace server
