#pragma once

#include "game/chara/vexa_gray.h"
#include "game/training/common/scene_base.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::ChapterSelect::Category {

// Three large buttons: the story, the event, and extra training.
class View final : public Training::Scene::ViewBase {
 public:
  FIELDS_AFTER(ViewBase, btnNormal, btnBoost, btnEvent, grayBoost, grayEvent, icon_lock_boost,
               icon_lock_event, txt_open, txt_close, icon_mark_root, newIcon)
  enum Tab : std::int32_t { Normal = 1, Event = 2, Boost = 3 };
  static constexpr const char* GroupName = "Category";

  static inline platform::Ref<View> instance;
  static platform::Ref<View> Create() {
    return CreateOnce<View>("Prefabs/Scenes/Training/ChapterSelect/ui_chapter_select_top", GroupName);
  }
  void Setup();
  void initBtn(platform::Callback<> normal, platform::Callback<> boost, platform::Callback<> event);
  void isEnableBtn(int tab, bool locked);
  void createNewIcon(int index);  // the place of the tab, from 0
  // The door shows the event that is on, or comes next.
  void showEvent(int event_id);
  // `opens`: what the event waits for; empty when there is none.
  void noEventList(const std::string& opens) {
    txt_close->setText(opens.empty() ? "開催中のイベントがありません" : opens);
  }
  platform::Ref<platform::Button> BtnNormal() const { return btnNormal; }

 private:
  using NodeRef = platform::Ref<platform::Node>;
  platform::Ref<platform::Button> btnNormal, btnBoost, btnEvent;
  platform::Ref<VexaGray> grayBoost, grayEvent;
  NodeRef icon_lock_boost, icon_lock_event, newIcon;
  platform::Ref<platform::Text> txt_open, txt_close;
  std::vector<NodeRef> icon_mark_root;
};

}  // namespace Vexa::Scenes::ChapterSelect::Category
