/*
 * Draws a single quad around its own centre, filled by a sprite or a texture; setting one drops
 * the other. The setters only mark the vertices, and populate builds them from the state it finds.
 */
#include "game/chara/drawn/flat_picture.h"

#include "platform/render/texture.h"

KNOWN(FlatPicture)

void FlatPicture::setSprite(std::shared_ptr<platform::Sprite> sprite) {
  sprite_ = std::move(sprite), texture_ = nullptr;
  markVertices();
}

void FlatPicture::setTexture(std::shared_ptr<platform::Texture> texture) {
  texture_ = std::move(texture), sprite_ = nullptr;
  markVertices();
}

void FlatPicture::setSize(platform::Vec2 size) {
  if (size == size_) return;
  size_ = size;
  markVertices();
}

void FlatPicture::setTint(platform::Color tint) {
  if (tint == tint_) return;
  tint_ = tint;
  markVertices();
}

const platform::Texture* FlatPicture::texture() const {
  return sprite_ ? sprite_->texture().get() : texture_.get();
}

void FlatPicture::populate(platform::Mesh& mesh) {
  platform::Box uv{0, 0, 1, 1};
  platform::Vec2 size = size_, shape{1};
  if (sprite_)
    uv = sprite_->shapeUv(), shape = sprite_->size();
  else if (texture_)
    shape = {texture_->width(), texture_->height()};
  // A height of 0 follows from the picture's shape: width 2 with 400 by 200 pixels gives 1. With
  // no picture the shape is square.
  if (size.y == 0) size.y = size.x * shape.y / shape.x;
  auto own = color();
  mesh.addQuad({-size.x / 2, -size.y / 2, size.x, size.y}, uv,
               {own.r * tint_.r, own.g * tint_.g, own.b * tint_.b, own.a * tint_.a});
}
