/*
 * Builds the windows that tell the player what a rise in level costs, and the rows that describe a
 * photo's skills. The three cost windows share one prefab: make shows the group that fits, the
 * Create method fills it in, and setAnswer ties each button to the answer kept in checkResult.
 * That answer is static, so a caller can read it through GetBtnResult without holding the window.
 * The skill rows serve both SkillView and the result panel of the screen.
 */
#include "game/photo/strengthen/strengthen_windows.h"

#include "game/common/sound.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI::View)
KNOWN(Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI::CellCardEffectContent)
KNOWN(Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI::SkillView)

namespace Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI {

using Maker = QRVFW::uGUI::Manager;
using QRVFW::uGUI::Layer;

// ---------------------------------------------------------------- costs

platform::Ref<View> View::make(Node View::* group, platform::Callback<> closed) {
  // The group is a pointer to a member, so one loop can show the wanted node and hide the other
  // two. The group that asks for consent gets another button type, as it has two buttons instead
  // of one.
  auto window = CreateBase<View>("確認", "Prefabs/Scenes/PhotoStrengthen/UI/power_up_info_window",
                                 {.layer = Layer::UI});
  for (auto each : {&View::root_gold, &View::root_point, &View::root_gold_point})
    (window.get()->*each)->setActive(each == group);
  using Type = Common::UI::BaseWindow::Frame::BUTTON_TYPE;
  window->BaseWindowView()->SetButtonType(group == &View::root_gold_point ? Type::Type2 : Type::Type1);
  window->SetCloseWindowDelegate(std::move(closed));
  return window;
}

void View::setAnswer(int button, const char* label, BUTTON_COLOR color, bool answer) {
  // The answer is written when the button's callback runs, not when the window is built. A later
  // window overwrites it, so it has to be read before the next one is answered.
  SetButton(button, label, color, {this, [answer] { checkResult = answer; }}, true);
}

platform::Ref<View> View::CreateExpWindow(int need, int have, platform::Callback<> closed) {
  auto window = make(&View::root_point, std::move(closed));
  window->costPoint->Show(need, have);
  // The shortage is need - have, such as 1200 - 900 = 300. It is positive because the screen opens
  // this window only when the points held are below the need.
  window->LessExpComment->setText("所持強化ポイントが不足しています。\n(あと " + amount(need - have) +
                                  " 強化ポイント)");
  window->setAnswer(0, "OK", BUTTON_COLOR::Blue, false);
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::CreateGoldWindow(int need, int have, platform::Callback<> closed) {
  auto window = make(&View::root_gold, std::move(closed));
  // Uses costGold from the group root_gold; the window that asks for consent has its own lines,
  // costGoldCK and costPointCK.
  window->costGold->Show(need, have);
  window->LessGoldComment->setText("所持コインが不足しています。\n(あと " + amount(need - have) + " コイン)");
  window->setAnswer(0, "OK", BUTTON_COLOR::Blue, false);
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::CreateCheckWindow(int needGold, int haveGold, int needPoints, int havePoints,
                                            platform::Callback<> closed) {
  auto window = make(&View::root_gold_point, std::move(closed));
  window->costGoldCK->Show(needGold, haveGold);
  window->costPointCK->Show(needPoints, havePoints);
  window->setAnswer(0, "キャンセル", BUTTON_COLOR::Red, false);
  // The only button that answers true, and so the only one that leads on to the payment.
  window->setAnswer(1, "OK", BUTTON_COLOR::Blue, true);
  window->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- skills

platform::Ref<CellCardEffectContent> CellCardEffectContent::Create(const Node& cell, const Node& list) {
  return Maker::Create(cell, {.root = list, .layer = Layer::UI})->component<CellCardEffectContent>();
}

void CellCardEffectContent::SetPhotoSkillDescription(const Skill& skill, bool gray, int number, bool mark) {
  // Turns the row on whatever state the template cell was in.
  node().setActive(true);
  BaseGray->setActive(gray);
  SkillNo->setText("フォトスキル 【" + std::to_string(number) + "】");
  GetLV->setText(std::to_string(skill.card_lv));
  SkillDiscription->SetText(skill.text);
  // The badge is made even without a mark and is then hidden along with NewIconRect. Every call
  // adds another badge, so a row should be filled only once; both callers create a fresh row for
  // each skill.
  Maker::Create(badgeNew ? "Prefabs/UI/Common/ui_icon_new" : "Prefabs/UI/Common/ui_icon_mark_exc",
                {.root = NewIconRect, .layer = Layer::UI});
  NewIconRect->setActive(mark);
  highlight->setActive(mark);
}

void CellCardEffectContent::SetPhotoSkillDescriptionNew(const Skill& skill, bool gray, int number,
                                                        bool mark) {
  // Has to be set before the call below, which picks the badge by it.
  badgeNew = true;
  SetPhotoSkillDescription(skill, gray, number, mark);
}

// The level is the one to preview, not the photo's own: the screen passes its current target.
platform::Ref<SkillView> SkillView::Create(const CardData::Ref& card, int level,
                                           platform::Callback<> closed) {
  auto window = CreateBase<SkillView>("フォトスキル", "Prefabs/Scenes/PhotoStrengthen/UI/ui_sell_window",
                                      {.layer = Layer::UI});
  window->SetContent(*card, level);
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

void SkillView::SetContent(const CardData& card, int level) {
  int number = 0;
  for (auto& skill : card.base_data->skill_list) {
    // With the photo at 10 and a preview of 12, a skill at 12 is open and marked, one at 10 is
    // open without a mark, and one at 15 is gray.
    bool isOpen = skill->card_lv <= level;
    CellCardEffectContent::Create(CellCardEffectItem, SkillSetRect)
        ->SetPhotoSkillDescription(*skill, !isOpen, ++number, isOpen && card.data->lv < skill->card_lv);
  }
}

}  // namespace Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI
