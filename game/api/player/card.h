/*
 * Carries the player's photo cards, their growth and the decks made of them. CardList brings whole
 * cards, while the box and the album fetch only the ids to be marked as new. The requests that
 * change a card, CardEvoExec and CardMergeExec, answer with the card as it is afterwards and the
 * old value beside it, so a screen can show the step from one to the other. View and deck changes
 * get an empty reply.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"
#include "game/api/records/player.h"

// Photo cards and the idols' decks.

namespace HttpRequest::Card {

// What a finished chapter did for a card.
struct SvCardChapterEnd {
  // The card is the state after the chapter and both ranks are given, so with old 1 and new 2 one
  // episode was gained, and equal ranks mean none.
  FIELDS(card, new_episode_rank, old_episode_rank)
  Shared<SvCard> card;
  int new_episode_rank = 0, old_episode_rank = 0;
};
struct SvCardEpisodeUp {
  // Only the values from before are here; the ones after have to be read from the card itself.
  FIELDS(old_point, old_rank)
  int old_point = 0, old_rank = 0;
};

struct CardListResponse : Reply<CardListResponse> {
  FIELDS(card_list, deck)
  Records<SvCard> card_list;
  Records<Adv::SvAdvCharaDeck> deck;
};
struct CardListRequest : Endpoint<CardListRequest, CardListResponse> {
  static constexpr EndpointInfo kInfo{"CardList.do"};
};

struct CardTopResponse : Reply<CardTopResponse> {
  FIELDS(is_box_badge, is_album_badge, footer)
  bool is_box_badge = false, is_album_badge = false;
  Shared<Home::SvHomeFooter> footer;
};
struct CardTopRequest : Endpoint<CardTopRequest, CardTopResponse> {
  static constexpr EndpointInfo kInfo{"CardTop.do"};
};

// A card that is new.
struct SvCardBoxBadge {
  FIELDS(card_id)
  int card_id = 0;
};
struct CardBoxResponse : Reply<CardBoxResponse> {
  FIELDS(badge_list)
  Records<SvCardBoxBadge> badge_list;
};
struct CardBoxRequest : Endpoint<CardBoxRequest, CardBoxResponse> {
  static constexpr EndpointInfo kInfo{"CardBox.do"};
  FIELDS(chara_list)
  Array<int> chara_list;  // only in a box with these idols' photos alone: all others stay new
};

struct SvCardAlbumBadge {
  // An album entry is a card together with its evo, so one card_id may occur more than once with
  // different evo values. Compare both when looking for a badge.
  FIELDS(card_id, evo)
  int card_id = 0, evo = 0;
};
struct CardAlbumResponse : Reply<CardAlbumResponse> {
  FIELDS(badge_list)
  Records<SvCardAlbumBadge> badge_list;
};
struct CardAlbumRequest : Endpoint<CardAlbumRequest, CardAlbumResponse> {
  static constexpr EndpointInfo kInfo{"CardAlbum.do"};
};

struct CardEpisodeResponse : Reply<CardEpisodeResponse> {
  FIELDS(script)
  std::string script;
};
struct CardEpisodeRequest : Endpoint<CardEpisodeRequest, CardEpisodeResponse> {
  static constexpr EndpointInfo kInfo{"CardEpisode.do"};
  // The two together pick one episode, and the reply is its script as a single string.
  FIELDS(card_id, episode_rank)
  int card_id = 0, episode_rank = 0;
};

struct CardEvoResponse : Reply<CardEvoResponse> {
  FIELDS()
};
// Takes no card and returns nothing of its own; the change to a card is made by CardEvoExec.
struct CardEvoRequest : Endpoint<CardEvoRequest, CardEvoResponse> {
  static constexpr EndpointInfo kInfo{"CardEvo.do"};
};

struct CardEvoExecResponse : Reply<CardEvoExecResponse> {
  // old_evo is the value before and card holds the one after, so the difference can still be shown
  // once the held card has been replaced.
  FIELDS(old_evo, card, item)
  int old_evo = 0;
  Shared<SvCard> card;
  Records<Item::SvItem> item;
};
struct CardEvoExecRequest : Endpoint<CardEvoExecRequest, CardEvoExecResponse> {
  static constexpr EndpointInfo kInfo{"CardEvoExec.do"};
  FIELDS(card_id)
  int card_id = 0;
};

struct CardMergeExecResponse : Reply<CardMergeExecResponse> {
  FIELDS(old_lv, card, point, gold)
  int old_lv = 0;
  Shared<SvCard> card;
  Shared<Item::SvItem> point, gold;
};
struct CardMergeExecRequest : Endpoint<CardMergeExecRequest, CardMergeExecResponse> {
  static constexpr EndpointInfo kInfo{"CardMergeExec.do"};
  FIELDS(card_id, up_level)
  int card_id = 0;
  // This is a difference and not the level to reach: to bring a card from level 10 to 15, send 5.
  // The reply's old_lv would then be 10, with the new level in card.
  int up_level = 0;  // levels to add
};

struct CardViewChangeResponse : Reply<CardViewChangeResponse> {
  FIELDS()
};
struct CardViewChangeRequest : Endpoint<CardViewChangeRequest, CardViewChangeResponse> {
  static constexpr EndpointInfo kInfo{"CardViewChange.do"};
  FIELDS(card_id, pict_type)
  int card_id = 0, pict_type = 0;
};

}  // namespace HttpRequest::Card

namespace HttpRequest::Deck {

struct DeckCardChangeResponse : Reply<DeckCardChangeResponse> {
  FIELDS()
};
// Cards and name of a deck travel in one request, so a caller that changes just one of them still
// has to fill in the other.
struct DeckCardChangeRequest : Endpoint<DeckCardChangeRequest, DeckCardChangeResponse> {
  static constexpr EndpointInfo kInfo{"DeckCardChange.do"};
  FIELDS(chara_id, deck_idx, select_card_ids, name, set_main)
  int chara_id = 0, deck_idx = 0;
  // Sent as a repeated key in the order of the array, between deck_idx and name.
  Array<int> select_card_ids;
  std::string name;
  int set_main = 0;
};

}  // namespace HttpRequest::Deck
