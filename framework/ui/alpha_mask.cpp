/*
 * Clips nodes by a texture. An item hands the question on to its mask, which builds the clip from
 * its node's current matrix and box, inside the outer clip.
 */
#include "framework/ui/alpha_mask.h"

#include "platform/core/rect.h"

KNOWN(QRVFW::uGUI::AlphaMask)
KNOWN(QRVFW::uGUI::AlphaMaskItem)

namespace QRVFW::uGUI {

using platform::Clip;

void AlphaMask::Apply(platform::Node& item) {
  auto masked = item.component<AlphaMaskItem>();
  if (!masked) masked = item.add<AlphaMaskItem>();
  masked->SetAlphaMask(this);
}

Clip AlphaMask::within(const Clip& outer) const {
  if (!texture) return outer;
  return {node().matrix(), node().rect()->box(), texture.get(), {0, 0, 1, 1}, outer};
}

void AlphaMaskItem::start() {
  // A mask given through Apply is kept.
  if (!alphaMask) alphaMask = componentAbove<AlphaMask>();
}

Clip AlphaMaskItem::within(const Clip& outer) const { return alphaMask ? alphaMask->within(outer) : outer; }

}  // namespace QRVFW::uGUI
