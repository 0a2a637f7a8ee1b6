#pragma once

#include <map>

#include "game/ui/skills/appeal_icon.h"
#include "game/ui/skills/appeal_window.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

class View;

// The special appeal that the deck takes along. The best one that its idols can do chooses itself; chosen by
// hand, it brings its idols along.
class SettingSpecialAppeal final : public platform::Component {
 public:
  FIELDS(titleText, spApName, settingSaBase, spAppealiconRoot)
  using LinkSkill = platform::Shared<HttpRequest::Chara::SvCharaLinkSkill>;

  void OnInitialize(bool isLocked, const platform::Ref<View>& view);
  // `entry`: the deck has just come, with what it was last played with.
  void SetSpAppeal(bool entry);
  void SetSAChara();
  LinkSkill GetCurrentSpAppeal() const;
  void showCurrent();

  int CurrentID = 0, DefaultID = 0;  // the default one needs nobody in particular; 0: none
  platform::Ref<Vexa::Common::UI::SpAppealIcon> SpecialAppealIcon;

 private:
  using Entry = Vexa::Common::UI::SpecialAppealWindow::SpecialAppealData;
  void SetUsetLinkSkill();
  bool isPossible(const std::array<int, 5>& members) const;
  void openWindow();

  platform::Ref<platform::Text> titleText, spApName;
  platform::Ref<platform::Node> settingSaBase, spAppealiconRoot;
  HttpRequest::Records<HttpRequest::Chara::SvCharaLinkSkill> linkSkillList;
  std::vector<Entry> useLinkSkillList;
  std::map<int, std::array<int, 5>> charIdList;  // who does it
  platform::Ref<Vexa::Common::UI::SpecialAppealWindow::View> specialWindow;
  platform::Ref<View> root;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
