/*
 * Runs the appeal chance of the climax: the idols' passion is poured into a shared gauge, the
 * idols appear, the player cheers against the clock, and the gauge decides whether the special
 * appeal succeeds. OnUpdate is a state machine that advances at most one mode per call; it waits
 * on flags raised by the panel's animation, on a count of running pours, on timers and on the
 * banner's IsAnimEnd. OnInitialize has to come first, as it sets root and the callbacks. The end
 * lies outside the modes: the panel's last animation leads to leave, which brings about IsEnd.
 */
#include "game/minigame/drama/filming/climax/appeal_chance.h"

#include "game/chara/animator_param.h"
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/filming/photographing.h"
#include "platform/core/clock.h"
#include "platform/templates/templates.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::AnimReceiver)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::SlideInUI)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::ApChance_act)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

using Cue = Vexa::Sound::SE_MINIGAME;
using Mode = eApChanceMode;
using Sounds = Util::Sound::Player;
using platform::Clock;
using platform::Routine;
using platform::Vec3;
using platform::Wait;

// ---------------------------------------------------------------- the banner

void SlideInUI::slideIn(const char* word) {
  // Lowered at once, because OnUpdate polls it and would otherwise take the true left by the start
  // banner for the end of the finish banner.
  IsAnimEnd = false;
  node().setActive(true);
  anim->setTrigger("entry");
  text->setText(word);
  startRoutine(watch());
}

Routine SlideInUI::watch() {
  // The banner goes halfway through its entry animation, or after two seconds if the animator
  // never gets there; without that limit OnUpdate could wait for IsAnimEnd forever.
  constexpr float kLongest = 2, kRead = 0.5f;  // seconds; the share of its animation
  for (float time = 0;; co_yield Wait{}) {
    time += Clock::delta();
    auto state = anim->current();
    if (time > kLongest || (state.isName("ap_chance_AppealNotice_entry") && state.normalizedTime >= kRead))
      break;
  }
  IsAnimEnd = true;
  node().setActive(false);
}

// ---------------------------------------------------------------- from beginning to end

void ApChance_act::awake() { passionBase->setActive(false); }

void ApChance_act::OnInitialize(const platform::Ref<Common::MGCharaIconManager>& icons,
                                const Photographing& photographing) {
  icons_ = icons;
  root = photographing;
  passionGaugeManager->Initialize();
  if (icons) charIconManager->OnInit(icons);
  anim->node().setActive(true);
  root->apChanceBackUI->setActive(true);
  bindPanel();
  mode = Mode::Insert;
}

void ApChance_act::bindPanel() {
  auto& panel = *anim->component<AnimReceiver>();
  panel.onEndAppealChanceEntry = {
      this, [this] {
        root->apChanceBackUI->find("anim_root")->component<platform::Animator>()->setTrigger("entry");
      }};
  panel.onEndCharaIconEntry = {this, [this] { isEnd_CharaIconEntry = true; }};
  panel.onEndCharaIconOut = {this, [this] { isEnd_CharaIconOut = true; }};
  panel.onEndPassionOut = {this, [this] { wait(1.5f, {this, [this] { leave(); }}); }};
}

void ApChance_act::OnUpdate() {
  switch (mode) {
    case Mode::Insert:
      mode = Mode::InjectionPassion;
      insert();
      break;
    case Mode::InjectionPassion:
      if (!hasPoured()) break;
      Common::MGGameMain::StopLoopSe(loopSeChannel);
      anim->setTrigger("charaicon_out");
      mode = Mode::AppearanceSDChar;
      break;
    case Mode::AppearanceSDChar:
      if (!isEnd_CharaIconOut) break;
      appear();
      mode = Mode::InsertHowTo;
      break;
    case Mode::InsertHowTo:
      if (!hasWaited(WAIT_TIME_SDCHAR)) break;
      howToUI->setActive(true);
      mode = Mode::InsertStart;
      break;
    case Mode::InsertStart:
      if (!hasWaited(WAIT_TIME_HOWTO)) break;
      startGame();
      mode = Mode::PlayStart;
      break;
    case Mode::PlayStart:
      if (slideInUI->IsAnimEnd) mode = Mode::GamePlaying;
      break;
    case Mode::GamePlaying:
      UpdateGame();
      if (!isTimeUp) break;
      climaxGame->OnFinish();
      Sounds::Play(Cue::SE_20_0079);
      slideInUI->OnFInishIn();
      mode = Mode::InsertFinish;
      break;
    case Mode::InsertFinish:
      if (!slideInUI->IsAnimEnd) break;
      judge();
      mode = Mode::Finish;
      break;
    case Mode::Finish: mode = Mode::End; break;
    case Mode::End:  // the panel's animation leads on
      break;
  }
}

void ApChance_act::wait(float seconds, platform::Callback<> act) {
  startRoutine(MiniGameDataManager::WaitSeconds(seconds, std::move(act)));
}

// Adds up the frame time over calls: for 1 second and frames of 0.4 it answers false, false, true,
// then starts anew from 0. Two modes share the timer, which works because they wait one after the
// other.
bool ApChance_act::hasWaited(float seconds) {
  if ((waitTimer += Clock::delta()) < seconds) return false;
  waitTimer = 0;
  return true;
}

// ---------------------------------------------------------------- passion

void ApChance_act::insert() {
  root->actionManager->skillManager->CheckAction(Common::MGSkillManager::TriggerType::PART_APPEALCAHNCE);
  anim->node().setActive(true);
  passionGaugeManager->node().setActive(true);
  icons_->component<platform::Animator>()->setTrigger("entry");
  isPassionInit = false;
}

// Starts the pouring on the first call after the icons have come in; later calls just look at the
// count. With nobody to pour, that is 0 and the answer is true at once.
bool ApChance_act::hasPoured() {
  if (!isEnd_CharaIconEntry) return false;
  if (!std::exchange(isPassionInit, true)) {
    loopSeChannel = Common::MGGameMain::PlayLoopSe(Cue::SE_20_0076);
    InjectionPassionAct();
  }
  return pouring_ == 0;
}

// Ten drops from whoever is full, less from the others. Those of a full idol are bigger.
void ApChance_act::InjectionPassionAct() {
  auto& game = *root->actionManager->mBaseData;
  for (int i = 0; i < std::min<int>(icons_->Count(), static_cast<int>(iconPos.size())); ++i) {
    float fill = icons_->Item(i)->mPattionPar();
    // A full idol's ten drops add up to apchan_default_max. One filled to 0.5 gives five drops of
    // a tenth of apchan_no_max_rate, half of that rate.
    float rate = fill >= 1 ? game.apchan_default_max : game.apchan_no_max_rate;
    std::vector<float> drops;
    // A remainder makes a whole drop: a fill of 0.25 runs through 2.5, 1.5 and 0.5, three drops. A
    // fill of 0 gives none.
    for (float left = fill * 10; left > 0; left = left >= 1 ? left - 1 : 0) drops.push_back(rate * 0.1f);
    ++pouring_;
    startRoutine(pour(i, std::move(drops)));
  }
}

// The drops come by value, so that the routine owns them while it is suspended; a reference would
// outlive the caller's vector. Each drop takes a tenth of mPassionMax from the idol and reaches
// the gauge 0.1 seconds after its copy appears.
Routine ApChance_act::pour(int position, std::vector<float> drops) {
  for (float drop : drops) {
    platform::Node::copy(passionObj, iconPos[position]);
    icons_->Item(position)->mMGCharData->mMGCharcterParam->AddPattion(-root->actionManager->mPassionMax / 10);
    co_yield Wait{.seconds = 0.1f};
    passionGaugeManager->OnAdd(position, drop);
    co_yield Wait{};
  }
  --pouring_;
}

// ---------------------------------------------------------------- the idols

void ApChance_act::appear() {
  constexpr float kEffectSize = 60;
  Sounds::Play(Cue::SE_20_0113);
  Sounds::Play(Cue::SE_20_0114);
  if (auto& effect = root->actionManager->changeEffect)
    for (auto& place : iconPos) platform::Node::copy(effect, place)->setLocalScale(Vec3(kEffectSize));
  // The game is handed the gauge as the idols have filled it, so this has to follow the pouring.
  climaxGame->OnSetUp(passionGaugeManager, root);
  SetUpSDChar();
  passionBase->setActive(true);
  wait(1.5f, SetSDAnimAct);
  waitTimer = 0;
}

void ApChance_act::SetUpSDChar() {
  constexpr float kMiddle = 50;
  constexpr std::array<float, 5> kAside{0, 1, -1, 2, -2};
  auto& idols = MGContext::data().SDCharaData().SDCharaDataAry;
  for (std::size_t i = 0; i < idols.size(); ++i) {
    if (!idols[i]) continue;
    auto& idol = idols[i]->node();
    idol.setActive(true);
    Vexa::Common::SetAnimationContollerParam::SetIntegerX(idols[i]->mAnimator, "charId", idols[i]->mCharId);
    // The places run 50, 51, 49, 52, 48, from the middle outwards. They go by index, so a missing
    // idol leaves a gap instead of moving the others up.
    idol.setLocalPosition({kMiddle + (i < kAside.size() ? kAside[i] : 0), 0, 0});
    idol.setLocalEuler({0, 180, 0});
  }
}

// ---------------------------------------------------------------- ten seconds

void ApChance_act::startGame() {
  Sounds::Play(Cue::SE_20_0079);
  howToUI->setActive(false);
  slideInUI->OnStartIn();
  actionCounter->setActive(true);
  climaxGame->OnStart();
  actionTimer = ACTION_TIME;
  secondCnt = platform::truncated(ACTION_TIME);
  actionCounter->find("base/count")->component<platform::Text>()->setText(std::to_string(secondCnt));
}

void ApChance_act::UpdateGame() {
  actionTimer -= Clock::delta();
  // Ticks when the whole second changes: from 10 to 9.98 the count falls from 10 to 9 and sounds.
  // A frame that skips several seconds ticks once.
  if (int second = platform::truncated(actionTimer); secondCnt > second) {
    Sounds::Play(Cue::SE_20_0101);
    secondCnt = second;
  }
  if (actionTimer <= 0) {
    actionTimer = 0;
    isTimeUp = true;
  }
  if (!root->actionManager->IsPause) climaxGame->OnUpdate();
  actionCounter->find("base/count")
      ->component<platform::Text>()
      ->setText(std::to_string(platform::truncated(actionTimer)));
}

// Cheers that were still under way have counted.
void ApChance_act::judge() {
  IsSuccess = passionGaugeManager->IsSuccess();
  if (IsSuccess) {
    auto banner =
        platform::Templates::create(spAppealStartPath, &node())->component<Common::MGSpAppealWindow>();
    auto& chosen = MGContext::data().GetUseSpAppeal();
    auto& skill = root->actionManager->spSkillBase;
    // DownLoadEnd leaves a record in spSkillBase even when no appeal is chosen; the level then
    // counts as 1.
    banner->SetData(icons_, skill->id, chosen ? chosen->lv : 1, skill);
    Sounds::Play(Cue::SE_20_0078);
    anim->setTrigger("passion_out");
  } else {
    Sounds::Play(Cue::SE_20_0082);
    anim->setTrigger("passion_failure_out");
    saFailedObj = platform::Node::copy(failedPrefab, rootFailed);
  }
  auto filled = passionGaugeManager->GetPassionAmount();
  // Written on success and on failure alike, with a copy of the gauge's amounts.
  root->SpecialAppealData = {
      .isSuccess = IsSuccess, .passion = {filled.begin(), filled.end()}, .yellCnt = climaxGame->YellCnt};
}

void ApChance_act::leave() {
  Sounds::Play(Cue::SE_20_0080);
  auto& wipe = root->actionManager->SpAppealWipeAnim;
  wipe->setTrigger("In");
  auto end = [this] {
    if (saFailedObj) saFailedObj->remove();
    actionCounter->setActive(false);
    IsEnd = true;
  };
  // The panel is hidden when the wipe's way in has ended, and IsEnd follows one second later. The
  // local end is copied into the callback, which may run after leave has returned.
  wipe->component<Common::SPWipe::AnimReceiver>()->onInEnd = {this, [this, end] {
                                                                baseObg->setActive(false);
                                                                root->apChanceBackUI->setActive(false);
                                                                wait(1, {this, end});
                                                              }};
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
