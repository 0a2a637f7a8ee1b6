#pragma once

#include "platform/animation/ease.h"
#include "platform/particles/particle_system.h"

// What artists put on effects: particles that sway or take the colours of the rainbow, materials that pulse.

// Moves the particles of the system beside it.
class VexaRotateParticles final : public platform::Component {
 public:
  enum ColorMode : std::int32_t { Default, Rainbow, Special };  // Special: the system's own start colours
  FIELDS(m_source, m_Drift, m_speed, m_colorSpeed, m_random, m_isAudience, m_changeColor, m_center,
         m_distanceScale, m_colorMode)

  platform::Ref<VexaRotateParticles> m_source;  // its particles' places are taken over
  float m_Drift = 0.01f, m_speed = 1, m_colorSpeed = 1;
  float m_random = 0;         // how far each particle is ahead of the one before
  bool m_isAudience = false;  // they go up and down, like a crowd
  bool m_changeColor = false;
  platform::Ref<platform::Node> m_center;  // colours change with the distance from there
  float m_distanceScale = 1;
  ColorMode m_colorMode = Default;

  void lateUpdate() override;

 private:
  void paint(const platform::ParticleSystem& system, platform::Particle& particle) const;
  float m_time = 0, m_time2 = 0;
};

// Writes a curve over time, again and again, into all materials below it, as "_VexaEffectScale": pictures and
// particles are that bright.
class VexaEffectScaler final : public platform::Component {
 public:
  FIELDS(m_curve, m_scale, m_timeScale)
  platform::Curve m_curve;
  float m_scale = 1, m_timeScale = 1;

  void start() override;
  void update() override;

 private:
  std::vector<std::shared_ptr<platform::Material>> m_mats;
};
