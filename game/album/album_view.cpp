/*
 * Puts one page of the album on show for a requested state and keeps the tabs in step. SetViewMode
 * looks the state up in a table whose row gives the tab and the call that fills its page; that
 * call runs last, after the page is switched on and the tabs are built or refreshed. A pressed tab
 * goes the other way: its number is left in SelectTabButtonNo and onClickTabButton runs, so the
 * press itself doesn't change the page.
 */
#include "game/album/album_view.h"

#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::View)

namespace Vexa::Scenes::EpisodeChapter::UI {

struct View::List {
  State state;
  Tab tab;
  void (*build)(const View& view);
  static const List kAll[];
};
// A state may stand here only once, since the search takes the first match. State::None has no
// row: TabOf gives Other for it, and SetViewMode leaves the album as it is.
const View::List View::List::kAll[] = {
    {State::PhotoEpisode, Card, [](auto& view) { view.PhotoPage->SetEpisodeView(); }},
    {State::EpisodeCharcter, Card, [](auto& view) { view.PhotoPage->SetEpisodeCharacter(); }},
    {State::EpisodeChapterSelect, Card, [](auto& view) { view.PhotoPage->SetEpisodeCapterList(); }},
    {State::EventStoryTop, Event, [](auto& view) { view.EventPage->SetEpisodeView(); }},
    {State::EventStorySelect, Event, [](auto& view) { view.EventPage->SetEpisodeCapterList(); }},
    {State::EventStoryOpen, Event, [](auto& view) { view.EventPage->ReportOpenStory(); }},
    {State::UnitStoryTop, Unit, [](auto& view) { view.UnitPage->SetEpisodeView(); }},
    {State::UnitStorySelect, Unit, [](auto& view) { view.UnitPage->SetEpisodeCapterList(); }},
    {State::MainStoryTop, Main, [](auto& view) { view.MainPage->SetEpisodeView(); }},
    {State::MainChapterSelect, Main, [](auto& view) { view.MainPage->SetEpisodeCapterList(); }},
    {State::MainBlockSelect, Main, [](auto& view) { view.MainPage->SetStoryBlockList(); }}};

View::Tab View::TabOf(State state) {
  auto* list = std::ranges::find(List::kAll, state, &List::state);
  return list == std::end(List::kAll) ? Other : list->tab;
}

// Beside a notch there is less room than the album is wide.
void View::start() {
  // It shrinks but never grows: a room of 900 for an album of 1200 gives 0.75, a room of 1500
  // gives 1.
  float scale = std::min(1.0f, room->width() / album->width());
  album->node().setLocalScale({scale, scale, 1});
}

void View::SetViewMode(State mode) {
  auto* list = std::ranges::find(List::kAll, mode, &List::state);
  if (list == std::end(List::kAll)) return;
  SetAlbumPage(list->tab);
  SetTabButtonMenu(list->tab);
  list->build(*this);
}

AlbumPage* View::page(int tab) const {
  // In the order of Tab, whose values index it. Other and numbers out of range give null, as does
  // a page that isn't set.
  AlbumPage* pages[] = {MainPage.get(), UnitPage.get(), PhotoPage.get(), EventPage.get()};
  return tab >= 0 && tab < Other ? pages[tab] : nullptr;
}

void View::SetAlbumPage(int shown) {
  if (!page(shown)) return;
  for (int tab = 0; tab < Other; ++tab)
    if (auto* other = page(tab)) other->node().setActive(tab == shown);
}

// ---------------------------------------------------------------- the tabs

void View::awake() { btnMenuRect->setActive(false); }

void View::SetTabButtonMenu(int tab) {
  // buildTab adds one mark per tab in order, so an empty list means no tab is built yet, and a
  // mark's index is its tab. Later calls ignore `tab` and only refresh the marks.
  if (TabNewBadge.empty()) {
    btnMenuRect->setActive(true);
    for (int i = 0; i < Count; ++i) buildTab(i, i == tab);
  }
  for (int i = 0; i < Count; ++i) TabNewBadge[i]->setActive(IsBadge(i));
}

void View::buildTab(int tab, bool isSelected) {
  auto& object = tabContents[tab];
  TabNewBadge.push_back(Common::UI::Badge::View::CreateUpdate(object->find("anim_root/null_ui_icon_mark")));
  bool isOpen = page(tab) != nullptr;
  object->find("anim_root/image_btn_lock")->setActive(!isOpen);
  object->find("anim_root/image_btn_off")->setActive(isOpen);
  auto toggle = object->component<platform::Toggle>();
  toggle->setGroup(btnMenuRect->component<platform::ToggleGroup>());
  toggle->setInteractable(isOpen);
  if (!isOpen) return;
  // Switched on before the listener is added, so that building the selected tab doesn't count as a
  // press.
  if (isSelected) toggle->setOn(true);
  toggle->onValueChanged().add({this, [this, tab](bool on) {
                                  // A tab that goes off reports here too; only the one that goes
                                  // on counts.
                                  if (!on) return;
                                  EpsodeSE();
                                  leaf->setTrigger("turn");
                                  ClearContent();
                                  SelectTabButtonNo = tab;
                                  onClickTabButton();
                                }});
}

void View::EpsodeSE() { Util::Sound::Player::PlayOk(); }

void View::SelectTab(int tab) {
  if (page(tab)) tabContents[tab]->component<platform::Toggle>()->setOnSilently(true);
}

// The server counts the tabs from 1.
bool View::IsBadge(int tab) const {
  // Card, 2 here, is type 3 there. A tab without a record has no mark.
  auto info = std::ranges::find_if(tabInfo, [&](auto& info) { return info->type == tab + 1; });
  return info != tabInfo.end() && (*info)->badge;
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
