/*
 * Works out where a clip stands and how much it counts at a given moment; a plain track mixes
 * nothing.
 */
#include "platform/timeline/timeline.h"

KNOWN(platform::TimelineClip)
KNOWN(platform::ScriptTrack)

namespace platform {

void TimelineClip::moveTo(double now) {
  time_ = (std::clamp(now, start, end) - start) * speed + offset;
  weight_ = now >= start && now < end ? 1.f : 0.f;
  if (weight_ == 0) return;
  // The smaller ramp counts: with both blends at 1 second, a clip from 0 to 4 weighs 0.5 at 3.5.
  if (blendIn_ > 0) weight_ = std::min(weight_, static_cast<float>((now - start) / blendIn_));
  if (blendOut_ > 0) weight_ = std::min(weight_, static_cast<float>((end - now) / blendOut_));
}

void TimelineTrack::mix(const Ref<Tracked>&) {}

}  // namespace platform
