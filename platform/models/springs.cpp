/*
 * Makes hair and skirts lag behind the figure and keeps them out of its body. lateUpdate() turns
 * frame time into fixed steps, step() moves the end of each bone, and turn() points the node at
 * that end. All of it is reckoned from links_, a flat list of nodes in which a parent stands
 * before its children. The swinging bones and the capsules hold indexes into that list, so
 * prepare() builds all of them anew together.
 */
#include "platform/models/springs.h"

#include <span>

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/core/node.h"
#include "platform/core/tree.h"

KNOWN(platform::SpringBone)
KNOWN(platform::Springs)

namespace platform {
namespace {

constexpr float kStep = 1 / 30.f, kGravity = 3;

// What hair and skirts can't go through, by the bones at both ends.
struct Solidity {
  const char *from, *to;
  float radius;
};
constexpr Solidity kLegs[] = {{"j_upperleg_l", "j_lowerleg_l", 0.09f},
                              {"j_upperleg_r", "j_lowerleg_r", 0.09f}};
constexpr Solidity kTrunk[] = {{"j_chest_c", "j_pelvis_c", 0.10f},
                               {"j_upperarm_l", "j_lowerarm_l", 0.05f},
                               {"j_upperarm_r", "j_lowerarm_r", 0.05f}};

// Shared by all figures, and set back when the loop is reset, so that a pause left open doesn't
// outlast it.
int pauses = 0;
const bool kReset = (Loop::atReset([] { pauses = 0; }), true);

Vec3 unit(Vec3 way) {
  float length = glm::length(way);
  // Two points that coincide give no direction. Down stands in for it, so that no division by zero
  // spreads through the later steps.
  return length > 1e-6f ? way / length : Vec3(0, -1, 0);
}

// The shortest turn from one direction to another.
Quat between(Vec3 from, Vec3 to) {
  float along = glm::dot(from, to);
  // Near opposite directions both parts of the sum below come close to zero and can't be
  // normalized, so a fixed half turn about x is returned.
  if (along < -0.9999f) return {0, 1, 0, 0};
  // Adding 1 to the cosine halves the angle. At 90 degrees the parts are 1 and an axis of length
  // 1, which normalized is a quarter turn.
  return glm::normalize(Quat(1 + along, glm::cross(from, to)));
}

}  // namespace

Springs::Springs() { last_ = true; }

void Springs::pauseAll(bool paused) { pauses = std::max(0, pauses + (paused ? 1 : -1)); }

void Springs::setBones(std::vector<Ref<SpringBone>> bones) {
  bones_ = std::move(bones);
  // Without links isOutdated() holds, so the next step prepares the new bones.
  links_.clear();
}

void Springs::start() {
  if (bones_.empty()) bones_ = node().componentsBelow<SpringBone>(true);
}

// ---------------------------------------------------------------- the objects that count

int Springs::linkTo(Node& target) {
  // The figure itself is -1 and has no link, which keeps its own place and turn out of the sums.
  if (&target == &node()) return -1;
  auto known = std::ranges::find_if(links_, [&](const Link& link) { return link.node.get() == &target; });
  if (known != links_.end()) return static_cast<int>(known - links_.begin());
  // The parent goes in first, so its index is always the lower one and follow() needs just one
  // pass.
  int parent = target.parent() ? linkTo(*target.parent()) : -1;
  links_.push_back({&target, parent, Vec3(0), Quat(1, 0, 0, 0)});
  return static_cast<int>(links_.size()) - 1;
}

void Springs::prepare() {
  // Bones that were known keep their ends and their rest. Their present rotation is already swung
  // and must not become the new rest.
  std::vector<Swinging> before = std::exchange(swinging_, {});
  links_.clear(), legs_.clear(), trunk_.clear();
  auto addBody = [this](std::span<const Solidity> parts, std::vector<Capsule>& into) {
    for (auto& part : parts) {
      Ref<Node> from = node().descendant(part.from), to = node().descendant(part.to);
      if (from && to) into.push_back({linkTo(*from), linkTo(*to), part.radius});
    }
  };
  addBody(kLegs, legs_);
  addBody(kTrunk, trunk_);
  std::size_t isNew = 0;
  for (auto& bone : bones_) {
    if (!bone || !bone->node().isBelow(node()) || &bone->node() == &node()) continue;
    auto known = std::ranges::find(before, bone, &Swinging::bone);
    Swinging one = known != before.end()
                       ? *known
                       : Swinging{bone, 0, -1, bone->node().localRotation(), Vec3(0), Vec3(0)};
    isNew += known == before.end();
    const std::string& name = bone->node().name();
    one.leg = -1;
    if (name.starts_with("j_skirt"))
      if (auto leg = node().descendant(name.ends_with("_r") ? "j_upperleg_r" : "j_upperleg_l"))
        one.leg = linkTo(*leg);
    one.link = linkTo(bone->node());
    swinging_.push_back(one);
  }
  // The end of a new bone is still at zero and would whip out from there, so all are set to rest.
  if (isNew) calm();
}

bool Springs::isOutdated() const {
  return links_.empty() || std::ranges::any_of(links_, [](const Link& link) { return !link.node; });
}

void Springs::calm() {
  follow();
  for (Swinging& one : swinging_) one.end = one.before = homeOf(one);
}

// Where the object is in the figure's coordinates.
void Springs::locate(Link& link) {
  Vec3 place = link.node->localPosition();
  Quat turn = link.node->localRotation();
  bool top = link.parent < 0;
  // Only places and turns enter here; a local scale isn't read.
  link.place = top ? place : links_[link.parent].place + links_[link.parent].turn * place;
  link.turn = top ? turn : links_[link.parent].turn * turn;
}

void Springs::follow() {
  for (Link& link : links_) locate(link);
}

// ---------------------------------------------------------------- swinging

// Where its end would be without swinging. A thigh that comes up takes the skirt along.
Vec3 Springs::homeOf(const Swinging& one) const {
  const Link& link = links_[one.link];
  Quat above = turnAbove(link);
  Vec3 rest = one.rest * one.bone->end(), way = above * rest;
  if (one.leg >= 0) {
    Vec3 lifted = 0.4f * way + 0.6f * (links_[one.leg].turn * rest),
         outwards = above * (rest * Vec3(1, 0, 1));
    // The thigh's share counts only if it leads further outwards. With no turn above, a rest of
    // (0, -0.2, 0.1) and a thigh that makes it (0, -0.1, 0.2), z becomes 0.04 + 0.12 = 0.16, more
    // than 0.1, so the skirt rises.
    if (glm::dot(lifted, outwards) > glm::dot(way, outwards)) way = lifted;
  }
  return link.place + way;
}

void Springs::swing(Swinging& one) {
  const SpringBone& bone = *one.bone;
  Vec3 start = links_[one.link].place, home = homeOf(one);
  // The speed is the distance between the last two ends. With the default values a bone that moved
  // 0.01 goes on by 0.0086, and one 0.05 from home is drawn 0.01 towards it.
  Vec3 end = one.end + (one.end - one.before) * (1 - bone.drag()) + (home - one.end) * bone.stiffness();
  end.y -= kGravity * kStep * kStep;
  for (const Capsule& part : one.leg >= 0 ? legs_ : trunk_) {
    Vec3 a = links_[part.from].place, way = links_[part.to].place - a;
    // Clamped to the stretch between both joints. The lower bound keeps joints in one place from
    // dividing by zero.
    float along = glm::clamp(glm::dot(end - a, way) / std::max(glm::dot(way, way), 1e-9f), 0.f, 1.f);
    Vec3 nearest = a + way * along;
    float room = part.radius + bone.radius();
    if (glm::distance(end, nearest) < room) end = nearest + unit(end - nearest) * room;
  }
  one.before = one.end;
  // The length is restored last, so a bone never stretches, though its end may come slightly back
  // into a capsule.
  one.end = start + unit(end - start) * glm::length(bone.end());
}

// `share` of the way between the last two steps.
void Springs::turn(const Swinging& one, float share) {
  Link& link = links_[one.link];
  Quat above = turnAbove(link);
  Vec3 to = glm::inverse(above) * (glm::mix(one.before, one.end, share) - link.place);
  Quat own = between(unit(one.rest * one.bone->end()), unit(to)) * one.rest;
  link.node->setLocalRotation(own);
  // Bones that hang on this one read the new turn when they are located later in the same pass.
  link.turn = above * own;
}

void Springs::step() {
  if (isOutdated()) prepare();
  follow();
  for (Swinging& one : swinging_) {
    locate(links_[one.link]);  // it may hang on one that has turned
    swing(one);
    turn(one, 1);
  }
}

void Springs::lateUpdate() {
  if (pauses) return;
  if (isOutdated()) prepare();
  // At most three steps are made up for; the rest of a long frame is dropped. With 0.01 s owed and
  // a frame of 0.05 s, one step runs and 0.0267 s remain, which shows the bones at 0.8 of the way
  // between the last two ends.
  owed_ = std::min(owed_ + Clock::delta(), 3 * kStep);
  for (; owed_ >= kStep; owed_ -= kStep) step();
  follow();
  for (Swinging& one : swinging_) {
    locate(links_[one.link]);
    turn(one, owed_ / kStep);
  }
}

}  // namespace platform
