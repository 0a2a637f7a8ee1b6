#pragma once

#include "game/styling/growth/style_list.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Styling::Enhance {

// Tells the material page which style comes, and whether the equip page sends it.
using SetEnhanceData = platform::Callback<const MaterialData&, bool>;

// Every idol's styles: to look at, or to choose the one that shall rise.
class EnhanceView final : public platform::Component, public ListTypes {
 public:
  struct Content {
    FIELDS(enhanceTitleTextKey, listTitleTextKey, rootObj, tabContent, scroll)
    TitleTextKey enhanceTitleTextKey, listTitleTextKey;
    platform::Ref<platform::Node> rootObj;
    Tab::TabVertical::Content tabContent;
    platform::Ref<platform::ScrollView> scroll;  // of the styles
  };
  FIELDS(content, equipListContent, accessoryListContent, equipItemContent, accessoryItemContent)

  void Init(platform::Callback<> back, CallChangeScene change, SetEnhanceData setEnhanceData);
  void Setup(Type type, const std::shared_ptr<UI::ViewData>& data);
  void Clear();
  void Cleanup();

 private:
  void askForStyles();
  platform::Routine scrollBack();
  void OnButton(const EquipTabListItem& item);
  static void showInfo(const EquipTabListItem& item);

  Content content;
  EquipTabList::ListContent equipListContent, accessoryListContent;
  EquipTabListItem::ItemContent equipItemContent, accessoryItemContent;
  EquipTabList tabEquipList, tabAccessoryList;
  Type sceneType = Type::List;
  std::shared_ptr<UI::ViewData> equipInfo;
  platform::Callback<> onBack;
  CallChangeScene changeScene;
  SetEnhanceData onSetEnhanceData;
  bool isSetup = false;
  float scrolled_ = 1;  // who raises one style after the other finds the list where it was
};

}  // namespace Vexa::Scenes::Styling::Enhance
