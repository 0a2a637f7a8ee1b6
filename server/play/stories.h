#pragma once

#include "server/home/player.h"

namespace server {

// A story of the album: when it opens by itself, and to what it belongs.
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

}  // namespace server
