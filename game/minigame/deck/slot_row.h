/*
 * Lets the rest of the deck speak to its columns by slot number. The row looks the column up with
 * Item and passes the call on through on(), or through onAll() when it is meant for the whole row.
 * Taps travel the other way: a column calls its callback with its Id, and whoever set that
 * callback decides what happens. The columns must exist before callbacks or states are set, so the
 * row's OnInitialize comes first.
 */
#pragma once

#include "game/minigame/deck/deck_data.h"
#include "game/minigame/parts/deck_widgets.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

// Colours for the words on the change button. Num is the number of colours and not a colour
// itself.
enum class eColorType : std::int32_t { Black, Blue, Red, Num };

namespace MiddleUI {
// Naming the class is enough for the references held here; slot_row.cpp includes middle_view.h to
// use it.
class View;
}

// One column of the deck: the filmed idol, her role and skills below her, and what can be tapped.
class CharFrame final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Image = platform::Ref<platform::Image>;
  using Sprite = std::shared_ptr<platform::Sprite>;
  FIELDS(anim, conditionAnim, tensionBase, renderImage, selectFrameImage, frameTopImage, frameBottomImage,
         btnObj, tapText, topObj, shiftObj, charaChangeBtn, charaChangeBtnAdd, charaChangeBtnText, castName,
         paramIcon, rootLoadingIcon, loadingIcon, skillIcons)

  void OnInitialize(const platform::Ref<MiddleUI::View>& view);
  void OnSelect();
  void OnUnSelect();
  // Lights the top and bottom frames only. The selection image, the animation and the tap text
  // belong to OnSelect.
  void SelectIdol();
  void UnSelectIdol();
  // True means that the slot is empty, which hides the filmed picture.
  void OnSwitchShift(bool on);
  void SetSkillBtnColor(eColorType color);
  // Holds until the next OnSelect or SelectIdol, which decide anew by the adv flag.
  void SkillBtnDisabled() { enableChange(false); }
  // Only the idol stays.
  void OnInvisibleFrame();
  void OnSetCastName(const std::string& name) { castName->setText(name); }
  void OnSetParamIcon(const Sprite& icon) { paramIcon->setSprite(icon); }
  // Also turns the badge on, so it undoes OnInvisibleCondition.
  void OnSetTension(const Sprite& icon);
  // When the badge has turned away from the player.
  void OnChengeCondition(const Sprite& icon);
  // OnChengeCondition doesn't bring the badge back when it finds a receiver; it only changes the
  // sprite and plays the animation.
  void OnInvisibleCondition() { tensionBase->setActive(false); }
  void showLoading(bool on);
  void showSkills(bool hasIdol, const Skills& skills, int places);
  platform::Animator::Info state() const { return anim->current(); }
  const platform::Ref<platform::RawImage>& picture() const { return renderImage; }

  // Chooses the picture during OnInitialize and is later the number that both tap callbacks
  // receive.
  int Id = 0;  // its slot
  // Empty if the loading icon couldn't be made; showLoading then does nothing.
  platform::Ref<platform::Animator> LoadingAnim;
  platform::Callback<int> tapped, changeTapped;

  void awake() override;

 private:
  // The change button is shown and hidden only here, so its node, its clicks, its text and the
  // extra mark stay in step.
  void enableChange(bool on);
  Image conditionIcon() const;

  platform::Ref<platform::Animator> anim, conditionAnim;
  Node tensionBase, btnObj, topObj, shiftObj, charaChangeBtnAdd, rootLoadingIcon, loadingIcon;
  platform::Ref<platform::RawImage> renderImage;
  Image selectFrameImage, frameTopImage, frameBottomImage, paramIcon;
  platform::Ref<platform::Text> tapText, charaChangeBtnText, castName;
  platform::Ref<platform::Button> charaChangeBtn;
  platform::Ref<SetSkillIcons> skillIcons;
  platform::Ref<MiddleUI::View> root;
};

namespace MiddleUI {

// All columns. Calls for a slot that doesn't exist change nothing.
class CharFrameList final : public platform::Component {
 public:
  using Frame = platform::Ref<CharFrame>;
  using Sprite = CharFrame::Sprite;
  FIELDS(sprites)

  void OnInitialize(const platform::Ref<View>& view);
  // Gives an empty reference outside the list. The deck uses -1 for "no slot chosen", so callers
  // may pass that without a test.
  Frame Item(int slot) const {
    return slot >= 0 && slot < static_cast<int>(charFrameList.size()) ? charFrameList[slot] : Frame();
  }
  // The first idols stand in the middle.
  void ChangeFramePos();
  // Reaches the columns that exist at the time of the call and replaces the callback they had.
  void SetButtonAction(const platform::Callback<int>& act);
  void SetSkillButtonAction(const platform::Callback<int>& act);

  void OnSelect(int slot) { on(slot, &CharFrame::OnSelect); }
  void OnUnSelect(int slot) { on(slot, &CharFrame::OnUnSelect); }
  // A column has a single look for being selected, so leaving the skills undoes the same things as
  // leaving the idol.
  void UnSelectSkill(int slot) { on(slot, &CharFrame::OnUnSelect); }
  void SelectIdol(int slot) { on(slot, &CharFrame::SelectIdol); }
  void UnSelectIdol(int slot) { on(slot, &CharFrame::UnSelectIdol); }
  void OnSwitchShift(int slot, bool isEmpty) { on(slot, &CharFrame::OnSwitchShift, isEmpty); }
  void SetSkillBtnColor(int slot, eColorType color) { on(slot, &CharFrame::SetSkillBtnColor, color); }
  void OnSetCastName(int slot, const std::string& name) { on(slot, &CharFrame::OnSetCastName, name); }
  void OnSetParamIcon(int slot, const Sprite& icon) { on(slot, &CharFrame::OnSetParamIcon, icon); }
  void showLoading(int slot, bool isLoading) { on(slot, &CharFrame::showLoading, isLoading); }
  void showSkills(int slot, bool hasIdol, const Skills& skills, int places) {
    on(slot, &CharFrame::showSkills, hasIdol, skills, places);
  }
  // Works on the column's node and not on a CharFrame method, so it can't go through on().
  void SetActive(int slot, bool active) {
    if (auto frame = Item(slot)) frame->node().setActive(active);
  }
  // A missing slot gives a default Info, which the caller can't tell from a real one by the type
  // alone.
  platform::Animator::Info GetAnimationState(int slot) const {
    auto frame = Item(slot);
    return frame ? frame->state() : platform::Animator::Info();
  }
  platform::Ref<platform::RawImage> picture(int slot) const {
    auto frame = Item(slot);
    return frame ? frame->picture() : platform::Ref<platform::RawImage>();
  }

  void AllSkillBtnDisabled() { onAll(&CharFrame::SkillBtnDisabled); }
  void OnInvisibleFrame() { onAll(&CharFrame::OnInvisibleFrame); }
  void OnInvisibleCondition() { onAll(&CharFrame::OnInvisibleCondition); }
  void OnUnActive_All();

  // Everyone's condition, and what raises it.
  void OnSetTension();
  // Adds to the stored conditions, so calling it twice raises them twice, up to the cap.
  void OnUpTension(int gain);

 private:
  // Takes a pointer to a CharFrame method and its arguments. For example, on(2,
  // &CharFrame::showLoading, true) runs showLoading(true) on the third column, or nothing when
  // there are only two. The arguments are passed by reference, so a missing column costs no copy.
  template <class F, class... Args>
  void on(int slot, F call, const Args&... args) {
    if (auto frame = Item(slot)) ((*frame).*call)(args...);
  }
  // Fits only methods without parameters, and runs them in slot order.
  template <class F>
  void onAll(F call) {
    for (auto& frame : charFrameList) ((*frame).*call)();
  }
  Sprite conditionSprite(int condition) const;

  // Conditions are capped at 4 by OnUpTension, so five entries cover 0 to 4.
  std::vector<Sprite> sprites;  // by condition
  // The index is the slot and equals Id. ChangeFramePos moves only the nodes on screen; reordering
  // this list would send calls to the wrong column.
  std::vector<Frame> charFrameList;
  platform::Ref<View> root;
};

}  // namespace MiddleUI

}  // namespace Vexa::Scenes::MiniGame::MGDeck
