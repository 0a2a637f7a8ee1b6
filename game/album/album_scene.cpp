/*
 * Sets up the album, decides which list it begins with and keeps track of the list on show.
 * OnStartScene builds the view, binds the pages, reads the text argument into one of the id fields
 * and opens the matching tab, which uses that id. From then on, lists are changed through show,
 * which keeps title, now_ and view in step. goBack relies on now_ and on the ids still set to tell
 * whether the list before was ever loaded.
 */
#include "game/album/album_scene.h"

#include <charconv>
#include <map>

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::EpisodeChapter::Scene)

namespace Vexa::Scenes::EpisodeChapter {

using Footer = Common::UI::Footer::Manager;
using HeadTitle = Common::UI::HeadTitle::Manager;
using Header = Common::UI::Header::Manager;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- entering

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/EpisodeChapter/UI/story_album_ui",
                                                   {.group = GroupName});
    view_->onClickBackScene = {this, [this] { goBack(); }};
    view_->onClickTabButton = {this, [this] {
                                 // A tapped tab starts at its top list. An id left over from the
                                 // argument would make open jump to that place again.
                                 mainId = unitId = charaId = cardId = eventId = 0;
                                 open(static_cast<Tab>(view_->SelectTabButtonNo));
                               }};
    bindMain();
    bindUnit();
    bindPhoto();
    bindEvent();
    // Has to precede open, which reads the ids and IntoEventTop that are set here.
    State first = readArgument();
    auto bar = title(first);
    // Noted before bar is moved away, so that setTitle can tell whether the first list shown needs
    // other words.
    title_ = {bar.title, bar.info};
    Header::Create(Common::UI::Header::TYPE::NORMAL);
    Common::UI::Bars::Show(Footer::NowTab::Album, std::move(bar));
    Sound::PlayHomeBGM();
    if (!IntoEventTop) view_->SetTabButtonMenu(UI::View::TabOf(first));
    open(UI::View::TabOf(first));
  });
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

// The list that it asks for; what can't be read or shown leads to the months.
State Scene::readArgument() {
  struct Place {
    std::string_view prefix;
    int Scene::* id;
    State list;
  };
  // The first matching prefix wins. The empty one matches any text, so it has to stay last, and it
  // also means that the search always finds an entry.
  static constexpr Place kPlaces[] = {{"main_", &Scene::mainId, State::MainChapterSelect},
                                      {"photo_", &Scene::charaId, State::EpisodeCharcter},
                                      {"unit_", &Scene::unitId, State::UnitStorySelect},
                                      {"pStory_", &Scene::cardId, State::EpisodeChapterSelect},
                                      {"event_", &Scene::eventId, State::EventStorySelect},
                                      {"", &Scene::eventId, State::EventStorySelect}};
  auto* place = std::ranges::find_if(kPlaces, [&](auto& place) { return argment.starts_with(place.prefix); });
  const char *begin = argment.data() + place->prefix.size(), *end = argment.data() + argment.size();
  int id = 0;
  auto read = std::from_chars(begin, end, id);
  // The whole rest must be a positive number: "unit_01" gives 1, while "12x", "main_", "-5" and a
  // number too large for int all fail. Nothing is stored until this holds.
  bool isNumber = read.ec == std::errc() && read.ptr == end && id > 0;
  bool isMissing = (place->id == &Scene::cardId && !CardData::getByBaseId(id)) ||
                   (place->id == &Scene::charaId && !CharaData::getByCharaId(id));
  if (!isNumber || isMissing) return State::MainStoryTop;
  this->*place->id = id;
  IntoEventTop = place->prefix == "event_";
  return place->list;
}

// ---------------------------------------------------------------- the title bar

Common::UI::HeadTitle::Content Scene::title(State list) {
  constexpr int kHelp = 8;
  static const std::map<Tab, const char*> kTitles{{Tab::Main, "メインストーリー"},
                                                  {Tab::Unit, "ユニットストーリー"},
                                                  {Tab::Card, "フォトストーリー"},
                                                  {Tab::Event, "イベントストーリー"}};
  static const std::map<State, const char*> kInfos{{State::MainStoryTop, "月を選択"},
                                                   {State::UnitStoryTop, "ユニットを選択"},
                                                   {State::PhotoEpisode, "アイドルを選択"},
                                                   {State::EpisodeCharcter, "フォトを選択"},
                                                   {State::EventStoryTop, "イベントを選択"}};
  auto info = kInfos.find(list);
  // at() throws for a tab without an entry, so a new tab needs its title in kTitles. A list
  // missing from kInfos gets the general line instead.
  return {.title = kTitles.at(UI::View::TabOf(list)),
          .info = info == kInfos.end() ? "読みたいストーリーを選択" : info->second,
          .back = {this,
                   [this] {
                     Sound::PlayCancel();
                     view_->onClickBackScene();
                   }},
          .help_id = kHelp};
}

void Scene::show(State list) {
  setTitle(list);
  // goBack starts from this value, and a failed request uses it to select the right tab again.
  now_ = list;
  view_->SetViewMode(list);
  if (IntoEventTop) view_->EraseTabButton();
}

void Scene::setTitle(State list) {
  auto next = title(list);
  // Lists with the same words, such as the chapters and blocks of the main story, leave the bar
  // untouched.
  if (std::pair(next.title, next.info) == title_) return;
  title_ = {next.title, next.info};
  HeadTitle::Reset(std::move(next), true);
}

// One list back. Those that were passed over on the way in have to be asked for.
void Scene::goBack() {
  switch (now_) {
    // The chapters were loaded on the way to the blocks, so no request is needed.
    case State::MainBlockSelect: return show(State::MainChapterSelect);
    case State::MainChapterSelect: return open(Tab::Main);
    case State::UnitStorySelect: return open(Tab::Unit);
    case State::EpisodeChapterSelect:
      // With cardId set, the album was opened at a photo and the idol's list was never asked for.
      // Clearing it here makes a later step back show the list that has then been loaded.
      if (!std::exchange(cardId, 0)) return show(State::EpisodeCharcter);
      return HttpPhotoSelectCharacter(view_->GetPhotoPage()->SelectCharaGroupNo);
    case State::EpisodeCharcter:
      // With charaId set, the album was opened at this very list, so going back leaves the scene
      // instead of climbing to the idols.
      if (!charaId) return open(Tab::Card);
      break;
    case State::EventStorySelect:
      if (IntoEventTop) break;
      // eventId plays the same part as cardId above: "12" opened the event directly, so its top
      // list must be fetched, and open would return to event 12 if the id were kept.
      return std::exchange(eventId, 0) ? open(Tab::Event) : show(State::EventStoryTop);
    default: break;
  }
  QRVFW::Scene::Manager::BackSceneResultNothing();
}

}  // namespace Vexa::Scenes::EpisodeChapter
