#pragma once

#include "platform/render/camera.h"
#include "platform/render/material.h"

// What the effects ask of the game.
struct PostEffectHooks {
  // The part of the screen's size at which the camera draws, for devices that need it smaller.
  std::function<float()> performanceScale = [] { return 1.f; };
  // The camera that wipes the screen isn't needed while another one covers it all.
  std::function<void(bool)> enableClearCamera = [](bool) {};
};
PostEffectHooks& postEffectHooks();

// Has the camera on the same object draw into a texture, and makes a soft copy of that picture: for what is
// out of focus, and for the glow around what is bright. The camera that shows it all on the screen has an
// IOSPostEffectsFinalBlit. Switched off, it leaves the picture as it is.
class IOSPostEffects final : public platform::Component {
 public:
  FIELDS(UseIOSPostEffects, cheapPostEffects, UseFilter, Filter, Weight, DOFApature, bloomStrength,
         bloomCutoff, focusTransform, CaptureBufferWidth, CaptureBufferHeight, SquareLowerDownSampleBuffers)
  bool UseIOSPostEffects = true;
  bool cheapPostEffects = false;  // a simpler soft copy
  bool UseFilter = false;         // tones the picture in the colour `Filter`
  platform::Color Filter;
  float Weight = 1;  // of the filter
  // How much what isn't at the distance of `focusTransform` loses its sharpness. Without one all is sharp.
  float DOFApature = 1;
  platform::Ref<platform::Node> focusTransform;
  float bloomStrength = 0.45f, bloomCutoff = 0.4f;
  int CaptureBufferWidth = 512, CaptureBufferHeight = 256;
  bool SquareLowerDownSampleBuffers = true;

  struct Sizes {
    platform::Vec2 camera, capture;  // of the picture, and what the soft copies are made from
  };
  Sizes sizes(platform::Vec2 screen) const;

  // Covers what the present camera fills with the finished picture.
  void show();

  void awake() override;
  void enable() override;
  void disable() override;
  void destroy() override;

 private:
  using Texture = std::shared_ptr<platform::Texture>;

  void draw(const Texture& from, const char* shader, const Texture& into = {});
  void makeSoftCopy();

  // The picture, two steps of softening, and the soft copy that is used.
  Texture cameraRenderTexture, customGrabRenderTextureB, customGrabRenderTextureC, customGrabRenderTextureD;
  platform::Material cameraBlitMat;
  int listener_ = 0;
};

// Shows the picture of the main camera's post effects below all that its own camera draws.
class IOSPostEffectsFinalBlit final : public platform::Component {
 public:
  FIELDS(iOSPostEffects)
  platform::Ref<IOSPostEffects> iOSPostEffects;

  void start() override;
  void enable() override;
  void disable() override;

 private:
  int listener_ = 0;
};
