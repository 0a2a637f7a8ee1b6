#pragma once

#include "game/chara/camera/camera_low_resolution.h"
#include "game/common/load_template.h"
#include "game/minigame/common/timeline/base_timeline_manager.h"
#include "game/minigame/drama/cuts/background.h"

// Turns a drama's timeline into photos: one of the middle of each clip of its camera, and the lines that
// belong to them.
//   TimelineManagerActionTiny::Make("MG01_05", parent, {this, [this](auto& cuts) {
//     if (!(cuts_ = cuts)) return;  // there are no pictures
//     cuts->SetActors(figures);
//     cuts->GetRenderTextures();
//   }});
// and once `IsRenderEnd`, `m_result` and `m_subtitle` are there. The photos are the caller's to keep. Doubles
// of the idols act, on a set of their own far away from all that the player sees, so the idols themselves can
// do what they like.
class TimelineManagerActionTiny final : public BaseTimelineManager {
 public:
  static constexpr const char* GROUP = "MG01TimelineTiny";
  static constexpr const char* EFFECT_PATH = "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/";
  static constexpr const char* TIMELINE_PATH =
      "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG01/MG01Timeline/";
  static constexpr const char* STAGE_PATH =
      "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG01/MG01Stage/";
  static constexpr const char* OBJ_PATH = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/object/";

  using BackgroundParam = ::BackgroundParam;
  FIELDS_AFTER(BaseTimelineManager, m_bgs, m_cameraPrefab)
  using Picture = VexaCameraLowResolution::Picture;
  using Made = platform::Callback<const platform::Ref<TimelineManagerActionTiny>&>;

  // The cuts of that name; they go with `parent`, which has to be active. From a bundle, else from the page
  // content/shows/NAME.show; none when there is neither. May answer inside the call.
  static void Make(const std::string& name, const Node& parent, Made act);

  // The figures (SDCharacter::mBase) in the order of the roles. A missing one isn't in the pictures.
  Node _A, _B, _C, _D, _E;
  void SetActors(const std::vector<Node>& figures);

  void GetRenderTextures();
  bool IsRenderEnd() const { return m_isRenderEnd; }
  std::vector<Picture> m_result;        // in the order of the clips; none where a picture failed
  std::vector<std::string> m_subtitle;  // in the order of the lines

  // Only loads; pictures that are asked for meanwhile wait for it.
  void LoadAB();
  void SetTime(double t);
  double Duration() const { return _d ? _d->duration() : 0; }
  double Frame() const { return Duration() * 60; }
  platform::Ref<VexaCameraLowResolution> GetCameraLowResComp() const;
  Picture GetCaptureImage() const;
  void BindCharacters();
  void InitBG2();
  void HideAllStages();
  void Release() { node().setActive(false); }
  void ToAssetBundle();

  // Of any figure; nothing happens without one.
  static void GoToBindPose(const Node& obj);  // all bones as the meshes were made
  static void InitShape(const Node& go);      // shows all parts of its mesh
  static void FinalizeShape(const Node& go);  // shows the first three: body, hair and face
  static platform::Quat ExtractRotation(const platform::Mat4& matrix);
  static platform::Vec3 ExtractPosition(const platform::Mat4& matrix) { return platform::Vec3(matrix[3]); }
  static platform::Vec3 ExtractScale(const platform::Mat4& matrix);

  void awake() override;
  void enable() override;
  void disable() override;
  void update() override;
  void destroy() override;

 private:
  static constexpr int kLayer = 12;  // only the camera here shows it

  platform::Routine doMain();
  platform::Routine waitForLoads();
  platform::Routine load();
  platform::Routine render();
  void initDirector(bool loadOnly);
  void initCore(bool loadOnly);
  void initBackgrounds(bool loadOnly);
  void initEffects(bool loadOnly);
  void nameSets(const Node& timeline);
  void makeCamera();
  void makeDoubles();
  void giveThings();
  void placeBackground(BackgroundParam& entry, const Node& data);
  void placeEffect(EffectParam& entry, const Node& data);
  void bindShape(const Node& go, const std::string& role, bool reset);
  void settle();
  Picture takePhoto() const;
  void readLines();

  std::vector<BackgroundParam> m_bgs;
  Node m_cameraPrefab, m_cameraGo;
  bool m_isRenderEnd = false, m_isABEnd = false, m_loadAB = false, m_initialized = false;
  bool isDrawn_ = false;  // the camera has shown the present moment
  std::array<Node, 5> doubles_;
  Underway loading_;
  int listener_ = 0;
};
