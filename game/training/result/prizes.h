#pragma once

#include <deque>

#include "game/data/prize_data.h"

// What a chapter's reward holds for a reason of its own. None when it has no such prize, the last when it has
// several.
namespace Vexa::Scenes::Training::ChapterResult {

using Prize = platform::Shared<::HttpRequest::Util::SvPrize>;

Prize DrawnPrize(const ::HttpRequest::Util::SvRewardPack& reward);  // from the treasure of the clear rank
Prize ExchangedPrize(
    const ::HttpRequest::Util::SvRewardPack& reward);  // in its place, when it is a mastered special appeal
Prize FirstClearPrize(const ::HttpRequest::Util::SvRewardPack& reward);

// All that neither a page nor a window of its own tells of. Several of a kind are one.
PrizeData::List OtherPrizes(const ::HttpRequest::Util::SvRewardPack& reward);
// The special appeals that are new or have risen, unless the treasure tells of them.
std::deque<platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>> OtherAppeals(
    const ::HttpRequest::Util::SvRewardPack& reward);

}  // namespace Vexa::Scenes::Training::ChapterResult
