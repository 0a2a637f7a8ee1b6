#pragma once

#include "game/api/play/minigame_select.h"
#include "game/api/player/card.h"
#include "game/api/player/user.h"

// What else a chapter asks of the server: its result, scripts, read log, decks, and its mini-game's title.

namespace HttpRequest::Adv {

struct ChapterEndResponse : Reply<ChapterEndResponse> {
  FIELDS(chapter_id, user, mvp, clear_rank, max_clear_rank, chara_up, ap_up, mission_info, episode_point,
         episode_boost, reward, mgm_border, card_list, tuto_up, end_event, rank_balloon)
  int chapter_id = 0;
  Shared<User::SvUserUp> user;
  int mvp = 0, clear_rank = 0, max_clear_rank = 0;
  Records<Chara::SvCharaUp> chara_up;
  Shared<User::SvUserApUp> ap_up;
  Records<SvAdvConditionInfo> mission_info;
  int episode_point = 0;
  bool episode_boost = false;
  Shared<Util::SvRewardPack> reward;
  Shared<SvAdvMinigameBorder> mgm_border;
  Records<Card::SvCardChapterEnd> card_list;
  Records<Tutorial::SvTutorialFlag> tuto_up;
  int end_event = 0;  // the event to which the player returns; 0: to the chapters
  std::string rank_balloon;
};
struct ChapterEndRequest : Endpoint<ChapterEndRequest, ChapterEndResponse> {
  static constexpr EndpointInfo kInfo{"ChapterEnd.do"};
  FIELDS(skip_block)
  Array<int> skip_block;  // blocks read in skip mode
};

struct ChapterReadLogResponse : Reply<ChapterReadLogResponse> {
  FIELDS(info)
  Shared<SvAdvReadBlock> info;
};
struct ChapterReadLogRequest : Endpoint<ChapterReadLogRequest, ChapterReadLogResponse> {
  static constexpr EndpointInfo kInfo{"ChapterReadLog.do"};
  FIELDS(block_id)
  int block_id = 0;
};

struct ChapterSaveDeckResponse : Reply<ChapterSaveDeckResponse> {
  FIELDS()
};
struct ChapterSaveDeckRequest : Endpoint<ChapterSaveDeckRequest, ChapterSaveDeckResponse> {
  static constexpr EndpointInfo kInfo{"ChapterSaveDeck.do"};
  FIELDS(chara, deck)
  Array<int> chara, deck;  // as at the end of an event
};

struct SvAdvScript {
  FIELDS(type, id, index, script)
  int type = 0, id = 0, index = 0;
  std::string script;  // lines of tab-separated columns
};
// All scripts of a chapter.
struct SvAdvScriptContainer {
  FIELDS(chapter_id, voice_file, list)
  int chapter_id = 0;
  std::string voice_file;
  Records<SvAdvScript> list;
};
struct ChapterScriptContainerResponse : Reply<ChapterScriptContainerResponse> {
  FIELDS(script_container)
  // An SvAdvScriptContainer as JSON, compressed, in Base64. Empty when the client's copy is current.
  std::string script_container;
};
struct ChapterScriptContainerRequest
    : Endpoint<ChapterScriptContainerRequest, ChapterScriptContainerResponse> {
  static constexpr EndpointInfo kInfo{"ChapterScriptContainer.do"};
  FIELDS(script_hash)
  std::string script_hash;  // MD5 of the client's copy; empty without one
};

struct ChapterMinigameTitleResponse : Reply<ChapterMinigameTitleResponse> {
  FIELDS(chara_info_list, goal_rank, rarity)
  Records<Minigame::SvMinigameCharaInfo> chara_info_list;
  int goal_rank = 0;
  int rarity = 0;  // from 1 on it replaces the mini-game's difficulty, and tells that an event is on
};
struct ChapterMinigameTitleRequest : Endpoint<ChapterMinigameTitleRequest, ChapterMinigameTitleResponse> {
  static constexpr EndpointInfo kInfo{"ChapterMinigameTitle.do"};
  FIELDS(id)
  int id = 0;
};

}  // namespace HttpRequest::Adv
