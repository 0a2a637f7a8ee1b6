#pragma once

#include "platform/core/node.h"

// What clips ask of the film cut on whose timeline they lie. Whoever plays a cut is one.
class ActingCut {
 public:
  // How a role did.
  enum class Outcome : std::int32_t { NG, OK, GOOD, EXCELLENT };

  virtual ~ActingCut() = default;
  // Of the role "A" to "E".
  virtual Outcome outcomeOf(char role) const = 0;
  // Where lines are read, hidden between them; none when the cut has no such place.
  virtual platform::Ref<platform::Node> subtitle() const = 0;

  static bool isRole(char role) { return role >= 'A' && role <= 'E'; }
};
