#pragma once

#include "game/api/player/idol_info.h"
#include "game/api/records/chara_master.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/screen/tab_list.h"
#include "game/ui/skills/appeal_window.h"

namespace Vexa::Scenes::IdolInfo::UI {

using Ranking::Table::UI::Tab::TabList;
using Ranking::Table::UI::Tab::TabVertical;

// The third tab of an idol's page: buttons to all else that the game has about her.
class ContentsTabList final : public TabList {
 public:
  struct ListContent : Content {
    FIELDS_AFTER(Content, btnBaseList)
    std::vector<platform::Ref<platform::Node>>
        btnBaseList;  // a place for each button, in the order of kButtons
  };

  void CreateTab(const TabVertical::Content& tabs, const ListContent& layout);
  // `onSeen` is called when the player has looked at something that was new.
  void Setup(int idol, platform::Callback<> onSeen);
  // Marks the tab, and the buttons behind which something new waits.
  using News = HttpRequest::Chara::CharaInfoResponse;
  void ShowNews(const News& news);

 private:
  struct ButtonKind {
    const char* label;
    void (ContentsTabList::*act)();
    int News::* isNew = nullptr;
  };
  static const ButtonKind kButtons[];

  void openVoices();
  void openPhotoBox();
  void openPhotoStories();
  void openSkills();
  void openAppeals();
  void openAchievements();
  void openAwards();
  Common::UI::SpecialAppealWindow::View::List appeals();

  int idol_ = 0;
  platform::Callback<> onSeen_;
  std::vector<platform::Ref<Common::UI::CommonButton::MenuButtonView>> buttons_;
  platform::Ref<Common::UI::SpecialAppealWindow::View> appeals_;
};

}  // namespace Vexa::Scenes::IdolInfo::UI
