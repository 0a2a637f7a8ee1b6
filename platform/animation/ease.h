#pragma once

#include <vector>

#include "platform/core/fields.h"

namespace platform {

// How a movement speeds up and slows down between 0 and 1.
// clang-format off
enum class Ease {
  Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
  InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce,
  Spring,  // beyond the aim and back a few times
  Punch,   // away from the start and back to it: ends at 0
};
// clang-format on
float eased(Ease ease, float t);
// Also as scripts write them: "easeOutQuad", "linear".
bool fromText(Ease& ease, std::string_view text);

// The next value on the way to an aim, like a damped spring: `time` says how long the way takes, `speed` goes
// on from call to call.
float smoothed(float value, float aim, float& speed, float time, float seconds);

// A value over time through keys with slopes. Outside its keys it keeps the value of the nearest one.
struct Curve {
  struct Key {
    FIELDS(time, value, in, out)
    float time = 0, value = 0, in = 0, out = 0;  // in, out: the slopes before and after the key
  };
  FIELDS(keys)
  std::vector<Key> keys;
  float at(float time) const;
};

}  // namespace platform
