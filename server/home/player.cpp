/*
 * Loads and saves a player, and carries out what spends, refills, counts and marks. load reads the
 * kept record or fills a new one with begin; then meetIdols adds what the master data has gained
 * since, so loading can change an old player, too. Gauges and tallies need no timer: a gauge works
 * out from stored times what has come back, and each count of a tally carries the period it
 * belongs to.
 */
#include "server/home/player.h"

#include "platform/values/format.h"
#include "server/game_server.h"
#include "server/home/missions.h"
#include "server/home/shoots.h"
#include "server/home/stories.h"
#include "server/home/unlocks.h"

// A new player, belongings that are spent, gauges and counts. What is won stands in rewards.cpp.

namespace server {
namespace {

struct Start {
  static constexpr const char* kFile = "start";
  FIELDS(lv, free, first_name, last_name, nick_name, user_name, profile, select_card_title, sp_max, ap_span,
         sp_span, decks, clothes, cleared, items, flags)
  int lv = 1, free = 0;
  std::string first_name, last_name, nick_name, user_name, profile, select_card_title;
  int sp_max = 0;
  std::int64_t ap_span = 0, sp_span = 0;
  int decks = 1;       // of each idol
  Array<int> clothes;  // that each idol has, by their models
  Array<int> cleared;  // chapters
  Records<Item::SvItem> items;
  Array<int> flags;
};

std::shared_ptr<Chara::SvEquipInfo> equip(const Chara::SvCharaStyleBase& style) {
  int highest = style.level;
  for (auto& other : master().CharacterStyle)
    if (other->id == style.id) highest = std::max(highest, other->level);
  return copyOf(Chara::SvEquipInfo{style.id, style.level, highest, style.type});
}

// The first level of a costume style and of two treasure styles.
std::shared_ptr<Chara::SvStyleInfo> firstStyles(int chara) {
  auto styles = std::make_shared<Chara::SvStyleInfo>();
  styles->costume_list.clear();
  for (auto& style : master().CharacterStyle) {
    if (style->character_id != chara || style->level != 1) continue;
    // Type 1 goes to style1, others to style2 and then style3. Only empty places are filled: of
    // rows with types 1, 2, 2, 2 the last is left out.
    auto& place = style->type == 1 ? styles->style1 : styles->style2 ? styles->style3 : styles->style2;
    if (!place) place = equip(*style);
  }
  return styles;
}

// Her photo of the lowest rarity.
const Card::SvCardBase* firstCard(int chara) {
  const Card::SvCardBase* first = nullptr;
  // Among photos of the same rarity the first in the table wins; null for an idol without photos.
  for (auto& card : master().Card)
    if (card->group_id == chara && (!first || card->rarity < first->rarity)) first = card.get();
  return first;
}

void bring(Player& player, int type, int id, int num = 1) {
  // Gifts take the same way as other prizes, but what the pack collects for the client is dropped.
  Util::SvRewardPack unseen;
  player.give(unseen, prizeOf(type, id, num), AddCauseDef::USER_REGIST);
}

void addDecks(Player& player, Adv::SvAdvCharaDeck& decks) {
  // Starts behind the decks that are there, so repeated calls add only what is missing: with 1 of
  // 3 it adds those at index 1 and 2. Surplus ones stay.
  for (int i = static_cast<int>(decks.deck_list.size()); i < rules<Start>().decks; ++i) {
    auto deck = std::make_shared<Adv::SvAdvDeck>();
    deck->uniq_id = ++player.last_id;
    deck->index = i;
    deck->is_main = i == 0;
    deck->name = platform::format("デッキ{0}", i + 1);
    // For a new player deck_card comes from setLevel, so begin has to run before this.
    deck->card_id_list = Array<int>(player.user.deck_card);
    decks.deck_list.push_back(deck);
  }
}

// What everybody wears hangs in each wardrobe.
void fillWardrobes(Player& player) {
  const Start& start = rules<Start>();
  for (auto& costume : master().CharacterCostume) {
    if (std::ranges::find(start.clothes, costume->group_id) == start.clothes.end()) continue;
    auto* idol = player.chara(costume->character_id);
    if (!idol) continue;
    auto& hers = idol->style->costume_list;
    // This runs at every load, so a costume that hangs there already must not be added again.
    if (std::ranges::find(hers, costume->id, [](auto& one) { return one->id; }) == hers.end())
      hers.push_back(copyOf(Chara::SvCostume{costume->id}));
  }
}

// Idols join whenever the master data names one whom the player doesn't know yet: all of them at the start.
void meetIdols(Player& player) {
  for (auto& idol : master().Character) {
    if (player.chara(idol->id)) continue;
    player.charas.push_back(Player::newChara(*idol));
    player.charas.back()->style = firstStyles(idol->id);

    int photo = 0;
    // The id is noted in photo even when the player has the card already: it still goes into the
    // deck, while a second copy would become a limit break.
    if (auto* card = firstCard(idol->id); card && !player.card(photo = card->id))
      bring(player, GameDef::PRIZE_TYPE_CARD, photo);
    auto pack =
        std::ranges::find(master().CharacterSkillPack, idol->id, [](auto& pack) { return pack->chara; });
    if (pack != master().CharacterSkillPack.end()) bring(player, GameDef::PRIZE_TYPE_CHARASKILL, (*pack)->id);

    player.decks.push_back(std::make_shared<Adv::SvAdvCharaDeck>());
    player.decks.back()->chara_id = idol->id;
    addDecks(player, *player.decks.back());
    auto& first = player.decks.back()->deck_list.at(0)->card_id_list;
    if (photo && !first.empty()) first[0] = photo;
  }
  fillWardrobes(player);
  for (auto& decks : player.decks) addDecks(player, *decks);  // there may be more of them now
  // Link skills without a condition belong to everybody, also those that join the table later.
  for (auto& skill : master().LinkSkill)
    if (skill->open_condition.empty() && !player.owns(GameDef::PRIZE_TYPE_LINKSKILL, skill->id))
      bring(player, GameDef::PRIZE_TYPE_LINKSKILL, skill->id);
}

void begin(Player& player, const Account& account) {
  const Start& start = rules<Start>();
  player.user.user_id = account.userId;
  player.user.first_name = start.first_name;
  player.user.last_name = start.last_name;
  player.user.nick_name = start.nick_name;
  player.user.user_name = start.user_name;
  player.user.cp->free += start.free;
  player.profile = start.profile;
  player.game_start = now();
  player.select_card_title = start.select_card_title;
  player.ap.span = start.ap_span;
  player.sp.span = start.sp_span;
  player.sp.now = player.sp.max = start.sp_max;
  player.setLevel(start.lv);
  for (auto& item : start.items) bring(player, GameDef::PRIZE_TYPE_ITEM, item->id, item->num);
  player.flags.clear();  // none is an answer, too
  // With this set the player starts with no chapter cleared and no tutorial flag.
  if (beginsWithFirstRun) return;
  for (int chapter : start.cleared) player.note("clear", 1, chapter);
  for (int flag : start.flags) player.flags.push_back(copyOf(Tutorial::SvTutorialFlag{flag, 1}));
}

}  // namespace

Player Player::load(Caller& caller) {
  const std::string& account = caller.account.account;
  auto text = caller.store.load(account, kName);
  Player player = text ? readKept<Player>(*text) : Player();
  auto wallet = server::load<Wallet>(caller.store, account, Wallet::kName);
  // The wallet's balance replaces what the player record held. It has to be there before begin,
  // which adds the free diamonds to it.
  player.user.cp = copyOf(User::SvCp{wallet.buy, wallet.free});
  if (!text) begin(player, caller.account);
  meetIdols(player);
  if (!text) {
    for (auto& card : player.cards)
      if (player.select_card.size() < 5)
        player.select_card.push_back(copyOf(User::SvSelectCard{card->base_id, 0}));
    Util::SvRewardPack unseen;
    unlock(player, unseen);
    player.marks.clear();  // it's all new
  }
  return player;
}

void Player::save(Caller& caller) const {
  const std::string& account = caller.account.account;
  server::save(caller.store, account, kName, *this);
  // load takes the diamonds from here, not from the player record, so both have to be written.
  server::save(caller.store, account, Wallet::kName, Wallet{user.cp->buy, user.cp->free});
}

Chara::SvChara* Player::chara(int id) const {
  auto found = std::ranges::find(charas, id, [](auto& chara) { return chara->id; });
  return found == charas.end() ? nullptr : found->get();
}
Card::SvCard* Player::card(int base) const {
  auto found = std::ranges::find(cards, base, [](auto& card) { return card->base_id; });
  return found == cards.end() ? nullptr : found->get();
}

// ---------------------------------------------------------------- belongings

namespace {
// A limit of 0 means no end; at the very moment of its limit an item still counts.
bool hasExpired(const Item::SvItem& item) { return item.limit > 0 && item.limit < now(); }
}  // namespace

int Player::count(int item) const {
  int sum = 0;
  for (auto& stack : items)
    if (stack->id == item && !hasExpired(*stack)) sum += stack->num;
  return sum;
}

std::shared_ptr<Item::SvItem> Player::stack(int item) const {
  // Gives the first stack, even if it is used up or expired; count tells how much can be spent.
  auto found = std::ranges::find(items, item, [](auto& stack) { return stack->id; });
  return found == items.end() ? nullptr : *found;
}

Records<Item::SvItem> Player::pay(int item, int num) {
  // Checked before anything is taken, so a refusal leaves the stacks as they were.
  if (count(item) < num) {
    auto* base = find(master().Item, item);
    throw Refused{Code::ERR_LESS_ITEM_COUNT,
                  platform::format("{0}が足りません。", base ? base->name : "アイテム")};
  }
  std::vector<std::shared_ptr<Item::SvItem>> stacks;
  for (auto& stack : items)
    if (stack->id == item && !hasExpired(*stack)) stacks.push_back(stack);
  // Stacks without a limit come last; those with equal limits keep their order.
  std::ranges::stable_sort(stacks, {},
                           [](auto& stack) { return stack->limit > 0 ? stack->limit : INT64_MAX; });
  Records<Item::SvItem> changed;
  changed.clear();
  for (auto& stack : stacks) {
    // Paying 5 from stacks of 3 and 4 leaves 0 and 2. The emptied one stays in items and is
    // reported, too.
    int taken = std::min(num, stack->num);
    if (taken == 0) continue;
    stack->num -= taken;
    num -= taken;
    changed.push_back(stack);
  }
  return changed;
}

void Player::payCp(int price, bool onlyBought) {
  User::SvCp& cp = *user.cp;
  if (price > cp.buy + (onlyBought ? 0 : cp.free))
    throw Refused{QRVFW::Common::Server::ResCode::CP_LESS,
                  onlyBought ? "有償ダイヤが足りません。" : "ダイヤが足りません。"};
  // A price of 100 with 70 free and 50 bought takes all 70 and 30 of the bought. The check above
  // keeps both from falling below 0.
  int free = onlyBought ? 0 : std::min(price, cp.free);
  cp.free -= free;
  cp.buy -= price - free;
}

// ---------------------------------------------------------------- gauges

namespace {
// Brings `now` up to the present. Whole points have come back; the rest of the time stays.
void update(User::SvUserAp& gauge) {
  // exchange stores the present and hands back the time of the last update, which is later only if
  // the clock went back.
  bool runsBack = now() < std::exchange(gauge.now_time, now());
  // A gauge filled over its maximum keeps its surplus.
  if (gauge.now >= gauge.max) return;
  // A clock that was ahead has been put right: the wait begins anew, or it would last until then.
  if (runsBack) gauge.max_time = gauge.now_time + (gauge.max - gauge.now) * gauge.span;
  std::int64_t left = gauge.max_time - gauge.now_time;
  // max_time is when the gauge will be full. The division rounds up, as a point counts only once
  // it is whole: 250 left at a span of 100 means 3 missing, so 7 of 10. A span of 0 fills it at
  // once.
  std::int64_t missing = left <= 0 || gauge.span <= 0 ? 0 : (left + gauge.span - 1) / gauge.span;
  gauge.now = static_cast<int>(std::max<std::int64_t>(gauge.max - missing, gauge.now));
}
void change(User::SvUserAp& gauge, int points) {
  update(gauge);
  bool wasFull = gauge.now >= gauge.max;
  // A full gauge starts its wait now; in one that was already filling the end moves, so time
  // already waited counts. With 250 left at a span of 100, spending 2 makes it 450, where a new
  // wait for 5 points would take 500.
  int old = gauge.now;
  gauge.now += points;
  if (gauge.now >= gauge.max)
    gauge.max_time = 0;
  else if (wasFull)
    gauge.max_time = gauge.now_time + (gauge.max - gauge.now) * gauge.span;
  else
    gauge.max_time -= (gauge.now - old) * gauge.span;
}
}  // namespace

void Player::spend(User::SvUserAp& gauge, int points, int code) {
  // Points that have come back since the last update have to count in the check.
  update(gauge);
  if (gauge.now < points) throw Refused{code, "スタミナが足りません。"};
  change(gauge, -points);
}
void Player::refill(User::SvUserAp& gauge, int points) { change(gauge, points); }

// ---------------------------------------------------------------- what the player did

void Player::note(std::string_view what, int times, int about) {
  auto found = std::ranges::find_if(
      tallies, [&](auto& tally) { return tally->what == what && tally->about == about; });
  if (found == tallies.end()) {
    tallies.push_back(copyOf(Tally{std::string(what), about, Array<int>(5), Array<int>(5)}));
    // push_back may have moved the list, so the old iterator can't be used.
    found = tallies.end() - 1;
  }
  Tally& tally = **found;
  for (Range range : kRanges) {
    auto index = static_cast<std::size_t>(range);
    // A count from an earlier period begins again at 0: 3 from yesterday and 1 now make 1 for
    // today, but 4 for a week that goes on.
    if (std::exchange(tally.periods[index], period(range)) != period(range)) tally.times[index] = 0;
    tally.times[index] += times;
  }
}

int Player::noted(std::string_view what, Range range, int about) const {
  // A count whose period is over reads as 0, but stays stored for closed.
  auto index = static_cast<std::size_t>(range);
  for (auto& tally : tallies)
    if (tally->what == what && tally->about == about)
      return tally->periods[index] == period(range) ? tally->times[index] : 0;
  return 0;
}

int Player::closed(std::string_view what, Range range, int about) {
  auto index = static_cast<std::size_t>(range);
  // Has to be asked before note counts in the new period, as that wipes the old times. They become
  // 0 here, so a second call gives 0.
  for (auto& tally : tallies)
    if (tally->what == what && tally->about == about && tally->periods[index] < period(range))
      return std::exchange(tally->times[index], 0);
  return 0;
}

void Player::mark(std::string where, int id, int sub) {
  Mark mark{std::move(where), id, sub};
  // A repeat ends here, so it doesn't bring back a tab's mark that has been seen.
  if (std::ranges::find(marks, mark) != marks.end()) return;
  marks.push_back(mark);
  // The text was moved into the local mark, so `where` can't be read any more; that local also
  // hides the method, hence `this->`.
  if (mark.where == "voice" || mark.where == "link skill") this->mark("idol tab", 0);
  if (mark.where == "card story") this->mark("story tab", 0);
}
bool Player::isMarked(std::string_view where) const {
  return std::ranges::find(marks, where, &Mark::where) != marks.end();
}
std::vector<Mark> Player::seeMarks(std::string_view where, const std::function<bool(const Mark&)>& shows) {
  auto isHere = [&](const Mark& mark) { return mark.where == where && (!shows || shows(mark)); };
  std::vector<Mark> seen, others;
  for (auto& mark : marks) (isHere(mark) ? seen : others).push_back(mark);
  marks = others;
  return seen;
}

// ---------------------------------------------------------------- what nearly every screen shows

std::shared_ptr<Home::SvHomeHeader> Player::header() {
  // The client gets both gauges as of this moment, not as they stood when last changed.
  update(ap);
  update(sp);
  return copyOf(Home::SvHomeHeader{copyOf(user), copyOf(ap), copyOf(sp), user.cp});
}

std::shared_ptr<Home::SvHomeFooter> Player::footer() const {
  auto link = [](bool isBadge) { return copyOf(Util::SvLink{.is_badge = isBadge}); };
  int prizes = countCleared(missions(*this)) + countCleared(achievements(*this));
  return copyOf(Home::SvHomeFooter{
      .home = link(false),
      .chara = link(isMarked("idol tab")),
      .card = link(isMarked("card")),
      .equip = link(isMarked("costume")),
      .mini = link(false),
      .gacha = copyOf(Util::SvLink{.info_txt = hasFreeShoot(*this) ? "無料" : ""}),
      .story = link(hasNews(*this)),
      .menu = copyOf(Util::SvLink{.num_badge = prizes}),
  });
}

}  // namespace server
