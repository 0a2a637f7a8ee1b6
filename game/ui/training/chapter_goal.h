#pragma once

#include "game/ui/training/condition_info.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training {

// A line with one goal of a chapter: how far it is, whom it is about, and its reward.
class UI_cell_chapter_goal final : public platform::Component {
 public:
  FIELDS(gauge_clear, disable, gauge_bg_gauge_gauge, gauge_bg_gauge_txt01, gauge_bg_gauge_txt02,
         title_txt_title, title_txt_item, icon_chara_image, icon_chara_ornament, icon_item_info,
         icon_item_null_item_icon)
  void setParam(const AdvConditionInfo& goal);

 private:
  using NodeRef = platform::Ref<platform::Node>;
  void setProgress(const AdvConditionInfo::Progress& progress);
  void setIdols(const ::HttpRequest::Array<int>& ids);
  void setReward(const AdvConditionInfo& goal);

  NodeRef gauge_clear, disable, icon_item_info, icon_item_null_item_icon;
  platform::Ref<platform::Image> gauge_bg_gauge_gauge;
  platform::Ref<platform::Text> gauge_bg_gauge_txt01, gauge_bg_gauge_txt02, title_txt_title, title_txt_item;
  std::vector<platform::Ref<platform::RawImage>> icon_chara_image;  // one place for each idol
  std::vector<NodeRef> icon_chara_ornament;
};

}  // namespace Vexa::Scenes::Training
