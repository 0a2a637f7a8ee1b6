#pragma once

#include <vector>

#include "game/api/play/event_end.h"
#include "game/ui/idols/idol_icon.h"
#include "platform/animation/animator.h"

// What the pages of a day's result are made of.

namespace Vexa::Scenes::Drama {

// An idol's face, and how her form has changed.
class DailyResultIdolIcon final : public platform::Component {
 public:
  FIELDS(idolIcon, conditionIconBefore, conditionIconAfter, conditionIcons)
  void SetIdolIcon(const std::string& name);
  void SetConditionIcon(int newCond, int oldCond);
  void conditionDispOff() { conditionIconBefore->node().parent()->setActive(false); }

 private:
  platform::Ref<platform::RawImage> idolIcon;
  platform::Ref<platform::Image> conditionIconBefore, conditionIconAfter;
  std::vector<std::shared_ptr<platform::Sprite>> conditionIcons;  // from the worst to the best
};

// One parameter with what it has gained.
class DailyResultParamIcon final : public platform::Component {
 public:
  FIELDS(paramText, iconImage)
  void SetParamIcon(const std::string& fileName) { iconImage->setSprite("parameter/" + fileName); }
  void SetParam(int value);
  void SetActiveComponents(bool flag);

 private:
  platform::Ref<platform::Text> paramText;
  platform::Ref<platform::Image> iconImage;
};

// A row for an idol: her face, then a place for each parameter that has risen.
class DailyResultIdolParamCell final : public platform::Component {
 public:
  FIELDS(bgFooterRectTrans, childParentTrans, idolIcon, paramIconBase, ConditionAnim)
  static constexpr float paraIconX = 80, idolIconX = 80;
  using NodeRef = platform::Ref<platform::Node>;

  static platform::Ref<DailyResultIdolParamCell> Create(const NodeRef& parent);
  void SetCharaImage(int chara_id);
  void SetParamUpData(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam);
  void SetUpCondUpData(const ::HttpRequest::Adv::SvAdvMgmConditionUp* upCond);
  // So wide as if there were so many parameters.
  void ResizeWidth(std::size_t length);
  void ParamIconDisable() { paramIconBase->node().setActive(false); }

  void start() override;

  // How many parameters have risen.
  static std::size_t RisenCount(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam);

 private:
  DailyResultParamIcon& addPlace();
  void SetBgImageWidth(std::size_t size);

  NodeRef bgFooterRectTrans, childParentTrans;
  platform::Ref<DailyResultIdolIcon> idolIcon;
  platform::Ref<DailyResultParamIcon> paramIconBase;
  platform::Ref<platform::Animator> ConditionAnim;
  std::vector<platform::Ref<DailyResultParamIcon>> paramIconList;
  bool isConditionUp = false;
};

// An idol's skill: it is new, or has risen.
class DailyResultIdolSkillCell final : public platform::Component {
 public:
  FIELDS(idolIconImg, getSkillObj, getSkillText, lvUpSkillObj, lvUpSkillText, lvUpOldLvText, lvUpNewLvText,
         lvMaxIcon)
  static platform::Ref<DailyResultIdolSkillCell> Create(const platform::Ref<platform::Node>& parent);
  void SetData(const ::HttpRequest::Chara::SvCharaSkillGet& skillGet);

 private:
  platform::Ref<platform::RawImage> idolIconImg;
  platform::Ref<platform::Node> getSkillObj, lvUpSkillObj, lvMaxIcon;
  platform::Ref<platform::Text> getSkillText, lvUpSkillText, lvUpOldLvText, lvUpNewLvText;
};

// A line below the panel that tells where the gains count.
class DailyResultInfoLabel final : public platform::Component {
 public:
  FIELDS(infoText, animator, animRoot)
  static platform::Ref<DailyResultInfoLabel> Create();
  void SetText(int typ);
  void SetText(const std::string& text) { infoText->setText(text); }
  const platform::Ref<platform::Node>& getRoot() const { return animRoot; }
  void Entry() { animator->setTrigger("entry"); }
  void Out() { animator->setTrigger("out"); }

 private:
  platform::Ref<platform::Text> infoText;
  platform::Ref<platform::Animator> animator;
  platform::Ref<platform::Node> animRoot;
};

// The idols of a unit side by side.
class SkipMemberProduceCell final : public platform::Component {
 public:
  FIELDS(contentRoot)
  static platform::Ref<SkipMemberProduceCell> Create(const platform::Ref<platform::Node>& root,
                                                     const std::string& group = {},
                                                     const std::string& name = {});
  void SetData(const std::vector<int>& idolList);

 private:
  platform::Ref<platform::Node> contentRoot;
  std::vector<platform::Ref<Common::UI::IdolIconItem>> iconList;
};

}  // namespace Vexa::Scenes::Drama
