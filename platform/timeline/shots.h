#pragma once

#include <string>
#include <vector>

#include "platform/timeline/timeline.h"

namespace platform {

// Where a camera can stand: it looks along its object's z axis, or at a target.
class VirtualCamera final : public Component {
 public:
  MEMBERS(fieldOfView, target, drift, height, roll, blur)

  float fieldOfView() const { return fieldOfView_; }
  void setFieldOfView(float degrees) { fieldOfView_ = degrees; }
  const Ref<Node>& target() const { return target_; }
  void setTarget(const Ref<Node>& target) { target_ = target; }

  struct View {
    Vec3 place{0};
    Quat turn{1, 0, 0, 0};
    float fieldOfView = 60, blur = 0;
  };
  // After so many seconds of a shot. Of a shot of somebody, its place is seen from where that one stands.
  // `hand`: see CameraRig.
  View view(double seconds, const Ref<Node>& subject, float hand) const;

 private:
  float fieldOfView_ = 30;
  Ref<Node> target_;
  Vec3 drift_{0};        // how it moves on during a shot, each second, in its own coordinates
  float height_ = 1.1f;  // what it looks at of a subject
  float roll_ = 0;       // degrees by which the picture leans
  float blur_ = 0;       // how soft all is behind the figures, 0 to 1
};

// Takes the camera on its object to where the virtual ones of the present shots stand. Switched off it leaves
// the camera to others.
class CameraRig final : public Component {
 public:
  MEMBERS(hand)

  struct Shot {
    Ref<VirtualCamera> camera;
    Ref<Node> subject;
    double time;
    float weight;
  };
  void show(std::vector<Shot> shots) { shots_ = std::move(shots); }

  // After all that moves what it looks at.
  void lateUpdate() override;

 private:
  float hand_ = 0;  // 1: somebody holds the camera, and breathes
  std::vector<Shot> shots_;
};

class ShotClip final : public TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, camera, subject)
  std::string camera;   // the director's key for a virtual camera; empty: the clip's name
  std::string subject;  // the track of whom it follows

  void built(Director& director) override;

 private:
  friend class ShotTrack;
  Ref<VirtualCamera> found_;
  TimelineTrack* followed_ = nullptr;
};

// Moves the bound camera from shot to shot: a cut, or a ride where two clips overlap.
class ShotTrack final : public TimelineTrack {
 public:
  void mix(const Ref<Tracked>& bound) override;
};

}  // namespace platform
