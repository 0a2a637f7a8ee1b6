/*
 * Decides which chapters a player can begin and runs the one in progress. A Chapter holds
 * references into the player's progress, so what form, fill and useItems change is changed there
 * at once. The path so far is the list of passed days: its last entry determines which days can
 * follow, how many are left and whether the chapter is over. Members keep their ability at the
 * start beside the present one, and the difference is what they have learned; without a stage, the
 * rank comes from that.
 */
#include "server/play/chapter.h"

#include <chrono>

#include "platform/values/format.h"

// The days of a chapter, and its unit.

namespace server {
namespace {

using Icon = QRVFW::Server::IconDef;

const TrainingRules& training() { return rules<TrainingRules>(); }

const Adv::SvAdvChapterBase& baseOf(int chapter) {
  // Id 0 means that no chapter is running.
  auto* base = chapter ? find(master().Chapter, chapter) : nullptr;
  if (!base) throw Refused{Code::ERR_CHAPTER_NOT_START, "始まっているチャプターがありません。"};
  return *base;
}
const Calendars::Chapter& calendarOf(int chapter) {
  auto* calendar = find(rules<Calendars>().list, chapter);
  if (!calendar) throw Refused{Code::ERR_CHAPTER_NOT_FOUND, "チャプターが見つかりません。"};
  return *calendar;
}

}  // namespace

const Adv::SvAdvLessonTypeBase* lessonType(int type) {
  auto found = std::ranges::find(master().LessonType, type, [](auto& lesson) { return lesson->type; });
  return type == 0 || found == master().LessonType.end() ? nullptr : found->get();
}

bool isCleared(const Player& player, int chapter) { return player.noted("clear", Range::Total, chapter) > 0; }
bool isEarned(const Player& player, const Calendars::Chapter& chapter) {
  // An `after` of 0 means that no earlier chapter is needed.
  return player.user.lv >= chapter.lv && (chapter.after == 0 || isCleared(player, chapter.after));
}
bool isOpen(const Player& player, const Adv::SvAdvChapterBase& chapter) {
  auto* event = eventOfGroup(chapter.group);
  // An event's chapter closes with its event, even for a player who has earned or owns it.
  if (event && !event->isOpen()) return false;
  auto* calendar = find(rules<Calendars>().list, chapter.id);
  return calendar && (isEarned(player, *calendar) || player.owns(GameDef::PRIZE_TYPE_CHAPTER, chapter.id));
}
const Calendars::Chapter* chapterAhead(const Player& player) {
  constexpr int kStory = 1;
  for (auto& chapter : master().Chapter) {
    if (chapter->tab != kStory || isCleared(player, chapter->id) || isOpen(player, *chapter)) continue;
    auto* calendar = find(rules<Calendars>().list, chapter->id);
    // A chapter whose predecessor isn't cleared is passed over, since a higher level alone
    // wouldn't open it.
    if (calendar && calendar->lv > player.user.lv && isCleared(player, calendar->after)) return calendar;
  }
  return nullptr;
}

Chapter::Chapter(Player& player, Progress& progress)
    : base(baseOf(progress.training.id)),
      calendar(calendarOf(base.id)),
      state(progress.training),
      log(progress.chapter(base.id)),
      player_(player) {}

void Chapter::begin(Player& player, Progress& progress, const Adv::SvAdvChapterBase& base) {
  progress.training = {};
  // The constructor looks the chapter up by this id, so it has to be set first.
  progress.training.id = base.id;
  Chapter chapter(player, progress);
  for (std::size_t place = 0; place < base.chara_column.size(); ++place) {
    auto& column = base.chara_column[place];
    // Each column gets a member, even one that stays free, because places in the unit and in
    // chara_column must match.
    chapter.state.unit.push_back(std::make_shared<Member>());
    // A column with one idol fixes the place; with several, the choice stays open.
    int chara = column.size() == 1 ? column[0] : 0;
    auto decks = std::ranges::find(player.decks, chara, [](auto& decks) { return decks->chara_id; });
    if (decks == player.decks.end()) continue;
    auto main = std::ranges::find(decks->get()->deck_list, true, [](auto& deck) { return deck->is_main; });
    // The position of the main deck, or -1 without one; then her strongest photos stand in.
    int deck = main == decks->get()->deck_list.end() ? -1 : main - decks->get()->deck_list.begin();
    chapter.form(place, chara, deck, deck < 0 ? strongestPhotos(player, chara) : (*main)->card_id_list);
  }
  // Without a day for editing the unit, the player could never fill the free places, so it is done
  // now.
  if (std::ranges::none_of(chapter.calendar.block_list, &Day::edit,
                           [](auto& day) -> const Day& { return *day; }))
    chapter.fill();
}

// ---------------------------------------------------------------- days

const Chapter::Day& Chapter::day(int id) const {
  auto* day = find(calendar.block_list, id);
  if (!day) throw Refused{Code::ERR_CHAPTER_EVENT_INVALID_ID, "その日はカレンダーにありません。"};
  return *day;
}
bool Chapter::isPassed(int day) const { return contains(state.passed, day); }
const Chapter::Day* Chapter::last() const {
  return state.passed.empty() ? nullptr : &day(state.passed.back());
}

const Minigame::SvMinigameBase* Chapter::stage() const {
  for (auto& day : calendar.block_list)
    if (day->minigame_id) return find(master().Minigame, day->minigame_id);
  return nullptr;
}
int Chapter::rank() const {
  // A score below 0 means that the stage hasn't been played yet.
  if (auto* game = stage()) return state.score < 0 ? 0 : rankOf(*game, state.score);
  if (!isOver()) return 0;
  int points = 0, rank = training().no_stage;
  for (auto& member : state.unit)
    for (int param = 1; member->chara && param <= kParams; ++param) points += learned(*member, param);
  // Each border reached adds one rank. With no_stage 1 and borders of 100, 200 and 300, 250 points
  // give rank 3.
  if (auto* borders = find(training().points, base.id))
    for (int border : borders->list) rank += points >= border;
  return rank;
}
// Rank 0 isn't a failure, only a chapter that hasn't reached its end.
bool Chapter::hasFailed() const { return rank() > 0 && rank() < training().pass; }
bool Chapter::isOver() const { return last() && last()->next.empty(); }
bool Chapter::pays() const { return base.ap > 0 || !isCleared(player_, base.id); }

bool Chapter::isLocked(const Day& day) const { return day.item && player_.count(day.item) == 0; }
int Chapter::stateOf(const Day& day) const {
  if (isPassed(day.id)) return GameDef::CHAPTER_BLOCK_STATE_PASS;
  if (state.day == day.id) return GameDef::CHAPTER_BLOCK_STATE_RUNNING;
  auto* before = last();
  // Before any day has passed, only the first block of the calendar can be entered.
  bool isNext = before ? contains(before->next, day.id) : day.id == calendar.block_list[0]->id;
  // Nothing new may begin while a day is running or a surprise is pending.
  if (isNext && !state.day && !state.isSurprised() && !isLocked(day))
    return GameDef::CHAPTER_BLOCK_STATE_ALLOWED;
  // Days no later than the last one passed are out of reach for good; later ones may still come.
  return before && day.x <= before->x ? GameDef::CHAPTER_BLOCK_STATE_NO_ENTRY
                                      : GameDef::CHAPTER_BLOCK_STATE_UNACHIEVED;
}

std::string Chapter::dateOf(const Day& day) const {
  using namespace std::chrono;
  // Going through sys_days carries into the next month: a start on April 29 and an x of 3 give May
  // 2. The year isn't shown, but it gives February 28 days.
  year_month_day date = sys_days(year(2025) / calendar.month / calendar.day) + days(day.x);
  return platform::format("{0}月{1}日", static_cast<unsigned>(date.month()),
                          static_cast<unsigned>(date.day()));
}
int Chapter::restDays() const {
  // x counts from 0 and the last block must have the highest. With a last x of 9, and x 3 passed,
  // 10 - 4 = 6 days are left.
  int all = calendar.block_list.back()->x + 1;
  return all - (last() ? last()->x + 1 : 0);
}
std::string Chapter::today() const {
  Day day = *calendar.block_list.back();
  // With 6 days left and a last x of 9 this gives x 4, the day after the one passed. At the end,
  // the minimum of 1 keeps it on the last day.
  day.x += 1 - std::max(restDays(), 1);
  return dateOf(day);
}

int Chapter::icon(const Day& day) const {
  if (day.edit) return Icon::BLOCK_DECK_EDIT;
  // Lesson icons follow each other by type; type 0, still to be drawn, gets the first. The order
  // of these checks must match schedule(), or icon and text would disagree.
  if (day.hasLesson()) return Icon::BLOCK_LESSON + lessonOf(day);
  auto* game = find(master().Minigame, day.minigame_id);
  return game ? Icon::BLOCK_MINIGAME_LIVE + game->type - 1 : Icon::BLOCK_DAILY;
}
std::string Chapter::schedule(const Day& day) const {
  if (day.edit) return "メンバープロデュース";
  if (auto* type = lessonType(lessonOf(day))) return type->name;
  // There is a lesson, but its type hasn't been drawn yet.
  if (day.hasLesson()) return "おたのしみレッスン";
  if (auto* game = find(master().Minigame, day.minigame_id)) return game->name;
  return {};
}

// ---------------------------------------------------------------- the unit

void Chapter::form(std::size_t place, int chara, int deck, Array<int> cards) {
  auto& member = *state.unit.at(place);
  auto* idol = player_.chara(chara);
  erase_if(cards, [](int id) { return id == 0; });  // free places
  // An idol whom the player doesn't have gets zeros, and her place counts as free below.
  Array<int> start = idol ? abilityOf(player_, *idol, cards) : Array<int>(kParams + 1);
  Array<int> ability = start;
  // The gain must be read before `start` is replaced. A start of 100 and an ability of 130 become
  // 120 and 150 when a better deck raises the start to 120.
  if (member.chara == chara)  // what she has learned stays
    for (int param = 1; param <= kParams; ++param) ability[param] += learned(member, param);
  else
    member = {};
  member.chara = idol ? chara : 0;
  member.deck = deck;
  member.card = std::move(cards);
  member.start = start;
  member.ability = ability;
}

void Chapter::fill() {
  for (std::size_t place = 0; place < state.unit.size(); ++place) {
    // Members already placed stay. Earlier places choose first, and as each choice is entered at
    // once, nobody is placed twice.
    if (state.unit[place]->chara) continue;
    for (int chara : base.chara_column.at(place))
      if (!member(chara)) {
        form(place, chara, -1, strongestPhotos(player_, chara));
        break;
      }
  }
}

Member* Chapter::member(int chara) const {
  auto found = std::ranges::find(state.unit, chara, [](auto& member) { return member->chara; });
  // Free places have chara 0, so without this check a search for 0 would return one of them.
  return chara <= 0 || found == state.unit.end() ? nullptr : found->get();
}

Array<int> Chapter::ownDeck(int chara, int deck) const {
  auto decks = std::ranges::find(player_.decks, chara, [](auto& decks) { return decks->chara_id; });
  // A deck of -1, as begin() stores it without a main deck, ends here too.
  if (decks == player_.decks.end() || deck < 0 || deck >= static_cast<int>((*decks)->deck_list.size()))
    return Array<int>(0);
  return (*decks)->deck_list[deck]->card_id_list;
}

// The caller names the field of Help to add up; items of 20 and 30 percent give 50.
int Chapter::bonus(int TrainingRules::Help::* what) const {
  int percent = 0;
  for (int item : state.items)
    if (auto* help = find(training().items, item)) percent += help->*what;
  return percent;
}

int Chapter::eventBonus(int Event::* what) const {
  auto* event = openEventOfGroup(base.group);
  return event ? event->bonusOf(player_, what) : 0;
}

void Chapter::useItems(const Array<std::int64_t>& stacks, Records<Item::SvItem>& used) {
  used.clear();
  for (std::int64_t id : stacks) {
    // Stacks are found by their own id, not by the item's, since one item can lie in several
    // stacks with different limits.
    auto stack = std::ranges::find(player_.items, id, [](auto& stack) { return stack->uniq_id; });
    // A limit of 0 means that the stack doesn't expire.
    if (stack == player_.items.end() || (*stack)->num < 1 || ((*stack)->limit > 0 && (*stack)->limit < now()))
      throw Refused{Code::ERR_LESS_ITEM_COUNT, "期限が切れたアイテムがあります。"};
    auto* item = find(master().Item, (*stack)->id);
    // Boosts are refused where the chapter pays nothing, and the maximum includes items used
    // earlier in the same chapter.
    if (!item || item->type != GameDef::ITEM_TYPE_ADV_BOOST || !pays() ||
        static_cast<int>(state.items.size()) >= training().most_items)
      throw Refused{Code::ERR_CHAPTER_INVALID_USE_ITEM_TIME, "このアイテムは今は使えません。"};
    // The list already holds the items taken in this call, so two of one group are refused within
    // a single request, too.
    for (int other : state.items)
      if (auto* same = find(master().Item, other); same && same->group == item->group)
        throw Refused{Code::ERR_CHAPTER_USE_SAME_ITEM, "同じ種類のアイテムは一度に使えません。"};
    --(*stack)->num;
    state.items.push_back(item->id);
    // Added after the count went down, so the list shows what is left.
    used.push_back(*stack);
  }
}

}  // namespace server
