/*
 * Paints the parts of a widget from lists indexed by unit. An id outside the list leaves the base
 * and the name's gradient as they are, while the front takes the nearest entry.
 */
#include "game/ui/idols/colour_assign.h"

#include <algorithm>

KNOWN(Vexa::Scenes::IdolInfo::UI::ColorAssign)

namespace Vexa::Scenes::IdolInfo::UI {

namespace {

// None for a unit that the table doesn't have.
template <class T>
const T* entry(const std::vector<T>& table, int id) {
  return id >= 0 && id < static_cast<int>(table.size()) ? &table[id] : nullptr;
}

}  // namespace

void ColorAssign::termColor_base::setColor(int id) {
  if (auto* color = entry(_col, id); color && _img) _img->setColor(*color);
}

void ColorAssign::termColor_front::setColor(int _id) {
  if (!_img || !alphaScrpt || _col.empty()) return;
  // With five colours, 7 becomes slot 4 and -1 becomes slot 0. An empty list must be turned away
  // first, as the upper bound would be -1.
  int slot = std::clamp(_id, 0, static_cast<int>(_col.size()) - 1);
  _img->setColor(_col[slot]);
  if (auto* alpha = entry(_alphaBottom, slot)) alphaScrpt->setBottomAlpha(*alpha);
}

void ColorAssign::termColor_name::setColor(bool isDisp, int id) {
  if (!_gradientScrpt) return;
  if (auto parent = _gradientScrpt->node().parent()) parent->setActive(isDisp);
  if (auto* colors = entry(_color, id)) colors->setColor(*_gradientScrpt);
}

void ColorAssign::colorRect::setColor(QRVFW::uGUI::VerticalGradient& gradient) const {
  gradient.setTop(_top);
  gradient.setBottom(_bottom);
}

}  // namespace Vexa::Scenes::IdolInfo::UI
