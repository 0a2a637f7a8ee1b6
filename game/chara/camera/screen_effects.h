#pragma once

#include "framework/assets/manager.h"
#include "game/chara/camera/camera_low_resolution.h"
#include "platform/ui/image.h"

// Shows what the camera on the same object has drawn like an old television does.
class VexaCRT final : public platform::Component {
 public:
  FIELDS(look)
  CrtLook look;
  void enable() override;
  void disable() override;

 private:
  std::shared_ptr<platform::Texture> copy_;
  platform::Material material{"low/crt"};
  int listener_ = 0;
};

// How often the picture of the camera on the same object is softened; 0: not at all.
class VexaBlurController final : public platform::Component {
 public:
  FIELDS(val)
  int val = 4;
  void enable() override;
  void disable() override;

 private:
  std::shared_ptr<platform::Texture> copy_, soft_;
  platform::Material material{"post/shrink"};
  int listener_ = 0;
};

// Draws a background once and shows the picture of it.
class VexaBackgroundRenderer final : public platform::Component {
 public:
  FIELDS(m_img, m_width, m_height)
  void SetBgFile(const platform::Ref<platform::Node>& obj);
  const std::shared_ptr<platform::Texture>& texture() const { return texture_; }

  void update() override;
  void enable() override;
  void disable() override;
  void destroy() override;

 private:
  void setUp();
  platform::Ref<platform::RawImage> m_img;
  int m_width = 912, m_height = 512;
  platform::Ref<platform::Node> background_, renderObj;
  std::shared_ptr<platform::Texture> texture_;
  bool m_doInit = false, m_init = false;
  int listener_ = 0;
};
