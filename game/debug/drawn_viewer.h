#pragma once

#include "platform/core/node.h"
#include "platform/core/routine.h"
#include "platform/ui/controls/dropdown.h"

class CharaLightingManager;
namespace Vexa::Scenes::Drama {
class LivingModel;
}

namespace Vexa::Scenes::Live2DViewer {

// A bench for the drawn idols of the stories: one of them in front of a place, in its light, with whatever
// she can do.
class VexaLive2DViewer final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(m_cameraPrefab, m_text, m_dropdown, m_name, moves, looks)
  OPERATIONS(ShowLive2D, SetPose, SetCloth, Next, Prev, ChagneBG, OnValueChanged, OnMove, OnLook, OnTalk,
             OnTap, Back)

  static constexpr const char* GROUP = "VexaLive2DViewer";
  static constexpr const char* LIVE2D_PATH = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Drama/Live2D/";
  static constexpr const char* BG_PATH = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Drama/BG/";
  static constexpr const char* FX_PATH = "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/ADV/";

  // All count from 0. While a model is on its way, they only change what the next one will be.
  void ShowLive2D(int idol);
  void SetPose(int pose);
  void SetCloth(int cloth);

  void Next() { ++m_currentAnim, CheckAnim(); }
  void Prev() { --m_currentAnim, CheckAnim(); }
  void ChagneBG();
  void OnValueChanged(int effect);  // 0: none
  void OnMove(int move);
  void OnLook(int look);
  void OnTalk(bool talks) { talks_ = talks; }
  void OnTap();
  void Back();

  bool isLoadEnd() const { return m_isLoadEnd; }

  void start() override;
  void update() override;
  void destroy() override;

 private:
  std::string modelName() const;
  void load() { startRoutine(LoadChara()); }
  platform::Routine LoadChara();
  void show(const std::string& name, const Node& found);
  platform::Routine waitForLight();
  platform::Ref<CharaLightingManager> SetLighting();
  void CheckAnim();
  void ShowString();
  int GetIndex() const;  // of the motion among those of all idols
  const std::string& label() const;

  Node m_cameraPrefab, m_text;
  platform::Ref<platform::Dropdown> m_dropdown, moves, looks;
  platform::Ref<platform::Text> m_name;
  Node m_chara, m_go, m_bg, m_fx;
  platform::Ref<Drama::LivingModel> living_;
  bool m_isLoadEnd = true, talks_ = false;
  int m_charaId = 0, m_pose = 0, m_cloth = 0, m_currentAnim = 0, m_bgIdx = 0;
  struct Model {
    int id = 0, pose = 0, cloth = 0;
  } shown_;
};

}  // namespace Vexa::Scenes::Live2DViewer
