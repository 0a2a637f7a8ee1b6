#pragma once

#include <memory>

#include "platform/core/node.h"
#include "platform/models/mirror.h"
#include "platform/render/camera.h"
#include "platform/render/glow.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

// The values of an old television's picture.
struct CrtLook {
  float noiseX = 0, rgbNoise = 0, sinNoiseScale = 0, sinNoiseWidth = 0, sinNoiseOffset = 0;
  platform::Vec2 offset{0};
  float scanLineTail = 1.5f, scanLineSpeed = 10;
  FIELDS(noiseX, rgbNoise, sinNoiseScale, sinNoiseWidth, sinNoiseOffset, offset, scanLineTail, scanLineSpeed)
  void write(platform::Material& material) const;
};

// Has a scene drawn into a smaller picture, which its own camera then lays over the screen: plain, toned,
// soft, or like an old television.
class VexaCameraLowResolution final : public platform::Component {
 public:
  FIELDS(m_autoFit, m_forceAspect, x_aspect, y_aspect, m_cam, m_width, m_height, m_crtFlag, m_renderMode,
         m_renderToTexture, m_blur, m_white, crt)
  enum class RenderMode : std::int32_t { Normal = 7, Sepia, Mono };
  using Picture = std::shared_ptr<platform::Texture>;
  using Box = platform::Box;

  // Whether the device draws everything in full size.
  static void SetPerformance(bool flag) {
    m_performance = flag;
    platform::Glow::setAllowed(flag);
    platform::Mirror::setAllowed(flag);
  }
  static bool GetPerformance() { return m_performance; }
  static constexpr int MinSize = 64;
  static float AdvPerformanceScale() { return m_performance ? 1 : 0.7f; }
  static float RenderTextureScale() { return m_performance ? 1 : 0.5f; }
  static int RenderTextureScaleChange(int size) {
    return m_performance ? size : std::max(size >> 1, MinSize);
  }

  // Makes the picture anew and points the cameras at it.
  void DoIt();
  void SetRes(float val);
  void SetRenderTexture(const platform::Ref<platform::Node>& cam);
  // The frame that is shown; it belongs to the caller, and drawing goes on in another one.
  Picture GetCaptureImage();
  int ProperWidth() const;
  int ProperHeight() const;

  // The part of the screen that keeps this shape, in shares of the screen.
  Box calcAspect(float width, float height);
  bool ShouldUpdateLetterbox() const;
  static Box GetLetterboxRect(float scaleHeight) { return {0, (1 - scaleHeight) / 2, 1, scaleHeight}; }
  static Box GetPillarboxRect(float scaleHeight) {
    return {(1 - 1 / scaleHeight) / 2, 0, 1 / scaleHeight, 1};
  }

  bool retry = false, flag = false;  // fit, or make the picture, anew with the next frame
  RenderMode m_renderMode = RenderMode::Normal;
  float m_blur = 0, m_white = 0;
  bool m_crtFlag = false, m_renderToTexture = false;
  CrtLook crt;

  void awake() override;
  void start() override { DoIt(); }
  void update() override;
  void enable() override;
  void disable() override;
  void destroy() override;

 private:
  Picture makePicture() const {
    constexpr int kSamples = 4;  // smooth edges
    return platform::Texture::makeTarget(ProperWidth(), ProperHeight(), true, kSamples);
  }
  void pointCameras(const Picture& from);
  void fit();
  void output();

  static inline bool m_performance = true;
  bool m_autoFit = false, m_forceAspect = false;
  float x_aspect = 16, y_aspect = 9;
  platform::Ref<platform::Camera> m_cam;
  int m_width = 256, m_height = 256;
  Picture m_renderTex, m_smallRenderTex, m_blurTex, m_renderTexAct;
  platform::Material m_mat;
  platform::Vec2 currentScreen_{-1};
  int listener_ = 0;
};
