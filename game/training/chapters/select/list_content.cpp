/*
 * Fills one line of a chapter list from the server's record. SetData writes the texts and leaves
 * the special look to the base panel, which changes its colour and parent node.
 */
#include "game/training/chapters/select/list_content.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::UI::ChapterListContent)
KNOWN(Vexa::Scenes::Training::ChapterSelect::UI::ChapterListContentT)

namespace Vexa::Scenes::Training::ChapterSelect::UI {

void ChapterPanel::isSpecial(bool special) {
  panelObjcet->component<platform::Image>()->setColor(special ? specialColor : normalColor);
  panelObjcet->setParent(special ? specialPos : normalPos, false);
}

void ChapterListContent::start() {
  for (auto& item : items) item->node().setActive(false);
}

void ChapterListContent::SetData(const ::HttpRequest::Adv::SvAdvChapterSelement& chapter) {
  constexpr std::string_view kRanks = "DCBAS";
  constexpr int kSpecial = 2;
  titleText->setText(chapter.name());
  apText->setText(std::to_string(chapter.ap()));
  isNew(chapter.is_new);
  isSpecial(chapter.type() == kSpecial);
  platform::Color reached;
  fromText(reached, "gold");
  // Stops at the shorter list, so missions beyond the last star are ignored. A null goal is
  // skipped; progress 3 of 3 counts as reached.
  for (std::size_t i = 0; i < std::min(stars.size(), chapter.mission_info.size()); ++i)
    if (auto& goal = chapter.mission_info[i]; goal && goal->old_progress >= goal->complete)
      stars[i]->setColor(reached);
  int rank = chapter.max_clear_rank;
  // Ranks count from 1: 1 gives D, 4 gives kRanks[3], which is A, and 5 gives S. A value outside,
  // such as 0, leaves the text empty.
  bool hasRank = rank >= 1 && rank <= static_cast<int>(kRanks.size());
  rankText->setText(hasRank ? std::string(1, kRanks[rank - 1]) : "");
}

}  // namespace Vexa::Scenes::Training::ChapterSelect::UI
