/*
 * Answers what the client asks before a play begins: which mini-games are open, what a deck for
 * one of them can look like, and whether the deck that comes back is allowed. The proposal and the
 * check draw on the same `casts`, so the idols offered are those accepted. When the deck is fixed,
 * `progress.performance` is replaced, and the play goes on from there. Outside a chapter the deck
 * is also kept in `Best`, to be offered next time.
 */
#include "game/api/play/chapter_end.h"
#include "platform/values/format.h"
#include "server/home/events.h"
#include "server/home/unlocks.h"
#include "server/play/chapter.h"

// The choice of a mini-game, and its deck.

namespace server {
namespace {

using namespace ::HttpRequest::Minigame;

const PlayAnswer<MinigameSelectRequest> kSelect([](const auto&, Player& player, Progress& progress) {
  closeShow(player, progress);
  MinigameSelectResponse reply;
  // Indexed by the game's type. Entry 0 has no list, and the push at the end of the loop doesn't
  // test for that, so a visible game needs a type from 1 to 3.
  Records<SvMinigameData>* lists[] = {nullptr, &reply.live_list, &reply.drama_list, &reply.variety_list};
  for (auto* list : lists)
    if (list) list->clear();
  for (auto& game : master().Minigame) {
    if (!game->is_view) continue;
    auto& best = progress.best(game->id);
    auto data = std::make_shared<SvMinigameData>();
    data->id = game->id;
    data->high_score = static_cast<int>(best.score);
    data->rank = best.rank;
    data->is_lock = !isOpen(player, progress, *game);
    data->is_new = !data->is_lock && best.rank == 0 && !isForFun(*game);
    data->is_event = eventOf(*game) != nullptr;
    if (auto* first = before(*game); first && data->is_lock)
      data->lock_msg = platform::format("「{0}」で\nランクB以上をとると開放されます。", first->name);
    // Replaces the message above: where a chapter opens a game for fun, the client is told of the
    // chapter. A 0 leaves `lock_msg` as it is.
    if (int chapter =
            data->is_lock && isForFun(*game) ? chapterWith(GameDef::PRIZE_TYPE_MINIGAME, game->id) : 0)
      data->lock_msg = platform::format("チャプター「{0}」を\nクリアすると開放されます。",
                                        find(master().Chapter, chapter)->sub);
    lists[game->type]->push_back(data);
  }
  reply.stage_up_group_list.clear();
  for (auto& mark : player.seeMarks("ranking")) reply.stage_up_group_list.push_back(mark.id);
  reply.mgm_stm = player.header()->mgm_stm;
  reply.foot = player.footer();
  return reply;
});

// ---------------------------------------------------------------- the deck

// The chapter whose day it is to play this on stage, or in which an idol can't wait for that.
Chapter stageDay(Player& player, Progress& progress, int id) {
  Chapter chapter(player, progress);
  if (chapter.state.isOwnShow(id)) return chapter;
  // Day 0 has to be ruled out before `chapter.day` is asked for it, and an id of 0 would otherwise
  // match a day whose `minigame_id` is 0.
  if (!chapter.state.day || id == 0 || chapter.day(chapter.state.day).minigame_id != id)
    throw Refused{Code::ERR_MINIGAME_NOT_FOUND, "今日の本番ではありません。"};
  return chapter;
}

// Of all ways to fill the roles the one that scores most.
Array<int> recommended(const SvMinigameBase& game, const Records<SvMinigameCharaInfo>& casts) {
  const int favourites[] = {game.cast_param1, game.cast_param2, game.cast_param3, game.cast_param4,
                            game.cast_param5};
  // Each part of the program counts its own parameter and `plus_param` once more. With the parts
  // {1, 2} and a `plus_param` of 3 that is s1 + s2 + 2 * s3, where the parameter that the role
  // favours is multiplied by `like`. Parameters are numbered from 1, hence the - 1.
  auto scoreOf = [&](const SvMinigameCharaInfo& cast, int slot) {
    auto value = [&](int param) {
      return cast.score.at(param - 1) * (param == favourites[slot] ? rules<StageRules>().like : 1);
    };
    float score = 0;
    for (int param : game.program_param_list) score += value(param) + value(game.plus_param);
    return score;
  };
  // By the roles that are filled, a bit for each. Every idol joins what was best without her.
  struct Team {
    float score = -1;
    std::array<int, std::size(favourites)> idols{};
  };
  // Three roles make eight entries, and entry 5, binary 101, is the best team for the first and
  // third role. `chara_max` may not exceed the five places in `idols`.
  std::vector<Team> teams(std::size_t{1} << game.chara_max);
  teams[0].score = 0;
  // `filled` runs downwards because a team is built from a smaller number, the same one without
  // `role`. That entry still dates from before this idol, so she can't take two roles. Counting
  // upwards would let her join a team she is already in.
  for (auto& cast : casts)
    for (std::size_t filled = teams.size() - 1; filled > 0; --filled)
      for (int slot = 0; slot < game.chara_max; ++slot) {
        std::size_t role = std::size_t{1} << slot;
        if (!(filled & role) || teams[filled ^ role].score < 0) continue;
        float score = teams[filled ^ role].score + scoreOf(*cast, slot);
        if (score <= teams[filled].score) continue;
        teams[filled] = teams[filled ^ role];
        teams[filled].score = score;
        teams[filled].idols[slot] = cast->id;
      }
  // Looks at the partial teams too, so with fewer idols than roles the best of those comes out,
  // with a 0 where nobody plays.
  auto& best = *std::ranges::max_element(teams, {}, &Team::score);
  return Array<int>(best.idols.begin(), best.idols.begin() + game.chara_max);
}

// In a chapter each plays the role that its story gives her: her place in the unit.
Array<int> storyRoles(const Records<SvMinigameCharaInfo>& casts) {
  Array<int> roles(0);
  for (auto& cast : casts) roles.push_back(cast->id);
  return roles;
}

const PlayAnswer<MinigameDeckSelectRequest> kDeck([](const auto& asked, Player& player, Progress& progress) {
  const SvMinigameBase& game = gameOf(asked.id);
  const StageRules& rule = rules<StageRules>();
  MinigameDeckSelectResponse reply;
  bool isShow = asked.is_adv && progress.training.isOwnShow(game.id);
  if (asked.is_adv && !isShow)
    reply.mgm_border = stageDay(player, progress, game.id).border();
  else if (!isOpen(player, progress, game))
    throw Refused{Code::ERR_MINIGAME_NOT_OPEN, "この演目はまだ選べません。"};
  reply.chara_info_list = casts(player, progress, game, asked.is_adv);
  reply.recommand_deck =
      asked.is_adv ? storyRoles(reply.chara_info_list) : recommended(game, reply.chara_info_list);
  Best& best = progress.best(game.id);
  bool knowsDeck = !asked.is_adv && !best.charas.empty();
  reply.deck_data = knowsDeck ? deckData(reply.chara_info_list, best.charas, best.skills)
                              : deckData(reply.chara_info_list, reply.recommand_deck);
  reply.use_param_id = game.im_param;
  reply.use_param_id.push_back(game.plus_param);
  reply.item_list = supportItems(player);
  reply.link_skill_list.clear();
  for (auto& skill : player.link_skills) {
    auto* base = find(master().LinkSkill, skill->id);
    // A link skill fits by type and `program_id`, not by the game's own id, so games that share
    // both also share their skills.
    if (base && base->minigame_type == game.type && base->minigame_id == game.program_id)
      reply.link_skill_list.push_back(skill);
  }
  reply.link_skill_id = asked.is_adv ? 0 : best.link_skill;  // without one the client chooses
  reply.high_score = static_cast<int>(best.score);
  reply.goal_rank =
      asked.is_adv ? rules<TrainingRules>().pass : std::min(best.rank + 1, GameDef::MINIGAME_CLEAR_RANK_S);
  if (!isForFun(game))
    reply.border_info =
        copyOf(SvMinigameBorder{game.border_c, game.border_b, game.border_a, game.border_s, game.border_s});
  reply.goal_score = game.border_s;
  reply.like_param_up = rule.like;
  auto* event = isShow ? eventOfChapter(progress) : eventOf(game);
  // For other chapter stages the reply ends here, without the stamina fields; only an own show
  // during an event goes on.
  if (asked.is_adv && !(isShow && event)) return reply;
  reply.use_min_sp = event ? 0 : rule.min_sp;
  reply.use_max_sp = isForFun(game) ? rule.min_sp : rule.max_sp;  // more would bring no more
  reply.use_sp_default = rule.sp;
  if (event) {
    reply.rarity = isShow ? progress.training.hope : game.diff;
    reply.sp_rate_list = rule.event_rate;
    reply.is_ability = event->bonusOf(player) > 0;
  }
  return reply;
});

const PlayAnswer<::HttpRequest::Adv::ChapterMinigameTitleRequest> kTitle([](const auto& asked, Player& player,
                                                                            Progress& progress) {
  // Called for its refusal alone; the chapter it returns isn't needed.
  stageDay(player, progress, asked.id);
  ::HttpRequest::Adv::ChapterMinigameTitleResponse reply;
  const SvMinigameBase& game = gameOf(asked.id);
  reply.chara_info_list = casts(player, progress, game, true);
  reply.goal_rank = rules<TrainingRules>().pass;
  if (progress.training.isOwnShow(game.id)) reply.rarity = progress.training.hope;
  return reply;
});

// The stamina is taken here; whoever doesn't start can go on later.
const PlayAnswer<MinigameDeckFixedRequest> kFixed([](const auto& asked, Player& player, Progress& progress) {
  const SvMinigameBase& game = gameOf(asked.id);
  if (asked.is_adv)
    stageDay(player, progress, game.id);
  else if (!isOpen(player, progress, game))
    throw Refused{Code::ERR_MINIGAME_NOT_OPEN, "この演目はまだ選べません。"};
  auto cast = casts(player, progress, game, asked.is_adv);
  std::size_t filled = 0;
  for (int chara : asked.chara_ids) {
    bool isHere = std::ranges::any_of(cast, [&](auto& one) { return one->id == chara; });
    if (!isHere || std::ranges::count(asked.chara_ids, chara) > 1)
      throw Refused{Code::ILLEGAL_ARGUMENT, "このアイドルは編成できません。"};
    ++filled;
  }
  if (static_cast<int>(filled) != game.chara_max)
    throw Refused{Code::ILLEGAL_ARGUMENT, "全員そろっていません。"};

  // One list of skills for each idol, in the order of `chara_ids`: `use_skill0` belongs to the
  // first. Lists beyond the last idol are ignored.
  Array<Array<int>> skills(0);
  for (auto* chosen :
       {&asked.use_skill0, &asked.use_skill1, &asked.use_skill2, &asked.use_skill3, &asked.use_skill4}) {
    if (skills.size() == filled) break;
    // Can't miss, as all of `chara_ids` were found in `cast` above; that check has to stay in
    // front.
    auto one = std::ranges::find(cast, asked.chara_ids[skills.size()], [](auto& one) { return one->id; });
    // A 0 is an empty place and may occur more than once. Any other id has to be among this idol's
    // skills and appear once.
    for (int id : *chosen)
      if (id != 0 &&
          (std::ranges::none_of((*one)->skill_data, [&](auto& skill) { return skill->id == id; }) ||
           std::ranges::count(*chosen, id) > 1))
        throw Refused{Code::ILLEGAL_ARGUMENT, "このスキルは使えません。"};
    if (std::ranges::count_if(*chosen, [](int id) { return id != 0; }) > player.user.skill_max)
      throw Refused{Code::ILLEGAL_ARGUMENT, "スキルが多すぎます。"};
    skills.push_back(Array<int>(chosen->begin(), chosen->end()));
  }
  if (asked.use_link_skill && !player.owns(GameDef::PRIZE_TYPE_LINKSKILL, asked.use_link_skill))
    throw Refused{Code::ILLEGAL_ARGUMENT, "このスペシャルアピールは使えません。"};

  const StageRules& rule = rules<StageRules>();
  bool isShow = asked.is_adv && progress.training.isOwnShow(game.id);
  // On a chapter stage other than an own show both limits are 0, so no stamina can be used there.
  // An event or an own show allows anything from 0 to `max_sp`.
  int least = asked.is_adv || eventOf(game) ? 0 : rule.min_sp;
  int most = asked.is_adv && !isShow ? 0 : rule.max_sp;
  if (asked.use_sp < least || asked.use_sp > most) throw Refused{Code::ILLEGAL_ARGUMENT};
  if (isShow && progress.performance.id == game.id) progress.performance.begun = 0;  // it brought nothing
  // Giving up the running play and taking the stamina wait until the deck has passed its checks,
  // so a refused deck costs neither.
  giveUp(player, progress);
  Player::spend(player.sp, asked.use_sp, Code::ERR_MINIGAME_ENOUGH_POINT);
  // The status NONE keeps `kStart` from accepting the play before `kPreStart` has prepared it.
  progress.performance = {
      game.id, asked.is_adv != 0,   GameDef::MINIGAME_PLAY_STATUS_NONE, asked.use_sp, asked.chara_ids,
      skills,  asked.use_link_skill};
  if (!asked.is_adv) {
    player.minigame = game.id;
    Best& best = progress.best(game.id);
    best.charas = asked.chara_ids;
    best.skills = skills;
    best.link_skill = asked.use_link_skill;
  }
  MinigameDeckFixedResponse reply;
  reply.head = player.header();
  return reply;
});

}  // namespace
}  // namespace server
