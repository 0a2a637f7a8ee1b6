/*
 * Plays a timeline's clips on the object a track is bound to: a pose and single numbers, whether
 * it is shown, a light's colour or the aim of beams. Each mix() resolves the binding with
 * boundNode() and works out one result from the clips. AnimationTrack alone keeps state between
 * calls: prepare() lists the numbers its clips move and gives each clip indices into that list,
 * which move() needs to sum weighted values before mix() writes them.
 */
#include "platform/timeline/tracks.h"

#include "platform/models/beams.h"
#include "platform/models/light.h"

KNOWN(platform::AnimationClip)
KNOWN(platform::AnimationTrack)
KNOWN(platform::ActivationTrack)
KNOWN(platform::LightClip)
KNOWN(platform::LightTrack)
KNOWN(platform::BeamClip)
KNOWN(platform::BeamTrack)

namespace platform {

Ref<Node> boundNode(const Ref<Tracked>& bound) {
  if (auto component = bound.as<Component>()) return &component->node();
  return bound.as<Node>();
}

// ---------------------------------------------------------------- animation

void AnimationClip::built(Director&) {
  read_ = motion.empty() ? nullptr : Motion::get(motion);
  values_.clear();
}

double AnimationClip::length() const {
  double length = read_ ? read_->length : 0;
  // The last key is taken as the latest, so keys must be in order of time. A motion of 1.5 with a
  // last key at 2 gives 2.
  for (auto& one : track)
    if (!one.keys.empty()) length = std::max<double>(length, one.keys.back().x);
  return length;
}

void AnimationTrack::built(Director&) {
  // Puts the first values back while the object is still known; otherwise the next prepare() would
  // read an animated value as the one to begin from.
  for (Value& value : values_)
    if (value.value.set && object_) value.value.set(value.atFirst);
  object_ = nullptr;
  pose_ = {};
  values_.clear();
}

// Looks up what its clips move on the object.
void AnimationTrack::prepare(const Ref<Node>& object) {
  object_ = object;
  pose_ = Pose(*object);
  values_.clear();
  // Clips that move the same property of the same object share one entry, so that their weights
  // blend.
  std::map<std::string, int> known;
  for (TimelineClip* one : clips()) {
    auto* clip = dynamic_cast<AnimationClip*>(one);
    if (!clip) continue;
    clip->values_.clear();
    for (auto& track : clip->track) {
      auto [place, added] =
          known.try_emplace(track.object + ":" + track.property, static_cast<int>(values_.size()));
      // Stored for repeated names too, since move() pairs values_[i] with track[i].
      clip->values_.push_back(place->second);
      if (!added) continue;
      Value& value = values_.emplace_back();
      Ref<Node> moved = track.object.empty() ? object : object->find(track.object);
      // An object that isn't found leaves its entry without a setter; mix() skips it and the
      // indices stay right.
      if (moved) value.value = bindAnimatedValue(track.property, *moved);
      if (value.value.get) value.atFirst = value.value.get();
    }
  }
}

// The clip that holds while none plays.
const AnimationClip* AnimationTrack::resting() const {
  const TimelineClip* rests = nullptr;
  for (const TimelineClip* clip : clips()) {
    // The clip that ended last wins or, before any has ended, the one that starts first. With
    // clips from 1 to 2 and 5 to 6, times 0 and 3 give the first, time 7 the second.
    bool isOver = clip->end <= now();
    if (!rests || (isOver && (rests->end > now() || clip->end >= rests->end)) ||
        (!isOver && rests->end > now() && clip->start < rests->start))
      rests = clip;
  }
  return dynamic_cast<const AnimationClip*>(rests);
}

void AnimationTrack::move(const AnimationClip& clip, double time, float weight, float& sum) {
  if (double length = clip.length(); clip.loop && length > 0) time = std::fmod(time, length);
  auto at = static_cast<float>(time);
  if (clip.read_ && clip.from.empty()) {
    // The share is of the weights so far: 0.25 and then 0.75 are added with 1 and 0.75. Motions
    // that begin at a bone stay out of this sum.
    sum += weight;
    pose_.add(*clip.read_, at, weight / sum);
  } else if (clip.read_) {
    pose_.add(*clip.read_, at, weight, clip.from);
  }
  for (std::size_t i = 0; i < clip.values_.size(); ++i) {
    Value& value = values_[clip.values_[i]];
    value.sum += clip.track[i].at(at) * weight;
    value.weight += weight;
  }
}

void AnimationTrack::mix(const Ref<Tracked>& bound) {
  Ref<Node> object = boundNode(bound);
  if (!object) return;
  if (object_ != object) prepare(object);
  float sum = 0;
  bool moves = false;
  for (bool isOver : {false, true})  // those that lie over others come last
    for (const TimelineClip* one : clips()) {
      if (one->weight() <= 0) continue;
      auto* clip = dynamic_cast<const AnimationClip*>(one);
      if (!clip || clip->from.empty() == isOver) continue;
      move(*clip, clip->time(), clip->weight(), sum);
      moves = true;
    }
  if (const AnimationClip* clip = moves ? nullptr : resting()) move(*clip, clip->time(), 1, sum);
  pose_.apply();
  for (Value& value : values_) {
    float weight = std::exchange(value.weight, 0), wanted = std::exchange(value.sum, 0);
    if (weight <= 0 || !value.value.set) continue;
    // Below full weight the first value fills the rest: 8 at weight 0.25 over a first value of 4
    // gives 2 + 3 = 5. From 1 upwards it is the weighted average.
    value.value.set(weight < 1 ? wanted + value.atFirst * (1 - weight) : wanted / weight);
  }
}

// ---------------------------------------------------------------- others

void ActivationTrack::mix(const Ref<Tracked>& bound) {
  Ref<Node> object = boundNode(bound);
  bool shown = std::ranges::any_of(clips(), &TimelineClip::playing);
  if (object && object->active() != shown) object->setActive(shown);
}

void LightTrack::mix(const Ref<Tracked>& bound) {
  Ref<Node> object = boundNode(bound);
  auto light = object ? object->component<Light>() : nullptr;
  if (!light) return;
  Color color{0, 0, 0, 0};
  for (const TimelineClip* one : clips())
    if (auto* clip = one->weight() > 0 ? dynamic_cast<const LightClip*>(one) : nullptr) {
      float weight = clip->weight();
      // White is mixed in before weight and strength: 0.2 with white 0.5 becomes 0.6, then weight
      // 0.5 and strength 3 make it 0.9. Alpha takes the weight alone.
      auto mixed = [&](float part) { return glm::mix(part, 1.f, clip->white) * weight * clip->strength; };
      color.r += mixed(clip->color.r), color.g += mixed(clip->color.g), color.b += mixed(clip->color.b);
      color.a += clip->color.a * weight;
    }
  back ? light->setBack(color) : light->setColor(color);
}

void BeamTrack::mix(const Ref<Tracked>& bound) {
  Ref<Node> object = boundNode(bound);
  if (!object) return;
  std::vector<Beams::Aim> aims;
  for (const TimelineClip* one : clips())
    if (auto* clip = one->weight() > 0 ? dynamic_cast<const BeamClip*>(one) : nullptr)
      aims.push_back({clip->aim, clip->after, clip->weight()});
  for (auto& beams : object->componentsBelow<Beams>(true)) beams->turn(aims, now());
}

}  // namespace platform
