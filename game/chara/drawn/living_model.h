#pragma once

#include "framework/living/character.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Drama {

// Ties a living character to the model that stories drive: its expression is the animator's number "emotion".
class LivingModel final : public platform::Component {
 public:
  MEMBERS(figure, head)
  // "A1_p2_c1": the idol, the pose that the arms have, and the clothes.
  void show(const std::string& modelName);
  bool isLoaded() const { return figure_ && (figure_->isLoaded() || waited_ > kPatience); }
  platform::Ref<QRVFW::Living::Character> figure() const { return figure_; }
  void setMouthOpen(float open) { figure_->setMouthOpen(open); }
  // On a stage with others people are as tall as they are, and whoever speaks comes a step closer.
  void standOnStage();
  void setSpeaking(bool speaks) { speaks_ = speaks; }

  void update() override;
  void lateUpdate() override;

 private:
  void stepCloser();
  static constexpr float kPatience = 5;  // seconds; what isn't there by then doesn't hold up the story
  platform::Ref<QRVFW::Living::Character> figure_;
  platform::Ref<platform::Node> head_;  // goes where the head is
  int emotion_ = 0;
  float waited_ = 0;
  platform::Vec3 place_{0};  // of the figure on a stage
  float size_ = 0;           // 0: it stands on none
  bool speaks_ = false;
  float closer_ = 0;
};

// A move or a look, as an effect that a script starts on somebody. A look lasts as long as the effect.
class LivingEmotion final : public platform::Component {
 public:
  FIELDS(move, look)
  std::string move, look;
  void enable() override;
  void disable() override;

 private:
  platform::Ref<QRVFW::Living::Character> figure_;
};

}  // namespace Vexa::Scenes::Drama
