#pragma once

#include <string>
#include <vector>

#include "platform/core/node.h"

namespace Vexa::Scenes::Drama {
class ScriptEngine;
}

namespace Vexa {

// Tries single story commands on a live stage: places, effects, idols, the text window. It is added to a
// story player whose script is empty, and brings its panel along.
class DebugEffectViewer final : public platform::Component {
 public:
  using Command = std::vector<std::string>;  // as a script writes it, cell by cell

  // Loads what the command names, and runs it.
  void SetCmd(const Command& command);

  void awake() override;
  void destroy() override;

 private:
  struct Action {
    const char* label;
    Command command;
  };
  void showText(bool on);
  void showPlaces();
  void showEffects();
  void showPeople();
  void clear();
  void addRow(const std::string& name, const std::vector<Action>& actions);

  platform::Ref<Scenes::Drama::ScriptEngine> engine;
  platform::Ref<platform::Node> panel_, rows_, row_;
};

}  // namespace Vexa
