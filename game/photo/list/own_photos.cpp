/*
 * Keeps all photos given to SetUp in one sorted list and derives from it a second one that the
 * filter lets through. The scroll asks for rows by index, and updateCellItem fills them from the
 * second list, so a long list needs only a few row objects. A changed filter runs
 * restructureCellItem again. Touches come back from the rows with their photo and end in the
 * screen's onClickCard or in the detail window, of which one at most is held.
 */
#include "game/photo/list/own_photos.h"

#include "game/common/sound.h"
#include "game/photo/filter/filter_window.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::UI::OwnPhotos)

namespace Vexa::Scenes::PhotoStrengthen::UI {

using platform::Node;
using platform::Ref;
using Picture = Common::UI::CardImage::View;

constexpr int kRow = ChoiseStrengthenPhoto::CELL_CNT;

// ---------------------------------------------------------------- the list

void OwnPhotos::SetUp(CardData::List photos) {
  ownPhotoListAll = std::move(photos);
  SortByDefault(ownPhotoListAll);
  // setCellItem adds the pictures of each row it prepares, so a repeated SetUp has to start from
  // an empty list.
  PhotoSort.cardView.clear();
  PhotoSort.setUpAction({this, [this] { OnClickCreateDialog(); }});
  PhotoSort.setUpSortButton();

  scroll->onStartItem = {this, [this](int, const Ref<Node>& cell) { setCellItem(cell); }};
  scroll->onUpdateItem = {this, [this](int index, const Ref<Node>& cell) {
                            updateCellItem(index, *cell->component<ChoiseStrengthenPhoto>());
                          }};
  scroll->Clear();
  // Enough rows to cover the visible height, and two more: if 3.3 rows fit, 4 + 2 = 6 are made.
  scroll->SetReuseItemNum(static_cast<int>(std::ceil(scroll->getHeight() / scroll->Size())) + 2);
  scroll->Setup(0);
  restructureCellItem();
}

void OwnPhotos::restructureCellItem() {
  sortedPhotoLIstAll = filterCardList.getSortedList(ownPhotoListAll);
  // Rounds up, so that a part-filled last row counts: with five to a row, 11 photos give (11 + 4)
  // / 5 = 3 rows, and no photos give 0.
  int rows = (static_cast<int>(sortedPhotoLIstAll.size()) + kRow - 1) / kRow;
  scroll->Resize(rows);
  slider->setUp(rows);
  none->setActive(sortedPhotoLIstAll.empty());
}

void OwnPhotos::Refresh() { scroll->Refresh(); }

void OwnPhotos::SetCaption(const std::string& words) {
  caption->setActive(!words.empty());
  caption_text->setText(words);
}

void OwnPhotos::setCellItem(const Ref<Node>& cell) {
  auto row = cell->component<ChoiseStrengthenPhoto>();
  row->setUp(
      platform::Templates::get(Picture::SMALL), {this, [this](int, auto& button) { tap(button.cards); }},
      {this, [this](int, auto& button) { OnLongPressCardFrame(button.cards); }}, scroll->ReuseItemNum(), -1);
  for (auto& picture : row->getView()) PhotoSort.cardView.push_back(picture);
}

void OwnPhotos::updateCellItem(int index, ChoiseStrengthenPhoto& row) {
  // `place` counts through the whole list, while the pegs are numbered from 1 within their row:
  // with five to a row, index 2 covers places 10 to 14 on peg_1 to peg_5.
  for (int place = index * kRow; place < (index + 1) * kRow; ++place) {
    auto peg = row.node().find("peg_" + std::to_string(place % kRow + 1));
    bool isThere = place < static_cast<int>(sortedPhotoLIstAll.size());
    peg->setActive(isThere);
    if (!isThere) {
      // A reused row may still show a photo here from its earlier position, and the list must not
      // be read past its end.
      row.DisableObj(place);
      continue;
    }
    auto& photo = sortedPhotoLIstAll[place];
    // An empty std::function throws when called, so its presence is tested first.
    bool isFresh = isNew && isNew(photo->base_data->id);
    row.SetCardUIElement(photo, place, isFresh);
    peg->component<platform::Image>()->setSprite(
        platform::Sprite::get(isFresh ? "photo_line/peg_new" : "photo_line/peg"));
    if (coversBloomed) row.EvomaxCheck(place);
  }
  for (auto& picture : row.getView()) picture->enableStoryRankIcon(PhotoSort.storyRank);
}

// ---------------------------------------------------------------- what the player does

void OwnPhotos::OnClickCreateDialog() {
  ChapterSelect::SelectWindow::View::CreatePhotoFilter(filterCardList.sortFilter,
                                                       {this, [this](auto& chosen) {
                                                          // The filter always starts from ownPhotoListAll, so
                                                          // a wider choice brings photos back that a narrower
                                                          // one had left out.
                                                          filterCardList.sortFilter = chosen;
                                                          restructureCellItem();
                                                        }});
}

void OwnPhotos::tap(const Photo& photo) {
  // A photo that can't bloom at all has evo_max 0 and stops here too, as 0 >= 0. This comes before
  // the sound, so the tap stays silent.
  if (coversBloomed && photo->data->evo >= photo->evo_max) return;
  Util::Sound::Player::PlayOk();
  if (!onClickCard) return OnLongPressCardFrame(photo);
  onClickCard(photo);
}

void OwnPhotos::OnLongPressCardFrame(const Photo& photo) {
  closeDetail();
  // Once the window has closed by itself the reference is dropped, so closeDetail won't dispose of
  // it a second time.
  CardDetail::Options options{.closed = {this, [this] { cardDetailView = nullptr; }}, .jump_story = true};
  if (switchesPicture) options.change_disp = {this, [this](const auto&) { Refresh(); }};
  cardDetailView = CardDetail::hooks().open(photo, options);
}

void OwnPhotos::closeDetail() {
  // The field is emptied before Dispose, so a call that leads back here meanwhile finds nothing
  // left to close.
  if (auto open = std::exchange(cardDetailView, nullptr)) open->Dispose();
}

}  // namespace Vexa::Scenes::PhotoStrengthen::UI
