#pragma once

#include "game/ui/animation/simple_anim_view.h"

namespace Vexa::Common::UI {

// The mark that the game waits for its server. Counted: it stays until the last request has ended. Meanwhile
// it takes all touches and the back key, so that nothing is sent twice and the screen that gets the reply is
// still there.
class Indicator {
 public:
  static void StartView();
  static void StopView();
  // Takes it away, whoever still waits.
  static void Dispose();

 private:
  static void hold(bool holds);
  static inline int counter = 0;
  static inline bool _isActive = false;
  static inline platform::Ref<SimpleAnimView> _view;
};

}  // namespace Vexa::Common::UI
