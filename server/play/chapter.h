#pragma once

#include "game/api/play/event_start.h"
#include "server/home/events.h"
#include "server/play/ability.h"
#include "server/play/calendar.h"
#include "server/play/progress.h"
#include "server/play/stage.h"

namespace server {

// How chapters train; what the fields mean stands in content/server/training.json.
struct TrainingRules {
  static constexpr const char* kFile = "training";
  struct Photo {
    FIELDS(rarity, percent)
    int rarity = 0;
    Array<int> percent;
  };
  struct Help {
    FIELDS(id, lesson, surprise, drop, story)
    int id = 0, lesson = 0, surprise = 0, drop = 0, story = 0;
  };
  struct Look {
    FIELDS(icon, top, bottom)
    int icon = 0;
    std::shared_ptr<Util::SvColor> top, bottom;
  };
  struct Mission {
    FIELDS(rank, chara, param, lessons, day, choice, prize)
    int rank = 0, chara = 0, param = 0, lessons = 0, day = 0, choice = 0;
    std::shared_ptr<Util::SvPrize> prize;
  };
  struct Find {
    FIELDS(id, day, prize)
    int id = 0, day = 0;
    std::shared_ptr<Util::SvPrize> prize;
  };
  struct Choice {
    FIELDS(id, chara, prize)
    int id = 0;
    int chara = -1;
    std::shared_ptr<Util::SvPrize> prize;
  };
  template <class T>
  struct OfChapter {
    FIELDS(id, list)
    int id = 0;
    Records<T> list;
  };
  struct Points {
    FIELDS(id, list)
    int id = 0;
    Array<int> list;
  };
  struct Thread {
    FIELDS(id, num)
    int id = 0;
    Array<int> num;
  };
  FIELDS(level, photo, lesson, learn, favourite, form, tired, rest, pair, partner, skill_lessons, exp,
         stage_exp, producer_exp, producer_exp_ap, thread, story, story_rank, pass, no_stage, points,
         surprise, show, hopes, drop, surprise_prize, most_items, photos, items, looks, missions, finds,
         choices)
  int level = 0, photo = 0, lesson = 0, learn = 0, favourite = 0;
  Array<int> form;
  int tired = 0, rest = 0, pair = 0, partner = 0, skill_lessons = 1;
  int exp = 0;
  Array<int> stage_exp;
  int producer_exp = 0, producer_exp_ap = 0, story = 0, story_rank = 0;
  std::shared_ptr<Thread> thread;
  int pass = 0, no_stage = 0, surprise = 0, show = 0, drop = 0;
  Array<int> hopes;
  Records<Points> points;
  std::shared_ptr<Util::SvPrize> surprise_prize;
  int most_items = 0;
  Records<Photo> photos;
  Records<Help> items;
  Records<Look> looks;
  Records<OfChapter<Mission>> missions;
  Records<Find> finds;
  Records<OfChapter<Choice>> choices;
};

// Null when a day has none.
const Adv::SvAdvLessonTypeBase* lessonType(int type);

// Whether the player has done what opens it, can begin it now, and has cleared it.
bool isEarned(const Player& player, const Calendars::Chapter& chapter);
bool isOpen(const Player& player, const Adv::SvAdvChapterBase& chapter);
bool isCleared(const Player& player, int chapter);
// The main story's next chapter while only the player's rank keeps it closed; null otherwise.
const Calendars::Chapter* chapterAhead(const Player& player);

// The chapter that a player is in.
class Chapter {
 public:
  using Day = Calendars::Day;

  // Refuses when there is none.
  Chapter(Player& player, Progress& progress);
  // The player sets out; the unit is put together as far as it is fixed.
  static void begin(Player& player, Progress& progress, const Adv::SvAdvChapterBase& base);

  const Adv::SvAdvChapterBase& base;
  const Calendars::Chapter& calendar;
  Training& state;
  ChapterLog& log;

  // --- days
  const Day& day(int id) const;  // refuses an unknown one
  bool isPassed(int day) const;
  const Day* last() const;  // the one lived through last; null on the first day
  bool hasFailed() const;   // on stage
  bool isOver() const;
  bool pays() const;                              // one that costs nothing does so once
  const Minigame::SvMinigameBase* stage() const;  // with which it ends; null without one
  int rank() const;                               // 0 until the end is reached
  int stateOf(const Day& day) const;              // one of GameDef::CHAPTER_BLOCK_STATE
  bool isLocked(const Day& day) const;            // an item is missing
  std::string dateOf(const Day& day) const;
  std::string today() const;
  int icon(const Day& day) const;
  std::string schedule(const Day& day) const;  // what the icon stands for

  // --- the unit
  void form(std::size_t place, int chara, int deck, Array<int> cards);
  // Gives every free place to the first who is free.
  void fill();
  Member* member(int chara) const;
  Array<int> ownDeck(int chara, int deck) const;  // empty when there is none
  void useItems(const Array<std::int64_t>& stacks, Records<Item::SvItem>& used);
  int bonus(int TrainingRules::Help::* what) const;  // of the items in effect
  int eventBonus(int Event::* what) const;           // of photos with a special effect, while its event lasts

  // --- lessons
  int lessonOf(const Day& day) const;  // its type; 0: none, or it is still to be drawn
  void drawLesson(const Day& day);
  struct Lesson {
    int chara = 0;
    Array<int> gain, partnerGain;  // by parameter number
    Records<Adv::SvAdvCardEffect> cards;
    int skill = 0;  // the parameter whose skill she learns; 0: none
  };
  Lesson lesson(const Day& day, const Member& member) const;
  // A day has passed: who learned is tired, the others have rested.
  void rest(const Day& day, int learner);
  // What she has learned, and the experience that it is worth to her at the end.
  static int learned(const Member& member, int param) { return member.ability[param] - member.start[param]; }
  int experience(const Member& member, int param) const;
  // The unit's score on stage, as it stands, or after a lesson.
  int score(const Day* day = nullptr, const Lesson* lesson = nullptr) const;

  // --- what the screens show of it
  std::shared_ptr<Adv::SvAdvMinigameBorder> border() const;
  Records<Adv::SvAdvConditionInfo> missions() const;
  Records<Adv::SvAdvChara> unit() const;
  std::shared_ptr<Adv::SvAdvBoostInfo> boost() const;
  // What scripts can branch on. `before` is the day that came before theirs.
  Records<Util::SvKV_StrStr> switches(const Day* before) const;
  int restDays() const;

 private:
  Player& player_;
};

}  // namespace server
