#pragma once

#include "platform/core/component.h"

// Its button leads to a scene, without a way back. Without a scene's id the button does nothing.
// Developers' screens may be open before anybody has logged in: from there the way to all others begins at
// the title.
class DebugSceneChangeBtn final : public platform::Component {
 public:
  FIELDS(sceneName)
  static void Go(const std::string& scene);
  void start() override;

 private:
  std::string sceneName;
};
