/*
 * Simulates particles on the processor and turns them into a mesh of quads. play() starts afresh
 * with a burst; after that a step ages and moves the particles, adds new ones while the system is
 * playing and marks the vertices, from which populate() builds six for a particle. Steps come from
 * update() or, once stepByHand() has been called, only from there until the next play(). Particles
 * live in the object's space or in the world's, and add() and populate() have to agree on which.
 */
#include "platform/particles/particle_system.h"

#include "platform/core/clock.h"
#include "platform/core/tree.h"
#include "platform/render/camera.h"
#include "platform/values/random.h"

KNOWN(platform::ParticleSystem)

namespace platform {
namespace {

float between(Vec2 range) { return range.x == range.y ? range.x : Random::range(range.x, range.y); }

float mixed(float a, float b, float part) { return a + (b - a) * part; }
Color mixed(const Color& a, const Color& b, float part) {
  return {mixed(a.r, b.r, part), mixed(a.g, b.g, part), mixed(a.b, b.b, part), mixed(a.a, b.a, part)};
}

template <class T>
T over(const std::vector<T>& keys, float age) {
  // Spreads the keys evenly over the life. With three keys, age 0.25 gives 0.5, halfway between
  // the first two; age 1 gives 2, which has no next key and takes the last. The list must not be
  // empty, which the callers check.
  float at = std::clamp(age, 0.f, 1.f) * static_cast<float>(keys.size() - 1);
  auto key = static_cast<std::size_t>(at);
  return key + 1 < keys.size() ? mixed(keys[key], keys[key + 1], at - static_cast<float>(key)) : keys.back();
}

}  // namespace

ParticleSystem::ParticleSystem() { setTouchable(false); }

void ParticleSystem::setSortingOrder(int order) {
  order_ = order;
  Tree::orderChanged();
}

void ParticleSystem::enable() {
  if (playsAtOnce_) play();
}

void ParticleSystem::play() {
  clear();
  playing_ = true, byHand_ = false;
  time_ = owed_ = 0;
  for (int i = 0; i < burst_; ++i) add();
  std::ranges::stable_sort(particles_, {},
                           [](const Particle& particle) { return particle.place.z; });  // those behind first
}

void ParticleSystem::stop() { playing_ = false; }

void ParticleSystem::clear() {
  particles_.clear();
  markVertices();
}

bool ParticleSystem::alive() const {
  for (auto& system : node().componentsBelow<ParticleSystem>())
    if (system->isActive() && (system->playing_ || !system->particles_.empty())) return true;
  return false;
}

void ParticleSystem::update() {
  if (!byHand_) step(Clock::delta());
}

void ParticleSystem::stepByHand(float seconds, bool fromStart) {
  constexpr float kLongest = 1 / 30.f;  // what begins on the way is already on its own way
  for (auto& system : node().componentsBelow<ParticleSystem>()) {
    if (fromStart) system->play();
    // After play(), which resets it.
    system->byHand_ = true;
    // Cut into short steps, so 0.05 seconds become one of 1/30 and one of 1/60. In a single long
    // step, particles added on the way would all start at its end.
    for (float left = seconds; left > 0; left -= kLongest) system->step(std::min(left, kLongest));
  }
}

void ParticleSystem::step(float seconds) {
  if (seconds <= 0 || (!playing_ && particles_.empty())) return;
  move(seconds);
  if (playing_) emit(seconds);
  markVertices();
}

void ParticleSystem::move(float seconds) {
  // Those whose time is up go first and aren't moved any more. Emission comes after the move, so
  // new particles stay at their start until the next step.
  std::erase_if(particles_, [seconds](Particle& particle) { return (particle.left -= seconds) <= 0; });
  Vec3 pull = Vec3(gravity_, 0) * seconds;
  for (Particle& particle : particles_) {
    particle.velocity += pull;
    particle.place += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
  }
}

void ParticleSystem::emit(float seconds) {
  time_ += seconds;
  owed_ += rate_ * seconds;
  // The fraction is carried over: at 10 a second, a step of 0.25 owes 2.5, adds 2 and keeps 0.5,
  // so the next such step adds 3.
  for (; owed_ >= 1; --owed_) add();
  if (time_ < duration_) return;
  // A duration of 0 can't loop, since fmod would give no number; such a system emits for one step
  // and stops.
  if (!loops_ || duration_ <= 0) return stop();
  // Keeps what ran over, so 5.2 of 5 seconds goes on at 0.2. A step longer than several rounds
  // still gives one burst.
  time_ = std::fmod(time_, duration_);
  for (int i = 0; i < burst_; ++i) add();
}

void ParticleSystem::setSource(std::vector<Vec3> triangles) {
  source_ = std::move(triangles);
  // Running sums of twice the triangles' areas; the factor doesn't matter, as only their
  // proportions are used. Corners left over after the last full three are ignored.
  reached_.clear();
  float sum = 0;
  for (std::size_t i = 0; i + 2 < source_.size(); i += 3)
    reached_.push_back(sum +=
                       glm::length(glm::cross(source_[i + 1] - source_[i], source_[i + 2] - source_[i])));
}

Vec3 ParticleSystem::startPlace() const {
  if (reached_.empty() || reached_.back() <= 0) {
    Vec2 place(Random::range(-0.5f, 0.5f), Random::range(-0.5f, 0.5f));
    // Places on evenly spaced columns: with three of them, 0, 1 and 2 become -0.5, 0 and 0.5 of
    // the area's width.
    if (columns_ > 1)
      place.x = static_cast<float>(Random::range(0, columns_)) / static_cast<float>(columns_ - 1) - 0.5f;
    return Vec3(area_ * place, 0);
  }
  // Larger triangles are hit more often. With sums of 2 and 8, a draw of 5 finds the second, which
  // has three quarters of the range. A draw of the full sum would point past the end, so the index
  // is capped.
  auto triangle = std::ranges::upper_bound(reached_, Random::range(0.f, reached_.back())) - reached_.begin();
  auto first = static_cast<std::size_t>(std::min<std::ptrdiff_t>(triangle, std::ssize(reached_) - 1)) * 3;
  float a = Random::range(0.f, 1.f), b = Random::range(0.f, 1.f);
  // Folds the far half of the parallelogram back into the triangle: 0.75 and 0.75 become 0.25 and
  // 0.25. The points stay evenly spread.
  if (a + b > 1) a = 1 - a, b = 1 - b;
  return source_[first] + (source_[first + 1] - source_[first]) * a +
         (source_[first + 2] - source_[first]) * b;
}

// As seen from the object.
Quat ParticleSystem::towardsViewer() const {
  for (auto& camera : Camera::all())
    if (camera->shows(node().layer())) return glm::inverse(node().rotation()) * camera->node().rotation();
  return {1, 0, 0, 0};
}

void ParticleSystem::add() {
  // When it is full the new particle is dropped, not put off: emit() counts it as paid all the
  // same.
  if (static_cast<int>(particles_.size()) >= most_) return;
  float way = glm::radians(direction_ + Random::range(-0.5f, 0.5f) * spread_);
  Particle particle;
  particle.place = startPlace();
  particle.velocity = Vec3(std::cos(way), std::sin(way), 0) * between(speed_);
  if (space_ == Space::World) {
    particle.place = node().toWorld(particle.place);
    // The 0 keeps the object's position out of the velocity; its rotation and scale still apply.
    particle.velocity = Vec3(node().matrix() * Vec4(particle.velocity, 0));
  }
  particle.rotation.z = between(angle_);
  particle.spin.z = between(spin_);
  particle.left = particle.lifetime = std::max(between(lifetime_), 0.001f);
  particle.size = between(size_);
  particle.color = startColors_.empty() ? color() : over(startColors_, Random::range(0.f, 1.f));
  particle.seed = static_cast<std::uint32_t>(Random::range(0, 0x7FFFFFFF));
  particles_.push_back(particle);
}

float ParticleSystem::sizeOf(const Particle& particle) const {
  return sizes_.empty() ? particle.size : particle.size * over(sizes_, particle.age());
}

Color ParticleSystem::colorOf(const Particle& particle) const {
  if (colors_.empty()) return particle.color;
  Color factor = over(colors_, particle.age()), own = particle.color;
  return {own.r * factor.r, own.g * factor.g, own.b * factor.b, own.a * factor.a};
}

void ParticleSystem::populate(Mesh& mesh) {
  Box uv = sprite_ ? sprite_->uv() : Box{0, 0, 1, 1};
  // The size is the width, and the height follows the sprite: 64 by 32 gives (1, 0.5). Without a
  // sprite or a width it is a square.
  Vec2 shape =
      sprite_ && sprite_->rect.width > 0 ? Vec2(1, sprite_->rect.height / sprite_->rect.width) : Vec2(1);
  const Vec2 corners[] = {{-1, -1}, {1, -1}, {1, 1}, {1, 1}, {-1, 1}, {-1, -1}};
  // The mesh is in the object's space, so particles kept in the world are brought back into it.
  Mat4 toOwn = space_ == Space::World ? glm::inverse(node().matrix()) : Mat4(1);
  Quat turn = faces_ ? towardsViewer() : Quat(1, 0, 0, 0);
  // towardsViewer() is relative to the object, but these corners are added in the world; putting
  // the object's rotation back leaves just the camera's.
  if (faces_ && space_ == Space::World) turn = node().rotation() * turn;
  mesh.vertices.reserve(particles_.size() * 6);
  for (const Particle& particle : particles_) {
    Vec2 half = shape * (sizeOf(particle) / 2);
    float angle = glm::radians(particle.rotation.z), cosine = std::cos(angle), sine = std::sin(angle);
    std::uint32_t color = packColor(colorOf(particle));
    for (Vec2 corner : corners) {
      Vec2 away = half * corner;
      Vec3 side(away.x * cosine - away.y * sine, away.x * sine + away.y * cosine, 0);
      Vec3 place = particle.place + (faces_ ? turn * side : side);
      if (space_ == Space::World) place = Vec3(toOwn * Vec4(place, 1));
      mesh.vertices.push_back({place, Vec2(uv.x, uv.y) + (corner + 1.f) / 2.f * uv.size(), color});
    }
  }
}

}  // namespace platform
