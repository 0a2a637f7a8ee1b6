#pragma once

#include "game/training/common/idol_info_cell.h"
#include "game/ui/training/condition_info.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo {

// The goals of a chapter, and its mini-game. It is the way into a chapter as well, with a button that takes
// the stamina into account.
class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, root_info, root_none, info_null_goal, idol_info)
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;

  // To read only.
  static platform::Ref<View> Create(const AdvConditionInfo::List& missionInfo, const Border& miniGameBorder,
                                    platform::Callback<> closed, int chapterID);
  // When it has closed, GetBtnResult tells whether the chapter shall begin.
  static platform::Ref<View> CreateNext(const AdvConditionInfo::List& missionInfo,
                                        const Border& miniGameBorder, int chapterAp, int chapterID,
                                        platform::Callback<> closed, bool blur);
  static bool GetBtnResult() { return checkResult; }
  // What the start button says: the stamina now and what will be left, or how much is missing.
  static std::string setCostApMessage(int userAp, int costAp);
  // After the stage: its gauge reaches the rank that was won there, 1 for D to 5 for S.
  void SetWonRank(int rank, const Border& miniGameBorder);
  void SetHighRank(int max_clear_rank) { idol_info->SetHighRank(max_clear_rank); }

 private:
  using Frame = ::Vexa::Common::UI::BaseWindow::Frame;
  static platform::Ref<View> make(Frame::BUTTON_TYPE buttons, bool blur);
  void setUp(const AdvConditionInfo::List& missionInfo, const Border& miniGameBorder, int chapterID);
  void showCost();
  void begin();

  platform::Ref<platform::Node> root_info, root_none, info_null_goal;
  platform::Ref<UI_cell_idol_info> idol_info;
  int chapterAp = 0;  // what the chapter costs
  static inline bool checkResult = false;
};

}  // namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo
