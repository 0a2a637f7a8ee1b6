/*
 * Works out which shoots are open now and writes the pages about them. `shootsNow` copies each
 * listed shoot, fills in the unit of the week or the end of its event, and leaves out what isn't
 * running. The odds and details pages go through that same list and keep one group's shoots, so
 * they agree with what can be taken. A group without an open shoot gives an empty text. Both pages
 * are entered in `pages()` while the program starts.
 */
#include "server/home/shoots.h"

#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/pages.h"

// Which photo shoots there are, and the pages that tell about them.

namespace server {
namespace {

using platform::format;

// Units take turns by the number of the week: with 4 units, week 10 takes index 2 and week 11
// index 3. It needs at least one unit that isn't an NPC, and a change in their number shifts the
// turns.
void takeUnitOfWeek(Shoot& shoot) {
  std::vector<const Chara::SvCharaUnitBase*> units;
  for (auto& unit : master().Unit)
    if (!unit->is_npc) units.push_back(unit.get());
  auto& unit = *units[period(Range::Week) % units.size()];
  // The texts are patterns in which {0} is the unit's name and {1} its id.
  for (std::string* text : {&shoot.name, &shoot.comment, &shoot.group_name, &shoot.file})
    *text = platform::format(*text, unit.name, unit.id);
  shoot.end_ts = endOf(Range::Week);
  // The unit's idols join the list that `photos` filters by, so only photos showing one of them
  // can come.
  for (auto& idol : master().Character)
    if (idol->unit_id == unit.id) shoot.chara_list.push_back(idol->id);
}

}  // namespace

std::vector<const Card::SvCardBase*> Shoot::photos(int rarity) const {
  std::vector<const Card::SvCardBase*> found;
  // Ends at the first rarity that has a match. Asked for 5 when only 4 and 3 have some, it returns
  // those of 4 alone. The result is empty when nothing fits at that rarity or below.
  for (; rarity > 0 && found.empty(); --rarity)
    for (auto& card : master().Card) {
      auto* group = find(master().CharacterGroup, card->group_id);
      auto isMeant = [&](int idol) { return std::ranges::count(chara_list, idol) > 0; };
      // A card without a known group passes only when the shoot isn't limited to idols.
      if (card->rarity == rarity &&
          (chara_list.empty() || (group && std::ranges::any_of(group->list, isMeant))))
        found.push_back(card.get());
    }
  return found;
}

std::vector<Shoot> shootsNow() {
  std::vector<Shoot> found;
  for (auto& listed : rules<ShootTable>().list) {
    // A copy, so that the patterns in the rules are still there for the next week.
    Shoot shoot = *listed;
    if (shoot.week) takeUnitOfWeek(shoot);
    if (shoot.event > 0) {
      auto* event = find(rules<EventTable>().list, shoot.event);
      if (!event || !event->isOpen()) continue;
      // The event's end replaces any other, so the shoot closes with its current round.
      shoot.end_ts = event->ends(event->round());
    }
    // Has to follow both steps above, as they set the end. The start counts as open and the end as
    // closed; an end of 0 means none.
    if (shoot.start_ts > now() || (shoot.end_ts > 0 && shoot.end_ts <= now())) continue;
    shoot.url = format("html/shoots/{0}.html", shoot.group_id);
    found.push_back(std::move(shoot));
  }
  return found;
}

// ---------------------------------------------------------------- pages

namespace {

// Tenths are shown only when there are some: 25 gives 2.5% and 30 gives 3%.
std::string percent(int perThousand) {
  return std::to_string(perThousand / 10) + (perThousand % 10 ? "." + std::to_string(perThousand % 10) : "") +
         "%";
}

// Highest rarity first, without those that can't come: {820, 150, 30} gives ★3 3%, ★2 15%, ★1 82%.
std::string stars(const Array<int>& odds) {
  std::string text;
  for (int rarity = static_cast<int>(odds.size()); rarity > 0; --rarity)
    if (odds[rarity - 1] > 0)
      text += format("{0}★{1} {2}", text.empty() ? "" : "　", rarity, percent(odds[rarity - 1]));
  return text;
}

// How likely each photo of a group is.
std::string oddsPage(int group) {
  std::string text;
  // Sorted downwards, so the lists of photos begin with the highest rarity. They are printed after
  // all the shoots.
  std::map<int, std::vector<const Card::SvCardBase*>, std::greater<>> photos;
  for (const Shoot& shoot : shootsNow()) {
    if (shoot.group_id != group) continue;
    text += format("<h3>■ {0}</h3>\n<p>{1}</p>\n", shoot.name, stars(shoot.odds));
    if (!shoot.last.empty()) text += format("<p>{0}枚目　{1}</p>\n", shoot.lineup_num, stars(shoot.last));
    text += "<br>\n";
    // A rarity is listed if the ordinary photos or the last one can bring it. `last` is either
    // empty or needs as many entries as `odds`.
    for (int rarity = 1; rarity <= static_cast<int>(shoot.odds.size()); ++rarity)
      if (shoot.odds[rarity - 1] > 0 || (!shoot.last.empty() && shoot.last[rarity - 1] > 0))
        photos[rarity] = shoot.photos(rarity);
  }
  if (text.empty()) return {};
  text += "<p>同じ★のフォトは、どれも同じ割合で撮影されます。</p>\n<br>\n";
  for (auto& [rarity, cards] : photos) {
    text += format("<h3>■ ★{0}のフォト {1}種類</h3>\n", rarity, static_cast<int>(cards.size()));
    for (auto* card : cards) {
      auto* idols = find(master().CharacterGroup, card->group_id);
      text += format("<p>{0}　{1}</p>\n", card->name, idols ? idols->name : std::string());
    }
    text += "<br>\n";
  }
  return format(kPage, "提供割合", text);
}

std::string priceOf(const Shoot& shoot) {
  if (shoot.price() == 0) return "無料";
  if (shoot.point_type == GameDef::GACHA_POINT_TYPE_ITEM) {
    // A ticket missing from the master data is shown by a general word.
    auto* ticket = find(master().Item, shoot.point_id);
    return format("{0} {1}枚", ticket ? ticket->name : std::string("チケット"), shoot.price());
  }
  bool isBought = shoot.point_type == GameDef::GACHA_POINT_TYPE_CP_BUY;
  return format("{0} {1}個", isBought ? "有償ダイヤ" : "ダイヤ", shoot.price());
}

// What each shoot of a group costs and brings.
std::string aboutPage(int group) {
  std::string text;
  bool charges = false;
  for (const Shoot& shoot : shootsNow()) {
    if (shoot.group_id != group) continue;
    text += format("<h3>■ {0}</h3>\n<p>フォト{1}枚　{2}</p>\n", shoot.name, shoot.lineup_num, priceOf(shoot));
    if (!shoot.comment.empty()) text += platform::format("<p>{0}</p>\n", shoot.comment);
    if (shoot.gacha_type == GameDef::GACHA_TYPE_REDRAW)
      text += "<p>結果は何度でも撮り直せます。確定するまで、ほかの撮影はできません。</p>\n";
    if (shoot.point_type == GameDef::GACHA_POINT_TYPE_ITEM && shoot.multi > 0)
      text += format("<p>1枚ずつでも撮影できます。</p>\n");
    text += "<br>\n";
    // Remembered over all shoots of the group, so the charge is explained once at the end.
    charges = charges || shoot.charge > 0;
  }
  if (text.empty()) return {};
  if (charges)
    text += format(
        "<h3>■ "
        "★5チャージ</"
        "h3>\n<p>ダイヤで撮影したフォト1枚ごとに1たまります。{0}になると、★5のフォトが1枚もらえます。</"
        "p>\n<br>\n",
        rules<ShootTable>().charge_point_max);
  text += "<h3>■ 同じフォトが出たら</h3>\n<p>レベルの上限が上がり、コインとポイントがもらえます。</p>\n";
  return format(kPage, "フォト撮影詳細", text);
}

// The value itself doesn't matter; initialising it is what registers the two pages.
const bool kWritten = [] {
  pages()["odds"] = oddsPage;
  pages()["shoots"] = aboutPage;
  return true;
}();

}  // namespace
}  // namespace server
