#pragma once

#include "game/debug/page.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Figures {

// Shows the small 3D idols as the game draws them: all in two rows, five who dance on a stage, or one from
// near. The buttons go on to the next group, idol and clothes, and to what the idols do on each screen.
class View final : public DebugView {
 public:
  OPERATIONS(OnGroup, OnIdol, OnClothes, OnScreen, OnMotion, OnTurn)

  void OnGroup() { next(group_, 3); }
  void OnIdol() { next(idol_, 18); }
  void OnClothes() { next(clothes_, 8); }
  void OnScreen();
  void OnMotion();
  void OnTurn() { turn_ += 45, show(); }

  void start() override { show(); }

 private:
  void show() override;
  void add(int idol, platform::Vec3 place);
  void play();

  std::vector<platform::Ref<platform::Animator>> figures_;
  int group_ = 0, idol_ = 0, clothes_ = 0, screen_ = 0, motion_ = 0, turn_ = 0;
};

class Scene final : public DebugPage {
 public:
  Scene() : DebugPage("Prefabs/Scenes/Figures/FiguresScene") {}
};

}  // namespace Vexa::Scenes::Figures
