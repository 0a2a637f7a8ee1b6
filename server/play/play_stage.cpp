/*
 * Takes the play stored in `progress.performance` from its preparation to its result. The status
 * has to go from NONE over PRE_START to START: a play that wasn't prepared can't start, and only a
 * started one can bring a result. Support items are chosen in `items` during the preparation and
 * deducted at the start, which records them in `paid`. The result is checked, then turned into
 * bests, prizes, rankings and event points, and the performance is emptied, so it can't be handed
 * in twice. The early form of the live show at the end needs no performance.
 */
#include <set>

#include "game/api/play/mg00.h"
#include "game/api/play/minigame_play.h"
#include "platform/values/format.h"
#include "server/dice.h"
#include "server/home/events.h"
#include "server/home/growth.h"
#include "server/home/unlocks.h"
#include "server/play/chapter.h"
#include "server/play/rankings.h"

// The play of a mini-game, and its result.

namespace server {
namespace {

using namespace ::HttpRequest::Minigame;

constexpr const char* kKinds[] = {"", "live", "drama", "variety"};  // what `Player::note` is told

// An id of 0 means that no play is under way. The reference leads into `progress`, so what callers
// set through it stays; `kResult` takes a copy instead.
Performance& playOf(Progress& progress) {
  if (!progress.performance.id)
    throw Refused{Code::ERR_MINIGAME_ALREADY_END, "この活動はもう終わっています。"};
  return progress.performance;
}

// What the play still has to pay for.
Array<std::int64_t> unpaid(const Performance& play) {
  // Goes by id alone: with `items` {7, 8} and `paid` {7} only 8 is left, and a paid id drops out
  // however often it is listed.
  Array<std::int64_t> ids(0);
  std::ranges::copy_if(play.items, std::back_inserter(ids),
                       [&](std::int64_t id) { return std::ranges::count(play.paid, id) == 0; });
  return ids;
}

// A stack that a play uses; none when it has expired or isn't large enough.
std::shared_ptr<Item::SvItem> stackOf(const Player& player, const Array<std::int64_t>& ids, std::int64_t id) {
  auto stack = std::ranges::find(player.items, id, [](auto& stack) { return stack->uniq_id; });
  auto* item = stack == player.items.end() ? nullptr : find(master().Item, (*stack)->id);
  // An id that stands twice in `ids` needs two pieces in the stack. A `limit` of 0 or less means
  // that the stack doesn't expire.
  bool isThere = item && item->type == GameDef::ITEM_TYPE_MINIGAME &&
                 (*stack)->num >= std::ranges::count(ids, id) &&
                 ((*stack)->limit <= 0 || (*stack)->limit > now());
  return isThere ? *stack : nullptr;
}
const Refused kExpired{Code::ERR_LESS_ITEM_COUNT, "期限が切れたサポートアイテムがあります。"};

const PlayAnswer<MinigamePreStartRequest> kPreStart([](const auto& asked, Player& player,
                                                       Progress& progress) {
  const StageRules& rule = rules<StageRules>();
  Performance& play = playOf(progress);
  if (asked.id != play.id) throw Refused{Code::ERR_MINIGAME_NOT_FOUND, "ほかの活動の途中です。"};
  const SvMinigameBase& game = gameOf(play.id);
  // The flag can be lost here but not gained. Without it `kStart` and `kResult` treat the play as
  // one outside a chapter, with rewards and rankings.
  play.is_adv = play.is_adv && asked.is_adv;  // one that was interrupted goes on as a play of its own
  play.items = Array<std::int64_t>(asked.use_item.begin(), asked.use_item.end());
  Array<std::int64_t> more = unpaid(play);
  for (std::int64_t id : more)
    if (!stackOf(player, more, id)) throw kExpired;
  // What is paid stays in, even if the client left it out this time: with `paid` {7} and a request
  // for {8} the play goes on with {7, 8}. Nothing is deducted yet; that happens in `kStart`.
  play.items = Array<std::int64_t>(play.paid.begin(), play.paid.end());
  for (std::int64_t id : more) play.items.push_back(id);
  play.status = GameDef::MINIGAME_PLAY_STATUS_PRE_START;

  MinigamePreStartResponse reply;
  reply.rand_seed = dice();
  reply.use_sp = play.use_sp;
  // Items that raise the condition have done so already, on the way to the stage.
  reply.passion_list = Array<float>(rule.passion.begin(), rule.passion.end());
  if (game.type != GameDef::MINIGAME_TYPE_ACTING) return reply;

  // Most idols need something in the waiting room, and there is one card for each trouble; a present is for
  // who is well. The first four cards lie on top, and two of them are of use.
  constexpr int kTroubles = 7, kOnTop = 4, kUseful = 2;
  for (std::size_t slot = 0; slot < play.charas.size(); ++slot) reply.status.push_back(roll(kTroubles + 1));
  auto& cards = reply.command;
  for (int card = 0; card <= kTroubles; ++card) cards.push_back(card);
  // The first shuffle decides which useful cards come first when the partition moves them to the
  // front. The second leaves two of them alone and mixes the rest, and the third hides those two
  // among the four on top. With the troubles 3, 5 and 5, cards 3 and 5 are sure to be on top. A
  // third useful card may land anywhere behind, and if all idols share one trouble, just one
  // useful card is certain.
  std::ranges::shuffle(cards, dice);
  std::ranges::partition(cards, [&](int card) { return std::ranges::count(reply.status, card) > 0; });
  std::shuffle(cards.begin() + kUseful, cards.end(), dice);
  std::shuffle(cards.begin(), cards.begin() + kOnTop, dice);
  reply.default_command_value = rule.actions;
  reply.up_value_list = {play.use_sp > 1 ? 1 : 0};
  return reply;
});

const PlayAnswer<MinigameStartRequest> kStart([](const auto& asked, Player& player, Progress& progress) {
  Performance& play = playOf(progress);
  if (play.is_adv != (asked.is_adv != 0))
    throw Refused{Code::ERR_MINIGAME_NOT_FOUND, "ほかの活動の途中です。"};
  // PRE_START and START both pass, so a start can be repeated. That sets the clock anew, but what
  // is in `paid` isn't charged again.
  if (play.status == GameDef::MINIGAME_PLAY_STATUS_NONE)
    throw Refused{Code::ERR_MINIGAME_NOT_FOUND, "この活動の準備ができていません。"};
  play.status = GameDef::MINIGAME_PLAY_STATUS_START;
  play.begun = now();
  // Each id is looked up on its own, because stacks shrink as the loop goes on. If `items` is {7,
  // 8} and 8 has expired, `paid` ends as {7}, `items` is cut down to the same, and as two is more
  // than one the client gets the refusal. That is returned, not thrown, after status, time and
  // payment have been set.
  Array<std::int64_t> due = unpaid(play);
  for (std::int64_t id : due)
    if (auto stack = stackOf(player, {id}, id)) {
      --stack->num;
      play.paid.push_back(id);
    }
  // The client plays on without those that have expired.
  if (std::exchange(play.items, play.paid).size() > play.paid.size())
    return refusal<MinigameStartResponse>(kExpired.code, kExpired.message);
  MinigameStartResponse reply;
  reply.mgm_stm = player.header()->mgm_stm;
  reply.now_sp = reply.mgm_stm->now;
  return reply;
});

const PlayAnswer<MinigameRestartRequest> kRestart([](const auto& asked, Player& player, Progress& progress) {
  MinigameRestartResponse reply;
  // Without `is_restart` the player declines to go on, and the play is given up. Otherwise the
  // stored performance is only read, to rebuild the stage for the client.
  if (!asked.is_restart) {
    giveUp(player, progress);
    return reply;
  }
  Performance& play = playOf(progress);
  const SvMinigameBase& game = gameOf(play.id);
  reply.chara_info_list = casts(player, progress, game, play.is_adv);
  reply.deck_data = deckData(reply.chara_info_list, play.charas, play.skills);
  reply.item_list = supportItems(player);
  reply.use_item_list = play.paid;
  reply.like_param_up = rules<StageRules>().like;
  reply.rand_seed = roll(std::numeric_limits<int>::max());
  for (auto& skill : player.link_skills)
    if (skill->id == play.link_skill) reply.link_skill = skill;
  reply.minigame_id = play.id;
  return reply;
});

// ---------------------------------------------------------------- the result

std::shared_ptr<SvMinigameReward> reward(Player& player, const Performance& play, const SvMinigameBase& game,
                                         int rank, bool isFirst) {
  auto reward = std::make_shared<SvMinigameReward>();
  auto pack = reward->prize_list = std::make_shared<Util::SvRewardPack>();
  reward->drop_prize.clear();
  reward->rank_prize.clear();
  if (play.is_adv) return reward;  // the chapter has its own
  if (isFirst && rank > GameDef::MINIGAME_CLEAR_RANK_D && game.clear_prize) {
    reward->clear_prize = game.clear_prize;
    player.give(*pack, *game.clear_prize, AddCauseDef::MINIGAME_CLEAR1);
  }
  const Records<Util::SvPrize>* ranks[] = {
      nullptr, nullptr, &game.c_rank_prize, &game.b_rank_prize, &game.a_rank_prize, &game.s_rank_prize};
  if (play.use_sp > 0 && ranks[rank]) {
    reward->rank_prize = *ranks[rank];
    player.give(*pack, reward->rank_prize, AddCauseDef::MINIGAME_CLEAR_RANK);
  }
  // One round for each point of stamina, and a roll for each prize in it: 2 points and three
  // prizes make six rolls, so the same prize can drop twice. Without stamina there are neither
  // drops nor a rank prize.
  for (int i = 0; i < play.use_sp; ++i)
    for (auto& prize : game.drop_prize)
      if (rank > GameDef::MINIGAME_CLEAR_RANK_D && roll(100) < rules<StageRules>().drop) {
        reward->drop_prize.push_back(prize);
        player.give(*pack, *prize, AddCauseDef::MINIGAME_CLEAR_DROP);
      }
  return reward;
}

// What the play counts for, beyond its own score.
void noteStage(Player& player, const SvMinigameBase& game, const Array<int>& charas) {
  player.note("minigame");
  player.note(kKinds[game.type]);
  std::set<int> units;
  for (int chara : charas) {
    player.note("minigame", 1, chara);
    if (auto* idol = find(master().Character, chara)) units.insert(idol->unit_id);
  }
  // Units and idols share the counter "minigame", and the 100 keeps them apart: unit 3 is noted
  // under 103. That holds as long as no idol has such an id.
  for (int unit : units) player.note("minigame", 1, unit + 100);
}

// Its special appeal succeeded, and gets better by that.
void practise(Player& player, int appeal, Util::SvRewardPack& pack) {
  auto skill = std::ranges::find(player.link_skills, appeal, [](auto& skill) { return skill->id; });
  if (skill == player.link_skills.end() || (*skill)->lv >= (*skill)->max_lv) return;
  auto up = std::make_shared<Chara::SvCharaLinkSkillGet>();
  static_cast<Util::SvLvExpUp&>(*up) = raise(**skill, 1, [](int) { return rules<StageRules>().appeals; });
  up->skill = copyOf(**skill);
  pack.link_skill.push_back(up);
}

// `kResult` calls this before and after it books the play; a name missing from the second list has
// just opened. As names are compared, two games of the same name would be mistaken for each other.
Array<std::string> lockedGames(const Player& player, Progress& progress) {
  Array<std::string> names(0);
  for (auto& game : master().Minigame)
    if (game->is_view && !isOpen(player, progress, *game)) names.push_back(game->name);
  return names;
}

// How each idol did. Its best score and the points for its ranking are kept.
Records<SvMinigameResultChara> resultsOf(const MinigameResultRequest& asked, Player& player,
                                         const Performance& play, Best& best) {
  Records<SvMinigameResultChara> results;
  // Of equals the one nearest to the middle, where the first of them stands.
  auto top = static_cast<std::size_t>(std::ranges::max_element(asked.score) - asked.score.begin());
  for (std::size_t slot = 0; slot < asked.chara_ids.size(); ++slot) {
    int chara = asked.chara_ids[slot];
    auto one = std::make_shared<SvMinigameResultChara>();
    one->score = asked.score[slot];
    one->is_mvp = slot == top;
    auto own = std::ranges::find(best.scores, chara, [](auto& score) { return score->k; });
    if (own == best.scores.end()) {
      best.scores.push_back(copyOf(Util::SvKV_IntInt{chara, 0}));
      // `push_back` may move the elements and invalidate the iterator, so it is taken anew.
      own = best.scores.end() - 1;
    }
    // Has to come before the next line, which overwrites the old best. With 900 stored and 1200
    // scored, `is_new` is true and the best becomes 1200.
    one->is_new = one->score > (*own)->v;
    one->highscore = (*own)->v = std::max((*own)->v, one->score);
    // Read before this play's points are noted, so `point` has to be brought up by hand below.
    // Plays in a chapter bring none, and the two stay equal.
    one->old_point = one->point = player.noted("idol points", Range::Week, chara);
    if (!play.is_adv) {
      // Whole points only: if `point_score` were 100, a score of 1250 would bring 12.
      int points = one->score / rules<StageRules>().point_score;
      player.note("idol points", points, chara);
      one->point += points;
    }
    results.push_back(one);
  }
  return results;
}

// What the play brings in its event; the prizes also go to `pack`, from which the client's belongings follow.
std::shared_ptr<::HttpRequest::Event::SvEventPointPrize> eventPrize(const Event& event, Player& player,
                                                                    const Performance& play,
                                                                    std::int64_t score, int more,
                                                                    Util::SvRewardPack& pack) {
  auto data = std::make_shared<::HttpRequest::Event::SvEventPointPrize>();
  data->before_pt = event.pointsOf(player);
  data->prize = std::make_shared<Util::SvRewardPack>();
  float rate = rules<StageRules>().event_rate.at(play.use_sp);
  // The rate applies to the score and to `more` alike: 12 from the score, 3 in `more` and a rate
  // of 1.5 give 22.5, cut to 22. Even the poorest play brings 1.
  int points = std::max(1, static_cast<int>((score / event.per_score + more) * rate));
  data->add_pt = event.gain(player, *data->prize, points);
  data->ability_pt = data->add_pt - points;
  data->ability_rate = event.bonusOf(player);
  data->after_pt = event.pointsOf(player);
  for (auto& prize : data->prize->prize) pack.prize.push_back(prize);
  for (auto& item : data->prize->item) pack.item.push_back(item);
  for (auto& card : data->prize->card) pack.card.push_back(card);
  // Replaced, not appended like the lists above; without a value the one already in `pack` stays.
  if (data->prize->cp) pack.cp = data->prize->cp;
  return data;
}

const PlayAnswer<MinigameResultRequest> kResult([](const auto& asked, Player& player, Progress& progress) {
  Performance play = playOf(progress);
  if (asked.id != play.id || play.status != GameDef::MINIGAME_PLAY_STATUS_START)
    throw Refused{Code::ERR_MINIGAME_ALREADY_END, "この活動は始まっていません。"};
  const SvMinigameBase& game = gameOf(play.id);
  // The sizes have to be compared before `isPossible`, which uses the place of each score as an
  // index into `play.charas`. The idols must also stand in the order in which the deck was fixed.
  if (play.is_adv != (asked.is_adv != 0) || !std::ranges::equal(asked.chara_ids, play.charas) ||
      asked.score.size() != asked.chara_ids.size() ||
      !isPossible(player, progress, asked.score, asked.link_skill_score))
    throw Refused{Code::ILLEGAL_ARGUMENT, "結果を受け取れませんでした。"};
  Array<std::string> locked = lockedGames(player, progress);

  MinigameResultResponse reply;
  auto result = reply.result = std::make_shared<SvMinigameResult>();
  result->link_skill_score = result->new_score = asked.link_skill_score;
  for (int score : asked.score) result->new_score += score;
  result->rank = rankOf(game, result->new_score);
  Best& best = progress.best(game.id);
  result->old_high_score = best.score;
  // Like the old high score, this has to be read before the new best is stored below.
  bool isFirst = best.rank == 0;
  bool isShow = play.is_adv && progress.training.isOwnShow(game.id);
  // An own show is just marked as played, another chapter stage leaves its score with the chapter,
  // and only a play outside changes the best score and rank of the game.
  if (isShow) {
    progress.training.isPlayed = true;
  } else if (play.is_adv) {
    progress.training.score =
        static_cast<int>(std::min<std::int64_t>(result->new_score, std::numeric_limits<int>::max()));
  } else {
    best.score = std::max(best.score, result->new_score);
    best.rank = std::max(best.rank, result->rank);
  }
  reply.chara_result = resultsOf(asked, player, play, best);

  noteStage(player, game, asked.chara_ids);
  reply.prize = reward(player, play, game, result->rank, isFirst);
  auto& pack = *reply.prize->prize_list;
  if (asked.link_skill_score > 0) practise(player, play.link_skill, pack);
  if (!play.is_adv) {
    reply.unit_rank_local_list =
        compete(player, game.id, asked.chara_ids, asked.score, rules<StageRules>().point_score);
    for (auto& moved : reply.unit_rank_local_list)
      reply.result_ranking.push_back(
          copyOf(SvMinigameResultRanking{moved->group_id, 0, moved->before_rank, moved->after_rank}));
  }
  // An own show counts for the chapter's event, other chapter stages for none, and the rest for
  // the event of the game.
  if (auto* event = isShow ? eventOfChapter(progress) : play.is_adv ? nullptr : eventOf(game)) {
    int more = isShow ? rules<TrainingRules>().hopes.at(progress.training.hope - 1) : 0;
    reply.event_data = eventPrize(*event, player, play, result->new_score, more, pack);
  }
  unlock(player, pack);
  progress.performance = {};
  player.minigame = 0;
  reply.unlock_text_list.clear();
  Array<std::string> still = lockedGames(player, progress);
  for (auto& name : locked)
    if (std::ranges::find(still, name) == still.end())
      reply.unlock_text_list.push_back(platform::format("「{0}」が選べるようになりました！", name));
  reply.update_time = now();
  reply.now_sp = player.header()->mgm_stm->now;
  reply.item_list = player.items;
  return reply;
});

// ---------------------------------------------------------------- the early form of the live show

const PlayerAnswer<::HttpRequest::MG00::TestARequest> kTest([](const auto& asked, Player& player) {
  using namespace ::HttpRequest::MG00;
  // The lists for looks may be shorter than the list of idols; a missing entry counts as 0.
  auto at = [](const Array<int>& list, std::size_t index) { return index < list.size() ? list[index] : 0; };
  TestAResponse reply;
  reply.MusicID = asked.MusicID;
  reply.MusicCTR = asked.EventID;
  // Type and size in one number: type 2 with size 15 becomes 215. That stays unambiguous while the
  // size is below 100.
  reply.MapData = copyOf(SvMG00Map{asked.BuildingType * 100 + asked.MapSize, asked.Audience});
  reply.Charcter.clear();
  for (std::size_t i = 0; i < asked.CharcterID.size(); ++i) {
    auto* idol = player.chara(asked.CharcterID[i]);
    if (!idol) throw Refused{Code::ILLEGAL_ARGUMENT};
    auto one = std::make_shared<SvMG00Charctar>();
    one->ID = idol->id;
    one->ParamA = static_cast<float>(idol->param.at(0)->lv);
    one->ParamB = static_cast<float>(idol->param.at(1)->lv);
    one->ParamC = static_cast<float>(idol->param.at(4)->lv);
    one->BodyID = at(asked.BodyID, i);
    one->FaceID = at(asked.FaceID, i);
    one->HairID = at(asked.HairID, i);
    one->SkillData.clear();
    for (auto& skill : player.skills)
      if (skill->chara_id == idol->id && std::ranges::find(asked.SkillID, skill->id) != asked.SkillID.end())
        one->SkillData.push_back(copyOf(SvMG00SkillData{skill->id, skill->lv}));
    reply.Charcter.push_back(one);
  }
  for (auto& skill : player.link_skills)
    if (skill->id == asked.LinkSlill) reply.LinkSkillData = copyOf(SvMG00SkillData{skill->id, skill->lv});
  reply.Item.clear();
  // Items that the player doesn't have are passed over, whereas a missing idol ends the request
  // above.
  for (int id : asked.ItemID)
    if (player.count(id) > 0) reply.Item.push_back(copyOf(SvMG00ItemData{id}));
  return reply;
});

}  // namespace
}  // namespace server
