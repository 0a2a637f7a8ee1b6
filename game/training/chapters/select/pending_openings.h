/*
 * Holds one queue, shared by the whole program, of chapters whose opening is still to be shown.
 * Entries join at the back, sort() puts them in order, and the front one is read and then removed.
 * Lookups hand out pointers into the queue itself, so a pointer is of no use once its entry has
 * been removed or the queue sorted or cleared.
 */
#pragma once

#include <deque>

#include "game/api/play/chapter_list.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// A chapter that opens before the player's eyes, and where it stands.
struct chapterBlockOpen {
  using Group = ::HttpRequest::Adv::SvAdvChapterGroup;
  using Chapter = platform::Shared<::HttpRequest::Adv::SvAdvChapterSelement>;

  chapterBlockOpen(const Group& group, Chapter chapter)
      : chapter(std::move(chapter)), tabID(group.tab), groupID(group.id), groupName(group.name) {}
  const Chapter& getChapter() const { return chapter; }
  int getOpenID() const { return chapter->open_eff; }

  Chapter chapter;
  int tabID = -1, groupID = -1;
  std::string groupName;
};

// Those that are still to open, in their order. The list lives as long as the chapter select.
class PendingOpenings {
 public:
  static void AddOpenChapter(const chapterBlockOpen::Group& group, const chapterBlockOpen::Chapter& chapter) {
    blockOpenList.emplace_back(group, chapter);
  }
  // Ascending by open_eff, and stable: 2, 1, 2 becomes 1, 2, 2 with the two equal ones still in
  // the order they were added.
  static void sort() { std::ranges::stable_sort(blockOpenList, {}, &chapterBlockOpen::getOpenID); }
  static const chapterBlockOpen* getHeadBlock(std::size_t id = 0) {
    return id < blockOpenList.size() ? &blockOpenList[id] : nullptr;
  }
  static const chapterBlockOpen* getBlock(int chapterID);
  static void remove() {
    if (!blockOpenList.empty()) blockOpenList.pop_front();
  }
  static void CleanOpenChapter() { blockOpenList.clear(); }
  // Being queued isn't enough: an entry whose open_eff is 0 answers false, just like a chapter
  // that isn't in the queue.
  static bool isOpenPrepare(int chapterID) {
    auto* block = getBlock(chapterID);
    return block && block->getOpenID() != 0;
  }

 private:
  static inline std::deque<chapterBlockOpen> blockOpenList;
};

// Searches from the front, so of two entries for the same chapter the one due first is found.
inline const chapterBlockOpen* PendingOpenings::getBlock(int chapterID) {
  auto block =
      std::ranges::find(blockOpenList, chapterID, [](auto& open) { return open.chapter->chapter_id; });
  return block == blockOpenList.end() ? nullptr : &*block;
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
