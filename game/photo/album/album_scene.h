#pragma once

#include "framework/scene/page.h"
#include "game/data/ends_with_start.h"
#include "game/photo/album/album_view.h"

namespace Vexa::Scenes::PhotoAlbum {

// Every photo that there is, with gaps for those that the player doesn't have.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Connect, ViewInit, ViewList)
  static constexpr const char* GroupName = "PhotoAlbum";

  // There are new photos: the next visit asks which.
  static void removeResCardBadgeResponse() { resCardBadgeResponse = nullptr; }

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Connect_Init();
  void ViewInit_Init();
  void ViewList_Init() {}

 private:
  void HttpPhotoAlbumBadge();

  // The server tells once which photos are new. They stay so until the player has looked at them.
  static inline platform::Shared<::HttpRequest::Card::CardAlbumResponse> resCardBadgeResponse;
  static inline const EndsWithStart kEnds{resCardBadgeResponse};

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::PhotoAlbum
