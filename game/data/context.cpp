/*
 * Sets up the game on the boot object and holds what outlives single scenes. Waking sets the
 * device, the sound and the flavour and finds the input components; start() then prepares the
 * scenes and runs two routines side by side, one that waits for the splash and one that plays the
 * title call. The touch lock is a count with a list of timed releases that update() runs down, and
 * pause() uses the same lock while the app is away.
 */
#include "game/data/context.h"

#include "framework/core/build_info.h"
#include "framework/scene/manager.h"
#include "framework/services/bellu_manager.h"
#include "framework/services/fox_util.h"
#include "framework/sound/se_player.h"
#include "framework/sound/voice_player.h"
#include "game/data/hooks.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/input/input.h"
#include "platform/services/sharing.h"
#include "platform/values/random.h"

KNOWN(Vexa::Context)

namespace Vexa {

using platform::Routine;
using platform::Wait;

namespace {

DataManager data_;
// Asked anew at each call, so a login or a reset shows at once; without a user it is an empty
// player.
FoxUtil::Player player() {
  auto& user = data_.userdata().userData;
  return user ? FoxUtil::Player{user->user_id, user->lv} : FoxUtil::Player();
}
// Runs while the program's statics are set up, so the data is cleared at a loop reset even if no
// Context was ever made.
const bool kJoined = (platform::Loop::atReset([] {
                        data_.Clear();
                        Context::isYelkEnable = false;
                        Context::local_notif_badge_count = 0;
                      }),
                      FoxUtil::hooks().player = player, true);

}  // namespace

DataManager& Context::data() { return data_; }

// ---------------------------------------------------------------- the start of the game

void Context::OnSingletonAwake() {
  platform::Clock::setTargetFrameRate(30);
  platform::Input::setMultiTouch(false);
  dataHooks().startSound(&node());
  QRVFW::CRI::Sound::SE::Player::AddCueSheet("SE", true);
  // Any other package id, also an empty one, counts as development.
  bool isProduct = BundleVersion::GetBundleIdentifier() == BUNDLE_ID_JP_PRO;
  romType_ = isProduct ? RomType::ProductJA : RomType::DevelopmentJA;

  // Where earlier versions kept their downloads.
  if (platform::Files::remove(platform::Folders::persistent() / "AssetBundle"))
    platform::Log::warning("the old downloads can't be removed");

  // Both may be missing; switchInput() then only remembers the state.
  event_system = componentBelow<platform::EventSystem>(true);
  input_module = componentBelow<platform::InputModule>(true);
}

void Context::start() {
  // Has to come before the splash routine, which boots a scene through the manager.
  QRVFW::Scene::Manager::Initialize("Vexa.Scenes");
  dataHooks().startTransitions();
  startRoutine(splash());
  startRoutine(startVoice());
}

void Context::OnSingletonDestroy() { dataHooks().endSound(); }

Routine Context::splash() {
  while (!dataHooks().splashEnded()) co_yield Wait{};
  // Read only now, so `firstScene` can still be changed while the splash shows.
  if (!firstScene.empty()) QRVFW::Scene::Manager::BootScene(firstScene);
}

Routine Context::startVoice() {
  using Voice = QRVFW::CRI::Sound::Voice::Player;
  co_yield Wait{0.2f};
  if (vo_orvo.empty()) co_return;
  std::string sheet = "SystemVoice/" + vo_orvo[platform::Random::range(0, static_cast<int>(vo_orvo.size()))];
  Voice::AddCueSheet(sheet, true);
  // A negative slot means that nothing plays; the wait is skipped and the sheet goes at once.
  int slot = Voice::Play(sheet, 0, -1, true);
  while (slot >= 0 && Voice::IsPlaying(slot)) co_yield Wait{};
  // Not before the voice has ended, as it plays from this sheet.
  Voice::RemoveCueSheet(sheet);
}

// ---------------------------------------------------------------- the lock of the touches

void Context::EnableInputEventSystem(bool enable, int delay, bool force) {
  if (auto context = Instance()) context->lockInput(enable, delay, force);
}

// A lock with a delay takes a holder and plans its release in one call; a release with a delay
// only plans. `force` has an effect only without a delay.
void Context::lockInput(bool enable, int delay, bool force) {
  if (delay > 0) event_enable_delay_list.push_back(delay);
  if (!enable) {
    ++event_disable_count;
    if (delay < 1 && force) {
      // Exactly one holder is left, and the planned releases go too, or an old one would open this
      // lock early.
      event_disable_count = 1;
      event_enable_delay_list.clear();
    }
    switchInput(false);
  } else if (delay < 1) {
    // Never below zero, or a release too many would swallow the next lock.
    event_disable_count = force ? 0 : std::max(event_disable_count - 1, 0);
    release();
  }
}

void Context::release() {
  if (event_disable_count > 0) return;
  // With no holder left, planned releases have nothing to free and would only take from a later
  // lock.
  event_enable_delay_list.clear();
  switchInput(true);
}

void Context::switchInput(bool on) {
  inputOn_ = on;
  if (event_system) event_system->setEnabled(on);
  if (input_module) input_module->setEnabled(on);
}

void Context::update() {
  // A delay of 4 goes 3, 2, 1, 0, -1 and frees its holder in the fifth update. Entries are erased
  // after the loop, since erasing within it would upset the iteration.
  for (int& frames : event_enable_delay_list)
    if (--frames < 0) event_disable_count = std::max(event_disable_count - 1, 0);
  std::erase_if(event_enable_delay_list, [](int frames) { return frames < 0; });
  if (!inputOn_) release();
}

// ---------------------------------------------------------------- leaving the screen and coming back

void Context::pause(bool paused) {
  if (paused) {
    dataHooks().planNotifications();
    // Without a delay, so the lock holds until the app is back.
    return EnableInputEventSystem(false);
  }
  local_notif_badge_count = 0;
  // The player is back, so the two notices for staying away are withdrawn; others stay planned.
  if (auto notices = QRVFW::YelkPass::Bellu::Manager::Instance())
    for (int id : {day3_push_id, day7_push_id}) notices->UnregisterLocalPush(id);
  platform::TrackingService::get().track({.name = "session start"});
  // Touches stay locked for some frames more: the holder from the pause goes in the eleventh
  // update.
  EnableInputEventSystem(true, 10);
}

}  // namespace Vexa
