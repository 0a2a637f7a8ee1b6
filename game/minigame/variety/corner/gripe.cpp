/*
 * Blinks one thought bubble: hidden for the first two seconds, then shown and hidden in turn.
 * update keeps the time and calls SetText only when the bubble appears, so place and words stay
 * put while it can be read.
 */
#include "game/minigame/variety/corner/gripe.h"

#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::IdolGripeManager)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

const std::string IdolGripe::IdolGripeText[3] = {
    "（ど、どうすればいいの…！？）", "（プロデューサー！ ヘルプ！）", "（オレ、アドリブ苦手なんだよぉ…）"};

const std::string& IdolGripe::GetIdolGripeText() { return IdolGripeText[platform::Random::range(0, 3)]; }

void IdolGripeManager::OnInitialize(const platform::Ref<MG02CharaManager>& idols,
                                    const std::vector<int>& slots) {
  charaManager = idols;
  charaList = slots;
  visible = false;
  balloon->setActive(false);
  time = 0;
}

void IdolGripeManager::update() {
  time += platform::Clock::delta();
  if (time < CHANGE_TIME) return;
  visible = !visible;
  balloon->setActive(visible);
  if (visible) SetText();
  time = 0;
}

void IdolGripeManager::SetText() {
  int idols = static_cast<int>(charaList.size());
  // Two idols give 1 or 2, Left or Right; a third could give 3, which is past BalloonPosition.
  int place = idols <= 1 ? 0 : 1 + platform::Random::range(0, idols);
  // Above who stands at the edge it stays on the screen, and only its tail is hers.
  constexpr float kReach = 435;
  balloon->setPosition(positionList.at(place)->position());
  auto at = balloon->localPosition();
  // An idol at 520 gets the bubble at 435 and the tail 85 to its right, so it still points at her;
  // within the reach the tail stays at 0.
  float inside = std::clamp(at.x, -kReach, kReach);
  balloon->setLocalPosition({inside, at.y, at.z});
  auto tail = balloon->find("tail");
  tail->setLocalPosition({at.x - inside, tail->localPosition().y, 0});
  gripe->setText(IdolGripe::GetIdolGripeText());
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
