#pragma once

#include "framework/core/mode.h"
#include "framework/scene/base.h"

namespace QRVFW::Scene {

// The scenes that the manager holds, and the two machines that exchange them. `mode` replaces the current
// scene by a new one, with a transition before and after; `modeAdd` lays an overlay over it, or brings the
// covered scene back, without one.
//
// What goes on is read from the scenes and their places alone. An overlay is open while the newest entry of
// the stack covers a scene; it may be laid while a change awaits its screen, and is answered before the
// change goes on. A change that begins ends everything else. So a screen that is never ready can always be
// asked about, and left.
class Stage {
 public:
  STATES(State, None, Init, CurrentEndAnim, Remove, Unload, PrepareWait, Change, PostWait, NextStartAnim,
         Finish)
  STATES(AddState, AddNone, AddInit, AddPrepareWait, AddChange, AddPostWait, AddFinish)
  Common::Mode<State> mode{*this};
  Common::Mode<AddState> modeAdd{*this};

  std::shared_ptr<Base> current, next, nextAdd;
  std::vector<std::shared_ptr<Attribute>> stack;  // the newest entry last
  std::vector<std::shared_ptr<Base>> leaving;     // go with the current scene when the next one comes
  platform::Ref<ITransition> defaultTransition;
  int resets = 0;  // a request that waits ends with the next one

  // ---- whose turn it is

  // A change goes before one whose screen isn't ready, but leaves it a frame to become so.
  bool mayChange(bool hasWaited) const;
  bool mayLay() const;
  bool mayClose() const;
  bool covers() const { return !stack.empty() && stack.back()->scene; }
  // nextAdd is a scene that was covered, no new overlay.
  bool resumes() const { return nextAdd && nextAdd->state > Base::State::Init; }
  // The current scene, one that an overlay covers, or one that comes.
  bool has(const std::shared_ptr<Base>& scene) const;

  // ---- changes of what it holds

  // Puts a scene in a place. The one that was there may still be running, so it stays until the frame ends.
  static void put(std::shared_ptr<Base>& place, std::shared_ptr<Base> scene);
  // Every scene that is dropped gets its last calls, once.
  static void finish(Base& scene);
  // Lets go of an entry, and of the scene that an overlay covers.
  static void drop(std::shared_ptr<Attribute> entry);
  void clearStack();
  // Makes way for a change. Gives the screen that it leaves, the one below all overlays.
  std::shared_ptr<Base> clearTheWay();
  void reset();

  // ---- the machines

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
  bool awaitsScreen() const { return mode.isState(State::PrepareWait) || mode.isState(State::PostWait); }
  bool isUndisturbed() const { return !nextAdd && !covers(); }
  // Only a scene that was asked to end is waited for.
  bool currentMayEnd() const {
    return !current || current->state != Base::State::PrepareEnd || current->Ready();
  }
  // Goes on, unless a scene has begun something else in its call.
  void proceed(State from, State to) {
    if (mode.isState(from)) mode.set(to);
  }
};

}  // namespace QRVFW::Scene
