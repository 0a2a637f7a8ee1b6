/*
 * Runs a frame: it clears the framebuffer, draws each camera in turn through the registered
 * drawers, and offers copies, clears and full-area passes between them. Triangles are only
 * collected in the shared batch, while matrix, area and depth testing sit in the one state that
 * drawing() returns. So whatever changes that state or the bound framebuffer flushes first, and
 * binds the present area again when done. Code that borrows the state, as a pass or a redraw does,
 * puts the old values back.
 */
#include "platform/render/renderer.h"

#include <epoxy/gl.h>

#include "platform/core/tree.h"
#include "platform/render/batch.h"
#include "platform/render/camera.h"
#include "platform/render/graphics.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace platform {

std::span<Vertex> Renderer::add(const Texture* texture, const Material* material, std::size_t count,
                                const Clip& clip) {
  return Batch::instance().add(texture, material, count, clip);
}

void Renderer::draw(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                    const Clip& clip) {
  std::ranges::copy(vertices, add(texture, material, vertices.size(), clip).begin());
}

void Renderer::flush() { Batch::instance().flush(); }
Renderer::Counts Renderer::counts() { return drawing().counts; }

// Flushes before the change, so that what is already collected is drawn under the old setting. An
// unchanged value returns early and leaves the batch whole.
void Renderer::setHidden(bool hidden) {
  if (drawing().hidden == hidden) return;
  flush();
  drawing().hidden = hidden;
}
void Renderer::setMatte(float matte) { drawing().matte = matte; }
void Renderer::setLight(Vec3 toLight, Vec3 color, Vec4 back) {
  drawing().toLight = toLight, drawing().lightColor = color, drawing().backLight = back;
}

namespace {

void cover(const DrawnArea& area, const Texture& from, const Material& material, bool blends) {
  // One triangle reaches past the area on two sides, so there is no diagonal seam. With the
  // identity matrix, position (1, 1) lies in the middle of its long side and gets uv (1, 1), so uv
  // runs from 0 to 1 across the area.
  static const Vertex kCorners[] = {{{-1, -1, 0}, {0, 0}}, {{3, -1, 0}, {2, 0}}, {{-1, 3, 0}, {0, 2}}};
  Renderer::flush();
  area.bind();
  Mat4 camera = std::exchange(drawing().toScreen, Mat4(1));
  bool hidden = std::exchange(drawing().hidden, false);
  Batch::instance().blends = blends;
  Renderer::draw(&from, &material, kCorners);
  // The triangle is merely collected until here, so this has to come before blending, matrix and
  // depth testing are put back.
  Renderer::flush();
  Batch::instance().blends = true;
  drawing().toScreen = camera, drawing().hidden = hidden;
  drawing().area.bind();
}

}  // namespace

void Renderer::pass(const Texture& from, const Material& material, const Texture* into) {
  cover(into ? DrawnArea::of(*into) : drawing().area, from, material, false);
}

void Renderer::show(const Texture& from, const Material& material) {
  cover(drawing().screen, from, material, true);
}

void Renderer::clear(const Texture& target) {
  flush();
  DrawnArea::of(target).bind();
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  drawing().area.bind();
}

void Renderer::copyDrawn(std::shared_ptr<Texture>& into, int shrink) {
  flush();
  auto& from = drawing().area;
  // Integer division rounds down, and the lower bound keeps a tiny area usable: 1334 by 4 gives
  // 333, 3 by 4 gives 1 instead of 0. `shrink` must not be 0.
  int width = std::max(1, from.width / shrink), height = std::max(1, from.height / shrink);
  if (!into || into->width() != width || into->height() != height) into = Texture::makeTarget(width, height);
  GLuint frameBuffer = DrawnArea::of(*into).frameBuffer;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from.readable());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
  // A scissor would also cut what a blit writes.
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(from.x, from.y, from.x + from.width, from.y + from.height, 0, 0, width, height,
                    GL_COLOR_BUFFER_BIT, GL_LINEAR);
  from.bind();
}

void Renderer::copyDepth(const Texture& from, const Texture& into) {
  flush();
  DrawnArea seen = DrawnArea::of(from), copy = DrawnArea::of(into);
  glDisable(GL_SCISSOR_TEST);
  auto copyTo = [&seen](GLuint source, const DrawnArea& area, GLuint frameBuffer) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
    // Depth can be blitted only with GL_NEAREST; a linear filter is an error.
    glBlitFramebuffer(0, 0, seen.width, seen.height, 0, 0, area.width, area.height, GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
  };
  // Several samples can't become one and change their size at once.
  if (seen.plain() != seen.frameBuffer) copyTo(seen.frameBuffer, seen, seen.plainDepth());
  copyTo(seen.plain(), copy, copy.frameBuffer);
  drawing().area.bind();
}

// ---------------------------------------------------------------- all cameras

namespace {

std::multimap<int, std::function<void(const Camera&)>>& drawers() {
  // Built on first use, so a Drawer may register itself while globals are still being set up.
  // Equal orders keep the sequence in which they were added.
  static std::multimap<int, std::function<void(const Camera&)>> drawers;
  return drawers;
}

// `camera` may draw what another one shows.
void drawCamera(Camera& camera, const Camera& seen) {
  const Texture* target = camera.target().get();
  Drawing& now = drawing();
  now.area = (target ? DrawnArea::of(*target) : now.screen).part(camera.viewport());
  now.matte = 0;
  Camera::beforeDrawing()(camera);
  // A redraw passes two different cameras and therefore never runs the finish.
  bool finishes = !target && &camera == &seen && camera.finish().show;
  if (finishes) Renderer::beginPicture({}), now.matte = camera.finish().matte;
  now.area.bind();
  now.area.part(now.part).cut();
  if (camera.clear() != Camera::Clear::None) {
    Color color = camera.background();
    glDepthMask(GL_TRUE);
    // Multiplied by opacity like all colours here: red 1 at opacity 0.5 is cleared to 0.5.
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_DEPTH_BUFFER_BIT | (camera.clear() == Camera::Clear::Color ? GL_COLOR_BUFFER_BIT : 0u));
  }
  now.toScreen = camera.projection() * camera.view();
  // w tells the two kinds apart: 0 for the one viewing direction of an orthographic camera, 1 for
  // a position.
  now.eye = camera.orthographic() ? Vec4(camera.node().rotation() * Vec3(0, 0, -1), 0)
                                  : Vec4(camera.node().position(), 1);
  now.far = camera.far();
  now.hidden = false;
  for (auto& [order, draw] : drawers()) {
    try {
      draw(seen);
    } catch (...) {
      Log::exception("the drawing of " + camera.node().path());
    }
  }
  // What is still collected must be drawn before the replacement is forgotten. The second flush
  // below draws what the hook after it adds.
  Renderer::flush();
  now.replacement.clear();
  Camera::afterDrawing()(camera);
  Renderer::flush();
  if (!finishes) return;
  const Texture& picture = Renderer::takePicture();
  guarded([&] { camera.finish().show(picture); }, "the finish", camera);
}

}  // namespace

void Renderer::redraw(const Camera& seen, Camera& copy, const std::string& replacement, const Box& part) {
  flush();
  Drawing before = drawing();
  drawing().replacement = replacement, drawing().part = part;
  drawCamera(copy, seen);
  // Everything but the counts goes back, so the extra draw calls still show up in the frame's
  // total.
  before.counts = drawing().counts;
  drawing() = before;
  drawing().area.bind();
}

Drawer::Drawer(int order, std::function<void(const Camera&)> draw) {
  drawers().emplace(order, std::move(draw));
}

void drawCameras(unsigned frameBuffer, int width, int height) {
  dropUnusedPictures();
  deleteDroppedTextures();
  deleteDroppedShapes();
  drawing().counts = {};
  glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
  // Without this, a scissor left from earlier would keep the clear from reaching the whole
  // framebuffer.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  drawing().screen = {frameBuffer, 0, 0, width, height};
  for (auto& camera : Camera::all())
    if (camera) drawCamera(*camera, *camera);
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace platform
