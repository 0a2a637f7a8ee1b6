#pragma once

#include <functional>

#include "framework/scene/page.h"

namespace Vexa::Scenes::Init {

// The first scene of every start, without anything to see: it finds out where the game's server is, fetches
// the addresses of its pages, and goes on to the title.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Boot, SelectServer)

  // Starts the game anew without leaving it, from anywhere: drops what is under way and all that was loaded.
  // The login, the settings and the files on the device stay.
  static void ReBoot();
  // Set before the first start, it is all that the player gets to see: why the game can't be played.
  static inline std::string Problem;
  // The next start lets a developer choose the server first.
  static inline bool SelectsServer = false;
  // Ends the mini-game that is being played. The mini-games set it.
  static inline std::function<void()> EndMiniGame = [] {};
  // The number of the present start. What belongs to an earlier one, and still comes, is dropped.
  static int Number() { return number_; }

  void OnInitScene() override;
  void OnDestroyScene() override;
  void Boot_Init();
  void SelectServer_Init();

 private:
  void connectTo(const std::string& server);
  void GetUrl();
  void PreLoad();
  static void enterTitle();
  static void askAgain(const std::string& message);
  static void tellProblem();

  static inline int number_ = 0;
  QRVFW::Scene::PageMode<State> mode_{*this};
};

}  // namespace Vexa::Scenes::Init
