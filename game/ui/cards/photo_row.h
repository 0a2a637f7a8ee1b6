#pragma once

#include <array>
#include <vector>

#include "game/ui/cards/card_image.h"
#include "platform/ui/controls/button.h"

// Lists of photos scroll by rows of five:
//
//   row->setUp(cardTemplate, {this, [this](int id, auto&) { choose(id); }}, {}, scroll->ReuseItemNum(), -1);
//   row->SetCardUIElement(photos[i], i, false);
namespace Vexa::Scenes::PhotoStrengthen {

// One photo that can be tapped and held. The template sets its place, which is hidden without a photo, and
// `btn`.
class ChoiseBtn final : public platform::Tracked {
 public:
  FIELDS(UiCardSBase, btn, views)
  using Picture = platform::Ref<Common::UI::CardImage::View>;
  using Listener = platform::Callback<int, ChoiseBtn&>;  // gets the card's id in the master data

  // Once. The picture is made from the template when it has none.
  void setUP(const platform::Ref<platform::Node>& cardTemplate, Listener clicked, Listener pressed,
             int flash);
  void SetCardUIElement(const CardData::Ref& photo, bool isNew);
  void Disable() { UiCardSBase->setActive(false); }
  bool isShown() const { return UiCardSBase->active(); }
  // A caption.
  void isSelected(bool on) { views->SetPhotoText(on ? "設定中" : ""); }
  // Covers a photo that can bloom no further.
  void EvomaxCheck();

  platform::Ref<platform::Node> UiCardSBase;
  platform::Ref<ButtonLongPress> btn;
  Picture views;
  CardData::Ref cards;

 private:
  int propertyFlashIcon = -1;
  Listener clicklListener, pressListener;
};

// A row of a photo list. `baseNo` is a photo's place in the whole list.
class ChoiseStrengthenPhoto final : public platform::Component {
 public:
  FIELDS(choiseBtn)
  static constexpr int CELL_CNT = 5;
  using Pictures = std::vector<ChoiseBtn::Picture>;

  // Once. `flash` is the attribute that flashes; -1: none.
  void setUp(const platform::Ref<platform::Node>& cardTemplate, const ChoiseBtn::Listener& clicked,
             const ChoiseBtn::Listener& pressed, int cellCount, int flash);
  void SetCardUIElement(const CardData::Ref& photo, int baseNo, bool isNew);
  void DisableObj(int baseNo) { at(baseNo).Disable(); }
  void isSelected(int baseNo, bool on) { at(baseNo).isSelected(on); }
  void EvomaxCheck(int baseNo) { at(baseNo).EvomaxCheck(); }
  platform::Ref<ButtonLongPress> getBtn(int baseNo) { return at(baseNo).btn; }
  Pictures getView() const;

 private:
  ChoiseBtn& at(int baseNo) { return choiseBtn[baseNo % CELL_CNT]; }
  std::array<ChoiseBtn, CELL_CNT> choiseBtn;
};

}  // namespace Vexa::Scenes::PhotoStrengthen
