#pragma once

#include "framework/art/post_effects.h"
#include "platform/core/node.h"
#include "platform/ui/sprite.h"

class PostProcessDepthGrayscale;

// Turns the effects of the story's camera on and off: softness by distance, glow, and tones of one colour.
class VexaDepthOfField final : public platform::Component {
 public:
  FIELDS(m_depCam, m_type, m_sepiaTexture)
  enum class EffectType : std::int32_t { NONE, DOF, SEPIA, COLOR };

  bool enableDof() const { return m_IOSPostEffects->enabled(); }
  void enableDof(bool on) { m_IOSPostEffects->setEnabled(on); }
  bool enableBloom() const { return glows_; }
  void enableBloom(bool on) { glows_ = on; }
  bool enableColorFilter() const { return m_IOSPostEffects->UseFilter; }
  void enableColorFilter(bool on) { m_IOSPostEffects->UseFilter = on; }
  float focalDistance() const { return m_focalDistance; }
  float scale() const { return m_scale; }
  float bloom() const { return m_bloom; }

  void SetFocalDistance(float val) { m_focalDistance = val; }
  void SetScale(float value) { m_scale = value; }
  void SetColorFilter(platform::Color cl);
  void SetSepia(bool flag);
  void SetBloom(float val) { m_bloom = val, glows_ = val > 0; }
  void SetImageEffect(bool val);
  void SetEffect(EffectType type);

  void awake() override;
  void update() override;

 private:
  void drawDistances(bool on);

  platform::Ref<IOSPostEffects> m_IOSPostEffects;
  platform::Ref<PostProcessDepthGrayscale> m_depCam;
  std::shared_ptr<platform::Texture> m_sepiaTexture;  // where an old photo has lost its sharpness
  EffectType m_type = EffectType::NONE;
  float m_focalDistance = 0, m_scale = 1, m_bloom = 0;
  bool softens_ = false, glows_ = false;  // the glow needs no distances
};
