/*
 * Builds the window with a chapter's goals and the borders of its mini-game, either to read or
 * with a button that starts the chapter if the AP suffice. Create and CreateNext share make and
 * setUp, and call OpenWindow last. The answer travels through the static checkResult: CreateNext
 * clears it, begin sets it, and the caller reads it with GetBtnResult once the window has closed.
 * As there is one flag for all windows, it has to be read before the next CreateNext.
 */
#include "game/training/chapters/chapter_info_window.h"

#include <algorithm>

#include "game/common/sound.h"
#include "game/data/stamina_point.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/training/chapter_goal.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo::View)

namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo {

using Sound = Util::Sound::Player;

namespace {

// These are the places of the buttons in the frame, passed as the index to SetButton and its
// relatives, so their order counts.
enum Button { kClose, kStart };

}  // namespace

platform::Ref<View> View::make(Frame::BUTTON_TYPE buttons, bool blur) {
  auto window =
      CreateBase<View>("チャプター情報", "Prefabs/UI/Adv/ui_adv_chapter_info_window", {.blur = blur});
  if (!window) return {};
  window->BaseWindowView()->SetButtonType(buttons);
  window->SetButton(kClose, "閉じる", BUTTON_COLOR::White, platform::Callback<>::always(Sound::PlayCancel),
                    true);
  return window;
}

platform::Ref<View> View::Create(const AdvConditionInfo::List& missionInfo, const Border& miniGameBorder,
                                 platform::Callback<> closed, int chapterID) {
  auto window = make(Frame::BUTTON_TYPE::Type1, true);
  if (!window) return {};
  window->setUp(missionInfo, miniGameBorder, chapterID);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::CreateNext(const AdvConditionInfo::List& missionInfo, const Border& miniGameBorder,
                                     int chapterAp, int chapterID, platform::Callback<> closed, bool blur) {
  // Cleared before the window is made, so a failed creation or a plain close reads as "do not
  // begin".
  checkResult = false;
  auto window = make(Frame::BUTTON_TYPE::Type2, blur);
  if (!window) return {};
  // The cost must be known before showCost writes the label and before a tap reaches begin.
  window->chapterAp = chapterAp;
  window->setUp(missionInfo, miniGameBorder, chapterID);
  // The tap does not always close the window: begin calls CloseWindow itself, and only when the AP
  // suffice.
  window->SetButtonDelegate(kStart, {window.get(), [window] { window->begin(); }}, false);
  // Two lines.
  auto label = window->BaseWindowView()->GetButton(kStart)->node().find("txt")->component<platform::Text>();
  label->setBestFit(true, 18, 25);
  window->showCost();
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

std::string View::setCostApMessage(int userAp, int costAp) {
  // With 30 AP and a cost of 20 the label says 30→10; with 10 AP it says that 10 are missing.
  // Exactly enough leaves 0 and still counts as a start.
  int left = userAp - costAp;
  if (left < 0) return "AP回復\n<color=red>APが " + std::to_string(-left) + "不足しています</color>";
  return "チャプター開始\nAP " + std::to_string(userAp) + "→" + std::to_string(left);
}

void View::showCost() {
  // Read once, so that the label and the colour of the button agree.
  int now = StaminaPoint::GetNowAp();
  SetButtonName(kStart, setCostApMessage(now, chapterAp));
  // Red letters can be read on white.
  SetButtonColor(kStart, now < chapterAp ? BUTTON_COLOR::White : BUTTON_COLOR::Blue);
}

void View::begin() {
  // The stamina of this moment: it may have come back since the window opened.
  if (StaminaPoint::GetMaxAp() < chapterAp)
    return Dialog::Open({.msg = "最大ＡＰが足りません\nレベルを上げて挑戦しましょう",
                         .size = Dialog::Size::S,
                         .closed = platform::Callback<int>::always([](int) { Sound::PlayOk(); })});
  // After the recovery only the label and the colour are renewed. The chapter does not begin by
  // itself; the player has to tap again.
  if (StaminaPoint::GetNowAp() < chapterAp)
    return ::Vexa::Common::UI::Shop::Manager::CreateRecoveryAP({}, {this, [this] { showCost(); }});
  Sound::PlayOk();
  // Set before CloseWindow, because the caller's close callback may ask for it at once.
  checkResult = true;
  CloseWindow();
}

void View::setUp(const AdvConditionInfo::List& missionInfo, const Border& miniGameBorder, int chapterID) {
  // An id of -1 marks an entry without a goal. A list that is empty or holds only such entries
  // shows root_none instead of the rows.
  bool hasGoals = std::ranges::any_of(missionInfo, [](auto& goal) { return goal.chapterID != -1; });
  root_info->setActive(hasGoals);
  root_none->setActive(!hasGoals);
  for (auto& goal : missionInfo) {
    if (goal.chapterID == -1) continue;
    auto row = QRVFW::uGUI::Manager::Create<UI_cell_chapter_goal>("Prefabs/UI/Adv/ui_cell_chapter_goal",
                                                                  {.root = info_null_goal});
    if (row) row->setParam(goal);
  }
  idol_info->setGoalParam(chapterID, miniGameBorder, true);
  if (idol_info->goal()) idol_info->goal()->disableBaseScore();
  // Without a border there is no rank to show, and 0 is passed.
  SetHighRank(miniGameBorder ? miniGameBorder->max_clear_rank : 0);
}

void View::SetWonRank(int rank, const Border& miniGameBorder) {
  if (!idol_info->goal() || !miniGameBorder) return;
  auto& border = *miniGameBorder;
  // Ranks 1 and 2 have no border here and give 0. The larger value then counts: rank 4 with a
  // border_a of 5000 and a score of 6200 shows 6200, so a won rank can raise the gauge but not
  // lower it.
  int won = rank >= 5 ? border.border_s : rank == 4 ? border.border_a : rank == 3 ? border.border_b : 0;
  idol_info->goal()->SetNowScore(std::max(won, Drama::Lesson::GoalParam::View::getScore(border)));
}

}  // namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo
