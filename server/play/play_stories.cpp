/*
 * Answers the requests of the story album and hands out the scripts that it plays. The album pages
 * start from page(), which sets the footer and the tabs, and then fill their own lists. The main
 * story goes down from month to chapter to day, and at each step logOf decides from the player's
 * progress what has been read. The photo pages show as new what still has a "card story" mark, and
 * opensPhotoStory takes that mark away when an episode is read. Scripts are requested apart from
 * the pages, so kScript and kEpisode check for themselves whether a photo episode may be read.
 */
#include "game/api/play/script.h"
#include "game/api/play/story.h"
#include "game/api/player/card.h"
#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/home/stories.h"
#include "server/play/calendar.h"
#include "server/play/chapter.h"
#include "server/play/progress.h"
#include "server/play/scripts.h"

// The story album, and the scripts that it plays.

namespace server {
namespace {

using namespace ::HttpRequest::Story;

// The pages and the checks before opening or reading a story use this one list, so a story has the
// same rule in all of them.
const Records<StoryRule>& stories() { return rules<StoryTable>().list; }

// The order of the pairs is the order of the tabs in the reply. The main story and the others
// never carry a badge; for photos a single "card story" mark is enough.
Records<SvStoryTab> tabs(const Player& player, int selected) {
  Records<SvStoryTab> tabs(0);
  for (auto [type, badge] : {std::pair(GameDef::STORY_TAB_MAIN, false),
                             {GameDef::STORY_TAB_UNIT, hasNews(player, &StoryRule::unit)},
                             {GameDef::STORY_TAB_CARD, player.isMarked("card story")},
                             {GameDef::STORY_TAB_EVENT, hasNews(player, &StoryRule::event)},
                             {GameDef::STORY_TAB_OTHER, false}})
    tabs.push_back(copyOf(SvStoryTab{type, badge, type == selected}));
  return tabs;
}

template <class Reply>
Reply page(Player& player, int tab) {
  // This changes the player, so it comes before the footer and the tabs, which are made from the
  // player as it is afterwards.
  seeNews(player);
  Reply reply;
  reply.foot = player.footer();
  reply.tab = tabs(player, tab);
  return reply;
}

// ---------------------------------------------------------------- the main story

const ChapterLog* logOf(const Progress& progress, int chapter) {
  // A chapter can have a log without a day that was read, for instance if its days were only
  // skipped. Such a log counts as none, so callers get null for it just as for a chapter that
  // never ended.
  auto log = std::ranges::find(progress.chapters, chapter, [](auto& log) { return log->id; });
  return log == progress.chapters.end() || (*log)->read.empty() ? nullptr : log->get();
}
// The pattern comes from the story rules and takes the number of the month, so all months share
// one naming scheme for their images.
std::string imageOf(int group) { return platform::format(rules<StoryTable>().group_image, group); }
const Calendars::Group& groupOf(int id) {
  auto* group = find(rules<Calendars>().group_list, id);
  // The throw ends the whole answer: PlayAnswer turns it into a refusal and saves neither the
  // player nor the progress, so what page() changed before is dropped too.
  if (!group) throw Refused{Code::DATA_NOT_EXIST, "ストーリーが存在しません。"};
  return *group;
}

// How the main story's next chapters open, for months of which nothing has been read.
std::string conditionOf(const Player& player, int group) {
  // Only chapters of this tab count here, and the first of them in table order speaks for the
  // whole month.
  constexpr int kMainStory = 1;
  auto& all = master().Chapter;
  auto first = std::ranges::find_if(
      all, [&](auto& chapter) { return chapter->group == group && chapter->tab == kMainStory; });
  // An empty text tells kMain to leave the month out, as it has no main story chapter to wait for.
  if (first == all.end()) return {};
  // A chapter that is already open only has to be read, so the general hint is given. The same
  // hint stands in when a closed chapter has no text of its own.
  return isOpen(player, **first) || (*first)->open_txt.empty() ? "チャプターで読むと開放されます"
                                                               : (*first)->open_txt;
}

// Chapters are here once a day of them has been read. The months before them tempt.
const PlayAnswer<StoryMainTopRequest> kMain([](const auto&, Player& player, Progress& progress) {
  auto reply = page<StoryMainTopResponse>(player, GameDef::STORY_TAB_MAIN);
  reply.group_list.clear();
  // Unread months are kept aside so that they come after the read ones, with the order of the
  // calendar kept within both parts. If only the second of three months has been read, the list is
  // 2, 1, 3, provided that 1 and 3 have a condition.
  Records<SvStoryMainTop> later(0);
  for (auto& group : rules<Calendars>().group_list) {
    // One chapter with a read day is enough, whichever tab it belongs to, while conditionOf looks
    // at the main story alone.
    bool isRead = std::ranges::any_of(master().Chapter, [&](auto& chapter) {
      return chapter->group == group->id && logOf(progress, chapter->id);
    });
    std::string condition = isRead ? "" : conditionOf(player, group->id);
    if (isRead || !condition.empty())
      (isRead ? reply.group_list : later)
          .push_back(copyOf(SvStoryMainTop{group->id, group->name, imageOf(group->id), condition}));
  }
  for (auto& group : later) reply.group_list.push_back(group);
  return reply;
});
const PlayAnswer<StoryMainChapterSelectRequest> kChapters([](const auto& asked, Player& player,
                                                             Progress& progress) {
  auto reply = page<StoryMainChapterSelectResponse>(player, GameDef::STORY_TAB_MAIN);
  // An unknown month is refused here. A known month of which nothing has been read is not: it gets
  // its name, its image and an empty list.
  reply.group_name = groupOf(asked.group_id).name;
  reply.story_img = imageOf(asked.group_id);
  reply.chapter_list.clear();
  for (auto& chapter : master().Chapter)
    if (chapter->group == asked.group_id && logOf(progress, chapter->id))
      reply.chapter_list.push_back(copyOf(SvStoryMainChapterSelect{chapter->id, chapter->name}));
  return reply;
});
const PlayAnswer<StoryMainBlockSelectRequest> kBlocks([](const auto& asked, Player& player,
                                                         Progress& progress) {
  // The same id leads to three things: the chapter's name and month, its calendar of days, and the
  // player's log. The page needs all of them, so if one is absent the request is refused before
  // anything is built.
  auto* chapter = find(master().Chapter, asked.chapter_id);
  auto* calendar = find(rules<Calendars>().list, asked.chapter_id);
  auto* log = logOf(progress, asked.chapter_id);
  if (!chapter || !calendar || !log) throw Refused{Code::DATA_NOT_EXIST, "ストーリーが存在しません。"};
  auto reply = page<StoryMainBlockSelectResponse>(player, GameDef::STORY_TAB_MAIN);
  reply.group_name = groupOf(chapter->group).name;
  reply.story_img = imageOf(chapter->group);
  reply.chapter_id = chapter->id;
  reply.chapter_name = chapter->name;
  reply.block_list.clear();
  for (auto& day : calendar->block_list) {
    if (day->edit) continue;  // nothing is told there
    // Each day starts locked, with the hint how to open it. The loop below unlocks it if the log
    // has it; the hint stays in the record even then.
    auto block = copyOf(
        SvStoryMainBlockSelect{day->id, day->sub_text, day->id, true, "チャプターで読むと\n開放されます"});
    block->switch_list.clear();
    block->choice_list.clear();
    for (auto& read : log->read) {
      // The log names a day by its index, which is the day's id in the calendar. If a day were
      // logged twice, the switches and choices of the later entry would be the ones shown.
      if (read->index != day->id) continue;
      block->is_lock = false;
      block->switch_list = read->swt;
      block->choice_list = read->cho;
    }
    reply.block_list.push_back(block);
  }
  return reply;
});

// ---------------------------------------------------------------- units and photos

const PlayerAnswer<StoryUnitTopRequest> kUnits([](const auto&, Player& player) {
  auto reply = page<StoryUnitTopResponse>(player, GameDef::STORY_TAB_UNIT);
  reply.badge_list.clear();
  // Only units with news are sent, so a unit that isn't in the list has no badge.
  for (auto& unit : master().Unit)
    if (hasNews(player, &StoryRule::unit, unit->id))
      reply.badge_list.push_back(copyOf(SvStoryUnitTopBadge{unit->id}));
  return reply;
});
const PlayerAnswer<StoryUnitSelectRequest> kUnit([](const auto& asked, Player& player) {
  auto reply = page<StoryUnitSelectResponse>(player, GameDef::STORY_TAB_UNIT);
  reply.story.clear();
  // A unit of 0 means that the story belongs to no unit. Without the first test a request for unit
  // 0 would list all of those.
  for (auto& story : stories())
    if (story->unit && story->unit == asked.unit_id)
      reply.story.push_back(
          copyOf(SvStoryUnit{story->id, isUnread(player, *story), !isOpen(player, *story)}));
  return reply;
});

// With rank 0 it asks for news in any episode of the card, otherwise in that one alone. A mark for
// card 12 with sub 2 makes isNew(12) and isNew(12, 2) true, but isNew(12, 1) false.
bool isNew(const Player& player, int card, int rank = 0) {
  return std::ranges::any_of(player.marks, [&](const Mark& mark) {
    return mark.where == "card story" && mark.id == card && (rank == 0 || mark.sub == rank);
  });
}

const PlayerAnswer<StoryCardTopRequest> kPhotos([](const auto&, Player& player) {
  auto reply = page<StoryCardTopResponse>(player, GameDef::STORY_TAB_CARD);
  reply.badge_list.clear();
  // The badges are for idols that the player has; the photos behind them are listed by
  // kIdolPhotos.
  for (auto& idol : player.charas)
    if (hasPhotoNews(player, idol->id)) reply.badge_list.push_back(copyOf(SvStoryCardTopBadge{idol->id}));
  return reply;
});
const PlayerAnswer<StoryCardListSelectRequest> kIdolPhotos([](const auto& asked, Player& player) {
  auto reply = page<StoryCardListSelectResponse>(player, GameDef::STORY_TAB_CARD);
  reply.card.clear();
  // It goes through the player's own cards, so photos that aren't owned don't appear. A photo
  // without episodes has nothing to read and is left out.
  for (auto& card : player.cards)
    if (auto* photo = find(master().Card, card->base_id);
        shows(photo, asked.chara_id) && !photo->epsd.empty())
      reply.card.push_back(copyOf(SvStoryCardSelect{card->base_id, isNew(player, card->base_id)}));
  return reply;
});
const PlayerAnswer<StoryCardSelectRequest> kPhoto([](const auto& asked, Player& player) {
  // The photo must be owned as well as known: the card holds the episode points, and the table
  // holds what each episode needs.
  auto* card = player.card(asked.card_id);
  auto* photo = find(master().Card, asked.card_id);
  if (!card || !photo) throw Refused{Code::DATA_NOT_EXIST, "このフォトを持っていません。"};
  auto reply = page<StoryCardSelectResponse>(player, GameDef::STORY_TAB_CARD);
  reply.story.clear();
  // An episode is locked while the card has fewer points than it asks for, and equal is enough: 50
  // points open an episode of 50 but not one of 51. opensPhotoStory applies the same limit, and
  // the two must stay in step, or the page would offer what can't be read.
  for (auto& episode : photo->epsd)
    reply.story.push_back(copyOf(SvStoryCard{episode->rank, isNew(player, card->base_id, episode->rank),
                                             card->epsd_point < episode->exp}));
  return reply;
});

// ---------------------------------------------------------------- events and others

const PlayerAnswer<StoryEventTopRequest> kEvents([](const auto&, Player& player) {
  auto reply = page<StoryEventTopResponse>(player, GameDef::STORY_TAB_EVENT);
  reply.story.clear();
  // Round 0 means that the event has no round to tell of. kEvent refuses such an event, so the
  // list must not offer it.
  for (auto& event : rules<EventTable>().list)
    if (event->round() > 0) reply.story.push_back(copyOf(SvStoryEventTop{event->id, event->story_image}));
  return reply;
});
const PlayerAnswer<StoryEventSelectRequest> kEvent([](const auto& asked, Player& player) {
  auto* event = find(rules<EventTable>().list, asked.event_id);
  if (!event || event->round() == 0) throw Refused{Code::DATA_NOT_EXIST, "ストーリーが存在しません。"};
  auto reply = page<StoryEventSelectResponse>(player, GameDef::STORY_TAB_EVENT);
  reply.head = player.header();
  reply.name = event->name;
  // The times are those of the event's present round. The last day for viewing is counted from the
  // start of the round, not from its end: with 30 view days it is the start plus 30 days.
  reply.start_tm = event->begins(event->round());
  reply.end_tm = event->ends(event->round());
  reply.view_end_tm = reply.start_tm + event->view_days * kDay;
  reply.story_img = event->story_image;
  reply.story.clear();
  for (auto& story : stories())
    if (story->event == event->id)
      reply.story.push_back(
          copyOf(SvStoryEvent{story->id, isUnread(player, *story), !isOpen(player, *story)}));
  return reply;
});

const PlayerAnswer<StoryOpenRequest> kOpen([](const auto& asked, Player& player) {
  // The story has to be in both tables, since the rule tells whether it is open and the master
  // entry what it costs. One that is open already is refused, so nobody pays for it twice.
  auto* story = find(stories(), asked.story_id);
  auto* base = find(master().Story, asked.story_id);
  if (!story || !base || isOpen(player, *story))
    throw Refused{Code::ERR_NOT_OPEN_STORY, "このストーリーは開放できません。"};
  // The player chooses between the two prices. An item price exists only if the story names an
  // item; without one, or with an unknown choice, the request is refused and nothing is taken.
  if (asked.use_flg == GameDef::STORY_USE_TYPE_CP)
    player.payCp(base->cost_cp_num);
  else if (asked.use_flg == GameDef::STORY_USE_TYPE_ITEM && base->cost_item_id)
    player.pay(base->cost_item_id, base->cost_item_num);
  else
    throw Refused{Code::ILLEGAL_ARGUMENT};
  // The story itself is given as a prize, after the payment, so a payment that throws gives
  // nothing. The pack is needed by give, but the reply doesn't carry it.
  Util::SvRewardPack pack;
  player.give(pack, prizeOf(GameDef::PRIZE_TYPE_STORY, story->id, 1), AddCauseDef::NONE);
  return StoryOpenResponse();
});

// Bonus episodes, once the unit has been met in a chapter.
const PlayerAnswer<StoryOtherTopRequest> kOther([](const auto&, Player& player) {
  // This page is no more than its tabs and footer; the units come with kOthers.
  return page<StoryOtherTopResponse>(player, GameDef::STORY_TAB_OTHER);
});
const PlayerAnswer<StoryOtherSelectRequest> kOthers([](const auto& asked, Player& player) {
  auto reply = page<StoryOtherSelectResponse>(player, GameDef::STORY_TAB_OTHER);
  reply.story.clear();
  // There is only this category, and another one gets an empty list. The flag of a unit stays true
  // until the first "bonus" has been noted for it.
  if (asked.category_id == GameDef::STORY_TAB_OTHER)
    for (auto& unit : master().Unit)
      if (!unit->is_npc)
        reply.story.push_back(
            copyOf(SvStoryOther{unit->id, player.noted("bonus", Range::Total, unit->id) == 0}));
  return reply;
});

// ---------------------------------------------------------------- scripts

using namespace ::HttpRequest::Script;

// Whether the player may read this episode of a photo. Then it isn't new any more.
bool opensPhotoStory(Player& player, int id, int rank) {
  // The rank has to be one of the photo's episodes and its points must be reached; an unknown
  // card, photo or rank is simply false.
  auto* card = player.card(id);
  auto* photo = find(master().Card, id);
  if (!card || !photo || std::ranges::none_of(photo->epsd, [&](auto& episode) {
        return episode->rank == rank && episode->exp <= card->epsd_point;
      }))
    return false;
  // Only the mark of this very episode goes, so the other episodes of the card stay new. There may
  // be none, on a second reading for instance, and erasing the end would be undefined.
  auto news = std::ranges::find(player.marks, Mark{"card story", id, rank});
  if (news != player.marks.end()) player.marks.erase(news);
  return true;
}
constexpr const char* kNotYet = "このストーリーはまだ読めません。";

const PlayerAnswer<ScriptRequest> kScript([](const auto& asked, Player& player) {
  int id = static_cast<int>(asked.id);
  ScriptResponse reply;
  // Photos and stories have to be opened; of the photos the episode stands in either field.
  int number = asked.type == GameDef::SCRIPT_TYPE_CARDID && asked.block_id ? asked.block_id : asked.index;
  // An id that changes in the cast to int can't name a script. Without the comparison it could be
  // cut down to the id of another one.
  reply.script = id == asked.id ? readScript(asked.type, id, number) : "";
  // Without a script there is nothing to open, so the empty reply goes out before marks are
  // removed or readings are counted.
  if (reply.script.empty()) return reply;
  // It either throws or returns the script, and in both cases before the notes below, so this
  // reading isn't counted.
  auto closed = [&] {  // a developer leaves no trace
    if (!opensEveryStory) throw Refused{Code::ERR_NOT_OPEN_STORY, kNotYet};
    return reply;
  };
  if (asked.type == GameDef::SCRIPT_TYPE_CARDID) {
    if (!opensPhotoStory(player, id, number)) return closed();
  } else if (asked.type == GameDef::SCRIPT_TYPE_MEMO) {
    auto* story = find(stories(), id);
    if (!story || !isOpen(player, *story)) return closed();
    // Album stories are noted by id as well; the "story" note below counts scripts of whatever
    // type.
    player.note("read", 1, id);
  }
  player.note("story");
  return reply;
});

// The same for photos alone.
const PlayerAnswer<Card::CardEpisodeRequest> kEpisode([](const auto& asked, Player& player) {
  // The check also removes the mark of the episode, so it must be made once for each reading.
  if (!opensPhotoStory(player, asked.card_id, asked.episode_rank))
    throw Refused{Code::ERR_NOT_OPEN_STORY, kNotYet};
  player.note("story");
  Card::CardEpisodeResponse reply;
  reply.script = readScript(GameDef::SCRIPT_TYPE_CARDID, asked.card_id, asked.episode_rank);
  return reply;
});

// A developer's list, the same for everyone.
const Answer<ScriptListRequest> kScripts([](const auto&, Caller&) {
  using namespace ::HttpRequest::Adv;
  ScriptListResponse reply;
  // It returns a shared pointer of its own, not a reference into the list, so the entry can still
  // be filled after the list has grown.
  auto type = [&](const char* name) {
    reply.list.push_back(copyOf(SvDbgAdvScriptType{name}));
    return reply.list.back();
  };
  // Scripts are grouped under their id, but only the last group is looked at. Callers must
  // therefore add all scripts of one id in a row: 5, 5, 6 makes two groups, 5, 6, 5 would make
  // three.
  auto add = [](SvDbgAdvScriptType& type, const std::string& name, int kind, int id, int block, int index) {
    if (type.v.empty() || type.v.back()->k != id) type.v.push_back(copyOf(SvDbgAdvScriptId{id}));
    type.v.back()->v.push_back(copyOf(SvDbgAdvScript{name, kind, id, block, index}));
  };
  auto chapters = type("チャプター");
  for (auto& chapter : rules<Calendars>().list)
    for (auto& day : chapter->block_list)
      if (!day->edit)
        add(*chapters, platform::formatNumber(day->id, "00") + " " + day->sub_text,
            GameDef::SCRIPT_TYPE_CHAPTER, chapter->id, day->id, day->id);
  auto photos = type("フォト");
  for (auto& photo : master().Card)
    for (auto& episode : photo->epsd)
      add(*photos, episode->name, GameDef::SCRIPT_TYPE_CARDID, photo->id, episode->rank, 1);
  auto bonus = type("ボーナス");
  // The test for units of others is part of the loop's condition, so those get no episodes at all.
  for (auto& unit : master().Unit)
    for (int episode = 1; !unit->is_npc && episode <= kBonusEpisodes; ++episode)
      add(*bonus, unit->name + " " + std::to_string(episode), GameDef::SCRIPT_TYPE_PLUS, unit->id, episode,
          episode);
  auto album = type("アルバム");
  for (auto& story : master().Story) add(*album, story->name, GameDef::SCRIPT_TYPE_MEMO, story->id, 1, 1);
  add(*type("テスト"), "every_command", 0, 0, 0, 0);
  return reply;
});

}  // namespace
}  // namespace server
