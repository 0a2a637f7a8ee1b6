#pragma once

#include "platform/models/solid.h"
#include "platform/particles/particle_system.h"

// The light sticks of the audience, in the places where somebody stands.
class VexaPsylliumComponent final : public platform::Component {
 public:
  FIELDS(m_mob, m_psyllium)

  // `value`, from 0 to 4, tells how many there are. Without an area they are wherever the template has them.
  void Init(const platform::Ref<platform::Solid>& mesh, platform::Vec3 position, int value);
  static int Most(int value);
  void SetColor(platform::Color color);
  void SetGradation(std::vector<platform::Color> colors);
  void SetMesh(const platform::Ref<platform::Solid>& mesh) { m_mesh = mesh; }
  const platform::Ref<platform::ParticleSystem>& psyllium() const { return m_psyllium; }

 private:
  platform::Ref<platform::ParticleSystem> m_mob;       // begins where people stand
  platform::Ref<platform::ParticleSystem> m_psyllium;  // has the colour
  platform::Ref<platform::Solid> m_mesh;
};

// Lets the people beside it jump, once each time that the pulse which they follow goes from 1 to 0.
class VexaCrowd final : public platform::Component {
 public:
  FIELDS(m_height)
  // An object with nothing to show, whose opacity is the pulse: "flash crowd: xxxx".
  void Follow(const platform::Ref<platform::Node>& pulse) { pulse_ = pulse; }
  void lateUpdate() override;
  void disable() override { lifted_.clear(); }  // others will come

 private:
  float m_height = 0.1f;
  platform::Ref<platform::Node> pulse_;
  std::vector<float> lifted_;  // each of them, just now
};

// The sea of light at the audience's far end.
class VexaStagePsylliumManager final : public platform::Component {
 public:
  FIELDS(m_color, m_psyllium)
  void SetColor(platform::Color color);
  void SetWeight(int psyllium);
  platform::Color color() const { return m_color; }

 private:
  platform::Material* material();

  platform::Color m_color;
  platform::Ref<platform::Graphic> m_psyllium;
  std::shared_ptr<platform::Material> m_mat;
};
