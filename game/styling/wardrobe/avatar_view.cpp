/*
 * Runs the wardrobe page: choosing an idol or a costume updates selectData, has the booth dress
 * her and brings the rail, the button and the badges into line. Init selects the idol from last
 * time, and Setup then brings the badges and builds the picker and the rail, so Init must come
 * first. An idol is changed at once, a costume only after the server has replied. The rail reads
 * viewData and selectData through pointers, so both are changed before it is refreshed.
 */
#include "game/styling/wardrobe/avatar_view.h"

#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::StylingAvatar::UI::FigureTouch)
KNOWN(Vexa::Scenes::StylingAvatar::UI::AvatarView)

namespace Vexa::Scenes::StylingAvatar::UI {

using Common::UI::CommonButton::ButtonManager;
using Sound = Util::Sound::Player;

using Styling::kLastIdol;

// ---------------------------------------------------------------- building it

void AvatarView::awake() {
  content.sdCharaEvent->onClick = {this, [this] { tapFigure(); }};
  content.sdCharaEvent->onDragged = {this, [this](platform::Vec2 way) { dragFigure(way); }};
}

void AvatarView::Init() {
  // Idol 1 is the default when nothing has been saved yet.
  selectData.SetData(platform::Preferences::read(kLastIdol, 1));
  resetEquipBtn = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "", content.btnBase,
                                              {this, [this] { OnResetEquipAvatar(); }});
  resetEquipBtn->SetTwoLineLabel("外す");
  resetEquipBtn->button()->setInteractable(false);
}

void AvatarView::Setup(Data data) {
  viewData = std::move(data);
  if (selectData.chara) dress();
  auto& picker = *content.charaSelect;
  picker.OnInitialize(CharaData::getList(), viewData, {this, [this](int idol) { OnCharaIcon(idol); }});
  picker.Setup(selectData.charaId());
  avatarList.Init({this, [this](int costume) { OnSetAvatar(costume); }}, content.scroll, viewData,
                  selectData);
  // Comes after avatarList.Init, since filling the rail needs the scroll and the data that Init
  // hands over.
  showOwned();
}

void AvatarView::SaveData() const {
  if (selectData.chara) platform::Preferences::write(kLastIdol, selectData.charaId());
}

// ---------------------------------------------------------------- who is dressed

void AvatarView::OnCharaIcon(int idol) {
  Sound::PlayOk();
  selectData.SetData(idol);
  dress();
  showOwned();
}

// The icons rest until she is there.
void AvatarView::dress() {
  // A tap on another icon has locked the picker, and this callback is what unlocks it. A path that
  // leaves it out would leave the icons dead.
  content.booth->Dress(selectData.groupId, selectData.charaId(),
                       {this, [this] { content.charaSelect->onLoadEnd(); }});
}

void AvatarView::showOwned() {
  avatarList.Setup();
  content.unOwnedObj->setActive(avatarList.listCount() == 0);
  resetEquipBtn->button()->setInteractable(avatarList.listCount() > 0 && selectData.avatarId != 0);
  // Without a costume only the mark on her icon goes; the marks on the costumes stay until those
  // are worn.
  if (viewData.IsViewCharaBadge(selectData.charaId())) removeBadge(selectData.charaId());
}

// ---------------------------------------------------------------- what she wears

void AvatarView::OnResetEquipAvatar() {
  Sound::PlayOk();
  // Id 0 stands for no costume and takes the same way through the server as the others.
  OnSetAvatar(0);
}

void AvatarView::OnSetAvatar(int costume) {
  if (costume == selectData.avatarId || !selectData.chara) return;
  Connection::Http::Request(
      ::HttpRequest::Chara::CharaCostumeEditRequest::Create(costume, selectData.charaId()),
      {this, [this, costume](auto& reply, int, auto&) {
         // Without a reply nothing changes, neither the figure nor the saved selection.
         if (reply) worn(costume);
       }});
}

void AvatarView::worn(int costume) {
  // Sets the id and the group together. This must precede dress, which reads the group, and the
  // copy of the id below.
  selectData.SetAvatar(Context::data().basedata()->GetCharaCostumeBase(costume).get());
  SaveData();
  // SetData reads the worn costume from this record, so without the write the old one would return
  // when she is chosen again.
  selectData.chara->data->style->equip_costume_id = selectData.avatarId;
  dress();
  resetEquipBtn->button()->setInteractable(selectData.avatarId != 0);
  // removeBadge refreshes the rail itself for a costume, hence only one of the two branches is
  // needed.
  if (viewData.IsViewCostumeBadge(selectData.charaId(), costume))
    removeBadge(selectData.charaId(), costume);
  else
    avatarList.UpdateList();
}

// The player has seen what was new. The server knows that already.
void AvatarView::removeBadge(int idol, int costume) {
  if (costume > 0) {
    // If costumes 7 and 9 are new, wearing 7 ends here because 9 is left; wearing 9 then clears
    // the mark on her icon too.
    bool wasLast = viewData.removeCostume(idol, costume);
    avatarList.UpdateList();
    if (!wasLast) return;
  }
  content.charaSelect->SetBadge(idol, false);
  viewData.removeIdol(idol);
}

}  // namespace Vexa::Scenes::StylingAvatar::UI
