/*
 * Runs fades and changes of size from one queue, so that two never overlap. Adding a task calls
 * UpdateTask, which makes the front one nowTask and starts it through its Exec, or settles it at
 * once through its Skip. UpdateFade and UpdateScale then move the values on each frame until an
 * End method marks the task finished, and the next UpdateTask takes the following one. Since
 * update() begins with the queue, a task started there makes its first step in the same frame.
 */
#include "game/chara/drawn/chara_model_base.h"

// How a character comes, goes and grows: one task after the other.

namespace Vexa::Scenes::Drama {

using platform::Vec3;

// NORMAL as both fade and delay waits 0.15 and then fades for 0.15, 0.3 in all. POSE_CHANGE also
// takes 0, but unlike NONE it is no skip: StartFade runs, and the next UpdateFade ends it.
const std::map<CharaModelBase::FadePattern, float> CharaModelBase::TimeMap{
    {NONE, 0}, {NORMAL, 0.15f}, {POSE_CHANGE, 0}};

void CharaModelBase::update() {
  UpdateTask();
  UpdateFade();
  UpdateScale();
  if (isEnableDisp()) UpdateEmotion();
}

// ---------------------------------------------------------------- the queue

bool CharaModelBase::containsDuplicationTask(bool enableDisp) const {
  // With a fade in running and a fade out waiting, a further request for either is dropped.
  // Changes of size are never held to be duplicates.
  auto isSame = [enableDisp](const Task& task) {
    return task.kind == Task::Kind::Fade && task.enableModel == enableDisp;
  };
  return (nowTask && isSame(*nowTask)) || std::ranges::any_of(taskQueue, isSame);
}

void CharaModelBase::AddTaskFade(bool enableDisp, FadePattern fadeType, FadePattern delayType,
                                 float fadeTime) {
  if (!charaModel || containsDuplicationTask(enableDisp)) return;
  Task task{.isSkip = fadeType == NONE, .kind = Task::Kind::Fade, .enableModel = enableDisp};
  // A fadeTime of 0 or less means the pattern's own time.
  task.time = fadeTime > 0 ? fadeTime : TimeMap.at(fadeType);
  task.delay = TimeMap.at(delayType);
  task.Exec = &CharaModelBase::StartFade, task.Skip = &CharaModelBase::StartFadeSkip;
  task.ForceFinish = &CharaModelBase::EndFade;
  add(task);
}

void CharaModelBase::AddTaskScale(float scale, bool isScaleUp, float time, float delay) {
  // A time of 0 must go by the skip, because UpdateScale divides by scaleTime. The skip passes
  // over the delay too.
  Task task{.isSkip = time == 0,
            .time = time,
            .delay = delay,
            .kind = Task::Kind::Scale,
            .scale = scale,
            .isScaleUp = isScaleUp};
  task.Exec = &CharaModelBase::StartScale, task.Skip = &CharaModelBase::StartScaleSkip;
  task.ForceFinish = &CharaModelBase::EndScale;
  add(task);
}

void CharaModelBase::add(Task task) {
  taskQueue.push_back(task);
  UpdateTask();
}

void CharaModelBase::UpdateTask() {
  if (nowTask && !nowTask->isFinished) return;
  nowTask.reset();
  // Skipped tasks are done within the call, so several can pass in one frame, up to the first that
  // takes time.
  while (!taskQueue.empty() && !nowTask) {
    nowTask = taskQueue.front();
    taskQueue.pop_front();
    nowTask->isRunning = true;
    (this->*(nowTask->isSkip ? nowTask->Skip : nowTask->Exec))(*nowTask);
    if (nowTask->isSkip) nowTask.reset();
  }
}

// The running task jumps to its end and the waiting ones follow in their order, so the last one
// decides: a fade in under way with a fade out behind it leaves the character hidden.
void CharaModelBase::SkipAllTask() {
  if (nowTask && !nowTask->isFinished) (this->*nowTask->ForceFinish)(*nowTask);
  for (; !taskQueue.empty(); taskQueue.pop_front()) {
    nowTask = taskQueue.front();
    (this->*nowTask->Skip)(*nowTask);
  }
  nowTask.reset();
}

// ---------------------------------------------------------------- fades

void CharaModelBase::SetCharaActive(bool flag) {
  if (charaModel) charaModel->setActive(flag);
  if (!flag) isAnimationReset = true;
}

void CharaModelBase::StartFade(Task& task) {
  if (!charaModel) {
    task.isFinished = true;
    return;
  }
  showView(task.enableModel);
  (task.enableModel ? fadeIn_ : fadeOut_) = true;
  // Needed before the first step of a fade in: the fader keeps no texture for an inactive node.
  charaModel->setActive(true);
  fadeTime = task.time, fadeDelayTime = task.delay, fadeCalcTime = 0;
  fadeFrom = task.enableModel ? 0 : 1, fadeTo = 1 - fadeFrom;
  if (vexaFadeInOut) vexaFadeInOut->SetOpacity(fadeFrom);
}

void CharaModelBase::UpdateFade() {
  if (!IsNowFade() || !nowTask) return;
  // Tested before the time is added, so the final opacity stands for a frame before the fade ends.
  // With time and delay both 0.15, a fadeCalcTime of 0.225 gives a share of 0.5.
  if (fadeCalcTime >= fadeTime + fadeDelayTime) EndFade(*nowTask);
  fadeCalcTime += platform::Clock::delta();
  float share = fadeTime <= 0 ? 1 : std::clamp((fadeCalcTime - fadeDelayTime) / fadeTime, 0.0f, 1.0f);
  float value = fadeCalcTime < fadeDelayTime ? fadeFrom : fadeFrom + (fadeTo - fadeFrom) * share;
  if (vexaFadeInOut) vexaFadeInOut->SetOpacity(value);
}

void CharaModelBase::EndFade(Task& task) {
  task.isFinished = true;
  fadeCalcTime = fadeTime + fadeDelayTime;
  if (vexaFadeInOut) {
    vexaFadeInOut->SetOpacity(fadeTo);
    // Shown, the model returns to the stage at once. Otherwise update() is called by hand, so that
    // the fader handles opacity 0 while the model is still active.
    if (task.enableModel)
      vexaFadeInOut->ResetModel();
    else
      vexaFadeInOut->update();
  }
  // Read before the flags are cleared: without a fade under way, model and effects keep their
  // visibility.
  bool wasUnderWay = IsNowFade();
  fadeIn_ = fadeOut_ = false;
  if (!wasUnderWay) return;
  if (!task.enableModel) SetCharaActive(false);
  SetEmotionActive(task.enableModel);
}

void CharaModelBase::StartFadeSkip(Task& task) {
  if (vexaFadeInOut) {
    vexaFadeInOut->SetOpacity(task.enableModel ? 1 : 0);
    if (task.enableModel)
      vexaFadeInOut->ResetModel();
    else
      vexaFadeInOut->update();
  }
  SetCharaActive(task.enableModel);
  SetEmotionActive(task.enableModel);
  task.isFinished = true;
}

// ---------------------------------------------------------------- size

void CharaModelBase::StartScale(Task& task) {
  // A hidden character isn't resized; the task counts as finished and the queue moves on.
  if (!isEnableDisp()) {
    task.isFinished = true;
    return;
  }
  scaleFrom = node().localScale();
  // Growing multiplies the present size, so 1.2 applied twice gives 1.44. Shrinking goes back to
  // 1, whatever task.scale says.
  scaleTo = task.isScaleUp ? scaleFrom * task.scale : Vec3(1);
  scaleTime = task.time, scaleDelayTime = task.delay, scaleCalcTime = 0;
  isNowScale_ = true;
  IsEnableScale = task.isScaleUp;
}

void CharaModelBase::UpdateScale() {
  if (!isNowScale_ || !nowTask) return;
  if (scaleCalcTime >= scaleTime + scaleDelayTime) return EndScale(*nowTask);
  scaleCalcTime += platform::Clock::delta();
  if (scaleCalcTime < scaleDelayTime) return node().setLocalScale(scaleFrom);
  float share = std::clamp((scaleCalcTime - scaleDelayTime) / scaleTime, 0.0f, 1.0f);
  Vec3 now = scaleFrom + (scaleTo - scaleFrom) * share;
  // Only x and y grow. From 1 to 1.5 in 0.4, the size is 1.125 once 0.1 has passed after the
  // delay.
  node().setLocalScale({now.x, now.y, 1});
}

// Sets the exact target, also when SkipAllTask breaks in halfway.
void CharaModelBase::EndScale(Task& task) {
  task.isFinished = true;
  scaleCalcTime = scaleTime + scaleDelayTime;
  node().setLocalScale({scaleTo.x, scaleTo.y, 1});
  isNowScale_ = false;
}

void CharaModelBase::StartScaleSkip(Task& task) {
  if (isEnableDisp()) {
    Vec3 now = node().localScale() * task.scale;
    node().setLocalScale(task.isScaleUp ? Vec3(now.x, now.y, 1) : Vec3(1));
    IsEnableScale = task.isScaleUp;
  }
  task.isFinished = true;
}

}  // namespace Vexa::Scenes::Drama
