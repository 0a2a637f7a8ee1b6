#pragma once

#include <memory>
#include <vector>

#include "game/chara/drawn/flat_picture.h"
#include "platform/core/node.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"

// Fades a character as one picture, so that its parts don't show through one another: while it is half
// transparent, it stands far above the stage, is filmed there, and the film is shown in its place.
class VexaFadeInOut final : public platform::Component {
 public:
  static int Live2D_Count();  // those who are there

  void SetOpacity(float val) { opacity = val; }
  float GetOpacity() const { return opacity; }
  void ResetModel();
  float transY() const { return 60.0f * place_; }

  std::shared_ptr<platform::Texture> GetRenderTexture() const;
  void ReleaseRenderTexture();
  const std::shared_ptr<platform::Texture>& texture() const { return renderTex; }
  void StartRenderingTexture() { live2DRenderCamera->setEnabled(renderTex != nullptr); }
  void StopRenderingTexture() { live2DRenderCamera->setEnabled(false); }
  void ShowRenderTexture(bool flag) { Live2D_Quad->setActive(flag); }
  void SetViewportSpaceScale(bool force);
  void ResetViewportSpaceScale(bool force);
  void RescaleZoom();

  void awake() override;
  void update() override;
  void disable() override;
  void destroy() override;

 private:
  void zoom();
  void setOnParts(float scaleX, float offsetX, float scaleY, float offsetY);
  void place();

  int place_ = 0;  // 1 for the lowest
  std::shared_ptr<platform::Texture> renderTex;
  platform::Ref<platform::Node> Live2D_Quad, Live2D_Cam;
  platform::Ref<FlatPicture> Quad_render;
  platform::Ref<platform::Camera> live2DRenderCamera;
  int renderSize = 700;
  float opacity = 0, bkup_opacity = 0;
  platform::Vec3 bkup{0};  // its place on the stage
  float camScale = 1.1f;
  platform::Vec3 renTexScale{1}, originalScale{1};
  bool enableZoomFade = false, m_viewScaleEnable = false, isAway_ = false;
};
