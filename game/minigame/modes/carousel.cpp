/*
 * Shows the games of one mode as an endless list and makes the one in the middle the chosen game.
 * ScrollManager turns drags, clicks and wheel steps into an unbounded place, posId, and wraps it
 * into currentId. MGMusicSelect::update compares that with currentGameId and, on a change, passes
 * the new cell to MGContext, the hub and the poster. Setup must fill the list and set SellMax
 * before the scrolling can work.
 */
#include "game/minigame/modes/carousel.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/modes/carousel_cell.h"
#include "game/minigame/modes/mode_select.h"
#include "game/ui/window/text_window.h"
#include "platform/core/rect.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::CustomScrollRect)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::ScrollManager)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::MGMusicSelect)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using platform::Node;
using platform::Preferences;
using platform::Ref;
using platform::Vec2;
using Sound = Util::Sound::Player;

namespace {

// Into 0 to count - 1, however far it lies outside.
int wrapped(int place, int count) { return ((place % count) + count) % count; }

}  // namespace

// ---------------------------------------------------------------- scrolling

void CustomScrollRect::onBeginDrag(platform::PointerEvent& event) {
  isDrag = true;
  ScrollView::onBeginDrag(event);
}
void CustomScrollRect::onEndDrag(platform::PointerEvent& event) {
  isDrag = false;
  // Ends the list's own glide, so that from here ScrollManager::update alone draws it to a cell.
  stopMovement();
  ScrollView::onEndDrag(event);
}
void CustomScrollRect::disable() {
  // A list disabled in mid-drag may not get the end of that drag, and a flag left on would keep
  // ScrollManager from settling.
  isDrag = false;
  ScrollView::disable();
}

CustomScrollRect& ScrollManager::scroll() {
  if (!scrollRect) scrollRect = component<CustomScrollRect>();
  return *scrollRect;
}

// Places the content without CELL_CORRECTION: position 2 starts at 300, and update then eases it
// to its rest at 310.
void ScrollManager::OnInitPosition(int position) {
  posId = currentId = position;
  auto content = scroll().content()->rect();
  content->setAnchoredPosition({content->anchoredPosition().x, static_cast<float>(position) * CELL_HEIGHT});
}

void ScrollManager::update() {
  // An empty list has no place to wrap to, and wrapped would divide by zero.
  if (SellMax == 0) return;
  auto content = scroll().content()->rect();
  Vec2 place = content->anchoredPosition();
  if (scroll().IsDrag()) {
    // A cell counts as the next one a little before the middle.
    constexpr float kEarly = 85;
    // The cast cuts towards zero, so the shift takes the sign of the place. At 64 the result is 0
    // and at 65 it is 1; at -65 it is -1.
    posId = static_cast<int>((place.y >= 0 ? place.y + kEarly : place.y - kEarly) / CELL_HEIGHT);
  }
  // posId may run past either end, while currentId stays a valid index: with 8 cells, -1 becomes
  // 7.
  currentId = wrapped(posId, SellMax);
  if (scroll().IsDrag()) return;
  float rest = static_cast<float>(posId) * CELL_HEIGHT + CELL_CORRECTION;
  // Covers half of the remaining way on each update: towards 310, a place of 250 becomes 280, then
  // 295.
  content->setAnchoredPosition({place.x, place.y + (rest - place.y) * 0.5f});
}

void ScrollManager::OnClickCell(const RepertoirData& cell) {
  // The forward distance is kept up to half the list, otherwise the way goes back. With 8 cells,
  // going from 1 to 7 gives 6, which becomes -2. A locked cell is scrolled to as well, before its
  // window opens.
  int way = wrapped(cell.dataid - currentId, SellMax);
  posId += way <= SellMax / 2 ? way : way - SellMax;
  using Window = Vexa::Common::UI::TextWindow::View;
  if (!cell.mMiniGameData || !cell.mMiniGameData->is_lock) return;
  auto window = Window::Create("開放条件", cell.mMiniGameData->lock_msg);
  if (!window) return;
  window->SetButton(0, "閉じる", Window::BUTTON_COLOR::White, {}, true);
  window->OpenWindow();
}

// ---------------------------------------------------------------- the list

std::vector<RepertoirData> MGMusicSelect::cellsOf(const Games& games) {
  std::vector<RepertoirData> cells;
  auto master = Context::data().basedata();
  std::size_t before = 0;
  // Repeats whole rounds, so three visible games give 3, 6 and then 9 cells. A round that adds
  // nothing ends the loop; without that test a list with no visible game would never finish.
  do {
    before = cells.size();
    for (auto& game : games) {
      auto base = game ? master->GetMinigameBase(game->id) : nullptr;
      if (!base || !base->is_view) continue;
      // Copies of a game share its id, but each has its own dataid, which clicks and the focus
      // rely on.
      cells.push_back({.id = game->id,
                       .dataid = static_cast<int>(cells.size()),
                       .repertoirText = base->attr,
                       .musicName = base->name,
                       .highScore = game->high_score,
                       .isLock = game->is_lock,
                       .isNew = game->is_new,
                       .isEvent = game->is_event,
                       .difficulty = base->diff,
                       .rank = game->rank,
                       .gameType = base->type,
                       .bgName = base->bg_thumbnail,
                       .mBaseData = base,
                       .mMiniGameData = game});
    }
  } while (cells.size() > before && cells.size() < MIN_CELL_NUM);
  return cells;
}

void MGMusicSelect::OpenRepertoirSelect(eMinigameMode mode, const Ref<MGModeSelect::MGModeSelect>& hub) {
  // Stored first, since Setup reads the games from the hub.
  modeSelect = hub;
  reuseScroll->Clear();
  Setup(mode);
  modeSelect->OnHeaderSet();
}

void MGMusicSelect::Setup(eMinigameMode mode) {
  if (mMGSelectscenePoster) mMGSelectscenePoster->node().remove();
  mMGSelectscenePoster = QRVFW::uGUI::Manager::Create<MGSelectscenePoster>(
      "Prefabs/Scenes/MiniGame/MGModeSelect/UI/MGSelectscenePoster", {.root = mPosterNull});
  currentMinigameMode = mode;
  mRootAnim->setTrigger("entry");
  repertoirList = cellsOf(gamesOf(*modeSelect->ResData(), mode));
  for (auto& cell : repertoirList)
    cell.btnAct = {this, [this](const RepertoirData& tapped) { scrollManager->OnClickCell(tapped); }};
  int count = scrollManager->SellMax = static_cast<int>(repertoirList.size());
  // Leaves before anything indexes the list or wraps by its size, both of which need at least one
  // cell.
  if (count == 0) {
    if (mMGSelectscenePoster) mMGSelectscenePoster->node().setActive(false);
    return modeSelect->SetSelected(false, false);
  }
  auto show = [this](int index, const Ref<Node>& item) {
    // The chosen cell is the fourth from above.
    constexpr int kAbove = 3;
    // Shifts by three and wraps: with 8 cells, index 3 shows cell 0 and index 0 shows cell 5.
    item->component<ItemView>()->Setup(
        repertoirList[wrapped(index - kAbove, static_cast<int>(repertoirList.size()))]);
  };
  reuseScroll->onStartItem = reuseScroll->onUpdateItem = {this, show};
  // The saved value is a game's id, not its place, because places shift when the offer changes.
  // The first copy is found; an id no longer listed leads to place 0.
  auto last = std::ranges::find(repertoirList, Preferences::read(focusKey(mode), 0), &RepertoirData::id);
  int focus = last == repertoirList.end() ? 0 : last->dataid;
  reuseScroll->Setup(count, focus);
  scrollManager->OnInitPosition(focus);
  reuseScroll->Refresh();
  // Matches the place given to OnInitPosition, so the next update sees no change and neither plays
  // the sound nor saves.
  currentGameId = focus;
  select(repertoirList[focus]);
}

void MGMusicSelect::update() {
  if (repertoirList.empty() || scrollManager->CurrentId() == currentGameId) return;
  Sound::Play(Vexa::Sound::SE_MINIGAME::SE_20_0085);
  currentGameId = scrollManager->CurrentId();
  const RepertoirData& cell = repertoirList.at(currentGameId);
  select(cell);
  Preferences::write(focusKey(currentMinigameMode), cell.id);
}

// cell.mBaseData is used without a test because cellsOf drops games that lack it.
void MGMusicSelect::select(const RepertoirData& cell) {
  auto& play = MGContext::data();
  play.SetGameId(cell.id);
  play.CurrentGameHighRank = cell.rank;
  play.CurrentGameHighScore = cell.highScore;
  modeSelect->SetSelected(true, cell.isLock);
  modeSelect->SetBG(currentMinigameMode, cell.bgName);
  if (mMGSelectscenePoster) mMGSelectscenePoster->SetParamater(*cell.mBaseData, cell.isLock);
}

// The pointer leads into repertoirList, so it is good only until Setup fills that list again.
const RepertoirData* MGMusicSelect::GetSelectRepertoirData(int position) const {
  if (position == -1) position = currentGameId;
  bool isThere = position >= 0 && position < static_cast<int>(repertoirList.size());
  return isThere ? &repertoirList[position] : nullptr;
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
