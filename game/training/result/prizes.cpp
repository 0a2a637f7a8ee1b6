/*
 * Divides a chapter's reward among those who tell of it. Three lookups pick single prizes by
 * cause, and OtherPrizes and OtherAppeals use them to leave out what is told already. Nothing is
 * kept between calls and the pack isn't changed.
 */
#include "game/training/result/prizes.h"

#include <algorithm>

#include "framework/http/define.h"
#include "framework/http/define_game.h"

namespace Vexa::Scenes::Training::ChapterResult {

using Cause = QRVFW::Server::AddCauseDef;
using Def = QRVFW::Server::GameDef;
using Pack = ::HttpRequest::Util::SvRewardPack;

namespace {

Prize lastOf(const Pack& reward, int cause) {
  Prize found;
  for (auto& prize : reward.prize)
    if (prize && prize->cause == cause) found = prize;
  return found;
}

}  // namespace

Prize DrawnPrize(const Pack& reward) { return lastOf(reward, Cause::ADV_CLEAR_RAND); }
Prize ExchangedPrize(const Pack& reward) {
  auto drawn = DrawnPrize(reward);
  // Without a drawn special appeal the result is null, even if the pack holds a prize with this
  // cause.
  return drawn && drawn->type == Def::PRIZE_TYPE_LINKSKILL ? lastOf(reward, Cause::LINKSKILL_OVERLV)
                                                           : nullptr;
}
Prize FirstClearPrize(const Pack& reward) { return lastOf(reward, Cause::ADV_CLEAR1); }

PrizeData::List OtherPrizes(const Pack& reward) {
  const Prize told[] = {DrawnPrize(reward), ExchangedPrize(reward), FirstClearPrize(reward)};
  constexpr int kToldByType[] = {Def::PRIZE_TYPE_CHAPTER, Def::PRIZE_TYPE_LINKSKILL,
                                 Def::PRIZE_TYPE_CHARASKILL, Def::PRIZE_TYPE_CHARAPARA_MAX};
  PrizeData::List others;
  for (auto& prize : reward.prize) {
    if (!prize || std::ranges::find(told, prize) != std::end(told) || prize->cause == Cause::ADV_MISSION ||
        std::ranges::find(kToldByType, prize->type) != std::end(kToldByType))
      continue;
    auto same = std::ranges::find_if(
        others, [&](auto& other) { return other->type() == prize->type && other->id() == prize->id; });
    // The first of a kind goes in as a copy, since later ones add to its number and the pack must
    // keep its own. Amounts of 3 and 2 become one entry of 5.
    if (same == others.end())
      others.push_back(std::make_shared<PrizeData>(std::make_shared<::HttpRequest::Util::SvPrize>(*prize)));
    else
      (*same)->sv_data->num += prize->num;
  }
  return others;
}

std::deque<platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>> OtherAppeals(const Pack& reward) {
  auto drawn = DrawnPrize(reward);
  bool isTold = drawn && drawn->type == Def::PRIZE_TYPE_LINKSKILL && !ExchangedPrize(reward);
  std::deque<platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>> others;
  // While isTold holds, the whole list stays empty. Otherwise a rise from level 2 to 3 goes in,
  // and 3 to 3 stays out.
  for (auto& get : reward.link_skill)
    if (!isTold && get && get->skill && get->old_lv != get->skill->lv) others.push_back(get);
  return others;
}

}  // namespace Vexa::Scenes::Training::ChapterResult
