#pragma once

#include <array>

#include "game/chara/camera/camera_low_resolution.h"
#include "game/minigame/live/stage/audience.h"
#include "game/minigame/live/stage/link_skill_stage.h"
#include "game/minigame/live/stage/live_clips.h"
#include "game/minigame/live/stage/runtime_muter.h"
#include "game/minigame/live/stage/screens.h"
#include "game/minigame/live/stage/stage_set.h"
#include "platform/models/light.h"
#include "platform/render/camera.h"

// The stage of a live show: five idols dance to a song's timeline, cameras cut between them, and what the
// player does for them is seen. The game fills it, waits until it is ready, and then speaks to it through
// these operations.
//   live_stage.cpp          the show, frame by frame
//   live_stage_loading.cpp  what it needs before it can begin
class TimelineManagerMG00 final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using LinkskillCallback = platform::Callback<VexaLiveCallbackType>;
  enum class Status : std::int32_t { Loop, Main, Linkskill, Baloon, Psyllium, SSA, SA, SA2, END };
  enum class StageType : std::int32_t { Middle, Large, LL };  // chooses the camera before the song
  static constexpr const char* GROUP = "MG00Timeline";
  static constexpr const char* COMMON_PSYLLIUM = "eff_ml_sup_psyllium_common_00";
  FIELDS(m_loopFrame, m_stageType, m_debug, m_index, _aimCamera, _lowCamera, m_SACameraPrefab,
         m_linkskillPrefab, _baloon, _psyllium, _spotlight, _laser, m_baloonAB, m_psylliumAB, m_spotlightAB,
         m_laserAB, m_gradient)

  // ---- before it begins

  // The game's idols in their order; the template says who dances which part.
  void SetA(const Node& go, const std::string& name) { set(0, go, name); }
  void SetB(const Node& go, const std::string& name) { set(1, go, name); }
  void SetC(const Node& go, const std::string& name) { set(2, go, name); }
  void SetD(const Node& go, const std::string& name) { set(3, go, name); }
  void SetE(const Node& go, const std::string& name) { set(4, go, name); }
  void SetCharacter(int part, const Node& chara, const std::string& name);
  // Figures that dance the special appeal in their place. Without the first the idols dance it themselves.
  void SetA2(const Node& go) { appealFigures_[0] = go; }
  void SetB2(const Node& go) { appealFigures_[1] = go; }
  void SetC2(const Node& go) { appealFigures_[2] = go; }
  void SetD2(const Node& go) { appealFigures_[3] = go; }
  void SetE2(const Node& go) { appealFigures_[4] = go; }
  // After the director on its object has its timeline. `ssa`: the timeline of a special appeal, or empty.
  // `psyllium_value`: how many light sticks there are, 0 to 4.
  void DataLoad(const std::string& type, const std::string& stagename, const std::string& ssa, int tune,
                int psyllium_value);
  bool IsLoadEnd() const { return m_isLoadEnd; }
  // A large stage with so many light sticks, whatever the template and the song say.
  void Init(int psyllium_value) { m_stageType = StageType::Large, m_psyllium_value = psyllium_value; }

  // ---- what the game asks for; taken up in the next frame

  bool m_goNext = false;  // the song begins
  bool m_goLinkSkill = false, m_goBaloon = false, m_goPsyllium = false;
  void SetSupportItemIndex(int index) {
    m_supportIndex = std::clamp(index, 0, kVariants - 1);
  }  // how rich they are
  void AddLinkskillCallback(LinkskillCallback callback) { m_callbacksEx = std::move(callback); }

  // ---- a spotlight

  Node GetSpotLight(int idx);
  void SetAiming(const Node& pelvis);            // none: it is over
  void ShowLaser([[maybe_unused]] bool flag) {}  // it comes with the aiming
  const platform::Ref<platform::Light>& DirLight() const { return mColorLight; }
  void SetDirLight(const platform::Ref<platform::Light>& light) { mColorLight = light; }

  // ---- how it stands

  platform::Ref<platform::Camera> MainCamera() const;
  Status status() const { return m_flag; }
  double GetTime() const { return _director ? _director->time() : 0; }
  void MoveOn(double seconds) {
    m_time = std::max(m_time + seconds, loopEnd());
  }  // in the song; the music follows
  const Node& GetStage() const { return _validStage; }
  const Node& GetLowResCamera() const { return m_validLowCamera; }  // none where all is drawn in full size
  bool IsEnd() const;
  bool HasLinkSkill() const { return bool(m_linkskillPlayer); }  // the timeline of a special appeal is there
  bool IsLinkSkillEnd() const { return m_flag == Status::Main; }
  void EndLinkSkill();  // the screen is covered: the show can come back
  void DoLose() { solo("Lose"); }
  void EndLose();
  void ResetAmbientColor();
  void Disable();

  // ---- the screens, and what clips ask

  static int GetMovieIndex(int index, int i) { return index * 10 + 10 + i; }
  const std::string& operator[](int slot) const;  // the file of a movie
  void SetMovie(const std::string& movie, int idx);
  void AddMovie(const std::string& movie, int idx);
  void PlayMovie(int idx);
  void StopMovie();
  void PauseMovie();
  void RestartMovie();
  bool IsPlayMovie() const;
  std::string BGM() const;
  bool GetCheck(VexaLiveCallbackType type) const { return m_callbackChecker[static_cast<int>(type)]; }
  void SetCheck(VexaLiveCallbackType type) { m_callbackChecker[static_cast<int>(type)] = true; }
  void callLinkskill(VexaLiveCallbackType type) const { m_callbacksEx(type); }

  // ---- for makers of content

  void ToAssetBundle();
  static std::string GetUniqueID();
  Node m_linkskillPrefab;  // an appeal that stands in the template; then none is loaded

  void awake() override;
  void start() override;
  void update() override;
  void destroy() override;

 private:
  static constexpr int kVariants = 3;
  using Nodes = std::vector<Node>;
  using Names = std::vector<std::string>;
  using Variants = std::array<Node, kVariants>;
  // The colours through which light sticks go.
  struct Gradient {
    FIELDS(colors)
    std::vector<platform::Color> colors;
  };
  struct Dancer {
    Node figure;
    std::string name;
    platform::Vec3 place{0};  // where the song's show has her while an appeal plays
  };

  void set(int idol, const Node& go, const std::string& name);
  void solo(const std::string& track);
  double loopEnd() const;
  double bar() const;

  void loadMovies();
  void loadTune(const std::string& name);
  void loadStage(const std::string& name, int tune);
  void takeStage(const Node& stage);
  void loadEffects(const Names& names, const Nodes& prefabs, Variants& found);
  void InitSSA(const std::string& ssa);
  void takeLinkSkill();
  platform::Routine finishLoading();
  void fillAudience();
  void bindAll();
  void equipSoloists();
  void ReviveCameraShots();

  void move();
  void beginSupport(Status status, const char* camera, const Node& effect);
  void endSupport();
  void colorAudience();
  void standBeforeAimed();
  void hideOthers();
  void dropAiming();
  bool DoSSA();
  void StopMain();
  void ReturnToMain();
  platform::Routine leaveLose();

  // ---- from the template

  float m_loopFrame = 0;  // where the song begins, in frames of 1/60 s; 0: where its tune does
  StageType m_stageType = StageType::Middle;
  bool m_debug = false;                     // plays by itself, without a game
  std::vector<int> m_index{0, 1, 2, 3, 4};  // the part that each idol dances
  Node _aimCamera, _lowCamera, m_SACameraPrefab;
  // The support effects, from plain to rich: templates at hand, or the names of those to be loaded.
  Nodes _baloon, _psyllium, _spotlight, _laser;
  Names m_baloonAB, m_psylliumAB, m_spotlightAB, m_laserAB;
  std::vector<Gradient> m_gradient;  // for each variant

  // ---- while it plays

  platform::Ref<platform::Director> _director, m_linkskillPlayer;
  std::array<Dancer, 5> dancers_;
  std::array<Node, 5> appealFigures_;  // by part
  Variants m_baloonGo, m_psylliumGo, m_spotlightGo, m_laserGo;
  Node _validStage, _mainCamera, m_commonPsyllium, m_supportEffect, m_laser;
  Node linkSkill_, m_linkSkillCamera, m_validLowCamera;
  Nodes soloThings_;  // microphones in the idols' hands, lamps above them
  platform::Ref<VexaCameraLowResolution> m_lowRes;
  platform::Ref<VexaStageTextureManager> m_stm;
  platform::Ref<VexaStageMovieManager> screens_;
  platform::Ref<VexaRuntimeMuter> m_muter;
  platform::Ref<platform::Light> mColorLight;
  LinkskillCallback m_callbacksEx;
  std::array<bool, 2> m_callbackChecker{};
  std::array<std::string, 100> m_movie;
  std::string m_acb, m_awb, m_mainName = "Main";
  int m_supportIndex = 0, m_psyllium_value = 0;
  double m_time = 0;      // of the show, also while an appeal plays in its place
  double m_linkTime = 0;  // of the appeal
  float m_supportTime = 0;
  double tuneBegins_ = 0;
  Status m_flag = Status::Main;
  bool m_isLoadEnd = false;
  Underway loading_;
  Node aimed_;  // whom the player has just given what she wanted
};
