/*
 * Moves timelines on and tells their clips when to begin, work and end. Once a frame
 * `Directors::step` advances the directors that play by themselves; `step` sets the time and
 * `evaluate` brings the clips in line with it. Clips and tracks are called in the middle of these
 * walks and may call back into the director. Therefore `endClips` raises `graph_`, `tell` compares
 * it after each call, and `evaluate` stops at once when it has changed.
 */
#include "platform/timeline/director.h"

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/core/tree.h"

KNOWN(platform::Director)

namespace platform {

struct Directors {
  static std::vector<Director*>& all() {
    // Never deleted, so the list is still there for a director that is switched off while the
    // program ends.
    static std::vector<Director*>& directors = *new std::vector<Director*>;
    return directors;
  }
  static void step() {
    // Walks by index and asks for the size each time, because a step may switch on further
    // directors and the list may grow. Those switched off meanwhile are null and are swept out
    // afterwards.
    for (std::size_t i = 0; i < all().size(); ++i)
      if (Director* director = all()[i]; director && !director->manual_ && director->playing_)
        director->step(Clock::delta() * director->speed_);
    std::erase(all(), nullptr);
  }
};

namespace {

const LoopStep kStep(Phase::Animation, 0, Directors::step);  // before the animators
const bool kReset = (Loop::atReset([] { Directors::all().clear(); }), true);

// A step forwards that is shorter than this takes clips along that lie wholly within it. A longer one is a
// jump.
constexpr double kJump = 1;

// Parents come before their children. This order decides which of two tracks with one name is
// found, and which is played first.
void collect(const Node& node, std::vector<TimelineTrack*>& tracks) {
  if (auto track = node.component<TimelineTrack>()) tracks.push_back(track.get());
  for (Node* child : node.children()) collect(*child, tracks);
}

}  // namespace

// ---------------------------------------------------------------- life

void Director::awake() {
  // A timeline that was set before has its copy already, perhaps with bindings, and is left alone.
  if (timeline_ && !root_) setTimeline(timeline_);
  playing_ = playsAtOnce_;
}

void Director::enable() { Directors::all().push_back(this); }

void Director::disable() {
  std::ranges::replace(Directors::all(), this, nullptr);  // the list may be walked right now
  endClips();
}

void Director::step(float seconds) {
  double next = time_ + seconds;
  // Stops at the end first, so that the last clips are played out before a loop begins again. With
  // a duration of 10, a step of 0.2 from 9.9 shows 10 and then 0.1.
  time_ = std::min(next, duration_);
  evaluate();
  if (next < duration_) return;
  if (!loops_ || duration_ <= 0) return pause();
  time_ = std::fmod(next, duration_);
  // `evaluate` wants a skipped clip to start after the last time shown, which a start at 0 only
  // does if that time is below 0. If a call has cut off what plays, `shown_` is empty and stays
  // so.
  if (shown_) shown_ = -1e-9;  // also short clips at the very beginning count
  evaluate();
}

void Director::stop() {
  endClips();
  playing_ = false;
  time_ = 0;
}

// ---------------------------------------------------------------- what it plays

void Director::setTimeline(const Ref<Node>& timeline) {
  endClips();
  if (root_) retire(std::move(root_));  // one of its clips may be calling
  // These point into the old copy.
  tracks_.clear();
  time_ = duration_ = 0;
  timeline_ = timeline;
  if (!timeline) return;
  root_ = Tree::makeTemplate(timeline->name());
  collect(*Node::copy(timeline, root_.get()), tracks_);
  build();
}

TimelineTrack* Director::track(std::string_view name) const {
  auto found = std::ranges::find(tracks_, name, &TimelineTrack::name);
  return found == tracks_.end() ? nullptr : *found;
}

bool Director::bind(std::string_view name, const Ref<Tracked>& object) {
  TimelineTrack* found = track(name);
  // Binding to none counts too: `isBound_` keeps `findTarget` from looking for an object by name.
  if (found) found->bound_ = object, found->isBound_ = true;
  return found;
}

Ref<Node> Director::reference(const std::string& key) const {
  // An entry wins even if it holds none; only a key without an entry is looked up among the
  // children.
  auto found = references_.find(key);
  return found != references_.end() ? found->second : key.empty() ? Ref<Node>() : node().find(key);
}

void Director::rebuild() {
  endClips();
  build();
}

// Reads the clips' times anew, as somebody may have changed them.
void Director::build() {
  built_ = false;
  duration_ = 0;
  for (TimelineTrack* track : tracks_) {
    track->clips_.clear();
    for (Node* child : track->node().children())
      if (auto clip = child->component<TimelineClip>()) track->clips_.push_back(clip.get());
    // Sorted only to find overlaps. `clips_` keeps the order of the children, in which the clips
    // are called.
    std::vector<TimelineClip*> byTime = track->clips_;
    std::ranges::stable_sort(byTime, {}, &TimelineClip::start);
    for (std::size_t i = 0; i < byTime.size(); ++i) {
      TimelineClip& clip = *byTime[i];
      clip.blendIn_ = clip.easeIn, clip.blendOut_ = clip.easeOut;
      duration_ = std::max(duration_, clip.end);
      if (i == 0) continue;
      // Clips from 0 to 4 and from 3 to 7 share 1 second, so the first fades out and the second
      // fades in for at least that long. The smaller end counts, as a clip may lie wholly within
      // the one before.
      auto shared = static_cast<float>(std::min(byTime[i - 1]->end, clip.end) - clip.start);
      if (shared <= 0) continue;
      byTime[i - 1]->blendOut_ = std::max(byTime[i - 1]->blendOut_, shared);
      clip.blendIn_ = std::max(clip.blendIn_, shared);
    }
  }
}

void Director::findTarget(TimelineTrack& found) const {
  TimelineTrack* source = found.target.empty() ? nullptr : track(found.target);
  // A target that names another track makes that one the source. A track can't be its own source;
  // its target is then looked up as an object.
  found.source_ = source != &found ? source : nullptr;
  if (!found.isBound_ && !found.target.empty() && !found.source_) found.bound_ = node().find(found.target);
}

// ---------------------------------------------------------------- playing

// Runs one call of a clip or track. False when it has cut off what plays: nothing more may be told then.
template <class Call>
bool Director::tell(const Component& who, Call&& call) {
  int graph = graph_;
  guarded(call, "a timeline", who);
  return graph == graph_;
}

void Director::endClips() {
  ++graph_;
  shown_.reset();
  // Keeps the copy alive while its clips are told, since `ended` may set another timeline. The
  // lists are copied for the same reason.
  auto held = root_;
  for (TimelineTrack* track : std::vector(tracks_))
    for (TimelineClip* clip : std::vector(track->clips_))
      if (std::exchange(clip->playing_, false)) guarded([&] { clip->ended(); }, "a timeline", *clip);
}

void Director::evaluate() {
  if (!root_ || !isActive()) return;
  auto held = root_;
  // Without an earlier evaluation both times are equal, so this is no step and no clip counts as
  // skipped.
  double now = time_, before = shown_.value_or(now);
  shown_ = now;
  bool isStep = now > before && now - before < kJump;

  // Targets are found track by track, so when an early track is told, later ones may not have
  // theirs yet.
  if (!std::exchange(built_, true))
    for (TimelineTrack* track : tracks_) {
      findTarget(*track);
      if (!tell(*track, [&] { track->built(*this); })) return;
      for (TimelineClip* clip : track->clips_)
        if (!tell(*clip, [&] { clip->built(*this); })) return;
    }

  // What is over ends first, then the new begins.
  for (TimelineTrack* track : tracks_) {
    track->now_ = now;
    for (TimelineClip* clip : track->clips_) {
      clip->moveTo(now);
      // The end is not part of a clip: at 4, one from 2 to 4 ends and one from 4 to 6 begins.
      if (!clip->playing_ || (track->enabled() && now >= clip->start && now < clip->end)) continue;
      clip->playing_ = false;
      if (!tell(*clip, [&] { clip->ended(); })) return;
    }
  }
  for (TimelineTrack* track : tracks_)
    for (TimelineClip* clip : track->clips_) {
      if (!track->enabled() || clip->playing_) continue;
      bool isInside = now >= clip->start && now < clip->end;
      // A step from 1.0 to 1.1 passes over a clip from 1.02 to 1.08, which then begins and ends at
      // once, without `prepare` or `process`.
      bool isSkipped = isStep && clip->start > before && clip->end <= now;
      if (!isInside && !isSkipped) continue;
      clip->playing_ = true;
      if (!tell(*clip, [&] { clip->begin(); })) return;
      if (isInside) continue;
      clip->playing_ = false;
      if (!tell(*clip, [&] { clip->ended(); })) return;
    }

  for (TimelineTrack* track : tracks_)
    for (TimelineClip* clip : track->clips_)
      if (clip->playing_ && !tell(*clip, [&] { clip->prepare(); })) return;
  for (TimelineTrack* track : tracks_) {
    if (!track->enabled()) continue;
    for (TimelineClip* clip : track->clips_)
      if (clip->playing_ && !tell(*clip, [&] { clip->process(track->bound()); })) return;
    // Called also when no clip of the track plays.
    if (!tell(*track, [&] { track->mix(track->bound()); })) return;
  }
}

}  // namespace platform
