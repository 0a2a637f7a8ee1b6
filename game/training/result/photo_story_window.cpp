/*
 * Shows a chapter's story points passing to the photos: the total counts down while each photo
 * counts up from its recorded points to the new ones. View sorts the owned cards, spreads them
 * over rows and, after a short wait, starts its own count and those of the rows together. Each row
 * passes its frame updates on to its parts. The records take the new points in the close button's
 * handler, and that button stays off until the count ends. StoryRankItem shows such progress
 * without counting, as hearts.
 */
#include "game/training/result/photo_story_window.h"

#include <cmath>

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/training/result/ratio.h"
#include "game/ui/parts/amount.h"
#include "game/ui/sort/sort_window.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::UI::LoveMax2::StoryRanlHolder)
KNOWN(Vexa::Scenes::Training::ChapterResult::UI::LoveMax2::View)
KNOWN(Vexa::Scenes::Training::ChapterResult::UI::LoveMax2::HeartIcon)
KNOWN(Vexa::Scenes::Training::ChapterResult::UI::LoveMax2::StoryRankItem)

namespace Vexa::Scenes::Training::ChapterResult::UI::LoveMax2 {

using platform::Ref;
using Picture = Vexa::Common::UI::CardImage::View;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

namespace {

// The total and the photos share kCountTime, so that both counts take equally long.
constexpr float kCountTime = 1.5f, kStartWait = 0.5f;

CardData::Ref ownedOf(const ItemParts::Entry& entry) {
  auto card = entry && entry->card ? CardData::getByBaseId(entry->card->base_id) : nullptr;
  if (!card) platform::Log::error("所持していないカードのエピソードレベルアップデータです");
  return card;
}

Ref<Picture> pictureOf(const CardData::Ref& card, const Ref<platform::Node>& root) {
  auto picture =
      Manager::Create<Picture>(Picture::SMALL, {.root = root, .layer = QRVFW::uGUI::Layer::System});
  if (picture) picture->SetCardData(card);
  return picture;
}

}  // namespace

// ---------------------------------------------------------------- one photo

void ItemParts::setUp(const Entry& entry, float seconds) {
  countTime = seconds;
  cardRoot->setActive(true);
  valText->setText("");
  cardData = ownedOf(entry);
  if (!cardData) return;
  newEpisodePoint = entry->card->epsd_point;
  // The count starts from the record, so the record must not take the new points before this is
  // read. Without data it starts from 0.
  oldEpisodePoint = cardData->data ? cardData->data->epsd_point : 0;
  _view = pictureOf(cardData, root);
  if (!_view) return;
  _view->enableStoryRankIcon(true);
  userRankOld = cardData->episode_rank();
  // Set last, so a slot without a card or a picture never starts, and show can use both unchecked.
  canStart = true;
}

void ItemParts::update(const platform::Callback<>& ended) {
  if (!isStart || isEnd) return;
  // Held at countTime so that a long frame can't overshoot. The last frame shows the new points
  // themselves; halfway from 100 to 400 it shows 250.
  count = std::min(count + platform::Clock::delta(), countTime);
  if (count >= countTime) {
    isEnd = true;
    ended();
  }
  auto from = static_cast<float>(oldEpisodePoint), to = static_cast<float>(newEpisodePoint);
  show(isEnd ? to : from + (to - from) * Ratio(count, countTime));
}

void ItemParts::show(float points) {
  int whole = static_cast<int>(points);
  int rank = cardData->getEpisodeRank(whole), max = cardData->episode_max_rank();
  _view->setStoryRankParam(rank, max, cardData->getEpisodePointRate(whole));
  platform::Color colour;
  fromText(colour, rank == max ? "#38c2ff" : "white");
  valText->setColor(colour);
  valText->setText(rank == max
                       ? "MAX"
                       : "ランクアップまで" +
                             std::to_string(cardData->getEpisodeNext(static_cast<int>(points + 0.5f))));
  // The stored rank is replaced in each call, so the text is set only when the rank differs from
  // the one before.
  if (rank == std::exchange(userRankOld, rank)) return;
  _view->SetPhotoText("ストーリー開放", true);
}

// ---------------------------------------------------------------- a row

void StoryRanlHolder::awake() {
  // The slots start hidden and setUp shows those it is given, so this has to run before setUp.
  for (auto& part : parts) part.init();
}
void StoryRanlHolder::update() {
  for (auto& part : parts) part.update();
}
void StoryRanlHolder::startCountDown() {
  for (auto& part : parts) part.startCountDown();
}
void StoryRanlHolder::setStoryEffectCard(const Cards& cards, float seconds) {
  for (std::size_t i = 0; i < std::min(cards.size(), parts.size()); ++i) parts[i].setUp(cards[i], seconds);
}

// ---------------------------------------------------------------- the window

Ref<View> View::Create(int points, const Cards& cards, platform::Callback<> closed) {
  auto window = CreateBase<View>("フォトストーリー開放", "Prefabs/UI/Adv/ui_story_rank_window", {});
  if (!window) return closed(), nullptr;
  window->Setup(points, cards);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  Sound::Play(Vexa::Sound::SE::SE_00_0041);
  return window;
}

void View::Setup(int points, const Cards& cards) {
  _upListBase = cards;
  auto close = [this] {
    for (auto& entry : _upListBase)
      if (entry) CardData::update(entry->card);
    Sound::PlayCancel();
  };
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, close}, true);

  // The sort works on cards, so each card's entry is looked up again by base id afterwards.
  // Entries whose card the player doesn't own drop out here.
  CardData::List owned;
  for (auto& entry : cards)
    if (auto card = ownedOf(entry)) owned.push_back(card);
  Vexa::Common::UI::Sort::View::ExecuteSort(owned);
  std::size_t places = holder->component<StoryRanlHolder>()->places();
  Cards row;
  for (auto& card : owned) {
    auto entry = std::ranges::find_if(cards, [&](auto& entry) {
      return entry && entry->card && entry->card->base_id == card->base_data->id;
    });
    if (entry != cards.end()) row.push_back(*entry);
    // A full row is handed over and comes back empty. With 3 places and 7 cards, two rows of 3 are
    // made here and the last card gets its own row below.
    if (row.size() >= places) setStoryEffectCard(row);
  }
  if (!row.empty()) setStoryEffectCard(row);

  dispText(points);
  addStoryPoint = static_cast<float>(points);
  BaseWindowView()->GetButton(0)->setInteractable(false);
  startRoutine(startWait(this, kStartWait));
}

void View::setStoryEffectCard(Cards& row) {
  auto made =
      Manager::Create<StoryRanlHolder>(holder, {.root = contentRoot, .layer = QRVFW::uGUI::Layer::System});
  made->setStoryEffectCard(std::exchange(row, {}), kCountTime);
  _viewList.push_back(made);
}

platform::Routine View::startWait(Ref<View> window, float seconds) {
  co_yield platform::Wait{seconds};
  window->isStart = true;
  for (auto& row : window->_viewList) row->startCountDown();
}

void View::update() {
  if (!isStart) return;
  count += platform::Clock::delta();
  // Of 300 points, 150 are left after 0.75 seconds.
  if (count < kCountTime) return dispText(static_cast<int>(addStoryPoint * (1 - count / kCountTime)));
  isStart = false;
  dispText(0);
  BaseWindowView()->GetButton(0)->setInteractable(true);
}

void View::dispText(int points) { addPointText->setText(points ? "+" + amount(points) : "0"); }

// ---------------------------------------------------------------- hearts

void HeartIcon::Set(float fill, bool beats) {
  gaugeImg->setFillAmount(fill);
  tweenScale->setEnabled(beats);
}

void StoryRankItem::SetData(const ItemParts::Entry& entry) {
  auto card = ownedOf(entry);
  if (!card) return;
  pictureOf(card, cardRoot);
  int max = card->episode_max_rank(), rank = card->episode_rank();
  // The template is itself the first heart. A later call uses the hearts again and copies only
  // those still lacking.
  if (iconList.empty()) iconList.push_back(heartObj);
  while (static_cast<int>(iconList.size()) < max)
    iconList.push_back(platform::Node::copy(&heartObj->node(), heartRoot)->component<HeartIcon>());
  auto pointsOf = [&](int wanted) {
    for (auto& episode : card->base_data->epsd)
      if (episode && episode->rank == wanted) return episode->exp;
    return 0;
  };
  int from = pointsOf(rank), to = pointsOf(rank + 1);
  for (int i = 0; i < static_cast<int>(iconList.size()); ++i) {
    auto& heart = *iconList[static_cast<std::size_t>(i)];
    heart.node().setActive(true);
    // Only the heart at the current rank is filled in part. At rank 2, with 100 points for it and
    // 300 for the next, 150 points fill the third heart by 50 of 200, a quarter.
    if (i == rank)
      heart.Set(Ratio(entry->card->epsd_point - from, to - from), false);
    else
      heart.Set(i < rank ? 1.f : 0.f, i < rank);
  }
}

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::LoveMax2
