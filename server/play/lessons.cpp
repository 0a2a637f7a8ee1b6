/*
 * Works out what a lesson brings each idol, from the training rules, her form, her photos, items
 * and events, and turns the state of a chapter into the records that the screens show. A day's
 * lesson type is settled first, by drawLesson where it is left to chance, and read through
 * lessonOf from then on. Chapter::lesson then computes the gains without changing anything, and
 * Chapter::score can add them to the unit's abilities to foretell the stage. The shown percentages
 * come from the same bonuses and photo skills as the gains, so the two have to be changed
 * together.
 */
#include "server/dice.h"
#include "server/play/chapter.h"

// What lessons bring, and how the screens show a chapter.

namespace server {
namespace {

const TrainingRules& training() { return rules<TrainingRules>(); }

// A chapter without an entry gets the shared empty list. It is static because the function returns
// a reference, which must outlive the call.
template <class T>
const Records<T>& ofChapter(const Records<TrainingRules::OfChapter<T>>& all, int chapter) {
  static const Records<T> none;
  auto* found = find(all, chapter);
  return found ? found->list : none;
}

// Parameter 0 asks for a lesson of whatever kind. An unknown lesson, such as one not drawn yet,
// trains nothing, not even for 0.
bool trains(int lesson, int param) {
  auto* type = lessonType(lesson);
  return type && (param == 0 || (param < static_cast<int>(type->para.size()) && type->para[param] > 0));
}

// A skill that a photo's level has opened: lessons of the parameter bring so much more.
struct PhotoSkill {
  int id = 0, param = 0, percent = 0;
};
// Empty if the player doesn't hold the photo or no rule fits its rarity. The first skill belongs
// to the photo's first attribute and later ones to its last: with attributes {2, 5} they help
// parameters 2 and 5, with a single attribute both help the same.
std::vector<PhotoSkill> skillsOf(const Player& player, int id) {
  std::vector<PhotoSkill> open;
  auto* card = player.card(id);
  auto* photo = find(master().Card, id);
  if (!card || !photo || photo->attr.empty()) return open;
  auto rule = std::ranges::find(training().photos, photo->rarity, [](auto& rule) { return rule->rarity; });
  if (rule == training().photos.end()) return open;
  auto& percent = (*rule)->percent;
  // Stops at the shorter list, so a skill without a percentage is left out.
  for (std::size_t i = 0; i < std::min(percent.size(), photo->skill_list.size()); ++i)
    if (card->lv >= photo->skill_list[i]->card_lv)
      open.push_back(
          {photo->skill_list[i]->id, i == 0 ? photo->attr.front() : photo->attr.back(), percent[i]});
  return open;
}

}  // namespace

// ---------------------------------------------------------------- lessons

int Chapter::lessonOf(const Day& day) const {
  // For a day left to chance, 0 means that nothing has been drawn yet.
  if (day.draw.empty()) return day.lesson;
  auto drawn = std::ranges::find(state.drawn, day.id, [](auto& drawn) { return drawn->k; });
  return drawn == state.drawn.end() ? 0 : (*drawn)->v;
}

// Does nothing once a lesson is set, so calling it again can't change the draw. An entry of 0 in
// the list would be taken for undrawn and rolled again.
void Chapter::drawLesson(const Day& day) {
  if (day.draw.empty() || lessonOf(day)) return;
  int place = roll(static_cast<int>(day.draw.size()));
  state.drawn.push_back(copyOf(Util::SvKV_IntInt{day.id, day.draw[place]}));
}

Chapter::Lesson Chapter::lesson(const Day& day, const Member& member) const {
  const int kind = lessonOf(day);
  auto* type = lessonType(kind);
  // The arrays are indexed by parameter from 1, hence one more entry than there are parameters.
  Lesson lesson{member.chara, Array<int>(kParams + 1), Array<int>(kParams + 1)};
  lesson.cards.clear();
  if (!type) return lesson;

  // Bonuses are added up, not multiplied: 100 plus 10 from an item and 5 from a photo make 115.
  Array<int> percent(kParams + 1, 100 + bonus(&TrainingRules::Help::lesson) + eventBonus(&Event::lesson) +
                                      training().form.at(member.condition));
  if (auto* idol = find(master().Character, member.chara))
    percent.at(idol->like_param) += training().favourite;
  for (int id : member.card) {
    // The chapter keeps the ids of its photos; one that the player no longer holds brings nothing.
    if (!player_.card(id)) continue;
    auto effect = copyOf(Adv::SvAdvCardEffect{.card_id = id});
    effect->skill_id.clear();
    for (auto& skill : skillsOf(player_, id)) {
      if (!trains(kind, skill.param)) continue;
      percent[skill.param] += skill.percent;
      effect->skill_id.push_back(skill.id);
      effect->tgt = {member.chara};
    }
    // Listed even if none of its skills fits this lesson; its skill list is then empty.
    lesson.cards.push_back(effect);
  }
  int strongest = 0;
  for (int param = 1; param <= kParams && param < static_cast<int>(type->para.size()); ++param) {
    int base = training().lesson * 100 + training().learn * member.start[param];  // percent of a point
    // With a base of 2000 (20 points in percent), a weight of 1 and 115 percent this gives 2000 *
    // 115 / 10000 = 23 points. Dividing once at the end keeps the rounding loss small.
    int points = type->para[param] * base * percent[param] / 10000;
    lesson.gain[param] = day.pair ? points * (100 + training().pair) / 100 : points;
    lesson.partnerGain[param] = day.pair ? points * training().partner / 100 : 0;
    // On equal gains the lower parameter stays. If nothing is gained it remains 0, which stands
    // for no skill.
    if (lesson.gain[param] > lesson.gain[strongest]) strongest = param;
  }
  // The count is of lessons before this one: with skill_lessons at 3, somebody who has had two
  // gets a skill now. A lesson in a pair brings one regardless.
  if (day.pair || (member.lessons + 1) % training().skill_lessons == 0) lesson.skill = strongest;
  return lesson;
}

void Chapter::rest(const Day& day, int learner) {
  for (auto& member : state.unit) {
    if (!member->chara) continue;
    // The partner of a pair tires like the learner. On a day without a lesson everybody rests.
    bool learned = day.hasLesson() && (member->chara == learner || member->chara == day.pair);
    // Rest leads up to normal form and no further, but the larger of the two is the limit, so that
    // somebody in better form isn't pulled down to normal.
    int normal = std::max(member->condition, GameDef::MINIGAME_CHARA_CONDITION_NORMAL);
    member->condition = learned ? std::max(member->condition - training().tired, 0)
                                : std::min(member->condition + training().rest, normal);
  }
}

int Chapter::experience(const Member& member, int param) const {
  auto* game = stage();
  // Experience for the stage goes just to the parameters that count there, and depends on the rank
  // reached.
  bool isPlayed = game && (param == game->plus_param || contains(game->im_param, param));
  return learned(member, param) * training().exp + (isPlayed ? training().stage_exp.at(rank()) : 0);
}

namespace {
// How often a parameter counts on stage: in its parts of the program, and in all of them as the additional
// one.
int parts(const Minigame::SvMinigameBase& game, int param) {
  return static_cast<int>(std::ranges::count(game.program_param_list, param));
}
}  // namespace

// Without a lesson this is the score of the unit as it stands. The gains are added to the ability
// before it is turned into points, for the learner and her partner alike.
int Chapter::score(const Day* day, const Lesson* lesson) const {
  auto* game = stage();
  if (!game) return 0;
  int sum = 0;
  for (auto& member : state.unit) {
    if (!member->chara) continue;
    for (int param = 1; param <= kParams; ++param) {
      int ability = member->ability[param];
      if (lesson && member->chara == lesson->chara) ability += lesson->gain[param];
      if (lesson && day && member->chara == day->pair) ability += lesson->partnerGain[param];
      // With a program of {1, 1, 2} and 2 as the additional parameter, 1 counts twice and 2 counts
      // 1 + 3 = 4 times.
      int times = parts(*game, param) +
                  (param == game->plus_param ? static_cast<int>(game->program_param_list.size()) : 0);
      sum += stagePoints(ability) * times;
    }
  }
  return sum;
}

// ---------------------------------------------------------------- what the screens show of it

std::shared_ptr<Adv::SvAdvMinigameBorder> Chapter::border() const {
  auto* game = stage();
  if (!game) return nullptr;
  auto border = std::make_shared<Adv::SvAdvMinigameBorder>();
  border->minigame_id = game->id;
  for (int param = 1; param <= kParams; ++param) {
    int sum = 0;
    for (auto& member : state.unit)
      if (member->chara) sum += stagePoints(member->ability[param]);
    // All entries and plus_score together make the same sum as score without a lesson, so both
    // must weigh the parameters alike.
    if (parts(*game, param) > 0)
      border->score.push_back(copyOf(Util::SvKV_IntInt{param, sum * parts(*game, param)}));
    if (param == game->plus_param)
      border->plus_score = sum * static_cast<int>(game->program_param_list.size());
  }
  border->border_c = game->border_c;
  border->border_b = game->border_b;
  border->border_a = game->border_a;
  border->border_s = game->border_s;
  border->max_clear_rank = log.rank;
  for (auto& mission : ofChapter(training().missions, base.id)) {
    if (!mission->rank) continue;
    border->is_mission = true;
    // The rank is the index here and has to lie between 0 and 5: 2 is border C and 5 is border S.
    // If several missions ask for a rank, the last one sets the goal.
    border->goal_score =
        std::array{0, 0, game->border_c, game->border_b, game->border_a, game->border_s}[mission->rank];
  }
  // A score below zero is shown as 0.
  border->play_score = std::max(state.score, 0);
  return border;
}

Records<Adv::SvAdvConditionInfo> Chapter::missions() const {
  Records<Adv::SvAdvConditionInfo> all(0);
  for (auto& mission : ofChapter(training().missions, base.id)) {
    int done = 0;
    if (mission->rank) done = rank() >= mission->rank;
    if (mission->day) done = isPassed(mission->day);
    // Lessons are counted per learner, so a day on which two learned counts twice, unless the
    // mission names one idol. lessonOf makes drawn lessons count by what was drawn.
    for (auto& read : state.read) {
      if (mission->choice) done += contains(read->cho, mission->choice);
      if (!mission->lessons || !trains(lessonOf(day(read->index)), mission->param)) continue;
      for (int chara : read->lsn) done += mission->chara == 0 || chara == mission->chara;
    }
    auto info = std::make_shared<Adv::SvAdvConditionInfo>();
    std::size_t index = all.size();
    info->complete = std::max(mission->lessons, 1);
    // Earlier progress is found by position, so the order of a chapter's missions has to stay as
    // it is. With 2 from before, 3 now and 4 asked for, the progress shown is 4.
    info->old_progress = index < log.missions.size() ? log.missions[index] : 0;
    info->progress = std::min(info->old_progress + done, info->complete);
    info->is_get = index < log.taken.size() && log.taken[index];
    all.push_back(info);
  }
  return all;
}

Records<Adv::SvAdvChara> Chapter::unit() const {
  Records<Adv::SvAdvChara> unit(0);
  for (std::size_t place = 0; place < state.unit.size(); ++place) {
    auto& member = *state.unit[place];
    auto shown = std::make_shared<Adv::SvAdvChara>();
    unit.push_back(shown);
    // An empty place shows the idols who could take it; the rest of its record stays unfilled.
    shown->chara = member.chara ? Array<int>{member.chara} : base.chara_column.at(place);
    shown->cond = member.condition;
    shown->is_entry = stage() != nullptr;
    if (!member.chara) continue;
    shown->param = member.ability;
    shown->card = member.card;

    // How far she will have come when the chapter ends.
    Player after;
    // The training is tried out on a player made for this alone, so that the real one gains
    // nothing from looking at the screen.
    after.charas.push_back(copyOf(*player_.chara(member.chara)));
    for (auto* list : {&shown->b_lv, &shown->b_exp, &shown->a_lv, &shown->a_exp}) list->push_back(0);
    for (int param = 1; param <= kParams; ++param) {
      auto& own = after.charas[0]->param[param - 1];
      // The copied idol still shares her parameter records with the real player. Each has to be
      // copied before train is called, or the real record would change.
      own = copyOf(*own);
      auto show = [&](Array<int>& lv, Array<int>& exp) {
        lv.push_back(own->lv);
        // Experience is shown as a percentage of the level: 250 of 400 gives 62. The factor is a
        // long long so that the product can't overflow an int, and a maximum of 0 gives 0 instead
        // of a division by zero.
        exp.push_back(own->max_exp > 0 ? static_cast<int>(own->exp * 100LL / own->max_exp) : 0);
      };
      show(shown->b_lv, shown->b_exp);
      after.train(member.chara, param, experience(member, param));
      show(shown->a_lv, shown->a_exp);
    }
  }
  return unit;
}

std::shared_ptr<Adv::SvAdvBoostInfo> Chapter::boost() const {
  auto boost = std::make_shared<Adv::SvAdvBoostInfo>();
  boost->item = Array<int>(state.items.begin(), state.items.end());
  boost->card_skill.clear();
  boost->e_ability.clear();
  for (auto [type, what] : {std::pair(GameDef::EVENT_ABILITY_TYPE_SCORE, &Event::score),
                            {GameDef::EVENT_ABILITY_TYPE_LESSON, &Event::lesson},
                            {GameDef::EVENT_ABILITY_TYPE_POINT, &Event::percent}})
    if (int percent = eventBonus(what)) boost->e_ability.push_back(copyOf(Util::SvKV_IntInt{type, percent}));
  boost->cparam.clear();
  for (auto& member : state.unit) {
    if (!member->chara) continue;
    Array<int> all(kParams + 1, bonus(&TrainingRules::Help::lesson) + eventBonus(&Event::lesson));
    // Index 0 is no parameter; left filled, it would show a bonus for nothing.
    all[0] = 0;
    for (int id : member->card)
      for (auto& skill : skillsOf(player_, id)) {
        // All open skills count here, whatever lesson comes next, while Chapter::lesson takes just
        // those that fit the day.
        all[skill.param] += skill.percent;
        boost->card_skill.push_back(copyOf(Card::SvCardSkillKey{.cid = id, .sid = skill.id}));
      }
    if (std::ranges::any_of(all, [](int percent) { return percent > 0; }))
      boost->cparam.push_back(copyOf(Adv::SvAdvBoostCharaInfo{member->chara, all}));
  }
  boost->total.clear();
  using Type = QRVFW::Server::ChapterBoostTypeDef;
  for (auto [type, percent] : {std::pair(Type::ITEM_DROP_RATE, bonus(&TrainingRules::Help::drop)),
                               {Type::STORY_POINT, bonus(&TrainingRules::Help::story)},
                               {Type::EVENT_POINT, eventBonus(&Event::percent)}})
    if (percent > 0) boost->total.push_back(copyOf(Util::SvKV_IntInt{type, percent}));
  return boost;
}

// These are the values that the switches in scripts ask for. A day's first choice goes under its
// number, so choice 21 on day 2 becomes choice2 = 21; days without a choice are left out, and
// before is 0 when there was no earlier day.
Records<Util::SvKV_StrStr> Chapter::switches(const Day* before) const {
  Records<Util::SvKV_StrStr> all(0);
  auto add = [&](std::string name, int value) {
    all.push_back(copyOf(Util::SvKV_StrStr{std::move(name), std::to_string(value)}));
  };
  add("rank", rank());
  add("before", before ? before->id : 0);
  for (auto& read : state.read)
    if (!read->cho.empty()) add("choice" + std::to_string(read->index), read->cho[0]);
  return all;
}

}  // namespace server
