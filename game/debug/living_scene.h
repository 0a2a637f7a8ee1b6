#pragma once

#include "framework/living/character.h"
#include "game/debug/page.h"

namespace Vexa::Scenes::Living {

// Shows living characters: one to try out, and two who listen. A tap on a button goes on to the next idol,
// pose, expression, motion, look or light; "run" plays everything by itself.
class View final : public DebugView {
 public:
  FIELDS_AFTER(DebugView, shown, listeners)
  OPERATIONS(OnIdol, OnPose, OnFace, OnMotion, OnLook, OnLight, OnTalk, OnListeners, OnTap, OnRun)

  platform::Ref<QRVFW::Living::Character> shown;
  std::vector<platform::Ref<QRVFW::Living::Character>> listeners;

  void OnIdol() { next(idol_, 18); }
  void OnPose() { next(pose_, 4); }
  void OnFace();
  void OnMotion();
  void OnLook();
  void OnLight();
  void OnTalk() { talks_ = !talks_; }
  void OnListeners();
  void OnTap() { shown->answerTap(); }
  void OnRun() { runs_ = !runs_; }

  void start() override { write(); }
  void update() override;

 private:
  void show() override;
  void write();

  int idol_ = 0, pose_ = 0, face_ = 0, motion_ = -1, look_ = -1, light_ = 0;
  bool talks_ = false, runs_ = false;
  float time_ = 0;
};

class Scene final : public DebugPage {
 public:
  Scene() : DebugPage("Prefabs/Scenes/Living/LivingScene") {}
};

}  // namespace Vexa::Scenes::Living
