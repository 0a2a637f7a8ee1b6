#include "framework/art/web_cam_tex.h"

KNOWN(WebCamTex)

void WebCamTex::Play() {
  if (auto image = component<platform::RawImage>()) image->setTexture(targetTexture);
}

void WebCamTex::enable() {
  if (startOnActive) Play();
}
