/*
 * Tells how far the player has come with each story, from the notes and marks kept on the player.
 * The states build on each other: a story is open, then unread while no "read" is noted, and
 * unseen while "story seen" isn't noted either. News on the album's tab goes by unseen and ends
 * with `seeNews`; news of a unit or event goes by unread and stays until the story is read.
 */
#include "server/home/stories.h"

// What can be read in the album, and what of it is new.

namespace server {

bool isOpen(const Player& player, const StoryRule& story) {
  return player.owns(GameDef::PRIZE_TYPE_STORY, story.id) ||
         player.noted(story.counts, Range::Total, story.about) >= story.times;
}
bool isUnread(const Player& player, const StoryRule& story) {
  return isOpen(player, story) && player.noted("read", Range::Total, story.id) == 0;
}

static bool isUnseen(const Player& player, const StoryRule& story) {
  return isUnread(player, story) && player.noted("story seen", Range::Total, story.id) == 0;
}
bool hasNews(const Player& player) {
  return player.isMarked("story tab") ||
         std::ranges::any_of(rules<StoryTable>().list, [&](auto& story) { return isUnseen(player, *story); });
}
// Calling it again adds nothing, since a story noted once is no longer unseen.
void seeNews(Player& player) {
  player.seeMarks("story tab");
  for (auto& story : rules<StoryTable>().list)
    if (isUnseen(player, *story)) player.note("story seen", 1, story->id);
}
bool hasNews(const Player& player, int StoryRule::* kind, int id) {
  return std::ranges::any_of(rules<StoryTable>().list, [&](auto& story) {
    int owner = (*story).*kind;
    // An owner of 0 means that the story belongs to nothing of this kind, so it is left out even
    // when `id` is 0 and any owner will do.
    return owner && (id == 0 || owner == id) && isUnread(player, *story);
  });
}

// A null photo or an unknown group counts as not showing the idol, so callers can pass on what
// `find` returns.
bool shows(const Card::SvCardBase* photo, int idol) {
  auto* group = photo ? find(master().CharacterGroup, photo->group_id) : nullptr;
  return group && std::ranges::find(group->list, idol) != group->list.end();
}
bool hasPhotoNews(const Player& player, int idol) {
  return std::ranges::any_of(player.marks, [&](const Mark& mark) {
    return mark.where == "card story" && shows(find(master().Card, mark.id), idol);
  });
}

}  // namespace server
