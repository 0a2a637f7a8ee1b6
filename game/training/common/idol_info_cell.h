#pragma once

#include "framework/ui/gradient.h"
#include "game/api/play/chapter_list.h"
#include "game/api/records/minigame_master.h"
#include "game/training/common/difficulty_icon.h"
#include "game/ui/training/goal_gauge.h"

namespace Vexa::Scenes::Training {

// The mini-game that a chapter works towards: what it is, how hard, how far the idols have come, and the best
// rank so far.
class UI_cell_idol_info final : public platform::Component {
 public:
  FIELDS(infoObj, noinfoObj, no_info_txt, root_null_param, icon_mg_icon, sprIconMiniGame, icon_mg_bg,
         colorIconTop, colorIconBottom, difficulty_txt_desc, difficultyIcon, mg_info_title_txt, sprManager,
         subParamRoot, subParamImage, idol_info_mg_info_rank_icon, idol_info_mg_info_rank_txt)
  using Restart = ::HttpRequest::Adv::SvAdvRestart;
  using Gauge = Drama::Lesson::GoalParam::View;

  // Without a border the chapter has no mini-game, and says so.
  void setGoalParam(int chapterId, const Gauge::Border& border, bool isGauge);
  void setGoalParam(const Restart& restart, bool isGauge) {
    setGoalParam(restart.id, restart.mgm_border, isGauge);
  }
  void SetHighRank(int max_clear_rank);
  void SetHighRank(const Restart& restart) {
    if (restart.mgm_border) SetHighRank(restart.mgm_border->max_clear_rank);
  }
  void activeGoalView(bool shown) {
    if (goalView) goalView->node().setActive(shown);
  }
  const platform::Ref<Gauge>& goal() const { return goalView; }

 private:
  void showGame(const ::HttpRequest::Minigame::SvMinigameBase& game, int tab);

  platform::Ref<platform::Node> infoObj, noinfoObj, root_null_param, subParamRoot;
  platform::Ref<platform::Text> no_info_txt, difficulty_txt_desc, mg_info_title_txt;
  platform::Ref<platform::Image> icon_mg_icon, subParamImage, idol_info_mg_info_rank_icon;
  platform::Ref<platform::Node> idol_info_mg_info_rank_txt;
  // By the type of the mini-game; the first stands for none.
  std::vector<std::shared_ptr<platform::Sprite>> sprIconMiniGame;
  std::vector<platform::Color> colorIconTop, colorIconBottom;
  platform::Ref<QRVFW::uGUI::VerticalGradient> icon_mg_bg;
  platform::Ref<DeckSelect::Menu::CapterInfo::DifficultyIcon> difficultyIcon;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  platform::Ref<Gauge> goalView;
};

}  // namespace Vexa::Scenes::Training
