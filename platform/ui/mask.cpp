/*
 * Narrows the clip of the masks above to this object's rectangle, or also to the opacity of its
 * picture.
 */
#include "platform/ui/mask.h"

#include "platform/core/rect.h"
#include "platform/ui/image.h"
#include "platform/ui/roles.h"

KNOWN(platform::RectMask)
KNOWN(platform::Mask)

namespace platform {

RectMask::RectMask() { role_ = kMask; }

Clip RectMask::within(const Clip& outer) const { return {node().matrix(), node().rect()->box(), outer}; }

Clip Mask::within(const Clip& outer) const {
  auto* graphic = partOf<Graphic>(node(), kGraphic);
  auto* image = dynamic_cast<Image*>(graphic);
  // Without a texture the rectangle alone masks.
  if (!graphic || !graphic->texture()) return RectMask::within(outer);
  // A sprite masks with its shape's part of the texture, without the margin.
  Box uv = image && image->sprite() ? image->sprite()->shapeUv() : Box{0, 0, 1, 1};
  return {node().matrix(), node().rect()->box(), graphic->texture(), uv, outer};
}

}  // namespace platform
