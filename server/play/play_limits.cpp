#include "server/play/stage.h"

// What a play can bring at most, so that nobody wins without playing.

namespace server {
namespace {

// How many parts of the program one and the same skill can be in effect for at once.
int overlap(const Chara::SvCharaSkillBase& skill, int parts) {
  return skill.fire_count > 0 ? std::min<int>(skill.fire_count, parts) : parts;
}

struct Help {
  double rate = 1;    // of all parameters
  double points = 0;  // for each part
};

// The skills that idols in the deck may use for one of them.
Help skillsFor(const Player& player, const Performance& play, std::size_t slot, int parts) {
  Help help;
  for (std::size_t owner = 0; owner < play.skills.size(); ++owner)
    for (int id : play.skills[owner]) {
      auto* base = find(master().CharacterSkill, id);
      if (!base || (owner != slot && base->fire_target == 1)) continue;
      int lv = base->max_lv;  // in a chapter she may just have learned it
      for (auto& skill : player.skills)
        if (skill->id == id && skill->chara_id == play.charas[owner]) lv = std::max(lv, skill->lv);
      double value = (base->val_a + base->val_b * lv) * overlap(*base, parts);
      if (base->type == 8)
        help.points += value;
      else
        help.rate += value / 100;
    }
  return help;
}

// Percent of the score.
int appealRate(const Player& player, int id) {
  auto* base = find(master().LinkSkill, id);
  auto skill = std::ranges::find(player.link_skills, id, [](auto& skill) { return skill->id; });
  if (!base || skill == player.link_skills.end()) return 0;
  return base->score_value + base->value_up * ((*skill)->lv - 1);
}

}  // namespace

bool isPossible(const Player& player, Progress& progress, const Array<int>& scores, int appealScore) {
  const StageRules& rule = rules<StageRules>();
  const Performance& play = progress.performance;
  const Minigame::SvMinigameBase& game = gameOf(play.id);
  std::int64_t seconds = game.timing_sec_list.empty() ? rule.seconds : game.timing_sec_list.back();
  std::int64_t passed = now() - play.begun;  // less than nothing when the clock was put right meanwhile
  if (passed >= 0 && passed < seconds * 1000 / rule.speed) return false;

  double boost = 1;
  for (std::int64_t id : play.items)
    for (auto& stack : player.items)
      if (auto* item = stack->uniq_id == id ? find(master().ItemMgmBoost, stack->id) : nullptr;
          item && item->effect_type == GameDef::ITEM_MGM_BOOST_TYPE_COMMON_SCORE_UP)
        boost += item->value / 100.0;

  constexpr double kFullPassion = 1.5;
  auto casts = server::casts(player, progress, game, play.is_adv);
  int parts = static_cast<int>(game.program_param_list.size());
  double sum = 0;
  for (std::size_t slot = 0; slot < scores.size(); ++slot) {
    auto cast = std::ranges::find(casts, play.charas[slot], [](auto& cast) { return cast->id; });
    if (cast == casts.end() || scores[slot] < 0) return false;
    double points = (*cast)->plus_param_score * parts;
    for (int param : game.program_param_list) points += (*cast)->score.at(param - 1);
    Help help = skillsFor(player, play, slot, parts);
    double most =
        (points * rule.like * help.rate * kFullPassion + help.points * parts) * boost * rule.reach / 100;
    if (scores[slot] > most) return false;
    sum += scores[slot];
  }
  return appealScore >= 0 && appealScore <= sum * appealRate(player, play.link_skill) / 100 + 1;
}

}  // namespace server
