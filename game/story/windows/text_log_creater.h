#pragma once

#include <vector>

#include "game/api/records/chapter.h"
#include "game/story/windows/text_log_data.h"

namespace Vexa::Scenes::Drama {

// Tells again what the reader of a block has seen, by the answers and routes that the server remembers.
struct TextLogCreater {
  // Nothing when the chapter's scripts don't hold it.
  static std::vector<TextLogData> CreateLog(const ::HttpRequest::Adv::SvAdvReadBlock& read);
};

}  // namespace Vexa::Scenes::Drama
