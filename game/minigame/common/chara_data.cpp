/*
 * Turns what an idol gains in a play into changes of her MGCharcterParam and tells her icon when
 * buffs helped. The manager passes emotions and reactions on to the idols it holds. The parameters
 * have to be there, while the icon, the 3D character and the running game may be missing.
 */
#include "game/minigame/common/chara_data.h"

#include "game/chara/sd_character.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/icons/chara_icon.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGCharaManager)
KNOWN(Vexa::Scenes::MiniGame::Common::MGCharaNullGet)

namespace Vexa::Scenes::MiniGame::Common {

using Param = MGCharcterParam;

// With 30 passion and a game maximum of 120 this gives 0.25. Without a running game, or with a
// maximum of 0, the raw passion comes back instead of a share.
float MGCharData::mPassion() const {
  float passion = mMGCharcterParam->mPassion();
  auto game = MGGameMain::sMGGameMain;
  return game && game->mPassionMax > 0 ? passion / game->mPassionMax : passion;
}

int MGCharData::mScore() const { return platform::truncated(mMGCharcterParam->mScore()); }

float MGCharData::AddPassion(float passion) {
  float bonus = mMGCharcterParam->AdditionValue(Param::PASSION, passion);
  // Stores the gain and the bonus together: 20 with a factor of 1.5 has a bonus of 10, so 30 go in
  // and 10 are returned.
  mMGCharcterParam->AddPattion(bonus + passion);
  if (bonus > 0 && mIconData) mIconData->SkillIconPop(MGCharaIcon::SkillIconType::Passion);
  return bonus;
}

float MGCharData::AddScore(float score) {
  float bonus = mMGCharcterParam->AdditionValue(Param::SCORE, score);
  mMGCharcterParam->AddScore(score);
  if (bonus > score && mIconData) mIconData->SkillIconPop(MGCharaIcon::SkillIconType::Score);
  return bonus;
}

float MGCharData::GetCalcAddPassion(float passion) const {
  float bonus = mMGCharcterParam->AdditionValue(Param::PASSION, passion);
  // Room is never negative. At 90 of 100, a gain of 20 without buffs gives 10.
  float room = std::max(mMGCharcterParam->mPassionMax - mMGCharcterParam->mPassion(), 0.f);
  return std::min(room, bonus + passion);
}

void MGCharData::Change3DEmotion(int type) {
  mEmotionType = type;
  if (mCharaManager) mCharaManager->ChangeEmotion(type);
}
void MGCharData::Reset3DEmotion() {
  if (mCharaManager) mCharaManager->ChangeEmotion(Vexa::Common::EmotionType::Non);
}

// ---------------------------------------------------------------- all of them

void MGCharaManager::EmotionReset3D() {
  for (auto& idol : mMGCharData) idol->Reset3DEmotion();
}
void MGCharaManager::CharReactionTypeReset() {
  for (int i = 0; i < Count(); ++i) ChengeCharReactionType(i, CharReactionType::Non);
}
void MGCharaManager::ChengeCharReactionType(int no, CharReactionType type) {
  // Item gives an empty idol for a number out of range, which is passed over.
  if (auto idol = Item(no)) idol->mMGCharcterParam->mCharReactionType = type;
}

}  // namespace Vexa::Scenes::MiniGame::Common
