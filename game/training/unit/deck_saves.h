#pragma once

#include "game/training/unit/unit_edit.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::Training::MemberProduce {

// What the player wants to become of their changes when they leave.
enum class Leaving { Unchanged, Save, Discard };

// Asks when a deck or a guest has changed. Nobody is called when the player would rather stay.
void AskToLeave(const UnitEdit& unit, platform::Callback<Leaving> decided);
// A short message with the button "OK".
void Tell(const std::string& text, platform::Callback<> read = {});
// What came of a request that the server has refused.
void TellRefused(const std::string& what, const std::string& message);
// The result code of an item that has expired.
bool IsItemMissing(int code);

// Sends each deck that has changed. One that the server takes counts as unchanged from then on.
class DeckSaves {
 public:
  // `unit` lives as long as `owner`.
  void send(const platform::Tracked* owner, UnitEdit& unit);
  bool isDone() const { return requestNum == 0; }
  // Whether one was refused, and so the player has to stay. They are told.
  bool isRefused() const { return isRefused_; }

 private:
  int requestNum = 0;  // not answered yet
  bool isRefused_ = false;
};

}  // namespace Vexa::Scenes::Training::MemberProduce
