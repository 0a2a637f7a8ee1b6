#pragma once

#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace Tovik::Common::FX {

// Drawing steps that are recorded once and run in every frame.
struct CommandList {
  std::string name;
  std::vector<std::function<void()>> steps{};
  void run() const {
    for (auto& step : steps) step();
  }
};

// On a camera of the 3D world: softens its picture towards the edges and lets glow what is bright. The camera
// then draws into a texture; what it shows is drawn once more, with other shaders, for the glow. Whatever
// draws later may use the soft picture, too, "_BlurTex".
class BlurScene final : public platform::Component {
 public:
  enum class Resolution : std::int32_t { Default, Low, Middle, High };
  enum class Quality : std::int32_t { Disabled, Low, Middle, High, Invalid };
  struct Size {
    int width = 0, height = 0;
    friend bool operator==(const Size&, const Size&) = default;
    Size shifted(int bits) const { return {std::max(width >> bits, 1), std::max(height >> bits, 1)}; }
  };
  static constexpr const char *UniformNameScreenCopyTexture = "_ScreenCopyTexture",
                              *UniformNameBlurTexture = "_BlurTex";
  static constexpr int MaxBloomWidth = 640, MaxBloomHeight = 1136;

  FIELDS(mainResolution_, bloomResolution_, bloomThreshold_, bloomIntensity_, bloomBlurIterations_,
         blurResolution_, blurIterations_, shaderBlurDual_, shaderReplacement_)
  Resolution mainResolution_ = Resolution::Default, bloomResolution_ = Resolution::Middle;
  float bloomThreshold_ = 0, bloomIntensity_ = 1.5f;
  int bloomBlurIterations_ = 3;
  Resolution blurResolution_ = Resolution::Low;
  int blurIterations_ = 3;
  // Folders of content/shaders: one for each step of the effect, and those that replace the scene's own.
  std::string shaderBlurDual_ = "blur_scene", shaderReplacement_ = "glow";

  // Of the picture, for a camera that draws so many pixels, and of the glow beside it.
  static Size mainSize(Resolution resolution, platform::Vec2 camera);
  static Size bloomSize(Resolution resolution, Size main);
  Size firstBlurSize(Size main) const;

  void enable() override { setUp(); }
  void disable() override { tearDown(); }
  void update() override { setUp(); }
  void lateUpdate() override;

 private:
  using Texture = std::shared_ptr<platform::Texture>;
  enum class Pass { Shrink, Spread, Threshold, Compose, SpreadBlur, WriteBack, Merge, FirstShrink };

  void setUp();
  void tearDown();
  void makeCopyCamera();
  void recordBlur();
  void recordBloom();
  void drawn(platform::Camera& camera);

  // The steps that lists are made of.
  void pass(CommandList& list, Pass which, const Texture& from, const Texture& into) const;
  static void global(CommandList& list, const char* name, platform::Material::Value value);
  std::vector<Texture> makeLevels(Size first, int count);
  platform::Material material(Pass which) const;

  Quality prevQuality = Quality::Invalid;
  int listener_ = 0;
  platform::Ref<platform::Camera> camera_, cameraForMainRender_;
  CommandList commandBufferBlur_{"Blur Screen"}, commandBufferBloom_{"Bloom Filter"};
  Texture cameraTarget_;  // the camera's own, or none for the screen
  Texture mainColorBuffer_, renderTargetBlur_, renderTargetBloom_;
};

}  // namespace Tovik::Common::FX
