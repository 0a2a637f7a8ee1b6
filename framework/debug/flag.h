#pragma once

#include <map>

#include "framework/debug/elements.h"

namespace QRVFW::DebugMenu {

enum class FlagType { Dummy, DisableLogAutoDisp, DisableLogFile, PerformanceMeter, Num };

// Switches for developers. Each is a toggle of the menu.
class Flag {
 public:
  bool GetFlag(FlagType flag) const;
  // Nothing for a flag without a toggle.
  void SetFlag(FlagType flag, bool value = true);
  void ResetFlag(FlagType flag) { SetFlag(flag, false); }
  int AddEventOnSwitchFlag(platform::Callback<FlagType, bool> switched) {
    return cbOnSwitchFlag_.add(switched);
  }
  void RemoveEventOnSwitchFlag(int id) { cbOnSwitchFlag_.remove(id); }
  // Off at first.
  void AddToggle(Panel& panel, FlagType flag);

 private:
  std::map<FlagType, std::shared_ptr<Toggle>> flagInfos_;
  platform::Event<FlagType, bool> cbOnSwitchFlag_;
};

}  // namespace QRVFW::DebugMenu
