#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/album/album_view.h"
#include "game/ui/screen/head_title.h"

namespace Vexa::Scenes::EpisodeChapter {

// The album with all stories that the player has opened. A text argument opens it at one place: "main_3" at a
// month, "unit_01" at a unit, "photo_5" at an idol's photos, "pStory_131" at a photo, "12" at an event.
// "event_12" shows that event alone. A replay comes back with such a text.
class Scene final : public QRVFW::Scene::Page {
 public:
  ARGUMENTS(std::string)
  RESULTS(std::string)
  using State = EpisodeChapter::State;  // not that of the base

  void OnStartScene() override;
  void OnDestroyScene() override;

 private:
  using Tab = UI::View::Tab;
  void ReceiveArgument(const std::string&, const std::string& given) { argment = given; }
  void ReceiveResult(const std::string&, const std::string&, const std::string& given) { argment = given; }

  State readArgument();
  void open(Tab tab);
  void show(State list);
  void setTitle(State list);
  Common::UI::HeadTitle::Content title(State list);
  void goBack();

  void bindMain();
  void bindUnit();
  void bindPhoto();
  void bindEvent();
  static void goToChapters();

  // Asks the server for something to show. Without a reply everything stays as it was.
  template <class Request, class Take, class... Values>
  void ask(Take take, const Values&... values);
  void HttpMainSelect(int group_id);
  void HttpUnitSelect(int unit_id);
  void openPhotos();
  void HttpPhotoSelectCharacter(int chara_id);
  void HttpPhotoSelectCard(int card_id);
  void HttpEventSelect(int event_id, platform::Callback<> shown = {});
  void HttpStoryOpen();

  struct Story {
    int id = 0, block_id = 1, type = 0, index = 1;
    std::string retArg;  // opens the album again where the story stands
    platform::Shared<::HttpRequest::Story::SvStoryMainBlockSelect> bselect{};
  };
  void play(const Story& story);

  Once onStartSceneOnce;
  platform::Ref<UI::View> view_;
  State now_ = State::None;
  std::pair<std::string, std::string> title_;  // with the words beside it
  std::string argment;
  // What the album was opened at, until the player goes elsewhere; 0: nothing.
  int mainId = 0, unitId = 0, charaId = 0, cardId = 0, eventId = 0;
  bool IntoEventTop = false;  // for one event alone
};

}  // namespace Vexa::Scenes::EpisodeChapter
