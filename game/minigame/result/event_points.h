/*
 * Declares the window for a play's event points, which callers get from Create already filled and
 * opened.
 */
#pragma once

#include "game/api/play/minigame_play.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::MiniGame::MGResult::EventPointDialog {

// What a play has brought in a running event.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  using Points = platform::Shared<HttpRequest::Event::SvEventPointPrize>;
  FIELDS_AFTER(ContentViewBase, bounsActivateBase, bounsPercentageText, bounsValueText, afterPointText,
               addPointText, rootLineCell, lineCellObj)
  static constexpr int kInLine = 5;
  // `close` is the button's, and has to close it.
  static platform::Ref<View> Create(const Points& points, const std::string& title,
                                    platform::Callback<> close, platform::Callback<> closed = {});
  // Adds lines and icons but removes none, so it should run once for each window, as Create does.
  void SetUp(const Points& points);

 private:
  // The first two are hidden when there is no bonus rate or no prize; lineCellObj is the first
  // line and the model for more.
  platform::Ref<platform::Node> bounsActivateBase, rootLineCell, lineCellObj;
  platform::Ref<platform::Text> bounsPercentageText, bounsValueText, afterPointText, addPointText;
  // Line n holds the prizes from n * kInLine on.
  std::vector<platform::Ref<platform::Node>> lineCellList;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult::EventPointDialog
