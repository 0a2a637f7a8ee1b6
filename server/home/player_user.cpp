/*
 * Answers requests about the player's own data. Each handler is a constant whose lambda takes the
 * request and the player (or the caller's account) and returns a filled reply, or throws Refused
 * when the request asks for something the player may not have. The profile and favourites handlers
 * write to the player; the profile one builds its reply afterwards, so that it shows the new
 * state.
 */
#include "game/api/player/user.h"
#include "server/home/missions.h"
#include "server/home/names.h"

// The player's record, profile and favourite photos.

namespace server {
namespace {

using namespace ::HttpRequest::User;

const PlayerAnswer<UserDataRequest> kUserData([](const auto&, Player& player) {
  UserDataResponse reply;
  reply.user_data = copyOf(player.user);
  return reply;
});

// The SvUser part is copied in one go through the base class, then the rest field by field. An
// icon_id with no row in RankingIcon leaves `icon` at its default.
std::shared_ptr<SvUserProfile> profileOf(const Player& player) {
  auto profile = std::make_shared<SvUserProfile>();
  static_cast<SvUser&>(*profile) = player.user;
  profile->profile = player.profile;
  profile->game_start = player.game_start;
  profile->birth_month = player.birth_month;
  profile->birth_date = player.birth_date;
  if (auto* icon = find(master().RankingIcon, player.icon_id)) profile->icon = icon->file;
  return profile;
}

// Changes what it brings; what is empty stays as it was.
const PlayerAnswer<UserProfileRequest> kProfile([](const UserProfileRequest& asked, Player& player) {
  setNames(player.user, asked);
  if (!asked.profile.empty()) {
    checkProfile(asked.profile);
    player.profile = asked.profile;
  }
  UserProfileResponse reply;
  reply.icon_list.clear();
  // Built before the check below, because the same list is the reply's choice of icons and the
  // measure of what may be chosen.
  for (auto& icon : master().RankingIcon)
    if (icon->id <= GameDef::RANKING_ICON_DEFAULT10 || player.owns(GameDef::PRIZE_TYPE_RANK_ICON, icon->id))
      reply.icon_list.push_back(icon->id);
  // 0 means that no icon was asked for, so the old one stays.
  if (asked.icon_id != 0) {
    if (std::ranges::find(reply.icon_list, asked.icon_id) == reply.icon_list.end())
      throw Refused{Code::ILLEGAL_ARGUMENT, "このアイコンは使えません。"};
    player.icon_id = asked.icon_id;
  }
  reply.my_data = profileOf(player);
  reply.select_card = player.select_card;
  reply.select_card_title = player.select_card_title;
  return reply;
});

const PlayerAnswer<CardSelectExecRequest> kFavourites([](const CardSelectExecRequest& asked, Player& player) {
  std::pair<int, int> slots[] = {{asked.card1_id, asked.evo1},
                                 {asked.card2_id, asked.evo2},
                                 {asked.card3_id, asked.evo3},
                                 {asked.card4_id, asked.evo4},
                                 {asked.card5_id, asked.evo5}};
  player.select_card.clear();
  // An empty slot (id 0) is stored too, so that a photo's place in the list stays the number of
  // its slot. `evo` may be anything from 0 to what the card has reached: with card->evo at 2, 1
  // passes and 3 is refused.
  for (auto [id, evo] : slots) {
    auto* card = player.card(id);
    if (id != 0 && (!card || evo < 0 || evo > card->evo))
      throw Refused{Code::ILLEGAL_ARGUMENT, "持っていないフォトです。"};
    player.select_card.push_back(copyOf(SvSelectCard{id, evo}));
  }
  if (!asked.title.empty()) {
    checkProfile(asked.title);
    player.select_card_title = asked.title;
  }
  return CardSelectExecResponse();
});

const Answer<AccountTransferInfoRequest> kTransfer([](const auto&, Caller& caller) {
  AccountTransferInfoResponse reply;
  // Only tells whether each is set; neither value goes into the reply.
  reply.set_pw = !caller.account.password.empty();
  reply.set_tw = !caller.account.socialId.empty();
  return reply;
});

const PlayerAnswer<ProducerAwardListRequest> kAwards([](const auto&, Player& player) {
  ProducerAwardListResponse reply;
  reply.list = awards(player, 0);
  return reply;
});

}  // namespace
}  // namespace server
