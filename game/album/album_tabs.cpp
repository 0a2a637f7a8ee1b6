/*
 * Connects the album's pages with the server. Each bind function gives a page its actions; a tap
 * there runs one of them, which reads the choice from the page's fields and sends a request.
 * Replies for lists pass through ask, which refreshes the shared status, stores the data in the
 * page and ends in show. Opening a story and playing one send their own requests, since they treat
 * replies and failures differently. The bind functions need view_ to exist, and play hands on a
 * text that brings the album back to the same place.
 */
#include "framework/http/define.h"
#include "framework/scene/manager.h"
#include "game/album/album_scene.h"
#include "game/data/connection.h"
#include "game/idols/records.h"
#include "game/story/player/replay_args.h"
#include "game/training/chapters/category/category_scene.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"

// What the tabs of the album ask the server for, and what a tap in them leads to.

namespace Vexa::Scenes::EpisodeChapter {

using namespace ::HttpRequest::Story;
using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;
using QRVFW::Scene::Manager;

// Of a script: where its story belongs.
constexpr int kChapter = 1, kPhoto = 2, kMemory = 4;

// Values go into the request at once, but take is copied and runs only when the reply arrives. It
// must therefore capture what it needs by value, never by reference to a caller's locals.
template <class Request, class Take, class... Values>
void Scene::ask(Take take, const Values&... values) {
  Connection::Http::Request(Request::Create(values...), {this, [this, take](auto& reply, int, auto&) {
                                                           // A tapped tab may already look selected while the
                                                           // old list is still on show. Selecting the tab of
                                                           // now_ brings the two together again.
                                                           if (!reply)
                                                             return view_->SelectTab(UI::View::TabOf(now_));
                                                           Footer::SetFootStatus(reply->foot);
                                                           // Set before take, which ends by showing the list,
                                                           // so that the view has the new tab data by then.
                                                           view_->tabInfo = reply->tab;
                                                           take(reply);
                                                         }});
}

// The tab as it begins, or what the album was opened at.
void Scene::open(Tab tab) {
  switch (tab) {
    case Tab::Main:
      // exchange uses the id up: "main_3" opens month 3 the first time, and when goBack calls open
      // again, mainId is 0 and the months are asked for. selectMainId gets the 3 too, as if the
      // player had tapped it.
      if (mainId) return HttpMainSelect(view_->GetMainPage()->selectMainId = std::exchange(mainId, 0));
      return ask<StoryMainTopRequest>([this](auto& reply) {
        view_->GetMainPage()->resMainTop = reply->group_list;
        show(State::MainStoryTop);
      });
    case Tab::Unit:
      if (unitId) return HttpUnitSelect(view_->GetUnitPage()->selectUnitId = std::exchange(unitId, 0));
      return ask<StoryUnitTopRequest>([this](auto& reply) {
        view_->GetUnitPage()->resUnitTop = reply->badge_list;
        show(State::UnitStoryTop);
      });
    case Tab::Card: return openPhotos();
    case Tab::Event:
      // Unlike the main and unit ids, this one is kept, because goBack needs it to know that the
      // top list was skipped. It is cleared there or by a tap on a tab.
      if (eventId) return HttpEventSelect(view_->GetEventPage()->selectEventId = eventId);
      return ask<StoryEventTopRequest>([this](auto& reply) {
        view_->GetEventPage()->resEventTop = reply->story;
        show(State::EventStoryTop);
      });
    default: break;
  }
}

// ---------------------------------------------------------------- the main story

void Scene::bindMain() {
  auto page = view_->GetMainPage();
  // The lambda copies page but reads selectMainId when it runs, so it sees the latest choice and
  // not the one at binding time.
  page->onClickStartEpisodeMain = {this, [=, this] { HttpMainSelect(page->selectMainId); }};
  page->onClickStartBlockMain = {this, [=, this] {
                                   ask<StoryMainBlockSelectRequest>(
                                       [=, this](auto& reply) {
                                         page->SetMainBlockData(reply);
                                         show(State::MainBlockSelect);
                                       },
                                       page->selectMainChapterId);
                                 }};
  // The only story that sets index and bselect as well. With month 3 chosen, retArg is "main_3",
  // which readArgument turns back into that month's chapters, not into the chapter or block
  // played.
  page->onClickStartDrama = {this, [=, this] {
                               play({.id = page->selectMainChapterId,
                                     .block_id = page->selectMainBlockId,
                                     .type = kChapter,
                                     .index = page->selectMainBlockIndex,
                                     .retArg = "main_" + std::to_string(page->selectMainId),
                                     .bselect = page->SelectMainBlockSelect()});
                             }};
  page->onClickGoChapter = {this, [] { goToChapters(); }};
}

void Scene::HttpMainSelect(int group_id) {
  ask<StoryMainChapterSelectRequest>(
      [this](auto& reply) {
        view_->GetMainPage()->SetMainChapterData(reply);
        show(State::MainChapterSelect);
      },
      group_id);
}

void Scene::goToChapters() {
  Manager::ChangeSceneNoReturn("ChapterSelect.Category",
                               std::make_shared<ChapterSelect::Category::Argument>(-1, false));
}

// ---------------------------------------------------------------- units

void Scene::bindUnit() {
  auto page = view_->GetUnitPage();
  page->onClickStartEpisodeUnit = {this, [=, this] { HttpUnitSelect(page->selectUnitId); }};
  // block_id and index keep their default of 1. The story id goes to the server, while retArg
  // names the unit, since the album can be opened at a unit but not at one of its stories.
  page->onClickStartDrama = {this, [=, this] {
                               play({.id = page->selectUnitStoryId,
                                     .type = kMemory,
                                     .retArg = "unit_" + std::to_string(page->selectUnitId)});
                             }};
  page->onClickGoChapter = {this, [=] { Achievement::OpenUnit(page->selectUnitId); }};
}

void Scene::HttpUnitSelect(int unit_id) {
  ask<StoryUnitSelectRequest>(
      [this](auto& reply) {
        view_->GetUnitPage()->SetUnitData(*reply);
        show(State::UnitStorySelect);
      },
      unit_id);
}

// ---------------------------------------------------------------- photos

void Scene::bindPhoto() {
  auto page = view_->GetPhotoPage();
  page->epRes = CardData::getList();
  page->onClickStartCardStorySecond = {this,
                                       [=, this] { HttpPhotoSelectCharacter(page->SelectCharaGroupNo); }};
  // SelectCardData has to be set before this or onClickStartDrama runs, as both follow it without
  // a check. A tap or openPhotos sees to that.
  page->onClickStartEpisodeCard = {this,
                                   [=, this] { HttpPhotoSelectCard(page->SelectCardData->base_data->id); }};
  page->onClickStartDrama = {this, [=, this] {
                               int id = page->SelectCardData->base_data->id;
                               play({.id = id,
                                     .block_id = page->SelectCardEpisodeRank,
                                     .type = kPhoto,
                                     .retArg = "pStory_" + std::to_string(id)});
                             }};
  page->onClickGoChapter = {this, [] { goToChapters(); }};
}

void Scene::openPhotos() {
  auto page = view_->GetPhotoPage();
  // At most one of charaId and cardId is set, as readArgument fills a single id. Neither is
  // cleared here: goBack still asks whether the album was opened at an idol or a photo.
  if (charaId) return HttpPhotoSelectCharacter(page->SelectCharaGroupNo = charaId);
  if (cardId) {
    // Fills in what the skipped taps would have chosen. The pointer is not null, because
    // readArgument refuses a photo id that has no data.
    page->SelectCardData = CardData::getByBaseId(cardId);
    auto idols = page->SelectCardData->chara_list();
    // goBack asks for this idol's photos when it leaves the photo. For a photo with idols 5 and 8
    // that is 5; without any idol it is 1.
    page->SelectCharaGroupNo = idols.empty() ? 1 : idols[0];
    return HttpPhotoSelectCard(cardId);
  }
  ask<StoryCardTopRequest>([=, this](auto& reply) {
    page->resCardTop = reply->badge_list;
    show(State::PhotoEpisode);
  });
}

void Scene::HttpPhotoSelectCharacter(int chara_id) {
  ask<StoryCardListSelectRequest>(
      [this](auto& reply) {
        view_->GetPhotoPage()->resCardSecond = reply->card;
        show(State::EpisodeCharcter);
      },
      chara_id);
}

void Scene::HttpPhotoSelectCard(int card_id) {
  ask<StoryCardSelectRequest>(
      [this](auto& reply) {
        view_->GetPhotoPage()->resCardTherd = reply->story;
        show(State::EpisodeChapterSelect);
      },
      card_id);
}

// ---------------------------------------------------------------- events

void Scene::bindEvent() {
  auto page = view_->GetEventPage();
  page->onClickStartEpisodeEvent = {this, [=, this] { HttpEventSelect(page->selectEventId); }};
  page->onClickStartDrama = {
      this, [=, this] {
        // The prefix keeps the mode across a replay: "event_12" comes back to that event alone,
        // plain "12" to the album with its tabs.
        std::string id = std::to_string(page->selectEventId);
        play({.id = page->selectEventStoryId, .type = kMemory, .retArg = IntoEventTop ? "event_" + id : id});
      }};
  page->onClickOpenStory = {this, [this] { HttpStoryOpen(); }};
  // The event is fetched again first, so that the header and list show what the player has after
  // buying. The confirmation opens only once that reply has been shown; if the request fails, it
  // doesn't open.
  page->onClickAfterBuyDia = {
      this,
      [=, this] { HttpEventSelect(page->selectEventId, {this, [=] { page->onClickConfirmOpening(); }}); }};
}

// The reply tells what the player has left, too.
void Scene::HttpEventSelect(int event_id, platform::Callback<> shown) {
  ask<StoryEventSelectRequest>(
      [=, this](auto& reply) {
        Header::SetHeadStatus(reply->head);
        view_->GetEventPage()->SetEventData(reply);
        show(State::EventStorySelect);
        // Runs last, on top of the finished list. Most callers pass nothing, so calling an empty
        // Callback has to be harmless.
        shown();
      },
      event_id);
}

// A refusal means that something has changed since the list came. What is missing is told here, anything else
// has been told before the request came back.
void Scene::HttpStoryOpen() {
  constexpr int kForDiamonds = 1;
  auto page = view_->GetEventPage();
  // Goes past ask because a refusal needs its code and message, which ask doesn't hand on.
  Connection::Http::Request(
      StoryOpenRequest::Create(page->selectEventStoryId, kForDiamonds),
      {this, [=, this](auto& reply, int code, auto& message) {
         // Calls SetViewMode and not show, so now_ and the title stay as they were and goBack
         // still starts from the event's list.
         if (reply) return view_->SetViewMode(State::EventStoryOpen);
         // Loads the event again, to replace the outdated list whatever the reason for the refusal
         // was.
         page->onClickStartEpisodeEvent();
         if (code == QRVFW::Common::Server::ResCode::CP_LESS ||
             code == QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT)
           Dialog::Open({.msg = message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                         .size = Dialog::Size::S,
                         .buttons = Dialog::Button::OK()});
       }});
}

// ---------------------------------------------------------------- playing

void Scene::play(const Story& story) {
  using namespace ::HttpRequest::Script;
  // story is captured by copy: the callers pass a temporary that is gone long before the reply
  // comes.
  Connection::Http::Request(ScriptRequest::Create(story.id, story.block_id, story.type, story.index),
                            {this, [story](auto& reply, int, auto&) {
                               if (!reply) return;
                               // A reply can arrive without a script. The player is told so and
                               // the album stays, instead of a scene change with nothing to play.
                               if (reply->script.empty())
                                 return Dialog::Open({.msg = "ストーリーが存在しません",
                                                      .size = Dialog::Size::S,
                                                      .buttons = Dialog::Button::OK(),
                                                      .layer = QRVFW::uGUI::Layer::System});
                               auto args = std::make_shared<EpisodeChapterEvent::Args>();
                               args->sres = reply;
                               // Null for all but main stories, the only ones that fill it in.
                               args->bselect = story.bselect;
                               args->retArg = story.retArg;
                               Manager::ChangeScene("DramaLoading", args);
                             }});
}

}  // namespace Vexa::Scenes::EpisodeChapter
