#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/home/home.h"
#include "server/home/missions.h"
#include "server/home/shoots.h"
#include "server/home/stories.h"
#include "server/pages.h"
#include "server/play/chapter.h"
#include "server/play/rankings.h"
#include "server/play/stage.h"

// The home screen, and what the first visit of a day brings.

namespace server {
namespace {

using namespace ::HttpRequest::Home;

struct LoginTable {
  static constexpr const char* kFile = "login";
  FIELDS(week, start, start_file, month, season_files, birthday, birthday_file, voice, hosts)
  Records<SvLoginBonusPrize> week, start, month;
  std::string start_file;
  std::vector<std::string> season_files;
  std::shared_ptr<Util::SvPrize> birthday;
  std::string birthday_file, voice;
  Array<int> hosts;
};
enum Stamp { kWeek = 1, kStart, kBirthday, kMonth };

std::shared_ptr<SvAddLoginBonus> bonusCard(int stamp, int view, int today,
                                           const Records<SvLoginBonusPrize>& days) {
  auto card = std::make_shared<SvAddLoginBonus>();
  card->stamp_id = stamp;
  card->view_type = view;
  card->today = today;
  card->detail_list = days;
  return card;
}

bool isInFirstRun(const Player& player) {
  constexpr int kLast = QRVFW::Server::TutorialFlagDef::STEP_HOME_2;
  return std::ranges::none_of(player.flags, [](auto& flag) { return flag->id == kLast && flag->val != 0; });
}

// The one on the player's first favourite photo.
int favouriteIdol(const Player& player) {
  auto* base = player.select_card.empty() ? nullptr : find(master().Card, player.select_card[0]->base_id);
  auto* group = base ? find(master().CharacterGroup, base->group_id) : nullptr;
  return group && !group->list.empty() ? group->list[0] : 1;
}

// In other years whoever was born on a leap day celebrates a day earlier.
bool isBirthday(const Player& player, const platform::DateTime& today) {
  bool isEarlier =
      player.birth_month == 2 && player.birth_date == 29 && !std::chrono::year(today.year).is_leap();
  return player.birth_month == today.month && player.birth_date - isEarlier == today.day;
}

// Null unless this is the first visit today; one in the first run, which shows no cards, doesn't count. The
// prizes go to the present box.
std::shared_ptr<SvLoginBonus> welcome(Player& player) {
  if (player.noted("login", Range::Day) > 0 || isInFirstRun(player)) return nullptr;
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

  platform::DateTime today = platform::dateTime(now());
  int welcomes = static_cast<int>(table.start.size());
  int ofMonth = std::min(player.noted("login", Range::Month), days - welcomes);
  if (days <= welcomes) {
    auto start = bonusCard(kStart, GameDef::LOGIN_STAMP_VIEW_TYPE_PICTURE, days, table.start);
    start->file = table.start_file;
    give(start, "スタートログインボーナス");
  } else if (ofMonth <= static_cast<int>(table.month.size())) {
    constexpr int kMarch = 3;
    auto month = bonusCard(kMonth, GameDef::LOGIN_STAMP_VIEW_TYPE_PICTURE, ofMonth, table.month);
    month->file = table.season_files.at((today.month + 12 - kMarch) % 12 / 3);
    give(month, "マンスリーログインボーナス");
  }

  auto celebrate = [&](int idol, int picture, const std::string& text) {
    auto day = copyOf(SvLoginBonusPrize{1, table.birthday});
    auto birthday = bonusCard(kBirthday, GameDef::LOGIN_STAMP_VIEW_TYPE_CHARA, 1, {day});
    birthday->chara_id = idol;
    birthday->file = platform::format(table.birthday_file, find(master().Character, picture)->alias);
    give(birthday, text.c_str());
  };
  if (isBirthday(player, today)) celebrate(0, favouriteIdol(player), "お誕生日おめでとうございます！");
  for (auto& idol : master().Character)
    if (idol->birthday_m == today.month && idol->birthday_d == today.day)
      celebrate(idol->id, idol->id, platform::format("{0}の誕生日", idol->name));

  auto host = [&](int number) { return table.hosts[number % table.hosts.size()]; };
  auto voice = [&](int idol) { return platform::format(table.voice, find(master().Character, idol)->alias); };
  int left = host(2 * days - 2), right = host(2 * days - 1);
  bonus->background = copyOf(SvBackground{left, right, voice(left), voice(right)});

  if (auto goal = nextAchievement("login", days)) {
    bonus->recode_id = goal->id;
    bonus->recode_num = goal->max - days;
    bonus->recode_prize = goal->prize;
  }
  return bonus;
}

// By the hour, and another each day. The last part of a day goes on after midnight.
std::shared_ptr<SvHomeMessage> greetingNow(int idol, int card) {
  const HomeTable& table = rules<HomeTable>();
  std::vector<const HomeTable::Greeting*> hers;
  for (auto& greeting : table.greet)
    if (greeting->chara_id == idol) hers.push_back(greeting.get());
  if (hers.empty()) return nullptr;
  auto& hours = table.greet_hours;
  std::int64_t firstHour = hours.at(0) * (kDay / 24);
  platform::DateTime time = platform::dateTime(now());
  auto begun = std::ranges::upper_bound(hours, time.hour) - hours.begin();
  int today = platform::dateTime(now() - firstHour).day;
  auto& greeting = *hers[today % hers.size()];
  return copyOf(
      SvHomeMessage{idol, greeting.mes.at((begun + hours.size() - 1) % hours.size()), greeting.voice, card});
}

// The idol on the first favourite photo speaks, and greets before all else.
Records<SvHomeMessage> linesOf(const Player& player, const Records<SvHomeMessage>& all, bool greets) {
  int card = player.select_card.empty() ? 0 : player.select_card[0]->base_id;
  int idol = favouriteIdol(player);
  Records<SvHomeMessage> lines(0);
  if (auto greeting = greets ? greetingNow(idol, card) : nullptr) lines.push_back(greeting);
  for (auto& line : all) {
    if (line->chara_id != idol) continue;
    lines.push_back(copyOf(*line));
    lines.back()->card_id = card;
  }
  return lines;
}

// The event whose chapters the player can play now; null when there is none.
const Event* eventFor(const Player& player) {
  for (auto& chapter : master().Chapter)
    if (auto* event = eventOfGroup(chapter->group); event && isOpen(player, *chapter)) return event;
  return nullptr;
}

// While its first chapter of the day, which brings more, is still to do.
const Event* eventToday(const Player& player) {
  auto* event = eventFor(player);
  bool isToDo = event && event->daily > 1 && player.noted("event chapter", Range::Day, event->id) == 0;
  return isToDo ? event : nullptr;
}

// Hangs on the button to the chapters.
std::string campaign(const Player& player) {
  auto* event = eventToday(player);
  return event ? platform::format("イベントPt{0}倍！", event->daily) : "";
}

// The chapter of the story that has gone worst so far, with the next better rank; empty when all are at S.
std::string betterRank(const Progress& progress) {
  constexpr std::string_view kRanks = "DCBAS";  // from 1
  constexpr int kStory = 1;
  int worst = static_cast<int>(kRanks.size());
  std::string text;
  for (auto& chapter : master().Chapter) {
    if (chapter->tab != kStory || chapter->ap == 0) continue;  // what costs nothing pays only once
    auto log = std::ranges::find(progress.chapters, chapter->id, [](auto& log) { return log->id; });
    if (log == progress.chapters.end() || (*log)->rank < 1 || (*log)->rank >= worst) continue;
    worst = (*log)->rank;
    text = platform::format("{0}でランク{1}をめざそう", chapter->name, std::string(1, kRanks[worst]));
  }
  return text;
}

// The achievement for playing chapters that is nearest.
std::string nextAward(const Player& player) {
  auto goal = nearestAchievement(player, "chapter");
  if (!goal) return rules<HomeTable>().train_info;
  auto* idol = find(master().Character, goal->chara);
  return platform::format("{0}あと{1}回で実績達成", idol ? idol->first_name + "と" : "",
                          goal->max - goal->val);
}

// What to do next stands on the button that leads there. After a chapter under way the main story comes
// first, also when its next chapter is only a rank away.
std::string nextToDo(const Player& player, const Progress& progress) {
  constexpr int kStory = 1;
  if (auto* begun = find(master().Chapter, progress.training.id))  // the button leads back to it
    return platform::format("「{0}」のつづき", begun->sub);
  for (auto& chapter : master().Chapter)
    if (chapter->tab == kStory && !isCleared(player, chapter->id) && isOpen(player, *chapter))
      return chapter->name + "「" + chapter->sub + "」";
  auto* ahead = chapterAhead(player);
  if (ahead && ahead->lv == player.user.lv + 1)
    return platform::format("ランク{0}で{1}が読める", ahead->lv, find(master().Chapter, ahead->id)->name);
  if (auto* event = eventToday(player)) return platform::format("イベント「{0}」", event->name);
  std::string better = betterRank(progress);
  return better.empty() ? nextAward(player) : better;
}

std::shared_ptr<SvHomeBody> body(const Player& player, const Progress& progress) {
  const HomeTable& table = rules<HomeTable>();
  auto link = [](std::size_t count, std::string info = {}) {
    return copyOf(Util::SvLink{.num_badge = static_cast<int>(count), .info_txt = std::move(info)});
  };
  auto body = std::make_shared<SvHomeBody>();
  body->top_banner.clear();
  auto shoots = shootsNow();
  auto isThere = [&](const Util::SvJumpAction& act) {
    if (act.target == "Gacha.GachaTop")
      return std::ranges::find(shoots, act.para_a, &Shoot::group_id) != shoots.end();
    if (act.target != "EventTop") return true;
    auto* event = find(rules<EventTable>().list, act.para_a);
    return event && event->isShown() && event->isOpen() == (act.para_c == 0);  // 1: it tells of the results
  };
  for (auto& banner : table.top_banner)
    if (isThere(*banner->act)) body->top_banner.push_back(banner);
  body->btm_banner = table.btm_banner;
  body->btm_banner2 = table.btm_banner2;
  body->bg_file = table.bg_file;
  body->bgm_file = table.bgm_file;
  body->news = link(0);
  body->present = link(player.waitingPresents().size());
  body->mission = link(countCleared(missions(player)));
  body->train = link(0, nextToDo(player, progress));
  body->train->campaign_txt = campaign(player);
  body->select_card = player.select_card;
  body->mes = linesOf(player, table.mes, true);
  body->lmes = linesOf(player, table.lmes, false);
  return body;
}

// The first story of an event that has opened plays by itself, once.
std::shared_ptr<Util::SvScriptKey> storyOf(const Player& player) {
  for (auto& story : rules<StoryTable>().list)
    if (story->event && isUnread(player, *story))
      return copyOf(Util::SvScriptKey{story->id, 1, GameDef::SCRIPT_TYPE_MEMO, 1});
  return nullptr;
}

// Pictures that are shown on entering; an event's in each of its rounds.
Records<SvNotice> notices(const Player& player) {
  Records<SvNotice> all(0);
  for (auto& notice : rules<HomeTable>().notice) {
    auto* event = notice->act && notice->act->target == "EventTop"
                      ? find(rules<EventTable>().list, notice->act->para_a)
                      : nullptr;
    if (!event) {
      all.push_back(notice);
      continue;
    }
    if (event != eventFor(player)) continue;
    auto shown = copyOf(*notice);
    shown->id = event->key(event->round());
    shown->start_time = event->begins(event->round());
    shown->end_time = event->ends(event->round());
    all.push_back(shown);
  }
  return all;
}

// The page that opens with the first visit of a day.
std::string todayPage(int) {
  auto& today = *rules<HomeTable>().today.at(platform::dateTime(now()).weekday());
  std::string text = platform::format(
      "<h3>【今日の灯台プロダクション】</h3>\n<p>おかえりなさい、プロデューサーさん。<br>{0}</p>\n",
      today.port);
  for (auto& note : today.notes)
    text += platform::format("<br>\n<h3>■ {0}</h3>\n<p>{1}</p>\n", note->title, note->text);
  return platform::format(kPage, "お知らせ", text);
}
const bool kWritten = [] {
  pages()["today"] = todayPage;
  return true;
}();

const PlayAnswer<HomeRequest> kHome([](const auto&, Player& player, Progress& progress) {
  closeShow(player, progress);
  closeWeek(player);
  closeEvents(player);
  HomeResponse reply;
  reply.login_bonus = welcome(player);
  reply.head = player.header();
  reply.body = body(player, progress);
  reply.foot = player.footer();
  reply.notice = notices(player);
  reply.is_minigame = player.minigame != 0;
  reply.auto_script = storyOf(player);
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
