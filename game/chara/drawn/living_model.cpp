#include "game/chara/drawn/living_model.h"

#include "game/chara/drawn/chara_model_base.h"
#include "platform/values/strings.h"

KNOWN(Vexa::Scenes::Drama::LivingModel)
KNOWN(Vexa::Scenes::Drama::LivingEmotion)

namespace Vexa::Scenes::Drama {

void LivingModel::show(const std::string& modelName) {
  auto end = modelName.find("_p");
  int pose = end == modelName.npos || end + 2 >= modelName.size() ? 1 : modelName[end + 2] - '0';
  figure_->show(platform::lowerCase(modelName.substr(0, end)), pose);
}

void LivingModel::update() {
  if (!figure_->isLoaded()) waited_ += platform::Clock::unscaledDelta();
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
