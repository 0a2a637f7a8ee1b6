#pragma once

#include "game/minigame/deck/idol_panel.h"
#include "game/minigame/deck/item_panel.h"
#include "game/minigame/deck/score_check.h"
#include "game/minigame/deck/skill_panel.h"
#include "game/ui/training/common_menu_btn.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

class MGDeckManager;

namespace FrontUI {

// The ways from panel to panel. Each is a trigger of the front layer's animator.
enum class eTriggerType : std::int32_t {
  Entry_ScoreCheck,
  Entry_ScoreCheck_From_CharSelect,
  Entry_ScoreCheck_From_SkillSelect,
  Entry_CharSelect,
  Entry_CharSelect_From_SkillSelect,
  Entry_SkillSelect,
  Entry_SkillSelect_From_CharaSelect,
  Entry_CutIn,
  Entry_CutIn_Adv,
  Entry_UseItem_00,
  Entry_UseItem_01,
  Entry_UseItem_02,
  Entry_UseItem_03,
  Entry_LetGo,
  Num,
};
struct AnimTrigger {
  static const char* Type(eTriggerType type);
};

// Hears what the front layer's animations tell.
class FrontUIAnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnScoreCheckEntryEnd, OnCharSelectEntryEnd, OnSkillSelectEntryEnd, OnItemSelectEntryEnd,
             OnUseItemSelect, OnEnd)
  void OnScoreCheckEntryEnd() { scoreCheckEntered(); }
  void OnCharSelectEntryEnd() { charSelectEntered(); }
  void OnSkillSelectEntryEnd() { skillSelectEntered(); }
  void OnItemSelectEntryEnd() { itemSelectEntered(); }
  void OnUseItemSelect() { itemsUsed(); }
  void OnEnd() { ended(); }
  platform::Callback<> scoreCheckEntered, charSelectEntered, skillSelectEntered, itemSelectEntered, itemsUsed,
      ended;
};

class CutIn final : public platform::Component {};

// What lies over the idols: four panels that take turns.
class View final : public platform::Component {
 public:
  FIELDS(rootAnim, scoreCheck, charSelect, skillSelect, itemSelect, cutinRoot, eventPop, subMenuIcon, rest)

  void OnInitialize();
  void SetUpRestart();
  void OnFadeIn();
  void OnOpenSelectWindow();
  void fire(eTriggerType type);

  platform::Ref<FrontUI::ScoreCheck> ScoreCheck() const { return scoreCheck; }
  platform::Ref<FrontUI::CharSelect> CharSelect() const { return charSelect; }
  platform::Ref<FrontUI::SkillSelect> SkillSelect() const { return skillSelect; }
  platform::Ref<FrontUI::ItemSelect> ItemSelect() const { return itemSelect; }
  platform::Ref<platform::Animator> Anim() const { return rootAnim; }

  platform::Ref<MGDeckManager> DeckManager;
  platform::Ref<FrontUI::CutIn> CutIn;
  platform::Ref<Training::Common::CommonMenuBtn> CommonBtn;
  bool IsEntry = false;  // a panel is coming in; the slots don't take taps

  void update() override;

 private:
  void createCutIn();
  void CreateSubMenu();
  void SettingAnimState();

  platform::Ref<platform::Animator> rootAnim;
  platform::Ref<FrontUI::ScoreCheck> scoreCheck;
  platform::Ref<FrontUI::CharSelect> charSelect;
  platform::Ref<FrontUI::SkillSelect> skillSelect;
  platform::Ref<FrontUI::ItemSelect> itemSelect;
  platform::Ref<platform::Node> cutinRoot, eventPop;
  platform::Ref<platform::Node> rest;  // keeps taps from the pink button
  double entered_ = 0;                 // when the panel had come in
  std::vector<std::shared_ptr<platform::Sprite>> subMenuIcon;
};

}  // namespace FrontUI

}  // namespace Vexa::Scenes::MiniGame::MGDeck
