/*
 * Builds the window that lists, for one idol, the photos whose skills have worked, each with those
 * skills. View::Create makes the window and has Setup look for the idol among the candidates;
 * Setup passes on her photos that carry skill ids. addPhoto joins those ids with the card's own
 * data and puts one EffectSkillItem for each match below the photo's row.
 */
#include "game/lesson/effect_skill_list.h"

#include <algorithm>

#include "game/common/sound.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/training/resource_db.h"

KNOWN(Vexa::Scenes::Drama::Result::EffectSkillList::EffectSkillItem)
KNOWN(Vexa::Scenes::Drama::Result::EffectSkillList::EffectSkillPhoto)
KNOWN(Vexa::Scenes::Drama::Result::EffectSkillList::View)

namespace Vexa::Scenes::Drama::Result::EffectSkillList {

using platform::Ref;
using QRVFW::uGUI::Manager;

void EffectSkillItem::setUp(const ::HttpRequest::Card::SvCardSkillBase& skillBase) {
  Training::Scene::ResourceDB::LoadABTexure(skillBase.icon + ".png", iconRoot);
  Txt_01->setText(skillBase.text);
}

void EffectSkillPhoto::setUp(const CardData::Ref& cardData) {
  using Picture = Common::UI::CardImage::View;
  if (auto card = Manager::Create<Picture>(Picture::SMALL, {.root = photoRoot})) card->SetCardData(cardData);
  titleTxt->setText(cardData->name_full());
}

Ref<View> View::Create(const Candidates& candidates, platform::Callback<> closed, int charaId) {
  auto window =
      CreateBase<View>("発動フォトスキル一覧情報", "Prefabs/UI/Adv/ui_adv_lesson_ui_photo_skill_window", {});
  // The caller gets the empty reference back and has to check it; `closed` is then not called from
  // here.
  if (!window) return window;
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  window->Setup(candidates, charaId);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

void View::Setup(const Candidates& candidates, int charaId) {
  auto chosen =
      std::ranges::find_if(candidates, [charaId](auto& idol) { return idol && idol->chara_id == charaId; });
  // An idol who isn't among the candidates leaves the list empty, but Create still opens the
  // window.
  if (chosen == candidates.end()) return;
  for (auto& effect : (*chosen)->card_list)
    if (effect && !effect->skill_id.empty()) addPhoto(*effect);
}

void View::addPhoto(const ::HttpRequest::Adv::SvAdvCardEffect& effect) {
  auto card = CardData::getByBaseId(effect.card_id);
  // A card id without data gives no row, and the other photos still get theirs.
  auto row = card ? Manager::Create<EffectSkillPhoto>(photoTemplate, {.root = contentRoot}) : nullptr;
  if (!row) return;
  row->setUp(card);
  auto& skills = card->base_data->skill_list;
  int shown = 0;
  for (int id : effect.skill_id) {
    // The record holds ids only; picture and text come from the card. With ids 3 and 9 and a card
    // that knows only 3, one skill is shown and 9 is passed over.
    auto skill = std::ranges::find_if(skills, [id](auto& base) { return base && base->id == id; });
    if (skill == skills.end()) continue;
    addSkill(row->getSkillRoot())->setUp(**skill);
    ++shown;
  }
  if (shown <= 1) addSkill(row->getSkillRoot())->DummySet();  // every row has two places at least
}

Ref<EffectSkillItem> View::addSkill(const Ref<platform::Node>& parent) {
  return Manager::Create<EffectSkillItem>(skillTemplate, {.root = parent});
}

}  // namespace Vexa::Scenes::Drama::Result::EffectSkillList
