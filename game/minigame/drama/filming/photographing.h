#pragma once

#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/drama/cuts/small_cuts.h"
#include "game/minigame/drama/filming/climax/appeal_chance.h"
#include "game/minigame/drama/filming/film.h"
#include "game/minigame/live/gauges/score_gauge.h"
#include "game/minigame/live/gauges/song_bar.h"
#include "platform/render/camera.h"

namespace Vexa::Scenes::MiniGame::MG01 {
class MGActionManager;
}

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

enum class eState : std::int32_t {
  Wait,  // something else moves on
  PhotographingInit,
  BGFilmFadeIn,  // the films run, and the cuts with them
  DirectorfadeIn,
  FilmRollToSlowly,
  ClimaxInit,
  AppealChance,
  SpAppealCheck,
  ClimaxCutStart,
  SpAppealResult,
  ClimaxLast,
  End
};

// The second half of a drama: five cuts, each scored on one parameter, then the climax, the special appeal
// and the way to the result. It serves one play.
//   photographing.cpp  the states and the films
//   cut_scores.cpp     what each cut scores
//   finale.cpp         the climax and all that follows
class MGPhotographing final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(worldPrefab, root, charaRenderTex, bgImage, rootScoreEffects, scoreEffect, rootScoreTama,
         rootFilmActionBase, rootKachinkoObj, rootCutText, rootClimaxFilm, spAppealTitleNull,
         spAppealCutInNull, sceneParam, saLabel, apChanceBackUI, apChanceAct, hideUIList)

  // Begins. The action manager calls it when it shows this half.
  void OnInitialize(int);
  // Lets each small idol answer cheers in her own way.
  void SetCharAnimStateId();
  const platform::Ref<AnimationReceiver>& ClimaxFilm();
  // The caption; it leaves when there is none.
  void SetCutText(const std::string& text);

  platform::Ref<MGActionManager> actionManager;
  std::vector<Node> hideUIList;  // what steps aside when the player wants to see the picture only

  // ---- what the climax reads and writes

  Node apChanceBackUI;        // behind it
  float AutoTimer = 0;        // seconds since the last cheer that AUTO threw
  bool isFiveBullet = false;  // an item throws five at once
  DramaSpecialApeealData SpecialAppealData;

  eState state = eState::PhotographingInit;
  int sceneCnt = 0;  // the cut, from 0

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  using Param = Common::MGCharcterParam;
  void wait(float seconds, platform::Callback<> act);

  void PhotoSceneInit();
  void showSlate();
  void beginCuts();
  void bindCutFilm();
  void slowDown();
  void setFilmSpeed(float speed);

  int paramId() const;  // of this cut; 0 for none
  int paramColumn() const;
  void fireSkills();
  void scoreCut();
  void endCut(int total);
  void nextCut();

  void directorSpeaks();
  void directorLeaves(platform::Callback<> left);
  void ClimaxSceneInit();
  void bindClimaxFilm();
  void playClimax();
  void filmClimax();
  platform::Routine developClimax();
  void checkAppeal();
  void showClimax();
  void showClimaxText();
  void nextClimaxPicture();
  void endClimaxPictures();
  void scoreAppeal();
  platform::Routine addAppealScore(platform::Callback<> ended);
  platform::Routine stageCutIn();
  void lastWord();
  void writeResult();

  Node worldPrefab, world_;  // the set of the climax, outside of the UI
  Node root, modelRoot;
  platform::Ref<platform::Camera> charaRenderCamera;
  platform::Ref<platform::RawImage> charaRenderTex, bgImage;
  std::vector<Node> rootScoreEffects;  // by the place where the idol stands
  Node scoreEffect, rootScoreTama;
  Node rootFilmActionBase, rootKachinkoObj, rootCutText, rootClimaxFilm, spAppealTitleNull, spAppealCutInNull;
  platform::Ref<MG00::MGSeqenceBarIcon> sceneParam;
  Node saLabel;
  platform::Ref<MGClimax::ApChance_act> apChanceAct;

  bool isInitialzed = false;
  float timer = 0;
  std::vector<int> paramList;  // of each cut
  int paramType = 0;           // the column of this cut's
  std::vector<platform::Ref<platform::Animator>> backFilmAnimator;
  Node backFilmObj, filmActionObj, kachinkoObj, cutTextObj;
  platform::Ref<AnimationReceiver> filmAnimReceiver, climaxFilm;
  platform::Ref<platform::Text> cutText, cutTextShadow;
  std::vector<DramaPhotoData> ResultPhotoDataList;

  platform::Ref<TimelineManagerActionTiny> climaxCuts_;
  std::vector<std::string> cutTextAry;                    // of the climax
  int filmNum = 0, filmCnt = 0;                           // its pictures, and the one that is seen
  platform::Ref<Common::MGSpAppealWindow> spAppealTitle;  // only after a success
  int saScore = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
