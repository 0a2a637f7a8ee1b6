#pragma once

#include "game/api/player/card.h"
#include "game/photo/album/album_row.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/photo_list.h"
#include "game/ui/parts/page_scroll.h"

namespace Vexa::Scenes::PhotoAlbum::UI {

// The album's pages, how full they are, and the filter.
class View final : public platform::Component {
 public:
  FIELDS(PhotoCount, scroll, slider, white02_button, none)
  using News = platform::Shared<::HttpRequest::Card::CardAlbumResponse>;

  // `news` may be missing. What the player has looked at leaves it.
  void SetCardList(const News& news);
  void destroy() override { closeDetail(); }

 private:
  using Badge = ::HttpRequest::Card::SvCardAlbumBadge;
  static bool isAbout(const Badge& badge, const HaveState& place);
  void setUp();
  void restructureCellItem();
  void updateCellItem(int index, PhotoAlbumCellContent& row);
  void OnClickSortDialog();
  void OnLongPressCardFrame(HaveState& place, PhotoCell& cell);
  void closeDetail();

  platform::Ref<platform::Text> PhotoCount;
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  platform::Ref<Common::UI::ScrollSlider> slider;
  platform::Ref<platform::Node> white02_button, none;  // `none`: the chosen idols have no photos

  News news_;
  std::vector<Place> allCard, sortedPhotoLIstAll;
  PhotoStrengthen::UI::sortCardList filterCardList;
  CardDetail::Hooks::Window cardDetailView;
};

}  // namespace Vexa::Scenes::PhotoAlbum::UI
