/*
 * Lives the days of a simulated player by sending the server's own requests through ask and
 * reading the changed player and progress afterwards. playDay moves the clock through four visits,
 * of which the idle one keeps the first; a visit gathers and buys, then come a chapter, photos,
 * styles and performances. The habit settles each choice: by a measure of worth, by a draw from
 * dice_, or by taking what comes first. Since a request changes what the next choice rests on,
 * lists, prices and the chapter's state are read again between requests.
 */
#include "server/season/season.h"

#include <filesystem>
#include <numeric>
#include <set>

#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/event_end.h"
#include "game/api/player/card.h"
#include "game/api/player/gacha.h"
#include "game/api/player/home.h"
#include "game/api/player/present.h"
#include "game/api/player/shop.h"
#include "game/api/player/styling.h"
#include "server/dice.h"
#include "server/home/events.h"
#include "server/home/missions.h"

// The days of a simulated player: visits, chapters, photos, styles. Performances are in season_stage.cpp.

namespace server {

// Coins that who thinks keeps for photos and styles.
static constexpr int kKept = 40'000;

Season::Season(Habit habit, unsigned seed) : habit_(habit), dice_(seed) {
  // Both dice get the seed: the server draws from its shared one, the choices here from dice_.
  // Seasons played by turns would draw from the same shared sequence, so play one to its end
  // before making the next.
  server::dice.seed(seed);
  auto file = std::filesystem::temp_directory_path() / ("season_" + std::to_string(getpid())) / "server.db";
  {
    Store store(file);
    Caller caller{store, Account{.account = "season"}, ""};
    player = Player::load(caller);
  }
  // The block above has ended, so the store is destroyed before its directory goes. The path
  // depends on the process alone; without the removal the next season would find this one's file.
  std::filesystem::remove_all(file.parent_path());
  ask<Gacha::GachaExecRequest>(1, 0, 1, 0);
  ask<Gacha::GachaRedrawRequest>(1, 0);
}

void Season::playDay() {
  constexpr int kVisits = 4;
  for (int visit = 0; visit < kVisits; ++visit) {
    // The clock moves before the idle one is passed over, so the four quarters of the day go by
    // for each habit.
    clockLead += kDay / kVisits;
    if (habit_ == Habit::Idle && visit > 0) continue;
    this->visit();
    if (int chapter = nextChapter()) train(chapter);
    if (habit_ == Habit::Random && visit % 2 == 0) raiseStyles();  // before all coins are gone
    if (habit_ != Habit::Idle) strengthenPhotos();
    if (habit_ == Habit::Thoughtful) raiseStyles();
    int performances = habit_ == Habit::Idle ? 1 : 1 + visit % 2;  // six a day
    for (int i = 0; i < performances; ++i)
      if (auto* game = nextStage()) perform(*game, false);
  }
}

// ---------------------------------------------------------------- at home

void Season::visit() {
  ask<Home::HomeRequest>();
  if (player.waitingPresents().size() > 0) ask<::HttpRequest::Present::PresentRecvAllRequest>();
  constexpr int kSometimes = 3;
  // visits_ counts for the idle one alone, as the others never reach the right side. With one
  // visit a day, that means collecting on days 3, 6 and 9.
  if (habit_ != Habit::Idle || ++visits_ % kSometimes == 0) collect();
  if (habit_ != Habit::Idle) shop();
  while (player.user.cp->free >= 500) ask<Gacha::GachaExecRequest>(102, 0, 1, 0);
  while (player.count(ItemDef::GACHA_PREMIUM) > 0) ask<Gacha::GachaExecRequest>(104, 0, 0, 0);
  // The stock is read again before each draw. With 12 tickets the third value is 1, and once fewer
  // than ten are left it is 0.
  while (int tickets = player.count(ItemDef::GACHA_NORMAL))
    ask<Gacha::GachaExecRequest>(105, 0, tickets >= 10 ? 1 : 0, 0);
}

void Season::collect() {
  using Tab = QRVFW::Server::MissionTabDef;
  for (int tab : {Tab::NOVICE, Tab::DAILY, Tab::EVENT, Tab::SPECIAL}) ask<Home::MissionResultAllRequest>(tab);
  // Several cleared goals can share a tab and an idol; the set leaves one request for each pair.
  // They are gathered first, so no request runs while the goals are being walked.
  std::set<std::pair<int, int>> reached;
  for (auto& goal : achievements(player))
    if (goal.state == GameDef::MISSION_STATE_CLEARED) reached.emplace(goal.tab, goal.chara);
  for (auto [tab, about] : reached) ask<Home::RecodeResultAllRequest>(tab, about);
}

// Who thinks takes the dearest thing for what isn't needed elsewhere. Others take whatever they see.
void Season::shop() {
  using namespace ::HttpRequest::ItemShop;
  constexpr int kWares = 3;
  for (auto& shop : ask<ItemShopTabListRequest>(0).tab)
    for (int bought = 0; bought < kWares; ++bought) {
      // With 45'000 coins who thinks sees only wares up to 5'000 here. Shops that take another
      // item hold nothing back.
      int kept = shop->cost_item == ItemDef::GOLD && habit_ == Habit::Thoughtful ? kKept : 0;
      std::vector<std::shared_ptr<SvCatalogList>> offered;
      // Asked again before each purchase, because the last one changed what is left of money and
      // limits. A limit of 0 means none. The shared pointers keep the wares alive after this reply
      // is gone.
      for (auto& ware : ask<ItemShopTabListRequest>(shop->shop_id).catalog_list)
        if (ware->cost_item_num <= ware->user_cost_num - kept &&
            (ware->limit_num == 0 || ware->user_limit_num < ware->limit_num) &&
            (ware->term_limit_num == 0 || ware->user_term_limit_num < ware->term_limit_num))
          offered.push_back(ware);
      if (offered.empty()) break;
      auto choice =
          habit_ == Habit::Thoughtful
              ? std::ranges::max_element(offered, {}, [](auto& ware) { return ware->cost_item_num; })
              : offered.begin() + any(offered.size());
      ask<ItemShopExecRequest>((*choice)->catalog_id);
    }
}

// Stacks of the same item are added up. ask compares this sum before and after a request to find
// the income.
std::map<int, int> Season::stocks() const {
  std::map<int, int> stocks;
  for (auto& item : player.items) stocks[item->id] += item->num;
  return stocks;
}

// Three photos, one of them with evo 2, and two costumes make 3 + 2 + 2 = 7.
int Season::treasures() const {
  int count = static_cast<int>(player.cards.size());
  for (auto& card : player.cards) count += card->evo;
  return count + static_cast<int>(std::ranges::count_if(master().CharacterCostume, [this](auto& costume) {
           return player.owns(GameDef::PRIZE_TYPE_COSTUME, costume->id);
         }));
}

// The first bloom changes what a photo is worth.
void Season::bloom(const std::vector<int>& photos) {
  // An id may come several times, as in the list of useful photos. The card is looked up anew each
  // time, so one whose evo has risen is passed over.
  for (int id : photos) {
    auto* card = player.card(id);
    auto* base = find(master().Card, id);
    if (!card || card->evo > 0 || base->recipe.empty()) continue;
    auto price = std::ranges::find(master().Rarity, base->rarity, [](auto& row) { return row->rarity; });
    auto* recipe = find(master().Recipe, base->recipe[0]);
    if (player.count(ItemDef::GOLD) >= (*price)->gold_evo1 &&
        std::ranges::all_of(recipe->list, [&](auto& need) { return player.count(need->k) >= need->v; }))
      ask<Card::CardEvoExecRequest>(id);
  }
}

// Which photo is raised depends on how much more it gives to those who play most, for its price.
void Season::strengthenPhotos() {
  // The price stands in the row of the next level: a card at lv 4 reads lv 5. Without a row the
  // points are 0, and worth divides by them, so test lv against max_lv before calling it.
  auto priceOf = [](const Card::SvCard& card) -> std::pair<int, int> {
    auto* base = find(master().Card, card.base_id);
    for (auto& row : master().CardLv)
      if (row->rarity == base->rarity && row->lv == card.lv + 1) return {row->exp, row->gold};
    return {0, 0};
  };
  std::vector<int> useful;  // the photos in their decks, each as often as it is used
  for (auto& chapter : master().Chapter)
    if (isOpen(player, *chapter))
      for (auto& column : chapter->chara_column)
        for (int photo : strongestPhotos(player, strongest(column))) useful.push_back(photo);
  // Parameters that sum to 300, used in two decks, for 100 points give 300 * 2 / 100 = 6. A photo
  // in no deck is worth 0.
  auto worth = [&](const Card::SvCard& card) {
    auto& params = find(master().Card, card.base_id)->param;
    double sum = std::accumulate(params.begin(), params.end(), 0.0);
    return sum * static_cast<double>(std::ranges::count(useful, card.base_id)) / priceOf(card).first;
  };
  std::vector<int> all;
  for (auto& card : player.cards) all.push_back(card->base_id);
  if (habit_ == Habit::Thoughtful) bloom(useful);
  // The 20'000 coins are tested once, before the call; blooming then goes through the whole list
  // as far as coins and items reach.
  if (habit_ == Habit::Random || player.count(ItemDef::GOLD) > kKept / 2) bloom(all);
  for (int tries = 0; tries < 60 && !useful.empty(); ++tries) {
    Card::SvCard* best = nullptr;
    if (habit_ == Habit::Random) {
      best = player.cards[any(player.cards.size())].get();
    } else {
      for (int id : useful)
        if (auto* card = player.card(id);
            card && card->lv < card->max_lv && (!best || worth(*card) > worth(*best)))
          best = card;
    }
    if (!best || best->lv >= best->max_lv) continue;
    auto [points, gold] = priceOf(*best);
    // The first photo that can't be paid ends the round, even if a cheaper one could still be
    // raised, so points and coins are left to gather.
    if (player.count(ItemDef::CARD_MERGE_POINT) < points || player.count(ItemDef::GOLD) < gold) return;
    ask<Card::CardMergeExecRequest>(best->base_id, 1);
  }
}

// A style raises what an idol's parameters can reach, so it is first the turn of those who are nearly there.
// The other thread is for the nearest costume, and for her treasures only once she has hers. Others raise one
// here and there.
void Season::raiseStyles() {
  // wait gives each style a turn and the lowest goes first: 0 to 2 for a parameter near its limit,
  // 10 less the level for type 1, 20 less the level for the others. At level 3 that is 7 or 17, so
  // the style furthest along leads its group. The groups stay apart only while levels are below 8.
  constexpr int kNear = 2, kCostume = 10, kTreasure = 20, kNever = 30;
  auto wait = [this](auto& style) {
    if (!style->lv_up) return kNever;
    // The draw is 0 to 29, always under kNever, so a style that can rise is never ruled out by it.
    if (habit_ == Habit::Random) return any(kNever);
    auto row = std::ranges::find_if(master().CharacterStyle, [&](auto& row) {
      return row->id == style->id && row->level == style->level;
    });
    auto raises = Chara::raisesOf(**row);
    // Starts just beyond near. Only parameters this style raises count: one at 48 of 50 gives 2
    // and takes its turn early, one at 40 changes nothing.
    int least = kNear + 1;
    for (int param = 0; param < kParams; ++param) {
      auto& own = *player.chara(style->chara_id)->param[param];
      if (raises[param] > 0) least = std::min(least, own.max_lv - own.lv);
    }
    if (least <= kNear) return least;
    if ((*row)->type == 1) return kCostume - style->level;
    bool isDressed = std::ranges::any_of(master().CharacterStyle, [&](auto& row) {
      return row->character_id == style->chara_id &&
             player.owns(GameDef::PRIZE_TYPE_COSTUME, row->costume_id);
    });
    return isDressed ? kTreasure - style->level : kNever;
  };
  // Each merge can change levels and turns, so the list is asked for again until no style has a
  // turn below kNever.
  for (;;) {
    int id = 0, level = 0, least = kNever;
    for (auto& style : ask<Chara::StyleMergeRequest>().style_list)
      if (int turn = wait(style); turn < least) id = style->id, level = style->level, least = turn;
    if (!id) return;
    ask<Chara::StyleMergeExecRequest>(id, level);
    if (habit_ == Habit::Random) return;
  }
}

// ---------------------------------------------------------------- chapters

int Season::chapterRank(int chapter) { return progress.chapter(chapter).rank; }

// Who thinks goes on with the story, takes the event once a day, and then what can still be done better.
int Season::nextChapter() {
  std::vector<int> open;
  for (auto& chapter : master().Chapter) {
    // A chapter that costs nothing is offered only until it is cleared; otherwise it could be
    // taken again without end.
    bool pays = chapter->ap > 0 || !isCleared(player, chapter->id);
    if (!chapter->is_prologue && pays && isOpen(player, *chapter) &&
        player.header()->adv_stm->now >= chapter->ap)
      open.push_back(chapter->id);
  }
  if (open.empty()) return 0;
  if (habit_ == Habit::Random) return open[any(open.size())];
  // The lowest pair wins: rank first, then the number of starts. A new chapter at (0, 0) goes
  // before the day's event, which counts as rank 1, and the event before a chapter of rank 3.
  auto worth = [&](int id) {
    int rank = chapterRank(id);
    auto* event = eventOfGroup(find(master().Chapter, id)->group);
    bool isDaily =
        habit_ == Habit::Thoughtful && event && player.noted("event chapter", Range::Day, event->id) == 0;
    return std::pair(isDaily ? 1 : rank, player.noted("chapter start", Range::Total, id));
  };
  return *std::ranges::min_element(open, {}, worth);
}

void Season::train(int id) {
  ask<Adv::ChapterStartRequest>(id);
  while (!Chapter(player, progress).isOver()) {
    // Built anew in each round, since the requests of the last one moved the player and progress
    // on. The days in ways point into its calendar and must not outlive it.
    Chapter chapter(player, progress);
    if (chapter.state.isSurprised()) {
      if (int show = chapter.state.ownShow) perform(*find(master().Minigame, show), true);
      endDay(-1, -1);
      continue;
    }
    std::vector<const Chapter::Day*> ways;
    for (auto& day : chapter.calendar.block_list)
      if (chapter.stateOf(*day) == GameDef::CHAPTER_BLOCK_STATE_ALLOWED) ways.push_back(day.get());
    auto* day = ways.at(habit_ == Habit::Random ? any(ways.size()) : 0);
    // A later match replaces an earlier one, so the last such way is taken; without any, the first
    // way stays.
    if (habit_ == Habit::Thoughtful)  // lessons and closed doors promise most
      for (auto* way : ways)
        if (way->hasLesson() || way->item) day = way;
    auto told = ask<Adv::ChapterEventStartRequest>(day->id);
    // produce sends the end of this event itself, with the unit in it, so endDay must not follow.
    if (day->edit) {
      produce(chapter);
      continue;
    }
    if (day->minigame_id) perform(*find(master().Minigame, day->minigame_id), true);
    auto& choices = told.data->choice;
    int choice = choices.empty() ? -1 : choices[habit_ == Habit::Random ? any(choices.size()) : 0]->choice_id;
    endDay(choice, day->hasLesson() ? learner(*told.data->lesson) : -1);
  }
  // The request is an argument and so runs each time, which ends the chapter; try_emplace then
  // keeps only the rank of the first time.
  firstTries.try_emplace(id, ask<Adv::ChapterEndRequest>().clear_rank);
}

void Season::endDay(int choice, int learner) {
  ask<Adv::ChapterEventEndRequest>(Array<int>{choice}, learner, Array<int>(), Array<int>(5, -1));
}

// Who thinks looks at what the program asks for.
int Season::strongest(const Array<int>& column, const Minigame::SvMinigameBase* game) {
  int chosen = column[0], most = 0;
  // The other habits walk an empty list and get column[0], so a column must have at least one
  // idol.
  for (int chara : habit_ == Habit::Thoughtful ? column : Array<int>(0)) {
    Array<int> ability = abilityOf(player, *player.chara(chara), strongestPhotos(player, chara));
    int sum = 0;
    // Parameters are numbered from 1. The bracket is 0 or 1: with im_param 1 and 3 and plus_param
    // 3, the abilities 1 and 3 are added, each once.
    for (int param = 1; param <= kParams; ++param)
      sum += ability[param] * (!game || contains(game->im_param, param) || param == game->plus_param);
    if (sum > most) chosen = chara, most = sum;
  }
  return chosen;
}

// Guests are free; the others are those of the story.
void Season::produce(const Chapter& chapter) {
  Array<int> unit(0);
  auto* game = chapter.stage();
  for (auto& column : chapter.base.chara_column)
    unit.push_back(habit_ == Habit::Random ? column[any(column.size())] : strongest(column, game));
  std::vector<Array<int>> photos;
  for (int chara : unit) photos.push_back(strongestPhotos(player, chara));
  // A fitting stack replaces the one before, so at most one item is taken, and only by who thinks.
  Array<std::int64_t> lunch(0);  // makes the lessons better
  for (auto& stack : player.items)
    if (auto* help = find(rules<TrainingRules>().items, stack->id);
        habit_ == Habit::Thoughtful && help && help->lesson > 0 && stack->num > 0)
      lunch = {stack->uniq_id};
  // The photos follow the order of the unit, and five lists are read, so the chapter needs at
  // least five columns.
  ask<Adv::ChapterEventEndRequest>(Array<int>(), 0, unit, Array<int>(unit.size(), -1), photos[0], photos[1],
                                   photos[2], photos[3], photos[4], lunch);
}

// The screen tells what each would gain. Left alone, the game takes whoever it recommends: the first of the
// best.
int Season::learner(const Adv::SvAdvLesson& lesson) {
  std::vector<const Adv::SvAdvLessonCharaSelect*> free;
  for (auto& one : lesson.chara_list)
    if (!one->exclusion) free.push_back(one.get());
  if (habit_ == Habit::Random) return free[any(free.size())]->chara_id;
  // The gains only decide between equal scores: (3, 10) beats (2, 40).
  auto gain = [](auto* one) {
    return std::pair(one->score, std::accumulate(one->up_param.begin(), one->up_param.end(), 0));
  };
  return (*std::ranges::max_element(free, {}, gain))->chara_id;
}

// ---------------------------------------------------------------- what was reached

double Season::ability() const {
  std::vector<double> idols;
  for (auto& idol : player.charas) {
    Array<int> ability = abilityOf(player, *idol, mainDeck(player, idol->id));
    idols.push_back(std::accumulate(ability.begin(), ability.end(), 0.0) / kParams);
  }
  // Only the five best count, so weaker idols don't lower the result, but there must be at least
  // five.
  std::ranges::sort(idols, std::greater());
  return std::accumulate(idols.begin(), idols.begin() + 5, 0.0) / 5;
}

}  // namespace server
