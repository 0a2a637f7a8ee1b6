/*
 * Turns the expression values of one moment into lid and lip curves, then moves single points of a
 * face's features by them. The constructor samples both curves of each eye and of the mouth once;
 * after that `bend` sends a point to the eye or mouth part, or places brows, blush and tears
 * itself. Each result also holds the room left above and below, negative where the point lies
 * beyond a lid or lip. Lids and values are kept by reference, so both have to outlive the face.
 */
#include "framework/living/face.h"

#include <cmath>

namespace QRVFW::Living {
namespace {

using platform::Vec2;

// A curve's height at a share from 0 to 1.
template <std::size_t Size>
float at(const std::array<float, Size>& curve, float share) {
  float place = std::clamp(share, 0.f, 1.f) * (Size - 1);
  // Stops one short of the end so that `i + 1` exists: with 33 samples, share 1 gives place 32 and
  // i 31, and the whole step leads to the last sample.
  auto i = std::min(static_cast<std::size_t>(place), Size - 2);
  return curve[i] + (curve[i + 1] - curve[i]) * (place - static_cast<float>(i));
}

constexpr float kMouthHalf = 14.5f;

}  // namespace

Face::Face(const Figure::Lids& lids, const Values& values) : lids_(lids), values_(values) {
  for (int side : {0, 1}) {
    float opened = std::max(side ? values.open_right : values.open_left, 0.f);
    float smile = std::clamp(values.smile_eyes, 0.f, 1.f);
    Eye& eye = eyes_[side];
    for (int i = 0; i < Figure::kSamples; ++i) {
      float s = 2.f * static_cast<float>(i) / (Figure::kSamples - 1) - 1, arch = 1 - s * s;
      float shut = lids.shut[i] + (lids.smile[i] - lids.shut[i]) * smile;
      float open = lids.open[i] + 9 * values.slant * s * arch;
      float low = lids.low[i] - (7 * values.squint + 5 * smile) * arch;
      eye.upper[i] = shut + (open - shut) * opened;
      // The lower lid is at its full depth from 0.625 open on, before the upper one is. It may
      // never rise above the upper lid, as y goes down.
      eye.lower[i] = std::max(shut + (low - shut) * std::min(1.f, opened * 1.6f), eye.upper[i]);
    }
    // Nothing up to 0.15 open, everything from 0.65 on.
    eye.there = std::clamp(opened * 2 - 0.3f, 0.f, 1.f);
    eye.lashes = 0.8f + 0.2f * std::min(opened, 1.f);
  }
  float open = std::max(values.mouth_open, 0.f), form = values.mouth_form;
  wide_ = values.mouth_wide + 0.25f * open;
  float round = 8 * std::max(0.75f - wide_, 0.f);  // a small mouth opens upwards as well
  for (int i = 0; i < kLipSamples; ++i) {
    float s = 2.f * static_cast<float>(i) / (kLipSamples - 1) - 1, square = s * s;
    float curve =
        form * (2.6f - 5.2f * square) + 2.2f * values.mouth_wave * std::sin(s * 6.6f) * (1 - square * square);
    // 1 in the middle and 0 at the corners, so the lips meet there however far the mouth opens.
    // Below 0 the root would be no number.
    float down = std::pow(std::max(1 - std::pow(std::abs(s), 2.3f), 0.f), 0.62f);
    upperLip_[i] = curve - (2.2f + round + 1.5f * std::max(0.f, -form)) * open * down;
    lowerLip_[i] = curve + open * (19 + 4 * form) * down;
  }
  float turn = values.brow_turn * 0.0174532925f;
  brow_ = {std::cos(turn), std::sin(turn)};
}

Face::Point Face::bend(const Figure::Layer& layer, const Figure::Point& point) const {
  using Bend = Figure::Bend;
  float x = point.x, y = point.y;
  switch (layer.bend) {
    case Bend::Blush: return {{x, y}, kFree, kFree, std::clamp(values_.blush, 0.f, 1.f)};
    case Bend::Tear:
      return {{x, y + 6 * (values_.tears - 1)}, kFree, kFree, std::clamp(values_.tears, 0.f, 1.f)};
    case Bend::Brow:
      // The ends bend and the middle stays: 26 units out, a bend of 1 moves the point by 5. This
      // comes before the turn, so that the bend turns along.
      y += values_.brow_bend * 5 * (x / 26) * (x / 26);
      return {
          {x * brow_.x - y * brow_.y, x * brow_.y + y * brow_.x - 6.5f * values_.brow_up}, kFree, kFree, 1};
    case Bend::Mouth:
    case Bend::Tongue:
    case Bend::Teeth:
    case Bend::Lip:
    case Bend::LipLow: return bendMouth(layer.bend, x, y);
    default: return bendEye(layer, x, y);
  }
}

Face::Point Face::bendEye(const Figure::Layer& layer, float x, float y) const {
  using Bend = Figure::Bend;
  const Eye& eye = eyes_[layer.side > 0];
  auto side = static_cast<float>(layer.side);
  if (layer.bend == Bend::Iris) {  // isn't mirrored: both eyes shine on the same side
    x = side * (x * values_.iris + values_.look_x * 8);
    // The lid curves below are read at the x set here, so the iris has to move first.
    y = y * values_.iris + values_.look_y * 6.5f - 1.5f;
  }
  float share = (x / lids_.half + 1) / 2;
  float upper = at(eye.upper, share), lower = at(eye.lower, share);
  switch (layer.bend) {
    case Bend::Lash: return {{x, upper + y * eye.lashes}, kFree, kFree, 1};
    case Bend::LashSingle:  // half closed eyes have none
      // Keeps its drawn place on the open lid and moves by as much as the lid has left it. It
      // fades between 0.525 and 0.65 open.
      return {{x, y + upper - at(lids_.open, share)}, kFree, kFree, std::max(eye.there * 4 - 3, 0.f)};
    case Bend::LashLow: return {{x, y + lower}, kFree, kFree, eye.there};
    case Bend::Crease: return {{x, y + (upper + at(lids_.open, share)) / 2}, kFree, kFree, eye.there};
    case Bend::LidShade: y += upper; break;
    default: break;
  }
  // The corners close the eye at the sides, where both lids may still leave room.
  float beside = 4 * (lids_.half - std::abs(x));
  return {{x, y}, std::min(y - upper, beside), lower - y, 1};
}

Face::Point Face::bendMouth(Figure::Bend bend, float x, float y) const {
  using Bend = Figure::Bend;
  float open = values_.mouth_open, width = kMouthHalf * wide_;
  if (bend == Bend::Lip || bend == Bend::LipLow) {  // a line of even thickness along the curve
    const Lips& lip = bend == Bend::Lip ? upperLip_ : lowerLip_;
    float s = x / kMouthHalf, share = (s + 1) / 2;
    // The two samples are 0.04 of the curve apart, which is 0.08 of half the width, as the curve
    // spans two halves.
    float slope = (at(lip, share + 0.02f) - at(lip, share - 0.02f)) / (0.08f * width),
          steep = std::sqrt(1 + slope * slope);
    // The offset y goes square to the curve, not straight down; else steep parts would look
    // thinner.
    return {{s * width - y * slope / steep, at(lip, share) + y / steep},
            kFree,
            kFree,
            bend == Bend::Lip ? 1 : std::min(1.f, open * 6)};
  }
  // Tongue and teeth hang on the middle of their lip and flatten as the mouth closes.
  if (bend == Bend::Tongue)
    x *= wide_, y = y * std::min(1.f, open + 0.3f) + at(lowerLip_, 0.5f) - 3;
  else if (bend == Bend::Teeth)
    y = y * std::min(1.f, open * 1.4f) + at(upperLip_, 0.5f) + 1;
  float share = (x / width + 1) / 2,
        seen = std::min(1.f, open * 8) * (bend == Bend::Teeth ? std::clamp(wide_ * 5 - 2.4f, 0.f, 1.f) : 1);
  // Both lips take 0.4 from the inside. In a closed mouth the curves coincide, so above or below
  // is negative everywhere and nothing shows.
  float above = std::min(y - at(upperLip_, share) - 0.4f, 3 * (width - std::abs(x)));
  return {{x, y}, above, at(lowerLip_, share) - y - 0.4f, seen};
}

}  // namespace QRVFW::Living
