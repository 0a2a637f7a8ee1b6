#pragma once

#include "platform/ui/graphic.h"

namespace platform {

// A soft dark spot on the ground: flat on its object's x and z, round when its scale is. It hides nothing and
// lies on floors that are solid bodies.
class BlobShadow final : public Graphic {
 public:
  BlobShadow();
  MEMBERS_AFTER(Graphic, size, shade, under)

  float size() const { return size_; }  // from the middle to the edge
  void setSize(float size) { size_ = size; }
  void setShade(Color shade) { shade_ = shade; }
  // What it stays below; it shrinks as that leaves the ground. None: it stays where it is.
  void setUnder(const Ref<Node>& object) { under_ = object; }

  void lateUpdate() override;
  void populate(Mesh&) override {}
  bool hasBody() const override { return true; }
  void drawBody(Pass pass, const Camera& camera) override;
  void tellReach(std::vector<Vec4>& places) const override;

 private:
  float size_ = 0.1f;
  Color shade_{0.12f, 0.1f, 0.2f, 0.4f};
  Ref<Node> under_;
  float ground_ = -1;  // how high the object was at rest
};

}  // namespace platform
