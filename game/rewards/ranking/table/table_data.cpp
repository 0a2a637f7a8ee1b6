/*
 * Builds the rows of the silver table: the player's units and the rivals with gu 0 are gathered,
 * sorted by points and given their ranks.
 */
#include "game/rewards/ranking/table/table_data.h"

#include "game/data/context.h"
#include "game/ui/screen/header.h"

namespace Vexa::Scenes::Ranking::Table::UI {

// `icon` is declared before `playerData`, so it is read before the move empties `unit`.
TableData::Unit::Unit(std::shared_ptr<Player> unit) : icon(unit->icon), playerData(std::move(unit)) {}
TableData::Unit::Unit(std::shared_ptr<const Npc> unit) : npcData(std::move(unit)) {
  if (auto base = Context::data().basedata()->GetCharaUnitBase(npcData->id)) icon = base->icon_m;
}

int TableData::Unit::level() const {
  if (!playerData) return npcData ? npcData->lv : 0;
  auto& head = Common::UI::Header::Manager::GetHomeHeader();
  return head && head->user ? head->user->lv : 0;
}

void TableData::Silver::CreateUnitList(const ::HttpRequest::Rank::RankingBronzeInfoResponse& reply) {
  std::vector<std::shared_ptr<Unit>> all;
  for (auto& own : reply.group_info)
    if (own) all.push_back(std::make_shared<Unit>(own));
  for (auto& rival : Context::data().basedata()->GetNpcUnitBaseList())
    if (rival->gu == 0) all.push_back(std::make_shared<Unit>(rival));
  // Points are negated to put the highest first; among equals the lower id leads.
  std::ranges::sort(all, {}, [](auto& unit) { return std::pair(-unit->pt(), unit->id()); });
  // Equal points share a rank and the next one skips: 50, 40, 40, 30 give 1, 2, 2, 4.
  for (std::size_t i = 0; i < all.size(); ++i)
    all[i]->rank = i > 0 && all[i - 1]->pt() == all[i]->pt() ? all[i - 1]->rank : static_cast<int>(i) + 1;
  unitDataList.assign(all.begin(), all.end());
}

}  // namespace Vexa::Scenes::Ranking::Table::UI
