/*
 * Joins the server's lesson data with the player's idols and photos into the list of candidates,
 * and finds the one to recommend. MakeCandidates gathers for each idol her gains, photos, part in
 * the game, deck and condition. Recommended then needs only the score, the skill count and the
 * exclusion from that list. Null entries, and idols or photos for which no record of the player's
 * is found, are left out without a report.
 */
#include "game/lesson/candidates.h"

#include <algorithm>

#include "platform/values/format.h"

namespace Vexa::Scenes::Drama::Lesson {

using ::HttpRequest::Adv::SvAdvLesson;
using ::HttpRequest::Adv::SvAdvLessonCharaSelect;

platform::Shared<const ::HttpRequest::Card::SvCardSkillBase> CardAndSkill::skill(int id) const {
  for (auto& skill : CardData->base_data->skill_list)
    if (skill && skill->id == id) return skill;
  return {};
}

std::optional<std::string> ChoiceCharaData::GetPairBonusRate() const {
  // No entry means no pair bonus, which is not the same as an entry with empty text.
  auto rate = otherEffect.find(PAIR_BONUS);
  return rate == otherEffect.end() ? std::nullopt : std::optional(rate->second);
}

int ChoiceCharaData::ActiveSkillCount() const {
  // Skills are counted, not photos: two photos with 2 and 1 working skills give 3.
  std::size_t count = 0;
  for (auto& card : CardAndSkillList) count += card.SkillIdList.size();
  return static_cast<int>(count);
}

std::string GetCastName(const Minigame& minigame, int slot) {
  if (!minigame) return {};
  // Slot 0 is cast1 and slot 4 is cast5; any other slot gives an empty name.
  const std::string* casts[] = {&minigame->cast1, &minigame->cast2, &minigame->cast3, &minigame->cast4,
                                &minigame->cast5};
  return slot >= 0 && slot < static_cast<int>(std::size(casts)) ? *casts[slot] : std::string();
}

namespace {

// Photos that the player doesn't have don't count.
std::vector<CardAndSkill> cardsOf(const SvAdvLessonCharaSelect& select, const SvAdvLesson& lesson) {
  auto isCandidate = [&](int id) {
    return std::ranges::any_of(lesson.chara_list,
                               [id](auto& other) { return other && other->chara_id == id; });
  };
  std::vector<CardAndSkill> cards;
  for (auto& effect : select.card_list) {
    auto owned = effect ? CardData::getByBaseId(effect->card_id) : nullptr;
    if (!owned) continue;
    CardAndSkill card{owned, {effect->skill_id.begin(), effect->skill_id.end()}, {}};
    // Targets outside this lesson are dropped. The photo still counts when none remain.
    std::ranges::copy_if(effect->tgt, std::back_inserter(card.tgtIdolList), isCandidate);
    cards.push_back(std::move(card));
  }
  return cards;
}

}  // namespace

std::vector<ChoiceCharaData> MakeCandidates(
    const SvAdvLesson& lesson, const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvChara>& unit,
    const Minigame& minigame) {
  std::vector<ChoiceCharaData> candidates;
  // These are the server's places in the order of display: 0 in the middle, 2 and 1 beside it, 4
  // and 3 at the ends. A lesson with three entries gives 2, 0, 1.
  for (int slot : {4, 2, 0, 1, 3}) {
    auto place = static_cast<std::size_t>(slot);
    auto select = place < lesson.chara_list.size() ? lesson.chara_list[place] : nullptr;
    auto idol = select ? CharaData::getByCharaId(select->chara_id) : nullptr;
    // A skipped slot leaves no gap, so a place in the result is not a slot number.
    if (!idol) continue;
    ChoiceCharaData data;
    data.CharaId = select->chara_id;
    data.CharaData = idol;
    data.svAdvCharaSelect = select;
    // The index is the parameter's number, so 0 is skipped: {0, 5, 0, 3} gives 5 for parameter 1
    // and 3 for parameter 3.
    for (std::size_t param = 1; param < select->up_param.size(); ++param)
      if (select->up_param[param] > 0)
        data.UpParam.push_back({static_cast<int>(param), select->up_param[param]});
    data.CardAndSkillList = cardsOf(*select, lesson);
    for (auto& effect : select->sp_disp)
      if (effect) data.otherEffect[effect->k] = effect->v;
    data.OtherUpIdols.assign(select->up_chara.begin(), select->up_chara.end());
    data.up_score = select->score;
    // Must follow the filling of CardAndSkillList, from which it is counted.
    data.skill_count = data.ActiveSkillCount();
    // The parts go by the server's slot, not by the place in the shown order.
    data.cast_name = GetCastName(minigame, slot);
    // Only the first id in a member's chara is compared. If no member matches, the deck stays
    // empty and the condition NO_CONDITION; if several do, the last one counts.
    for (auto& member : unit)
      if (member && !member->chara.empty() && member->chara.front() == data.CharaId) {
        data.deckList.assign(member->card.begin(), member->card.end());
        data.condition = member->cond;
      }
    candidates.push_back(std::move(data));
  }
  return candidates;
}

int Recommended(const std::vector<ChoiceCharaData>& candidates) {
  const ChoiceCharaData* best = nullptr;
  for (auto& idol : candidates) {
    if (idol.isExclusion()) continue;
    // The higher score wins, and at equal scores the larger number of skills: 50 with 2 skills
    // beats 50 with 1. On a full tie the earlier one stays.
    if (!best || idol.up_score > best->up_score ||
        (idol.up_score == best->up_score && idol.skill_count > best->skill_count))
      best = &idol;
  }
  // best points into the vector, so the difference is its index. It is still null when the list is
  // empty or everyone is excluded.
  return best ? static_cast<int>(best - candidates.data()) : -1;
}

platform::Color UnitColor(const ::HttpRequest::Chara::SvCharaBase& idol) {
  platform::Color color;
  // The first letter of the alias names the colour: "b1" gives "unit_b".
  fromText(color, "unit_" + idol.alias.substr(0, 1));
  return color;
}

std::string ParameterText(int param, const std::string& text) {
  // The number is padded to two digits, so 3 asks for ui_icon_txt_parameter03.
  return platform::format("[cus icon=ui_icon_txt_parameter{0:00}]", param) + text;
}

}  // namespace Vexa::Scenes::Drama::Lesson
