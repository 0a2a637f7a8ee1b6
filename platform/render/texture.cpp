#include "platform/render/texture.h"

#include <epoxy/gl.h>

#include <cstring>
#include <mutex>

#include "platform/render/bitmap.h"
#include "platform/render/graphics.h"

namespace platform {
namespace {

// Textures may be dropped on any thread; their handles go with the next frame.
struct Dropped {
  std::mutex mutex;
  std::vector<GLuint> handles, frameBuffers, buffers;
};
Dropped& dropped() {
  static Dropped& dropped = *new Dropped;
  return dropped;
}

// Colours are kept multiplied by their opacity, so that no edge takes on the colour of invisible pixels.
void premultiply(const std::uint8_t* from, std::uint8_t* to, int pixels) {
  for (int i = 0; i < pixels; ++i, from += 4, to += 4) {
    unsigned opacity = from[3];
    for (int j = 0; j < 3; ++j) to[j] = static_cast<std::uint8_t>((from[j] * opacity + 127) / 255);
    to[3] = from[3];
  }
}

}  // namespace

Texture::Texture(int width, int height, int bytes, Wrap wrap)
    : width_(width),
      height_(height),
      bytes_(bytes),
      wrap_(wrap),
      pixels_(static_cast<std::size_t>(width) * height * bytes) {}

Texture::~Texture() {
  if (!handle_) return;
  std::lock_guard lock(dropped().mutex);
  dropped().handles.push_back(handle_);
  for (GLuint frameBuffer : {frameBuffer_, sampled_})
    if (frameBuffer) dropped().frameBuffers.push_back(frameBuffer);
  dropped().buffers.insert(dropped().buffers.end(), buffers_.begin(), buffers_.end());
}

std::shared_ptr<Texture> Texture::make(const Bitmap& bitmap, Wrap wrap) {
  std::shared_ptr<Texture> texture(new Texture(bitmap.width, bitmap.height, 4, wrap));
  texture->update(0, 0, bitmap.width, bitmap.height, bitmap.pixels);
  return texture;
}

std::shared_ptr<Texture> Texture::read(const std::string& path, Wrap wrap) {
  auto bitmap = Bitmap::read(path);
  return bitmap ? make(*bitmap, wrap) : nullptr;
}

std::shared_ptr<Texture> Texture::makeAlpha(int width, int height, Wrap wrap) {
  return std::shared_ptr<Texture>(new Texture(width, height, 1, wrap));
}

std::shared_ptr<Texture> Texture::makeTarget(int width, int height, bool depth, int samples) {
  std::shared_ptr<Texture> texture(new Texture(width, height, 4, Wrap::Clamp));
  texture->isTarget_ = true, texture->hasDepth_ = depth, texture->samples_ = samples;
  return texture;
}

unsigned Texture::frameBuffer() const {
  if (!frameBuffer_) makeFrameBuffers();
  unresolved_ = sampled_ != 0;
  return sampled_ ? sampled_ : frameBuffer_;
}

void Texture::makeFrameBuffers() const {
  bind();
  glGenFramebuffers(1, &frameBuffer_);
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle_, 0);
  if (hasDepth_) addBuffer(GL_DEPTH_COMPONENT16, GL_DEPTH_ATTACHMENT);
  if (samples_ == 1) return;
  glGenFramebuffers(1, &sampled_);
  glBindFramebuffer(GL_FRAMEBUFFER, sampled_);
  addBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0);
  if (hasDepth_) addBuffer(GL_DEPTH_COMPONENT16, GL_DEPTH_ATTACHMENT);
}

void Texture::addBuffer(unsigned kind, unsigned place) const {
  GLint most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  GLuint& buffer = buffers_.emplace_back();
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, sampled_ ? std::min(samples_, most) : 0, kind, width_,
                                   height_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
}

// Somebody may be drawing elsewhere meanwhile.
void Texture::resolve() const {
  GLint drawn = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &drawn);
  GLboolean cuts = glIsEnabled(GL_SCISSOR_TEST);
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sampled_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer_);
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(drawn));
  if (cuts) glEnable(GL_SCISSOR_TEST);
}

void Texture::update(int x, int y, int width, int height, std::span<const std::uint8_t> pixels, int stride) {
  if (width <= 0 || height <= 0) return;
  std::size_t row = static_cast<std::size_t>(width) * bytes_, step = stride ? stride : row;
  if (x < 0 || y < 0 || x > width_ - width || y > height_ - height ||
      pixels.size() < step * (height - 1) + row) {
    Log::error("A part that doesn't fit a texture was refused");
    return;
  }
  // The graphics card's rows begin at the bottom.
  std::vector<std::uint8_t> part;
  std::uint8_t* to;
  std::size_t toStep = row;
  int bottom = height_ - y - height;
  if (handle_) {
    part.resize(row * height);
    to = part.data();
  } else {
    toStep = static_cast<std::size_t>(width_) * bytes_;
    to = &pixels_[bottom * toStep + static_cast<std::size_t>(x) * bytes_];
  }
  for (int i = 0; i < height; ++i) {
    const std::uint8_t* from = &pixels[(height - 1 - i) * step];
    if (bytes_ == 4)
      premultiply(from, to + i * toStep, width);
    else
      std::memcpy(to + i * toStep, from, row);
  }
  if (!handle_) return;
  glBindTexture(GL_TEXTURE_2D, handle_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, bottom, width, height, bytes_ == 4 ? GL_RGBA : GL_RED,
                  GL_UNSIGNED_BYTE, part.data());
  if (bytes_ == 4) glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::bind() const {
  if (std::exchange(unresolved_, false)) resolve();
  if (handle_) return glBindTexture(GL_TEXTURE_2D, handle_);
  glGenTextures(1, &handle_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, bytes_ == 4 ? GL_RGBA8 : GL_R8, width_, height_, 0,
               bytes_ == 4 ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, pixels_.data());
  if (bytes_ == 1)
    for (GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  GLint wrap = wrap_ == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  // Pictures are also shown at a small part of their size. Further levels would mix neighbours in an atlas.
  // What is drawn into has none.
  bool levels = bytes_ == 4 && !isTarget_;
  if (levels) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 2);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  pixels_ = {};
}

void deleteDroppedTextures() {
  std::lock_guard lock(dropped().mutex);
  auto clear = [](std::vector<GLuint>& handles, auto remove) {
    if (!handles.empty()) remove(static_cast<GLsizei>(handles.size()), handles.data());
    handles.clear();
  };
  clear(dropped().frameBuffers, glDeleteFramebuffers);
  clear(dropped().buffers, glDeleteRenderbuffers);
  clear(dropped().handles, glDeleteTextures);
}

}  // namespace platform
