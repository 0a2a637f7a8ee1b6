/*
 * Draws in a headless window and compares single pixels, draw call counts and camera conversions
 * with numbers worked out by hand; the last test is about bitmap files alone. The drawing tests
 * put a function into draws, which the drawer calls for the cameras that draw, then run a frame of
 * the loop and look at the window's picture. A plain camera shows one world unit per pixel with
 * the origin in the middle of 1334 by 750 pixels, and the coordinates in the tests rely on that.
 */
#include "platform/render/renderer.h"

#include <epoxy/gl.h>
#include <gmock/gmock.h>

#include <glm/gtc/matrix_transform.hpp>

#include "platform/core/loop.h"
#include "platform/render/bitmap.h"
#include "platform/render/blur.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

namespace platform {
namespace {

using testing::ElementsAre;

std::function<void(const Camera&)> draws;
const Drawer kDrawer(0, [](const Camera& camera) {
  // Empty between tests, and a test may run frames without setting it.
  if (draws) draws(camera);
});

class Render : public testing::Test {
 protected:
  Render() {
    Loop::reset();
    EXPECT_TRUE(Window::openHeadless());
    camera = Node::create("camera")->add<Camera>();
  }
  // The function usually refers to locals of the test, which are gone by now.
  ~Render() override { draws = nullptr; }

  // For drawings that don't depend on the camera: runs one frame and returns what the window
  // shows. The function stays in place, so later frames draw it again.
  static Bitmap picture(std::function<void()> draw) {
    draws = [draw = std::move(draw)](const Camera&) { draw(); };
    Loop::frame(0.03f);
    return Window::picture().value();
  }
  // Red, green, blue and opacity at a place counted from the screen's centre.
  static std::vector<int> pixel(const Bitmap& picture, int x, int y) {
    // Rows of a bitmap run downwards while y runs upwards: in a height of 750, y = 0 is row 374,
    // the one just above the centre. The pixel at x, y therefore covers the places from there to x
    // + 1, y + 1.
    const std::uint8_t* at = picture.at(picture.width / 2 + x, picture.height / 2 - 1 - y);
    return {at, at + 4};
  }

  Ref<Camera> camera;
};

// Two triangles over corners 0, 1, 2 and 2, 3, 0, with the texture upright in the box.
std::array<Vertex, 6> quad(Box box, Color color = {}) {
  Vertex corners[] = {{{box.x, box.y, 0}, {0, 0}, packColor(color)},
                      {{box.x, box.top(), 0}, {0, 1}, packColor(color)},
                      {{box.right(), box.top(), 0}, {1, 1}, packColor(color)},
                      {{box.right(), box.y, 0}, {1, 0}, packColor(color)}};
  return {corners[0], corners[1], corners[2], corners[2], corners[3], corners[0]};
}

TEST_F(Render, BlendsAndAddsAndKeepsOpacity) {
  auto additive = std::make_shared<Material>("additive");
  auto draw = [&] {
    Renderer::draw(nullptr, nullptr, quad({-100, -100, 200, 200}, {1, 0, 0, 1}));
    Renderer::draw(nullptr, nullptr, quad({0, -100, 200, 200}, {0, 0, 1, 0.5f}));
    Renderer::draw(nullptr, additive.get(), quad({-100, 0, 50, 100}, {0, 1, 0, 0.5f}));
  };
  Bitmap seen = picture(draw);
  EXPECT_THAT(pixel(seen, -10, -10), ElementsAre(255, 0, 0, 255));
  // Half opacity is stored as 128, which leaves 127 of the red below.
  EXPECT_THAT(pixel(seen, 50, 0), ElementsAre(127, 0, 128, 255));
  // Added light takes nothing away: the red stays at 255 and the green adds its 128.
  EXPECT_THAT(pixel(seen, -75, 50), ElementsAre(255, 128, 0, 255));
  EXPECT_THAT(pixel(seen, 150, 0), ElementsAre(0, 0, 128, 255));

  // Without a background only the quads bring opacity. The blue one alone then reads as full blue
  // at opacity 128, because pictures keep colours that are not multiplied by it.
  camera->setBackground({0, 0, 0, 0});
  seen = picture(draw);
  EXPECT_THAT(pixel(seen, 150, 0), ElementsAre(0, 0, 255, 128));
  EXPECT_THAT(pixel(seen, 300, 0), ElementsAre(0, 0, 0, 0));

  // Where opacity tells what shines, a picture that fades shines as little as the bodies around it.
  seen = picture([] {
    Renderer::setMatte(0.75f);
    Renderer::beginPicture({});
    Renderer::draw(nullptr, nullptr, quad({-100, -100, 200, 200}, {1, 0, 0, 1}));
    // The colour halves all four channels, so the opaque red fades to opacity 128. The matte of
    // 0.75 leaves a quarter of that, the 32 expected below.
    Renderer::endPicture({}, 0x80808080);
  });
  EXPECT_THAT(pixel(seen, 0, 0), ElementsAre(255, 0, 0, 32));
}

// A slanted edge has pixels in between, also for who copies what has been drawn so far.
TEST_F(Render, SeveralSamplesSmoothEdges) {
  for (int samples : {1, 4}) {
    auto target = Texture::makeTarget(64, 64, true, samples);
    auto off = Node::create("off")->add<Camera>();
    // Drawn before the main camera, so the target is filled by the time that one shows it in the
    // same frame.
    off->setDepth(-1);
    off->setTarget(target);
    std::shared_ptr<Texture> copy;
    draws = [&](const Camera& drawn) {
      if (&drawn == off.get()) {
        const Vertex triangle[] = {{{-400, -400, 0}}, {{-400, 300, 0}}, {{400, -350, 0}}};
        Renderer::draw(nullptr, nullptr, triangle);
        return Renderer::copyDrawn(copy, 2);
      }
      // 64 units for 64 pixels: the target appears pixel for pixel, and no scaling adds shades of
      // its own.
      Renderer::draw(target.get(), nullptr, quad({-32, -32, 64, 64}));
      Renderer::draw(copy.get(), nullptr, quad({100, -32, 64, 64}));
    };
    Loop::frame(0.03f);
    Bitmap seen = Window::picture().value();
    int between = 0;
    // Counts the pixels that are clearly neither black nor white. With one sample the edge should
    // have next to none of them.
    for (int x = -32; x < 32; ++x)
      for (int y = -32; y < 32; ++y) between += pixel(seen, x, y)[0] > 40 && pixel(seen, x, y)[0] < 215;
    EXPECT_EQ(between > 20, samples > 1) << between;
    // Ten pixels from the lower left corner of the copy, well inside the triangle.
    EXPECT_EQ(pixel(seen, 110, -22)[0], 255);
    off->node().remove();
    // This frame still calls draws, which refers to target and copy, so it has to run before they
    // go out of scope.
    Loop::frame(0.03f);
  }
}

// Covers all that the present camera fills, half way between near and far, but for what hides it.
void drawSolid() {
  // Built at the first call and kept; it needs the context of an open window.
  static const GLuint program = [] {
    GLuint made = glCreateProgram();
    auto add = [made](GLenum kind, const char* text) {
      GLuint shader = glCreateShader(kind);
      glShaderSource(shader, 1, &text, nullptr);
      glCompileShader(shader);
      glAttachShader(made, shader);
    };
    // The corners (-1, -1), (3, -1) and (-1, 3) make one triangle that covers the whole square
    // from -1 to 1. They come from the vertex number, so no vertex buffer is needed. A z of 0
    // becomes a depth of 0.5.
    add(GL_VERTEX_SHADER,
        "#version 300 es\nvoid main() {"
        "  gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); }");
    add(GL_FRAGMENT_SHADER, "#version 300 es\nout lowp vec4 color;\nvoid main() { color = vec4(1); }");
    glLinkProgram(made);
    return made;
  }();
  // What the renderer has collected so far must reach the card first, or it would be drawn after
  // the triangle.
  Renderer::flush();
  glUseProgram(program);
  glEnable(GL_DEPTH_TEST);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  glDisable(GL_DEPTH_TEST);
}

// The first frame makes a depth in the large target and copies it to the small one; the second
// draws a solid triangle against that copy. The left half has depth 0 and hides the triangle at
// 0.5, the right half has 1 and lets it through.
TEST_F(Render, DepthCanBeCopiedToAnotherSize) {
  auto scene = Texture::makeTarget(64, 64, true, 4), glow = Texture::makeTarget(32, 16, true);
  auto off = Node::create("off")->add<Camera>();
  off->setDepth(-1);
  off->setTarget(scene);
  draws = [&](const Camera& drawn) {
    if (&drawn != off.get()) return Renderer::draw(glow.get(), nullptr, quad({-32, -32, 64, 64}));
    if (off->target() == glow) return drawSolid();
    glScissor(0, 0, 32, 64);  // something near on the left
    glClearDepthf(0);
    glClear(GL_DEPTH_BUFFER_BIT);
    // Back to the usual value before the next clear, which would otherwise fill the other target
    // with 0 as well.
    glClearDepthf(1);
    // Has to come before the copy, since clearing afterwards could wipe out the copied depth.
    Renderer::clear(*glow);
    Renderer::copyDepth(*scene, *glow);
  };
  Loop::frame(0.03f);
  off->setTarget(glow);
  // Clearing would remove the depth that the first frame has copied, and the triangle would show
  // on both sides.
  off->setClear(Camera::Clear::None);
  Loop::frame(0.03f);
  Bitmap seen = Window::picture().value();
  EXPECT_EQ(pixel(seen, -16, 0)[0], 0);
  EXPECT_EQ(pixel(seen, 16, 0)[0], 255);
}

TEST_F(Render, TexturesStandUprightAndCanBeUpdated) {
  Bitmap colors(2, 2, {1, 0, 0, 1});  // the upper row
  // Turns the second row green, so that a picture standing on its head would be noticed.
  for (int x : {0, 1}) colors.at(x, 1)[0] = 0, colors.at(x, 1)[1] = 255;
  auto texture = Texture::make(colors);
  auto glyphs = Texture::makeAlpha(4, 4);
  // Two rows of three bytes, of which two are used. The 3 passed to update is the step from row to
  // row; with a step of 2 the zeros would end up in the picture.
  const std::uint8_t half[] = {128, 128, 0, 128, 128, 0};
  auto draw = [&] {
    Renderer::draw(texture.get(), nullptr, quad({0, 0, 100, 100}));
    Renderer::draw(glyphs.get(), nullptr, quad({-100, 0, 100, 100}, {1, 1, 0, 1}));
  };
  // Before the update the new glyph texture is empty, so nothing covers the black background.
  EXPECT_THAT(pixel(picture(draw), -90, 90), ElementsAre(0, 0, 0, 255));
  glyphs->update(0, 0, 2, 2, half, 3);
  Bitmap seen = picture(draw);
  EXPECT_THAT(pixel(seen, 50, 90), ElementsAre(255, 0, 0, 255));
  EXPECT_THAT(pixel(seen, 50, 10), ElementsAre(0, 255, 0, 255));
  // Each of the 4 by 4 pixels is 25 units wide here. The update fills the upper left 2 by 2, so
  // this place shows yellow at half strength, while the lower and the right one below stay black.
  EXPECT_THAT(pixel(seen, -90, 90), ElementsAre(128, 128, 0, 255));
  EXPECT_THAT(pixel(seen, -90, 10), ElementsAre(0, 0, 0, 255));
  EXPECT_THAT(pixel(seen, -10, 90), ElementsAre(0, 0, 0, 255));
  glyphs->update(3, 3, 2, 2, half);  // sticks out: refused, with a line in the log
}

TEST_F(Render, ClipsToRectanglesAndShapes) {
  Mat4 window(1), turned = glm::rotate(Mat4(1), glm::radians(45.f), Vec3(0, 0, 1));
  Clip outer(window, {-100, -100, 150, 200});
  // The box alone reaches from -30 to 170; the outer one ends at x = 50. Their sides are parallel,
  // so both become one rectangle.
  Clip inner(glm::translate(window, Vec3(20, 0, 0)), {-50, -50, 200, 100},
             outer);  // x -30 to 50, y -50 to 50
  // Its corners lie 40 * 1.414 = 56.6 from the centre. At 45 degrees it can't be merged with the
  // inner rectangle, so both are kept and a point must lie in both.
  Clip diamond(turned, {-40, -40, 80, 80}, inner);
  // Parallel to the inner rectangle but apart from it: x from 200 to 210 against -30 to 50. The
  // common range ends before it begins, so the axis becomes kNowhere, which gives 2 at every
  // point.
  Clip empty(window, {200, 0, 10, 10}, inner);
  struct Case {
    const Clip& clip;
    Vec2 place;
    bool shown;
  };
  // The diamond at (0, 52) is cut by the inner rectangle, though its own corner reaches 56.6; at
  // (40, 40) it is the other way round, as 40 + 40 exceeds 56.6.
  for (auto& [clip, place, shown] : std::vector<Case>{{outer, {-99, 99}, true},
                                                      {outer, {-101, 0}, false},
                                                      {inner, {-29, 49}, true},
                                                      {inner, {-32, 0}, false},
                                                      {inner, {52, 0}, false},
                                                      {diamond, {0, 49}, true},
                                                      {diamond, {0, 52}, false},
                                                      {diamond, {-25, 25}, true},
                                                      {diamond, {40, 40}, false},
                                                      {diamond, {-35, 0}, false},
                                                      {empty, {0, 0}, false}}) {
    // Larger than all the clips, so a black pixel can only come from clipping.
    Bitmap seen = picture([&] { Renderer::draw(nullptr, nullptr, quad({-300, -300, 600, 600}), clip); });
    auto x = static_cast<int>(place.x), y = static_cast<int>(place.y);
    EXPECT_EQ(pixel(seen, x, y)[0], shown ? 255 : 0) << x << ' ' << y;
    // The half leads to the middle of the pixel, so that the calculation here and the drawing
    // judge the same place.
    EXPECT_EQ(clip.contains(Vec3(place + Vec2(0.5f), 0)), shown) << x << ' ' << y;
  }

  Bitmap ring(64, 64, {1, 1, 1, 1});
  // Leaves an opaque border 16 pixels wide around a hole of 32 by 32.
  for (int y = 16; y < 48; ++y)
    for (int x = 16; x < 48; ++x) ring.at(x, y)[3] = 0;
  auto shape = Texture::make(ring);
  Clip shaped(window, {0, 0, 64, 64}, shape.get(), {0, 0, 1, 1});
  Bitmap seen = picture([&] { Renderer::draw(nullptr, nullptr, quad({-300, -300, 600, 600}), shaped); });
  // On the border, in the hole, and left of the rectangle, where the picture no longer counts.
  EXPECT_EQ(pixel(seen, 5, 32)[0], 255);
  EXPECT_EQ(pixel(seen, 32, 32)[0], 0);
  EXPECT_EQ(pixel(seen, -5, 32)[0], 0);
}

TEST_F(Render, AScreenIsAFewDrawCalls) {
  std::vector<std::shared_ptr<Texture>> textures;
  for (int i = 0; i < 20; ++i) textures.push_back(Texture::make(Bitmap(4, 4, {1, 1, 1, 1})));
  Material other("additive");
  auto calls = [&](int used, int clips, const Material* material) {
    picture([&] {
      // Textures and clips change from quad to quad, so a batch must hold several of both to stay
      // whole. The clips differ only in height: 5, 6, 7 and so on.
      for (int i = 0; i < 100; ++i)
        Renderer::draw(textures[i % used].get(), i == 50 ? material : nullptr, quad({0, 0, 10, 10}),
                       Clip(Mat4(1), {0, 0, 5, 5.f + i % clips}));
    });
    // 100 quads of 6 vertices. That this holds after each picture also shows that the counts start
    // anew with every frame.
    EXPECT_EQ(Renderer::counts().vertices, 600);
    return Renderer::counts().drawCalls;
  };
  EXPECT_EQ(calls(3, 2, nullptr), 1);
  // Quad 50 alone has the other material, which splits the rest into the 50 before it and the 49
  // after it.
  EXPECT_EQ(calls(3, 2, &other), 3);
  // With 20 clips in turn any 16 neighbours differ, so a call ends after 16 quads: 100 / 16 is
  // 6.25, hence 7.
  EXPECT_EQ(calls(3, 20, nullptr), 7);   // 16 clips a call
  // In the same way 100 / 8 is 12.5, hence 13.
  EXPECT_EQ(calls(20, 1, nullptr), 13);  // 8 textures a call
}

TEST_F(Render, CamerasDrawInOrderWhatTheyShow) {
  auto second = Node::create("second")->add<Camera>();
  // The lower depth is drawn first. It fills the whole screen with blue, and the other camera then
  // paints only the right half red.
  second->setDepth(-1);
  second->setBackground({0, 0, 1, 1});
  camera->setViewport({0.5f, 0, 0.5f, 1});
  camera->setBackground({1, 0, 0, 1});
  std::string order;
  Camera::beforeDrawing().add(
      Callback<Camera&>::always([&](Camera& one) { order += one.node().name() + " "; }));
  Camera::afterDrawing().add(Callback<Camera&>::always([&](Camera&) { order += "done "; }));
  Bitmap seen = picture([] {});
  EXPECT_EQ(order, "second done camera done ");
  EXPECT_THAT(pixel(seen, -10, 0), ElementsAre(0, 0, 255, 255));
  EXPECT_THAT(pixel(seen, 10, 0), ElementsAre(255, 0, 0, 255));
  // Without a tag the camera drawn first is the main one here; the tag below overrides that.
  EXPECT_EQ(Camera::main(), second);
  camera->node().tag = "MainCamera";
  EXPECT_EQ(Camera::main(), camera);
  camera->setEnabled(false);
  EXPECT_THAT(Camera::all(), ElementsAre(second));

  // A frame now calls no camera at all. The picture is drawn only when it is asked for, and then
  // shows blue on the right too, since the red camera is disabled.
  Window::setDrawing(false);
  order.clear();
  Loop::frame(0.03f);
  EXPECT_EQ(order, "");
  EXPECT_THAT(pixel(Window::picture().value(), 10, 0), ElementsAre(0, 0, 255, 255));  // drawn when asked for
  Window::setDrawing(true);
}

TEST_F(Render, CamerasDrawIntoTargetsAndPassesChangeThem) {
  auto target = Texture::makeTarget(64, 64, true);
  auto small = Texture::makeTarget(2, 2);
  auto inner = Node::create("inner")->add<Camera>();
  inner->setTarget(target);
  inner->setDepth(-1);
  // 64 units in height for 64 pixels, so one unit is again one pixel. The red square below thus
  // fills exactly the upper left quarter.
  inner->setHalfHeight(32);
  inner->setBackground({0, 0, 1, 1});
  auto additive = std::make_shared<Material>("additive");
  Camera::afterDrawing().add(Callback<Camera&>::always([&](Camera& one) {
    // Only the inner camera has a target. The pass runs right after its drawing, before the main
    // camera shows the result.
    if (one.target()) Renderer::pass(*target, *additive, small.get());
  }));
  draws = [&](const Camera& one) {
    if (one.target()) return Renderer::draw(nullptr, nullptr, quad({-32, 0, 32, 32}, {1, 0, 0, 1}));
    Renderer::draw(target.get(), nullptr, quad({0, 0, 100, 100}));
    Renderer::draw(small.get(), nullptr, quad({-100, 0, 100, 100}));
  };
  Loop::frame(0.03f);
  Bitmap seen = Window::picture().value();
  // Upper left, upper right and lower left of the target: only the first is red, so it is neither
  // mirrored nor upside down.
  EXPECT_THAT(pixel(seen, 10, 90), ElementsAre(255, 0, 0, 255));
  EXPECT_THAT(pixel(seen, 90, 90), ElementsAre(0, 0, 255, 255));
  EXPECT_THAT(pixel(seen, 10, 10), ElementsAre(0, 0, 255, 255));
  // Close to the corner of the 2 by 2 picture, beyond the middle of its outermost pixel, where no
  // neighbour is mixed in.
  EXPECT_THAT(pixel(seen, -95, 95), ElementsAre(255, 0, 0, 255));
  EXPECT_THAT(pixel(seen, 200, 0), ElementsAre(0, 0, 0, 255));
}

TEST_F(Render, ABlurSoftensWhatItsCameraAndEarlierOnesShow) {
  auto above = Node::create("above")->add<Camera>();
  above->setDepth(1);
  // Keeps what the blurred camera has drawn below; the square of this one is laid over it.
  above->setClear(Camera::Clear::None);
  auto blur = camera->node().add<Blur>();
  draws = [&](const Camera& one) {
    bool sharp = &one == above.get();
    // The blurred camera's square runs from -300 to 0, the sharp one's from 0 to 300.
    Renderer::draw(nullptr, nullptr, quad({sharp ? 0.f : -300.f, 0, 300, 300}));
  };
  auto steps = [] {  // of brightness across the outer edge of each square
    Bitmap seen = Window::picture().value();
    // Both places lie a few pixels outside a square, so they are black unless a blur carries light
    // over the edge.
    return std::pair(pixel(seen, -304, 150)[0], pixel(seen, 304, 150)[0]);
  };
  Loop::frame(0.03f);
  auto [soft, sharp] = steps();
  // Light has spread here, but less than half of the full 255, as the place lies outside the edge.
  EXPECT_GT(soft, 30);
  EXPECT_LT(soft, 130);
  EXPECT_EQ(sharp, 0);
  blur->setEnabled(false);
  Loop::frame(0.03f);
  EXPECT_EQ(steps().first, 0);
}

TEST_F(Render, PointsOfScreenAndWorld) {
  auto near = [](Vec3 a, Vec3 b) { return glm::distance(a, b) < 0.02f; };
  // Screen coordinates start at the lower left corner, which is half of 1334 and 750 away from the
  // centre; z passes through.
  EXPECT_TRUE(near(camera->screenToWorld({0, 0, 5}), {-667, -375, 5}));
  EXPECT_TRUE(near(camera->worldToScreen({100, 0, 0}), {767, 375, 0}));
  EXPECT_TRUE(near(camera->viewportToWorld({1, 0.5f, 0}), {667, 0, 0}));
  camera->node().setPosition({10, 20, -100});
  for (bool orthographic : {true, false}) {
    camera->setOrthographic(orthographic);
    camera->node().setLocalEuler({10, 20, 30});
    // Covers x from 333.5 to 1000.5 and y from 0 to 375, so the point at 500, 200 lies inside it.
    camera->setViewport({0.25f, 0, 0.5f, 0.5f});
    Vec3 world = camera->screenToWorld({500, 200, 80});
    EXPECT_TRUE(near(camera->worldToScreen(world), {500, 200, 80}));
    auto ray = camera->ray({500, 200});
    // The cross product vanishes when the point lies on the ray's line, however far along it.
    EXPECT_LT(glm::length(glm::cross(world - ray.origin, ray.direction)), 0.01f);
    // The same place as the graphics card finds it.
    Vec4 drawn = camera->projection() * camera->view() * Vec4(world, 1);
    // A viewport runs from 0 to 1 and the card's coordinates from -1 to 1 after the division by w,
    // hence the doubling and the minus 1.
    Vec3 viewport = camera->worldToViewport(world);
    EXPECT_TRUE(
        near(Vec3(drawn.x / drawn.w, drawn.y / drawn.w, 0), Vec3(viewport.x * 2 - 1, viewport.y * 2 - 1, 0)));
  }
}

TEST(BitmapTest, SurvivesTheFileAndRefusesDamage) {
  Bitmap picture(300, 200, {0.2f, 0.4f, 0.6f, 0.5f});
  // Gives the bytes a changing pattern, so that shifted rows or swapped channels would show up in
  // the comparison.
  for (std::size_t i = 0; i < picture.pixels.size(); ++i) picture.pixels[i] ^= i * 37 % 251;
  std::string path = testing::TempDir() + "picture.png";
  ASSERT_TRUE(picture.write(path));
  auto read = Bitmap::read(path);
  // Stops the test here, since read is dereferenced below.
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 300);
  EXPECT_EQ(read->pixels, picture.pixels);

  std::vector<std::uint8_t> png = picture.encode();
  auto damaged = [&](std::size_t at, std::uint8_t by) {
    auto copy = png;
    copy[at] ^= by;
    return copy;
  };
  int lines = 0;
  int subscription = Log::subscribe([&](auto&) { ++lines; });
  EXPECT_FALSE(Bitmap::decode({}, "empty"));
  EXPECT_FALSE(Bitmap::decode(std::span(png).first(png.size() / 2), "cut off"));
  // A PNG starts with 8 bytes of signature, then 4 of length and 4 of type, so byte 16 is the
  // highest one of the width: 300 becomes 2130706732.
  EXPECT_FALSE(Bitmap::decode(damaged(16, 0x7F), "of an impossible size"));
  // A single flipped bit in the middle of the file, which the checksums of the format reveal.
  EXPECT_FALSE(Bitmap::decode(damaged(png.size() / 2, 0x10), "with a wrong byte"));
  EXPECT_FALSE(Bitmap::read("no/such.png"));
  EXPECT_FALSE(picture.write("no/such.png"));
  // Each of the six failures above has to log exactly one line.
  EXPECT_EQ(lines, 6);
  // The subscriber refers to a local counter, so it has to go before the test ends.
  Log::unsubscribe(subscription);
}

}  // namespace
}  // namespace platform
