#pragma once

#include "server/home/player.h"

namespace server {

// A story of the album: when it opens by itself, and to what it belongs. One that nothing "counts" for is the
// prize of its unit's achievement.
struct StoryRule {
  FIELDS(id, unit, event, counts, about, times)
  int id = 0, unit = 0, event = 0;
  std::string counts;  // what `Player::note` was told
  int about = 0, times = 0;
};
struct StoryTable {
  static constexpr const char* kFile = "stories";
  FIELDS(group_image, list)
  std::string group_image;
  Records<StoryRule> list;
};

// Whether the player has met its condition, or has opened it otherwise.
bool isOpen(const Player& player, const StoryRule& story);
bool isUnread(const Player& player, const StoryRule& story);

// Whether there is something new to read since the album was last opened.
bool hasNews(const Player& player);
void seeNews(Player& player);  // it is open
// Whether something can be read that hasn't been: among the stories of units or events or of one of them
// (`kind` is the field that names it), in the photos that show an idol.
bool hasNews(const Player& player, int StoryRule::* kind, int id = 0);
bool hasPhotoNews(const Player& player, int idol);

bool shows(const Card::SvCardBase* photo, int idol);

}  // namespace server
