#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/deck/deck_data.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

class MGDeckManager;

// The screen before a mini-game: who goes on stage, with which skills and items. It is entered from a chapter
// or from the choice of a game with a new deck, or for an interrupted play, whose deck is settled.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)
  static constexpr const char* GroupName = "MGDeckScene";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init() {}
  void Load_Proc() { mode_.set(State::DataInit); }
  void DataInit_Init();

 private:
  void begin();
  void createLayers();
  void newDeck();
  void deckCame(const platform::Shared<MinigameDeckSelectResponse>& reply);
  void askRestart();
  void toItems();
  void createHeader();
  void back();
  void toGame();
  void expired();
  static void noDeck(const std::string& message);
  static void leaveWithoutDeck();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<MGDeckManager> deckManager;
  platform::Ref<Vexa::Common::UI::SystemBG::View> bg;
  Once onStartSceneOnce;
  bool isLeaving_ = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck
