#pragma once

#include "platform/models/solid.h"
#include "platform/render/texture.h"
#include "platform/ui/sprite.h"

// Two ribbons of wind whose pictures run along them, once each time that m_go is set.
class WindOrbit final : public platform::Component {
 public:
  FIELDS(m_go, m_ren, m_begin, m_end, m_duration)
  bool m_go = false;
  std::vector<platform::Ref<platform::Solid>> m_ren;  // their shader reads "_MainTexOffset"
  float m_begin = 0, m_end = 0, m_duration = 1;

  void start() override { m_val = m_begin; }
  void update() override;

 private:
  float m_current = 0, m_val = 0;
};

// Writes colours into a texture, one for each pixel, row by row from the top.
struct CopyTex {
  static void Copy(const platform::Material& material, const platform::Texture& into,
                   const std::vector<platform::Color>& colors);
};

namespace QRVFW::Art::GUI {

// Covers the mesh on its object with a sprite, which may be a part of a larger picture.
class UseSpriteToMeshUV final : public platform::Component {
 public:
  FIELDS(sprite)
  std::shared_ptr<platform::Sprite> sprite;
  void awake() override;

 private:
  void cutOut();
  int listener_ = 0;
};

}  // namespace QRVFW::Art::GUI

namespace QRVFW::Art::Capture {

// Marks what may be filmed. It does nothing by itself.
class CaptureMovie final : public platform::Component {};

}  // namespace QRVFW::Art::Capture
