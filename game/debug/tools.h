#pragma once

#include "platform/core/node.h"

namespace Vexa {

// What developers have at hand over every screen: the debug menu, and in it the ways to their scenes. The
// product has neither.
class DebugTools final : public platform::Component {
 public:
  // Whether a scene, "LiveTest", is one of theirs.
  static bool isTool(const std::string& scene);
  // And one with which the game can begin: it needs no player who has logged in.
  static bool startsAlone(const std::string& scene);

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  void open();
  void addScenes();
  void toggle();
  bool gesture_ = false;
  std::int64_t toggled_ = -1;  // the frame
};

}  // namespace Vexa
