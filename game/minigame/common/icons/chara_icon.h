#pragma once

#include "game/minigame/common/chara_data.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::Common {

// An idol of the unit, small: her face, her passion, what skills do for her, and a button to choose her by.
class MGCharaIcon : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Idol = MGCharaManager::Idol;
  FIELDS(mSweatAnim, mMaxObj, mMaxAnim, mSkillIconAnimator, mAnimator, mCautionIcon, mButtonBase,
         mSelectIconL, mButton, mParamIcon, mActIcon, mActText, mGauge, mPreGauge, mCharaImage,
         mHorizontalLayoutGroup, mParamSprite)
  OPERATIONS(OnClick)
  enum class SkillIconType : std::int32_t { Param1, Param2, Param3, SubParam, Passion, EvaUp, Score, Count };

  // `action` gets the place where she stands.
  void SetData(const Idol& data, int gameno, platform::Callback<int> action, float passionmax);
  // With the icon of a parameter, or with the name of her role.
  void SetData(const Idol& data, int iconparam, int gameno, platform::Callback<int> action, float passionmax);
  void SetData(const Idol& data, const std::string& yaku, int gameno, platform::Callback<int> action,
               float passionmax);

  // ---- choosing her

  virtual void Select();
  virtual void UnSelect();
  virtual void BtnBaseDisable();
  virtual void OnClick();
  void BtnOn();
  void BtnReset();
  // `isSoon`: without the animation.
  void BtnEnable(bool isSoon) { press("enable", isSoon); }
  void BtnDisable(bool isSoon) { press("disable", isSoon); }

  // ---- what it shows

  void AllReset();
  void ShowCaution() { mCautionIcon->setActive(true); }
  void HideCaution() { mCautionIcon->setActive(false); }
  void ShowExtention() { mActIcon->setActive(true); }
  void HideExtention() { mActIcon->setActive(false); }
  void OutAnim();
  void SkillIconShow(SkillIconType type);
  void SkillIconPop(SkillIconType type) { trigger(type, "action"); }
  void SkillIconOut(SkillIconType type) { trigger(type, "out"); }
  // How far her passion would rise by `value`.
  void DrawPreGauge(bool flag, float value);
  // A burst, as passion comes in.
  void AddTention(const std::string& text);
  void EmotionChenge([[maybe_unused]] int no, [[maybe_unused]] float time) {}
  void SetSweat(bool flag);
  void SetEvaUp(bool flag);

  Node PassionMax() const { return mMaxObj; }
  float mPattionPar() const { return mGauge->fillAmount(); }
  // Where effects belong.
  Node mPostIcon() const;

  platform::Ref<platform::RawImage> mCharaImage;
  Idol mMGCharData;
  int mGameNo = 0;
  float mPassionMax = 0;
  bool IsMax = false;

  void start() override;
  void update() override;

 protected:
  platform::Ref<platform::Animator> mSweatAnim, mMaxAnim, mAnimator;
  Node mMaxObj, mCautionIcon, mButtonBase, mSelectIconL, mActIcon, mHorizontalLayoutGroup;
  platform::Ref<platform::Button> mButton;
  platform::Ref<platform::Image> mParamIcon, mGauge, mPreGauge;
  platform::Ref<platform::Text> mActText;

 private:
  using Buffs = std::array<bool, static_cast<int>(SkillIconType::Count)>;
  Buffs buffs() const;
  void showBuffs();
  void mark(bool chosen);
  void press(const char* trigger, bool isSoon);
  void trigger(SkillIconType type, const char* trigger);
  platform::Routine enter(platform::Ref<platform::Animator> animator);
  platform::Routine burst();
  std::shared_ptr<platform::Sprite> pictureOf(int parameter) const;
  void paint(SkillIconType type, int parameter);

  std::vector<platform::Ref<platform::Animator>> mSkillIconAnimator;  // by SkillIconType
  std::vector<std::shared_ptr<platform::Sprite>> mParamSprite;        // by parameter, the first is 1
  Node mEffect_prfb;
  platform::Callback<int> mClickAction;
};

}  // namespace Vexa::Scenes::MiniGame::Common
