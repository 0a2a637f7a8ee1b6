#pragma once

#include "game/ui/training/condition_info.h"
#include "platform/ui/text.h"

namespace HttpRequest::Util {
struct SvPrize;
}

// The goals of a chapter.
class UI_goal_item final : public platform::Component {
 public:
  FIELDS(titileText, root)
  // Leaves out those that the master data doesn't know.
  void setItemList(const Vexa::Scenes::Training::AdvConditionInfo::List& _missionInfo, float scale);

 private:
  platform::Ref<platform::Text> titileText;
  platform::Ref<platform::Node> root;
};

// The best prizes of a chapter, and the one for clearing it the first time.
class UI_itemList final : public platform::Component {
 public:
  FIELDS(bonusItem, title_text, buttonRoot, bonus_text, bonusItemHolder, itemHolder, infoObj, no_info_txt,
         noinfoObj)
  void setItemList(int chapterID, bool isAlreadyGet);

 private:
  platform::Ref<platform::Node> bonusItem;  // the template of its icon
  platform::Ref<platform::Node> buttonRoot, bonusItemHolder, itemHolder, infoObj, noinfoObj;
  platform::Ref<platform::Text> title_text, bonus_text, no_info_txt;
};
