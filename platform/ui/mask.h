#pragma once

#include "platform/core/component.h"
#include "platform/render/clip.h"

namespace platform {

// Shows what is below its object only inside the object's rectangle. Touches outside it meet nothing.
class RectMask : public Component {
 public:
  RectMask();
  // What is left of the area that the masks above let through.
  virtual Clip within(const Clip& outer) const;
  // Whether the graphic on the same object is drawn itself. Touches meet it either way.
  virtual bool showsGraphic() const { return true; }
  // Whether that graphic is masked as well.
  virtual bool clipsItself() const { return false; }
};

// Shows what is below its object only where the image on the same object is opaque. The picture is stretched
// over the whole rectangle.
class Mask final : public RectMask {
 public:
  MEMBERS(showGraphic)

  bool showsGraphic() const override { return showGraphic_; }
  void setShowsGraphic(bool shows) { showGraphic_ = shows; }

  Clip within(const Clip& outer) const override;

 private:
  bool showGraphic_ = true;
};

}  // namespace platform
