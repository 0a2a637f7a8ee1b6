/*
 * Changes the particles of a system each frame, after they have moved. Behaviour::lateUpdate finds
 * the system on its own object and hands its particles to the apply of the concrete class, which
 * alters their place, velocity or rotation, or lets other objects follow them. Most work is redone
 * from the current particles, while PlaceToGrid keeps its places and WarpToSide its sides between
 * frames.
 */
#include "framework/art/particle_behaviours.h"

#include <numbers>

#include "platform/core/rotation.h"
#include "platform/models/solid.h"
#include "platform/render/material.h"
#include "platform/values/random.h"

KNOWN(QRVFW::Art::Particle::AimToVelocity)
KNOWN(QRVFW::Art::Particle::BounceInSphere)
KNOWN(QRVFW::Art::Particle::MagnetToTarget)
KNOWN(QRVFW::Art::Particle::PlaceToGrid)
KNOWN(QRVFW::Art::Particle::PlaceToSphere)
KNOWN(QRVFW::Art::Particle::Tornado)
KNOWN(QRVFW::Art::Particle::TransferTransformToOtherObject)
KNOWN(QRVFW::Art::Particle::TweenToTarget)
KNOWN(QRVFW::Art::Particle::WarpToSide)

namespace QRVFW::Art::Particle {

using platform::Clock;
using platform::Quat;
using platform::Random;

namespace {

constexpr float kSmallest = 0.0001f;  // a shorter step counts as none

// Gives zero for a vector too short to have a direction, instead of dividing by almost nothing.
// The function below checks for exactly that zero.
Vec3 unit(Vec3 vector) {
  float length = glm::length(vector);
  return length > 1e-5f ? vector / length : Vec3(0);
}

// The rotation that looks along a way, turned about it.
Quat along(Vec3 way, float degrees) {
  Vec3 forward = unit(way);
  if (forward == Vec3(0)) return Quat(1, 0, 0, 0);
  // A way within about 2.6 degrees of the vertical is nearly parallel to the usual up, which would
  // leave the look rotation without a clear side, so another axis takes over.
  Vec3 up = std::abs(forward.y) > 0.999f ? Vec3(0, 0, 1) : Vec3(0, 1, 0);
  // The right factor acts first: look along the way, then turn about it.
  return glm::angleAxis(glm::radians(degrees), forward) * glm::quatLookAtLH(forward, up);
}

// How much of the round has passed: 1.5 seconds of 3 give 0.5. A system without a duration counts
// as being at its start.
float roundOf(const ParticleSystem& system) {
  return system.duration() > 0 ? system.time() / system.duration() : 0;
}

}  // namespace

void Behaviour::lateUpdate() {
  auto system = component<ParticleSystem>();
  // Time is compared with the duration only for classes that set restsAtEnd_; the others go on for
  // as long as the system is there.
  if (system && !(restsAtEnd_ && system->time() >= system->duration())) apply(*system, system->particles());
}

// The twist comes from the system's time, so it is the same for all particles: 90 degrees a second
// make 180 after 2 seconds.
void AimToVelocity::apply(ParticleSystem& system, Particles& particles) {
  for (auto& particle : particles)
    particle.rotation = platform::toDegrees(along(particle.velocity, system.time() * twistRotateAngle));
}

void BounceInSphere::apply(ParticleSystem&, Particles& particles) {
  Vec3 center = node().position();
  for (auto& particle : particles) {
    Vec3 away = particle.place - center;
    // groundLevel is measured from the object's centre, not from the world's zero. A velocity of
    // (1, -2, 0) leaves the ground as (1, 2, 0).
    if (bounceOnGround && away.y < groundLevel) {
      away.y = groundLevel;
      particle.velocity = glm::reflect(particle.velocity, Vec3(0, 1, 0));
    }
    // Tested after the ground, with the place already lifted. What lies outside is set back onto
    // the surface and its velocity is mirrored there.
    if (glm::length(away) > bounceRadius) {
      away = unit(away) * bounceRadius;
      particle.velocity = glm::reflect(particle.velocity, unit(away));
    }
    particle.place = center + away;
  }
}

void MagnetToTarget::apply(ParticleSystem& system, Particles& particles) {
  // Without a target the pull goes to the origin.
  Vec3 aim = target ? target->position() : Vec3(0);
  float round = roundOf(system);
  float power = magnetPowerCurve.at(round) * magnetPowerScale,
        limit = maxSpeedCurve.at(round) * maxSpeedScale;
  for (auto& particle : particles) {
    // Power acts as an acceleration: 6 adds 0.1 to the speed in a frame of 1/60 second. The limit
    // is applied afterwards, so the pull cannot exceed it.
    particle.velocity += unit(aim - particle.place) * power * Clock::delta();
    if (glm::length(particle.velocity) > limit) particle.velocity = unit(particle.velocity) * limit;
  }
}

void PlaceToGrid::apply(ParticleSystem& system, Particles& particles) {
  // Built once after each enable, which clears the list; changed settings show only after the next
  // one. There is at least one cell on each axis, so count is never 0.
  if (places_.empty()) makePlaces(system);
  auto count = static_cast<std::int32_t>(places_.size());
  // The seed picks the place, so a particle keeps it from frame to frame, and several may share
  // one. The remainder can be negative, hence abs: -7 with 5 places gives 2.
  for (auto& particle : particles)
    particle.place = places_[std::abs(static_cast<std::int32_t>(particle.seed) % count)];
}

void PlaceToGrid::makePlaces(const ParticleSystem& system) {
  Quat turn = system.space() == ParticleSystem::Space::World ? node().rotation() : Quat(1, 0, 0, 0);
  auto cells = [&](int axis) {
    if (step[axis] <= kSmallest) return 1;
    // From -1 to 1 in steps of 0.1 there are 20 cells, the last at 0.9, so max itself is not
    // reached. The default settings make 20 x 20 x 1 places.
    return static_cast<int>(std::max(1.f, std::abs(max[axis] - min[axis]) / step[axis]));
  };
  auto shifted = [&](Vec3 offset, int line) {
    Vec3 shift = step * offset * static_cast<float>(line);
    for (int axis = 0; axis < 3; ++axis)
      if (step[axis] > kSmallest) shift[axis] = std::fmod(shift[axis], step[axis]);
    return shift;
  };
  for (int x = 0; x < cells(0); ++x)
    for (int y = 0; y < cells(1); ++y)
      for (int z = 0; z < cells(2); ++z)
        places_.push_back(turn * (min + step * Vec3(x, y, z) + shifted(stepOffsetX, x) +
                                  shifted(stepOffsetY, y) + shifted(stepOffsetZ, z)));
  // Without this, seeds that follow each other get neighbouring places.
  if (random) Random::shuffle(places_);
}

void PlaceToSphere::apply(ParticleSystem& system, Particles& particles) {
  constexpr float kPi = std::numbers::pi_v<float>;
  for (std::size_t i = 0; i < particles.size(); ++i) {
    // Divided by the most particles the system may have, not by those alive, so a system that is
    // not full covers only a part of the winding.
    float way = particleDensity.at(static_cast<float>(i) / static_cast<float>(system.most()));
    // The offset keeps clear of both poles: with 0.02, way runs from 0.02 to 0.98 of the half
    // circle. The same way sets the turns around, up to 28 with the default scale.
    float down = (minimumRadiusOffset + way * (1 - 2 * minimumRadiusOffset)) * kPi;
    float around = way * thetaScale * 2 * kPi;
    particles[i].place =
        Vec3(std::sin(down) * std::sin(around), std::cos(down), std::sin(down) * std::cos(around)) * radius;
  }
}

void Tornado::apply(ParticleSystem&, Particles& particles) {
  Vec3 center = (tornadoCenter ? *tornadoCenter : node()).position();
  for (auto& particle : particles) {
    // With a curve value of 1 and a scale of 60, a frame of 1/60 second turns by 1 degree.
    float degrees = velocity.at(particle.age()) * velocityScale * Clock::delta();
    Quat turn = platform::fromDegrees(rotateVector * degrees);
    particle.place = center + turn * (particle.place - center);
    // The velocity turns along, so that a particle's own movement keeps its direction relative to
    // the centre.
    particle.velocity = turn * particle.velocity;
  }
}

static void paint(Node& object, platform::Color color) {
  if (auto graphic = object.component<platform::Graphic>()) graphic->setColor(color);
  // A mesh has its colour from its materials.
  if (auto solid = object.component<platform::Solid>())
    for (std::size_t part = 0; part < solid->materialCount(); ++part)
      solid->ownMaterial(part).set("_Color", color);
}

void TransferTransformToOtherObject::apply(ParticleSystem& system, Particles& particles) {
  bool local = system.space() == ParticleSystem::Space::Local;
  for (std::size_t i = 0; i < transforms.size(); ++i) {
    auto& object = transforms[i];
    if (!object) continue;
    object->setActive(i < particles.size());
    // Has to come before particles[i] is read, since there may be more objects than particles.
    if (i >= particles.size()) continue;
    auto& particle = particles[i];
    // Particles in local space are relative to this object, while setPosition is given a place in
    // the world.
    if (transferPosition) object->setPosition(local ? node().toWorld(particle.place) : particle.place);
    if (transferRotation) object->setRotation(platform::fromDegrees(particle.rotation));
    if (transferScale) object->setLocalScale(Vec3(system.sizeOf(particle)));
    if (transferColor) paint(*object, system.colorOf(particle));
  }
}

void TweenToTarget::apply(ParticleSystem& system, Particles& particles) {
  Vec3 aim = (target ? *target : node()).position();
  // Brings the target into the space the particles are in, so that the two can be mixed.
  if (system.space() == ParticleSystem::Space::Local) aim = node().toLocal(aim);
  // Each frame starts from the place reached before, so the mixing adds up: a curve value of 0.1
  // closes a tenth of the remaining gap every frame, and 1 puts the particle on the target at
  // once.
  for (auto& particle : particles)
    particle.place =
        glm::mix(particle.place + particle.velocity * accelScale, aim, lerpCurve.at(particle.age()));
}

void WarpToSide::apply(ParticleSystem& system, Particles& particles) {
  // New entries start as false and existing ones are kept. A side belongs to the index in the
  // list, not to a certain particle.
  nextWarpDirection_.resize(std::max<std::size_t>(particles.size(), system.most()));
  for (std::size_t i = 0; i < particles.size(); ++i) {
    if (Random::value() <= frequency) continue;
    Vec3 side = warpVector;
    // Only x and y change sign. z lies along the flight after the rotation below, so a part of
    // warpVector in z moves the particle the same way each time.
    if (nextWarpDirection_[i]) side.x = -side.x, side.y = -side.y;
    float angle = Random::range(twistAngleMin, twistAngleMax);
    particles[i].place += along(particles[i].velocity, angle) * side * warpDistance;
    nextWarpDirection_[i] = !nextWarpDirection_[i];
  }
}

}  // namespace QRVFW::Art::Particle
