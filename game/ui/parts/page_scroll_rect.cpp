/*
 * Moves the content of a scroll view by whole pages, with indices that fall as it goes to the
 * left. A drag ends on the nearest page or, after a flick, on the one beside it, while the wheel
 * and the arrow calls go through turn. These store the index and then tween the content to index
 * times pageWidth; JumpPage sets the place at once.
 */
#include "game/ui/parts/page_scroll_rect.h"

#include <cmath>

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/animation/tween.h"
#include "platform/core/rect.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::PageScrollRect)

namespace Vexa::Scenes::MiniGame::MGDeck {

using platform::Tween;

void PageScrollRect::awake() {
  ScrollView::awake();
  // Inertia would push the content on while the tween of moveTo pulls it to a page.
  setInertia(false);
  if (auto grid = content() ? content()->component<platform::GridLayout>() : nullptr)
    pageWidth = grid->cell().x + grid->spacing().x;
}

float PageScrollRect::x() const { return content()->rect()->anchoredPosition().x; }

void PageScrollRect::OnUpdatePos(float x) {
  content()->rect()->setAnchoredPosition({x, content()->rect()->anchoredPosition().y});
}

void PageScrollRect::onBeginDrag(platform::PointerEvent& event) {
  Tween::stop(*content());
  flick_ = 0;
  ScrollView::onBeginDrag(event);
}

// A finger mostly lies still in the frame in which it leaves.
void PageScrollRect::onDrag(platform::PointerEvent& event) {
  flick_ = event.delta.x;
  ScrollView::onDrag(event);
}

void PageScrollRect::onEndDrag(platform::PointerEvent& event) {
  constexpr float kFlick = 3;
  ScrollView::onEndDrag(event);
  if (pageWidth <= 0) return;
  if (event.delta.x != 0) flick_ = event.delta.x;
  int index = static_cast<int>(std::nearbyint(x() / pageWidth));
  // At a width of 320, x = -100 rounds to index 0; a last delta of -5 still makes it -1.
  if (index == prevPageIndex && std::abs(flick_) >= kFlick) {
    Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0007);
    index += flick_ > 0 ? 1 : -1;
  }
  // PageMax must not be negative, or the bounds of the clamp would cross.
  index = std::clamp(index, -PageMax, 0);
  int before = std::exchange(prevPageIndex, index);
  moveTo(index);
  // Both callbacks run after the index is stored, so PrevPageIndex already gives the new page.
  if (index > before) onBackedAct();
  if (index < before) onNextAct();
}

void PageScrollRect::onWheel(int notches) {
  int index = std::clamp(prevPageIndex - notches, -PageMax, 0);
  if (index != prevPageIndex) turn(index);
}

void PageScrollRect::turn(int index) {
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0007);
  prevPageIndex = index;
  moveTo(index);
}

void PageScrollRect::moveTo(int index) {
  Tween::stop(*content());
  Tween::value(content(), x(), static_cast<float>(index) * pageWidth,
               {.seconds = 0.3f, .ease = platform::Ease::InOutSine},
               {this, [this](float x) { OnUpdatePos(x); }});
}

void PageScrollRect::JumpPage(int page) {
  Tween::stop(*content());
  prevPageIndex = -page;
  OnUpdatePos(static_cast<float>(prevPageIndex) * pageWidth);
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
