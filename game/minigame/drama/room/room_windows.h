#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::MiniGame::MG01 {
class MGActionManager;
}

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

// The flyer that opens a drama: its place and its poster, its title and who plays in it.
class GameEntry final : public platform::Component {
 public:
  FIELDS(titleText, castNameList, place, poster)
  void OnSetData();

 private:
  platform::Ref<platform::Text> titleText;
  std::vector<platform::Ref<platform::Text>> castNameList;
  platform::Ref<platform::RawImage> place, poster;
};

class WaitingRoomEntryAnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnEntryEnd, OnOutEnd)
  void OnEntryEnd() { onEntryEnd(); }
  void OnOutEnd() { onOutEnd(); }
  platform::Callback<> onEntryEnd, onOutEnd;
};

namespace InfoWindow {

// What will be filmed: the cuts with what they ask for, and who plays whom.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  using Pictures = std::vector<std::shared_ptr<platform::Texture>>;
  using Icons = std::vector<std::shared_ptr<platform::Sprite>>;
  FIELDS_AFTER(ContentViewBase, filmImage, paramIcon, castAry)
  static platform::Ref<View> Create(const std::string& title, const Pictures& films, const Icons& icons,
                                    const platform::Ref<MGActionManager>& manager);

 private:
  void SetUp(const Pictures& films, const Icons& icons, MGActionManager& manager);
  std::vector<platform::Ref<platform::RawImage>> filmImage;
  std::vector<platform::Ref<platform::Image>> paramIcon;
  std::vector<platform::Ref<platform::Node>> castAry;
};

}  // namespace InfoWindow

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
