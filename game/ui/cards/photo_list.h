#pragma once

#include <functional>
#include <map>

#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"

// What all lists of the player's photos share: which they show, in which order, and the buttons above them.
namespace Vexa::Scenes::PhotoStrengthen::UI {

// Which idols' photos a list shows. The filter window fills `sortFilter`; it lives as long as the screen. A
// photo of several idols is one of each of them.
class sortCardList {
 public:
  static constexpr int ALL = 999;
  // By the id of a group of idols, of whom most are alone in theirs; ALL shows every photo.
  std::map<int, bool> sortFilter;

  bool isShown(const HttpRequest::Card::SvCardBase& photo) const;
  // The entries that are shown, in their order. `photoOf` tells the photo of an entry that is none itself.
  template <class List, class PhotoOf = std::identity>
  List getSortedList(List entries, PhotoOf photoOf = {}) const {
    std::erase_if(entries, [&](auto& entry) { return !isShown(*std::invoke(photoOf, entry)->base_data); });
    return entries;
  }
  // How many photos the chosen groups have, each counted once; -1 as long as nothing has been chosen.
  template <class List>
  int totalNum(const List& photos) const {
    if (sortFilter.empty()) return -1;
    return static_cast<int>(
        std::ranges::count_if(photos, [this](auto& photo) { return isChosen(photo->group_id); }));
  }

 private:
  // Whether a photo with the idols of this group is one of a chosen group.
  bool isChosen(int photoGroup) const;
};

// Below 0 when `a` stands first: rarer photos do, then those with the lower id.
int SortCompare(const CardData::Ref& a, const CardData::Ref& b);
void SortByDefault(CardData::List& photos);

// The buttons of a photo list: one switches between levels and hearts, one opens the filter.
class infoChange final : public platform::Tracked {
 public:
  FIELDS(white01_button, white02_button)
  using Button = platform::Ref<Common::UI::CommonButton::ButtonView>;
  using Picture = platform::Ref<Common::UI::CardImage::View>;

  // Makes them, the first time. Without a place for it there is no filter button.
  void setUpSortButton();
  void setUpAction(std::vector<Picture> pictures) { cardView = std::move(pictures); }
  void setUpAction(platform::Callback<> openFilter) { openDialogAct = std::move(openFilter); }
  void OnClickInfo() { storyRank ? InfoPhotoLevel() : InfoStoryRank(); }
  void InfoPhotoLevel() { showStoryRank(false); }
  void InfoStoryRank() { showStoryRank(true); }
  void OnClickSortDialog() { openDialogAct(); }

  std::vector<Picture> cardView;  // those that it switches
  bool storyRank = false;         // they show hearts

 private:
  void showStoryRank(bool on);
  platform::Ref<platform::Node> white01_button, white02_button;
  Button infoBtn, infoIndexBtn;
  platform::Callback<> openDialogAct;
};

}  // namespace Vexa::Scenes::PhotoStrengthen::UI
