#pragma once

#include "platform/core/component.h"

// For test templates: each does one thing every frame.

// Writes where its object stands to the log.
class TransformLogger final : public platform::Component {
 public:
  void update() override;
};

// Turns its object about z, m_val degrees a second.
class RotateTest final : public platform::Component {
 public:
  FIELDS(m_val)
  void start() override { m_time = 0; }
  void update() override;

 private:
  float m_val = 1, m_time = 0;
};

// The same about y.
class ScrollTest final : public platform::Component {
 public:
  FIELDS(m_val)
  void start() override { m_time = 0; }
  void update() override;

 private:
  float m_val = 1, m_time = 0;
};
