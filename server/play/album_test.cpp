/*
 * Plays through the story album by requests and checks which stories are locked, open or marked as
 * new. Within a test the steps build on each other: a chapter is played, a note is made or a story
 * is read, and the next request has to show the result. The last test needs no player; it compares
 * the photos of the master data with the script files.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "game/api/play/calendar.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/api/play/script.h"
#include "game/api/play/story.h"
#include "game/api/player/card.h"
#include "game/api/player/home.h"
#include "game/api/player/idol_info.h"
#include "game/api/player/present.h"
#include "platform/files/folders.h"
#include "server/play/scripts.h"
#include "server/testing/player_test.h"

namespace server {
namespace {

using namespace testing;
using namespace ::HttpRequest::Adv;
using namespace ::HttpRequest::Script;
using namespace ::HttpRequest::Story;

using AlbumTest = PlayerTest;
TEST_F(AlbumTest, OpensWithWhatWasDone) {
  // A month that still names a condition is closed.
  auto isToCome = [](auto& month) { return !month->open_condition.empty(); };
  auto months = get<StoryMainTopRequest>().group_list;
  EXPECT_TRUE(months.size() == 5 && std::ranges::all_of(months, isToCome));
  constexpr int kPrologue = 100100, kPhoto = 131;
  // The photo has to be in the deck before the chapter starts, because Chapter::begin copies the
  // deck's cards into the unit.
  win(GameDef::PRIZE_TYPE_CARD, kPhoto, 1);
  change([](Player& player) {
    player.tallies.clear();  // it pays once
    for (auto& decks : player.decks)
      if (decks->chara_id == 1) decks->deck_list[0]->card_id_list = Array<int>{110001, kPhoto};
  });
  get<ChapterStartRequest>(kPrologue);
  // Only the first day sends a choice, 11, which the block list must give back below; -1 stands
  // for none.
  for (int day : {1, 2, 3}) {
    get<ChapterEventStartRequest>(day);
    get<ChapterEventEndRequest>(Array<int>{day == 1 ? 11 : -1}, day == 2 ? 1 : -1);
  }
  get<ChapterEndRequest>();
  months = get<StoryMainTopRequest>().group_list;
  auto group = months.at(0);
  EXPECT_EQ(std::ranges::count_if(months, isToCome), 4);
  EXPECT_FALSE(isToCome(group));
  auto chapter = get<StoryMainChapterSelectRequest>(group->group_id).chapter_list.at(0);
  auto blocks = get<StoryMainBlockSelectRequest>(chapter->chapter_id).block_list;
  ASSERT_EQ(blocks.size(), 3u);
  EXPECT_FALSE(blocks[0]->is_lock);
  EXPECT_THAT(blocks[0]->choice_list, ElementsAre(11));
  // Gives the first two letters of the script or, without a reply, the refusal's code as text, so
  // that one comparison covers both outcomes.
  auto read = [&](std::int64_t id, int block, int type, int index) {
    auto reply = ask<ScriptRequest>(id, block, type, index);
    return reply ? reply->script.substr(0, 2) : std::to_string(code);
  };
  EXPECT_EQ(read(kPrologue, blocks[0]->block_id, 1, blocks[0]->index), "bg");
  // A block that doesn't exist gives an empty script, not a refusal.
  EXPECT_EQ(read(kPrologue, 9, 1, 9), "");

  // The chapter's photos have begun to tell, but for those of few stars.
  EXPECT_FALSE(get<StoryCardTopRequest>().badge_list.empty());
  // Two photos were in the deck, but only one is listed.
  EXPECT_EQ(get<StoryCardListSelectRequest>(1).card.size(), 1u);
  auto episodes = get<StoryCardSelectRequest>(kPhoto).story;
  // For photos the block number is the episode, so the checks below read episode 1 and are refused
  // episode 2.
  EXPECT_FALSE(episodes[0]->is_lock);
  EXPECT_TRUE(episodes[1]->is_lock);
  EXPECT_EQ(read(kPhoto, 1, 2, 1), "st");
  EXPECT_EQ(read(kPhoto, 2, 2, 1), std::to_string(Code::ERR_NOT_OPEN_STORY));
  EXPECT_TRUE(get<Card::CardEpisodeRequest>(kPhoto, 1).script.starts_with("still\t"));
  EXPECT_EQ(refusal<Card::CardEpisodeRequest>(kPhoto, 2), Code::ERR_NOT_OPEN_STORY);
  // While this is on, even the locked episode can be read. It must be off again before the checks
  // below, which expect locked stories.
  opensEveryStory = true;
  EXPECT_EQ(read(kPhoto, 2, 2, 1), "st");
  opensEveryStory = false;

  // A unit's stories open one after the other, those of events for diamonds, too.
  EXPECT_TRUE(get<StoryUnitSelectRequest>(1).story[0]->is_lock);
  change([](Player& player) { player.note("minigame", 5, 101); });
  EXPECT_EQ(get<StoryUnitTopRequest>().badge_list.size(), 1u);
  // Reading the first story opens the second, so the unit keeps its badge although nothing of the
  // first is left to read.
  EXPECT_EQ(read(1001, 1, 4, 1), "bg");
  EXPECT_TRUE(get<StoryUnitTopRequest>().badge_list[0]->unit_id == 1);  // the next one
  EXPECT_FALSE(get<StoryUnitSelectRequest>(1).story[1]->is_lock);
  // The balance is read before the purchase, so that the difference must be exactly the story's
  // price.
  int event = get<StoryEventTopRequest>().story.at(0)->event_id, before = diamonds();
  EXPECT_TRUE(get<StoryEventSelectRequest>(event).story[0]->is_lock);
  get<StoryOpenRequest>(9001, 1);
  EXPECT_EQ(diamonds(), before - find(master().Story, 9001)->cost_cp_num);
  EXPECT_FALSE(get<StoryEventSelectRequest>(event).story[0]->is_lock);
  // Opening it a second time is refused, so nobody pays twice for one story.
  EXPECT_EQ(refusal<StoryOpenRequest>(9001, 1), Code::ERR_NOT_OPEN_STORY);
  // With the default purse the refusal must name the lack of diamonds, not a closed story.
  change([](Player& player) { player.user.cp = copyOf(User::SvCp{}); });
  EXPECT_EQ(refusal<StoryOpenRequest>(9002, 1), Common::Server::ResCode::CP_LESS);

  EXPECT_EQ(get<StoryOtherTopRequest>().tab.size(), 5u);
  EXPECT_EQ(get<StoryOtherSelectRequest>(5).story.size(), 5u);
  // Every script that the list offers must have a text. Type 2 is looked up by its block, the
  // other types by their index.
  auto kinds = get<ScriptListRequest>().list;
  for (auto& kind : kinds)
    for (auto& id : kind->v)
      for (auto& script : id->v)
        EXPECT_FALSE(
            readScript(script->type, script->id, script->type == 2 ? script->block_id : script->index)
                .empty())
            << script->k;
}

// Nobody reads a hundred stories to be rid of a badge.
TEST_F(AlbumTest, TheFooterForgetsWhatWasLookedAt) {
  // Asking for the home screen must not clear a badge itself, or the repeated calls below would
  // prove nothing.
  auto foot = [&] { return get<Home::GetHomeInfoRequest>().foot; };
  change([](Player& player) { player.mark("card story", 131, 1), player.mark("voice", 2); });
  EXPECT_TRUE(foot()->story->is_badge && foot()->chara->is_badge);
  // The story page's own reply already shows its footer without the badge.
  EXPECT_FALSE(get<StoryMainTopRequest>().foot->story->is_badge);
  get<Chara::CharaUnitListRequest>();
  EXPECT_FALSE(foot()->story->is_badge || foot()->chara->is_badge);
  // Only the footer forgets. The photo's badge stays in the list until the story is read.
  EXPECT_EQ(get<StoryCardTopRequest>().badge_list.size(), 1u);  // it can still be found

  change([](Player& player) { player.note("minigame", 5, 105); });
  EXPECT_TRUE(foot()->story->is_badge);
  // The unit still has its badge in this reply, yet the same request clears the one in the footer.
  EXPECT_EQ(get<StoryUnitTopRequest>().badge_list.size(), 1u);
  EXPECT_FALSE(foot()->story->is_badge);
  get<ScriptRequest>(std::int64_t{5001}, 1, 4, 1);  // opens the next one
  // A story opened by reading counts as news again, though the page had been looked at before.
  EXPECT_TRUE(foot()->story->is_badge);
}

// Here the badge follows reading, not looking: it appears when a story opens and goes when the
// last open one has been read.
TEST_F(AlbumTest, IsNewUntilAllIsRead) {
  auto isNew = [&] {
    return std::ranges::any_of(get<StoryMainTopRequest>().tab, [](auto& tab) { return tab->badge; });
  };
  EXPECT_FALSE(isNew());
  get<StoryOpenRequest>(9001, 1);
  EXPECT_TRUE(isNew());
  get<ScriptRequest>(std::int64_t{9001}, 1, 4, 1);
  EXPECT_FALSE(isNew());
  change([](Player& player) { player.note("minigame", 5, 105); });
  constexpr std::int64_t kSpecial = 5003;
  auto read = [&](std::int64_t story) {
    // Both checks come before the script is requested, since reading takes the badge away.
    EXPECT_TRUE(isNew());
    EXPECT_EQ(get<Chara::CharaUnitListRequest>().story_badge_list.size(), 1u);
    get<ScriptRequest>(story, 1, 4, 1);
  };
  for (std::int64_t story : {5001, 5002}) read(story);  // each opens the next one
  EXPECT_FALSE(isNew());

  // The last one is the prize for a unit that rises in the ranking.
  EXPECT_EQ(refusal<ScriptRequest>(kSpecial, 1, 4, 1), Code::ERR_NOT_OPEN_STORY);
  change([](Player& player) { player.note("league", 1, 105); });
  EXPECT_EQ(get<Home::RecodeResultAllRequest>(4, 105).reward->prize.back()->id, kSpecial);
  // The story arrives as a present, which is received before the story is read.
  get<::HttpRequest::Present::PresentRecvAllRequest>();
  read(kSpecial);
  EXPECT_FALSE(isNew());
}

TEST(PhotoStories, BeginWithThePhotoAndAreItsOwn) {
  std::size_t all = 0;
  std::set<std::string> stories;
  for (auto& photo : master().Card) {
    // Photos below rarity 3 have no episodes, and those from 3 on have at least one.
    EXPECT_EQ(photo->epsd.empty(), photo->rarity < 3) << photo->id;
    for (auto& episode : photo->epsd) {
      std::string story = readScript(GameDef::SCRIPT_TYPE_CARDID, photo->id, episode->rank);
      // Only the first episode has to begin by showing the photo itself; later ones may begin
      // differently.
      EXPECT_TRUE(episode->rank > 1 || story.starts_with("still\t" + photo->icon.front()->l + "\n"))
          << photo->id << " " << photo->name;
      stories.insert(story);
      ++all;
    }
  }
  // A set drops doubles, so equal counts mean that no two episodes share a text.
  EXPECT_EQ(stories.size(), all);
  // What no photo has would never be read.
  auto files = std::filesystem::directory_iterator(platform::Folders::content() / "scripts/photo");
  EXPECT_EQ(static_cast<std::size_t>(std::distance(begin(files), end(files))), all);
}

}  // namespace
}  // namespace server
