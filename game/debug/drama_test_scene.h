#pragma once

#include <string>

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "platform/core/callback.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama {
class ScriptController;
}

namespace Vexa::Scenes::DramaTest {

namespace UI {

// All scripts of content/scripts: first its folders, then the files of one. Before them the ways to the
// effect viewer and out.
class View final : public platform::Component {
 public:
  FIELDS(list, entry)
  platform::Callback<const std::string&> onClickStartDrama;  // with the file's path in content
  platform::Callback<> onClickEffectViewer, onClickBackScene;
  void start() override { show(kScripts); }

 private:
  void show(const std::string& folder);
  void add(const std::string& name, platform::Callback<> pressed);
  static constexpr const char* kScripts = "scripts";
  platform::Ref<platform::Node> list, entry;
};

}  // namespace UI

// For writers: plays any script at once, or tries single commands on an empty stage.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Load, Select, Drama)
  static constexpr const char* GroupName = "DramaTest";
  static inline std::string script_filename;  // what to play

  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override;
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;

  void Load_Init();
  void Select_Init() { view_->node().setActive(true); }
  void Drama_Init();
  void DramaSceneEnd();

 private:
  void fetchCatalogue();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<UI::View> view_;
  platform::Ref<platform::Node> goMainScene;
  platform::Ref<Drama::ScriptController> dramaScriptController;
  bool isStarted = false, isEffectMode = false;
};

}  // namespace Vexa::Scenes::DramaTest
