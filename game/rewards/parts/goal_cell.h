#pragma once

#include "game/api/player/home.h"
#include "game/ui/items/item_icon.h"

// What missions and achievements have in common. Both screens derive their rows from GoalCell.

namespace Vexa::Scenes::Rewards {

using Goal = ::HttpRequest::Home::SvHomeMissionCore;

// "3/10", and its bar. More than all doesn't count, and of nothing the bar stays empty.
void ShowProgress(const Goal& goal, const platform::Ref<platform::Image>& bar,
                  const platform::Ref<platform::Text>& text);

// A row of something to be reached: its prize, how far it is, and the button for what can be done now.
class GoalCell : public platform::Component {
 public:
  FIELDS(setUiIconItem, statusBar, statusText, setButtonBlue, setButtonWhite, ClearMark, reachedFace,
         receivedFace, reachedBar, hasDetail)

  // Fills and shows the row. The button is 受け取る for what has been reached, 詳細 for what is under way,
  // and none for what has been received: that has its stamp.
  platform::Ref<platform::Button> SetGoal(const Goal& goal);
  // The stamp falls now; for a prize that has just been taken.
  void Stamp();

 protected:
  using NodeRef = platform::Ref<platform::Node>;
  NodeRef setUiIconItem, setButtonBlue, setButtonWhite, ClearMark;
  platform::Ref<platform::Image> statusBar;
  platform::Ref<platform::Text> statusText;
  NodeRef reachedFace, receivedFace;             // lie over the white row
  std::shared_ptr<platform::Sprite> reachedBar;  // the bar of what has been reached
  bool hasDetail = false;                        // a long press on the prize tells more about it
};

}  // namespace Vexa::Scenes::Rewards
