#pragma once

#include "game/training/chapters/select/chapter_items.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The tab of a month.
class MonthItemView final : public platform::Component {
 public:
  FIELDS(btnDecide, txt_month, obj_base_lock, obj_frame, obj_root_chapter_clear, txt_root_chapter_clear,
         groupObj, icon_new_root, iconPrefab)
  static platform::Ref<MonthItemView> Create(const NodeRef& root);

  // `enable`: all its chapters are cleared; `complete`: with all that there is to reach.
  void Setup(const ChapterGroup& chapGroup, int index, bool enable, bool complete, bool isNew);
  void frameActive(bool enable) { obj_frame->setActive(enable); }  // of the month that is shown
  // What its first chapter to do says, below the month's name.
  void SetBalloon(const ChapterGroup& chapGroup);
  void OnClickDecide() { ClickDecide(true); }
  void ClickDecide(bool isPlaySE) { onClickDecide(monthIndex, isPlaySE); }
  void Close() { node().remove(); }

  platform::Callback<int, bool> onClickDecide;  // the place of the month, and whether it sounds

 private:
  platform::Ref<platform::Button> btnDecide;
  // Twice: on the tab, and on the frame that covers it while its month is shown.
  std::vector<TextRef> txt_month, txt_root_chapter_clear;
  std::vector<NodeRef> obj_root_chapter_clear;
  NodeRef obj_base_lock, obj_frame, icon_new_root, iconPrefab;
  chapterGroupObj groupObj;
  int monthIndex = 0;
};

// The strip with all months of a tab; five are in view.
struct MonthItemViewHolder {
  static constexpr int kInView = 5;
  std::vector<platform::Ref<MonthItemView>> monthItemViewList;
  platform::Ref<platform::ScrollView> scrollRect;

  void Close();
  // Scrolls no further than it takes to bring a month into view.
  void show(int index) const;
  // The month that would be the first in view; none when it is in view already.
  static std::optional<int> firstToShow(int index, int count, float position);
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
