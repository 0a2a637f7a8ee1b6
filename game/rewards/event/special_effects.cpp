/*
 * Builds the window that tells an event's bonus percentages and the photos listed for them. Create
 * makes the window, fills it through Setup and opens it last, so it never opens half filled. The
 * photos come from the event's ability cards, are put in the default order and are then laid out
 * in rows of five.
 */
#include "game/rewards/event/special_effects.h"

#include "game/common/sound.h"
#include "game/ui/cards/photo_list.h"

KNOWN(Vexa::Scenes::EventTop::UI::SpecialEffectDetailView)

namespace Vexa::Scenes::EventTop::UI {

using platform::Node;
using platform::Ref;
using Picture = Common::UI::CardImage::View;

Ref<SpecialEffectDetailView> SpecialEffectDetailView::Create(const ::HttpRequest::Event::SvEventInfo& event) {
  auto window = CreateBase<SpecialEffectDetailView>(
      "特効ボーナス詳細", "Prefabs/Scenes/Event/Top/UI/ui_special_effects_window", {});
  window->Setup(event);
  window->OpenWindow();
  return window;
}

void SpecialEffectDetailView::Setup(const ::HttpRequest::Event::SvEventInfo& event) {
  SetButtonDelegate(0, {this, [] { Util::Sound::Player::PlayCancel(); }}, true);
  // An effect that nothing adds to isn't told.
  auto tell = [](const Ref<platform::Text>& text, int percent) {
    text->setText(std::to_string(percent) + "%");
    text->node().parent()->setActive(percent > 0);
  };
  tell(content.pointEffectText, event.ability_event);
  tell(content.scoreEffectText, event.ability_score);
  tell(content.lessonEffectText, event.ability_lesson);

  CardData::List photos;
  // Empty entries and base ids without card data are dropped here, before the layout, so they
  // leave no gaps in the rows.
  for (auto& ability : event.ability_card)
    if (auto photo = ability ? CardData::getByBaseId(ability->base_id) : nullptr) photos.push_back(photo);
  PhotoStrengthen::UI::SortByDefault(photos);

  constexpr std::size_t lineCardCol = 5;
  Ref<Node> row;
  for (std::size_t i = 0; i < photos.size(); ++i) {
    // Seven photos make two rows: 0 to 4 go to null_00 to null_04 of the first, then 5 starts a
    // new row and takes null_00, and 6 takes null_01.
    if (i % lineCardCol == 0)
      row = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_photo_list_5_null_item",
                                         {.root = content.listBase});
    auto place = row->find("null_0" + std::to_string(i % lineCardCol));
    QRVFW::uGUI::Manager::Create<Picture>(Picture::SMALL, {.root = place})->SetCardData(photos[i]);
  }
}

}  // namespace Vexa::Scenes::EventTop::UI
