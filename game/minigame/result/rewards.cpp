/*
 * Fills the places for prizes, lets the rank's prizes enter one by one, and makes and switches the
 * result's buttons. The setters of ItemBase come before ProductionStart(), since production()
 * walks the animators that SetRankIcon() has collected and reads the prize of the first clear;
 * IsEnd then tells the caller that all is over. ButtonBase needs SetUp() before the other calls,
 * which pass over buttons that don't exist.
 */
#include "game/minigame/result/rewards.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/ui/items/check_window.h"
#include "game/ui/items/item_icon.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::ItemBase)
KNOWN(Vexa::Scenes::MiniGame::MGResult::ButtonBase)

namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Callback;
using platform::Wait;
using QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- prizes

// More prizes than places: those that fit are shown, and the player has them all.
void ItemBase::addIcon(const Node& place, const Prize& prize) {
  using Icon = Vexa::Common::UI::Item::InactiveItemIconView;
  // A null prize leaves its place empty.
  auto view = prize ? Manager::Create<Icon>(icon, {.root = place}) : nullptr;
  if (!view) return;
  constexpr int kMost = 999;
  view->node().setLocalScale(platform::Vec3(1));
  view->OnSetActiveHaveNum(false, 0);
  view->OnSetActiveBottomHaveNum(false, 0, kMost, false);
  view->OnSetLoadAssetTexture(PrizeData(prize).icon_m());
  view->OnSetHaveNum(prize->num);
  view->AddItemDetailed(prize, true);
  view->node().setAsFirst();
}

void ItemBase::SetNormalIcon(const Prizes& drops, int times) {
  auto holder = mSPNum->node().parent();
  holder->setActive(!drops.empty() && times > 1);
  if (mNothing) mNothing->setActive(drops.empty());
  mSPNum->setText("×" + std::to_string(times));
  // If mFewNull holds three places, three drops go into the larger ones and a fourth sends them
  // all to the normal ones.
  auto& places = drops.size() <= mFewNull.size() ? mFewNull : mItemNormalNull;
  for (std::size_t i = 0; i < drops.size() && i < places.size(); ++i) addIcon(places[i], drops[i]);
}

void ItemBase::SetRankIcon(const Prizes& prizes) {
  if (mNoRankPrize) mNoRankPrize->setActive(prizes.empty());
  for (std::size_t i = 0; i < prizes.size() && i < mItemRankNull.size(); ++i) {
    addIcon(mItemRankNull[i], prizes[i]);
    // Only places that get a prize are collected, so production() spends no second on the others.
    // The list is added to and not cleared, which is why this is called once for a view.
    if (i < mItemRankAnim.size()) mActivRankAnim.push_back(mItemRankAnim[i]);
  }
}

void ItemBase::SetRank(int rank) {
  // An unknown rank hides the image instead of reading past the sprites.
  bool isKnown = rank >= 0 && rank < static_cast<int>(mRankSprite.size());
  mRankImage->setSprite(isKnown ? mRankSprite[rank] : nullptr);
  mRankImage->setEnabled(isKnown && mRankSprite[rank]);
}

platform::Routine ItemBase::production() {
  co_yield Wait{0.15f};
  for (std::size_t i = 0; i < mActivRankAnim.size(); ++i) {
    mActivRankAnim[i]->setTrigger("entry");
    co_yield Wait{1};
    Sounds::Play(Vexa::Sound::SE_MINIGAME::SE_20_0097);
  }
  co_yield Wait{1};
  // Without a prize for the first clear the end is reached here. Otherwise IsEnd waits until the
  // player closes the window, or is set at once if none could be made, because whoever waits for
  // it has no time limit.
  if (!mCrearPrize) {
    IsEnd = true;
    co_return;
  }
  Callback<> closed(this, [this] { IsEnd = true; });
  auto prize = std::make_shared<PrizeData>(mCrearPrize);
  auto window = Vexa::Common::UI::Item::View::Create(
      "初クリアボーナス", prize, prize->name() + "\nアイテムを獲得しました。", closed, true, true);
  if (!window) IsEnd = true;
}

// ---------------------------------------------------------------- buttons

void ButtonBase::make(eBtnType type, const char* label) {
  using Vexa::Common::UI::CommonButton::ButtonManager;
  auto index = static_cast<std::size_t>(type);
  // A second SetUp() keeps the buttons already made, and a type without a root gets none.
  if (btnViewAry[index] || index >= rootAry.size()) return;
  btnViewAry[index] = ButtonManager::CreateButton(ButtonManager::Type::BlueLL, label, rootAry[index]);
  if (!btnViewAry[index]) return;
  btnViewAry[index]->node().rect()->stretch();
  // Nothing can be pressed until InBase() has brought the buttons in.
  btnViewAry[index]->button()->setInteractable(false);
}

void ButtonBase::SetUp(bool isAdv) {
  make(eBtnType::Next, "次へ");
  make(eBtnType::Detail, "活動詳細");
  if (!isAdv) make(eBtnType::Ranking, "ランキング");
}

platform::Ref<ButtonBase::ButtonView> ButtonBase::BtnView(eBtnType type) const {
  auto index = static_cast<std::size_t>(type);
  // Non and Num lie beyond the three buttons and give null, so callers test the result.
  return index < btnViewAry.size() ? btnViewAry[index] : nullptr;
}

void ButtonBase::SetButtonAction(eBtnType type, Callback<> act) {
  if (auto button = BtnView(type)) button->SetAct(std::move(act));
}

void ButtonBase::SetActive(eBtnType type, bool active) {
  if (auto button = BtnView(type)) button->node().setActive(active);
}

void ButtonBase::enable(bool on) {
  for (auto type : {eBtnType::Next, eBtnType::Detail})
    if (auto button = BtnView(type)) button->button()->setInteractable(on);
  IsActive = on;
}

void ButtonBase::InBase(eBtnType type) {
  anim->setTrigger("entry");
  enable(true);
  if (type != eBtnType::Non) SetActive(eBtnType::Detail, true);
}

void ButtonBase::OutBase() {
  anim->setTrigger("out");
  // Switched off at once, while the buttons are still moving out, so that a second tap can't act.
  enable(false);
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
