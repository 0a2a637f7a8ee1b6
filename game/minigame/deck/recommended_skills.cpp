/*
 * Chooses skills for the placed idols and overwrites what stood in their places. Candidates are
 * ordered by rarity, then level, then kind of effect, and cut to the number of places; the deck is
 * redrawn once, after the last idol.
 */
#include <functional>

#include "game/data/context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {
namespace {

int rarityOf(const Skill& skill) {
  auto base = Context::data().basedata()->GetCharaSkillBase(skill->id);
  return base ? base->rarity : 0;
}

// What a skill does, the most useful first.
int usefulness(const Skill& skill) {
  static constexpr std::initializer_list<int> kGroups[] = {{2, 3, 4}, {5, 10}, {8, 9}, {1, 7}};
  auto base = Context::data().basedata()->GetCharaSkillBase(skill->id);
  // Ends as the index of the group that holds the type: type 8 gives 2, and an unlisted type or
  // unknown skill gives 4, behind the rest.
  int group = 0;
  for (auto& types : kGroups) {
    if (base && std::ranges::count(types, base->type) > 0) break;
    ++group;
  }
  return group;
}

}  // namespace

Skills RecommendedSkills(Skills skills, int places) {
  if (static_cast<int>(skills.size()) <= places) return skills;
  // Negated so that ascending order puts high values first: rarity 3 at level 5 comes before
  // rarity 3 at level 2.
  auto rank = [](const Skill& skill) { return std::tuple(-rarityOf(skill), -skill->lv, usefulness(skill)); };
  std::ranges::stable_sort(skills, std::less<>(), rank);
  skills.resize(std::max(places, 0));
  return skills;
}

// Places that nothing is left for get empty: no skill may stand in two of them.
void SkillSelect::SetRecommendSkill() {
  auto& deck = *root->DeckManager;
  for (auto& idol : deck.SelectCharaList) {
    if (idol.charId < 1) break;
    const Skills& usable = deck.AvailableSkillList[idol.charId];
    // An idol without usable skills keeps its places as they are.
    if (usable.empty()) continue;
    Skills best = RecommendedSkills(usable, deck.SkillMax);
    for (auto& place : idol.setSkillList) {
      auto index = static_cast<std::size_t>(&place - idol.setSkillList.data());
      place = index < best.size() ? best[index] : Skill(std::make_shared<HttpRequest::Chara::SvCharaSkill>());
    }
  }
  deck.showSkills();
  OnSetCurrentCharData();
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
