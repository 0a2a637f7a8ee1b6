#pragma once

#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/photo_list.h"
#include "game/ui/cards/photo_row.h"
#include "game/ui/parts/page_scroll.h"

namespace Vexa::Scenes::PhotoStrengthen::UI {

// The player's photos, five to a row and the rarest first, with the buttons that switch what they show and
// choose whose they are. The photo box has them, and each screen on which photos grow; a screen's template
// puts "Prefabs/Scenes/PhotoStrengthen/UI/own_photos" in:
//
//   photos->onClickCard = {this, [this](auto& photo) { show(photo); }};
//   photos->SetUp(CardData::getList());
class OwnPhotos final : public platform::Component {
 public:
  FIELDS(PhotoSort, scroll, slider, caption, caption_text, none)
  using Photo = CardData::Ref;

  // ---- what the screen decides before SetUp

  // Without it a tap tells all about the photo, as a long press does.
  platform::Callback<const Photo&> onClickCard;
  // By the photo's id in the master data; without it no photo is new.
  std::function<bool(int)> isNew;
  bool coversBloomed = false;    // those that can bloom no further; a tap on them does nothing
  bool switchesPicture = false;  // in the window that tells all about a photo

  void SetUp(CardData::List photos);
  // Stands above the buttons; without it there is a picture alone.
  void SetCaption(const std::string& words);
  // After something has changed about a photo. The list stays where it is.
  void Refresh();
  const CardData::List& shown() const { return sortedPhotoLIstAll; }
  void destroy() override { closeDetail(); }

 private:
  void setCellItem(const platform::Ref<platform::Node>& cell);
  void updateCellItem(int index, ChoiseStrengthenPhoto& row);
  void restructureCellItem();
  void OnClickCreateDialog();
  void tap(const Photo& photo);
  void OnLongPressCardFrame(const Photo& photo);
  void closeDetail();

  infoChange PhotoSort;
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  platform::Ref<Common::UI::ScrollSlider> slider;
  platform::Ref<platform::Node> caption, none;  // `none`: the chosen idols have no photos
  platform::Ref<platform::Text> caption_text;

  CardData::List ownPhotoListAll, sortedPhotoLIstAll;
  sortCardList filterCardList;
  CardDetail::Hooks::Window cardDetailView;
};

}  // namespace Vexa::Scenes::PhotoStrengthen::UI
