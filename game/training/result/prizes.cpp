#include "game/training/result/prizes.h"

#include "framework/http/define.h"

namespace Vexa::Scenes::Training::ChapterResult {

using Cause = QRVFW::Server::AddCauseDef;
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
Prize ExchangedPrize(const Pack& reward) { return lastOf(reward, Cause::LINKSKILL_OVERLV); }
Prize FirstClearPrize(const Pack& reward) { return lastOf(reward, Cause::ADV_CLEAR1); }

}  // namespace Vexa::Scenes::Training::ChapterResult
