#pragma once

#include <string>

#include "platform/core/node.h"

namespace Vexa::Scenes::Drama {

class ScriptController;

// Plays one script again and again, in any template that has "Prefabs/Scenes/Drama/TestScene": its button
// starts it.
class TestScene final : public platform::Component {
 public:
  FIELDS(script_filename, script_asset, m_DarmaScenePrefab, button)
  OPERATIONS(OnStart)
  std::string script_filename, script_asset;  // a file of the content; the text itself wins

  void OnStart();
  void DramaSceneEnd();

  void awake() override;
  void start() override;

 private:
  void makePlayer();
  platform::Routine initialize();

  platform::Ref<platform::Node> m_DarmaScenePrefab, button;
  platform::Ref<ScriptController> m_DramaScene;
  bool push_start = false, debug_init = false;
};

}  // namespace Vexa::Scenes::Drama
