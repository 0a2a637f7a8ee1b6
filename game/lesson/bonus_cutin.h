/*
 * Shows a short cut-in by switching its two pieces and firing the animator's triggers. Entry
 * doesn't choose the pieces, so SetBonus belongs before it.
 */
#pragma once

#include <string>

#include "platform/animation/animator.h"

namespace Vexa::Scenes::Drama::Lesson::BonusCutin {

// Tells during a lesson that items help.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, bonusCutinObj, spBonusCutinObj)
  static platform::Ref<View> Create(const platform::Ref<platform::Node>& root, const std::string& group);
  // The flags are independent: both pieces, one or neither can show.
  void SetBonus(bool isBonus, bool isSpBonus) {
    bonusCutinObj->setActive(isBonus);
    spBonusCutinObj->setActive(isSpBonus);
  }
  void Entry() { root_anim->setTrigger("bonus_entry"); }
  void Out() { root_anim->setTrigger("bonus_out"); }

 private:
  platform::Ref<platform::Animator> root_anim;
  platform::Ref<platform::Node> bonusCutinObj, spBonusCutinObj;
};

}  // namespace Vexa::Scenes::Drama::Lesson::BonusCutin
