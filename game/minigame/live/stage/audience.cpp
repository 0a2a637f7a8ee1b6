/*
 * Sets how many particles the audience of a live show may have, colours them, and lets the crowd
 * jump with a pulse. The jump is written straight into the particles' places, after the frame's
 * other updates.
 */
#include "game/minigame/live/stage/audience.h"

#include "platform/render/material.h"
#include "platform/ui/canvas.h"

KNOWN(VexaCrowd)
KNOWN(VexaPsylliumComponent)
KNOWN(VexaStagePsylliumManager)

using platform::Color;

int VexaPsylliumComponent::Most(int value) {
  constexpr int kMost[] = {0, 200, 700, 2000, 3000};
  // A value outside 0 to 4 counts as the largest crowd.
  return value >= 0 && value < std::ssize(kMost) ? kMost[value] : kMost[4];
}

void VexaPsylliumComponent::Init(const platform::Ref<platform::Solid>& mesh, platform::Vec3 position,
                                 int value) {
  for (auto& system : {m_mob, m_psyllium})
    if (system) system->setMost(Most(value));
  // Without a mesh the limits above still hold, but source and position stay as they are.
  if (!mesh || !m_mob) return;
  m_mesh = mesh;
  if (mesh->model()) {
    auto triangles = mesh->model()->triangles;
    for (auto& corner : triangles) corner = mesh->node().toWorld(corner);  // it stands outside the world
    m_mob->setSource(std::move(triangles));
  }
  m_mob->node().setLocalPosition(position);
}

void VexaPsylliumComponent::SetColor(Color color) {
  if (m_psyllium) m_psyllium->setStartColors({color.withAlpha(1)});
}

void VexaPsylliumComponent::SetGradation(std::vector<Color> colors) {
  if (m_mob) m_mob->setStartColors(std::move(colors));
}

void VexaCrowd::lateUpdate() {
  auto pulse = pulse_ ? pulse_->component<platform::CanvasGroup>() : nullptr;
  auto system = component<platform::ParticleSystem>();
  if (!pulse || !system) return;
  // A curve that is 0 at both ends of the pulse and reaches m_height at alpha 0.5; at 0.25 it is
  // three quarters of that.
  float jump = 4 * pulse->alpha() * (1 - pulse->alpha()) * m_height;
  auto& people = system->particles();
  // At rest there is nothing to do, but the first frame without a jump must still go on, to take
  // back the last lift.
  if (jump == 0 && lifted_.empty()) return;
  lifted_.resize(people.size());
  for (std::size_t i = 0; i < people.size(); ++i) {
    float eager = static_cast<float>(people[i].seed % 7) / 6;  // some only nod
    // Only the difference to the last frame's lift is added, else the people would climb higher
    // with each frame. Seed 10 gives 3 / 6, half the jump.
    people[i].place.y += jump * eager - std::exchange(lifted_[i], jump * eager);
  }
  if (jump == 0) lifted_.clear();
}

platform::Material* VexaStagePsylliumManager::material() {
  if (!m_mat && m_psyllium && m_psyllium->material()) {
    // A copy of its own, so that colour and weight don't reach others that use the same material.
    m_mat = std::make_shared<platform::Material>(*m_psyllium->material());
    m_psyllium->setMaterial(m_mat);
  }
  return m_mat.get();
}

void VexaStagePsylliumManager::SetColor(Color color) {
  m_color = color;
  if (auto* own = material()) own->set("_Tex2Color", color);
}

void VexaStagePsylliumManager::SetWeight(int psyllium) {
  constexpr int kFull = 3;
  if (auto* own = material()) own->set("_Weight", psyllium > kFull ? 1.f : 0.f);
}
