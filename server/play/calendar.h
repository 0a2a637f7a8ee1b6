#pragma once

#include "game/api/records/util.h"

// The days of the training chapters, as content/server/calendars.json has them. What the fields mean stands
// there.

namespace server {

using ::HttpRequest::Array;
using ::HttpRequest::Records;

struct Calendars {
  static constexpr const char* kFile = "calendars";

  struct Day {
    FIELDS(id, x, y, next, sub_text, edit, lesson, draw, pair, minigame_id, item)
    int id = 0, x = 0, y = 0;
    Array<int> next;
    std::string sub_text;
    bool edit = false;
    int lesson = 0, pair = 0, minigame_id = 0, item = 0;
    Array<int> draw;
    bool hasLesson() const { return lesson || !draw.empty(); }
  };
  struct Talk {
    FIELDS(chara_id, days, text)
    int chara_id = 0;
    Array<int> days;
    std::string text;
  };
  struct Chapter {
    FIELDS(id, after, lv, month, day, hint, bg, talk, block_list)
    int id = 0, after = 0, lv = 0;
    int month = 0, day = 0;  // on which it begins
    std::string hint;        // hangs on its ticket until it has been cleared
    std::string bg;          // where it plays; empty: where its month does
    Records<Talk> talk;      // lines for opening the calendar
    Records<Day> block_list;
  };
  struct Group {
    FIELDS(id, name, tab, bg, bgm)
    int id = 0;
    std::string name;
    int tab = 0;
    std::string bg, bgm;
  };
  FIELDS(group_list, list)
  Records<Group> group_list;
  Records<Chapter> list;
};

}  // namespace server
