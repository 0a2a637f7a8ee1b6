/*
 * Keeps one alpha texture in step with the glyph atlas: update() takes the area that changed,
 * turns its rows over and uploads just that part. The texture is made by the first update that
 * finds a change, so get() gives null until then.
 */
#include "platform/ui/glyph_texture.h"

#include "platform/render/texture.h"
#include "platform/text/glyph_atlas.h"

namespace platform {

static std::shared_ptr<Texture> texture;

const Texture* GlyphTexture::get() { return texture.get(); }
std::uint32_t GlyphTexture::generation() { return glyphAtlas().generation(); }

void GlyphTexture::update() {
  GlyphAtlas& atlas = glyphAtlas();
  GlyphAtlas::Area area = atlas.takeChange();
  if (area.width <= 0 || area.height <= 0) return;
  if (!texture || texture->width() != atlas.width() || texture->height() != atlas.height()) {
    texture = Texture::makeAlpha(atlas.width(), atlas.height());
    // A new texture holds none of the earlier glyphs, so the whole atlas is sent instead of the
    // change alone.
    area = {0, 0, atlas.width(), atlas.height()};
  }
  // The atlas counts its rows from the lowest, pictures from the top.
  std::vector<std::uint8_t> rows;
  rows.reserve(static_cast<std::size_t>(area.width) * area.height);
  for (int y = area.y + area.height; y-- > area.y;) {
    const std::uint8_t* row = atlas.row(y) + area.x;
    rows.insert(rows.end(), row, row + area.width);
  }
  // The lowest row of the area becomes its last: in an atlas 100 high, an area at y 10 with height
  // 20 starts at row 70 from the top.
  texture->update(area.x, atlas.height() - area.y - area.height, area.width, area.height, rows);
}

}  // namespace platform
