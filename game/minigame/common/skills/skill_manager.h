#pragma once

#include <deque>
#include <functional>

#include "game/minigame/common/chara_data.h"
#include "game/minigame/common/skills/skill_cutin.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGGameMain;

// A skill that is in force.
struct SkillValidityData {
  SkillValidityData(platform::Shared<MGSkillData> skill, int standNo)
      : mMGSkillData(std::move(skill)), mStandNo(standNo) {}
  virtual ~SkillValidityData() = default;
  // Takes back what it did.
  virtual void Release() {}

  platform::Shared<MGSkillData> mMGSkillData;
  int mStandNo;  // where its idol stands; -1 for none
};

// One that changes idols.
struct SkillValidityCharaData final : SkillValidityData {
  using SkillValidityData::SkillValidityData;
  ~SkillValidityCharaData() override { BuffDispose(); }
  void Release() override { BuffDispose(); }
  void BuffDispose();

  struct Given {
    platform::Shared<MGCharcterParam> idol;
    MGCharcterParam::Buff buff;
  };
  std::vector<Given> mBuffDataList;
};

// Decides at the moments of a play which of the idols' skills fire, keeps them in force for as many scorings
// as they last, and shows their cut-ins one idol after another.
class MGSkillManager : public platform::Component {
 public:
  FIELDS(sDelayTime, mCutInPfb, mPoiint)
  using Idol = MGCharaManager::Idol;
  using Param = platform::Shared<MGCharcterParam>;
  using Skill = platform::Shared<MGSkillData>;

  // The moments.
  enum class TriggerType : std::int32_t {
    GAMESTART = 1,
    PART_SINGER,
    PART_PHYSICAL,
    PART_APPEAL,
    PART_APPEALCAHNCE,
    SING_SUPPORT = 8,
    BODY_SUPPORT,
    APPEAL_SUPPORT,
    WAITING_START,
    ACTING_SCORETIMING,
    PHYSICAL_SCORETIMING,
    CULTURE_SCORETIMING,
  };
  // What firing a skill does; false: it doesn't fire after all.
  using ActionFunc = std::function<bool(const Param&, const Skill&)>;

  void Initializ(const platform::Ref<MGGameMain>& gamemain, const platform::Ref<MGCharaManager>& charamanager,
                 ActionFunc func = {});
  // For all idols, or for one.
  void CheckAction(TriggerType trigger);
  void CheckAction(TriggerType trigger, const Idol& chardata);
  // A scoring has passed.
  void CheckCount();
  // Those in force, in the order in which they fired; all kinds for 0.
  std::vector<Skill> GetActivSkillList(int type) const;
  std::vector<Skill> GetActivSkillListChara(int stand, int type) const;
  // At once, beside one another.
  void CutInStart(std::vector<SkillCutinData> group);

  bool IsLock = false;  // cut-ins wait

  void update() override;

 protected:
  // What a further condition makes of its effect, in percent.
  virtual int GetSubEffectVal(const MGSkillData& skill, const MGCharcterParam& param) const;
  bool SkillActionFunc(const Param& param, const Skill& skill);

 private:
  // The cut-ins of one idol that wait together.
  struct SkillCutinQueueData {
    int mNo;
    std::vector<SkillCutinData> mData;
  };
  static bool isDue(int timing, TriggerType trigger);
  static bool CheckSkillInvoc(const MGCharData& chardata, const MGSkillData& skill);
  void SkillSet(const Param& param, const Skill& skill, int no);
  void CharaSkillBuf(const Param& param, const Skill& skill);
  std::vector<MGCharcterParam::Buff> buffsOf(const Skill& skill, float percent) const;
  std::vector<Param> GetTargetList(const MGCharcterParam& param, const MGSkillData& skill) const;
  platform::Routine showGroup(std::vector<SkillCutinData> group);

  std::vector<std::unique_ptr<SkillValidityData>> mActivSkillList;
  float sDelayTime = 1;  // seconds between the cut-ins of two idols
  platform::Ref<platform::Node> mCutInPfb;
  std::vector<platform::Ref<platform::Node>> mPoiint;  // where they appear
  platform::Ref<MGCharaManager> mMGCharaManager;
  ActionFunc mActionFunc;
  std::deque<SkillCutinQueueData> mSkillCutinDataQueue;
  float mCutinWait = 0;
  bool IsUpDate = false;  // a skill has fired or ended since the last frame
  platform::Ref<MGGameMain> mMGGameMain;
};

}  // namespace Vexa::Scenes::MiniGame::Common
