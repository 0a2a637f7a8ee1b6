#pragma once

#include "game/idols/contents_tab.h"
#include "game/idols/idol_tabs.h"
#include "game/idols/portrait.h"
#include "game/idols/sub_view.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/idols/colour_assign.h"

namespace Vexa::Scenes::IdolInfo::UI {

// The second page of the idols' screen: one of them, who answers taps, and three tabs that tell about her.
class IdolInfoView final : public UISubView {
 public:
  struct Content {
    FIELDS(titleTextKey, rootObj, tab, portrait, panel, profileList, statusList, contentsList)
    TitleTextKey titleTextKey;
    platform::Ref<platform::Node> rootObj;
    TabVertical::Content tab;
    platform::Ref<Portrait> portrait;
    platform::Ref<ColorAssign> panel;  // takes the colour of her unit
    ProfileTabList::ListContent profileList;
    StatusTabList::ListContent statusList;
    ContentsTabList::ListContent contentsList;
  };
  FIELDS(content, costumeChangeBtnRoot)

  void Init(platform::Callback<SubState> onChange) override;
  void Setup(Data data) override;
  void Clear() override;

 private:
  void createTitle();
  void createCostumeButton();
  void askServer();
  void askNews();
  void showNews(const HttpRequest::Chara::CharaInfoResponse& news);

  Content content;
  platform::Ref<platform::Node> costumeChangeBtnRoot;
  platform::Ref<Common::UI::CommonButton::ButtonView> cosutumeChangeBtn;
  ProfileTabList tabProfileList;
  StatusTabList tabStatusList;
  ContentsTabList tabContentsList;
  Data viewData;
};

}  // namespace Vexa::Scenes::IdolInfo::UI
