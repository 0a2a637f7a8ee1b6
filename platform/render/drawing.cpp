/*
 * Turns areas of frame buffers into GL state and a material's values into uniforms, around one
 * Drawing record that the drawing code shares. An area may lie in a buffer with several samples
 * per pixel; whoever wants to read it goes through readable, which resolves into the plain buffer
 * first.
 */
#include "platform/render/drawing.h"

#include <epoxy/gl.h>

#include "platform/render/bitmap.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace platform {

Drawing& drawing() {
  static Drawing& drawing = *new Drawing;
  return drawing;
}

DrawnArea DrawnArea::of(const Texture& target) {
  return {target.frameBuffer(), 0, 0, target.width(), target.height(), &target};
}

// Rounds both edges and not the size, so that neighbours meet without a gap or an overlap: two
// halves of 101 pixels meet at 50.5, which becomes 51, and are 51 and 50 wide.
DrawnArea DrawnArea::part(const Box& part) const {
  Vec2 scale(width, height);
  Vec2 from = glm::round(Vec2(part.x, part.y) * scale),
       to = glm::round(Vec2(part.right(), part.top()) * scale);
  int left = static_cast<int>(from.x), bottom = static_cast<int>(from.y);
  int wide = std::max(0, static_cast<int>(to.x) - left), high = std::max(0, static_cast<int>(to.y) - bottom);
  return {frameBuffer, x + left, y + bottom, wide, high, target};
}

unsigned DrawnArea::plain() const { return target && target->sampled_ ? target->frameBuffer_ : frameBuffer; }

unsigned DrawnArea::plainDepth() const {
  if (target) target->keepDepth();
  return plain();
}

unsigned DrawnArea::readable() const {
  // The two differ only when there is a target, so it needs no check for null here.
  if (plain() != frameBuffer) target->resolve();
  return plain();
}

void DrawnArea::bind() const {
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
  glViewport(x, y, width, height);
  cut();
}

void DrawnArea::cut() const {
  glScissor(x, y, width, height);
  glEnable(GL_SCISSOR_TEST);
}

void DrawnArea::resolve(int width, int height) const {
  target->unresolved_ = false;
  if (plain() == frameBuffer) return;
  // A blit obeys the scissor test. Test and bindings stay changed afterwards, so bind has to run
  // before drawing goes on.
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, plain());
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

const Texture* whiteTexture() {
  static const auto& texture = *new std::shared_ptr(Texture::make(Bitmap(1, 1, {})));
  return texture.get();
}

void setValues(unsigned program, const Material& material, int unit) {
  auto set = [&](const std::string& name, const Material::Value& value) {
    GLint place = glGetUniformLocation(program, name.c_str());
    // The program doesn't use this name, and no texture unit is spent on it.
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
      (*texture ? texture->get() : whiteTexture())->bind();
      glUniform1i(place, unit++);
    }
  };
  // Names that the material sets itself are left out, so that a texture doesn't take two units.
  for (auto& [name, value] : Material::globals())
    if (!material.value(name)) set(name, value);
  for (auto& [name, value] : material.values()) set(name, value);
}

}  // namespace platform
