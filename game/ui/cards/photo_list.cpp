/*
 * Decides which photos a list shows and in what order, and runs the buttons above it. Filtering
 * asks isShown for each photo, which turns to isChosen once ALL is switched off. The buttons act
 * on the pictures and the callback given through setUpAction.
 */
#include "game/ui/cards/photo_list.h"

#include "game/data/context.h"

namespace Vexa::Scenes::PhotoStrengthen::UI {

using Common::UI::CommonButton::ButtonManager;

bool sortCardList::isShown(const HttpRequest::Card::SvCardBase& photo) const {
  auto all = sortFilter.find(ALL);
  return all == sortFilter.end() || all->second || isChosen(photo.group_id);
}

bool sortCardList::isChosen(int photoGroup) const {
  auto master = Context::data().basedata();
  auto there = master->GetCharaGroupBase(photoGroup);
  auto isThere = [&](int idol) { return std::ranges::find(there->list, idol) != there->list.end(); };
  return std::ranges::any_of(sortFilter, [&](auto& entry) {
    auto [group, on] = entry;
    // An entry that is on for the photo's own group settles it without master data. Otherwise the
    // photo needs all idols of the chosen group: [1,2] passes for [2], but [2] does not pass for
    // [1,2]. An empty list is ruled out, as all_of would accept it for every photo.
    if (!on || group == photoGroup) return on;
    auto chosen = master->GetCharaGroupBase(group);
    return there && chosen && !chosen->list.empty() && std::ranges::all_of(chosen->list, isThere);
  });
}

int SortCompare(const CardData::Ref& a, const CardData::Ref& b) {
  if (a->base_data->rarity != b->base_data->rarity) return b->base_data->rarity - a->base_data->rarity;
  return a->base_data->id - b->base_data->id;
}

void SortByDefault(CardData::List& photos) {
  std::ranges::stable_sort(photos, [](auto& a, auto& b) { return SortCompare(a, b) < 0; });
}

void infoChange::setUpSortButton() {
  if (infoBtn) return;
  auto make = [](const char* label, auto& place, platform::Callback<> act) {
    return place ? ButtonManager::CreateButton(ButtonManager::Type::WhiteS2, label, place, std::move(act))
                 : Button();
  };
  infoBtn = make("情報切替", white02_button, {this, [this] { OnClickInfo(); }});
  infoIndexBtn = make("フィルター", white01_button, {this, [this] { OnClickSortDialog(); }});
}

void infoChange::showStoryRank(bool on) {
  storyRank = on;
  // A picture may be gone by now, so each is checked.
  for (auto& picture : cardView)
    if (picture) picture->enableStoryRankIcon(on);
}

}  // namespace Vexa::Scenes::PhotoStrengthen::UI
