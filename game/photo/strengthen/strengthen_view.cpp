/*
 * Shows a photo list, lets the player choose a higher level for one photo, and then shows the
 * effect and the results of raising it. The Set...View methods switch the panels, and what follows
 * a panel is left to callbacks set by the scene. SetEnhancedScreenView loads the levels and the
 * amounts held; after that a change of target runs through step, ChangeStrengthenParam, showTarget
 * and showCost. The sums left by showCost decide which window SetEnhancedDialogView opens.
 * SetResult has to store the grown photo before the result panels are shown, since they
 * dereference it.
 */
#include "game/photo/strengthen/strengthen_view.h"

#include "framework/http/define.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/item_data.h"
#include "game/photo/strengthen/strengthen_windows.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::PressReceiver)
KNOWN(Vexa::Scenes::PhotoStrengthen::UI::View)

namespace Vexa::Scenes::PhotoStrengthen::UI {

using Common::UI::CommonButton::ButtonManager;
using QRVFW::Server::ItemDef;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

namespace {

enum Panel { kList, kLevel, kResult, kSkills };

std::string level(int number) { return "Lv " + std::to_string(number); }

// Having no stack of the item counts as 0, so the price checks need no null case.
int held(int item) {
  auto stack = ItemData::getByItemId(item);
  return stack ? stack->num() : 0;
}

}  // namespace

// A click moves the target by one level, while holding a button goes through update. Both end in
// step, which keeps the limits.
void View::awake() {
  btn_plus->onClick().add({this, [this] { step(1); }});
  btn_minus->onClick().add({this, [this] { step(-1); }});
}

void View::SetUp() {
  showPanel(kList);
  list()->SetCaption("強化フォト選択");
  // The photo is stored before the scene is told, so SelectCardData already returns the new choice
  // inside onClickStrengthenCard.
  list()->onClickCard = {this, [this](auto& photo) {
                           selectStrenghenCardData = photo;
                           onClickStrengthenCard();
                         }};
  list()->SetUp(CardData::getList());
}

void View::SetPhotoListView() {
  showPanel(kList);
  list()->Refresh();
}

// ---------------------------------------------------------------- the level

void View::SetEnhancedScreenView() {
  showPanel(kLevel);
  isChoosing_ = true;
  // Forgets a press left over from the last visit; otherwise the target would start to move on its
  // own.
  plus_ = minus_ = {};
  resulCardData = nullptr;
  // The player may have got another copy in the meantime.
  auto& photo = selectStrenghenCardData = CardData::getByBaseId(selectStrenghenCardData->base_data->id);
  nowLevel = photo->data->lv;
  maxLevel = photo->data->max_lv;
  // The first target is one level up, or the present level for a photo at its cap: 10 of 40 gives
  // 11, 40 of 40 gives 40.
  nextLevel = std::min(nowLevel + 1, maxLevel);
  // Both amounts are read once here, so after a payment they are out of date until this method
  // runs again.
  iPoint = held(ItemDef::CARD_MERGE_POINT);
  gPoint = held(ItemDef::GOLD);

  name->setText(photo->name_full());
  putPhoto(StrengthenCardmui, photo);
  TextLevelNow->setText(level(nowLevel));
  TextMaxLevel->setText("最大" + level(maxLevel));
  gauge->setFillAmount(static_cast<float>(nowLevel) / static_cast<float>(maxLevel));

  for (auto& place : {PhotoEffeBtnRect, ParameterBtnRect})
    for (auto* old : std::vector(place->children())) old->remove();
  auto put = [](const Node& place, const char* label, platform::Callback<> act) {
    auto button =
        ButtonManager::CreateButton(ButtonManager::Type::WhiteM, label, place, std::move(act), true);
    button->node().rect()->stretch();
    return button;
  };
  put(PhotoEffeBtnRect, "フォトスキル\n確認", {this, [this] {
                                                 Sound::PlayOk();
                                                 StrengthingDialog::UI::SkillView::Create(
                                                     selectStrenghenCardData, nextLevel, {});
                                               }});
  parameterButton_ = put(ParameterBtnRect, "パラメータ\n確認", {this, [this] { turnPrint(); }});
  showsBack_ = false;
  print->setTrigger("front");
  // Has to exist before showTarget, because showCost at its end switches this button on or off.
  strengthenButton_ = putButton(ConfirmBtnRect, "強化", {this, [this] {
                                                           Sound::PlayOk();
                                                           onClickStrengthenBefore();
                                                         }});
  // Places the marker that showTarget compares the gauge with, so it comes first.
  showNextSkill();
  showTarget();
}

void View::turnPrint() {
  Sound::PlayOk();
  showsBack_ = !showsBack_;
  print->setTrigger(showsBack_ ? "to_back" : "to_front");
  parameterButton_->SetTwoLineLabel(showsBack_ ? "フォト\n確認" : "パラメータ\n確認");
}

void View::showNextSkill() {
  constexpr int kNever = 99;
  auto& skills = selectStrenghenCardData->base_data->skill_list;
  // Takes the first match in list order, which is the nearest skill only if skill_list rises by
  // level.
  auto next = std::ranges::find_if(skills, [this](auto& skill) { return skill->card_lv > nowLevel; });
  // 0 stands for no further skill: the list has ended, or the level found is 99 or more. The text
  // then shows "--" and the marker is hidden.
  int at = next != skills.end() && (*next)->card_lv < kNever ? (*next)->card_lv : 0;
  TextSkillGetLevel->setText("Lv " + (at ? std::to_string(at) : "--") + "でフォトスキル獲得");
  // Its place on the way to the highest level, unless that has to rise first.
  nextSkill->setActive(at > 0 && at <= maxLevel);
  // A skill at level 20 with a highest level of 40 puts the marker at 0.5, halfway along the
  // gauge.
  float part = static_cast<float>(at) / static_cast<float>(maxLevel);
  nextSkill->rect()->setAnchors({part, 0.5f}, {part, 0.5f});
}

void View::step(int levels) {
  // Held buttons keep calling from update, so this is what stops them while a window asks about
  // the price.
  if (!isChoosing_) return;
  // At level 10 of 40 the target stays between 11 and 40. At the cap both limits are maxLevel, so
  // it cannot move.
  int target = std::clamp(nextLevel + levels, std::min(nowLevel + 1, maxLevel), maxLevel);
  // At a limit nothing changes, so no sound is played and no cost is added up again.
  if (target == nextLevel) return;
  nextLevel = target;
  ChangeStrengthenParam();
}

void View::ChangeStrengthenParam() {
  Sound::Play(SE::SE_00_0005);
  showTarget();
}

void View::showTarget() {
  auto& photo = selectStrenghenCardData;
  TextLevelAfter->setText(level(nextLevel));
  TextAddLevel->setText("+" + std::to_string(PhotoUpLevel()));
  float part = static_cast<float>(nextLevel) / static_cast<float>(maxLevel);
  gaugeNext->setFillAmount(part);
  // Both sides are a level divided by maxLevel, so a target exactly at the skill's level counts as
  // reached.
  nextSkillGained->setActive(part >= nextSkill->rect()->lowerAnchor().x);
  btn_plus->setInteractable(nextLevel < maxLevel);
  btn_minus->setInteractable(nextLevel > nowLevel + 1);
  SkillItemRect->Show(photo->getParamByLv(nowLevel), photo->getParamByLv(nextLevel));
  showCost();
}

// Adds up the price of each level passed, not just the last: from 10 to 12 it sums levels 11 and
// 12. The totals stay in the members for SetEnhancedDialogView.
void View::showCost() {
  needLVupExp = needLVupGold = 0;
  bool isKnown = true;
  int rarity = selectStrenghenCardData->base_data->rarity;
  for (int lv = nowLevel + 1; lv <= nextLevel; ++lv) {
    auto cost = Context::data().basedata()->GetCardLvBase(rarity, lv);
    if (!cost) {
      platform::Log::error("no cost for level " + std::to_string(lv) + " of rarity " +
                           std::to_string(rarity));
      // The sums are incomplete from here on; isKnown keeps them from being shown or paid.
      isKnown = false;
      break;
    }
    needLVupExp += cost->exp;
    needLVupGold += cost->gold;
  }
  // Too few points or too little gold do not switch the button off, as SetEnhancedDialogView
  // answers that with its own windows. At the cap the loop adds nothing, and the cost lines get no
  // amount instead of 0.
  bool canGrow = isKnown && !isAtCap();
  strengthenButton_->button()->setInteractable(canGrow);
  costPoint->Show(canGrow ? std::optional(needLVupExp) : std::nullopt, iPoint);
  costGold->Show(canGrow ? std::optional(needLVupGold) : std::nullopt, gPoint);
}

// ---------------------------------------------------------------- held buttons

bool View::Hold::steps() {
  // A step comes after wait / 3 frames in whole numbers, at first 20 / 3 = 6. Each step lowers
  // wait by one, so 17 gives 5 frames, and from 5 down there is a step every frame. Lowering ends
  // at 2.
  if (!isDown || ++count < wait / WAIT_BREAK) return false;
  if (wait >= WAIT_MIN) --wait;
  count = 0;
  return true;
}

void View::update() {
  constexpr float kFrames = 30;
  if (!plus_.isDown && !minus_.isDown) return;
  // Turns elapsed time into ticks of a thirtieth of a second, so the pace does not depend on the
  // frame rate. At 60 frames a second each update adds 0.5 and every second one ticks. A long
  // frame runs several ticks, and the fraction is carried over.
  for (frames_ += platform::Clock::delta() * kFrames; frames_ >= 1; --frames_) {
    if (plus_.steps()) step(1);
    if (minus_.steps()) step(-1);
  }
}

// ---------------------------------------------------------------- growing

void View::SetEnhancedDialogView() {
  // Freezes the target, so the amounts in the window stay those of the chosen level.
  // SetEnhancedScreenView allows changes again.
  isChoosing_ = false;
  using Window = StrengthingDialog::UI::View;
  platform::Callback<> back{this, [this] {
                              Sound::PlayOk();
                              onClickBackScene();
                            }};
  // Points are checked before gold, so a player short of both is told only about the points.
  if (iPoint < needLVupExp) {
    Window::CreateExpWindow(needLVupExp, iPoint, back);
  } else if (gPoint < needLVupGold) {
    Window::CreateGoldWindow(needLVupGold, gPoint, back);
  } else {
    Window::CreateCheckWindow(needLVupGold, gPoint, needLVupExp, iPoint,
                              {this, [this] {
                                 Sound::PlayOk();
                                 Window::GetBtnResult() ? onClickStrengthenOK() : onClickBackScene();
                               }});
  }
}

void View::SetEnhancedEffectView() {
  constexpr float kLength = 3;
  auto effect = playEffect({{0, SE::SE_00_0020}, {0.83f, SE::SE_00_0021}, {1.83f, SE::SE_00_0022}}, kLength,
                           onTapScreen);
  putPhoto(effect->find("anim_root/root_card/null_card_m_ui"), resulCardData);
}

// The old parameters are not stored anywhere: getParamByLv works them out from the grown photo and
// resultOldLV.
void View::SetResultView() {
  showPanel(kResult);
  endEffect();
  putPhoto(StrengthenCardmuiAfter, resulCardData);
  ResultBeforeLevel->setText(level(resultOldLV));
  ResultAfterLevel->setText(level(resulCardData->data->lv));
  showBanner("レベルアップ結果", *resulCardData);
  NullSkillItemAfter->Show(resulCardData->getParamByLv(resultOldLV),
                           resulCardData->getParamByLv(resulCardData->data->lv));
  NullSkillItemAfter->CountUp();
  putOK(OKBtnRectAFter, {this, [this] {
                           Sound::PlayOk();
                           onClickResultOK();
                         }});
}

void View::SetResultSecondView() {
  showPanel(kSkills);
  putPhoto(StrengthenCardmuiSkill, resulCardData);
  showBanner("レベルアップ結果", *resulCardData);
  // Rows of an earlier result would otherwise stay in the list beside the new ones.
  for (auto* old : std::vector(SkillSetRect->children())) old->remove();
  int now = resulCardData->data->lv, number = 0;
  for (auto& skill : resulCardData->base_data->skill_list) {
    // For a rise from 10 to 20, a skill at 15 is open and marked, one at 10 is open without a
    // mark, and one at 25 is gray.
    bool isOpen = skill->card_lv <= now;
    StrengthingDialog::UI::CellCardEffectContent::Create(CellCardEffectItem, SkillSetRect)
        ->SetPhotoSkillDescriptionNew(*skill, !isOpen, ++number, isOpen && resultOldLV < skill->card_lv);
  }
  putOK(OKBtnRectAFterSecond, {this, [this] {
                                 Sound::PlayOk();
                                 onClickResultSkillOK();
                               }});
}

}  // namespace Vexa::Scenes::PhotoStrengthen::UI
