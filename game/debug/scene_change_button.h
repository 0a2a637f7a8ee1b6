#pragma once

#include "platform/core/component.h"

// Its button leads to a scene, without a way back. Without a scene's id the button does nothing.
class DebugSceneChangeBtn final : public platform::Component {
 public:
  FIELDS(sceneName)
  void start() override;

 private:
  std::string sceneName;
};
