#pragma once

#include <functional>

#include "framework/scene/argument.h"
#include "game/api/play/script.h"
#include "game/api/player/home.h"
#include "game/data/card_data.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Home {

// The screens that the home screen opens. Until one is set, it answers at once, as if the player had closed
// it.
struct Hooks {
  using Closed = platform::Callback<>;
  // Windows that are still open when the scene ends are disposed. A function that opens none returns none.
  using Window = platform::Ref<Common::UI::BaseWindow::ContentViewBase>;

  // ---- Common::UI::LoginBonus: Regular, Birth and Universal; in the group "HomeTop", which is cleared
  enum class BonusCard { Regular, Birth, Universal };
  std::function<Window(BonusCard, const ::HttpRequest::Home::SvLoginBonus&,
                       const platform::Shared<::HttpRequest::Home::SvAddLoginBonus>&, Closed)>
      openLoginBonus = [](auto, auto&, auto&, auto closed) { return closed(), Window(); };

  // ---- Scenes::MiniGame::Restart
  std::function<void(platform::Callback<> resume, Closed)> openMiniGameRestart = [](auto, auto closed) {
    closed();
  };
  // ---- Scenes::PresentBox; tells whether something was received. Until it is set, its button is closed.
  std::function<void(platform::Callback<bool> closed)> openPresents;

  // ---- the story that begins by itself, "DramaLoading"
  std::function<void(const std::shared_ptr<::HttpRequest::Script::ScriptResponse>&)> playStory = [](auto&) {};

  // ---- what these scenes get: all chapter categories; the page of the favourite photos
  std::function<QRVFW::Scene::Argument()> chapterCategories = [] { return QRVFW::Scene::Argument(); };
  std::function<QRVFW::Scene::Argument()> favouritePhotos = [] { return QRVFW::Scene::Argument(); };
};
Hooks& hooks();

}  // namespace Vexa::Scenes::Home
