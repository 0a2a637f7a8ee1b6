/*
 * Keeps a gauge for each idol, and answers who needs cheers most and whether the appeal succeeds.
 * Percentages enter at the manager, become whole points there, and are shown by the gauge as a
 * share from 0 to 1. Initialize has to run first, because a place is an index into the list that
 * it fills.
 */
#include "game/minigame/drama/filming/climax/gauges.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "platform/templates/templates.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::PassionGauge)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::PassionGaugeManager)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

// ---------------------------------------------------------------- one gauge

void PassionGauge::OnInit() {
  amount = 0;
  passion = 0;
  IsMax = false;
  show(0);
  // The effect may arrive after the gauge has filled, so it takes its state from IsMax on arrival,
  // and show does without it until then.
  MGCommonLoad<platform::Node>(EFFECT_MAX_PATH, {}, {this, [this](const Node& effect) {
                                                       effMaxObj = platform::Node::copy(effect, rootEffMax);
                                                       effMaxObj->setActive(IsMax);
                                                     }});
}

void PassionGauge::OnAdd(int points) {
  if (IsMax) return;
  // 50 points on top of 400 give 450, shown as 0.45.
  passion += points;
  show(static_cast<float>(passion) * 0.001f);
}

// Changes only what is shown: the points stay, so the next OnAdd shows their sum again.
void PassionGauge::OnSetAmount(float value) { show(value); }

void PassionGauge::show(float value) {
  amount = std::min(value, 1.f);
  if (value >= 1) {
    // The sound plays only on the first filling, while the trigger below is set whenever a full
    // value is shown. A lower value later doesn't clear IsMax; OnInit does.
    if (!std::exchange(IsMax, true)) Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0077);
    if (effMaxObj) effMaxObj->setActive(true);
    if (anim) anim->setTrigger("max");
  }
  gaugeImage->setFillAmount(amount);
}

void PassionGauge::OnHitEffect(bool special) {
  constexpr platform::Vec3 kAbove(0, 100, 0);
  if (auto effect = platform::Node::copy(special ? specialEffect : normalEffect, &node()))
    effect->setLocalPosition(kAbove);
  if (anim) anim->setTrigger("hit");
}

// ---------------------------------------------------------------- all of them

void PassionGaugeManager::Initialize() {
  // Idols without a root get no gauge, and the methods below pass over their places.
  int idols = std::min<int>(MGContext::data().CharacterNum(), static_cast<int>(rootPassionGaugeAry.size()));
  for (int i = 0; i < idols; ++i) {
    auto gauge =
        platform::Templates::create(PASSIONGAUGE_PATH, rootPassionGaugeAry[i])->component<PassionGauge>();
    gauge->OnInit();
    passionGaugeList.push_back(gauge);
  }
}

void PassionGaugeManager::OnAdd(int position, float value) {
  if (position < std::ssize(passionGaugeList))
    passionGaugeList[position]->OnAdd(platform::truncated(value * 10));
}

void PassionGaugeManager::OnHitEffect(int position, bool special) {
  if (position < std::ssize(passionGaugeList)) passionGaugeList[position]->OnHitEffect(special);
}

std::array<float, PassionGaugeManager::kPlaces> PassionGaugeManager::GetPassionAmount() const {
  std::array<float, kPlaces> amounts{};
  for (std::size_t i = 0; i < std::min<std::size_t>(passionGaugeList.size(), kPlaces); ++i)
    amounts[i] = passionGaugeList[i]->Amount();
  return amounts;
}

int PassionGaugeManager::GetMostPassionId(const std::array<float, kPlaces>& expected) const {
  auto amounts = GetPassionAmount();
  for (std::size_t i = 0; i < kPlaces; ++i) amounts[i] += expected[i];
  // Places without a gauge read 0 and would win, so the search ends at the last real one. If the
  // first has 0.5 and the second 0.45 with 0.1 on its way, the first is chosen. Without any gauges
  // the answer is 0.
  auto there = amounts.begin() + std::min<std::ptrdiff_t>(std::ssize(passionGaugeList), kPlaces);
  auto emptiest = std::min_element(amounts.begin(), there);
  return emptiest == there ? 0 : static_cast<int>(emptiest - amounts.begin());
}

bool PassionGaugeManager::IsSuccess() const {
  // The flag in the shared data decides alone when it is set, whatever the gauges show.
  return MGContext::data().IsSpecialAppealSuccess ||
         std::ranges::all_of(passionGaugeList, [](auto& gauge) { return gauge->IsMax; });
}

void PassionGaugeManager::OnSetAmount(const std::vector<float>& values) {
  for (std::size_t i = 0; i < std::min(values.size(), passionGaugeList.size()); ++i)
    passionGaugeList[i]->OnSetAmount(values[i]);
}

void PassionGaugeManager::startMissAnim() {
  for (std::size_t i = 0; i < std::min<std::size_t>(passionGaugeList.size(), kPlaces); ++i) {
    passionGaugeList[i]->anim->setTrigger("miss");
    // Each callback keeps its own copy of i and so marks its own gauge. The loop's limit keeps i
    // inside isEndFlg.
    passionGaugeList[i]->onEndGaugeOut = {this, [this, i] { isEndFlg[i] = true; }};
  }
}

// Of those that there are.
bool PassionGaugeManager::isEndGaugeOut() const {
  // With three idols three flags are enough; waiting for all five would never end.
  return std::ranges::count(isEndFlg, true) >=
         std::min<std::ptrdiff_t>(std::ssize(passionGaugeList), kPlaces);
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
