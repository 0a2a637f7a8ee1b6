#pragma once

#include "game/api/play/calendar.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

// A page of the window.
struct tabGroup {
  enum TabType : std::int32_t { _NULL = -1, _Ability, _Skill, _Photo, _Total };
  FIELDS(Content, Root)
  platform::Ref<platform::Node> Content, Root;  // its rows, and all of it
};

// How the idols of the chapter are doing: their parameters, skills and photos, and what they have learned in
// all their chapters.
class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, toglleTab, tabObj, contentTab, btn_white, btnTxt, noSkillTxt, commentTxt,
               noSkillText, sprManager)
  using Home = platform::Shared<::HttpRequest::Adv::ChapterHomeResponse>;

  // `jumpStory` lets the photos' stories be read from here.
  static platform::Ref<View> Create(const Home& home, platform::Callback<> closed, bool jumpStory);

  void start() override;
  void destroy() override;

 private:
  using Idol = platform::Shared<::HttpRequest::Adv::SvAdvChara>;

  void Setup(const Home& home);
  void pressTab(tabGroup::TabType page);
  void onClickParamChange();
  // Clears the page that is open.
  void tabSet(tabGroup::TabType page);
  void SetCharaParam();
  void SetCharaSkill();
  void SetPhotoSkill();
  void SetTotalParam();
  void addAbility(const Idol& idol, int place, bool hasEntries);
  // With those who can fill her place, where there are several.
  void addIcon(const platform::Ref<platform::Node>& parent, const Idol& idol);
  platform::Ref<platform::Node> addRow(const char* path, tabGroup::TabType page);
  // Those that the master data knows.
  std::vector<std::pair<int, Idol>> idols() const;

  std::vector<platform::Ref<platform::Toggle>> toglleTab;  // of the first three pages
  std::vector<platform::Ref<platform::Node>> tabObj;       // the tabs; and what stands there on the last page
  std::vector<tabGroup> contentTab;
  platform::Ref<platform::Button> btn_white;
  platform::Ref<platform::Text> btnTxt, noSkillTxt, commentTxt, noSkillText;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;

  Home response;
  bool allowJumpStory = false;
  tabGroup::TabType tabID = tabGroup::_NULL;
  std::vector<platform::Ref<platform::Node>> charaCellObj_;  // the rows of the page
};

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
