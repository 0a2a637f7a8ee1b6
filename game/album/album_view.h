#pragma once

#include "game/album/event_page.h"
#include "game/album/main_page.h"
#include "game/album/photo_page.h"
#include "game/album/unit_page.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::EpisodeChapter {

// What the album shows.
enum class State : std::int32_t {
  None,
  PhotoEpisode,          // the idols
  EpisodeCharcter,       // the photos of one
  EpisodeChapterSelect,  // the stories of a photo
  EventStoryTop,         // the events
  EventStorySelect,      // the stories of one
  EventStoryOpen,        // one of them was paid for
  UnitStoryTop,          // the units
  UnitStorySelect,       // the stories of one
  MainStoryTop,          // the months
  MainChapterSelect,     // the chapters of one
  MainBlockSelect,       // the blocks of a chapter
};

namespace UI {

// The album: a page for each tab, and the tabs along its edge. A tab whose page is missing stays locked.
class View final : public platform::Component {
 public:
  enum Tab { Main, Unit, Card, Event, Other, Count };
  FIELDS(MainPage, UnitPage, PhotoPage, EventPage, btnMenuRect, tabContents, leaf, room, album)

  void awake() override;
  void start() override;

  // The tab of a list; `Other` for none.
  static Tab TabOf(State state);
  void SetViewMode(State mode);
  void SetAlbumPage(int page);
  // The first call builds the tabs, with that one selected.
  void SetTabButtonMenu(int tab);
  // Without asking for its page.
  void SelectTab(int tab);
  bool IsBadge(int tab) const;
  void EraseTabButton() { btnMenuRect->setActive(false); }
  void ClearContent() { PhotoPage->ClearContent(); }
  static void EpsodeSE();  // of whatever is chosen

  const platform::Ref<MainEpisodeChapter>& GetMainPage() const { return MainPage; }
  const platform::Ref<UnitEpisodeChapter>& GetUnitPage() const { return UnitPage; }
  const platform::Ref<PhotoEpisodeChapter>& GetPhotoPage() const { return PhotoPage; }
  const platform::Ref<EventEpisodeChapter>& GetEventPage() const { return EventPage; }

  platform::Callback<> onClickTabButton;  // SelectTabButtonNo was pressed
  platform::Callback<> onClickBackScene;  // the title bar's back button
  ::HttpRequest::Records<::HttpRequest::Story::SvStoryTab> tabInfo;
  int SelectTabButtonNo = 0;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  struct List;
  AlbumPage* page(int tab) const;
  void buildTab(int tab, bool isSelected);

  platform::Ref<MainEpisodeChapter> MainPage;
  platform::Ref<UnitEpisodeChapter> UnitPage;
  platform::Ref<PhotoEpisodeChapter> PhotoPage;
  platform::Ref<EventEpisodeChapter> EventPage;
  NodeRef btnMenuRect;                        // the tabs
  std::vector<NodeRef> tabContents;           // each of them
  platform::Ref<platform::Rect> room, album;  // the album shrinks into its room
  platform::Ref<platform::Animator> leaf;     // turns over when another tab is opened
  std::vector<NodeRef> TabNewBadge;           // their marks; empty before they are built
};

}  // namespace UI
}  // namespace Vexa::Scenes::EpisodeChapter
