/*
 * Delivers arguments and results to a scene, tracks its readiness and steps its named routines.
 * Readiness joins two lists: every progress entry must be done, and no routine that holds the
 * scene may be left. A holding routine blocks the scene just by being in the list, so ending or
 * stopping it is what lets the scene go on. The manager calls UpdateCoroutine once a frame, and
 * the steps may edit the list while it runs.
 */
#include "framework/scene/base.h"

#include "framework/scene/manager.h"
#include "platform/text/utf16.h"

#include <ranges>

namespace QRVFW::Scene {

void Base::OnCreateScene(const std::string&, const std::string&, const platform::Ref<platform::Node>&) {}
void Base::OnBackScene() { Manager::BackSceneResultNothing(); }

// The id is assigned after construction; until then the name comes from the object's own type.
std::string Base::sceneName() const {
  return sceneId ? sceneId->type->name : platform::className(typeid(*this));
}

// The previous id is stored outside the guarded call, so it is set even when the receiver throws.
void Base::SendArgument(const SceneIDRef& previous, const Argument& argument) {
  prevSceneId = previous;
  call("ReceiveArgument", [&] {
    if (argument)
      takeArgument(previous->text(), argument);
    else
      ReceiveArgumentNothing(previous->text());
  });
}

void Base::SendResult(const SceneIDRef& previous, const SceneIDRef& from, const Argument& result) {
  call("ReceiveResult", [&] { takeResult(previous->text(), from->text(), result); });
}

// ---------------------------------------------------------------- readiness

const Progress* Base::find(std::uint32_t id) const {
  auto found = std::ranges::find(progress_, id, &Progress::id);
  return found == progress_.end() ? nullptr : &*found;
}

// On a collision the first entry stays as it is, and both users then share its done flag.
std::uint32_t Base::addProgress(std::uint32_t id) {
  if (find(id))
    platform::Log::error("progress id collision: " + std::to_string(id));
  else
    progress_.push_back({id});
  return id;
}

void Base::removeProgress(std::uint32_t id) {
  Progress* entry = find(id);
  if (!entry) return;
  *entry = progress_.back();
  // The last entry has filled the gap, so removal changes the order of the list; entries are found
  // by id, not by place.
  progress_.pop_back();
}

void Base::setDoneProgress(std::uint32_t id, bool done) {
  if (Progress* entry = find(id)) entry->done = done;
}

// The value has no say in readiness; only the done flag counts there.
void Base::setProgress(std::uint32_t id, float value) {
  if (Progress* entry = find(id)) entry->value = value;
}

bool Base::checkDoneProgress(std::uint32_t id) const {
  const Progress* entry = find(id);
  return !entry || entry->done;
}

float Base::getProgress(std::uint32_t id) const {
  const Progress* entry = find(id);
  return entry ? entry->value : 100;
}

bool Base::isDoneProgressAll() const { return std::ranges::all_of(progress_, &Progress::done); }

// ---------------------------------------------------------------- named routines

struct Base::Named {
  std::string name;
  platform::Routine routine;
  bool holds;  // the scene isn't ready while it runs
  bool stopped = false;

  // Seconds are waited for outside the routine, which goes on one frame after they have passed.
  bool waits = false, over = false;
  float seconds = 0, elapsed = 0;

  void wait(float time) { waits = true, over = false, seconds = time, elapsed = 0; }
  // With frames of 0.5 s, a Wait{1} yielded in frame 0 is over in frame 2, and frame 3 clears
  // waits and steps the routine.
  void stepWait() {
    if (over) {
      waits = false;
    } else {
      elapsed += platform::Clock::delta();
      over = elapsed >= seconds;
    }
  }
};

bool Base::Ready() const { return isDoneProgressAll() && std::ranges::none_of(routines_, &Named::holds); }

bool Base::start(std::string name, platform::Routine routine, bool holds) {
  // The routine that already runs under the name goes on; the new one is refused.
  if (!isFinishCoroutine(name)) {
    platform::Log::error("[Scene Coroutine] : duplicate name -> " + name);
    return false;
  }
  routines_.push_back(std::make_shared<Named>(std::move(name), std::move(routine), holds));
  return true;
}

bool Base::startCoroutine(std::string name, platform::Routine routine) {
  return start(std::move(name), std::move(routine), false);
}

void Base::startCoroutineWaitBeforeStartScene(std::string name, platform::Routine routine) {
  // The state is set before OnInitScene runs, so the test passes inside it, but not yet in
  // OnCreateScene.
  if (state == State::Init)
    start(std::move(name), std::move(routine), true);
  else
    platform::Log::error(
        "[Scene Croutine] : call startCoroutineWaitBeforeStartScene() in OnInitScene() or OnInitSceneWait()");
}

void Base::startCoroutineWaitBeforeStartControl(std::string name, platform::Routine routine) {
  if (state == State::Start)
    start(std::move(name), std::move(routine), true);
  else
    platform::Log::error(
        "[Scene Croutine] : call startCoroutineWaitBeforeStartControl() in OnStartScene() or "
        "OnStartSceneWait()");
}

void Base::startCoroutineWaitBeforeEndScene(std::string name, platform::Routine routine) {
  if (state == State::PrepareEnd)
    start(std::move(name), std::move(routine), true);
  else
    platform::Log::error("[Scene Croutine] : call startCoroutineWaitBeforeEndScene() in OnPrepareEndScene()");
}

// The flag is needed besides the erase: UpdateCoroutine works on a copy of the list and would
// otherwise still step the routine in this frame.
void Base::stopCoroutine(std::string_view name) {
  auto found = std::ranges::find(routines_, name, &Named::name);
  if (found == routines_.end()) return;
  (*found)->stopped = true;
  routines_.erase(found);
}

void Base::stopAllCoroutine() {
  for (auto& named : routines_) named->stopped = true;
  routines_.clear();
}

bool Base::isFinishCoroutine(std::string_view name) const {
  return std::ranges::find(routines_, name, &Named::name) == routines_.end();
}

void Base::UpdateCoroutine() {
  if (routines_.empty()) return;
  // Steps may start and stop routines, their own included: those begin in the next frame, and a stopped one
  // lives on to the end of its step.
  auto steps = routines_;
  // Waits advance before any step, so one that begins below is first counted in the next frame.
  for (auto& named : steps)
    if (named->waits) named->stepWait();
  for (auto& named : steps | std::views::reverse) {
    if (named->stopped || named->waits) continue;
    const platform::Wait* wait = named->routine.step();
    // A routine that stopped itself has left the list already, and what it yielded no longer
    // matters.
    if (named->stopped) continue;
    if (!wait) {
      std::erase(routines_, named);
    } else if (wait->routine || wait->frameEnd) {
      // The routine stays in the list and is stepped again in the next frame, as after a plain
      // Wait{}.
      platform::Log::error("[Scene Coroutine] : " + named->name + " : return value not supported -> " +
                           (wait->frameEnd ? "WaitForEndOfFrame" : "Running"));
    } else if (wait->seconds >= 0) {
      named->wait(wait->seconds);
    }
  }
}

// ---------------------------------------------------------------- hashes

namespace {

std::uint32_t addToHash(std::uint32_t hash, std::uint32_t unit) { return hash * 33 + unit; }

}  // namespace

// Hashes UTF-16 units, not bytes, and wraps at 32 bits. "A" gives 5381 * 33 + 65 = 177638.
std::uint32_t Base::calcHash(std::string_view text) {
  std::uint32_t hash = 5381;
  for (char16_t unit : platform::toUtf16(text)) hash = addToHash(hash, unit);
  return hash;
}

std::uint32_t Base::calcHash(std::uint32_t number) {
  std::uint32_t hash = 5381;
  // Takes all four bytes, the lowest first, zeros included: 1 becomes 177574 after the first byte
  // and 2086509542 after the fourth.
  for (int shift = 0; shift < 32; shift += 8) hash = addToHash(hash, number >> shift & 0xFF);
  return hash;
}

}  // namespace QRVFW::Scene
