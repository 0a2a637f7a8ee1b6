/*
 * Shows units that have climbed in the ranking, in two kinds of window, each with a page component
 * of its own. A window keeps the units and a page view; the view names a page by its index, and
 * the window has the component on that page fill itself from the unit of that index. Pages keep no
 * unit themselves, so they can be filled again with another. The first window also takes the
 * results of the idols, to show who gained points.
 */
#pragma once

#include "framework/ui/page_view.h"
#include "game/api/play/minigame_play.h"
#include "game/ui/window/idol_ranking_window.h"

// Units whose ranking has risen with a play.
namespace Vexa::Scenes::MiniGame::MGResult {

using UnitRanks = HttpRequest::Records<HttpRequest::Rank::SvUnitRankingData>;
using IdolResults =
    HttpRequest::Records<HttpRequest::Minigame::SvMinigameResultChara>;  // by place on the stage

namespace UpdateUnitHighScore {

// One unit: its new rank, and who has helped.
class UnitPageView final : public platform::Component {
 public:
  using Unit = HttpRequest::Rank::SvUnitRankingData;
  FIELDS(logo, oldPoint, newPoint, upPointValue, newRanking, upRankValue, charImageAry)
  static platform::Ref<UnitPageView> Create(const Unit& unit, const IdolResults& idols,
                                            const platform::Ref<platform::Node>& parent);
  // A new page is filled in the same way as a reused one, so Refresh must overwrite whatever an
  // earlier unit left.
  void Setup(const Unit& unit, const IdolResults& idols) { Refresh(unit, idols); }
  void Refresh(const Unit& unit, const IdolResults& idols);

 private:
  platform::Ref<platform::RawImage> logo;
  platform::Ref<platform::Text> oldPoint, newPoint, upPointValue, newRanking, upRankValue;
  std::vector<platform::Ref<platform::Node>> charImageAry;  // by member of the unit
};

// The window "アイドルランキング速報": a page for each unit.
class View final : public Vexa::Common::UI::BaseWindow::IdolRankingContentViewBase {
 public:
  FIELDS_AFTER(IdolRankingContentViewBase, pageView, page, rootNaviPoints, arrowLeft, arrowRight)
  static platform::Ref<View> Create(const std::string& title, const UnitRanks& units,
                                    const IdolResults& idols, platform::Callback<> closed);
  // Meant for one call: each call adds dots and arrow clicks to those that are there.
  void Setup(const UnitRanks& units, const IdolResults& idols);

 private:
  void showPage(int index, const platform::Ref<platform::Node>& shown);
  void refresh(int index, const platform::Ref<platform::Node>& shown);

  platform::Ref<QRVFW::uGUI::PageView> pageView;
  // `page` goes to the page view together with the count; a page that comes back as `shown` must
  // carry a UnitPageView.
  platform::Ref<platform::Node> page, rootNaviPoints, arrowLeft, arrowRight;
  std::vector<platform::Ref<platform::Node>> naviPointList;
  // Holds no nulls, and the page index is the index here.
  UnitRanks units_;
  IdolResults idols_;
};

}  // namespace UpdateUnitHighScore

namespace UnitRankingUpdateWindow {

class ItemView final : public platform::Component {
 public:
  using Unit = HttpRequest::Rank::SvUnitRankingData;
  FIELDS(logo, oldPoint, newPoint, newRanking, unitLogo)
  static platform::Ref<ItemView> Create(const Unit& unit, const platform::Ref<platform::Node>& parent);
  void Setup(const Unit& unit) { Refresh(unit); }
  void Refresh(const Unit& unit);

 private:
  platform::Ref<platform::Image> logo;
  platform::Ref<platform::Text> oldPoint, newPoint, newRanking;
  std::vector<std::shared_ptr<platform::Sprite>> unitLogo;  // by the last two digits of the id, from 1
};

// The same news over a screen that has a place for it. It stays, and can be opened again.
class View final : public platform::Component {
 public:
  FIELDS(btnOnClickCloseWindow, windowAnim, windowBase, mask, unitName, arrowLeft, arrowRight, scrollRect,
         pageView)
  OPERATIONS(OnClickArraw)
  void SetUnitData(const UnitRanks& units);
  // Call SetUnitData first; without units this plays its sound and shows nothing.
  void OpenWindow();
  void CloseWindow();
  void OnClickClose();
  void OnClickArraw(bool forward);
  void CloseAnimFinished();

  // Runs in OnClickClose, and in SetUnitData when there is no unit to show.
  platform::Callback<> onClickClose;

  void awake() override;

 private:
  void showPage(int index, const platform::Ref<platform::Node>& shown);
  void play(const char* trigger, platform::Callback<> ended);
  platform::Routine afterAnimation(platform::Callback<> ended);
  std::string nameOf(int index) const;

  platform::Ref<platform::Button> btnOnClickCloseWindow;
  platform::Ref<platform::Animator> windowAnim;
  platform::Ref<platform::Node> windowBase, mask, arrowLeft, arrowRight, scrollRect;
  platform::Ref<platform::Text> unitName;
  platform::Ref<QRVFW::uGUI::PageView> pageView;
  UnitRanks unitDataList;
  // True from the end of the entry to the end of the out animation.
  bool isOpenWindow = false;
};

}  // namespace UnitRankingUpdateWindow

}  // namespace Vexa::Scenes::MiniGame::MGResult
