/*
 * Loads the picture behind the calendar, puts a drawing on the page of certain chapters, and plays
 * the entry animation. LoadBg() and EntryAnimation() both report through done: the first from a
 * routine that may wait for the renderer's texture, the second from the animator's end event.
 * Neither waits for the other, so their order is up to the caller.
 */
#include "game/training/calendar/schedule_bg.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/event_receiver.h"
#include "game/common/loader.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleBgView)

namespace Vexa::Scenes::Training::Calendar {

using platform::Callback;
using Loader = Util::Loader::Manager;

platform::Ref<ScheduleBgView> ScheduleBgView::Create(const platform::Ref<platform::Node>& parent) {
  return QRVFW::uGUI::Manager::Create<ScheduleBgView>("Prefabs/UI/Calendar/ui_calendar_bg_eff",
                                                      {.root = parent});
}

void ScheduleBgView::LoadBg(const std::string& name, Callback<> done) {
  // A null result means that no load was started, which is logged. The routine below starts in
  // either case.
  bool isAsked = Loader::Load(name + ".prefab", "bg_model",
                              {this, [this, name](auto& entry) {
                                 auto place = Loader::Store::LoadAsset<platform::Node>(entry, name);
                                 // If the bundle has no asset of that name, the renderer is left
                                 // as it was.
                                 if (place) bgRenderer->SetBgFile(place);
                               }}) != nullptr;
  if (!isAsked) platform::Log::warning("there is no background " + name + " for the calendar");
  startRoutine(waitForPicture(std::move(done)));
}

// One that has to be fetched comes later, while the player looks at the days.
platform::Routine ScheduleBgView::waitForPicture(Callback<> done) {
  // Tested once, when the routine gets here: an inactive renderer is not waited for, while an
  // active one is asked again at each step until it has a texture.
  if (bgRenderer->node().active())
    while (!bgRenderer->texture()) co_yield platform::Wait{};
  done();
}

void ScheduleBgView::SetDoodle(int chapter) {
  static const std::map<int, const char*> kDoodles = {
      {100201, "diary/doodle_drum"}, {100301, "diary/doodle_cat"}, {200101, "diary/doodle_lantern"}};
  // A chapter outside the table keeps the sprite that the image already has.
  if (auto drawn = kDoodles.find(chapter); drawn != kDoodles.end())
    doodle->setSprite(platform::Sprite::get(drawn->second));
}

void ScheduleBgView::EntryAnimation(bool isSkip, Callback<> done) {
  auto receiver = Vexa::Common::Animation::EventReceiver::Of(bgAnimator);
  // Set before the trigger, so that the end event finds it. done() is called from nowhere else, so
  // a skipped entry has to reach that event too.
  receiver->onEnd = {this, [receiver, done = std::move(done)](int) {
                       receiver->Clean();
                       done();
                     }};
  bgAnimator->setTrigger(isSkip ? "skip" : "start");
  if (!isSkip) Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0048);
}

}  // namespace Vexa::Scenes::Training::Calendar
