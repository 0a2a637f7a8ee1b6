/*
 * Update turns the node to its target and, at intervals, picks a colour and new beam ends. The
 * ends are kept in the node's own space, and populate builds a flat strip from each lamp to its
 * end. The vertices are marked in every update, because the strips follow the camera and may sway
 * between two aims.
 */
#include "game/chara/light_beams.h"

#include "platform/core/clock.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/values/random.h"

KNOWN(LineRendererManager)

using platform::Clock;
using platform::Vec2;
using platform::Vec3;
using Dice = platform::Random;

LineRendererManager::LineRendererManager() {
  setTouchable(false);
  // One material serves all instances; the colour goes into the vertices instead.
  static const auto kLight = std::make_shared<platform::Material>("additive");
  setMaterial(kLight);
}

void LineRendererManager::update() {
  if (m_target) {
    Vec3 way = m_target->position() - node().position();
    // A target at the node's own place gives no direction to normalize. Otherwise the node's z
    // axis points at the target, and with it the beams of m_zAxis.
    if (glm::length(way) > 0) node().setRotation(glm::quatLookAtLH(glm::normalize(way), Vec3(0, 1, 0)));
  }
  double now = Clock::time();
  // Both times begin far in the past, so the first update picks a colour and an aim at once.
  if (now - colored_ > (m_colorInterval < 0 ? m_interval : m_colorInterval)) colored_ = now, chooseColor();
  if (now - aimed_ > m_interval) aimed_ = now, aim();
  markVertices();
}

void LineRendererManager::chooseColor() {
  int count = static_cast<int>(m_colors.size());
  if (count == 0) return;
  // From -1, Order goes 0, 1, 2, 0 with three colours.
  shownColor_ = m_changeColorType == Order ? (shownColor_ + 1) % count : Dice::range(0, count);
  setColor(m_colors[shownColor_]);
}

void LineRendererManager::aim() {
  float first = Dice::range(0.f, 3.14f);
  // A negative count becomes 0 here; as an unsigned size it would be huge.
  ends_.resize(std::max(lines, 0));
  for (std::size_t i = 0; i < ends_.size(); ++i) {
    Vec3 way;
    if (m_deg != 0) {
      // With m_deg 30, three beams stand at first, first + 30 and first + 60 degrees, with their
      // ends on a circle of radius size.
      float angle = first + glm::radians(static_cast<float>(i) * m_deg);
      way = {std::cos(angle) * size, height, std::sin(angle) * size};
    } else {
      float x = Dice::range(-size, size), other = Dice::range(-size, size);
      way = m_zAxis ? Vec3(x, other, height) : Vec3(x, height, other);
    }
    // The lamp's own offset is part of the end, so the beam's direction is just way.
    ends_[i] = m_offset * static_cast<float>(i) + way;
  }
}

void LineRendererManager::populate(platform::Mesh& mesh) {
  // They turn their broad side to the viewer.
  Vec3 viewer(0, 0, -1);
  for (auto& camera : platform::Camera::all())
    if (camera->shows(node().layer())) {
      viewer = node().toLocal(camera->node().position());
      break;
    }
  std::uint32_t shown = platform::packColor(color()), gone = platform::packColor(color().withAlpha(0));
  auto now = static_cast<float>(Clock::time());
  for (std::size_t i = 0; i < ends_.size(); ++i) {
    Vec3 from = m_offset * static_cast<float>(i), to = ends_[i];
    if (m_animation)
      to += Vec3(std::cos(now * m_speed) * m_animScaleX, std::sin(now * m_speed) * m_animScaleY, 0);
    Vec3 side = glm::cross(to - from, viewer - from);
    // A beam that points straight at the viewer, or has no length, has no side to normalize and is
    // left out.
    if (glm::length(side) <= 0) continue;
    // Half the width goes to each side: 0.1 gives 0.05 at the lamp and, with end scale 5, 0.25 at
    // the end.
    side = glm::normalize(side) * (m_width / 2);
    Vec3 wide = side * m_widthEndScale;
    const platform::Vertex corners[] = {{from - side, {0, 0}, shown},
                                        {from + side, {1, 0}, shown},
                                        {to + wide, {1, 1}, gone},
                                        {to - wide, {0, 1}, gone}};
    for (int corner : {0, 1, 2, 2, 3, 0}) mesh.vertices.push_back(corners[corner]);
  }
}
