/*
 * Shows a skill in the frame of its rarity, with covers, a number and a cursor that are switched
 * separately. OnInitialize comes first: it makes the number plate and turns the button off, so
 * OnSetBtnAction has to follow it. Both OnInitialize and OnSetIcon leave the lookup and the
 * picture to showSkill.
 */
#include "game/ui/skills/skill_icon.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

KNOWN(Vexa::Common::UI::IdolSkillIconView::SkillIconView)

namespace Vexa::Common::UI::IdolSkillIconView {

using platform::Callback;

void SkillIconView::OnInitialize(int _skillId, bool _basedisp) {
  // Made only once, so the icon can be initialised again for another skill.
  if (!numberBase) {
    numberBase = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/number_base", {.root = numberBaseRoot});
    numberBase->find("base_on")->setActive(true);
    numberBase->find("base_off")->setActive(false);
  }
  OnBatch(false, 0);
  if (btn) btn->setInteractable(false);
  node().find("anim_root/sell")->setActive(_basedisp);
  for (auto& frame : rarityBase) frame->component<platform::Image>()->setEnabled(_basedisp);
  showSkill(_skillId);
}

void SkillIconView::OnSetIcon(int _skillId) {
  // An id of 0 or less keeps the skill that is shown, and only the black cover goes.
  if (_skillId > 0) showSkill(_skillId);
  blackBase->setActive(false);
}

void SkillIconView::showSkill(int id) {
  skillId = id;
  // All frames go first, so an unknown skill, or a rarity that has no frame, leaves none showing.
  for (auto& frame : rarityBase) frame->setActive(false);
  auto skill = id > 0 ? Context::data().basedata()->GetCharaSkillBase(id) : nullptr;
  if (!skill || skill->rarity < 1 || skill->rarity > static_cast<int>(rarityBase.size())) return;
  // Rarities count from 1: rarity 3 uses rarityBase[2].
  auto frame = rarityBase[skill->rarity - 1];
  frame->setActive(true);
  auto picture = frame->find("raw_icon_skill")->component<platform::RawImage>();
  // Keeps the picture of the skill before out of sight while the new one loads.
  picture->setEnabled(false);
  Util::Loader::Manager::LoadTexture(skill->icon + ".png", {}, picture);
}

void SkillIconView::cover(bool locked) {
  // One of the two covers is always shown: the lock, which also stops taps, or the black one,
  // which allows them.
  blackBase->setActive(!locked);
  lockBase->setActive(locked);
  if (btn) btn->setInteractable(!locked);
}

void SkillIconView::OnBatch(bool _isActive, int _no) {
  if (!numberBase) return;
  numberBase->setActive(_isActive);
  numberBase->find("base_on/txt")->component<platform::Text>()->setText(std::to_string(_no));
}

void SkillIconView::OnSelect(bool _isSelect) {
  isSelect = _isSelect;
  selectCursol->setActive(isSelect);
}

void SkillIconView::OnSetBtnAction(Callback<> act) {
  if (!btn) return;
  btn->setInteractable(true);
  btn->onClick().add(std::move(act));
}

}  // namespace Vexa::Common::UI::IdolSkillIconView
