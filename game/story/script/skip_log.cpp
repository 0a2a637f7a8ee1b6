/*
 * Keeps the list of skipped blocks for one chapter at a time, as two saved values that belong
 * together: the chapter's id and the list. A skip in another chapter replaces both.
 */
#include "game/story/script/skip_log.h"

#include <algorithm>

#include "platform/files/save_data.h"

namespace Vexa::Scenes::Drama::SkipLog {

using platform::SaveData;

void ADVSkipLogTool::SaveSkipLog(int chapterId, int blockId, bool isSkip) {
  if (!isSkip) return;
  std::vector<int> blocks;
  // For a new chapter the list stays empty here, so the save at the end always overwrites the old
  // chapter's blocks.
  if (SaveData::load<int>(ADVPLAYLOG_CHAPTERID).value_or(-1) == chapterId)
    blocks = GetSkipLog().value_or(blocks);
  else
    SaveData::save(ADVPLAYLOG_CHAPTERID, chapterId);
  if (std::ranges::find(blocks, blockId) != blocks.end()) return;
  blocks.push_back(blockId);
  SaveData::save(ADVPLAYLOG_SKIPFLAGS, blocks);
}

std::optional<std::vector<int>> ADVSkipLogTool::GetSkipLog() {
  return SaveData::load<std::vector<int>>(ADVPLAYLOG_SKIPFLAGS);
}

void ADVSkipLogTool::DeleteSkipLog() {
  SaveData::remove(ADVPLAYLOG_CHAPTERID);
  SaveData::remove(ADVPLAYLOG_SKIPFLAGS);
}

}  // namespace Vexa::Scenes::Drama::SkipLog
