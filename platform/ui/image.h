#pragma once

#include "platform/ui/graphic.h"
#include "platform/ui/sprite.h"

namespace platform {

// Shows a sprite, or a plain rectangle without one.
class Image : public Graphic {
 public:
  // Auto is sliced when the sprite has a border, and filled when the amount is less than 1.
  enum class Type { Auto, Simple, Sliced, Tiled, Filled };
  // Where the filled part begins and how it grows.
  enum class Fill { Left, Right, Bottom, Top, Radial, RadialBack };  // radial ones begin at the top

  MEMBERS_AFTER(Graphic, sprite, type, fill, amount, keepAspect)

  const std::shared_ptr<Sprite>& sprite() const { return sprite_; }
  void setSprite(std::shared_ptr<Sprite> sprite);
  void setSprite(std::string_view name) { setSprite(name.empty() ? nullptr : Sprite::get(name)); }
  Type type() const;
  void setType(Type type);
  Fill fill() const { return fill_; }
  void setFill(Fill fill);
  // The part that a filled image shows, 0 to 1. Setting it makes the image a filled one. A sprite with a
  // border gets shorter instead of being cut, so that a gauge keeps its round end.
  float fillAmount() const { return amount_; }
  void setFillAmount(float amount);
  bool keepsAspect() const { return keepAspect_; }
  void setKeepsAspect(bool keep);
  // Gives the rectangle the sprite's own size.
  void setNativeSize();

  const Texture* texture() const override;
  void populate(Mesh& mesh) override;
  float preferredSize(int axis) const override;

 private:
  std::shared_ptr<Sprite> sprite_;
  Type type_ = Type::Auto;
  Fill fill_ = Fill::Left;
  float amount_ = 1;
  bool keepAspect_ = false;
};

// Shows a texture, or a part of it.
class RawImage : public Graphic {
 public:
  MEMBERS_AFTER(Graphic, texture, uvRect)

  const std::shared_ptr<Texture>& picture() const { return texture_; }
  void setTexture(std::shared_ptr<Texture> texture);
  Box uvRect() const { return uvRect_; }
  void setUvRect(Box rect);
  void setNativeSize();

  const Texture* texture() const override { return texture_.get(); }
  void populate(Mesh& mesh) override;

 private:
  std::shared_ptr<Texture> texture_;
  Box uvRect_{0, 0, 1, 1};
};

}  // namespace platform
