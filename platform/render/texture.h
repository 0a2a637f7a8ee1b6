#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace platform {

struct Bitmap;

// A picture for drawing. It can be made before there is a window and reaches the graphics card when it is
// drawn first. Texture coordinates begin at its lower left corner.
class Texture {
 public:
  enum class Wrap { Clamp, Repeat };

  static std::shared_ptr<Texture> make(const Bitmap& bitmap, Wrap wrap = Wrap::Clamp);
  // None, with a log line, when the file can't be read.
  static std::shared_ptr<Texture> read(const std::string& path, Wrap wrap = Wrap::Clamp);
  // One byte a pixel, zero at first: draws as white of that opacity. For glyphs and soft shapes.
  static std::shared_ptr<Texture> makeAlpha(int width, int height, Wrap wrap = Wrap::Clamp);
  // One that cameras and passes draw into. Its depth is for what has solid bodies, as are several samples for
  // each pixel: they smooth their edges.
  static std::shared_ptr<Texture> makeTarget(int width, int height, bool depth = false, int samples = 1);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width() const { return width_; }
  int height() const { return height_; }
  bool isAlpha() const { return bytes_ == 1; }

  // Replaces a part. `x` and `y` count from the upper left corner, as the rows of `pixels` do; `stride` is
  // the way from one row to the next in bytes, 0 when they touch. A part that sticks out is refused.
  void update(int x, int y, int width, int height, std::span<const std::uint8_t> pixels, int stride = 0);

 private:
  friend class Batch;
  friend class DrawnArea;
  Texture(int width, int height, int bytes, Wrap wrap);
  void bind() const;             // to the active texture unit, after an upload when it is needed
  unsigned frameBuffer() const;  // of a target
  void makeFrameBuffers() const;
  void addBuffer(unsigned kind, unsigned place) const;
  void resolve() const;  // what has been drawn with several samples

  int width_, height_, bytes_;
  Wrap wrap_;
  mutable std::vector<std::uint8_t> pixels_;  // as the graphics card takes them; dropped once it has them
  mutable unsigned handle_ = 0;
  bool isTarget_ = false, hasDepth_ = false;
  int samples_ = 1;
  mutable unsigned frameBuffer_ = 0, sampled_ = 0;  // sampled_: where several samples are drawn
  mutable std::vector<unsigned> buffers_;
  mutable bool unresolved_ = false;
};

}  // namespace platform
