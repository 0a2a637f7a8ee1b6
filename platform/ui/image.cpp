/*
 * Turns sprites and textures into quads and triangles. Image::populate first settles the shape
 * inside the node's rectangle, then the type, then the larger box that includes the sprite's
 * margin. Tiled and radial images have helpers of their own; the others are drawn whole or in nine
 * parts, each cut against a limit that a straight fill makes smaller. Setters store a value and
 * mark the mesh, so the geometry is worked out only when the mesh is next built. RawImage is a
 * single quad with a chosen part of its texture.
 */
#include "platform/ui/image.h"

#include "platform/core/rect.h"
#include "platform/render/texture.h"

KNOWN(platform::Image)
KNOWN(platform::RawImage)

namespace platform {
namespace {

// `part` is in fractions of `box`: with x 10 and width 20, a part at 0.5 with width 0.25 begins at
// 20 and is 5 wide.
Box mix(const Box& box, const Box& part) {
  return {box.x + box.width * part.x, box.y + box.height * part.y, box.width * part.width,
          box.height * part.height};
}

// The rectangle in which a sprite whose shape fills `shape` is drawn. The margin keeps its size, or grows
// with the sprite when that is stretched as a whole.
Box withMargin(const Box& shape, const Sprite& sprite, bool sliced) {
  if (sprite.margin == Vec4(0)) return shape;
  // Sliced, a margin of 4 at scale 2 is 2 units whatever the shape's size; otherwise it follows
  // the stretch of each axis. Margins and borders run left, bottom, right, top.
  Vec2 unit = sliced ? Vec2(1 / sprite.scale) : shape.size() / (sprite.size() * sprite.scale);
  Vec4 margin = sprite.margin * Vec4(unit, unit);
  return {shape.x - margin.x, shape.y - margin.y, shape.width + margin.x + margin.z,
          shape.height + margin.y + margin.w};
}

// What a straight fill shows of `box`. It grows over the shape; the margin goes with the side that it begins
// at.
Box filledPart(Image::Fill fill, float amount, const Box& shape, const Box& box) {
  if (amount <= 0) return {};
  if (amount >= 1) return box;
  // With a shape from 0 to 100 and a box from -10 to 110, an amount of 0.3 shows -10 to 30 from
  // the left, or 70 to 110 from the right.
  float x = shape.x + shape.width * amount, right = shape.right() - shape.width * amount;
  float y = shape.y + shape.height * amount, top = shape.top() - shape.height * amount;
  switch (fill) {
    case Image::Fill::Right: return {right, box.y, box.right() - right, box.height};
    case Image::Fill::Bottom: return {box.x, box.y, box.width, y - box.y};
    case Image::Fill::Top: return {box.x, top, box.width, box.top() - top};
    default: return {box.x, box.y, x - box.x, box.height};
  }
}

// A slice of the unit square around its centre, clockwise from the top unless `back` is set.
std::vector<Vec2> slice(float amount, bool back) {
  constexpr float kCorners[] = {0.125f, 0.375f, 0.625f, 0.875f};
  auto edge = [back](float part) {
    float angle = part * 2 * glm::pi<float>();
    Vec2 way{back ? -std::sin(angle) : std::sin(angle), std::cos(angle)};
    // Dividing by the longer component pushes the point from the circle out to the edge of the
    // square: an eighth of a turn gives (1, 1), the top right corner.
    return Vec2(0.5f) + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
  };
  std::vector<Vec2> points{{0.5f, 0.5f}, edge(0)};
  // A corner that has been passed needs a point of its own, or a triangle would cut it off. An
  // amount of exactly 0.125 adds none here, because the last point is that corner.
  for (float corner : kCorners)
    if (corner < amount) points.push_back(edge(corner));
  points.push_back(edge(amount));
  return points;
}

void fillSlice(Mesh& mesh, const Box& box, const Box& uv, Color color, float amount, bool back) {
  if (amount <= 0) return;
  std::vector<Vec2> points = slice(amount, back);
  auto at = [&](std::size_t i) {
    return Corner{Vec2(box.x, box.y) + points[i] * box.size(), Vec2(uv.x, uv.y) + points[i] * uv.size()};
  };
  // A fan around the centre: an amount of 0.5 gives five points and so three triangles.
  for (std::size_t i = 1; i + 1 < points.size(); ++i) mesh.addTriangle(at(0), at(i), at(i + 1), color);
}

// Adds what lies inside `limit` of a rectangle.
void addPart(Mesh& mesh, const Box& box, const Box& uv, const Box& limit, Color color) {
  Vec2 low = glm::max(Vec2(box.x, box.y), Vec2(limit.x, limit.y));
  Vec2 high = glm::min(Vec2(box.right(), box.top()), Vec2(limit.right(), limit.top()));
  // Leaves out parts that lie outside the limit or have no size, which also keeps the divisions by
  // the box's size below from dividing by zero.
  if (low.x >= high.x || low.y >= high.y) return;
  // The picture is cut in the same proportion as the box, not squeezed: a box from 0 to 100 with a
  // limit at 30 shows the first 0.3 of its uv width.
  Vec2 from = (low - Vec2(box.x, box.y)) / box.size(), part = (high - low) / box.size();
  mesh.addQuad({low.x, low.y, high.x - low.x, high.y - low.y}, mix(uv, {from.x, from.y, part.x, part.y}),
               color);
}

// Nine parts: the corners keep their size, edges and centre stretch.
void fillSliced(Mesh& mesh, const Box& box, const Sprite& sprite, const Box& limit, Color color) {
  Vec4 border = sprite.border / sprite.scale;
  Vec2 taken{border.x + border.z, border.y + border.w};
  // When the borders don't fit, all four shrink by one factor, so the corners keep their
  // proportions. Borders of 20 and 20 in a width of 30 give 0.75: 15 on each side and nothing
  // between them.
  float shrink =
      std::min({1.f, taken.x > 0 ? box.width / taken.x : 1.f, taken.y > 0 ? box.height / taken.y : 1.f});
  border *= std::max(0.f, shrink);
  Box uv = sprite.uv();
  Vec2 texel = uv.size() / sprite.rect.size();
  float x[] = {box.x, box.x + border.x, box.right() - border.z, box.right()};
  float y[] = {box.y, box.y + border.y, box.top() - border.w, box.top()};
  // The cuts in the picture use the unshrunk border, so a smaller corner still shows its whole
  // part of the sprite.
  float u[] = {uv.x, uv.x + sprite.border.x * texel.x, uv.right() - sprite.border.z * texel.x, uv.right()};
  float v[] = {uv.y, uv.y + sprite.border.y * texel.y, uv.top() - sprite.border.w * texel.y, uv.top()};
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j)
      addPart(mesh, {x[i], y[j], x[i + 1] - x[i], y[j + 1] - y[j]},
              {u[i], v[j], u[i + 1] - u[i], v[j + 1] - v[j]}, limit, color);
}

void fillTiled(Mesh& mesh, const Box& box, const Sprite& sprite, Color color) {
  // At least 1 on each axis, since the loops below would never end with a step of 0.
  Vec2 tile = glm::max(sprite.size(), Vec2(1));
  Box uv = sprite.uv();
  for (float y = 0; y < box.height; y += tile.y)
    for (float x = 0; x < box.width; x += tile.x) {
      // The last tile of a row or column is cut: a width of 250 with tiles of 100 ends in one 50
      // wide that shows half of the uv width.
      Vec2 shown = glm::min(tile, box.size() - Vec2(x, y));
      Vec2 part = shown / tile;
      mesh.addQuad({box.x + x, box.y + y, shown.x, shown.y},
                   {uv.x, uv.y, uv.width * part.x, uv.height * part.y}, color);
    }
}

}  // namespace

void Image::setSprite(std::shared_ptr<Sprite> sprite) {
  if (sprite == sprite_) return;
  sprite_ = std::move(sprite);
  markAll();
}

Image::Type Image::type() const {
  if (type_ != Type::Auto) return type_;
  // This comes before the border test, so a partly filled sprite with a border counts as Filled;
  // populate still draws it in nine parts unless the fill is radial.
  if (amount_ < 1) return Type::Filled;
  return sprite_ && sprite_->border != Vec4(0) ? Type::Sliced : Type::Simple;
}

void Image::setType(Type type) {
  if (type_ == type) return;
  type_ = type;
  markVertices();
}

void Image::setFill(Fill fill) {
  fill_ = fill;
  markVertices();
}

void Image::setFillAmount(float amount) {
  // NaN would pass through clamp and never equal the stored amount, so anything that isn't finite
  // becomes 0.
  amount = std::isfinite(amount) ? std::clamp(amount, 0.f, 1.f) : 0.f;
  // The type is compared too, because an Auto image that is given the amount it already has must
  // still become a filled one.
  if (amount_ == amount && type_ == Type::Filled) return;
  amount_ = amount, type_ = Type::Filled;
  markVertices();
}

void Image::setKeepsAspect(bool keep) {
  keepAspect_ = keep;
  markVertices();
}

void Image::setNativeSize() {
  if (!sprite_ || !node().rect()) return;
  node().rect()->setWidth(sprite_->size().x);
  node().rect()->setHeight(sprite_->size().y);
}

const Texture* Image::texture() const { return sprite_ ? sprite_->texture().get() : nullptr; }

float Image::preferredSize(int axis) const {
  if (!sprite_) return 0;
  // Sliced and tiled images ask only for the room of their borders: 10 and 10 at scale 2 give 10.
  if (type() == Type::Simple || type() == Type::Filled) return sprite_->size()[axis];
  return (axis ? sprite_->border.y + sprite_->border.w : sprite_->border.x + sprite_->border.z) /
         sprite_->scale;
}

void Image::populate(Mesh& mesh) {
  Rect* rect = node().rect();
  if (!rect) return;
  Box shape = rect->box();
  if (keepAspect_ && sprite_ && sprite_->size().x > 0 && sprite_->size().y > 0) {
    // The smaller ratio makes the sprite fit both ways: 100 by 50 in 200 by 200 is scaled by 2 to
    // 200 by 100. The spare 100 is split by the pivot, so 0.5 leaves 50 below.
    Vec2 size = sprite_->size() * std::min(shape.width / sprite_->size().x, shape.height / sprite_->size().y);
    Vec2 corner = Vec2(shape.x, shape.y) + (shape.size() - size) * rect->pivotPoint();
    shape = {corner.x, corner.y, size.x, size.y};
  }
  Type type = this->type();
  // Tiles fill the shape itself, without the margin. With no sprite there is nothing to repeat,
  // and a plain rectangle follows below.
  if (type == Type::Tiled && sprite_) return fillTiled(mesh, shape, *sprite_, color());

  bool sliced = sprite_ && sprite_->border != Vec4(0) && type != Type::Simple;
  Box box = sprite_ ? withMargin(shape, *sprite_, sliced) : shape,
      uv = sprite_ ? sprite_->uv() : Box{0, 0, 1, 1};
  Box limit = box;
  if (type == Type::Filled) {
    if (fill_ == Fill::Radial || fill_ == Fill::RadialBack)
      return fillSlice(mesh, box, uv, color(), amount_, fill_ == Fill::RadialBack);
    limit = filledPart(fill_, amount_, shape, box);
    if (sliced && amount_ > 0 && amount_ < 1) {
      // The end of a gauge keeps its shape: what is drawn is shorter, and cut only while it is too short for
      // that.
      int axis = fill_ >= Fill::Bottom;
      // The margin lies outside the shape, so only the rest of the border takes up length inside
      // it.
      Vec4 edges = (sprite_->border - sprite_->margin) / sprite_->scale;
      float whole = shape.size()[axis], least = std::min(whole, axis ? edges.y + edges.w : edges.x + edges.z);
      // With a whole of 100 and edges of 20, an amount of 0.5 gives a length of 50, and 0.1 gives
      // 20, the shortest at which the ends aren't squeezed.
      float length = std::max(whole * amount_, least), skipped = whole - length;
      bool fromEnd = fill_ == Fill::Right || fill_ == Fill::Top;
      (axis ? shape.height : shape.width) = length;
      // A fill from the right or top keeps that end in place, so the shortened shape moves up by
      // what was skipped.
      if (fromEnd) (axis ? shape.y : shape.x) += skipped;
      box = withMargin(shape, *sprite_, true);
      // At 0.5 the shorter box is shown in full. At 0.1 the limit from filledPart stays and cuts
      // the box of 20 down to 10.
      if (whole * amount_ >= least) limit = box;
    }
  }
  if (sliced)
    fillSliced(mesh, box, *sprite_, limit, color());
  else
    addPart(mesh, box, uv, limit, color());
}

// ---------------------------------------------------------------- RawImage

void RawImage::setTexture(std::shared_ptr<Texture> texture) {
  if (texture == texture_) return;
  texture_ = std::move(texture);
  markVertices();
}

void RawImage::setUvRect(Box rect) {
  uvRect_ = rect;
  markVertices();
}

void RawImage::setNativeSize() {
  if (!texture_ || !node().rect()) return;
  // Only the part shown counts: a texture 256 wide with a uv width of 0.5 gives 128.
  node().rect()->setWidth(static_cast<float>(texture_->width()) * uvRect_.width);
  node().rect()->setHeight(static_cast<float>(texture_->height()) * uvRect_.height);
}

void RawImage::populate(Mesh& mesh) {
  if (Rect* rect = node().rect()) mesh.addQuad(rect->box(), uvRect_, color());
}

}  // namespace platform
