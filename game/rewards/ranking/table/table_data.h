#pragma once

#include "game/api/play/ranking.h"
#include "game/api/records/story_master.h"

namespace Vexa::Scenes::Ranking::Table::UI {

// The table of the town's units.
struct TableData {
  // A row: one of the player's units, or a rival.
  struct Unit {
    using Player = ::HttpRequest::Rank::SvRankingGroupInfo;
    using Npc = ::HttpRequest::Rank::SvNpcUnitBase;
    explicit Unit(std::shared_ptr<Player> unit);
    explicit Unit(std::shared_ptr<const Npc> unit);

    int id() const { return playerData ? playerData->id : npcData ? npcData->id : 0; }
    int pt() const { return playerData ? playerData->pt : npcData ? npcData->pt : 0; }
    int grade() const { return playerData ? playerData->gu : npcData ? npcData->gu : 0; }
    int level() const;  // the producer's for her own units
    bool isPlayer() const { return playerData != nullptr; }
    bool isEntry() const { return pt() > 0; }
    bool isEnabled() const { return playerData || npcData; }

    int rank = 0;
    std::string icon;
    std::shared_ptr<Player> playerData;
    std::shared_ptr<const Npc> npcData;
  };
  using UnitRef = std::shared_ptr<const Unit>;

  struct Silver {
    std::shared_ptr<::HttpRequest::Rank::RankingBronzeInfoResponse> response;
    std::vector<UnitRef> unitDataList;  // the best first; equal points share a rank
    void CreateUnitList(const ::HttpRequest::Rank::RankingBronzeInfoResponse& reply);
  };
  Silver silver;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI
