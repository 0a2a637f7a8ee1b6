#pragma once

#include "game/api/player/menu.h"
#include "platform/core/callback.h"
#include "platform/core/component.h"

namespace Vexa::Scenes::MainMenu::UI {

// Up to four lines of four buttons. What they say and where they lead stands in the server's list.
class View final : public platform::Component {
 public:
  using NodeRef = platform::Ref<platform::Node>;
  using Entry = ::HttpRequest::Util::SvMenuLink;
  using Jump = platform::Shared<::HttpRequest::Util::SvJumpAction>;
  struct Content {
    FIELDS(lineBaseList, btnBaseList_1, btnBaseList_2, btnBaseList_3, btnBaseList_4, btnColNum)
    std::vector<NodeRef> lineBaseList, btnBaseList_1, btnBaseList_2, btnBaseList_3, btnBaseList_4;
    int btnColNum = 4;
  };
  FIELDS(content)

  ::HttpRequest::Records<Entry> menuList;
  // Builds the buttons of `menuList`.
  void Setup();

  // None when it leads nowhere.
  static platform::Callback<> GetBtnAct(const Jump& jump, const std::string& label);

  void awake() override;

 private:
  // Where the button of that number stands; none when there is no room for it.
  NodeRef placeOf(int number) const;
  void CreateBtn(const Entry& entry, const NodeRef& place);

  Content content;
};

}  // namespace Vexa::Scenes::MainMenu::UI
