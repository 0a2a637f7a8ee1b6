/*
 * Offers the support items in a window and passes the chosen one on. WindowMove ties buttons to
 * items as it opens; a click then goes from ItemButton through UseItem to MG00Action::SelectItem,
 * which has the window closed again by WindowMove. mSelectEnable guards this path: opening sets
 * it, and a choice or the end of the time clears it. Apart from that each MG00Item counts down its
 * own rest, which its button shows as a filled share.
 */
#include "game/minigame/live/controls/item_window.h"

#include "game/api/records/player_master.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/controls/action.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MG00Item)
KNOWN(Vexa::Scenes::MiniGame::MG00::ItemButton)
KNOWN(Vexa::Scenes::MiniGame::MG00::ItemSelectManager)

namespace Vexa::Scenes::MiniGame::MG00 {

using Sounds = Util::Sound::Player;
using Cue = Vexa::Sound::SE_MINIGAME;

// ---------------------------------------------------------------- an item

Common::MGItemData MG00Item::item() const {
  Common::MGItemData data;
  data.ID = mItemData.ID;
  data.mIconID = mItemData.mIconID;
  data.mIconNo = mItemData.mIconNo;
  data.mCoolTime = mItemData.mCoolTime;
  return data;
}

// `forced` passes over the rest but not over mEnable. mUse and mCount stay as they are here;
// update counts only once they have been set elsewhere.
bool MG00Item::ItemUse(bool forced) {
  if (!mEnable || (mUse && !forced)) return false;
  mStartAction();
  return true;
}

void MG00Item::update() {
  if (!mUse) return;
  mCount -= platform::Clock::delta();
  if (mCount > 0) return;
  // Cleared before the callback, so that the item can be used again from within it.
  mUse = false;
  mEndAction();
}

// ---------------------------------------------------------------- its button

void ItemButton::SetData(int no, const platform::Ref<MG00Item>& item, platform::Callback<int> act) {
  mNo = no;
  mMG00Item = item;
  mSelectAction = std::move(act);
}

void ItemButton::SetData(const platform::Ref<ItemSelectManager>& manager,
                         const platform::Ref<MG00Item>& item) {
  // The number stays the one the button has, so it must be set before this.
  mManager = manager;
  SetData(mNo, item, {manager.get(), [manager](int no) { manager->UseItem(no); }});
}

void ItemButton::update() {
  // Without a cool time there is no share to show, and nothing to divide by. With 2.5 of 10
  // seconds left a quarter is filled.
  bool rests = mMG00Item && mMG00Item->mUse && mMG00Item->mItemData.mCoolTime > 0;
  mImage->setFillAmount(rests ? mMG00Item->mCount / mMG00Item->mItemData.mCoolTime : 0);
}

// ---------------------------------------------------------------- all of them

void ItemSelectManager::WindowMove(bool close, bool balloon, const std::string& text, int item,
                                   const std::vector<int>& buttons, int chara) {
  constexpr int kItems = 3;
  // Only the length of `buttons` counts: the first button gets the first item and picture, and so
  // on. An empty list, as on closing, leaves them bound as they were.
  SetItemTex(buttons);
  for (std::size_t i = 0; i < std::min({buttons.size(), mComponent.size(), mMG00Item.size()}); ++i)
    mComponent[i]->SetData(static_cast<int>(i), mMG00Item[i], {this, [this](int no) { UseItem(no); }});
  SetFukidasi(balloon ? chara : -1, text);
  if (!close) {
    Sounds::Play(Cue::SE_20_0100);
    // 1 is open, 0 closes plainly, and 2 to 4 close on items 0 to 2. So item 1 gives 3, while
    // kNoItem or 5 gives 0.
    mWindowAnime->setInteger("Open", 1);
    mSelectEnable = true;
    return;
  }
  // It closes on the item that is given.
  mWindowAnime->setInteger("Open", item >= 0 && item < kItems ? item + 2 : 0);
}

void ItemSelectManager::SetFukidasi(int chara, const std::string& text) {
  // -1 matches no balloon and so hides them all. An empty text keeps the old words, and each
  // balloon that gets words needs its entry in mFukidashiText.
  for (int i = 0; i < static_cast<int>(mFukidasi.size()); ++i) {
    if (mFukidasi[i]->active() && i == chara) mFukidasi[i]->setActive(false);  // it grows anew
    mFukidasi[i]->setActive(i == chara);
    if (i == chara && !text.empty()) mFukidashiText.at(i)->setText(text);
  }
}

void ItemSelectManager::AnserSet(int answer) {
  constexpr int kShowsAnswers = 102;
  bool shows = std::ranges::any_of(MGContext::data().UseItemList,
                                   [](auto& item) { return item && item->effect_type == kShowsAnswers; });
  // Without the item every mark is sent out, so none stays from the idol before.
  for (int i = 0; i < static_cast<int>(mAnswerAnim.size()); ++i) {
    bool marks = shows && i == answer;
    mAnswerAnim[i]->resetTrigger(marks ? "out" : "entry");  // a hidden mark has kept it
    mAnswerAnim[i]->setTrigger(marks ? "entry" : "out");
  }
}

void ItemSelectManager::UseItem(int no) {
  if (!mSelectEnable || no < 0 || no >= static_cast<int>(mMG00Item.size())) return;
  // SelectItem asks for mSelectEnable itself, so the flag may fall only afterwards; cleared first,
  // the choice would be lost. A second tap then finds it down.
  mMG00Action->SelectItem(mMG00Item[no]->item());
  mSelectEnable = false;
}

void ItemSelectManager::SetTimecount(int number) {
  constexpr int kWhole = 5;
  mCountText->setText(std::to_string(number));
  // The full 5 stays hidden, though its sound is played.
  mCountText->node().setActive(number != kWhole);
  Sounds::Play(Cue::SE_20_0101);
}

void ItemSelectManager::SetItemTex(const std::vector<int>& buttons) {
  for (std::size_t i = 0; i < std::min({buttons.size(), mComponent.size(), mImageTbl.size()}); ++i)
    mComponent[i]->SetPicture(mImageTbl[i]);
}

void ItemSelectManager::AddButton(const platform::Ref<MG00Item>& item) {
  if (auto button = Button(nextButton_)) {
    // The number comes first, because SetData binds the button with the mNo it finds. Once the
    // buttons run out, further items are passed over and nextButton_ stays.
    button->mNo = nextButton_++;
    button->SetData(platform::Ref<ItemSelectManager>(this), item);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG00
