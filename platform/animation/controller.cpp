/*
 * Finds animator controllers by name and keeps them, and turns the text of a state's keys into
 * values over time. get() looks for a file first, then asks `elsewhere`, then the table. What
 * files and table gave is kept until the loop's reset; whoever still holds such a controller keeps
 * it alive beyond that.
 */
#include "platform/animation/controller.h"

#include "platform/animation/controller_table.h"
#include "platform/core/log.h"
#include "platform/core/loop.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/templates/xml_fields.h"

namespace platform {
namespace {

std::map<std::string, std::shared_ptr<const AnimatorController>, std::less<>> controllers;
const bool kReset = (Loop::atReset([] { controllers.clear(); }), true);

XmlFields::Report reportFor(const std::string& name) {
  return [name](const std::string& fault) { Log::error("animator " + name + ": " + fault); };
}

}  // namespace

bool fromText(AnimatorKeys& keys, std::string_view text) {
  keys.clear();
  while (text.find_first_not_of(" ,") != std::string_view::npos) {
    // Two numbers at a time.
    std::size_t begin = text.find_first_not_of(" ,"), middle = text.find_first_of(" ,", begin);
    std::size_t second = text.find_first_not_of(" ,", middle);
    // Keys come in pairs, so an odd count fails: "0 0.8 0.2" stops here, with the first pair
    // already in `keys`.
    if (middle == std::string_view::npos || second == std::string_view::npos) return false;
    std::size_t end = std::min(text.find_first_of(" ,", second), text.size());
    Vec2 key;
    if (!fromText(key, text.substr(begin, end - begin))) return false;
    keys.push_back(key);
    text.remove_prefix(end);
  }
  return !keys.empty();
}

float AnimatorState::Track::at(float time) const {
  if (keys.empty()) return 0;
  // Stops at the first key that isn't before `time`. With "0 0.8 0.2 1" and a linear ease, time
  // 0.05 gives t = 0.25 and the value 0.85.
  for (std::size_t i = 0; i < keys.size(); ++i) {
    if (keys[i].x < time) continue;
    if (i == 0 || keys[i].x <= keys[i - 1].x) return keys[i].y;
    float t = (time - keys[i - 1].x) / (keys[i].x - keys[i - 1].x);
    return glm::mix(keys[i - 1].y, keys[i].y, eased(ease, t));
  }
  return keys.back().y;
}

const AnimatorState* AnimatorLayer::find(std::string_view name) const {
  auto found = std::ranges::find(state, name, &AnimatorState::name);
  return found == state.end() ? nullptr : &*found;
}

std::shared_ptr<const AnimatorController> AnimatorController::get(std::string_view path) {
  auto known = controllers.find(path);
  // A null entry means that the name failed before. It isn't the answer yet, since `elsewhere` may
  // know the name by now.
  if (known != controllers.end() && known->second) return known->second;
  std::string name(path);
  std::filesystem::path file = Folders::content() / "animators" / (name + ".xml");
  if (!Files::exists(file)) {
    if (auto other = elsewhere ? elsewhere(path) : nullptr) return other;
    if (auto listed = ControllerTable::find(path)) return controllers[name] = listed;
  }
  // What failed isn't read again, so its fault is logged once until the next reset.
  if (known != controllers.end()) return {};
  auto controller = std::make_shared<AnimatorController>();
  if (!readXmlFile(file, *controller, reportFor(name)) || controller->layer.empty()) controller = nullptr;
  return controllers[name] = controller;
}

std::shared_ptr<const AnimatorController> AnimatorController::read(const std::string& name,
                                                                   std::string_view xml) {
  auto controller = std::make_shared<AnimatorController>();
  // Without a layer it counts as failed, as in get(). The result isn't kept by name, so each call
  // parses anew.
  if (!readXmlText(xml, *controller, reportFor(name)) || controller->layer.empty()) return {};
  return controller;
}

std::shared_ptr<const AnimatorController> AnimatorController::standard() {
  if (auto given = get("standard")) return given;
  // One layer without states, made once and outside the map, so a reset doesn't touch it.
  static const auto bare = [] {
    auto controller = std::make_shared<AnimatorController>();
    controller->layer.resize(1);
    return controller;
  }();
  return bare;
}

}  // namespace platform
