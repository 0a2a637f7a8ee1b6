/*
 * Shows idols as a face with name and marks, as a small figure that can be tapped, and as a row of
 * faces for a unit. The master data supplies name and alias, and the alias gives the file name of
 * the picture, which is loaded separately. The figure can be set to another idol later, so its
 * callbacks compare or read the current charId. The row decides by the number of idols in a place
 * whether it shows a face or a guest's frame.
 */
#include "game/ui/idols/idol_icon.h"

#include "framework/ui/manager.h"
#include "framework/ui/polygonal_image.h"
#include "framework/ui/text_manager.h"
#include "game/api/play/chapter_list.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Common::UI::IdolIconItem)
KNOWN(Vexa::Common::UI::SDCharaIconView::SDCharaIconView)
KNOWN(UI_member_character_icon)

using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Sprite;
using platform::Texture;
using QRVFW::uGUI::TextManager;

namespace Vexa::Common::UI {

// ---------------------------------------------------------------- the face

Ref<IdolIconItem> IdolIconItem::Create(const Ref<Node>& parent, const std::string& group,
                                       const std::string& name, QRVFW::uGUI::Layer layer) {
  return QRVFW::uGUI::Manager::Create<IdolIconItem>(
      "Prefabs/UI/Common/ui_character_icon_item",
      {.root = parent, .group = group, .name = name, .layer = layer});
}

void IdolIconItem::SetIdolData(int idolId) { SetIdolData(Context::data().basedata()->GetCharaBase(idolId)); }

void IdolIconItem::SetIdolData(const platform::Shared<const ::HttpRequest::Chara::SvCharaBase>& charaBase) {
  if (!charaBase) return;
  idolID = charaBase->id;
  // The old face is switched off before the next picture is requested, so that it doesn't stand
  // beside the new name.
  idolIconRawimage->setEnabled(false);
  Util::Loader::Manager::LoadTexture("img_chara_" + charaBase->alias + "_s_00_0.png", {}, idolIconRawimage);
  SetActiveName(true, charaBase->name);
}

void IdolIconItem::show(const Ref<Node>& object, const Ref<platform::Text>& label, bool active,
                        const Label& text) {
  object->setActive(active);
  // The text is written even if the object has just been hidden, so it is there when the object is
  // shown again.
  if (text) label->setText(*text);
}

void IdolIconItem::enableShiftFrame() {
  // idolID isn't touched here, so a new icon that becomes a guest's place still answers -1.
  idolIconRawimage->node().setActive(false);
  SetActiveName(true, "ゲストメンバー");
  SetActiveDeck(false);
}

void IdolIconItem::setActiveObj(bool isCharaActive, bool isShiftActive, bool isLockActive, bool isSetInfo) {
  iconFrameObj->setActive(isCharaActive);
  shiftFrameObj->setActive(isShiftActive);
  lockObj->setActive(isLockActive);
  setInfoObj->setActive(isSetInfo);
}

void IdolIconItem::setShitFrameButton(Callback<> act) {
  button->setTargetGraphic(ShiftImage);
  button->setInteractable(true);
  button->onClick().add(std::move(act));
}

void IdolIconItem::setArrowImage(std::shared_ptr<Sprite> sprite) {
  // The test for null has to come before the move, which leaves `sprite` empty.
  arrowImg->node().setActive(sprite != nullptr);
  arrowImg->setSprite(std::move(sprite));
}

// ---------------------------------------------------------------- the small figure

namespace SDCharaIconView {

void SDCharaIconView::OnInitialize(int _charid, bool _isParam) {
  // The id is stored before the lookup, even if no such idol exists. A picture still loading for
  // the previous idol then no longer matches and is dropped.
  charId = _charid;
  auto idol = Context::data().basedata()->GetCharaBase(charId);
  node().setActive(idol != nullptr);
  if (!idol) return;
  customedBaseObj = node().find("anim_root/customed_base");
  customedBaseObj->setActive(true);

  charTexture->setEnabled(false);
  // The callback keeps the id that it was started for. If 3 is followed by 5 before the picture
  // arrives, the one for 3 finds charId 5 and is ignored.
  MGCommonLoad<Texture>("img_sd_" + idol->alias + "_l_00_0.png", {},
                        {this, [this, _charid](const std::shared_ptr<Texture>& picture) {
                           if (charId != _charid) return;  // she has been replaced
                           charTexture->setTexture(picture);
                           charTexture->setEnabled(true);
                         }});
  charName->setText(idol->name);

  // like_param counts from 1 and spriteAry from 0, so 6 becomes index 5. A like_param of 0 wraps
  // round to the largest size_t, fails the range check below and hides both images.
  std::size_t mark = static_cast<std::size_t>(idol->like_param) - 1;
  for (auto& image : {paramIconBack, paramIcon}) {
    image->node().setActive(_isParam && mark < spriteAry.size());
    if (image->node().active()) image->setSprite(spriteAry[mark]);
  }
  // A later call without `_isParam` doesn't switch the button on again; OnSetButtonAct and
  // OnButtonUnLock do.
  if (_isParam) btn->setInteractable(false);
}

void SDCharaIconView::OnSelect() { frameObj->setActive(!frameObj->active()); }

void SDCharaIconView::lock(bool locked) {
  btn->setInteractable(!locked);
  fill->setActive(locked);
}

void SDCharaIconView::setCustomed(bool customed) {
  isCustomed = customed;
  customedBaseObj->find("customed_base")->setActive(customed);
  for (const char* path :
       {"custom_frame/Image_01", "custom_frame/Image_02", "custom_frame/Image_03", "custom_frame/Image_04"}) {
    auto frame = customedBaseObj->find(path);
    frame->component<QRVFW::uGUI::PolygonalImage2D>()->setEnabled(customed);
    frame->find("Image")->setActive(customed);
  }
}

void SDCharaIconView::OnSetButtonAct(Callback<int> act) {
  btn->setInteractable(true);
  btn->onClick().add({this, [this] { OnSelect(); }});
  // charId is read at the tap and not when the listener is added, so after OnInitialize with
  // another idol the same listener reports the new id.
  btn->onClick().add({this, [this, act] { act(charId); }});
}

void SDCharaIconView::SetParamData(int _paramId, int _lv) {
  paramText->node().parent()->setActive(true);
  // The first call replaces the text with the icon's tag and the second appends the level: 3 and
  // 12 give "[cus icon=ui_icon_txt_parameter03]" and then "Lv12".
  TextManager::SetTextRaw(paramText, platform::format("[cus icon=ui_icon_txt_parameter{0:00}]", _paramId));
  TextManager::AddTextRaw(paramText, "Lv" + std::to_string(_lv));
}

void SDCharaIconView::BtnDisabled() {
  // Unlike lock(true), this leaves `fill` as it is, so the figure doesn't look locked.
  btn->setInteractable(false);
  node().find("anim_root")->component<platform::CanvasGroup>()->setCatchesTouches(false);
}

}  // namespace SDCharaIconView

}  // namespace Vexa::Common::UI

// ---------------------------------------------------------------- a unit's idols

UI_member_character_icon::Icon UI_member_character_icon::create(const Ref<Node>& parent) {
  auto icon = Vexa::Common::UI::IdolIconItem::Create(parent);
  icon->setArrowImage(nullptr);
  return icon;
}

UI_member_character_icon::Icon UI_member_character_icon::setCharaIcon(const Ref<Node>& parent,
                                                                      const Member& chara) {
  auto icon = create(parent);
  // More than one idol makes it a guest's place. With none at all the icon stays as it was
  // created, apart from the deck mark.
  if (chara->chara.size() > 1) {
    icon->enableShiftFrame();
  } else {
    if (!chara->chara.empty()) icon->SetIdolData(chara->chara[0]);
    icon->SetActiveDeck(false);
  }
  return icon;
}

void UI_member_character_icon::setCharaIcon_ShiftSelectable(const Ref<Node>& parent, const Member& chara) {
  auto icon = create(parent);
  if (chara->chara.size() > 1)
    icon->setActiveObj(false, true, false, false);
  else if (!chara->chara.empty())
    icon->SetIdolData(chara->chara[0]);
}

void UI_member_character_icon::setIdolIcon(const ::HttpRequest::Adv::SvAdvRestart& restart) {
  for (auto& member : restart.chara_list)
    if (member) setCharaIcon(root, member);
}
