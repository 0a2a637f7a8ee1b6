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
  int place = idols <= 1 ? 0 : 1 + platform::Random::range(0, idols);
  balloon->setPosition(positionList.at(place)->position());
  gripe->setText(IdolGripe::GetIdolGripeText());
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
