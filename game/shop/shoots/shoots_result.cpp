/*
 * Stages a shoot and lays out the photos it brought. SetGachaEffect() makes the staging and fills
 * its lists from the prizes; stage() then does one step per call, watching the loading, the skip
 * button and the taps, which it hands to the scene through onTapScreen. When the staging has
 * ended, the scene calls SetOneGachaData() or SetTenGachaData() with the prizes, and these fill
 * the places, the cheering idol and the buttons. The OK button leads through nextGachaTop(), which
 * shows a pending limitBreakReward before it goes on.
 */
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/living/character.h"
#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/chara/sd_character.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/shop/shoots/shoots_view.h"
#include "game/shop/staging/gacha_art_manager.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/cards/duplicate_bonus.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/window/indicator.h"
#include "game/ui/window/text_window.h"
#include "platform/core/rect.h"
#include "platform/input/input.h"
#include "platform/templates/templates.h"
#include "platform/ui/events.h"

namespace Vexa::Scenes::Gacha::GachaTop {

using Common::UI::CommonButton::ButtonView;
using platform::Node;
using platform::Ref;
using QRVFW::Server::AddCauseDef;
using QRVFW::Server::GameDef;
using QRVFW::uGUI::Manager;
using CardImage = Common::UI::CardImage::View;
using Color = Common::UI::BaseWindow::View::BUTTON_COLOR;
using Sound = Util::Sound::Player;

namespace {

using Prize = ::HttpRequest::Util::SvPrize;

constexpr float kAfterStaging = 0.8f;  // seconds until taps that were meant for it have ended

bool isPhoto(const Prize& prize, int cause) {
  return prize.type == GameDef::PRIZE_TYPE_CARD && prize.cause == cause;
}
// The one that a full gauge brings.
bool isCharge(const Prize& prize) { return isPhoto(prize, AddCauseDef::GACHA_CHARGE); }
bool isDrawn(const Prize& prize) { return isPhoto(prize, AddCauseDef::GACHA); }

// The player's first of its kind, or not theirs yet: it may be taken again, or waits in the present box.
bool isNew(const Prize& prize) {
  // One held copy still counts as new, a second one no longer does. A card that isn't held, or has
  // no data, is new as well.
  if (prize.is_base || prize.present) return true;
  auto held = CardData::getByBaseId(prize.id);
  return !held || !held->data || held->data->num == 1;
}

// Up to three stars, four, five.
std::optional<int> classOf(int rarity) {
  // One and two stars would give a negative class and are raised to 0. A rarity out of range gives
  // none, and the caller then takes 0.
  if (rarity < GameDef::RARITY_R1 || rarity > GameDef::RARITY_R5) return {};
  return std::max(rarity - GameDef::RARITY_R3, 0);
}

// A place of a result, from the first one on, with what holds the photo there.
Ref<Node> placeOf(const Ref<Node>& row, int index) {
  // Past the last place this is null, and addCard() makes nothing of it: photos beyond the places
  // of a row are left out.
  return index < std::ssize(row->children()) ? Ref<Node>(row->children()[index]) : Ref<Node>();
}
void hidePlaces(const Ref<Node>& row) {
  for (Node* place : row->children()) place->setActive(false);
}

void drop(std::vector<Ref<CardImage>>& cards) {
  // addCard() may return null and its result is stored all the same, so the list can have gaps.
  for (auto& card : cards)
    if (card) card->node().remove();
  cards.clear();
}
void drop(Ref<Node>& made) {
  if (made) made->remove();
  made = nullptr;
}

}  // namespace

// ---------------------------------------------------------------- the staging

void View::SetGachaEffect(const Prizes& prizes, int effect, int bg_effect, const Reward& reward) {
  // Run means that the staging isn't ready yet and taps don't count. The scene sets None before
  // this call.
  effectMode = GachaEffect::Run;
  // Has to come before the new staging is made, because it unloads the whole group of assets that
  // stagings use.
  endStaging();
  Common::SDCharacter::Dispose();  // or the idols of all shoots would stay
  auto made = platform::Templates::create("Prefabs/UI/Gacha/gacha_timeline");
  staging = made ? made->component<GachaArtManager>() : nullptr;
  // Without a staging the scene goes straight to the result.
  if (!staging) return;

  using Stage = GachaArtManager;
  CardData::List cards;
  for (auto& prize : prizes) {
    if (!isDrawn(*prize) && !isCharge(*prize)) continue;
    // The index counts the cards accepted so far, not the prizes, so skipped prizes leave no holes
    // and the lists below stay in step. From kMost on, further photos aren't staged.
    const int index = static_cast<int>(cards.size());
    auto card = index < Stage::kMost ? CardData::create(prize->id) : nullptr;
    if (!card) continue;
    cards.push_back(card);
    staging->m_rarity[index] = classOf(card->base_data->rarity).value_or(0);
    const bool isClass = prize->cause_b >= 0 && prize->cause_b < Stage::kClasses;
    // A cause_b outside of the known classes counts as 0. A photo of class 2 with a cause_b of 0
    // is marked as changing, one with a cause_b of 2 isn't.
    staging->m_changeRarity.push_back(isClass ? static_cast<int>(prize->cause_b) : 0);
    staging->m_changes[index] = staging->m_rarity[index] != staging->m_changeRarity[index];
  }
  staging->Init(cards);
  staging->m_count = static_cast<int>(cards.size());
  staging->m_windType = effect == GameDef::GACHA_EFFECT1_RAINBOW ? Stage::WindType::Rainbow
                        : effect == GameDef::GACHA_EFFECT1_GOLD  ? Stage::WindType::Gold
                                                                 : Stage::WindType::Normal;
  staging->m_specialType = bg_effect == GameDef::GACHA_EFFECT3_RAINBOW ? Stage::SpecialType::Rainbow
                           : bg_effect == GameDef::GACHA_EFFECT3_ROBO  ? Stage::SpecialType::Robo
                           : bg_effect == GameDef::GACHA_EFFECT3_FUKOI ? Stage::SpecialType::Wakame
                                                                       : Stage::SpecialType::None;
  // The reward must not be null here; the scene has checked that before the call.
  staging->m_unit = reward->run_unit;
  staging->m_cloth = reward->style;
  staging->m_birthday = reward->frame_file;

  if (auto window = made->find("photo01/ui_base_window")) window->setActive(false);
  skipFlag = false;
  auto skip =
      Manager::Create("Prefabs/UI/Common/ui_btn_skip", {.root = made->find("photo01/null_ui_btn_skip")});
  skipToggle = skip ? skip->component<platform::Toggle>() : nullptr;
  // Switching the toggle off again doesn't take the wish back: the flag stays set until stage()
  // has used it.
  if (skipToggle) skipToggle->onValueChanged().add({this, [this](bool on) { skipFlag |= on; }});
}

// Photos that aren't on the device yet take their time.
void View::showWait(bool waits) {
  // stage() calls this at each step. The indicator is touched only on a change, so that each start
  // has one stop.
  if (std::exchange(isWaiting, waits) == waits) return;
  waits ? Common::UI::Indicator::StartView() : Common::UI::Indicator::StopView();
}

// With all that it has loaded.
void View::endStaging() {
  // Must be done here: stage() does nothing without a staging and would leave the indicator on.
  showWait(false);
  if (staging) staging->node().remove();
  staging = nullptr;
  Util::Loader::Manager::UnLoadGroup(GachaArtManager::GROUP);
}

void View::stage() {
  if (!staging || effectMode == GachaEffect::None) return;
  // Skipping just marks the end, and the scene turns that into the result. Returning at once keeps
  // the press on the skip button from counting as a tap, too.
  if (std::exchange(skipFlag, false)) {
    staging->m_end = true;
    return;
  }
  showWait(!staging->IsLoadEnd());
  if (effectMode == GachaEffect::Run && staging->IsReady()) ChangeRunning();
  if (effectMode == GachaEffect::Run || !platform::Input::pointerDown()) return;
  // A tap on the button that skips, or on a window, is meant for that.
  auto hits = platform::EventSystem::hitTest(platform::Input::pointer());
  // Just the first hit decides. A tap counts when it hits nothing, or something of the staging
  // that isn't the skip button.
  const bool isFree = hits.empty() || (hits[0].node->isBelow(staging->node()) &&
                                       !(skipToggle && hits[0].node->isBelow(skipToggle->node())));
  if (isFree) onTapScreen();
}

// Taps count from now on.
void View::ChangeRunning() {
  effectMode = GachaEffect::Running;
  if (auto window = staging->node().find("photo01/ui_base_window")) window->setActive(true);
}

// ---------------------------------------------------------------- the photos

Ref<CardImage> View::addCard(const char* kind, const Ref<Node>& place, const Prize& prize) {
  // Returns null when there is no place, when no card can be made for the id or when the image
  // can't be created. The place is turned on only once the card is there.
  auto card = place ? CardData::create(prize.id) : nullptr;
  if (!card) return {};
  place->setActive(true);
  auto made = Manager::Create<CardImage>(kind, {.root = place->find("photo")});
  if (!made) return {};
  made->SetCardData(card);
  made->disableLevel();
  made->EnableNewIcon(isNew(prize));
  if (auto glow = place->find("glow")) glow->setActive(card->base_data->rarity >= GameDef::RARITY_R5);
  auto press = made->node().add<ButtonLongPress>();
  // Keeps the id and not the prize, which is a reference that may be gone when the photo is
  // pressed.
  press->onLongPress.add({this, [this, id = prize.id] { OnLongPressCardFrame(id); }});
  return made;
}

// Who is on the rarest photo is as glad as the player.
void View::cheer(const Ref<Node>& place, const Prizes& prizes) {
  // Only a higher rarity replaces the best one, so of equals the first stays. Of several idols on
  // that photo the first is shown.
  CardData::Ref best;
  for (auto& prize : prizes)
    if (auto card = isDrawn(*prize) || isCharge(*prize) ? CardData::create(prize->id) : nullptr)
      if (!best || card->base_data->rarity > best->base_data->rarity) best = card;
  auto idols = best ? best->chara_list() : platform::Array<int>();
  auto idol = idols.empty() ? nullptr : Context::data().basedata()->GetCharaBase(idols[0]);
  auto shown = place->componentBelow<QRVFW::Living::Character>(true);
  place->setActive(idol && shown);
  if (!idol || !shown) return;
  shown->show(idol->alias, static_cast<int>(QRVFW::Living::Character::Pose::Raised));
  shown->setExpression(best->base_data->rarity >= GameDef::RARITY_R4 ? "laugh" : "smile");
}

void View::SetOneGachaData(const Prizes& prizes) {
  // Hides both panels and drops the old cards, so it must run before anything is turned on below.
  ClearCardMImage();
  const Prize *drawn = nullptr, *charge = nullptr;
  for (auto& prize : prizes) {
    if (isDrawn(*prize)) drawn = prize.get();
    if (isCharge(*prize)) charge = prize.get();
  }
  const bool hasCharge = charge != nullptr;
  panelOne.root->setActive(true);
  panelOne.single->setActive(!hasCharge);
  panelOne.charge->setActive(hasCharge);
  panelOne.chargeMark->setActive(hasCharge);
  auto& row = hasCharge ? panelOne.charge : panelOne.single;
  hidePlaces(row);
  if (charge) oneCards.push_back(addCard(CardImage::MEDIUM, placeOf(row, 0), *charge));
  // The flag is also the index: next to a charge photo the drawn one takes place 1, alone it takes
  // place 0.
  if (drawn) oneCards.push_back(addCard(CardImage::MEDIUM, placeOf(row, hasCharge), *drawn));
  cheer(panelOne.idol, prizes);
  dropResultButtons();
  // The next step is started first, then the buttons, the panel and its cards are cleared, so
  // nothing of this result stays behind.
  btnOk = addResultButton("Prefabs/UI/Common/ui_btn_main_blue", panelOne.ok, "OK", [this] {
    nextGachaTop();
    dropResultButtons();
    panelOne.root->setActive(false);
    ClearOneCards();
  });
  addBackKey(btnOk);
  holdTouches(kAfterStaging);
}

void View::SetTenGachaData(const Prizes& prizes) {
  ClearCardSImage();
  const Prize* charge = nullptr;
  std::vector<const Prize*> drawn;
  for (auto& prize : prizes) {
    if (isDrawn(*prize)) drawn.push_back(prize.get());
    if (isCharge(*prize)) charge = prize.get();
  }
  const bool hasCharge = charge != nullptr;
  panelTen.top->setActive(!hasCharge);
  panelTen.topCharge->setActive(hasCharge);
  panelTen.chargeMark->setActive(hasCharge);
  for (auto& row : {panelTen.top, panelTen.topCharge, panelTen.middle, panelTen.bottom}) hidePlaces(row);
  auto& top = hasCharge ? panelTen.topCharge : panelTen.top;
  if (charge) tenCards.push_back(addCard(CardImage::SMALL, placeOf(top, 0), *charge));
  // Ten photos go to the places 0 to 2 of the top row, 0 to 3 of the middle and 0 to 2 of the
  // bottom. With a charge photo, which takes the first place, the top row's three move on to 1 to
  // 3.
  for (int i = 0; i < std::ssize(drawn); ++i) {
    constexpr int kMiddle = 3, kBottom = 7;
    auto place = i < kMiddle   ? placeOf(top, i + hasCharge)
                 : i < kBottom ? placeOf(panelTen.middle, i - kMiddle)
                               : placeOf(panelTen.bottom, i - kBottom);
    tenCards.push_back(addCard(CardImage::SMALL, place, *drawn[i]));
  }
  // Has to run before the next line, since it turns the idol on by itself.
  cheer(panelTen.idol, prizes);
  if (hasCharge) panelTen.idol->setActive(false);  // her place is taken
  addTenButtons();
  holdTouches(kAfterStaging);
}

// ---------------------------------------------------------------- their buttons

Ref<Node> View::addResultButton(const char* kind, const Ref<Node>& place, const char* label,
                                std::function<void()> act) {
  auto made = Manager::Create<ButtonView>(kind, {.root = place});
  if (!made) return {};
  made->Setup(label, {this, std::move(act)});
  made->node().rect()->stretch();
  return &made->node();
}

// The device's back key is for it, too.
void View::addBackKey(const Ref<Node>& made) {
  auto button = made ? made->componentBelow<platform::Button>(true) : nullptr;
  if (button) button->node().add<UIEscClicker>();
}

void View::dropResultButtons() {
  for (auto* made : {&btnOk, &btnRetake, &btnLater}) drop(*made);
}

void View::addTenButtons() {
  dropResultButtons();
  // While this is true the photos can still be taken again, and three buttons are offered instead
  // of one.
  const bool isOpen = redraw || gachaMode == GachaMode::TopReDraw || gachaMode == GachaMode::ResultReDraw;
  panelTen.retake->setActive(isOpen);
  panelTen.later->setActive(isOpen);
  btnOk = addResultButton("Prefabs/UI/Common/ui_btn_main_blue", panelTen.ok, "OK", [this, isOpen] {
    if (isOpen) return askToKeep();
    nextGachaTop();
    dropResultButtons();
  });
  // The back key is tied to OK only when there is nothing to choose. While the choice is open, it
  // isn't given to any of the three buttons.
  if (!isOpen) return addBackKey(btnOk);
  // Leaves without telling the server anything, so the choice stays open.
  btnLater = addResultButton("Prefabs/UI/Common/ui_btn_m_white", panelTen.later, "後で撮り直す", [this] {
    onClickAfterRedraw();
    dropResultButtons();
  });
  // A copy of the button for several, with other texts. It is scaled to the width of its place:
  // 300 for a button of 400 gives 0.75.
  btnRetake = Manager::Create(panelTop.ten, {.root = panelTen.retake});
  if (!btnRetake) return;
  btnRetake->setActive(true);
  btnRetake->setLocalScale(
      platform::Vec3(panelTen.retake->rect()->box().size().x / btnRetake->rect()->box().size().x));
  // The text may be one with pictures or a plain one; whichever the node has is written, and a
  // missing node is passed over.
  auto write = [this](const char* path, const char* text) {
    auto found = btnRetake->find(path);
    if (auto icons = found ? found->component<QRVFW::uGUI::TextWithPictures>() : nullptr)
      QRVFW::uGUI::TextManager::SetTextRaw(icons, text);
    else if (auto words = found ? found->component<platform::Text>() : nullptr)
      words->setText(text);
  };
  write("btn_gacha_root/txt_value", "今すぐ撮り直す");
  write("btn_gacha_root/txt_icon", "[cus icon=ui_icon_txt_diamond] 0");
  if (auto button = btnRetake->componentBelow<platform::Button>(true))
    button->onClick().add({this, [this] {
                             Sound::PlayOk();
                             nextTenGacha();
                             dropResultButtons();
                           }});
}

void View::askToKeep() {
  auto window = Common::UI::TextWindow::View::Create(
      "確認", "この撮影結果で確定します。\nよろしいですか？\n\n確定するまで他の撮影はできません。", {},
      Common::UI::TextWindow::View::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", Color::Red, {this, [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "OK", Color::Blue,
                    {this,
                     [this] {
                       nextGachaTop();
                       dropResultButtons();
                     }},
                    true);
}

void View::nextGachaTop() {
  // Photos that could be taken again must first be kept at the server, which is what
  // onClickRedrawOK asks for. Others are the player's already.
  const Slot& then = redraw || gachaMode == GachaMode::ResultReDraw ? onClickRedrawOK : onClickStartGachaOk;
  limitBreakReward ? SetLimitBreak(prizeList, then) : then();
}

// Who taps fast shall not press what comes next.
void View::holdTouches(float seconds) {
  // A shield that is still up is used again, so there is at most one to remove.
  if (!touchShield)
    touchShield = Manager::Create("Prefabs/Scenes/Gacha/GachaTop/UI/piece/touch_shield",
                                  {.group = GroupName, .layer = QRVFW::uGUI::Layer::SystemTop});
  later(seconds, &View::freeTouches);
}

void View::freeTouches() { drop(touchShield); }

// ---------------------------------------------------------------- windows

void View::SetLimitBreak(const PrizeData::List& prizes, Slot then) {
  // The member is emptied before the window is disposed of, so a second call can't reach the old
  // one.
  if (auto open = std::exchange(limitBreakWindow, nullptr)) open->Dispose();
  auto closed = [this, then] {
    // Cleared before going on: begin() and nextGachaTop() would otherwise open this window again.
    limitBreakReward = nullptr;
    limitBreakWindow = nullptr;
    then();
  };
  limitBreakWindow = LimitBreak::UI::View::OpenLimitBreakDialog(prizes, {this, closed});
}

void View::OnLongPressCardFrame(int baseId) {
  if (auto open = std::exchange(detailWindow, nullptr)) open->Dispose();
  // An id below 1 just closes the window that is open.
  if (baseId < 1) return;
  // The player's own card comes first, as it carries data. One made from the id alone has none,
  // which turns the way to the story off below.
  auto card = CardData::getByBaseId(baseId);
  if (!card) card = CardData::create(baseId);
  if (!card) return;
  auto leaves = [this] {
    if (limitBreakReward) SetLimitBreak(prizeList, {});
  };
  // The album has no stories of a photo that isn't the player's yet.
  detailWindow = CardDetail::hooks().open(card, {.closed = {this, [this] { detailWindow = nullptr; }},
                                                 .jump_story = card->data != nullptr,
                                                 .read_story = {this, leaves}});
}

// ---------------------------------------------------------------- making room

void View::ClearCardMImage() {
  panelOne.root->setActive(false);
  panelTen.root->setActive(false);
  ClearOneCards();
}

void View::ClearCardSImage() {
  panelOne.root->setActive(false);
  panelTen.root->setActive(false);
  drop(tenCards);
  resultClearFlag = true;
}

void View::ClearOneCards() { drop(oneCards); }

}  // namespace Vexa::Scenes::Gacha::GachaTop
