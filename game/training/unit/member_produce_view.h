#pragma once

#include "game/api/play/event_start.h"
#include "game/data/ends_with_start.h"
#include "game/idols/idol_strip.h"
#include "game/training/common/scene_base.h"
#include "game/training/unit/front_ui_view.h"
#include "game/training/unit/unit_edit.h"
#include "game/ui/cards/card_window.h"

namespace Vexa::Scenes::IdolInfo::UI {
class UnitInfoView;
}
namespace Vexa::Scenes::Training::DeckSelect::RecommendCheck {
class View;
}

namespace Vexa::Scenes::Training::MemberProduce {

// The day on which a chapter's unit is put together: five columns, and over them the panels with photos,
// guests and items. The same view edits the photo decks of all idols outside a chapter.
//
// member_produce_view.cpp has the columns, guest_choice.cpp, photo_choice.cpp and item_choice.cpp the panels.
class View final : public Training::Scene::ViewBase, public UnitEdit {
 public:
  using Item = ItemData::Ref;
  enum class selectType { _None, _Idol, _Photo, _Item };  // the panel that is open

  static constexpr int SHIFT_CHARA_NUM = FrontUIView::GUESTS_PER_PAGE, SELECT_ITEM_NUM = 5, USE_ITEM_NUM = 3;
  static constexpr const char* GroupName = "MemberProduce";

  FIELDS_AFTER(SpriteManager, isMemberProduceMode, charaRoot, IdolStrips, AnnotationText, buttonView,
               autoSelectBtn, nextButton, decideButtonEffect, infoObject, infoBallonObject, guestFrameText)

  static platform::Ref<View> Create();
  void Setup();
  static inline platform::Ref<View> instance;
  // What plays in the calendar goes on here.
  static void setCalenderBGM(const std::string& cue) { CalenderBGM = cue; }

  // ---- what the day asks for; set it before the first frame

  platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder> MiniGameBorder;  // none on a day without a stage
  platform::Shared<::HttpRequest::Adv::SvAdvDeckEdit> deck_edit;
  int chapterID = -1;

  // ---- what the player wants

  platform::Callback<> onClickNextScene;  // everything has been decided
  platform::Callback<> onClickAvator;     // to the costumes
  bool isNextScene = false;               // the screen is being left: it reacts to nothing more

  // ---- the columns

  void OnClickChara(int column);
  void CharaChange();
  void enableIdolCelButton(bool on);
  void OnClickAutoRecommend();
  std::string GetMiniGameCast(int column) const;
  int GetMiniGameCastIcon(int column) const;  // -1 on a day without a stage
  int currentColumn() const { return select_chara; }
  // What the back button does first. False when no panel is open.
  bool closeOpenPanel();

  // ---- guests

  void OnClickShiftChara(int slot, int page, bool used);
  void OnClickShiftChange(bool next);
  void OnClickShiftClose(bool sounds);

  // ---- photos

  void OnClickPhoto(int place);
  void OnLongPressPhoto(int place);
  void OnClickPhotoClose(bool sounds);
  void OnClickDeckChange(bool next);
  void OnClickDeckChange(int deck);
  void OnEndEditDeckName();
  void OnClickAuto();
  void OnClickRecommend();
  void SetRecommendDeck(int column, const Toggles& toggles);

  // ---- items

  void SetItemList();
  void OnClickItemOpen();
  void closeItems();
  void OnClickSelectItem(int slot);
  void OnClickUseItem(int slot);
  void OnClickItemChange(bool next);
  const std::vector<Item>& getUseItemData() const { return useItemList; }
  // Takes away what can't be used any more; when nothing has expired, all of them.
  void dropExpiredItems();

  // Outside a chapter the columns are the idols of all units.
  void setUpValueAndArray(const platform::Ref<IdolInfo::UI::UnitInfoView>& page);

  void start() override;
  void destroy() override;

 private:
  using Texts = std::vector<platform::Ref<platform::Text>>;
  IdolStrip& strip(int column) const { return *IdolStrips.at(column); }
  Idol currentIdol() const { return idolOf(select_chara); }

  void setUpFrontUI();
  void initIdolStripBase(int n);
  void initMemberProduce(int n);
  void SetNextButton();
  void SetChageButton();
  void SetIdolCell();
  void showIdol(int column);
  void showDeck(int column);
  void select(int column);  // -1: none
  void animCharaCursorOff() { select(-1); }
  void setChangeButtonText(int column, const Idol& idol);
  void DecideButtonEffectDisp();
  void registerGuide();
  void isInfoDispA(bool on);
  void isInfoDispB(bool on);
  void enableAutoSelect(bool on);
  void closePanel(FrontUIView::Panel panel, bool sounds);

  void SetShiftDeck();
  void setSwipeSelectShiftDeck();
  void setClickShiftChara(const Idol& chosen);
  void SelectShiftChara(int column);
  void leaveColumn(int column);

  void SetPhotoDeck();
  void SelectPhotoDeck();
  void SelectAutoDeck();
  void deckChanged(int column);
  void showPhotos();
  void setAvatarStatus();
  void OnCardMask(const platform::Ref<Vexa::Common::UI::CardWindow::View>& window);

  void SetItemDeck();
  void SelectItemDeck();
  void SelectUseItem();
  int coverItem(Vexa::Common::UI::Item::ItemIconView& icon, const Item& item);
  const std::string* isIgnoreItem(int itemId) const;

  bool isMemberProduceMode = true;
  std::vector<platform::Ref<platform::Node>> charaRoot;
  std::vector<platform::Ref<IdolStrip>> IdolStrips;
  platform::Ref<platform::Text> AnnotationText;
  std::vector<FrontUIView::LabelledButton> buttonView;  // change the idol of a column
  FrontUIView::LabelledButton autoSelectBtn, nextButton;
  platform::Ref<platform::Node> decideButtonEffect, infoObject, infoBallonObject;
  Texts guestFrameText;

  platform::Ref<FrontUIView> frontUIView;
  FrontUIView::Game MiniGameBase;
  int select_chara = -1, character_num = 0;
  selectType selectMode = selectType::_None;
  std::vector<FrontUIView::Button> buttonChara;

  platform::Ref<Vexa::Common::UI::CardWindow::View> changeCardListView;
  CardDetail::Hooks::Window cardDetailView;
  platform::Ref<DeckSelect::RecommendCheck::View> recommendCheckView;

  std::vector<Item> itemList, useItemList;
  int item_page = 0;

  static inline std::string CalenderBGM;
  static inline const EndsWithStart kEnds{CalenderBGM};
};

}  // namespace Vexa::Scenes::Training::MemberProduce
