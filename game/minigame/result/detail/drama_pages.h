#pragma once

#include "game/minigame/result/detail/score_pages.h"

// The details of a drama.
namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama {

class Info_All final : public TotalsPage {
  std::vector<ScoredPart> parts() const override;
  const char* cellPath() const override;
};

// One cut of the film.
class Info_A final : public InfoPageBase {
 public:
  FIELDS_AFTER(InfoPageBase, titleBasObj, totalScoreText, contentsBase, contentsRootAry)
  void OnOpen(int button, bool sound) override;
  void OnClose() override;

 private:
  platform::Ref<platform::Node> titleBasObj, contentsBase;
  platform::Ref<platform::Text> totalScoreText;
  std::vector<platform::Ref<platform::Node>> contentsRootAry;  // by idol
  Cells contentsList;
};

// A moment of the waiting room: what was played, and how everyone was then.
class ContentsWaitingroom final : public platform::Component {
 public:
  FIELDS(titleText, charIconAry, supportActionIcon, supportActionText)
  void OnSetUp(int index);

 private:
  void showIdolState(int slot, int index);

  platform::Ref<platform::Text> titleText, supportActionText;
  std::vector<platform::Ref<platform::Node>> charIconAry;
  platform::Ref<platform::RawImage> supportActionIcon;
};

class Info_B final : public InfoPageBase {
 public:
  FIELDS_AFTER(InfoPageBase, contentRoot, list)
  void OnOpen(int id, bool sound) override;
  void OnClose() override;

 private:
  platform::Ref<platform::Node> contentRoot, list;  // the rows, and what scrolls them
  std::vector<platform::Ref<ContentsWaitingroom>> contentsList;
  bool isInitialized = false;
};

// The climax.
class Info_C final : public InfoPageBase {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS_AFTER(InfoPageBase, titleObjAry, spAppealName, totalScore, passionGaugeAry, yellCntText)
  void OnOpen(int id, bool sound) override;
  void OnClose() override { node().setActive(false); }

 private:
  void initialize();

  std::vector<Node> titleObjAry, passionGaugeAry;  // failed and rarity 0 to 2; by idol
  Node spAppealName;
  platform::Ref<platform::Text> totalScore, yellCntText;
  bool isInitialized = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama
