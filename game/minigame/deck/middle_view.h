#pragma once

#include "game/minigame/deck/slot_row.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

class MGDeckManager;

namespace BaseUI {

// The picture of the program behind everything.
class View final : public platform::Component {
 public:
  FIELDS(bgTexture)
  void start() override;

 private:
  platform::Ref<platform::RawImage> bgTexture;
};

}  // namespace BaseUI

namespace RecommendWindow {
class View;
}

namespace MiddleUI {

// The idols' columns, the program's plate, and the button that fills the deck by itself.
class View final : public platform::Component {
 public:
  FIELDS(charFrameList, gameInfoRoot, rootRecommendBtn)
  void OnInitialize();
  void CreateRepertoireInfo();
  platform::Ref<MiddleUI::CharFrameList> CharFrameList() const { return charFrameList; }
  platform::Ref<platform::Camera> UICamera() const;
  void hideRecommend();

  platform::Ref<MGDeckManager> DeckManager;
  platform::Ref<Vexa::Common::UI::CommonButton::ButtonView> RecommendBtn;

 private:
  void openRecommend();
  bool setIdols();
  void refresh();
  void recommendIdols(bool withSkills);
  void recommendSkills();

  platform::Ref<MiddleUI::CharFrameList> charFrameList;
  platform::Ref<platform::Node> gameInfoRoot, rootRecommendBtn;
  platform::Ref<RepertoireInfo> gameInfo;
  platform::Ref<RecommendWindow::View> recommendView;
};

}  // namespace MiddleUI

}  // namespace Vexa::Scenes::MiniGame::MGDeck
