/*
 * Shows how a chapter's goals and its mini-game went. Setup stores the data and fills both halves,
 * leaving the score at 0 and the rank hidden. PlayGaugeAnime only arms the count; update then
 * moves the score on frame by frame, and at the full score starts a routine that reveals the rank
 * and calls back. If either half has no data, the whole information block gives way to a notice.
 */
#include "game/training/result/chapter_info_panel.h"

#include "framework/ui/manager.h"
#include "game/data/context.h"
#include "game/ui/training/chapter_goal.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::UI::ChapterInfo::View)

namespace Vexa::Scenes::Training::ChapterResult::UI::ChapterInfo {

using QRVFW::uGUI::Manager;
using Gauge = Drama::Lesson::GoalParam::View;

namespace {

// Used by showRank, which hides this node, and by finish, which shows it; both must mean the same
// one.
constexpr const char* kRankIcon = "bg/root/info/idol_info/mg_info/rank/icon";

}  // namespace

// The fields come first, as the two methods below read them and not the parameters.
void View::Setup(const AdvConditionInfo::List& missions, const Border& border, int rank) {
  missionInfo = missions;
  miniGameBorder = border;
  clearRank = rank;
  SetMissionInfo();
  SetMiniGameInfo();
}

// The path must lead to a node with a text on it; the result is used without a test.
void View::write(std::string_view path, const std::string& text) const {
  node().find(path)->component<platform::Text>()->setText(text);
}

void View::showNothing() {
  node().find("bg/root/info")->setActive(false);
  node().find("bg/root/none")->setActive(true);
  // Only rank 0 gets the words about a chapter that was ended early; with other ranks the text
  // stays as the prefab has it.
  if (clearRank == 0)
    write("bg/root/none/txt", "チャプターを途中終了したため、\n目標とアイドル活動の結果はありません。");
}

void View::SetMissionInfo() {
  write("bg/root/info/bg_title01/txt", "目標");
  if (missionInfo.empty()) return showNothing();
  auto place = node().find("bg/root/info/null_goal");
  for (auto& mission : missionInfo)
    if (auto row =
            Manager::Create<UI_cell_chapter_goal>("Prefabs/UI/Adv/ui_cell_chapter_goal", {.root = place}))
      row->setParam(mission);
}

void View::SetMiniGameInfo() {
  write("bg/root/info/bg_title02/txt", "アイドル活動情報");
  if (!miniGameBorder) return showNothing();
  auto game = Context::data().basedata()->GetMinigameBase(miniGameBorder->minigame_id);
  auto info = node().find("bg/root/info/idol_info");
  // An unknown mini-game hides its own part only; the goals stay visible. It also leaves the gauge
  // unmade.
  if (!game) return info->setActive(false);

  auto type = static_cast<std::size_t>(game->type);
  // The type comes from the master data and the pictures from the prefab, so it is checked against
  // the lists' sizes. A negative type turns into a huge number here and fails the same test.
  if (type < sprIconMiniGame.size())
    info->find("icon_mg/icon")->component<platform::Image>()->setSprite(sprIconMiniGame[type]);
  if (type < std::min(colorIconTop.size(), colorIconBottom.size())) {
    auto back = info->find("icon_mg/bg")->component<QRVFW::uGUI::VerticalGradient>();
    back->setTop(colorIconTop[type]);
    back->setBottom(colorIconBottom[type]);
  }
  auto stars = info->find("mg_info/difficulty/null_difficulty_icon");
  // One star for each point of difficulty.
  for (int i = 0; i < game->diff; ++i)
    Manager::Create("Prefabs/Scenes/MiniGame/MGMusicSelect/UI/difficulty_star_item", {.root = stars});
  write("bg/root/info/idol_info/mg_info/difficulty/txt_desc", "難しさ");
  write("bg/root/info/idol_info/mg_info/title/txt", game->name);
  write("bg/root/info/idol_info/mg_info/rank/txt", "ランク");
  showRank();

  if (auto gauge =
          Manager::Create("Prefabs/UI/Common/ui_goal_param_info", {.root = node().find("null_param")}))
    goalGaugeView = gauge->component<Gauge>();
  if (!goalGaugeView) return;
  goalGaugeView->SetSvData(miniGameBorder);
  goalGaugeView->SetNowScore(0);
  if (auto word = goalGaugeView->node().find("score/word"))
    word->component<platform::Text>()->setText("獲得スコア");
  // The full score serves as both the target and the base of the speed, so that the count lasts
  // equally long whatever the score.
  add_val = after_val = static_cast<float>(miniGameBorder->play_score);
}

// It waits until the score has counted.
void View::showRank() {
  constexpr std::string_view kRanks = "DCBAS";
  auto icon = node().find(kRankIcon);
  auto image = icon->component<platform::Image>();
  // Ranks start at 1: 1 gives D, 4 gives A and 5 gives S. Anything else, such as 0 or 6, switches
  // the image off, so it stays blank even when finish shows the node.
  bool isRank = clearRank >= 1 && clearRank <= static_cast<int>(kRanks.size());
  image->setEnabled(isRank);
  if (isRank) {
    // This prefab is made only to borrow its sprite and is removed straight after.
    auto picture = Manager::Create(
        std::string("Prefabs/UI/Debug/Icon/ui_icon_rank_") + kRanks[static_cast<std::size_t>(clearRank - 1)],
        {.root = icon});
    if (picture) {
      image->setSprite(picture->component<platform::Image>()->sprite());
      picture->remove();
    }
  }
  icon->setActive(false);
}

// ---------------------------------------------------------------- the count

void View::PlayGaugeAnime(platform::Callback<> ended) {
  animeEndCb = std::move(ended);
  value = 0;
  isAnime = true;
}

void View::update() {
  if (!isAnime || !goalGaugeView) return;
  bool isTouched = !platform::Input::touches().empty() || platform::Input::pointerDown();
  // Half the score is added per second, so the count takes two seconds: at 5000 points a frame of
  // 0.02 seconds adds 50. The minimum keeps the last step from going past the score.
  value = isTouched ? after_val : std::min(value + add_val * platform::Clock::delta() * 0.5f, after_val);
  goalGaugeView->SetNowScore(static_cast<int>(value));
  goalGaugeView->SetPredictScore(static_cast<int>(value));  // the number
  // A score of 0 gets through here on the first frame.
  if (value < after_val) return;
  isAnime = false;
  startRoutine(finish(this));
}

platform::Routine View::finish(platform::Ref<View> panel) {
  co_yield platform::Wait{0.3f};
  panel->node().find(kRankIcon)->setActive(true);
  co_yield platform::Wait{0.5f};
  // The callback is taken out before it is called, so a new count started from inside it keeps its
  // own callback.
  std::exchange(panel->animeEndCb, nullptr)();
}

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::ChapterInfo
