/*
 * Carries out a change of scene through one state machine and lays or closes overlays through a
 * second. A new scene waits in next or nextAdd and moves to current once it may; those it replaces
 * get their last calls from finish() and are then retired, unless an overlay merely covers them. A
 * change plays its transition, ends the old scenes, waits for the new one, starts it, plays the
 * transition back and gives control. The machines share these places, so a change rests in its two
 * waits while an overlay is open.
 */
#include "framework/scene/stage.h"

#include "framework/scene/manager.h"

namespace QRVFW::Scene {
namespace {

bool isDone(const platform::Ref<ITransition>& transition) { return !transition || transition->IsDone(); }

void play(const platform::Ref<ITransition>& transition, bool forward) {
  // A transition that throws is logged and the machine goes on, so a broken animation doesn't end
  // the change.
  try {
    transition->Play(forward);
  } catch (...) {
    platform::Log::exception("a scene transition");
  }
}

bool in(const std::shared_ptr<Base>& scene, Base::State state) { return scene && scene->state == state; }

// A change's own transition goes with it unless it is a stable one.
void dropTransition(Base& scene) {
  auto& own = scene.attr->transition;
  if (!own || own->IsStable()) return;
  if (auto object = own->gameObject()) object->remove();
  own = {};
}

}  // namespace

void Stage::put(std::shared_ptr<Base>& place, std::shared_ptr<Base> scene) {
  if (auto left = std::exchange(place, std::move(scene))) platform::retire(std::move(left));
}

void Stage::finish(Base& scene) {
  // Remove and Change both finish the current scene, and this check makes the second time do
  // nothing. A covered scene has already ended, so it skips OnEnd below.
  if (scene.state == Base::State::Destroy) return;
  if (scene.state != Base::State::End) scene.OnEnd();
  scene.OnDestroy();
  scene.stopAllCoroutine();
  dropTransition(scene);
}

void Stage::drop(std::shared_ptr<Attribute> entry) {
  if (entry->scene) finish(*entry->scene);
  platform::retire(std::move(entry));
}

void Stage::clearStack() {
  // The stack is emptied before the first scene gets its last calls, so code that runs in them
  // can't disturb this loop.
  for (auto& entry : std::exchange(stack, {})) drop(std::move(entry));
}

std::shared_ptr<Base> Stage::clearTheWay() {
  // With a dialog over A this starts as the dialog and becomes A, which is what the back stack
  // should remember. If a change was still waiting, its unfinished screen in next is the one left.
  auto left = current;
  auto take = [&](std::shared_ptr<Base>& scene) {
    left = scene;
    leaving.push_back(std::exchange(scene, {}));
  };
  if (resumes()) take(nextAdd);
  // Still set only for a new overlay that was never laid. It leaves too, but doesn't count as the
  // screen being left.
  if (nextAdd) leaving.push_back(std::exchange(nextAdd, {}));
  modeAdd.init(AddState::AddNone);
  for (; covers(); stack.pop_back()) take(stack.back()->scene);
  if (next) take(next);
  return left;
}

void Stage::reset() {
  mode.set(State::None);
  ++resets;
  // A scene in PrepareEnd would be waited for until it is ready. Ending it here lets the next
  // change go on at once.
  if (in(current, Base::State::PrepareEnd)) current->OnEnd();
}

bool Stage::has(const std::shared_ptr<Base>& scene) const {
  return scene == current || scene == nextAdd ||
         std::ranges::any_of(stack, [&](auto& entry) { return entry->scene == scene; });
}

// ---------------------------------------------------------------- whose turn it is

bool Stage::mayChange(bool hasWaited) const {
  bool addRests = mayClose() || modeAdd.isState(AddState::AddPrepareWait);
  return addRests && (mode.isState(State::None) || (hasWaited && awaitsScreen()));
}

// A scene that isn't ready may need just the answer that the overlay asks for.
bool Stage::mayLay() const {
  bool isLate = modeAdd.isState(AddState::AddPrepareWait) && current && !resumes() && !nextAdd->Ready();
  return (mayClose() || isLate) && (mode.isState(State::None) || awaitsScreen());
}

bool Stage::mayClose() const {
  return modeAdd.isState(AddState::AddNone) || modeAdd.isState(AddState::AddPostWait);
}

// ---------------------------------------------------------------- a change

void Stage::Init_Init() {
  if (!next) return mode.set(State::None);  // it couldn't be made
  if (in(current, Base::State::Play)) current->OnNext();
  if (in(next, Base::State::None)) next->OnInit();
  if (in(current, Base::State::Play)) {
    current->OnStop();
    current->OnPrepareEnd(false);
  }
  proceed(State::Init, State::CurrentEndAnim);
}

void Stage::CurrentEndAnim_Init() {
  auto transition = transitionOf(*next);
  if (next->attr->currentEndAnim && transition)
    play(transition, true);
  else if (currentMayEnd())
    mode.set(State::Remove);
}

void Stage::CurrentEndAnim_Proc() {
  if (isDone(transitionOf(*next)) && currentMayEnd()) mode.set(State::Remove);
}

void Stage::Remove_Init() {
  if (current) finish(*current);
  // Loops over a copy, since a scene's last call may begin another change, which adds to leaving.
  // The scenes themselves stay there until Change.
  for (auto& scene : std::vector(leaving)) finish(*scene);
}

void Stage::Unload_Init() {
  if (next->attr->unload)
    Manager::assetRelease.begin();
  else
    mode.set(State::PrepareWait);
}

void Stage::Unload_Proc() {
  if (Manager::assetRelease.isDone()) mode.set(State::PrepareWait);
}

void Stage::PrepareWait_Init() {
  next->OnDestroyedPrev();
  PrepareWait_Proc();
}

// Closing an overlay after the change would bring back the old scene, which has ended.
void Stage::PrepareWait_Proc() {
  if (isUndisturbed() && next->Ready()) proceed(State::PrepareWait, State::Change);
}

void Stage::Change_Init() {
  if (current) finish(*current);
  for (auto& scene : std::exchange(leaving, {})) platform::retire(std::move(scene));
  put(current, std::exchange(next, {}));
  // Comes after the exchange, so the entry of the scene just left is cleared as well.
  if (current->attr->clearStack) clearStack();
  if (in(current, Base::State::Init)) current->OnStart();
  proceed(State::Change, State::PostWait);
}

void Stage::PostWait_Proc() {
  if (isUndisturbed() && current->Ready()) mode.set(State::NextStartAnim);
}

void Stage::NextStartAnim_Init() {
  auto transition = transitionOf(*current);
  if (current->attr->nextStartAnim && transition) play(transition, false);
  mode.set(State::Finish);
}

void Stage::Finish_Proc() {
  if (!isDone(transitionOf(*current))) return;
  dropTransition(*current);
  mode.set(State::None);
}

void Stage::Finish_Term() {
  if (in(current, Base::State::Start)) current->OnPlay();
}

// ---------------------------------------------------------------- an overlay

void Stage::AddInit_Init() {
  if (!nextAdd) return modeAdd.set(AddState::AddNone);
  if (in(nextAdd, Base::State::None)) nextAdd->OnInit();
  if (in(current, Base::State::Play)) {
    current->OnStop();
    current->OnPrepareEnd(!resumes());
  }
  modeAdd.set(AddState::AddPrepareWait);
}

void Stage::AddPrepareWait_Proc() {
  // A covered scene comes back even if it isn't ready. Otherwise a dialog over a screen that never
  // gets ready couldn't be closed.
  if (currentMayEnd() && (resumes() || nextAdd->Ready())) modeAdd.set(AddState::AddChange);
}

// A scene that is covered while it starts goes on with that when it comes back.
void Stage::AddChange_Init() {
  if (in(current, Base::State::PrepareEnd)) current->OnEnd();
  if (resumes()) {
    finish(*current);
    // A scene covered during a change may have been destroyed already. It just fills the place
    // until the change goes on, and gets no more calls.
    if (!in(nextAdd, Base::State::Destroy)) nextAdd->OnDestroyedPrev();
  }
  put(current, std::exchange(nextAdd, {}));
  if (in(current, Base::State::Init) || in(current, Base::State::End)) current->OnStart();
  modeAdd.set(AddState::AddPostWait);
}

void Stage::AddPostWait_Proc() {
  // With the last overlay closed in the middle of a change, control is left to Finish_Term, so the
  // scene doesn't get it before the transition is over.
  bool changeGivesControl = !mode.isState(State::None) && !covers();
  if (changeGivesControl)
    modeAdd.set(AddState::AddNone);
  else if (current->Ready())
    modeAdd.set(AddState::AddFinish);
}

void Stage::AddFinish_Init() {
  modeAdd.set(AddState::AddNone);  // first, since a scene that gets control may ask for the next one
  if (in(current, Base::State::Start)) current->OnPlay();
}

}  // namespace QRVFW::Scene
