/*
 * Counts a timer down to zero on screen, and copies idols into a row of places.
 */
#include "game/minigame/drama/filming/climax/widgets.h"

#include "game/minigame/common/mg_context.h"
#include "platform/core/clock.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::Timer)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

void Timer::OnUpdate() {
  if (IsFinish) return;
  // Clamping makes the comparison below exact: 0.02 left and a frame of 0.03 give 0, not -0.01.
  timer = std::max(timer - platform::Clock::delta(), 0.f);
  IsFinish = timer == 0;
  timerText->setText(platform::format("残り {0:f2} 秒", timer));
}

void CharData::LoadCharcter(int position, std::vector<CharData>* list) {
  constexpr std::array<float, 5> kPlaces{0, -1, 1, -2, 2};
  auto idol = MGContext::data().SDCharaData()[position];
  if (!idol) return;
  auto copy = platform::Node::copy(&idol->node());
  mCharaManager = copy->component<Vexa::Common::SDCharacter>();
  // Position 3 stands at x = -2; from position 5 on, the double isn't moved.
  if (position < std::ssize(kPlaces)) copy->setPosition({kPlaces[position], 0, 0});
  if (list) list->push_back(*this);
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
