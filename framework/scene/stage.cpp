#include "framework/scene/stage.h"

#include "framework/scene/manager.h"

namespace QRVFW::Scene {
namespace {

bool isDone(const platform::Ref<ITransition>& transition) { return !transition || transition->IsDone(); }

void play(const platform::Ref<ITransition>& transition, bool forward) {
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
  for (auto& entry : std::exchange(stack, {})) drop(std::move(entry));
}

Base& Stage::takeOverlays() {
  Base* base = current.get();
  while (!stack.empty() && stack.back()->scene) {
    base = stack.back()->scene.get();
    removeList.push_back(std::move(stack.back()));
    stack.pop_back();
  }
  // An overlay that is just closing has no entry any more.
  return base == current.get() && resumes && nextAdd ? *nextAdd : *base;
}

// ---------------------------------------------------------------- a change

void Stage::Init_Init() {
  bool playing = in(current, Base::State::Play);
  if (playing) current->OnNext();
  if (in(next, Base::State::None)) next->OnInit();
  if (playing) {
    current->OnStop();
    current->OnPrepareEnd(false);
  }
  mode.set(State::CurrentEndAnim);
}

void Stage::CurrentEndAnim_Init() {
  auto transition = transitionOf(*next);
  if (next->attr->currentEndAnim && transition)
    play(transition, true);
  else if (currentIsReady())
    mode.set(State::Remove);
}

void Stage::CurrentEndAnim_Proc() {
  if (isDone(transitionOf(*next)) && currentIsReady()) mode.set(State::Remove);
}

void Stage::Remove_Init() {
  if (!current) return;
  finish(*current);
  if (nextAdd) {
    modeAdd.set(AddState::AddNone);
    finish(*nextAdd);
    put(nextAdd, {});
  }
  for (auto& entry : std::exchange(removeList, {})) drop(std::move(entry));
  for (auto& overlay : std::exchange(addList, {})) {
    finish(*overlay);
    platform::retire(std::move(overlay));
  }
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

// An overlay that was laid meanwhile, say a question about a failed request, is answered first. Closing it
// after the change would bring back the old scene, which has ended.
void Stage::PrepareWait_Proc() {
  if (next->Ready() && overlaysAreAnswered()) mode.set(State::Change);
}

void Stage::Change_Init() {
  put(current, std::exchange(next, {}));
  if (current->attr->clearStack) clearStack();
  if (in(current, Base::State::Init)) current->OnStart();
  mode.set(State::PostWait);
}

void Stage::PostWait_Proc() {
  if (current->Ready() && overlaysAreAnswered()) mode.set(State::NextStartAnim);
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
  if (in(nextAdd, Base::State::None)) nextAdd->OnInit();
  if (in(current, Base::State::Play)) {
    current->OnStop();
    current->OnPrepareEnd(!resumes);
  }
  modeAdd.set(AddState::AddPrepareWait);
}

// A scene that is still starting isn't waited for: it may need just the answer that the overlay asks for, and
// goes on only as the current one.
void Stage::AddPrepareWait_Proc() {
  auto mayGoOn = [](auto& scene) { return !scene || scene->Ready() || in(scene, Base::State::Start); };
  if (mayGoOn(nextAdd) && mayGoOn(current)) modeAdd.set(AddState::AddChange);
}

void Stage::AddChange_Init() {
  if (in(current, Base::State::PrepareEnd)) current->OnEnd();
  if (current && resumes) {
    finish(*current);
    nextAdd->OnDestroyedPrev();
    std::erase(addList, current);
  }
  put(current, std::exchange(nextAdd, {}));
  resumes = false;
  if (in(current, Base::State::Init) || in(current, Base::State::End)) current->OnStart();
  modeAdd.set(AddState::AddPostWait);
}

void Stage::AddPostWait_Proc() {
  if (current->Ready()) modeAdd.set(AddState::AddFinish);
}

void Stage::AddFinish_Init() {
  bool changeGoesOn = !mode.isState(State::None) && addList.empty();  // and gives control itself
  if (in(current, Base::State::Start) && !changeGoesOn) current->OnPlay();
  modeAdd.set(AddState::AddNone);
}

}  // namespace QRVFW::Scene
