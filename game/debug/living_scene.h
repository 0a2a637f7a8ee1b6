#pragma once

#include "framework/living/character.h"
#include "framework/scene/base.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Living {

// Shows living characters: one to try out, and two who listen. A tap on a button goes on to the next idol,
// pose, expression, motion, look or light; "run" plays everything by itself.
class View final : public platform::Component {
 public:
  FIELDS(shown, listeners, label)
  OPERATIONS(OnIdol, OnPose, OnFace, OnMotion, OnLook, OnLight, OnTalk, OnListeners, OnTap, OnRun)

  platform::Ref<QRVFW::Living::Character> shown;
  std::vector<platform::Ref<QRVFW::Living::Character>> listeners;
  platform::Ref<platform::Text> label;

  void OnIdol() { change(idol_, 18, 1); }
  void OnPose() { change(pose_, 4, 1); }
  void OnFace();
  void OnMotion();
  void OnLook();
  void OnLight();
  void OnTalk() { talks_ = !talks_; }
  void OnListeners();
  void OnTap() { shown->answerTap(); }
  void OnRun() { runs_ = !runs_; }

  void start() override;
  void update() override;

 private:
  void change(int& what, int count, int step);
  void write();

  int idol_ = 0, pose_ = 0, face_ = 0, motion_ = -1, look_ = -1, light_ = 0;
  bool talks_ = false, runs_ = false;
  float time_ = 0;
};

class Scene final : public QRVFW::Scene::Base {
 public:
  void OnStartScene() override;
  void OnDestroyScene() override;

 private:
  platform::Ref<platform::Node> page_;
};

}  // namespace Vexa::Scenes::Living
