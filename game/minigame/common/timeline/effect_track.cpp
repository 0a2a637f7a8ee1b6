/*
 * Steps a particle effect by hand to match the timeline, also when that skips or rewinds. Building
 * the graph clears the clips and decides from the cut's outcome whether the track plays. In each
 * frame mix() hands the effect to the clips, switches it on or off, places it by their weights and
 * lets the playing clips step it. The track writes began_ and shown_ into its clips so that they
 * count from a common start; obsolete clips go by their own time instead.
 */
#include "game/minigame/common/timeline/effect_track.h"

#include <glm/gtc/quaternion.hpp>

#include "game/minigame/common/timeline/acting_cut.h"
#include "platform/timeline/tracks.h"

KNOWN(VexaTimelineEffectTrack)
KNOWN(VexaTimelineEffectClip)

using platform::Quat;
using platform::Vec3;

// ---------------------------------------------------------------- a clip

void VexaTimelineEffectClip::built(platform::Director& director) {
  place_ = m_position.empty() ? nullptr : director.reference(m_position);
  effect_ = nullptr;
  particles_.clear();
  shown_ = began_ = 0;
  starts_ = false;
}

// The first one counts for as long as the graph lives.
void VexaTimelineEffectClip::take(const Node& effect) {
  if (effect_ || !effect) return;
  effect_ = effect;
  for (auto& found : effect->componentsBelow<platform::ParticleSystem>(true)) {
    // A system below one already kept is left out, as it moves with the upper one and would
    // otherwise be stepped twice. This relies on upper nodes being found before lower ones.
    bool isMoved =
        std::ranges::any_of(particles_, [&](auto& above) { return found->node().isBelow(above->node()); });
    if (!isMoved && (m_obsolete || particles_.empty())) particles_.push_back(found);
  }
}

void VexaTimelineEffectClip::step(double seconds, bool fromStart) {
  for (auto& particles : particles_)
    if (particles) particles->stepByHand(static_cast<float>(seconds), fromStart);
}

void VexaTimelineEffectClip::reset(double seconds) { step(seconds, true); }

void VexaTimelineEffectClip::hang() {
  effect_->setActive(true);
  if (place_) effect_->setParent(place_, false);
}

void VexaTimelineEffectClip::begin() {
  starts_ = true;
  if (!effect_) return;
  if (m_obsolete) hang();
  reset(0);
}

void VexaTimelineEffectClip::ended() {
  if (m_obsolete && effect_) effect_->setActive(false);
  starts_ = false;
}

void VexaTimelineEffectClip::show(const Node& effect, double now) {
  constexpr double kJump = 0.2, kShortest = 1 / 240.;
  take(effect);
  if (m_obsolete) {
    if (starts_ || time() == 0) hang(), starts_ = true;
    double since = time() - std::exchange(shown_, time());
    // Going back in time counts as a step of 0.
    return step(std::max(since, 0.), std::exchange(starts_, false));
  }
  double played = now - began_, since = played - shown_;
  // After going back, or more than 0.2 seconds ahead, the effect is played anew: from 1 to 1.5, it
  // restarts and runs for 1.5 seconds. Steps of up to 1/240 return without storing shown_, so they
  // add up until they are long enough.
  if (since < 0 || since > kJump)
    reset(played);
  else if (since > kShortest)
    step(since);
  else
    return;
  shown_ = played;
}

// ---------------------------------------------------------------- the track

void VexaTimelineEffectTrack::built(platform::Director& director) {
  valid_ = true;
  shown_ = 0;
  auto cut = director.component<ActingCut>();
  const std::string& whole = name();
  // "A_smoke_OK" gives the role "A" and the ending "OK". A name without an underscore serves as
  // both.
  std::string role = whole.substr(0, whole.find('_')), last = whole.substr(whole.rfind('_') + 1);
  if (!cut || role.size() != 1 || !ActingCut::isRole(role[0])) return;
  bool failed = cut->outcomeOf(role[0]) == ActingCut::Outcome::NG;
  // "OK" plays for every outcome but NG, and "NG" for that one alone; other endings play either
  // way.
  valid_ = !(last == "OK" && failed) && !(last == "NG" && !failed);
}

void VexaTimelineEffectTrack::mix(const platform::Ref<platform::Tracked>& bound) {
  constexpr double kJump = 1;
  auto effect = bound.as<platform::Node>();
  std::vector<Clip*> all;
  for (auto* one : clips())
    if (auto* clip = dynamic_cast<Clip*>(one)) all.push_back(clip);
  if (!valid_ || !effect || all.empty()) return;

  // Has to precede appears(), which uses the last clip's effect_ without a check.
  for (Clip* clip : all) clip->take(effect);
  bool isPlaying = std::ranges::any_of(all, [](Clip* clip) { return clip->weight() > 0; });
  bool jumps = now() - shown_ > kJump;
  if (appears(*all.back(), isPlaying) || jumps) {
    if (jumps) all.back()->reset(0);
    for (Clip* clip : all) clip->began_ = now(), clip->shown_ = 0;
  }
  // Comes before show(), so that the particles are stepped with the effect already at this frame's
  // place.
  place(all, effect);
  shown_ = now();
  for (Clip* clip : all)
    if (clip->playing()) clip->show(effect, now());
}

// Shows the effect while a clip plays. True when it has just appeared.
bool VexaTimelineEffectTrack::appears(Clip& last, bool isPlaying) {
  constexpr double kStart = 0.02;  // the timeline is at its beginning again
  if (last.m_obsolete) return false;
  if (last.effect_->active() != isPlaying) {
    last.effect_->setActive(isPlaying);
    if (isPlaying) last.reset(0);
    return isPlaying;
  }
  if (isPlaying && now() < kStart) {
    last.reset(now());
    last.began_ = last.shown_ = now();
  }
  return false;
}

// Between the places of its clips, by their weights.
void VexaTimelineEffectTrack::place(const std::vector<Clip*>& clips,
                                    const platform::Ref<platform::Node>& effect) const {
  constexpr float kWhole = 0.9999f;
  Vec3 sum(0), size(1);
  Quat first(1, 0, 0, 0), other = first;
  float share = 0;
  for (const Clip* clip : clips) {
    if (clip->m_obsolete || !clip->place_ || clip->weight() <= 0) continue;
    // Weights of 0.75 at x = 0 and 0.25 at x = 8 give x = 2. They should sum to 1, or the place is
    // drawn towards the origin.
    sum += clip->place_->position() * clip->weight();
    if (share == 0)
      first = clip->place_->rotation(), size = clip->place_->scale(), share = clip->weight();
    else
      other = clip->place_->rotation();
  }
  if (share == 0) return;
  effect->setPosition(sum);
  if (share > kWhole) {
    effect->setRotation(first);
    effect->setLocalScale(size);
  } else {
    // A quaternion and its negative are the same rotation, so the sign is chosen to blend the
    // short way round.
    effect->setRotation(glm::normalize(glm::lerp(other, glm::dot(other, first) < 0 ? -first : first, share)));
  }
}
