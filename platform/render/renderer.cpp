#include "platform/render/renderer.h"

#include <epoxy/gl.h>

#include <glm/gtc/type_ptr.hpp>

#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/graphics.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace platform {

// What has been collected for the next draw call.
class Batch {
 public:
  std::span<Vertex> add(const Texture* texture, const Material* material, std::size_t count,
                        const Clip& clip);
  void flush();

  Mat4 toScreen{1};
  bool blends = true;
  std::string replacement;  // the folder of the shaders that stand in for those of the materials
  Renderer::Counts counts;

 private:
  struct Slots {
    std::uint8_t texture = 0, clip = 0, shape = 0xFF, unused = 0;
  };

  bool hasRoom(const Texture* texture, const Clip& clip) const;
  int slotOf(const Texture* texture);
  void fillBuffers();
  void setValues(GLuint program) const;

  const Material* material_ = nullptr;
  std::vector<const Texture*> textures_;
  std::vector<Clip> clips_;
  bool shaped_ = false;
  // Both keep their size, so that a frame writes each vertex once.
  std::vector<Vertex> vertices_;
  std::vector<Slots> slots_;
  std::size_t count_ = 0;
  GLuint arrays_ = 0, buffers_[2] = {};
};

// A part of a frame buffer, in pixels.
class DrawnArea {
 public:
  static GLuint frameBufferOf(const Texture& target) { return target.frameBuffer(); }
  // The one with a single sample for each pixel.
  GLuint plain() const { return target && target->sampled_ ? target->frameBuffer_ : frameBuffer; }
  // What has been drawn so far can be copied from there.
  GLuint readable() const {
    if (plain() != frameBuffer) target->resolve();
    return plain();
  }
  void bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glViewport(x, y, width, height);
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
  }
  GLuint frameBuffer = 0;
  int x = 0, y = 0, width = 0, height = 0;
  const Texture* target = nullptr;  // none for the screen
};

namespace {

DrawnArea screenArea, drawnArea;  // the whole screen, and what the present camera fills

Batch& batch() {
  static Batch& batch = *new Batch;
  return batch;
}

const Texture* white() {
  static const auto& texture = *new std::shared_ptr(Texture::make(Bitmap(1, 1, {})));
  return texture.get();
}

}  // namespace

bool Batch::hasRoom(const Texture* texture, const Clip& clip) const {
  auto isNew = [&](const Texture* one) {
    return one && std::ranges::find(textures_, one) == textures_.end();
  };
  int added = isNew(texture) + (clip.shape_ != texture && isNew(clip.shape_));
  return static_cast<int>(textures_.size()) + added <= kMaxTextures &&
         (static_cast<int>(clips_.size()) < kMaxClips || std::ranges::find(clips_, clip) != clips_.end());
}

int Batch::slotOf(const Texture* texture) {
  auto found = std::ranges::find(textures_, texture);
  if (found == textures_.end()) found = textures_.insert(found, texture);
  return static_cast<int>(found - textures_.begin());
}

std::span<Vertex> Batch::add(const Texture* texture, const Material* material, std::size_t count,
                             const Clip& clip) {
  if (!count) return {};
  if (!texture) texture = white();
  if (!material) material = Material::standard().get();
  if (count_ && (material != material_ || !hasRoom(texture, clip))) flush();
  material_ = material;

  Slots slots{static_cast<std::uint8_t>(slotOf(texture))};
  auto found = std::ranges::find(clips_, clip);
  if (found == clips_.end()) found = clips_.insert(found, clip);
  slots.clip = static_cast<std::uint8_t>(found - clips_.begin());
  if (clip.shape_) {
    slots.shape = static_cast<std::uint8_t>(slotOf(clip.shape_));
    shaped_ = true;
  }
  std::size_t begin = std::exchange(count_, count_ + count);
  if (vertices_.size() < count_) vertices_.resize(count_ * 2), slots_.resize(count_ * 2);
  std::fill_n(slots_.begin() + static_cast<std::ptrdiff_t>(begin), count, slots);
  return {&vertices_[begin], count};
}

void Batch::fillBuffers() {
  if (!arrays_) {
    glGenVertexArrays(1, &arrays_);
    glGenBuffers(2, buffers_);
    glBindVertexArray(arrays_);
    auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, place)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[1]);
    glVertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, sizeof(Slots), nullptr);
    for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
  }
  glBindVertexArray(arrays_);
  auto fill = [&](GLuint buffer, auto& data) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count_ * sizeof data[0]), data.data(),
                 GL_STREAM_DRAW);
  };
  fill(buffers_[0], vertices_);
  fill(buffers_[1], slots_);
}

// The clips and the material's own values.
void Batch::setValues(GLuint program) const {
  glUniformMatrix4fv(glGetUniformLocation(program, "toScreen"), 1, GL_FALSE, glm::value_ptr(toScreen));
  std::vector<Vec4> axes;
  for (const Clip& clip : clips_) {
    axes.insert(axes.end(), clip.axes_.begin(), clip.axes_.end());
    axes.insert(axes.end(), clip.shapeUv_.begin(), clip.shapeUv_.end());
  }
  glUniform4fv(glGetUniformLocation(program, "clipAxes"), static_cast<GLsizei>(axes.size()), &axes[0].x);

  if (material_ == Material::standard().get()) return;
  int unit = kMaxTextures;
  auto set = [&](const std::string& name, const Material::Value& value) {
    GLint place = glGetUniformLocation(program, name.c_str());
    if (place < 0) return;
    if (auto* number = std::get_if<float>(&value))
      glUniform1f(place, *number);
    else if (auto* two = std::get_if<Vec2>(&value))
      glUniform2fv(place, 1, &two->x);
    else if (auto* three = std::get_if<Vec3>(&value))
      glUniform3fv(place, 1, &three->x);
    else if (auto* four = std::get_if<Vec4>(&value))
      glUniform4fv(place, 1, &four->x);
    else if (auto* texture = std::get_if<std::shared_ptr<Texture>>(&value)) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
      (*texture ? texture->get() : white())->bind();
      glUniform1i(place, unit++);
    }
  };
  for (auto& [name, value] : Material::globals())
    if (!material_->value(name)) set(name, value);
  for (auto& [name, value] : material_->values()) set(name, value);
}

void Batch::flush() {
  if (!count_) return;
  // A few sizes, since a shader that chooses among more textures is slower.
  int size = 1;
  while (size < static_cast<int>(textures_.size())) size *= 2;
  GLuint program = 0;
  if (!replacement.empty()) {
    std::string name = replacement + "/" + material_->shader();
    if (hasShader(name)) program = shaderProgram(name, size, shaped_);
  } else {
    program = shaderProgram(material_->shader(), size, shaped_);
    if (!program) program = shaderProgram(Material::standard()->shader(), size, shaped_);
  }
  if (program) {
    glUseProgram(program);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    blends ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (std::size_t i = 0; i < textures_.size(); ++i) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
      textures_[i]->bind();
    }
    setValues(program);
    glActiveTexture(GL_TEXTURE0);
    fillBuffers();
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(count_));
    ++counts.drawCalls, counts.vertices += static_cast<int>(count_);
  }
  textures_.clear(), clips_.clear();
  count_ = 0, shaped_ = false;
}

std::span<Vertex> Renderer::add(const Texture* texture, const Material* material, std::size_t count,
                                const Clip& clip) {
  return batch().add(texture, material, count, clip);
}

void Renderer::draw(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                    const Clip& clip) {
  std::ranges::copy(vertices, add(texture, material, vertices.size(), clip).begin());
}

void Renderer::flush() { batch().flush(); }
Renderer::Counts Renderer::counts() { return batch().counts; }

namespace {

DrawnArea areaOf(const Texture& target) {
  return {DrawnArea::frameBufferOf(target), 0, 0, target.width(), target.height(), &target};
}

void cover(const DrawnArea& area, const Texture& from, const Material& material, bool blends) {
  static const Vertex kCorners[] = {{{-1, -1, 0}, {0, 0}}, {{3, -1, 0}, {2, 0}}, {{-1, 3, 0}, {0, 2}}};
  Renderer::flush();
  area.bind();
  Mat4 camera = std::exchange(batch().toScreen, Mat4(1));
  batch().blends = blends;
  Renderer::draw(&from, &material, kCorners);
  Renderer::flush();
  batch().blends = true;
  batch().toScreen = camera;
  drawnArea.bind();
}

}  // namespace

void Renderer::pass(const Texture& from, const Material& material, const Texture* into) {
  cover(into ? areaOf(*into) : drawnArea, from, material, false);
}

void Renderer::show(const Texture& from, const Material& material) {
  cover(screenArea, from, material, true);
}

void Renderer::clear(const Texture& target) {
  flush();
  areaOf(target).bind();
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  drawnArea.bind();
}

void Renderer::copyDrawn(std::shared_ptr<Texture>& into, int shrink) {
  flush();
  auto& from = drawnArea;
  int width = std::max(1, from.width / shrink), height = std::max(1, from.height / shrink);
  if (!into || into->width() != width || into->height() != height) into = Texture::makeTarget(width, height);
  GLuint frameBuffer = DrawnArea::frameBufferOf(*into);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from.readable());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(from.x, from.y, from.x + from.width, from.y + from.height, 0, 0, width, height,
                    GL_COLOR_BUFFER_BIT, GL_LINEAR);
  from.bind();
}

void Renderer::copyDepth(const Texture& from, const Texture& into) {
  flush();
  DrawnArea seen = areaOf(from), copy = areaOf(into);
  glDisable(GL_SCISSOR_TEST);
  auto copyTo = [&seen](GLuint source, const DrawnArea& area, GLuint frameBuffer) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
    glBlitFramebuffer(0, 0, seen.width, seen.height, 0, 0, area.width, area.height, GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
  };
  // Several samples can't become one and change their size at once.
  if (seen.plain() != seen.frameBuffer) copyTo(seen.frameBuffer, seen, seen.plain());
  copyTo(seen.plain(), copy, copy.frameBuffer);
  drawnArea.bind();
}

// ---------------------------------------------------------------- all cameras

namespace {

std::multimap<int, std::function<void(const Camera&)>>& drawers() {
  static std::multimap<int, std::function<void(const Camera&)>> drawers;
  return drawers;
}

DrawnArea partOf(const DrawnArea& whole, const Box& part) {
  Vec2 scale(whole.width, whole.height);
  Vec2 from = glm::round(Vec2(part.x, part.y) * scale),
       to = glm::round(Vec2(part.right(), part.top()) * scale);
  int x = static_cast<int>(from.x), y = static_cast<int>(from.y);
  int width = std::max(0, static_cast<int>(to.x) - x), height = std::max(0, static_cast<int>(to.y) - y);
  return {whole.frameBuffer, whole.x + x, whole.y + y, width, height, whole.target};
}

// `camera` may draw what another one shows.
void drawCamera(Camera& camera, const Camera& seen) {
  const Texture* target = camera.target().get();
  drawnArea = partOf(target ? areaOf(*target) : screenArea, camera.viewport());
  drawnArea.bind();
  if (camera.clear() != Camera::Clear::None) {
    Color color = camera.background();
    glDepthMask(GL_TRUE);
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_DEPTH_BUFFER_BIT | (camera.clear() == Camera::Clear::Color ? GL_COLOR_BUFFER_BIT : 0u));
  }
  batch().toScreen = camera.projection() * camera.view();
  Camera::beforeDrawing()(camera);
  for (auto& [order, draw] : drawers()) {
    try {
      draw(seen);
    } catch (...) {
      Log::exception("the drawing of " + camera.node().path());
    }
  }
  Renderer::flush();
  batch().replacement.clear();
  Camera::afterDrawing()(camera);
  Renderer::flush();
}

}  // namespace

void Renderer::redraw(const Camera& seen, Camera& copy, const std::string& replacement) {
  flush();
  DrawnArea area = drawnArea;
  Mat4 toScreen = batch().toScreen;
  batch().replacement = replacement;
  drawCamera(copy, seen);
  batch().toScreen = toScreen;
  drawnArea = area;
  drawnArea.bind();
}

Drawer::Drawer(int order, std::function<void(const Camera&)> draw) {
  drawers().emplace(order, std::move(draw));
}

void drawCameras(unsigned frameBuffer, int width, int height) {
  deleteDroppedTextures();
  batch().counts = {};
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  screenArea = {frameBuffer, 0, 0, width, height};
  for (auto& camera : Camera::all())
    if (camera) drawCamera(*camera, *camera);
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace platform
