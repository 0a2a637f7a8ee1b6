#pragma once

#include "game/api/records/util.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::MiniGame::Common::UI::RewardItemWindow {

// What a program can give: prizes for each rank and for the first time, and what may drop.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, tabBtnAry, rankRewardBase, dropItemBase, rootRankRewardCell, rootDropItemCell,
               rootFirstClearIcon, rankImages)
  static platform::Ref<View> Create(int _gameId, platform::Callback<> _close = {});
  void SetUp(int _gameId);

 private:
  using Node = platform::Ref<platform::Node>;
  using Prizes = HttpRequest::Records<HttpRequest::Util::SvPrize>;
  void showTab(int tab);
  void addRank(int rank, const Prizes& prizes);
  void addDrops(const Prizes& drops);

  std::vector<platform::Ref<platform::Toggle>> tabBtnAry;
  Node rankRewardBase, dropItemBase;  // the two pages
  Node rootRankRewardCell, rootDropItemCell, rootFirstClearIcon;
  std::vector<std::shared_ptr<platform::Sprite>> rankImages;  // 2 is C, 5 is S
};

}  // namespace Vexa::Scenes::MiniGame::Common::UI::RewardItemWindow
