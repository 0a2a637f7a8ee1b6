/*
 * Draws the columns of the deck and keeps them in a row. The row makes one column per slot from a
 * prefab, sets its Id, gives it the tap callbacks and later passes on calls by slot number. A
 * column switches only its own images, texts, buttons and animators and knows nothing of its
 * neighbours. The idols' conditions are kept in the deck's SelectCharaList; the row turns them
 * into sprites and hands these to the columns.
 */
#include "game/minigame/deck/slot_row.h"

#include "framework/ui/manager.h"
#include "game/chara/animator_param.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/middle_view.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::CharFrame)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::MiddleUI::CharFrameList)

namespace Vexa::Scenes::MiniGame::MGDeck {

using Maker = QRVFW::uGUI::Manager;
using Vexa::Common::SetAnimationContollerParam::SetTriggerX;

// ---------------------------------------------------------------- a column

// Ready to be switched on: the object is there, its picture isn't.
void CharFrame::awake() {
  // With the node active, OnSelect and OnUnSelect only have to switch the image; on an inactive
  // node an enabled image would stay unseen.
  selectFrameImage->node().setActive(true);
  selectFrameImage->setEnabled(false);
}

void CharFrame::OnInitialize(const platform::Ref<MiddleUI::View>& view) {
  root = view;
  // Depends on Id, which the row has to set before this call.
  renderImage->setTexture(view->DeckManager->slotPicture(Id));
  if (auto icon = Maker::Create(loadingIcon, {.root = rootLoadingIcon}))
    LoadingAnim = icon->find("anim_root")->component<platform::Animator>();
  showLoading(false);
  enableChange(false);
  // The handlers read tapped and changeTapped at the moment of the tap, so the row may set or
  // replace them after the columns are made.
  btnObj->component<platform::Button>()->onClick().add({this, [this] { tapped(Id); }});
  charaChangeBtn->onClick().add({this, [this] { changeTapped(Id); }});
}

void CharFrame::enableChange(bool on) {
  charaChangeBtn->node().setActive(on);
  charaChangeBtn->setInteractable(on);
  charaChangeBtnText->setEnabled(on);
  charaChangeBtnAdd->setActive(on);
}

void CharFrame::OnSelect() {
  selectFrameImage->setEnabled(true);
  frameTopImage->setEnabled(false);
  frameBottomImage->setEnabled(true);
  anim->setTrigger("entry");
  tapText->setEnabled(false);
  // The change button comes with the selection, except in adv play, where it stays hidden.
  enableChange(!MGContext::data().GetAdvFlg());
}

void CharFrame::OnUnSelect() {
  selectFrameImage->setEnabled(false);
  // The top frame tells whether SelectIdol has marked the column. OnSelect turns it off, so
  // leaving right after that darkens the bottom as well; if SelectIdol came in between, both stay
  // lit.
  frameBottomImage->setEnabled(frameTopImage->enabled());
  anim->setTrigger("out");
  tapText->setEnabled(true);
  enableChange(false);
}

void CharFrame::SelectIdol() {
  frameTopImage->setEnabled(true);
  frameBottomImage->setEnabled(true);
  enableChange(!MGContext::data().GetAdvFlg());
}

void CharFrame::UnSelectIdol() {
  frameTopImage->setEnabled(false);
  frameBottomImage->setEnabled(false);
  enableChange(false);
}

void CharFrame::OnSwitchShift(bool isEmpty) {
  // One of the two is visible: shiftObj for an empty slot, the filmed picture for a taken one.
  shiftObj->setActive(isEmpty);
  renderImage->node().setActive(!isEmpty);
}

void CharFrame::SetSkillBtnColor(eColorType color) {
  // A value other than these three, such as Num, leaves the colour as it is.
  if (color == eColorType::Black) charaChangeBtnText->setColor({0, 0, 0, 1});
  // The parts are given in steps of 255 and brought to the range 0 to 1: 57 becomes about 0.22,
  // 196 about 0.77.
  if (color == eColorType::Blue) charaChangeBtnText->setColor({57 / 255.f, 196 / 255.f, 1, 1});
  if (color == eColorType::Red) charaChangeBtnText->setColor({1, 0, 0, 1});
}

void CharFrame::OnInvisibleFrame() {
  // The filmed picture and the condition badge aren't switched here, so the row can still set the
  // badge afterwards.
  for (auto& image : {selectFrameImage, frameTopImage, frameBottomImage}) image->setEnabled(false);
  for (auto& object : {topObj, shiftObj, btnObj}) object->setActive(false);
  showLoading(false);
  enableChange(false);
}

void CharFrame::showLoading(bool on) {
  if (!LoadingAnim) return;
  // The node is switched on before the trigger is set, so the animator is active when it gets it.
  LoadingAnim->node().setActive(on);
  if (on) SetTriggerX(LoadingAnim, "entry");
}

void CharFrame::showSkills(bool hasIdol, const Skills& skills, int places) {
  // Without an idol this is the only step. Otherwise a place counts as filled when its skill
  // exists and has an id other than 0. With three places and a list of two, the third icon isn't
  // touched by the loop.
  skillIcons->SetSkillMax(places);
  for (int i = 0; hasIdol && i < places && i < static_cast<int>(skills.size()); ++i)
    skillIcons->SetSkillStatus(i, skills[i] && skills[i]->id != 0);
}

// ---------------------------------------------------------------- her condition

CharFrame::Image CharFrame::conditionIcon() const {
  // The path has to match the nodes of the prefab, as the result is used without a test.
  return tensionBase->find("Tension/base/icon")->component<platform::Image>();
}

void CharFrame::OnSetTension(const Sprite& icon) {
  tensionBase->setActive(true);
  conditionIcon()->setSprite(icon);
}

void CharFrame::OnChengeCondition(const Sprite& icon) {
  auto receiver = conditionAnim->component<ConditionAnimReceiver>();
  if (!receiver) return OnSetTension(icon);
  // The old sprite stays until the receiver calls back during the animation. The callback is set
  // before the trigger, so that it is there in time. Without a receiver the sprite is changed at
  // once.
  receiver->onEntryCondition = {this, [this, icon] { conditionIcon()->setSprite(icon); }};
  conditionAnim->setTrigger("entry");
}

// ---------------------------------------------------------------- the row

namespace MiddleUI {

void CharFrameList::OnInitialize(const platform::Ref<View>& view) {
  root = view;
  auto& deck = *view->DeckManager;
  for (int slot = 0; slot < deck.UseCharacterNum; ++slot) {
    auto frame = Maker::Create<CharFrame>("Prefabs/Scenes/MiniGame/MGDeck/UI/MiddleUI/ui_CharFrameBase_item",
                                          {.root = &node()});
    // The columns made so far stay in the list, but the order on screen and the steps for adv play
    // and a restart are skipped.
    if (!frame) return;
    frame->Id = slot;
    frame->OnInitialize(view);
    charFrameList.push_back(frame);
  }
  ChangeFramePos();
  if (deck.IsAdv) {
    AllSkillBtnDisabled();
    OnSetTension();
  }
  if (MGContext::data().IsRestart) {
    OnInvisibleFrame();
    OnSetTension();
  }
}

void CharFrameList::ChangeFramePos() {
  int count = static_cast<int>(charFrameList.size());
  if (count < 3 || count > 5) return;
  // Moves columns to the front of the parent's children. Five columns 0 1 2 3 4 become 2 0 1 3 4
  // and then 4 2 0 1 3; four become 2 0 1 3, three become 2 0 1. Slot 0 is thus never at the edge.
  charFrameList[2]->node().setSiblingIndex(0);
  if (count == 5) charFrameList[4]->node().setSiblingIndex(0);
}

void CharFrameList::SetButtonAction(const platform::Callback<int>& act) {
  for (auto& frame : charFrameList) frame->tapped = act;
}

void CharFrameList::SetSkillButtonAction(const platform::Callback<int>& act) {
  for (auto& frame : charFrameList) frame->changeTapped = act;
}

void CharFrameList::OnUnActive_All() {
  for (auto& frame : charFrameList) frame->node().setActive(false);
}

CharFrameList::Sprite CharFrameList::conditionSprite(int condition) const {
  // A number outside the table gives an empty sprite instead of a read past its end.
  return condition >= 0 && condition < static_cast<int>(sprites.size()) ? sprites[condition] : nullptr;
}

void CharFrameList::OnSetTension() {
  auto& idols = root->DeckManager->SelectCharaList;
  // Slots without an idol are passed over, and their badges keep their state.
  for (int slot = 0; slot < static_cast<int>(idols.size()); ++slot)
    if (idols[slot].charId > 0) on(slot, &CharFrame::OnSetTension, conditionSprite(idols[slot].condition));
}

void CharFrameList::OnUpTension(int gain) {
  constexpr int kBest = 4;
  auto& idols = root->DeckManager->SelectCharaList;
  for (int slot = 0; slot < static_cast<int>(idols.size()); ++slot) {
    // Changes the deck's own data, not just the picture. The cap holds whatever the gain:
    // condition 3 with a gain of 2 becomes 4, not 5.
    idols[slot].condition = std::min(idols[slot].condition + gain, kBest);
    on(slot, &CharFrame::OnChengeCondition, conditionSprite(idols[slot].condition));
  }
}

}  // namespace MiddleUI

}  // namespace Vexa::Scenes::MiniGame::MGDeck
