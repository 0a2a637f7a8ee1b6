#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/core/math.h"

namespace platform {

class Texture;

// A picture, alone or as a part of a texture. Lengths are in pixels; a Vec4 holds those from the left,
// bottom, right and top edge.
class Sprite {
 public:
  // By the name that content gives it. An unknown name is logged once and gives a striped picture.
  static std::shared_ptr<Sprite> get(std::string_view name);
  static bool exists(std::string_view name);
  // Asked for names that the content folder doesn't have; the open bundles answer.
  static inline std::shared_ptr<Sprite> (*elsewhere)(std::string_view name) = nullptr;
  // A whole texture as a sprite.
  static std::shared_ptr<Sprite> of(std::shared_ptr<Texture> texture, std::string name = {});

  // Lets go of the textures that haven't been drawn for a while. Whoever holds the sprite, as cached
  // templates do for ever, gets its texture again.
  static void releaseUnused();

  std::string name;
  Box rect;        // counted from the texture's lower left corner
  Vec4 border{0};  // what keeps its size when the sprite is stretched
  Vec4 margin{0};  // how far a shadow or glow reaches beyond the shape: it is drawn outside the object
  Vec2 pivot{0.5f};
  float scale = 1;  // pixels for each UI unit

  // The shape's size in UI units.
  Vec2 size() const {
    return Vec2(rect.width - margin.x - margin.z, rect.height - margin.y - margin.w) / scale;
  }
  // Read when it is asked for first.
  const std::shared_ptr<Texture>& texture() const;
  // Texture coordinates, 0 to 1: of everything, and of the shape alone.
  Box uv() const { return uvOf(rect); }
  Box shapeUv() const;

 private:
  friend struct SpriteReader;
  Box uvOf(const Box& part) const;

  std::string file_;
  mutable std::shared_ptr<Texture> texture_;
  mutable double drawnAt_ = 0;  // when it was last asked for
};

// Names in content; empty for none.
bool fromText(std::shared_ptr<Sprite>& sprite, std::string_view name);
// Only a picture with a texture of its own.
bool fromText(std::shared_ptr<Texture>& texture, std::string_view name);

}  // namespace platform
