#pragma once

#include <string>
#include <vector>

#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/values/ordered_map.h"

namespace Vexa::Scenes::Drama {

// One way on from a switch of the script.
struct SwitchData {
  std::string val, tag;  // the value that opens it, and where it leads
  int id = 0;            // by which the server remembers it
};
// By the parameter that decides, by its value.
using SwitchRows = platform::OrderedMap<std::string, SwitchData>;
using SwitchTable = platform::OrderedMap<std::string, SwitchRows>;

namespace UI::RouteSelectDialog {

// In the album the reader picks the route, among those that they have read.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, scrollRect)
  // Not open yet. None when there is no such template.
  static platform::Ref<View> Create();
  // `picked` gets the route's tag.
  void Setup(const SwitchTable& tag_map, const std::vector<int>& alreadyReadIDs,
             platform::Callback<const std::string&> picked);
  // Without any route the window must not open.
  bool hasSelectableRoute() const { return hasRoute_; }

 private:
  void addRoute(const std::string& title, const std::string& tag);
  void addRanks(const SwitchRows& ranks, const std::vector<int>& read);

  platform::Ref<platform::ScrollView> scrollRect;
  platform::Callback<const std::string&> picked_;
  bool hasRoute_ = false;
};

// A route of the list.
class RouteSelectItem final : public platform::Component {
 public:
  FIELDS(titleText, btnRoot)
  static platform::Ref<RouteSelectItem> Create(const std::string& title,
                                               const platform::Ref<platform::Node>& root,
                                               const std::string& group, platform::Callback<> onClick);
  void Setup(const std::string& title, platform::Callback<> onClick);

 private:
  platform::Ref<platform::Text> titleText;
  platform::Ref<platform::Node> btnRoot;
};

}  // namespace UI::RouteSelectDialog
}  // namespace Vexa::Scenes::Drama
