#pragma once

#include "platform/ui/image.h"

// Shows what the device's camera sees in the raw image beside it. Where there is no camera, content gives the
// picture.
class WebCamTex final : public platform::Component {
 public:
  FIELDS(targetTexture, startOnActive, autoStretch)
  std::shared_ptr<platform::Texture> targetTexture;
  bool startOnActive = true;
  bool autoStretch = true;  // the picture covers the whole image undistorted; what is too much is cut off

  void Play();
  void enable() override;
  void resized() override;
};
