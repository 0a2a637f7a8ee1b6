#pragma once

#include "platform/core/callback.h"
#include "platform/core/component.h"

namespace Vexa::Scenes::MiniGame::Common {

// What every game shows at its end. A game makes it from a template of its own and knows no more of it than
// this.
class ResultScreen : public platform::Component {
 public:
  // `captured`: it has taken its picture of the idols, and the stage can rest.
  virtual void OnInitialize(platform::Callback<> captured) = 0;
  // When the player leaves it.
  virtual void SetExitAction(platform::Callback<> exit) = 0;
};

}  // namespace Vexa::Scenes::MiniGame::Common
