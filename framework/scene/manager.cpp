/*
 * Carries out requests to change scenes, lay overlays and go back. A static operation resolves the
 * scene's name and starts a routine, which waits until the stage is free, makes the scene, hands
 * it its argument or results and puts it into next or nextAdd. From there the stage's two modes,
 * advanced by update, take it further. The back stack links the directions: change and add push
 * entries, and goBack pops one to decide between uncovering a living scene and making one anew. A
 * manager must be awake before Initialize or any request, since these use the instance untested.
 */
#include "framework/scene/manager.h"

#include "framework/scene/closed_scenes.h"
#include "framework/scene/stage.h"

KNOWN(QRVFW::Scene::Manager)

namespace QRVFW::Scene {
namespace {

platform::Ref<Manager> instance_;
std::string sceneNameSpace_;

[[maybe_unused]] const bool kReset = (platform::Loop::atReset([] { sceneNameSpace_.clear(); }), true);

// Without a name space the id itself is taken as the full class name.
std::string classOf(const std::string& id) {
  return sceneNameSpace_.empty() ? id : sceneNameSpace_ + "." + id + ".Scene";
}
// A closed scene looks like an unknown one to both canOpen and CreateSceneID.
const platform::ClassInfo* findScene(const std::string& className) {
  return isClosed(className) ? nullptr : platform::findClass(className);
}

}  // namespace

bool canOpen(const std::string& id) { return findScene(classOf(id)); }

Manager::Manager() : stage_(std::make_unique<Stage>()) {}
Manager::~Manager() = default;

void Manager::awake() {
  if (instance_) return remove();
  instance_ = this;
  Verbose::Enabled = true;
}

void Manager::Terminate() { instance_ = {}; }

void Manager::Initialize(std::string nameSpace, const platform::Ref<ITransition>& defaultTransition) {
  sceneNameSpace_ = std::move(nameSpace);
  instance_->stage_->defaultTransition = defaultTransition;
}

void Manager::SetDefaultTransition(const platform::Ref<ITransition>& transition) {
  auto& present = instance_->stage_->defaultTransition;
  if (!present || present->IsDone()) present = transition;
}

void Manager::OnBackKey() {
  // The local copy keeps the scene alive while OnBack runs. Without enableBack the press is used
  // up and nothing happens.
  if (auto current = stage_->current; current && current->enableBack) current->OnBack();
}

// The scenes may change in any of these calls, so each one looks anew.
void Manager::update() {
  // Both modes advance first, so the scenes below are looked up as these calls leave them.
  stage_->mode.proc();
  stage_->modeAdd.proc();

  if (auto scene = stage_->current) scene->UpdateCoroutine();
  if (auto scene = stage_->current) {
    // Readiness alone decides about Update: a ready scene gets it in whatever state it is, also
    // before it has control.
    if (scene->Ready())
      scene->OnUpdate();
    else if (!stage_->next && scene->state == Base::State::Start)
      scene->OnStartWait();
    else if (scene->state == Base::State::PrepareEnd)
      scene->OnPrepareEndWait();
  }
  // The places are visited by address, so nextAdd is read only after the step of next, which may
  // have changed it.
  for (auto* place : {&stage_->next, &stage_->nextAdd}) {
    auto scene = *place;
    if (!scene) continue;
    scene->UpdateCoroutine();
    // uncover puts a covered scene into nextAdd too; the test on Init keeps this call from one
    // that has already started.
    if (!scene->Ready() && scene->state == Base::State::Init) scene->OnInitWait();
  }
}

// ---------------------------------------------------------------- making scenes

// None, with a log line, when there is no such scene.
SceneIDRef Manager::CreateSceneID(const SceneName& scene) {
  // A scene named by its class bypasses the name space, and its id stays empty, so text() falls
  // back to the class name.
  std::string className = scene.type_ ? platform::className(*scene.type_) : classOf(scene.id_);
  if (auto* type = findScene(className)) return std::make_shared<SceneID>(scene.id_, type);
  platform::Log::error("unknown scene " + className);
  return {};
}

std::shared_ptr<Base> Manager::CreateScene(SceneIDRef id, std::shared_ptr<Attribute> attribute) {
  std::shared_ptr<platform::Tracked> made = id->type->make();
  auto scene = std::dynamic_pointer_cast<Base>(made);
  if (!scene) throw std::runtime_error(id->type->name + " is no scene");
  // These fields must be set before OnCreate, which passes the id's text and the parent on to the
  // scene.
  scene->sceneId = std::move(id);
  scene->attr = std::move(attribute);
  scene->parentTransform = &node();
  scene->OnCreate(sceneNameSpace_);
  return scene;
}

void Manager::BootScene(const SceneName& scene) {
  auto id = CreateSceneID(scene);
  if (!id) return;
  Stage& stage = *instance_->stage_;
  // The first scene goes in the way of an overlay, but without an entry on the stack, so there is
  // nothing to go back to. Neither of the argument calls reaches it.
  Stage::put(stage.nextAdd, instance_->CreateScene(id, Attribute::NoReturn()));
  stage.modeAdd.set(Stage::AddState::AddInit);
  BackKey::Mount(instance_);
}

// ---------------------------------------------------------------- changes

void Manager::ChangeScene(const SceneName& scene, Argument argument, Finished finished) {
  ChangeSceneTransition(scene, std::move(argument), {}, std::move(finished));
}

void Manager::ChangeSceneNoReturn(const SceneName& scene, Argument argument, Finished finished) {
  ChangeSceneNoReturnTransition(scene, std::move(argument), {}, std::move(finished));
}

void Manager::ChangeSceneTransition(const SceneName& scene, Argument argument,
                                    const platform::Ref<ITransition>& transition, Finished finished) {
  // Backable is what makes change push an entry for the scene that is left.
  auto attribute = Attribute::Backable();
  attribute->arg = std::move(argument);
  attribute->transition = transition;
  ChangeSceneAttribute(scene, std::move(attribute), std::move(finished));
}

void Manager::ChangeSceneNoReturnTransition(const SceneName& scene, Argument argument,
                                            const platform::Ref<ITransition>& transition, Finished finished) {
  auto attribute = Attribute::NoReturn();
  attribute->arg = std::move(argument);
  attribute->transition = transition;
  ChangeSceneAttribute(scene, std::move(attribute), std::move(finished));
}

void Manager::ChangeSceneAttribute(const SceneName& scene, std::shared_ptr<Attribute> attribute,
                                   Finished finished) {
  // The name is resolved when the request is made, so an unknown scene is logged at once and never
  // waits. The attribute is not copied: the new scene keeps this very object.
  auto id = CreateSceneID(scene);
  if (id) instance_->startRoutine(instance_->change(id, std::move(attribute), std::move(finished)));
}

platform::Routine Manager::change(SceneIDRef id, std::shared_ptr<Attribute> attribute, Finished finished) {
  Stage& stage = *stage_;
  // The count is noted before the first wait. If it differs afterwards, the request ends before it
  // has made a scene, and finished is not called.
  int resets = stage.resets;
  for (bool waited = false; !stage.mayChange(waited); waited = true) {
    co_yield platform::Wait{};
    if (stage.resets != resets) co_return;
  }
  VERBOSE(Verbose, info, "changes to " + id->text());
  stage.mode.set(Stage::State::Init);  // what the scenes ask for from here on waits
  auto scene = CreateScene(id, attribute);
  auto left = stage.clearTheWay();
  if (left && attribute->backable) {
    auto entry = std::make_shared<Attribute>();
    // Only the id is kept, not the scene, so a back has to make it anew. The entry takes over the
    // argument and the result list of the scene that is left, but the animation flags of this
    // change: one made without animation also returns without it.
    entry->backID = left->sceneId;
    entry->arg = left->attr->arg;
    entry->result = left->attr->result;
    entry->transition = left->attr->transition;
    entry->currentEndAnim = attribute->currentEndAnim;
    entry->nextStartAnim = attribute->nextStartAnim;
    Push(std::move(entry));
  }
  // With no current scene, neither ReceiveArgument nor ReceiveArgumentNothing is called.
  if (stage.current) scene->SendArgument(stage.current->sceneId, attribute->arg);
  finished(*scene);
  stage.next = scene;
  stage.mode.init(Stage::State::Init);
}

void Manager::ModeReset() { instance_->stage_->reset(); }

// ---------------------------------------------------------------- overlays

void Manager::AddScene(const SceneName& scene, Argument argument, Finished finished) {
  auto id = CreateSceneID(scene);
  if (id) instance_->startRoutine(instance_->add(id, std::move(argument), std::move(finished)));
}

platform::Routine Manager::add(SceneIDRef id, Argument argument, Finished finished) {
  Stage& stage = *stage_;
  for (int resets = stage.resets; !stage.mayLay();) {
    co_yield platform::Wait{};
    if (stage.resets != resets) co_return;
  }
  // The loading overlay is taken back together with the entry that lay pushed for it, so the newer
  // one covers the same scene. Both are laid again later.
  if (stage.nextAdd) startRoutine(addLater(std::exchange(stage.nextAdd, {}), Pop()));
  stage.modeAdd.set(Stage::AddState::AddInit);  // what the scenes ask for from here on waits

  auto attribute = Attribute::NoReturnNoAnim();
  auto scene = CreateScene(id, attribute);
  std::shared_ptr<Attribute> entry;
  if (stage.current) {
    entry = Attribute::NoReturnNoAnim();
    // The entry holds the scene itself, which keeps it alive and makes goBack choose uncover
    // instead of makeAnew.
    entry->scene = stage.current;
    entry->arg = stage.current->attr->arg;
    // Entry, overlay and covered scene share one list. A result that the overlay returns is
    // therefore still there if the covered scene is later left and made anew, and is then
    // delivered again.
    entry->result = attribute->result = stage.current->attr->result;
    attribute->arg = argument;
    scene->SendArgument(stage.current->sceneId, argument);
  }
  finished(*scene);
  lay(std::move(scene), std::move(entry));
}

void Manager::lay(std::shared_ptr<Base> overlay, std::shared_ptr<Attribute> entry) {
  if (stage_->mode.isState(Stage::State::None))
    stage_->mode.init(Stage::State::None);  // control is given first
  // There is no entry when the overlay had no scene to cover.
  if (entry) Push(std::move(entry));
  stage_->nextAdd = std::move(overlay);
  stage_->modeAdd.init(Stage::AddState::AddInit);
}

// An overlay that still loads makes room for a newer one, which may be the question about its failed request.
// It comes once the scene that it covers is free again.
platform::Routine Manager::addLater(std::shared_ptr<Base> overlay, std::shared_ptr<Attribute> entry) {
  Stage& stage = *stage_;
  // One frame must pass before the first test: add starts this routine before its own overlay is
  // in nextAdd, so the place would still look free.
  do {
    co_yield platform::Wait{};
    // If the covered scene has gone, nothing is left to lay the overlay on, so it is ended and its
    // entry is dropped.
    if (!stage.has(entry->scene) || entry->scene->state == Base::State::Destroy) {
      Stage::finish(*overlay);
      co_return;
    }
  } while (stage.current != entry->scene || stage.nextAdd || !stage.mayLay());
  lay(std::move(overlay), std::move(entry));
}

// ---------------------------------------------------------------- back

void Manager::BackScene(Argument result, Finished finished) { back(std::move(result), std::move(finished)); }
void Manager::BackSceneResultNothing(Finished finished) { back({}, std::move(finished)); }

void Manager::back(Argument result, Finished finished) {
  auto& stage = *instance_->stage_;
  // An overlay whose answer has led on to another screen goes with that change.
  bool isClosing = !stage.leaving.empty() && !stage.covers();
  // A back that can't be served now is ignored, not queued.
  if (IsBackScene() && stage.current && !isClosing)
    instance_->startRoutine(instance_->goBack(std::move(result), std::move(finished)));
}

platform::Routine Manager::goBack(Argument result, Finished finished) {
  Stage& stage = *stage_;
  // Noted before the wait, because the result must carry the id of the scene that asked, whatever
  // is current later.
  auto from = stage.current->sceneId;
  int resets = stage.resets;
  // What the back will do is judged anew each frame, as the stack may change during the wait:
  // closing an overlay and changing scenes have different conditions.
  for (bool waited = false; !(stage.covers() ? stage.mayClose() : stage.mayChange(waited)); waited = true) {
    co_yield platform::Wait{};
    if (stage.resets != resets) co_return;
  }
  auto entry = Pop();
  // The stack had an entry when the back was requested, but may have been emptied since.
  if (!entry) co_return;
  if (result) entry->result->emplace_back(from, result);
  if (entry->scene)
    uncover(std::move(entry), from, result, finished);
  else
    makeAnew(std::move(entry), finished);
}

// Closes the current overlay; the scene that it covers goes on.
void Manager::uncover(std::shared_ptr<Attribute> entry, const SceneIDRef& from, const Argument& result,
                      const Finished& finished) {
  // The entry must let go of the scene here: it may become that scene's own attribute below, and
  // the two would then keep each other alive.
  auto covered = stage_->nextAdd = std::exchange(entry->scene, {});
  stage_->modeAdd.set(Stage::AddState::AddInit);
  // One that was covered while it was starting still has its entrance before it.
  if (covered->state != Base::State::Start) covered->attr = std::move(entry);
  // Only the new result is sent, though the list may hold older ones: this scene has lived on
  // since it received those.
  if (result) covered->SendResult(from, from, result);
  finished(*covered);
  stage_->modeAdd.init(Stage::AddState::AddInit);
}

void Manager::makeAnew(std::shared_ptr<Attribute> entry, const Finished& finished) {
  Stage& stage = *stage_;
  stage.mode.set(Stage::State::Init);
  // The entry itself becomes the new scene's attribute, so its argument and results carry over to
  // the next change.
  auto scene = CreateScene(entry->backID, entry);
  // The scene that is left is not pushed, so a back can't be undone by another back.
  stage.clearTheWay();
  auto previous = stage.current->sceneId;
  scene->SendArgument(previous, entry->arg);
  // The list grows with each return. If A gets r1 from B, then opens C and gets r2, the second new
  // A receives r1 and r2, in that order. The loop runs over a copy, so a receiver may cause
  // changes to the list.
  for (auto& [from, result] : Results(*entry->result)) scene->SendResult(previous, from, result);
  finished(*scene);
  stage.next = scene;
  stage.mode.init(Stage::State::Init);
}

// ---------------------------------------------------------------- what there is

platform::Ref<Base> Manager::CurrentScene() { return instance_ ? instance_->stage_->current.get() : nullptr; }
platform::Ref<Base> Manager::NextScene() { return instance_ ? instance_->stage_->next.get() : nullptr; }
platform::Ref<Base> Manager::NextAddScene() { return instance_ ? instance_->stage_->nextAdd.get() : nullptr; }

int Manager::BackSceneNum() { return instance_ ? static_cast<int>(instance_->stage_->stack.size()) : 0; }
void Manager::ClearStack() { instance_->stage_->clearStack(); }

void Manager::Push(std::shared_ptr<Attribute> entry) {
  // With 64 entries the oldest is dropped first, leaving 63, and the push makes 64 again.
  if (BackSceneNum() >= STACK_MAX) RemoveFirstStack(1);
  instance_->stage_->stack.push_back(std::move(entry));
}

std::shared_ptr<Attribute> Manager::Peek() {
  return IsBackScene() ? instance_->stage_->stack.back() : nullptr;
}

// The entry passes to the caller whole, whereas the Remove operations below also hand theirs to
// Stage::drop.
std::shared_ptr<Attribute> Manager::Pop() {
  auto entry = Peek();
  if (entry) instance_->stage_->stack.pop_back();
  return entry;
}

void Manager::RemoveLastStack(int count) {
  auto& stack = instance_->stage_->stack;
  // The count is capped, so 5 with 3 entries removes all 3. The braces copy the range into a new
  // vector, which RemoveStack can walk while it erases from the stack.
  RemoveStack({stack.end() - std::min(count, BackSceneNum()), stack.end()});
}

void Manager::RemoveFirstStack(int count) {
  auto& stack = instance_->stage_->stack;
  RemoveStack({stack.begin(), stack.begin() + std::min(count, BackSceneNum())});
}

void Manager::RemoveStack(const std::vector<std::shared_ptr<Attribute>>& entries) {
  // Entries are matched by address. One that is not on the stack, or is listed a second time, is
  // passed over, so none is dropped twice.
  for (auto& entry : entries)
    if (std::erase(instance_->stage_->stack, entry)) Stage::drop(entry);
}

}  // namespace QRVFW::Scene
