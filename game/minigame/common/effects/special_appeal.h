#pragma once

#include "game/chara/sd_character.h"
#include "game/common/event_receiver.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/ui/parts/one_shot.h"
#include "platform/render/camera.h"

// The special appeal: the skill that several idols share, at the height of a show or a film.
namespace Vexa::Scenes::MiniGame::Common {

// Announces it, then shows what it scores.
class MGSpAppealWindow final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using LinkSkill = platform::Shared<const HttpRequest::Chara::SvLinkSkillBase>;
  FIELDS(mRankTextObj, mSkillNameText, mCharaIconImage, mAnimator, mScoreText)

  // Without `bsedata` that of the master data. A `skillid` of 0 is the appeal of those who share no skill.
  void SetData(const platform::Ref<MGCharaIconManager>& iconmanager, int skillid, int skilllv,
               LinkSkill bsedata = {});
  // Returns what the appeal adds to a score.
  int PopScore(int score);
  void Out() { node().remove(); }

  std::vector<platform::Ref<platform::RawImage>>
      mCharaIconImage;  // its members, each in an object of its own
  int mScore = 0;       // in percent of the score, until PopScore

 private:
  void showMembers(MGCharaIconManager& icons, const LinkSkill& skill);
  void later(const char* trigger);

  std::vector<Node> mRankTextObj;                             // by rarity
  std::vector<platform::Ref<platform::Text>> mSkillNameText;  // by rarity
  platform::Ref<platform::Animator> mAnimator;
  platform::Ref<platform::Text> mScoreText;
};

// Shows its members, each filmed by a camera of her own.
class SPAppealCutIn final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Idol = platform::Ref<Vexa::Common::SDCharacter>;
  FIELDS(mTexImage, CameraPos, mCharaHideCall, mScoreCall, mEndCall)
  OPERATIONS(CharaHide, ScoreTiming, EndCall)

  // How these idols move in it.
  static void PreLoad(const std::vector<int>& charaIds);
  static void Dispose() { mController.clear(); }

  // The actions come when the idols of the stage are to be hidden, when the score is due, and at the end.
  // `charaary`: the idols in the order of the stage, where they aren't those of `charamanager`. They stand
  // below this object from then on: whoever needs them again takes them back before it goes.
  void SetCharaData(const HttpRequest::Chara::SvLinkSkillBase& skillbase,
                    const platform::Ref<MGCharaManager>& charamanager, platform::Callback<> CharaHideTiming,
                    platform::Callback<> scoreTiming, platform::Callback<> endcallback,
                    const std::vector<Idol>& charaary = {});
  void CharaHide();
  void ScoreTiming() { mScoreTimingAct(); }
  void EndCall() { mEndCallBack(); }

  void start() override;
  void destroy() override;

 private:
  void film(std::size_t slot);

  static inline std::map<int, std::string> mController;  // by idol
  std::vector<platform::Ref<platform::RawImage>> mTexImage;
  std::vector<Node> CameraPos;  // where each stands, below her camera
  CallEventData mCharaHideCall, mScoreCall, mEndCall;
  platform::Callback<> mCharaHideTiming, mScoreTimingAct, mEndCallBack;
  std::vector<Idol> mSDCharacterAry;  // by place
  std::vector<Node> films_;           // the cameras, out in the world: a canvas would draw the idols itself
};

// The banner before it.
class MGSpecialAppealEntry final : public platform::Component {
 public:
  FIELDS(anim, txt)
  void SetText(const std::string& text) { txt->setText(text); }
  platform::Callback<> onOutEnd;
  void awake() override;

 private:
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Text> txt;
};

namespace SPWipe {

// Tells when the wipe has closed and when it has opened.
class AnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnInEnd, OnOutEnd)
  platform::Callback<> onInEnd, onOutEnd;
  void OnInEnd() { onInEnd(); }
  void OnOutEnd() { onOutEnd(); }
};

}  // namespace SPWipe

}  // namespace Vexa::Scenes::MiniGame::Common
