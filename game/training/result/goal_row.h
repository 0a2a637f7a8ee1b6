#pragma once

#include "game/common/event_receiver.h"
#include "game/training/result/ratio.h"
#include "game/ui/items/item_icon.h"

namespace Vexa::Scenes::Training::ChapterResult {

// One goal of the chapter. Its gauge fills up within a second; a goal that is reached then shows its reward.
class GoalParam {
 public:
  FIELDS(root, name, value_01, value_02, RecievedObj, img, anim, iconItem, iconGetObj)

  void Init();
  void setUp(const std::string& text, const std::string& icon, int progress, int complete, bool received);
  void start();
  void Skip();
  // Once a frame. Whether it has finished.
  bool Update();
  bool isEnabled() const { return root->active(); }
  void isDisp(bool shown) { root->setActive(shown); }

 private:
  void createItemIcon(const std::string& icon);
  void reward();

  platform::Ref<platform::Node> root, RecievedObj, iconGetObj;
  platform::Ref<platform::Text> name, value_01, value_02;
  platform::Ref<platform::Image> img;
  platform::Ref<platform::Animator> anim;  // of the reward
  platform::Ref<Vexa::Common::UI::Item::ItemIconView> iconItem;

  std::string iconName;
  float maximum = 0, full = 0;  // what the gauge counts up to, and the goal
  double startTime = 0;
  bool isStart = false, isAnimStart = false, isSkip = false;
  std::shared_ptr<bool> isEnd = std::make_shared<bool>(false);  // the reward's animation sets it
};

}  // namespace Vexa::Scenes::Training::ChapterResult
