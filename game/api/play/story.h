/*
 * Declares the messages with which the album is browsed from its tabs down to single stories. Each
 * request type is tied to its reply type through Endpoint, and its kInfo holds the path it is sent
 * to. The ids lead from one step to the next: a group_id of the main top opens its chapters, a
 * chapter_id opens its blocks, and in the same way a chara_id leads to cards and a card_id to
 * episodes. StoryOpenRequest stands beside this path and changes a lock instead of fetching a
 * list.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The story album. What it plays comes from "Script.do".

namespace HttpRequest::Story {

struct SvStoryTab {
  // FIELDS names the members that travel, so a new member has to be added here as well as
  // declared. The names themselves are the keys of the message, which is why they can't be renamed
  // freely.
  FIELDS(type, badge, select)
  int type = 0;  // 1 main, 2 units, 3 photos, 4 events, 5 others
  // The tabs come again with every reply here except that of StoryOpen, so badges and the selected
  // tab can be refreshed at each step.
  bool badge = false, select = false;
};
struct SvStoryMainTop {
  // There is no lock flag here, unlike in a block: a group that can't be opened yet is known by an
  // open_condition that isn't empty.
  FIELDS(group_id, group_name, story_img, open_condition)
  int group_id = 0;
  std::string group_name, story_img;
  std::string open_condition;  // of one that is still to come; else empty
};
struct SvStoryMainChapterSelect {
  FIELDS(chapter_id, chapter_name)
  int chapter_id = 0;
  std::string chapter_name;
};
struct SvStoryMainBlockSelect {
  FIELDS(block_id, block_name, index, is_lock, open_condition, switch_list, choice_list)
  int block_id = 0;
  std::string block_name;
  int index = 0;
  // Blocks carry the lock as a flag of its own, so test this and not whether open_condition is
  // empty.
  bool is_lock = false;
  std::string open_condition;
  Array<int> switch_list, choice_list;  // passed and taken when it was read
};
// Holds nothing but the id: a unit is marked by being in badge_list, and one without a badge is
// simply not in it.
struct SvStoryUnitTopBadge {
  FIELDS(unit_id)
  int unit_id = 0;
};
struct SvStoryUnit {
  // is_badge and is_lock are independent members, so a reader of this record has to look at both
  // of them.
  FIELDS(story_id, is_badge, is_lock)
  int story_id = 0;
  bool is_badge = false, is_lock = false;
};
struct SvStoryCardTopBadge {
  FIELDS(chara_id)
  int chara_id = 0;
};
// Has a flag besides the id, because this list holds the cards to choose from and not just those
// with a badge.
struct SvStoryCardSelect {
  FIELDS(card_id, is_badge)
  int card_id = 0;
  bool is_badge = false;
};
// One for each episode of the card, in their order.
struct SvStoryCard {
  // There is no story_id in this record. An episode is told by its card and its rank, the same
  // pair that CardEpisodeRequest sends as card_id and episode_rank.
  FIELDS(story_rank, is_badge, is_lock)
  int story_rank = 0;
  bool is_badge = false, is_lock = false;
};
// Has only what the list of events needs; the name and the times of an event come with
// StoryEventSelectResponse.
struct SvStoryEventTop {
  FIELDS(event_id, story_img)
  int event_id = 0;
  std::string story_img;
};
struct SvStoryEvent {
  FIELDS(story_id, is_badge, is_lock)
  int story_id = 0;
  bool is_badge = false, is_lock = false;
};
struct SvStoryOther {
  FIELDS(story_id, is_lock)
  int story_id = 0;
  bool is_lock = false;
};

// ---------------------------------------------------------------- main story

struct StoryMainTopResponse : Reply<StoryMainTopResponse> {
  FIELDS(foot, tab, group_list)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryMainTop> group_list;
};
struct StoryMainTopRequest : Endpoint<StoryMainTopRequest, StoryMainTopResponse> {
  static constexpr EndpointInfo kInfo{"StoryMainTop.do"};
};

// Group name and image are sent again with the chapters, so the heading can be drawn without
// keeping the record from StoryMainTop.
struct StoryMainChapterSelectResponse : Reply<StoryMainChapterSelectResponse> {
  FIELDS(foot, tab, chapter_list, group_name, story_img)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryMainChapterSelect> chapter_list;
  std::string group_name, story_img;
};
struct StoryMainChapterSelectRequest
    : Endpoint<StoryMainChapterSelectRequest, StoryMainChapterSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryMainChapterSelect.do"};
  FIELDS(group_id)
  int group_id = 0;
};

// Brings back the chapter's id and name and the group's name and image. The request knows only a
// chapter_id, so a screen opened straight at a chapter gets its whole heading from here.
struct StoryMainBlockSelectResponse : Reply<StoryMainBlockSelectResponse> {
  FIELDS(foot, tab, block_list, group_name, story_img, chapter_id, chapter_name)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryMainBlockSelect> block_list;
  std::string group_name, story_img;
  int chapter_id = 0;
  std::string chapter_name;
};
// The group isn't sent, so a chapter_id must be enough by itself to find the chapter.
struct StoryMainBlockSelectRequest : Endpoint<StoryMainBlockSelectRequest, StoryMainBlockSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryMainBlockSelect.do"};
  FIELDS(chapter_id)
  int chapter_id = 0;
};

// ---------------------------------------------------------------- units

struct StoryUnitTopResponse : Reply<StoryUnitTopResponse> {
  FIELDS(foot, tab, badge_list)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryUnitTopBadge> badge_list;
};
struct StoryUnitTopRequest : Endpoint<StoryUnitTopRequest, StoryUnitTopResponse> {
  static constexpr EndpointInfo kInfo{"StoryUnitTop.do"};
};

// The stories of the one unit that was asked for. The records don't repeat the unit_id, so the
// caller has to remember which unit it sent.
struct StoryUnitSelectResponse : Reply<StoryUnitSelectResponse> {
  FIELDS(foot, tab, story)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryUnit> story;
};
struct StoryUnitSelectRequest : Endpoint<StoryUnitSelectRequest, StoryUnitSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryUnitSelect.do"};
  FIELDS(unit_id)
  int unit_id = 0;
};

// ---------------------------------------------------------------- photo cards

struct StoryCardTopResponse : Reply<StoryCardTopResponse> {
  FIELDS(foot, tab, badge_list)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryCardTopBadge> badge_list;
};
struct StoryCardTopRequest : Endpoint<StoryCardTopRequest, StoryCardTopResponse> {
  static constexpr EndpointInfo kInfo{"StoryCardTop.do"};
};

// The middle step of three: StoryCardTop marks idols, this lists the cards of one idol, and
// StoryCardSelect lists the episodes of one card.
struct StoryCardListSelectResponse : Reply<StoryCardListSelectResponse> {
  FIELDS(foot, tab, card)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryCardSelect> card;
};
struct StoryCardListSelectRequest : Endpoint<StoryCardListSelectRequest, StoryCardListSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryCardListSelect.do"};
  FIELDS(chara_id)
  int chara_id = 0;
};

struct StoryCardSelectResponse : Reply<StoryCardSelectResponse> {
  FIELDS(foot, tab, story)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryCard> story;
};
struct StoryCardSelectRequest : Endpoint<StoryCardSelectRequest, StoryCardSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryCardSelect.do"};
  FIELDS(card_id)
  int card_id = 0;
};

// ---------------------------------------------------------------- events

struct StoryEventTopResponse : Reply<StoryEventTopResponse> {
  FIELDS(foot, tab, story)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryEventTop> story;
};
struct StoryEventTopRequest : Endpoint<StoryEventTopRequest, StoryEventTopResponse> {
  static constexpr EndpointInfo kInfo{"StoryEventTop.do"};
};

struct StoryEventSelectResponse : Reply<StoryEventSelectResponse> {
  // The one reply of the album that has a header as well as the footer.
  FIELDS(head, foot, tab, story, name, start_tm, end_tm, view_end_tm, story_img)
  Shared<Home::SvHomeHeader> head;
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryEvent> story;
  std::string name;
  // These need 64 bits: a 32-bit int ends at 2,147,483,647, which in milliseconds is less than 25
  // days.
  std::int64_t start_tm = 0, end_tm = 0, view_end_tm = 0;  // in milliseconds
  std::string story_img;
};
struct StoryEventSelectRequest : Endpoint<StoryEventSelectRequest, StoryEventSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryEventSelect.do"};
  FIELDS(event_id)
  int event_id = 0;
};

// Unlocks a story for diamonds.
struct StoryOpenResponse : Reply<StoryOpenResponse> {
  // Nothing comes back about the story. Records already held keep their old is_lock until the list
  // they came from is requested again.
  FIELDS()
};
struct StoryOpenRequest : Endpoint<StoryOpenRequest, StoryOpenResponse> {
  static constexpr EndpointInfo kInfo{"StoryOpen.do"};
  FIELDS(story_id, use_flg)
  int story_id = 0;
  // The default is 0, so the caller has to set this before sending.
  int use_flg = 0;  // always 1
};

// ---------------------------------------------------------------- others; no screen asks for them

struct StoryOtherTopResponse : Reply<StoryOtherTopResponse> {
  // Brings the tabs and no list of categories, so the category_id for StoryOtherSelect can't be
  // taken from this reply.
  FIELDS(foot, tab)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
};
struct StoryOtherTopRequest : Endpoint<StoryOtherTopRequest, StoryOtherTopResponse> {
  static constexpr EndpointInfo kInfo{"StoryOtherTop.do"};
};

struct StoryOtherSelectResponse : Reply<StoryOtherSelectResponse> {
  FIELDS(foot, tab, story)
  Shared<Home::SvHomeFooter> foot;
  Records<SvStoryTab> tab;
  Records<SvStoryOther> story;
};
struct StoryOtherSelectRequest : Endpoint<StoryOtherSelectRequest, StoryOtherSelectResponse> {
  static constexpr EndpointInfo kInfo{"StoryOtherSelect.do"};
  FIELDS(category_id)
  int category_id = 0;
};

}  // namespace HttpRequest::Story
