#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/chara/drawn/lighting_param.h"
#include "game/chara/drawn/load_jpeg.h"
#include "platform/core/node.h"
#include "platform/values/ordered_map.h"

class CharaLightingManager;

// The stage of a story. Backgrounds are flat layers at depths from 30, the horizon, to 0, where people stand,
// and before them. The manager sits on the camera: what is far goes along with it, what is near moves against
// it and grows.
class VexaDehoBgManager final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  using Vec3 = platform::Vec3;
  FIELDS(m_pivot, m_bg)
  struct DepthData {
    Ref<Node> obj;
    Vec3 pos, scale;  // at rest
  };

  // Takes the layers out of their template.
  void AddBg(const std::string& bg_name, const std::vector<Ref<Node>>& bg,
             const Ref<L2DLightingParam>& lightParam);
  void SetBg(const std::string& bg_name, float fade);
  const std::string& shownBg() const { return shown_; }
  bool isFadeActive() const;
  void SkipFadeAnime();
  float fadeTime() const { return isFadeActive() ? fadeTime_ : 0; }
  bool ContainsLightingParam(const std::string& name) const { return paramMap.contains(name); }
  Ref<L2DLightingParam> GetLightingParam(const std::string& name) const;

  // `charaModel` carries a CharaModelBase. Whoever has been here keeps a place.
  void SetChara(const std::string& name, float z, const Ref<Node>& charaModel);
  void SetCharaPosZ(const std::string& name, float z);
  float GetPosZ(const std::string& name) const;
  bool ContainsChara(const std::string& name) const { return m_people.contains(name); }

  // Effects that stand on the stage, by their seen parts.
  void AddEffect(const std::string& name, const std::vector<Ref<Node>>& objList);
  void RemoveEffect(const std::string& name);
  // A sun in them hides behind people.
  void SetSunEffect(const std::string& name, const Ref<Node>& eff);
  void RemoveSunEffect(const std::string& name);

  float Opacity() const { return m_opacity; }
  void Opacity(float value);
  float GetScaleFactor(Vec3 pos) const { return follows(pos.z); }
  void DebugInit();  // shows the layers that the template has in `m_bg`
  void Destroy();

  Ref<Node> effectRoot;

  VexaDehoBgManager() { last_ = true; }
  void awake() override;
  void lateUpdate() override;

 private:
  struct Layer {
    Ref<Node> pivot;
    Vec3 pos{0}, scale{1};  // at rest
  };
  struct Place {
    Ref<Node> root;
    std::vector<Layer> layers;
  };
  struct Person {
    Ref<Node> holder;
    Vec3 pos{0}, scale{1};
  };
  void calcFront();
  float follows(float z) const;  // the share of the camera's way that it goes along
  float sinks(float z) const;    // towards the nearest depth, when the camera steps closer
  void endFade();
  void light(const Person& person) const;
  void SetLightingData() const;
  static Ref<CharaLightingManager> lightingOf(const Person& person);

  Ref<Node> m_pivot;
  std::vector<Ref<Node>> m_bg;
  std::map<std::string, Place> objMap;
  std::map<std::string, Ref<L2DLightingParam>> paramMap;
  std::map<std::string, std::vector<DepthData>> effectMap;
  std::map<std::string, Ref<Node>> effectRootMap;
  platform::OrderedMap<std::string, Person> m_people;

  std::string shown_;
  Ref<Node> mainObj, oldObj;
  Ref<L2DLightingParam> mainParam;
  float fadeTime_ = 0, m_opacity = 0.5f;
  double m_front = 30;
  float m_scaleFactor = 1;
};
