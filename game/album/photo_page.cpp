/*
 * Shows the photos in three pages: the idols, the photos of one, the stories of a photo. Each is
 * opened through showPage, which hides the other two and drops a waiting choice. A tapped photo is
 * framed and waits half a second in update, which then runs onClickStartEpisodeCard;
 * SelectCardData holds the card by then, and SetEpisodeCapterList needs it. The res lists decide
 * badges and locks, while names and pictures come from card and master data.
 */
#include "game/album/photo_page.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/photo_row.h"
#include "platform/core/clock.h"
#include "platform/files/preferences.h"
#include "platform/input/input.h"
#include "platform/templates/templates.h"
#include "platform/ui/layout.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::PhotoEpisodeChapter)

namespace Vexa::Scenes::EpisodeChapter::UI {

using platform::format;
using platform::Templates;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;

namespace {

void showPictureFile(const std::string& file, const platform::Ref<platform::RawImage>& image) {
  // Off first, so an image without a file stays hidden instead of showing what it had before.
  image->setEnabled(false);
  if (!file.empty()) Loader::LoadTexture(file + ".png", GroupName, image);
}

// An idol's own group of photos has her number.
void showSignature(int idol, const platform::Ref<platform::Node>& place) {
  auto group = Context::data().basedata()->GetCharaGroupBase(idol);
  showPictureFile(group ? group->sign : "", place->component<platform::RawImage>());
}

void removeChildren(platform::Node& parent) {
  // Walks a copy, since taking a child out would change the list being walked.
  for (auto* child : std::vector(parent.children())) child->remove();
}

}  // namespace

void PhotoEpisodeChapter::showPage(const NodeRef& page) {
  // A choice left waiting would otherwise open its stories after the page has changed.
  dropChoice();
  for (auto& other : {PhotoTopPage, PhotoPageCatalog, PhotoEpisodeListPanel}) other->setActive(other == page);
}

// ---------------------------------------------------------------- the idols

void PhotoEpisodeChapter::SetEpisodeView() {
  showPage(PhotoTopPage);
  // The badges double as the sign that the idols are built. An id without an idol is passed over
  // and leaves no gap, since places go by how many were added.
  if (PhotoNewBadge.empty())
    for (int id = 1; id <= MAX_CHARACTER; ++id)
      if (auto idol = CharaData::getByCharaId(id)) addIdol(*idol);
  // Runs on every call, so a changed resCardTop shows without building the idols again.
  for (auto& [id, badge] : PhotoNewBadge)
    badge->setActive(std::ranges::any_of(resCardTop, [&](auto& news) { return news->chara_id == id; }));
}

// Two stand side by side, one on each page of the book.
void PhotoEpisodeChapter::addIdol(const CharaData& idol) {
  constexpr int kAsUsual = 1;  // the costume: in its picture she is glad
  int id = idol.base_data->id;
  // Has to be read before this idol's own badge is added. With 0 or 2 badges she starts a new row
  // on the left; with 1 or 3 she takes the right place in the row made last.
  bool isLeft = PhotoNewBadge.size() % 2 == 0;
  if (isLeft) Templates::create("Prefabs/Scenes/EpisodeChapter/UI/piece/idol_row", idolRows);
  auto card = idolRows->children().back()->find(isLeft ? "null_photo_01" : "null_photo_02");
  card->setActive(true);
  for (auto [paper, sprite] :
       {std::pair("print/ground", "photo_story/paper_{0}"), std::pair("print/base", "photo_story/name_{0}")})
    card->find(paper)->component<platform::Image>()->setSprite(
        platform::Sprite::get(format(sprite, idol.base_data->unit_id)));
  card->find("print/txt")->component<platform::Text>()->setText(idol.base_data->name);
  showPictureFile(idol.imageM(kAsUsual), card->find("print/raw_character")->component<platform::RawImage>());
  showSignature(id, card->find("print/sign"));
  PhotoNewBadge[id] = Common::UI::Badge::View::CreateUpdate(card->find("null_ui_icon_mark"));
  card->component<platform::Button>()->onClick().add({this, [this, id] {
                                                        Sound::PlayOk();
                                                        SelectCharaGroupNo = id;
                                                        onClickStartCardStorySecond();
                                                      }});
}

// ---------------------------------------------------------------- the photos of one

CardData::Ref PhotoEpisodeChapter::owned(int baseId) const {
  auto card = std::ranges::find_if(epRes, [=](auto& card) { return card->base_data->id == baseId; });
  return card == epRes.end() ? nullptr : *card;
}

// As the player has them, or else made from master data.
CardData::List PhotoEpisodeChapter::photosOfIdol() const {
  CardData::List photos;
  auto master = Context::data().basedata();
  for (auto& [id, photo] : master->GetCardBaseAll()) {
    // A photo counts when its rarity reaches MIN_RARITY and its group lists the idol. A group can
    // list several idols, and then the photo stands under each of them.
    auto group = photo->rarity < MIN_RARITY ? nullptr : master->GetCharaGroupBase(photo->group_id);
    if (!group || std::ranges::find(group->list, SelectCharaGroupNo) == group->list.end()) continue;
    auto card = owned(photo->id);
    photos.push_back(card ? card : CardData::create(photo->id));
  }
  return photos;
}

void PhotoEpisodeChapter::SetEpisodeCharacter() {
  using Row = PhotoStrengthen::ChoiseStrengthenPhoto;
  using PhotoStrengthen::ChoiseBtn;
  showPage(PhotoPageCatalog);
  auto idol = Context::data().basedata()->GetCharaBase(SelectCharaGroupNo);
  catalogTitle->setText((idol ? idol->first_name : "") + " の\nフォト一覧");
  auto own = CharaData::getByCharaId(SelectCharaGroupNo);
  showPictureFile(own ? own->imageSDL() : "", figure);

  ChoiseBtn::Listener tapped{this, [this](int id, ChoiseBtn& place) { choose(id, place.views); }};
  ChoiseBtn::Listener held{
      this, [this](int, ChoiseBtn& place) { CardDetail::hooks().open(place.cards, {.jump_story = true}); }};
  auto picture = Templates::get(Common::UI::CardImage::View::SMALL);
  removeChildren(*photoRows);
  auto photos = photosOfIdol();
  platform::Ref<Row> row;
  for (int i = 0; auto& photo : photos) {
    // Were a row five cells wide, the seventh photo (i = 6) would use blank_2 of the second row,
    // which began at i = 5.
    if (i % Row::CELL_CNT == 0) {
      row =
          Templates::create("Prefabs/Scenes/EpisodeChapter/UI/piece/photo_row", photoRows)->component<Row>();
      row->setUp(picture, tapped, held, Row::CELL_CNT, -1);
    }
    // A photo without data keeps its cell as a blank, so those after it don't move up.
    row->node().find(format("blank_{0}", i % Row::CELL_CNT + 1))->setActive(!photo->data);
    if (photo->data)
      row->SetCardUIElement(photo, i, std::ranges::any_of(resCardSecond, [&](auto& news) {
                              // Unlike on the page of idols, an entry alone isn't enough: it has
                              // to carry is_badge too.
                              return news->card_id == photo->base_data->id && news->is_badge;
                            }));
    ++i;
  }
  // The signature needs at least two free cells in the last row. With five to a row, 12 photos
  // leave 2 in it and it shows; 14 leave 4 and it doesn't. Full rows give 0, and so does an empty
  // list, where `row` is still null and mustn't be used.
  if (int last = static_cast<int>(photos.size()) % Row::CELL_CNT; last > 0 && last <= Row::CELL_CNT - 2) {
    auto sign = row->node().find("sign");
    sign->setActive(true);
    showSignature(SelectCharaGroupNo, sign);
  }
  platform::rebuildLayout(*photoRows);
}

void PhotoEpisodeChapter::choose(int baseId, const Picture& picture) {
  constexpr float kShown = 0.5f;
  dropChoice();
  Sound::PlayOk();
  // Set at once, not after the wait. dropChoice doesn't clear it, so it may name a photo whose
  // stories were never opened.
  SelectCardData = owned(baseId);
  chosen_ = picture;
  chosen_->EnebleSelectFrame(true);
  wait_ = kShown;
}

void PhotoEpisodeChapter::dropChoice() {
  if (chosen_) chosen_->EnebleSelectFrame(false);
  chosen_ = {};
}

// Whoever presses something else meanwhile doesn't want its stories any more.
void PhotoEpisodeChapter::update() {
  if (!chosen_) return;
  // Checked before the countdown, so a press in the very frame where the time runs out still calls
  // it off.
  if (platform::Input::pointerDown() || platform::Input::escapeDown()) return dropChoice();
  wait_ -= platform::Clock::delta();
  if (wait_ > 0) return;
  // Dropped before the callback, so that the next frame doesn't run it again.
  dropChoice();
  onClickStartEpisodeCard();
}

// ---------------------------------------------------------------- the stories of a photo

void PhotoEpisodeChapter::SetEpisodeCapterList() {
  showPage(PhotoEpisodeListPanel);
  // Needs a card in SelectCardData, as choose leaves it for a photo found in epRes.
  auto& card = *SelectCardData;
  Loader::Download(CardData::makeIconL(card.base_data.get()) + ".png");  // its stories begin with it
  showPicture(card);
  showRank(card);
  title->setText(card.base_data->name);
  subtitle->setText(card.group_name());

  constexpr const char* kCondition =
      "育成の [メンバープロデュース] にて、\n該当フォト\n\n「 {0} "
      "」\n\nを、セットして、\nストーリーランクを獲得しよう。";
  std::vector<Story> stories;
  auto& episodes = card.base_data->epsd;
  for (std::size_t i = 0; i < episodes.size(); ++i) {
    // Records belong to episodes by position. With three episodes and two records, the third has
    // none and is listed as locked.
    auto record = i < resCardTherd.size() ? resCardTherd[i] : nullptr;
    if (!record || record->is_lock)
      stories.push_back({.text = format("ストーリーポイント\n{0}で読めます", episodes[i]->exp),
                         .label = "開放条件",
                         .isLocked = true,
                         .press = {this, [=, this, name = card.name_full()] {
                                     Sound::PlayOk();
                                     ShowCondition(platform::format(kCondition, name), onClickGoChapter);
                                   }}});
    else
      stories.push_back({.text = episodes[i]->name,
                         .isNew = record->is_badge,
                         .press = {this, [this, rank = record->story_rank] {
                                     Sound::PlayOk();
                                     SelectCardEpisodeRank = rank;
                                     onClickStartDrama();
                                   }}});
  }
  list->Show(stories);
}

// A photo in bloom can be shown as it was before.
void PhotoEpisodeChapter::showPicture(const CardData& card) {
  removeChildren(*EpisodePanel);
  auto picture = QRVFW::uGUI::Manager::Create<Common::UI::CardImage::View>(
      Common::UI::CardImage::View::MEDIUM, {.root = EpisodePanel});
  constexpr int kAsItIs = -1, kBeforeBloom = 0;
  int id = card.base_data->id, kind = kAsItIs;
  // Only a photo in bloom reads the stored choice, under "evo_key_12" for id 12. A 0 shows a card
  // made from master data; with nothing stored, -1 stands and the player's own card is shown.
  if (card.data && card.data->evo > 0)
    kind = platform::Preferences::read("evo_key_" + std::to_string(id), kAsItIs);
  if (kind >= kAsItIs) picture->SetCardData(kind == kBeforeBloom ? CardData::create(id) : SelectCardData);
}

void PhotoEpisodeChapter::showRank(const CardData& card) {
  story_rank.setUp(card.episode_rank(), card.episode_max_rank(), card.episode_point_rate());
  int last = 0;
  // Takes the highest exp in whatever order the stories come: 0, 300 and 100 give "/300", and no
  // stories give "/0".
  for (auto& story : card.base_data->epsd) last = std::max(last, story->exp);
  StoryRnakNum->setText(card.data ? std::to_string(card.data->epsd_point) : "--");
  StoryRankMax->setText("/" + std::to_string(last));
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
