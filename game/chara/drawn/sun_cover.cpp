/*
 * Every enabled component is on one shared list, and each update shows m_obj only if nobody on the
 * list with the same m_obj covers it. So figures that share a sun reach the same answer, whichever
 * updates last.
 */
#include "game/chara/drawn/sun_cover.h"

#include "framework/living/character.h"

KNOWN(VexaCubismHitTest)

using platform::Vec2;

// Heads are nearly round, and what is below them is as wide as the shoulders.
bool VexaCubismHitTest::isCovered(platform::Vec3 place) const {
  // These lengths hold at scale 1. At scale.x -0.5 the head's radius is 62.5, as the absolute
  // value keeps a mirrored figure's lengths positive.
  constexpr float kBrowToMiddle = 55, kHead = 125, kShoulders = 105;
  auto figure = componentBelow<QRVFW::Living::Character>();
  if (!figure || !figure->isLoaded()) return false;
  float scale = std::abs(figure->node().scale().x);
  Vec2 head = Vec2(figure->headPlace()) - Vec2(0, kBrowToMiddle * scale), body = figure->bodyPlace(),
       point = place;
  if (glm::distance(point, head) < kHead * scale) return true;
  return point.y < (head.y + body.y) / 2 && std::abs(point.x - body.x) < kShoulders * scale;
}

void VexaCubismHitTest::enable() { people_.push_back(this); }

// Whoever goes uncovers it.
void VexaCubismHitTest::disable() {
  // This must come before the update, or the one who leaves would still count as covering.
  std::erase(people_, this);
  update();
}

void VexaCubismHitTest::update() {
  if (!m_obj) return;
  platform::Vec3 sun = m_obj->position();
  m_obj->setActive(std::ranges::none_of(
      people_, [&](auto* person) { return person->m_obj == m_obj && person->isCovered(sun); }));
}
