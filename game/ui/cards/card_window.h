#pragma once

#include <map>

#include "framework/ui/reuse_scroll.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/photo_list.h"
#include "game/ui/cards/photo_row.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::CardWindow {

// A window with photos, to look at or to choose one. It reports taps; whoever opened it closes it:
//
//   auto window = CardWindow::View::Create("フォト選択", photos);
//   window->onClickCard = {this, [this, window](int place) { choose(window->GetCardData(place)); }};
//   window->SetLongPressCardDetail({}, false, {});
//   window->setUpScroll();
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, num_base, num_text, info, scroll, hint, hint_text)
  using Picture = platform::Ref<CardImage::View>;
  static constexpr int CELL_CARD_NUM = Scenes::PhotoStrengthen::ChoiseStrengthenPhoto::CELL_CNT;

  static platform::Ref<View> Create(const std::string& title, const CardData::List& cards,
                                    platform::Callback<> closed = {});
  // Makes the rows.
  void setUpScroll();
  // After the number of cards has changed.
  void restructureCellItem(bool setUp);

  // They are shown in the default order; what is told of a card by its place is told by the place there.
  void SetCardList(CardData::List cards);
  CardData::Ref GetCardData(int place) const { return cardList.at(place); }
  int GetCardNum() const { return static_cast<int>(cardList.size()); }
  platform::Callback<int> onClickCard, onLongPressCard;
  // A long press opens the window that tells all about a card.
  void SetLongPressCardDetail(platform::Callback<> closed, bool jumpStory, platform::Callback<> readStory);

  // The picture of a card in one of the rows; none while it is out of sight.
  Picture GetCardView(int cardId) const;
  platform::Ref<ButtonLongPress> GetCardButton() const;  // of the first card

  // Marks by the card's id in the master data: it has been chosen, or it is in use elsewhere.
  void setIsSelected(int cardId, bool on) { cardSelected[cardId] = on; }
  // One card has a frame around it; -1: none.
  void setEnableSelectFrame(int cardId) { enableSelectFrame = cardId; }
  void setIsMask(int cardId, bool on) { masked[cardId] = on; }
  void cleanMaskDic() { masked.clear(); }
  void updateMask();
  // How the owner decides about the covers. It runs this itself when something has changed.
  void setMaskAction(platform::Callback<> act) { maskAction = std::move(act); }
  platform::Callback<> maskAction;
  // For rows that are filled or made from now on.
  void setStoryRankIcon(bool on) { info.storyRank = on; }
  void setFlashIconID(int attribute) { propertyFlashIcon = attribute; }

  // "3/20"; below 0, or without a total, nothing.
  void SetCardNum(int n, int total);
  // What to say below a few photos, where others have more of them.
  void SetHint(const std::string& words);
  void SetCardNum(int) { SetCardNum(-1, 0); }
  void destroy() override { closeDetail(); }

 private:
  using Row = platform::Ref<Scenes::PhotoStrengthen::ChoiseStrengthenPhoto>;
  void setCellItem(const platform::Ref<platform::Node>& cell);
  void updateCellItem(int index, Scenes::PhotoStrengthen::ChoiseStrengthenPhoto& row);
  void report(int cardId, const platform::Callback<int>& listener) const;
  void mask(CardImage::View& picture) const;
  void closeDetail();

  platform::Ref<platform::Text> num_text, hint_text;
  platform::Ref<platform::Node> num_base, hint;
  Scenes::PhotoStrengthen::UI::infoChange info;
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;

  CardData::List cardList;
  std::map<int, bool> cardSelected, masked;
  std::vector<Row> photoList;
  int propertyFlashIcon = -1, enableSelectFrame = -1;
  Scenes::CardDetail::Hooks::Window cardDetailView;
};

}  // namespace Vexa::Common::UI::CardWindow
