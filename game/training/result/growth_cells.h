#pragma once

#include "framework/ui/icon_text.h"
#include "game/api/records/chara.h"
#include "game/ui/parts/gauges.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Training::ChapterResult {

// One parameter of an idol, as it is or with what the chapter has added. The gain counts up level by level;
// all rows that count share one sound.
class CellParamInfoItem final : public platform::Component {
 public:
  FIELDS(normalBaseObj, riseBaseObj, nameTextWith, oldLvText, newLvText, arrowObj, expGaugeImage, remainText,
         nextExpText, expUpText, riseAnim, icon)
  using Up = platform::Shared<::HttpRequest::Chara::SvCharaParamUp>;
  using Param = platform::Shared<::HttpRequest::Chara::SvCharaParam>;

  // As it stands after the chapter.
  void SetParam(const Up& up);
  void SetParam(const Param& param);
  // As it stood before, ready to count.
  void ShowBeforeGain();
  void StartExpAnime();
  void SkipExpAnime();
  void StopExpAnime();
  // The last stretch has begun, or nothing is left to count.
  bool ParamUpEnd() const { return isParamUpEnd; }

  void disable() override { StopExpAnime(); }

 private:
  void PlaySE();
  void StopSE();
  bool hasGain() const { return paramUp && paramUp->param && paramUp->add_exp != 0; }
  void setName(int type);
  void showExp(int exp, int maxExp);
  void showRise(int level);
  void count(int from);
  void reachLevel();

  platform::Ref<platform::Node> normalBaseObj, riseBaseObj, arrowObj;
  platform::Ref<QRVFW::uGUI::TextWithIcon> nameTextWith;
  platform::Ref<platform::Text> oldLvText, newLvText, remainText, nextExpText, expUpText;
  platform::Ref<platform::Image> expGaugeImage, icon;
  platform::Ref<platform::Animator> riseAnim;  // celebrates each new level; may be missing
  platform::Ref<Vexa::Common::UI::AnimationGauge> gauge_;

  Up paramUp;  // none in the plain form
  int shownLv = 0;
  bool isParamUpEnd = false, holdsSound = false;
  static inline int seChannnel = -1, SEPlayCnt = 0;
};

// A skill that an idol has learned, or got better at.
class CellSkillInfoItem final : public platform::Component {
 public:
  FIELDS(nullSkillIcon, skillNameText, oldLvText, newLvText)
  void Set(const platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>& get);

 private:
  platform::Ref<platform::Node> nullSkillIcon;
  platform::Ref<platform::Text> skillNameText, oldLvText, newLvText;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
