/*
 * Looks sprites up by the last part of their name, and flips an image through a list of sprites
 * over time. The look-up uses the map once it is filled and otherwise scans the list, with the
 * same result for an unchanged list. The animation keeps its time as a fraction of `LTime`, which
 * a curve turns into a position in the list.
 */
#include "game/ui/animation/sprites.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Common::UI::SpriteManager)
KNOWN(uGUISpritAnimation)

namespace Vexa::Common::UI {

namespace {

std::string_view nameIn(const platform::Sprite& sprite) {
  // Without a slash `rfind` gives npos, and adding 1 wraps to 0, so the whole name is kept.
  return std::string_view(sprite.name).substr(sprite.name.rfind('/') + 1);
}

}  // namespace

void SpriteManager::SetDict() {
  if (sprite_dict.empty())
    for (auto& sprite : sprite_list)
      if (sprite) sprite_dict.emplace(nameIn(*sprite), sprite);
}

std::shared_ptr<platform::Sprite> SpriteManager::GetSprite(std::string_view name) {
  if (!sprite_dict.empty()) {
    auto found = sprite_dict.find(name);
    return found == sprite_dict.end() ? nullptr : found->second;
  }
  for (auto& sprite : sprite_list)
    if (sprite && nameIn(*sprite) == name) return sprite;
  return nullptr;
}

}  // namespace Vexa::Common::UI

void uGUISpritAnimation::start() {
  if (LTime <= 0) return setEnabled(false);
  m_image = component<platform::Image>();
  if (!m_image) m_image = node().add<platform::Image>();
  // Negative time is the delay: 0.5 with an `LTime` of 2 gives -0.25, which reaches 0 after half a
  // second. Looping goes back to 0, so the delay isn't repeated.
  WTime = -delay / LTime;
}

void uGUISpritAnimation::update() {
  WTime += platform::Clock::delta() / LTime;
  if (WTime >= 1 && Loop) WTime = 0;
  if (_image.empty()) return;
  auto count = static_cast<int>(_image.size());
  // With four sprites a curve value of 0.5 gives frame 2. A value of 1 gives 4, one past the end,
  // which is shown as the first sprite.
  int frame = static_cast<int>(std::clamp(AA.at(WTime), 0.f, 1.f) * static_cast<float>(count));
  m_image->setSprite(_image[frame == count ? 0 : frame]);
}
