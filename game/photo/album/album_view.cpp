/*
 * Lays out cards as two neighbouring places each and shows them in a scroll that reuses its rows.
 * SetCardList builds the full list, restructureCellItem derives the filtered one from it, and
 * updateCellItem fills a row from that by index. A long press opens the detail window and takes
 * the badge off. news_ is the caller's own list, so what is removed here is gone for the caller
 * too.
 */
#include "game/photo/album/album_view.h"

#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/photo/filter/filter_window.h"
#include "game/ui/buttons/button_view.h"

KNOWN(Vexa::Scenes::PhotoAlbum::UI::View)

namespace Vexa::Scenes::PhotoAlbum::UI {

using Common::UI::CommonButton::ButtonManager;
using platform::Node;
using platform::Ref;
using Row = PhotoAlbumCellContent;

// ---------------------------------------------------------------- the places

void View::SetCardList(const News& news) {
  news_ = news;
  CardData::List photos;
  for (auto& [id, master] : Context::data().basedata()->GetCardBaseAll()) {
    auto own = CardData::getByBaseId(id);
    // A card the player lacks is made from master data, so that its places show as gaps.
    if (master->rarity >= 1 && master->rarity <= 5) photos.push_back(own ? own : CardData::create(id));
  }
  PhotoStrengthen::UI::SortByDefault(photos);
  allCard.clear();
  for (auto& photo : photos)
    for (int evo : {0, 1}) allCard.push_back(std::make_shared<HaveState>(photo, evo));
  if (news_)
    for (auto& place : allCard)
      place->badge =
          std::ranges::any_of(news_->badge_list, [&](auto& badge) { return isAbout(*badge, *place); });
  setUp();
}

bool View::isAbout(const Badge& badge, const HaveState& place) {
  // A badge with evo 2 belongs to the place for evo 1, the highest there is.
  return badge.card_id == place.card->base_data->id && std::min(badge.evo, 1) == place.evo;
}

void View::setUp() {
  ButtonManager::CreateButton(ButtonManager::Type::WhiteS2, "フィルター", white02_button,
                              {this, [this] { OnClickSortDialog(); }});
  scroll->onStartItem = {this, [this](int, const Ref<Node>& row) {
                           row->component<Row>()->setUp({this, [this](auto& place, auto& cell) {
                                                           OnLongPressCardFrame(place, cell);
                                                         }});
                         }};
  scroll->onUpdateItem = {
      this, [this](int index, const Ref<Node>& row) { updateCellItem(index, *row->component<Row>()); }};
  // The rows that fit, rounded up, and two more: height 900 with rows of 300 gives 5.
  scroll->SetReuseItemNum(static_cast<int>(std::ceil(scroll->getHeight() / scroll->Size())) + 2);
  scroll->Setup(0);
  restructureCellItem();
}

void View::restructureCellItem() {
  sortedPhotoLIstAll = filterCardList.getSortedList(allCard, &HaveState::card);
  int all = static_cast<int>(sortedPhotoLIstAll.size());
  // Rounded up, so 6 places need 2 rows.
  int rows = (all + Row::CELL_CNT - 1) / Row::CELL_CNT;
  scroll->Resize(rows);
  slider->setUp(rows);
  none->setActive(all == 0);
  auto filled = std::ranges::count_if(sortedPhotoLIstAll, [](auto& place) { return place->isFilled(); });
  PhotoCount->setText(std::to_string(filled) + "/" + std::to_string(all));
}

// Row 1 starts at place 5. Cells past the end of the list are hidden, since a reused row may still
// show old places.
void View::updateCellItem(int index, Row& row) {
  auto next = static_cast<std::size_t>(index) * Row::CELL_CNT;
  for (auto& cell : row.photoList) {
    cell.root->setActive(next < sortedPhotoLIstAll.size());
    if (next < sortedPhotoLIstAll.size()) cell.SetPhotoAlbumElement(sortedPhotoLIstAll[next]);
    ++next;
  }
}

// ---------------------------------------------------------------- what the player does

void View::OnClickSortDialog() {
  ChapterSelect::SelectWindow::View::CreatePhotoFilter(filterCardList.sortFilter,
                                                       {this, [this](auto& chosen) {
                                                          filterCardList.sortFilter = chosen;
                                                          restructureCellItem();
                                                        }});
}

void View::OnLongPressCardFrame(HaveState& place, PhotoCell& cell) {
  // cardDetailView holds one window, so an open one is closed before the next takes its place.
  closeDetail();
  Util::Sound::Player::PlayOk();
  cardDetailView =
      CardDetail::hooks().open(place.card, {.closed = {this, [this] { cardDetailView = nullptr; }},
                                            .jump_story = true,
                                            .change_disp = {this, [](const auto&) {}}});
  // The badge goes from the place, or scrolling back would show it again, from the cell on screen,
  // and from the news, or the next visit would.
  place.badge = false;
  cell.EnableNewBadge(false);
  if (news_) erase_if(news_->badge_list, [&](auto& badge) { return isAbout(*badge, place); });
}

void View::closeDetail() {
  // Emptied before Dispose, so a closed callback during it finds nothing left to clear.
  if (auto open = std::exchange(cardDetailView, nullptr)) open->Dispose();
}

}  // namespace Vexa::Scenes::PhotoAlbum::UI
