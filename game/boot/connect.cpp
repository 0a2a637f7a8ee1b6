/*
 * Hands the data layer the functions by which it reaches the indicator, the dialogs, the restart,
 * the sound and the transitions, so that it needn't include them. Nobody calls this code:
 * initialising kConnected runs it, so it works just by being linked into the program.
 */
#include "game/boot/init_scene.h"
#include "game/common/sound.h"
#include "game/common/transition.h"
#include "game/data/hooks.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/indicator.h"

// What the game's data asks of the screens above it.

namespace Vexa {

namespace {

using Scenes::Dialog::Button;

// A value without a case of its own gets a single OK, so a new kind of buttons needs a line here
// to look different.
Button::List buttonsOf(SystemMessage::Buttons buttons) {
  switch (buttons) {
    case SystemMessage::Buttons::Title: return Button::Title();
    case SystemMessage::Buttons::RetryTitle: return Button::RetryTitle();
    case SystemMessage::Buttons::Store: return Button::Store();
    case SystemMessage::Buttons::TwitterTitle: return Button::TwitterTitle();
    default: return Button::OK();
  }
}

void showMessage(SystemMessage message) {
  using namespace Scenes::Dialog;
  Open({.msg = message.text,
        .size = message.large ? Size::M : Size::S,
        .closed = message.pressed,
        .buttons = buttonsOf(message.buttons)});
}

const bool kConnected = [] {
  using Common::UI::Indicator;
  DataHooks& hooks = dataHooks();
  hooks.startWaiting = Indicator::StartView;
  hooks.stopWaiting = Indicator::StopView;
  hooks.showMessage = showMessage;
  hooks.reboot = Scenes::Init::Scene::ReBoot;
  hooks.startSound = Util::Sound::Player::initSoundPlayer;
  hooks.endSound = Util::Sound::Player::disporseSoundPlayer;
  hooks.startTransitions = Transition::Manager::Initialize;
  return true;
}();

}  // namespace

}  // namespace Vexa
