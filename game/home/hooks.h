#pragma once

#include <functional>

#include "framework/scene/argument.h"
#include "game/api/play/script.h"
#include "game/api/player/home.h"
#include "game/data/card_data.h"

namespace Vexa::Scenes::Home {

// The screens that the home screen opens. Until one is set, it answers at once, as if the player had closed
// it.
struct Hooks {
  using Closed = platform::Callback<>;

  // ---- Common::UI::LoginBonus: Regular, Birth and Universal, one at a time. The second call removes the one
  // that still shows when the scene ends.
  enum class BonusCard { Regular, Birth, Universal };
  std::function<void(BonusCard, const ::HttpRequest::Home::SvLoginBonus&,
                     const platform::Shared<::HttpRequest::Home::SvAddLoginBonus>&, Closed)>
      openLoginBonus = [](auto, auto&, auto&, auto closed) { closed(); };
  std::function<void()> closeLoginBonus = [] {};

  // ---- Scenes::MiniGame::Restart
  std::function<void(platform::Callback<> resume, Closed)> openMiniGameRestart = [](auto, auto closed) {
    closed();
  };
  // ---- Scenes::PresentBox; tells whether something was received.
  std::function<void(platform::Callback<bool> closed)> openPresents = [](auto closed) { closed(false); };

  // ---- the story that begins by itself, "DramaLoading"
  std::function<void(const std::shared_ptr<::HttpRequest::Script::ScriptResponse>&)> playStory = [](auto&) {};

  // ---- what the profile gets to open the page of the favourite photos
  std::function<QRVFW::Scene::Argument()> favouritePhotos = [] { return QRVFW::Scene::Argument(); };
};
Hooks& hooks();

}  // namespace Vexa::Scenes::Home
