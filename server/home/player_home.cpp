#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/home/home.h"
#include "server/home/missions.h"
#include "server/play/rankings.h"

// The home screen, and what the first visit of a day brings.

namespace server {
namespace {

using namespace ::HttpRequest::Home;

struct LoginTable {
  static constexpr const char* kFile = "login";
  FIELDS(week, start, start_file, birthday, birthday_file, hosts)
  Records<SvLoginBonusPrize> week, start;
  std::string start_file;
  std::shared_ptr<Util::SvPrize> birthday;
  std::string birthday_file;
  Array<int> hosts;
};
enum Stamp { kWeek = 1, kStart, kBirthday };

std::shared_ptr<SvAddLoginBonus> bonusCard(int stamp, int view, int today,
                                           const Records<SvLoginBonusPrize>& days) {
  auto card = std::make_shared<SvAddLoginBonus>();
  card->stamp_id = stamp;
  card->view_type = view;
  card->today = today;
  card->detail_list = days;
  return card;
}

// Null unless this is the first visit today. The prizes go to the present box.
std::shared_ptr<SvLoginBonus> welcome(Player& player) {
  if (player.noted("login", Range::Day) > 0) return nullptr;
  player.note("login");
  int days = player.noted("login");
  const LoginTable& table = rules<LoginTable>();
  auto bonus = std::make_shared<SvLoginBonus>();
  auto give = [&](const std::shared_ptr<SvAddLoginBonus>& card, const char* text) {
    player.send(*card->detail_list[card->today - 1]->prize, AddCauseDef::LOGIN_STAMP, text);
    bonus->add_login_bonus.push_back(card);
  };

  int week = static_cast<int>(table.week.size());
  auto daily = bonusCard(kWeek, GameDef::LOGIN_STAMP_VIEW_TYPE_NORMAL, (days - 1) % week + 1, table.week);
  if (daily->today == week) daily->next_detail_list = table.week;
  give(daily, "ログインボーナス");

  if (days <= static_cast<int>(table.start.size())) {
    auto start = bonusCard(kStart, GameDef::LOGIN_STAMP_VIEW_TYPE_PICTURE, days, table.start);
    start->file = table.start_file;
    give(start, "スタートログインボーナス");
  }

  platform::DateTime today = platform::dateTime(now());
  for (auto& idol : master().Character) {
    if (idol->birthday_m != today.month || idol->birthday_d != today.day) continue;
    auto day = copyOf(SvLoginBonusPrize{1, table.birthday});
    auto birthday = bonusCard(kBirthday, GameDef::LOGIN_STAMP_VIEW_TYPE_CHARA, 1, {day});
    birthday->chara_id = idol->id;
    birthday->file = table.birthday_file;
    give(birthday, platform::format("{0}の誕生日", idol->name).c_str());
  }

  auto host = [&](int number) { return table.hosts[number % table.hosts.size()]; };
  bonus->background = copyOf(SvBackground{host(2 * days - 2), host(2 * days - 1), "", ""});

  // The next achievement for logging in; its `val` stops at `max`, so the days tell how far it is.
  for (auto& goal : achievements(player)) {
    if (goal.tab != QRVFW::Server::MissionTabDef::RECODE_PRODUCE || goal.max < days) continue;
    if (goal.val != days) continue;
    bonus->recode_id = goal.id;
    bonus->recode_num = goal.max - days;
    bonus->recode_prize = goal.prize;
    break;
  }
  return bonus;
}

// The idol on the first favourite photo speaks.
Records<SvHomeMessage> linesOf(const Player& player, const Records<SvHomeMessage>& all) {
  int card = player.select_card.empty() ? 0 : player.select_card[0]->base_id;
  auto* base = find(master().Card, card);
  auto* group = base ? find(master().CharacterGroup, base->group_id) : nullptr;
  int idol = group && !group->list.empty() ? group->list[0] : 1;
  Records<SvHomeMessage> lines(0);
  for (auto& line : all) {
    if (line->chara_id != idol) continue;
    lines.push_back(copyOf(*line));
    lines.back()->card_id = card;
  }
  return lines;
}

std::shared_ptr<SvHomeBody> body(const Player& player) {
  const HomeTable& table = rules<HomeTable>();
  auto link = [](std::size_t count, std::string info = {}) {
    return copyOf(Util::SvLink{.num_badge = static_cast<int>(count), .info_txt = std::move(info)});
  };
  auto body = std::make_shared<SvHomeBody>();
  body->top_banner = table.top_banner;
  body->btm_banner = table.btm_banner;
  body->btm_banner2 = table.btm_banner2;
  body->bg_file = table.bg_file;
  body->bgm_file = table.bgm_file;
  body->news = link(0);
  body->present = link(player.waitingPresents().size());
  body->mission = link(countCleared(missions(player)));
  body->train = link(0, player.noted("chapter", Range::Day) ? "" : table.train_info);
  body->select_card = player.select_card;
  body->mes = linesOf(player, table.mes);
  body->lmes = linesOf(player, table.lmes);
  return body;
}

const PlayerAnswer<HomeRequest> kHome([](const auto&, Player& player) {
  closeWeek(player);
  closeEvents(player);
  HomeResponse reply;
  reply.login_bonus = welcome(player);
  reply.head = player.header();
  reply.body = body(player);
  reply.foot = player.footer();
  reply.notice = rules<HomeTable>().notice;
  reply.is_minigame = player.minigame != 0;
  return reply;
});

const PlayerAnswer<GetHomeInfoRequest> kHomeInfo([](const auto&, Player& player) {
  GetHomeInfoResponse reply;
  reply.head = player.header();
  reply.foot = player.footer();
  return reply;
});

}  // namespace
}  // namespace server
