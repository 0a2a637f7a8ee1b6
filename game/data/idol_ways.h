#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/idol_codes.h"

namespace Vexa {

// What an idol says on which occasion, and how she holds herself: her file in content/idols.
struct IdolWays {
  struct Act {
    int pose = 1;  // as QRVFW::Living::Character has them
    std::string expression = "smile", text;
  };
  Act alone;              // where she stands by herself
  float page_camera = 0;  // its height on her page
  std::map<std::string, Act, std::less<>> acts;
  std::vector<std::string> motions;  // what her own ones express

  // Read once. Whoever isn't known has nothing to say.
  static const IdolWays& of(const std::string& code);
  static const IdolWays& of(int number) { return of(IdolCodes::of(number)); }
  const Act& when(std::string_view occasion) const;
};

}  // namespace Vexa
