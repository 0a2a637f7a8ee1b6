#pragma once

#include "game/api/records/minigame_master.h"
#include "game/training/unit/guest_page.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/ui/controls/input_field.h"

namespace Vexa::Scenes::Training::MemberProduce {

// What slides in over the columns of the unit: the photos of an idol, the guests to choose from, or the
// items. It shows; MemberProduce::View decides.
class FrontUIView final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  using Game = platform::Shared<const ::HttpRequest::Minigame::SvMinigameBase>;
  using Idol = platform::Shared<const ::HttpRequest::Chara::SvCharaBase>;

  enum class Panel { Photo = 1, Guest, Item };
  using Button = Ref<platform::Button>;
  using LabelledButton = Ref<Vexa::Common::UI::CommonButton::ButtonView>;

  // The photos of a deck, its name and number, and what can be done with them.
  struct PhotoPanel {
    FIELDS(cardImageView, cardLockObj, buttonPhoto, buttonDeckNum, photoArrowL, photoArrowR, buttonPhotoClose,
           recommend, avatarObj, charaName)
    std::vector<Ref<Vexa::Common::UI::CardImage::View>> cardImageView;
    std::vector<Ref<Vexa::Common::UI::CardImage::ViewLock>> cardLockObj;
    std::vector<Ref<ButtonLongPress>> buttonPhoto;
    std::vector<Button> buttonDeckNum;
    Button photoArrowL, photoArrowR;
    LabelledButton buttonPhotoClose, recommend, avatarObj;
    Ref<platform::Text> charaName;
  };
  struct GuestPanel {
    FIELDS(arrowL, arrowR, buttonClose)
    Button arrowL, arrowR;
    LabelledButton buttonClose;
  };
  // The items to choose from, and the places of those that are taken along.
  struct ItemPanel {
    FIELDS(selectItemView, useItemView, itemArrowL, itemArrowR, buttonItemClose, itemDecideButtonEffect)
    std::vector<Ref<Vexa::Common::UI::Item::ItemIconView>> selectItemView;
    std::vector<Ref<Vexa::Common::UI::Item::InactiveItemIconView>> useItemView;
    Button itemArrowL, itemArrowR;
    LabelledButton buttonItemClose;
    Ref<Node> itemDecideButtonEffect;
  };
  struct pageControlItem {
    Ref<Node> root, objOn, objOff;
  };
  static constexpr int GUESTS_PER_PAGE = 6;

  FIELDS(photos, guests, gifts, anim, pointer, rim, contentRoot, view_page_template, loopScrollRect,
         page_item_template, page_item_root, btnAutoDeck, input_deck_name, txt_ItemValue, txt_EffValue,
         txtTimeInfo, txtTimeValue, noItemObj, paramInfoRoot, useItemTrans, subParamRoot, subParamImage,
         subIdonImage, subParamBG, subParamTxt, sprManager, disableDeckeditObjList)

  // ---- the panels

  void open(Panel panel);
  void close(Panel panel);
  // The panels point at this column, in the colour of the idol's unit.
  void pointAt(const Node& column, const Idol& idol);
  PhotoPanel photos;
  GuestPanel guests;
  ItemPanel gifts;

  // ---- guests: `slot` counts from 0 on each page

  void setupCharaView(int total);
  // From the first page, or from that with the idol.
  void resetLoopScroll(int charaId = -1);
  Ref<platform::Button> getButton(int slot, int page) const { return at(slot, page).buttonShiftChara; }
  void SetActiveShiftChara(int slot, int page, bool on) { at(slot, page).SetActive(on); }
  void setActive(int slot, int page, bool on);
  void setLock(int slot, int page, bool on);  // she is in the unit
  void setParam(int slot, int page, const Idol& idol) { at(slot, page).setIdol(idol); }
  void onClickArrow(bool next) { next ? loopScrollRect->PageNext() : loopScrollRect->PagePrev(); }
  std::vector<Ref<CharaSelect>> charaSwipeSelect;  // of all pages in use
  std::vector<Ref<View_page>> view_page;

  // ---- the dots that say which page is seen

  void setUpPageItem(int n, int id);
  void cleanPageItem();
  void setItemID(int id);
  int getItemIndex() const { return pageID; }

  // ---- photos

  const Ref<platform::Button>& getAutoDeck() const { return btnAutoDeck; }
  void onBaseOnAutoButton(bool on);
  const Ref<platform::InputField>& getInputField() const { return input_deck_name; }
  void setDeckName(const std::string& name, bool canBeChanged);
  // For decks that are edited outside a chapter.
  void disableUnuseObj();

  // ---- items

  void setItemParam(const std::string& name, const std::string& value);
  void clearItem();                            // none is shown
  void setItemDate(const std::string& limit);  // "---" for one that doesn't expire
  void isNoItem(bool none);
  void setItemIconEffect(int slot, bool on) { useItemTrans.at(slot)->setActive(on); }

  // What the day's mini-game asks for; none hides it.
  void setSubParam(const Game& game);

  void awake() override;
  void update() override;

 private:
  CharaSelect& at(int slot, int page) const { return *charaSwipeSelect.at(slot + page * GUESTS_PER_PAGE); }

  Ref<platform::Animator> anim;
  std::vector<Ref<Node>> pointer;  // one for each panel that belongs to a column
  Ref<Node> contentRoot, view_page_template, page_item_template, page_item_root;
  std::vector<Ref<platform::Graphic>> rim;
  Ref<SimplePageScrollLoop> loopScrollRect;
  std::vector<pageControlItem> items;
  int pageID = -1;
  Ref<platform::Button> btnAutoDeck;
  Ref<platform::InputField> input_deck_name;
  Ref<platform::Text> txt_ItemValue, txt_EffValue, txtTimeValue;
  Ref<Node> txtTimeInfo, noItemObj, paramInfoRoot;
  std::vector<Ref<Node>> useItemTrans;
  Ref<Node> subParamRoot;
  Ref<platform::Image> subParamImage, subIdonImage;
  std::vector<Ref<Node>> subParamBG;  // by the type of the mini-game
  Ref<platform::Text> subParamTxt;
  Ref<Vexa::Common::UI::SpriteManager> sprManager;
  std::vector<Ref<Node>> disableDeckeditObjList;
};

}  // namespace Vexa::Scenes::Training::MemberProduce
