#pragma once

#include <array>

#include "framework/ui/icon_text.h"
#include "game/api/player/gacha.h"
#include "game/data/prize_data.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/image.h"

class GachaArtManager;
namespace Vexa::Common::UI::CardImage {
class View;
}
namespace Vexa::Common::UI::BaseWindow {
class ContentViewBase;
}

namespace Vexa::Scenes::Gacha::GachaTop {

// All that the photo shoots show. The scene asks the server, fills in what it has answered and what the
// buttons do; the view finds out which shoot is meant and whether the player can pay for it.
//
//   shoots_top.cpp      the shoots to choose from: tabs, banners and the buttons beside them
//   shoots_payment.cpp  what the player has, and the buttons that take it
//   shoots_result.cpp   a shoot as it is staged, and the photos that it has brought
class View final : public platform::Component {
 public:
  template <class T>
  using Ref = platform::Ref<T>;
  using Node = platform::Node;
  using Slot = platform::Callback<>;
  using Lineup = std::shared_ptr<::HttpRequest::Gacha::GachaResponse>;
  using Info = platform::Shared<::HttpRequest::Gacha::SvGachaInfo>;
  using Infos = ::HttpRequest::Records<::HttpRequest::Gacha::SvGachaInfo>;
  using Prizes = ::HttpRequest::Records<::HttpRequest::Util::SvPrize>;
  using Reward = platform::Shared<::HttpRequest::Gacha::SvGachaExec>;

  enum class GachaMode : std::int32_t {
    None,
    TopReDraw,     // a shoot whose photos may be taken again stands alone
    ResultReDraw,  // its photos, until the player keeps them
    TopNormal,
    ResultNormalOne,
    ResultNormalTen,
  };
  // How far the staging is: set up, waiting for the first tap, showing photos.
  enum class GachaEffect : std::int32_t { None, Run, Running, ShowCard };
  enum Button {
    BTN_BACK,
    BTN_LIST,
    BTN_DESCRIPTION,
    BTN_LEFT,
    BTN_RIGHT,
    BTN_ONE,
    BTN_TEN,
    BTN_SPECIAL,
    BTN_HISTORY,
    BTN_CHANGE,
    BTN_YELK,
    BTN_MAX,
  };
  static constexpr const char* GroupName = "Gacha";
  static constexpr float BTN_WAIT = 0.3f, BCK_WAIT = 0.4f;  // a press is seen before it takes effect

  // ---- what the template gives

  struct TopPanel {
    FIELDS(root, bannerScroll, bannerContent, banner, tabScroll, tabContent, tab, back, list, description,
           left, right, history, change, changeButton, offer, offerButton, odd, even, one, ten, special,
           balloons, buy, free, premium, normal, diamonds, tickets, charge, help)
    Ref<Node> root;
    Ref<SimplePageScroll> bannerScroll, tabScroll;
    Ref<Node> bannerContent, banner, tabContent, tab;         // `banner` and `tab` are copied for each group
    Ref<Node> back, list, description, left, right, history;  // the button itself, then places for buttons
    Ref<Node> change, changeButton, offer, offerButton;       // places, and what stands there
    std::vector<Ref<Node>> odd;                               // places of the three buttons that shoot
    Ref<Node> even, one, ten, special;                        // `one` to `special` are copied
    std::vector<Ref<Node>> balloons;                          // of `ten` and of `special`
    Ref<QRVFW::uGUI::TextWithPictures> buy, free, premium, normal;  // how much the player has
    Ref<Node> diamonds, tickets;                                    // hold these texts
    Ref<platform::Text> charge;
    Ref<platform::Button> help;
  };
  struct OnePanel {
    FIELDS(root, single, charge, chargeMark, idol, ok)
    Ref<Node> root, single, charge;  // rows of places for photos, each with "photo" in it
    Ref<Node> chargeMark, idol, ok;
  };
  struct TenPanel {
    FIELDS(root, top, topCharge, chargeMark, middle, bottom, idol, ok, retake, later)
    Ref<Node> root, top, topCharge, middle, bottom;  // rows
    Ref<Node> chargeMark, idol, ok, retake, later;
  };
  FIELDS(panelTop, panelOne, panelTen)
  TopPanel panelTop;
  OnePanel panelOne;
  TenPanel panelTen;

  // ---- what the scene fills in

  Slot onClickStartGachaOne, onClickStartGachaTen, onClickStartGachaSpecial, onClickRedrawStart,
      onClickRedrawOK, onClickAfterRedraw, onClickStartGachaOk, onTapScreen, onClickBackInTop,
      onClickPercentage, onClickDitail, onClickAfterBuyDia, onClickHelpButton;

  Lineup gachaTopData;
  GachaMode gachaMode = GachaMode::None;
  GachaEffect effectMode = GachaEffect::None;
  int firstGachaId = 0;          // the group to turn to once
  bool redraw = false;           // these photos may be taken again
  PrizeData::List prizeList;     // what the last shoot has brought, until the player has been told of
  Reward limitBreakReward;       // photos that were there already
  bool pressGacha = false;       // a shoot is about to begin
  bool resultClearFlag = false;  // the photos of the last result have gone
  int minusDiaBuy = 0, minusDiaFree = 0;  // what the shoot will cost
  Info selectGachaInfo, selectDetailInfo;
  int selectGroupId = 0;
  Ref<GachaArtManager> staging;  // the last one

  // ---- the shoots to choose from: shoots_top.cpp

  void SetGachaTop();
  void ClearGachaTop();
  void GachaButtonName(const Lineup& lineup);
  void BtnViewEnable(bool enable);
  void BtnViewErase();

  // ---- what they cost: shoots_payment.cpp

  void SetCPAndTicket();
  // Begins in a moment; photos that may be taken again are, then.
  void nextOneGacha();
  void nextTenGacha();
  void nextSpecialGacha();

  // ---- the staging and the results: shoots_result.cpp

  void SetGachaEffect(const Prizes& prizes, int effect, int bg_effect, const Reward& reward);
  void SetOneGachaData(const Prizes& prizes);
  void SetTenGachaData(const Prizes& prizes);
  // `then` runs once, after the player has been told, or at once.
  void SetLimitBreak(const PrizeData::List& prizes, Slot then);
  void ClearCardMImage();
  void ClearCardSImage();

  void awake() override;
  void update() override;
  void destroy() override { endStaging(); }

 private:
  // ---- shoots_top.cpp

  void letTouch(bool enable);
  void addTabs();
  void markTab();
  void addBanners();
  void fitBanners();
  void addBack();
  void addPageButtons();
  Ref<platform::Button> addButton(int slot, const char* path, const Ref<Node>& place);
  void removeButton(int slot);
  void showArrows(int page);
  void addOfferWall();
  void selectFirstGachaID();
  void synchronisePages();

  void GachaOne() { onClickStartGachaOne(); }
  void GachaTen() { onClickStartGachaTen(); }
  void GachaSpecial() { onClickStartGachaSpecial(); }
  void GachaRedraw() { onClickRedrawStart(); }
  void ClickBackInTop() { onClickBackInTop(); }
  // Calls it by itself after so many seconds, unless the view has gone.
  void later(float seconds, void (View::*call)());

  std::vector<int> btnGroupId, gachaIDList;
  std::vector<std::vector<Info>> groups_;  // by page
  int gachaCount = -1, selectGachaNo = 0, nowBg = 0, nowTab = 0;
  bool sameFlag = true;  // the pages may lead one another
  bool ticketMode = false, ticketGacha = false, pressBack = false;
  std::string strBuy, strFree;
  std::vector<Ref<Node>> banners_;
  platform::Vec2 fitted_{0};  // the screen that they were fitted to
  std::array<Ref<Node>, BTN_MAX> topBtnObj;
  std::array<Ref<platform::Button>, BTN_MAX> topBtn;

  // ---- shoots_payment.cpp

  void SetGachaButtonAndBaloon();
  void SetGachaTicketButton();
  void ChangeTopGachaText();
  bool CheckNotEnoughDialog(const Info& info);
  std::string SetChackPhotoDialog(const Info& info) const;
  std::vector<Info> candidates() const;
  void addShoot(int slot, const Ref<Node>& original, const Info& info, void (View::*start)());
  void shoot(const Info& info, void (View::*start)());
  void begin(const Slot& start, void (View::*call)());
  const ::HttpRequest::User::SvCp& balance() const;

  // ---- shoots_result.cpp

  using Prize = ::HttpRequest::Util::SvPrize;
  using Photo = Ref<Common::UI::CardImage::View>;
  void stage();  // once a frame: taps and the button that skips
  void ChangeRunning();
  void showWait(bool waits);
  void endStaging();
  Photo addCard(const char* kind, const Ref<Node>& place, const Prize& prize);
  void cheer(const Ref<Node>& place, const Prizes& prizes);
  Ref<Node> addResultButton(const char* kind, const Ref<Node>& place, const char* label,
                            std::function<void()> act);
  static void addBackKey(const Ref<Node>& made);
  void addTenButtons();
  void dropResultButtons();
  void askToKeep();
  void nextGachaTop();
  void holdTouches(float seconds);
  void freeTouches();
  void OnLongPressCardFrame(int baseId);
  void ClearOneCards();

  Ref<platform::Toggle> skipToggle;
  bool skipFlag = false, isWaiting = false;
  std::vector<Photo> oneCards, tenCards;  // the charge photo first
  Ref<Node> btnOk, btnRetake, btnLater, touchShield;
  Ref<Common::UI::BaseWindow::ContentViewBase> limitBreakWindow, detailWindow;
};

}  // namespace Vexa::Scenes::Gacha::GachaTop
