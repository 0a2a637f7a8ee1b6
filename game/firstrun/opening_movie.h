#pragma once

#include "framework/scene/page.h"
#include "game/ui/movie/movie_canvas.h"

namespace Vexa::Scenes::Tutorial::MoviePlay {

// Plays a movie over the whole screen: in the first run the opening, otherwise the one that `fileName` names.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, Load, Play)
  static constexpr const char* GroupName = "MoviePlay";

  static inline std::string fileName;     // without ".usm"
  static inline platform::Callback<> cb;  // what follows; by itself the scene goes back
  static std::string fileAbName() { return fileName + ".usm"; }

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init();

 private:
  void goOn();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<Common::UI::CRIMovieCanvas> movCanvas;
  bool onStartSceneOnce = false;
};

}  // namespace Vexa::Scenes::Tutorial::MoviePlay
