/*
 * Keeps an idol's plain values apart from what her buffs do to them. Initialize fills the values
 * and skills; AddBuff enters a buff in running sums, which operator[] and AdditionValue read
 * without walking the list. DataInit rebuilds those sums from mBuffList, which is why it has to
 * follow BuffRest.
 */
#include "game/minigame/common/chara_param.h"

#include "game/data/context.h"
#include "game/minigame/common/game_main.h"
#include "platform/values/arithmetic.h"

namespace Vexa::Scenes::MiniGame::Common {

MGSkillData::MGSkillData(int id, int charano, int level, const HttpRequest::Records<Base>& bases)
    : mBaseDataID(id), mCharaId(charano + 1), mLevel(level) {
  // `bases` is indexed by id; an id beyond it, or an empty list, falls back to the master data.
  bool given = id >= 0 && id < static_cast<int>(bases.size());
  mBaseData =
      given ? std::shared_ptr<const Base>(bases[id]) : Context::data().basedata()->GetCharaSkillBase(id);
  if (mBaseData) mCount = mBaseData->fire_count;
}

void MGCharcterParam::Initialize(int charano, int standno, int castId, const std::vector<int>& paramAry,
                                 int charatype, const std::string& castname,
                                 const HttpRequest::Records<HttpRequest::Chara::SvCharaSkill>& skill,
                                 float prepassion, float passionMax,
                                 const HttpRequest::Records<MGSkillData::Base>& skillBase) {
  mCharaNo = charano;
  mStandNo = standno;
  mCastId = castId;
  mCastName = castname;
  mCharType = charatype;
  mPassionMax = passionMax;
  if (auto chara = Context::data().basedata()->GetCharaBase(charano + 1)) {
    mUnitID = chara->unit_id;
    mschoolID = chara->school_id;
  }
  // Takes four values at most, PARAM1 to SUBPARAM, so a longer list cannot run into SCORE.
  std::copy_n(paramAry.begin(), std::min<std::size_t>(paramAry.size(), SCORE), mParamater.begin());
  mParamater[SCORE] = 0;
  mParamater[PASSION] = prepassion;
  for (auto& set : skill) {
    if (!set || set->id <= 0) continue;
    auto data = std::make_shared<MGSkillData>(set->id, charano, set->lv, skillBase);
    if (!data->mBaseData) {
      platform::Log::error("there is no skill " + std::to_string(set->id));
      continue;
    }
    mSkillData.push_back(data);
    // A copy, whose count stays at the beginning.
    if (MGGameMain::sMGGameMain)
      MGGameMain::sMGGameMain->SetSkillList.push_back(std::make_shared<MGSkillData>(*data));
  }
  // The factors are 0 until this sets them to 1; without it operator[] would lose the plain
  // values.
  DataInit();
}

// For 20 with factor 1.5, addition 5 and incoming factor 1.2: (30 + 5) * 1.2 - 20 = 22. A loss
// skips the incoming factor, so a buff on gains does not deepen it.
float MGCharcterParam::AdditionValue(int type, float amount) const {
  float changed = mMulParamater[type] * amount + mAddParamater[type];
  return changed * (amount < 0 ? 1 : mAddedMulParamater[type]) - amount;
}

float MGCharcterParam::AddPattion(float val) {
  // Rounded first, then capped: 99.5 + 3 is stored as 100 if that is the maximum, yet 3 is
  // returned.
  mParamater[PASSION] = std::min(platform::roundEven(mParamater[PASSION] + val, 1), mPassionMax);
  return val;
}

// ---------------------------------------------------------------- buffs

void MGCharcterParam::AddBuff(const Buff& buff) {
  mBuffList.push_back(buff);
  DataAdding(*buff);
}

void MGCharcterParam::DataAdding(const BuffData& buff) {
  switch (buff.mBuffType) {
    case BuffType::ADD: mAddParamater[buff.mIndex] += buff.mValue; break;
    // Factors add up: two buffs of 0.5 make 2, not 2.25.
    case BuffType::MUL: mMulParamater[buff.mIndex] += buff.mValue; break;
    case BuffType::ADDEDMUL: mAddedMulParamater[buff.mIndex] += buff.mValue; break;
    // Set, not summed, so the latest buff in the list wins. A value of 4 gives 0, Excellent; 3
    // gives 1, Good; 0 leaves NoFlag.
    case BuffType::BOOL: mBoolParamtor[buff.mIndex] = NoFlag - platform::truncated(buff.mValue); break;
    case BuffType::Non: break;
  }
}

void MGCharcterParam::DataInit() {
  mAddParamater.fill(0);
  mMulParamater.fill(1);
  mAddedMulParamater.fill(1);
  mBoolParamtor.fill(NoFlag);
  for (auto& buff : mBuffList) DataAdding(*buff);
}

bool MGCharcterParam::IsBuff(ParamType type) const {
  // A flag's mIndex is a BoolParamType, so Eva, 0, would otherwise pass for PARAM1.
  return std::ranges::any_of(
      mBuffList, [type](auto& buff) { return buff->mIndex == type && buff->mBuffType != BuffType::BOOL; });
}

}  // namespace Vexa::Scenes::MiniGame::Common
