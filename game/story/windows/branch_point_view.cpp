/*
 * Puts up the mark of a branch, starts its entry animation and lets the animation's end remove it.
 */
#include "game/story/windows/branch_point_view.h"

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"

KNOWN(Vexa::Scenes::Drama::BranchPointView)

namespace Vexa::Scenes::Drama {

platform::Ref<BranchPointView> BranchPointView::Create(const platform::Ref<platform::Node>& root,
                                                       const std::string& group) {
  auto mark = QRVFW::uGUI::Manager::Create<BranchPointView>("Prefabs/UI/Adv/ui_adv_branch_point",
                                                            {.root = root, .group = group});
  if (!mark) return {};
  mark->animator->setTrigger("Entry_Trigger");
  // Whatever number the event brings, the whole node goes, so callers needn't close it.
  Vexa::Common::Animation::EventReceiver::Of(mark->animator)->onEnd = {
      mark.get(), [mark](int) { mark->node().remove(); }};
  return mark;
}

}  // namespace Vexa::Scenes::Drama
