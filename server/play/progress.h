#pragma once

#include "server/home/player.h"

namespace server {

inline bool contains(const Array<int>& list, int value) {
  return std::ranges::find(list, value) != list.end();
}

// A place in the unit of a chapter. Abilities and skills are those of the chapter: they begin with it.
struct Member {
  FIELDS(chara, deck, card, condition, start, ability, lessons, skills)
  int chara = 0;  // 0: nobody yet
  int deck = -1;  // the place of her deck, from 0; -1: the automatic one
  Array<int> card;
  int condition = GameDef::MINIGAME_CHARA_CONDITION_NORMAL;
  Array<int> start, ability;  // by parameter number, from 0: at the start, and now
  int lessons = 0;
  Records<Chara::SvCharaSkill> skills;
};

// The chapter under way.
struct Training {
  FIELDS(id, day, surprise, ownShow, hope, isPlayed, shown, score, passed, unit, items, read, drawn)
  int id = 0;        // 0: there is none
  int day = 0;       // whose event has begun; 0: none
  int surprise = 0;  // the unit that has a bonus episode to tell; 0: none
  // In an event an idol may not be able to wait for the stage: what she puts on, and how much it promises.
  int ownShow = 0, hope = 0;
  bool isPlayed = false;
  int shown = 0;   // the day after which the calendar was last shown
  int score = -1;  // won on stage; -1: not yet
  Array<int> passed;
  Records<Member> unit;
  Array<int> items;                   // in effect
  Records<Adv::SvAdvReadBlock> read;  // day by day
  Records<Util::SvKV_IntInt> drawn;   // the lesson of each day that left it to chance

  bool isSurprised() const { return surprise != 0 || ownShow != 0; }
  bool isOwnShow(int game) const { return game != 0 && game == ownShow && !isPlayed; }
};

// What is left of a chapter when it has ended.
struct ChapterLog {
  FIELDS(id, rank, missions, taken, read, skipped, chara, deck)
  int id = 0, rank = 0;
  Array<int> missions, taken;  // how far each one is, and whether its prize was given
  Records<Adv::SvAdvReadBlock> read;
  Array<int> skipped;      // days that were only skipped so far
  Array<int> chara, deck;  // the unit, for the next time
};

// The mini-game under way.
struct Performance {
  FIELDS(id, is_adv, status, use_sp, charas, skills, link_skill, items, paid, begun)
  int id = 0;  // 0: there is none
  bool is_adv = false;
  int status = 0;  // one of GameDef::MINIGAME_PLAY_STATUS
  int use_sp = 0;
  Array<int> charas;         // by slot
  Array<Array<int>> skills;  // likewise
  int link_skill = 0;
  Array<std::int64_t> items;  // the stacks
  Array<std::int64_t> paid;   // those that were taken from the player; they stay when it begins again
  std::int64_t begun = 0;     // when the play itself did
};

// The best of a mini-game so far, and the deck with which it was last played.
struct Best {
  FIELDS(id, score, rank, charas, skills, link_skill, scores)
  int id = 0;
  std::int64_t score = 0;
  int rank = 0;
  Array<int> charas;
  Array<Array<int>> skills;
  int link_skill = 0;
  Records<Util::SvKV_IntInt> scores;  // of each idol
};

// What a player is doing and has done in chapters and mini-games.
struct Progress {
  static constexpr const char* kName = "progress";
  FIELDS(training, chapters, performance, bests, ranks)
  Training training;
  Records<ChapterLog> chapters;
  Performance performance;
  Records<Best> bests;
  Records<Util::SvKV_IntInt> ranks;  // of the player's units, as they were last told

  // Those that aren't there yet are added.
  ChapterLog& chapter(int id) { return found(chapters, id); }
  Best& best(int id) { return found(bests, id); }

 private:
  template <class T>
  static T& found(Records<T>& list, int id) {
    auto at = std::ranges::find(list, id, [](auto& one) { return one->id; });
    if (at != list.end()) return **at;
    list.push_back(std::make_shared<T>());
    list.back()->id = id;
    return *list.back();
  }
};

// Like PlayerAnswer, with the player's progress beside the player.
template <class Request>
struct PlayAnswer : Answer<Request> {
  using Reply = typename Request::ReplyRecord;
  using Rule = std::function<Reply(const Request&, Player&, Progress&)>;
  explicit PlayAnswer(Rule answer)
      : Answer<Request>([answer = rule() = std::move(answer)](const Request& asked, Caller& caller) {
          try {
            Player player = Player::load(caller);
            auto progress = load<Progress>(caller.store, caller.account.account, Progress::kName);
            Reply reply = answer(asked, player, progress);
            player.save(caller);
            server::save(caller.store, caller.account.account, Progress::kName, progress);
            return reply;
          } catch (const Refused& refused) {
            return refusal<Reply>(refused.code, refused.message);
          }
        }) {}

  // The same without a server around it, for a simulation.
  static Rule& rule() {
    static Rule rule;
    return rule;
  }
};

}  // namespace server
