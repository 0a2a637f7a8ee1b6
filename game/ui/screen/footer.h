#pragma once

#include <array>

#include "game/api/player/home.h"
#include "game/data/ends_with_start.h"
#include "game/ui/buttons/button_action.h"
#include "game/ui/screen/strip.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::Footer {

using HttpRequest::Home::SvHomeFooter;
using HttpRequest::Util::SvLink;

class View;

// The bar at the bottom of the main screens, and what the server told for it last.
class Manager : public StripManager<Manager, View> {
 public:
  enum class NowTab : std::int32_t { None, Home, Idol, Photo, Style, Activity, Gacha, Album, Menu };
  static constexpr const char* GroupName = "CommonFooter";

  static void Create(NowTab tab);
  static void SetFootStatus(const platform::Shared<SvHomeFooter>& record);
  // Something was seen or collected: asks the server what the tabs count now.
  static void Refresh();
  static const platform::Ref<View>& GetView() { return _view; }

 private:
  static inline platform::Shared<SvHomeFooter> foot;
  static inline const EndsWithStart kEnds{foot};
};

class View final : public platform::Component {
 public:
  // One tab. The first and the last have no information balloon.
  struct Tab {
    FIELDS(btnAction, iconbase, newbase, disable, lock, btnLock, info, txtInfo, select)
    ButtonAction btnAction;
    platform::Ref<platform::Node> iconbase, newbase, disable, lock;
    platform::Ref<platform::Button> btnLock;
    platform::Ref<platform::Node> info;
    platform::Ref<platform::Text> txtInfo;
    platform::Ref<platform::Node> select;
  };
  FIELDS(Home, Menu1, Menu2, Menu3, Menu4, Menu5, Menu6, SubMenu, canvas_group)

  // A tab without a link stays as it is.
  void SetUserStatus(const platform::Shared<SvHomeFooter>& record);
  void SetTabStatus(Manager::NowTab tab);
  static void SetIconBadge(const platform::Ref<platform::Node>& parent, bool isUpdate, int count);
  static void SetIconNew(const platform::Ref<platform::Node>& parent, bool isNew);
  void Entry();
  void Out();
  void SetBlockRaycasts(bool blocks);
  void SetInteractable(bool interactable);
  void awake() override;

 private:
  std::array<Tab*, 8> tabs() { return {&Home, &Menu1, &Menu2, &Menu3, &Menu4, &Menu5, &Menu6, &SubMenu}; }
  void open(int tab);
  void setLock(Tab& tab, bool isLocked, const std::string& condition);

  Tab Home, Menu1, Menu2, Menu3, Menu4, Menu5, Menu6, SubMenu;
  platform::Ref<platform::CanvasGroup> canvas_group;
};

}  // namespace Vexa::Common::UI::Footer
