#pragma once

#include "game/styling/parts/fitting_booth.h"
#include "game/styling/wardrobe/avatar_list.h"
#include "game/styling/wardrobe/idol_picker.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::StylingAvatar::UI {

// Tells what a finger does to the idol in the picture.
class FigureTouch final : public platform::Component,
                          public platform::PointerClickHandler,
                          public platform::DragHandler {
 public:
  FIELDS()
  platform::Callback<> onClick;
  platform::Callback<platform::Vec2> onDragged;  // gets the way since the last frame
  // The end of a drag is no tap.
  void onPointerClick(platform::PointerEvent& event) override {
    if (!event.dragging) onClick();
  }
  void onDrag(platform::PointerEvent& event) override { onDragged(event.delta); }
};

// The page of the wardrobe: whoever is selected stands in the booth and tries on what hangs on the rail. What
// she is given she wears everywhere.
class AvatarView final : public platform::Component {
 public:
  enum class MoveMode : std::int32_t { NONE, MOVE, ROTATE, MAX };
  using SelectData = UI::SelectData;
  using Data = UI::ViewData;
  using Button = platform::Ref<Common::UI::CommonButton::ButtonView>;
  struct Content {
    FIELDS(sdCharaBase, booth, sdCharaEvent, charaSelect, scroll, btnBase, unOwnedObj, btnWebcamBase,
           disableWebcamObj, enableWebcamObj, maskDispWebcam)
    using Node = platform::Ref<platform::Node>;
    Node sdCharaBase;  // holds the booth; photos move and scale it
    platform::Ref<Styling::UI::FittingBooth> booth;
    platform::Ref<FigureTouch> sdCharaEvent;
    platform::Ref<CharSelect> charaSelect;
    platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
    Node btnBase, unOwnedObj;
    Node btnWebcamBase;                                   // the buttons for photos
    std::vector<Node> disableWebcamObj, enableWebcamObj;  // seen without and with the camera's picture
    Node maskDispWebcam;                                  // a tap on it brings the buttons back
  };
  FIELDS(content, btnSwitchWebcamView, btnControllWebcamView)

  void Init();
  // With what is new. The idol from last time is selected.
  void Setup(Data data);
  void SaveData() const;

  void OnCharaIcon(int idol);
  void OnSetAvatar(int costume);
  void OnResetEquipAvatar();

  // ---- photos of her over what the device's camera sees

  void OnSwitchWebcam();
  void OnControllWebcam();  // the next thing that a drag does
  void OnDispWebcam();      // hides the buttons, or shows them
  void OnToggleWebcam() { onToggleWebcam(); }
  platform::Callback<bool> onSwitchWebcam;
  platform::Callback<> onToggleWebcam;  // the device's other camera

  void awake() override;

 private:
  void showOwned();
  void dress();
  void worn(int costume);
  void removeBadge(int idol, int costume = 0);
  void tapFigure();
  void dragFigure(platform::Vec2 way);

  Content content;
  Data viewData;
  SelectData selectData;
  AvatarList avatarList;
  Button resetEquipBtn;

  bool webcam_mode = false, webcam_disp = true;  // `disp`: the buttons are seen
  MoveMode webcam_move_mode = MoveMode::NONE;
  Button btnSwitchWebcamView, btnControllWebcamView;  // their labels tell what comes next
};

}  // namespace Vexa::Scenes::StylingAvatar::UI
