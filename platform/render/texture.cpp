/*
 * Keeps pictures in memory until they are drawn first, then hands them to OpenGL. One read from a
 * file or bytes knows its size at once from the first bytes, while a shared Reading unpacks the
 * rest in the background or, if drawing comes sooner, on the drawing thread. bind() uploads once,
 * after which changes go straight to the card instead of to the pixels in memory. Destructors only
 * queue handles, which deleteDroppedTextures frees on the thread with the OpenGL context.
 */
#include "platform/render/texture.h"

#include <epoxy/gl.h>

#include <cstring>
#include <fstream>
#include <mutex>

#include "platform/core/clock.h"
#include "platform/core/outside.h"
#include "platform/files/background.h"
#include "platform/files/files.h"
#include "platform/render/bitmap.h"
#include "platform/render/graphics.h"
#include "platform/render/texture_pixels.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

// Textures may be dropped on any thread; their handles go with the next frame.
struct Dropped {
  std::mutex mutex;
  std::vector<GLuint> handles, frameBuffers, buffers;
};
Dropped& dropped() {
  // Never destroyed, so a texture dropped while the program's statics are torn down still finds
  // the mutex and the lists.
  static Dropped& dropped = *new Dropped;
  return dropped;
}

}  // namespace

// Unpacked by whoever comes first: a thread of the background, or the one that draws.
struct Texture::Reading {
  // The first caller unpacks; others who come meanwhile wait in call_once until it is done.
  TexturePixels& get() {
    std::call_once(once, [this] {
      // A Reading made from finished pixels has no function and keeps its picture as it is.
      if (!read) return;
      // Taking the function out of the member destroys it after the call, and with it its hold on
      // the owner of the bytes.
      auto unpacked = std::exchange(read, {})();
      // The file may have been replaced meanwhile.
      bool fits = unpacked && unpacked->width == picture.width && unpacked->height == picture.height;
      // The texture has already told its size, so a picture that failed or changed is replaced by
      // one of the promised size.
      picture = fits ? std::move(*unpacked) : TexturePixels::of(Bitmap(picture.width, picture.height));
      // isThere and the list change under one lock, so a callback from whenReady is either in the
      // list here or finds isThere set and runs at once.
      std::lock_guard lock(mutex);
      isThere = true;
      for (auto& act : std::exchange(waiting, {})) Outside::post(std::move(act));
    });
    return picture;
  }
  std::function<std::optional<TexturePixels>()> read;
  TexturePixels picture;
  std::once_flag once;

  std::mutex mutex;  // guards all below
  bool isThere = false;
  std::vector<std::function<void()>> waiting;  // for that
};

Texture::Texture(int width, int height, int bytes, Wrap wrap)
    : width_(width), height_(height), bytes_(bytes), wrap_(wrap), drawnAt_(Clock::unscaledTime()) {}

// Atomic because textures may be dropped on other threads while the drawing one adds to it.
static std::atomic<std::int64_t> memoryTaken = 0;
std::int64_t Texture::memory() { return memoryTaken; }

// The absolute value keeps this from being negative when the clock stands before the last drawing.
double Texture::rested() const { return std::abs(Clock::unscaledTime() - drawnAt_); }

// With a half and a quarter of it.
std::int64_t Texture::size() const {
  // 64 by 64 pixels take 16384 + 4096 + 1024 = 21504 bytes. The destructor subtracts what bind()
  // added, so nothing read here may change in between.
  std::int64_t whole = std::int64_t{width_} * height_ * bytes_;
  return bytes_ == 4 && !isTarget_ ? whole + whole / 4 + whole / 16 : whole;
}

Texture::~Texture() {
  // Without a handle there are no frame buffers either, as makeFrameBuffers goes through bind().
  if (!handle_) return;
  memoryTaken -= size();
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

std::shared_ptr<Texture> Texture::make(TexturePixels pixels, Wrap wrap) {
  std::shared_ptr<Texture> texture(new Texture(pixels.width, pixels.height, 4, wrap));
  texture->reading_ = std::make_shared<Reading>();
  texture->reading_->picture = std::move(pixels);
  texture->reading_->isThere = true;
  return texture;
}

std::shared_ptr<Texture> Texture::read(const std::string& file, Wrap wrap) {
  // For ui.png this looks for ui.pixels, which wins even when the picture itself is gone.
  std::string packed = fs::path(file).replace_extension(TexturePixels::kExtension);
  std::string source = Files::exists(packed) ? packed : file;
  char head[TexturePixels::kHeadSize] = {};
  std::ifstream(source, std::ios::binary).read(head, sizeof head);
  auto read = [source]() -> std::optional<TexturePixels> {
    if (auto bytes = Files::read(source)) return TexturePixels::read(*bytes, source);
    Log::error("The picture " + source + " can't be read");
    return {};
  };
  return readLater({head, sizeof head}, std::move(read), source, wrap);
}

std::shared_ptr<Texture> Texture::read(std::string_view bytes, std::shared_ptr<const void> owner,
                                       std::string name, Wrap wrap) {
  // The lambda holds the owner next to the view, so the bytes last until they are unpacked.
  auto read = [bytes, owner = std::move(owner), name] { return TexturePixels::read(bytes, name); };
  return readLater(bytes, std::move(read), name, wrap);
}

std::shared_ptr<Texture> Texture::readLater(std::string_view head,
                                            std::function<std::optional<TexturePixels>()> read,
                                            const std::string& name, Wrap wrap) {
  auto size = TexturePixels::sizeOf(head);
  if (!size) return Log::error("The picture " + name + " is missing or damaged"), nullptr;
  std::shared_ptr<Texture> texture(new Texture(size->width, size->height, 4, wrap));
  texture->reading_ = std::make_shared<Reading>();
  texture->reading_->picture = {.width = size->width, .height = size->height};
  texture->reading_->read = std::move(read);
  // With only a weak pointer here, a texture dropped before its turn isn't unpacked at all.
  Background::pictures().run([reading = std::weak_ptr(texture->reading_)] {
    if (auto wanted = reading.lock()) wanted->get();
  });
  return texture;
}

void Texture::whenReady(Callback<> act) const {
  if (auto reading = reading_) {
    std::lock_guard lock(reading->mutex);
    if (!reading->isThere) {
      // The callback may only end on the main thread, so it moves along and is never copied.
      auto run = std::make_shared<Callback<>>(std::move(act));
      reading->waiting.push_back([run = std::move(run), work = Outside::Work()] { (*run)(); });
      return;
    }
  }
  // The lock is released by now, so the callback may call whenReady on the same texture.
  act();
}

// May wait for the unpacking. The smaller levels of a Reading are let go here, since a change to
// the pixels would make them stale; bind() has new ones made from the large one.
std::vector<std::uint8_t>& Texture::pixels() const {
  if (auto reading = std::exchange(reading_, nullptr))
    pixels_ = std::move(reading->get().levels[0]);
  else if (pixels_.empty())
    pixels_.resize(static_cast<std::size_t>(width_) * height_ * bytes_);
  return pixels_;
}

std::shared_ptr<Texture> Texture::makeAlpha(int width, int height, Wrap wrap) {
  return std::shared_ptr<Texture>(new Texture(width, height, 1, wrap));
}

std::shared_ptr<Texture> Texture::makeTarget(int width, int height, bool depth, int samples) {
  std::shared_ptr<Texture> texture(new Texture(width, height, 4, Wrap::Clamp));
  // Set before the first bind(), because size() and the choice of levels depend on it.
  texture->isTarget_ = true, texture->hasDepth_ = depth, texture->samples_ = samples;
  return texture;
}

// Whoever asks is about to draw, so a target with several samples is marked, and the next bind()
// copies the result into the texture.
unsigned Texture::frameBuffer() const {
  if (!frameBuffer_) makeFrameBuffers();
  unresolved_ = sampled_ != 0;
  return sampled_ ? sampled_ : frameBuffer_;
}

void Texture::makeFrameBuffers() const {
  // Comes before bind(), which takes a frameBuffer_ that isn't 0 as the sign to reserve storage
  // without sending pixels.
  glGenFramebuffers(1, &frameBuffer_);
  bind();
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle_, 0);
  glDisable(GL_SCISSOR_TEST);  // whoever draws next sets it
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  if (samples_ == 1) {
    if (hasDepth_) addBuffer(GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, 0);
    return;
  }
  glGenFramebuffers(1, &sampled_);
  glBindFramebuffer(GL_FRAMEBUFFER, sampled_);
  GLint most = 0;
  // More samples than the card allows would be an error: 8 on a card with 4 become 4. Colour and
  // depth need the same number, or the frame buffer is incomplete.
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  addBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0, std::min(samples_, most));
  if (hasDepth_) addBuffer(GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, std::min(samples_, most));
}

void Texture::keepDepth() const {
  if (!sampled_ || std::exchange(keepsDepth_, true)) return;
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
  addBuffer(GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, 0);
}

// Attaches to whatever frame buffer is bound, so callers bind theirs first. 0 samples give
// ordinary storage.
void Texture::addBuffer(unsigned kind, unsigned place, int samples) const {
  GLuint& buffer = buffers_.emplace_back();
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, kind, width_, height_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
}

// Somebody may be drawing elsewhere meanwhile.
void Texture::resolve() const {
  GLint drawn = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &drawn);
  // The scissor would cut the copy as well, so it is off meanwhile and put back afterwards.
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
  // Subtracting on the right keeps a large x or y from overflowing. The last row needs only its
  // own bytes: 3 rows of 16 with a stride of 20 take 2 * 20 + 16 = 56.
  if (x < 0 || y < 0 || x > width_ - width || y > height_ - height ||
      pixels.size() < step * (height - 1) + row) {
    Log::error("A part that doesn't fit a texture was refused");
    return;
  }
  // The graphics card's rows begin at the bottom.
  std::vector<std::uint8_t> part;
  std::uint8_t* to;
  std::size_t toStep = row;
  // In a texture 10 high, 3 rows from y = 2 begin at row 10 - 2 - 3 = 5 from below.
  int bottom = height_ - y - height;
  if (handle_) {
    part.resize(row * height);
    to = part.data();
  } else {
    toStep = static_cast<std::size_t>(width_) * bytes_;
    // Not uploaded yet, so the part is written in place, if need be after waiting for the
    // unpacking.
    to = &this->pixels()[bottom * toStep + static_cast<std::size_t>(x) * bytes_];
  }
  for (int i = 0; i < height; ++i) {
    const std::uint8_t* from = &pixels[(height - 1 - i) * step];
    if (bytes_ == 4)
      multiplyByOpacity(from, to + i * toStep, width);
    else
      std::memcpy(to + i * toStep, from, row);
  }
  if (!handle_) return;
  glBindTexture(GL_TEXTURE_2D, handle_);
  // OpenGL expects rows to begin at multiples of 4 bytes by default, which would misread one-byte
  // rows 5 pixels wide.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, bottom, width, height, bytes_ == 4 ? GL_RGBA : GL_RED,
                  GL_UNSIGNED_BYTE, part.data());
  if (bytes_ == 4) glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::bind() const {
  drawnAt_ = Clock::unscaledTime();
  // However often the target was drawn into, it is copied once, when its picture is needed.
  if (std::exchange(unresolved_, false)) resolve();
  if (handle_) return glBindTexture(GL_TEXTURE_2D, handle_);
  memoryTaken += size();
  glGenTextures(1, &handle_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // Pictures are also shown at a small part of their size. Further levels would mix neighbours in an atlas.
  // What is drawn into has none.
  bool levels = bytes_ == 4 && !isTarget_;
  // Without this limit OpenGL would expect levels down to 1 by 1 and hold the texture incomplete.
  if (levels) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, TexturePixels::kLevels - 1);
  auto upload = [this](int level, const std::uint8_t* pixels) {
    glTexImage2D(GL_TEXTURE_2D, level, bytes_ == 4 ? GL_RGBA8 : GL_R8, std::max(1, width_ >> level),
                 std::max(1, height_ >> level), 0, bytes_ == 4 ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, pixels);
  };
  if (auto reading = std::exchange(reading_, nullptr)) {
    for (int i = 0; i < TexturePixels::kLevels; ++i) upload(i, reading->get().levels[i].data());
  } else {
    upload(0, frameBuffer_ ? nullptr : pixels().data());  // the other is cleared, see above
    if (levels) glGenerateMipmap(GL_TEXTURE_2D);
  }
  // The one channel is read as all four, which is white already multiplied by its opacity: 128
  // gives 128, 128, 128, 128.
  if (bytes_ == 1)
    for (GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  GLint wrap = wrap_ == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  // With a filter that asks for smaller levels, a texture that has just one would be incomplete.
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
