#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/api/records/player.h"
#include "game/data/base_data_manager.h"
#include "platform/core/callback.h"
#include "platform/core/node.h"

namespace Vexa {

// A message over everything else, about the connection to the server. A button closes it, except for those
// that lead out of the game.
struct SystemMessage {
  // As the presets of Common::UI::Dialog::Button.
  enum class Buttons { OK, Title, RetryTitle, Store, TwitterTitle };
  std::string text;
  bool large = false;  // Dialog::Size::M, else S
  Buttons buttons = Buttons::OK;
  platform::Callback<int> pressed;  // gets the button's index
};

// What the game's data asks of the screens above it. Each does no harm until they have set it.
struct DataHooks {
  // Common::UI::Indicator: one holder more, and one less.
  std::function<void()> startWaiting = [] {}, stopWaiting = [] {};
  std::function<void(SystemMessage)> showMessage;  // until it is set, the log has the text
  // Scenes::Init::Scene::ReBoot
  std::function<void()> reboot = [] {};

  // Common::UI::Header::Manager: GetHomeHeader, AddHeadStatusCP, SetLocalNotification
  std::function<platform::Shared<HttpRequest::Home::SvHomeHeader>()> homeHeader = [] {
    return platform::Shared<HttpRequest::Home::SvHomeHeader>();
  };
  std::function<void(const platform::Shared<HttpRequest::User::SvCp>&)>
      addCp;  // until it is set, only stored
  std::function<void()> planNotifications = [] {};

  // Common::SDCharacter::SetSeverData. On the main thread, at the start of a frame.
  using ModelTable = MasterTable<int, HttpRequest::Minigame::SvMinigameModelBase>;
  std::function<void(const ModelTable&)> setModels = [](const ModelTable&) {};

  // Util::Sound::Player: initSoundPlayer and disporseSoundPlayer; and Transition::Manager::Initialize
  std::function<void(const platform::Ref<platform::Node>& parent)> startSound = [](auto&) {};
  std::function<void()> endSound = [] {};
  std::function<void()> startTransitions = [] {};
  // Asked in each frame from the start on; the first scene comes when it has ended.
  std::function<bool()> splashEnded = [] { return true; };

  DataHooks();
};
DataHooks& dataHooks();

}  // namespace Vexa
