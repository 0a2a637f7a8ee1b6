#pragma once

#include "game/minigame/variety/appeal/requests.h"

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

// The catching game: brings together the idols, their row, and what falls.
class AppealChanceManager final : public platform::Component {
 public:
  FIELDS(charaController, itemManager, devSlider)
  void OnInitialize(const platform::Ref<MG02CharaManager>& idols,
                    const platform::Ref<CharaList::MG02CharaFrameList>& frames, int count,
                    const platform::Ref<platform::Node>& playArea);
  bool OnFinish() const { return isFinish; }
  const platform::Ref<MG02CharaController>& GetCharaController() const { return charaController; }
  const Item::ItemManager& Requests() const { return *itemManager; }
  bool GetTimeStop() const { return isTimeStop; }
  // A wish stops the time, until the idol has done what the fan wants to see.
  void OnCaught(int wish, int frame, bool isSpecial);
  void CheckCharaAnimStart(int animationId);

  platform::Ref<CharaList::MG02CharaFrameList> charaFrameList;

  void update() override;

 private:
  bool isAnswering() const;
  platform::Routine answer(std::shared_ptr<MG02CharacterData> idol);

  platform::Ref<MG02CharaController> charaController;
  platform::Ref<Item::ItemManager> itemManager;
  platform::Ref<platform::Slider> devSlider;
  platform::Ref<MG02CharaManager> charaManager;
  int animCharaIndex = -1, animId = -1, charaNum = 0;
  bool isTimeStop = false, isFinish = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
