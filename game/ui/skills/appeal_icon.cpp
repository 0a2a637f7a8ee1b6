/*
 * Shows a link skill as an icon: the id is looked up, and the rarity and the mini-game type of the
 * record choose one object from each array and the picture to load. An unknown id, or a record
 * whose chara1 is 0, counts as no appeal. The picture comes later, so picture_ remembers which one
 * was asked for last.
 */
#include "game/ui/skills/appeal_icon.h"

#include "framework/ui/manager.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "platform/ui/controls/button.h"

KNOWN(Vexa::Common::UI::SpAppealIcon)

namespace Vexa::Common::UI {

using platform::Callback;
using platform::Ref;
using platform::Texture;

namespace {

// With index 2 only objects[2] is active. An index of 0 or less, or one past the end, hides them
// all, and empty entries are skipped.
void showOnly(const std::vector<Ref<platform::Node>>& objects, int index) {
  for (std::size_t i = 0; i < objects.size(); ++i)
    if (objects[i]) objects[i]->setActive(index > 0 && i == static_cast<std::size_t>(index));
}

}  // namespace

Ref<SpAppealIcon> SpAppealIcon::Create(int id, const Ref<platform::Node>& parent, Callback<> btnAct) {
  auto icon = QRVFW::uGUI::Manager::Create<SpAppealIcon>("Prefabs/UI/Common/ui_icon_special_appeal",
                                                         {.root = parent});
  icon->SetData(id, std::move(btnAct));
  return icon;
}

void SpAppealIcon::SetData(int id, Callback<> btnAct) {
  auto appeal = Context::data().basedata()->GetLinkSkillBase(id);
  bool isSet = appeal && appeal->chara1 != 0;
  showOnly(rarityObjAry, isSet ? appeal->rarity : 0);
  showOnly(iconObjAry, isSet ? appeal->minigame_type : 0);
  // Picture 01 stands for no appeal, so the types are shifted by one: type 2 loads
  // "ui_icon_special_appeal03.png".
  load("ui_icon_special_appeal0" + std::to_string(isSet ? appeal->minigame_type + 1 : 1) + ".png");
  if (!isSet) baseObj->component<platform::Button>()->setInteractable(true);
  if (btnAct) setAction(std::move(btnAct));
}

void SpAppealIcon::load(const std::string& picture) {
  picture_ = picture;
  MGCommonLoad<Texture>(picture, {}, {this, [this, picture](const std::shared_ptr<Texture>& loaded) {
                                        // Loads may end in another order than they began; without
                                        // this an older one could cover the newer picture.
                                        if (picture != picture_) return;  // it shows another one by now
                                        baseImage->setTexture(loaded);
                                        baseImage->setEnabled(true);
                                      }});
}

void SpAppealIcon::setAction(Callback<> act) {
  auto button = baseObj->component<platform::Button>();
  button->setInteractable(true);
  // Without this the action given before would run as well.
  button->onClick().clear();
  button->onClick().add({this, [this, act = std::move(act)] {
                           anim->setTrigger("Pressed");
                           act();
                         }});
  shadowObj->setActive(true);
}

}  // namespace Vexa::Common::UI
