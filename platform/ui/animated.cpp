#include "platform/animation/properties.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace platform {
namespace {

// What animations can change on UI objects besides their place.
const bool kProperties = [] {
  // The opacity of the object with all below it.
  addAnimatedProperty("alpha", [](Node& node) {
    Ref<CanvasGroup> group = node.component<CanvasGroup>();
    if (!group) group = node.add<CanvasGroup>();
    return AnimatedValue{[group] { return group->alpha(); },
                         [group](float value) { group->setAlpha(value); }};
  });
  addAnimatedProperty("fill", [](Node& node) {
    Ref<Image> image = node.component<Image>();
    return AnimatedValue{[image] { return image ? image->fillAmount() : 0.f; },
                         [image](float value) {
                           if (image) image->setFillAmount(value);
                         }};
  });
  return true;
}();

}  // namespace
}  // namespace platform
