/*
 * Works out where the camera stands from the shots that play. At each evaluation `ShotTrack::mix`
 * collects the weighted shots and hands them to the rig on the bound object. In `lateUpdate` the
 * rig asks each virtual camera for its view, blends the views and moves its own object there.
 */
#include "platform/timeline/shots.h"

#include <glm/gtc/quaternion.hpp>

#include "platform/render/camera.h"
#include "platform/render/glow.h"
#include "platform/timeline/director.h"
#include "platform/timeline/tracks.h"

KNOWN(platform::VirtualCamera)
KNOWN(platform::CameraRig)
KNOWN(platform::ShotClip)
KNOWN(platform::ShotTrack)

namespace platform {
namespace {

// With z along that way and y upwards.
Quat towards(Vec3 way) {
  if (glm::length(way) < 1e-5f) return {1, 0, 0, 0};
  Vec3 z = glm::normalize(way), right = glm::cross(Vec3(0, 1, 0), z);
  // Straight up or down there is no sideways direction to derive, so the world's x axis serves.
  Vec3 x = glm::length(right) < 1e-5f ? Vec3(1, 0, 0) : glm::normalize(right);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

}  // namespace

VirtualCamera::View VirtualCamera::view(double seconds, const Ref<Node>& subject, float hand) const {
  View view{node().position(), node().rotation(), fieldOfView_, blur_};
  // Only the place on the ground is added, so the camera doesn't rise with a subject that jumps.
  if (subject) view.place += Vec3(subject->position().x, 0, subject->position().z);
  constexpr float kFar = 6;  // a long shot comes back before the drift has led it away
  // Has to come before the turn is changed below, as the drift follows the camera's own axes. It
  // starts at full speed, is 0.995 times the drift after 1 second and at most 6 times, after about
  // 9.4 seconds.
  view.place += view.turn * (drift_ * kFar * std::sin(static_cast<float>(seconds) / kFar));
  if (target_)
    view.turn = towards(target_->position() - view.place);
  else if (subject)
    view.turn = towards(subject->position() + Vec3(0, height_, 0) - view.place);
  auto sway = [&](double period) {
    return hand * std::sin(static_cast<float>(seconds / period * 2 * glm::pi<double>()));
  };
  // In degrees. The periods differ, so the movement doesn't soon repeat; with `hand` at 0 only the
  // roll is left.
  Vec3 leant(0.25f * sway(3.1) + 0.15f * sway(1.7), 0.30f * sway(4.3), roll_ + 0.35f * sway(5.9));
  view.turn = view.turn * Quat(glm::radians(leant));
  return view;
}

void CameraRig::lateUpdate() {
  float sum = 0;
  VirtualCamera::View mixed;
  for (const Shot& shot : shots_) {
    if (!shot.camera || shot.weight <= 0) continue;
    VirtualCamera::View view = shot.camera->view(shot.time, shot.subject, hand_);
    sum += shot.weight;
    // The share in the sum so far makes a weighted mean: weights of 0.25, 0.25 and 0.5 give shares
    // of 1, 0.5 and 0.5. The first share is 1, so the defaults of `mixed` never show through.
    float share = shot.weight / sum;
    mixed.place = glm::mix(mixed.place, view.place, share);
    mixed.turn = glm::slerp(mixed.turn, view.turn, share);
    mixed.fieldOfView = glm::mix(mixed.fieldOfView, view.fieldOfView, share);
    mixed.blur = glm::mix(mixed.blur, view.blur, share);
  }
  if (sum == 0) return;
  node().setPosition(mixed.place);
  node().setRotation(mixed.turn);
  if (auto camera = component<Camera>()) camera->setFieldOfView(mixed.fieldOfView);
  if (auto glow = component<Glow>()) glow->setBlur(mixed.blur);
}

void ShotClip::built(Director& director) {
  Ref<Node> object = director.reference(camera.empty() ? node().name() : camera);
  found_ = object ? object->component<VirtualCamera>() : nullptr;
  // Keeps the track and not its object, since `mix` asks for what is bound each time.
  followed_ = subject.empty() ? nullptr : director.track(subject);
}

void ShotTrack::mix(const Ref<Tracked>& bound) {
  Ref<Node> object = boundNode(bound);
  if (!object) return;
  auto rig = object->component<CameraRig>();
  if (!rig) rig = object->add<CameraRig>();
  std::vector<CameraRig::Shot> shots;
  for (const TimelineClip* one : clips())
    if (auto* clip = one->weight() > 0 ? dynamic_cast<const ShotClip*>(one) : nullptr)
      shots.push_back({clip->found_, clip->followed_ ? boundNode(clip->followed_->bound()) : Ref<Node>(),
                       clip->time(), clip->weight()});
  // Between clips the rig keeps its last shots, so the camera doesn't jump away in a gap.
  if (!shots.empty()) rig->show(std::move(shots));
}

}  // namespace platform
