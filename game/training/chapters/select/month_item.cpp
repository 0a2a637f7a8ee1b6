/*
 * Fills the tabs of the month strip and scrolls the strip to a chosen month. Each tab reports a
 * tap with the index it got in Setup. The holder keeps the tabs in order, and show asks
 * firstToShow whether the strip has to move at all.
 */
#include "game/training/chapters/select/month_item.h"

#include "framework/ui/manager.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::MonthItemView)

namespace Vexa::Scenes::Training::ChapterSelect {

using QRVFW::uGUI::Manager;

platform::Ref<MonthItemView> MonthItemView::Create(const NodeRef& root) {
  return Manager::Create<MonthItemView>("Prefabs/Scenes/Training/ChapterSelect/UI/cell_chapter_month_item",
                                        {.root = root, .group = GroupName});
}

void MonthItemView::Setup(const ChapterGroup& chapGroup, int index, bool enable, bool complete, bool isNew) {
  constexpr int kMainChapters = 1;
  monthIndex = index;
  // Every call adds another listener, so Setup belongs once to each created tab; a second call
  // would report each tap twice.
  btnDecide->onClick().add({this, [this] { OnClickDecide(); }});
  for (auto& text : txt_month) text->setText(chapGroup.name);
  obj_base_lock->setActive(false);
  frameActive(false);
  for (auto& text : txt_root_chapter_clear) text->setText(complete ? "コンプリート" : "チャプタークリア");
  for (auto& label : obj_root_chapter_clear) label->setActive(complete || enable);
  groupObj.setActive(chapGroup.tab);
  if (isNew) Manager::Create(iconPrefab, {.root = icon_new_root, .group = GroupName});
  // Has to follow the clear labels above, because the balloon's words replace the text of the
  // first label and switch it on even for a month that is not cleared.
  if (chapGroup.tab == kMainChapters) SetBalloon(chapGroup);
}

// The first chapter with a balloon wins and ends the search. Without one, the labels stay as Setup
// left them.
void MonthItemView::SetBalloon(const ChapterGroup& chapGroup) {
  for (auto& chapter : chapGroup.chapter_list) {
    if (!chapter || !chapter->baloon) continue;
    platform::Color colour;
    platform::fromText(colour, "gold_deep");
    txt_root_chapter_clear.front()->setText(chapter->baloon->mes);
    txt_root_chapter_clear.front()->setColor(colour);
    return obj_root_chapter_clear.front()->setActive(true);
  }
}

// ---------------------------------------------------------------- all of them

void MonthItemViewHolder::Close() {
  for (auto& month : monthItemViewList)
    if (month) month->Close();
  monthItemViewList.clear();
}

std::optional<int> MonthItemViewHolder::firstToShow(int index, int count, float position) {
  // The position covers only the months that don't fit. With 12 months and position 0.5 that is
  // 0.5 * 7, cut to 3, so months 3 to 7 are in view: index 2 gives 2, index 8 gives 4, index 5
  // gives nothing. With five months or fewer, first is 0.
  int first =
      static_cast<int>(std::clamp(position, 0.f, 1.f) * static_cast<float>(std::max(count - kInView, 0)));
  if (index < first) return index;
  if (index >= first + kInView) return index - kInView + 1;
  return {};
}

void MonthItemViewHolder::show(int index) const {
  int count = static_cast<int>(monthItemViewList.size());
  auto first = firstToShow(index, count, scrollRect->normalizedPosition().x);
  if (!first) return;
  // Turns the first month back into a position: 4 of 12 months gives 4 / 7. For an index within
  // the list, a first month of 1 or more means count is above kInView, so the divisor is not zero.
  scrollRect->setNormalizedPosition(
      0, *first < 1 ? 0 : static_cast<float>(*first) / static_cast<float>(count - kInView));
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
