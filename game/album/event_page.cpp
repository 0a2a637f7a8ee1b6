/*
 * Lists the events, then the stories of one, and leads the player through paying diamonds for a
 * locked story. A chosen event or story is stored in its select field before the callback runs,
 * and SetEventData has to hand over the reply before SetEpisodeCapterList is called. A locked
 * story goes from pressLocked to confirmOpening to pay, which ends in the shop or in
 * onClickOpenStory. ReportOpenStory then tells what was spent and starts the event again.
 */
#include "game/album/event_page.h"

#include "framework/core/time.h"
#include "game/album/event_story_open.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/window/text_window.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::EventEpisodeChapter)

namespace Vexa::Scenes::EpisodeChapter::UI {

using platform::format;
using Sound = Util::Sound::Player;
using Window = Common::UI::TextWindow::View;

namespace {
auto storyOf(int id) { return Context::data().basedata()->GetStoryData(id); }
}  // namespace

void EventEpisodeChapter::SetEpisodeView() {
  EventTopPage->node().setActive(true);
  EventEpisodeListPanel->setActive(false);
  // The list is built on the first call only, so resEventTop has to be filled by then; later calls
  // just bring the page back.
  if (std::exchange(setEventListFlag, true)) return;
  std::vector<Picture> events;
  for (auto& event : resEventTop)
    events.push_back({event->story_img, {this, [this, id = event->event_id] {
                                           Sound::PlayOk();
                                           selectEventId = id;
                                           onClickStartEpisodeEvent();
                                         }}});
  EventTopPage->Show(events);
  NoTextTop->setActive(events.empty());
}

std::string EventEpisodeChapter::termText(std::int64_t start, std::int64_t end) {
  using QRVFW::Common::Time::UnixTime;
  auto year = [](std::int64_t time) { return UnixTime::ConvertDateTime(time).year; };
  return UnixTime::ConvertDateTimeString(start, "yyyy/MM/dd") + "～" +
         UnixTime::ConvertDateTimeString(end, year(start) == year(end) ? "MM/dd" : "yyyy/MM/dd");
}

void EventEpisodeChapter::SetEpisodeCapterList() {
  EventTopPage->node().setActive(false);
  EventEpisodeListPanel->setActive(true);
  // Off first, so the picture of the event before isn't seen while the new one loads.
  picture->setEnabled(false);
  Util::Loader::Manager::LoadTexture(resEventSelect->story_img + ".png", GroupName, picture);
  title->setText(resEventSelect->name);
  term->setText(termText(resEventSelect->start_tm, resEventSelect->end_tm));
  // Drawing 0 belongs to event 1: for event 3 only drawings[2] is shown, and an id beyond the list
  // hides them all.
  for (int i = 0; i < static_cast<int>(drawings.size()); ++i) drawings[i]->setActive(i + 1 == selectEventId);

  std::vector<Story> stories;
  for (auto& story : resEventSelect->story) {
    auto base = storyOf(story->story_id);
    // A story without master data is left out. pressLocked and confirmOpening look the same id up
    // again and count on finding it.
    if (!base) continue;
    if (story->is_lock) {
      // Each locked story sets the same binding, so repeating it changes nothing.
      onClickConfirmOpening = {this, [this] { confirmOpening(); }};
      stories.push_back({.text = base->open_condition,
                         .label = "開放する",
                         .isLocked = true,
                         .press = {this, [this, id = base->id] { pressLocked(id); }}});
    } else {
      stories.push_back({.text = base->name, .isNew = story->is_badge, .press = {this, [this, id = base->id] {
                                                                                   Sound::PlayOk();
                                                                                   selectEventStoryId = id;
                                                                                   onClickStartDrama();
                                                                                 }}});
    }
  }
  list->Show(stories);
  NoTextSec->setActive(stories.empty());
}

// ---------------------------------------------------------------- opening for diamonds

// Who can still take part isn't asked to pay.
void EventEpisodeChapter::pressLocked(int story) {
  std::int64_t now = QRVFW::Common::Time::Manager::clientTime();
  // Both ends belong to the event. Here the press only explains the condition, and
  // selectEventStoryId keeps its former value.
  if (resEventSelect->start_tm <= now && now <= resEventSelect->end_tm) {
    auto window = Window::Create("開放条件", storyOf(story)->open_condition);
    window->SetButton(0, "閉じる", Window::BUTTON_COLOR::White, {}, true);
    return;
  }
  Sound::PlayOk();
  selectEventStoryId = story;
  onClickConfirmOpening();
}

void EventEpisodeChapter::confirmOpening() {
  auto story = storyOf(selectEventStoryId);
  auto& cp = *resEventSelect->head->user->cp;
  // Free and bought diamonds count alike: 30 free and 20 bought make 50. The sum is handed on to
  // pay, so the window and the later check use the same number.
  int owned = cp.free + cp.buy;
  EventStoryOpenView::CreateEventStoryOpenWindow(
      owned, *story, {this, [this, owned, price = story->cost_cp_num] { pay(price, owned); }});
}

void EventEpisodeChapter::pay(int price, int owned) {
  // Owning exactly the price is enough: with 50 diamonds, a price of 50 leads to the question
  // below and 51 to the shop.
  if (owned < price) return Common::UI::Shop::Manager::CreateBuyDia(onClickAfterBuyDia);
  auto window = Window::Create(
      "ストーリー開放", format("ダイヤを{0}個消費してストーリーを開放します。\nよろしいですか？", price), {},
      Window::BUTTON_TYPE::Type2);
  window->SetButton(0, "いいえ", Window::BUTTON_COLOR::White, {window.get(), [] { Sound::PlayCancel(); }},
                    true);
  window->SetButton(1, "はい", Window::BUTTON_COLOR::Blue, {this, [this] { onClickOpenStory(); }}, true);
}

void EventEpisodeChapter::ReportOpenStory() {
  auto story = storyOf(selectEventStoryId);
  auto window = Window::Create(
      "確認", format("ダイヤを{0}個消費してストーリーを開放しました。", story ? story->cost_cp_num : 0));
  window->SetButton(0, "閉じる", Window::BUTTON_COLOR::White,
                    {this,
                     [this] {
                       Sound::PlayCancel();
                       // selectEventId still names the event, so its stories can be fetched again
                       // and replace the list that was built with the lock.
                       onClickStartEpisodeEvent();
                     }},
                    true);
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
