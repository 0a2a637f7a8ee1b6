/*
 * Pins down the text that the play requests send and the way a chapter looks up its master record.
 * The first test names a request type, its endpoint and the query expected from it, one line per
 * endpoint, so a new endpoint is covered only once a line is added here. The second test drives
 * the static FindChapter hook of SvAdvChapterSelement, which is shared by all chapters, and
 * therefore has to clear it before it ends.
 */
#include "game/api/testing/endpoint_test.h"

#include "game/api/play/calendar.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/event.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/api/play/mg00.h"
#include "game/api/play/minigame_play.h"
#include "game/api/play/minigame_select.h"
#include "game/api/play/ranking.h"
#include "game/api/play/script.h"
#include "game/api/play/story.h"

namespace HttpRequest {
namespace {

// The helper is given only the type, so the values are fill-ins and not meaningful settings. They
// count up through the fields in the order of FIELDS: a plain field takes one number and a list
// takes two, written as a repeated key. Moving, adding or renaming a field therefore changes the
// expected query. 64-bit fields get 5000000000 plus their number, which doesn't fit in 32 bits, so
// narrowing such a field would show up.
TEST(PlayEndpointsTest, RequestsAndRepliesKeepTheirFormat) {
  expectEndpoint<Adv::ChapterListRequest>("ChapterList.do");
  expectEndpoint<Adv::ChapterStartRequest>("ChapterStart.do", "chapter_id=1");
  expectEndpoint<Adv::ChapterHomeRequest>("ChapterHome.do", "use_item_id=5000000001");
  expectEndpoint<Adv::ChapterBlockInfoRequest>("ChapterBlockInfo.do", "block_id=1");
  expectEndpoint<Adv::ChapterEventStartRequest>("ChapterEventStart.do", "block_id=1");
  // Has no fields, so no query is expected, although its reply is the same type as that of
  // ChapterEventStart.
  expectEndpoint<Adv::ChapterEventInfoRequest>("ChapterEventInfo.do");
  // The count runs on across the lists: choice_list takes 1 and 2, lesson_chara_id 3, chara 4 and
  // 5, and so on until item, whose 64-bit stacks take places 18 and 19.
  expectEndpoint<Adv::ChapterEventEndRequest>(
      "ChapterEventEnd.do",
      "choice_list=1&choice_list=2&lesson_chara_id=3&chara=4&chara=5&deck=6&deck=7&use_card0=8&use_card0=9"
      "&use_card1=10&use_card1=11&use_card2=12&use_card2=13&use_card3=14&use_card3=15&use_card4=16"
      "&use_card4=17&item=5000000018&item=5000000019");
  expectEndpoint<Adv::ChapterEndRequest>("ChapterEnd.do", "skip_block=1&skip_block=2");
  expectEndpoint<Adv::ChapterReadLogRequest>("ChapterReadLog.do", "block_id=1");
  expectEndpoint<Adv::ChapterSaveDeckRequest>("ChapterSaveDeck.do", "chara=1&chara=2&deck=3&deck=4");
  // A text field gets its number behind a "t", here t1 for the first field.
  expectEndpoint<Adv::ChapterScriptContainerRequest>("ChapterScriptContainer.do", "script_hash=t1");
  expectEndpoint<Adv::ChapterMinigameTitleRequest>("ChapterMinigameTitle.do", "id=1");
  expectEndpoint<MG00::TestARequest>(
      "TestA.do",
      "EventID=1&MusicID=2&CharcterID=3&CharcterID=4&BodyID=5&BodyID=6&FaceID=7&FaceID=8&HairID=9&HairID=10"
      "&SkillID=11&SkillID=12&ItemID=13&ItemID=14&LinkSlill=15&Audience=16&MapSize=17&BuildingType=18");
  expectEndpoint<Script::ScriptRequest>("Script.do", "id=5000000001&block_id=2&type=3&index=4");
  // The key is the third argument, so the empty query has to be spelled out. It matches the
  // Key::Default in the request's kInfo.
  expectEndpoint<Script::ScriptListRequest>("ScriptList.do", "", Key::Default);
  expectEndpoint<Minigame::MinigameSelectRequest>("MinigameSelect.do");
  // The 2 in is_adv is just its place in the count; in use the field holds 0 or 1.
  expectEndpoint<Minigame::MinigameDeckSelectRequest>("MinigameDeckSelect.do", "id=1&is_adv=2");
  expectEndpoint<Minigame::MinigameDeckFixedRequest>(
      "MinigameDeckFixed.do",
      "id=1&use_sp=2&chara_ids=3&chara_ids=4&use_skill0=5&use_skill0=6&use_skill1=7&use_skill1=8&use_skill2=9"
      "&use_skill2=10&use_skill3=11&use_skill3=12&use_skill4=13&use_skill4=14&use_link_skill=15&is_adv=16");
  expectEndpoint<Minigame::MinigamePreStartRequest>("MinigamePreStart.do",
                                                    "id=1&use_item=5000000002&use_item=5000000003&is_adv=4");
  expectEndpoint<Minigame::MinigameRestartRequest>("MinigameRestart.do", "is_restart=1");
  expectEndpoint<Minigame::MinigameStartRequest>("MinigameStart.do", "is_adv=1");
  expectEndpoint<Minigame::MinigameResultRequest>(
      "MinigameResult.do", "id=1&score=2&score=3&chara_ids=4&chara_ids=5&is_adv=6&link_skill_score=7");
  expectEndpoint<Story::StoryMainTopRequest>("StoryMainTop.do");
  expectEndpoint<Story::StoryMainChapterSelectRequest>("StoryMainChapterSelect.do", "group_id=1");
  expectEndpoint<Story::StoryMainBlockSelectRequest>("StoryMainBlockSelect.do", "chapter_id=1");
  expectEndpoint<Story::StoryUnitTopRequest>("StoryUnitTop.do");
  expectEndpoint<Story::StoryUnitSelectRequest>("StoryUnitSelect.do", "unit_id=1");
  expectEndpoint<Story::StoryCardTopRequest>("StoryCardTop.do");
  expectEndpoint<Story::StoryCardListSelectRequest>("StoryCardListSelect.do", "chara_id=1");
  expectEndpoint<Story::StoryCardSelectRequest>("StoryCardSelect.do", "card_id=1");
  expectEndpoint<Story::StoryEventTopRequest>("StoryEventTop.do");
  expectEndpoint<Story::StoryEventSelectRequest>("StoryEventSelect.do", "event_id=1");
  expectEndpoint<Story::StoryOpenRequest>("StoryOpen.do", "story_id=1&use_flg=2");
  expectEndpoint<Story::StoryOtherTopRequest>("StoryOtherTop.do");
  expectEndpoint<Story::StoryOtherSelectRequest>("StoryOtherSelect.do", "category_id=1");
  expectEndpoint<Rank::RankingTopRequest>("RankingTop.do");
  expectEndpoint<Rank::RankingBronzeInfoRequest>("RankingBronzeInfo.do", "type=1");
  expectEndpoint<Rank::RankingSilverInfoRequest>("RankingSilverInfo.do", "type=1");
  expectEndpoint<Rank::RankingGoldInfoRequest>("RankingGoldInfo.do", "type=1");
  expectEndpoint<Rank::RankingGroupRankRequest>("RankingGroupRank.do");
  expectEndpoint<Rank::RankingIconListRequest>("RankingIconList.do", "type=1");
  expectEndpoint<Event::EventTopRequest>("EventTop.do", "id=1");
  expectEndpoint<Event::EventRankingRequest>("EventRanking.do", "id=1");
}

// Walks one chapter object through three ids to show that a failed lookup is repeated while a
// successful one is kept for good.
TEST(PlayEndpointsTest, AChapterReadsItsMasterRecordOnce) {
  Adv::SvAdvChapterSelement chapter;
  chapter.chapter_id = 1;
  // Runs before this test sets a finder, so the name has to come out empty without one.
  EXPECT_EQ(chapter.name(), "");

  int lookups = 0;
  // The hook is static and the lambda holds a reference to the local `lookups`, so it must not
  // stay in place after this test.
  Adv::SvAdvChapterSelement::FindChapter = [&](int id) -> std::shared_ptr<Adv::SvAdvChapterBase> {
    ++lookups;
    // Only id 2 exists. Any other id gives null, which stands for a missing record.
    if (id != 2) return nullptr;
    auto base = std::make_shared<Adv::SvAdvChapterBase>();
    base->name = "April";
    base->ap = 12;
    return base;
  };
  // First lookup, for id 1: it finds nothing, and the cost falls back to 0.
  EXPECT_EQ(chapter.ap(), 0);  // missing: it asks again next time
  chapter.chapter_id = 2;
  // Second lookup, for id 2: the record is found and held from here on.
  EXPECT_EQ(chapter.name(), "April");
  // Changing the id doesn't drop the record held, so ap() still gives April's 12. To show another
  // chapter, use a fresh object.
  chapter.chapter_id = 3;  // keeps what it has found
  EXPECT_EQ(chapter.ap(), 12);
  // One miss for id 1 and one hit for id 2; id 3 never reached the finder.
  EXPECT_EQ(lookups, 2);
  // Later tests in the same process would otherwise call a lambda whose `lookups` no longer
  // exists.
  Adv::SvAdvChapterSelement::FindChapter = nullptr;
}

}  // namespace
}  // namespace HttpRequest
