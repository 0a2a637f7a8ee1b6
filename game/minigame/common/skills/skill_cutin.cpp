/*
 * Fills a skill's banner from one SkillCutinData, starts its animation and sound, and removes the
 * node once the animator stands in a state tagged END. The idol's picture comes through a
 * callback, apart from the texts and stars.
 */
#include "game/minigame/common/skills/skill_cutin.h"

#include "framework/sound/se_player.h"
#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mini_game_data_manager.h"

KNOWN(Vexa::Scenes::MiniGame::Common::SkillCutin)

namespace Vexa::Scenes::MiniGame::Common {

void SkillCutin::SetData(const SkillCutinData& data) {
  constexpr int kFirstRankWithLight = 2;
  for (int i = 0; i < static_cast<int>(mRankStar.size()); ++i) mRankStar[i]->setActive(i < data.mRank);
  // Rank 2 takes light 0 and rank 3 light 1. Below rank 2 the subtraction would wrap to a huge
  // index, so the rank is tested first; a light beyond the shorter of the two lists is left out.
  auto light = static_cast<std::size_t>(data.mRank - kFirstRankWithLight);
  if (data.mRank >= kFirstRankWithLight &&
      light < std::min(rootSkillEff.size(), MGEffectLoad::EffectAry.size()))
    if (auto& effect = MGEffectLoad::EffectAry[light])
      platform::Node::copy(effect, rootSkillEff[light])->setActive(true);

  mSkillIconView->OnInitialize(data.mSkillType, false);
  mSkillLevel->setText("Lv" + std::to_string(data.mLevel));
  mSkillDescription->setText(data.mDescription);
  mSkillName->setText(data.mName);
  if (auto chara = Context::data().basedata()->GetCharaBase(data.mCharno + 1))
    MGCommonLoad<platform::Texture>("img_sd_" + chara->alias + "_l_00_0.png", {},
                                    {this, [this](const auto& picture) {
                                       // The image is enabled only after it has its texture.
                                       mCharIcon->setTexture(picture);
                                       mCharIcon->setEnabled(true);
                                     }});
  mAnimator->setTrigger("Start");
  QRVFW::CRI::Sound::SE::Player::Play("SE", "se_live_01");
}

void SkillCutin::start() { Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0073); }

void SkillCutin::update() {
  if (mAnimator->current().isTag("END")) node().remove();
}

}  // namespace Vexa::Scenes::MiniGame::Common
