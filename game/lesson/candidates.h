#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/api/play/event_start.h"
#include "game/api/records/minigame_master.h"
#include "game/data/card_data.h"
#include "game/data/chara_data.h"

// Who can be chosen for a lesson, as its screens see them.

namespace Vexa::Scenes::Drama::Lesson {

// A photo that counts in the lesson.
struct CardAndSkill {
  ::CardData::Ref CardData;
  std::vector<int> SkillIdList;  // of its skills, those that work
  std::vector<int> tgtIdolList;  // the candidates whom they reach

  // What the master data tells about one of its skills; null for an unknown one.
  platform::Shared<const ::HttpRequest::Card::SvCardSkillBase> skill(int id) const;
};

struct CharaParam {
  int type = 0, value = 0;  // the parameter's number, 1 to 6, and what it gains
};

struct ChoiceCharaData {
  using Select = platform::Shared<::HttpRequest::Adv::SvAdvLessonCharaSelect>;
  enum Effect { CHARA_SKILL = 1, PAIR_BONUS = 2 };  // keys of otherEffect
  static constexpr int NO_CONDITION = -1;

  int CharaId = 0;
  ::CharaData::Ref CharaData;
  Select svAdvCharaSelect;
  std::vector<CharaParam> UpParam;
  std::vector<CardAndSkill> CardAndSkillList;
  std::map<int, std::string> otherEffect;
  std::vector<int> OtherUpIdols;  // other candidates who learn along with her
  int up_score = 0;               // what the chapter's game will bring then
  int skill_count = 0;
  std::string cast_name;         // her part in that game, or empty
  std::vector<int> deckList;     // her photos in this chapter
  int condition = NO_CONDITION;  // 0 is the worst

  bool IsSkillCutin() const { return skill_count > 0; }
  std::optional<std::string> GetPairBonusRate() const;
  bool IsPairBonus() const { return otherEffect.contains(PAIR_BONUS); }
  bool IsGetCharaSkill() const { return otherEffect.contains(CHARA_SKILL); }
  int ActiveSkillCount() const;
  bool isExclusion() const { return svAdvCharaSelect->exclusion; }
  // The parameter that comes easily to her, when this lesson raises it.
  bool isFavourite(int param) const { return CharaData->base_data->like_param == param; }
};

using Minigame = platform::Shared<const ::HttpRequest::Minigame::SvMinigameBase>;
std::string GetCastName(const Minigame& minigame, int slot);

// In the order in which they are shown: the server's first one stands in the middle.
std::vector<ChoiceCharaData> MakeCandidates(
    const ::HttpRequest::Adv::SvAdvLesson& lesson,
    const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvChara>& unit, const Minigame& minigame);
// The place of the one who brings the chapter's game most; -1 when there is none.
int Recommended(const std::vector<ChoiceCharaData>& candidates);

// Of her unit.
platform::Color UnitColor(const ::HttpRequest::Chara::SvCharaBase& idol);
// Text with the parameter's icon before it.
std::string ParameterText(int param, const std::string& text);

}  // namespace Vexa::Scenes::Drama::Lesson
