#pragma once

#include <vector>

#include "framework/ui/gradient.h"
#include "platform/ui/graphic.h"

namespace Vexa::Scenes::IdolInfo::UI {

// Paints a widget in the colours of a unit. Each part holds one entry for each unit, from 0; a part that the
// widget hasn't is left out.
class ColorAssign final : public platform::Component {
 public:
  FIELDS(_base, _front, _name)

  void setBaseColor(int id) {
    _base.setColor(id);
    _front.setColor(id);
  }
  // The name takes its colours also while it is hidden.
  void setNameColor(bool isDisp, int id) { _name.setColor(isDisp, id); }

 private:
  using Colors = std::vector<platform::Color>;

  struct termColor_base {
    FIELDS(_img, _col)
    void setColor(int id);
    platform::Ref<platform::Graphic> _img;
    Colors _col;
  };
  // Fades out towards its lower edge.
  struct termColor_front {
    FIELDS(_img, alphaScrpt, _col, _alphaBottom)
    void setColor(int _id);
    platform::Ref<platform::Graphic> _img;
    platform::Ref<QRVFW::uGUI::VerticalGradient> alphaScrpt;
    Colors _col;
    std::vector<float> _alphaBottom;
  };
  struct colorRect {
    FIELDS(_top, _bottom)
    void setColor(QRVFW::uGUI::VerticalGradient& gradient) const;
    platform::Color _top, _bottom;
  };
  struct termColor_name {
    FIELDS(_gradientScrpt, _color)
    void setColor(bool isDisp, int id);
    platform::Ref<QRVFW::uGUI::VerticalGradient> _gradientScrpt;
    std::vector<colorRect> _color;
  };

  termColor_base _base;
  termColor_front _front;
  termColor_name _name;
};

}  // namespace Vexa::Scenes::IdolInfo::UI
