#pragma once

#include <memory>
#include <span>
#include <string>

#include "platform/render/clip.h"
#include "platform/render/vertex.h"

namespace platform {

class Camera;
class Material;
class Shape;
class Texture;

// Draws what a camera's drawers hand over, in that order. Graphics that follow one another with the same
// material share a draw call, up to eight textures in each.
class Renderer {
 public:
  // Triangles in the world. No texture stands for plain white, no material for the default one; both must
  // live until the frame has been drawn.
  static void draw(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                   const Clip& clip = {});
  // The same without a copy: room for `count` vertices, to be filled before the next call.
  static std::span<Vertex> add(const Texture* texture, const Material* material, std::size_t count,
                               const Clip& clip = {});
  // Draws what has been collected. For drawers that call the graphics library themselves.
  static void flush();

  // A part of a shape, painted by the material's shader. `boneRows` place it in the world: the first three
  // rows of a matrix for each bone, up to 32; the object's own when it has no bones. With an outline, in
  // pixels, it draws nothing but that.
  static void draw(const Shape& shape, int part, const Material& material, std::span<const Vec4> boneRows,
                   float outline = 0);
  // What is drawn in between becomes one picture with smooth edges and a depth of its own. It is laid in by
  // endPicture: cut by the clip, faded as a whole. `reach` are balls that hold all of it; w is the radius.
  static void beginPicture(std::span<const Vec4> reach);
  static void endPicture(const Clip& clip = {}, std::uint32_t color = 0xFFFFFFFF);
  // Ends one that covers all of it, without laying it in: it can be read until the next one begins.
  static const Texture& takePicture();
  // Whether the edges of shapes would be jagged where the present camera draws: on the screen itself.
  static bool hasHardEdges();
  // Whether solid shapes hide what is drawn from now on. It never hides anything itself.
  static void setHidden(bool hidden);
  // Until the camera has drawn: the picture's opacity isn't needed, so solid shapes write into it how little
  // they shine
  // (`float matte`), and see-through ones leave it.
  static void setMatte(float matte);
  // What shaders of shapes read as `vec3 toLight`, `vec3 lightColor` and `vec4 backLight`.
  static void setLight(Vec3 toLight, Vec3 color, Vec4 back = Vec4(0));

  // Covers `into`, or all that the present camera fills when there is none, with a picture painted by the
  // material; what was there is gone. For use while a camera draws, or right before or after.
  static void pass(const Texture& from, const Material& material, const Texture* into = nullptr);
  // Lays a picture over the screen, whatever the present camera fills.
  static void show(const Texture& from, const Material& material);
  // Makes a target empty, its depth as well.
  static void clear(const Texture& target);
  // What has been drawn into one target hides what will be drawn into the other, whatever its size.
  static void copyDepth(const Texture& from, const Texture& into);
  // Draws once more what `seen` shows, into the target of `copy` and as that one stands. Each shader NAME
  // gives way to REPLACEMENT/NAME; graphics for which there is none are left out. For use right after `seen`
  // has drawn, or right before. Only `part` of the copy is needed, 0 to 1.
  static void redraw(const Camera& seen, Camera& copy, const std::string& replacement,
                     const Box& part = {0, 0, 1, 1});
  // Whether the present camera's picture may show something of these balls; w is the radius.
  static bool isSeen(std::span<const Vec4> reach);
  // Copies what the present camera fills. `into` becomes a target of that size divided by `shrink`.
  static void copyDrawn(std::shared_ptr<Texture>& into, int shrink = 1);

  struct Counts {
    int drawCalls = 0, vertices = 0;
  };
  // Of the last frame that was drawn.
  static Counts counts();
};

}  // namespace platform
