/*
 * Lists received prizes in a window, with one line copied from a template for each.
 * CreatePriseWindow sets the button, the lines and the close delegate before it opens the window,
 * so it appears complete. The caller goes on from closed.
 */
#include "game/rewards/presents/prize_view.h"

#include "framework/http/define.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::PresentBox::Dialog::UI::ReceiveItem)
KNOWN(Vexa::Scenes::PresentBox::Dialog::UI::PrizeView)

namespace Vexa::Scenes::PresentBox::Dialog::UI {

using platform::Callback;
using platform::Ref;

void ReceiveItem::SetReceivePrizeItem(const PrizeData& prize) {
  // The line is a copy of a template that may itself be hidden, so it is switched on here.
  node().setActive(true);
  prizeName->setText(prize.name());
  prizeCount->setText(amount(prize.num()));
  Util::Loader::Manager::LoadTexture(prize.icon_p() + ".png", {}, prizeImage);
}

Ref<PrizeView> PrizeView::CreatePriseWindow(const PrizeData::List& prizes, Callback<> closed) {
  auto window =
      CreateBase<PrizeView>("アイテム受け取り", "Prefabs/Scenes/PresentBox/Dialog/UI/present_receive_window",
                            {.layer = QRVFW::uGUI::Layer::UI});
  // The present box leaves its AllRecvList state through closed, so it has to run even when no
  // window could be made.
  if (!window) return closed(), nullptr;
  window->SetButton(0, window->closeBtnTextKey, BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayOk(); }}, true);
  window->Setup(prizes);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

void PrizeView::Setup(const PrizeData::List& prizes) {
  listDescText->setText(descTextKey);
  // Of three prizes, one of them with the cause LIMITBREAK_RESOURCE, two get a line. If none is
  // left, the window still opens with its description alone.
  for (auto& prize : prizes)
    if (prize->cause() != QRVFW::Server::AddCauseDef::LIMITBREAK_RESOURCE)
      QRVFW::uGUI::Manager::Create<ReceiveItem>(listItem, {.root = listItemParent->content()})
          ->SetReceivePrizeItem(*prize);
}

}  // namespace Vexa::Scenes::PresentBox::Dialog::UI
