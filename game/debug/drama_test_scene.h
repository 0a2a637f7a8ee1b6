/*
 * Declares a scene that runs as a state machine over None, Load, Select and Drama: Update does
 * nothing but advance mode_, and the work belongs in the _Init methods named after the states.
 * Going back is possible only between OnStartControl and OnStopControl, which switch enableBack on
 * and off.
 */
#pragma once

#include <string>

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "platform/core/callback.h"
#include "platform/core/node.h"

namespace Vexa {
class DebugAdvViewer;
}
namespace Vexa::Scenes::Drama {
class ScriptController;
}

namespace Vexa::Scenes::DramaTest {

// For writers: plays any story at once, or tries single commands on an empty stage.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Load, Select, Drama)
  static constexpr const char* GroupName = "DramaTest";
  // Static, so it belongs to no single instance: a value set before the scene exists is still
  // there when it starts, and stays after it ends.
  static inline std::string script_filename;  // plays this file of the content, whatever is chosen

  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override;
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;
  void OnBackScene() override;

  void Load_Init();
  void Select_Init();
  void Drama_Init();
  void DramaSceneEnd();

 private:
  void logIn();
  void fetchCatalogue();
  void beginAgain(const std::string& message);

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<platform::Node> view_;
  platform::Ref<DebugAdvViewer> browser_;
  platform::Ref<platform::Node> goMainScene;
  platform::Ref<Drama::ScriptController> dramaScriptController;
  bool isStarted = false, isFirstScene = false, isEffectMode = false;
};

}  // namespace Vexa::Scenes::DramaTest
