/*
 * Lets a developer pick a story from three columns and fetches its script. start asks the server
 * for the whole tree of types, chapters and events; after that the columns are filled from it
 * without further requests. The widgets are drawn anew in each pass, and a press changes the
 * indices, the texts below it and the selected strings together. isWaiting ties the parts
 * together: while it is set nothing is drawn, so nothing can be pressed during a request or after
 * leaving.
 */
#include "game/debug/story_browser.h"

#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"
#include "game/data/connection.h"
#include "platform/render/window.h"
#include "platform/values/strings.h"

KNOWN(Vexa::DebugAdvViewer)

namespace Vexa {

using platform::Window;
using QRVFW::Common::FitGUI;
using QRVFW::Common::Gui;
using namespace ::HttpRequest::Script;

namespace {

// In pixels of the screen.
constexpr float kSpace = 20, kButtons = 70;

// Compares keys as text, because the columns hold only strings while some keys are numbers: the
// key 12 is found as "12". The result points into the list itself and is valid only as long as
// that list isn't replaced.
template <class Entry>
const Entry* find(const ::HttpRequest::Records<Entry>& list, const std::string& key) {
  auto keyOf = [](const Entry& entry) {
    if constexpr (std::is_same_v<decltype(entry.k), int>)
      return std::to_string(entry.k);
    else
      return entry.k;
  };
  auto found = std::ranges::find_if(list, [&](auto& entry) { return keyOf(*entry) == key; });
  return found == list.end() ? nullptr : &**found;
}

// An empty column yields an empty string, which later finds no entry. The index must not be
// negative.
std::string entryOf(const std::vector<std::string>& texts, int index) {
  return index < static_cast<int>(texts.size()) ? texts[index] : std::string();
}

}  // namespace

// ---------------------------------------------------------------- the screen

void DebugAdvViewer::SetResolution(int width, int height, bool fullScreen) {
  Window::setDrawnSize({width, height});
  // The mode is touched only when it differs, since most calls here change nothing but the size.
  if (Window::isFullScreen() != fullScreen) Window::setFullScreen(fullScreen);
}

// On a fine screen the widgets would be too small for a finger.
void DebugAdvViewer::enable() {
  constexpr float kWidest = 800;
  platform::Vec2 size = Window::drawnSize();
  // Kept before the size is changed, since disable restores exactly these.
  screenW = static_cast<int>(size.x), screenH = static_cast<int>(size.y);
  // A width of 1600 gives 0.5, so 1600 x 2560 is drawn as 800 x 1280. A width of 720 gives 1 and
  // stays as it is: the picture is never enlarged.
  float scale = std::min(kWidest / size.x, 1.f);
  SetResolution(static_cast<int>(size.x * scale), static_cast<int>(size.y * scale), Window::isFullScreen());
}

void DebugAdvViewer::disable() {
  Gui::current().leave();
  SetResolution(screenW, screenH, Window::isFullScreen());
}

// ---------------------------------------------------------------- the list

// Without a list there are still the ways out and to the single commands.
void DebugAdvViewer::start() {
  Connection::Http::Request(ScriptListRequest::Create(),
                            {this,
                             [this](auto& reply, int, auto&) {
                               // Cleared before the reply is checked. Otherwise a failed request
                               // would leave the screen without any widgets, even without Back.
                               isWaiting = false;
                               if (!reply) return;
                               resList = *reply;
                               for (auto& type : resList.list) parents.push_back(type->k);
                               Sort(parents);
                             }},
                            false);
}

// Upper and lower case count as equal. The order is that of text, also for chapters, so "10"
// stands before "2".
void DebugAdvViewer::Sort(Texts& texts) { std::ranges::sort(texts, {}, platform::lowerCase); }

auto DebugAdvViewer::GetSvDbgAdvScriptType(const std::string& name) const -> const Type* {
  return find(resList.list, name);
}
auto DebugAdvViewer::GetSvDbgAdvScriptId(const Type* type, const std::string& id) const -> const Chapter* {
  // A missing type gives a missing chapter, and that a missing script, so the three lookups can be
  // nested without checks in between.
  return type ? find(type->v, id) : nullptr;
}
auto DebugAdvViewer::GetSvDbgAdvScript(const Chapter* chapter, const std::string& event) const
    -> const Script* {
  return chapter ? find(chapter->v, event) : nullptr;
}

void DebugAdvViewer::RefreshChapters(const std::string& type) {
  chapters.clear();
  if (auto* found = GetSvDbgAdvScriptType(type))
    for (auto& chapter : found->v) chapters.push_back(std::to_string(chapter->k));
  Sort(chapters);
}

void DebugAdvViewer::RefreshEvents(const std::string& type, const std::string& chapter) {
  events.clear();
  if (auto* found = GetSvDbgAdvScriptId(GetSvDbgAdvScriptType(type), chapter))
    for (auto& event : found->v) events.push_back(event->k);
  Sort(events);
}

// Has to follow each change of an index or a list: the label and play read these strings, not the
// indices.
void DebugAdvViewer::RefreshSeletedStr() {
  selected_parent = entryOf(parents, idxParent);
  selected_chapter = entryOf(chapters, idxChapter);
  selected_event = entryOf(events, idxEvent);
}

// ---------------------------------------------------------------- the widgets

void DebugAdvViewer::lateUpdate() {
  if (!isWaiting && !QRVFW::DebugMenu::Manager::Show()) Gui::current().pass([this] { draw(); });
}

void DebugAdvViewer::draw() {
  Gui& gui = Gui::current();
  gui.page = this;
  gui.begin(Gui::Group::Column);
  gui.space(kSpace);
  gui.begin(Gui::Group::Row);
  // Until a type has been chosen nothing is marked here, although idxParent is already 0.
  if (int i = column(parents, selected_parent.empty() ? -1 : idxParent, scroll); i >= 0) {
    idxParent = i, idxChapter = idxEvent = 0;
    RefreshChapters(parents[i]);
    // A new type selects its first chapter and that chapter's first event, so one press can be
    // enough for Play. The lists have to be refilled before the strings are read from them.
    RefreshEvents(parents[i], entryOf(chapters, 0));
    RefreshSeletedStr();
    scroll_chapter = scroll_event = {0, 0};
  }
  // Drawn after the first column has been handled, so it already shows the chapters of a type
  // pressed in this pass.
  if (int i = column(chapters, idxChapter, scroll_chapter); i >= 0) {
    idxChapter = i, idxEvent = 0;
    RefreshEvents(selected_parent, chapters[i]);
    RefreshSeletedStr();
    scroll_event = {0, 0};
  }
  if (int i = column(events, idxEvent, scroll_event); i >= 0) {
    idxEvent = i;
    RefreshSeletedStr();
  }
  gui.end();

  float width = Window::drawnSize().x;
  gui.label(selected_parent + "/" + selected_chapter + "/" + selected_event, FitGUI::BoxStyle(), {width, 0});
  gui.begin(Gui::Group::Row);
  auto button = [&](const char* text) {
    return gui.button(text, FitGUI::ButtonStyle(), {width / 3, kButtons});
  };
  // All three are drawn before one of them acts, and the groups are closed first, because an
  // action may leave this screen or hide the widgets.
  bool back = button("Back"), effects = button("EffectMode"), plays = button("Play");
  gui.end();
  gui.space(kSpace);
  gui.end();
  if (back)
    Back();
  else if (effects)
    onClickStartDrama(true);
  else if (plays)
    play();
}

// The number of the text that was pressed, else -1.
int DebugAdvViewer::column(const Texts& texts, int chosen, platform::Vec2& position) const {
  Gui& gui = Gui::current();
  constexpr float kLabel = 56;
  platform::Vec2 screen = Window::drawnSize();
  // What the label, the buttons and the two spaces leave: of a height of 1280, 1280 - 40 - 70 - 56
  // = 1114.
  QRVFW::Common::GuiSize size{screen.x / 3, screen.y - 2 * kSpace - kButtons - kLabel};
  int pressed = -1;
  gui.begin(Gui::Group::Box, size);
  gui.beginScroll(position, size);
  // Ends at the first press, and the scroll area and the box are still closed below. Leaving from
  // inside the loop would skip that.
  for (int i = 0; i < static_cast<int>(texts.size()) && pressed < 0; ++i) {
    auto style = FitGUI::MakeStyle({QRVFW::Common::GuiStyle::Anchor::MiddleLeft}, FitGUI::fontSizeSmall);
    if (i == chosen) style.background = FitGUI::bgTexBlue;
    if (gui.button(texts[i], style, {gui.room().x, 0})) pressed = i;
  }
  gui.endScroll();
  gui.end();
  return pressed;
}

void DebugAdvViewer::Back() {
  // The flag stays set, so a second press can't ask for the change of scene again.
  if (!std::exchange(isWaiting, true)) onClickBackScene();
}

void DebugAdvViewer::play() {
  auto* script = GetSvDbgAdvScript(
      GetSvDbgAdvScriptId(GetSvDbgAdvScriptType(selected_parent), selected_chapter), selected_event);
  // Nothing has been chosen, or the chosen chapter has no events.
  if (!script) return;
  isWaiting = true;
  Connection::Http::Request(
      ScriptRequest::Create(std::int64_t{script->id}, script->block_id, script->type, script->index),
      {this,
       [this](auto& reply, int, auto&) {
         isWaiting = false;
         // The widgets are back by now, so another story can be tried after a failure or an empty
         // script.
         if (!reply || reply->script.empty()) return;
         // Has to be stored before the callback, whose false tells the host to take the text from
         // here.
         script_data = reply->script;
         onClickStartDrama(false);
       }},
      false);
}

}  // namespace Vexa
