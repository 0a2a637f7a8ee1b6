/*
 * Lists the chapters, starts one and settles it at the end. The start refuses whatever isn't
 * allowed, spends the AP and begins a training, which blocks further starts as long as its id is
 * set. The end ranks the run, pays experience, prizes and photo stories, hands what was learned to
 * the idols, merges what was read into the chapter's log and only then empties the training. The
 * steps of the end fill one shared reply, and later ones read the rank and the reward pack that
 * earlier ones put there.
 */
#include <set>

#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "platform/values/format.h"
#include "server/dice.h"
#include "server/home/events.h"
#include "server/home/growth.h"
#include "server/home/unlocks.h"
#include "server/play/chapter.h"

// The chapters that can be trained in, and how one begins and ends.

namespace server {
namespace {

using namespace ::HttpRequest::Adv;
using Step = QRVFW::Server::TutorialFlagDef;

// The steps of the first run that are done by training.
Records<Tutorial::SvTutorialFlag> pass(Player& player, std::initializer_list<int> steps) {
  Records<Tutorial::SvTutorialFlag> changed(0);
  for (int step : steps) {
    auto flag = std::ranges::find(player.flags, step, [](auto& flag) { return flag->id; });
    if (flag != player.flags.end() && (*flag)->val != 0) continue;
    if (flag != player.flags.end()) player.flags.erase(flag);
    player.flags.push_back(copyOf(Tutorial::SvTutorialFlag{step, 1}));
    changed.push_back(player.flags.back());
  }
  return changed;
}

std::shared_ptr<SvAdvChapterSelement> entry(Player& player, Progress& progress, const SvAdvChapterBase& base,
                                            const std::vector<int>& opened) {
  auto entry = std::make_shared<SvAdvChapterSelement>();
  entry->chapter_id = base.id;
  entry->is_open = isOpen(player, base);
  // The chapter of the first run may have been cleared without being played.
  bool cleared = isCleared(player, base.id);
  // New means open, never cleared and never started; the note that kStart writes ends it.
  entry->is_new = entry->is_open && !cleared && player.noted("chapter start", Range::Total, base.id) == 0;
  auto effect = std::ranges::find(opened, base.id);
  // The place in the list of marks, counted from 1, so that the effects can play one after the
  // other. With marks for 7 and 9, chapter 9 gets 2, and a chapter without a mark gets 0.
  entry->open_eff = effect == opened.end() ? 0 : static_cast<int>(effect - opened.begin()) + 1;
  entry->y = 1;

  // As it would stand on its first day.
  Progress fresh;
  // The chapter logs come along, so that rank and read days are known, while the training holds
  // nothing but the id. The run under way stays untouched.
  fresh.chapters = progress.chapters;
  fresh.training.id = base.id;
  Chapter chapter(player, fresh);
  entry->mgm_border = chapter.border();
  entry->mission_info = chapter.missions();
  // A clear without a played stage has no rank in the log, so no_stage is the least that a cleared
  // chapter shows.
  entry->max_clear_rank = std::max(chapter.log.rank, cleared ? rules<TrainingRules>().no_stage : 0);
  entry->get_prize1 = cleared;
  // Whole percent, rounded down: 5 of 12 days give 41. Days only skipped count too, since they are
  // in log.read as well. The division needs a calendar with at least one day.
  entry->read_rate = static_cast<int>(chapter.log.read.size() * 100 / chapter.calendar.block_list.size());
  if (entry->is_open && entry->max_clear_rank == 0 && !chapter.calendar.hint.empty())
    entry->baloon = copyOf(Util::SvDecoBaloon{"", chapter.calendar.hint});
  return entry;
}

// Somebody who waits for the story to go on: she speaks about the chapter that comes next, or about what to
// do until it opens.
std::shared_ptr<Util::SvDecoBaloon> invitation(const Player& player, const ChapterListResponse& reply) {
  constexpr int kStory = 1;
  bool hasPlayed = false, isPerfect = true;
  for (auto& group : reply.group_list)
    for (auto& chapter : group->chapter_list) {
      hasPlayed |= chapter->max_clear_rank > 0;
      auto* base = find(master().Chapter, chapter->chapter_id);
      if (base->tab == kStory && base->ap > 0)  // what costs nothing pays only once
        isPerfect &= chapter->max_clear_rank == GameDef::CHAPTER_CLEAR_RANK_S;
      // Closed chapters can carry a balloon too, the one that tells when their event returns, and
      // those are no invitation.
      if (!chapter->baloon || !chapter->is_open) continue;
      auto& talk = find(rules<Calendars>().list, chapter->chapter_id)->talk;
      auto* idol = talk.empty() ? nullptr : find(master().Character, talk[0]->chara_id);
      if (idol) return copyOf(Util::SvDecoBaloon{"img_chara_" + idol->alias + "_s_00_0", talk[0]->text});
    }
  if (!hasPlayed) return nullptr;
  std::string text = isPerfect ? "ぜんぶランクS、さすがです！\nちがう五人でも走りましょう！"
                               : "どの話も、ランクSまで\nいけますよ！ もう一回！";
  // A chapter that waits for a level takes the place of both texts above. If it opens at level 12
  // and the player is at 9, the text says 3.
  if (auto* ahead = chapterAhead(player))
    text = platform::format("{0}まで、あと{1}ランク！\n強化で、ひと汗どうですか？",
                            find(master().Chapter, ahead->id)->name, ahead->lv - player.user.lv);
  return copyOf(Util::SvDecoBaloon{"img_chara_a5_s_00_0", text});
}

const PlayAnswer<ChapterListRequest> kList([](const auto&, Player& player, Progress& progress) {
  ChapterListResponse reply;
  std::vector<int> opened;
  // The marks are only read here. They are cleared when a chapter is started, so asking for the
  // list again shows the same effects.
  for (auto& mark : player.marks)
    if (mark.where == "chapter") opened.push_back(mark.id);
  reply.group_list.clear();
  auto* begun = find(master().Chapter, progress.training.id);
  for (auto& rule : rules<Calendars>().group_list) {
    // One event at a time, since they share a door. A chapter of another one may still be under way.
    auto* event = eventOfGroup(rule->id);
    // False for a group without an event, because its null pointer never equals the address of
    // one.
    bool isNext = event == &nextEvent();
    if (event && !isNext && !(begun && begun->group == rule->id)) continue;
    auto group = std::make_shared<SvAdvChapterGroup>();
    group->id = rule->id;
    group->name = rule->name;
    group->tab = rule->tab;
    group->bg = rule->bg;
    group->bgm = rule->bgm;
    std::string waits;  // until when its chapters stay closed
    if (isNext) {
      group->event_id = event->id;
      group->event_banner = event->banner;
    }
    if (event && !event->isOpen()) {
      // The event is closed at this point, so the date told is the beginning of the round after
      // the current one.
      auto day = platform::dateTime(event->begins(event->round() + 1));
      waits = platform::format("次の「{0}」は\n{1}月{2}日から", event->name, day.month, day.day);
    }
    for (auto& base : master().Chapter) {
      if (base->group != rule->id) continue;
      auto chapter = entry(player, progress, *base, opened);
      chapter->x = static_cast<int>(group->chapter_list.size()) + 1;
      // Replaces the hint that entry() may have set. Only chapters whose predecessor is cleared
      // name the date; for the others the date isn't what holds them back.
      if (!waits.empty() && isCleared(player, find(rules<Calendars>().list, base->id)->after))
        chapter->baloon = copyOf(Util::SvDecoBaloon{"", waits});
      group->chapter_list.push_back(chapter);
    }
    reply.group_list.push_back(group);
  }
  // Has to come after the loop, as it looks through the balloons and ranks of all the groups.
  reply.baloon = invitation(player, reply);
  if (progress.training.id) {
    Chapter chapter(player, progress);
    auto restart = reply.restart = std::make_shared<SvAdvRestart>();
    restart->id = chapter.base.id;
    restart->mgm_border = chapter.border();
    restart->chara_list = chapter.unit();
    restart->mission_info = chapter.missions();
    restart->get_prize1 = isCleared(player, chapter.base.id);
    restart->rest_count = chapter.restDays();
  }
  return reply;
});

const PlayAnswer<ChapterStartRequest> kStart([](const auto& asked, Player& player, Progress& progress) {
  auto* base = find(master().Chapter, asked.chapter_id);
  if (!base) throw Refused{Code::ERR_CHAPTER_NOT_FOUND, "チャプターが見つかりません。"};
  // One training at a time: the id is set from the start until kEnd empties the training.
  if (progress.training.id) throw Refused{Code::ERR_CHAPTER_ALREADY_START, "ほかのチャプターの途中です。"};
  if (auto* event = eventOfGroup(base->group); event && !event->isOpen())
    throw Refused{Code::ERR_CHAPTER_OUT_PERIOD, "このチャプターの開催期間は終了しました。"};
  if (!isOpen(player, *base))
    throw Refused{Code::ERR_CHAPTER_NOT_OPEN, "このチャプターはまだ始められません。"};
  // Paid after the checks above, so none of those refusals costs AP.
  Player::spend(player.ap, base->ap, Code::ERR_CHAPTER_ENOUGH_POINT);
  Chapter::begin(player, progress, *base);
  // This note is what entry() asks for when it decides whether a chapter is still new.
  player.note("chapter start", 1, base->id);
  player.seeMarks("chapter");  // the list itself is asked for by other screens, too

  ChapterStartResponse reply;
  reply.head = player.header();
  reply.tuto_up = base->is_prologue
                      ? pass(player, {})
                      : pass(player, {Step::STEP_ADV_CHAPTER_SELECT, Step::STEP_ADV_CHAPTER_SELECT_CATEGORY});
  return reply;
});

// ---------------------------------------------------------------- the end

// What the chapter taught stays with the idols.
void grow(Player& player, const Chapter& chapter, bool pays, ChapterEndResponse& reply) {
  int best = -1;
  reply.chara_up.clear();
  for (auto& member : chapter.state.unit) {
    auto* idol = player.chara(member->chara);
    if (!idol) continue;
    auto up = std::make_shared<Chara::SvCharaUp>();
    // Taken before train(), which can change the idol; the new rank is read from the same record
    // after it.
    up->old_rank = idol->rank;
    up->param.clear();
    int gained = 0;
    for (int param = 1; param <= kParams; ++param) {
      gained += Chapter::learned(*member, param);
      up->param.push_back(player.train(idol->id, param, pays ? chapter.experience(*member, param) : 0));
    }
    up->id = idol->id;
    up->rank = idol->rank;
    up->skill_max = idol->skill_max;
    reply.chara_up.push_back(up);
    // The one who learned most becomes the MVP. Starting at -1 lets an idol who gained 0 be
    // chosen, and on a tie the earlier place keeps the title.
    if (gained > best) best = gained, reply.mvp = idol->id;
    for (auto& skill : pays ? member->skills : Records<Chara::SvCharaSkill>())
      for (auto& pack : master().CharacterSkillPack)
        if (pack->chara == idol->id && pack->skill == skill->id)
          player.give(*reply.reward, prizeOf(GameDef::PRIZE_TYPE_CHARASKILL, pack->id, 1),
                      AddCauseDef::ADV_CLEAR);
  }
  const TrainingRules::Thread& thread = *rules<TrainingRules>().thread;
  // Each idol has a thread item of her own, found by adding her id to the base: with a base of
  // 500, idol 7 gets item 507. The rank is the index into num, and at() throws if the table has no
  // entry for it.
  if (int num = pays && reply.mvp ? thread.num.at(reply.clear_rank) : 0)
    player.give(*reply.reward, prizeOf(GameDef::PRIZE_TYPE_ITEM, thread.id + reply.mvp, num),
                AddCauseDef::ADV_CLEAR);
}

// The photos of the unit get on with their stories.
void tell(Player& player, const Chapter& chapter, ChapterEndResponse& reply) {
  const TrainingRules& rule = rules<TrainingRules>();
  int percent = chapter.bonus(&TrainingRules::Help::story);
  // Whole numbers, rounded down at the end. With story 10, story_rank 5, rank 4 and a bonus of 25
  // percent, (10 + 20) * 125 / 100 gives 37.
  reply.episode_point = (rule.story + rule.story_rank * reply.clear_rank) * (100 + percent) / 100;
  reply.episode_boost = percent > 0;
  reply.card_list.clear();
  std::set<int> told;
  for (auto& member : chapter.state.unit)
    for (int id : member->card) {
      auto* card = player.card(id);
      auto* photo = find(master().Card, id);
      // The insert stands last on purpose: only a photo that can really gain is remembered, and
      // one carried by two members gains once.
      if (!card || !photo || photo->epsd.empty() || !told.insert(id).second) continue;
      // Counts the episodes whose points are reached. It reads the card anew on each call, so the
      // calls before and after the gain give the old and the new rank.
      auto rank = [&] {
        return static_cast<int>(std::ranges::count_if(
            photo->epsd, [&](auto& episode) { return episode->exp <= card->epsd_point; }));
      };
      auto up = std::make_shared<Card::SvCardChapterEnd>();
      up->old_episode_rank = rank();
      // The points stop at those of the last episode, which therefore has to be the highest. With
      // episodes at 10, 30 and 60, a card at 25 that gains 20 stands at 45, its rank goes from 1
      // to 2, and episode 2 is marked.
      card->epsd_point = std::min(card->epsd_point + reply.episode_point, photo->epsd.back()->exp);
      up->new_episode_rank = rank();
      for (int episode = up->old_episode_rank + 1; episode <= up->new_episode_rank; ++episode)
        player.mark("card story", id, episode);
      up->card = copyOf(*card);
      reply.card_list.push_back(up);
    }
}

void reward(Player& player, Chapter& chapter, ChapterEndResponse& reply) {
  const TrainingRules& rule = rules<TrainingRules>();
  const SvAdvChapterBase& base = chapter.base;
  auto& pack = *reply.reward;
  bool isClear = reply.clear_rank >= rule.pass;
  // Indexed by the clear rank: 0 and 1 have no prizes, 2 to 5 are C, B, A and S. One prize of the
  // list is drawn.
  const Records<Util::SvPrize>* ranks[] = {nullptr,       nullptr,       &base.c_prize,
                                           &base.b_prize, &base.a_prize, &base.s_prize};
  if (auto* prizes = ranks[reply.clear_rank]; prizes && !prizes->empty())
    player.give(pack, *(*prizes)[roll(static_cast<int>(prizes->size()))], AddCauseDef::ADV_CLEAR_RAND);
  // Each prize has a roll of its own, so several can drop or none. With drop 20 and a bonus of 15,
  // rolls from 0 to 34 win.
  for (auto& prize : base.drop_prize)
    if (isClear && roll(100) < rule.drop + chapter.bonus(&TrainingRules::Help::drop))
      player.give(pack, *prize, AddCauseDef::ADV_CLEAR);
  // Asked before the clear of this very run is noted further down.
  if (isClear && base.prize1 && !isCleared(player, base.id))
    player.give(pack, *base.prize1, AddCauseDef::ADV_CLEAR1);

  auto* missions = find(rule.missions, base.id);
  reply.mission_info = chapter.missions();
  // The log grows with the missions; entries already there keep their progress and their taken
  // mark.
  chapter.log.missions.resize(reply.mission_info.size());
  chapter.log.taken.resize(reply.mission_info.size());
  for (std::size_t i = 0; i < reply.mission_info.size(); ++i) {
    auto& info = *reply.mission_info[i];
    chapter.log.missions[i] = info.progress;
    // The taken mark is set only when the mission is complete, because the left side is tested
    // first. The exchange returns the old mark, so a prize is given the first time and passed over
    // in later runs.
    if (info.progress < info.complete || std::exchange(chapter.log.taken[i], 1)) continue;
    // Relies on the missions of the rules standing in the same order as those the chapter reports.
    player.give(pack, *missions->list[i]->prize, AddCauseDef::ADV_MISSION);
  }

  // Stands before the test for a clear, so a paying run that ends without one still counts for the
  // event.
  if (auto* event = openEventOfGroup(base.group)) {
    event->gainOfChapter(player, pack, reply.clear_rank);
    reply.end_event = event->id;
  }
  if (!isClear) return;
  player.note("clear", 1, base.id);
  player.note("chapter");
  for (auto& member : chapter.state.unit)
    if (member->chara) player.note("chapter", 1, member->chara);
}

// With each new level of the producer comes a drink, as the screen says.
Util::SvLvExpUp gainExp(Player& player, int exp) {
  Util::SvLvExpUp up = player.gainExp(exp);
  for (int lv = up.old_lv + 1; lv <= player.user.lv; ++lv)
    player.send(prizeOf(GameDef::PRIZE_TYPE_ITEM, ItemDef::SP_RECOVERY, 1), AddCauseDef::USER_LVUP,
                platform::format("プロデューサーランク{0}", lv));
  return up;
}

// What was read stays in the album. What was only skipped doesn't count as read.
void remember(Chapter& chapter, const Array<int>& skipped) {
  ChapterLog& log = chapter.log;
  for (auto& read : chapter.state.read) {
    auto known = std::ranges::find(log.read, read->index, [](auto& old) { return old->index; });
    bool isNew = known == log.read.end();
    if (isNew) {
      log.read.push_back(read);
    } else {
      for (auto list : {&SvAdvReadBlock::swt, &SvAdvReadBlock::cho, &SvAdvReadBlock::lsn})
        for (int id : (*read).*list)
          if (!contains((**known).*list, id)) ((**known).*list).push_back(id);
    }
    auto old = std::ranges::find(log.skipped, read->index);
    if (!contains(skipped, read->index)) {
      if (old != log.skipped.end()) log.skipped.erase(old);
    } else if (isNew) {
      log.skipped.push_back(read->index);
    }
  }
}

const PlayAnswer<ChapterEndRequest> kEnd([](const auto& asked, Player& player, Progress& progress) {
  Chapter chapter(player, progress);
  const TrainingRules& rule = rules<TrainingRules>();
  ChapterEndResponse reply;
  reply.chapter_id = chapter.base.id;
  reply.reward = std::make_shared<Util::SvRewardPack>();
  reply.reward->prize.clear();
  reply.mgm_border = chapter.border();
  // Kept before any experience is paid, as a new level may change both and the reply shows old
  // beside new.
  int oldAp = player.ap.max, oldCards = player.user.deck_card;
  // Adds nothing; it is the answer for a run that brings no experience.
  Util::SvLvExpUp exp = player.gainExp(0);

  // One that was broken off brings only what was learned.
  bool isEnd = chapter.isOver() || chapter.hasFailed();
  bool pays = chapter.pays();
  // A run broken off keeps the rank the reply starts with.
  if (isEnd) reply.clear_rank = chapter.rank();
  if (isEnd && pays) {
    // The order matters: reward() needs the rank set above, and tell() as well as grow() depend on
    // it for their amounts.
    exp = gainExp(player, rule.producer_exp + rule.producer_exp_ap * chapter.base.ap);
    reward(player, chapter, reply);
    tell(player, chapter, reply);
  } else {
    reply.mission_info = chapter.missions();
  }
  grow(player, chapter, pays, reply);
  // Comes after the prizes and notes, so that what they open is found in this same reply.
  unlock(player, *reply.reward);

  reply.user = std::make_shared<User::SvUserUp>();
  static_cast<Util::SvLvExpUp&>(*reply.user) = exp;
  reply.user->user = copyOf(player.user);
  reply.user->old_deck_card = oldCards;
  reply.ap_up = copyOf(User::SvUserApUp{player.header()->adv_stm, oldAp});
  // The log keeps the best rank, so a weaker run never lowers it.
  reply.max_clear_rank = chapter.log.rank = std::max(chapter.log.rank, reply.clear_rank);

  remember(chapter, asked.skip_block);
  // The main chapters pass their step even when broken off, the prologue only when it was played
  // to its end.
  if (!chapter.base.is_prologue)
    reply.tuto_up = pass(player, {Step::STEP_ADV_CHAPTER_MAIN});
  else if (isEnd)
    reply.tuto_up = pass(player, {Step::STEP_ADV_PROLOGUE});
  if (progress.performance.is_adv) giveUp(player, progress);
  // Last, because the steps above still read the unit and the days of the run. With the id gone,
  // kStart accepts a new chapter.
  progress.training = {};
  return reply;
});

}  // namespace
}  // namespace server
