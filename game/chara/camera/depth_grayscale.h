#pragma once

#include <memory>
#include <string>

#include "platform/core/node.h"
#include "platform/render/camera.h"
#include "platform/ui/sprite.h"

// Draws how far away everything is, for effects that ask for it: "_CameraDepthTexture2" holds 0 at the camera
// and 1 at the end of its sight.
class PostProcessDepthGrayscale final : public platform::Component {
 public:
  FIELDS(seen, repShader, m_blurTexture)
  platform::Ref<platform::Camera> seen;  // whose scene it is
  std::string repShader = "depth";       // the folder of the shaders that draw distances
  std::shared_ptr<platform::Texture> m_blurTexture;
  bool m_useBlurTexture = false;  // it takes the place of the distances
  platform::Vec2 bufferSize() const;

  void enable() override;
  void disable() override;
  void update() override;
  void destroy() override { m_DepthTexture = nullptr; }

 private:
  std::shared_ptr<platform::Texture> m_DepthTexture;
  int listener_ = 0;
};
