#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/minigame/modes/mode.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::MiniGame::MGModeSelect {
class MGModeSelect;
}

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

class MGSelectscenePoster;

// A game as the list shows it. With few games each stands there several times.
struct RepertoirData {
  int id = 0;
  int dataid = 0;  // its place in the list
  std::string repertoirText, musicName;
  int highScore = 0;
  bool isLock = false, isNew = false, isEvent = false;
  int difficulty = 0, rank = 0, gameType = 0;
  std::string bgName;
  platform::Callback<const RepertoirData&> btnAct;
  std::shared_ptr<const SvMinigameBase> mBaseData;
  platform::Shared<SvMinigameData> mMiniGameData;
};

// Stops where it is let go.
class CustomScrollRect final : public platform::ScrollView {
 public:
  bool IsDrag() const { return isDrag; }
  void onBeginDrag(platform::PointerEvent& event) override;
  void onEndDrag(platform::PointerEvent& event) override;
  void disable() override;

 private:
  bool isDrag = false;
};

// Draws the nearest game into the middle.
class ScrollManager final : public platform::Component, public platform::WheelHandler {
 public:
  static constexpr float CELL_HEIGHT = 150;
  static constexpr float CELL_CORRECTION = 10;  // where a cell rests
  int SellMax = 0;                              // how many cells there are

  void OnInitPosition(int position);
  int CurrentId() const { return currentId; }  // the place in the list, from 0
  // Goes there, the shorter way, and says how a locked game is opened.
  void OnClickCell(const RepertoirData& cell);
  void onWheel(int notches) override { posId += notches; }
  void update() override;

 private:
  CustomScrollRect& scroll();
  platform::Ref<CustomScrollRect> scrollRect;
  int currentId = 0;
  int posId = 0;  // the same without an end
};

// The games of one kind, in a list without ends. The one in the middle is chosen.
class MGMusicSelect final : public platform::Component {
 public:
  FIELDS(reuseScroll, scrollManager, mPosterNull, mRootAnim)
  static constexpr int MIN_CELL_NUM = 8;
  static inline int currentGameId = 0;  // the chosen one's place in the list

  void OpenRepertoirSelect(eMinigameMode mode, const platform::Ref<MGModeSelect::MGModeSelect>& hub);
  // The chosen one for -1; none in an empty list.
  const RepertoirData* GetSelectRepertoirData(int position = -1) const;
  // Whole rounds of the games that are offered, until there are enough cells.
  static std::vector<RepertoirData> cellsOf(const Games& games);
  void update() override;

 private:
  void Setup(eMinigameMode mode);
  void select(const RepertoirData& cell);

  platform::Ref<QRVFW::uGUI::ReuseScroll> reuseScroll;
  platform::Ref<ScrollManager> scrollManager;
  platform::Ref<platform::Node> mPosterNull;
  platform::Ref<platform::Animator> mRootAnim;

  platform::Ref<MGSelectscenePoster> mMGSelectscenePoster;
  platform::Ref<MGModeSelect::MGModeSelect> modeSelect;
  std::vector<RepertoirData> repertoirList;
  eMinigameMode currentMinigameMode = eMinigameMode::Non;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
