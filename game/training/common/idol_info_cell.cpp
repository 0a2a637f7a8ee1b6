/*
 * Fills the cell about a chapter's mini-game from the server's border and the master data.
 * setGoalParam() first decides between the info part and the "no activity" text, then makes the
 * gauge and leaves icon, colours, stars and title to showGame(). The best rank is set separately
 * by SetHighRank().
 */
#include "game/training/common/idol_info_cell.h"

#include "game/data/context.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Training::UI_cell_idol_info)

namespace Vexa::Scenes::Training {

void UI_cell_idol_info::setGoalParam(int chapterId, const Gauge::Border& border, bool isGauge) {
  auto master = Context::data().basedata();
  // A border whose mini-game isn't in the master data is treated like no border at all.
  auto game = border ? master->GetMinigameBase(border->minigame_id) : nullptr;
  infoObj->setActive(game != nullptr);
  noinfoObj->setActive(!game);
  if (!game) {
    no_info_txt->setText("このチャプターはアイドル活動がありません。");
    if (subParamRoot) subParamRoot->setActive(false);
    return;
  }
  goalView = Gauge::Create(root_null_param);
  if (goalView) goalView->SetSvData(border);
  activeGoalView(isGauge);
  auto chapter = master->GetChapterData(chapterId);
  showGame(*game, chapter ? chapter->tab : 0);
}

void UI_cell_idol_info::showGame(const ::HttpRequest::Minigame::SvMinigameBase& game, int tab) {
  // A negative type counts as 0. One beyond the end of a list leaves the icon or the colours as
  // they were.
  auto type = static_cast<std::size_t>(std::max(game.type, 0));
  if (type < sprIconMiniGame.size()) icon_mg_icon->setSprite(sprIconMiniGame[type]);
  if (type < colorIconTop.size() && type < colorIconBottom.size()) {
    icon_mg_bg->setTop(colorIconTop[type]);
    icon_mg_bg->setBottom(colorIconBottom[type]);
  }
  // Tab 2 has four stars, the others five. A tab outside 1 to 3, such as the 0 of an unknown
  // chapter, keeps the label it had.
  bool isEvent = tab == 2;
  if (isEvent)
    difficulty_txt_desc->setText("期待度");
  else if (tab == 1 || tab == 3)
    difficulty_txt_desc->setText("難しさ");
  difficultyIcon->createStar(game.diff, isEvent ? 4 : 5);
  mg_info_title_txt->setText(game.name);

  if (!subParamRoot) return;  // the gauge shows it, too
  // Two digits, so a plus_param of 4 asks for "ui_icon_txt_parameter04". Without such a sprite the
  // whole part is hidden.
  auto bonus = sprManager->GetSprite(platform::format("ui_icon_txt_parameter{0:00}", game.plus_param));
  subParamRoot->setActive(bonus != nullptr);
  if (bonus) subParamImage->setSprite(bonus);
}

void UI_cell_idol_info::SetHighRank(int max_clear_rank) {
  constexpr std::string_view kRanks = "DCBAS";
  // Rank 1 is D and 5 is S; outside that range both icon and text are hidden.
  bool hasRank = max_clear_rank >= 1 && max_clear_rank <= static_cast<int>(kRanks.size());
  idol_info_mg_info_rank_icon->node().setActive(hasRank);
  idol_info_mg_info_rank_txt->setActive(hasRank);
  if (!hasRank) return;
  idol_info_mg_info_rank_icon->setSprite(
      sprManager->GetSprite(std::string("ui_icon_rank_") + kRanks[max_clear_rank - 1]));
}

}  // namespace Vexa::Scenes::Training
