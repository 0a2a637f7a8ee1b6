#pragma once

#include <map>

#include "game/api/records/chara_master.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::ChapterSelect::SelectWindow {

// By the id of a group of idols: whether its photos are shown. ALL stands for every photo.
using Filter = std::map<int, bool>;

// A unit, and those of its members who can be chosen.
struct sortUnit {
  // One member, or several who have their photos together.
  struct unit {
    FIELDS(root, tglbtn, icon, name)
    platform::Ref<platform::Node> root;
    platform::Ref<platform::Toggle> tglbtn;
    platform::Ref<platform::RawImage> icon;
    platform::Ref<platform::Text> name;
    int groupID = -1;

    void setUp(const ::HttpRequest::Chara::SvCharaGroupBase& group);
  };
  FIELDS(iconImage, units)
  platform::Ref<platform::RawImage> iconImage;
  std::vector<unit> units;

  void setUp(int unitId);
};

// The player chooses whose photos a list shows:
//
//   View::CreatePhotoFilter(filter, {this, [this](auto& chosen) { filter = chosen, showList(); }});
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, AllBtn, allFaces, sortUnits)
  static constexpr int _AllButtonID = 999;

  // `decided` hears of the choice after "OK" only. An empty filter shows all.
  static platform::Ref<View> CreatePhotoFilter(const Filter& filter,
                                               platform::Callback<const Filter&> decided);

 private:
  void setUp(const Filter& filter);
  void onAll(bool isPress);
  void onMember(int group, bool isPress);
  void allOffCheck();

  platform::Ref<platform::Toggle> AllBtn;
  std::vector<platform::Ref<platform::RawImage>> allFaces;  // the first member of each unit
  std::vector<sortUnit> sortUnits;
  Filter sortFilter;  // as it stands in the window
};

}  // namespace Vexa::Scenes::ChapterSelect::SelectWindow
