/*
 * Runs the panel on which the photos of the chosen idol are looked at and changed. SetPhotoDeck
 * wires the controls; after that a click first changes the deck data or the automatic flag kept by
 * UnitEdit and then redraws through SelectPhotoDeck or SelectAutoDeck. Both call showPhotos, which
 * reads the cards back with cardsOf, so a redraw before the change would show the old deck. The
 * photo list and the recommendation window remember the column they were opened for and report
 * back through deckChanged. Clicks on decks and photos are ignored once isNextScene is set.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/styling/parts/styles.h"
#include "game/training/unit/deck_saves.h"
#include "game/training/unit/member_produce_view.h"
#include "game/training/unit/recommend_check_window.h"
#include "platform/files/preferences.h"

// The panel with the photos of the chosen idol.

namespace Vexa::Scenes::Training::MemberProduce {

using Panel = FrontUIView::Panel;
using SE = Vexa::Sound::SE;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- building it

void View::SetPhotoDeck() {
  auto& panel = frontUIView->photos;
  auto master = Context::data().basedata();
  // The lambdas take place by value, since the loop variable is gone when a click arrives.
  for (int place = 0; place < static_cast<int>(panel.buttonPhoto.size()); ++place) {
    panel.buttonPhoto[place]->onClick.add({this, [this, place] { OnClickPhoto(place); }});
    panel.buttonPhoto[place]->onLongPress.add({this, [this, place] { OnLongPressPhoto(place); }});
    // Places count from 0 here but from 1 in the master data, hence the + 1.
    panel.cardLockObj.at(place)->setUnlockText(master->getOpenLvDeckCard(place + 1));
  }
  panel.photoArrowL->onClick().add({this, [this] { OnClickDeckChange(false); }});
  panel.photoArrowR->onClick().add({this, [this] { OnClickDeckChange(true); }});
  for (int deck = 0; deck < static_cast<int>(panel.buttonDeckNum.size()); ++deck)
    panel.buttonDeckNum[deck]->onClick().add({this, [this, deck] { OnClickDeckChange(deck); }});
  frontUIView->getInputField()->onEndEdit().add({this, [this] { OnEndEditDeckName(); }});
  if (auto& button = frontUIView->getAutoDeck()) button->onClick().add({this, [this] { OnClickAuto(); }});
  panel.recommend->Setup("思い出フォト\nおすすめ編成", {this, [this] { OnClickRecommend(); }}, true);
  panel.buttonPhotoClose->Setup("閉じる", {this, [this] { OnClickPhotoClose(true); }});
  panel.avatarObj->SetAct(platform::Callback<>(this, [this] {
    // Written before onClickAvator runs, so that the costume screen can already read it. With no
    // idol chosen the stored id stays as it was.
    if (currentIdol())
      platform::Preferences::write(Styling::kLastIdol, currentIdol()->id);  // whom it opens with
    onClickAvator();
  }));
  // The button may be absent, as may the automatic deck's button above, so both are tested before
  // they are wired.
  if (autoSelectBtn)
    autoSelectBtn->Setup("すべて\nおすすめ編成", {this, [this] { OnClickAutoRecommend(); }}, true);
  isInfoDispA(true);
  isInfoDispB(true);
}

void View::setAvatarStatus() {
  // With no column chosen, or no data for the idol, the label keeps the text it had.
  auto idol = currentIdol() ? CharaData::getByCharaId(currentIdol()->id) : nullptr;
  if (!idol) return;
  // A costume id of 0 counts as wearing none, and so does a break anywhere in the chain of
  // pointers.
  bool wears = idol->data && idol->data->style && idol->data->style->equip_costume_id != 0;
  frontUIView->photos.avatarObj->SetTwoLineLabel(
      std::string("衣装：") + (wears ? "<color=#38C4FF>ON</color>" : "<color=#000000>OFF</color>") +
      "\n着せ替え");
}

// ---------------------------------------------------------------- what it shows

void View::SelectPhotoDeck() {
  // Draws the chosen idol's main deck: name, photos and number buttons. It doesn't touch the
  // automatic flag, so a caller that leaves the automatic deck has to clear that first, or
  // showPhotos would still show the automatic cards.
  auto idol = currentIdol();
  if (!idol) return;
  auto deck = mainDeck(idol->id);
  frontUIView->setDeckName(deck ? deck->name : "", deck != nullptr);
  showPhotos();
  // Read after mainDeck(), which turns a missing choice into deck 0. Read earlier, it could still
  // be negative and no number would be lit.
  int index = deck ? Context::data().GetMainDeckNum(idol->id) : -1;
  auto& numbers = frontUIView->photos.buttonDeckNum;
  for (int i = 0; i < static_cast<int>(numbers.size()); ++i) {
    // An idol with two decks shows the buttons 0 and 1; the rest are hidden.
    numbers[i]->node().setActive(i < deckCount(idol->id));
    numbers[i]->node().find("base_on")->setActive(i == index);
    numbers[i]->node().find("base_off")->setActive(i != index);
  }
  frontUIView->onBaseOnAutoButton(false);
}

// The counterpart of SelectPhotoDeck for the automatic deck. No number is lit, and the name is a
// fixed one instead of a deck's own. An idol must be chosen, because showPhotos reads her without
// a test.
void View::SelectAutoDeck() {
  frontUIView->setDeckName(AutoDeckName, false);
  showPhotos();
  for (auto& number : frontUIView->photos.buttonDeckNum) {
    number->node().find("base_on")->setActive(false);
    number->node().find("base_off")->setActive(true);
  }
  frontUIView->onBaseOnAutoButton(true);
}

void View::showPhotos() {
  auto& panel = frontUIView->photos;
  Cards cards = cardsOf(currentIdol()->id);
  panel.charaName->setText(currentIdol()->name + " 情報");
  bool isAuto = isAutoDeck(currentIdol()->id);
  // The arrows step through the numbered decks, so they are hidden while the automatic one is
  // shown.
  for (auto& arrow : {panel.photoArrowL, panel.photoArrowR}) arrow->node().setActive(!isAuto);
  for (int place = 0; place < static_cast<int>(panel.cardImageView.size()); ++place) {
    auto& picture = *panel.cardImageView[place];
    // With three open places, 0 to 2 show a picture and the later ones their lock.
    bool isOpen = place < openPlaces();
    picture.node().setActive(isOpen);
    panel.cardLockObj[place]->node().setActive(!isOpen);
    if (!isOpen) continue;
    // The list may be shorter than the number of open places. A missing entry is treated like 0,
    // an empty place, and gets the frame without a photo.
    int id = place < static_cast<int>(cards.size()) ? cards[place] : 0;
    auto card = id > 0 ? CardData::getByBaseId(id) : nullptr;
    picture.SetCardData(card, GetMiniGameCastIcon(select_chara));
    if (!card) picture.enableNoPhotoFrame();
  }
  // The column behind the panel shows the same deck and has to follow it.
  showDeck(select_chara);
}

// ---------------------------------------------------------------- which deck

void View::OnClickDeckChange(bool next) {
  // Steps to the neighbouring deck and wraps around at both ends. The test for a count of 0 also
  // keeps the % below from dividing by zero.
  int count = currentIdol() ? deckCount(currentIdol()->id) : 0;
  if (isNextScene || count == 0) return;
  Sound::Play(SE::SE_00_0007);
  // A negative number means that no deck has been chosen yet; stepping then starts from deck 0.
  int deck = std::max(Context::data().GetMainDeckNum(currentIdol()->id), 0);
  // Going back adds count - 1 so that the sum never turns negative: with 5 decks, back from 0
  // gives (0 + 4) % 5 = 4, and on from 4 gives (4 + 1) % 5 = 0.
  Context::data().SetMainDeckNum(currentIdol()->id, (deck + (next ? 1 : count - 1)) % count);
  // Picking a numbered deck leaves the automatic one. This has to precede the redraw, which asks
  // for the flag.
  enableAutoDeck(select_chara, false);
  SelectPhotoDeck();
  isInfoDispA(true);
}

void View::OnClickDeckChange(int deck) {
  if (isNextScene || !currentIdol()) return;
  Sound::Play(SE::SE_00_0001);
  Context::data().SetMainDeckNum(currentIdol()->id, deck);
  enableAutoDeck(select_chara, false);
  SelectPhotoDeck();
  isInfoDispA(true);
}

void View::OnEndEditDeckName() {
  // The automatic deck has a fixed name that can't be edited.
  if (isNextScene || !currentIdol() || isAutoDeck(currentIdol()->id)) return;
  auto deck = mainDeck(currentIdol()->id);
  std::string name = frontUIView->getInputField()->text();
  if (!deck) return;
  // An empty name isn't accepted: the field gets the old one back and the deck stays untouched.
  if (name.empty()) return frontUIView->getInputField()->setText(deck->name);
  // Goes straight into the user's deck. UnitEdit notices the new name later by comparing it with
  // its recorded copy.
  deck->name = name;
  strip(select_chara).setDeckName(name);
}

void View::OnClickAuto() {
  if (isNextScene || !currentIdol()) return;
  Sound::Play(SE::SE_00_0001);
  // The flag comes first, since cardsOf picks the automatic cards by it.
  enableAutoDeck(select_chara, true);
  SelectAutoDeck();
}

void View::OnClickRecommend() {
  if (isNextScene || !currentIdol()) return;
  Sound::PlayOk();
  using Window = DeckSelect::RecommendCheck::View;
  if (recommendCheckView) recommendCheckView->Dispose();
  // The column is captured because another may be selected by the time the window closes. The
  // answer is read from static members, so it doesn't depend on the window still being there.
  recommendCheckView = Window::Create({this, [this, column = select_chara] {
                                         recommendCheckView = nullptr;
                                         if (Window::GetBtnResult())
                                           SetRecommendDeck(column, Window::GetToggle());
                                       }});
}

void View::SetRecommendDeck(int column, const Toggles& toggles) {
  // recommend() also clears the automatic flag, so the redraw shows the deck it has just filled.
  recommend(idolOf(column)->id, toggles);
  deckChanged(column);
}

// A quick player has chosen another column before the window is gone.
void View::deckChanged(int column) { column == select_chara ? SelectPhotoDeck() : showDeck(column); }

// ---------------------------------------------------------------- which photos

void View::OnClickPhoto(int place) {
  if (isNextScene) return;
  // The member is emptied before Dispose runs, so nothing reached from there finds the old window
  // in it.
  if (changeCardListView) std::exchange(changeCardListView, {})->Dispose();
  // Photos can be swapped in numbered decks but not in the automatic one.
  if (!currentIdol() || isAutoDeck(currentIdol()->id)) return;
  auto deck = mainDeck(currentIdol()->id);
  if (!deck) return;
  Sound::Play(SE::SE_00_0011);
  auto cards = CardData::getListByIdolId(currentIdol()->id);
  if (cards.empty()) return Tell(currentIdol()->name + "のフォトは、まだありません。");
  // The first number counts this idol's photos, the second the photos of all idols.
  int count = static_cast<int>(cards.size()), total = static_cast<int>(CardData::getList().size());
  auto window =
      Common::UI::CardWindow::View::Create("フォト選択", cards, {this, [this, column = select_chara] {
                                                                   changeCardListView = nullptr;
                                                                   deckChanged(column);
                                                                 }});
  changeCardListView = window;
  window->setFlashIconID(GetMiniGameCastIcon(select_chara));
  window->SetLongPressCardDetail({}, false, {});
  // Goes through the member instead of the window, so after closing it passes null, which
  // OnCardMask ignores.
  window->setMaskAction({this, [this] { OnCardMask(changeCardListView); }});
  // The deck and place are those of the click that opened the list, whatever is selected later.
  // The card is put in before the window closes, so that the redraw on closing finds it.
  window->onClickCard = {this, [window, deck, place](int chosen) {
                           putCard(*deck, place, window->GetCardData(chosen)->base_data->id);
                           Sound::Play(SE::SE_00_0011);
                           window->CloseWindow();
                         }};
  OnCardMask(window);
  window->setUpScroll();
  window->SetCardNum(count, total);
  window->SetHint(currentIdol()->name +
                  "の新しいフォトは、「撮影」で見つかります。\n"
                  "デッキのフォトが増えるほど、レッスンの成果も上がります。");
  // During this step of the tutorial the first photo in the list becomes the button to press, and
  // the arrow points at it.
  if (Tutorial::GuideSystem::Manager::IsNowGuideActive(
          QRVFW::Server::TutorialFlagDef::STEP_ADV_CHAPTER_DECK)) {
    if (auto first = window->GetCardButton()) {
      Tutorial::GuideSystem::Manager::SetOnClickButton("button4", first);
      Tutorial::GuideSystem::Manager::SetTargetTransform("arrow4", &first->node());
    }
  }
}

// Covers those that are in the deck.
void View::OnCardMask(const platform::Ref<Common::UI::CardWindow::View>& window) {
  if (!window || !currentIdol()) return;
  // Emptied first, otherwise a photo that has left the deck would stay covered.
  window->cleanMaskDic();
  for (int id : cardsOf(currentIdol()->id))
    if (id > 0) window->setIsMask(id, true);
  window->updateMask();
}

// Shows the details of the photo in this place. Unlike a click it works on the automatic deck too,
// since it changes nothing. An empty place or one past the end of the list does nothing.
void View::OnLongPressPhoto(int place) {
  if (isNextScene || !currentIdol()) return;
  if (cardDetailView) std::exchange(cardDetailView, {})->Dispose();
  Cards cards = cardsOf(currentIdol()->id);
  auto card = place < static_cast<int>(cards.size()) && cards[place] > 0 ? CardData::getByBaseId(cards[place])
                                                                         : nullptr;
  if (!card) return;
  cardDetailView = CardDetail::hooks().open(card, {.closed = {this, [this] { cardDetailView = nullptr; }}});
}

void View::OnClickPhotoClose(bool sounds) { closePanel(Panel::Photo, sounds); }

}  // namespace Vexa::Scenes::Training::MemberProduce
