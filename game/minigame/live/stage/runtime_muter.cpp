/*
 * Follows trackName from frame to frame and, when it changes, has Activate switch the timeline's
 * tracks. Nothing happens before Init, which turns all listed tracks off and applies the current
 * name at once. The camera is driven by its animator for MainEx and by its rig for other tracks.
 */
#include "game/minigame/live/stage/runtime_muter.h"

#include "platform/animation/animator.h"
#include "platform/core/log.h"
#include "platform/render/camera.h"
#include "platform/timeline/shots.h"

KNOWN(VexaRuntimeMuter)

namespace {

constexpr const char* kAnimated = "MainEx";

}  // namespace

void VexaRuntimeMuter::awake() {
  if (auto camera = componentBelow<platform::Camera>(true)) m_camera = &camera->node();
}

int VexaRuntimeMuter::FindTrack(const std::string& name) const {
  if (!director()) return -1;
  auto& tracks = director()->tracks();
  auto found = std::ranges::find(tracks, name, &platform::TimelineTrack::name);
  return found == tracks.end() ? -1 : static_cast<int>(found - tracks.begin());
}

// A track must be both listed in m_tracks and present in the timeline.
bool VexaRuntimeMuter::takesPart(const std::string& track) const {
  return std::ranges::find(m_tracks, track) != m_tracks.end() && FindTrack(track) >= 0;
}

void VexaRuntimeMuter::attach(const std::string& track, bool attached) {
  if (!track.empty() && FindTrack(track) >= 0) director()->track(track)->setEnabled(attached);
}

void VexaRuntimeMuter::Init() {
  for (auto& track : m_tracks) attach(track, false);
  m_current.clear();
  m_before.clear();
  refused_.clear();
  IsInit = true;
  update();
}

void VexaRuntimeMuter::animateCamera(bool animated) {
  if (!m_camera) return;
  if (auto rig = m_camera->component<platform::CameraRig>()) rig->setEnabled(!animated);
  if (auto animator = m_camera->component<platform::Animator>()) animator->setEnabled(animated);
}

bool VexaRuntimeMuter::Activate(const std::string& track) {
  animateCamera(track == kAnimated);
  // MainEx becomes current even if it is refused below. m_before then still names the track that
  // is on, so the next switch can turn it off.
  if (track == kAnimated && m_camera && m_current != kAnimated)
    m_before = std::exchange(m_current, kAnimated);
  if (!takesPart(track)) {
    // Remembering the refused name keeps update from trying and warning again each frame.
    if (std::exchange(refused_, track) != track) platform::Log::warning("can not find " + track);
    return false;
  }
  attach(m_current == kAnimated ? std::exchange(m_before, "") : m_current, false);
  attach(track, true);
  m_current = track;
  refused_.clear();
  return true;
}

void VexaRuntimeMuter::update() {
  if (IsInit && trackName != m_current && trackName != refused_) Activate(trackName);
}
