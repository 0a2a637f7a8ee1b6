#pragma once

#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02::Result {

// An idol with what she has scored.
class ResultIdol final : public platform::Component {
 public:
  FIELDS(picture, name, score, best)
  void Show(const Common::MGCharData& idol, bool isBest);

 private:
  platform::Ref<platform::RawImage> picture;
  platform::Ref<platform::Text> name, score;
  platform::Ref<platform::Node> best;
};

// The show's last picture: it is for fun, so it tells who scored what, what was caught, and that the stamina
// is back. A tap leaves.
class MG02ResultScene final : public platform::Component {
 public:
  FIELDS(title, caught, wishes, total, idolItem, idolRoot, setRoot)
  void SetSceneManager(const platform::Ref<UI::MG02SceneManager>& manager) { sceneManager = manager; }
  void OnInitialize();

  void update() override;

 private:
  platform::Ref<UI::MG02SceneManager> sceneManager;
  platform::Ref<platform::Text> title, caught, wishes, total;
  platform::Ref<platform::Node> idolItem, idolRoot, setRoot;
  bool isLeaving = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Result
