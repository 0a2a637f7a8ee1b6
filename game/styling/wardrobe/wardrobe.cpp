/*
 * Holds the rules for what is selected and what is still marked as new. SelectData keeps the idol,
 * her costume and its group in step, and ViewData searches and trims the two badge lists, of which
 * one is by idol and the other by idol and costume.
 */
#include "game/styling/wardrobe/wardrobe.h"

namespace Vexa::Scenes::StylingAvatar::UI {

void SelectData::SetData(int idol) {
  chara = CharaData::getByCharaId(idol);
  // An unknown id, such as a saved one that no longer fits, falls back to the first idol; chara
  // stays null only when the list is empty.
  if (auto all = CharaData::getList(); !chara && !all.empty()) chara = all.front();
  bool isDressed = chara && chara->data->style;
  avatarId = isDressed ? chara->data->style->equip_costume_id : 0;
  groupId = isDressed ? chara->costumeGroupId() : 0;
  // An idol without a style or with group 0 still gets a group that can be dressed.
  if (groupId == 0) groupId = defaultGroupId;
}

void SelectData::SetAvatar(const ::HttpRequest::Chara::SvCharaCostumeBase* costume) {
  avatarId = costume ? costume->id : 0;
  groupId = costume ? costume->group_id : defaultGroupId;
}

bool ViewData::IsViewCharaBadge(int idol) const {
  return std::ranges::any_of(charaBadgeList, [&](auto& badge) { return badge->chara_id == idol; });
}

bool ViewData::IsViewCostumeBadge(int idol, int costume) const {
  return std::ranges::any_of(
      costumeBadgeList, [&](auto& badge) { return badge->chara_id == idol && badge->costume_id == costume; });
}

bool ViewData::removeCostume(int idol, int costume) {
  erase_if(costumeBadgeList,
           [&](auto& badge) { return badge->chara_id == idol && badge->costume_id == costume; });
  // True when she has no marked costume left, which also holds if there was none to remove.
  return std::ranges::none_of(costumeBadgeList, [&](auto& badge) { return badge->chara_id == idol; });
}

void ViewData::removeIdol(int idol) {
  erase_if(charaBadgeList, [&](auto& badge) { return badge->chara_id == idol; });
}

}  // namespace Vexa::Scenes::StylingAvatar::UI
