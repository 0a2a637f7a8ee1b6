/*
 * Lists cards in a window of reusable rows and reports taps by the card's place in the sorted
 * list. Create sorts and opens, but makes no rows: the owner first sets listeners, hearts and the
 * flashing attribute, then calls setUpScroll. As rows scroll, updateCellItem refills them and puts
 * on the marks, which are kept by card id and not in the pictures. The window also holds the
 * detail window it has opened and closes it when it is destroyed itself.
 */
#include "game/ui/cards/card_window.h"

#include "game/common/sound.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Common::UI::CardWindow::View)

namespace Vexa::Common::UI::CardWindow {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Scenes::PhotoStrengthen::ChoiseStrengthenPhoto;

Ref<View> View::Create(const std::string& title, const CardData::List& cards, Callback<> closed) {
  auto window = CreateBase<View>(title, "Prefabs/UI/Common/ui_card_list_window_item", {});
  window->SetCardList(cards);
  window->SetCardNum(-1);
  window->info.setUpSortButton();
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  window->SetCloseWindowDelegate(std::move(closed));
  window->open_window_se(0);
  window->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- the cards

void View::SetCardList(CardData::List cards) {
  // Sorting its own list leaves the caller's order alone, so a place in the caller's list may be
  // another card here.
  cardList = std::move(cards);
  Scenes::PhotoStrengthen::UI::SortByDefault(cardList);
}

void View::setUpScroll() {
  scroll->onStartItem = {this, [this](int, const Ref<Node>& cell) { setCellItem(cell); }};
  scroll->onUpdateItem = {this, [this](int index, const Ref<Node>& cell) {
                            updateCellItem(index, *cell->component<ChoiseStrengthenPhoto>());
                          }};
  // Last, since both handlers must be set when the rows are made.
  restructureCellItem(true);
}

void View::restructureCellItem(bool setUp) {
  // Rounds up, so a partly filled last row counts. If a row held 5, 11 cards would give (11 + 4) /
  // 5 = 3 rows, and no cards 0.
  int rows = (GetCardNum() + CELL_CARD_NUM - 1) / CELL_CARD_NUM;
  if (setUp) scroll->Setup(rows);
  scroll->Resize(rows);
}

void View::setCellItem(const Ref<Node>& cell) {
  Row row = cell->component<ChoiseStrengthenPhoto>();
  // Rows report a card's id, not its place, because a row is reused for other places as it
  // scrolls.
  row->setUp(platform::Templates::get(CardImage::View::SMALL),
             {this, [this](int id, auto&) { report(id, onClickCard); }},
             {this, [this](int id, auto&) { report(id, onLongPressCard); }}, scroll->ReuseItemNum(),
             propertyFlashIcon);
  photoList.push_back(row);
  for (auto& picture : row->getView()) info.cardView.push_back(picture);
}

void View::updateCellItem(int index, ChoiseStrengthenPhoto& row) {
  // Places run through the whole list: with 5 to a row, row 2 has places 10 to 14. Those past the
  // end are disabled, as the row may have shown cards there before.
  for (int place = index * CELL_CARD_NUM; place < (index + 1) * CELL_CARD_NUM; ++place) {
    if (place >= GetCardNum()) {
      row.DisableObj(place);
      continue;
    }
    row.SetCardUIElement(cardList[place], place, false);
    auto selected = cardSelected.find(cardList[place]->base_data->id);
    row.isSelected(place, selected != cardSelected.end() && selected->second);
  }
  // After the cards are set, because frame and cover are looked up by the id each picture now has.
  for (auto& picture : row.getView()) {
    if (enableSelectFrame >= 0) picture->EnebleSelectFrame(picture->CardId() == enableSelectFrame);
    picture->enableStoryRankIcon(info.storyRank);
    mask(*picture);
  }
}

void View::report(int cardId, const Callback<int>& listener) const {
  // The place is looked up at the time of the tap, so it fits the present list. An id that is no
  // longer in it is not reported.
  auto found = std::ranges::find(cardList, cardId, [](auto& card) { return card->base_data->id; });
  if (found != cardList.end()) listener(static_cast<int>(found - cardList.begin()));
}

View::Picture View::GetCardView(int cardId) const {
  for (auto& picture : info.cardView)
    if (picture->CardId() == cardId && picture->isActive()) return picture;
  return {};
}

Ref<ButtonLongPress> View::GetCardButton() const {
  return photoList.empty() ? Ref<ButtonLongPress>() : photoList.front()->getBtn(0);
}

// ---------------------------------------------------------------- marks

void View::mask(CardImage::View& picture) const {
  auto found = masked.find(picture.CardId());
  // A card without an entry is uncovered, which clears what a reused picture had from its last
  // card.
  picture.SetMask(found != masked.end() && found->second, "セット済");
}

void View::updateMask() {
  for (auto& picture : info.cardView) mask(*picture);
}

void View::SetCardNum(int n, int total) {
  num_base->setActive(n >= 0);
  num_text->setText(std::to_string(n) + "/" + std::to_string(total));
}

void View::SetHint(const std::string& words) {
  hint_text->setText(words);
  // Shown only if the cards fit in one row. The number is read now, so call this again after the
  // list changes.
  hint->setActive(!words.empty() && GetCardNum() <= CELL_CARD_NUM);
}

// ---------------------------------------------------------------- more about a card

void View::SetLongPressCardDetail(Callback<> closed, bool jumpStory, Callback<> readStory) {
  onLongPressCard = {this, [this, closed, jumpStory, readStory](int place) {
                       // Only one detail window is held at a time.
                       closeDetail();
                       auto card = GetCardData(place);
                       // A card without player data, or with a base id below 1, opens nothing.
                       if (!card->data || card->data->base_id < 1) return;
                       auto forget = [this, closed] {
                         // Cleared before closed() runs: if that destroys this window, closeDetail
                         // finds nothing left to dispose of.
                         cardDetailView = nullptr;
                         closed();  // may close this window, too
                       };
                       cardDetailView = Scenes::CardDetail::hooks().open(
                           card,
                           {.closed = {this, forget}, .jump_story = jumpStory, .read_story = readStory});
                     }};
}

void View::closeDetail() {
  // Empty when nothing is open, and also after the default hook, which returns no window.
  if (cardDetailView) cardDetailView->Dispose();
  cardDetailView = nullptr;
}

}  // namespace Vexa::Common::UI::CardWindow
