/*
 * Pairs the player's progress on a chapter's goals with the chapter's own definitions of them. The
 * pairing goes by position; ConvertList is the same list without the goals that have no
 * definition.
 */
#include "game/training/parts/condition_info.h"

#include "game/data/context.h"

namespace Vexa::Scenes::Training {

AdvConditionInfo::List AdvConditionInfo::Convert(const ::HttpRequest::Records<Progress>& missions,
                                                 int chapterId) {
  auto& played = Context::data().userdata().chapter_base_current;
  // An id of 0 means the chapter being played now, if there is one.
  if (chapterId == 0 && played) chapterId = played->id;
  auto chapter = Context::data().basedata()->GetChapterData(chapterId);

  List goals;
  for (std::size_t i = 0; i < missions.size(); ++i) {
    // A goal is added for every mission, even a null one, which keeps positions equal. With three
    // missions and two definitions the third goal has no clearBase: Convert returns three goals,
    // ConvertList two.
    AdvConditionInfo& goal = goals.emplace_back();
    if (missions[i]) goal.conditionInfo = *missions[i];
    if (!chapter || i >= chapter->clear_info.size() || !chapter->clear_info[i]) continue;
    goal.clearBase = chapter->clear_info[i];
    goal.chapterID = chapterId;
  }
  return goals;
}

AdvConditionInfo::List AdvConditionInfo::ConvertList(const ::HttpRequest::Records<Progress>& missions,
                                                     int chapterId) {
  List goals = Convert(missions, chapterId);
  std::erase_if(goals, [](auto& goal) { return !goal.clearBase; });
  return goals;
}

}  // namespace Vexa::Scenes::Training
