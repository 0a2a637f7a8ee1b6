#pragma once

#include <deque>
#include <vector>

#include "framework/ui/layer.h"
#include "game/api/play/event_end.h"
#include "game/ui/cards/card_image.h"
#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Drama::UI::SkillAppealGet {

// One idol of a special appeal.
class SpAppealItem final : public platform::Component {
 public:
  FIELDS(idolImg, idolName)
  void SetIdol(const ::HttpRequest::Chara::SvCharaBase& idol);

 private:
  platform::Ref<platform::RawImage> idolImg;
  platform::Ref<platform::Text> idolName;
};

// Fills the screen with what an idol has learned or mastered, one skill after the other, or with the special
// appeal that several have found together. It speaks with her voice.
class View final : public platform::Component {
 public:
  FIELDS(rootAnimator, trigger, skillTitleParentObj, skillMainTitleText, skillSubTitleText,
         skillPhotoNameText, skillPhotoParentPos, skillContentParentObj, skillIdolRawimg,
         skillInfoContentRoot, nullSkillAppealIcon, lvValueText, lvArrowObj, lvNextValueText, lvMaxInfoObj,
         lvMaxInfoText, appealTitleParentObj, appealMainTitleText, appealSubTitleText, appealIdolNameText,
         appealContentParentObj, appealInfoContentRoot, nullAppealAppealIcon, appLvValueText, appLvArrowObj,
         appLvNextValueText, appMiniGameTypeText, appMiniGameTitleText, appLvMaxInfoText, skillAppealNameText,
         constNextExpText, constExpText, expValueText, expGaugeImg)
  using Skill = platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>;
  using Target = platform::Shared<::HttpRequest::Adv::SvAdvCharaSkillTarget>;
  using Appeal = platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>;
  enum class State : std::int32_t { INIT, STAY, OUT };

  // A target for each skill, with the photos that have brought it; it may be none. No view when there is no
  // such template; callers go on without it.
  static platform::Ref<View> Create(const std::vector<Skill>& getSkillData,
                                    const std::vector<Target>& skillTgt, platform::Callback<> closed);
  static platform::Ref<View> Create(const Skill& getSkillData, const Target& skillTgt,
                                    platform::Callback<> closed) {
    return Create(std::vector{getSkillData}, std::vector{skillTgt}, std::move(closed));
  }
  static platform::Ref<View> Create(const Appeal& getSpAppealData, const std::string& chapterTitle,
                                    platform::Callback<> closed);

  // Why the special appeal has come; a chapter's S rank if nothing is said.
  void SetReason(const std::string& text) { appealSubTitleText->setText(text); }
  // Comes in once its voice is there, or can't be had.
  void Play();
  // What a tap does: the next skill, or the end.
  void TapScreen();
  State state() const { return state_; }

  // ---- the gauge of experience, for owners who show one

  void SetDataCommon(const ::HttpRequest::Util::SvLvExpUp& expUp);
  // Once a frame; `skip` goes to its end.
  void UpdateExpGaugeAnimation(bool skip);
  bool isNowGaugeAnimation = false;

  void awake() override;
  void destroy() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  using Text = platform::Ref<platform::Text>;
  using IdolBase = platform::Shared<const ::HttpRequest::Chara::SvCharaBase>;
  struct UpParam {
    int lv = 0, exp = 0, maxExp = 0;
  };

  static platform::Ref<View> make(platform::Callback<> closed);
  void SetData(const Skill& skillGetData, const Target& skillTgt);
  void SetData(const Appeal& spAppealGetData, const std::string& chapterTitle);
  void showLayout(bool isAppeal);
  bool showPhotos(const Target& target, const IdolBase& idol);
  void showIdols(const std::vector<IdolBase>& idols);
  void keepLevels(const ::HttpRequest::Util::SvLvExpUp& before, const ::HttpRequest::Util::SvLvExp& after);
  void LoadVoice(const std::string& file);
  static platform::Routine waitForVoice(platform::Ref<View> view);
  void enter();
  void nextSkill();
  void goOnByItself();
  static platform::Routine tapLater(platform::Ref<View> view, float wait);
  void leave();
  void end();
  void inGameTutorial();
  void showExp();
  void aimAt(int exp, int maxExp) { gaugeAnimNewExp = exp, gaugeAnimMaxExp = maxExp; }

  platform::Ref<platform::Animator> rootAnimator;
  platform::Ref<platform::Button> trigger;
  // An idol's skill
  NodeRef skillTitleParentObj, skillPhotoParentPos, skillContentParentObj, skillInfoContentRoot,
      nullSkillAppealIcon, lvArrowObj, lvMaxInfoObj;
  Text skillMainTitleText, skillSubTitleText, skillPhotoNameText, lvValueText, lvNextValueText, lvMaxInfoText;
  platform::Ref<platform::RawImage> skillIdolRawimg;
  // A special appeal
  NodeRef appealTitleParentObj, appealContentParentObj, appealInfoContentRoot, nullAppealAppealIcon,
      appLvArrowObj;
  Text appealMainTitleText, appealSubTitleText, appealIdolNameText, appLvValueText, appLvNextValueText,
      appMiniGameTypeText, appMiniGameTitleText, appLvMaxInfoText;
  // Both
  Text skillAppealNameText;
  Text constNextExpText, constExpText, expValueText;
  platform::Ref<platform::Image> expGaugeImg;

  State state_ = State::INIT;
  platform::Callback<> cb;
  std::deque<std::pair<Skill, Target>> queue_;
  std::vector<platform::Ref<Common::UI::CardImage::View>> cardViewList;
  std::string voiceFile;
  bool hasVoice = false, loadedPlayVoice = false, isTutorialNow = false, isLvMax = false;
  UpParam oldParam, newParam;
  int gaugeAnimLv = 0, gaugeAnimExp = 0, gaugeAnimNewExp = 0, gaugeAnimMaxExp = 0, gaugeAnimSpeed = 1;
  float gaugeAnimTime = 0;
};

}  // namespace Vexa::Scenes::Drama::UI::SkillAppealGet
