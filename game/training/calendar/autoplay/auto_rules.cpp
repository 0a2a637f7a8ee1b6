/*
 * Decides for AUTO without touching the screen or the server. DayScript reads from a day's script
 * what would need a player, and CanSkip weighs that against the player's permissions and what has
 * been read before. Answer, LessonIdol and Unit then make the choices that the request needs.
 * Chance and an idol's power come in as parameters, so the same input gives the same result; only
 * Allowed::now reads the shared settings.
 */
#include "game/training/calendar/autoplay/auto_rules.h"

#include <algorithm>
#include <numeric>

#include "game/data/auto_play.h"
#include "game/story/script/script_parser.h"

namespace Vexa::Scenes::Training::Calendar {

// ---------------------------------------------------------------- the script

namespace {

// A switch lists its ways in fours: the value's key, where it leads, the value, and the way's id.
void addRoutes(const Drama::ScriptLine& line, std::vector<int>& routes) {
  // Place 0 holds the command. In "switch key tag_a 1 31 key tag_b 2 32" the keys are at 1 and 5
  // and the ids at 4 and 8, which gives 31 and 32. A way without a readable id counts as 0.
  constexpr std::size_t kFirst = 1, kWay = 4;
  for (std::size_t key = kFirst; key < line.size(); key += kWay)
    if (!line[key].empty()) routes.push_back(line.integer(key + kWay - 1).value_or(0));
}

int answerOf(const Drama::ScriptLine& line) {
  // In "choicetext A _ _ 7", with _ for an empty field, the 7 is at place 4.
  constexpr std::size_t kId = 4;
  if (auto id = line.integer(kId)) return *id;
  platform::Log::error("選択肢コマンドにIDが存在しない");
  return 0;
}

}  // namespace

DayScript::DayScript(const std::string& text) {
  // All blocks are read, including those that a switch might pass over, so a minigame on any way
  // counts.
  for (auto& block : Drama::ScriptParser::ParseTSV(text).sceneData)
    for (auto& line : block) {
      hasMiniGame |= line.is("minigame");
      hasLesson |= line.is("lesson");
      if (line.is("switch")) addRoutes(line, routes);
      if (!line.is("choicetext")) continue;
      hasChoice = true;
      // Each such line replaces the answer before it: a line that starts with answer 7 and a later
      // one with 9 leave 9.
      firstAnswer = answerOf(line);
    }
}

// ---------------------------------------------------------------- a day

AutoRules::Allowed AutoRules::Allowed::now() {
  using Type = ADVAutoPlayManager::AutoPlayType;
  auto& settings = ADVAutoPlayManager::Instance();
  return {.lessons = settings.isAutoPlayType(Type::SKIP_LESSON),
          .days = settings.isAutoPlayType(Type::SKIP_DAILY),
          .choices = settings.isAutoPlayType(Type::AUTO_CHOICE_TEXT),
          .unread = settings.isAutoPlayType(Type::SKIP_UNREAD_DAILY)};
}

bool AutoRules::CanSkip(const DayScript& script, const Event& day, Allowed allowed) {
  // A lesson day asks only for `lessons`, so permission for ordinary days doesn't let it pass. A
  // minigame stops the day whatever is allowed.
  if (script.hasMiniGame || !(script.hasLesson ? allowed.lessons : allowed.days)) return false;
  if (script.hasChoice && !allowed.choices) return false;
  // Otherwise the player must have seen every way: with routes 31 and 32, having seen only 31
  // isn't enough. A script without switches has no routes and passes.
  return allowed.unread || std::ranges::all_of(script.routes, [&](int route) {
           return day.read && std::ranges::find(day.read->swt, route) != day.read->swt.end();
         });
}

int AutoRules::Answer(const DayScript& script, const Event& day, const std::function<int(int)>& pick) {
  if (!script.hasChoice) return -1;
  if (!day.read || day.read->cho.empty()) return script.firstAnswer;
  // The list isn't empty here, so `pick` gets a count of at least 1 and must return less than it.
  return day.read->cho[pick(static_cast<int>(day.read->cho.size()))];
}

// ---------------------------------------------------------------- a lesson

int AutoRules::LessonIdol(const Candidates& candidates, float dice, const std::function<int(int)>& pick) {
  using Candidate = ::HttpRequest::Adv::SvAdvLessonCharaSelect;
  std::vector<const Candidate*> able;
  for (auto& candidate : candidates)
    if (candidate && !candidate->exclusion) able.push_back(candidate.get());
  // Must come before `best`, which dereferences the result of max_element and so needs at least
  // one entry.
  if (able.empty()) return -1;

  auto skills = [](const Candidate& candidate) {
    std::size_t count = 0;
    for (auto& card : candidate.card_list) count += card ? card->skill_id.size() : 0;
    return count;
  };
  // Of equals the one whose photos help more.
  auto best = [&](auto value) {
    // The pair compares the value first and the number of skills second. If both are equal, the
    // earlier candidate wins.
    return (*std::ranges::max_element(able, {},
                                      [&](auto* one) { return std::pair(value(*one), skills(*one)); }))
        ->chara_id;
  };
  int recommended = best([](auto& one) { return one.score; });
  int strongest =
      best([](auto& one) { return std::accumulate(one.up_param.begin(), one.up_param.end(), 0); });
  // A quarter of the range goes to the recommended idol, the next quarter to the strongest and the
  // upper half to the rest.
  if (dice <= 0.25f) return recommended;
  if (dice <= 0.5f) return strongest;

  // Both may be the same idol, and then only one entry goes. If nobody is left, the recommended
  // one is sent after all.
  std::erase_if(able, [&](auto* one) { return one->chara_id == recommended || one->chara_id == strongest; });
  return able.empty() ? recommended : able[pick(static_cast<int>(able.size()))]->chara_id;
}

// ---------------------------------------------------------------- the unit

std::vector<AutoRules::Member> AutoRules::Unit(const Columns& columns, const std::function<int(int)>& power) {
  constexpr std::size_t kMembers = 5;
  std::vector<Member> unit;
  auto isFree = [&](int idol) { return std::ranges::find(unit, idol, &Member::idol) == unit.end(); };
  for (auto& column : columns) {
    if (unit.size() >= kMembers) break;
    // Skipped columns add no member, so the members' places can differ from the columns' places.
    if (!column || column->is_lock) continue;
    Member member;
    // With one idol there is nothing to choose; with none the member stays at -1, but still takes
    // a place.
    if (column->chara.size() < 2) {
      if (!column->chara.empty()) member = {column->chara[0], column->pre_deck};
    } else if (column->pre_select != -1) {
      member = {column->pre_select, column->pre_deck};
    } else {
      // Starting at 0 means that an idol with power 0 isn't chosen, just like one who is already
      // in the unit. If nobody beats 0, the place stays empty. The deck remains -1, the automatic
      // one.
      int best = 0;
      for (int idol : column->chara)
        if (int now = isFree(idol) ? power(idol) : 0; now > best) best = now, member.idol = idol;
    }
    unit.push_back(member);
  }
  return unit;
}

}  // namespace Vexa::Scenes::Training::Calendar
