#pragma once

#include "game/album/album_page.h"
#include "game/album/story_list.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// The main story: months, the chapters of one, the blocks of a chapter.
class MainEpisodeChapter final : public AlbumPage {
 public:
  using Chapters = ::HttpRequest::Story::StoryMainChapterSelectResponse;
  using Blocks = ::HttpRequest::Story::StoryMainBlockSelectResponse;
  using Block = ::HttpRequest::Story::SvStoryMainBlockSelect;
  FIELDS(MainTopPage, listPage, none, picture, title, list)

  void SetEpisodeView() override;
  void SetEpisodeCapterList() override;
  void SetStoryBlockList();

  // ---- what the scene hands over

  ::HttpRequest::Records<::HttpRequest::Story::SvStoryMainTop> resMainTop;
  void SetMainChapterData(std::shared_ptr<Chapters> reply) { resMainChapterData = std::move(reply); }
  void SetMainBlockData(std::shared_ptr<Blocks> reply) { resMainBlockData = std::move(reply); }

  platform::Callback<> onClickStartEpisodeMain;  // a month was chosen
  platform::Callback<> onClickStartBlockMain;    // a chapter was chosen
  platform::Callback<> onClickGoChapter;         // to where a locked block opens

  // ---- what was chosen

  int selectMainId = 0, selectMainChapterId = 0, selectMainBlockId = 0, selectMainBlockIndex = 0;
  // None when the chosen block isn't in the list.
  platform::Shared<Block> SelectMainBlockSelect() const;

 private:
  // The list beside the month's picture, which has the chapter's name below it while its blocks are listed.
  void showList(const std::string& name, const std::vector<Story>& stories);
  void askToPlay(const Block& block);

  platform::Ref<PictureList> MainTopPage;
  platform::Ref<platform::Node> listPage, none;
  platform::Ref<platform::RawImage> picture;
  platform::Ref<platform::Text> title;
  platform::Ref<StoryList> list;

  std::shared_ptr<Chapters> resMainChapterData;
  std::shared_ptr<Blocks> resMainBlockData;
  std::string chapterTitle;
  bool setMainListFlag = false;  // the months are there
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
