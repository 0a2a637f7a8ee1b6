/*
 * Runs the panel where the deck is settled: it sets the stamina cost, checks the deck when the
 * button is pressed, sends it off and switches the scene to item selection. A press passes through
 * ready(), which stops at the first obstacle in the order of loading, stamina, idols and skills.
 * fix() then sends the deck, and toItems() runs once that succeeds. isPressToNext, isRecovering_
 * and the two window references keep a second press from starting the same step again.
 */
#include "game/minigame/deck/score_check.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/handover.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/stamina.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "platform/ui/events.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::SettingUseSP)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::ScoreCheck)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

// ---------------------------------------------------------------- stamina

void SettingUseSP::OnInitialize(bool isLocked, int defaultSp, int min, int max, bool isEvent, Rates rates) {
  settingSpBase->setActive(!isLocked);
  // A locked panel sets nothing up, so on a first call both stamina values stay 0 and ready()
  // finds no shortage.
  if (isLocked) return;
  static const Rates kUsual{0.1f, 1, 2, 3, 4, 5};
  min_ = min, max_ = max, isEvent_ = isEvent;
  rates_ = rates.empty() ? kUsual : std::move(rates);
  UserSp = MGStaminaPoint::GetNowSp();
  // In an event a default the player can't afford falls back to the minimum: a default of 3 with 2
  // in hand starts at min. Elsewhere the default stands and is shown in red if it is too high.
  UseSp = defaultSp_ = isEvent && UserSp < defaultSp ? min : defaultSp;
  dropRateBase->setActive(!isEvent && MGContext::data().GetGameType() != Kind::Variety);
  pointRateBase->setActive(isEvent);
  show();
  // The panel may be set up again; listeners added twice would change the cost by two for one
  // press.
  if (std::exchange(listens_, true)) return;
  btnLeft->onClick().add({this, [this] { change(-1); }});
  btnRight->onClick().add({this, [this] { change(1); }});
}

void SettingUseSP::change(int step) {
  Sound::Play(SE::SE_00_0005);
  // The upper bound is raised to min_ when max_ is lower, since std::clamp needs its bounds in
  // order.
  UseSp = std::clamp(UseSp + step, min_, std::max(min_, max_));
  show();
}

void SettingUseSP::show() {
  spValue->setText(std::to_string(UseSp));
  if (isEvent_) {
    // Rates count from the minimum: with min 0 and the usual list, a cost of 2 shows rate 2. Costs
    // past the end use the last rate, so 7 shows 5. The list can't be empty here, as OnInitialize
    // puts the usual one in its place.
    auto index = static_cast<std::size_t>(std::max(UseSp - min_, 0));
    pointRate->setText(platform::formatNumber(index < rates_.size() ? rates_[index] : rates_.back(), "0.0"));
  } else {
    dropRate->setText(std::to_string(UseSp));
  }
  SpColorUpdate();
  enable(btnLeft, UseSp > min_);
  enable(btnRight, UseSp < max_);
}

void SettingUseSP::enable(const platform::Ref<platform::Button>& button, bool enabled) {
  button->setInteractable(enabled);
  if (auto cover = button->node().find("Image")) cover->setActive(!enabled);
}

void SettingUseSP::SpColorUpdate() {
  spValue->setColor(UserSp < UseSp ? platform::Color{1, 0, 0, 1} : platform::Color{0, 0, 0, 1});
}

void SettingUseSP::readStamina() {
  UserSp = MGStaminaPoint::GetNowSp();
  // Only the colour follows the new amount; the chosen cost stays.
  SpColorUpdate();
}

// ---------------------------------------------------------------- the panel

void ScoreCheck::OnInitialize(const platform::Ref<View>& view) {
  root = view;
  if (!spBtnView) spBtnView = CreateSpButton("準備完了", spBtnRoot, {this, [this] { ready(); }});
  auto& deck = *root->DeckManager;
  auto& data = deck.ResData;
  // A range from 0 up to at least 1 means the player picks the cost. That opens the panel even
  // when IsAdv is set, and with a rarity above 0 it also brings the event's rates.
  bool isChosen = data.use_min_sp == 0 && data.use_max_sp >= 1;
  useSp->OnInitialize(!isChosen && deck.IsAdv, data.use_default_sp, data.use_min_sp, data.use_max_sp,
                      isChosen && data.rarity > 0, isChosen ? data.event_point_rate : SettingUseSP::Rates());
  settingSpAppeal->OnInitialize(deck.IsAdv, view);
  paramInfo->OnInitialize(view);
}

// Every press is answered: by the way on, or by what is still missing.
void ScoreCheck::ready() {
  if (isPressToNext || checkSetSkillView || confirmationWindow || isRecovering_) return;
  // The press is remembered, and update() takes it up when loading is done.
  if (MiniGameDataManager::LoadingCount > 0) return waitForIdols(true);
  auto& deck = *root->DeckManager;
  if (useSp->UserSp < useSp->UseSp) {
    isRecovering_ = true;
    Vexa::Common::UI::Shop::Manager::CreateRecoverySP({}, {this, [this] {
                                                             // Recovery doesn't send the deck by itself; the
                                                             // player presses again and the checks start over.
                                                             isRecovering_ = false;
                                                             useSp->readStamina();
                                                           }});
    return;
  }
  if (!deck.CheckCharaSet()) {
    confirmationWindow = CheckDeck::View::Create("確認");
    return;
  }
  // Idols without skills hold the deck up only when IsAdv is set.
  auto idols = deck.IsAdv ? deck.CheckNonSetSkill() : std::vector<int>();
  if (!idols.empty()) return askForSkills(idols);
  Sound::Play(SE::SE_00_0002);
  fix(false);
}

void ScoreCheck::waitForIdols(bool waits) {
  // The label is touched only when the state changes. disable() also comes through here, perhaps
  // before the button exists.
  if (std::exchange(isWaiting_, waits) != waits && spBtnView)
    spBtnView->SetInfoLabel(waits ? "読み込み中…" : "");
}

// A press that came early counts now, unless something else lies over the button by then.
void ScoreCheck::update() {
  using platform::EventSystem;
  if (!isWaiting_ || MiniGameDataManager::LoadingCount > 0) return;
  // Cleared before the hit test, so the early press is used up even if something covers the
  // button.
  waitForIdols(false);
  auto& button = spBtnView->button()->node();
  auto hits = EventSystem::hitTest(EventSystem::screenPoint(button));
  if (!hits.empty() && hits.front().node->isBelow(button)) ready();
}

void ScoreCheck::askForSkills(const std::vector<int>& idols) {
  auto yes = [this] {
    // A second tap on yes while the window closes must not send the deck twice.
    if (isPressToNext) return;
    Sound::Play(SE::SE_00_0002);
    checkSetSkillView->CloseWindow();
    fix(true);
  };
  auto no = [this] {
    Sound::Play(SE::SE_00_0010);
    checkSetSkillView->CloseWindow();
  };
  checkSetSkillView = CheckSetSkillDialog::View::Create("アイドルスキル", {this, yes}, {this, no});
  if (checkSetSkillView) checkSetSkillView->SetUpIconList(idols);
}

void ScoreCheck::fix(bool asked) {
  // Set before the request so that presses are ignored until the answer. Failure clears it for
  // another try; success leaves it set.
  isPressToNext = true;
  root->DeckManager->ToItemSelectConnecting({this, [this, asked] { toItems(asked); }},
                                            {this, [this] {
                                               isPressToNext = false;
                                               root->DeckManager->stopAuto();
                                             }});
}

void ScoreCheck::toItems(bool asked) {
  using Title = Vexa::Common::UI::HeadTitle::Manager;
  auto& deck = *root->DeckManager;
  auto row = deck.middleView->CharFrameList();
  if (deck.IsAdv) {
    // Either the day or its calendar may be missing, and the title is then empty.
    auto& day = Training::Event::HandOver::resChapHome;
    Title::Reset({.title = day && day->calendar ? day->calendar->name : "",
                  .info = deck.GameTypeName,
                  .help_id = deck.helpPage()},
                 true);
    if (root->CutIn) root->CutIn->node().setActive(false);
    root->fire(eTriggerType::Entry_CutIn_Adv);
  } else {
    Title::Reset(
        {.title = "チーム編成", .info = "使用するアイテムを選択してください", .help_id = deck.helpPage()},
        true);
    root->fire(eTriggerType::Entry_CutIn);
    row->OnSetTension();
  }
  Sound::Play(Vexa::Sound::SE_MINIGAME::SE_20_0089);
  row->OnInvisibleFrame();
  if (!asked) row->AllSkillBtnDisabled();
  deck.AutoTimer = 0;
  deck.middleView->hideRecommend();
  Vexa::Common::UI::Header::Manager::End();
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
