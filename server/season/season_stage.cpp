/*
 * Chooses a program for the simulated player, sends the requests of a performance and reckons its
 * scores in place of a client. nextStage picks the program and perform carries it out: deck,
 * start, play, result, in that order. play reads the deck that the earlier requests left in
 * progress and rolls dice_ for help, skills and stars. Its scores go back with the result request,
 * and the ranks then found in progress steer the next choice and stageRank.
 */
#include <numeric>
#include <set>

#include "game/api/play/minigame_play.h"
#include "server/season/season.h"

// Performances of a simulated player, reckoned as the live show does.

namespace server {

using namespace ::HttpRequest::Minigame;

double Season::stageRank(int stars) {
  // Programs without a rank are left out instead of counting as 0: ranks 3 and 5 beside an
  // unplayed one give 4.
  double sum = 0;
  int played = 0;
  for (auto& game : master().Minigame)
    if (int rank = game->is_view && game->diff == stars ? progress.best(game->id).rank : 0)
      sum += rank, ++played;
  return played ? sum / played : 0;
}

// Who thinks plays where the next rank is nearest; the idle one goes through the list.
const SvMinigameBase* Season::nextStage() {
  std::vector<const SvMinigameBase*> open;
  for (auto& game : master().Minigame)
    if (!isForFun(*game) && isOpen(player, progress, *game)) open.push_back(game.get());
  // With no stamina left there is no program, and playDay then skips the performance.
  if (player.header()->mgm_stm->now < 1) return nullptr;
  if (habit_ == Habit::Random) return open[any(open.size())];
  if (habit_ == Habit::Idle)
    return *std::ranges::min_element(open, {}, [&](auto* game) {
      // false sorts before true, so programs below S come first, the easiest leading. Once all
      // have S, the easiest is repeated.
      return std::pair(progress.best(game->id).rank == GameDef::MINIGAME_CLEAR_RANK_S, game->diff);
    });

  std::vector<Array<int>> abilities;
  for (auto& idol : player.charas) abilities.push_back(abilityOf(player, *idol, mainDeck(player, idol->id)));
  auto promise = [&](const SvMinigameBase* game) {
    std::vector<int> points;
    for (auto& ability : abilities) {
      // Foretells what play adds up: in each round the round's parameter and plus_param. For
      // rounds 1, 2, 1 with abilities 40 and 30 and a plus_param of 50, that is 50 * 3 + 40 + 30 +
      // 40 = 260.
      points.push_back(ability[game->plus_param] * static_cast<int>(game->program_param_list.size()));
      for (int param : game->program_param_list) points.back() += ability[param];
    }
    std::ranges::sort(points, std::greater());
    double unit =
        std::accumulate(points.begin(), points.begin() + game->chara_max, 0) * rules<StageRules>().score;
    // Indexed by the best rank so far. Unplayed and rank 1 both aim at border_c, rank 4 at
    // border_s; the test for S keeps the index inside. 9'000 points against a border of 10'000
    // promise 0.9.
    const int next[] = {game->border_c, game->border_c, game->border_b, game->border_a, game->border_s};
    int rank = progress.best(game->id).rank;
    if (rank < GameDef::MINIGAME_CLEAR_RANK_S) return unit / next[rank];
    // Not above 0, so programs still below S go first. Among the others, the one whose first drop
    // the player has least of wins.
    return -static_cast<double>(player.count(game->drop_prize.front()->id));  // then what photos bloom with
  };
  return *std::ranges::max_element(open, {}, promise);
}

// Each point brings prizes, and what the gauge can't hold is lost: who thinks uses it up in two plays.
int Season::stake() {
  // Needs at least 1 in the gauge, which nextStage has tested. For who thinks, 7 gives 3, and 1
  // gives 0, which is raised to 1.
  int now = player.header()->mgm_stm->now, most = std::min(now, rules<StageRules>().max_sp);
  if (habit_ == Habit::Random) return 1 + any(most);
  return habit_ == Habit::Thoughtful ? std::clamp(now / 2, 1, most) : 1;
}

void Season::perform(const SvMinigameBase& game, bool isAdv) {
  auto deck = ask<MinigameDeckSelectRequest>(game.id, int{isAdv});
  Array<int> unit = deck.recommand_deck;
  if (habit_ == Habit::Random) {
    std::vector<int> all;
    for (auto& cast : deck.chara_info_list) all.push_back(cast->id);
    std::ranges::shuffle(all, dice_);
    unit = Array<int>(all.begin(), all.begin() + game.chara_max);
  }
  // The best special appeal whose members are there; the one without members comes first.
  int appeal = 0, most = 0;
  for (auto& skill : deck.link_skill_list) {
    auto* base = find(master().LinkSkill, skill->id);
    // A score_value of 20 with value_up 5 at level 3 gives 20 + 5 * 2 = 30.
    int value = base->score_value + base->value_up * (skill->lv - 1);
    // A member of 0 is an empty place and fits any unit. In a story's show only appeals without
    // chara1 are taken.
    bool isThere =
        std::ranges::all_of(std::array{base->chara1, base->chara2, base->chara3, base->chara4, base->chara5},
                            [&](int member) { return member == 0 || contains(unit, member); });
    if (isThere && value > most && (!isAdv || base->chara1 == 0)) appeal = skill->id, most = value;
  }
  // Put in the order of the unit, not of the reply, because the request pairs them by place. Five
  // members must be found, as five lists are read.
  std::vector<Array<int>> skills;
  for (int chara : unit)
    for (auto& cast : deck.chara_info_list)
      if (cast->id == chara) skills.push_back(cast->set_skill_id);
  ask<MinigameDeckFixedRequest>(game.id, isAdv ? 0 : stake(), unit, skills[0], skills[1], skills[2],
                                skills[3], skills[4], appeal, int{isAdv});
  ask<MinigamePreStartRequest>(game.id, Array<std::int64_t>(), int{isAdv});
  ask<MinigameStartRequest>(int{isAdv});
  // Three minutes pass on the server's clock between start and result.
  clockLead += 3 * 60'000;
  auto [scores, appealScore] = play(game, unit, appeal, isAdv);
  ask<MinigameResultRequest>(game.id, scores, unit, int{isAdv}, appealScore);
}

std::pair<Array<int>, int> Season::play(const SvMinigameBase& game, const Array<int>& unit, int appeal,
                                        bool isAdv) {
  const StageRules& rule = rules<StageRules>();
  std::uniform_real_distribution<double> chance;
  const int roles[] = {game.cast_param1, game.cast_param2, game.cast_param3, game.cast_param4,
                       game.cast_param5};
  auto all = casts(player, progress, game, isAdv);
  // cast and passion are filled in the order of unit, since one slot number reads them, the roles,
  // the scores and the chosen skills alike.
  std::vector<const SvMinigameCharaInfo*> cast;
  std::vector<double> passion;
  for (int chara : unit)
    for (auto& one : all)
      if (one->id == chara) cast.push_back(one.get()), passion.push_back(one->tension);

  Array<int> scores(unit.size());
  std::set<std::pair<std::size_t, int>> lasting;  // skills that are in effect until the end
  for (int param : game.program_param_list) {
    // Somebody asks for help: the right item excites her most, any other less. One who didn't ask gains
    // little.
    int help = habit_ == Habit::Thoughtful ? 0 : habit_ == Habit::Random ? any(3) : std::min(any(3), 1);
    // Who thinks always brings help 0, the idle one does so once in three times and else brings 1.
    // Except for the random habit, the one with the least passion asks.
    std::size_t asked =
        habit_ == Habit::Random ? any(passion.size()) : std::ranges::min_element(passion) - passion.begin();
    // A rate of 0.1 and a value of 20 with five members and a passion_max of 1000 give 0.1 + 0.1 =
    // 0.2; from 0.9 the passion stops at 1.
    double gain = game.passion_up_rate_list[help] +
                  game.passion_up_value_list[help] * static_cast<double>(unit.size()) / game.passion_max;
    passion[asked] = std::min(1.0, passion[asked] + gain);
    auto works = [&](const Chara::SvCharaSkillBase& skill, std::size_t slot) {
      enum { kExcited = 1, kGift = 3, kPresent = 7 };
      if (lasting.contains({slot, skill.id})) return true;
      bool isDue = skill.fire_type == kExcited                               ? passion[slot] >= 1
                   : skill.fire_type == kGift || skill.fire_type == kPresent ? slot == asked && help == 0
                                                                             : true;
      // chance stays below 1, so a rate of 100 always works and a rate of 0 never does. Lasting
      // skills have returned above and roll no more.
      if (!isDue || chance(dice_) * 100 >= skill.fire_rate) return false;
      if (skill.fire_count == 0) lasting.insert({slot, skill.id});
      return true;
    };
    for (std::size_t slot = 0; slot < unit.size(); ++slot) {
      auto value = [&](int number) {
        double value = cast[slot]->score.at(number - 1) * (roles[slot] == number ? rule.like : 1);
        // Percentages add up before they multiply: skills of 15 and 20 give 1.35. works stands
        // last in the condition because it rolls the dice and may note a lasting skill.
        double help = 1;
        for (int id : progress.performance.skills.at(slot)) {
          auto* skill = find(master().CharacterSkill, id);
          if (skill && skill->type == 2 && static_cast<int>(skill->val_c) == number && works(*skill, slot))
            help += (skill->val_a + skill->val_b) / 100;
        }
        return value * help;
      };
      // Passion of 0.8 adds 0.2, but a full one adds 0.5 at once. Values of 100 and 60 at 0.8 make
      // 160 * 1.2 = 192, cut to a whole number in each round.
      double factor = passion[slot] >= 1 ? 0.5 : passion[slot] * 0.25;
      scores[slot] += static_cast<int>((value(param) + value(game.plus_param)) * (1 + factor));
    }
  }

  // The appeal chance: the passion is poured into one gauge, twenty stars do the rest.
  double gauge =
      0.95 * std::accumulate(passion.begin(), passion.end(), 0.0) / static_cast<double>(passion.size());
  for (int star = 0; star < 20; ++star) {
    // Who thinks gets 0 or 1, the idle one 1, the random one 0 to 4. A rank beyond the list adds
    // nothing.
    std::size_t rank = habit_ == Habit::Thoughtful ? any(2) : habit_ == Habit::Idle ? 1 : any(5);
    if (rank < game.apchan_up_value_list.size()) gauge += game.apchan_up_value_list[rank];
  }
  auto* base = find(master().LinkSkill, appeal);
  int rate = 0;
  for (auto& skill : player.link_skills)
    if (skill->id == appeal && base) rate = base->score_value + base->value_up * (skill->lv - 1);
  // With a full gauge, 12'000 points at a rate of 30 bring 3'600 more. Without an appeal the rate
  // is still 0, and so is the result.
  return {scores, gauge >= 1 ? std::accumulate(scores.begin(), scores.end(), 0) * rate / 100 : 0};
}

}  // namespace server
