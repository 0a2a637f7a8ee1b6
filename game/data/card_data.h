#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/api/records/chara_master.h"
#include "game/api/records/player.h"
#include "game/api/records/player_master.h"

// A photo card: what the server says about the player's copy, joined with the master data. A card that the
// player doesn't have is made from master data alone; it has no `data`.
class CardData {
 public:
  using SvCard = HttpRequest::Card::SvCard;
  using SvCardBase = HttpRequest::Card::SvCardBase;
  using Ref = std::shared_ptr<CardData>;
  using List = std::vector<Ref>;
  using Params = HttpRequest::Array<int>;  // by the place in the master card's list

  platform::Shared<SvCard> data;
  platform::Shared<const SvCardBase> base_data;
  platform::Shared<const HttpRequest::Chara::SvCharaGroupBase> group;  // the idols on it; may be missing
  int limitbreak_old = 0;                                              // before the reward that brought it
  int limitbreak_max = 0, lv_max = 0, evo_max = 0;
  Params param, param_max;  // now, null without `data`; and at the highest level and bloom

  // ---- the player's cards

  // Adds a card or brings it up to date; none when the master data lacks it.
  static Ref update(const platform::Shared<SvCard>& card);
  static List update(const HttpRequest::Records<SvCard>& cards);
  static List update(const HttpRequest::Records<HttpRequest::Card::SvCardPrize>& cards);
  static List getList();
  static Ref getByBaseId(std::int64_t baseId);
  static List getListByIdolId(int charaId);
  static void DataClear();

  // ---- cards to show

  static Ref create(int baseId);
  static Ref create(const platform::Shared<SvCard>& card);

  int disp_type() const { return data ? data->disp_type : 0; }
  void set_disp_type(int type) {
    if (data) data->disp_type = type;
  }
  // The pictures of a display type; empty when there is none.
  static std::string makeIconS(const SvCardBase* card, int dispType = 0);
  static std::string makeIconM(const SvCardBase* card, int dispType = 0);
  static std::string makeIconL(const SvCardBase* card, int dispType = 0);
  std::string icon_s() const { return makeIconS(base_data.get(), disp_type()); }
  std::string icon_m() const { return makeIconM(base_data.get(), disp_type()); }
  std::string icon_l() const { return makeIconL(base_data.get(), disp_type()); }
  bool use_tex() const { return group && !group->icon.empty(); }
  std::string tex_icon() const { return group ? group->icon : std::string(); }
  HttpRequest::Array<int> chara_list() const { return group ? group->list : HttpRequest::Array<int>(); }
  std::string group_name() const { return group ? group->name : std::string(); }
  std::string name_full() const;
  bool hasEventBonus() const;  // at this moment

  // ---- growth

  Params getParamByLvEvo(int lv, int evo) const;
  Params getParamByLv(int lv) const { return getParamByLvEvo(lv, data ? data->evo : 0); }
  Params getParamByEvo(int evo) const { return getParamByLvEvo(data ? data->lv : 1, evo); }
  // What the next step of the bloom takes.
  platform::Shared<const HttpRequest::Util::SvRecipeBase> evo_recipe() const;

  // ---- episodes, which open with points

  int episode_rank() const { return getEpisodeRank(points()); }
  int episode_max_rank() const;
  float episode_point_rate() const { return getEpisodePointRate(points()); }
  std::string episode_name(int rank) const;
  int getEpisodeRank(int points) const;
  int getEpisodeNext(int points) const;         // how many are missing; below 0 past the last one
  float getEpisodePointRate(int points) const;  // of the way from one to the next

 private:
  bool init(int baseId);
  bool init(const platform::Shared<SvCard>& card);
  int points() const { return data ? data->epsd_point : 0; }
};
