/*
 * Shows how each role did while a cut plays, and passes it on to the film. The track calls `show`
 * for its playing clips: the first call makes the marker appear and reports the outcome, later
 * ones shrink and move it, and past half-time one photo goes to the cut. Clips find their cut on
 * the director's object when they are built and reach the film through its `m_parent`, so without
 * a parent only the marker itself is shown.
 */
#include "game/minigame/drama/cuts/cut_tracks.h"

#include "game/chara/camera/camera_low_resolution.h"
#include "game/minigame/drama/cuts/acting_film.h"
#include "platform/core/rect.h"

KNOWN(VexaActionCallbackTrack)
KNOWN(VexaActionCallbackClip)
KNOWN(VexaTimelineAlignmentTrack)
KNOWN(VexaTimelineAlignmentClip)

using platform::Vec3;
using Outcome = TimelineManagerActionEx::Outcome;

namespace {

std::string without(std::string text, std::string_view part) {
  for (std::size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, part.size());
  return text;
}

const char* wordFor(Outcome outcome) {
  switch (outcome) {
    case Outcome::EXCELLENT: return "EXCELLENT";
    case Outcome::GOOD: return "SUCCESS";
    case Outcome::OK: return "OK";
    default: return "NG";
  }
}

}  // namespace

void VexaActionCallbackClip::built(platform::Director& director) {
  _mng = director.component<TimelineManagerAction>();
  cut_ = director.component<TimelineManagerActionEx>();
}

void VexaActionCallbackClip::begin() {
  // A film on the director's own object goes first, then the parent of the cut; with neither,
  // nothing is told.
  if (auto film = _mng || !cut_ ? _mng : cut_->m_parent) film->callbacks()("SCORE", "");
}

// ---------------------------------------------------------------- markers

std::string VexaTimelineAlignmentTrack::roleOf(const std::string& track) {
  // "LockA_OK" is cut to "LockA" and then to "A". A name without an underscore is taken whole.
  return without(track.substr(0, track.find('_')), "Lock");
}

void VexaTimelineAlignmentTrack::mix(const platform::Ref<platform::Tracked>& bound) {
  for (auto* one : clips())
    if (auto* clip = one->playing() ? dynamic_cast<VexaTimelineAlignmentClip*>(one) : nullptr)
      clip->show(bound.as<platform::Node>(), name());
}

void VexaTimelineAlignmentClip::built(platform::Director& director) {
  m_mng = director.component<TimelineManagerActionEx>();
  m_captured = false;
  marker_ = nullptr;
}

void VexaTimelineAlignmentClip::show(const Node& bound, const std::string& track) {
  constexpr float kLarge = 1.3f, kQuick = 5;  // it shrinks into its place
  constexpr float kSame = 0.001f;
  auto film = m_mng ? m_mng->m_parent : nullptr;
  if (film && film->_fullMovie) return;
  if (!marker_) marker_ = bound;
  if (!marker_) return;
  // A hidden marker means that this clip has just begun. `appear` shows it and `ended` hides it
  // again, so each outcome is reported once per showing.
  if (!marker_->active()) appear(track);
  auto now = static_cast<float>(time());
  // The scale is 1.3 at first, 1.15 after a tenth of a second and 1 from a fifth on.
  marker_->setLocalScale(Vec3(glm::mix(kLarge, 1.f, std::min(now * kQuick, 1.f))));
  // During a skip the film takes the photos itself at its prepared points; going on here would add
  // them a second time.
  if (!film || film->IsSkip()) return;
  if (!m_captured && time() > duration() * 0.5) takePhoto(track);
  bool moves = glm::any(glm::greaterThanEqual(glm::abs(position2), Vec3(kSame)));
  if (!debug && moves)
    marker_->setLocalPosition(
        glm::mix(position, position2, FadeCurve.at(now / static_cast<float>(duration()))));
}

void VexaTimelineAlignmentClip::appear(const std::string& track) {
  constexpr float kUsual = 256;
  auto film = m_mng ? m_mng->m_parent : nullptr;
  if (film && film->m_actMng) {
    std::string role = without(track, "Lock");
    bool isRole = role.size() == 1 && ActingCut::isRole(role[0]);
    Outcome outcome = isRole ? m_mng->outcomeOf(role[0]) : Outcome::NG;
    if (isRole) surround(role, outcome);
    // The film is told who the idol is, not whom she plays: if C plays the role "B", it gets "C".
    if (auto actor = film->m_actMng->GetActor(role)) film->callbacks()(actor->m_baseId, wordFor(outcome));
  }
  marker_->setActive(true);
  auto cursor = marker_->find("cursor");
  if (auto* rect = cursor ? cursor->rect() : nullptr)
    rect->setSizeDelta(platform::Vec2(m_size > 0 ? m_size : kUsual));
  if (!debug) marker_->setLocalPosition(position);
}

// With light, if she did well.
void VexaTimelineAlignmentClip::surround(const std::string& role, Outcome outcome) {
  constexpr Vec3 kAbove{0, 0.6f, 0};
  if (outcome < Outcome::GOOD || m_kirakira) return;
  auto actor = m_mng->actorOf(role[0]);
  auto pelvis = actor ? actor->find("scale/j_pelvis_c") : nullptr;
  if (!pelvis || !(m_kirakira = m_mng->m_parent->GenerateEffect(outcome == Outcome::EXCELLENT))) return;
  m_kirakira->setParent(pelvis, false);
  m_kirakira->setLocalPosition(Vec3(0));
  // The light is first put on the pelvis and then raised in world space, so it is above her
  // however the bone is turned.
  m_kirakira->setPosition(m_kirakira->position() + kAbove);
}

void VexaTimelineAlignmentClip::takePhoto(const std::string& track) {
  // Set before the camera is looked for, so a clip tries only once, even if there is no picture to
  // be had.
  m_captured = true;
  auto film = m_mng->m_parent;
  if (m_mng->m_cam && film->GetCameraLowResComp())
    m_mng->AddRenderTexture(film->GetCaptureImage(), VexaTimelineAlignmentTrack::roleOf(track));
}

void VexaTimelineAlignmentClip::ended() {
  if (marker_) marker_->setActive(false);
  if (m_kirakira) m_kirakira->remove();
  m_kirakira = nullptr;
}
