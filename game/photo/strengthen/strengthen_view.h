#pragma once

#include "game/photo/growth/growth_view.h"
#include "game/ui/items/cost_line.h"
#include "platform/core/content_event.h"
#include "platform/ui/events.h"

namespace Vexa::Scenes::PhotoStrengthen {

// Tells when a finger comes down on a button, and when it has gone.
class PressReceiver final : public platform::Component,
                            public platform::PointerDownHandler,
                            public platform::PointerUpHandler,
                            public platform::PointerExitHandler {
 public:
  FIELDS(onPress, onRelease)
  void onPointerDown(platform::PointerEvent&) override { onPress(); }
  void onPointerUp(platform::PointerEvent&) override { onRelease(); }
  void onPointerExit(platform::PointerEvent&) override { onRelease(); }
  void disable() override { onRelease(); }

 private:
  platform::ContentEvent<> onPress, onRelease;
};

namespace UI {

// A photo's way to a higher level: the list, what the chosen level costs, and what it brought.
class View final : public PhotoGrowth::GrowthView {
 public:
  using Card = CardData::Ref;
  using Text = platform::Ref<platform::Text>;
  using Rows = platform::Ref<PhotoGrowth::ParameterRows>;
  using Image = platform::Ref<platform::Image>;
  FIELDS_AFTER(GrowthView, name, print, StrengthenCardmui, SkillItemRect, ParameterBtnRect, PhotoEffeBtnRect,
               ConfirmBtnRect, btn_plus, btn_minus, TextLevelNow, TextLevelAfter, TextAddLevel, TextMaxLevel,
               TextSkillGetLevel, gauge, gaugeNext, nextSkill, nextSkillGained, costPoint, costGold,
               StrengthenCardmuiAfter, ResultBeforeLevel, ResultAfterLevel, NullSkillItemAfter,
               OKBtnRectAFter, StrengthenCardmuiSkill, SkillSetRect, CellCardEffectItem, OKBtnRectAFterSecond)
  OPERATIONS(OnPointerDownPlusButton, OnPointerUpPlusButton, OnPointerDownMinusButton, OnPointerUpMinusButton)

  // ---- set by the scene

  platform::Callback<> onClickBackScene, onClickStrengthenCard, onClickStrengthenBefore, onClickStrengthenOK,
      onTapScreen, onClickResultOK, onClickResultSkillOK;

  void SetUp();

  // ---- one after the other

  void SetPhotoListView();
  void SetEnhancedScreenView();
  void SetEnhancedDialogView();
  void SetEnhancedEffectView();
  void SetResultView();
  void SetResultSecondView();

  const Card& SelectCardData() const { return selectStrenghenCardData; }
  int PhotoUpLevel() const { return nextLevel - nowLevel; }
  // What has become of the photo.
  void SetResult(const Card& card, int oldLevel) { resulCardData = card, resultOldLV = oldLevel; }

  // ---- buttons that go on while they are held

  void OnPointerDownPlusButton() { plus_.press(), minus_.isDown = false; }
  void OnPointerUpPlusButton() { plus_.isDown = false; }
  void OnPointerDownMinusButton() { minus_.press(), plus_.isDown = false; }
  void OnPointerUpMinusButton() { minus_.isDown = false; }
  void awake() override;
  void update() override;

 private:
  // Steps come faster and faster. All numbers count frames, of which a second has 30.
  struct Hold {
    static constexpr int WAIT_MAX = 20, WAIT_MIN = 3, WAIT_BREAK = 3;
    bool isDown = false;
    int wait = WAIT_MAX, count = 0;
    void press() { *this = {.isDown = true}; }
    bool steps();  // once a frame
  };

  void step(int levels);
  void ChangeStrengthenParam();
  void showTarget();
  void showCost();
  void showNextSkill();
  void turnPrint();
  bool isAtCap() const { return nowLevel >= maxLevel; }

  // ---- the level

  Text name;
  platform::Ref<platform::Animator> print;  // the photo in front, its parameters on the back
  Node StrengthenCardmui, ParameterBtnRect, PhotoEffeBtnRect, ConfirmBtnRect;
  Rows SkillItemRect;
  platform::Ref<platform::Button> btn_plus, btn_minus;
  Text TextLevelNow, TextLevelAfter, TextAddLevel, TextMaxLevel, TextSkillGetLevel;
  Image gauge, gaugeNext;
  Node nextSkill, nextSkillGained;  // where on the gauge it waits, and its look once the target is beyond
  platform::Ref<PhotoGrowth::CostLine> costPoint, costGold;

  // ---- the results

  Node StrengthenCardmuiAfter, OKBtnRectAFter;
  Text ResultBeforeLevel, ResultAfterLevel;
  Rows NullSkillItemAfter;
  Node StrengthenCardmuiSkill, SkillSetRect, CellCardEffectItem, OKBtnRectAFterSecond;

  Card selectStrenghenCardData, resulCardData;
  int nowLevel = 0, maxLevel = 0, nextLevel = 0, resultOldLV = 0;
  int needLVupExp = 0, needLVupGold = 0, iPoint = 0, gPoint = 0;
  bool isChoosing_ = false;  // the target can change; not while the player is asked whether to pay for it
  bool showsBack_ = false;
  Button parameterButton_, strengthenButton_;
  Hold plus_, minus_;
  float frames_ = 0;
};

}  // namespace UI
}  // namespace Vexa::Scenes::PhotoStrengthen
