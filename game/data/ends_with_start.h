#pragma once

#include <functional>

namespace Vexa {

// Names, beside their declaration, the fields that belong to the player who is in the game: back at the
// title, where another may log in, and between tests they hold again what they began with.
//
//   static inline int coins = 0;
//   static inline const EndsWithStart kEnds{coins};
class EndsWithStart {
 public:
  template <class... Fields>
  explicit EndsWithStart(Fields&... fields) {
    (add([&field = fields, first = fields] { field = first; }), ...);
  }
  static void endAll();

 private:
  static void add(std::function<void()> reset);
};

}  // namespace Vexa
