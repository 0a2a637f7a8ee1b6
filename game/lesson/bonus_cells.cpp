/*
 * Fills the rows, tabs and cells of the bonus window, mostly with names, texts and pictures looked
 * up by id in the master data. A row for an item or a photo's skill needs paramOff first, because
 * setItemData and setPhoto only switch on the parts they use. A tab hands its place to the window
 * when it is turned on, and the window then fills total cells through one of the two setParam
 * forms.
 */
#include "game/lesson/bonus_cells.h"

#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/ui/training/parameter_row.h"
#include "game/ui/training/resource_db.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Drama::Lesson::Top::BonusInfoView)
KNOWN(Vexa::Scenes::Drama::Lesson::Top::BonusChara)
KNOWN(Vexa::Scenes::Drama::Lesson::Top::BonusTotalParam)
KNOWN(Vexa::Scenes::Drama::Lesson::Top::TotalParamRoot)

namespace Vexa::Scenes::Drama::Lesson::Top {

using Loader = Util::Loader::Manager;

// ---------------------------------------------------------------- what helps

void BonusInfoView::paramOff() {
  for (auto& part : {ornamentEvent, ornamentPhotoSkill, ornament, ItemRoot}) part->setActive(false);
  photoImage->node().setActive(false);
}

// One that has been used up is shown as well: it still helps.
void BonusInfoView::setItemData(int itemId) {
  ItemRoot->setActive(true);
  if (auto own = ItemData::getByItemId(itemId))
    iconView->SetItemData(own, false, false);
  else
    iconView->SetItemData(itemId, false, 0);
  iconView->OnSetActiveBottomHaveNum(false, 0, 0, false);
  // Name and text come from the master data, so they don't depend on whether the player still
  // holds the item.
  auto item = Context::data().basedata()->GetItemData(itemId);
  txt_value01->setText(item ? item->name : "");
  txt_value02->setText(item ? item->text : "");
}

void BonusInfoView::setPhoto(const ::HttpRequest::Card::SvCardSkillKey& skill) {
  // The picture is a RawImage and not a node, so its node is wrapped in a Ref to go through the
  // same loop.
  for (auto& part : {ornamentPhotoSkill, ornament, platform::Ref<platform::Node>(&photoImage->node())})
    part->setActive(true);
  auto card = CardData::getByBaseId(skill.cid);
  // For a photo that the player doesn't own, a record is made from the id just to reach its
  // skills. If that fails too, the row gets neither picture nor texts.
  if (!card) card = CardData::create(skill.cid);
  if (!card) return;
  for (auto& base : card->base_data->skill_list) {
    if (!base || base->id != skill.sid) continue;
    Loader::LoadTexture(base->icon + ".png", "Lesson", photoImage);
    txt_value01->setText(card->name_full());
    return txt_value02->setText(base->text);
  }
}

// ---------------------------------------------------------------- the totals

void BonusChara::setUp(int charaId, int place, platform::Callback<int> act) {
  // Kept in the cell and read when the toggle fires, so act gets the place that was set last.
  index = place;
  auto idol = Context::data().basedata()->GetCharaBase(charaId);
  iconOther->setActive(charaId == 0);
  chara->node().setActive(charaId != 0);
  if (idol) Loader::LoadTexture("img_chara_" + idol->alias + "_s_00_0.png", "Lesson", chara);
  // For 0 the label stays as it is, while an idol unknown to the master data gets an empty one.
  if (charaId != 0) txt_01->setText(idol ? idol->name : "");
  toggle->onValueChanged().add({this, [this, act](bool on) {
                                  // A toggle also reports when it is turned off; only the newly
                                  // chosen one may call act.
                                  if (on) act(index);
                                }});
}

void BonusTotalParam::setParam(int param, int value, Common::UI::SpriteManager& sprites) {
  // Without a sprite the icon is left alone, and the name and the value are still written.
  if (auto sprite = sprites.GetSprite(IdolParameters::icon(param))) {
    icon->setSprite(sprite);
    icon->node().setActive(true);
  }
  txt_value01->setText(IdolParameters::name(param));
  txt_value11->setText("+" + std::to_string(value) + "%");
}

void BonusTotalParam::setParam(const ::HttpRequest::Util::SvKV_IntInt& total) {
  auto type = Context::data().basedata()->GetAdvBoostTypeData(total.k);
  // An unknown type hides the icon and empties the name, but its percentage still shows: 15 reads
  // "+15%".
  iconRaw->node().setActive(type != nullptr);
  if (type) Training::Scene::ResourceDB::LoadABTexure(type->icon + ".png", iconRaw);
  txt_value01->setText(type ? type->name : "");
  txt_value11->setText("+" + std::to_string(total.v) + "%");
}

}  // namespace Vexa::Scenes::Drama::Lesson::Top
