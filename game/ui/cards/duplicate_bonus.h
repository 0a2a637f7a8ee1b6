#pragma once

#include "game/data/prize_data.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::LimitBreak::UI {

// What the player gets for photos that were there already: they can grow further, and bring coins and points.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, SetPhotoFive, DescriotionText, PhotoBase)
  using Prizes = PrizeData::List;

  // Without such a photo among the prizes there is no window, and `close` is called at once; else when all
  // has been told.
  static platform::Ref<View> OpenLimitBreakDialog(const Prizes& prizeList, platform::Callback<> close);
  // The coins for such a photo.
  static bool IsLimitBreak(const PrizeData& prize);

 private:
  void Setup(const Prizes& prizeList, platform::Callback<> close);
  void addPhoto(const CardData::Ref& card, int coins, int points);
  static void OpenItemGetDialog(const Prizes& list, platform::Callback<> close);
  void DestroyPhoto();

  platform::Ref<platform::ScrollView> SetPhotoFive;
  platform::Ref<platform::Text> DescriotionText;
  platform::Ref<platform::Node> PhotoBase;             // a photo's place, with what it has brought
  std::vector<platform::Ref<platform::Node>> setList;  // the rows
  std::vector<platform::Ref<Common::UI::CardImage::View>> m_vs;
};

}  // namespace Vexa::Scenes::LimitBreak::UI
