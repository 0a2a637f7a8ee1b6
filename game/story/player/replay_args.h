#pragma once

#include <string>

#include "game/api/play/script.h"
#include "game/api/play/story.h"
#include "game/api/player/card.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::EpisodeChapterEvent {

// A story to be played outside a chapter. It goes to "DramaLoading" first, which fetches what it needs.
struct Args {
  std::shared_ptr<::HttpRequest::Card::CardEpisodeResponse> res;
  std::shared_ptr<::HttpRequest::Script::ScriptResponse> sres;             // wins over `res`
  platform::Shared<::HttpRequest::Story::SvStoryMainBlockSelect> bselect;  // a block of the main story
  platform::Callback<> cb;                                                 // at its end
  std::string retArg;  // what the screen that asked for it gets back

  std::string script() const {
    return sres && !sres->script.empty() ? sres->script : res ? res->script : std::string();
  }
};

}  // namespace Vexa::Scenes::EpisodeChapterEvent
