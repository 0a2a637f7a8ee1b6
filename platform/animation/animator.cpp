/*
 * Advances the active animators once per frame, each a set of layers that play one state at a
 * time. For each layer a step takes the transitions that are due, moves the time on, sets the
 * bound properties and then calls events and end reports; the bones are blended once after the
 * last layer. Triggers and numbers set by game code wait until a step reads them, while play and
 * crossFade enter a state at once. Calls out of a step may start other states or switch animators
 * off, so a layer counts its entries and the code compares that count after calling. Without a
 * controller a standard one accepts any state name and still reports its end.
 */
#include "platform/animation/animator.h"

#include <cmath>
#include <sstream>

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/core/tree.h"

KNOWN(platform::Animator)

namespace platform {

struct Animators {
  static std::vector<Animator*>& all() {
    // Never freed, so an animator that goes while the program exits still finds the list.
    static std::vector<Animator*>& animators = *new std::vector<Animator*>;
    return animators;
  }
  static void step() {
    // Goes by index and reads the size anew, since a call from an animation may enable another
    // animator and make the vector grow. Those switched off meanwhile leave a null behind, which
    // is removed only after the walk.
    for (std::size_t i = 0; i < all().size(); ++i) {
      Animator* animator = all()[i];
      if (!animator || !animator->isActive()) continue;
      float seconds = animator->unscaled ? Clock::unscaledDelta() : Clock::delta();
      guarded([&] { animator->advance(seconds * animator->speed); }, "animation", *animator);
    }
    std::erase(all(), nullptr);
  }
};

namespace {
const LoopStep kStep(Phase::Animation, 10, Animators::step);
// The comma turns the registration into a value, so it runs while the program starts.
const bool kReset = (Loop::atReset([] { Animators::all().clear(); }), true);

// "stance_*" is what this figure does: "stance_a1" for "ch_a1_0000100_bo".
std::string ownMotion(std::string motion, const std::string& figure) {
  // With the figure above, begin is 3 and the next underscore is at 5, which cuts out "a1". In a
  // name without an underscore npos + 1 wraps to 0 and the whole name is used.
  std::size_t star = motion.find('*'), begin = figure.find('_') + 1;
  if (star != std::string::npos)
    motion.replace(star, 1, figure.substr(begin, figure.find('_', begin) - begin));
  return motion;
}
}  // namespace

// ---------------------------------------------------------------- life

void Animator::awake() {
  played_ = standard() ? AnimatorController::standard() : AnimatorController::get(controller);
  if (!played_)
    controller.clear(), played_ = AnimatorController::standard();  // no screen hangs on missing art
  // One entry per layer of the controller: the rest of the code uses the same index for both.
  layers_.resize(played_->layer.size());
}

void Animator::enable() {
  Animators::all().push_back(this);
  if (!std::exchange(switchedOff_, false)) restart();
}

void Animator::disable() {
  // If the node is still active in the tree, only this component was switched off, and the next
  // enable goes on from here. If the node itself is hidden, waiting triggers and numbers are
  // dropped and the next enable restarts.
  switchedOff_ = node().activeInTree();
  if (!switchedOff_) triggers_.clear(), numbers_.clear();
  // The list may be walked right now.
  std::ranges::replace(Animators::all(), this, nullptr);
}

void Animator::restart() {
  // Puts animated properties back to what they were when first bound, before any first state binds
  // them again.
  for (auto& [name, value] : values_)
    if (value.first.set) value.first.set(value.second);
  // The count goes on instead of starting from zero, so a step that is running notices that its
  // state was taken away.
  for (auto& playing : layers_) playing = {.entries = playing.entries + 1};
  pose_ = {};
  // The standard controller enters nothing by itself; it waits for a trigger or a call to play.
  if (standard()) return;
  for (std::size_t layer = 0; layer < layers_.size(); ++layer)
    if (!played_->layer[layer].state.empty())
      enter(static_cast<int>(layer), played_->layer[layer].state.front().name, 0);
}

void Animator::setController(std::string path) {
  controller = std::move(path);
  // Forgotten first, so that the restart below doesn't write back values recorded under the old
  // controller.
  values_.clear();
  triggers_.clear();
  // The layers point into the states of the old controller, so they are emptied before awake
  // replaces it.
  for (Playing& playing : layers_) playing = {.entries = playing.entries + 1};
  awake();
  if (isActive()) restart();
}

// ---------------------------------------------------------------- what game code asks for

// Whoever waits for the end of what nothing starts waits for ever.
void Animator::checkTrigger(std::string_view name) const {
  if (!played_ || standard()) return;
  // It is enough that some layer knows the trigger, even if no transition could take it at the
  // moment.
  for (auto& layer : played_->layer)
    if (std::ranges::find(layer.transition, name, &AnimatorTransition::trigger) != layer.transition.end())
      return;
  Log::error("no trigger " + std::string(name) + " in the animator " + controller + " of " + node().path());
}

void Animator::setTrigger(std::string_view name) {
  checkTrigger(name);
  // Keeps a name in the list once and moves it to the end, so that the last entry is the latest
  // request.
  resetTrigger(name);
  triggers_.emplace_back(name);
}
void Animator::resetTrigger(std::string_view name) { std::erase(triggers_, name); }
void Animator::setInteger(std::string_view name, int value) { numbers_[std::string(name)] = value; }
// Flags share the map with the integers, as 0 and 1.
void Animator::setBool(std::string_view name, bool value) { setInteger(name, value); }
int Animator::integer(std::string_view name) const {
  auto found = numbers_.find(name);
  return found == numbers_.end() ? 0 : found->second;
}

void Animator::play(std::string_view state, int layer, float normalizedTime) {
  enter(layer, state, 0, normalizedTime);
}
void Animator::crossFade(std::string_view state, float seconds, int layer) { enter(layer, state, seconds); }

Animator::Info Animator::current(int layer) const {
  // Reports a trigger that no step has taken yet as if it were playing, at time 0, so that whoever
  // asks right after setting it doesn't see the former state as finished.
  if (standard() && !triggers_.empty()) return {triggers_.back(), {}, 0, 0, false, true};
  if (layer < 0 || layer >= static_cast<int>(layers_.size()) || !layers_[layer].state) return {};
  const Playing& playing = layers_[layer];
  float length = playing.length;
  // A state without length counts as finished. In a loop the time isn't wrapped, so the value
  // passes 1: 2.5 is the middle of the third round.
  return {playing.state->name, playing.state->tag, length, length > 0 ? playing.time / length : 1,
          playing.state->loop, standard()};
}

bool Animator::inTransition(int layer) const {
  return layer >= 0 && layer < static_cast<int>(layers_.size()) && layers_[layer].since < layers_[layer].fade;
}

// ---------------------------------------------------------------- playing

void Animator::advance(float seconds) {
  if (!played_) return;
  for (int layer = 0; layer < static_cast<int>(layers_.size()); ++layer) {
    int before = layers_[layer].entries;
    // One transition may open the way for the next, and in the standard controller this uses up
    // the waiting triggers in order, so just the last one plays on and reports its end.
    while (takeTransition(layer)) {
      if (layers_[layer].entries - before > 16) break;  // transitions in a circle
    }
    // A state entered in this frame is stepped by 0, so its beginning is shown before time runs.
    step(layer, layers_[layer].entries == before ? seconds : 0);
  }
  moveBones();
}

// What was shown before fades out below the new state, layer by layer.
void Animator::moveBones() {
  if (pose_.empty()) return;
  for (std::size_t i = 0; i < layers_.size(); ++i) {
    const Playing& playing = layers_[i];
    const std::string& from = played_->layer[i].from;
    float share = shareOf(playing);
    if (playing.motion) {
      // The held pose goes in at full weight and the motion is blended over it by its share, so
      // the two add up to a complete pose.
      if (share < 1 && playing.before) pose_.addHeld(*playing.before, 1, from);
      // Starts over while the state goes on, and holds where both end.
      float length = playing.motion->length, time = playing.time;
      // A motion of 1 second in a state of 2.5 seconds starts over: at 2.3 it shows 0.3. When both
      // are equally long and the state doesn't loop, the last pose stays.
      bool over = length > 0 && time > length && (playing.state->loop || playing.length > length);
      pose_.add(*playing.motion, over ? std::fmod(time, length) : time, share, from);
    } else if (playing.before && share < 1) {
      // A state without a motion just lets go of the old pose: the held weight falls from 1 to 0
      // and the layers below come through.
      pose_.addHeld(*playing.before, 1 - share, from);
    }
  }
  pose_.apply();
}

bool Animator::takeTransition(int layer) {
  if (standard()) {
    if (triggers_.empty()) return false;
    // Here the trigger's name is also the name of the state to enter.
    std::string name = triggers_.front();
    triggers_.erase(triggers_.begin());
    enter(layer, name, 0);
    return true;
  }
  Info now = current(layer);
  // The first transition in the list whose conditions hold wins, so their order matters.
  for (auto& transition : played_->layer[layer].transition) {
    if (!transition.from.empty() && transition.from != now.name) continue;
    // Measured in lengths of the state: 1 waits until it has played through, 0 doesn't wait.
    if (now.normalizedTime < transition.after) continue;
    if (!transition.flag.empty() && !boolean(transition.flag)) continue;
    if (!transition.unless.empty() && boolean(transition.unless)) continue;
    if (!transition.number.empty() && integer(transition.number) != transition.equals) continue;
    // Asked last because the test uses the trigger up: if another condition fails, it stays for a
    // later frame. Once a layer takes it, the layers after it don't see it.
    if (!transition.trigger.empty() && std::erase(triggers_, transition.trigger) == 0) continue;
    bool conditional = !transition.trigger.empty() || transition.after > 0;
    if (!conditional && transition.to == now.name)
      continue;  // a mere condition doesn't enter again and again
    enter(layer, transition.to, transition.fade);
    return true;
  }
  return false;
}

void Animator::enter(int layer, std::string_view name, float fade, float normalizedTime) {
  if (layer < 0 || layer >= static_cast<int>(layers_.size())) return;
  Playing& playing = layers_[layer];
  const AnimatorState* found = played_->layer[layer].find(name);
  if (!found && !standard()) return Log::error("no animation " + std::string(name) + " for " + node().path());
  if (standard()) {
    // The standard controller plays any name. The state is built inside the layer itself and
    // playing.state points to it there, so the layer must not be copied or moved while it plays.
    playing.own = found ? *found : AnimatorState{};
    playing.own.name = name;
    // Lengths given on this component for a name replace that of the standard state.
    for (Extra& extra : state)
      if (extra.name == name && extra.length > 0) playing.own.length = extra.length;
    found = &playing.own;
  }
  playing.state = found;
  playing.motion = found->motion.empty() ? nullptr : Motion::get(ownMotion(found->motion, node().name()));
  // Made with the first motion, so objects that merely animate properties have no pose.
  if (playing.motion && pose_.empty()) pose_ = Pose(node());
  // A state that kept the default length lasts as long as its motion; any other length is taken as
  // given.
  playing.length =
      playing.motion && found->length == AnimatorState::kLength ? playing.motion->length : found->length;
  playing.time = normalizedTime * playing.length;
  playing.since = 0;
  playing.ended = false;
  // The longer of the two counts, so a state with a fade of its own fades in even when entered
  // with 0.
  playing.fade = std::max(fade, found->fade);
  // Holds what is on screen now, possibly itself halfway through a blend, so an interrupted fade
  // goes on without a jump.
  playing.before = playing.fade > 0 && !pose_.empty() ? std::make_shared<Held>(pose_.shown()) : nullptr;
  ++playing.entries;
  playing.bound.clear();
  for (auto& track : found->track)
    if (AnimatedValue& bound = value(track); bound.set) playing.bound.push_back({&track, bound, bound.get()});
  // Sets the properties at once, so the state shows before the next step. During a fade they start
  // from the values just read into bound.
  pose(playing);
}

AnimatedValue& Animator::value(const AnimatorState::Track& track) {
  // Kept under a key such as "icon:alpha", so states that move the same property share one binding
  // and one original value. What can't be found is kept as an empty binding too, and enter passes
  // over it.
  auto [place, added] = values_.try_emplace(track.object + ":" + track.property);
  if (added) {
    Ref<Node> object = track.object.empty() ? Ref<Node>(&node()) : node().find(track.object);
    if (object) place->second.first = bindAnimatedValue(track.property, *object);
    if (place->second.first.get) place->second.second = place->second.first.get();
  }
  return place->second.first;
}

void Animator::step(int layer, float seconds) {
  Playing& playing = layers_[layer];
  if (!playing.state) return;
  float before = playing.time, length = playing.length;
  playing.time += seconds * playing.state->speed;
  playing.since += seconds;
  // Stops exactly at the length, which the tests for the end here and in fire rely on.
  if (!playing.state->loop) playing.time = std::min(playing.time, length);
  // Comes before the calls, so that whoever is called finds the properties as they are at this
  // time.
  pose(playing);
  if (!fire(layer, before, playing.time)) return;
  // The time stays at the length from now on, so the flag makes sure that the end is reported once
  // per entry.
  if (playing.state->loop || playing.time < length || std::exchange(playing.ended, true)) return;
  // Moves on by itself only if none of those called has started something else in this layer.
  if (callEnd(layer) && !playing.state->next.empty()) enter(layer, playing.state->next, 0);
}

float Animator::shareOf(const Playing& playing) {
  // 0.1 seconds into a fade of 0.4 gives 0.25. Without a fade the new state has the full share at
  // once, and nothing is divided by zero.
  return playing.fade > 0 ? std::min(playing.since / playing.fade, 1.f) : 1;
}

void Animator::pose(Playing& playing) {
  float length = playing.length;
  float time = playing.state->loop && length > 0 ? std::fmod(playing.time, length) : playing.time;
  float share = shareOf(playing);
  for (Bound& bound : playing.bound) bound.value.set(glm::mix(bound.from, bound.track->at(time), share));
}

bool Animator::fire(int layer, float from, float to) {
  int entry = entries(layer);
  auto played = played_;  // holds the events while they are called
  const AnimatorState& now = *layers_[layer].state;
  float length = layers_[layer].length;
  // In a loop each round fires anew.
  int first = 0, last = 0;
  // A step from 0.9 to 1.1 in a loop of length 1 covers the rounds 0 and 1, so an event at 0.95
  // and one at 0.05, now at 1.05, both fire.
  if (now.loop && length > 0) first = static_cast<int>(from / length), last = static_cast<int>(to / length);
  for (int round = first; round <= last; ++round)
    for (auto& event : now.event) {
      float time = event.time + static_cast<float>(round) * length;
      // The range includes its start but not its end, so an event on the border of two frames
      // fires once. An event at the very end would then be missed, as the time stops there; it
      // fires in the step that reaches the length.
      bool atEnd = !now.loop && time >= length && to >= length && from < length;
      if (!atEnd && (time < from || time >= to)) continue;
      node().call(event.call, {event.number, {}});
      // The call has led to another state, so the remaining events no longer apply.
      if (entries(layer) != entry) return false;
    }
  return true;
}

// Whoever waits hears of the end, and those that the template names for this state.
bool Animator::callEnd(int layer) {
  int entry = entries(layer);
  // Copied, since the state may be replaced by one of the calls below.
  std::string name = layers_[layer].state->name;
  if (standard()) node().call("OnAnimationEnd");
  // Walks a copy, as a call may change the list.
  for (Extra& extra : std::vector(state)) {
    std::istringstream calls(extra.name == name ? extra.calls : std::string());
    // The names are separated by spaces and called in turn until one of the calls enters another
    // state. For other states the text is empty and nothing is called.
    for (std::string call; entries(layer) == entry && calls >> call;)
      if (!node().call(call)) Log::error("nothing answers to " + call + " on " + node().path());
  }
  return entries(layer) == entry;
}

}  // namespace platform
