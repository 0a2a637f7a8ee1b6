/*
 * Fills rows of five photo places and passes taps and long presses on with the card's id. A row is
 * set up once, which makes the pictures, wires the buttons and hides the places; after that
 * SetCardUIElement puts photos in as often as needed. A photo's place in the whole list, modulo
 * five, picks its slot.
 */
#include "game/ui/cards/photo_row.h"

#include "framework/ui/manager.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::ChoiseStrengthenPhoto)

namespace Vexa::Scenes::PhotoStrengthen {

using platform::Node;
using platform::Ref;

void ChoiseBtn::setUP(const Ref<Node>& cardTemplate, Listener clicked, Listener pressed, int flash) {
  if (!views)
    views = QRVFW::uGUI::Manager::Create<Common::UI::CardImage::View>(cardTemplate, {.root = UiCardSBase});
  Disable();
  clicklListener = std::move(clicked);
  pressListener = std::move(pressed);
  propertyFlashIcon = flash;
  // `cards` is read at the time of the tap, so a button wired once reports whichever photo its
  // slot holds then.
  btn->onClick.add({this, [this] { clicklListener(cards->base_data->id, *this); }});
  btn->onLongPress.add({this, [this] { pressListener(cards->base_data->id, *this); }});
}

void ChoiseBtn::SetCardUIElement(const CardData::Ref& photo, bool isNew) {
  views->SetCardData(photo, propertyFlashIcon);
  views->EnableNewIcon(isNew);
  UiCardSBase->setActive(true);
  cards = photo;
}

void ChoiseBtn::EvomaxCheck() {
  // Looks the card up again by its id; when nothing is found the cover is taken off.
  auto photo = CardData::getByBaseId(cards->base_data->id);
  views->SetMask(photo && photo->data->evo >= photo->evo_max, "");
}

void ChoiseStrengthenPhoto::setUp(const Ref<Node>& cardTemplate, const ChoiseBtn::Listener& clicked,
                                  const ChoiseBtn::Listener& pressed, int, int flash) {
  auto parts =
      platform::Templates::get("Prefabs/UI/Common/card_s_parts/card_lightWeight")->component<PartsList>();
  for (auto& slot : choiseBtn) {
    slot.setUP(cardTemplate, clicked, pressed, flash);
    // Comes after setUP, which makes the picture when the slot has none.
    slot.views->setPartsList(parts);
  }
}

void ChoiseStrengthenPhoto::SetCardUIElement(const CardData::Ref& photo, int baseNo, bool isNew) {
  node().setActive(true);
  at(baseNo).SetCardUIElement(photo, isNew);
}

ChoiseStrengthenPhoto::Pictures ChoiseStrengthenPhoto::getView() const {
  Pictures all;
  for (auto& slot : choiseBtn) all.push_back(slot.views);
  return all;
}

}  // namespace Vexa::Scenes::PhotoStrengthen
