#pragma once

#include <memory>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/core/math.h"
#include "platform/ui/mesh.h"

namespace platform {

class Camera;
class Material;
class Texture;

// Content names a shader; all that name the same one share a material.
bool fromText(std::shared_ptr<Material>& material, std::string_view shader);

// A ball, w is the radius, as an object's matrix moves it.
Vec4 moved(const Vec4& ball, const Mat4& matrix);

// Whatever a canvas shows. Its mesh is built in the object's own coordinates when something has marked it,
// passes the mesh effects on the same object in their order, and is kept.
class Graphic : public Component {
 public:
  Graphic();
  ~Graphic() override;
  MEMBERS(color, touchable, material)

  Color color() const { return color_; }
  void setColor(Color color);
  // Whether touches can meet it.
  bool touchable() const { return touchable_; }
  void setTouchable(bool touchable) { touchable_ = touchable; }
  // None stands for the default material.
  const std::shared_ptr<Material>& material() const { return material_; }
  void setMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }
  // What its mesh is painted with; null is plain white.
  virtual const Texture* texture() const { return nullptr; }

  // The mesh must be built anew. Calls `onMeshDirty` first, which may change the graphic.
  void markVertices();
  // The same, and what lays it out must look at its size again.
  void markAll();
  Event<> onMeshDirty;

  // Whether the mesh no longer fits the texture, though nobody marked it.
  virtual bool isOutdated() const { return false; }

  // Builds the mesh: triangles in the object's own coordinates.
  virtual void populate(Mesh& mesh) = 0;
  // Looks at the finished mesh, effects included.
  virtual void meshBuilt([[maybe_unused]] const Mesh& mesh) {}
  // Whether a touch at this point of the screen, inside the rectangle, meets the graphic.
  virtual bool isTouchValid([[maybe_unused]] Vec2 screenPoint, [[maybe_unused]] const Camera* camera) const {
    return true;
  }
  // The size that it would like to have on an axis (0 is x); less than 0: it doesn't mind.
  virtual float preferredSize([[maybe_unused]] int axis) const { return -1; }

  // Where it stands among the canvases. Particles have an order of their own.
  virtual int orderIn(int canvasOrder) const { return canvasOrder; }

  // Bodies have no mesh here but draw themselves, by Renderer::draw with a shape. Opaque parts come first and
  // hide what lies behind them; see-through ones come from far to near with all other graphics, and hide
  // nothing. In a canvas, and while it fades, all of it becomes one picture first.
  enum class Pass { Opaque, SeeThrough };
  virtual bool hasBody() const { return false; }
  virtual void drawBody(Pass, const Camera&) {}
  // Adds balls that hold all of it, a body or the mesh: places in the world, w is the radius.
  virtual void tellReach(std::vector<Vec4>& places) const;

  // The finished mesh, effects included.
  const Mesh& mesh();

 private:
  Color color_;
  bool touchable_ = true;
  std::shared_ptr<Material> material_;
  bool meshDirty_ = true;
  Mesh mesh_;
  Vec4 reach_{0};  // the ball around the mesh
};

// Changes the mesh of the graphic on the same object after it was built.
class MeshEffect : public Component {
 public:
  MeshEffect();
  virtual void modify(Mesh& mesh) = 0;

  // The graphic on the same object; none when there is none.
  Ref<Graphic> graphic() const;
  // Has the mesh built anew.
  void refresh();
  void enable() override { refresh(); }
  void disable() override { refresh(); }
};

// Draws nothing and catches touches.
class TouchArea final : public Graphic {
 public:
  void populate(Mesh&) override {}
};

}  // namespace platform
