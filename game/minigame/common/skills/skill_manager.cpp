/*
 * Fires the idols' skills, holds their effects for a number of scorings and shows their banners.
 * CheckAction leads through timing and condition to SkillSet, which applies the effect, marks the
 * change and queues a cut-in. CheckCount counts the active skills down and drops those that end,
 * while update works off the queue and tells the game of changes. The list of active skills ties
 * these together, as a skill found there doesn't fire again. Initializ must come first, because
 * CheckAction reads the idols from mMGCharaManager.
 */
#include "game/minigame/common/skills/skill_manager.h"

#include "game/data/context.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGSkillManager)

namespace Vexa::Scenes::MiniGame::Common {

using BuffType = MGCharcterParam::BuffType;
using Trigger = MGSkillManager::TriggerType;

namespace {

// A skill of this type changes the game, not the idols.
constexpr int kGameSkill = 6;

// An id without a group record counts as a group without members.
bool isInGroup(int charaId, int groupId) {
  auto group = Context::data().basedata()->GetCharaGroupBase(groupId);
  return group && std::ranges::find(group->list, charaId) != group->list.end();
}

}  // namespace

// ---------------------------------------------------------------- which fire

void MGSkillManager::Initializ(const platform::Ref<MGGameMain>& gamemain,
                               const platform::Ref<MGCharaManager>& charamanager, ActionFunc func) {
  mMGGameMain = gamemain;
  mMGCharaManager = charamanager;
  mActionFunc = std::move(func);
}

void MGSkillManager::CheckAction(TriggerType trigger) {
  for (int i = 0; i < mMGCharaManager->Count(); ++i) CheckAction(trigger, mMGCharaManager->Item(i));
}

void MGSkillManager::CheckAction(TriggerType trigger, const Idol& chardata) {
  auto& param = chardata->mMGCharcterParam;
  for (auto& skill : param->mSkillData) {
    // Asked anew for each skill, so that one fired a step earlier in this loop already blocks
    // another with the same mBaseData.
    auto inForce = GetActivSkillListChara(param->mStandNo, 0);
    if (std::ranges::any_of(inForce, [&](auto& other) { return other->mBaseData == skill->mBaseData; }))
      continue;
    if (isDue(skill->mBaseData->fire_timing, trigger) && CheckSkillInvoc(*chardata, *skill))
      SkillSet(param, skill, param->mStandNo);
  }
}

bool MGSkillManager::isDue(int timing, TriggerType trigger) {
  // Any timing but 0 names a single trigger: 5 fires at PART_APPEALCAHNCE and at nothing else.
  if (timing) return static_cast<int>(trigger) == timing;
  // Whenever something is scored.
  constexpr Trigger kScorings[] = {Trigger::PART_SINGER,          Trigger::PART_PHYSICAL,
                                   Trigger::PART_APPEAL,          Trigger::ACTING_SCORETIMING,
                                   Trigger::PHYSICAL_SCORETIMING, Trigger::CULTURE_SCORETIMING};
  return std::ranges::find(kScorings, trigger) != std::end(kScorings);
}

bool MGSkillManager::CheckSkillInvoc(const MGCharData& chardata, const MGSkillData& skill) {
  enum Condition {
    PassionAtLeast = 1,
    PassionBelow,
    ReactionAtLeast,
    ReactionAtMost,
    IsWell = 7,
    IsTense,
    Never
  };
  constexpr int kTense = 3;
  auto& base = *skill.mBaseData;
  float dice = platform::Random::value();  // 1 can come, and yet 100 percent are always enough
  // A rate of 25 passes for a dice below 0.25. A rate of 0 never passes, since no dice is below 0.
  if (base.fire_rate < 100 && dice >= static_cast<float>(base.fire_rate) / 100) return false;

  auto& param = *chardata.mMGCharcterParam;
  // Reactions count from 0, the best, upwards, while fire_val counts the other way. A fire_val of
  // 2 gives asked 2, so ReactionAtLeast takes 0 to 2 and ReactionAtMost takes 2 and more.
  int reaction = static_cast<int>(param.mCharReactionType), asked = 4 - base.fire_val;
  float passion = static_cast<float>(base.fire_val) / 100;
  switch (base.fire_type) {
    case PassionAtLeast: return chardata.mPassion() >= passion;
    case PassionBelow: return chardata.mPassion() < passion;
    case ReactionAtLeast: return reaction <= asked;
    case ReactionAtMost: return reaction >= asked;
    case IsWell: return param.mAbnormalState == 0;
    case IsTense: return param.mAbnormalState == kTense;
    case Never: return false;
    // A type without a case, such as 0, sets no condition beyond the rate.
    default: return true;
  }
}

void MGSkillManager::SkillSet(const Param& param, const Skill& skill, int no) {
  // A given mActionFunc replaces SkillActionFunc altogether. If the one that runs returns false,
  // no change is marked and no cut-in is queued.
  if (!(mActionFunc ? mActionFunc(param, skill) : SkillActionFunc(param, skill))) return;
  IsUpDate = true;
  if (mMGGameMain) mMGGameMain->ActivateSkillList.push_back(skill);
  auto& base = *skill->mBaseData;
  SkillCutinData cutIn{param->mCharaNo, base.name, base.text, skill->mLevel, base.rarity, base.id};
  // A second skill of the same stand joins the entry that still waits, so that both banners come
  // up in one group; another stand gets its own entry at the end.
  auto queued = std::ranges::find(mSkillCutinDataQueue, no, &SkillCutinQueueData::mNo);
  if (queued != mSkillCutinDataQueue.end())
    queued->mData.push_back(std::move(cutIn));
  else
    mSkillCutinDataQueue.push_back({no, {std::move(cutIn)}});
}

// ---------------------------------------------------------------- what they do

bool MGSkillManager::SkillActionFunc(const Param& param, const Skill& skill) {
  if (mMGGameMain) mMGGameMain->ActionGameSkill(*param, *skill);
  if (skill->mBaseData->type == kGameSkill) {
    // The count starts afresh at each firing, because CheckCount has used up the one in the shared
    // MGSkillData.
    skill->mCount = skill->mBaseData->fire_count;
    mActivSkillList.push_back(std::make_unique<SkillValidityData>(skill, param->mStandNo));
  } else {
    CharaSkillBuf(param, skill);
  }
  return true;
}

void MGSkillManager::CharaSkillBuf(const Param& param, const Skill& skill) {
  skill->mCount = skill->mBaseData->fire_count;
  auto buffs = buffsOf(skill, static_cast<float>(GetSubEffectVal(*skill, *param)));
  // The entry is kept even if there are no targets or no buffs. The skill then still counts as
  // active and lasts its scorings.
  auto active = std::make_unique<SkillValidityCharaData>(skill, param->mStandNo);
  for (auto& target : GetTargetList(*param, *skill))
    for (auto& buff : buffs) {
      // Each target gets the same shared buff objects. The pair is noted next to it so that
      // BuffDispose can hand exactly this buff back to this idol.
      target->AddBuff(buff);
      active->mBuffDataList.push_back({target, buff});
    }
  mActivSkillList.push_back(std::move(active));
}

// Turns a skill's values, its level and the percent from GetSubEffectVal into buffs. With val_a
// 10, val_b 1 and level 5, first is 0.15 at 100 percent and 0.18 at 120 percent. A type without a
// case yields no buffs.
std::vector<MGCharcterParam::Buff> MGSkillManager::buffsOf(const Skill& skill, float percent) const {
  enum Type {
    OneParameter = 2,
    TwoParameters,
    AllParameters,
    Passion,
    Score,
    ScorePoints = 8,
    Rating,
    PassionPoints
  };
  using P = MGCharcterParam;
  auto& base = *skill->mBaseData;
  auto level = static_cast<float>(skill->mLevel);
  // Percents of percents, as fractions.
  float first = (base.val_a + base.val_b * level) * 0.01f * percent * 0.01f;
  float second = (base.val_c + base.val_d * level) * 0.01f * percent * 0.01f;
  // Points stay whole numbers where first is a fraction: 100 + 10 * 5 at 100 percent is 150.
  float points = (base.val_a + base.val_b * level) * percent * 0.01f;

  std::vector<P::Buff> buffs;
  auto add = [&](int index, BuffType type, float value) {
    buffs.push_back(std::make_shared<P::BuffData>(index, type, skill, value));
  };
  auto isColumn = [](int column, float id) {
    return static_cast<float>(MGGameMain::GetParamTypeID(column)) == id;
  };
  auto& used = MGContext::data().UseParamList;
  // UseParamList can be too short to hold a further parameter, hence the size test before the
  // access.
  auto further = static_cast<float>(used.size() > P::SUBPARAM ? used[P::SUBPARAM] : 0);

  switch (base.type) {
    case OneParameter:
      for (int i = P::PARAM1; i <= P::PARAM3; ++i)
        if (isColumn(i, base.val_c)) {
          add(i, BuffType::MUL, first);
          break;
        }
      if (further == base.val_c) add(P::SUBPARAM, BuffType::MUL, first);
      break;
    case TwoParameters:
      for (int i = P::PARAM1; i <= P::PARAM3; ++i) {
        bool isFirst = isColumn(i, base.val_e);
        if (!isFirst && !isColumn(i, base.val_f)) continue;
        add(i, BuffType::MUL, isFirst ? first : second);
        break;
      }
      if (further == base.val_e) add(P::SUBPARAM, BuffType::MUL, first);
      if (further == base.val_f) add(P::SUBPARAM, BuffType::MUL, second);
      break;
    case AllParameters:
      for (int i = P::PARAM1; i <= P::SUBPARAM; ++i) add(i, BuffType::MUL, first);
      break;
    case Passion: add(P::PASSION, BuffType::MUL, first); break;
    case Score: add(P::SCORE, BuffType::MUL, first); break;
    case Rating:
      add(P::SCORE, BuffType::ADD, points);
      // The index comes from BoolParamType here, and val_d is the flag's value instead of a growth
      // per level.
      add(static_cast<int>(P::BoolParamType::Eva), BuffType::BOOL, std::trunc(base.val_d));
      break;
    case ScorePoints: add(P::SCORE, BuffType::ADD, points); break;
    // Takes first and not points, so a val_a of 1000 adds 10 at 100 percent.
    case PassionPoints: add(P::PASSION, BuffType::ADD, first); break;
    default: break;
  }
  return buffs;
}

std::vector<MGSkillManager::Param> MGSkillManager::GetTargetList(const MGCharcterParam& param,
                                                                 const MGSkillData& skill) const {
  enum Target { Herself = 1, Group, All, Unit, School, One };
  auto& base = *skill.mBaseData;
  // Groups list character ids, which are mCharaNo + 1, while One compares with mCharaNo itself: a
  // detail of 2 means the idol with id 3.
  auto isMeant = [&](const MGCharcterParam& other) {
    switch (base.fire_target) {
      case Herself: return other.mCharaNo == param.mCharaNo;
      case Group: return isInGroup(other.mCharaNo + 1, base.fire_target_detail);
      case All: return true;
      case Unit: return other.mUnitID == base.fire_target_detail;
      case School: return other.mschoolID == base.fire_target_detail;
      case One: return other.mCharaNo == base.fire_target_detail;
      default: return false;
    }
  };
  std::vector<Param> targets;
  for (auto& idol : mMGCharaManager->mMGCharData)
    if (isMeant(*idol->mMGCharcterParam)) targets.push_back(idol->mMGCharcterParam);
  return targets;
}

// 100 leaves the effect as it is. ForEachOfGroup adds plus_val for each idol of the group who is
// present, so two idols at 20 make 140; the other conditions add plus_val once or not at all.
int MGSkillManager::GetSubEffectVal(const MGSkillData& skill, const MGCharcterParam& param) const {
  enum Effect { ForEachOfGroup = 1, Stage, Role, Program = 5, ProgramAndStage, ProgramAndStage2 };
  auto& base = *skill.mBaseData;
  if (base.plus_effect == ForEachOfGroup) {
    auto in = [&](auto& idol) { return isInGroup(idol->mMGCharcterParam->mCharaNo + 1, base.plus_target1); };
    return 100 + base.plus_val * static_cast<int>(std::ranges::count_if(mMGCharaManager->mMGCharData, in));
  }
  auto game = mMGGameMain ? mMGGameMain->mBaseData : nullptr;
  if (!game) return 100;
  bool fits = false;
  switch (base.plus_effect) {
    case Stage: fits = game->attr_id == base.plus_target1; break;
    case Role: fits = param.mCastId == base.plus_target1; break;
    case Program: fits = game->program_id == base.plus_target1; break;
    case ProgramAndStage:
    case ProgramAndStage2:
      fits = game->program_id == base.plus_target1 && game->attr_id == base.plus_target2;
      break;
    default: break;
  }
  return fits ? 100 + base.plus_val : 100;
}

// ---------------------------------------------------------------- how long they last

void SkillValidityCharaData::BuffDispose() {
  // The list is emptied before the work, because Release and then the destructor both come here.
  // The second call finds nothing and can't take a buff back twice.
  auto given = std::exchange(mBuffDataList, {});
  for (auto& [idol, buff] : given) idol->BuffRest(buff);
  // DataInit runs after the last buff is off, once for each run of entries with the same idol.
  for (std::size_t i = 0; i < given.size(); ++i)  // an idol's entries stand together
    if (i == 0 || given[i].idol != given[i - 1].idol) given[i].idol->DataInit();
}

void MGSkillManager::CheckCount() {
  auto ended = std::erase_if(mActivSkillList, [](auto& active) {
    auto& count = active->mMGSkillData->mCount;
    // A count that is 0 when the skill fires is never lowered, so that skill stays until the
    // manager goes. A count of 2 survives the first call and ends in the second.
    if (count <= 0 || --count > 0) return false;
    active->Release();
    return true;
  });
  IsUpDate |= ended > 0;
}

std::vector<MGSkillManager::Skill> MGSkillManager::GetActivSkillList(int type) const {
  std::vector<Skill> found;
  for (auto& active : mActivSkillList)
    if (type == 0 || active->mMGSkillData->mBaseData->type == type) found.push_back(active->mMGSkillData);
  return found;
}

std::vector<MGSkillManager::Skill> MGSkillManager::GetActivSkillListChara(int stand, int type) const {
  std::vector<Skill> found;
  for (auto& active : mActivSkillList)
    if (active->mStandNo == stand && (type == 0 || active->mMGSkillData->mBaseData->type == type))
      found.push_back(active->mMGSkillData);
  return found;
}

// ---------------------------------------------------------------- the cut-ins

void MGSkillManager::update() {
  // The wait runs on while IsLock is set; the lock only keeps the next group from starting.
  if (mCutinWait > 0) {
    mCutinWait -= platform::Clock::delta();
  } else if (!mSkillCutinDataQueue.empty() && !IsLock) {
    auto group = std::move(mSkillCutinDataQueue.front().mData);
    mSkillCutinDataQueue.pop_front();
    // Added, not assigned, so the overshoot of the last frame is made up for: from -0.02 the next
    // wait is 0.98 with a delay of 1.
    mCutinWait += sDelayTime;
    CutInStart(std::move(group));
  }
  // However many skills fired or ended since the last update, the game hears of it in one call.
  if (std::exchange(IsUpDate, false) && mMGGameMain) mMGGameMain->SkillChenged();
}

void MGSkillManager::CutInStart(std::vector<SkillCutinData> group) {
  // Without a prefab or a place to put it, the group is dropped; update has already taken it off
  // the queue.
  if (mCutInPfb && !mPoiint.empty()) startRoutine(showGroup(std::move(group)));
}

// The group is taken by value because the routine goes on over several frames and needs its own
// copy.
platform::Routine MGSkillManager::showGroup(std::vector<SkillCutinData> group) {
  constexpr float kApart = 0.15f;
  for (std::size_t i = 0; i < group.size(); ++i) {
    // Places are used in turn: with three of them, the fourth banner goes to the first place
    // again.
    auto banner = platform::Node::copy(mCutInPfb, mPoiint[i % mPoiint.size()]);
    banner->component<SkillCutin>()->SetData(group[i]);
    co_yield platform::Wait{.seconds = kApart};
  }
}

}  // namespace Vexa::Scenes::MiniGame::Common
