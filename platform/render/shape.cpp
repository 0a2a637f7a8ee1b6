/*
 * Keeps a shape's points in graphics buffers and draws its parts with the material's shader. The
 * constructor only stores data; the first bind() creates the buffers and describes their columns,
 * and later ones send just the moving points that changed. Drawing flushes the batch first, so
 * that graphics collected earlier stay underneath, then sets uniforms, depth, blending and culling
 * anew for each part. The destructor only queues the buffers, which deleteDroppedShapes() frees at
 * the start of a frame.
 */
#include "platform/render/shape.h"

#include <epoxy/gl.h>

#include <glm/gtc/type_ptr.hpp>
#include <mutex>

#include "platform/render/drawing.h"
#include "platform/render/graphics.h"
#include "platform/render/material.h"
#include "platform/render/screen.h"

namespace platform {
namespace {

// Shapes may be dropped on any thread; their buffers go with the next frame.
struct Dropped {
  std::mutex mutex;
  std::vector<GLuint> arrays, buffers;
};
Dropped& dropped() {
  // Never destroyed, so shapes that go at exit still find it.
  static Dropped& dropped = *new Dropped;
  return dropped;
}

// Columns of bytes fill four bytes whatever their count, which keeps the next one aligned. Three
// floats and a column of bytes take 16.
int sizeOf(const Shape::Column& column) { return column.kind == Shape::Kind::Floats ? column.count * 4 : 4; }

}  // namespace

void deleteDroppedShapes() {
  std::lock_guard lock(dropped().mutex);
  auto& [mutex, arrays, buffers] = dropped();
  if (!arrays.empty()) glDeleteVertexArrays(static_cast<GLsizei>(arrays.size()), arrays.data());
  if (!buffers.empty()) glDeleteBuffers(static_cast<GLsizei>(buffers.size()), buffers.data());
  arrays.clear(), buffers.clear();
}

Shape::Shape(std::vector<Column> columns, std::vector<std::uint8_t> points,
             std::vector<std::uint16_t> corners, std::vector<Part> parts)
    : columns_(std::move(columns)),
      parts_(std::move(parts)),
      points_(std::move(points)),
      corners_(std::move(corners)) {
  // Reads the member, since the parameter has been moved from. 36 corners without parts become the
  // one part {0, 36}.
  if (parts_.empty()) parts_ = {{0, static_cast<int>(corners_.size())}};
}

Shape::~Shape() {
  // A shape that was never bound has nothing to free.
  if (!arrays_) return;
  std::lock_guard lock(dropped().mutex);
  dropped().arrays.push_back(arrays_);
  for (GLuint buffer : buffers_)
    if (buffer) dropped().buffers.push_back(buffer);
}

// Call this before the first bind(), at least once, if the shape has moving columns: only upload()
// makes the third buffer and describes it. Of several calls between two draws, just the last is
// sent.
void Shape::setMoving(std::vector<int> counts, std::span<const float> points) {
  movingColumns_ = std::move(counts);
  moving_.assign(points.begin(), points.end());
  moved_ = true;
}

void Shape::bind() const {
  bool isNew = !arrays_;
  if (isNew) glGenVertexArrays(1, &arrays_);
  // Must come before upload(), because the vertex array records the corner buffer and the columns
  // set while it is bound.
  glBindVertexArray(arrays_);
  if (isNew) upload();
  if (!std::exchange(moved_, false)) return;
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[2]);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(moving_.size() * sizeof moving_[0]), moving_.data(),
               GL_STREAM_DRAW);
}

void Shape::upload() const {
  glGenBuffers(movingColumns_.empty() ? 2 : 3, buffers_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof corners_[0]),
               corners_.data(), GL_STATIC_DRAW);
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(points_.size()), points_.data(), GL_STATIC_DRAW);
  // Emptied once the buffers hold them, so upload() can run only once for a shape.
  points_ = {}, corners_ = {};

  GLuint place = 0;
  // `place` runs on across both calls: with three fixed columns, the first moving one gets
  // location 3. Each column is tied to the array buffer bound at that moment.
  auto describe = [&place](const std::vector<Column>& columns) {
    int stride = 0;
    for (const Column& column : columns) stride += sizeOf(column);
    std::intptr_t offset = 0;
    for (const Column& column : columns) {
      auto* at = reinterpret_cast<const void*>(offset);
      glEnableVertexAttribArray(place);
      // Bytes reach the shader as whole numbers, Shares as 0 to 1, so 255 becomes 1.
      if (column.kind == Kind::Bytes)
        glVertexAttribIPointer(place, column.count, GL_UNSIGNED_BYTE, stride, at);
      else if (column.kind == Kind::Shares)
        glVertexAttribPointer(place, column.count, GL_UNSIGNED_BYTE, GL_TRUE, stride, at);
      else
        glVertexAttribPointer(place, column.count, GL_FLOAT, GL_FALSE, stride, at);
      offset += sizeOf(column);
      ++place;
    }
  };
  describe(columns_);
  if (movingColumns_.empty()) return;
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[2]);
  std::vector<Column> moving;
  for (int count : movingColumns_) moving.push_back({count});
  describe(moving);
}

// ---------------------------------------------------------------- drawing

void Renderer::draw(const Shape& shape, int part, const Material& material, std::span<const Vec4> boneRows,
                    float outline) {
  flush();
  const Drawing& now = drawing();
  if (outline > 0 && !now.replacement.empty()) return;  // lines belong to the picture itself
  GLuint program = programFor(material.shader(), hasShader, shapeProgram);
  if (!program) return;
  glUseProgram(program);
  // A name the shader doesn't use gives -1, and setting that does nothing.
  auto at = [program](const char* name) { return glGetUniformLocation(program, name); };
  glUniformMatrix4fv(at("toScreen"), 1, GL_FALSE, glm::value_ptr(now.toScreen));
  glUniform4fv(at("eye"), 1, &now.eye.x);
  glUniform3fv(at("toLight"), 1, &now.toLight.x);
  glUniform3fv(at("lightColor"), 1, &now.lightColor.x);
  glUniform4fv(at("backLight"), 1, &now.backLight.x);
  if (!boneRows.empty()) glUniform4fv(at("bones"), static_cast<GLsizei>(boneRows.size()), &boneRows[0].x);
  // On the screen a pixel is one of the UI's, whatever the window's size.
  float sharpness =
      now.area.target ? 1 : std::max(1.f, static_cast<float>(now.screen.height) / kScreenSize.y);
  // The area is 2 wide and high in clip space. On a screen 1500 high, sharpness is 2 and the
  // height of a pixel 4 / 1500, the same as 2 / 750 at UI size.
  Vec2 pixel = 2 * sharpness / glm::max(Vec2(now.area.width, now.area.height), Vec2(1));
  glUniform2fv(at("pixel"), 1, &pixel.x);
  glUniform1f(at("outline"), outline);
  glUniform1f(at("far"), now.far);
  glUniform1f(at("matte"), now.matte);
  setValues(program, material, 0);
  glActiveTexture(GL_TEXTURE0);

  bool solid = !material.seeThrough;
  // See-through shapes are tested only while hiding is on, and never write depth, so they don't
  // hide what comes later.
  solid || now.hidden ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(solid);
  solid ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
  // Opacity 0.5 over 0.6 gives 0.5 + 0.6 * 0.5 = 0.8. With matte on, see-through shapes leave the
  // 0.6 alone, as it isn't opacity then.
  glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, now.matte > 0 ? GL_ZERO : GL_ONE,
                      now.matte > 0 ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  // An outline is the shape's inner side, pushed outwards. Mirrored bodies have it outside.
  outline > 0 ? glEnable(GL_CULL_FACE) : glDisable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  // A negative determinant means mirrored: the identity gives 1, x scaled by -1 gives -1. Only the
  // first bone is looked at.
  bool mirrored = boneRows.size() >= 3 &&
                  glm::dot(glm::cross(Vec3(boneRows[0]), Vec3(boneRows[1])), Vec3(boneRows[2])) < 0;
  glFrontFace(mirrored ? GL_CW : GL_CCW);

  shape.bind();
  const Shape::Part& drawn = shape.parts()[part];
  // The offset is in bytes and a corner takes two: first = 300 starts at byte 600.
  glDrawElements(GL_TRIANGLES, drawn.count, GL_UNSIGNED_SHORT,
                 reinterpret_cast<const void*>(static_cast<std::intptr_t>(drawn.first) * 2));
  // Clearing depth obeys this mask too, and drawCameras() clears without setting it.
  glDepthMask(GL_TRUE);
  ++drawing().counts.drawCalls, drawing().counts.vertices += drawn.count;
}

}  // namespace platform
