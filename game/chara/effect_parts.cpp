/*
 * Two components animate effects frame by frame. One sways the particles of a system, or takes
 * their places from another system, and then colours them by time and distance. The other gives
 * the graphics below it materials of their own in start, and update writes one value of a looping
 * curve into them.
 */
#include "game/chara/effect_parts.h"

#include "game/chara/drawn/model_opacity.h"
#include "platform/core/clock.h"
#include "platform/models/solid.h"
#include "platform/render/material.h"

KNOWN(VexaRotateParticles)
KNOWN(VexaEffectScaler)

using platform::Clock;
using platform::Color;
using platform::Material;
using platform::ParticleSystem;

namespace {

// A channel is full up to a sixth of the circle from its middle and gone at a third; 1 - away
// measures the other way round. Hue 0.5 gives red 2 - 3, cut to 0, and green and blue 2 - 1 = 1,
// which is cyan.
Color ofHue(float hue) {
  auto part = [hue](float middle) {
    float away = std::abs(hue - middle);
    return std::clamp(2 - std::min(away, 1 - away) * 6, 0.f, 1.f);
  };
  return {part(0), part(1 / 3.f), part(2 / 3.f), 1};
}

// Needs at least one colour and a share from 0 to 1. Of three colours, share 0.75 is place 1.5,
// halfway between the second and the third.
Color between(const std::vector<Color>& colors, float share) {
  float place = share * static_cast<float>(colors.size() - 1);
  auto first = static_cast<std::size_t>(place);
  // The limit keeps the second index in the list at the last colour, or when there is just one.
  const Color &a = colors[first], &b = colors[std::min(first + 1, colors.size() - 1)];
  float part = place - static_cast<float>(first);
  return {glm::mix(a.r, b.r, part), glm::mix(a.g, b.g, part), glm::mix(a.b, b.b, part),
          glm::mix(a.a, b.a, part)};
}

}  // namespace

void VexaRotateParticles::lateUpdate() {
  auto system = component<ParticleSystem>();
  if (!system) return;
  m_time += Clock::delta() * m_speed;
  m_time2 += Clock::delta() * m_colorSpeed;
  auto& particles = system->particles();
  auto source = m_source ? m_source->component<ParticleSystem>() : nullptr;
  for (std::size_t i = 0; i < particles.size(); ++i) {
    auto& particle = particles[i];
    float sway = std::sin(m_time + static_cast<float>(i) * m_random) * m_Drift;
    // A crowd gets a new height only, without turn or colour. A source takes precedence over this
    // mode.
    if (!source && m_isAudience) {
      particle.place.y = node().localPosition().y + sway;
      continue;
    }
    // The source may have fewer particles; those beyond its count keep their own places.
    if (source && i < source->particles().size()) particle.place = source->particles()[i].place;
    particle.rotation.z = glm::degrees(sway);
    paint(*system, particle);
  }
}

void VexaRotateParticles::paint(const ParticleSystem& system, platform::Particle& particle) const {
  if (m_colorMode == Default && !m_changeColor) return;
  float distance = m_center ? glm::distance(particle.place, m_center->position()) : 0;
  float share = m_distanceScale * distance + m_time2;
  // Keeps the part after the point, also below zero: 2.3 becomes 0.3 and -0.2 becomes 0.8.
  share -= std::floor(share);
  float opacity = particle.color.a;
  if (m_colorMode != Special)
    particle.color = ofHue(share).withAlpha(opacity);
  else if (!system.startColors().empty())
    particle.color = between(system.startColors(), share);
}

void VexaEffectScaler::start() {
  for (auto& graphic : node().componentsBelow<platform::Graphic>(true)) {
    if (auto solid = graphic.as<platform::Solid>()) {
      for (std::size_t i = 0; i < solid->materialCount(); ++i) {
        // Materials can be shared, so each is copied before update writes a scale that is meant
        // for this effect alone.
        auto own = std::make_shared<Material>(solid->material(i));
        solid->setMaterial(i, own);
        m_mats.push_back(own);
      }
    } else {
      auto shown = graphic->material();
      auto own = shown ? std::make_shared<Material>(*shown) : std::make_shared<Material>();
      if (own->shader() == "ui" || own->shader() == "effect") own->setShader("pulse");
      if (own->shader() == "additive" || own->shader() == "effect_additive") own->setShader("pulse_additive");
      if (!own->value(kModelOpacity)) own->set(kModelOpacity, 1.f);
      graphic->setMaterial(own);
      m_mats.push_back(own);
    }
  }
}

void VexaEffectScaler::update() {
  // The last key's time is the length of a round: with length 2 and m_timeScale 1, second 5 reads
  // the curve at 1. Length 0 is kept away from fmod, which would give NaN.
  double length = m_curve.keys.empty() ? 0 : m_curve.keys.back().time;
  double time = length > 0 ? std::fmod(Clock::time() * m_timeScale, length) : 0;
  float scale = m_curve.at(static_cast<float>(time)) * m_scale;
  for (auto& material : m_mats) material->set("_VexaEffectScale", scale);
}
