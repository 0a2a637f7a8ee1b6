#pragma once

#include "framework/core/mode.h"
#include "framework/scene/base.h"

namespace QRVFW::Scene {

// The scenes that the manager holds, and the two machines that exchange them. `mode` replaces the current
// scene by a new one, with a transition before and after; `modeAdd` lays an overlay over it, or brings the
// covered scene back, without one.
class Stage {
 public:
  STATES(State, None, Init, CurrentEndAnim, Remove, Unload, PrepareWait, Change, PostWait, NextStartAnim,
         Finish)
  STATES(AddState, AddNone, AddInit, AddPrepareWait, AddChange, AddPostWait, AddFinish)
  Common::Mode<State> mode{*this};
  Common::Mode<AddState> modeAdd{*this};

  std::shared_ptr<Base> current, next, nextAdd;
  bool resumes = false;                                // nextAdd is a covered scene that comes back
  std::vector<std::shared_ptr<Attribute>> stack;       // the newest entry last
  std::vector<std::shared_ptr<Attribute>> removeList;  // the overlays that the running change takes away
  std::vector<std::shared_ptr<Base>> addList;          // overlays laid while a change was waiting
  platform::Ref<ITransition> defaultTransition;
  int resets = 0;                                      // a request that waits ends with the next one
  static inline int waitingChanges = 0;  // static, since its guards may outlive a stage

  // Puts a scene in a place. The one that was there may still be running, so it stays until the frame ends.
  static void put(std::shared_ptr<Base>& place, std::shared_ptr<Base> scene);
  // Every scene that is dropped gets its last calls, once.
  static void finish(Base& scene);
  // Lets go of an entry, and of the scene that an overlay covers.
  static void drop(std::shared_ptr<Attribute> entry);
  void clearStack();
  // Overlay entries from the newest on are taken off; gives the scene that lies below them all.
  Base& takeOverlays();

  void Init_Init();
  void CurrentEndAnim_Init();
  void CurrentEndAnim_Proc();
  void Remove_Init();
  void Remove_Proc() { mode.set(State::Unload); }
  void Unload_Init();
  void Unload_Proc();
  void PrepareWait_Init();
  void PrepareWait_Proc();
  void Change_Init();
  void PostWait_Init() { PostWait_Proc(); }
  void PostWait_Proc();
  void NextStartAnim_Init();
  void Finish_Proc();
  void Finish_Term();

  void AddInit_Init();
  void AddPrepareWait_Init() { AddPrepareWait_Proc(); }
  void AddPrepareWait_Proc();
  void AddChange_Init();
  void AddPostWait_Init() { AddPostWait_Proc(); }
  void AddPostWait_Proc();
  void AddFinish_Init();

 private:
  platform::Ref<ITransition> transitionOf(const Base& scene) const {
    return scene.attr->transition ? scene.attr->transition : defaultTransition;
  }
  bool currentIsReady() const { return !current || current->Ready(); }
  // Or another change is the answer.
  bool overlaysAreAnswered() const { return addList.empty() || waitingChanges > 0; }
};

}  // namespace QRVFW::Scene
