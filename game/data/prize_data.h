#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/data/card_data.h"
#include "game/data/item_data.h"
#include "game/data/skill_data.h"

// A reward as players see it. What the server leaves out of its name and text comes from the master data.
class PrizeData {
 public:
  using SvPrize = HttpRequest::Util::SvPrize;
  using SvPrizeCore = HttpRequest::Util::SvPrizeCore;
  using List = std::vector<std::shared_ptr<PrizeData>>;

  explicit PrizeData(const std::shared_ptr<SvPrize>& prize);
  explicit PrizeData(std::shared_ptr<SvPrizeCore> prize) : sv_data(std::move(prize)) {}

  // Gives the player all that the pack holds: every cache of the player's data is brought up to date. The
  // result is what to show.
  static List add(const platform::Shared<HttpRequest::Util::SvRewardPack>& reward);

  platform::Shared<SvPrizeCore> sv_data;
  std::string pp_icon;
  List prizepack;  // the prizes of a pack

  int id() const { return sv_data->id; }
  int type() const { return sv_data->type; }  // GameDef::PRIZE_TYPE_...
  int num() const { return sv_data->num; }
  bool is_base() const { return sv_data->is_base; }
  bool is_present() const { return sv_data->present; }  // it went to the present box
  int cause() const { return sv_data->cause; }
  std::int64_t cause_a() const { return sv_data->cause_a; }
  std::int64_t cause_b() const { return sv_data->cause_b; }

  std::string name() const;
  std::string text() const;
  std::string gettext() const;
  std::string icon_s() const;
  std::string icon_m() const;
  std::string icon_p() const;

  // The player's own record that it has become; none for what isn't the player's yet.
  bool is_user_entity() const { return !is_base() && !is_present(); }
  CardData::Ref card() const;
  ItemData::Ref item() const;
  LinkSkillData::Ref link_skill() const;
  CharaSkillData::Ref chara_skill() const;

 private:
  struct Look {
    std::string name, text, icon;
  };
  Look look() const;
  // Of a pack: its own picture, or that of its first prize.
  std::string packIcon(std::string (PrizeData::*icon)() const) const;
};
