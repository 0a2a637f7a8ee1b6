/*
 * Plays chapters the way a client does, by requests alone, and checks the replies against each
 * other and against the rule tables. The usual path is to start a chapter, ask for its calendar,
 * begin a day, end it with a choice or a learner, and at last end the chapter for its reward. A
 * day that has begun, or a bonus episode that has come up, must be ended before another day can
 * begin, so the helpers of the fixture look for one first. The tests share the dice and the clock
 * with the server, so the order of requests decides what is drawn. The last two tests need no
 * player: they check how scripts branch and that scripts and rules fit together.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/api/play/calendar.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/event.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/api/player/home.h"
#include "game/api/player/idol_info.h"
#include "platform/values/base64.h"
#include "platform/values/digest.h"
#include "platform/values/gzip.h"
#include "server/dice.h"
#include "server/play/calendar.h"
#include "server/play/chapter.h"
#include "server/play/scripts.h"
#include "server/testing/stage_test.h"
#include "server/testing/wait.h"

namespace server {
namespace {

using namespace testing;
using namespace ::HttpRequest::Adv;

constexpr int kPrologue = 100100, kOpening = 100200, kFirst = 100201;

class ChapterTest : public StageTest {
 protected:
  ChapterTest() { dice.seed(1); }  // bonus episodes come at random

  // What the client tells at a story's end.
  ChapterEventEndResponse endDay(int choice, int lesson) {
    // An id of -1 stands for no choice or for nobody having the lesson. The choice still goes out
    // as a list of one entry.
    return get<ChapterEventEndRequest>(Array<int>{choice}, lesson, Array<int>(), Array<int>(6, -1));
  }

  // Begins a day, after the bonus episode that may have come in between.
  ChapterEventStartResponse begin(int day) {
    // With an episode waiting, the server refuses to start a day with ERR_CHAPTER_EVENT_NOT_END,
    // so it is closed without a choice or a learner.
    if (get<ChapterHomeRequest>().calendar->sudden_info) endDay(-1, -1);
    return get<ChapterEventStartRequest>(day);
  }

  // The day that the calendar's button goes to.
  static std::shared_ptr<SvAdvCalendarBlock> next(const ChapterHomeResponse& home) {
    // A running day counts as well, so one that was begun but not ended is found again. If several
    // days are allowed, the first in the list is taken; null means that there is none.
    for (auto& block : home.calendar->block_list)
      if (block->state == GameDef::CHAPTER_BLOCK_STATE_ALLOWED ||
          block->state == GameDef::CHAPTER_BLOCK_STATE_RUNNING)
        return block;
    return nullptr;
  }

  // Puts the unit together as its automatic decks and the first free guests do.
  void produce(const SvAdvDeckEdit& edit, const Array<std::int64_t>& items = {}) {
    Array<int> charas(0), decks(0);
    for (auto& column : edit.chara_column) {
      // Takes the column's first candidate who isn't in the unit yet, since nobody can be in it
      // twice. Columns offering {6}, {6, 7} and {8} give 6, 7 and 8.
      for (int chara : column->chara)
        if (std::ranges::find(charas, chara) == charas.end()) {
          charas.push_back(chara);
          break;
        }
      // One entry per column, so that decks and idols line up by place.
      decks.push_back(-1);
    }
    // The request has five separate photo lists, one for each place, so a unit of more than five
    // wouldn't fit here. An idol without an automatic deck leaves her list as it is.
    std::vector<Array<int>> cards(5);
    for (std::size_t i = 0; i < charas.size(); ++i)
      for (auto& deck : edit.free_deck->columns)
        if (deck->chara_id == charas[i]) cards[i] = deck->card_id_list;
    get<ChapterEventEndRequest>(Array<int>(), 0, charas, decks, cards[0], cards[1], cards[2], cards[3],
                                cards[4], items);
  }

  // Lives one day through. The idol who gains most has the lesson; the first choice is taken.
  ChapterEventEndResponse live(const SvAdvCalendarBlock& block, int score) {
    auto day = get<ChapterEventStartRequest>(block.id);
    // Asking again for a day that has begun must give the very same reply, or a client that comes
    // back would show another day.
    EXPECT_EQ(toJson(get<ChapterEventInfoRequest>()), toJson(day));
    // The day that puts the unit together has no story to look up. Its reply is empty, so callers
    // can't read an outcome from it.
    if (day.deck_edit) {
      produce(*day.deck_edit);
      return {};
    }
    const auto& told = *day.data;
    std::array script{told.script_type, told.script_id, told.script_index};
    EXPECT_FALSE(scripts_[script].empty()) << block.id;
    // On a day with a stage the play has to come before the end request, which is refused until
    // then.
    if (day.data->minigame_id) {
      EXPECT_EQ(get<ChapterMinigameTitleRequest>(day.data->minigame_id).chara_info_list.size(), 5u);
      play(day.data->minigame_id, true, score);
      return get<ChapterEventEndRequest>();
    }
    // Starting at -1 lets a candidate with a score of 0 be taken too. On equal scores the earlier
    // one stays, and excluded idols are passed over.
    int lesson = -1, most = -1;
    if (day.data->lesson)
      for (auto& candidate : day.data->lesson->chara_list)
        if (!candidate->exclusion && candidate->score > most)
          lesson = candidate->chara_id, most = candidate->score;
    auto end = endDay(day.data->choice.empty() ? -1 : day.data->choice[0]->choice_id, lesson);
    // Parameters go up exactly when somebody had a lesson.
    EXPECT_EQ(end.up_param.empty(), lesson == -1);
    if (day.data->lesson && day.data->lesson->pair) {  // brings a skill that helps everybody on stage
      EXPECT_EQ(find(master().CharacterSkill, end.reward->adv_chara_skill.at(0)->skill->id)->fire_target, 3);
    }
    return end;
  }

  // The container comes as base64 around gzip around JSON. The digest that the client sends back
  // is taken over the gzip bytes, after base64 and before unpacking; when it matches, the server
  // answers with an empty container instead of sending all scripts again.
  void loadScripts() {
    std::string packed = get<ChapterScriptContainerRequest>(std::string()).script_container;
    std::string bytes = *platform::fromBase64(packed);
    auto container = Common::Json::readRecord<SvAdvScriptContainer>(*platform::gunzip(bytes));
    for (auto& script : container->list) scripts_[{script->type, script->id, script->index}] = script->script;
    EXPECT_EQ(get<ChapterScriptContainerRequest>(platform::md5Text(bytes)).script_container, "");
  }

  // From the start to the day before the stage, or to the end.
  void walk(int chapter, int score, bool toTheEnd = true) {
    // A chapter that is already running is carried on, so a test can play some days itself and
    // leave the rest to this.
    if (get<ChapterListRequest>().restart == nullptr) get<ChapterStartRequest>(chapter);
    loadScripts();
    // The limit keeps a calendar that doesn't move on from looping forever. A bonus episode takes
    // one of the 40 turns too.
    for (int days = 0; days < 40; ++days) {
      auto home = get<ChapterHomeRequest>();
      if (home.is_end) return;
      // An episode comes before the next day and may hold a stage of its own, which must be played
      // before it can be ended.
      if (home.calendar->sudden_info) {
        auto told = get<ChapterEventInfoRequest>().data;
        EXPECT_TRUE(told->sudden);
        std::array script{told->script_type, told->script_id, told->script_index};
        EXPECT_FALSE(scripts_[script].empty()) << told->sub_text;
        if (told->minigame_id) play(told->minigame_id, true, score);
        endDay(-1, -1);
        continue;
      }
      auto block = next(home);
      // A failed assertion leaves just this function; the test that called it goes on.
      ASSERT_TRUE(block);
      if (!toTheEnd && home.calendar->rest_count == 1) return;
      live(*block, score);
    }
    FAIL() << "the chapter doesn't end";
  }

  // Comparing the JSON text compares whole replies with all that hangs below them, and a failure
  // prints both sides.
  template <class T>
  static std::string toJson(const T& record) {
    return Common::Json::toJson(record);
  }

  // Filled by loadScripts and keyed by type, id and index. Looking up an unknown key adds an empty
  // text, which is what the checks for a missing script notice.
  std::map<std::array<int, 3>, std::string> scripts_;
};

// ---------------------------------------------------------------- the first chapter

// As one whose first run is still to come; the others begin with the prologue cleared.
TEST_F(ChapterTest, ThePrologueOpensTheStoryAndPaysOnce) {
  EXPECT_TRUE(get<ChapterListRequest>().group_list[0]->chapter_list[1]->is_open);
  // Without these records the prologue no longer counts as cleared, so the opening chapter closes
  // again and can't be started.
  change([](Player& player) {
    player.tallies.clear();
    player.owned.clear();
  });
  auto list = get<ChapterListRequest>();
  EXPECT_FALSE(list.restart);
  EXPECT_TRUE(list.group_list[0]->chapter_list[0]->is_open);
  EXPECT_FALSE(list.group_list[0]->chapter_list[1]->is_open);
  EXPECT_EQ(refusal<ChapterStartRequest>(kOpening), Code::ERR_CHAPTER_NOT_OPEN);

  walk(kPrologue, 0);
  auto prologue = get<ChapterEndRequest>();
  EXPECT_GT(prologue.clear_rank, 0);
  EXPECT_GT(prologue.user->add_exp, 0);
  ASSERT_EQ(prologue.reward->open_chapter.size(), 1u);
  EXPECT_EQ(prologue.reward->open_chapter[0]->open_id, kOpening);

  // Taken after the first reward, so that the comparison at the end covers the second run alone:
  // same rank, no prizes, no experience, and the user's data unchanged.
  auto before = get<User::UserDataRequest>().user_data;
  walk(kPrologue, 0);
  auto again = get<ChapterEndRequest>();
  EXPECT_EQ(again.clear_rank, prologue.clear_rank);
  EXPECT_TRUE(again.reward->prize.empty());
  for (auto& up : again.chara_up)
    for (auto& param : up->param) EXPECT_EQ(param->add_exp, 0);
  EXPECT_EQ(toJson(*get<User::UserDataRequest>().user_data), toJson(*before));
}

TEST_F(ChapterTest, TheFirstChapterIsWalkedByRequestsAlone) {
  // Read before the start, because starting is what takes the chapter's price from these points.
  int ap = get<Home::HomeRequest>().head->adv_stm->now;
  auto start = get<ChapterStartRequest>(kFirst);
  EXPECT_EQ(start.head->adv_stm->now, ap - find(master().Chapter, kFirst)->ap);
  // Stops with one day left, so the stage can be looked at before it is played.
  walk(kFirst, 0, false);

  // All is there again on the next day.
  auto before = get<ChapterHomeRequest>();
  EXPECT_EQ(before.cal_talk->chara_id, 7) << "of the last evening";
  restart();
  EXPECT_EQ(get<ChapterListRequest>().restart->id, kFirst);
  EXPECT_EQ(toJson(get<ChapterHomeRequest>()), toJson(before));

  // A unit with what it has learned can do it: the border tells what it will score at least.
  auto& border = *before.mgm_border;
  // The additional parameter and the parts of the program together are the least the unit should
  // score. It must be more than two thirds of border B: for a border of 30000, 20000 isn't enough
  // and 20001 is.
  int expected = border.plus_score;
  for (auto& part : border.score) expected += part->v;
  EXPECT_GT(expected * 3 / 2, border.border_b);
  // A fifth of border B is handed to the play, and the end of the chapter below must then give
  // rank B.
  auto stage = live(*next(before), border.border_b / 5);
  EXPECT_TRUE(stage.is_end);
  EXPECT_FALSE(stage.is_failure);

  // The stage is done but the chapter isn't closed yet. That has to outlast both the wait and the
  // restart, and the reward is still there to be fetched.
  waitForEvent(1);
  restart();
  EXPECT_TRUE(get<ChapterHomeRequest>().is_end);
  auto end = get<ChapterEndRequest>(Array<int>{2, 3});
  EXPECT_EQ(end.clear_rank, GameDef::CHAPTER_CLEAR_RANK_B);
  EXPECT_EQ(end.chara_up.size(), 5u);
  for (auto& up : end.chara_up) EXPECT_EQ(up->param.size(), 6u);
  // One of the prizes belongs to the best idol: with 7 as mvp its id is 7207.
  EXPECT_THAT(end.reward->prize, Contains(Pointee(Field(&Util::SvPrizeCore::id, 7200 + end.mvp))));
  EXPECT_GT(end.user->add_exp, 0);
  auto gave = [&](int cause) {
    return std::ranges::any_of(end.reward->prize, [&](auto& prize) { return prize->cause == cause; });
  };
  EXPECT_TRUE(gave(AddCauseDef::ADV_CLEAR1) && gave(AddCauseDef::ADV_CLEAR_RAND) &&
              gave(AddCauseDef::ADV_MISSION));
  // The first end closed the chapter, so the reward can't be fetched twice.
  EXPECT_EQ(refusal<ChapterEndRequest>(), Code::ERR_CHAPTER_NOT_START);

  // What was learned and won stays, and the next chapter is open.
  restart();
  EXPECT_EQ(get<User::UserDataRequest>().user_data->lv, end.user->user->lv);
  auto idols = get<Chara::CharacterListRequest>().chara_list;
  // Idol ids and parameter types both count from 1 while the lists count from 0, hence the two
  // subtractions.
  for (auto& up : end.chara_up)
    for (auto& param : up->param)
      EXPECT_EQ(toJson(*idols[up->id - 1]->param[param->type - 1]), toJson(*param->param));
  auto after = get<ChapterListRequest>();
  EXPECT_FALSE(after.restart);
  EXPECT_EQ(after.group_list[0]->chapter_list[2]->max_clear_rank, end.clear_rank);
  auto event = *after.group_list[3]->chapter_list[0];
  EXPECT_EQ(after.group_list[4]->event_id, 0);  // the other event has its own time
  EXPECT_TRUE(event.is_open && event.open_eff > 0 && event.x == 1 && event.y == 1);
  // The next one takes a better known producer: one who has played the two before as well. What is new is
  // seen when a chapter begins, whoever asks before.
  EXPECT_FALSE(after.group_list[1]->chapter_list[0]->is_open);
  change([](Player& player) { player.gainExp(2 * rules<TrainingRules>().producer_exp); });
  // The list is asked twice before the start and the mark for something new is still set; only
  // starting the event chapter takes it away.
  after = get<ChapterListRequest>();
  EXPECT_TRUE(after.group_list[1]->chapter_list[0]->is_open);
  EXPECT_TRUE(after.group_list[3]->chapter_list[0]->open_eff);
  get<ChapterStartRequest>(event.chapter_id);
  EXPECT_FALSE(get<ChapterListRequest>().group_list[3]->chapter_list[0]->open_eff);
  // Between two events there is the day on which the next one begins.
  clockLead = 4 * kDay;
  auto later = *get<ChapterListRequest>().group_list[3]->chapter_list[0];
  EXPECT_FALSE(later.is_open);
  ASSERT_TRUE(later.baloon);
  EXPECT_EQ(later.baloon->mes, "次の「灯台まつり」は\n12月30日から");
  // The chapter can still be ended while another event is on, which has the door and the banner.
  waitForEvent(2);
  after = get<ChapterListRequest>();
  EXPECT_EQ(after.restart->id, event.chapter_id);
  EXPECT_EQ(get<Home::HomeRequest>().body->train->info_txt, "「坂道に提灯を」のつづき");
  // Now the groups have changed places: the first event's group has no event, and the one that had
  // none before shows event 2.
  EXPECT_EQ(after.group_list[3]->event_id, 0);
  EXPECT_EQ(after.group_list[4]->event_id, 2);
}

// ---------------------------------------------------------------- chapters

// The calendar shows a die until the day begins. Its lesson stays the same from then on.
TEST_F(ChapterTest, ALessonCanBeLeftToChance) {
  constexpr int kMorning = 300101, kLots = 11;
  // Gathers the lesson types over all runs. The dice are seeded once for the whole test, so the
  // runs don't repeat one draw.
  std::set<int> drawn;
  for (int run = 0; run < 8; ++run) {
    // The chapter opens with the first one cleared, and each of the eight runs has to be paid for.
    change([](Player& player) { player.note("clear", 1, kFirst), Player::refill(player.ap, 30); });
    get<ChapterStartRequest>(kMorning);
    // Asks for the calendar anew at each call, so the same lambda shows the icon before the draw,
    // after it and after a restart.
    auto icon = [this] { return find(get<ChapterHomeRequest>().calendar->block_list, kLots)->icon; };
    for (int day : {1, 2, 5}) {
      auto told = begin(day);
      // The cast to void gives both branches the same type, since produce returns nothing and
      // endDay returns a reply.
      told.deck_edit ? produce(*told.deck_edit) : void(endDay(-1, 6));
    }
    EXPECT_EQ(icon(), QRVFW::Server::IconDef::BLOCK_LESSON);
    auto told = *begin(kLots).data;
    drawn.insert(told.lesson->type);
    // The icon of an undrawn day is the plain BLOCK_LESSON; once drawn, the lesson's type is added
    // to it.
    EXPECT_EQ(told.block_icon, QRVFW::Server::IconDef::BLOCK_LESSON + told.lesson->type);
    // The draw has to be stored with the chapter. If it were made again on loading, the player
    // could get another lesson by coming back.
    restart();
    EXPECT_EQ(get<ChapterEventInfoRequest>().data->lesson->type, told.lesson->type);
    EXPECT_EQ(icon(), told.block_icon);
    auto& promised = *told.lesson->chara_list[0];
    auto up = *endDay(-1, promised.chara_id).up_param.at(0);
    // Index 0 isn't a parameter, so the comparison starts at 1.
    for (int param = 1; param <= kParams; ++param)
      EXPECT_EQ(up.new_param[param] - up.old_param[param], promised.up_param[param]);
    get<ChapterEndRequest>();
  }
  // At least three different types must have come up in eight runs.
  EXPECT_GT(drawn.size(), 2u);
}

TEST_F(ChapterTest, AChapterKeepsItsRules) {
  win(GameDef::PRIZE_TYPE_ITEM, 200001, 2);
  EXPECT_EQ(refusal<ChapterHomeRequest>(), Code::ERR_CHAPTER_NOT_START);
  EXPECT_EQ(refusal<ChapterStartRequest>(), Code::ERR_CHAPTER_NOT_FOUND);
  get<ChapterStartRequest>(kFirst);
  EXPECT_EQ(refusal<ChapterStartRequest>(kPrologue), Code::ERR_CHAPTER_ALREADY_START);

  // The unit: guests can be invited once each, photos must be there, items of a kind help once.
  EXPECT_EQ(refusal<ChapterEventInfoRequest>(), Code::ERR_CHAPTER_EVENT_NOT_START);
  // Day 3 isn't within reach yet; day 1 is, and it is the one that puts the unit together.
  EXPECT_EQ(refusal<ChapterEventStartRequest>(3), Code::ERR_CHAPTER_INVALID_START_ID);
  auto edit = get<ChapterEventStartRequest>(1).deck_edit;
  EXPECT_EQ(edit->chara_column[4]->pre_select, -1);
  EXPECT_EQ(refusal<ChapterEventStartRequest>(2), Code::ERR_CHAPTER_EVENT_NOT_END);
  const Array<int> unit = {6, 7, 8, 9, 10}, decks = {0, 0, 0, 0, -1}, none;
  // 11 can't take the fifth place while 10 can. The refused unit leaves the day open, so the good
  // one can be saved right after.
  EXPECT_EQ(refusal<ChapterSaveDeckRequest>(Array<int>{6, 7, 8, 9, 11}, decks), Code::ILLEGAL_ARGUMENT);
  get<ChapterSaveDeckRequest>(unit, decks);
  edit = get<ChapterEventInfoRequest>().deck_edit;
  EXPECT_EQ(edit->chara_column[4]->pre_select, 10);
  EXPECT_EQ(edit->chara_column[4]->pre_deck, -1);
  Array<std::int64_t> food;
  for (auto& stack : get<Item::ItemListRequest>().item_list)
    if (stack->id == 200001) food.push_back(stack->uniq_id);
  // Ends the day with the given photos in the first place and returns 0 or the code of the
  // refusal. The four refusals that follow don't end the day, so the same day can be tried again.
  auto end = [&](const Array<int>& photos, const Array<std::int64_t>& items) {
    auto reply = ask<ChapterEventEndRequest>(none, 0, unit, decks, photos, none, none, none, none, items);
    return reply ? 0 : code;
  };
  EXPECT_EQ(end({611, 151}, {}), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(end({611, 711, 811}, {}), Code::ERR_CHAPTER_OVER_SIZE_IN_DECK);
  EXPECT_EQ(end({611}, {food[0], food[0]}), Code::ERR_CHAPTER_USE_SAME_ITEM);
  EXPECT_EQ(end({611}, {12345}), Code::ERR_LESS_ITEM_COUNT);
  // None of the refused tries has used up an item; the one that succeeds takes a single one,
  // leaving 1.
  EXPECT_EQ(held(200001), 2);
  change([](Player& player) { player.card(611)->lv = 10; });  // that opens its skill
  EXPECT_EQ(end({611}, food), 0);
  EXPECT_EQ(held(200001), 1);
  auto home = get<ChapterHomeRequest>();
  EXPECT_THAT(home.boost->item, ElementsAre(200001));
  EXPECT_THAT(home.calendar->chara_list[0]->card, ElementsAre(611));
  // Her photo's skill counts as well, for its own parameter.
  ASSERT_FALSE(home.boost->card_skill.empty());
  EXPECT_EQ(home.boost->card_skill[0]->cid, 611);
  // Chapter::boost gives every parameter the same 10 percent to begin with. Her photo adds 5 to
  // its own one, which makes 15, and index 0 stays 0.
  EXPECT_THAT(home.boost->cparam[0]->boost, UnorderedElementsAre(0, 10, 10, 10, 10, 10, 15));

  // Who speaks on the calendar knows what day it is.
  EXPECT_EQ(home.cal_talk->chara_id, 6);

  // A choice makes somebody feel better, and can be read again.
  auto day = begin(2);
  ASSERT_EQ(day.data->choice.size(), 2u);
  EXPECT_THAT(day.data->choice[0]->effect_list, ElementsAre("こはぜの調子アップ"));
  EXPECT_EQ(refusal<ChapterEventEndRequest>(Array<int>{99}, -1), Code::ERR_CHAPTER_INVALID_CHOICE);
  // The dice fall so that a bonus episode follows.
  int seed = 0;
  while (dice.seed(seed), roll(100) >= rules<TrainingRules>().surprise) ++seed;
  dice.seed(seed);
  auto chosen = endDay(21, -1);
  ASSERT_EQ(chosen.cond_list.size(), 1u);
  EXPECT_EQ(chosen.cond_list[0]->cond, chosen.cond_list[0]->old_cond + 1);
  EXPECT_THAT(get<ChapterReadLogRequest>(2).info->cho, ElementsAre(21));
  // Turns the list of keys and values into a map, so that single entries can be checked whatever
  // their order.
  auto values = [&](const auto& told) {
    std::map<std::string, std::string> values;
    for (auto& value : told.switch_param) values[value->k] = value->v;
    return values;
  };
  // The first choice of day 2 is now known as choice2. The day before is still 1 here, and becomes
  // 2 when day 3 begins.
  EXPECT_THAT(values(chosen), AllOf(Contains(Pair("choice2", "21")), Contains(Pair("before", "1"))));
  EXPECT_EQ(refusal<ChapterReadLogRequest>(3), Code::ERR_CHAPTER_EVENT_INVALID_ID);
  EXPECT_TRUE(get<ChapterHomeRequest>().calendar->sudden_info);
  EXPECT_EQ(refusal<ChapterEventStartRequest>(3), Code::ERR_CHAPTER_EVENT_NOT_END);
  auto episode = get<ChapterEventInfoRequest>().data;
  EXPECT_TRUE(episode->sudden);
  EXPECT_EQ(episode->script_index, 1);
  // Whoever has read it gets the unit's next one.
  change([&](Player& player) { player.note("bonus", 1, episode->script_id); });
  EXPECT_EQ(get<ChapterEventInfoRequest>().data->script_index, 2);
  EXPECT_EQ(endDay(-1, -1).cond_list.size(), 5u);

  // A lesson gives what it announced.
  auto today = begin(3);
  EXPECT_THAT(values(today), AllOf(Contains(Pair("choice2", "21")), Contains(Pair("before", "2"))));
  auto lesson = today.data->lesson;
  // Idol 1 isn't in the unit, so she can't have the lesson.
  EXPECT_EQ(refusal<ChapterEventEndRequest>(Array<int>{-1}, 1), Code::ERR_CHAPTER_INVALID_CHOICE);
  auto learned = endDay(-1, 7);
  ASSERT_EQ(learned.up_param.size(), 1u);
  // Idol 7 stands in the second place, which is index 1 of the candidates and of the unit.
  EXPECT_EQ(learned.up_param[0]->new_param[1] - learned.up_param[0]->old_param[1],
            lesson->chara_list[1]->up_param[1]);
  EXPECT_GT(learned.up_param[0]->new_param[1], learned.up_param[0]->old_param[1]);
  auto unitNow =
      get<ChapterHomeRequest>().calendar->chara_list;  // after the bonus episode all were in good form
  EXPECT_EQ(unitNow[1]->cond, GameDef::MINIGAME_CHARA_CONDITION_NORMAL);  // she is tired
  EXPECT_EQ(unitNow[0]->cond, GameDef::MINIGAME_CHARA_CONDITION_GOOD);
  // The score promised beside the candidate must equal what the border adds up to after the
  // lesson. This holds Chapter::score and Chapter::border to the same sum.
  int now = learned.mgm_border->plus_score;
  for (auto& part : learned.mgm_border->score) now += part->v;
  EXPECT_EQ(now, lesson->chara_list[1]->score);

  // The stage can't be passed by without a play. Who breaks off keeps what was learned, and no more.
  auto info = get<ChapterBlockInfoRequest>(10);
  EXPECT_TRUE(info.block->is_l);
  EXPECT_THAT(info.condition, ElementsAre("「古い倉庫のかぎ」を持っている"));
  auto result = get<ChapterEndRequest>();
  EXPECT_EQ(result.clear_rank, 0);
  EXPECT_TRUE(result.reward->item.empty());
  // The learner's parameter 1, at index 0, brings experience from the lesson; her parameter 2 was
  // not taught and brings none.
  EXPECT_GT(result.chara_up[1]->param[0]->add_exp, 0);
  EXPECT_EQ(result.chara_up[1]->param[1]->add_exp, 0);
  EXPECT_EQ(get<ChapterListRequest>().group_list[0]->chapter_list[2]->get_prize1, false);
}

TEST_F(ChapterTest, InAnEventSomebodyCantWaitForTheStage) {
  constexpr int kEventChapter = 200101, kSpecial = 651;
  change([](Player& player) { player.note("clear", 1, kFirst); });
  waitForEvent(1);
  win(GameDef::PRIZE_TYPE_CARD, kSpecial, 1);
  train(100);
  // They are told of it on entering.
  auto home = get<Home::HomeRequest>();
  EXPECT_EQ(home.body->train->campaign_txt, "イベントPt3倍！");
  auto& notices = home.notice;
  ASSERT_EQ(notices.size(), 1u);
  EXPECT_EQ(notices[0]->act->para_a, 1);
  EXPECT_TRUE(notices[0]->start_time < now() && now() < notices[0]->end_time);
  auto info = get<::HttpRequest::Event::EventTopRequest>(1).event_info;
  EXPECT_THAT((std::array{info->ability_event, info->ability_score, info->ability_lesson}),
              ElementsAre(20, 2, 3));
  get<ChapterStartRequest>(kEventChapter);
  produce(*get<ChapterEventStartRequest>(1).deck_edit);

  // The first day that brings it is enough; no other follows in the same chapter.
  auto boost = get<ChapterHomeRequest>().boost;
  ASSERT_EQ(boost->e_ability.size(), 3u);
  // Chapter::boost leaves out percentages of zero and puts event points last, so their 20 can
  // stand first only if items bring nothing for drops or the story.
  EXPECT_EQ(boost->total.at(0)->v, 20);
  int seed = 0;
  while (dice.seed(seed), roll(100) >= rules<TrainingRules>().show) ++seed;
  if (get<ChapterHomeRequest>().calendar->sudden_info) endDay(-1, -1);
  get<ChapterEventStartRequest>(2);
  dice.seed(seed);
  endDay(-1, -1);
  auto sudden = get<ChapterHomeRequest>().calendar->sudden_info;
  ASSERT_TRUE(sudden);
  EXPECT_EQ(sudden->eff_type, 1);
  EXPECT_THAT(sudden->mes, StartsWith("★"));

  auto show = get<ChapterEventInfoRequest>().data;
  ASSERT_GT(show->minigame_id, 0);
  // A show can't be skipped: it has to be played before its episode can be ended.
  EXPECT_EQ(refusal<ChapterEventEndRequest>(), Code::ERR_CHAPTER_EVENT_NOT_END);
  EXPECT_EQ(get<ChapterMinigameTitleRequest>(show->minigame_id).rarity, sudden->val_b);
  EXPECT_EQ(get<MinigameDeckSelectRequest>(show->minigame_id, 1).rarity, sudden->val_b);
  auto result = play(show->minigame_id, true, 3000, 2);
  int more = rules<TrainingRules>().hopes[sudden->val_b - 1];
  // The division drops the rest, so 15300 / 3000 counts as 5. With 3 more from the idol's hopes,
  // the play at double stake brings (5 + 3) * 2 = 16 points, leaving aside what abilities add.
  EXPECT_EQ(result.event_data->add_pt - result.event_data->ability_pt, (15300 / 3000 + more) * 2);
  // The show can be played once; afterwards its stage is gone.
  EXPECT_EQ(refusal<MinigameDeckSelectRequest>(show->minigame_id, 1), Code::ERR_MINIGAME_NOT_FOUND);
  auto end = get<ChapterEventEndRequest>();
  EXPECT_FALSE(end.is_end || end.is_failure);
  EXPECT_FALSE(get<ChapterHomeRequest>().calendar->sudden_info);

  // What the stage asks for is still to come.
  EXPECT_EQ(end.mgm_border->play_score, 0);
  walk(kEventChapter, 9000);
  EXPECT_GT(get<ChapterEndRequest>().clear_rank, 0);
}

TEST_F(ChapterTest, AWayOpensWithItsItem) {
  get<ChapterStartRequest>(kFirst);
  loadScripts();
  // Day 4 is left out, because the way forks there. The item at the end of this way is what opens
  // the line to day 10.
  for (int day : {1, 2, 3, 5, 6, 7, 8}) {  // the way of the barrels
    if (get<ChapterHomeRequest>().calendar->sudden_info) endDay(-1, -1);
    live(*get<ChapterBlockInfoRequest>(day).block, 0);
  }
  EXPECT_EQ(held(400001), 1);
  auto opened = [&] {
    auto home = get<ChapterHomeRequest>();
    return std::ranges::count_if(home.calendar->line_list, [](auto& line) { return line->open_now; });
  };
  // The opening is told by the first look at the calendar and not by the second, so these two
  // lines can't be joined or swapped.
  EXPECT_EQ(opened(), 1);
  EXPECT_EQ(opened(), 0);
  begin(10);
  EXPECT_EQ(endDay(-1, -1).mission_info[2]->progress, 1);
  // Having gone to day 10, the player can't enter day 9 any more.
  EXPECT_EQ(get<ChapterBlockInfoRequest>(9).block->state, GameDef::CHAPTER_BLOCK_STATE_NO_ENTRY);
}

// Without its calendar, and with the steps that the server alone can tell.
TEST_F(ChapterTest, TheFirstRunGoesOnWithTheChapters) {
  // Wipes the progress, so that the player stands at the very beginning of the first run.
  change([](Player& player) {
    player.flags.clear();
    player.tallies.clear();
  });
  auto steps = [](const auto& flags) {
    std::vector<int> ids;
    for (auto& flag : flags) ids.push_back(flag->id);
    return ids;
  };
  get<ChapterStartRequest>(kPrologue);
  ChapterEventEndResponse end;
  // The calendar isn't asked for in between. Each reply says to skip it, and the third day ends
  // the chapter.
  for (int day : {1, 2, 3}) {
    get<ChapterEventStartRequest>(day);
    end = endDay(day == 1 ? 11 : -1, day == 2 ? 1 : -1);
    EXPECT_TRUE(end.is_skip);
    EXPECT_EQ(end.is_end, day == 3);
  }
  EXPECT_THAT(steps(get<ChapterEndRequest>().tuto_up), ElementsAre(30));
  EXPECT_THAT(steps(get<ChapterStartRequest>(kOpening).tuto_up), ElementsAre(60, 61));
  // The opening chapter is ended right after its start, and that still brings the next step.
  EXPECT_THAT(steps(get<ChapterEndRequest>().tuto_up), ElementsAre(70));
}

// A switch asks for earlier choices and for the day before; which way was gone is remembered.
TEST(Scripts, GoTheWayOfEarlierChoices) {
  // The last number of a switch's branch is the way that gets remembered. A switch without a
  // matching branch or an Else simply goes on with the next line.
  const std::string script =
      "text\tA1\t\tone\nchoicetext\t\tleft\tL\t91\tright\tR\t92\n\n"
      "tag\tleft\nswitch\tchoice7\ttold\t71\t1\tchoice7\tsilent\t72\t2\tElse\tsilent\t\t3\n\n"
      "tag\tright\nswitch\tbefore\ttold\t4\t4\n\n"
      "tag\ttold\ntext\tA1\t\ttwo\njump\tleft\n\n"
      "tag\tsilent\ntext\tA1\t\tthree\n";
  using Ways = std::vector<int>;
  // Choice 91 leads to left, where 71 takes way 1 to told. That jumps back to the same switch, yet
  // way 1 is expected once and the walk has to end.
  EXPECT_EQ(routesOf(script, {{"choice7", "71"}}, {91}), Ways{1});
  EXPECT_EQ(routesOf(script, {{"choice7", "72"}}, {91}), Ways{2});
  EXPECT_EQ(routesOf(script, {}, {91}), Ways{3});
  // Way 4 leads to told and from there to left, where choice7 is unknown and Else adds way 3. With
  // 5 as the day before, right has no match and runs on into told, so way 3 is the only one.
  EXPECT_EQ(routesOf(script, {{"before", "4"}}, {92}), (Ways{4, 3}));
  EXPECT_EQ(routesOf(script, {{"before", "5"}}, {92}), Ways{3});
}

// What a day is for stands in its script, and each choice has its effect.
TEST(Scripts, BelongToTheirDays) {
  for (auto& chapter : rules<Calendars>().list) {
    // Null for a chapter without choices, which is fine as long as its scripts offer none.
    auto* effects = find(rules<TrainingRules>().choices, chapter->id);
    std::size_t choices = 0;
    for (auto& day : chapter->block_list) {
      // The line break in front lets a keyword on the very first line be found like any other. It
      // also means that a length of 1 stands for an empty script, which is right just for the day
      // that puts the unit together.
      std::string script = "\n" + readScript(GameDef::SCRIPT_TYPE_CHAPTER, chapter->id, day->id);
      SCOPED_TRACE(day->sub_text);
      EXPECT_EQ(script.size() == 1, day->edit);
      EXPECT_EQ((script.find("\nlesson\n") != std::string::npos), day->hasLesson());
      EXPECT_EQ((script.find("\nminigame\n") != std::string::npos), day->minigame_id != 0);
      for (auto& choice : choicesOf(script)) {
        ++choices;
        ASSERT_TRUE(effects);
        EXPECT_TRUE(find(effects->list, choice.id)) << choice.text;
      }
    }
    // Each choice was found among the effects above; equal counts then show that no effect is left
    // without its choice.
    EXPECT_EQ(choices, effects ? effects->list.size() : 0);
    auto* missions = find(rules<TrainingRules>().missions, chapter->id);
    // The client's texts and the server's missions are separate tables, and must at least have the
    // same length.
    EXPECT_EQ(missions ? missions->list.size() : 0, find(master().Chapter, chapter->id)->clear_info.size());
  }
  for (auto& unit : master().Unit)
    for (int episode = 1; !unit->is_npc && episode <= kBonusEpisodes; ++episode)
      EXPECT_FALSE(readScript(GameDef::SCRIPT_TYPE_PLUS, unit->id, episode).empty()) << unit->name << episode;
}

}  // namespace
}  // namespace server
