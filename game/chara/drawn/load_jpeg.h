#pragma once

#include <memory>
#include <vector>

#include "platform/core/node.h"
#include "platform/render/material.h"
#include "platform/ui/graphic.h"

// What an older form of backgrounds brought along.
class LoadJpegParam final : public platform::Component {
 public:
  FIELDS(m_jpeg, m_alpha, m_width, m_height)
  std::string m_jpeg, m_alpha;
  int m_width = 0, m_height = 0;
};

// A background of flat layers, its children. Keeps them opaque, also when they share a shader with
// characters.
class LoadJpeg final : public platform::Component {
 public:
  FIELDS(m_debugLoad, m_crossFade, m_old)
  std::vector<platform::Ref<platform::Node>> m_bgTextures;

  void LoadData();
  void SetOpacity(float val);
  // From the older background to this one.
  void CrossFade(float val);
  platform::Ref<LoadJpegParam> param() const { return m_param; }
  float opacity() const { return m_opacity; }

  void awake() override;
  void start() override;
  void update() override;

 private:
  platform::Ref<LoadJpegParam> m_param;
  std::vector<platform::Ref<platform::Graphic>> m_rens;
  bool m_debugLoad = false, m_inited = false;
  float m_opacity = 1, m_crossFade = 0;
  platform::Ref<platform::Node> m_old;
};

// A picture as a layer of its own.
platform::Ref<platform::Node> makeStillLayer(const platform::Ref<platform::Node>& parent,
                                             const std::shared_ptr<platform::Texture>& picture,
                                             platform::Vec2 size);
