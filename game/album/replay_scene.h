#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/story/player/replay_args.h"

namespace Vexa::Scenes::Drama {
class ScriptController;
}

namespace Vexa::Scenes::EpisodeChapterEvent {

// Plays a story outside a chapter, then goes back to the screen that asked for it. "DramaLoading" leads here.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, Drama)
  ARGUMENTS(std::shared_ptr<Args>)
  static constexpr const char* GroupName = "EpisodeChapterEvent";

  void OnStartScene() override {
    onStartSceneOnce.exec([this] { mode_.set(State::Drama); });
  }
  void OnDestroyScene() override;

  void Drama_Init();
  void DramaSceneEnd();

 private:
  void ReceiveArgument(const std::string&, std::shared_ptr<Args> given) { args = std::move(given); }

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<State> mode_{*this};
  std::shared_ptr<Args> args;
  platform::Ref<platform::Node> goDramaScene;
  platform::Ref<Drama::ScriptController> dramaScriptController;
};

}  // namespace Vexa::Scenes::EpisodeChapterEvent
