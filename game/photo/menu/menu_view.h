#pragma once

#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::CardMenu::UI {

// Five buttons, with some of the player's photos on them.
class View final : public platform::Component {
 public:
  using Button = platform::Ref<Common::UI::CommonButton::MenuButtonView>;
  using Pictures = std::vector<platform::Ref<platform::RawImage>>;
  FIELDS(btnDeckFormation, btnStrengthingSynthesis, btnEvolution, btnCardBox, btnCardAlbum, photos, bloom,
         room, page)

  bool isBadgeBox = false, isBadgeAlbum = false;  // there is something new

  void awake() override;
  void start() override;
  // From now on the buttons lead somewhere.
  void SetViewInit();

 private:
  struct Way;
  void showPhotos() const;

  Button btnDeckFormation, btnStrengthingSynthesis, btnEvolution, btnCardBox, btnCardAlbum;
  Pictures photos, bloom;                    // `bloom`: one photo, before and after
  platform::Ref<platform::Rect> room, page;  // the page shrinks into its room
};

}  // namespace Vexa::Scenes::CardMenu::UI
