#pragma once

#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "game/api/player/gacha.h"
#include "game/api/records/chapter.h"
#include "game/api/records/player.h"
#include "server/clock.h"
#include "server/records.h"
#include "server/route.h"
#include "server/tables.h"

namespace server {

// The client's records, by the names of their families.
namespace Adv = ::HttpRequest::Adv;
namespace Card = ::HttpRequest::Card;
namespace Chara = ::HttpRequest::Chara;
namespace Gacha = ::HttpRequest::Gacha;
namespace Home = ::HttpRequest::Home;
namespace Item = ::HttpRequest::Item;
namespace Tutorial = ::HttpRequest::Tutorial;
namespace User = ::HttpRequest::User;
namespace Util = ::HttpRequest::Util;
using platform::Array;

using Code = QRVFW::Server::ResCode;
using QRVFW::Server::AddCauseDef;
using QRVFW::Server::GameDef;
using QRVFW::Server::ItemDef;

// Ends an answer: the client gets this code and text, and nothing that the answer changed is kept.
struct Refused {
  int code;
  std::string message = {};
};

// How often the player did something: in all, and in the present day, week and month.
struct Tally {
  FIELDS(what, about, times, periods)
  std::string what;
  int about = 0;
  Array<int> times, periods;  // by Range
};
// The prize of a mission or achievement that was taken.
struct Taken {
  FIELDS(id, time_idx, time)
  int id = 0, time_idx = 0;
  std::int64_t time = 0;
};
// Something that the player hasn't seen yet.
struct Mark {
  FIELDS(where, id, sub)
  std::string where;
  int id = 0, sub = 0;
  bool operator==(const Mark&) const = default;
};

Util::SvPrize prizeOf(int type, int id, int num);

// A player, in the client's own records, so that replies carry them as they are. What it owns changes through
// its operations: they check, refuse and report.
struct Player {
  static constexpr const char* kName = "player";
  FIELDS(user, profile, game_start, birth_month, birth_date, icon_id, ap, sp, charas, skills, link_skills,
         cards, decks, items, owned, flags, select_card, select_card_title, presents, present_log, tallies,
         taken, marks, charge_point, redraw, redraw_gacha, draws, minigame, is_chara_selected, last_id)
  User::SvUser user;  // `cp` is what the sale of diamonds counts, too
  std::string profile;
  std::int64_t game_start = 0;
  int birth_month = 0, birth_date = 0, icon_id = 0;
  User::SvUserAp ap, sp;  // for stories and for mini-games

  Records<Chara::SvChara> charas;
  Records<Chara::SvCharaSkill> skills;
  Records<Chara::SvCharaLinkSkill> link_skills;
  Records<Card::SvCard> cards;
  Records<Adv::SvAdvCharaDeck> decks;
  Records<Item::SvItem> items;
  Records<Util::SvKV_IntInt> owned;  // all else: prize type and id, of chapters, voices, stories ...

  Records<Tutorial::SvTutorialFlag> flags;
  Records<User::SvSelectCard> select_card;
  std::string select_card_title;
  Records<Util::SvPresent> presents, present_log;  // the latest first
  Records<Tally> tallies;
  std::vector<std::shared_ptr<Taken>> taken;
  Array<Mark> marks;

  int charge_point = 0;
  Records<Util::SvPrize> redraw;  // photos that wait for the player's decision
  int redraw_gacha = 0;
  Records<Gacha::SvGachaHistory> draws;  // the latest first
  int minigame = 0;                      // one that was left in the middle
  bool is_chara_selected = false;        // the first idol
  std::int64_t last_id = 0;

  static Player load(Caller& caller);
  void save(Caller& caller) const;

  // --- belongings
  int count(int item) const;
  // Null when the player never had the item.
  std::shared_ptr<Item::SvItem> stack(int item) const;
  // Takes items, those that expire first, and gives the changed stacks. Refuses when there are too few.
  Records<Item::SvItem> pay(int item, int num);
  // Takes diamonds, free ones first. Refuses when there are too few.
  void payCp(int price, bool onlyBought = false);
  bool owns(int prizeType, int id) const;

  // Gives a prize at once. `pack` collects what the client has to know of it. A photo that the player already
  // has becomes a limit break with its bonus. `cause` is one of AddCauseDef.
  void give(Util::SvRewardPack& pack, const Util::SvPrize& prize, int cause);
  void give(Util::SvRewardPack& pack, const Records<Util::SvPrize>& prizes, int cause);
  void raiseParamMax(Util::SvRewardPack& pack, int chara, int type, int levels);
  // Puts a prize into the present box.
  static constexpr int kPresentDays = 30;
  void send(const Util::SvPrize& prize, int cause, std::string text);
  Records<Util::SvPresent> waitingPresents() const;  // without those that have expired

  // --- growth
  // The producer's experience. A new level fills the story gauge and raises what its row of "UserLv" says.
  Util::SvLvExpUp gainExp(int exp);
  // One parameter of an idol, from 1 to 6, and the rank that follows from all six. Null for unknown idols.
  std::shared_ptr<Chara::SvCharaParamUp> train(int chara, int type, int exp);
  void setLevel(int lv);
  static std::shared_ptr<Chara::SvChara> newChara(const Chara::SvCharaBase& idol);

  // --- gauges
  // Refuses with `code` when there are too few points.
  static void spend(User::SvUserAp& gauge, int points, int code);
  // May fill a gauge over its maximum.
  static void refill(User::SvUserAp& gauge, int points);

  // --- what the player did; missions, achievements and limits count it
  // "chapter", "minigame", "story" and others; `about` an idol, or a unit + 100.
  void note(std::string_view what, int times = 1, int about = 0);
  int noted(std::string_view what, Range range = Range::Total, int about = 0) const;
  // The times of the last day, week or month that has ended with any; told once.
  int closed(std::string_view what, Range range, int about = 0);

  // --- marks for new things: "card", "album", "costume", "voice", "card story", "link skill". Of the last
  // three there can be a hundred: the footer tells of them until "idol tab" and "story tab" have been opened.
  void mark(std::string where, int id, int sub = 0);
  bool isMarked(std::string_view where) const;
  // The marks of one place, those that `shows` tells of or all; they have been seen now.
  std::vector<Mark> seeMarks(std::string_view where, const std::function<bool(const Mark&)>& shows = {});

  // --- what nearly every screen shows
  std::shared_ptr<Home::SvHomeHeader> header();
  std::shared_ptr<Home::SvHomeFooter> footer() const;

  // By its id, by a card's `base_id`; null when the player has none.
  Chara::SvChara* chara(int id) const;
  Card::SvCard* card(int base) const;
};

// Part of a long list; pages count from 1.
template <class List>
List pageOf(const List& list, int page, std::size_t size) {
  std::size_t from = std::min<std::size_t>((std::clamp(page, 1, 1000) - 1) * size, list.size());
  return List(list.begin() + from, list.begin() + std::min(from + size, list.size()));
}
inline int pages(std::size_t count, std::size_t size) { return static_cast<int>((count + size - 1) / size); }

// Answers an endpoint from the player's state, and keeps what the answer changed there:
//
//   const PlayerAnswer<User::UserDataRequest> kUserData([](const auto&, Player& player) {
//     User::UserDataResponse reply;
//     reply.user_data = copyOf(player.user);
//     return reply;
//   });
template <class Request>
struct PlayerAnswer : Answer<Request> {
  using Reply = typename Request::ReplyRecord;
  using Rule = std::function<Reply(const Request&, Player&)>;
  explicit PlayerAnswer(Rule answer)
      : Answer<Request>([answer = rule() = std::move(answer)](const Request& asked, Caller& caller) {
          try {
            Player player = Player::load(caller);
            Reply reply = answer(asked, player);
            player.save(caller);
            return reply;
          } catch (const Refused& refused) {
            return refusal<Reply>(refused.code, refused.message);
          }
        }) {}

  // The same without a server around it, for a simulation.
  static Rule& rule() {
    static Rule rule;
    return rule;
  }
};

}  // namespace server
