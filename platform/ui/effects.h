#pragma once

#include "platform/ui/graphic.h"

namespace platform {

// Draws the mesh once more, moved and in another colour, below itself.
class Shadow : public MeshEffect {
 public:
  MEMBERS(color, distance, useAlpha)

  Color color() const { return color_; }
  void setColor(Color color) { color_ = color, refresh(); }
  Vec2 distance() const { return distance_; }
  void setDistance(Vec2 distance) { distance_ = distance, refresh(); }
  // Whether the shadow fades with the graphic's own opacity.
  bool usesAlpha() const { return useAlpha_; }
  void setUsesAlpha(bool uses) { useAlpha_ = uses, refresh(); }

  void modify(Mesh& mesh) override;

 protected:
  // Appends the vertices from `begin` to `end` unchanged; those in the old place become the copy, moved and
  // coloured. What was appended is the next range.
  void addCopy(Mesh& mesh, std::size_t begin, std::size_t end, Color color, Vec2 offset) const;

  Color color_{0, 0, 0, 0.5f};
  Vec2 distance_{1, -1};
  bool useAlpha_ = true;
};

// Copies in all directions, so that the mesh has an edge.
class Outline : public Shadow {
 public:
  void modify(Mesh& mesh) override;
};

}  // namespace platform
