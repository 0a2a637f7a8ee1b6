/*
 * Copies a frame buffer into a bitmap, turns the rows around so that the top one comes first, and
 * undoes the multiplication by opacity. A texture's samples are resolved before it is read.
 */
#include "platform/render/read_back.h"

#include <epoxy/gl.h>

#include "platform/render/drawing.h"
#include "platform/render/texture.h"

namespace platform {

// Pictures keep colours that are not multiplied by their opacity.
static void divideByOpacity(std::uint8_t* pixel) {
  unsigned opacity = pixel[3];
  if (opacity == 255 || opacity == 0) return;
  // Rounds to the nearest: 64 at opacity 128 gives (16320 + 64) / 128 = 128. A colour above its
  // opacity is cut to 255.
  for (int i = 0; i < 3; ++i)
    pixel[i] = static_cast<std::uint8_t>(std::min(255u, (pixel[i] * 255 + opacity / 2) / opacity));
}

Bitmap readBack(unsigned frameBuffer, int width, int height) {
  Bitmap bitmap(width, height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
  std::size_t row = static_cast<std::size_t>(width) * 4;
  // With an odd height the middle row stays where it is.
  for (int y = 0; y < height / 2; ++y)  // the lowest row came first
    std::swap_ranges(bitmap.at(0, y), bitmap.at(0, y) + row, bitmap.at(0, height - 1 - y));
  for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4) divideByOpacity(&bitmap.pixels[i]);
  return bitmap;
}

Bitmap readBack(const Texture& target) {
  return readBack(DrawnArea::of(target).readable(), target.width(), target.height());
}

}  // namespace platform
