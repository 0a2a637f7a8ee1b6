/*
 * Puts a texture into the raw image beside it and crops it to the image's shape.
 */
#include "framework/art/web_cam_tex.h"

#include "platform/core/rect.h"
#include "platform/render/texture.h"

KNOWN(WebCamTex)

using platform::Vec2;

void WebCamTex::Play() {
  if (auto image = component<platform::RawImage>()) image->setTexture(targetTexture);
  resized();
}

void WebCamTex::resized() {
  auto image = component<platform::RawImage>();
  Vec2 room = node().rect()->box().size();
  if (!autoStretch || !targetTexture || !image || room.x <= 0 || room.y <= 0) return;
  Vec2 part = room / Vec2(targetTexture->width(), targetTexture->height());
  // The larger ratio becomes 1. A 100 x 100 image with a 200 x 100 texture gives (0.5, 1), which
  // shows the middle half.
  part /= std::max(part.x, part.y);
  image->setUvRect({(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y});
}

void WebCamTex::enable() {
  if (startOnActive) Play();
}
