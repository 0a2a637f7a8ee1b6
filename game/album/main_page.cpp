/*
 * Leads through the main story in three steps: months, chapters, blocks. A press on an open month
 * or chapter stores the choice and runs a callback; SetMainChapterData or SetMainBlockData has to
 * hand over the reply before the next list is built. Chapters and blocks share one panel, filled
 * by showList, and a block is played only after the player agrees in askToPlay.
 */
#include "game/album/main_page.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::MainEpisodeChapter)

namespace Vexa::Scenes::EpisodeChapter::UI {

using Sound = Util::Sound::Player;

void MainEpisodeChapter::SetEpisodeView() {
  MainTopPage->node().setActive(true);
  listPage->setActive(false);
  // The months are built once, from what resMainTop holds at the first call.
  if (std::exchange(setMainListFlag, true)) return;
  std::vector<Picture> months;
  for (auto& month : resMainTop) {
    auto open = [this, month] {
      Sound::PlayOk();
      // A month with a condition is closed: the press explains it, and selectMainId keeps its
      // former value.
      if (!month->open_condition.empty()) return ShowCondition(month->open_condition, onClickGoChapter, true);
      selectMainId = month->group_id;
      onClickStartEpisodeMain();
    };
    months.push_back({month->story_img, {this, open}, month->group_name, month->open_condition});
  }
  MainTopPage->Show(months);
  none->setActive(months.empty());
}

void MainEpisodeChapter::SetEpisodeCapterList() {
  std::vector<Story> stories;
  for (auto& chapter : resMainChapterData->chapter_list) {
    auto base = Context::data().basedata()->GetChapterData(chapter->chapter_id);
    if (!base) continue;
    constexpr int kMainStory = 1;
    // Name "A" and sub "B" give "A:" above "B" in the list, and "A:B" as the title over the
    // blocks.
    std::string name = base->name + ":";
    stories.push_back({.text = name + "\n" + base->sub,
                       .isSpecial = base->type != kMainStory,
                       .press = {this, [this, name = name + base->sub, id = base->id] {
                                   Sound::PlayOk();
                                   selectMainChapterId = id;
                                   // SetStoryBlockList takes its title from here, so it is set
                                   // before the callback that leads there.
                                   chapterTitle = name;
                                   onClickStartBlockMain();
                                 }}});
  }
  showList("", stories);
}

void MainEpisodeChapter::SetStoryBlockList() {
  std::vector<Story> stories;
  for (auto& block : resMainBlockData->block_list) {
    if (block->is_lock)
      stories.push_back(
          {.text = block->open_condition,
           .label = "開放条件",
           .isLocked = true,
           .press = {this, [this, block] { ShowCondition(block->open_condition, onClickGoChapter, true); }}});
    else
      stories.push_back({.text = block->block_name, .press = {this, [this, block] { askToPlay(*block); }}});
  }
  showList(chapterTitle, stories);
}

void MainEpisodeChapter::showList(const std::string& name, const std::vector<Story>& stories) {
  MainTopPage->node().setActive(false);
  listPage->setActive(true);
  picture->setEnabled(false);
  // The blocks show the picture of the chapter reply too, so resMainChapterData has to be there
  // for both lists.
  Util::Loader::Manager::LoadTexture(resMainChapterData->story_img + ".png", GroupName, picture);
  title->setText(name);
  // Without a name the title's parent is hidden as well, not just the text left empty.
  title->node().parent()->setActive(!name.empty());
  list->Show(stories);
}

void MainEpisodeChapter::askToPlay(const Block& block) {
  using Window = Common::UI::TextWindow::View;
  auto window =
      Window::Create("メインストーリー", block.block_name + "を再生します。", {}, Window::BUTTON_TYPE::Type2);
  window->SetButton(0, "いいえ", Window::BUTTON_COLOR::White, {}, true);
  // Id and index are copied, so the answer doesn't depend on the block still being there.
  window->SetButton(1, "はい", Window::BUTTON_COLOR::Blue,
                    {this,
                     [this, id = block.block_id, index = block.index] {
                       Sound::PlayOk();
                       selectMainBlockId = id;
                       selectMainBlockIndex = index;
                       onClickStartDrama();
                     }},
                    true);
}

platform::Shared<MainEpisodeChapter::Block> MainEpisodeChapter::SelectMainBlockSelect() const {
  // Null before the first block reply, and also when a newer reply, such as that of another
  // chapter, doesn't have the stored id.
  if (resMainBlockData)
    for (auto& block : resMainBlockData->block_list)
      if (block->block_id == selectMainBlockId) return block;
  return nullptr;
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
