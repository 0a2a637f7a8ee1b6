/*
 * Gives the player whatever has been earned and isn't owned yet. `unlock` goes through the rules
 * for prizes and voices, then through the chapters that follow another, and puts all it gives into
 * the pack. Since owned things are skipped, it can be called after any progress without giving
 * twice.
 */
#include "server/home/unlocks.h"

#include "server/play/calendar.h"
#include "server/play/chapter.h"

namespace server {
namespace {

struct Unlock {
  FIELDS(counts, about, times, voice, rank, prize)
  std::string counts;  // what `Player::note` was told
  int about = 0, times = 0;
  int voice = 0;  // the number of a voice, for each idol
  int rank = 0;   // that she needs
  std::shared_ptr<Util::SvPrize> prize;
};
struct UnlockTable {
  static constexpr const char* kFile = "unlocks";
  FIELDS(list)
  Records<Unlock> list;
};

// A rule with a rank looks only at the idol `about`, who must be the player's; its counts are
// ignored. With rank 5 she earns it at 5 but not at 4.
bool isEarned(const Player& player, const Unlock& rule, int about) {
  auto* idol = rule.rank ? player.chara(about) : nullptr;
  return rule.rank ? idol && idol->rank >= rule.rank
                   : player.noted(rule.counts, Range::Total, about) >= rule.times;
}
void give(Player& player, Util::SvRewardPack& pack, const Util::SvPrize& prize) {
  if (!player.owns(prize.type, prize.id)) player.give(pack, prize, AddCauseDef::ADV_AUTO_OPEN);
}

}  // namespace

// Looks the other way round, from a prize to the chapter whose clearing brings it. The first rule
// that fits wins, and 0 means none.
int chapterWith(int prizeType, int id) {
  for (auto& rule : rules<UnlockTable>().list)
    if (rule->counts == "clear" && rule->prize && rule->prize->type == prizeType && rule->prize->id == id)
      return rule->about;
  return 0;
}

void unlock(Player& player, Util::SvRewardPack& pack) {
  for (auto& rule : rules<UnlockTable>().list) {
    if (rule->prize && isEarned(player, *rule, rule->about)) give(player, pack, *rule->prize);
    if (!rule->voice) continue;
    // Here each voice's own idol takes the place of the rule's `about`, so one rule can be met by
    // some idols and not by others.
    for (auto& voice : master().Voice)
      if (voice->index == rule->voice && isEarned(player, *rule, voice->chara))
        give(player, pack, prizeOf(GameDef::PRIZE_TYPE_VOICE, voice->id, 1));
  }
  // Comes after the rules, so a chapter that one of them has just given is skipped. Chapters
  // without an `after` aren't given here.
  for (auto& chapter : rules<Calendars>().list) {
    if (!chapter->after || player.owns(GameDef::PRIZE_TYPE_CHAPTER, chapter->id)) continue;
    auto* base = find(master().Chapter, chapter->id);
    if (!base || !isOpen(player, *base)) continue;  // an event's waits for its time
    give(player, pack, prizeOf(GameDef::PRIZE_TYPE_CHAPTER, chapter->id, 1));
    player.mark("chapter", chapter->id);
  }
}

}  // namespace server
