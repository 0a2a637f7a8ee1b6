#include "server/play/ability.h"
#include "server/play/stage.h"

// What a play can bring at most, so that nobody wins without playing.

namespace server {
namespace {

// What the skills in the deck can do for one idol, if all of them are in effect.
struct Help {
  std::array<double, kParams + 1> rates;  // of each parameter, by its number
  double points = 0;                      // for each part of the program
};

Help skillsFor(const Records<Minigame::SvMinigameCharaInfo>& casts, const Performance& play,
               std::size_t slot) {
  enum Type { kParameter = 2, kPoints = 8 };
  Help help;
  help.rates.fill(1);
  for (std::size_t owner = 0; owner < play.skills.size(); ++owner)
    for (int id : play.skills[owner]) {
      auto* base = find(master().CharacterSkill, id);
      if (!base || (owner != slot && base->fire_target == 1)) continue;
      int lv = base->max_lv;  // an interrupted chapter has taken it along
      for (auto& cast : casts)
        for (auto& skill : cast->skill_data)
          if (skill->id == id && cast->id == play.charas[owner]) lv = skill->lv;
      double value = base->val_a + base->val_b * lv;
      if (base->type == kPoints) help.points += value;
      if (base->type == kParameter) help.rates.at(static_cast<std::size_t>(base->val_c)) += value / 100;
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
  if (passed >= 0 && passed < rule.opening * 1000 + seconds * 1000 / rule.speed) return false;

  double boost = 1;
  for (std::int64_t id : play.items)
    for (auto& stack : player.items)
      if (auto* item = stack->uniq_id == id ? find(master().ItemMgmBoost, stack->id) : nullptr;
          item && item->effect_type == GameDef::ITEM_MGM_BOOST_TYPE_COMMON_SCORE_UP)
        boost += item->value / 100.0;

  // Full passion adds half of an idol's points, less than that up to a quarter. In a live show it takes a
  // gift, and there is one in each part.
  constexpr double kFull = 0.5, kBelow = 0.25;
  auto casts = server::casts(player, progress, game, play.is_adv);
  const int roles[] = {game.cast_param1, game.cast_param2, game.cast_param3, game.cast_param4,
                       game.cast_param5};
  std::vector<std::vector<double>> parts(game.program_param_list.size());  // the points of each idol
  double extra = 0;
  std::int64_t sum = 0;
  for (std::size_t slot = 0; slot < scores.size(); ++slot) {
    auto cast = std::ranges::find(casts, play.charas[slot], [](auto& cast) { return cast->id; });
    if (cast == casts.end() || scores[slot] < 0) return false;
    Help help = skillsFor(casts, play, slot);
    auto value = [&](int param) {
      double like = slot < std::size(roles) && roles[slot] == param ? rule.like : 1;
      return (*cast)->score.at(param - 1) * like * help.rates.at(param) * boost * rule.reach / 100;
    };
    double own = 0;
    for (std::size_t part = 0; part < parts.size(); ++part) {
      parts[part].push_back(value(game.program_param_list[part]) + value(game.plus_param));
      own += parts[part].back() * (1 + kFull);
    }
    double points = help.points * boost * static_cast<double>(parts.size());
    if (scores[slot] > own + points) return false;
    extra += points;
    sum += scores[slot];
  }
  double most = extra;
  for (std::size_t part = 0; part < parts.size(); ++part) {
    std::ranges::sort(parts[part], std::greater());
    std::size_t full = game.type == GameDef::MINIGAME_TYPE_LIVE ? part + 1 : parts[part].size();
    for (std::size_t i = 0; i < parts[part].size(); ++i)
      most += parts[part][i] * (1 + (i < full ? kFull : kBelow));
  }
  return sum <= most && appealScore >= 0 &&
         appealScore <= static_cast<double>(sum) * appealRate(player, play.link_skill) / 100 + 1;
}

}  // namespace server
