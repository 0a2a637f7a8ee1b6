/*
 * Builds an animator controller from one entry of a shared XML table. find() reduces a path to a
 * lower-case name, entryOf() takes the first entry with a pattern that fits and merges it with
 * what it extends, and layerOf() turns the rows into the states, events and transitions of a
 * single layer. The parsed table is kept until the loop's reset, but each controller is built
 * afresh, so the caller has to keep it.
 */
#include "platform/animation/controller_table.h"

#include <algorithm>
#include <optional>
#include <sstream>

#include "platform/core/log.h"
#include "platform/core/loop.h"
#include "platform/files/folders.h"
#include "platform/templates/xml_fields.h"
#include "platform/values/strings.h"

namespace platform {
namespace {

struct Row : AnimatorState {
  FIELDS_AFTER(AnimatorState, on, stays, tells)
  Row() { fade = 0.2f; }
  std::string on;      // "start type=2, again": a trigger and numbers; another way in behind each comma
  bool stays = false;  // only triggers lead away from it
  AnimatorKeys tells;  // times with the numbers that are told then
};

struct Entry {
  FIELDS(name, extends, state)
  std::string name, extends;
  std::vector<Row> state;
};

struct Table {
  FIELDS(animator)
  std::vector<Entry> animator;
};

const Table& table() {
  static std::shared_ptr<const Table> read;
  [[maybe_unused]] static const bool kReset = (Loop::atReset([] { read = nullptr; }), true);
  if (!read) {
    auto made = std::make_shared<Table>();
    readXmlFile(Folders::content() / "animators/figures.xml", *made,
                [](const std::string& fault) { Log::error("animators/figures.xml: " + fault); });
    // Set even when reading failed, so that a faulty file is logged once and not at each lookup.
    read = made;
  }
  return *read;
}

// A * stands for anything.
bool fits(std::string_view pattern, std::string_view name) {
  std::size_t star = pattern.find('*');
  if (star == std::string_view::npos) return pattern == name;
  if (!name.starts_with(pattern.substr(0, star))) return false;
  // The star may also take nothing, so each rest of the name is tried: with "a*c" and "abc", "bc"
  // fails and then "c" fits.
  for (std::size_t at = star; at <= name.size(); ++at)
    if (fits(pattern.substr(star + 1), name.substr(at))) return true;
  return false;
}

// With what it extends, and what that extends, but not in a circle.
std::optional<Entry> entryOf(const std::string& name, int depth = 0) {
  for (const Entry& entry : table().animator) {
    std::istringstream names(lowerCase(entry.name));
    for (std::string one; names >> one;) {
      if (!fits(one, name)) continue;
      Entry whole = entry;
      // Depths 0 to 3 may extend, so a chain or a circle ends after four bases.
      bool extends = !entry.extends.empty() && depth < 4;
      auto base = extends ? entryOf(lowerCase(entry.extends), depth + 1) : std::nullopt;
      if (!base) return whole;
      whole.state = std::move(base->state);
      // A row with a known name replaces the base's row as a whole and in its place; new ones go
      // to the end. The order counts, as a layer enters its first state by itself.
      for (const Row& row : entry.state) {
        auto same = std::ranges::find(whole.state, row.name, &Row::name);
        if (same == whole.state.end())
          whole.state.push_back(row);
        else
          *same = row;
      }
      return whole;
    }
  }
  return {};
}

// One of a row's ways in. What is no number is a trigger.
AnimatorTransition wayTo(const Row& row, const std::string& conditions) {
  AnimatorTransition way;
  way.to = row.name;
  way.fade = row.fade;
  std::istringstream words(conditions);
  // "start type=2" gives the trigger start and the number type with equals 2. Each kind has one
  // place, so a second trigger would replace the first.
  for (std::string word; words >> word;) {
    std::size_t equals = word.find('=');
    std::string name = word.substr(0, equals),
                value = equals == std::string::npos ? "" : word.substr(equals + 1);
    if (value.empty())
      way.trigger = name;
    else if (value == "yes")
      way.flag = name;
    else if (value == "no")
      way.unless = name;
    else if (fromText(way.equals, value))
      way.number = name;
    else
      Log::error("animators/figures.xml: " + word + " is no condition");
  }
  return way;
}

AnimatorLayer layerOf(const Entry& entry) {
  AnimatorLayer layer;
  for (const Row& row : entry.state) {
    AnimatorState& state = layer.state.emplace_back(row);
    // Cleared because a transition made at the end of this function leads on instead.
    state.next.clear();
    // A row that leads nowhere and has the default length loops without being told to; a written
    // 0.3 counts as the default, too.
    state.loop = row.loop || (row.next.empty() && row.length == AnimatorState::kLength);
    for (Vec2 told : row.tells) state.event.push_back({told.x, "OnAnimationEvent", static_cast<int>(told.y)});

    std::istringstream ways(row.on);
    for (std::string conditions; std::getline(ways, conditions, ',');) {
      AnimatorTransition way = wayTo(row, conditions);
      if (!way.trigger.empty()) {
        // `from` stays empty, so a trigger leads here from any state, even one that `stays`.
        layer.transition.push_back(way);
        continue;
      }
      // Without a trigger, what is under way ends first.
      for (const Row& from : entry.state)
        if (from.next.empty() && !from.stays) way.from = from.name, layer.transition.push_back(way);
    }
  }
  // In the frame after the end, so that those who wait for it see it.
  for (const Row& row : entry.state)
    if (!row.next.empty()) layer.transition.push_back({.from = row.name, .to = row.next, .after = 1});
  return layer;
}

}  // namespace

std::shared_ptr<const AnimatorController> ControllerTable::find(std::string_view path) {
  // Without a slash, rfind gives npos, and npos + 1 is 0: the whole path is the name.
  std::string_view name = path.substr(path.rfind('/') + 1);
  auto entry = entryOf(lowerCase(name.substr(0, name.rfind('.'))));
  if (!entry) return {};
  auto controller = std::make_shared<AnimatorController>();
  controller->layer.push_back(layerOf(*entry));
  return controller;
}

}  // namespace platform
