/*
 * Turns the rules for missions and achievements into goals for one player, pays out those that are
 * reached and builds the replies for both sets of screens. Progress isn't stored with a goal: add
 * works it out on each call from the player's noted counts, while `player.taken` records what was
 * collected and in which period. Collecting therefore means adding to `player.taken` and comparing
 * a fresh list with the one from before. The collect templates serve both sets, which differ in
 * the function that makes the list and in the type shown.
 */
#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/home/missions.h"
#include "server/home/stories.h"

// Missions and achievements. Their prizes go to the present box.

namespace server {
namespace {

using namespace ::HttpRequest::Home;

// The Goal part is a pattern: add copies it and fills in id, count, end and state for one player.
struct Rule : Goal {
  FIELDS_AFTER(Goal, counts, after)
  std::string counts;  // what `Player::note` was told
  int after = 0;       // appears when that one has been collected
};
struct MissionTable {
  static constexpr const char* kFile = "missions";
  FIELDS(image1, image2, list)
  std::string image1, image2;
  Records<Rule> list;
};
struct AchievementTable {
  static constexpr const char* kFile = "records";
  FIELDS(list)
  Records<Rule> list;
};

// kUnitNumber is added to a unit's id wherever a goal or a noted count is about a unit, so unit 3
// appears as 103. achievementsFor and fillPrize have to agree on it.
constexpr int kIdol = QRVFW::Server::MissionTabDef::RECODE_CHARA,
              kUnit = QRVFW::Server::MissionTabDef::RECODE_UNIT, kUnitNumber = 100;

// Both id and period have to match, so a daily goal collected yesterday is open again today. Null
// means not collected. The result belongs to `player.taken`, from which collect erases old
// records, so don't keep it.
const Taken* taken(const Player& player, int id, int time) {
  auto found =
      std::ranges::find_if(player.taken, [&](auto& one) { return one->id == id && one->time_idx == time; });
  return found == player.taken.end() ? nullptr : found->get();
}

// The rule as it stands now. `shift` makes the ids of one idol or unit differ from another's.
void add(std::vector<Goal>& goals, const Player& player, const Rule& rule, const Records<Rule>& rules,
         int about = 0, std::string_view name = {}, int shift = 0) {
  // A rule without a range counts over all time.
  auto range = static_cast<Range>(rule.range ? rule.range : GameDef::MISSION_RANGE_TOTAL);
  // A follow-up stays out of the list until the goal before it has been collected. With the shift,
  // that is the goal of the same idol or unit. The period is taken from the follow-up's range, so
  // both rules of a pair should have the same range.
  if (rule.after && !taken(player, rule.after + shift, period(range))) return;
  Goal goal = rule;
  goal.id += shift;
  goal.chara = about;
  goal.time_idx = period(range);
  goal.end = endOf(range);
  // The texts can have a place for the name of the idol or unit; for other goals the name is
  // empty.
  for (auto* text : {&goal.text, &goal.cond, &goal.career}) *text = platform::format(*text, name);
  if (goal.cond.empty()) goal.cond = goal.text;
  // Capped, so that progress doesn't run past the goal: 12 noted for a maximum of 10 gives 10,
  // which counts as reached below.
  goal.val = std::min(player.noted(rule.counts, range, about), goal.max);
  bool hasNext = std::ranges::any_of(
      rules, [&](auto& other) { return other->after == rule.id && other->tab == rule.tab; });
  // Tested before the count, because a collected goal still has its full count and would be
  // offered again. A goal with a follow-up on the same tab is hidden to make room for it; the last
  // of a chain stays as complete.
  if (taken(player, goal.id, goal.time_idx))
    goal.state = hasNext ? GameDef::MISSION_STATE_HIDDEN : GameDef::MISSION_STATE_COMPLETE;
  else if (goal.val >= goal.max)
    goal.state = GameDef::MISSION_STATE_CLEARED;
  goals.push_back(goal);
}

// A skill is the idol's own, a raised limit that of her favourite parameter, a story the special one of the
// unit.
void fillPrize(Goal& goal) {
  // A unit's special story is the one without `counts`. The goal carries the unit number, so 100
  // is added to the story's unit before comparing.
  if (goal.prize->type == GameDef::PRIZE_TYPE_STORY) {
    // Copies of a goal share the prize with the rule. Without a copy of its own, the new id would
    // end up in the rule and in the goals of others.
    goal.prize = copyOf(*goal.prize);
    for (auto& story : rules<StoryTable>().list)
      if (story->unit + kUnitNumber == goal.chara && story->counts.empty()) goal.prize->id = story->id;
    return;
  }
  bool isSkill = goal.prize->type == GameDef::PRIZE_TYPE_CHARASKILL;
  if (!isSkill && goal.prize->type != GameDef::PRIZE_TYPE_CHARAPARA_MAX) return;
  auto* idol = find(master().Character, goal.chara);
  // If no idol has this id, the prize stays as the rule has it.
  if (!idol) return;
  goal.prize = copyOf(*goal.prize);
  if (isSkill) {
    // The rule names the skill, and the pack table has the id of this idol's pack for it. If there
    // is none, the rule's id stays.
    auto pack = std::ranges::find_if(master().CharacterSkillPack, [&](auto& pack) {
      return pack->chara == idol->id && pack->skill == goal.prize->id;
    });
    if (pack != master().CharacterSkillPack.end()) goal.prize->id = (*pack)->id;
    return;
  }
  goal.prize->name = platform::format(goal.prize->name, idol->first_name);
  for (auto& pair : master().CharacterParamPair)
    if (pair->chara_id == idol->id && pair->param_id == idol->like_param) goal.prize->id = pair->id;
}

bool isCleared(const Goal& goal) { return goal.state == GameDef::MISSION_STATE_CLEARED; }

// What collecting changes, in the words of both pairs of replies.
template <class Shown>
struct Collected {
  std::shared_ptr<Util::SvRewardPack> reward = std::make_shared<Util::SvRewardPack>();
  Records<Shown> new_mission = Records<Shown>(0);
  Array<int> hidden = Array<int>(0), clear = Array<int>(0);
};

// Books the goals that are reached and meant, then makes the list a second time and reports the
// differences. The second list is needed because collecting can bring up follow-ups and raise the
// counts of other goals.
template <class Shown>
Collected<Shown> collect(Player& player, std::vector<Goal> (*list)(const Player&), auto isMeant) {
  Collected<Shown> result;
  result.reward->prize.clear();
  std::vector<Goal> before = list(player);
  // Records of past periods go after 30 days, so the list doesn't grow without end. Those with
  // index 0 have to stay: without its record, such a goal could be collected again.
  std::erase_if(player.taken, [](auto& old) { return old->time_idx > 0 && old->time < now() - 30 * kDay; });
  for (auto& goal : before) {
    if (!isCleared(goal) || !isMeant(goal)) continue;
    // Kept with the goal's own period, so that the second list finds it as collected.
    player.taken.push_back(copyOf(Taken{goal.id, goal.time_idx, now()}));
    player.send(*goal.prize, AddCauseDef::MISSION,
                platform::format("「{0}」達成の報酬", goal.name.empty() ? goal.text : goal.name));
    // Noted before the second list is made, so a goal that counts daily missions moves on in this
    // same reply.
    if (goal.tab == QRVFW::Server::MissionTabDef::DAILY) player.note("daily mission");
    auto prize = copyOf(*goal.prize);
    prize->present = true;
    result.reward->prize.push_back(prize);
  }
  for (auto& goal : list(player)) {
    // A goal missing from the first list is a follow-up that has just appeared. One that was open
    // and has another count now, say 2 after 1, is reported as well. Those that were ready to
    // collect are left to the second branch.
    auto known = std::ranges::find_if(before, [&](auto& old) { return old.id == goal.id; });
    // Collecting counts, too: the reply also has those that have got on by it.
    if (known == before.end() || (known->val != goal.val && !isCleared(*known))) {
      auto shown = std::make_shared<Shown>();
      // Achievements are shown as whole goals, missions only by the core part that the two types
      // share.
      if constexpr (std::is_same_v<Shown, Goal>)
        *shown = goal;
      else
        static_cast<SvHomeMissionCore&>(*shown) = goal;
      result.new_mission.push_back(shown);
    } else if (isCleared(*known) && !isCleared(goal)) {
      // Titles are shown for those that are named as hidden.
      bool isHidden = goal.state == GameDef::MISSION_STATE_HIDDEN || goal.renk > 0;
      (isHidden ? result.hidden : result.clear).push_back(goal.id);
    }
  }
  return result;
}

// One goal by its id; refuses as the screens expect it.
template <class Reply, class Shown>
Reply collectOne(Player& player, std::vector<Goal> (*list)(const Player&), int id, int time) {
  std::vector<Goal> all = list(player);
  auto goal = std::ranges::find(all, id, &Goal::id);
  // The index differs when the period has changed since the screen was loaded, as with a daily
  // mission left open overnight.
  if (goal == all.end() || goal->time_idx != time)
    throw Refused{Code::ERR_MISSION_OUT_TERM, "期間が終了しています。"};
  if (!isCleared(*goal))
    throw Refused{Code::ERR_MISSION_DONT_CLEARED, "まだ達成していないか、受け取り済みです。"};
  auto collected = collect<Shown>(player, list, [&](const Goal& goal) { return goal.id == id; });
  Reply reply;
  reply.reward = collected.reward;
  reply.new_mission = collected.new_mission;
  // This reply has room for a single id; 0 stands for none.
  reply.hidden = collected.hidden.empty() ? 0 : collected.hidden[0];
  return reply;
}
// Unlike collectOne, this doesn't refuse when there is nothing to collect: the reward is then an
// empty pack.
template <class Reply, class Shown>
Reply collectAll(Player& player, std::vector<Goal> (*list)(const Player&), auto isMeant) {
  auto collected = collect<Shown>(player, list, isMeant);
  Reply reply;
  reply.reward = collected.reward;
  reply.new_mission = collected.new_mission;
  reply.hidden = collected.hidden;
  reply.clear = collected.clear;
  return reply;
}

const PlayerAnswer<MissionListRequest> kMissions([](const auto&, Player& player) {
  using Tab = QRVFW::Server::MissionTabDef;
  MissionListResponse reply;
  reply.image1 = rules<MissionTable>().image1;
  reply.image2 = rules<MissionTable>().image2;
  reply.list.clear();
  for (auto& goal : missions(player)) {
    auto mission = std::make_shared<SvHomeMission>();
    static_cast<SvHomeMissionCore&>(*mission) = goal;
    reply.list.push_back(mission);
    // Only goals waiting to be collected light a badge.
    if (!isCleared(goal)) continue;
    reply.is_novice_badge |= goal.tab == Tab::NOVICE;
    reply.is_daily_badge |= goal.tab == Tab::DAILY;
    reply.is_event_badge |= goal.tab == Tab::EVENT;
    reply.is_special_badge |= goal.tab == Tab::SPECIAL;
  }
  return reply;
});
const PlayerAnswer<MissionResultRequest> kMission([](const auto& asked, Player& player) {
  return collectOne<MissionResultResponse, SvHomeMission>(player, missions, asked.id, asked.time_idx);
});
const PlayerAnswer<MissionResultAllRequest> kAllMissions([](const auto& asked, Player& player) {
  return collectAll<MissionResultAllResponse, SvHomeMission>(
      player, missions, [&](auto& goal) { return goal.tab == asked.tab; });
});

const PlayerAnswer<RecodeListRequest> kAchievements([](const auto&, Player& player) {
  RecodeListResponse reply;
  reply.list.clear();
  reply.badge_chara_list.clear();
  reply.badge_unit_list.clear();
  // Lists an idol or unit once, however many goals she has waiting. Within this handler it hides
  // the function add that builds goals.
  auto add = [](Array<int>& list, int id) {
    if (std::ranges::find(list, id) == list.end()) list.push_back(id);
  };
  for (auto& goal : achievements(player)) {
    reply.list.push_back(copyOf(goal));
    if (!isCleared(goal)) continue;
    if (goal.tab == kIdol) add(reply.badge_chara_list, goal.chara);
    if (goal.tab == kUnit) add(reply.badge_unit_list, goal.chara);
    // Goals about neither an idol nor a unit carry 0 here, from the last branch of
    // achievementsFor.
    reply.is_produce_badge |= goal.chara == 0;
  }
  reply.is_chara_badge = !reply.badge_chara_list.empty();
  reply.is_unit_badge = !reply.badge_unit_list.empty();
  return reply;
});
const PlayerAnswer<RecodeResultRequest> kAchievement([](const auto& asked, Player& player) {
  return collectOne<RecodeResultResponse, Goal>(player, achievements, asked.id, asked.time_idx);
});
const PlayerAnswer<RecodeResultAllRequest> kAllAchievements([](const auto& asked, Player& player) {
  return collectAll<RecodeResultAllResponse, Goal>(player, achievements, [&](auto& goal) {
    // For units, `chara_id` has to be the number with 100 added, as the goals carry it.
    return goal.tab == asked.tab && goal.chara == asked.chara_id;
  });
});

}  // namespace

// Event missions are listed only while an event is open. If several are, the first in the table
// supplies the round and the item.
std::vector<Goal> missions(const Player& player) {
  std::vector<Goal> goals;
  auto& all = rules<MissionTable>().list;
  auto& events = rules<EventTable>().list;
  auto event = std::ranges::find_if(events, [](auto& event) { return event->isOpen(); });
  for (auto& rule : all)
    if (rule->tab != QRVFW::Server::MissionTabDef::EVENT || event != events.end())
      add(goals, player, *rule, all);
  for (auto& goal : goals) {
    if (goal.tab != QRVFW::Server::MissionTabDef::EVENT) continue;
    // `event` can be used here: without an open one, the loop above let no goal of this tab
    // through. The goal ends with the event's round if that comes before the end of its own range.
    goal.end = std::min(goal.end, (*event)->ends((*event)->round()));
    // An item prize with id 0 stands for the event's own item, filled in on a copy.
    if (goal.prize->type != GameDef::PRIZE_TYPE_ITEM || goal.prize->id != 0) continue;
    goal.prize = copyOf(*goal.prize);
    goal.prize->id = (*event)->item;
  }
  return goals;
}

// All of them, or those for doing one thing.
static std::vector<Goal> achievementsFor(const Player& player, std::string_view counts) {
  std::vector<Goal> goals;
  auto& all = rules<AchievementTable>().list;
  // Gives the goals of each idol and unit ids of their own. For a tab numbered 2 and idol 5, rule
  // 7 becomes 200507. This leaves two digits for the rule and three for the idol or unit; larger
  // ids would run into each other. `player.taken` stores the results, so changing the formula
  // would detach what players have collected.
  auto shift = [](int tab, int about) { return tab * 100000 + about * 100; };
  for (auto& rule : all) {
    if (!counts.empty() && rule->counts != counts) continue;
    if (rule->tab == kIdol)
      for (auto& idol : master().Character)
        add(goals, player, *rule, all, idol->id, idol->name, shift(kIdol, idol->id));
    else if (rule->tab == kUnit)
      for (auto& unit : master().Unit) {
        int number = unit->id + kUnitNumber;
        if (!unit->is_npc) add(goals, player, *rule, all, number, unit->name, shift(kUnit, number));
      }
    else
      add(goals, player, *rule, all, 0, {}, shift(rule->tab, 0));
  }
  std::ranges::for_each(goals, fillPrize);
  return goals;
}
std::vector<Goal> achievements(const Player& player) { return achievementsFor(player, {}); }

// Goes by the count that is left, not by the share: 8 of 10 comes before 95 of 100. Goals at their
// maximum are passed over, and of two equally near the earlier one stays. Empty if nothing is left
// to reach.
std::optional<Goal> nearestAchievement(const Player& player, std::string_view counts) {
  auto left = [](const Goal& goal) { return goal.max - goal.val; };
  std::optional<Goal> nearest;
  for (auto& goal : achievementsFor(player, counts))
    if (left(goal) > 0 && (!nearest || left(goal) < left(*nearest))) nearest = goal;
  return nearest;
}

// Reads the bare rules, so the result has no player's progress and an id without shift. It picks
// the lowest maximum that is at least `times`: of 10, 50 and 100, asked with 50, the one of 50.
std::optional<Goal> nextAchievement(std::string_view counts, int times) {
  std::optional<Goal> next;
  for (auto& rule : rules<AchievementTable>().list)
    if (rule->tab == QRVFW::Server::MissionTabDef::RECODE_PRODUCE && rule->counts == counts &&
        rule->max >= times && (!next || rule->max < next->max))
      next = *rule;
  return next;
}

int countCleared(const std::vector<Goal>& goals) {
  return static_cast<int>(std::ranges::count_if(goals, isCleared));
}

// A title counts as won when its goal has been collected, not just reached. Hidden goals are still
// in the list, so the earlier titles of a chain are found too. `about` is an idol's id, a unit's
// number with 100 added, or 0 for the rest.
Records<Chara::SvAward> awards(const Player& player, int about) {
  Records<Chara::SvAward> won(0);
  for (auto& goal : achievements(player)) {
    auto* when = taken(player, goal.id, goal.time_idx);
    if (goal.chara == about && goal.renk > 0 && when)
      won.push_back(copyOf(Chara::SvAward{goal.id, goal.career, goal.text, goal.cond, when->time}));
  }
  return won;
}

}  // namespace server
