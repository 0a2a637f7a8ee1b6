#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/api/records/chara.h"
#include "game/api/records/chara_master.h"
#include "platform/values/shared.h"

// What an idol brings into a mini-game, and what skills make of it.
namespace Vexa::Scenes::MiniGame::Common {

// How she takes what the player did for her.
enum class CharReactionType : std::int32_t { Excellent, Good, OK, Bad, Non };

// A skill that an idol has set for this play.
struct MGSkillData {
  using Base = HttpRequest::Chara::SvCharaSkillBase;
  // `charano` is her id - 1. `bases`, by id, stands in for the master data when it is given.
  MGSkillData(int id, int charano, int level, const HttpRequest::Records<Base>& bases = {});

  int mBaseDataID = 0, mCharaId = 0, mLevel = 0;
  int mCount = 0;  // scorings that it still lasts; 0 from the start: to the end of the play
  platform::Shared<const Base> mBaseData;
};

class MGCharcterParam {
 public:
  // PARAM1 to PARAM3 are the kind's main parameters, see Kind::parameters.
  enum ParamType : std::int32_t { PARAM1, PARAM2, PARAM3, SUBPARAM, SCORE, PASSION, None, Count };
  // A buff adds to a value, to its factor, to the factor of what comes in, or sets a flag.
  enum class BuffType : std::int32_t { ADD, MUL, ADDEDMUL, BOOL, Non };
  enum class BoolParamType : std::int32_t { Eva, EvaOverOK, EvaUnderOK, Count };

  // One buff, shared by everyone it is on.
  struct BuffData {
    BuffData(int index, BuffType type, platform::Shared<MGSkillData> skill, float value)
        : mBuffType(type),
          mCount(skill ? skill->mCount : 0),
          mIndex(index),
          mValue(value),
          mSkillData(std::move(skill)) {}
    BuffType mBuffType;
    int mCount;
    int mIndex;  // a ParamType; a BoolParamType for flags
    float mValue;
    platform::Shared<MGSkillData> mSkillData;  // what made it
  };
  using Buff = platform::Shared<BuffData>;

  // `paramAry` is MGUseCharaData::GetGameUseScore. The game that runs learns of her skills, too.
  void Initialize(int charano, int standno, int castId, const std::vector<int>& paramAry, int charatype,
                  const std::string& castname,
                  const HttpRequest::Records<HttpRequest::Chara::SvCharaSkill>& skill, float prepassion,
                  float passionMax, const HttpRequest::Records<MGSkillData::Base>& skillBase = {});

  // ---- values

  // With all buffs.
  float operator[](int type) const { return mParamater[type] * mMulParamater[type] + mAddParamater[type]; }
  // What the buffs add to an amount of that parameter that she is about to get.
  float AdditionValue(int type, float amount) const;
  // Both return what they were given.
  float AddScore(float val) { return mParamater[SCORE] += val, val; }
  // Kept in tenths, and never above her maximum.
  float AddPattion(float val);
  float mScore() const { return mParamater[SCORE]; }
  float mPassion() const { return mParamater[PASSION]; }  // from 0 to mPassionMax
  float GetPassion() const { return mPassion(); }
  float CalcAddPassion(float val) const { return mPassion() + val; }

  // ---- buffs

  void AddBuff(const Buff& buff);
  // DataInit has to follow.
  void BuffRest(const Buff& buff) { std::erase(mBuffList, buff); }
  const std::vector<Buff>& GetBufList() const { return mBuffList; }
  // Reckons the buffs anew.
  void DataInit();
  bool IsBuff(ParamType type) const;
  bool IsBoolBuff(BoolParamType type) const { return mBoolParamtor[static_cast<int>(type)] < NoFlag; }
  // The reaction that a skill promises, as a CharReactionType; NoFlag without one.
  int IsEvaUp() const { return mBoolParamtor[0]; }

  static constexpr int NoFlag = 4;
  std::vector<platform::Shared<MGSkillData>> mSkillData;
  std::vector<Buff> mBuffList;
  CharReactionType mCharReactionType = CharReactionType::Non;  // of the scoring that is on
  int mAbnormalState = -1;  // her ailment in the drama, 0 for none; -1 in other games
  std::array<float, Count> mParamater{}, mAddParamater{}, mMulParamater{}, mAddedMulParamater{};
  std::array<int, 3> mBoolParamtor{NoFlag, NoFlag, NoFlag};
  int mCharType = 0;  // the parameter that her place favours, 1 to 6
  int mCastId = 0;
  std::string mCastName;
  int mCharaNo = 0;  // her id - 1
  int mUnitID = 0, mschoolID = 0;
  int mStandNo = 0;
  float mPassionMax = 0;

 private:
  void DataAdding(const BuffData& buff);
};

}  // namespace Vexa::Scenes::MiniGame::Common
