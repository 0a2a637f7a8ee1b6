#pragma once

#include "framework/http/define.h"
#include "game/api/player/menu.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::Tutorial {

// How far the player has come with the first run, and which guides they have seen. Screens ask before they
// show a guide:
//   if (Manager::CheckTutorialStatus(TutorialFlagDef::FREE_WINDOW_DRESS) == 0) ...
class Manager {
 public:
  using Flags = HttpRequest::Records<HttpRequest::Tutorial::SvTutorialFlag>;
  static constexpr int kSeen = 999;

  // The flags, as the last login got them. Until then all count as done.
  static inline std::shared_ptr<HttpRequest::Tutorial::TutorialStatusResponse> tutorial_status;
  // The step of the first run that is being played; 0 when there is none.
  static inline int NowTutorialID = 0;

  // 0: not done. During the first run every guide counts as seen.
  static int CheckTutorialStatus(int flag);
  // What a reply brings along.
  static void UpdateFromServer(const Flags& changed);
  // Tells the server. `done` is called once it has agreed, `failed` when it has refused.
  static void RequestTutorialClear(int flag, platform::Callback<> done, int value = 1,
                                   platform::Callback<> failed = {});
  // Finds the next step of the first run, and goes there when `changeScene` is set. False when it is over.
  static bool ChangeNextTutorialScene(bool changeScene);
  static bool IsTutorial();

 private:
  static void SetTutorialStatus(int flag, int value);
};

}  // namespace Vexa::Scenes::Tutorial
