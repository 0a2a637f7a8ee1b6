/*
 * Gathers the triangles of flat graphics and draws them with one call as long as they share a
 * material and their textures and clips fit. Callers get room for their vertices from add() and
 * write them there; beside each vertex the batch notes which texture, clip and shape it uses.
 * flush() uploads both arrays, draws and empties the lists. add() flushes when something doesn't
 * fit, and whoever needs the rest drawn must flush too. Textures and the material are kept as
 * plain pointers, so they must live until then.
 */
#include "platform/render/batch.h"

#include <epoxy/gl.h>

#include <glm/gtc/type_ptr.hpp>

#include "platform/render/graphics.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace platform {

Batch& Batch::instance() {
  static Batch& batch = *new Batch;
  return batch;
}

// A clip's shape takes a texture slot as well. A new texture with a different new shape needs two
// slots, but one if both are the same; a clip that is already listed needs no further room.
bool Batch::hasRoom(const Texture* texture, const Clip& clip) const {
  auto isNew = [&](const Texture* one) {
    return one && std::ranges::find(textures_, one) == textures_.end();
  };
  int added = isNew(texture) + (clip.shape_ != texture && isNew(clip.shape_));
  return static_cast<int>(textures_.size()) + added <= kMaxTextures &&
         (static_cast<int>(clips_.size()) < kMaxClips || std::ranges::find(clips_, clip) != clips_.end());
}

// The index is also the texture unit to which flush() binds it, so the order of the list must not
// change before the draw call.
int Batch::slotOf(const Texture* texture) {
  auto found = std::ranges::find(textures_, texture);
  if (found == textures_.end()) found = textures_.insert(found, texture);
  return static_cast<int>(found - textures_.begin());
}

std::span<Vertex> Batch::add(const Texture* texture, const Material* material, std::size_t count,
                             const Clip& clip) {
  if (!count) return {};
  if (!texture) texture = whiteTexture();
  if (!material) material = Material::standard().get();
  // This must come before slots are looked up, because flush() empties the lists to which they
  // refer.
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
  // With 6 vertices waiting and 6 more asked for, begin is 6 and count_ becomes 12; arrays that
  // are too short then grow to 24. Growing may move them, so a returned span must be filled before
  // the next add().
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
    // Each pointer call remembers the buffer bound at that moment, hence the binding before each
    // group.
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

// A clip's values follow one another in the order of clips_, so the number in Slots::clip finds
// them. There must be at least one clip, which add() ensures.
void Batch::setClips(GLuint program) const {
  std::vector<Vec4> axes;
  for (const Clip& clip : clips_) {
    axes.insert(axes.end(), clip.axes_.begin(), clip.axes_.end());
    axes.insert(axes.end(), clip.shapeUv_.begin(), clip.shapeUv_.end());
  }
  glUniform4fv(glGetUniformLocation(program, "clipAxes"), static_cast<GLsizei>(axes.size()), &axes[0].x);
}

void Batch::flush() {
  if (!count_) return;
  // A few sizes, since a shader that chooses among more textures is slower.
  int size = 1;
  while (size < static_cast<int>(textures_.size())) size *= 2;
  auto find = [&](const std::string& name) { return shaderProgram(name, size, shaped_); };
  GLuint program = programFor(material_->shader(), hasShader, find);
  // With a replacement set there is no fallback: without a program the batch is dropped undrawn.
  if (!program && drawing().replacement.empty()) program = find(Material::standard()->shader());
  if (program) {
    glUseProgram(program);
    drawing().hidden ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glDepthMask(!drawing().hidden);
    glDisable(GL_CULL_FACE);
    blends ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glBlendColor(0, 0, 0, 1 - matte);
    // Colours are expected to be premultiplied. Opacity is weighted by 1 - matte: a solid shape
    // with matte 0.25 leaves 0.75 in the target's alpha.
    glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_CONSTANT_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    for (std::size_t i = 0; i < textures_.size(); ++i) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
      textures_[i]->bind();
    }
    glUniformMatrix4fv(glGetUniformLocation(program, "toScreen"), 1, GL_FALSE,
                       glm::value_ptr(drawing().toScreen));
    if (!drawing().replacement.empty()) glUniform1f(glGetUniformLocation(program, "far"), drawing().far);
    setClips(program);
    if (material_ != Material::standard().get() || !drawing().replacement.empty())
      setValues(program, *material_, kMaxTextures);
    glActiveTexture(GL_TEXTURE0);
    fillBuffers();
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(count_));
    // Clearing the depth buffer obeys this mask too, so it must not stay off.
    glDepthMask(GL_TRUE);
    ++drawing().counts.drawCalls, drawing().counts.vertices += static_cast<int>(count_);
  }
  textures_.clear(), clips_.clear();
  count_ = 0, shaped_ = false;
}

}  // namespace platform
