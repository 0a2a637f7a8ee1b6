/*
 * Finds which capsules a moving ball touches, and in what order. Enabled volumes enter themselves
 * in one shared list; along asks each of them for the share of the way at which it is met and
 * sorts the answers. Picking under a screen point and the per-frame check of a Traveller both
 * build on that. The list holds plain pointers, so a volume has to be disabled before it goes.
 */
#include "platform/volumes/volume.h"

#include "platform/core/clock.h"
#include "platform/core/loop.h"

KNOWN(platform::Volume)
KNOWN(platform::Traveller)

namespace platform {
namespace {

std::vector<Volume*> volumes;
// The comma expression makes the registration run while statics are initialised; the value itself
// carries nothing.
const bool kReset = (Loop::atReset([] { volumes.clear(); }), true);

constexpr float kNever = -1;

// Where a way, which begins outside, enters a ball.
float metBall(Vec3 from, Vec3 way, Vec3 middle, float radius) {
  Vec3 away = from - middle;
  // The quadratic for |away + way * share| = radius, with b halved so that the usual 2 and 4 drop
  // out. From -10 along 20 to a ball of radius 1 at 0: a = 400, b = -200, c = 99, root = 400, and
  // the share is (200 - 20) / 400 = 0.45, at -1.
  float a = glm::dot(way, way), b = glm::dot(away, way), c = glm::dot(away, away) - radius * radius;
  float root = b * b - a * c;
  if (a <= 0 || root < 0) return kNever;
  float share = (-b - std::sqrt(root)) / a;
  return share >= 0 && share <= 1 ? share : kNever;
}

float distanceToLine(Vec3 place, Vec3 a, Vec3 b) {
  Vec3 line = b - a;
  float along =
      glm::dot(line, line) > 0 ? glm::clamp(glm::dot(place - a, line) / glm::dot(line, line), 0.f, 1.f) : 0;
  return glm::distance(place, a + line * along);
}

}  // namespace

void Volume::enable() { volumes.push_back(this); }
void Volume::disable() { std::erase(volumes, this); }

// The capsule grows by the ball, which so becomes a point.
float Volume::met(Vec3 from, Vec3 to, float radius) const {
  const Mat4& matrix = node().matrix();
  // The lengths of the matrix's columns are the object's scales; the wider of x and z counts, so
  // the cross-section stays a circle.
  float wide = std::max(glm::length(Vec3(matrix[0])), glm::length(Vec3(matrix[2])));
  float room = radius_ * wide + radius;
  // From the middle to the centre of each round end: height 6 and radius 1 give 2. At 0 both ends
  // coincide and it is a ball.
  float high = glm::length(Vec3(matrix[1])), half = std::max(height_ * high / 2 - radius_ * wide, 0.f);
  Vec3 middle = node().toWorld(centre_), up = high > 0 ? Vec3(matrix[1]) / high : Vec3(0, 1, 0);
  Vec3 a = middle - up * half, b = middle + up * half;
  // This also ensures what metBall requires, a start outside.
  if (distanceToLine(from, a, b) <= room) return 0;

  Vec3 way = to - from;
  float first = kNever;
  auto take = [&first](float share) {
    if (share != kNever && (first == kNever || share < first)) first = share;
  };
  take(metBall(from, way, a, room));
  take(metBall(from, way, b, room));
  // The side between the two ends: seen along the axis it is a circle.
  auto flat = [up](Vec3 vector) { return vector - up * glm::dot(vector, up); };
  float side = metBall(flat(from - middle), flat(way), Vec3(0), room);
  // Beyond the ends the endless cylinder doesn't count; there the two balls decide.
  if (side != kNever && std::abs(glm::dot(from + way * side - middle, up)) <= half) take(side);
  return first;
}

std::vector<Volume::Hit> Volume::along(Vec3 from, Vec3 to, float radius) {
  std::vector<Hit> hits;
  for (Volume* volume : volumes)
    if (float share = volume->met(from, to, radius); share != kNever) hits.push_back({volume, share});
  std::ranges::stable_sort(hits, {}, &Hit::share);
  return hits;
}

Ref<Volume> Volume::under(Vec2 screenPoint, const Camera& camera) {
  Camera::Ray ray = camera.ray(screenPoint);
  // An orthographic ray is tested from the near distance on, a perspective one from its origin.
  Vec3 from = ray.origin + ray.direction * (camera.orthographic() ? camera.near() : 0);
  for (auto& hit : along(from, ray.origin + ray.direction * camera.far()))
    if (camera.shows(hit.volume->node().layer())) return hit.volume;
  return {};
}

void Traveller::lateUpdate() {
  if (Clock::delta() == 0) return;  // in a pause nothing flies, even if it is moved out of sight
  // The first update after enabling starts where it stands, so a jump made while it was disabled
  // meets nothing on the way.
  Vec3 now = node().position(), from = std::exchange(isUnderWay_, true) ? before_ : now;
  before_ = now;
  std::vector<Ref<Volume>> met;
  for (auto& hit : Volume::along(from, now, radius_))
    if (&hit.volume->node() != &node()) met.push_back(hit.volume);
  // Replaced before the calls, since a listener may enable this again and so clear the list; the
  // loop works on its own copies.
  std::vector<Ref<Volume>> known = std::exchange(inside_, met);
  for (auto& volume : met) {
    if (std::ranges::find(known, volume) != known.end()) continue;
    if (volume && isActive()) onMeet(volume);  // an earlier call may have ended it
  }
}

}  // namespace platform
