/*
 * Moves nodes to a local position, at once or over time, and holds back moves with a delay until
 * Update has counted it down. A single instance, made at first use, keeps the waiting list.
 */
#include "game/story/stage/object_move.h"

#include "platform/animation/tween.h"

static std::unique_ptr<ObjectMoveManager> instance;

ObjectMoveManager& ObjectMoveManager::Instance() {
  if (!instance) instance = std::make_unique<ObjectMoveManager>();
  return *instance;
}

void ObjectMoveManager::Destroy() { instance.reset(); }

void ObjectMoveManager::Move(const MoveData& data) {
  if (data.delay > 0 && !data.isSkip)
    delayList.push_back(data);
  else
    start(data);
}

void ObjectMoveManager::start(const MoveData& data) {
  if (!data.tgtObj) return;
  if (data.time <= 0 || data.isSkip) return data.tgtObj->setLocalPosition(data.pos);
  platform::Ease ease = platform::Ease::Linear;
  if (!data.easeType.empty() && !fromText(ease, data.easeType))
    platform::Log::warning("unknown easing " + data.easeType);
  platform::Tween::path(data.tgtObj, {data.tgtObj->localPosition(), data.pos},
                        {.seconds = data.time, .ease = ease});
}

void ObjectMoveManager::Update() {
  // Goes backwards, so that erasing an entry does not shift those still to be visited.
  for (std::size_t i = delayList.size(); i-- > 0;) {
    delayList[i].delay -= platform::Clock::delta();
    if (delayList[i].delay > 0) continue;
    // Taken out before the erase, which destroys the entry in the list.
    MoveData due = std::move(delayList[i]);
    delayList.erase(delayList.begin() + static_cast<std::ptrdiff_t>(i));
    start(due);
  }
}

void ObjectMoveManager::Skip() {
  // Only waiting moves are placed; slides that already run go on.
  for (auto& waiting : std::exchange(delayList, {})) {
    waiting.isSkip = true;
    start(waiting);
  }
}
