#pragma once

#include <array>

#include "game/ui/cards/card_image.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::PhotoAlbum::UI {

// One place of the album. Each photo has two: as it was taken, and in bloom.
struct HaveState {
  CardData::Ref card;  // the player's, or one made from master data
  int evo = 0;         // the picture that belongs here: 0 or 1
  bool badge = false;  // it is new
  // The player has the photo, and for the second place it has bloomed.
  bool isFilled() const { return card->data && card->data->evo >= evo; }
};
using Place = std::shared_ptr<HaveState>;

struct PhotoCell {
  FIELDS(root, btn, objImage, bloomMark, nameText, objCardRoot)
  platform::Ref<platform::Node> root;
  platform::Ref<platform::Button> btn;
  platform::Ref<platform::Node> objImage, bloomMark;  // in place of a photo, and for one in bloom
  platform::Ref<platform::Text> nameText;             // which one is missing
  platform::Ref<platform::Node> objCardRoot;          // gets the photo

  void SetPhotoAlbumElement(const Place& place);
  void EnableNewBadge(bool on) { view->EnableNewIcon(on); }

  platform::Ref<Common::UI::CardImage::View> view;
  Place haveState;
};

// Five places side by side.
class PhotoAlbumCellContent final : public platform::Component {
 public:
  FIELDS(photoList)
  static constexpr int CELL_CNT = 5;
  using Tapped = platform::Callback<HaveState&, PhotoCell&>;  // a place with a photo

  void setUp(const Tapped& tapped);  // once
  std::array<PhotoCell, CELL_CNT> photoList;
};

}  // namespace Vexa::Scenes::PhotoAlbum::UI
