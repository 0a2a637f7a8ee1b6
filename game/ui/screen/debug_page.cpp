/*
 * Puts one template on screen at scene start, with a child named "leave", and removes it with the
 * scene. Another start keeps a page that is still there.
 */
#include "game/ui/screen/debug_page.h"

#include "game/common/camera_registry.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes {

void DebugPage::OnStartScene() {
  constexpr int kBehind = -1000;
  if (page_) return;
  page_ = platform::Templates::create(path_);
  platform::Templates::create("Prefabs/Scenes/Debug/Back", page_)->setName("leave");
  Util::Cam::Manager::AttachCanvasCamera(page_, "UICamera", kBehind);
}

void DebugPage::OnDestroyScene() {
  if (page_) page_->remove();
}

}  // namespace Vexa::Scenes
