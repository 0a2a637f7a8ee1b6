/*
 * Drives a living character from a story: clothes and pose come from a model name, the expression
 * from an animator, size and place from the stage and from who speaks. update() counts the wait
 * for loading, moves the step closer on and passes on the expression; lateUpdate() then brings the
 * head node to the figure's head. Speaking shows only after standOnStage(), which records the size
 * and place that stepCloser() works from. LivingEmotion gives the same figure a move or a look.
 */
#include "game/chara/drawn/living_model.h"

#include "framework/living/acting.h"
#include "game/chara/drawn/chara_model_base.h"
#include "platform/values/strings.h"

KNOWN(Vexa::Scenes::Drama::LivingModel)
KNOWN(Vexa::Scenes::Drama::LivingEmotion)

namespace Vexa::Scenes::Drama {

void LivingModel::show(const std::string& modelName) {
  // Reads a single digit: in "A1_p2_c1" the mark "_p" is at 2, so the character at 4 gives 2.
  // Without the mark, or with nothing behind it, the number is 1.
  auto number = [&modelName](const char* mark) {
    auto found = modelName.find(mark);
    return found == modelName.npos || found + 2 >= modelName.size() ? 1 : modelName[found + 2] - '0';
  };
  figure_->show(platform::lowerCase(modelName.substr(0, modelName.find("_p"))), number("_p"), number("_c"));
}

// In shares of the model, which is as high as the stage.
void LivingModel::standOnStage() {
  constexpr float kMiddle = 161, kPerCm = 0.0026f, kLower = 0.042f;
  // Runs once only; a second pass would add the shift for height again.
  if (size_ > 0) return;
  size_ = figure_->node().localScale().x;
  place_ = figure_->node().localPosition();
  // A height of 171 gives (171 - 161) * 0.0026 - 0.042 = -0.016.
  place_.y += (QRVFW::Living::Acting::get().height(figure_->idol()) - kMiddle) * kPerCm - kLower;
  figure_->node().setLocalPosition(place_);
}

void LivingModel::stepCloser() {
  constexpr float kQuickness = 7, kLarger = 0.045f, kDown = 0.006f, kThere = 0.002f;
  float target = speaks_ ? 1 : 0;
  if (size_ <= 0 || closer_ == target) return;
  // The pace doesn't depend on the frame rate; a frame of 1/60 s covers about 11% of what is left.
  closer_ += (target - closer_) * (1 - std::exp(-kQuickness * platform::Clock::delta()));
  // The curve alone would only creep nearer; once it snaps, the early return above takes over.
  if (std::abs(target - closer_) < kThere) closer_ = target;
  float size = size_ * (1 + kLarger * closer_);
  figure_->node().setLocalScale({size, size, 1});
  figure_->node().setLocalPosition(place_ - platform::Vec3(0, kDown * closer_, 0));
}

void LivingModel::update() {
  if (!figure_->isLoaded()) waited_ += platform::Clock::unscaledDelta();
  stepCloser();
  auto animator = component<platform::Animator>();
  if (!animator || animator->integer("emotion") == emotion_) return;
  emotion_ = animator->integer("emotion");
  figure_->setExpression(emotion_);
}

void LivingModel::lateUpdate() {
  if (head_ && figure_->isLoaded()) head_->setPosition(figure_->headPlace());
}

void LivingEmotion::enable() {
  auto character = node().componentAbove<CharaModelBase>();
  if (!character || !character->living()) return;
  figure_ = character->living()->figure();
  if (!move.empty()) figure_->move(move);
  if (!look.empty()) figure_->look(look);
}

void LivingEmotion::disable() {
  if (figure_ && !look.empty()) figure_->look("");
}

}  // namespace Vexa::Scenes::Drama
