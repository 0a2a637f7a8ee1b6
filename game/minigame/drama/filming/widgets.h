#pragma once

// Nothing in the game leads here so far.

#include "framework/scene/base.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "platform/ui/text.h"

// Small parts that templates of the filming may carry.
namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

class MGPhotographing;

class Scene final : public QRVFW::Scene::Base {};
class CharBase final : public platform::Component {};

// How an idol did, in a word and as a gauge.
class CharParam final : public platform::Component {
 public:
  FIELDS(gaugeImage, resultText)
  static constexpr std::array<const char*, 5> resultTextAry{"Bad", "OK", "Good", "Excellent!", "Amazing!!"};
  void OnSetResult(int tension, int textNo);

 private:
  platform::Ref<platform::Image> gaugeImage;
  platform::Ref<platform::Text> resultText;
};

class TotalScore final : public platform::Component {
 public:
  FIELDS(totalScoreText)
  OPERATIONS(OnSetScore)
  void OnSetScore(int score);

 private:
  platform::Ref<platform::Text> totalScoreText;
};

// The evaluation of a scene, then the score that it adds.
class PhotoSceneUI final : public platform::Component {
 public:
  FIELDS(evaluationObj, addScoreObj)
  OPERATIONS(OnEntryEvaluation, OnEntryScore, OnAddScore)
  using Node = platform::Ref<platform::Node>;

  void OnEntryEvaluation();
  void OnEntryScore();
  void OnAddScore();
  bool IsEnvaluation = false, IsEntryScore = false, IsAddScore = false;  // under way

  void start() override;
  void update() override;

 private:
  Node evaluationObj, addScoreObj;
  platform::Ref<platform::Animator> evaluationAnim, addScoreAnim;
};

// The base of a scene that begins with a movie.
class PhotoSceneBase : public platform::Component {
 public:
  FIELDS(videoPlayer, photoSceneUI)
  static constexpr int OVER_FRAME = 2000;
  enum class eState : std::int32_t {
    MoviePlay,
    EntryMovie,
    InEvaluation,
    UpdateGauge,
    EntryScore,
    AddScore,
    Finishing,
    NextScene,
    End,
    None
  };

  void OnInitialize(const platform::Ref<MGPhotographing>& photographing,
                    const platform::Ref<Common::MGCharaIconManager>& icons);
  virtual void Initialize() {}
  virtual void OnUpdate() {}

  void start() override;
  void update() override;

 protected:
  eState state = eState::MoviePlay;
  platform::Ref<MGPhotographing> photoGraphing;
  platform::Ref<platform::Node> videoPlayer;
  platform::Ref<PhotoSceneUI> photoSceneUI;
  platform::Ref<Common::MGCharaIconManager> charIconList;
  bool isInitialized = false;
  float waitTimer = 0;
  int charId = 1, testScore = 2500;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
