#pragma once

#include "game/api/records/player.h"

// What a chapter's reward holds for a reason of its own. None when it has no such prize, the last when it has
// several.
namespace Vexa::Scenes::Training::ChapterResult {

using Prize = platform::Shared<::HttpRequest::Util::SvPrize>;

Prize DrawnPrize(const ::HttpRequest::Util::SvRewardPack& reward);  // from the treasure of the clear rank
Prize ExchangedPrize(
    const ::HttpRequest::Util::SvRewardPack& reward);  // in place of a mastered special appeal
Prize FirstClearPrize(const ::HttpRequest::Util::SvRewardPack& reward);

}  // namespace Vexa::Scenes::Training::ChapterResult
