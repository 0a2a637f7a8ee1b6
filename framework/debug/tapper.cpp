#include "framework/debug/tapper.h"

#include "platform/core/clock.h"
#include "platform/input/input_feed.h"
#include "platform/render/screen.h"
#include "platform/ui/events.h"
#include "platform/values/random.h"

KNOWN(QRVFW::uGUI::MonkeyTest)

namespace QRVFW::uGUI {

using platform::Clock;
using platform::EventSystem;

void MonkeyTest::Setup(bool play, float seconds) {
  if (!Instance()) return;
  Instance()->isPlay = play;
  Instance()->span = seconds;
}

void MonkeyTest::start() { timer = Clock::real(); }

void MonkeyTest::update() {
  if (!isPlay || Clock::real() < timer + span) return;
  int x = platform::Random::range(0, static_cast<int>(platform::kScreenSize.x));
  int y = platform::Random::range(0, static_cast<int>(platform::kScreenSize.y));
  Play(x, y);
  timer = Clock::real();
}

void MonkeyTest::Play(int x, int y) {
  platform::PointerEvent event{.position = {x, y}, .pressPosition = {x, y}};
  // While a screen changes, touches are switched off, and no finger reaches anything.
  if (EventSystem::current() && platform::InputModule::current()) {
    auto hits = EventSystem::hitTest(event.position);
    platform::Ref<platform::Node> taker;
    if (!hits.empty()) {
      event.hit = hits.front().node;
      event.camera = hits.front().camera;
      taker = EventSystem::taker<platform::PointerClickHandler>(event.hit);
      EventSystem::click(taker, event);
    }
    // Some screens wait for a finger anywhere.
    if (!taker) platform::InputFeed::tap(event.position);
  }
  if (Instance()) Instance()->onClick(x, y);
}

}  // namespace QRVFW::uGUI
