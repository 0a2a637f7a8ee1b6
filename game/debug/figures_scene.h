#pragma once

#include "framework/scene/base.h"
#include "platform/animation/motion.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Figures {

// Shows the small 3D idols as the game draws them: all in two rows, five who dance on a stage, or one from near. The
// buttons go on to the next group, idol, clothes and motion.
class View final : public platform::Component {
 public:
  FIELDS(label)
  OPERATIONS(OnGroup, OnIdol, OnClothes, OnMotion, OnTurn)

  void OnGroup() { next(group_, 3); }
  void OnIdol() { next(idol_, 18); }
  void OnClothes() { next(clothes_, 3); }
  void OnMotion();
  void OnTurn() { turn_ += 45, show(); }

  void start() override { show(); }
  void lateUpdate() override;
  void destroy() override;

 private:
  struct Figure {
    platform::Ref<platform::Node> node;
    platform::Pose pose;
    std::string motion;
  };
  void next(int& what, int count);
  void show();
  void add(int idol, platform::Vec3 place);

  platform::Ref<platform::Text> label;
  platform::Ref<platform::Node> stage_;
  std::vector<Figure> figures_;
  int group_ = 0, idol_ = 0, clothes_ = 0, motion_ = 0, turn_ = 0;
  float time_ = 1.2f;
};

class Scene final : public QRVFW::Scene::Base {
 public:
  void OnStartScene() override;
  void OnDestroyScene() override;

 private:
  platform::Ref<platform::Node> page_;
};

}  // namespace Vexa::Scenes::Figures
