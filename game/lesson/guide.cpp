#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/lesson/lesson_frame.h"

// What new players are told at their first lesson, and at the first one for two.

namespace Vexa::Scenes::Drama {

using Flags = QRVFW::Server::TutorialFlagDef;
using Guide = Tutorial::GuideSystem::Manager;
using Progress = Tutorial::Manager;

namespace {

// The guide that is due; 0 when there is none.
int dueGuide(bool isPair) {
  for (int flag : {+Flags::STEP_ADV_CHAPTER_LESSON_1, +Flags::FREE_WINDOW_PAIRLESSON})
    if ((isPair || flag != Flags::FREE_WINDOW_PAIRLESSON) && Progress::CheckTutorialStatus(flag) == 0)
      return flag;
  return 0;
}

}  // namespace

void LessonFrame::startGuide() {
  int flag = dueGuide(isPairLesson());
  if (flag == 0) return;
  onStartTutorial();
  if (!Guide::Create(flag)) return;
  if (flag == Flags::STEP_ADV_CHAPTER_LESSON_1) {
    // She stands in the middle of five.
    constexpr int kMiddle = 2;
    auto cell = view_top->GetSelectFrame(std::min(kMiddle, static_cast<int>(ChoiceCharaDataList.size()) - 1));
    Guide::SetTargetTransform("arrow1", &cell->node());
    Guide::SetOnClickButton("button1", cell->SelectBtn());
  }
  Guide::Start();
}

// The lesson doesn't wait for the answer. If there is none, the guide comes once more.
void LessonFrame::endGuide() {
  if (int flag = dueGuide(isPairLesson())) Progress::RequestTutorialClear(flag, {});
}

}  // namespace Vexa::Scenes::Drama
