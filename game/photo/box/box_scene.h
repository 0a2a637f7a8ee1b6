#pragma once

#include <set>

#include "framework/scene/page.h"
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
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void PhotoList_Init();

 private:
  void RequestPhotoBox();
  void OnBackSceneCallback() const;

  QRVFW::Scene::PageMode<Status> mode_{*this};
  int charaId = 0;  // 0: of all idols
  platform::Ref<PhotoStrengthen::UI::OwnPhotos> view_;
  std::set<int> badgeList;  // the photos that are marked as new
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::PhotoBox
