#include <epoxy/gl.h>

#include <deque>

#include "platform/render/batch.h"
#include "platform/render/graphics.h"
#include "platform/render/texture.h"

namespace platform {
namespace {

// For each pixel. On a sharp screen pixels are small, and there are many of them.
int samplesFor(int width, int height) {
  constexpr int kMany = 2'200'000;
  return width * height > kMany ? 2 : 4;
}

// What is being drawn in between. Pictures that follow one another share a texture, each in its lower left
// corner; one within another has its own.
struct Picture {
  std::shared_ptr<Texture> target;
  DrawnArea outer;
  Box place;     // on the outer area, where both sides go from -1 to 1
  Vec2 size{0};  // in pixels
  float depth = 0, matte = 0;
  bool hidden = false;
  int idle = 0;  // frames since it was needed
};
std::deque<Picture>& pictures() {
  static auto& pictures = *new std::deque<Picture>;
  return pictures;
}
std::size_t open = 0;

// The part of the screen, -1 to 1, that the balls cover at most; and how deep they are.
Box coveredBy(std::span<const Vec4> reach, float& depth) {
  if (reach.empty()) return {-1, -1, 2, 2};
  Mat4 rows = glm::transpose(drawing().toScreen);
  Vec2 low(1), high(-1);
  Vec4 middle(0);
  for (const Vec4& ball : reach) {
    Vec4 centre = drawing().toScreen * Vec4(Vec3(ball), 1);
    middle += centre / static_cast<float>(reach.size());
    float span = ball.w * glm::length(Vec3(rows[3])), near = centre.w - span, far = centre.w + span;
    if (near <= 0) return {-1, -1, 2, 2};  // around the camera itself
    for (int axis : {0, 1}) {
      float room = ball.w * glm::length(Vec3(rows[axis]));
      float from = centre[axis] - room, to = centre[axis] + room;
      low[axis] = std::min(low[axis], from / (from < 0 ? near : far));
      high[axis] = std::max(high[axis], to / (to > 0 ? near : far));
    }
  }
  depth = glm::clamp(middle.z / middle.w, -1.f, 1.f);
  low = glm::clamp(low, -1.f, 1.f), high = glm::clamp(high, low, Vec2(1));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

bool Renderer::isSeen(std::span<const Vec4> reach) {
  if (reach.empty()) return true;
  // The planes around what is drawn; each looks inwards.
  Mat4 rows = glm::transpose(drawing().toScreen);
  const Box& part = drawing().part;
  const Vec4 sides[] = {rows[0] - rows[3] * (part.x * 2 - 1),
                        rows[3] * (part.right() * 2 - 1) - rows[0],
                        rows[1] - rows[3] * (part.y * 2 - 1),
                        rows[3] * (part.top() * 2 - 1) - rows[1],
                        rows[3] + rows[2],
                        rows[3] - rows[2]};
  return std::ranges::any_of(reach, [&](const Vec4& ball) {
    return std::ranges::all_of(sides, [&](const Vec4& side) {
      return glm::dot(side, Vec4(Vec3(ball), 1)) >= -ball.w * glm::length(Vec3(side));
    });
  });
}

void dropUnusedPictures() {
  constexpr int kLong = 60;
  for (Picture& one : pictures())
    if (++one.idle > kLong) one.target = nullptr;
}

bool Renderer::hasHardEdges() { return !drawing().area.target && drawing().replacement.empty(); }

void Renderer::beginPicture(std::span<const Vec4> reach) {
  if (!drawing().replacement.empty()) return;  // what stands in for the colours isn't laid over them
  flush();
  if (open == pictures().size()) pictures().emplace_back();
  Picture& now = pictures()[open++];
  now.depth = 0;
  Box box = coveredBy(reach, now.depth);
  const DrawnArea& outer = now.outer = drawing().area;
  // Whole pixels, with one around them for the outline.
  Vec2 half = Vec2(outer.width, outer.height) / 2.f;
  Vec2 from = glm::max(glm::floor((Vec2(box.x, box.y) + 1.f) * half) - 1.f, Vec2(0));
  Vec2 to = glm::min(glm::ceil((Vec2(box.right(), box.top()) + 1.f) * half) + 1.f, half * 2.f);
  now.size = glm::max(to - from, Vec2(1));
  now.place = {from.x / half.x - 1, from.y / half.y - 1, now.size.x / half.x, now.size.y / half.y};

  int width = static_cast<int>(now.size.x), height = static_cast<int>(now.size.y);
  now.idle = 0;
  Vec2 had = now.target ? Vec2(now.target->width(), now.target->height()) : Vec2(0);
  // One that covers all is read as a whole, see takePicture.
  if (reach.empty() ? had != now.size : had.x < now.size.x || had.y < now.size.y) {
    int wide = reach.empty() ? width : std::max(width, static_cast<int>(had.x)),
        high = reach.empty() ? height : std::max(height, static_cast<int>(had.y));
    now.target = Texture::makeTarget(wide, high, true, samplesFor(wide, high));
  }
  DrawnArea area = DrawnArea::of(*now.target);
  area.x = -static_cast<int>(from.x), area.y = -static_cast<int>(from.y);
  area.width = outer.width, area.height = outer.height;
  area.bind();
  glScissor(0, 0, width, height);
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  drawing().area = area;
  now.hidden = std::exchange(drawing().hidden, true);
  now.matte = std::exchange(drawing().matte, 0.f);  // here opacity is needed
}

namespace {

// Drawing goes on where the picture was begun.
const Picture& closePicture() {
  Renderer::flush();
  const Picture& now = pictures()[--open];
  drawing().area.resolve(static_cast<int>(now.size.x), static_cast<int>(now.size.y));
  drawing().area = now.outer;
  drawing().area.bind();
  drawing().hidden = now.hidden;
  drawing().matte = now.matte;
  return now;
}

}  // namespace

const Texture& Renderer::takePicture() { return *closePicture().target; }

void Renderer::endPicture(const Clip& clip, std::uint32_t color) {
  if (!drawing().replacement.empty()) return;
  const Picture& now = closePicture();
  Mat4 toWorld = glm::inverse(drawing().toScreen);
  Vec2 uv = now.size / Vec2(now.target->width(), now.target->height());
  auto corner = [&](float x, float y) {
    Vec4 place =
        toWorld * Vec4(now.place.x + x * now.place.width, now.place.y + y * now.place.height, now.depth, 1);
    return Vertex{Vec3(place) / place.w, Vec2(x, y) * uv, color};
  };
  Vertex low = corner(0, 0), high = corner(1, 1);
  const Vertex quad[] = {low, corner(1, 0), high, high, corner(0, 1), low};
  draw(now.target.get(), nullptr, quad, clip);
  if (now.matte <= 0) return;
  Batch::instance().matte = now.matte;
  flush();
  Batch::instance().matte = 0;
}

}  // namespace platform
