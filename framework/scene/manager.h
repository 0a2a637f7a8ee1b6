#pragma once

#include "framework/core/verbose.h"
#include "framework/scene/back_key.h"
#include "framework/scene/base.h"

namespace QRVFW::Scene {

class Stage;

struct Verbose : Common::Verbose<Verbose> {};

// How a caller names a scene: by its id, "Home", or by its class, typeid(Vexa::Scenes::Home::Scene).
class SceneName {
 public:
  SceneName(const char* id) : id_(id) {}
  SceneName(std::string id) : id_(std::move(id)) {}
  SceneName(const std::type_info& type) : type_(&type) {}

 private:
  friend class Manager;
  std::string id_;
  const std::type_info* type_ = nullptr;
};

// How assets that nobody uses any more are released between two scenes. Set where the assets are kept.
struct AssetRelease {
  void (*begin)() = [] {};
  bool (*isDone)() = [] { return true; };
};

// Moves the client from screen to screen: a component of the boot scene, reached through static operations.
// It holds the current scene, the one that a change prepares and the one that is laid over as an overlay,
// and runs each change in fixed steps, one frame after another. Requests made while it is busy wait for
// their turn.
class Manager : public platform::Component, public IBackKey {
 public:
  // Gets the new scene, or the covered one that comes back, once it has its argument or results and before
  // its first step.
  using Finished = platform::Callback<Base&>;

  // Scene classes are named `nameSpace`.ID.Scene: "Vexa.Scenes" and "Home" give Vexa.Scenes.Home.Scene.
  static void Initialize(std::string nameSpace, const platform::Ref<ITransition>& defaultTransition = {});
  // Ignored while the present one is playing.
  static void SetDefaultTransition(const platform::Ref<ITransition>& transition);

  // ---- changes

  // Enters the first scene. It gets no argument.
  static void BootScene(const SceneName& scene);
  // Leaves for another scene and remembers the current one, so that BackScene returns to it.
  static void ChangeScene(const SceneName& scene, Argument argument = {}, Finished finished = {});
  static void ChangeSceneNoReturn(const SceneName& scene, Argument argument = {}, Finished finished = {});
  // The same with a transition for this change only.
  static void ChangeSceneTransition(const SceneName& scene, Argument argument,
                                    const platform::Ref<ITransition>& transition, Finished finished = {});
  static void ChangeSceneNoReturnTransition(const SceneName& scene, Argument argument,
                                            const platform::Ref<ITransition>& transition,
                                            Finished finished = {});
  static void ChangeSceneAttribute(const SceneName& scene, std::shared_ptr<Attribute> attribute,
                                   Finished finished = {});
  // Lays a scene over the current one, which stays alive and goes on when the overlay is closed by a back.
  static void AddScene(const SceneName& scene, Argument argument = {}, Finished finished = {});
  // Returns to the newest entry of the back stack; nothing happens when there is none.
  static void BackScene(Argument result, Finished finished = {});
  static void BackSceneResultNothing(Finished finished = {});
  // Abandons the change that is running and what waits for it, so that the next one can begin at once.
  static void ModeReset();
  // Forgets the manager.
  static void Terminate();

  // ---- the scenes; none when there is none

  static platform::Ref<Base> CurrentScene();
  static platform::Ref<Base> NextScene();
  static platform::Ref<Base> NextAddScene();

  // ---- the back stack

  static constexpr int STACK_MAX = 64;  // the oldest entry makes room
  static bool IsBackScene() { return BackSceneNum() > 0; }
  static int BackSceneNum();
  static void ClearStack();
  static void Push(std::shared_ptr<Attribute> entry);
  static std::shared_ptr<Attribute> Pop();
  static std::shared_ptr<Attribute> Peek();
  static void RemoveLastStack(int count);   // the newest ones
  static void RemoveFirstStack(int count);  // the oldest ones
  static void RemoveStack(const std::vector<std::shared_ptr<Attribute>>& entries);

  static inline AssetRelease assetRelease;

  Manager();
  ~Manager() override;
  void awake() override;
  void update() override;
  void OnBackKey() override;

 private:
  static SceneIDRef CreateSceneID(const SceneName& scene);
  std::shared_ptr<Base> CreateScene(SceneIDRef id, std::shared_ptr<Attribute> attribute);
  static void back(Argument result, Finished finished);

  // Each waits until it is its turn.
  platform::Routine change(SceneIDRef id, std::shared_ptr<Attribute> attribute, Finished finished);
  platform::Routine add(SceneIDRef id, Argument argument, Finished finished);
  platform::Routine addLater(std::shared_ptr<Base> overlay, std::shared_ptr<Attribute> entry);
  platform::Routine goBack(Argument result, Finished finished);

  void lay(std::shared_ptr<Base> overlay, std::shared_ptr<Attribute> entry);
  void uncover(std::shared_ptr<Attribute> entry, const SceneIDRef& from, const Argument& result,
               const Finished& finished);
  void makeAnew(std::shared_ptr<Attribute> entry, const Finished& finished);

  std::unique_ptr<Stage> stage_;
};

}  // namespace QRVFW::Scene
