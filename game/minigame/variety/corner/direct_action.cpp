/*
 * Runs a timed choice between three options: a stroke on the panel moves one step along A, B, C,
 * and OnSelectChoice or the end of the countdown settles it. OnInitialize has to come first, since
 * update does nothing while choiceObject is empty; it also readies the panel for another round.
 * The settled choice goes to cornerAction->Cook, whose answer stays for 1.2 seconds before the
 * node switches itself off.
 */
#include "game/minigame/variety/corner/direct_action.h"

#include "framework/ui/text_rim.h"
#include "game/common/sound.h"
#include "game/minigame/variety/corner/corner_action.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/render/screen.h"
#include "platform/ui/events.h"
#include "platform/values/arithmetic.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::DirectActionManager)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

using platform::Clock;
using platform::Color;
using platform::Input;

namespace {

constexpr Color kPlenty{0, 1, 118 / 255.f}, kWarning{1, 1, 0}, kUrgent{1, 0, 0}, kBlack{0, 0, 0};
constexpr Color kResult[] = {{1, 115 / 255.f, 24 / 255.f}, {1, 0, 1}, {0, 192 / 255.f, 1}};

}  // namespace

void DirectActionManager::OnInitialize(const platform::Ref<CornerAction>& action) {
  cornerAction = action;
  choice_B->setActive(false);
  choice_C->setActive(false);
  FlickData = {};
  choice = Choice::A;
  choiceObject = choice_A;
  SetChoiceActive();
  CounterFilter->setActive(true);
  selectTime = CountTimer;
  // Still true from a round that ended with a result; only then is there a rim, a result colour
  // and a hidden button to put back.
  if (!std::exchange(selected, false)) return;
  flipText->setColor(kBlack);
  flipText->component<QRVFW::uGUI::TextRim>()->setEnabled(false);
  button->setActive(true);
  CounterText->setColor(kPlenty);
}

void DirectActionManager::update() {
  constexpr float kRead = 1.2f;
  if (!choiceObject) return;
  if (selected) {
    if ((shown_ += Clock::delta()) >= kRead) node().setActive(false);
    return;
  }
  // A stroke that ends in this frame still counts, because the clock, which may settle the choice,
  // comes last.
  CheckFlick();
  SetNavigatorActive();
  UpdateTimer();
}

void DirectActionManager::CheckFlick() {
  constexpr float kStroke = 0.05f;
  auto& flick = FlickData;
  auto pointer = Input::pointer() / platform::kScreenSize;
  if (Input::pointerDown()) {
    flick.isUpFlick = flick.isDownFlick = false;
    for (auto& hit : platform::EventSystem::hitTest(Input::pointer())) {
      if (!hit.node->isBelow(node())) continue;
      flick.startPos = pointer;
      flick.tapTime = Clock::time();
      flick.isHolding = true;
      break;
    }
  }
  if (!Input::pointerUp() || !flick.isHolding) return;
  flick.endPos = pointer;
  flick.releaseTime = Clock::time();
  if (flick.releaseTime - flick.tapTime < FLICK_TIME) {
    float way = flick.endPos.y - flick.startPos.y;
    // y grows upwards, so a stroke from 0.40 to 0.50 gives 0.10 and sets isDownFlick, which leads
    // from A to B.
    flick.isUpFlick = way < -kStroke;
    flick.isDownFlick = way > kStroke;
  }
  ChangeChoice();
  flick.isHolding = false;
}

void DirectActionManager::ChangeChoice() {
  int way = FlickData.isUpFlick ? -1 : FlickData.isDownFlick ? 1 : 0;
  FlickData.isUpFlick = FlickData.isDownFlick = false;
  choice = static_cast<Choice>(std::clamp(static_cast<int>(choice) + way, 0, static_cast<int>(Choice::C)));
  SetChoiceActive();
}

void DirectActionManager::SetChoiceActive() {
  // Off before on: when the choice hasn't changed, both calls meet the same node, and the other
  // order would hide it.
  choiceObject->setActive(false);
  choiceObject = choice == Choice::A ? choice_A : choice == Choice::B ? choice_B : choice_C;
  flipText->setText(FlipText[static_cast<int>(choice)]);
  choiceObject->setActive(true);
}

void DirectActionManager::SetNavigatorActive() {
  if (selected) return;
  // The arrows are named for the finger, the flags for the choice: an upward stroke leads towards
  // C, so its arrow goes out at C.
  UpFlickNavigator->node().setActive(choice != Choice::C);
  DownFlickNavigator->node().setActive(choice != Choice::A);
}

void DirectActionManager::UpdateTimer() {
  if (selected) return;
  selectTime = std::max(selectTime - Clock::delta(), 0.f);
  int left = platform::truncated(selectTime);
  // Rounded up: 9.4 shows 10, 0.4 shows 1, and 0 comes only when the time is up.
  CounterText->setText(platform::format("あと{0,2}秒", selectTime > 0 ? left + 1 : 0));
  if (selectTime <= 0) return OnSelectChoice();
  // left is one less than the number shown, so yellow covers 6 to 4 and red 3 to 1.
  if (left >= 3 && left <= 5) CounterText->setColor(kWarning);
  if (left + 1 <= 3) CounterText->setColor(kUrgent);
}

void DirectActionManager::OnSelectChoice() {
  constexpr float kCome = 0.35f;  // a tap before that was meant for the page that lay here
  if (selected || CountTimer - selectTime < kCome) return;
  Util::Sound::Player::PlayOk();
  // Choice and Performance must keep the same order, as the number is passed on: B, 1, is
  // Knowledge.
  OnSetResultText(cornerAction->Cook(static_cast<Performance>(choice)));
}

void DirectActionManager::OnSetResultText(Reaction result) {
  // A reaction without a text here leaves the choice's words standing, but the round ends all the
  // same.
  auto index = static_cast<std::size_t>(result);
  if (index < std::size(ResultText)) {
    flipText->setText(ResultText[index]);
    flipText->setColor(kResult[index]);
    flipText->component<QRVFW::uGUI::TextRim>()->setEnabled(true);  // on white paper
  }
  UpFlickNavigator->node().setActive(false);
  DownFlickNavigator->node().setActive(false);
  button->setActive(false);
  CounterFilter->setActive(false);
  selected = true;
  shown_ = 0;
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
