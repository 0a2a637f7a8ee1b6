#pragma once

#include <optional>
#include <vector>

namespace Vexa::Scenes::Drama::SkipLog {

// Remembers on which days of a chapter the reader has skipped the story. The chapter's end tells it to the
// server.
class ADVSkipLogTool {
 public:
  static constexpr const char *ADVPLAYLOG_CHAPTERID = "AUTOPLAYLOG_CHAPTERID",
                              *ADVPLAYLOG_SKIPFLAGS = "AUTOPLAYLOG_AUTOFLAGS";
  static void SaveSkipLog(int chapterId, int blockId, bool isSkip);
  static std::optional<std::vector<int>> GetSkipLog();
  static void DeleteSkipLog();
};

}  // namespace Vexa::Scenes::Drama::SkipLog
