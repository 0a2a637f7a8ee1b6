/*
 * Shows what a mini-game can give, on one page for ranks and first clear and another for drops.
 * Create builds the window, lets SetUp fill both pages from the master data and then opens it. The
 * tabs afterwards only switch which page is active.
 */
#include "game/minigame/common/windows/reward_window.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/item_icon.h"

KNOWN(Vexa::Scenes::MiniGame::Common::UI::RewardItemWindow::View)

namespace Vexa::Scenes::MiniGame::Common::UI::RewardItemWindow {

using Icon = Vexa::Common::UI::Item::InactiveItemIconView;
using QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

namespace {

constexpr auto kLayer = QRVFW::uGUI::Layer::System;
// The values are places in rankImages, so B is 3 and A is 4.
enum Rank { C = 2, B, A, S };

// A long press tells more about it.
void addIcon(const platform::Ref<platform::Node>& place,
             const platform::Shared<HttpRequest::Util::SvPrize>& prize) {
  auto icon = prize ? Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = place, .layer = kLayer}) : nullptr;
  if (!icon) return;
  icon->SetPrize(prize, true);
  icon->AddItemDetailed(prize, true);
}

}  // namespace

platform::Ref<View> View::Create(int _gameId, platform::Callback<> _close) {
  auto window =
      CreateBase<View>("獲得アイテム", "Prefabs/Scenes/MiniGame/Common/ui_mg_acquisition_window", {});
  if (!window) return {};
  // The caller's action runs first, while the window is still there.
  auto close = [window, _close = std::move(_close)] {
    _close();
    Sounds::PlayCancel();
    window->CloseWindow();
  };
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), close}, false);
  window->SetUp(_gameId);
  window->OpenWindow();
  return window;
}

void View::SetUp(int _gameId) {
  for (int tab = 0; tab < static_cast<int>(tabBtnAry.size()); ++tab) {
    // Set silently, so opening the window plays no tab sound; showTab(0) below brings the pages in
    // line.
    tabBtnAry[tab]->setOnSilently(tab == 0);
    tabBtnAry[tab]->onValueChanged().add({this, [this, tab](bool on) {
                                            if (!on) return;
                                            Sounds::Play(Vexa::Sound::SE::SE_00_0001);
                                            showTab(tab);
                                          }});
  }
  showTab(0);

  auto game = Context::data().basedata()->GetMinigameBase(_gameId);
  // An unknown id leaves a window with working tabs and empty pages.
  if (!game) return;
  // Rows are added in this order, best rank at the top.
  addRank(S, game->s_rank_prize);
  addRank(A, game->a_rank_prize);
  addRank(B, game->b_rank_prize);
  addRank(C, game->c_rank_prize);
  addIcon(rootFirstClearIcon, game->clear_prize);
  addDrops(game->drop_prize);
}

void View::showTab(int tab) {
  rankRewardBase->setActive(tab == 0);
  dropItemBase->setActive(tab == 1);
}

void View::addRank(int rank, const Prizes& prizes) {
  // A rank without prizes gets no row at all.
  if (prizes.empty()) return;
  auto row = Manager::Create("Prefabs/Scenes/MiniGame/Common/ui_mg_cell_item_clear_rank_item",
                             {.root = rootRankRewardCell, .layer = kLayer});
  if (!row) return;
  // With too few pictures the row keeps the one from its template.
  if (rank < static_cast<int>(rankImages.size()))
    row->find("anim_root/rank_image")->component<platform::Image>()->setSprite(rankImages[rank]);
  for (auto& prize : prizes) addIcon(row->find("anim_root/null_ui_itemicon_m_item"), prize);
}

void View::addDrops(const Prizes& drops) {
  constexpr int kInRow = 4;
  int placed = 0;
  Node row;
  for (auto& prize : drops) {
    // Skipped before counting, so an empty drop leaves no gap in the row.
    if (!prize || prize->num <= 0) continue;
    // Five drops fill null_01 to null_04 of one row; the fifth has placed == 4, and 4 % 4 == 0
    // starts a new row at null_01.
    if (placed % kInRow == 0)
      row = Manager::Create("Prefabs/Scenes/MiniGame/Common/ui_null_04_list_item",
                            {.root = rootDropItemCell, .layer = kLayer});
    if (row) addIcon(row->find("null_0" + std::to_string(placed % kInRow + 1)), prize);
    ++placed;
  }
}

}  // namespace Vexa::Scenes::MiniGame::Common::UI::RewardItemWindow
