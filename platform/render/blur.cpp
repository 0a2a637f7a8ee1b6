#include "platform/render/blur.h"

#include <epoxy/gl.h>

#include "platform/render/camera.h"
#include "platform/render/renderer.h"

KNOWN(platform::Blur)

namespace platform {
namespace {

constexpr int kShrink = 4;

constexpr const char* kVertexShader = R"(#version 300 es
out vec2 at;
void main() {
  at = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
  gl_Position = vec4(at * 2.0 - 1.0, 0, 1);
})";
// One direction at a time, with weights that fall off like a bell.
constexpr const char* kFragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
uniform vec2 step;
in vec2 at;
out vec4 color;
void main() {
  color = texture(picture, at) * 0.227;
  color += (texture(picture, at + step * 1.385) + texture(picture, at - step * 1.385)) * 0.3162;
  color += (texture(picture, at + step * 3.231) + texture(picture, at - step * 3.231)) * 0.0703;
})";

// A small copy of the picture, twice, since each pass reads one and fills the other.
struct Copies {
  int width = 0, height = 0;
  GLuint frameBuffers[2] = {}, textures[2] = {}, program = 0, corners = 0;

  void resize(int newWidth, int newHeight) {
    if (!program) make();
    if (width == newWidth && height == newHeight) return;
    width = newWidth, height = newHeight;
    for (int i = 0; i < 2; ++i) {
      glBindTexture(GL_TEXTURE_2D, textures[i]);
      glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
      for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
      for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
      glBindFramebuffer(GL_FRAMEBUFFER, frameBuffers[i]);
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, textures[i], 0);
    }
  }
  void pass(GLuint into, int intoWidth, int intoHeight, int from, Vec2 reach) const {
    glBindFramebuffer(GL_FRAMEBUFFER, into);
    glViewport(0, 0, intoWidth, intoHeight);
    glBindTexture(GL_TEXTURE_2D, textures[from]);
    glUniform2f(glGetUniformLocation(program, "step"), reach.x, reach.y);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  }

 private:
  void make() {
    glGenFramebuffers(2, frameBuffers);
    glGenTextures(2, textures);
    glGenVertexArrays(1, &corners);
    program = glCreateProgram();
    for (auto [kind, text] : {std::pair(GL_VERTEX_SHADER, kVertexShader), {GL_FRAGMENT_SHADER, kFragmentShader}}) {
      GLuint shader = glCreateShader(kind);
      glShaderSource(shader, 1, &text, nullptr);
      glCompileShader(shader);
      glAttachShader(program, shader);
      glDeleteShader(shader);
    }
    glLinkProgram(program);
  }
};

void soften(float size) {
  static Copies copies;
  GLint target, view[4];
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &target);
  glGetIntegerv(GL_VIEWPORT, view);
  copies.resize(std::max(1, view[2] / kShrink), std::max(1, view[3] / kShrink));

  glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copies.frameBuffers[0]);
  glBlitFramebuffer(view[0], view[1], view[0] + view[2], view[1] + view[3], 0, 0, copies.width, copies.height,
                    GL_COLOR_BUFFER_BIT, GL_LINEAR);
  glUseProgram(copies.program);
  glBindVertexArray(copies.corners);
  glActiveTexture(GL_TEXTURE0);
  glDisable(GL_BLEND);
  glDisable(GL_DEPTH_TEST);
  float reach = size / 2;
  for (float scale : {reach * 0.5f, reach}) {
    copies.pass(copies.frameBuffers[1], copies.width, copies.height, 0, {scale / copies.width, 0});
    copies.pass(copies.frameBuffers[0], copies.width, copies.height, 1, {0, scale / copies.height});
  }
  copies.pass(static_cast<GLuint>(target), view[2], view[3], 0, {0, 0});
  glViewport(view[0], view[1], view[2], view[3]);
  glBindVertexArray(0);
}

const Drawer kAfterAll(1000, [](const Camera& camera) {
  auto blur = camera.component<Blur>();
  if (!blur || !blur->isActive() || blur->size() <= 0) return;
  Renderer::flush();
  soften(blur->size());
});

}  // namespace
}  // namespace platform
