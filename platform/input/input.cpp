/*
 * Gathers events between frames and turns them into one picture per frame. InputFeed fills
 * `waiting`; the loop step moves what is due into `state`, which the getters of Input read. A
 * finger's events stay queued as long as they would hide a phase that no frame has shown yet.
 * Nothing is locked, so feeding and reading must not overlap.
 */
#include "platform/input/input.h"

#include "platform/core/loop.h"
#include "platform/input/input_feed.h"

namespace platform {
namespace {

using enum Touch::Phase;

// Adds the device's number to a touch, whose id is a small one given out here. A finger that is
// over stays for the frame that shows it and is erased at the start of the next.
struct Finger : Touch {
  std::int64_t device;
  bool over() const { return phase == Ended || phase == Cancelled; }
};
struct TouchEvent {
  std::int64_t finger;
  Touch::Phase phase;
  Vec2 position;
  int wait = 0;  // frames after the finger's event before it
};

// What a frame sees, and what waits for the next one.
struct State {
  std::vector<Finger> fingers;
  std::vector<Touch> touches;
  int primary = -1;
  Vec2 pointer{0};
  int wheel = 0;
  bool middleDown = false, escapeDown = false, escapeReleased = false, escapeAnswered = false;
  std::string composition;
  std::vector<EditKey> keys;
  Vec2 textPlace{0};
};
struct Waiting {
  std::vector<TouchEvent> touches;
  std::optional<Vec2> hover;
  // No value means that nothing was sent, while an empty text means that composing has ended.
  std::optional<std::string> composition;
  int wheel = 0;
  bool middleDown = false, escapeDown = false, escapeReleased = false;
  std::vector<EditKey> keys;
};
State state;
Waiting waiting;
bool multiTouch = true, takesText = false;
// The value is of no use: its initializer registers the reset when the program starts.
const bool kReset =
    (Loop::atReset([] { state = {}, waiting = {}, multiTouch = true, takesText = false; }), true);

// The lowest id that is not in use: with 0 and 2 taken it is 1.
int freeId() {
  int id = 0;
  while (std::ranges::any_of(state.fingers, [&](auto& finger) { return finger.id == id; })) ++id;
  return id;
}

// False when the event must wait for a later frame.
bool take(const TouchEvent& event) {
  auto finger = std::ranges::find(state.fingers, event.finger, &Finger::device);
  if (finger == state.fingers.end()) {
    if (event.phase != Began) return true;  // a finger that wasn't taken
    // With multi-touch off, a finger that comes while another is down is dropped for good. If the
    // others are over, it waits until they have been erased.
    if (!multiTouch && !state.fingers.empty()) return !std::ranges::all_of(state.fingers, &Finger::over);
    state.fingers.push_back({{freeId(), Began, event.position, Vec2(0)}, event.finger});
    return true;
  }
  // Began and the last phase need a frame of their own, so what follows them waits. A new touch
  // with the same device number waits here as well.
  if (finger->phase == Began || finger->over()) return false;
  if (event.phase == Began) return true;  // it is down already
  // Several moves may be taken in one frame, so their distances add up.
  finger->delta += event.position - finger->position;
  finger->position = event.position;
  // A move that goes nowhere leaves a resting finger Stationary.
  if (event.phase != Moved || finger->delta != Vec2(0)) finger->phase = event.phase;
  return true;
}

void takeTouches() {
  // Erasing comes first, so that the ids of finished fingers are free for those that begin now.
  std::erase_if(state.fingers, &Finger::over);
  for (auto& finger : state.fingers) finger.phase = Stationary, finger.delta = Vec2(0);
  // Fingers are in the order in which they went down, so the oldest one stays.
  if (!multiTouch)
    for (std::size_t i = 1; i < state.fingers.size(); ++i) state.fingers[i].phase = Cancelled;

  std::vector<std::int64_t> held;  // once one event of a finger waits, so do those after it
  std::erase_if(waiting.touches, [&](TouchEvent& event) {
    // The wait is checked after `held`, so it counts down only once the finger's event before has
    // been taken. The events of other fingers aren't held up.
    bool waits = std::ranges::find(held, event.finger) != held.end() || event.wait-- > 0 || !take(event);
    if (waits) held.push_back(event.finger);
    return !waits;
  });

  state.touches.assign(state.fingers.begin(), state.fingers.end());
  bool gone = std::ranges::find(state.touches, state.primary, &Touch::id) == state.touches.end();
  // A finger becomes the primary one only as it goes down; one that is already down doesn't take
  // over when the first leaves.
  if (gone) state.primary = -1;
  for (auto& touch : state.touches) {
    if (state.primary < 0 && touch.phase == Began) state.primary = touch.id;
    if (touch.id == state.primary) state.pointer = touch.position;
  }
  // The hover is used up even while there are touches, or an old place would come back after them.
  if (auto hover = std::exchange(waiting.hover, {}); hover && state.touches.empty()) state.pointer = *hover;
}

// A quick press goes down in one frame and up in the next, too.
void takeEscape() {
  state.escapeDown = std::exchange(waiting.escapeDown, false);
  if (state.escapeDown) state.escapeAnswered = false;
  // While the press is shown, the first condition keeps the release from being taken, so it waits
  // for the next frame. An answered release is taken but not shown.
  state.escapeReleased =
      !state.escapeDown && std::exchange(waiting.escapeReleased, false) && !state.escapeAnswered;
}

const LoopStep kStep(Phase::Outside, -50, [] {
  takeTouches();
  takeEscape();
  state.middleDown = std::exchange(waiting.middleDown, false);
  state.wheel = std::exchange(waiting.wheel, 0);
  state.keys = std::exchange(waiting.keys, {});
  if (waiting.composition) state.composition = *std::exchange(waiting.composition, {});
});

// False without a primary finger, as no touch has the id -1.
bool primaryIs(auto... phases) {
  auto touch = std::ranges::find(state.touches, state.primary, &Touch::id);
  return touch != state.touches.end() && ((touch->phase == phases) || ...);
}

// tap() and drag() share this finger, so a second call plays after the first instead of beside it.
constexpr std::int64_t kScripted = -2;

}  // namespace

const std::vector<Touch>& Input::touches() { return state.touches; }
bool Input::multiTouch() { return platform::multiTouch; }
void Input::setMultiTouch(bool on) { platform::multiTouch = on; }

Vec2 Input::pointer() { return state.pointer; }
bool Input::pointerDown() { return primaryIs(Began); }
bool Input::pointerHeld() { return primaryIs(Began, Moved, Stationary); }
bool Input::pointerUp() { return primaryIs(Ended, Cancelled); }

bool Input::middleDown() { return state.middleDown; }
int Input::wheel() { return state.wheel; }
bool Input::escapeDown() { return state.escapeDown; }
bool Input::escapeReleased() { return state.escapeReleased; }
// The mark outlives the frame, so that takeEscape() can swallow the release; the next press clears
// it.
void Input::answerEscape() {
  state.escapeDown = state.escapeReleased = false;
  state.escapeAnswered = true;
}

const std::vector<EditKey>& Input::keys() { return state.keys; }
const std::string& Input::composition() { return state.composition; }
void Input::setTakesText(bool takes) { platform::takesText = takes; }
bool Input::takesText() { return platform::takesText; }
void Input::setTextPlace(Vec2 place) { state.textPlace = place; }
Vec2 Input::textPlace() { return state.textPlace; }

void InputFeed::touch(std::int64_t finger, Touch::Phase phase, Vec2 position) {
  waiting.touches.push_back({finger, phase, position});
}
void InputFeed::hover(Vec2 position) { waiting.hover = position; }
void InputFeed::middleButton() { waiting.middleDown = true; }
void InputFeed::wheel(int notches) { waiting.wheel += notches; }
void InputFeed::escape(bool down) { (down ? waiting.escapeDown : waiting.escapeReleased) = true; }
void InputFeed::text(std::string_view typed) {
  // Text in a row is joined in one entry; a key between two texts makes them separate ones, which
  // keeps the order.
  if (waiting.keys.empty() || waiting.keys.back().key != EditKey::Key::Text)
    waiting.keys.push_back({.key = EditKey::Key::Text});
  waiting.keys.back().text += typed;
}
void InputFeed::composition(std::string_view text) { waiting.composition = text; }
void InputFeed::key(EditKey key) {
  // A composition that still waits counts before the one shown, so a key right after composing
  // ended is kept.
  if (waiting.composition.value_or(state.composition).empty()) waiting.keys.push_back(std::move(key));
}
void InputFeed::cancelTouches() {
  for (auto& finger : state.fingers) touch(finger.device, Cancelled, finger.position);
}

void InputFeed::tap(Vec2 position) {
  touch(kScripted, Began, position);
  touch(kScripted, Ended, position);
}

// The wait of 1 gives each move its own frame. From 0 to 30 in 3 frames, the finger begins at 0,
// moves to 10, 20 and 30 and ends at 30, five frames in all.
void InputFeed::drag(Vec2 from, Vec2 to, int frames) {
  touch(kScripted, Began, from);
  for (int i = 1; i <= frames; ++i)
    waiting.touches.push_back({kScripted, Moved, glm::mix(from, to, static_cast<float>(i) / frames), 1});
  waiting.touches.push_back({kScripted, Ended, to, 1});
}

}  // namespace platform
