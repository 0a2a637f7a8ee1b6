/*
 * Plays the full-screen cut-ins that announce an unplanned event, and calls `done` when they have
 * gone. BonusCutin does the common part: play and Out both fire an animator trigger and wait for
 * its end through the single onEnd slot of evntRecv, so the entry must end before the exit begins.
 * A bonus episode leaves by itself; an idol's action waits for a tap, which AUTO gives after a
 * pause.
 */
#include "game/training/calendar/bonus_cutins.h"

#include "game/api/play/calendar.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::BonusEpisodeCutin::View)
KNOWN(Vexa::Scenes::Training::Calendar::UI::BonusIdolActionCutin::View)

namespace Vexa::Scenes::Training::Calendar::UI {

using platform::Callback;
using platform::Wait;
using QRVFW::uGUI::Manager;

namespace {
bool isAuto() { return ADVAutoPlayManager::Instance().isAutoPlay; }
}  // namespace

void BonusCutin::play(float autoSpeed, Callback<> entered) {
  // Nothing here sets the speed back, so the exit runs at it too.
  if (isAuto()) cutinAnimator->speed = autoSpeed;
  evntRecv->onEnd = {this, [this, entered = std::move(entered)](int) {
                       // Emptied before the call, because `entered` may lead to Out, which fills
                       // the same slot; emptying it afterwards would wipe the new handler and
                       // `done` would not come.
                       evntRecv->onEnd = nullptr;
                       entered();
                     }};
  cutinAnimator->setTrigger("entry");
}

void BonusCutin::Out(Callback<> done) {
  evntRecv->onEnd = {this, [this, done = std::move(done)](int) {
                       if (mask) mask->Destroy();
                       evntRecv->onEnd = nullptr;
                       done();
                     }};
  cutinAnimator->setTrigger("out");
}

// ---------------------------------------------------------------- a bonus episode

namespace BonusEpisodeCutin {

platform::Ref<View> View::Create(const platform::Ref<platform::Node>& root, const std::string& group) {
  // Made ahead of the view, so it has to be destroyed here if the view fails.
  auto mask = MaskView::Create(root, group);
  auto view = Manager::Create<View>("Prefabs/Scenes/Training/Calendar/UI/ui_chapter_bonus_episode",
                                    {.root = root, .group = group});
  if (view)
    view->mask = mask;
  else if (mask)
    mask->Destroy();
  return view;
}

void View::Entry(Callback<> done) {
  startRoutine(soundLater());
  play(Calendar::AutoPlayTimes::AUTO_BONUSEPISODE_SPEED,
       {this, [this, done = std::move(done)] { Out(done); }});
}

platform::Routine View::soundLater() {
  co_yield Wait{1};
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0056);
}

}  // namespace BonusEpisodeCutin

// ---------------------------------------------------------------- an idol's action

namespace BonusIdolActionCutin {

platform::Ref<View> View::Create(const platform::Ref<platform::Node>& root, const std::string& group) {
  auto view = Manager::Create<View>("Prefabs/Scenes/Training/Calendar/UI/ui_event_cut_in",
                                    {.root = root, .group = group});
  if (view) view->mask = MaskView::Create(root, group);
  return view;
}

void View::Set(const ::HttpRequest::Adv::SvAdvCalendarSudden& sudden) {
  liveStageInfoText->setText("期待度：" + sudden.mes);
}

void View::Entry(Callback<> done) {
  play(Calendar::AutoPlayTimes::AUTO_BONUSIDOLACTION_SPEED, {this, [this, done = std::move(done)] {
                                                               // Without a mask there is nothing to tap, so the
                                                               // cut-in leaves at once.
                                                               if (!mask) return Out(done);
                                                               // Set after the entry, so a tap during it doesn't
                                                               // start the exit.
                                                               mask->tapEvent = {this,
                                                                                 [this, done] { Out(done); }};
                                                               if (isAuto()) startRoutine(tapLater());
                                                             }});
}

platform::Routine View::tapLater() {
  co_yield Wait{1};
  // A tap during the wait may already have destroyed the mask.
  if (mask) mask->OnTapEvent();
}

}  // namespace BonusIdolActionCutin

}  // namespace Vexa::Scenes::Training::Calendar::UI
