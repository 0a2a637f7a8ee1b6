#pragma once

#include "server/home/player.h"

namespace server {

// The timed events, as content/server/events.json has them. They come back: each round begins at 0 points.
struct Event {
  struct Reward {
    FIELDS(point, loop, first, last, prize)
    int point = 0;            // reached with so many points
    bool loop = false;        // or each time with so many more than all others take
    int first = 0, last = 0;  // or with one of these ranks
    std::shared_ptr<Util::SvPrize> prize;
  };
  struct Rival {
    FIELDS(name, pro, lv, point)
    std::string name, pro;
    int lv = 0, point = 0;
  };
  FIELDS(id, group, name, item, logo, image, banner, story_image, link, start, every, days, count_days,
         view_days, minigames, photos, percent, score, lesson, per_rank, daily, per_score, points, ranks,
         rivals)
  int id = 0, group = 0;  // of its chapters
  std::string name;
  int item = 0;  // comes with the points
  std::string logo, image, banner, story_image, link;
  std::int64_t start = 0;  // of the first round, in milliseconds
  int every = 28, days = 10, count_days = 1, view_days = 14;
  Array<int> minigames;
  Array<int> photos;  // those with a special effect
  int percent = 0;    // that each of them adds to the points,
  int score = 0;      // to the score in its mini-games,
  int lesson = 0;     // and to lessons in its chapters
  int per_rank = 0;   // points for each rank of its chapters
  int daily = 1;      // how many times as much the first one of a day brings
  int per_score = 0;  // the score that is worth a point in its mini-games
  Records<Reward> points, ranks;
  Records<Rival> rivals;  // besides those who take part in every event

  // The present round, or the one that is over; 0 before the first one.
  int round() const { return now() < start ? 0 : static_cast<int>((now() - start) / (every * kDay)) + 1; }
  std::int64_t begins(int round) const { return start + (std::max(round, 1) - 1) * every * kDay; }
  std::int64_t ends(int round) const { return begins(round) + days * kDay - 1000; }  // its last second
  bool isOpen() const { return round() > 0 && now() < ends(round()); }
  // Once it has ended its places are counted, then paid.
  std::int64_t counted(int round) const { return ends(round) + count_days * kDay; }
  bool isCounting() const { return round() > 0 && !isOpen() && now() < counted(round()); }
  // Whether its page is there; that tells the results for some days.
  bool isShown() const { return round() > 0 && now() < begins(round()) + view_days * kDay; }

  // What the player's photos with a special effect add, in percent.
  int bonusOf(const Player& player, int Event::* what = &Event::percent) const;
  int pointsOf(const Player& player) const { return player.noted("event round", Range::Total, key(round())); }
  // What the others have, the best first. They do better in one round than in another.
  std::vector<std::pair<int, const Rival*>> othersIn(int round) const;
  int rankOf(int points, int round) const;
  // Where the rewards that come again and again begin, and how often one has been won with so many points.
  int loopsFrom() const;
  int timesWon(const Reward& reward, int points) const;
  // Adds points with their bonus, and what is reached with them.
  int gain(Player& player, Util::SvRewardPack& pack, int points) const;
  int gainOfChapter(Player& player, Util::SvRewardPack& pack, int rank) const;

  // A round, as tallies are about it.
  static constexpr int kRounds = 10'000;
  int key(int round) const { return id * kRounds + round; }
};
struct EventTable {
  static constexpr const char* kFile = "events";
  FIELDS(list, rivals)
  Records<Event> list;
  Records<Event::Rival> rivals;  // take part in all of them
};

const Event* eventOfGroup(int group);
const Event* openEventOfGroup(int group);  // null while it is closed
// The one that is open, or else begins next.
const Event& nextEvent();
// What photos do in the events: for each of these the round that is on or comes next.
Records<::HttpRequest::Event::SvEventAbilityBase> eventAbilities();
// Sends the prizes for the places in rounds that have been counted.
void closeEvents(Player& player);

}  // namespace server
