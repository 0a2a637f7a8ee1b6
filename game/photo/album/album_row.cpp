/*
 * Draws one place of the album as a photo or as a blank that names what is missing, and makes the
 * card views for a row. setUp must come before SetPhotoAlbumElement, which draws a filled place on
 * the view made there.
 */
#include "game/photo/album/album_row.h"

#include "framework/ui/manager.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::PhotoAlbum::UI::PhotoAlbumCellContent)

namespace Vexa::Scenes::PhotoAlbum::UI {

using Picture = Common::UI::CardImage::View;

void PhotoCell::SetPhotoAlbumElement(const Place& place) {
  haveState = place;
  bool isFilled = place->isFilled();
  objImage->setActive(!isFilled);
  objCardRoot->setActive(isFilled);
  btn->setInteractable(isFilled);
  if (!isFilled) {
    auto& card = *place->card;
    // With evo_max 0, the place for evo 1 says that there is no bloom.
    bool canBe = place->evo <= card.evo_max;
    bloomMark->setActive(canBe && place->evo > 0);
    nameText->setText(canBe ? "★" + std::to_string(card.base_data->rarity) + "\n" + card.group_name()
                            : "開花なし");
    return;
  }
  auto& own = *place->card->data;
  // Before its bloom a photo has stars, whatever became of it.
  view->SetCardData(place->evo < own.evo ? CardData::create(own.base_id) : place->card);
  view->SetEvoPhotoImage(place->card, place->evo);
  view->SetLevelNum(own.lv, own.max_lv);
  view->SetLimitCount(own.limit_break);
  EnableNewBadge(place->badge);
}

void PhotoAlbumCellContent::setUp(const Tapped& tapped) {
  for (auto& cell : photoList) {
    cell.view = QRVFW::uGUI::Manager::Create<Picture>(Picture::SMALL, {.root = cell.objCardRoot});
    // Reads haveState at the tap, so a reused cell reports the place it shows now.
    cell.btn->onClick().add({this, [&cell, tapped] { tapped(*cell.haveState, cell); }});
  }
}

}  // namespace Vexa::Scenes::PhotoAlbum::UI
