#pragma once

#include "game/styling/parts/idol_icon.h"
#include "game/styling/wardrobe/wardrobe.h"
#include "game/ui/parts/page_scroll_rect.h"

namespace Vexa::Scenes::StylingAvatar::UI {

// All idols, eight to a page. One of them is selected.
class CharPageView final : public platform::Component {
 public:
  FIELDS(contentRoot, PageScrollData)
  static constexpr int PAGE_ICON_NUM = 8;
  static constexpr const char* PAGE_PATH = "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/view_page";

  void OnInitialize(const CharaData::List& idols, const ViewData& badges, platform::Callback<int> clicked);
  // Selects an idol and shows her page.
  void OnSetUpCharIcon(int idol);
  void SetBadge(int idol, bool isActive);
  void enableClickChangeIcon(bool isEnabled);
  int CurrentCharId() const { return currentCharId; }

  platform::Ref<MiniGame::MGDeck::PageScrollRect> PageScrollData;

 private:
  void SetUpCharList(const CharaData::List& idols);
  void click(int idol);
  void select(int idol);
  int indexOf(int idol) const;  // -1: she isn't there

  platform::Ref<platform::Node> contentRoot;
  std::vector<platform::Ref<Styling::StylingCharacterIcon>> charIconList;
  platform::Callback<int> clicked_;
  int currentCharId = -1;
};

// The pages, with an arrow for each way that leads on.
class CharSelect final : public platform::Component {
 public:
  FIELDS(charPageView, arrowBtnRoot)

  // `clicked` gets the id of another idol. From then on no icon can be pressed until `onLoadEnd`.
  void OnInitialize(const CharaData::List& idols, const ViewData& badges, platform::Callback<int> clicked);
  void onLoadEnd() { charPageView->enableClickChangeIcon(true); }
  void Setup(int idol) { charPageView->OnSetUpCharIcon(idol); }
  void SetBadge(int idol, bool isActive) { charPageView->SetBadge(idol, isActive); }
  void JumpCharaPage(int page) { charPageView->PageScrollData->JumpPage(page); }
  void update() override;

 private:
  platform::Ref<CharPageView> charPageView;
  std::vector<platform::Ref<platform::Node>> arrowBtnRoot;  // back, next
  std::vector<platform::Ref<platform::Node>> arrowBtn;      // made when there is something to choose from
};

}  // namespace Vexa::Scenes::StylingAvatar::UI
