#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/styling/wardrobe/wardrobe.h"

namespace Vexa::Scenes::StylingAvatar::UI {

// The costumes of one idol on their rail.
class AvatarList final : public platform::Tracked {
 public:
  // `select` gets the costume's id. What is worn and what is new belongs to the page and is looked up
  // whenever a costume is shown.
  void Init(platform::Callback<int> select, const platform::Ref<QRVFW::uGUI::ReuseScroll>& list,
            const ViewData& badges, const SelectData& selection);
  // Another idol was selected.
  void Setup();
  int listCount() const { return static_cast<int>(costumeList.size()); }
  void UpdateList() { scroll->Refresh(); }
  void Clear() { scroll->Clear(); }

 private:
  bool isNew(int costume) const;
  void update(int index, platform::Node& cell) const;

  platform::Callback<int> onSelectAvatar;
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  const ViewData* viewData = nullptr;
  const SelectData* selectData = nullptr;
  ::HttpRequest::Records<::HttpRequest::Chara::SvCostume> costumeList;
};

}  // namespace Vexa::Scenes::StylingAvatar::UI
