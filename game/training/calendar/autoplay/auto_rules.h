#pragma once

#include <functional>
#include <vector>

#include "game/api/play/event_start.h"

// How the AUTO mode decides in the player's place.

namespace Vexa::Scenes::Training::Calendar {

// What a day's script asks of its reader.
struct DayScript {
  explicit DayScript(const std::string& text);

  bool hasMiniGame = false, hasLesson = false, hasChoice = false;
  std::vector<int> routes;  // the ids of all ways that its switches can take
  int firstAnswer = 0;      // of the last choice
};

struct AutoRules {
  using Event = ::HttpRequest::Adv::SvAdvChapterEvent;
  using Candidates = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvLessonCharaSelect>;
  using Columns = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvCharaColumn>;

  // What the player lets it do.
  struct Allowed {
    bool lessons = false, days = false, choices = false, unread = false;
    static Allowed now();
  };

  // Whether a day can pass without being played.
  static bool CanSkip(const DayScript& script, const Event& day, Allowed allowed);
  // -1 when nobody can learn. `dice` gives numbers from 0 to 1, `pick` a place from 0 up to a count.
  static int LessonIdol(const Candidates& candidates, float dice, const std::function<int(int)>& pick);
  // One that was given before, else the first that there is; -1 for a day without a choice.
  static int Answer(const DayScript& script, const Event& day, const std::function<int(int)>& pick);

  // An idol for each column, with her deck; -1 stands for nobody, and for the automatic deck.
  struct Member {
    int idol = -1, deck = -1;
    friend bool operator==(const Member&, const Member&) = default;
  };
  static std::vector<Member> Unit(const Columns& columns, const std::function<int(int)>& power);
};

}  // namespace Vexa::Scenes::Training::Calendar
