#pragma once

#include <span>

#include "game/api/records/chapter.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/screen/tab_list.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::ChapterSelect::ItemWindow {

using Prize = platform::Shared<::HttpRequest::Util::SvPrize>;
using Prizes = ::HttpRequest::Records<::HttpRequest::Util::SvPrize>;

// What a chapter can give: a page for each clear rank's prizes, and one for what is found on the way.
class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, tabBase, rankPage, rankNote, rankNone, rankRows, dropPage, dropNone, dropRows,
               sprManager)
  enum class TAB_SELECT : std::int32_t { Rank, Drop };
  enum PRIZE_LIST : std::int32_t { S, A, B, C, Drop, Count };
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;
  using Lists = std::array<Prizes, Count>;

  static platform::Ref<View> Create(const std::string& title, const Border& mgm_border,
                                    const Lists& listPrize, platform::Callback<> closed);
  // With all that the master data tells about a chapter.
  static platform::Ref<View> Create(int chapterId, const Border& mgm_border, platform::Callback<> closed);
  // Each thing once: currency, items, cards with the rarest first, and the rest.
  static std::vector<Prize> SortDrops(const Prizes& prizes);

 private:
  using Tab = Ranking::Table::UI::Tab::TabVertical;

  void Setup(const Border& mgm_border, const Lists& listPrize);
  void addTab(TAB_SELECT tab, const std::string& label);
  void SetTab(TAB_SELECT tab);
  void SetRankItem(bool hasMiniGame, const Lists& listPrize);
  void SetDropItem(const Prizes& prizes);
  static void SetPrize(std::span<const Prize> prizes, const platform::Ref<platform::Node>& parent,
                       bool isNumDisp);

  platform::Ref<platform::Node> tabBase, rankPage, rankNote, rankRows, dropPage, dropRows;
  platform::Ref<platform::Text> rankNone, dropNone;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  std::vector<std::unique_ptr<Tab>> tabToggle;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect::ItemWindow
