#pragma once

#include "game/minigame/common/timeline/base_timeline_manager.h"
#include "game/minigame/live/stage/stage_assets.h"

class TimelineManagerMG00;

// The show of a special appeal of three and more: a timeline with its own stage, camera and effects. The live
// stage makes it, plays it in place of the song's and hides it again.
class LinkskillManagerMG00 final : public BaseTimelineManager {
 public:
  static constexpr const char* GROUP = "LinkskillManagerMG00";
  FIELDS_AFTER(BaseTimelineManager, m_stagePrefab, m_stageAB, m_cameraPrefab, m_cameraAB, m_cast)

  // `debug`: it has its timeline already and waits for nothing.
  void DataLoad(platform::Callback<> loadend, bool debug);
  void Init();      // when all is there
  void PostInit();  // when the live stage is ready, too
  const Node& GetCamera() const { return m_cameraGo; }
  // Shows its stage or hides it. False when it has none.
  bool SetActive(bool v);
  // A timeline is loaded apart from what its effects stand on: that is found here by the names of their
  // clips.
  void ReviveVexaTimelineEffects(platform::Director& director) const;
  void ToAssetBundle();
  // The idols, by their aliases, who dance its first parts; the others follow.
  const std::vector<std::string>& cast() const { return m_cast; }

  platform::Ref<TimelineManagerMG00> m_parent;

  void update() override;
  void destroy() override;

 private:
  platform::Routine waitForAll(platform::Callback<> loadend);
  void load(const std::string& file, const Node& prefab, void (LinkskillManagerMG00::*take)(const Node&));
  void takeStage(const Node& stage) { m_stage = platform::Node::copy(stage, &node()); }
  void takeCamera(const Node& camera);
  void attach(EffectParam& effect);

  Node m_stagePrefab, m_cameraPrefab;
  std::string m_stageAB, m_cameraAB;
  std::vector<std::string> m_cast;
  Node m_stage, m_cameraGo;
  Underway loading_;
};
