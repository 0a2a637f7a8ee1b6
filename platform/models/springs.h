#pragma once

#include <vector>

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

// A bone that swings: of hair, skirts, ribbons. Springs on an object above moves it.
class SpringBone final : public Component {
 public:
  MEMBERS(stiffness, drag, radius, end)

  float stiffness() const { return stiffness_; }
  float drag() const { return drag_; }
  float radius() const { return radius_; }
  Vec3 end() const { return end_; }

 private:
  float stiffness_ = 0.2f;  // the share of the way home that it takes in a step
  float drag_ = 0.14f;      // the share of its speed that it loses
  float radius_ = 0.02f;    // it keeps so far away from the body
  Vec3 end_{0, -0.2f, 0};   // where it ends at rest, seen from the bone
};

// Lets the spring bones below its object swing, after all else has moved the figure. It counts in the
// figure's own coordinates: so any size, place and turn in the world is fine, and only the figure's own
// movement counts.
class Springs final : public Component {
 public:
  Springs();
  MEMBERS(bones)

  // All spring bones below its object, unless others have been chosen.
  const std::vector<Ref<SpringBone>>& bones() const { return bones_; }
  void setBones(std::vector<Ref<SpringBone>> bones);

  // Moves all of them by one step of 1/30 s.
  void step();
  // At rest, where the figure stands now.
  void calm();

  // All figures rest until as many pauses have ended as were begun.
  static void pauseAll(bool paused);

  void start() override;
  void lateUpdate() override;

 private:
  // An object whose place counts: in the order of the tree.
  struct Link {
    Ref<Node> node;
    int parent;  // -1: the figure itself
    Vec3 place;
    Quat turn;
  };
  struct Swinging {
    Ref<SpringBone> bone;
    int link, leg;  // leg: the thigh that takes it along; -1 for none
    Quat rest;
    Vec3 end, before;
  };
  struct Capsule {
    int from, to;
    float radius;
  };

  void prepare();
  int linkTo(Node& node);
  bool isOutdated() const;
  void locate(Link& link);
  void follow();
  void swing(Swinging& one);
  void turn(const Swinging& one, float share);
  Quat turnAbove(const Link& link) const {
    return link.parent < 0 ? Quat(1, 0, 0, 0) : links_[link.parent].turn;
  }
  Vec3 homeOf(const Swinging& one) const;

  std::vector<Ref<SpringBone>> bones_;
  std::vector<Link> links_;
  std::vector<Swinging> swinging_;
  std::vector<Capsule> legs_, trunk_;
  float owed_ = 0;
};

}  // namespace platform
