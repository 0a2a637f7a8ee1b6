#pragma once

#include "game/minigame/common/effects/fade.h"
#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/icons/passion_production.h"
#include "game/minigame/common/result_screen.h"
#include "game/minigame/common/skills/skill_manager.h"
#include "game/minigame/common/stage/filmed_idols.h"
#include "game/minigame/live/appeal/appeal_chance.h"
#include "game/minigame/live/controls/action.h"
#include "game/minigame/live/controls/reaction_cut_in.h"
#include "game/minigame/live/gauges/score_gauge.h"
#include "game/minigame/live/gauges/song_bar.h"
#include "game/minigame/live/stage/live_stage.h"
#include "game/minigame/live/title_card.h"
#include "platform/ui/canvas.h"

namespace Vexa::Scenes::MiniGame::MG00 {

class Scene;

enum class Mode : std::int32_t {
  Init,
  DownLoad,
  DownLoadWait,
  Load,
  LoadWait,
  Connect,
  DataInit,
  Tutorial,
  Title,
  PassionUp,
  Game,
  Result,
  End,
  EndWait
};

// A live show from its first download to its result. The song's parts come one after the other: idols ask for
// something, the player gives it to one of them, the whole unit scores. Then the passion of all pours into
// one appeal.
//   live_main.cpp     the way through the modes, pausing and leaving
//   live_loading.cpp  what it needs before it can begin
//   turns.cpp         the parts of the song: who asks, what is given, what it scores
//   finale.cpp        the appeal chance and the special appeal
class MG00Main final : public Common::MGGameMain {
 public:
  using Node = platform::Ref<platform::Node>;
  using Animator = platform::Ref<platform::Animator>;
  using Group = platform::Ref<platform::CanvasGroup>;
  using Reaction = Common::CharReactionType;
  enum class GameOutMode : std::int32_t { Play, Pause, Clear, Retry, Retire };
  enum class GameProcMode : std::int32_t {
    Non,
    Start,
    Skill1,
    Emotion,
    ItemCheck,
    Itemuse,
    Reaction,
    AddScore,
    Wait,
    LinkSkill,
    LinkSkillFalse,
    EndProcess
  };
  FIELDS_AFTER(Common::MGGameMain, mWorldPrefab, mMGTitle, mScore, mUITypeA, mUITypeB, mUITypeAEff,
               m2DTopCanvasGroup, mMGSkillManager, mUIEffectBaseA, rootSPAppealWipe, mMG00Action,
               mMGAppealChance, mMGFade, mCutInPrefab, mAppeal, mSpAppealWindowPrefab, mSpAppealWindowNull,
               mSpAppealCutInNull, mAppealRabel, mMGPassionProduction, mFadeUIAnim, mScoreAnim,
               mSeqenceBarNull, mIconImage, mResultPrefab, mAppealLayers)

  static inline platform::Ref<MG00Main> sMG00GameMain;  // the one that runs
  // With all that it keeps. Also when there is none.
  static void MGMainDispose();

  // ---- the way through the modes

  void SetScene(const platform::Ref<Scene>& scene);
  void TitleShow();
  void TutorialStart();
  void SetMenuButton();
  void SetAutoButton(bool enable);
  void Pause() override;
  void SkillChenged() override;
  void MenuHide() override { setLayers(0); }
  void MenuShow() override { setLayers(1); }
  void MenuBHide() override { moveDisplay("out", "entry"); }
  void MenuBShow() override { moveDisplay("entry", "out"); }

  // ---- loading

  void DownLoadData();
  void DataLoad();
  bool IsLoading() const;  // true when all is there
  void SetControls();      // lets the player choose among the idols
  void DataLoadEnd();
  void DataInit() { sMG00GameMain = this; }
  static void DownLoadEnd();

  // ---- the parts of the song

  void ItemSequenceStart(int paramId);
  GameOutMode GamaProc();
  // Whether a skill made it better, and how she takes it; Non when this part has had its item.
  std::pair<bool, Reaction> UseItem(int chara, const Common::MGItemData& item);
  void TimeUp(int part);
  void ProcuseItem(Reaction reaction, int part);
  void ProcAddScore(int part);
  void AddScore(int part, float score, bool toIdols);
  void AddTension(int chara, float amount);
  static const std::string& GetSupportMessage(int charaNo, int line);
  // The seconds that are left to choose in.
  float GetItemLimit() const;
  void EmotionReset();
  void ChangeEmotion();

  // ---- the appeal

  void StartLinkSkill();
  void SpAppealAddScore(VexaLiveCallbackType type);
  void AddLinkSkillScore(float score, int num) override;
  // `covered`: the screen is; the stage can change.
  void WipeIn(platform::Callback<> covered);
  void WipeOut();
  void AppealRabelShow() { mAppealRabel->setActive(true); }

  // ---- what its parts reach through it

  platform::Ref<Common::MGRenderTexCharacter> mRenderTexCharcter;
  platform::Ref<MG00CharaManager> mMGCharaManager;
  platform::Ref<Score> mScore;
  platform::Ref<SeqenceBar> mSeqenceBar;
  platform::Ref<Common::MGSkillManager> mMGSkillManager;
  platform::Ref<TimelineManagerMG00> mTimelineManagerMG00;
  platform::Ref<MG00Action> mMG00Action;
  platform::Ref<MGAppealChance> mMGAppealChance;
  Node mUIEffectBaseA;
  int LinkSkillNo = 0;  // below 1 for none
  int mLinkSkillScore = 0;
  bool IsLinkSkill = false;  // the appeal chance runs
  Mode mMode = Mode::Init;
  GameProcMode mGameProcMode = GameProcMode::Non;
  int mSelectrCharaNo = -1;  // who was chosen in this part
  std::optional<Common::MGItemData> mSelectItem;

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  using Record = LiveSupportActionData;
  void setLayers(float alpha);
  void moveDisplay(const char* trigger, const char* other);
  void leave();
  void forgetShared();
  void afterTitle();
  void beginSong();
  void showResult();
  void wait(float seconds, platform::Callback<> act);

  void loadIdols();
  void loadStage();
  platform::Routine loadTimeline(Node prefab);
  void takeTimeline(const Node& timeline);
  void failLoading();

  void startPart();
  void requestItems();
  void autoPick();
  platform::Routine shineOn(int chara, float seconds);
  void giveReaction(Reaction reaction);
  float passionGain(Reaction reaction) const;
  Record* record(int part);
  bool isAutoOn() const;
  static bool hasBoost(int effectType);

  platform::Routine openAppealChance();
  void handOver();
  platform::Routine stageTogether();
  platform::Routine stageCutIn();
  platform::Routine stageMiss();
  platform::Routine Wipe(float delay, platform::Callback<> covered);
  void scoreAppeal(bool shown);
  platform::Routine sendAppealScore(float score, int lists);

  Node mWorldPrefab, world_;  // what stands outside of the UI: idols, stage and film set
  platform::Ref<MGTitle> mMGTitle;
  Group mUITypeA, mUITypeB, mUITypeAEff, m2DTopCanvasGroup;
  std::vector<Group> mAppealLayers;
  Node rootSPAppealWipe;
  platform::Ref<MGFade> mMGFade;
  Node mCutInPrefab, mTimelineObj;
  platform::Ref<MG00CharCutIn> mMG00CharCutIn;
  Node mAppeal, mSpAppealWindowPrefab;
  platform::Ref<Common::MGSpAppealWindow> mSpAppeal_window2;
  Node mSpAppealWindowNull, mSpAppealCutInNull, mAppealRabel;
  platform::Ref<Common::MGPassionProduction> mMGPassionProduction;
  Node mSAEffect, mKamihubuki;
  Animator mFadeUIAnim, mScoreAnim;
  platform::Ref<Scene> mScene;
  std::vector<int> mSupportTextId;        // what each idol asks for in this part
  std::vector<ParamType> mParamTypeList;  // of each part so far
  bool IsItemUse = false;
  Node mSeqenceBarNull;
  std::vector<Picture> mIconImage;  // of the three parameters and the appeal
  std::string mResultPrefab;        // the path of its template
  platform::Ref<Common::ResultScreen> mMGResult;
  Node cutInPrefab_;  // of an appeal of two
  platform::Ref<Common::SPAppealCutIn> mSAData;
  Node mAppecanWipe;
  Animator mAppchanWipeAnim;
  int supportCnt = 0;
  float mItemCheckCount = 0, mItemCheckTime = 5, mItemWait = 1, mItemWaitTime = 2.5f;  // seconds
  platform::Shared<const HttpRequest::Chara::SvLinkSkillBase> mLinkSkillBase;
  bool isAppealDue_ = false;  // it succeeded and has no score yet
};

}  // namespace Vexa::Scenes::MiniGame::MG00
