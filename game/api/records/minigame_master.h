#pragma once

#include "game/api/records/util.h"

// The master tables of the mini-games. Parameters are numbered 1 to 6, as in chara.h.

namespace HttpRequest::Minigame {

// A program: a song of the live show, a play of the drama, an edition of the variety show.
struct SvMinigameBase {
  FIELDS(id, name, file_name, timeline, standby, type, program_id, chara_max, diff, border_c, border_b,
         border_a, border_s, passion_max, cast1, cast2, cast3, cast4, cast5, cast1_id, cast2_id, cast3_id,
         cast4_id, cast5_id, cast_param1, cast_param2, cast_param3, cast_param4, cast_param5, cast1_model_id,
         cast2_model_id, cast3_model_id, cast4_model_id, cast5_model_id, im_param, attr, attr_id, plus_param,
         is_view, lyricist, composer, arranger, program_param_list, timing_sec_list, apchan_up_value_list,
         passion_up_rate_list, passion_up_value_list, psy, prime_prize, s_rank_prize, a_rank_prize,
         b_rank_prize, c_rank_prize, drop_prize, clear_prize, bg_thumbnail, story, cast1_chara, cast2_chara,
         cast3_chara, cast4_chara, cast5_chara, apchan_default_max, apchan_no_max_rate, apchan_normal_heart,
         apchan_special_heart, timeline_cm, bgm)
  int id = 0;
  std::string name;
  std::string file_name;          // the poster
  std::string timeline, standby;  // what is played, and how the idols stand in the deck screen
  int type = 0;                   // 1 live show, 2 drama, 3 variety show
  int program_id = 0;             // counted within the type
  int chara_max = 0, diff = 0;
  int border_c = 0, border_b = 0, border_a = 0, border_s = 0;
  int passion_max = 0;  // of the whole unit

  // The role of each slot: its name, id, favourite parameter, and the models of an idol without a costume.
  std::string cast1, cast2, cast3, cast4, cast5;
  int cast1_id = 0, cast2_id = 0, cast3_id = 0, cast4_id = 0, cast5_id = 0;
  int cast_param1 = 0, cast_param2 = 0, cast_param3 = 0, cast_param4 = 0, cast_param5 = 0;
  int cast1_model_id = 0, cast2_model_id = 0, cast3_model_id = 0, cast4_model_id = 0, cast5_model_id = 0;

  Array<int> im_param;  // the important parameters
  std::string attr;
  int attr_id = 0;     // live show: the stage; drama: the director's picture
  int plus_param = 0;  // one more parameter than the type uses
  bool is_view = false;
  std::string lyricist, composer, arranger;
  Array<int> program_param_list;
  // Of a live show: its start, each part of the song, the special appeal, its end.
  Array<int> timing_sec_list;
  Array<float> apchan_up_value_list;  // for the first four ratings of a tap
  // A grade gives an idol her greatest passion times the rate, plus the value.
  Array<float> passion_up_rate_list;
  Array<int> passion_up_value_list;
  int psy = 0;

  Records<Util::SvPrize> prime_prize, s_rank_prize, a_rank_prize, b_rank_prize, c_rank_prize, drop_prize;
  Shared<Util::SvPrize> clear_prize;
  std::string bg_thumbnail, story;
  std::string cast1_chara, cast2_chara, cast3_chara, cast4_chara, cast5_chara;

  // The climax of a drama: what an idol pours at full passion and below it, and what each hit gains.
  float apchan_default_max = 0, apchan_no_max_rate = 0, apchan_normal_heart = 0, apchan_special_heart = 0;
  std::string timeline_cm, bgm;
};

struct SvMinigameTypeBase {
  FIELDS(type, name, para)
  int type = 0;
  std::string name;
  Array<bool> para;  // whether it uses the parameter of that number; the first stands for none
};
struct SvMinigameStageBase {
  FIELDS(id, name, prehab, psy)
  int id = 0;
  std::string name, prehab;
  int psy = 0;
};
struct SvMinigameDirectorBase {
  FIELDS(id, name)
  int id = 0;
  std::string name;
};

// A small 3D character, as the files of its parts.
struct SvMinigameModelBase {
  FIELDS(id, group_id, chara_id, body, face, hair, gen_type_list, gen_val_list)
  int id = 0, group_id = 0, chara_id = 0;
  std::string body, face, hair;
  Array<int> gen_type_list;  // the kind of each further part
  Array<std::string> gen_val_list;
};

struct SvRankingIconBase {
  FIELDS(id, group, name, file)
  int id = 0, group = 0;
  std::string name, file;
};

}  // namespace HttpRequest::Minigame
