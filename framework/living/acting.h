#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/fields.h"

namespace QRVFW::Living {

// Whatever moves a character. Turns are in degrees, to the right as players see it and downwards; most others
// go from 0 to 1 or from -1 to 1.
struct Values {
  float turn = 0, nod = 0, tilt = 0, body_turn = 0, lean = 0;
  float sway = 0, hip = 0, rise = 0, breath = 0;
  float open_left = 0, open_right = 0, smile_eyes = 0, squint = 0, slant = 0, look_x = 0, look_y = 0,
        iris = 0;
  float brow_up = 0, brow_turn = 0, brow_bend = 0;
  float mouth_open = 0, mouth_form = 0, mouth_wide = 0, mouth_wave = 0;
  float blush = 0, tears = 0, extra = 0;  // extra: what they wear on hair and face
  float fore = 0, hand = 0, wave = 0;     // the arm that a pose moves; wave: how far it is raised instead

  FIELDS(turn, nod, tilt, body_turn, lean, sway, hip, rise, breath, open_left, open_right, smile_eyes, squint,
         slant, look_x, look_y, iris, brow_up, brow_turn, brow_bend, mouth_open, mouth_form, mouth_wide,
         mouth_wave, blush, tears, extra, fore, hand, wave)

  // All of them in the order above.
  static constexpr int kCount = 30;
  float* begin() { return &turn; }
  const float* begin() const { return &turn; }
  float* end() { return begin() + kCount; }
  const float* end() const { return begin() + kCount; }
  // Adds a share of what another one has.
  void add(const Values& other, float share = 1) {
    for (int i = 0; i < kCount; ++i) begin()[i] += other.begin()[i] * share;
  }
  Values towards(const Values& other, float share) const {
    Values values = *this;
    for (int i = 0; i < kCount; ++i) values.begin()[i] += (other.begin()[i] - begin()[i]) * share;
    return values;
  }
};
static_assert(sizeof(Values) == Values::kCount * sizeof(float));

struct Expression {
  std::string name;
  Values values;
};

// Moments that are added to an expression. It begins and ends at rest.
struct Motion {
  struct Moment {
    float time;
    Values values;
  };
  std::string name;
  std::vector<Moment> moments;

  float length() const { return moments.empty() ? 0 : moments.back().time; }
  Values at(float time) const;
};

// What characters can do, from content/living/acting.xml.
struct Acting {
  struct Answer {
    std::string expression, motion;
  };
  std::vector<Expression> expressions;  // a story calls them by their place in this list
  std::vector<Motion> motions, idles, looks;
  std::vector<Answer> answers;                        // to a tap
  std::vector<Expression> bearings;                   // how each idol holds head and body, always added
  std::map<std::string, float, std::less<>> heights;  // of the idols, in cm

  static const Acting& get();
  // Null, with a log line, when there is none of that name.
  const Expression* expression(std::string_view name) const;
  int number(std::string_view expression) const;  // -1, with a log line, when there is none
  const Motion* motion(std::string_view name) const;
  const Motion* look(std::string_view name) const;
  Values bearing(std::string_view idol) const;
  // The usual height for whoever has none.
  float height(std::string_view idol) const;
};

// From 0 to 1 without a jolt.
inline float ease(float x) {
  x = x < 0 ? 0 : x > 1 ? 1 : x;
  return x * x * (3 - 2 * x);
}

}  // namespace QRVFW::Living
