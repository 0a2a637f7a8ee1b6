#pragma once

#include "framework/core/mode.h"
#include "framework/scene/page.h"
#include "game/api/player/card.h"
#include "game/photo/list/own_photos.h"

namespace Vexa::Scenes::PhotoBox {

// All photos of the player. With the id of an idol as a text they are hers only, and the way back leads to
// the screen before.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(Status, None, Initialize, PhotoList)
  ARGUMENTS(std::string)
  static constexpr const char* GroupName = "PhotoBox";

  void ReceiveArgument(const std::string& prevSceneId, const std::string& idol);
  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override;
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;

  void Initialize_Init();
  void PhotoList_Init();

 private:
  void RequestPhotoBox();
  void OnBackSceneCallback() const;

  QRVFW::Common::Mode<Status> mode_{*this};
  int charaId = 0;  // 0: of all idols
  platform::Ref<PhotoStrengthen::UI::OwnPhotos> view_;
  ::HttpRequest::Records<::HttpRequest::Card::SvCardBoxBadge> badgeList;  // the photos that are new
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::PhotoBox
