/*
 * Covers the screen during a change of scene, with a fade or an animated wipe, and decides which
 * of them is next. Play(true) covers and Play(false) uncovers; the end is reported to
 * Manager::EndTransition, which hands the next one to the scene manager. The choice is static
 * state: the type set now, the one to return to, and the cover in use, which isn't replaced while
 * it covers.
 */
#include "game/common/transition.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/card_data.h"

KNOWN(Vexa::Transition::Fade)
KNOWN(Vexa::Transition::Screen)
KNOWN(Vexa::Transition::ScreenPhoto)

namespace Vexa::Transition {

using platform::Callback;
using platform::Color;

// ---------------------------------------------------------------- a fade

void Fade::awake() {
  // The colour from the prefab is where covering starts and uncovering ends.
  clrOrignal = imgFill->color();
  imgFill->setEnabled(false);
  imgFill->node().setActive(false);
  mask->setActive(false);
}

void Fade::Play(bool forward) {
  isForward = forward;
  if (forward)
    Run(clrOrignal, targetColor, TIME);
  else
    Run(targetColor, clrOrignal, TIME);
}

void Fade::Close() {
  isForward = true;
  Run(targetColor, targetColor, 0);
}

void Fade::Run(Color from, Color to, float seconds) {
  pause = false;
  fade = {from, to, seconds};
  // With no time to run, the colour is set at once and onDone isn't called.
  isDone = seconds <= 0;
  if (isDone) SetColor(to);
}

void Fade::SetColor(Color color) {
  // Below this the image is switched off altogether, and the mask with it.
  bool seen = color.a > 0.01f;
  imgFill->setColor(color);
  imgFill->setEnabled(seen);
  imgFill->node().setActive(seen);
  mask->setActive(seen);
}

void Fade::update() {
  if (isDone || pause) return;
  SetColor(fade.advance(platform::Clock::unscaledDelta()));
  if (!fade.isOver()) return;
  // Set before onDone, so that whoever is told finds the fade finished.
  isDone = true;
  onDone();
}

// ---------------------------------------------------------------- wipes

void Screen::awake() {
  if (!anim_event) anim_event = Common::Animation::EventReceiver::Of(anim);
  anim_event->onEnd = {this, [this](int) { ended(); }};
  anim->node().setActive(false);
  mask->setActive(false);
}

void Screen::Play(bool forward) {
  isForward = forward;
  isDone = false;
  // The node is off between changes and has to be active before it gets its trigger.
  if (forward) {
    mask->setActive(true);
    anim->node().setActive(true);
  }
  anim->setTrigger(forward ? "entry" : "out");
}

void Screen::ended() {
  isDone = true;
  // Once covered, it stays active and tells nobody; only the end of uncovering is reported.
  if (isForward) return;
  anim->node().setActive(false);
  mask->setActive(false);
  onDone();
}

void ScreenPhoto::SetArg(std::shared_ptr<Arg> arg) {
  for (auto& photo : rawPhotos) photo->node().setActive(false);
  auto given = std::dynamic_pointer_cast<ArgPhoto>(arg);
  if (!given) return;
  // Told once, when all photos are there or can't be had.
  auto report = [given, left = std::make_shared<std::size_t>(1 + given->photoIds.size())] {
    if (--*left == 0) given->onFinishedLoad();
  };
  for (std::size_t i = 0; i < given->photoIds.size(); ++i) {
    // An id beyond the places for photos counts as done, like one without a card.
    auto card = i < rawPhotos.size() ? CardData::getByBaseId(given->photoIds[i]) : nullptr;
    if (!card) {
      report();
      continue;
    }
    using Loader = Util::Loader::Manager;
    auto show = [report, photo = rawPhotos[i]](const auto&) {
      photo->node().setActive(true);
      report();
    };
    Loader::LoadTexture(card->icon_m() + ".png", {}, rawPhotos[i], Callback<Loader::Picture>::always(show),
                        Callback<>::always(report));
  }
  report();
}

// ---------------------------------------------------------------- which one is played

void Manager::Initialize() {
  constexpr const char* kPaths[] = {"fade", "screen_change_01", "screen_change_02", "screen_change_03"};
  // Slots follow the numbers of TYPE, which start at 1, so the order of the paths matters.
  std::size_t next = 1;
  for (std::string path : kPaths) {
    auto made = QRVFW::uGUI::Manager::Create<Cover>(
        "Prefabs/Transition/" + path, {.group = "Transition", .layer = QRVFW::uGUI::Layer::None});
    if (made) made->AddDoneEvent(Callback<>::always(EndTransition));
    transition_list[next++] = made;
  }
  used = {};
  SetDefaultTransition(TYPE::FADE);
}

void Manager::SetDefaultTransition(TYPE type) {
  default_type = type;
  SetTransition(type);
}

void Manager::SetTransition(TYPE type) {
  // A lasting choice cancels a pending single one.
  once_reset = false;
  now_type = type;
  handOver();
}

void Manager::SetTransitionOnce(TYPE type) {
  // Only the first request remembers the type to return to; a second would remember the first's.
  if (!std::exchange(once_reset, true)) old_type = now_type;
  now_type = type;
  // If a cover is in use now, its end must not use up this request.
  waits = used && used->covers();
  handOver();
}

// Whatever covers the screen also uncovers it.
void Manager::handOver() {
  if (used && used->covers()) return;
  used = Get(now_type);
  QRVFW::Scene::Manager::SetDefaultTransition(used);
}

void Manager::EndTransition() {
  if (used && used->covers()) return;
  // Asked for during a fade, SCREEN_03 survives that fade's end, which only clears waits; the end
  // of its own run brings old_type back.
  if (!std::exchange(waits, false) && std::exchange(once_reset, false)) now_type = old_type;
  handOver();
}

void Manager::SetArg(std::shared_ptr<Screen::Arg> arg) {
  // A type that isn't a Screen, such as the fade, ignores the argument, and its callbacks are not
  // called.
  if (auto screen = Get(now_type).as<Screen>()) screen->SetArg(std::move(arg));
}

}  // namespace Vexa::Transition
