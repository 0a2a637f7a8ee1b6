#pragma once

#include "framework/scene/attribute.h"
#include "platform/core/callback.h"
#include "platform/core/routine.h"

namespace QRVFW::Scene {

struct Progress {
  std::uint32_t id;
  float value = 0;
  bool done = false;
};

// A screen of the game. It is no component: the manager makes it when the screen is entered, drives it
// through the operations below, and drops it when the screen is left. Whatever one of them throws is logged,
// and the change goes on.
class Base : public platform::Tracked {
 public:
  enum class State : std::int32_t { None, Init, Start, Play, Stop, PrepareEnd, End, Destroy };

  // ---- what a scene overrides, in the order of the calls

  // The scene's id, or the name of its class, and the object below which it places what it creates.
  virtual void OnCreateScene(const std::string& nameSpace, const std::string& id,
                             const platform::Ref<platform::Node>& parent);
  virtual void ReceiveArgumentNothing([[maybe_unused]] const std::string& prevSceneId) {}
  virtual void OnInitScene() {}
  virtual void OnInitSceneWait() {}       // each frame while it is prepared and not ready
  virtual void OnDestroyedPrevScene() {}  // the previous scene has gone
  virtual void OnStartScene() {}          // it is the current scene now, also again after an overlay
  virtual void OnStartSceneWait() {}      // each frame from then on while it is not ready
  virtual void OnStartControl() {}        // it has control
  virtual void Update() {}                // each frame while it is current and ready
  virtual void OnNextScene() {}           // a change away from it begins
  virtual void OnStopControl() {}
  virtual void OnPrepareEndScene([[maybe_unused]] bool isNextAddScene) {}  // true: an overlay will cover it
  virtual void OnPrepareEndSceneWait() {}
  virtual void OnEndScene() {}
  virtual void OnDestroyScene() {}
  // The device's back key, while enableBack is set.
  virtual void OnBackScene();

  // ---- what it is

  SceneIDRef sceneId, prevSceneId;
  std::shared_ptr<Attribute> attr;
  bool enableBack = false;  // set by the scene while it has control
  platform::Ref<platform::Node> parentTransform;
  State state = State::None;
  platform::Callback<State> onChangeState;
  // The full name of its class, "Vexa.Scenes.Home.Scene".
  std::string sceneName() const;

  // ---- readiness: the manager waits for it at every stage

  bool Ready() const;
  // An id that exists already is logged; each returns the id.
  std::uint32_t addProgress(std::uint32_t id);
  void removeProgress(std::uint32_t id);
  void setDoneProgress(std::uint32_t id, bool done);
  void setProgress(std::uint32_t id, float value);
  bool checkDoneProgress(std::uint32_t id) const;  // true also for an unknown id
  bool existsProgress(std::uint32_t id) const { return find(id); }
  float getProgress(std::uint32_t id) const;  // 100 for an unknown id
  bool isDoneProgressAll() const;

  // ---- named routines
  //
  // The manager steps them while the scene is current or being prepared; a covered scene's rest. They yield
  // Wait{} or Wait{seconds}. A name is free again when its routine has ended.

  bool startCoroutine(std::string name, platform::Routine routine);
  // These hold the scene not ready until they have ended. Each serves one stage only.
  void startCoroutineWaitBeforeStartScene(std::string name, platform::Routine routine);
  void startCoroutineWaitBeforeStartControl(std::string name, platform::Routine routine);
  void startCoroutineWaitBeforeEndScene(std::string name, platform::Routine routine);
  void stopCoroutine(std::string_view name);
  void stopAllCoroutine();
  bool isFinishCoroutine(std::string_view name) const;

  // Ids for progress entries.
  static std::uint32_t calcHash(std::string_view text);
  static std::uint32_t calcHash(std::uint32_t number);

  // ---- the manager's calls

  void OnCreate(const std::string& nameSpace) {
    call("OnCreateScene", [&] { OnCreateScene(nameSpace, sceneId->text(), parentTransform); });
  }
  void OnInit() {
    enter(State::Init, "OnInitScene", [this] { OnInitScene(); });
  }
  void OnInitWait() {
    call("OnInitSceneWait", [this] { OnInitSceneWait(); });
  }
  void OnDestroyedPrev() {
    call("OnDestroyedPrevScene", [this] { OnDestroyedPrevScene(); });
  }
  void OnStart() {
    enter(State::Start, "OnStartScene", [this] { OnStartScene(); });
  }
  void OnStartWait() {
    call("OnStartSceneWait", [this] { OnStartSceneWait(); });
  }
  void OnPlay() {
    enter(State::Play, "OnStartControl", [this] { OnStartControl(); });
  }
  void OnNext() {
    call("OnNextScene", [this] { OnNextScene(); });
  }
  void OnStop() {
    enter(State::Stop, "OnStopControl", [this] { OnStopControl(); });
  }
  void OnPrepareEnd(bool isNextAddScene) {
    enter(State::PrepareEnd, "OnPrepareEndScene", [=, this] { OnPrepareEndScene(isNextAddScene); });
  }
  void OnPrepareEndWait() {
    call("OnPrepareEndSceneWait", [this] { OnPrepareEndSceneWait(); });
  }
  void OnEnd() {
    enter(State::End, "OnEndScene", [this] { OnEndScene(); });
  }
  void OnDestroy() {
    enter(State::Destroy, "OnDestroyScene", [this] { OnDestroyScene(); });
  }
  // On-screen back buttons call it too.
  void OnBack() {
    call("OnBackScene", [this] { OnBackScene(); });
  }
  void OnUpdate() {
    call("Update", [this] { Update(); });
  }
  void SendArgument(const SceneIDRef& previous, const Argument& argument);
  void SendResult(const SceneIDRef& previous, const SceneIDRef& from, const Argument& result);
  void UpdateCoroutine();

 protected:
  // ARGUMENTS and RESULTS define them.
  virtual void takeArgument([[maybe_unused]] const std::string& previous,
                            [[maybe_unused]] const Argument& given) {}
  virtual void takeResult([[maybe_unused]] const std::string& previous,
                          [[maybe_unused]] const std::string& from, [[maybe_unused]] const Argument& given) {}

 private:
  struct Named;

  template <class F>
  void call(const char* what, F&& run) {
    try {
      run();
    } catch (...) {
      platform::Log::exception(what + (" of " + sceneName()));
    }
  }
  template <class F>
  void enter(State next, const char* what, F&& run) {
    state = next;
    call(what, run);
    onChangeState(next);
  }
  const Progress* find(std::uint32_t id) const;
  Progress* find(std::uint32_t id) { return const_cast<Progress*>(std::as_const(*this).find(id)); }
  bool start(std::string name, platform::Routine routine, bool holds);

  std::vector<Progress> progress_;
  std::vector<std::shared_ptr<Named>> routines_;
};

}  // namespace QRVFW::Scene
