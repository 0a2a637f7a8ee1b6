#pragma once

#include "platform/ui/graphic.h"
#include "platform/ui/sprite.h"

// A picture that stands in the world, among the layers and people of a stage. Its size is that of the
// object's own units; a height of 0 keeps the picture's shape.
class FlatPicture final : public platform::Graphic {
 public:
  MEMBERS_AFTER(Graphic, sprite, size, tint)

  FlatPicture() { setTouchable(false); }
  void setSprite(std::shared_ptr<platform::Sprite> sprite);
  void setTexture(std::shared_ptr<platform::Texture> texture);
  void setSize(platform::Vec2 size);
  platform::Vec2 size() const { return size_; }
  // Lasts while fades change the graphic's colour.
  void setTint(platform::Color tint);
  platform::Color tint() const { return tint_; }

  const platform::Texture* texture() const override;
  void populate(platform::Mesh& mesh) override;

 private:
  std::shared_ptr<platform::Sprite> sprite_;
  std::shared_ptr<platform::Texture> texture_;
  platform::Vec2 size_{1, 0};
  platform::Color tint_;
};
