/*
 * Fills the window of won prizes and settles what happens when it closes. The buttons only record
 * the choice in checkResult, and the close delegate acts on it afterwards. As that flag is static,
 * all windows of this class share it, and it tells about the last one.
 */
#include "game/rewards/parts/prize_window.h"

#include "framework/http/define_game.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/rewards/presents/present_box.h"
#include "game/ui/parts/amount.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::Rewards::PrizeRow)

namespace Vexa::Scenes::Rewards {

using platform::Callback;
using Sounds = Util::Sound::Player;

void PrizeRow::SetPrize(const PrizeData& prize) {
  node().setActive(true);
  PrizeName->setText(prize.name());
  prizeCount->setText(amount(prize.num()));
  if (prize.type() == QRVFW::Server::GameDef::PRIZE_TYPE_CHARAPARA_MAX) PrizeCalc->setText("+");
  Util::Loader::Manager::LoadTexture(prize.icon_s() + ".png", {}, PrizeImage);
}

void PrizeWindow::prepare(const Pack& pack, Callback<> closed) {
  if (pack)
    for (auto& prize : pack->prize)
      if (prize)
        QRVFW::uGUI::Manager::Create<PrizeRow>(RewardBounusItem, {.root = setItemRect})
            ->SetPrize(PrizeData(prize));
  // The choice made in an earlier window is still in here; without the reset, 閉じる could lead to
  // the present box again.
  checkResult = false;
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, [] { Sounds::PlayCancel(); }}, true);
  SetButton(1, "プレゼントBOXへ", BUTTON_COLOR::Blue,
            {this,
             [] {
               checkResult = true;
               Sounds::PlayOk();
             }},
            true);
  SetCloseWindowDelegate(Callback<>::always([closed = std::move(closed)] {
    auto received = [](bool hasChanged) {
      if (hasChanged) Common::UI::Header::Manager::ResetHeadStatus();
    };
    // The box is opened before closed runs. The header is refreshed later, when the box closes and
    // reports a change.
    if (checkResult) PresentBox::UI::View::Create(Callback<bool>::always(received));
    closed();
  }));
}

}  // namespace Vexa::Scenes::Rewards
