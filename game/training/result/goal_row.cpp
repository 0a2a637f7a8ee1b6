/*
 * Drives one goal's row: setUp fills it with the gauge at zero, start notes the time, and Update
 * works out the state from the time that has passed. When the gauge is done, a goal that was
 * reached plays its reward animation, and the end of that animation marks the row as finished. A
 * goal that was missed is finished at once.
 */
#include "game/training/result/goal_row.h"

#include "game/training/calendar/two_lines.h"
#include "platform/core/clock.h"

namespace Vexa::Scenes::Training::ChapterResult {

namespace {

// Cuts off the fraction, so a number appears only once it is fully reached.
std::string whole(float value) { return std::to_string(static_cast<int>(value)); }
constexpr float kDuration = 1;

}  // namespace

void GoalParam::Init() {
  RecievedObj->setActive(false);
  anim->node().setActive(false);
}

void GoalParam::setUp(const std::string& text, const std::string& icon, int progress, int complete,
                      bool received) {
  isDisp(true);
  constexpr int kOneLine = 14;
  name->setText(Calendar::InTwoLines(text, kOneLine));
  iconName = icon;
  maximum = static_cast<float>(progress), full = static_cast<float>(complete);
  isStart = isAnimStart = isSkip = false;
  *isEnd = received;
  // A reward received earlier is shown at rest, without the entry animation.
  RecievedObj->setActive(received);
  anim->node().setActive(received);
  if (received) {
    createItemIcon(icon);
    anim->setTrigger("stay");
  }
  img->setFillAmount(0);
  value_01->setText("0");
  value_02->setText("/" + whole(full));
}

void GoalParam::createItemIcon(const std::string& icon) {
  if (!icon.empty()) iconItem->OnSetLoadAssetTexture(icon);
  iconItem->OnSetActiveHaveNum(false, 0);
  iconItem->OnSetActiveBottomHaveNum(false, 0, 0, false);
}

void GoalParam::start() {
  isSkip = isAnimStart = false;
  startTime = platform::Clock::time();
  isStart = true;
}

void GoalParam::Skip() {
  isSkip = true;
  // An inactive animator means that no reward is on show, so there is nothing to bring to rest.
  if (anim->node().active()) anim->setTrigger("stay");
  *isEnd = isAnimStart = true;
}

bool GoalParam::Update() {
  // Before start the answer is what setUp stored: finished for a received goal, unfinished
  // otherwise.
  if (!isStart) return *isEnd;
  float t = isSkip ? 1 : std::min(static_cast<float>(platform::Clock::time() - startTime) / kDuration, 1.f);
  // Starts and ends gently. With a progress of 80, a quarter of the time gives 12.5, shown as 12,
  // and half the time gives 40.
  float now = maximum * t * t * (3 - 2 * t);
  // Progress may exceed the goal: for 120 of 100 the number runs on to 120 while the gauge stops
  // when full.
  img->setFillAmount(std::min(Ratio(now, full), 1.f));
  value_01->setText(whole(now));
  // The exchange lets the ending run once, though Update is called on every frame after it.
  if (t >= 1 && !std::exchange(isAnimStart, true)) {
    if (full <= maximum)
      reward();
    else
      *isEnd = true;
  }
  return *isEnd;
}

void GoalParam::reward() {
  anim->node().setActive(true);
  createItemIcon(iconName);
  auto receiver = Vexa::Common::Animation::EventReceiver::Of(anim);
  // Captures the mark and the shared flag but not the row, so the animation can end without
  // touching the row itself.
  receiver->onEnd = {receiver.get(), [mark = iconGetObj, end = isEnd](int) {
                       mark->setActive(true);
                       *end = true;
                     }};
  anim->setTrigger("reward_item_entry_trigger");
}

}  // namespace Vexa::Scenes::Training::ChapterResult
