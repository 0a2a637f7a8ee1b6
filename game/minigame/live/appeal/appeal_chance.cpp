/*
 * Runs the appeal chance of a live: the idols' passion is poured into one lamp, taps add to it,
 * and a full lamp means success. start builds a slot for each idol and then runs two routines side
 * by side, run for the whole course and glide for the flying icons. run first waits for
 * FillPassionAction, then for NotesTapAction, and at last shows the result and wipes the screen.
 * Balls and taps both raise mPassionPoint, where 1 is full; update passes it on to the gauge, the
 * game and the live's report.
 */
#include "game/minigame/live/appeal/appeal_chance.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/live_main.h"
#include "game/ui/parts/one_shot.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MGCharIconApChance)
KNOWN(Vexa::Scenes::MiniGame::MG00::MGAppealChance)

namespace Vexa::Scenes::MiniGame::MG00 {

using platform::Clock;
using platform::roundEven;
using platform::Routine;
using platform::Wait;
using Cue = Vexa::Sound::SE_MINIGAME;
using Object = platform::Node;
using Sounds = Util::Sound::Player;

namespace {

// A reference into the shared context, so what is written here outlives this object.
LiveSpecialAppealData& report() { return MGContext::data().LiveDeepResultData.specialAppealData; }

}  // namespace

// The loaded prefabs are kept for the class, not for one object. They may still be null when the
// appeal begins, so they are tested before they are copied.
void MGAppealChance::PreLoad() {
  using Done = platform::Callback<Node>;
  MGCommonLoad<Object>("Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_passion_max_00.prefab",
                       {}, Done::always([](const Node& effect) { mMaxEffectPfb = effect; }));
  MGCommonLoad<Object>("Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_passion_mini_00.prefab",
                       {}, Done::always([](const Node& effect) { mPassionPfb = effect; }));
}

void MGAppealChance::SetData(const platform::Ref<MG00CharaManager>& charamanager,
                             const platform::Ref<Common::MGCharaIconManager>& iconmanager) {
  mMGCharManager = charamanager;
  mIconManager = iconmanager;
  mPassionPoint = 0;
}

// The context's flag makes it a success whatever the lamp holds.
bool MGAppealChance::IsSuccess() const {
  return MGContext::data().IsSpecialAppealSuccess || mPassionPoint >= 1;
}

// ---------------------------------------------------------------- opening

void MGAppealChance::start() {
  auto game = MG00Main::sMG00GameMain;
  if (!game) return;
  // SetData may have given the manager already; otherwise the game's own is taken.
  if (!mMGCharManager) mMGCharManager = game->mMGCharaManager;
  game->ApPassion_Per = {0};
  // Comes before the routines, because the pouring shares its gain out by the mCharNum counted
  // here.
  buildSlots();
  startRoutine(run());
  startRoutine(glide());
}

// The layouts begin with the one for two idols: five idols take index 3, and one idol takes index
// 0. Numbers beyond the list get the last layout.
const Common::MGCharaNullGet* MGAppealChance::layout(int idols) const {
  constexpr int kSmallest = 2;
  if (mMGCharaNullList.empty()) return nullptr;
  auto last = static_cast<int>(mMGCharaNullList.size()) - 1;
  return mMGCharaNullList[std::clamp(idols - kSmallest, 0, last)].get();
}

// Her portrait, her beam, which points to the lamp, and where her stars leave.
void MGAppealChance::settle(int idol, platform::Vec3 place) {
  mIconNull[idol]->setPosition(place);
  mNotesManager->SetPlace(idol, place);
  // There may be fewer beams than portraits; the idols beyond them go without.
  if (idol >= static_cast<int>(mDotNull.size())) return;
  auto away = place - mNotesManager->node().position();
  mDotNull[idol]->setPosition(place);
  // Measured from the upward axis: a place straight above the notes' centre gives 0 degrees, one
  // straight to the right gives -90.
  mDotNull[idol]->setLocalEuler({0, 0, -glm::degrees(std::atan2(away.x, away.y))});
}

void MGAppealChance::buildSlots() {
  // Limited to the portraits' places, so that no index below leaves mIconNull.
  mCharNum = std::min(mMGCharManager->Count(), static_cast<int>(mIconNull.size()));
  auto* places = layout(mCharNum);
  for (int i = 0; i < mCharNum; ++i) {
    // Without a layout the places stay where the prefab has them.
    if (auto place = places ? places->Item(i) : nullptr) settle(i, place->position());
    auto slot = Object::copy(mCharIconPfb, mIconNull[i])->component<MGCharIconApChance>();
    slot->mGageImage->setFillAmount(mMGCharManager->Item(i)->mPassion());
    if (auto icon = mIconManager ? mIconManager->Item(i) : nullptr) {
      slot->mIconImage->setTexture(icon->mCharaImage->picture());
      slot->mIconImage->setEnabled(true);
    }
    if (i < static_cast<int>(mDotNull.size())) Object::copy(mDotPfb, mDotNull[i]);
    slots_.push_back(slot);
  }
}

void MGAppealChance::update() {
  // Until then the picture is scaled down: 0.5 shows as 0.45 and 0.99 as about 0.89, and at 1 it
  // jumps to full.
  constexpr float kAlmost = 0.9f;  // it closes only when the lamp is lit
  auto game = MG00Main::sMG00GameMain;
  if (!game) return;
  game->ApPassion_Per = {mPassionPoint};
  mPassionImage->setFillAmount(mPassionPoint < 1 ? std::max(mPassionPoint * kAlmost, 0.f) : 1);
  report().passionGaugeAmount = mPassionPoint;
}

// ---------------------------------------------------------------- from beginning to end

Routine MGAppealChance::run() {
  while (!mTapIconAnimator->current().isTag("Stay")) co_yield Wait{};
  // This routine ends when the last balls have left, not when they have landed; LoopSeAction looks
  // after those still in flight.
  auto pouring = startRoutine(FillPassionAction());
  co_yield Wait{.routine = pouring};
  co_yield Wait{.seconds = 0.02f};
  if (mIconManager) mIconManager->CharIconOut();
  Sounds::Play(Cue::SE_20_0079);
  mBaseAnimator->setTrigger("entry");
  mTapIconAnimator->setTrigger("change");
  co_yield Wait{.seconds = 0.15f};
  mMode = Mode::TentionUp;
  co_yield Wait{.seconds = 1};
  auto tapping = startRoutine(NotesTapAction());
  co_yield Wait{.routine = tapping};
  co_yield Wait{.seconds = 0.36f};

  AppealNotic->setActive(true);
  // Asked only after the taps are over, since they can still fill the lamp.
  if (IsSuccess()) {
    AppealNoticAnim->setTrigger("entry");
    Sounds::Play(Cue::SE_20_0078);
  } else {
    Object::copy(mFailedPrefab, AppealNotic->parent());
    AppealNoticAnim->setTrigger("entry_nomal");
    mTapIconAnimator->setTrigger("NG");
    startRoutine(failSounds());
  }
  co_yield Wait{.seconds = 1.5f};

  mBaseAnimator->setTrigger("out");
  if (auto game = MG00Main::sMG00GameMain) {
    // The notice is hidden by the callback handed to the wipe, not at once, so that it stays in
    // view until then.
    platform::Callback<> covered(this, [this] { AppealNotic->setActive(false); });
    game->WipeIn(covered);
    game->AppealRabelShow();
  }
  co_yield Wait{.seconds = 0.65f};
  // The mode ends a little before the wipe opens again and this node is switched off.
  mMode = Mode::End;
  co_yield Wait{.seconds = 0.35f};
  if (auto game = MG00Main::sMG00GameMain) game->WipeOut();
  node().setActive(false);
}

// The icons of the row fly to their places around the lamp.
Routine MGAppealChance::glide() {
  Sounds::Play(Cue::SE_20_0110);
  co_yield Wait{.seconds = 0.3f};
  // Chosen by the number of icons, which may differ from the idols counted in buildSlots.
  auto* places = mIconManager ? layout(mIconManager->Count()) : nullptr;
  if (!places) co_return;
  for (auto& icon : mIconManager->mMGCharaIconList) {
    // The icons must not react to taps while they fly.
    icon->BtnReset();
    icon->BtnEnable(false);
  }
  // Takes about a second. In each frame an icon covers the share 1 - left of the way that remains:
  // nothing at first, half of the rest at 0.5, nearly the whole rest at the end. It starts gently
  // and needs no stored starting point.
  for (float left = 1; left > 0; left -= Clock::delta()) {
    for (int i = 0; i < mIconManager->Count(); ++i)
      if (auto place = places->Item(i)) {
        Object& icon = mIconManager->Item(i)->node();
        icon.setPosition(icon.position() + (place->position() - icon.position()) * (1 - left));
      }
    co_yield Wait{};
  }
}

Routine MGAppealChance::failSounds() {
  Sounds::Play(Cue::SE_20_0084);
  co_yield Wait{.seconds = 0.2f};
  Sounds::Play(Cue::SE_20_0082);
  co_yield Wait{.seconds = 0.5f};
  Sounds::Play(Cue::SE_20_0083);
}

// ---------------------------------------------------------------- the passion of all becomes one

Routine MGAppealChance::FillPassionAction() {
  auto game = MG00Main::sMG00GameMain;
  if (!game) co_return;
  loopSe_ = Common::MGGameMain::PlayLoopSe(Cue::SE_20_0076);
  PoPCount = 0;
  std::vector<float> remaining;
  for (auto& idol : mMGCharManager->mMGCharData) {
    float passion = idol->mMGCharcterParam->GetPassion();
    // Kept as a share of a full gauge, the unit of sPassionFillpoint, while the total below is
    // summed in the idols' own points.
    remaining.push_back(passion / game->mPassionMax);
    game->TotalPassion_value += platform::truncated(roundEven(passion * kPoured));
    if (idol->mIconData) idol->mIconData->PassionMax()->setActive(false);
  }
  // Runs when a ball reaches the lamp. The gain is divided by the number of idols, so with five of
  // them a ball brings a fifth of its poured share; the lower bound of 1 avoids a division by
  // zero.
  auto arrived = [this] {
    mPassionPoint += sPassionFillpoint * kPoured / static_cast<float>(std::max(mCharNum, 1));
    --PoPCount;
  };
  // In each step an idol with passion left sends one ball. The last one counts in full even if
  // less was left, so the sum in the lamp is only near the true one until LoopSeAction corrects
  // it.
  for (int step = 0; step < sPassionFillNum; ++step) {
    for (std::size_t i = 0; i < remaining.size(); ++i) {
      if (remaining[i] <= 0) continue;
      remaining[i] -= sPassionFillpoint;
      auto idol = mMGCharManager->Item(static_cast<int>(i));
      if (!mPassionPfb || !idol->mIconData) continue;
      auto ball = Object::copy(mPassionPfb, mEffectPoint);
      // Her own gauge falls by what the ball carries, turned back from a share into points.
      idol->mMGCharcterParam->AddPattion(-sPassionFillpoint * game->mPassionMax);
      // Counted before the flight begins, as arrived takes it off again.
      ++PoPCount;
      auto flight = ball->component<Vexa::Common::OneShotObbjectMove>();
      flight->Set(idol->mIconData->node().position(), mTapIconAnimator->node().position(), {this, arrived});
    }
    co_yield Wait{.seconds = 0.12f};
  }
  // Not waited for, so the taps can begin while the last balls are still flying.
  startRoutine(LoopSeAction());
  Sounds::Play(Cue::SE_20_0077);
}

// What the balls have brought becomes exact. Taps have counted meanwhile.
Routine MGAppealChance::LoopSeAction() {
  co_yield Wait{};
  while (PoPCount > 0) co_yield Wait{};
  auto game = MG00Main::sMG00GameMain;
  // Replaces the sum of the balls with the exact share. tapped_ has to be added again, or the taps
  // made during the flight would be lost. With a maximum of 0 the sum stays as it is.
  if (game && game->mPassionMaxAll > 0)
    mPassionPoint = static_cast<float>(game->TotalPassion_value) / game->mPassionMaxAll + tapped_;
  while (game && game->IsPause) co_yield Wait{};
  // During a pause the loop is left alone and stopped afterwards.
  Common::MGGameMain::StopLoopSe(loopSe_);
}

// ---------------------------------------------------------------- the taps

// Eight bars of every song last as long as a part of it, and a part begins with a bar.
float MGAppealChance::songSpeed() const {
  // Eight bars of four beats are 32, so a part of length 16 gives 2, the same as the usual speed.
  // That one is taken if there are fewer than three entries or the length isn't positive.
  constexpr float kBeats = 32, kUsual = 2;
  auto& parts = MGContext::data().liveTimingData.mParamSecList;
  float length = parts.size() > 2 ? parts[2] - parts[1] : 0;
  return length > 0 ? kBeats / length : kUsual;
}

Routine MGAppealChance::NotesTapAction() {
  constexpr int kCharts = 5;
  auto game = MG00Main::sMG00GameMain;
  if (!game) co_return;
  // Program and chart count from 1 here and from 0 in the notes' manager. Without base data the
  // first program is played, and a positive devSpeed goes before the song's speed.
  mNotesManager->SetStart((game->mBaseData ? game->mBaseData->program_id : 1) - 1,
                          std::clamp(mSelectNo, 1, kCharts) - 1, devSpeed > 0 ? devSpeed : songSpeed());
  mNotesManager->SetHitResult({this, [this](int rank, float factor) { hit(rank, factor); }});
  mTapArea->setActive(true);
  co_yield Wait{.seconds = 0.1f};
  while (!mNotesManager->IsEnd()) co_yield Wait{};
  // Closed once the notes have ended, before run asks for the result.
  mTapArea->setActive(false);
}

void MGAppealChance::hit(int rank, float factor) {
  auto game = MG00Main::sMG00GameMain;
  if (!game || !game->mBaseData) return;
  auto& values = game->mBaseData->apchan_up_value_list;
  // A rank without a value in the list adds nothing and isn't reported.
  if (rank >= static_cast<int>(values.size())) return;
  float gain = values[rank] * factor;
  // tapped_ takes the same rounded gain as the lamp, so that LoopSeAction can restore it. A gain
  // of 0.0254 adds 0.025 to both, while the report gets the unrounded 2.54 in hundredths.
  tapped_ += roundEven(gain, 3);
  mPassionPoint = roundEven(mPassionPoint + roundEven(gain, 3), 3);
  report().addPassionList[rank] += gain * 100;
  // The order matters: isFull_ is set only when the lamp is full, so the effect appears at the
  // first such hit and not again. If its prefab isn't loaded by then, it is left out for good.
  if (mPassionPoint < 1 || std::exchange(isFull_, true) || !mMaxEffectPfb) return;
  mMaxEffect = Object::copy(mMaxEffectPfb, mMaxEffectPoint);
}

}  // namespace Vexa::Scenes::MiniGame::MG00
