#pragma once

#include "framework/scene/page.h"
#include "game/api/play/chapter_end.h"
#include "game/training/result/random_reward.h"
#include "game/training/result/result_view.h"
#include "game/ui/items/check_window.h"
#include "game/ui/parts/tap_mask.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::Training::ChapterResult {

// A chapter is over. The server is told, what it gives is the player's at once, and then shown page by page:
// the rank with its rewards, the producer, and the idols. Each page comes in, counts, announces what has
// changed, and waits for NEXT.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Connect, ChapterEndConnect, ViewSetting, Entry1, ClearRank, ClearBonus, ChapterOpen,
         ParamLimitUp, Wait1, Out1, Entry2, ExpUp, RankUp, PhotoLimitUp, PhotoStory, Wait2, Out2, Entry3,
         Parameter, Skill, CharaRank, Wait3, Out3, Exit)
  static constexpr const char* GroupName = "ChapterResult";

  // What the idol says to a rank; nothing to the lowest.
  static void PlayClearVoice(int idol, int rank);
  static void PlayRankUp(int idol) { PlayVoice(idol, "_0005"); }

  void OnStartScene() override;
  void OnDestroyScene() override;
  void OnGuideSleep(int) { tutorial_active = false; }

  void Connect_Init();
  void ViewSetting_Init();
  void ViewSetting_Proc();

  // ---- result_steps.cpp: the rank, the goals and their rewards

  void Entry1_Init();
  void Entry1_Proc();
  void ClearRank_Init();
  void ClearBonus_Init();
  void ChapterOpen_Init();
  void ParamLimitUp_Init();
  void ParamLimitUp_Proc();
  void Wait1_Init();
  void Wait1_Term() { view_->buttonNext()->setInteractable(false); }
  void Out1_Init();

  // ---- the producer

  void Entry2_Init();
  void ExpUp_Init();
  void RankUp_Init();
  void PhotoLimitUp_Init();
  void PhotoStory_Init();
  void Wait2_Init();
  void Wait2_Term();
  void Out2_Init();

  // ---- the idols

  void Entry3_Init();
  void Parameter_Init();
  void Skill_Init() { view_->parameterSkillView()->OpenSkillMaxWindow(next()); }
  void CharaRank_Init() { view_->parameterSkillView()->OpenRankUpWindow(next()); }
  void Wait3_Init();
  void Wait3_Term() { view_->buttonNext()->setInteractable(false); }
  void Out3_Init();
  void Out3_Proc() { NextMode(); }

  void Exit_Init();

 private:
  using Reply = ::HttpRequest::Adv::ChapterEndResponse;
  using Reward = ::HttpRequest::Util::SvRewardPack;

  void NextMode();
  platform::Callback<> next() {
    return {this, [this] { NextMode(); }};
  }
  void take(const std::shared_ptr<Reply>& reply);
  bool hasNews() const;
  void updateUserData(const platform::Shared<::HttpRequest::User::SvUserUp>& up);
  const Reward& reward() const;
  // A tap anywhere runs it, once.
  void setSkipAction(platform::Callback<> act);
  void deleteSkipAction();

  using Appeals = std::deque<platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>>;
  void afterRandomReward();
  void tellOtherPrizes();
  void tellAppeals(Appeals appeals);
  void hearGuideSleep();
  void resetEntries();
  void enterIdols();
  static platform::Routine WaitCorutine(float seconds, platform::Callback<> act);

  // Its files may have to be fetched first.
  static void PlayVoice(int idol, const char* suffix);

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<Vexa::Common::UI::SystemBG::View> bgView, randomRewardBgView;
  platform::Ref<View> view_;
  platform::Ref<RandomRewardView> randomReward_;
  platform::Ref<Calendar::UI::MaskView> _mask;
  platform::Ref<Vexa::Common::UI::Item::View> _getItemView;
  std::shared_ptr<Reply> resChapterEnd;
  bool isStarted = false;
  bool tutorial_active = false;  // a guide explains this page
  bool anim_end = false;         // the first page has come in
  bool onSkip = false;           // the player was in a hurry to see the second

  // What is still to be told, and whether the next window may open.
  std::deque<platform::Shared<::HttpRequest::Chara::SvCharaParamMaxLvUp>> limitUpList;
  bool openLimitUpDialog = true;
  int chosenChapter = 0;  // a new one, where the player wants to go from here

  static inline std::vector<std::string> voice_cue, dl_voice_cue;  // those that are there, and on their way
};

}  // namespace Vexa::Scenes::Training::ChapterResult
