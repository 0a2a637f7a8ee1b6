#pragma once

#include <string>
#include <vector>

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace QRVFW::DebugMenu {
class Panel;
}
namespace Vexa::Scenes::Drama {
class ScriptEngine;
}

namespace Vexa {

// Tries single story commands on a live stage: places, effects, idols, the text window. It is added to a
// story player whose script is empty, and has its panels in the debug menu.
class DebugEffectViewer final : public platform::Component {
 public:
  using Command = std::vector<std::string>;  // as a script writes it, cell by cell

  // Loads what the command names, and runs it.
  void SetCmd(const Command& command);
  // The place on the stage, and the size.
  void SetCharaCmd(const std::string& name, const platform::Vec4& position);
  void AddCharaCmd(const std::string& name, const platform::Vec4& position);

  void awake() override;
  void start() override;
  void update() override;
  void destroy() override;

 private:
  using Names = std::vector<std::string>;
  struct Lists {
    Names all, loaded;  // what the server offers, and what has been on the stage, in that order
    platform::Vec2 left{0}, right{0};
  };
  void drawEffects();
  void drawPlaces();
  void drawPeople();

  platform::Ref<Scenes::Drama::ScriptEngine> engine;
  std::shared_ptr<QRVFW::DebugMenu::Panel> rootPanel, effectPanel, bgPanel, charaPanel;
  Lists effects, places, people;
  int touchCounter = 0;  // frames for which the screen has been held
  bool on_ = false;
};

}  // namespace Vexa
