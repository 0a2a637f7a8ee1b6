/*
 * Plays through a player's life on the home side by sending requests to a running game server and
 * checking the replies: login bonuses, profile, photos, shoots, shops, stamina, styles, missions
 * and growth. get() expects an answer, while refusal() gives the code of a refused request, or 0
 * when it went through. Where a request would be a detour, change() works on the stored player
 * directly and win() hands out prizes. Time moves by clockLead, in milliseconds, which is added to
 * the server's clock. Steps within a test build on each other, so their order matters.
 */
#include <gmock/gmock.h>

#include "game/api/player/card.h"
#include "game/api/player/home.h"
#include "game/api/player/idol_info.h"
#include "game/api/player/menu.h"
#include "game/api/player/present.h"
#include "game/api/player/service.h"
#include "game/api/player/shop.h"
#include "game/api/player/styling.h"
#include "game/api/player/user.h"
#include "server/home/growth.h"
#include "server/home/missions.h"
#include "server/home/player.h"
#include "server/testing/player_test.h"

namespace server {
namespace {

using namespace testing;
using namespace ::HttpRequest::CpShop;
using namespace ::HttpRequest::Deck;
using namespace ::HttpRequest::ItemShop;
using namespace ::HttpRequest::Menu;
using namespace ::HttpRequest::Present;
using namespace ::HttpRequest::Recovery;
using namespace ::HttpRequest::Service;
using CommonCode = Common::Server::ResCode;

TEST_F(PlayerTest, ANewPlayerHasWhatTheScreensNeed) {
  EXPECT_FALSE(get<Home::PreLoadRequest>(std::string()).url.empty());
  EXPECT_EQ(get<EchoRequest>(2, "おーい").mes, "おーい");
  EXPECT_GT(get<ServiceInfoRequest>().version, 0);
  EXPECT_FALSE(get<Home::GetLandInfoRequest>().svr.empty());
  auto notice = get<User::AccountProfileRequest>(Login::Manager::Account());
  EXPECT_EQ(notice.tid, Login::Manager::TransferId());
  EXPECT_FALSE(notice.btn1->url.empty());
  // Without an account in the request the reply names no transfer id.
  EXPECT_EQ(get<User::AccountProfileRequest>().tid, "");

  auto idols = get<Chara::CharacterListRequest>();
  ASSERT_EQ(idols.chara_list.size(), 18u);
  for (auto& idol : idols.chara_list) {
    ASSERT_EQ(idol->param.size(), 6u);
    // The parameters come in the order of their types, so type 3 is found at index 2. Tests
    // further down and the style handlers count on types starting at 1.
    for (int type = 1; type <= 6; ++type) EXPECT_EQ(idol->param[type - 1]->type, type);
    EXPECT_GT(idol->rank, 0);
    EXPECT_TRUE(idol->style->style1 && idol->style->style2 && idol->style->style3) << idol->id;
    EXPECT_EQ(idol->style->costume_list.size(), 2u);  // of every day, and for the stage
  }
  EXPECT_GE(idols.chara_skill_list.size(), 18u);
  EXPECT_FALSE(idols.link_skill_list.empty());

  auto cards = get<Card::CardListRequest>();
  int places = get<User::UserDataRequest>().user_data->deck_card;
  EXPECT_EQ(cards.card_list.size(), 18u);
  for (auto& card : cards.card_list) EXPECT_TRUE(card->num == 1 && card->lv == 1 && card->max_lv > 1);
  ASSERT_EQ(cards.deck.size(), 18u);
  for (auto& idol : cards.deck) {
    EXPECT_EQ(std::ranges::count_if(idol->deck_list, [](auto& deck) { return deck->is_main; }), 1);
    // A deck lists as many card ids as the player has places, whether or not they are filled.
    for (auto& deck : idol->deck_list) EXPECT_EQ(static_cast<int>(deck->card_id_list.size()), places);
  }

  for (int step : {20, 30, 40, 50, 61, 70, 80, 100})
    EXPECT_THAT(get<Tutorial::TutorialStatusRequest>().flag_list,
                Contains(Pointee(AllOf(Field(&Tutorial::SvTutorialFlag::id, step),
                                       Field(&Tutorial::SvTutorialFlag::val, 1)))));
  auto start = get<Home::GetHomeInfoRequest>();
  EXPECT_GT(start.head->adv_stm->max, 0);
  EXPECT_EQ(start.head->adv_stm->now, start.head->adv_stm->max);
  EXPECT_GT(start.head->mgm_stm->span, 0);
  EXPECT_TRUE(start.foot->home && start.foot->menu);

  // A new player has 1 for this step, as the loop above showed. Setting it to 0 gives a value that
  // can only come from what was stored once the server has been restarted.
  get<Tutorial::SetTutorialFlagRequest>(80, 0);
  get<Tutorial::RegistUserInfoRequest>("かもめ", "港", "カモさん", "かもめP");
  stop();
  // The new server gets the same folders, so the name and the flag have to come back from disk.
  // The player must log in again before asking for them.
  server = std::make_unique<GameServer>(folder_ / "server", folder_ / "assets");
  switchOn("device");
  ASSERT_EQ(logIn(), 0);
  EXPECT_EQ(get<User::UserDataRequest>().user_data->user_name, "かもめP");
  EXPECT_THAT(get<Tutorial::TutorialStatusRequest>().flag_list,
              Contains(Pointee(AllOf(Field(&Tutorial::SvTutorialFlag::id, 80),
                                     Field(&Tutorial::SvTutorialFlag::val, 0)))));
}

// One member after the other has been something else in an older version: a number where there is a list, a
// list where there is a number.
TEST_F(PlayerTest, WhatAnOlderVersionKeptDiffersOnlyInWhatHasChanged) {
  std::map<std::string, std::string> kept;
  change([&](Player& player) {
    player.user.user_name = "かもめP";
    player.note("story");
    // Writes every field of the player as JSON under its own name, so a field added to Player
    // later is tried here without a change to the test.
    Player::eachField(player, [&](std::string_view name, auto& field) {
      Common::Json::writeValue(kept[std::string(name)], field);
    });
  });
  // Each round puts the whole record together again with a single member of the wrong kind, so a
  // failure points at that member through the trace.
  for (auto& [changed, was] : kept) {
    SCOPED_TRACE(changed);
    std::string text;
    for (auto& [name, value] : kept) {
      bool isList = value.starts_with('[') || value.starts_with('{');
      // A list or object becomes the number 7, anything else becomes a list that holds an object
      // and a number. The other members keep their value, and those that wrote nothing are left
      // out.
      const std::string& now = name != changed ? value : isList ? "7" : R"([{"a":[1]},2])";
      if (!now.empty()) text += (text.empty() ? "{\"" : ",\"") + name + "\":" + now;
    }
    // Written straight into the server's database under the player's account. The expectations
    // below can only hold if the next request reads the record from there.
    Store(folder_ / "server/server.db").save(Login::Manager::Account(), Player::kName, text + "}");
    EXPECT_EQ(get<Chara::CharacterListRequest>().chara_list.size(), 18u);
    // Only the damaged member may be lost. Without its cards the player has none, but there are 18
    // idols in every round, even when their own member was the damaged one.
    EXPECT_EQ(get<Card::CardListRequest>().card_list.size(), changed == "cards" ? 0u : 18u);
    EXPECT_EQ(get<User::UserDataRequest>().user_data->user_name, changed == "user" ? "" : "かもめP");
    EXPECT_TRUE(get<Home::HomeRequest>().body);
  }
}

TEST_F(PlayerTest, EveryDayBringsItsLoginBonusOnce) {
  auto first = get<Home::HomeRequest>();
  ASSERT_TRUE(first.login_bonus);
  EXPECT_EQ(first.login_bonus->add_login_bonus[0]->today, 1);
  EXPECT_GT(first.login_bonus->recode_num, 0);
  std::size_t waiting = first.login_bonus->add_login_bonus.size();
  // Each card of the login bonus puts one present into the box, so the badge counts as many as
  // there are cards.
  EXPECT_EQ(first.body->present->num_badge, static_cast<int>(waiting));
  EXPECT_FALSE(first.body->mes.empty());
  EXPECT_FALSE(first.is_minigame);
  EXPECT_FALSE(get<Home::HomeRequest>().login_bonus);

  // The next day brings a new bonus and the second place on the card, while the second visit of
  // the same day above brought none.
  clockLead = kDay;
  change([](Player& player) { player.minigame = 1; });
  auto next = get<Home::HomeRequest>();
  EXPECT_EQ(next.login_bonus->add_login_bonus[0]->today, 2);
  EXPECT_TRUE(next.is_minigame);

  auto list = get<PresentListRequest>();
  // Nothing has been taken so far, so the presents of both days are still waiting.
  EXPECT_EQ(list.count, static_cast<int>(waiting + next.login_bonus->add_login_bonus.size()));
  std::int64_t id = list.list.back()->present_id;
  auto received = get<PresentRecvRequest>(Array<std::int64_t>{id});
  EXPECT_EQ(received.reward->prize.size(), 1u);
  // A present that was taken can't be taken again. It has moved to the log, where the latest comes
  // first.
  EXPECT_EQ(refusal<PresentRecvRequest>(Array<std::int64_t>{id}), Code::ERR_HOME_PRESENT_OUT_OF_TERM);
  EXPECT_EQ(get<PresentLogRequest>(1).list[0]->present_id, id);
  EXPECT_FALSE(get<PresentRecvAllRequest>().reward->prize.empty());
  EXPECT_EQ(get<PresentListRequest>().count, 0);
}

TEST_F(PlayerTest, ThePlayersBirthdayBringsItsCardAndPrizeOnce) {
  get<Tutorial::RegistUserBirthdayRequest>(2, 29);
  // A birthday on 29 February is kept on the 28th in 2027, which has no such day, and on the 29th
  // in 2028. The second visit on 28 February 2027 and the days around bring nothing.
  struct {
    platform::DateTime day;
    int cards;
  } const visits[] = {{{2027, 2, 27, 12}, 0}, {{2027, 2, 28, 12}, 1}, {{2027, 2, 28, 20}, 0},
                      {{2027, 3, 1, 12}, 0},  {{2028, 2, 28, 12}, 0}, {{2028, 2, 29, 12}, 1}};
  for (auto& [day, cards] : visits) {
    SCOPED_TRACE(platform::formatDate(day, "yyyy/MM/dd HH"));
    // now() already contains the lead so far, so adding the difference lands exactly on the wanted
    // time, wherever the clock stood before.
    clockLead += platform::unixMilliseconds(day) - now();
    int shown = 0, presents = 0;
    if (auto bonus = get<Home::HomeRequest>().login_bonus)
      for (auto& card : bonus->add_login_bonus)
        shown += card->view_type == GameDef::LOGIN_STAMP_VIEW_TYPE_CHARA;
    for (auto& present : get<PresentListRequest>().list)
      presents += present->present_text == "お誕生日おめでとうございます！";
    EXPECT_EQ(shown, cards);
    EXPECT_EQ(presents, cards);
    // Empties the box, or the present of an earlier visit would be counted again at the next one.
    get<PresentRecvAllRequest>();
  }
}

TEST_F(PlayerTest, AnIdolGreetsByTheHour) {
  constexpr std::int64_t kHour = 3'600'000;
  std::vector<std::string> said;
  // With the clock starting at 9, the hours are 9, 13, 17, 22 and 3. Five visits give four
  // greetings, as the last two share one.
  for (int later : {0, 4, 8, 13, 18}) {  // from nine in the morning to three at night
    clockLead = later * kHour;
    said.push_back(get<Home::HomeRequest>().body->mes[0]->mes);
  }
  EXPECT_EQ(std::set(said.begin(), said.end()).size(), 4u);
  EXPECT_EQ(said[3], said[4]);  // the night goes on after midnight
}

TEST_F(PlayerTest, NewcomersGetAWeekThenEachMonthHasItsCard) {
  platform::DateTime start = platform::dateTime(now());
  // Starts on 27 March of the following year, so that the seven days of the newcomers' card reach
  // into April.
  clockLead += platform::unixMilliseconds({start.year + 1, 3, 27, 12}) - now();
  // Nobody would see the cards of the first run.
  Records<Tutorial::SvTutorialFlag> flags;
  // Without tutorial flags the player counts as being in the first run and gets no bonus. The
  // flags are kept aside and put back below, after which the cards begin.
  change([&](Player& player) { std::swap(player.flags, flags); });
  EXPECT_FALSE(get<Home::HomeRequest>().login_bonus);
  change([&](Player& player) { player.flags = flags; });

  std::map<int, std::string> shown;  // by month and day
  // One visit a day until the end of May. Each of them must bring a bonus, as it is read without a
  // check, even on days when the month's card is already full.
  for (; platform::dateTime(now()).month < 6; clockLead += kDay) {
    auto bonus = get<Home::HomeRequest>().login_bonus;
    EXPECT_TRUE(bonus->background->file1.starts_with("loginvoice_"));
    platform::DateTime today = platform::dateTime(now());
    // A day may show several cards, but only those with a picture are recorded here. The key for 3
    // April is 4 * 100 + 3 = 403.
    for (auto& card : bonus->add_login_bonus)
      if (card->view_type == GameDef::LOGIN_STAMP_VIEW_TYPE_PICTURE)
        shown[today.month * 100 + today.day] = card->file + " " + std::to_string(card->today);
  }
  // From 27 March to 2 April are seven days, the whole newcomers' card. The month's card counts
  // visits, not dates: it begins on 3 April, so the 30th is its 28th day. In May it starts over on
  // the 1st and is full on the 28th.
  EXPECT_EQ(shown[327], "img_login_start 1");
  EXPECT_EQ(shown[402], "img_login_start 7");
  EXPECT_EQ(shown[403], "img_login_spring 1");  // the card was closed to newcomers before
  EXPECT_EQ(shown[430], "img_login_spring 28");
  EXPECT_EQ(shown[501], "img_login_spring 1");
  EXPECT_EQ(shown[528], "img_login_spring 28");
  // contains() adds nothing to the map, while reading with [] would create an empty entry.
  EXPECT_FALSE(shown.contains(529));
}

TEST_F(PlayerTest, NamesAndBirthdayAreChecked) {
  // Each row has one name that is refused, for a word, its length, an emoji or a line break, and
  // the code tells which name it was. The last two rows are accepted, the very last even with a
  // blank last name and no nickname. The profile checked below is what they leave behind.
  struct {
    std::string first, last, nick, user;
    int code;
  } names[] = {{"公式", "港", "カモ", "かもめ", Code::REGIST_FIRST_NAME_NG_WORD},
               {"なみ", "運営", "カモ", "かもめ", Code::REGIST_LAST_NAME_NG_WORD},
               {"なみ", "港", "WWW.", "かもめ", Code::REGIST_NICK_NAME_NG_WORD},
               {"なみ", "港", "カモ", "かもめかもめかもめかもめかもめ", Code::REGIST_USER_NAME_NG_WORD},
               {"なみ🐟", "港", "カモ", "かもめ", Code::REGIST_FIRST_NAME_NG_WORD},
               {"なみ", "港", "カモ", "かも\nめ", Code::REGIST_USER_NAME_NG_WORD},
               {"なみ", "港", "カモ", "かもめ", 0},
               {"なみ", "　", "", "かもめ", 0}};
  for (auto& [first, last, nick, user, code] : names)
    EXPECT_EQ(refusal<Tutorial::RegistUserInfoRequest>(first, last, nick, user), code) << user;
  // A day the month doesn't have is refused, as is a month or day of 0 on its own.
  for (auto [month, day] : {std::pair(2, 30), {13, 5}, {0, 5}, {5, 0}})
    EXPECT_EQ(refusal<Tutorial::RegistUserBirthdayRequest>(month, day), Code::USER_BIRTHDAY_INVALID) << month;
  // Both at 0 are accepted and leave the birthday open, so the next request can still set it. Once
  // a date is set, another one is refused.
  get<Tutorial::RegistUserBirthdayRequest>(0, 0);
  get<Tutorial::RegistUserBirthdayRequest>(2, 29);
  EXPECT_EQ(refusal<Tutorial::RegistUserBirthdayRequest>(3, 1), Code::USER_BIRTHDAY_INVALID);

  auto profile = get<User::UserProfileRequest>();
  EXPECT_EQ(profile.my_data->birth_date, 29);
  EXPECT_EQ(profile.my_data->first_name, "なみ");
  EXPECT_EQ(profile.select_card.size(), 5u);
  // Empty strings leave a field as it is: after these two requests the last name and the profile
  // text are new, and the first name is still there.
  get<User::UserProfileRequest>("", "灯", "", "", "", 0);
  profile = get<User::UserProfileRequest>("", "", "", "", "港が好き", 0);
  EXPECT_EQ(profile.my_data->last_name, "灯");
  EXPECT_EQ(profile.my_data->first_name, "なみ");
  EXPECT_EQ(profile.my_data->profile, "港が好き");

  get<User::UserProfileRequest>("", "", "", "", "", profile.icon_list.back());
  EXPECT_FALSE(get<User::UserProfileRequest>().my_data->icon.empty());
  EXPECT_EQ(refusal<User::UserProfileRequest>("", "", "", "", "", 100104),
            Code::ILLEGAL_ARGUMENT);  // a prize

  // Kept apart, because profile is fetched again below and would then hold the new selection
  // instead of the cards it was made from.
  auto cards = profile.select_card;
  get<User::CardSelectExecRequest>("港の五枚", cards[4]->base_id, 0, cards[1]->base_id, 0, 0, 0, 0, 0, 0, 0);
  // A card id followed by 3 is refused, while the request above followed its ids with 0 and went
  // through.
  EXPECT_EQ(refusal<User::CardSelectExecRequest>("", cards[0]->base_id, 3), Code::ILLEGAL_ARGUMENT);
  profile = get<User::UserProfileRequest>();
  EXPECT_EQ(profile.select_card_title, "港の五枚");
  EXPECT_EQ(profile.select_card[0]->base_id, cards[4]->base_id);
  // There are five places even though only two cards were chosen.
  EXPECT_EQ(profile.select_card.size(), 5u);
  EXPECT_FALSE(get<User::AccountTransferInfoRequest>().set_pw);
}

TEST_F(PlayerTest, TheFirstIdolIsChosenOnce) {
  auto offer = get<Tutorial::CharaSelectInfoRequest>();
  ASSERT_EQ(offer.unit_list.size(), 5u);
  auto& idol = *offer.unit_list[1]->list[2];
  EXPECT_EQ(get<Tutorial::CharaSelectRequest>(idol.chara).add_card[0]->base_id, idol.card);
  EXPECT_EQ(refusal<Tutorial::CharaSelectRequest>(idol.chara), Code::ILLEGAL_ARGUMENT);
  for (auto& decks : get<Card::CardListRequest>().deck)
    EXPECT_EQ(decks->deck_list[0]->card_id_list[0] == idol.card, decks->chara_id == idol.chara);
  EXPECT_TRUE(get<Card::CardTopRequest>().is_box_badge);
  // Box and album keep separate marks for new cards. Looking into the box clears its own, yet the
  // album still shows the card as new.
  EXPECT_EQ(get<Card::CardBoxRequest>().badge_list[0]->card_id, idol.card);
  EXPECT_EQ(get<Card::CardAlbumRequest>().badge_list[0]->card_id, idol.card);
  EXPECT_FALSE(get<Card::CardTopRequest>().is_box_badge);

  EXPECT_FALSE(get<MenuRequest>().menu_list.empty());
  EXPECT_TRUE(get<GalleryRequest>().gallery_list[0]->is_badge);
  // Opening an entry clears its badge; the list alone, asked for here once more, does not.
  get<GallerySelectRequest>(get<GalleryRequest>().gallery_list[0]->id);
  EXPECT_FALSE(get<GalleryRequest>().gallery_list[0]->is_badge);
  EXPECT_FALSE(get<SupportRequest>().support_list.empty());
}

TEST_F(PlayerTest, PhotosAreStrengthenedAndBloom) {
  // Any card of rarity 4 with a recipe will do, so the test doesn't depend on a certain id. It
  // must not be among the player's first cards, as the refusal below expects it to be unknown.
  auto base = std::ranges::find_if(master().Card,
                                   [](auto& card) { return card->rarity == 4 && !card->recipe.empty(); });
  ASSERT_NE(base, master().Card.end());
  int id = (*base)->id;
  EXPECT_EQ(refusal<Card::CardMergeExecRequest>(id, 1), Code::DATA_NOT_EXIST);
  win(GameDef::PRIZE_TYPE_CARD, id, 1);
  int points = 0, gold = 0;
  // The row of a level holds the cost of reaching it, so the way from 1 to 3 costs rows 2 and 3
  // together.
  for (auto& row : master().CardLv)
    if (row->rarity == 4 && (row->lv == 2 || row->lv == 3)) points += row->exp, gold += row->gold;
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::CARD_MERGE_POINT, points);
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::GOLD, gold);
  int heldPoints = held(ItemDef::CARD_MERGE_POINT), heldGold = held(ItemDef::GOLD);
  // The second argument is the number of levels to add, not the level to reach: 1 + 2 = 3.
  auto strong = get<Card::CardMergeExecRequest>(id, 2);
  EXPECT_EQ(strong.old_lv, 1);
  EXPECT_EQ(strong.card->lv, 3);
  EXPECT_EQ(strong.point->num, heldPoints - points);
  EXPECT_EQ(strong.gold->num, heldGold - gold);
  // The card is at level 3. Adding max_lv levels would go past the cap and is an illegal request;
  // adding max_lv - 3 ends exactly at the cap and fails only for lack of points.
  EXPECT_EQ(refusal<Card::CardMergeExecRequest>(id, strong.card->max_lv), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(refusal<Card::CardMergeExecRequest>(id, strong.card->max_lv - 3), Code::ERR_LESS_ITEM_COUNT);
  EXPECT_EQ(held(ItemDef::GOLD), heldGold - gold);  // nothing was taken

  get<Card::CardEvoRequest>();
  EXPECT_EQ(refusal<Card::CardEvoExecRequest>(id), Code::ERR_LESS_ITEM_COUNT);
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::GOLD, 1'000'000);
  // The first recipe belongs to the first bloom. Its ingredients are handed out on top of the
  // gold, so both parts of the price show up in the reply's items.
  for (auto& need : find(master().Recipe, (*base)->recipe[0])->list)
    win(GameDef::PRIZE_TYPE_ITEM, need->k, need->v);
  auto bloomed = get<Card::CardEvoExecRequest>(id);
  EXPECT_EQ(bloomed.old_evo, 0);
  EXPECT_EQ(bloomed.card->evo, 1);
  // The card shows its bloomed picture at once. The player may go back to 0, but 2 lies beyond the
  // one bloom it has had.
  EXPECT_EQ(bloomed.card->disp_type, 1);
  EXPECT_GT(bloomed.item.size(), 1u);
  get<Card::CardViewChangeRequest>(id, 0);
  EXPECT_EQ(refusal<Card::CardViewChangeRequest>(id, 2), Code::ILLEGAL_ARGUMENT);

  // The second copy.
  change([&](Player& player) {
    Util::SvRewardPack pack;
    // A card the player already has raises its limit instead of taking another row: num goes to 2,
    // the level cap goes up, and further prizes follow that name the card as their cause.
    player.give(pack, prizeOf(GameDef::PRIZE_TYPE_CARD, id, 1), AddCauseDef::GACHA);
    EXPECT_EQ(pack.card[0]->limit_break, 1);
    EXPECT_EQ(pack.card[0]->num, 2);
    EXPECT_GT(pack.card[0]->max_lv, strong.card->max_lv);
    ASSERT_GE(pack.prize.size(), 3u);
    EXPECT_EQ(pack.prize[1]->cause, AddCauseDef::LIMITBREAK_RESOURCE);
    EXPECT_EQ(pack.prize[1]->cause_a, id);
  });

  // Decks are counted from 0, so this is the idol's second one, and the last argument makes it her
  // main deck. The change after it sends 0 there, which doesn't take that away.
  get<DeckCardChangeRequest>(1, 1, Array<int>{id}, "よそゆき", 1);
  get<DeckCardChangeRequest>(1, 1, Array<int>{id}, "よそゆき", 0);  // it stays her main one
  auto decks = get<Card::CardListRequest>().deck[0]->deck_list;
  EXPECT_TRUE(!decks[0]->is_main && decks[1]->is_main && decks[1]->name == "よそゆき" &&
              decks[1]->card_id_list[0] == id);
  // The same card can't lie in one deck twice, and nine places are more than the deck has.
  EXPECT_EQ(refusal<DeckCardChangeRequest>(1, 1, Array<int>{id, id}), Code::ILLEGAL_ARGUMENT);
  EXPECT_EQ(refusal<DeckCardChangeRequest>(1, 1, Array<int>(9)), Code::ERR_CHAPTER_OVER_SIZE_IN_DECK);
}

TEST_F(PlayerTest, PhotoShootsCostWhatTheySay) {
  // The first one may be repeated until the player keeps it.
  auto top = get<Gacha::GachaRequest>();
  auto retry = std::ranges::find(top.info_list, 3, [](auto& info) { return info->gacha_type; });
  ASSERT_NE(retry, top.info_list.end());
  int owned = static_cast<int>(get<Card::CardListRequest>().card_list.size());
  auto shown = get<Gacha::GachaExecRequest>((*retry)->id, 0, 1, 0).reward;
  EXPECT_EQ(shown->prize.size(), 10u);
  EXPECT_TRUE(get<Gacha::GachaRequest>().has_redraw);
  // While the shown photos are neither kept nor drawn again, no other shoot can begin.
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>(101, 0, 0, 0), Code::GACHA_INVALID_TYPE);
  // The first argument keeps the photos, the second draws new ones. With both at 0 the reply just
  // shows the present draw again, and until the photos are kept the player owns no more cards than
  // before.
  auto again = get<Gacha::GachaRedrawRequest>(0, 1).reward;
  EXPECT_EQ(get<Gacha::GachaRedrawRequest>(0, 0).reward->prize[3]->id, again->prize[3]->id);
  EXPECT_EQ(static_cast<int>(get<Card::CardListRequest>().card_list.size()), owned);
  EXPECT_EQ(get<Home::GetHomeInfoRequest>().foot->gacha->info_txt, "無料");
  EXPECT_EQ(get<Gacha::GachaRedrawRequest>(1, 0).reward->card.size(), 10u);
  EXPECT_EQ(get<Home::GetHomeInfoRequest>().foot->gacha->info_txt, "");
  EXPECT_EQ(refusal<Gacha::GachaRedrawRequest>(1, 0), Code::GACHA_FINISH);
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>((*retry)->id, 0, 1, 0), Code::GACHA_FINISH);

  // The rest, by how they are paid.
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::GACHA_NORMAL, 20);
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::GACHA_PREMIUM, 20);
  change([](Player& player) { *player.user.cp = {2000, 300}; });
  // retry points into the earlier reply, so its last use has to come before top is replaced here.
  top = get<Gacha::GachaRequest>();
  EXPECT_FALSE(top.has_redraw);
  for (auto& info : top.info_list) {
    SCOPED_TRACE(info->name);
    bool isItem = info->point_type == GameDef::GACHA_POINT_TYPE_ITEM;
    // Shoots of several photos state the price of one: a cost of 50 with 10 in the lineup takes
    // 500. The others state the whole price.
    int price = info->multi ? info->cost * info->lineup_num : info->cost;
    int before = isItem ? held(info->point_id) : diamonds();
    auto reward = get<Gacha::GachaExecRequest>(info->id, info->first, info->multi, info->again).reward;
    EXPECT_EQ(static_cast<int>(reward->card.size()), info->lineup_num);
    EXPECT_EQ(isItem ? held(info->point_id) : diamonds(), before - price);
  }
  // The loop above used this shoot up with its first time offer, so it is refused now and no
  // longer listed.
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>(103, 1, 0, 0), Code::GACHA_LIMIT_COUNT_OVER);
  EXPECT_THAT(get<Gacha::GachaRequest>().info_list, Each(Pointee(Field(&Gacha::SvGachaInfo::id, Ne(103)))));
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>(99999, 0, 0, 0), Code::GACHA_INVALID_ID);
  // This id exists but isn't offered as a single shoot, unlike 101.
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>(102, 0, 0, 0), Code::GACHA_INVALID_LINEUP);
  // Paid and free diamonds are spent together, but these 49 still fall short of the price.
  change([](Player& player) { *player.user.cp = {10, 39}; });
  EXPECT_EQ(refusal<Gacha::GachaExecRequest>(101, 0, 0, 0), CommonCode::CP_LESS);
  EXPECT_FALSE(get<Gacha::GachaHistoryRequest>(1).list[0]->gacha_name.empty());

  change([](Player& player) {
    // One shoot after 99 brings an extra prize under a cause of its own and sets the counter back
    // to 0.
    player.charge_point = 99;
    *player.user.cp = {0, 1000};
  });
  auto charged = get<Gacha::GachaExecRequest>(101, 0, 0, 0).reward;
  EXPECT_THAT(charged->prize, Contains(Pointee(Field(&Util::SvPrizeCore::cause, AddCauseDef::GACHA_CHARGE))));
  EXPECT_EQ(get<Gacha::GachaRequest>().charge_point, 0);
}

TEST_F(PlayerTest, PhotoShootsFollowTheCalendar) {
  change([](Player& player) {
    player.note("gacha", 1, 1);
    player.user.cp->free = 1'000'000;
  });
  // Each week another unit's, until the week ends.
  std::set<std::string> files;
  // Five weeks in a row, each a full seven days after the last, so every round meets the shoot of
  // another unit.
  for (int week = 0; week < 5; ++week, clockLead += 7 * kDay) {
    auto list = get<Gacha::GachaRequest>().info_list;
    auto shoot = std::ranges::find(list, 302, [](auto& info) { return info->id; });
    ASSERT_NE(shoot, list.end());
    files.insert((*shoot)->file);
    // The file name comes from a pattern, and no brace may be left over from it.
    EXPECT_THAT((*shoot)->file, Not(HasSubstr("{")));
    EXPECT_TRUE(now() < (*shoot)->end_ts && (*shoot)->end_ts <= now() + 7 * kDay);
    // The name ends in the unit's number: for a last character of '3' this looks up unit 3.
    auto* unit = find(master().Unit, (*shoot)->file.back() - '0');
    EXPECT_THAT((*shoot)->group_name, StartsWith(unit->name));
    auto reward = get<Gacha::GachaExecRequest>(302, 0, 1, 0).reward;
    for (auto& prize : reward->prize) {
      // Skips extra prizes and anything that isn't a photo, since only photos from the shoot
      // itself must belong to the week's unit.
      if (prize->type != GameDef::PRIZE_TYPE_CARD || prize->cause != AddCauseDef::GACHA) continue;
      auto* card = find(master().Card, prize->id);
      auto& idols = find(master().CharacterGroup, card->group_id)->list;
      EXPECT_TRUE(std::ranges::any_of(
          idols, [&](int id) { return find(master().Character, id)->unit_id == unit->id; }));
      // Rarity 3 and below allow 0, rarity 4 allows 1, and rarity 5 and above allow 2.
      EXPECT_LE(prize->cause_b, std::clamp(card->rarity - 3, 0, 2));  // it never falls
    }
  }
  EXPECT_EQ(files.size(), 5u);

  // On an idol's birthday the photos have her frame.
  auto& idol = *master().Character[0];
  platform::DateTime day = platform::dateTime(now());
  // Next year's birthday lies ahead whatever the month, so the clock moves forward only.
  day.year += 1, day.month = idol.birthday_m, day.day = idol.birthday_d;
  clockLead += platform::unixMilliseconds(day) - now();
  EXPECT_THAT(get<Gacha::GachaExecRequest>(101, 0, 0, 0).reward->frame_file, EndsWith("_" + idol.alias));
}

TEST_F(PlayerTest, ShopsKeepTheirLimits) {
  auto shop = get<ShopRequest>();
  // Once bought, this offer disappears from the list. The list fetched below therefore begins with
  // another one, which is the one sold over and over.
  int welcome = get<ItemShopListRequest>(shop.shop_id).catalog_list[0]->catalog_id;  // there once
  get<ItemShopExecRequest>(welcome);
  EXPECT_EQ(refusal<ItemShopExecRequest>(welcome), Code::ERR_SHOP_CNT_OVER);
  auto list = get<ItemShopListRequest>(shop.shop_id);
  auto& sold = *list.catalog_list[0];
  ASSERT_GT(sold.limit_num, 0);
  int before = diamonds();
  for (int i = 0; i < sold.limit_num; ++i) {
    auto bought = get<ItemShopExecRequest>(sold.catalog_id);
    // before goes down within the check: from 1000 at a price of 100, the rounds expect 900, 800
    // and so on.
    EXPECT_EQ(bought.cp->buy + bought.cp->free, before -= sold.cost_item_num);
    EXPECT_EQ(bought.reward->item[0]->item->id, sold.get_prize->id);
  }
  EXPECT_EQ(refusal<ItemShopExecRequest>(sold.catalog_id), Code::ERR_SHOP_CNT_OVER);
  EXPECT_EQ(get<ItemShopListRequest>(shop.shop_id).catalog_list[0]->user_limit_num, sold.limit_num);
  clockLead = kDay;
  // The limit counts per day, so it is open again. A result of 0 means that the purchase really
  // happened.
  EXPECT_EQ(refusal<ItemShopExecRequest>(sold.catalog_id), 0);
  EXPECT_EQ(refusal<ItemShopExecRequest>(1), Code::ERR_SHOP_OUT_OF_TERM);
  change([](Player& player) { *player.user.cp = {}; });
  EXPECT_EQ(refusal<ItemShopExecRequest>(list.catalog_list[1]->catalog_id), CommonCode::CP_LESS);

  auto tabs = get<ItemShopTabListRequest>(0);
  EXPECT_EQ(tabs.catalog_list[0]->cost_item_id, tabs.tab[0]->cost_item);
  tabs = get<ItemShopTabListRequest>(tabs.tab[1]->shop_id);  // a new player has nothing that it takes
  auto& traded = *tabs.catalog_list[0];
  EXPECT_EQ(refusal<ItemShopExecRequest>(traded.catalog_id), Code::ERR_LESS_ITEM_COUNT);
  // One more than the price, so that exactly 1 remains after the trade.
  win(GameDef::PRIZE_TYPE_ITEM, traded.cost_item_id, traded.cost_item_num + 1);
  EXPECT_EQ(get<ItemShopExecRequest>(traded.catalog_id).item[0]->num, 1);
  // An unknown shop is answered without a list instead of being refused.
  EXPECT_TRUE(get<ItemShopTabListRequest>(777).catalog_list.isNull());

  EXPECT_FALSE(get<CpShopListRequest>(2, 2).lineup.empty());
  // The lineup is there to look at, but an order from it is refused.
  EXPECT_EQ(refusal<CpShopExecRequest>(2, 2, "jp.talvinn.dia.0060"), CommonCode::CP_ERROR);
}

TEST_F(PlayerTest, StaminaComesBackByTimeItemsAndDiamonds) {
  change([](Player& player) {
    Player::spend(player.ap, player.ap.max, 1);
    Player::spend(player.sp, 4, 1);
    EXPECT_THROW(Player::spend(player.sp, 99, 1), Refused);
    *player.user.cp = {0, 100};
  });
  // Asks the server again at each call and returns a copy, so two calls show two moments in time.
  auto gauge = [&](bool isSp) {
    auto head = get<Home::GetHomeInfoRequest>().head;
    return isSp ? *head->mgm_stm : *head->adv_stm;
  };
  EXPECT_EQ(gauge(false).now, 0);
  // Two spans and a second: the second point has just come back and the third is not due yet.
  clockLead = 2 * gauge(false).span + 1000;
  EXPECT_EQ(gauge(false).now, 2);

  // A clock that was a year ahead is put right: it takes no year until the next point.
  clockLead = 365 * kDay;
  // The gauge is emptied while the clock runs a year ahead, so the time kept with it lies in the
  // future once the lead is gone. Two spans later there must be two points all the same.
  change([](Player& player) {
    Player::refill(player.ap, 0);
    Player::spend(player.ap, player.ap.now, 1);
  });
  clockLead = 0;
  EXPECT_EQ(gauge(false).now, 0);
  clockLead = 2 * gauge(false).span + 1000;
  EXPECT_EQ(gauge(false).now, 2);

  for (int kind : {GameDef::STAMINA_TYPE_AP, GameDef::STAMINA_TYPE_SP}) {
    auto options = get<ShopRecoveryListRequest>(kind).recovery_list;
    auto item =
        std::ranges::find(options, GameDef::USE_TYPE_ITEM, [](auto& option) { return option->use_type; });
    auto paid =
        std::ranges::find(options, GameDef::USE_TYPE_CP, [](auto& option) { return option->use_type; });
    ASSERT_TRUE(item != options.end() && paid != options.end());
    bool isSp = kind == GameDef::STAMINA_TYPE_SP;
    int before = gauge(isSp).now;
    // The last argument is how many to use, and 0 counts as one: the stock falls by 1 for the
    // first gauge and by 2 for the second.
    auto used = get<User::UserTimeRecoveryRequest>(kind, (*item)->use_uniq_id, 0, isSp ? 2 : 0);
    EXPECT_EQ(used.item->num, (*item)->user_item_num - (isSp ? 2 : 1));
    EXPECT_GT(gauge(isSp).now, before);
    int balance = diamonds();
    // Compares free diamonds with the whole balance, which works because the player was given no
    // paid ones.
    EXPECT_EQ(get<User::UserTimeRecoveryRequest>(kind, std::int64_t{0}, (*paid)->use_cp, 1).cp->free,
              balance - (*paid)->use_cp);
  }
  // The first gauge ends exactly at its maximum, while the second may go beyond it.
  EXPECT_EQ(gauge(false).now, gauge(false).max);
  EXPECT_GT(gauge(true).now, gauge(true).max);
  auto drink = get<ShopRecoveryListRequest>(GameDef::STAMINA_TYPE_AP).recovery_list[0];
  // A full gauge refuses the drink. The item is looked up before that: an id the player doesn't
  // have gives the other code at the same full gauge.
  EXPECT_EQ(refusal<User::UserTimeRecoveryRequest>(1, drink->use_uniq_id, 0, 0), Code::ERR_HOME_RECOVER_OVER);
  EXPECT_EQ(refusal<User::UserTimeRecoveryRequest>(1, std::int64_t{987654321987}, 0, 0),
            Code::ERR_LESS_ITEM_COUNT);
  EXPECT_EQ(refusal<Item::UseItemRequest>(drink->use_uniq_id), Code::ERR_HOME_RECOVER_OVER);
  change([](Player& player) { Player::spend(player.ap, 20, 1); });
  // The count comes from before the refused attempts, so being only one lower shows that these
  // took nothing.
  EXPECT_EQ(get<Item::UseItemRequest>(drink->use_uniq_id).item->num, drink->user_item_num - 1);
}

TEST_F(PlayerTest, StylesRaiseLevelCapsAndCostumesAreWorn) {
  get<Chara::StyleTopRequest>();
  auto styles = get<Chara::StyleMergeRequest>().style_list;
  // Eighteen idols wear three styles each.
  EXPECT_EQ(styles.size(), 54u);
  EXPECT_EQ(get<Chara::StyleListRequest>().style_list.size(), styles.size());
  auto& style = *styles[0];
  // The request must name the level the style has now, and one above it is refused.
  EXPECT_EQ(refusal<Chara::StyleMergeExecRequest>(style.id, style.level + 1), Code::ILLEGAL_ARGUMENT);
  win(GameDef::PRIZE_TYPE_ITEM, ItemDef::GOLD, 10'000'000);
  for (auto& need : style.recipe_list) win(GameDef::PRIZE_TYPE_ITEM, need->item_id, need->item_num);
  auto ready = get<Chara::StyleEquipInfoRequest>();
  EXPECT_TRUE(ready.style_list[0]->lv_up);
  EXPECT_THAT(ready.badge_list, Contains(Pointee(Field(&Chara::SvStyleBadge::style_id, style.id))));
  auto sum = [](const Chara::SvChara& idol) {
    int sum = 0;
    for (auto& param : idol.param) sum += param->max_lv;
    return sum;
  };
  int caps = sum(*get<Chara::CharacterListRequest>().chara_list[0]);
  auto enhanced = get<Chara::StyleMergeExecRequest>(style.id, style.level);
  // The list runs through the idols and their places in order, so its first entry is the first
  // idol's style1.
  EXPECT_EQ(enhanced.chara->style->style1->level, style.level + 1);
  EXPECT_GT(sum(*enhanced.chara), caps);
  EXPECT_FALSE(enhanced.item.empty());

  constexpr int kMedals = 2, kId = 22;
  auto wares = get<ItemShopTabListRequest>(kMedals).catalog_list;
  auto isSold = [](auto& entry) {
    return entry->get_prize->type == GameDef::PRIZE_TYPE_COSTUME && entry->get_prize->id == kId;
  };
  auto clothes = std::ranges::find_if(wares, isSold);
  ASSERT_NE(clothes, wares.end());
  int id = kId, ware = (*clothes)->catalog_id;
  EXPECT_EQ(refusal<Chara::CharaCostumeEditRequest>(id, 2), Code::ILLEGAL_ARGUMENT);
  // Enough for two, so the second purchase fails because the costume is already owned and not for
  // lack of medals.
  win(GameDef::PRIZE_TYPE_ITEM, (*clothes)->cost_item_id, 2 * (*clothes)->cost_item_num);
  EXPECT_EQ(get<ItemShopExecRequest>(ware).reward->costume[0]->chara_id, 2);
  EXPECT_EQ(refusal<ItemShopExecRequest>(ware), Code::ERR_SHOP_CNT_OVER);  // nobody pays twice
  EXPECT_THAT(get<Chara::CharaCostumeRequest>().badge_costume_list,
              Contains(Pointee(Field(&Chara::SvCostumeTopCosBadge::costume_id, id))));
  // Asking for the wardrobe shows the marks and clears them, so the second request finds none.
  EXPECT_TRUE(get<Chara::CharaCostumeRequest>().badge_chara_list.empty());
  // This request takes the costume first and the idol second; the one below takes the idol first,
  // so its 0 takes the costume off idol 2.
  EXPECT_EQ(get<Chara::CharaCostumeEditRequest>(id, 2).chara_list[0]->style->equip_costume_id, id);
  get<Chara::CharaCostumeSelectRequest>(2, 0);
  EXPECT_EQ(get<Chara::CharacterListRequest>().chara_list[1]->style->equip_costume_id, 0);
}

TEST_F(PlayerTest, MissionsAndAchievementsArePaidOnce) {
  change([](Player& player) {
    player.note("chapter");
    // The third argument says whom the count is for: 7 is an idol, and 102 stands for unit 2, as
    // the replies below show. Without it the count is the player's own.
    player.note("chapter", 1, 7);
    player.note("minigame", 5, 102);
  });
  get<Home::HomeRequest>();
  auto list = get<Home::MissionListRequest>();
  EXPECT_TRUE(list.is_novice_badge && list.is_daily_badge && !list.is_special_badge);
  auto chapter = std::ranges::find(list.list, 101, [](auto& mission) { return mission->id; });
  ASSERT_NE(chapter, list.list.end());
  // Both badges are read before the prize is collected. It goes into the present box, so the
  // menu's badge falls by one and the presents' badge rises by one.
  int badge = get<Home::HomeRequest>().body->present->num_badge;
  int prizes = get<Home::GetHomeInfoRequest>().foot->menu->num_badge;
  auto result = get<Home::MissionResultRequest>(101, (*chapter)->time_idx);
  EXPECT_EQ(get<Home::GetHomeInfoRequest>().foot->menu->num_badge, prizes - 1);
  EXPECT_TRUE(result.reward->prize[0]->present);
  EXPECT_EQ(result.hidden, 101);
  EXPECT_EQ(result.new_mission[0]->id, 102);
  // The next mission takes the place of 101 and starts with the chapter already counted, not from
  // 0.
  EXPECT_EQ(result.new_mission[0]->val, 1);
  EXPECT_EQ(get<Home::HomeRequest>().body->present->num_badge, badge + 1);
  EXPECT_EQ(refusal<Home::MissionResultRequest>(101, 0), Code::ERR_MISSION_DONT_CLEARED);
  EXPECT_EQ(refusal<Home::MissionResultRequest>(201, 1), Code::ERR_MISSION_OUT_TERM);
  EXPECT_EQ(get<Home::MissionResultAllRequest>(2).clear.size(), 2u);
  EXPECT_TRUE(get<Home::MissionResultAllRequest>(2).clear.empty());
  clockLead = kDay;
  // Opening the home screen is all that happens on the second day, and it completes one daily
  // mission.
  get<Home::HomeRequest>();
  EXPECT_EQ(get<Home::MissionResultAllRequest>(2).clear.size(), 1u);

  auto records = get<Home::RecodeListRequest>();
  EXPECT_THAT(records.badge_chara_list, ElementsAre(7));
  EXPECT_THAT(records.badge_unit_list, ElementsAre(102));
  EXPECT_EQ(get<Chara::CharaInfoRequest>(7).is_badge_recode, 1);
  EXPECT_EQ(get<Chara::CharaInfoRequest>(8).is_badge_recode, 0);
  auto units = get<Chara::CharaUnitListRequest>();
  EXPECT_EQ(units.recode_badge_list[0]->unit_id, 2);
  EXPECT_EQ(units.chara_badge_list[0]->chara_id, 7);
  // State 1 is an achievement that is reached but not yet collected. Collecting it brings the next
  // rank and puts it on the idol's list of awards.
  auto medal =
      std::ranges::find_if(records.list, [](auto& one) { return one->state == 1 && one->chara == 7; });
  EXPECT_EQ(get<Home::RecodeResultRequest>((*medal)->id, (*medal)->time_idx).new_mission[0]->renk, 2);
  EXPECT_FALSE(get<Home::RecodeResultAllRequest>(4, 102).reward->prize.empty());
  EXPECT_EQ(get<Chara::CharaAwardListRequest>(7).list[0]->id, (*medal)->id);
  EXPECT_EQ(get<Chara::UnitAwardListRequest>(2).list.size(), 1u);
  EXPECT_TRUE(get<User::ProducerAwardListRequest>().list.empty());

  // All titles won are named, also those of which no further one comes.
  constexpr int kIdol = 7, kAllPhotos = 8;
  // Ranks follow one another, so one call doesn't collect them all. The second call names a title
  // after which none comes, and the third finds nothing left.
  change([](Player& player) { player.note("photo", kAllPhotos, kIdol); });
  get<Home::RecodeResultAllRequest>(3, kIdol);
  EXPECT_EQ(get<Home::RecodeResultAllRequest>(3, kIdol).hidden.size(), 1u);
  EXPECT_EQ(get<Home::RecodeResultAllRequest>(3, kIdol).hidden.size(), 0u);

  // One of the prizes raises what she can reach where she is best.
  auto limits = get<PresentRecvAllRequest>().reward->chara_lv_max;
  ASSERT_EQ(limits.size(), 1u);
  EXPECT_EQ(limits[0]->id, kIdol);
  EXPECT_EQ(limits[0]->type, find(master().Character, kIdol)->like_param);
  EXPECT_EQ(limits[0]->max_lv, limits[0]->old_max_lv + 5);

  // Another is a skill of her own.
  change([](Player& player) { player.note("chapter", 5, kIdol); });
  get<Home::RecodeResultAllRequest>(3, kIdol);
  get<Home::RecodeResultAllRequest>(3, kIdol);
  auto skills = get<PresentRecvAllRequest>().reward->chara_skill;
  ASSERT_EQ(skills.size(), 1u);
  EXPECT_EQ(skills[0]->skill->chara_id, kIdol);
}

TEST_F(PlayerTest, TheNearestAchievementTakesTheFewestTimesMore) {
  change([](Player& player) {
    // 28 of 30 needs about 1.07 times as much, the smallest factor. Chapters counted for idols
    // don't add to the player's own count, so two more give exactly 30.
    player.note("chapter", 28);
    for (auto& idol : master().Character) player.note("chapter", 1, idol->id);
    EXPECT_EQ(nearestAchievement(player, "chapter")->max, 30);
    player.note("chapter", 2);
    EXPECT_FALSE(nearestAchievement(player, "chapter"));  // the next ones wait until these are taken
  });
}

TEST_F(PlayerTest, VoicesAndLinkSkillsOpenWithTheirPrizes) {
  // Voices and link skills that name a condition are closed at first, and the prize with the same
  // id opens them.
  auto isLocked = [](auto& one) { return !one->open_condition.empty(); };
  auto voice = std::ranges::find_if(master().Voice, isLocked);
  ASSERT_NE(voice, master().Voice.end());
  int idol = (*voice)->chara, id = (*voice)->id;
  EXPECT_THAT(get<Chara::CharaVoiceListRequest>(idol).voice_list, Not(Contains(id)));
  EXPECT_EQ(refusal<Chara::CharaVoicePlayRequest>(idol, id), Code::ERR_NOT_OPEN_STORY);
  win(GameDef::PRIZE_TYPE_VOICE, id, 1);
  EXPECT_EQ(get<Chara::CharaInfoRequest>().is_badge_voice, 1);
  auto voices = get<Chara::CharaVoiceListRequest>(idol);
  EXPECT_THAT(voices.voice_list, Contains(id));
  EXPECT_THAT(voices.badge_list, ElementsAre(id));
  // Listing the idol's voices has cleared the mark that was there just before.
  EXPECT_EQ(get<Chara::CharaInfoRequest>().is_badge_voice, 0);
  get<Chara::CharaVoicePlayRequest>(idol, id);

  auto skill = std::ranges::find_if(master().LinkSkill, isLocked);
  ASSERT_NE(skill, master().LinkSkill.end());
  win(GameDef::PRIZE_TYPE_LINKSKILL, (*skill)->id, 1);
  EXPECT_THAT(get<Chara::CharaLinkSkillRequest>((*skill)->chara1).badge_list, ElementsAre((*skill)->id));
  EXPECT_TRUE(get<Chara::CharaLinkSkillRequest>((*skill)->chara1).badge_list.empty());
}

// What the play side relies on.
TEST_F(PlayerTest, GrowthRaisesLevelsRanksAndDecks) {
  change([](Player& player) {
    int deck = player.user.deck_card, ap = player.ap.max;
    // Leaves the gauge short, so that finding it full below proves that a new level refills it, up
    // to the new maximum.
    Player::spend(player.ap, 5, 1);
    Util::SvLvExpUp up = player.gainExp(100'000);
    EXPECT_EQ(up.old_lv, 1);
    EXPECT_GT(player.user.lv, 15);
    EXPECT_GT(player.user.deck_card, deck);
    EXPECT_GT(player.ap.max, ap);
    EXPECT_EQ(player.ap.now, player.ap.max);
    // More places must also reach the decks that already exist, or their lists would be shorter
    // than deck_card.
    EXPECT_EQ(static_cast<int>(player.decks[0]->deck_list[0]->card_id_list.size()), player.user.deck_card);

    int rank = player.chara(3)->rank;
    for (int type = 1; type <= 6; ++type) {
      // Far more than needed: the level stops at the cap instead of passing it. With all six types
      // at their caps the idol's rank has gone up too.
      auto grown = player.train(3, type, 1'000'000);
      EXPECT_EQ(grown->param->lv, grown->param->max_lv);
    }
    EXPECT_GT(player.chara(3)->rank, rank);
    // An idol that doesn't exist gives an empty result and no exception.
    EXPECT_FALSE(player.train(99, 1, 1));
  });
  // Read through a request this time, which shows that the level was kept after the change.
  EXPECT_GT(get<User::UserDataRequest>().user_data->lv, 15);
}

}  // namespace
}  // namespace server
