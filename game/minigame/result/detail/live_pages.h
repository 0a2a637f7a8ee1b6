#pragma once

#include "game/minigame/result/detail/score_pages.h"

// The details of a live show.
namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live {

class Info_All final : public TotalsPage {
  std::vector<ScoredPart> parts() const override;
  const char* cellPath() const override;
};

// One part of the song: who asked for what, and how she liked it.
class Info_A final : public InfoPageBase {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS_AFTER(InfoPageBase, charIconBase, charChatBase, supportIconBase, supportResult, totalScoreText,
               contentsRootAry, supportIconSprite, contentsBase)
  void OnOpen(int part, bool sound) override;
  void OnClose() override;

 private:
  void showRequest(int part);

  Node charIconBase, charChatBase, supportIconBase, contentsBase;
  std::vector<Node> supportResult, contentsRootAry;  // by reaction, and by idol
  platform::Ref<platform::Text> totalScoreText;
  std::vector<Sprite> supportIconSprite;  // by item
  Cells contentsList;
};

// The special appeal.
class Info_B final : public InfoPageBase {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS_AFTER(InfoPageBase, pageTitleAry, spAppealName, scoreText, charIconAry, passionGauge, passionValue,
               resultDataObj)
  void OnOpen(int id, bool sound) override;
  void OnClose() override { node().setActive(false); }

 private:
  void initialize();
  void showTaps();

  std::vector<Node> pageTitleAry;  // rarity 2, 1, 0, and failed
  Node spAppealName, passionGauge;
  platform::Ref<platform::Text> scoreText, passionValue;
  std::vector<Node> charIconAry, resultDataObj;  // by idol, and by rating of a tap
  bool isInitialized = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live
