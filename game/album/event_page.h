#pragma once

#include "game/album/album_page.h"
#include "game/album/story_list.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// The stories of events: the events, and what can be read of one. Locked ones open by taking part; while the
// event is over, for diamonds.
class EventEpisodeChapter final : public AlbumPage {
 public:
  using Stories = ::HttpRequest::Story::StoryEventSelectResponse;
  FIELDS(EventTopPage, EventEpisodeListPanel, NoTextTop, NoTextSec, picture, title, term, list, drawings)

  void SetEpisodeView() override;
  void SetEpisodeCapterList() override;
  void ReportOpenStory();  // the chosen story was opened

  // ---- what the scene hands over

  ::HttpRequest::Records<::HttpRequest::Story::SvStoryEventTop> resEventTop;
  void SetEventData(std::shared_ptr<Stories> reply) { resEventSelect = std::move(reply); }

  platform::Callback<> onClickStartEpisodeEvent;  // an event was chosen, or its stories have changed
  platform::Callback<> onClickOpenStory;          // pays for the chosen story
  platform::Callback<> onClickAfterBuyDia;        // there may be more diamonds now
  platform::Callback<> onClickConfirmOpening;     // asks whether to pay; bound when a story is locked

  // ---- what was chosen

  int selectEventId = 0, selectEventStoryId = 0;

  // From the first to the last day; the year stands once when it is the same.
  static std::string termText(std::int64_t start, std::int64_t end);

 private:
  using NodeRef = platform::Ref<platform::Node>;
  void pressLocked(int story);
  void confirmOpening();  // of the chosen story
  void pay(int price, int owned);

  platform::Ref<PictureList> EventTopPage;
  NodeRef EventEpisodeListPanel;
  NodeRef NoTextTop, NoTextSec;  // there is no event, or it has no story
  platform::Ref<platform::RawImage> picture;
  platform::Ref<platform::Text> title, term;
  platform::Ref<StoryList> list;
  std::vector<NodeRef> drawings;  // below the list, by event

  std::shared_ptr<Stories> resEventSelect;
  bool setEventListFlag = false;  // the events are there
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
