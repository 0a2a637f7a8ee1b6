#pragma once

#include "game/minigame/result/detail/detail_window.h"

// What the pages of the live show and the drama share: both are played in parts, each of which scored.
namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow {

struct ScoredPart {
  int parameter = 0, total = 0;
  std::vector<int> score, sub, passion, skill;  // by idol
  std::vector<float> fill;                      // her passion after it
};
using Cells = std::vector<platform::Ref<ContentsCell>>;

// One for each idol, in the places given.
Cells makeCells(const char* path, const std::vector<platform::Ref<platform::Node>>& places);
void showPart(const ScoredPart& part, const Cells& cells);

// The sums, of everything or of one parameter.
class TotalsPage : public InfoPageBase {
 public:
  FIELDS_AFTER(InfoPageBase, titleObj, tabObjAry, contentsBase, view)
  void OnOpen(int id, bool sound) override;
  void OnClose() override { node().setActive(false); }
  void ChangeTab(int tab);

 protected:
  virtual std::vector<ScoredPart> parts() const = 0;
  virtual const char* cellPath() const = 0;

 private:
  void initialize();
  // The further parameter has a tab of its own unless it is a main one.
  static bool hasPlusTab();

  platform::Ref<platform::Node> titleObj, contentsBase;
  std::vector<platform::Ref<platform::Node>> tabObjAry;  // all, three main parameters, the further one
  Cells contentsList;
  bool isInitialized = false;
  platform::Ref<View> view;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow
