/*
 * Starts an icon bar with an empty idol manager, and shows five cut-ins one after the other.
 */
#include "game/minigame/common/viewer/test_buttons.h"

KNOWN(Test::MGTestCharaIcon)
KNOWN(Test::MGTestCutIN)

namespace Test {

void MGTestCharaIcon::start() {
  auto nobody = node().add<Vexa::Scenes::MiniGame::Common::MGCharaManager>();
  mMGCharaIconManager->Initializ(nobody, mMiniGameNo, {}, 1);
}

platform::Routine MGTestCutIN::showAll() {
  constexpr int kBanners = 5;
  constexpr float kApart = 0.25f;
  // Points are reused in turn: two of them serve as 0, 1, 0, 1, 0. Without points nothing is
  // copied.
  for (std::size_t i = 0; i < kBanners && !mPoint.empty(); ++i) {
    platform::Node::copy(_CutinPfb, mPoint[i % mPoint.size()]);
    co_yield platform::Wait{.seconds = kApart};
  }
}

}  // namespace Test
