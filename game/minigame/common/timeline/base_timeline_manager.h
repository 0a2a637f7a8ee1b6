#pragma once

#include "platform/timeline/director.h"

// The base of whoever plays one timeline by hand, on the object on which it stands.
class BaseTimelineManager : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;

  // An effect that the timeline plays. One without a template and a name is left out.
  struct EffectParam {
    FIELDS(m_name, m_prefab, m_parent, m_AB)
    std::string m_name;    // of its track; the one with "Anim" behind that moves it, too
    Node m_prefab;         // a template that is at hand
    Node m_go;             // made from it
    std::string m_parent;  // the object on which it hangs
    std::string m_AB;      // the name of a template to be loaded
  };
  FIELDS(m_effects, m_doInit)

  const platform::Ref<platform::Director>& D() const { return _d; }
  bool IsLoadEnd() const { return m_isLoadEnd; }

 protected:
  // What the first track of that name moves; none sets it free. False when there is no such track.
  bool Bind(const platform::Ref<platform::Tracked>& go, const std::string& attr) {
    return _d && _d->hasTimeline() && _d->bind(attr, go);
  }
  void BindEffect(const EffectParam& effect) {
    Bind(effect.m_go, effect.m_name);
    Bind(effect.m_go, effect.m_name + "Anim");
  }
  // For what will be packed: the effect is named in place of being held.
  static void ToAssetBundle(EffectParam& effect) {
    if (!effect.m_prefab) return;
    effect.m_AB = effect.m_prefab->name();
    effect.m_prefab = nullptr;
  }

  std::vector<EffectParam> m_effects;
  platform::Ref<platform::Director> _d;  // none until the derived class has taken it
  bool m_doInit = false;                 // asks for a start without a game around it
  bool m_isLoadEnd = false;
};
