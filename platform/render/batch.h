#pragma once

#include "platform/render/drawing.h"

namespace platform {

// Flat graphics that have been collected for the next draw call.
class Batch {
 public:
  static Batch& instance();
  std::span<Vertex> add(const Texture* texture, const Material* material, std::size_t count,
                        const Clip& clip);
  void flush();

  bool blends = true;
  float matte = 0;  // how little it shines, see Renderer::setMatte

 private:
  struct Slots {
    std::uint8_t texture = 0, clip = 0, shape = 0xFF, unused = 0;
  };

  bool hasRoom(const Texture* texture, const Clip& clip) const;
  int slotOf(const Texture* texture);
  void fillBuffers();
  void setClips(unsigned program) const;

  const Material* material_ = nullptr;
  std::vector<const Texture*> textures_;
  std::vector<Clip> clips_;
  bool shaped_ = false;
  // Both keep their size, so that a frame writes each vertex once.
  std::vector<Vertex> vertices_;
  std::vector<Slots> slots_;
  std::size_t count_ = 0;
  unsigned arrays_ = 0, buffers_[2] = {};
};

}  // namespace platform
