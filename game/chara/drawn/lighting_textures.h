#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/component.h"

class CharaLightingManager;
class L2DLightingParam;
namespace platform {
class Texture;
}

// Fetches the pictures of light that belong to a character: one set for each direction, when it is needed
// first.
class VexaLive2DTextureLoader final : public platform::Component {
 public:
  struct VexaLive2DTextureSet {
    std::array<std::shared_ptr<platform::Texture>, 3> m_textures;  // for the body, the face and all else
    bool m_loaded = false;                                         // it has been asked for
  };
  platform::Ref<CharaLightingManager> m_mng;
  std::array<std::string, 3> m_left, m_right, m_back;

  // Types: 0 left, 1 right, 2 back. `loadend` comes once all have arrived, or can't be had.
  void DownloadTextures(platform::Callback<> loadend, const std::vector<int>& types, bool debug = false);
  void DownloadTextures(platform::Callback<> loadend, int type, bool debug = false) {
    DownloadTextures(std::move(loadend), std::vector{type}, debug);
  }
  // Fetches what the setting needs and lights all materials of the character; `tex2` takes the picture.
  void DoIt(const std::string& tex2, const L2DLightingParam& param, bool debug = false);

  bool IsLoadEnd() const { return m_isLoadEnd; }
  void SetLoadEnd(bool flag) { m_isLoadEnd = flag; }
  const std::string& group() const { return GROUP; }
  const VexaLive2DTextureSet& set(int type) const { return m_texs[type]; }

  void destroy() override;

 private:
  void light(const std::string& tex2, const L2DLightingParam& param);

  std::string GROUP;
  bool m_isLoadEnd = false;
  std::array<VexaLive2DTextureSet, 3> m_texs;
};
