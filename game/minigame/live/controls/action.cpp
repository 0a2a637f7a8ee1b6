/*
 * Runs the player's turns: each is opened by CharaSelectOn and counted down in update. SelectChar
 * opens the item window for an idol, and the item comes back through SelectItem to choose, which
 * asks the judge and closes the windows. Choice and clock are separate: after a choice the turn
 * runs on unseen, and mTimeUpAction still hears of it when the seconds are over. Turns expire
 * strictly in the order in which they were opened, and their places in turns_ are not used again.
 */
#include "game/minigame/live/controls/action.h"

#include "game/minigame/common/skills/rating_effect.h"
#include "game/minigame/live/live_main.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MG00CharaSelectWnd)
KNOWN(Vexa::Scenes::MiniGame::MG00::MG00Action)

namespace Vexa::Scenes::MiniGame::MG00 {

void MG00CharaSelectWnd::ChengeTimeCount() {
  mCountText->setText(std::to_string(mTime));
  mCountText->node().setActive(true);
}

// Has to come before the first turn, since choose and update call both callbacks without asking
// whether they are set.
void MG00Action::IconInitializ(const platform::Ref<MG00CharaManager>& idols, Judge judge,
                               platform::Callback<int> timeUp, float passionMax) {
  mCharamanager = idols;
  mItemSelectAction = std::move(judge);
  mTimeUpAction = std::move(timeUp);
  mMGCharIconManager->Initializ(idols, Kind::Live, {this, [this](int chara) { SelectChar(chara); }},
                                passionMax);
}

// ---------------------------------------------------------------- a turn

void MG00Action::CharaSelectOn(const Requests& requests, float seconds, int) {
  // An "out" left over from the last turn would otherwise send the panel away again.
  mCharaBase->resetTrigger("out");
  mCharaBase->setTrigger("entry");
  IsStart = true;
  for (auto& window : {mMG00CharaSelectWnd, mMG00ItemSelectWnd}) {
    window->SetTimecount(FIRST_TIME);
    window->ChengeTimeCount();
    window->SetRest(1);
  }
  if (mCharaSelectCnt == turns_.size()) turns_.emplace_back();  // a song of more parts
  // The last value is the second shown so far. Only smaller ones are announced, so a turn of 10
  // seconds stays quiet until 4.
  turns_[mCharaSelectCnt++] = {true, seconds, seconds, ACTION_CNT};
  mSelectChar = -1;
  mMG00CharaSelectWnd->node().setActive(true);
  // Nobody is asked to tap while the game plays by itself.
  auto game = MG00Main::sMG00GameMain;
  if (auto hint = mMG00CharaSelectWnd->node().find("word")) hint->setActive(!game || !game->IsAuto);
  mItemSelectManager->AnimStart();
  // SelectChar reads her words from mProposingData, so the requests have to be in place before an
  // icon can be chosen.
  for (int i = 0; i < std::min(mMGCharIconManager->Count(), static_cast<int>(requests.size())); ++i) {
    if (auto idol = (*mCharamanager)[i]) idol->mProposingData = requests[i];
    auto icon = mMGCharIconManager->Item(i);
    icon->BtnOn();
    requests[i]->mIsActiv ? icon->ShowCaution() : icon->HideCaution();
  }
}

// Until the next turn is opened this is 0, as its entry is still blank.
float MG00Action::RestTime() const { return actionCnt < turns_.size() ? turns_[actionCnt].left : 0; }

void MG00Action::Stop() {
  for (auto& turn : turns_) turn.runs = false;
}

void MG00Action::update() {
  // Only the oldest turn that hasn't expired is counted; one opened early waits for it.
  if (actionCnt >= turns_.size() || !turns_[actionCnt].runs) return;
  Turn& turn = turns_[actionCnt];
  turn.left = std::max(turn.left - platform::Clock::delta(), 0.f);
  float rest = turn.whole > 0 ? turn.left / turn.whole : 0;
  int second = platform::truncated(turn.left);
  for (auto& window : {mMG00CharaSelectWnd, mMG00ItemSelectWnd}) window->SetRest(rest);
  // A frame that skips seconds announces just the last one: from 3.1 to 1.9 only 1 is shown.
  if (second < turn.shown) {
    turn.shown = second;
    showCount(second);
  }
  if (turn.left > 0) return;
  turn.runs = false;
  // Stops the player's taps only. AutoItemSelect doesn't ask for this flag, so an item can still
  // be given from within the callback.
  mItemSelectManager->mSelectEnable = false;
  // actionCnt has moved on before the callback runs, so it may open the next turn. That can make
  // turns_ grow and leave `turn` dangling; don't use it after this call.
  mTimeUpAction(static_cast<int>(actionCnt++));
}

void MG00Action::showCount(int number) {
  // After a choice the turn still counts, but without numbers or ticking.
  if (!IsStart) return;
  mItemSelectManager->SetTimecount(number);
  for (auto& window : {mMG00ItemSelectWnd, mMG00CharaSelectWnd}) {
    window->SetTimecount(number);
    if (window->node().activeInTree()) window->AnimStart();
  }
}

// ---------------------------------------------------------------- an idol

void MG00Action::SelectChar(int chara) {
  if (chara < 0) {
    mSelectChar = -1;
    if (ItemShow) mItemSelectManager->WindowMove(true, false, {}, ItemSelectManager::kNoItem, {}, -1);
    ItemShow = false;
    return;
  }
  auto before = mMGCharIconManager->Item(mSelectChar);
  // The icon chosen before becomes an ordinary button again, unless the same idol was tapped
  // twice.
  if (before && mSelectChar != chara) before->BtnOn();
  mSelectChar = chara;
  auto idol = (*mCharamanager)[chara];
  if (!idol) return;
  const std::string& words = idol->mProposingData->mText;
  // With the window open only the balloon moves to the other idol; WindowMove would play its
  // opening sound again.
  if (ItemShow) {
    mItemSelectManager->SetFukidasi(chara, words);
  } else {
    mItemSelectManager->WindowMove(false, true, words, ItemSelectManager::kNoItem, {0, 1, 2}, chara);
    mMG00CharaSelectWnd->node().setActive(false);
    ItemShow = true;
  }
  mItemSelectManager->AnserSet(static_cast<int>(idol->mEmotionStatus));
}

// ---------------------------------------------------------------- an item for her

void MG00Action::SelectItem(const Item& item) {
  if (mItemSelectManager->mSelectEnable) choose(item);
}

void MG00Action::AutoItemSelect(int no) {
  // The button gets its item when the window opens, so SelectChar comes first. A number past the
  // last button does nothing and leaves the turn open.
  if (auto button = mItemSelectManager->Button(std::max(no, 0))) choose(button->mMG00Item->item());
}

void MG00Action::choose(const Item& item) {
  // Kept before the judging, because UseItemAction finds the button for the word by its mIconNo.
  mSelectItem = item;
  if (mSelectChar >= 0) {
    auto [skillUp, reaction] = mItemSelectAction(mSelectChar, item);
    if (reaction != Reaction::Non) UseItemAction(reaction, skillUp);
  }
  mItemSelectManager->WindowMove(true, false, {}, item.mIconID, {}, -1);
  // Cleared before CharaSelectOff, which would otherwise close the window a second time with
  // kNoItem and undo the closing on the chosen item.
  ItemShow = false;
  CharaSelectOff();
}

void MG00Action::UseItemAction(Reaction reaction, bool skillUp) {
  using Effect = Common::MGResultEffect;
  auto game = MG00Main::sMG00GameMain;
  auto button = mItemSelectManager->Button(mSelectItem.mIconNo);
  if (mSelectChar < 0 || !game || !button) return;
  auto word = reaction == Reaction::Excellent ? Effect::EffectType::Excellent
              : reaction == Reaction::Good    ? Effect::EffectType::Good
                                              : Effect::EffectType::OK;
  Effect::ShowEffetc(word, game->mUIEffectBaseA, &button->node(), skillUp,
                     Common::MGSkillEffect::EffectType::Live);
}

void MG00Action::CharaSelectOff() {
  // mSelectChar keeps her number after this, until the next turn or SelectChar changes it.
  auto chosen = mMGCharIconManager->Item(mSelectChar);
  if (chosen) chosen->UnSelect();
  if (ItemShow) mItemSelectManager->WindowMove(true, false, {}, ItemSelectManager::kNoItem, {}, -1);
  mCharaBase->setTrigger("out");
  mMGCharIconManager->UnselectReset();
  ItemShow = IsStart = false;
  mMG00CharaSelectWnd->node().setActive(false);
  if (chosen) chosen->Select();
}

}  // namespace Vexa::Scenes::MiniGame::MG00
