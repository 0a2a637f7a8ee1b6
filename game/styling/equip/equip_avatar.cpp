/*
 * Runs the choice of an avatar: a list of cells, a button that takes the avatar off and one that
 * decides. Init makes the buttons and has to come first, Setup fills the list and stores the
 * callbacks, and Select marks the current avatar. A tap only reports to the caller, who is
 * expected to call Select.
 */
#include "game/styling/equip/equip_avatar.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"

namespace Vexa::Scenes::Styling::Equip {

using Common::UI::CommonButton::ButtonView;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

// Replaces the former cells; the ids must be in avatarList by now.
void AvatarList::Setup(const platform::Ref<platform::Node>& cell, const platform::Ref<platform::Node>& parent,
                       const platform::Callback<int>& chosen) {
  Clear();
  for (int id : avatarList) {
    auto item = Maker::Create<CellAvatarItem>(cell, {.root = parent});
    item->Setup(id);
    item->SetOnButton(chosen);
    itemList.push_back(item);
  }
}

void AvatarList::Select(int avatarId) {
  for (auto& item : itemList) item->SetSelect(item->avatarId() == avatarId);
}

void AvatarList::Clear() {
  // The list is already empty while its cells clean up.
  for (auto& item : std::exchange(itemList, {})) item->Cleanup();
}

void EquipAvatar::Init(const Content& layout) {
  content = layout;
  releaseBtn = Maker::Create<ButtonView>(content.releaseBtn, {.root = content.releaseBtnBase});
  releaseBtn->SetTwoLineLabel(content.releaseBtnTextKey);
  releaseBtn->SetAct(platform::Callback<>(this, [this] {
    Sound::PlayCancel();
    // Read at the tap, so Setup may set it after Init.
    onReleaseAvatar(kOwnClothes);
  }));
  auto decision = Maker::Create<ButtonView>(content.decisionBtn, {.root = content.decisionBtnBase});
  decision->Setup(content.decisionBtnTextKey, {this, [this] {
                                                 Sound::PlayOk();
                                                 onDecision();
                                               }});
  Show(false);
}

void EquipAvatar::Setup(platform::Callback<int> chosen, platform::Callback<> decided) {
  // The cells get their copy before the callback is moved away.
  avatarList.Setup(content.cell, content.listBase, chosen);
  onReleaseAvatar = std::move(chosen);
  onDecision = std::move(decided);
}

void EquipAvatar::Select(int avatarId) {
  avatarList.Select(avatarId);
  // Nothing to take off while kOwnClothes is selected.
  releaseBtn->button()->setInteractable(avatarId != kOwnClothes);
}

}  // namespace Vexa::Scenes::Styling::Equip
