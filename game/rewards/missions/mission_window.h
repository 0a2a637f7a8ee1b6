#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/rewards/missions/mission_view.h"
#include "game/rewards/parts/prize_window.h"

namespace Vexa::Scenes::Mission::MissionDialog::UI {

// 達成条件: what is to be done for a mission, and the way to where it can be done.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, setItemIcon, txtDesc, statusBar, statusText)
  using Mission = Mission::UI::Mission;
  static platform::Ref<View> CreateMissionWindow(const Mission& mission, platform::Callback<> closed);

  // Whether it was left with 挑戦する, and where that leads: none for missions that are done in passing.
  bool GetBtnChallenge() const { return isChallenge; }
  const platform::Shared<::HttpRequest::Util::SvJumpAction>& GetChallengeScene() const { return act; }

 private:
  void Setup(const Mission& mission);

  platform::Ref<platform::Node> setItemIcon;
  platform::Ref<QRVFW::uGUI::TextHyphenation> txtDesc;
  platform::Ref<platform::Image> statusBar;
  platform::Ref<platform::Text> statusText;
  platform::Shared<::HttpRequest::Util::SvJumpAction> act;
  bool isChallenge = false;
};

class PrizeView final : public Rewards::PrizeWindow {
 public:
  static platform::Ref<PrizeView> CreateBonusPriseWindow(const Pack& pack, platform::Callback<> closed);
};

}  // namespace Vexa::Scenes::Mission::MissionDialog::UI
