/*
 * Turns the values of a moment into the place and opacity of every point of a figure. Points::move
 * goes through the layers: face parts are bent by Face, raised arms by Forearm, then springs add
 * their swing, and Stance turns the result in space as head, body or a blend of both. Whatever is
 * constant for the moment is worked out once, before the points.
 */
#include "framework/living/stance.h"

#include <cmath>

#include "framework/living/face.h"

namespace QRVFW::Living {

using platform::Vec2;

namespace {

Vec2 turnOf(float degrees) {
  float angle = degrees * 0.0174532925f;
  return {std::cos(angle), std::sin(angle)};
}

// Turns a hand around its wrist and a forearm around its elbow, softly.
class Forearm {
 public:
  Forearm(const Figure::Layer& layer, const Values& values)
      : layer_(layer), elbow_(values.fore * 0.0174532925f), wrist_(values.hand * 0.0174532925f) {}
  Vec2 operator()(const Figure::Point& point) const {
    Vec2 place(point.x, point.y);
    // The hand turns first, around the wrist at rest, and then goes along with the forearm. In the
    // other order the wrist would already have left joints[2].
    place = turned(place, layer_.joints[2], wrist_ * point.wrist);
    return turned(place, layer_.joints[1], elbow_ * point.elbow);
  }

 private:
  static Vec2 turned(Vec2 place, Vec2 around, float angle) {
    if (angle == 0) return place;
    float c = std::cos(angle), s = std::sin(angle);
    Vec2 away = place - around;
    return around + Vec2(away.x * c - away.y * s, away.x * s + away.y * c);
  }
  const Figure::Layer& layer_;
  float elbow_, wrist_;
};

}  // namespace

Stance::Stance(const Values& values)
    : turn_(turnOf(values.turn)),
      nod_(turnOf(values.nod)),
      tilt_(turnOf(values.tilt)),
      bodyTurn_(turnOf(values.body_turn)),
      lean_(turnOf(values.lean)),
      breath_(values.breath),
      rise_(3.4f * values.breath + 9 * values.rise),
      shoulderTilt_(0.038f * values.hip),
      hipShift_(9 * values.hip),
      sway_(8 * values.sway) {
  // Where the neck has gone with the body. onHead measures from the neck and adds this, so the
  // head stays on the shoulders. It has to come last, since lean reads the members set above.
  headShift_ = lean(0, kNeck - rise_, 1, 0);
}

void Points::move(const Figure& figure, const Values& values, const Springs& springs,
                  std::vector<float>& into) {
  into.resize(figure.points.size() * kColumns);
  Stance stance(values);
  Face face(figure.lids, values);
  float chin = 4.5f * values.mouth_open;
  for (const Figure::Layer& layer : figure.layers) {
    using Bend = Figure::Bend;
    // Raised and lowered arms cross over: at wave 0.5 both get ease(1), so one is fully there
    // before the other starts to go.
    float opacity = layer.shown == Figure::Shown::Always   ? layer.opacity
                    : layer.shown == Figure::Shown::Raised ? ease(values.wave * 2)
                                                           : ease(2 - values.wave * 2);
    if (layer.bend == Bend::Extra) opacity *= values.extra;
    float* out = &into[static_cast<std::size_t>(layer.first) * kColumns];
    auto* point = &figure.points[layer.first];
    if (opacity <= 0) {
      // The buffer is used again from frame to frame, so a hidden layer has to be cleared or its
      // old points would stay.
      std::fill_n(out, layer.count * kColumns, 0.f);
      continue;
    }
    const auto* swings = layer.swing < 0 ? nullptr : &springs.of(layer.swing);
    float lift = swings ? springs.lift(layer.swing) : 0;
    Forearm forearm(layer, values);
    auto side = static_cast<float>(layer.side);
    for (int i = 0; i < layer.count; ++i, ++point, out += kColumns) {
      Face::Point moved{{point->x, point->y}, Face::kFree, Face::kFree, opacity};
      // Relies on the order of the enum: White and all after it are parts of the face.
      if (layer.bend >= Bend::White) {
        moved = face.bend(layer, *point);
        // bend has replaced the whole point, its opacity too, so the layer's own is brought in
        // here.
        moved.opacity *= layer.opacity;
        // Mirrored after layer.at is added, so a side of -1 lands on the other half of the face.
        // The shift below keeps the sign of the turn: 20 degrees take 0.012 * 400 = 4.8 from x,
        // -20 add 4.8, both towards the middle.
        moved.place = {side * (moved.place.x + layer.at.x), moved.place.y + layer.at.y};
        // The eye that turns away keeps a little off the edge of the face.
        if (side * values.turn > 0 && layer.at.x > 0)
          moved.place.x -= 0.012f * values.turn * std::abs(values.turn);
      } else {
        if (layer.bend == Bend::Fore && layer.shown != Figure::Shown::Always) moved.place = forearm(*point);
        // The chin sinks with the open mouth, by a share whose argument runs from 0 at y 40 to 1
        // at y 84.
        if (layer.bend == Bend::Head) moved.place.y += chin * ease((point->y - 40) / 44);
        moved.place.x *= side;
      }
      if (swings && point->hang > 0) {
        // The whole part picks a spring and the rest blends in its neighbour: 3.25 takes three
        // quarters of spring 3 and one quarter of spring 4. It must stay below kCount, because the
        // neighbour is read too.
        int spring = static_cast<int>(point->spring);
        float share = point->spring - static_cast<float>(spring);
        moved.place.x += point->hang * ((*swings)[spring] * (1 - share) + (*swings)[spring + 1] * share);
        moved.place.y += point->hang * lift;
      }
      Vec2 place;
      // 0 belongs to the head and 1 to the body; what lies between is placed both ways and mixed,
      // so the neck doesn't tear.
      if (point->body <= 0)
        place = stance.onHead(moved.place.x, moved.place.y, point->headDepth, point->ball);
      else {
        place = stance.onBody(*point, moved.place.x, moved.place.y, point->bodyDepth);
        if (point->body < 1)
          place = glm::mix(stance.onHead(moved.place.x, moved.place.y, point->headDepth, point->ball), place,
                           point->body);
      }
      // The figure counts y downwards, the output upwards.
      out[0] = place.x, out[1] = -place.y, out[2] = moved.above, out[3] = moved.below, out[4] = moved.opacity;
    }
  }
}

}  // namespace QRVFW::Living
