#pragma once

#include "game/minigame/deck/deck_data.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/skills/skill_icon.h"
#include "game/ui/skills/skill_window.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

class View;

// A parameter of the idol.
class ParamView final : public platform::Component {
 public:
  FIELDS(paramIcon, paramValueText, upArrow, fontLight)
  // `isUp`: her role asks for it.
  void SetParamData(const std::shared_ptr<platform::Sprite>& icon, int value, bool isUp);
  int paramValue = 0;

 private:
  platform::Ref<platform::Image> paramIcon;
  platform::Ref<platform::Text> paramValueText;
  platform::Ref<platform::Node> upArrow, fontLight;
};

// The idol of a slot and the skills that she takes along. It also knows which ones are best.
class SkillSelect final : public platform::Component {
 public:
  FIELDS(charName, charaImage, desc_txt, advText, forFun, spBtnRoot, setSkillIconAry, paramAry,
         rootStylingBtn)
  static constexpr int SKILL_MAX = 3;

  void OnInitialize(const platform::Ref<View>& view);
  void OnOpen();
  void OnClose();
  // The panel gives way to another without an animation of its own.
  void leave() { IsOpen = false; }
  void OnSetCurrentCharData();
  // For every idol on stage: recommended_skills.cpp.
  void SetRecommendSkill();

  bool IsOpen = false;
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> spBtnView;

 private:
  void collectSkills();
  void openWindow(int place);
  void SetParam(int index, int value, bool isValueUp);

  platform::Ref<platform::Text> charName, desc_txt;
  platform::Ref<platform::RawImage> charaImage;
  platform::Ref<platform::Node> advText, spBtnRoot, rootStylingBtn;
  platform::Ref<platform::Node> forFun;  // a variety show uses no skills, and says so
  std::vector<platform::Ref<platform::Node>> setSkillIconAry;
  std::vector<platform::Ref<ParamView>> paramAry;
  std::vector<platform::Ref<Vexa::Common::UI::IdolSkillIconView::SkillIconView>> skillIconList;
  platform::Ref<Vexa::Common::UI::SkillWindow::View> skillWindowView;
  platform::Ref<View> root;
};

// The best of `skills` for so many places: the rarest, then the highest level, then by what they do.
Skills RecommendedSkills(Skills skills, int places);

// The large pink button of a panel.
platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> CreateSpButton(
    const std::string& label, const platform::Ref<platform::Node>& parent, platform::Callback<> act);

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
