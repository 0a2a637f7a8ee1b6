#pragma once

#include "server/home/player.h"

namespace server {

// The timed events, as content/server/events.json has them. Times are in milliseconds.
struct Event {
  struct Reward {
    FIELDS(point, first, last, prize)
    int point = 0;            // reached with so many points
    int first = 0, last = 0;  // or with one of these ranks
    std::shared_ptr<Util::SvPrize> prize;
  };
  struct Rival {
    FIELDS(name, pro, lv, point)
    std::string name, pro;
    int lv = 0, point = 0;
  };
  FIELDS(id, group, name, item, logo, image, banner, story_image, link, start, end, view_end, minigames,
         percent, per_rank, daily, per_score, points, ranks, rivals)
  int id = 0, group = 0;  // of its chapters
  std::string name;
  int item = 0;  // comes with the points
  std::string logo, image, banner, story_image, link;
  std::int64_t start = 0, end = 0, view_end = 0;
  Array<int> minigames;
  int percent = 0;    // that each photo with a special effect adds
  int per_rank = 0;   // points for each rank of its chapters
  int daily = 1;      // how many times as much the first one of a day brings
  int per_score = 0;  // the score that is worth a point in its mini-games
  Records<Reward> points, ranks;
  Records<Rival> rivals;

  bool isOpen() const { return start <= now() && now() < end; }
  // What the player's photos with a special effect add, in percent.
  int bonusOf(const Player& player) const;
  int pointsOf(const Player& player) const { return player.noted("event", Range::Total, id); }
  int rankOf(int points) const;
  int pointsFor(int rank) const;  // what it takes at least
  // Adds points with their bonus, and what is reached with them.
  int gain(Player& player, Util::SvRewardPack& pack, int points) const;
  int gainOfChapter(Player& player, Util::SvRewardPack& pack, int rank) const;
};
struct EventTable {
  static constexpr const char* kFile = "events";
  FIELDS(list)
  Records<Event> list;
};

const Event* eventOfGroup(int group);
// Sends the prizes for the places in events that have ended.
void closeEvents(Player& player);

}  // namespace server
