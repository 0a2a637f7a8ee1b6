/*
 * Pairs the server's progress on a chapter's goals with the rows of the master data. The two lists
 * are matched by position alone, so their order matters. Convert keeps a goal for each mission,
 * and ConvertList then drops the incomplete ones.
 */
#include "game/ui/training/condition_info.h"

#include "game/data/context.h"

namespace Vexa::Scenes::Training {

::HttpRequest::Records<AdvConditionInfo::Base> AdvConditionInfo::getClearBase(int chapterId) {
  auto chapter = Context::data().basedata()->GetChapterData(chapterId);
  return chapter ? chapter->clear_info : ::HttpRequest::Records<Base>();
}

AdvConditionInfo::List AdvConditionInfo::Convert(const ::HttpRequest::Records<Progress>& missions,
                                                 int chapterId) {
  auto& played = Context::data().userdata().chapter_base_current;
  // With no chapter being played the id stays 0 and is looked up as it is.
  if (chapterId == 0 && played) chapterId = played->id;
  auto rows = getClearBase(chapterId);

  List goals;
  for (std::size_t i = 0; i < missions.size(); ++i) {
    AdvConditionInfo& goal = goals.emplace_back();
    if (missions[i]) goal.conditionInfo = *missions[i];
    // With three missions and two rows, the third goal keeps a null clearBase and chapterID -1.
    if (i >= rows.size() || !rows[i]) continue;
    goal.clearBase = rows[i];
    goal.chapterID = chapterId;
  }
  return goals;
}

AdvConditionInfo::List AdvConditionInfo::ConvertList(const ::HttpRequest::Records<Progress>& missions,
                                                     int chapterId) {
  List all = Convert(missions, chapterId), goals;
  // Convert made exactly one goal for each mission, so one index serves both lists.
  for (std::size_t i = 0; i < all.size(); ++i)
    if (missions[i] && all[i].clearBase) goals.push_back(all[i]);
  return goals;
}

}  // namespace Vexa::Scenes::Training
