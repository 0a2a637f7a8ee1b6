/*
 * Answers the requests of the screens around a running chapter: the whole calendar, the details of
 * one day, the log of a day already read and the bundle of scripts. Each handler builds a Chapter
 * from the player and his progress and copies what it says into the reply. The calendar and the
 * details of a day share block(), so a day looks the same in both. The calendar request also
 * changes state: it can use up an item, and it remembers the last day shown, so that freshly
 * opened paths are announced once.
 */
#include "game/api/play/calendar.h"

#include "game/api/play/chapter_end.h"
#include "platform/values/base64.h"
#include "platform/values/digest.h"
#include "platform/values/format.h"
#include "platform/values/gzip.h"
#include "server/play/chapter.h"
#include "server/play/scripts.h"

// The calendar of the chapter under way, what is known of its days, and its scripts.

namespace server {
namespace {

using namespace ::HttpRequest::Adv;
using View = QRVFW::Server::ChapterBlockEffViewDef;

// Null when the day has no entry. The pointer still belongs to the log, so it must not be kept
// beyond the entry.
const SvAdvReadBlock* readOn(const Records<SvAdvReadBlock>& log, int day) {
  auto read = std::ranges::find(log, day, [](auto& read) { return read->index; });
  return read == log.end() ? nullptr : read->get();
}

std::shared_ptr<SvAdvCalendarBlock> block(const Chapter& chapter, const Chapter::Day& day) {
  auto block = std::make_shared<SvAdvCalendarBlock>();
  block->id = day.id;
  block->icon = chapter.icon(day);
  block->pair = day.pair;
  block->icon_text = chapter.schedule(day);
  block->state = chapter.stateOf(day);
  block->x = day.x;
  block->y = day.y;
  // Skipped days stand in the read log as well as in the skipped list, so both have to be asked
  // before a day counts as read.
  block->is_r = readOn(chapter.log.read, day.id) && !contains(chapter.log.skipped, day.id);
  // A day that has been passed is no longer drawn as locked, even where isLocked still holds.
  block->is_l = chapter.isLocked(day) && !chapter.isPassed(day.id);
  block->is_d = block->state == GameDef::CHAPTER_BLOCK_STATE_NO_ENTRY;
  block->text = chapter.dateOf(day);
  block->sub_text = day.sub_text;
  // The last look that fits wins, not the nearest one, so the list has to be sorted by rising
  // icon. With looks for icons 1, 5 and 9, a block with icon 6 takes the colours of 1, then those
  // of 5, and keeps these.
  for (auto& look : rules<TrainingRules>().looks)
    if (look->icon <= block->icon) block->btclr = look->top, block->bbclr = look->bottom;
  return block;
}

// How much an idol's own show promises.
std::string starsOf(int hope) {
  std::string stars;
  for (int i = 1; i <= static_cast<int>(rules<TrainingRules>().hopes.size()); ++i)
    stars += i <= hope ? "★" : "☆";
  return stars;
}

const PlayAnswer<ChapterHomeRequest> kHome([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  // Comes before the reply is filled, so that the boost, the border and the missions below are
  // read after the item was used.
  if (asked.use_item_id != 0) {
    Records<Item::SvItem> used;
    chapter.useItems({asked.use_item_id}, used);
  }
  ChapterHomeResponse reply;
  reply.mission_info = chapter.missions();
  reply.mgm_border = chapter.border();
  reply.boost = chapter.boost();
  reply.is_end = chapter.isOver() || chapter.hasFailed();
  reply.clear_count = player.noted("clear", Range::Total, chapter.base.id);
  reply.enable_auto = reply.clear_count > 0;
  reply.chara_skill.clear();
  for (auto& member : chapter.state.unit)
    for (auto& skill : member->skills) reply.chara_skill.push_back(skill);

  auto* last = chapter.last();
  // The exchange stores the new day while it compares the old one. If 3 was shown and 4 is now the
  // last day, this is true and 4 is kept; the next request finds 4 and gets false. Before the
  // first day is passed nothing is stored.
  bool isNews = last && std::exchange(chapter.state.shown, last->id) != last->id;
  auto calendar = reply.calendar = std::make_shared<SvAdvCalendar>();
  calendar->id = chapter.base.id;
  calendar->name = chapter.today();
  calendar->sub = chapter.base.sub;
  calendar->month = chapter.calendar.month;
  calendar->enable_use_item.clear();
  for (auto& stack : player.items) {
    auto* item = find(master().Item, stack->id);
    if (item && item->type == GameDef::ITEM_TYPE_ADV_BOOST && stack->num > 0)
      calendar->enable_use_item.push_back(stack->uniq_id);
  }
  for (auto& day : chapter.calendar.block_list) {
    calendar->block_list.push_back(block(chapter, *day));
    for (int next : day->next) {
      auto& end = chapter.day(next);
      // Only a path from the day just passed to a day that needs an item, and whose lock is now
      // open, gets the opening effect.
      bool opens = isNews && day.get() == last && end.item && !chapter.isLocked(end);
      calendar->line_list.push_back(copyOf(SvAdvCalendarLine{day->id, next, opens}));
    }
  }
  calendar->chara_list = chapter.unit();
  auto* group = find(rules<Calendars>().group_list, chapter.base.group);
  if (group) {
    calendar->bg = group->bg;
    calendar->bgm = group->bgm;
  }
  // Has to follow the group's background, which it replaces when the calendar brings its own.
  if (!chapter.calendar.bg.empty()) calendar->bg = chapter.calendar.bg;
  calendar->rest_count = chapter.restDays();
  // Kind 0 is a bonus episode, kind 1 an idol's own show with its stars. A single draw of
  // surprise() sets at most one of the two.
  if (chapter.state.surprise)
    calendar->sudden_info = copyOf(SvAdvCalendarSudden{0, chapter.state.surprise, 0, "思いがけない出来事"});
  if (chapter.state.ownShow)
    calendar->sudden_info = copyOf(
        SvAdvCalendarSudden{1, chapter.state.ownShow, chapter.state.hope, starsOf(chapter.state.hope)});

  // The column after the last day passed, or 0 at the start. A talk without days fits any column,
  // and the first one that fits is taken, because cal_talk is set from then on.
  int today = last ? last->x + 1 : 0;
  for (auto& line : chapter.calendar.talk)
    if (!reply.cal_talk && !chapter.state.isSurprised() &&
        (line->days.empty() || contains(line->days, today)))
      reply.cal_talk = copyOf(SvAdvCalendarTalk{line->chara_id, 0, line->text});
  return reply;
});

const PlayAnswer<ChapterBlockInfoRequest> kBlock([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  auto& day = chapter.day(asked.block_id);
  ChapterBlockInfoResponse reply;
  reply.block = block(chapter, day);
  reply.condition.clear();
  if (auto* item = find(master().Item, day.item))
    reply.condition.push_back(platform::format("「{0}」を持っている", item->name));
  reply.sel_eff.clear();
  const TrainingRules& rule = rules<TrainingRules>();
  // The choices are read out of the day's script itself, so the hint about conditions follows the
  // script and not the rules.
  auto choices = choicesOf(readScript(GameDef::SCRIPT_TYPE_CHAPTER, chapter.base.id, day.id));
  if (day.hasLesson()) reply.sel_eff.push_back(View::UP_PARAM);
  if (std::ranges::any_of(rule.finds,
                          [&](auto& find) { return find->id == chapter.base.id && find->day == day.id; }))
    reply.sel_eff.push_back(View::GET_ITEM);
  if (day.next.size() > 1) reply.sel_eff.push_back(View::ROUTE);
  if (!choices.empty()) reply.sel_eff.push_back(View::CHANGE_COND);
  return reply;
});

const PlayAnswer<ChapterReadLogRequest> kLog([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  // The run under way comes first, since its days reach the album only when the chapter ends.
  auto* read = readOn(chapter.state.read, asked.block_id);
  if (!read) read = readOn(chapter.log.read, asked.block_id);
  if (!read) throw Refused{Code::ERR_CHAPTER_EVENT_INVALID_ID, "この日のログはありません。"};
  ChapterReadLogResponse reply;
  reply.info = copyOf(*read);
  return reply;
});

const PlayAnswer<ChapterScriptContainerRequest> kScripts([](const auto& asked, Player& player,
                                                            Progress& progress) {
  Chapter chapter(player, progress);
  SvAdvScriptContainer container;
  container.chapter_id = chapter.base.id;
  auto add = [&](int type, int id, int index) {
    container.list.push_back(copyOf(SvAdvScript{type, id, index, readScript(type, id, index)}));
  };
  for (auto& day : chapter.calendar.block_list)
    if (!day->edit) add(GameDef::SCRIPT_TYPE_CHAPTER, chapter.base.id, day->id);
  // The test for is_npc sits in the loop condition, so such a unit adds no episode at all.
  for (auto& unit : master().Unit)
    for (int episode = 1; !unit->is_npc && episode <= kBonusEpisodes; ++episode)
      add(GameDef::SCRIPT_TYPE_PLUS, unit->id, episode);
  // Group and index 1 are the very script that tellSurprise() names for an idol's own show.
  if (eventOfGroup(chapter.base.group)) add(GameDef::SCRIPT_TYPE_PLUS, chapter.base.group, 1);
  std::string bytes = platform::gzip(QRVFW::Common::Json::toJson(container));
  ChapterScriptContainerResponse reply;
  // The hash is taken over the packed bytes, before base64. If it matches, the container stays out
  // of the reply and the client goes on with its own copy. Equal scripts therefore have to pack to
  // equal bytes, or the bundle would be sent each time.
  if (platform::md5Text(bytes) != asked.script_hash) reply.script_container = platform::toBase64(bytes);
  return reply;
});

}  // namespace
}  // namespace server
