#pragma once

#include "game/minigame/deck/appeal_setting.h"
#include "game/minigame/deck/deck_windows.h"
#include "game/minigame/deck/score_gauge.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

// How much stamina the play may cost. More brings more.
class SettingUseSP final : public platform::Component {
 public:
  FIELDS(settingSpBase, spValue, dropRate, pointRate, dropRateBase, pointRateBase, btnLeft, btnRight)
  using Rates = HttpRequest::Array<float>;
  void OnInitialize(bool isLocked, int defaultSp, int min, int max, bool isEvent, Rates rates);
  void SpColorUpdate();
  void readStamina();
  int UserSp = 0, UseSp = 0;  // what the player has, and what the play takes

 private:
  void change(int step);
  void show();
  static void enable(const platform::Ref<platform::Button>& button, bool enabled);

  platform::Ref<platform::Node> settingSpBase, dropRateBase, pointRateBase;
  platform::Ref<platform::Text> spValue, dropRate, pointRate;
  platform::Ref<platform::Button> btnLeft, btnRight;
  int defaultSp_ = 0, min_ = 0, max_ = 0;
  bool isEvent_ = false, listens_ = false;
  Rates rates_;
};

// Where the deck rests: its score, its special appeal, its stamina, and the button that settles it.
class ScoreCheck final : public platform::Component {
 public:
  FIELDS(spBtnRoot, useSp, settingSpAppeal, paramInfo)
  void OnInitialize(const platform::Ref<View>& view);

  platform::Ref<FrontUI::ParamInfo> ParamInfo() const { return paramInfo; }
  platform::Ref<SettingSpecialAppeal> SettingSpAppeal() const { return settingSpAppeal; }
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> SpBtn() const { return spBtnView; }
  platform::Ref<SettingUseSP> UseSp() const { return useSp; }
  bool isPressToNext = false;  // the deck is on its way to the server, or settled
  void update() override;
  void disable() override { waitForIdols(false); }

 private:
  void ready();
  void waitForIdols(bool waits);
  void askForSkills(const std::vector<int>& idols);
  void fix(bool asked);
  void toItems(bool asked);

  platform::Ref<platform::Node> spBtnRoot;
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> spBtnView;
  platform::Ref<SettingUseSP> useSp;
  platform::Ref<SettingSpecialAppeal> settingSpAppeal;
  platform::Ref<FrontUI::ParamInfo> paramInfo;
  platform::Ref<CheckDeck::View> confirmationWindow;
  platform::Ref<CheckSetSkillDialog::View> checkSetSkillView;
  bool isRecovering_ = false;  // the player is offered stamina
  bool isWaiting_ = false;     // has pressed the button before the idols were here
  platform::Ref<View> root;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
