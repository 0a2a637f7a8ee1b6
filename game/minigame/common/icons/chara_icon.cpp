/*
 * Shows one idol as a small icon and passes on the tap that chooses her. SetData() binds the idol,
 * the callback and the passion maximum, then AllReset() brings back the unchosen look. From then
 * on update() reads the idol's parameters and lets the gauge, the skill marks and the mark of full
 * passion follow. The icon does not record who is chosen; that is left to whoever gets the
 * callback. Skill marks are found by using SkillIconType as an index, and the list may be shorter
 * than the enum.
 */
#include "game/minigame/common/icons/chara_icon.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGCharaIcon)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Callback;
using platform::Routine;
using platform::Wait;
using Param = MGCharcterParam;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- who she is

void MGCharaIcon::SetData(const Idol& data, int gameno, Callback<int> action, float passionmax) {
  mMGCharData = data;
  mGameNo = gameno;
  mClickAction = std::move(action);
  mPassionMax = passionmax;
  // mCharaNo is looked up one higher, so 0 asks for entry 1. Without an entry the picture stays as
  // it was.
  if (auto chara = Context::data().basedata()->GetCharaBase(data->mMGCharcterParam->mCharaNo + 1))
    Util::Loader::Manager::LoadTexture("img_sd_" + chara->alias + "_l_00_0.png", "MG", mCharaImage);
  AllReset();
}

void MGCharaIcon::SetData(const Idol& data, int iconparam, int gameno, Callback<int> action,
                          float passionmax) {
  // This ends in AllReset(), which paints mParamIcon by mCharType, so the given parameter must be
  // painted after it.
  SetData(data, gameno, std::move(action), passionmax);
  mParamIcon->setSprite(pictureOf(iconparam));
}

void MGCharaIcon::SetData(const Idol& data, const std::string& yaku, int gameno, Callback<int> action,
                          float passionmax) {
  SetData(data, gameno, std::move(action), passionmax);
  mActText->setText(yaku);
}

std::shared_ptr<platform::Sprite> MGCharaIcon::pictureOf(int parameter) const {
  // Parameters count from 1: with three sprites, 3 gives the last one, while 0 and 4 give no
  // picture.
  bool known = parameter > 0 && parameter <= static_cast<int>(mParamSprite.size());
  return known ? mParamSprite[parameter - 1] : nullptr;
}

void MGCharaIcon::paint(SkillIconType type, int parameter) {
  auto index = static_cast<std::size_t>(type);
  auto picture = index < mSkillIconAnimator.size()
                     ? mSkillIconAnimator[index]->node().descendant("icon_parameter")
                     : nullptr;
  if (picture) picture->component<platform::Image>()->setSprite(pictureOf(parameter));
}

void MGCharaIcon::start() {
  MGCommonLoad<platform::Node>(
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_passion_hit_00.prefab", {},
      {this, [this](const auto& effect) { mEffect_prfb = effect; }});
  for (auto& icon : mSkillIconAnimator) icon->node().setActive(false);
  mGauge->setFillAmount(0);
  AllReset();
}

void MGCharaIcon::AllReset() {
  for (auto& part : {mCautionIcon, mButtonBase, mActIcon}) part->setActive(false);
  mark(false);
  mButton->setInteractable(false);
  mParamIcon->node().setActive(true);
  // start() also comes here, possibly before SetData() has given an idol.
  if (mMGCharData) mParamIcon->setSprite(pictureOf(mMGCharData->mMGCharcterParam->mCharType));
  auto& play = MGContext::data();
  auto asked = Kind::parameters(play.GetGameType());
  // The three columns line up with Param1 to Param3. A game type that uses parameters 1, 2 and 5
  // paints those pictures in that order; an unused column holds 0 and clears its picture.
  for (std::size_t i = 0; i < asked.size(); ++i) paint(static_cast<SkillIconType>(i), asked[i]);
  if (play.UseParamList.size() > Param::SUBPARAM)
    paint(SkillIconType::SubParam, play.UseParamList[Param::SUBPARAM]);
}

// ---------------------------------------------------------------- choosing her

void MGCharaIcon::mark(bool chosen) {
  mSelectIconL->setActive(chosen);
  mAnimator->setBool("chosen", chosen);
}

void MGCharaIcon::Select() {
  mButton->setInteractable(false);
  mark(true);
  Sounds::PlayOk();
}
void MGCharaIcon::UnSelect() {
  mButtonBase->setActive(true);
  mButton->setInteractable(true);
  mark(false);
}
void MGCharaIcon::BtnBaseDisable() { mButtonBase->setActive(false); }
void MGCharaIcon::OnClick() { mClickAction(mMGCharData->mMGCharcterParam->mStandNo); }

void MGCharaIcon::BtnOn() {
  UnSelect();
  BtnEnable(false);
}
// UnSelect() takes the mark off but also offers the button again, so base and button are switched
// off after it.
void MGCharaIcon::BtnReset() {
  UnSelect();
  mButtonBase->setActive(false);
  mButton->setInteractable(false);
}

void MGCharaIcon::press(const char* trigger, bool isSoon) {
  mAnimator->setTrigger(trigger);
  if (isSoon) mAnimator->advance(1);
}

void MGCharaIcon::OutAnim() {
  mAnimator->setInteger("CharaNo", mMGCharData->mMGCharcterParam->mStandNo);
  mAnimator->setTrigger("Entry");
}

// ---------------------------------------------------------------- her passion

MGCharaIcon::Node MGCharaIcon::mPostIcon() const {
  // The answer changes with ShowExtention() and HideExtention(), so ask for it at the moment an
  // effect is attached.
  return mActIcon->active() ? mActIcon : Node(&mParamIcon->node());
}

void MGCharaIcon::DrawPreGauge(bool flag, float value) {
  mPreGauge->node().setActive(flag);
  // mPassionMax is 0 until SetData(). A rise of 30 with a maximum of 300 fills a tenth.
  if (flag && mPassionMax > 0)
    mPreGauge->setFillAmount(mMGCharData->mMGCharcterParam->CalcAddPassion(value) / mPassionMax);
}

void MGCharaIcon::AddTention(const std::string&) { startRoutine(burst()); }

Routine MGCharaIcon::burst() {
  co_yield Wait{.seconds = 0.15f};
  mAnimator->setTrigger("hop");
  // The prefab arrives through a callback after start(); until then she only hops.
  if (!mEffect_prfb) co_return;
  auto effect = platform::Node::copy(mEffect_prfb, &node());
  co_yield Wait{.seconds = 1.8f};
  // The copy hangs below the icon and may have gone with it during the wait.
  if (effect) effect->remove();
}

// Her mark of full passion joins in whenever something enters, and the two swing together.
Routine MGCharaIcon::enter(platform::Ref<platform::Animator> animator) {
  co_yield Wait{.seconds = 0.2f};
  mMaxObj->setActive(true);
  Sounds::Play(Vexa::Sound::SE_MINIGAME::SE_20_0077);
  co_yield Wait{};
  if (!animator) co_return;
  auto now = animator->current();
  // The phase comes from the common clock, not from the moment of entering: at 7.5 seconds a loop
  // of 2 seconds starts at 0.75. Animations of equal length therefore swing together whenever they
  // began. A length of 0 must not get here, as it divides.
  if (now.length > 0 && !now.name.empty())
    animator->play(now.name, 0, static_cast<float>(std::fmod(platform::Clock::time() / now.length, 1.0)));
}

void MGCharaIcon::SetSweat(bool flag) {
  mSweatAnim->node().setActive(flag);
  if (flag) startRoutine(enter(mSweatAnim));
}
void MGCharaIcon::SetEvaUp(bool flag) {
  auto index = static_cast<std::size_t>(SkillIconType::EvaUp);
  if (flag && index < mSkillIconAnimator.size()) startRoutine(enter(mSkillIconAnimator[index]));
}

// ---------------------------------------------------------------- what skills do for her

void MGCharaIcon::SkillIconShow(SkillIconType type) {
  auto index = static_cast<std::size_t>(type);
  if (index < mSkillIconAnimator.size()) mSkillIconAnimator[index]->node().setActive(true);
}
void MGCharaIcon::trigger(SkillIconType type, const char* trigger) {
  auto index = static_cast<std::size_t>(type);
  if (index < mSkillIconAnimator.size()) mSkillIconAnimator[index]->setTrigger(trigger);
}

MGCharaIcon::Buffs MGCharaIcon::buffs() const {
  auto& param = *mMGCharData->mMGCharcterParam;
  auto& used = MGContext::data().UseParamList;
  // One of the main parameters has an icon already.
  bool further = used.size() > Param::SUBPARAM && !MGGameMain::IsParamTypeComp(used[Param::SUBPARAM]);
  // The order is that of SkillIconType, as showBuffs() uses one index for both. The last entry,
  // Score, is never asked for from here.
  return {param.IsBuff(Param::PARAM1),
          param.IsBuff(Param::PARAM2),
          param.IsBuff(Param::PARAM3),
          further && param.IsBuff(Param::SUBPARAM),
          param.IsBuff(Param::PASSION),
          param.IsBoolBuff(Param::BoolParamType::Eva),
          false};
}

// Moves each mark one step per call towards what buffs() wants. A hidden mark is switched on; an
// unwanted one is sent out once it rests in "Stay" and hidden once it reaches "End". One that is
// still coming in is left alone until it rests.
void MGCharaIcon::showBuffs() {
  // This mark is brought in here but not sent out: when it is no longer wanted, the loop leaves it
  // as it is.
  constexpr auto kStays = static_cast<std::size_t>(SkillIconType::EvaUp);
  auto wanted = buffs();
  for (std::size_t i = 0; i < std::min(wanted.size(), mSkillIconAnimator.size()); ++i) {
    auto& icon = *mSkillIconAnimator[i];
    if (!icon.node().active()) {
      if (wanted[i]) icon.node().setActive(true);
      continue;
    }
    auto state = icon.current();
    if (wanted[i]) {
      if (state.isTag("End")) icon.restart();  // it had left when the next one came
    } else if (i != kStays) {
      if (state.isTag("Stay")) icon.setTrigger("out");
      if (state.isTag("End")) icon.node().setActive(false);
    }
  }
}

void MGCharaIcon::update() {
  if (!mMGCharData) return;
  float passion = mMGCharData->mPassion();
  // IsMax keeps the entrance from starting again each frame while passion stays full; nothing in
  // this class sets it back.
  if (!IsMax && passion >= 1) {
    IsMax = true;
    mMaxObj->setActive(true);
    startRoutine(enter(mMaxAnim));
  }
  showBuffs();
  // Covers half of what is left per frame: from 0 towards 1 it shows 0.5, 0.75, 0.875. What
  // mPattionPar() returns therefore trails the real passion.
  mGauge->setFillAmount(mGauge->fillAmount() + (passion - mGauge->fillAmount()) * 0.5f);
}

}  // namespace Vexa::Scenes::MiniGame::Common
