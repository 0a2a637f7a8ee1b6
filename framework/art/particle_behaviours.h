#pragma once

#include "platform/animation/ease.h"
#include "platform/particles/particle_system.h"

// What artists put beside a particle system to give its particles a way of their own.
namespace QRVFW::Art::Particle {

using platform::Curve;
using platform::Node;
using platform::ParticleSystem;
using platform::Ref;
using platform::Vec3;

// Changes the particles of the system on its own object, after they have moved.
class Behaviour : public platform::Component {
 public:
  void lateUpdate() final;

 protected:
  using Particles = std::vector<platform::Particle>;
  virtual void apply(ParticleSystem& system, Particles& particles) = 0;
  bool restsAtEnd_ = false;  // leaves the particles alone once the system has played to its end

  static inline const Curve kOne{{{.time = 0, .value = 1}, {.time = 1, .value = 1}}};
};

// Each looks where it flies.
class AimToVelocity final : public Behaviour {
 public:
  FIELDS(twistRotateAngle)
  float twistRotateAngle = 0;  // degrees a second, about the way
  AimToVelocity() { restsAtEnd_ = true; }
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Keeps them inside a sphere around the object.
class BounceInSphere final : public Behaviour {
 public:
  FIELDS(bounceRadius, bounceOnGround, groundLevel)
  float bounceRadius = 1;
  bool bounceOnGround = false;
  float groundLevel = 0;
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Pulls them towards a target. The curves go over the system's round.
class MagnetToTarget final : public Behaviour {
 public:
  FIELDS(target, magnetPowerCurve, magnetPowerScale, maxSpeedCurve, maxSpeedScale)
  Ref<Node> target;
  Curve magnetPowerCurve = kOne;
  float magnetPowerScale = 6;
  Curve maxSpeedCurve = kOne;
  float maxSpeedScale = 1;
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Gives each a place on a grid. A step of 0 makes one cell; the offsets shift every next line of an axis.
class PlaceToGrid final : public Behaviour {
 public:
  FIELDS(min, max, step, stepOffsetX, stepOffsetY, stepOffsetZ, random)
  Vec3 min{-1, -1, 0}, max{1, 1, 0}, step{0.1f, 0.1f, 0};
  Vec3 stepOffsetX{0}, stepOffsetY{0.5f, 0, 0}, stepOffsetZ{0};
  bool random = true;
  void enable() override { places_.clear(); }
  void apply(ParticleSystem& system, Particles& particles) override;

 private:
  void makePlaces(const ParticleSystem& system);
  std::vector<Vec3> places_;
};

// Winds them around a sphere, from pole to pole.
class PlaceToSphere final : public Behaviour {
 public:
  FIELDS(radius, minimumRadiusOffset, particleDensity, thetaScale)
  float radius = 1, minimumRadiusOffset = 0.02f;
  Curve particleDensity{{{.time = 0, .value = 1, .out = -1.5f}, {.time = 1, .value = 0, .in = -1.5f}}};
  float thetaScale = 28;
  PlaceToSphere() { restsAtEnd_ = true; }
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Turns them around a centre, its own object when there is none. The curve goes over each one's life.
class Tornado final : public Behaviour {
 public:
  FIELDS(tornadoCenter, rotateVector, velocity, velocityScale)
  Ref<Node> tornadoCenter;
  Vec3 rotateVector{0, 1, 0};
  Curve velocity{{{.time = 0, .value = 1}}};
  float velocityScale = 60;  // degrees a second
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Objects that follow the particles, one each. Those without a particle are hidden.
class TransferTransformToOtherObject final : public Behaviour {
 public:
  FIELDS(transforms, transferPosition, transferRotation, transferScale, transferColor)
  std::vector<Ref<Node>> transforms;
  bool transferPosition = true, transferRotation = false, transferScale = false, transferColor = false;
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Brings them to a target, its own object when there is none, by the end of their lives.
class TweenToTarget final : public Behaviour {
 public:
  FIELDS(target, lerpCurve, accelScale)
  Ref<Node> target;
  Curve lerpCurve = kOne;
  float accelScale = 0;
  void apply(ParticleSystem& system, Particles& particles) override;
};

// Lets them jump from side to side of their way.
class WarpToSide final : public Behaviour {
 public:
  FIELDS(warpVector, warpDistance, twistAngleMin, twistAngleMax, frequency)
  Vec3 warpVector{1, 0, 0};
  float warpDistance = 1, twistAngleMin = 0, twistAngleMax = 360;
  float frequency = 0.5f;  // how often one stays, 0 to 1
  WarpToSide() { restsAtEnd_ = true; }
  void apply(ParticleSystem& system, Particles& particles) override;

 private:
  std::vector<bool> nextWarpDirection_;
};

}  // namespace QRVFW::Art::Particle
