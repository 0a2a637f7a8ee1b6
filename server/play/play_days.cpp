/*
 * Carries a day of the chapter from its choice to its result. Starting a day stores its id in the
 * state and describes its event; asking again describes the same event, and ending it applies
 * choices, lesson, finds and routes before the day joins those passed. After that a surprise may
 * be drawn, an episode or an idol's own show, which goes through the same description and the same
 * end and has to be finished before another day can start. The unit is put together on days with
 * an edit, either saved in between or sent with the end.
 */
#include <set>

#include "game/api/play/chapter_end.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "platform/values/format.h"
#include "server/dice.h"
#include "server/play/chapter.h"
#include "server/play/scripts.h"

// The event of a day: how it begins, and what comes of it.

namespace server {
namespace {

using namespace ::HttpRequest::Adv;

// Null when the chapter has no rules for choices or none for this id; callers take that as a
// choice without effect.
const TrainingRules::Choice* choiceRule(const Chapter& chapter, int id) {
  // The local name hides the function, hence the qualified call.
  auto* rules = find(server::rules<TrainingRules>().choices, chapter.base.id);
  return rules ? find(rules->list, id) : nullptr;
}

// The partner of a lesson joins in anyway.
bool canLearn(const Chapter::Day& day, const Member& member) {
  return member.chara && member.chara != day.pair;
}

std::shared_ptr<SvAdvLesson> lessonOf(const Chapter& chapter, const Chapter::Day& day) {
  if (!day.hasLesson()) return nullptr;
  auto lesson = std::make_shared<SvAdvLesson>();
  lesson->type = chapter.lessonOf(day);
  lesson->pair = day.pair;
  if (auto* type = lessonType(lesson->type)) lesson->start_text = type->name;
  if (auto* group = find(rules<Calendars>().group_list, chapter.base.group)) lesson->bg = group->bg;
  lesson->eboost = chapter.eventBonus(&Event::lesson) > 0;
  // Works out what the lesson would bring for each member, without changing anybody. teach() asks
  // the same chapter.lesson() again when the day ends. The partner is listed too, but marked as
  // excluded.
  for (auto& member : chapter.state.unit) {
    if (!member->chara) continue;
    auto brings = chapter.lesson(day, *member);
    auto candidate = std::make_shared<SvAdvLessonCharaSelect>();
    candidate->chara_id = member->chara;
    candidate->card_list = brings.cards;
    candidate->up_param = brings.gain;
    candidate->score = chapter.score(&day, &brings);
    candidate->up_chara.clear();
    if (day.pair) candidate->up_chara.push_back(day.pair);
    candidate->exclusion = !canLearn(day, *member);
    candidate->sp_disp.clear();
    if (brings.skill) candidate->sp_disp.push_back(copyOf(Util::SvKV_IntStr{1, "アイドルスキル"}));
    if (day.pair)
      candidate->sp_disp.push_back(copyOf(
          Util::SvKV_IntStr{2, platform::format("{0:0.##}", 1 + rules<TrainingRules>().pair / 100.0)}));
    lesson->chara_list.push_back(candidate);
  }
  return lesson;
}

// Only one effect is named: a prize comes before a better condition, even where choose() applies
// both. An empty text means that there is nothing to announce, for instance when the idol isn't in
// the unit, and the caller then leaves the effect out.
std::string effectOf(const Chapter& chapter, const TrainingRules::Choice& rule) {
  if (rule.prize) return "アイテム獲得";
  if (rule.chara == 0) return "全員の調子アップ";
  auto* idol = find(master().Character, rule.chara);
  return idol && chapter.member(idol->id) ? idol->first_name + "の調子アップ" : "";
}

std::shared_ptr<SvAdvDeckEdit> deckEdit(const Player& player, const Chapter& chapter) {
  auto edit = std::make_shared<SvAdvDeckEdit>();
  edit->free_deck = std::make_shared<SvAdvRecommendDeck>();
  edit->ignore_item.clear();
  for (auto& item : master().Item)
    if (item->type == GameDef::ITEM_TYPE_ADV_BOOST && !chapter.pays())
      edit->ignore_item.push_back(copyOf(Util::SvKV_IntStr{item->id, "効果なし"}));
  for (std::size_t place = 0; place < chapter.base.chara_column.size(); ++place) {
    auto column = std::make_shared<SvAdvCharaColumn>();
    column->chara = chapter.base.chara_column[place];
    // As the player chose it the last time. Of an idol with a column of her own only the recommended deck is
    // told; else she plays with her main one.
    column->pre_select = column->pre_deck = -1;
    // The log may be shorter than the columns, so a missing place counts as 0, nobody.
    int last = place < chapter.log.chara.size() ? chapter.log.chara[place] : 0;
    if (std::ranges::find(column->chara, last) != column->chara.end() &&
        (column->chara.size() > 1 || chapter.log.deck.at(place) == -1)) {
      column->pre_select = last;
      column->pre_deck = chapter.log.deck.at(place);
    }
    edit->chara_column.push_back(column);
    // Each idol who can be chosen gets a recommended deck, not only the one picked last time.
    for (int chara : column->chara)
      edit->free_deck->columns.push_back(copyOf(SvAdvRecommendColumn{chara, strongestPhotos(player, chara)}));
  }
  return edit;
}

// What nobody had planned: an episode of a unit, or the show of an idol who can't wait for the stage.
void tellSurprise(const Player& player, const Chapter& chapter, SvAdvChapterEvent& event) {
  const Training& state = chapter.state;
  event.sudden = true;
  event.script_type = GameDef::SCRIPT_TYPE_PLUS;
  if (state.ownShow) {
    event.text = "アイドルアクション";
    event.sub_text = find(master().Minigame, state.ownShow)->name;
    // 0 once the show has been played, so that it can't be started again from this event.
    event.minigame_id = state.isPlayed ? 0 : state.ownShow;
    event.script_id = chapter.base.group;
    event.script_index = 1;
    return;
  }
  event.text = "ボーナスエピソード";
  event.sub_text = find(master().Unit, state.surprise)->name;
  event.script_id = state.surprise;
  // One after the other, so that unread ones come first.
  event.script_index = player.noted("bonus", Range::Total, state.surprise) % kBonusEpisodes + 1;
}

// The event under way.
ChapterEventStartResponse tell(const Player& player, const Chapter& chapter) {
  ChapterEventStartResponse reply;
  reply.switch_param = chapter.switches(chapter.last());
  reply.mission_info = chapter.missions();
  reply.mgm_border = chapter.border();
  auto event = reply.data = std::make_shared<SvAdvChapterEvent>();
  event->boost = chapter.boost();
  event->read = std::make_shared<SvAdvReadBlock>();
  // Leaves early, since a surprise belongs to no day and all that follows needs one.
  if (chapter.state.isSurprised()) {
    tellSurprise(player, chapter, *event);
    return reply;
  }
  auto& day = chapter.day(chapter.state.day);
  event->text = day.edit ? "メンバープロデュース" : chapter.dateOf(day);
  event->sub_text = day.sub_text;
  event->block_icon = chapter.icon(day);
  event->lesson = lessonOf(chapter, day);
  // A score below 0 stands for a show not yet played.
  event->minigame_id = chapter.state.score < 0 ? day.minigame_id : 0;  // nobody plays it twice
  event->script_type = GameDef::SCRIPT_TYPE_CHAPTER;
  event->script_id = chapter.base.id;
  event->script_index = day.id;
  // What the album knows from earlier runs, not what was read in this one.
  for (auto& read : chapter.log.read)
    if (read->index == day.id) event->read = copyOf(*read);
  event->choice.clear();
  for (auto& offered : choicesOf(readScript(event->script_type, event->script_id, event->script_index))) {
    auto choice = copyOf(SvAdvChoice{.choice_id = offered.id});
    choice->effect_list.clear();
    if (auto* rule = choiceRule(chapter, offered.id))
      if (std::string effect = effectOf(chapter, *rule); !effect.empty())
        choice->effect_list.push_back(effect);
    choice->add_eff = !choice->effect_list.empty();
    event->choice.push_back(choice);
  }
  if (day.edit) reply.deck_edit = deckEdit(player, chapter);
  return reply;
}

const PlayAnswer<ChapterEventStartRequest> kStart([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  auto& day = chapter.day(asked.block_id);
  // The day already begun may be asked for again, for example after a break: it skips the checks
  // and is told once more. The lesson is drawn only at the first start, so asking again can't
  // bring another one.
  if (chapter.state.day != day.id) {
    if (chapter.state.day || chapter.state.isSurprised())
      throw Refused{Code::ERR_CHAPTER_EVENT_NOT_END, "前の日がまだ終わっていません。"};
    if (chapter.isLocked(day)) throw Refused{Code::ERR_CHAPTER_INVALID_CONDITION, "アイテムが必要です。"};
    if (chapter.stateOf(day) != GameDef::CHAPTER_BLOCK_STATE_ALLOWED)
      throw Refused{Code::ERR_CHAPTER_INVALID_START_ID, "この日は選べません。"};
    chapter.state.day = day.id;
    chapter.drawLesson(day);
  }
  return tell(player, chapter);
});

const PlayAnswer<ChapterEventInfoRequest> kInfo([](const auto&, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  if (!chapter.state.day && !chapter.state.isSurprised())
    throw Refused{Code::ERR_CHAPTER_EVENT_NOT_START, "始まっている日がありません。"};
  return tell(player, chapter);
});

// ---------------------------------------------------------------- the unit

// The unit as the player put it together. `cards` are those of each place, where they are told.
void produce(const Player& player, Chapter& chapter, const Array<int>& charas, const Array<int>& decks,
             std::initializer_list<const Array<int>*> cards = {}) {
  auto& columns = chapter.base.chara_column;
  if (charas.size() > columns.size()) throw Refused{Code::ILLEGAL_ARGUMENT, "メンバーが多すぎます。"};
  std::set<int> chosen;
  for (std::size_t place = 0; place < charas.size(); ++place) {
    int chara = charas[place], deck = place < decks.size() ? decks[place] : -1;
    if (chara <= 0) {
      // A column with a single idol can't be left empty, so there the request is passed over.
      if (columns[place].size() > 1) *chapter.state.unit[place] = {};
      continue;
    }
    // The idol has to belong to the column and may be named only once in the request.
    if (std::ranges::find(columns[place], chara) == columns[place].end() || !chosen.insert(chara).second)
      throw Refused{Code::ILLEGAL_ARGUMENT, "このアイドルは編成できません。"};
    Array<int> photos = deck < 0 ? strongestPhotos(player, chara) : chapter.ownDeck(chara, deck);
    if (place < cards.size() && !cards.begin()[place]->empty()) photos = *cards.begin()[place];
    if (static_cast<int>(photos.size()) > player.user.deck_card)
      throw Refused{Code::ERR_CHAPTER_OVER_SIZE_IN_DECK, "フォトが多すぎます。"};
    // 0 is an empty slot and may repeat. Any other photo must be the player's and may stand only
    // once in this deck.
    for (int id : photos)
      if (id != 0 && (!player.card(id) || std::ranges::count(photos, id) > 1))
        throw Refused{Code::ILLEGAL_ARGUMENT, "このフォトは編成できません。"};
    // Whoever stood elsewhere before moves here.
    for (auto& other : chapter.state.unit)
      if (other != chapter.state.unit[place] && other->chara == chara) *other = {};
    chapter.form(place, chara, deck, photos);
  }
}

// Writes both lists side by side, one entry for each place, empty ones included. deckEdit() reads
// them by place to offer the same choice next time.
void keep(Chapter& chapter) {
  chapter.log.chara.clear();
  chapter.log.deck.clear();
  for (auto& member : chapter.state.unit) {
    chapter.log.chara.push_back(member->chara);
    chapter.log.deck.push_back(member->deck);
  }
}

const PlayAnswer<ChapterSaveDeckRequest> kSave([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  // Only while a day with an edit is under way. The day stays open; its end may send the unit once
  // more.
  if (!chapter.state.day || !chapter.day(chapter.state.day).edit)
    throw Refused{Code::ERR_CHAPTER_EVENT_NOT_START, "いまはメンバーを変えられません。"};
  produce(player, chapter, asked.chara, asked.deck);
  keep(chapter);
  return ChapterSaveDeckResponse();
});

// ---------------------------------------------------------------- the end of a day

void raiseCondition(Chapter& chapter, int chara, ChapterEventEndResponse& reply) {
  for (auto& member : chapter.state.unit) {
    if (!member->chara || (chara != 0 && member->chara != chara)) continue;
    int old = member->condition;
    member->condition = std::min(old + 1, GameDef::MINIGAME_CHARA_CONDITION_BEST);
    reply.cond_list.push_back(copyOf(SvAdvMgmConditionUp{member->chara, old, member->condition}));
  }
}

void choose(Player& player, Chapter& chapter, const Array<int>& ids, SvAdvReadBlock& read,
            ChapterEventEndResponse& reply) {
  auto offered = choicesOf(readScript(read.type, read.id, read.index));
  for (int id : ids) {
    // -1 stands for no choice and is passed over before the check against the script.
    if (id == -1) continue;
    if (std::ranges::find(offered, id, &ScriptChoice::id) == offered.end())
      throw Refused{Code::ERR_CHAPTER_INVALID_CHOICE, "この選択肢は選べません。"};
    // Kept in the order given; the end of the day works out the routes from this list.
    read.cho.push_back(id);
    auto* rule = choiceRule(chapter, id);
    if (rule && rule->prize) player.give(*reply.reward, *rule->prize, AddCauseDef::ADV_CHOICE);
    // A negative idol in the rule means that no condition changes, 0 raises all.
    if (rule && rule->chara >= 0) raiseCondition(chapter, rule->chara, reply);
  }
}

void learnSkill(Member& member, const Chapter::Lesson& lesson, bool isPair, ChapterEventEndResponse& reply) {
  // Everybody can learn two for each parameter. A lesson with a partner brings the one that helps all on
  // stage.
  constexpr int kOwnSkills = 100, kSharedSkills = 110;
  // A lesson with skill 3 gives 103, or 113 when it has a partner. If there is no such skill,
  // nothing is learned.
  int id = (isPair ? kSharedSkills : kOwnSkills) + lesson.skill;
  auto* base = find(master().CharacterSkill, id);
  if (!base) return;
  auto known = std::ranges::find(member.skills, id, [](auto& skill) { return skill->id; });
  auto get = std::make_shared<Chara::SvCharaSkillGet>();
  if (known == member.skills.end()) {
    auto skill = std::make_shared<Chara::SvCharaSkill>();
    skill->id = id;
    skill->chara_id = member.chara;
    skill->max_lv = base->max_lv;
    member.skills.push_back(skill);
    // The iterator has to be taken anew, as push_back may have moved the list.
    known = member.skills.end() - 1;
  }
  // Read before the level rises by one, up to the skill's maximum; a skill just added goes through
  // the same step.
  get->old_lv = (*known)->lv;
  (*known)->lv = std::min((*known)->lv + 1, base->max_lv);
  get->skill = copyOf(**known);
  reply.reward->adv_chara_skill.push_back(get);
  for (auto& pack : master().CharacterSkillPack) {
    if (pack->chara != member.chara || pack->skill != id) continue;
    auto target = copyOf(SvAdvCharaSkillTarget{pack->id, Array<int>(0)});
    // Names the photos of the lesson that carry a skill, for the pack that belongs to this idol
    // and this skill.
    for (auto& effect : lesson.cards)
      if (!effect->skill_id.empty()) target->card_id.push_back(effect->card_id);
    reply.reward->chara_skill_tgt.push_back(target);
  }
}

void teach(Chapter& chapter, const Chapter::Day& day, int chara, SvAdvReadBlock& read,
           ChapterEventEndResponse& reply) {
  Member* member = chapter.member(chara);
  if (!member || !canLearn(day, *member))
    throw Refused{Code::ERR_CHAPTER_INVALID_CHOICE, "レッスンするアイドルを選んでください。"};
  // Worked out before anything is raised, so the gains of both rest on the abilities before the
  // lesson.
  auto lesson = chapter.lesson(day, *member);
  auto raise = [&](Member& member, const Array<int>& gain) {
    // Copies the old abilities first, then raises them and adds the new ones. Parameters count
    // from 1, so entry 0 is left alone.
    auto up = copyOf(SvAdvCharaUpParam{member.chara, member.ability});
    for (int param = 1; param <= kParams; ++param) member.ability[param] += gain[param];
    up->new_param = member.ability;
    reply.up_param.push_back(up);
  };
  raise(*member, lesson.gain);
  if (Member* partner = chapter.member(day.pair)) raise(*partner, lesson.partnerGain);
  ++member->lessons;
  if (lesson.skill) learnSkill(*member, lesson, day.pair != 0, reply);
  // The day's end finds here who had the lesson when it calls rest().
  read.lsn.push_back(chara);
}

// Once in each chapter of an event: another program like the one at its end. False when nobody has the idea.
bool planShow(const Player& player, Progress& progress, Chapter& chapter) {
  const TrainingRules& rule = rules<TrainingRules>();
  Training& state = chapter.state;
  auto* own = chapter.stage();
  // isPlayed stays set after the show, so no second one is planned in this run. The dice come last
  // and are thrown only if a show is possible at all.
  if (!openEventOfGroup(chapter.base.group) || !own || state.isPlayed || roll(100) >= rule.show) return false;
  std::vector<int> games;
  // Same kind as the chapter's own stage but another program, made for exactly this size of unit,
  // and open to the player.
  for (auto& game : master().Minigame)
    if (game->type == own->type && game->program_id != own->program_id &&
        game->chara_max == static_cast<int>(state.unit.size()) && isOpen(player, progress, *game))
      games.push_back(game->id);
  if (games.empty()) return false;
  state.ownShow = games[roll(static_cast<int>(games.size()))];
  int most = static_cast<int>(rule.hopes.size());
  // The lower of two draws. With five levels and even dice, the highest needs both at the top, 1
  // in 25, while the lowest comes 9 times in 25.
  state.hope = 1 + std::min(roll(most), roll(most));  // much is rare
  return true;
}

// Called once the day has joined those passed, so that isOver() sees it and the last day brings no
// surprise. A planned show rules out a bonus episode. If the place drawn is empty, no idol is
// found and nothing happens.
void surprise(const Player& player, Progress& progress, Chapter& chapter) {
  if (chapter.base.is_prologue || chapter.isOver() || planShow(player, progress, chapter)) return;
  if (roll(100) >= rules<TrainingRules>().surprise + chapter.bonus(&TrainingRules::Help::surprise)) return;
  auto& member = *chapter.state.unit[roll(static_cast<int>(chapter.state.unit.size()))];
  if (auto* idol = find(master().Character, member.chara)) chapter.state.surprise = idol->unit_id;
}

const PlayAnswer<ChapterEventEndRequest> kEnd([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  ChapterEventEndResponse reply;
  reply.reward = std::make_shared<SvAdvEventRewardPack>();
  reply.up_param.clear();
  reply.cond_list.clear();
  // Taken before this day is passed. The switches of the script and those of the reply are both
  // worked out from this earlier day.
  auto* before = chapter.last();
  if (chapter.state.surprise) {
    player.give(*reply.reward, *rules<TrainingRules>().surprise_prize, AddCauseDef::ADV_CHOICE);
    raiseCondition(chapter, 0, reply);
    // Moves the count on, so that the next surprise of this unit tells the following episode.
    player.note("bonus", 1, chapter.state.surprise);
    chapter.state.surprise = 0;
  } else if (chapter.state.ownShow) {
    if (!chapter.state.isPlayed)
      throw Refused{Code::ERR_CHAPTER_EVENT_NOT_END, "アイドルアクションがまだ終わっていません。"};
    raiseCondition(chapter, 0, reply);
    chapter.state.ownShow = 0;
  } else {
    if (!chapter.state.day) throw Refused{Code::ERR_CHAPTER_EVENT_NOT_START, "始まっている日がありません。"};
    auto& day = chapter.day(chapter.state.day);
    SvAdvReadBlock read{
        GameDef::SCRIPT_TYPE_CHAPTER, chapter.base.id, day.id, Array<int>(0), Array<int>(0), Array<int>(0)};
    if (day.edit) {
      // The order counts: the player's unit first, then fill(), then keep(), so that the log holds
      // the unit after filling. The items are used after that.
      produce(player, chapter, asked.chara, asked.deck,
              {&asked.use_card0, &asked.use_card1, &asked.use_card2, &asked.use_card3, &asked.use_card4});
      chapter.fill();
      keep(chapter);
      chapter.useItems(asked.item, reply.use_item);
    }
    if (day.minigame_id && chapter.state.score < 0)
      throw Refused{Code::ERR_CHAPTER_EVENT_NOT_END, "本番がまだ終わっていません。"};
    choose(player, chapter, asked.choice_list, read, reply);
    if (day.hasLesson()) teach(chapter, day, asked.lesson_chara_id, read, reply);
    for (auto& find : rules<TrainingRules>().finds) {
      if (find->id != chapter.base.id || find->day != day.id) continue;
      // The loop variable hides the function find, hence the qualified name.
      auto* item = server::find(master().Item, find->prize->id);
      bool isKey = item && item->type == GameDef::ITEM_TYPE_ROUTE;
      // A route item is given only while the player has none; other finds come each time the day
      // is played.
      if (!isKey || player.count(item->id) == 0)
        player.give(*reply.reward, *find->prize, AddCauseDef::ADV_CHOICE);
    }
    auto& kept = chapter.state.read.emplace_back(copyOf(read));
    std::map<std::string, std::string> values;
    for (auto& value : chapter.switches(before)) values[value->k] = value->v;
    // The routes depend on the switches and on the choices just made, so choose() has to run
    // before. They are added to the stored copy, not to the local record.
    for (int route :
         routesOf(readScript(read.type, read.id, read.index), values, {read.cho.begin(), read.cho.end()}))
      kept->swt.push_back(route);
    // A day spent on the unit neither calls rest() nor counts as a story.
    if (!day.edit) {
      chapter.rest(day, read.lsn.empty() ? 0 : read.lsn[0]);
      player.note("story");
    }
    // The day is closed before the surprise is drawn: it has to be among those passed, and with
    // the day at 0 a surprise is the only event under way.
    chapter.state.passed.push_back(day.id);
    chapter.state.day = 0;
    surprise(player, progress, chapter);
  }
  reply.is_end = chapter.isOver();
  reply.is_failure = chapter.hasFailed();
  reply.mission_info = chapter.missions();
  reply.mgm_border = chapter.border();
  reply.switch_param = chapter.switches(before);
  // The first run goes through the prologue without its calendar.
  auto isDone = [&](int step) {
    return std::ranges::any_of(player.flags, [&](auto& flag) { return flag->id == step && flag->val != 0; });
  };
  // True only in the prologue and only until its step is set, which happens when the prologue is
  // settled at its end.
  reply.is_skip = chapter.base.is_prologue && !isDone(QRVFW::Server::TutorialFlagDef::STEP_ADV_PROLOGUE);
  return reply;
});

}  // namespace
}  // namespace server
