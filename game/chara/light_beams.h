#pragma once

#include "platform/ui/graphic.h"

// The beams of a stage's lights. They begin side by side, take a new aim again and again, and change their
// colours.
class LineRendererManager final : public platform::Graphic {
 public:
  enum ChangeColorType : std::int32_t { Random, Order };
  LineRendererManager();
  FIELDS_AFTER(Graphic, lines, m_interval, m_colorInterval, m_changeColorType, m_colors, m_width,
               m_widthEndScale, m_deg, size, height, m_target, m_zAxis, m_animation, m_speed, m_animScaleX,
               m_animScaleY, m_offset)

  int lines = 1;
  float m_interval = 0.5f;     // seconds until the next aim
  float m_colorInterval = -1;  // until the next colour; below 0: with the aim
  ChangeColorType m_changeColorType = Random;
  std::vector<platform::Color> m_colors;
  float m_width = 0.1f, m_widthEndScale = 5;  // at the lamp, and how many times that at the end
  float m_deg = 0;                         // degrees between two beams of a fan; 0: each aims where it likes
  float size = 10, height = 10;            // how far to the sides, and how high
  platform::Ref<platform::Node> m_target;  // all of it turns there
  bool m_zAxis = false;                    // beams go forwards, not up
  bool m_animation = false;                // their ends sway
  float m_speed = 1, m_animScaleX = 1, m_animScaleY = 1;
  platform::Vec3 m_offset{0};  // from one lamp to the next

  int LineSize() const { return lines; }
  void update() override;
  void populate(platform::Mesh& mesh) override;

 private:
  void aim();
  void chooseColor();

  std::vector<platform::Vec3> ends_;
  double aimed_ = -1e9, colored_ = -1e9;
  int shownColor_ = -1;
};
