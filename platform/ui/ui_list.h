#pragma once

#include <vector>

#include "platform/core/node.h"
#include "platform/render/clip.h"
#include "platform/ui/events.h"
#include "platform/ui/graphic.h"

namespace platform {

class Canvas;
class CanvasGroup;
class Camera;
class LayoutController;
class RectMask;

// All visible UI objects in flat lists, made anew only when the tree or an order has changed, and what a
// frame does with them.
class UiList {
 public:
  static UiList& instance();

  // Sizes, layouts and meshes: what the frame does in its layout phase.
  void update();
  // Hands the graphics that a camera shows to the renderer, lowest order first.
  void draw(const Camera& camera);
  // Everything touchable under a point of the screen, topmost first.
  std::vector<Hit> hitTest(Vec2 screenPoint);

 private:
  // Indexes into the lists below; -1 stands for none.
  struct Above {
    Canvas* canvas = nullptr;
    Camera* camera = nullptr;
    int order = 0, group = -1, mask = -1;
  };
  struct Place {
    Node* node;
    std::uint32_t version;
  };
  struct Group {
    CanvasGroup* group;
    int above;
    float alpha;  // all above included, as of this frame
    bool catches;
  };
  struct Masked {
    RectMask* mask;
    int above;
    Clip area;
  };
  struct Shown {
    Graphic* graphic;
    RectMask* mask;  // on the same object
    Above above;
  };

  void refresh();
  void collect(Node& node, Above above);
  bool tellResizes();
  bool layOut();
  // Takes what canvas groups and masks leave of everything below them now.
  void refreshAbove();
  bool isSeenBy(const Shown& shown, const Camera& camera) const;
  bool isDrawn(const Shown& shown, const Camera& camera) const;
  float opacityOf(const Shown& shown) const;
  Clip areaOf(const Shown& shown) const;
  std::uint32_t tintOf(const Shown& shown) const;
  bool isLike(const Shown& a, const Shown& b) const;
  void drawMesh(const Shown& shown) const;
  void drawBody(const Shown& shown, Graphic::Pass pass, const Camera& camera);
  void drawWorld(const Camera& camera);
  void drawPicture(const Camera& camera);

  std::uint32_t version_ = 0;
  Camera* mainCamera_ = nullptr;
  bool filled_ = false, updating_ = false;
  std::vector<Place> places_;
  std::vector<Group> groups_;
  std::vector<Masked> masks_;
  std::vector<Shown> shown_;
  std::size_t inWorld_ = 0;           // so many of them come first: they stand outside of canvases
  std::vector<const Shown*> bodies_;  // that follow one another and become one picture
  std::vector<LayoutController*> layouts_;
};

}  // namespace platform
