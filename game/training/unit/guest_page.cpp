/*
 * Fills a guest's place with the icon of an idol; the icon is created on first use and given new
 * data when the alias changes.
 */
#include "game/training/unit/guest_page.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::CharaSelect)
KNOWN(Vexa::Scenes::Training::MemberProduce::View_page)

namespace Vexa::Scenes::Training::MemberProduce {

const CharaSelect::Icon& CharaSelect::get() {
  if (!idolIconItem) idolIconItem = Common::UI::IdolIconItem::Create(null_ui_character_icon_item);
  return idolIconItem;
}

void CharaSelect::setIdol(const platform::Shared<const ::HttpRequest::Chara::SvCharaBase>& idol) {
  null_ui_character_icon_item->setActive(true);
  // The same idol keeps her icon as it is; just the node is switched on again.
  if (std::exchange(alias, idol->alias) == idol->alias) return;
  get()->SetIdolData(idol);
  get()->SetActiveDeck(false);
  get()->setArrowImage(nullptr);
}

}  // namespace Vexa::Scenes::Training::MemberProduce
