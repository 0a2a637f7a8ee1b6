#pragma once

#include <set>

#include "framework/scene/page.h"
#include "game/data/ends_with_start.h"
#include "game/photo/list/own_photos.h"

namespace Vexa::Scenes::PhotoBox {

// All photos of the player. With the id of an idol as a text they are hers only, and the way back leads to
// the screen before.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(Status, None, Initialize, PhotoList)
  ARGUMENTS(std::string)
  static constexpr const char* GroupName = "PhotoBox";

  // Whether there are new photos that no box has shown yet.
  static bool HasNews() { return !news_.empty(); }

  void ReceiveArgument(const std::string& prevSceneId, const std::string& idol);
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void PhotoList_Init();

 private:
  void RequestPhotoBox();
  void OnBackSceneCallback() const;

  // The server tells once which photos are new. In the box of one idol those of the others aren't seen.
  static inline std::set<int> news_;
  static inline const EndsWithStart kEnds{news_};

  QRVFW::Scene::PageMode<Status> mode_{*this};
  int charaId = 0;  // 0: of all idols
  platform::Ref<PhotoStrengthen::UI::OwnPhotos> view_;
  std::set<int> badgeList;  // the photos that are marked as new
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::PhotoBox
