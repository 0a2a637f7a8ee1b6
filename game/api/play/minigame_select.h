#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// The way into a mini-game: its choice, the deck, the items, and the return to one that was interrupted.
// Values of an idol's parameters stand in the order of their numbers, from 1.

namespace HttpRequest::Minigame {

struct SvMinigameData {
  FIELDS(id, high_score, rank, is_new, is_event, is_lock, lock_msg)
  int id = 0, high_score = 0, rank = 0;
  bool is_new = false, is_event = false, is_lock = false;
  std::string lock_msg;
};
// An idol who can take part.
struct SvMinigameCharaInfo {
  FIELDS(id, is_fix, skill_max, param, score, tension, condition, skill_data, set_skill_id, plus_param_score)
  int id = 0;
  bool is_fix = false;
  int skill_max = 0;
  Array<int> param, score;
  float tension = 0;
  int condition = 0;  // tells with how much passion she starts
  Records<Chara::SvCharaSkill> skill_data;
  Array<int> set_skill_id;
  int plus_param_score = 0;
};
// A slot of a deck.
struct SvMinigameDeckData {
  FIELDS(chara_id, set_skill_data)
  int chara_id = 0;
  Records<Chara::SvCharaSkill> set_skill_data;  // null: an empty place
};
struct SvMinigameBorder {
  FIELDS(border_c, border_b, border_a, border_s, goal_score)
  int border_c = 0, border_b = 0, border_a = 0, border_s = 0, goal_score = 0;
};
struct SvMinigamePreAct {
  FIELDS(scene1_status, scene1_command, scene2_status, scene2_command, scene1_id, scene2_id)
  Array<int> scene1_status, scene1_command, scene2_status, scene2_command;
  int scene1_id = 0, scene2_id = 0;
};

struct MinigameSelectResponse : Reply<MinigameSelectResponse> {
  FIELDS(foot, live_list, drama_list, variety_list, stage_up_group_list, mgm_stm)
  Shared<Home::SvHomeFooter> foot;
  Records<SvMinigameData> live_list, drama_list, variety_list;
  Array<int> stage_up_group_list;  // groups that have just conquered the silver ranking
  Shared<User::SvUserAp> mgm_stm;
};
struct MinigameSelectRequest : Endpoint<MinigameSelectRequest, MinigameSelectResponse> {
  static constexpr EndpointInfo kInfo{"MinigameSelect.do"};
};

struct MinigameDeckSelectResponse : Reply<MinigameDeckSelectResponse> {
  FIELDS(deck_data, chara_info_list, use_param_id, item_list, link_skill_list, goal_rank, pre_score,
         high_score, use_min_sp, use_max_sp, use_sp_default, recommand_deck, border_info, rarity,
         sp_rate_list, is_ability, goal_score, like_param_up, link_skill_id, mgm_border)
  Records<SvMinigameDeckData> deck_data;
  Records<SvMinigameCharaInfo> chara_info_list;
  Array<int> use_param_id;
  Records<Item::SvItem> item_list;
  Records<Chara::SvCharaLinkSkill> link_skill_list;
  int goal_rank = 0, pre_score = 0, high_score = 0;
  int use_min_sp = 0, use_max_sp = 0, use_sp_default = 0;
  Array<int> recommand_deck;  // an idol for each slot
  Shared<SvMinigameBorder> border_info;
  int rarity = 0;             // of the event; 0: none
  Array<float> sp_rate_list;  // event points for each amount of stamina
  int is_ability = 0, goal_score = 0;
  float like_param_up = 0;  // the factor of a role's favourite parameter
  int link_skill_id = 0;    // chosen beforehand; 0: none
  Shared<Adv::SvAdvMinigameBorder> mgm_border;
};
struct MinigameDeckSelectRequest : Endpoint<MinigameDeckSelectRequest, MinigameDeckSelectResponse> {
  static constexpr EndpointInfo kInfo{"MinigameDeckSelect.do"};
  FIELDS(id, is_adv)
  int id = 0;
  int is_adv = 0;  // 1: it belongs to a chapter, here and below
};

struct MinigameDeckFixedResponse : Reply<MinigameDeckFixedResponse> {
  FIELDS(head)
  Shared<Home::SvHomeHeader> head;
};
struct MinigameDeckFixedRequest : Endpoint<MinigameDeckFixedRequest, MinigameDeckFixedResponse> {
  static constexpr EndpointInfo kInfo{"MinigameDeckFixed.do"};
  FIELDS(id, use_sp, chara_ids, use_skill0, use_skill1, use_skill2, use_skill3, use_skill4, use_link_skill,
         is_adv)
  int id = 0, use_sp = 0;
  Array<int> chara_ids;                                                   // one for each slot; 0: left empty
  Array<int> use_skill0, use_skill1, use_skill2, use_skill3, use_skill4;  // three each; 0: left empty
  int use_link_skill = 0, is_adv = 0;
};

struct MinigamePreStartResponse : Reply<MinigamePreStartResponse> {
  FIELDS(rand_seed, use_sp, passion_list, status, command, default_command_value, up_value_list)
  std::int64_t rand_seed = 0;
  int use_sp = 0;
  Array<float> passion_list;  // for each condition, the part of her passion with which an idol starts
  // The waiting room of a drama: the idols' states, the cards in the order of dealing, and the number of
  // actions with what is added to it.
  Array<int> status, command;
  int default_command_value = 0;
  Array<int> up_value_list;
};
struct MinigamePreStartRequest : Endpoint<MinigamePreStartRequest, MinigamePreStartResponse> {
  static constexpr EndpointInfo kInfo{"MinigamePreStart.do"};
  FIELDS(id, use_item, is_adv)
  int id = 0;
  Array<std::int64_t> use_item;  // the stacks
  int is_adv = 0;
};

struct MinigameRestartResponse : Reply<MinigameRestartResponse> {
  FIELDS(deck_data, chara_info_list, item_list, use_item_list, like_param_up, rand_seed, link_skill,
         minigame_id)
  Records<SvMinigameDeckData> deck_data;
  Records<SvMinigameCharaInfo> chara_info_list;
  Records<Item::SvItem> item_list;
  Array<std::int64_t> use_item_list;
  float like_param_up = 0;
  int rand_seed = 0;
  Shared<Chara::SvCharaLinkSkill> link_skill;
  int minigame_id = 0;
};
struct MinigameRestartRequest : Endpoint<MinigameRestartRequest, MinigameRestartResponse> {
  static constexpr EndpointInfo kInfo{"MinigameRestart.do"};
  FIELDS(is_restart)
  int is_restart = 0;  // 0: it is given up
};

}  // namespace HttpRequest::Minigame
