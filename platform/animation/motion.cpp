/*
 * Blends bone motions into one pose and puts it on a figure's nodes. Pose lists the bones once,
 * when it is made; add() and addHeld() blend into `next_`, each over what came before, and apply()
 * moves the nodes and swaps `next_` with `shown_`. The `given` bits tell which parts of a bone
 * were set since the last apply(); other values in `next_` are leftovers.
 */
#include "platform/animation/motion.h"

#include <set>

#include "platform/core/loop.h"

namespace platform {
namespace {

Quat asTurn(const Vec4& value) { return {value.w, value.x, value.y, value.z}; }

// Between two turns, the short way. Keys are near enough to one another for a straight line.
Vec4 mixedTurn(const Vec4& a, const Vec4& b, float share) {
  // b and -b are the same turn, and the one with the positive dot is nearer. A straight mix comes
  // out shorter than 1, hence normalize.
  return glm::normalize(glm::mix(a, glm::dot(a, b) < 0 ? -b : b, share));
}
Quat mixed(const Quat& a, const Quat& b, float share) {
  return asTurn(mixedTurn({a.x, a.y, a.z, a.w}, {b.x, b.y, b.z, b.w}, share));
}

constexpr std::uint8_t bitOf(Motion::Part part) {
  return static_cast<std::uint8_t>(1 << static_cast<int>(part));
}

}  // namespace

std::shared_ptr<const Motion> Motion::get(std::string_view name) {
  if (auto motion = read ? read(name) : nullptr) return motion;
  static std::set<std::string, std::less<>> missed;
  // The reader is asked each time, so a motion that turns up later is found; only the log line
  // comes once for a name.
  if (missed.emplace(name).second) Log::error("there is no motion " + std::string(name));
  return {};
}

Vec4 Motion::Track::at(float time) const {
  // `next` is the first key after `time`, so a time right on a key already takes that key's value,
  // with steps too. A track needs at least one value, and as many values as times.
  auto next = std::ranges::upper_bound(*times, time);
  auto key = static_cast<std::size_t>(next - times->begin());
  if (key == 0) return values.front();
  if (key == times->size()) return values.back();
  if (steps) return values[key - 1];
  float share = (time - (*times)[key - 1]) / ((*times)[key] - (*times)[key - 1]);
  return part == Part::Turn ? mixedTurn(values[key - 1], values[key], share)
                            : glm::mix(values[key - 1], values[key], share);
}

// ---------------------------------------------------------------- Pose

Pose::Pose(const Node& figure) {
  for (Node* child : figure.children()) collect(*child);
  next_.bones.resize(bones_.size());
  shown_.bones.resize(bones_.size());
}

void Pose::collect(const Node& node) {
  // A bone comes before all that is below it, so its branch is one range: an arm with a hand and a
  // finger at 0, 1 and 2 has its end at 3. An index is kept because push_back may move the bones.
  std::size_t index = bones_.size();
  bones_.push_back({const_cast<Node*>(&node), node.name(), 0});
  for (Node* child : node.children()) collect(*child);
  bones_[index].end = static_cast<int>(bones_.size());
}

int Pose::find(std::string_view name) const {
  auto found = std::ranges::find(bones_, name, &Bone::name);
  return found == bones_.end() ? -1 : static_cast<int>(found - bones_.begin());
}

const Pose::Reach& Pose::reachOf(std::string_view fromBones) {
  if (auto known = reaches_.find(fromBones); known != reaches_.end()) return known->second;
  Reach reach;
  if (fromBones.empty()) reach = {{0, static_cast<int>(bones_.size())}};
  for (std::size_t at = 0; at < fromBones.size();) {
    std::size_t end = std::min(fromBones.find(' ', at), fromBones.size());
    // Names that no bone has are left out. If no name remains, the reach is empty and nothing
    // moves.
    if (int bone = find(fromBones.substr(at, end - at)); end > at && bone >= 0)
      reach.push_back({bone, bones_[bone].end});
    at = end + 1;
  }
  return reaches_.emplace(fromBones, std::move(reach)).first->second;
}

const std::vector<int>& Pose::bonesOf(const Motion& motion) {
  // The names are looked up once for each motion; a track whose bone isn't here gets -1.
  auto [known, added] = found_.try_emplace(motion.number);
  if (added)
    for (auto& track : motion.tracks) known->second.push_back(find(track.bone));
  return known->second;
}

void Pose::add(const Motion& motion, float time, float share, std::string_view fromBones) {
  if (share <= 0) return;
  const std::vector<int>& bones = bonesOf(motion);
  const Reach& reach = reachOf(fromBones);
  for (std::size_t i = 0; i < bones.size(); ++i) {
    int index = bones[i];
    // This also drops the -1 of a missing bone, as it lies in no range.
    if (std::ranges::none_of(reach, [&](auto& part) { return index >= part.first && index < part.second; }))
      continue;
    const Motion::Track& track = motion.tracks[i];
    Held::Bone& bone = next_.bones[index];
    Vec4 value = track.at(time);
    // The first value for a part counts in full, whatever its share, since there is only a
    // leftover to blend with. A at 1 and then B at 0.25 gives three quarters of A; B alone gives
    // B.
    float own = bone.given & bitOf(track.part) ? share : 1;
    bone.given |= bitOf(track.part);
    switch (track.part) {
      case Motion::Part::Turn:
        bone.turn = own < 1 ? mixed(bone.turn, asTurn(value), own) : asTurn(value);
        break;
      case Motion::Part::Place: bone.place = glm::mix(bone.place, Vec3(value), own); break;
      // Sizes stand for the patterns of a face: there is nothing in between.
      case Motion::Part::Size: bone.size = track.steps && own < 0.5f ? bone.size : Vec3(value); break;
    }
  }
}

void Pose::addHeld(const Held& held, float share, std::string_view fromBones) {
  // Bones are matched by their place in the list, so `held` must come from a pose over the same
  // bones.
  if (share <= 0 || held.bones.size() != next_.bones.size()) return;
  for (auto [begin, end] : reachOf(fromBones))
    for (int i = begin; i < end; ++i) {
      const Held::Bone& from = held.bones[i];
      Held::Bone& bone = next_.bones[i];
      auto shareOf = [&](Motion::Part part) { return bone.given & bitOf(part) ? share : 1; };
      if (from.given & bitOf(Motion::Part::Turn))
        bone.turn = mixed(bone.turn, from.turn, shareOf(Motion::Part::Turn));
      if (from.given & bitOf(Motion::Part::Place))
        bone.place = glm::mix(bone.place, from.place, shareOf(Motion::Part::Place));
      if (from.given & bitOf(Motion::Part::Size) && shareOf(Motion::Part::Size) >= 0.5f)
        bone.size = from.size;
      // Comes last, because shareOf() has to see what was given before this call.
      bone.given |= from.given;
    }
}

void Pose::apply() {
  for (std::size_t i = 0; i < bones_.size(); ++i) {
    Held::Bone& bone = next_.bones[i];
    if (!bone.given || !bones_[i].node) continue;
    Node& node = *bones_[i].node;
    if (bone.given & bitOf(Motion::Part::Turn)) node.setLocalRotation(bone.turn);
    if (bone.given & bitOf(Motion::Part::Place)) node.setLocalPosition(bone.place);
    if (bone.given & bitOf(Motion::Part::Size)) node.setLocalScale(bone.size);
  }
  // What was applied becomes shown(), and the older pose is reused for the next round. Its values
  // stay, but with the bits cleared they no longer count.
  std::swap(next_, shown_);
  for (Held::Bone& bone : next_.bones) bone.given = 0;
}

}  // namespace platform
