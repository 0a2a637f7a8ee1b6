#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/core/callback.h"

namespace platform {

struct Bitmap;
struct TexturePixels;
class Material;

// A picture for drawing. It can be made before there is a window and reaches the graphics card when it is
// drawn first. Texture coordinates begin at its lower left corner.
class Texture {
 public:
  enum class Wrap { Clamp, Repeat };

  static std::shared_ptr<Texture> make(const Bitmap& bitmap, Wrap wrap = Wrap::Clamp);
  static std::shared_ptr<Texture> make(TexturePixels pixels, Wrap wrap = Wrap::Clamp);
  // From a file, or from its bytes, which `owner` keeps alive: a PNG or WebP picture, or one that the
  // content build has packed. It has its size at once and is unpacked in the background; drawing it waits
  // for that. None, with a log line, when there is no such picture. One that turns out to be damaged can't
  // be seen.
  static std::shared_ptr<Texture> read(const std::string& file, Wrap wrap = Wrap::Clamp);
  static std::shared_ptr<Texture> read(std::string_view bytes, std::shared_ptr<const void> owner,
                                       std::string name, Wrap wrap = Wrap::Clamp);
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
  // Runs `act` on the main thread once drawing it waits for nothing; at once when it doesn't now.
  void whenReady(Callback<> act) const;
  // How many bytes all pictures take on the graphics card.
  static std::int64_t memory();
  // Seconds since it was made or last drawn.
  double rested() const;

  // Replaces a part. `x` and `y` count from the upper left corner, as the rows of `pixels` do; `stride` is
  // the way from one row to the next in bytes, 0 when they touch. A part that sticks out is refused.
  void update(int x, int y, int width, int height, std::span<const std::uint8_t> pixels, int stride = 0);

 private:
  friend class Batch;
  friend class DrawnArea;
  friend void setValues(unsigned program, const Material& material, int unit);
  Texture(int width, int height, int bytes, Wrap wrap);
  struct Reading;
  static std::shared_ptr<Texture> readLater(std::string_view head,
                                            std::function<std::optional<TexturePixels>()> read,
                                            const std::string& name, Wrap wrap);
  std::vector<std::uint8_t>& pixels() const;
  std::int64_t size() const;     // on the graphics card
  void bind() const;             // to the active texture unit, after an upload when it is needed
  unsigned frameBuffer() const;  // of a target
  void makeFrameBuffers() const;
  void addBuffer(unsigned kind, unsigned place, int samples) const;
  void keepDepth()
      const;  // where it has been drawn with several samples, a place for that of the finished picture
  void resolve() const;  // what has been drawn with several samples

  int width_, height_, bytes_;
  Wrap wrap_;
  // As the graphics card takes them; dropped once it has them.
  mutable std::vector<std::uint8_t> pixels_;
  mutable std::shared_ptr<Reading> reading_;  // gives them, when the texture comes from a file
  mutable unsigned handle_ = 0;
  bool isTarget_ = false, hasDepth_ = false;
  int samples_ = 1;
  mutable unsigned frameBuffer_ = 0, sampled_ = 0;  // sampled_: where several samples are drawn
  mutable std::vector<unsigned> buffers_;
  mutable bool unresolved_ = false, keepsDepth_ = false;
  mutable double drawnAt_;
};

}  // namespace platform
