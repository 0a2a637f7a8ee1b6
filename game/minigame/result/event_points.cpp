/*
 * Builds the window that tells how many event points a play has brought and which prizes came with
 * them. Create makes the window, sets its button and callback, has SetUp fill it and opens it
 * last, so that it appears complete. SetUp writes the points and then lays out the prizes in lines
 * of kInLine icons.
 */
#include "game/minigame/result/event_points.h"

#include "game/ui/items/item_icon.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::EventPointDialog::View)

namespace Vexa::Scenes::MiniGame::MGResult::EventPointDialog {

using platform::Node;
using platform::Ref;
using QRVFW::uGUI::Manager;

Ref<View> View::Create(const Points& points, const std::string& title, platform::Callback<> close,
                       platform::Callback<> closed) {
  auto window =
      CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGResult/UI/EventPointDialog/ui_event_pt_window", {});
  // If the window can't be made, the caller gets an empty reference and neither callback is
  // registered.
  if (!window) return {};
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, std::move(close), false);
  window->AddCloseWindowDelegate(std::move(closed));
  window->SetUp(points);
  window->OpenWindow();
  return window;
}

void View::SetUp(const Points& points) {
  constexpr int kByPoints = 59;
  constexpr auto kLayer = QRVFW::uGUI::Layer::System;
  using Icon = Vexa::Common::UI::Item::InactiveItemIconView;
  bounsActivateBase->setActive(points->ability_rate > 0);
  bounsPercentageText->setText("+" + std::to_string(points->ability_rate) + "%");
  bounsValueText->setText("+" + amount(points->ability_pt) + " Pt");
  afterPointText->setText(amount(points->after_pt) + " Pt");
  addPointText->setText("+<color=#FF2A68>" + amount(points->add_pt) + "</color> Pt");

  // Only prizes with the cause kByPoints are shown; empty entries are dropped here, so the loops
  // below needn't check for them.
  HttpRequest::Records<HttpRequest::Util::SvPrize> won;
  if (points->prize)
    for (auto& prize : points->prize->prize)
      if (prize && prize->cause == kByPoints) won.push_back(prize);
  rootLineCell->setActive(!won.empty());
  // The first line is the template itself. All copies are made before any icon is added, otherwise
  // they would contain the first line's icons.
  lineCellList = {lineCellObj};
  while (lineCellList.size() * kInLine < won.size())
    lineCellList.push_back(Manager::Create(lineCellObj, {.root = rootLineCell, .layer = kLayer}));
  for (std::size_t i = 0; i < won.size(); ++i) {
    auto icon =
        Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = lineCellList[i / kInLine], .layer = kLayer});
    if (icon) icon->SetPrize(won[i], true);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGResult::EventPointDialog
