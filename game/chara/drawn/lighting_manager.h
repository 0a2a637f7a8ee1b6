#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/node.h"
#include "platform/render/material.h"

class L2DLightingParam;
class VexaLive2DTextureLoader;

// Gives a drawn character the light of the place where it stands. It sits on the root of the character's
// model.
class CharaLightingManager final : public platform::Component {
 public:
  static constexpr const char* SHADER_NAME = "living";
  FIELDS(m_overrideLightingTexture, m_head, m_glasses, m_headPosition, m_bodyPosition)
  using Names = std::array<std::string, 3>;  // for the body, the face and all else

  // The model's materials. When `mat` isn't given, the first one below that has the lighting shader takes its
  // place.
  std::shared_ptr<platform::Material> mat, mat2, mat3;
  Names m_left, m_right, m_back;

  void Init();
  bool IsInitialized() const;
  platform::Ref<VexaLive2DTextureLoader> loader() const { return m_loader; }
  // `debug`: without waiting for pictures.
  void SetColor(const L2DLightingParam& param, bool debug = false);
  // False when it changed nothing: an all black setting is none.
  static bool SetColorCore(platform::Material* material, const L2DLightingParam& param);

  // Those that the model lists, and what a living character wears on hair and face.
  void ShowGlasses(bool show);
  bool isGlassShow() const { return glasses_; }

  // In the world, where effects belong.
  platform::Vec3 GetHeadEffectPosition() const;
  platform::Vec3 GetBaseEffectPosition() const;

  // A sun that is part of an effect hides behind the character.
  static platform::Ref<platform::Node> HasSun(const platform::Ref<platform::Node>& effect);
  void SetSunEffect(const platform::Ref<platform::Node>& effect);
  void DeleteSunEffect(const platform::Ref<platform::Node>& effect);

  void destroy() override;

 private:
  void nameTextures(platform::Material* material, int slot, const char* part);

  platform::Ref<VexaLive2DTextureLoader> m_loader;
  bool m_overrideLightingTexture = false;  // the left ones serve for all directions
  platform::Ref<platform::Node> m_head;
  std::vector<platform::Ref<platform::Node>> m_glasses;
  platform::Vec3 m_headPosition{0}, m_bodyPosition{0};  // in the model's own coordinates; y 0: not given
  bool glasses_ = true;
};
