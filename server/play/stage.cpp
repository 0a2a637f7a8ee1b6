/*
 * Works out what an idol brings to a program, which programs are open, and how a play ends without
 * a result. castInfo makes the record of one idol from the player's levels or from a chapter's
 * member; casts collects these records, and deckData picks from them for the places of a deck. The
 * play under way lives in progress.performance, with a mark in player.minigame, and giveUp resets
 * the two together.
 */
#include "server/play/stage.h"

#include "server/home/events.h"
#include "server/play/ability.h"

// What the deck and the play of a mini-game share.

namespace server {

using namespace ::HttpRequest::Minigame;

int stagePoints(int ability) { return ability * rules<StageRules>().score; }

// Counts the borders reached and adds them to D, so the rank constants have to follow one another
// from D to S. A score equal to border_b has reached two borders and gives B.
int rankOf(const SvMinigameBase& game, std::int64_t score) {
  int rank = GameDef::MINIGAME_CLEAR_RANK_D;
  for (int border : {game.border_c, game.border_b, game.border_a, game.border_s}) rank += score >= border;
  return rank;
}

// Gives null for an idol that the player doesn't have. With a member, abilities, condition and
// skills come from the chapter; without one, from the player.
std::shared_ptr<SvMinigameCharaInfo> castInfo(const Player& player, const SvMinigameBase& game, int chara,
                                              const Member* member) {
  constexpr std::size_t kSkills = 3;
  const StageRules& rule = rules<StageRules>();
  auto* idol = player.chara(chara);
  if (!idol) return nullptr;
  auto info = std::make_shared<SvMinigameCharaInfo>();
  info->id = chara;
  info->is_fix = member != nullptr;
  info->skill_max = player.user.skill_max;
  auto* event = eventOf(game);
  int help = event ? event->bonusOf(player, &Event::score) : 0;
  Array<int> ability = member ? member->ability : abilityOf(player, *idol, mainDeck(player, chara));
  // Abilities are counted from 1, but the lists filled here from 0, hence plus_param - 1 below.
  // The event's help is a percentage, multiplied before the whole-number division: 33 points with
  // 20 percent give 39.
  for (int param = 1; param <= kParams; ++param) {
    info->param.push_back(ability.at(param));
    info->score.push_back(stagePoints(ability[param]) * (100 + help) / 100);
  }
  info->plus_param_score = info->score.at(game.plus_param - 1);
  // Every day has its own mood.
  info->condition =
      member ? member->condition : rule.conditions[(period(Range::Day) + chara * 5) % rule.conditions.size()];
  // The condition serves as an index here, so the two lists in the rules have to fit each other.
  info->tension = rule.passion.at(info->condition);
  info->skill_data.clear();
  for (auto& skill : member ? member->skills : player.skills)
    if (skill->chara_id == chara) info->skill_data.push_back(skill);
  info->set_skill_id = Array<int>(kSkills);
  // Skills are set in the order of the list, as long as they suit this type of program or have
  // type 0, which suits all. With a skill_max of 2 and three that fit, the third stays unset.
  int places = std::min<int>(player.user.skill_max, kSkills), set = 0;
  for (auto& skill : info->skill_data) {
    auto* base = find(master().CharacterSkill, skill->id);
    if (set < places && base && (base->mg_type == 0 || base->mg_type == game.type))
      info->set_skill_id[set++] = skill->id;
  }
  return info;
}

const SvMinigameBase& gameOf(int id) {
  auto* game = find(master().Minigame, id);
  if (!game) throw Refused{Code::ERR_MINIGAME_NOT_FOUND, "演目が見つかりません。"};
  return *game;
}

// The first open event in the list that names the program wins; the pointer belongs to the rules.
const Event* eventOf(const SvMinigameBase& game) {
  for (auto& event : rules<EventTable>().list)
    if (event->isOpen() && std::ranges::find(event->minigames, game.id) != event->minigames.end())
      return event.get();
  return nullptr;
}

const Event* eventOfChapter(const Progress& progress) {
  auto* chapter = find(master().Chapter, progress.training.id);
  return chapter ? openEventOfGroup(chapter->group) : nullptr;
}

bool isForFun(const SvMinigameBase& game) { return game.type == GameDef::MINIGAME_TYPE_VARIETY; }

// The one before is found by its id, so programs that build on each other need consecutive ids:
// 104 waits for 103.
const SvMinigameBase* before(const SvMinigameBase& game) {
  return isForFun(game) || game.diff <= rules<StageRules>().open_diff ? nullptr
                                                                      : find(master().Minigame, game.id - 1);
}
// Being hidden comes first and outweighs an event or a prize. A variety show above open_diff has
// no program before it, so only an event or owning it opens it.
bool isOpen(const Player& player, Progress& progress, const SvMinigameBase& game) {
  if (!game.is_view) return false;  // a chapter's
  if (game.diff <= rules<StageRules>().open_diff || eventOf(game) ||
      player.owns(GameDef::PRIZE_TYPE_MINIGAME, game.id))
    return true;
  auto* first = before(game);
  return first && progress.best(first->id).rank >= rules<StageRules>().pass;
}

// In a chapter, empty places of the unit are skipped.
Records<SvMinigameCharaInfo> casts(const Player& player, const Progress& progress, const SvMinigameBase& game,
                                   bool isAdv) {
  Records<SvMinigameCharaInfo> casts(0);
  if (isAdv) {
    for (auto& member : progress.training.unit)
      if (member->chara) casts.push_back(castInfo(player, game, member->chara, member.get()));
  } else {
    for (auto& chara : player.charas) casts.push_back(castInfo(player, game, chara->id));
  }
  return casts;
}

Records<Item::SvItem> supportItems(const Player& player) {
  Records<Item::SvItem> items(0);
  for (auto& stack : player.items) {
    auto* item = find(master().Item, stack->id);
    if (item && item->type == GameDef::ITEM_TYPE_MINIGAME && stack->num > 0) items.push_back(stack);
  }
  return items;
}

// Gives one entry for each place, also where the idol isn't among the casts, so that positions
// stay the same.
Records<SvMinigameDeckData> deckData(const Records<SvMinigameCharaInfo>& casts, const Array<int>& charas,
                                     const Array<Array<int>>& skills) {
  Records<SvMinigameDeckData> deck(0);
  for (std::size_t slot = 0; slot < charas.size(); ++slot) {
    auto cast = std::ranges::find(casts, charas[slot], [](auto& cast) { return cast->id; });
    auto data = std::make_shared<SvMinigameDeckData>();
    data->set_skill_data.clear();
    if (cast != casts.end()) {
      data->chara_id = charas[slot];
      // Places beyond the end of skills fall back on the idol's own set. An id that she hasn't
      // learned leaves a null, which keeps the other skills in their places.
      for (int id : slot < skills.size() ? skills[slot] : (*cast)->set_skill_id) {
        auto skill = std::ranges::find((*cast)->skill_data, id, [](auto& skill) { return skill->id; });
        data->set_skill_data.push_back(skill == (*cast)->skill_data.end() ? nullptr : *skill);
      }
    }
    deck.push_back(data);
  }
  return deck;
}

void giveUp(Player& player, Progress& progress) {
  Performance& play = progress.performance;
  if (play.id && play.begun == 0) Player::refill(player.sp, play.use_sp);
  // The refund above has to come first, as this wipes use_sp and begun.
  play = {};
  player.minigame = 0;
}

void closeShow(Player& player, Progress& progress) {
  auto* game = find(master().Minigame, progress.performance.id);
  if (!game || !isForFun(*game)) return;
  // The note has to be taken before giveUp clears the status.
  if (progress.performance.status != GameDef::MINIGAME_PLAY_STATUS_NONE) player.note("variety");
  giveUp(player, progress);
}

}  // namespace server
