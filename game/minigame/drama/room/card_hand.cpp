/*
 * Deals up to eight support cards into four slots, an upper and a lower one in each, and plays
 * them by touch or by AUTO. A press starts a timer in OnUpdate; a short one ends in OnClickCard, a
 * longer one shows a preview that the release takes back. AUTO ends in OnClickCard as well, after
 * weighing what the cards would bring. IsAction blocks further plays from there until the cut-in
 * calls complete, which applies the card to the idols and records it. OnSetUp must come first,
 * since the rest needs the room and the slots.
 */
#include "game/minigame/drama/room/card_hand.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CardBase)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

using platform::Clock;
using platform::Vec3;
using Sounds = Util::Sound::Player;

namespace {

const std::array<std::string, 8> actionTexts{"ファンからの\nプレゼント",
                                             "のど飴をあげる",
                                             "ティッシュを渡す",
                                             "ハーブティーを\n煎れる",
                                             "台本を渡す",
                                             "ストレッチを\n手伝う",
                                             "お弁当を配る",
                                             "コーヒーを\n差し入れ"};
constexpr int kPresentIcon = 8;

// What a card's result brings: its place in PassionUpValueList; -1 for nothing.
int gradeOf(int result) { return result == static_cast<int>(eSupportResult::Bad) ? -1 : 3 - result; }

}  // namespace

// The empty text for an unknown card is also the test by which deal throws such cards out.
const std::string& CardBase::Label(int card) {
  static const std::string kNone;
  return card >= 0 && card < static_cast<int>(actionTexts.size()) ? actionTexts[card] : kNone;
}

std::string CardBase::IconFile(int card) {
  // Card 3 gives img_mg_icon_item_act_03.png; card 0 has its picture under number 8.
  return "img_mg_icon_item_act_0" + std::to_string(card > 0 ? card : kPresentIcon) + ".png";
}

// ---------------------------------------------------------------- dealing

void CardBase::OnSetUp(const platform::Ref<MGWaitingRoom>& room) {
  root = room;
  for (int slot = 0; slot < CHOICES_MAX; ++slot) {
    auto set = QRVFW::uGUI::Manager::Create(
        "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/Card/ui_cell_behavior_card_set",
        {.root = cardRoot, .name = "card_" + std::to_string(slot)});
    activeCardList.push_back(set->descendant("Card_01"));
    waitingCardList.push_back(set->descendant("Card_02"));
    cardSetList.push_back(set->componentBelow<CardSet::AnimationReceiver>(true));
  }
  deal();
}

void CardBase::deal() {
  auto& begin = MGContext::data().DramaWaitingData;
  cardList = begin ? begin->supportCommond : Cards();
  for (int& card : cardList)
    if (Label(card).empty()) card = kNoCard;
  // Fixes the layout for the rest of the class: slot 2 has its upper card at place 2 and its lower
  // one at 2 + 4 = 6. Missing cards become kNoCard, surplus ones are cut off.
  cardList.resize(CHOICES_MAX * 2, kNoCard);
  ActionCount = 0;
  if (begin) {
    ActionCount = begin->actionCnt;
    // A base of 3 with additions of 1 and 2 allows 6 plays, whatever number of cards was dealt.
    for (int more : begin->addAction) ActionCount += more;
  }
  countText->setText(std::to_string(ActionCount));
  for (int slot = 0; slot < CHOICES_MAX; ++slot) {
    currentNumbers[slot] = cardList[slot];
    showFace(activeCardList[slot], slot);
    showFace(waitingCardList[slot], slot + CHOICES_MAX);
  }
}

void CardBase::showFace(const Node& card, int number) {
  int shown = cardList[number];
  card->find("btn_anim_root")->setActive(shown != kNoCard);
  // An empty face gets no CardTouch either, so it can't start a press.
  if (shown == kNoCard) return;
  card->find("btn_anim_root/txt_value")->component<platform::Text>()->setText(Label(shown));
  if (shown < static_cast<int>(cardColor.size()))
    card->find("btn_anim_root/panel")->component<platform::Image>()->setColor(cardColor[shown]);
  LoadConditionIcon(card->find("btn_anim_root/cures/icon")->component<platform::RawImage>(),
                    shown > 0 ? shown : static_cast<int>(eAbnormalState::Fever));
  auto icon = card->find("btn_anim_root/icon")->component<platform::RawImage>();
  auto show = [icon](const std::shared_ptr<platform::Texture>& picture) {
    icon->setTexture(picture);
    // The image is switched on together with its texture, when the load delivers it.
    icon->setEnabled(true);
  };
  MGCommonLoad<platform::Texture>(IconFile(shown), {}, {icon.get(), show});
  auto touch = card->find("btn_anim_root")->add<CardTouch>();
  touch->hand = this;
  // Faces 2 and 6 both report slot 2, so the lower card needs no change when it comes up.
  touch->slot = number % CHOICES_MAX;
}

bool CardBase::IsEmpty() const {
  return std::ranges::all_of(currentNumbers, [](int card) { return card == kNoCard; });
}

// ---------------------------------------------------------------- the finger

void CardTouch::onPointerDown(platform::PointerEvent&) { hand->OnHoldDown(slot); }
void CardTouch::onPointerUp(platform::PointerEvent&) { hand->OnHoldUp(); }

void CardBase::OnHoldDown(int slot) {
  if (ActionCount == 0 || IsAction || currentNumbers[slot] == kNoCard) return;
  naviId = slot;
  holdTimer = 0;
  isHold = true;
  cardSetList[slot]->OnPress();
}

void CardBase::OnHoldUp() {
  // A release counts only after an accepted press. It is also ignored when a play has ended the
  // hold in the meantime.
  if (!std::exchange(isHold, false)) return;
  endPreview();
  if (holdTimer <= HOLD_TIME) {
    cardSetList[naviId]->OnPress();
    OnClickCard(naviId);
  } else {
    cardSetList[naviId]->OnWait();
  }
}

void CardBase::OnUpdate() {
  // While AUTO waits for a card to settle, the hold step is skipped: its OnWait could raise the
  // very guard that AUTO needs to see lowered.
  if (playAutomatically()) HoldNavUpdate();
}

void CardBase::HoldNavUpdate() {
  if (!isHold) {
    for (auto& set : cardSetList) set->OnWait();
    return;
  }
  holdTimer += Clock::unscaledDelta();
  if (holdTimer >= HOLD_TIME) preview(currentNumbers[naviId]);
}

// Shows on the idols' icons who would gain how much.
void CardBase::preview(int card) {
  constexpr float kLittle = 0.9f;
  auto& game = *root->actionManager;
  auto results = root->CharData->GetSupportNavList(card);
  // This runs every frame of a hold, so the sound and the disabling of icons are kept to the first
  // one.
  bool isFirst = !std::exchange(onHoldFlg, true);
  if (isFirst) Sounds::Play(Vexa::Sound::SE::SE_00_0007);
  fill->setActive(true);
  for (auto& set : cardSetList) set->OnBlackFill(true);
  for (int i = 0; i < game.CharaIconManager->Count(); ++i) {
    auto icon = game.CharaIconManager->Item(i);
    int grade = gradeOf(results[i]);
    auto& arrow = game.GetIconArrowList().at(i);
    arrow->setActive(grade >= 0);
    if (grade < 0) {
      if (isFirst) icon->BtnDisable(true);
      // Remembered so that endPreview enables just the icons that the preview disabled.
      charIconDisAry[i] = true;
      continue;
    }
    arrow->component<platform::Image>()->setSprite(arrowSprite.at(grade));
    arrow->setLocalScale(Vec3(results[i] == static_cast<int>(eSupportResult::Normal) ? kLittle : 1));
    icon->DrawPreGauge(true, game.PassionUpValueList.at(grade));
  }
}

void CardBase::endPreview() {
  // Does nothing when no preview is shown, so each path that ends a hold may call it.
  if (!std::exchange(onHoldFlg, false)) return;
  auto& game = *root->actionManager;
  fill->setActive(false);
  for (auto& set : cardSetList) set->OnBlackFill(false);
  for (int i = 0; i < game.CharaIconManager->Count(); ++i) {
    auto icon = game.CharaIconManager->Item(i);
    game.GetIconArrowList().at(i)->setActive(false);
    icon->DrawPreGauge(false, 0);
    if (std::exchange(charIconDisAry[i], false)) icon->BtnEnable(true);
  }
}

// ---------------------------------------------------------------- playing a card

void CardBase::OnClickCard(int slot) {
  int card = slot >= 0 && slot < CHOICES_MAX ? currentNumbers[slot] : kNoCard;
  if (ActionCount == 0 || IsAction || card == kNoCard) return;
  endPreview();  // AUTO may play while a finger still rests on a card
  isHold = false;
  Sounds::Play(Vexa::Sound::SE::SE_00_0002);
  IsAction = true;
  countText->setText(std::to_string(--ActionCount));
  cardSetList[slot]->OnChoice();
  // Taken before complete updates the idols and carried along by value, so the chat and the record
  // tell how the card was received when it was played.
  auto results = root->CharData->GetSupportNavList(card);
  root->CutIn->OnCutIn(card, root->CharData->GetSupportResult(card),
                       {this, [this, card, results] { complete(card, results); }});
  // The lower card moves up at once and leaves its place empty. Playing slot 1 brings up place 5;
  // playing it again leaves kNoCard. IsEmpty may therefore be true while the last cut-in still
  // runs.
  currentNumbers[slot] = std::exchange(cardList[slot + CHOICES_MAX], kNoCard);
}

void CardBase::complete(int card, const std::vector<int>& results) {
  root->CharData->OnUpdateStatus(card);
  root->CutIn->RestSprings(false);
  root->PopCharaChat(results, card);
  root->Record(card, Label(card), results);
  IsAction = false;
}

// ---------------------------------------------------------------- AUTO

// False while it waits for the cards to lie still.
bool CardBase::playAutomatically() {
  if (!root->actionManager->IsAuto || IsAction || ActionCount <= 0) return true;
  autoTimer += Clock::delta();
  if (autoTimer <= AUTO_WAIT_TIME) return true;
  int slot = AutoSelectCardId();
  if (slot < 0) return true;
  // On a refusal autoTimer keeps its value, so the next frame tries again without another two
  // seconds. The checks above already cover those of OnClickCard, so an accepted choice is surely
  // played.
  if (!cardSetList[slot]->onAuotChoice()) return false;
  autoTimer = 0;
  OnClickCard(slot);
  return true;
}

// Adds up what the idols would gain, leaving out those for whom the card is bad. Each gain is cut
// to a whole number before it is added.
int CardBase::gainOf(int card) const {
  auto& game = *root->actionManager;
  auto results = root->CharData->GetSupportNavList(card);
  int sum = 0;
  for (int i = 0; i < game.CharaIconManager->Count(); ++i)
    if (int grade = gradeOf(results[i]); grade >= 0)
      sum += static_cast<int>(
          game.CharaIconManager->Item(i)->mMGCharData->GetCalcAddPassion(game.PassionUpValueList.at(grade)));
  return sum;
}

// The best card that can be played; if none helps, the one that uncovers the best.
int CardBase::AutoSelectCardId() const {
  std::vector<int> slots;
  for (int slot = 0; slot < CHOICES_MAX; ++slot)
    if (currentNumbers[slot] != kNoCard) slots.push_back(slot);
  if (slots.empty()) return -1;
  auto best = [&](auto&& gain) {
    // Starting from -1 lets a gain of 0 be chosen but not a missing card; on a tie the lower slot
    // wins.
    int chosen = -1, most = -1;
    for (int slot : slots)
      if (int brings = gain(slot); brings > most) most = brings, chosen = slot;
    return std::pair(chosen, most);
  };
  auto [now, gained] = best([&](int slot) { return gainOf(currentNumbers[slot]); });
  if (slots.size() == 1 || gained >= 1) return now;
  // Reached when no upper card gains anything. With lower cards worth 0, 12 and 7 the second of
  // these slots is played to uncover the 12. When no slot has a lower card, chance decides.
  auto [later, hoped] = best([&](int slot) {
    int next = cardAt(slot + CHOICES_MAX);
    return next == kNoCard ? -1 : gainOf(next);
  });
  return hoped >= 0 ? later : slots[platform::Random::range(0, static_cast<int>(slots.size()))];
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
