#pragma once

#include "platform/ui/graphic.h"
#include "platform/ui/sprite.h"

namespace platform {

struct Particle {
  Vec3 place{0}, velocity{0};    // in the system's own coordinates, or the world's
  Vec3 rotation{0}, spin{0};     // degrees, and degrees a second
  float left = 0, lifetime = 1;  // seconds
  float size = 1;                // at its start
  Color color;
  std::uint32_t seed = 0;  // its own number, for whoever wants to treat them differently

  float age() const { return 1 - left / lifetime; }  // 0 to 1
};

// Throws small pictures. It is drawn among the canvases in an order of its own, and plays from the beginning
// whenever its object is shown.
class ParticleSystem final : public Graphic {
 public:
  enum class Space { Local, World };  // whether thrown particles move with the object

  ParticleSystem();
  MEMBERS_AFTER(Graphic, sprite, order, playsAtOnce, loops, duration, most, space, faces, rate, burst,
                lifetime, speed, direction, spread, area, columns, size, angle, spin, gravity, startColors,
                sizes, colors)

  void play();   // from the beginning
  void stop();   // throws no more; those in flight live on
  void clear();  // nothing is left in flight
  // Moves it and all below it by that time, perhaps from the beginning. From then on only such calls move it,
  // until it plays again.
  void stepByHand(float seconds, bool fromStart = false);
  // Whether it, or one below it, still throws or has particles in flight.
  bool alive() const;
  bool playing() const { return playing_; }
  float time() const { return time_; }  // since the beginning of this round
  float duration() const { return duration_; }
  int most() const { return most_; }
  void setMost(int most) { most_ = most; }
  // What new particles choose from, mixed with their neighbours; empty: all have the graphic's colour.
  const std::vector<Color>& startColors() const { return startColors_; }
  void setStartColors(std::vector<Color> colors) { startColors_ = std::move(colors); }
  // Triangles in its own coordinates on which they begin, evenly spread; empty: in the area.
  void setSource(std::vector<Vec3> triangles);
  Space space() const { return space_; }
  bool playsAtOnce() const { return playsAtOnce_; }
  void setPlaysAtOnce(bool plays) { playsAtOnce_ = plays; }

  int sortingOrder() const { return order_; }
  void setSortingOrder(int order);

  // Those in flight, the oldest first. What lateUpdate changes in them is seen in the same frame.
  std::vector<Particle>& particles() { return particles_; }
  // As a particle is drawn now.
  float sizeOf(const Particle& particle) const;
  Color colorOf(const Particle& particle) const;

  void enable() override;
  void disable() override { clear(); }
  void update() override;
  const Texture* texture() const override { return sprite_ ? sprite_->texture().get() : nullptr; }
  void populate(Mesh& mesh) override;
  int orderIn(int) const override { return order_; }

 private:
  void step(float seconds);
  void emit(float seconds);
  Vec3 startPlace() const;
  Quat towardsViewer() const;
  void add();
  void move(float seconds);

  std::shared_ptr<Sprite> sprite_;
  int order_ = 0;
  bool playsAtOnce_ = true, loops_ = false;
  float duration_ = 1;
  int most_ = 200;  // in flight at the same time
  Space space_ = Space::Local;
  bool faces_ = false;  // turned to the first camera that shows its layer, else flat on its object
  float rate_ = 0;      // a second
  int burst_ = 0;       // at the beginning of each round
  // From the least to the greatest value.
  Vec2 lifetime_{1}, speed_{100}, size_{40}, angle_{0}, spin_{0};
  float direction_ = 90, spread_ = 360;  // degrees: 0 is right, 90 up; and how wide it throws
  Vec2 area_{0};                         // where they begin, around the object
  int columns_ = 0;                      // so many places beside one another in the area; 0: anywhere
  Vec2 gravity_{0};                      // units a second, each second
  std::vector<Color> startColors_;
  std::vector<Vec3> source_;
  std::vector<float> reached_;  // the area of all triangles up to each
  // Evenly spread over a life, as factors of what a particle began with.
  std::vector<float> sizes_;
  std::vector<Color> colors_;

  std::vector<Particle> particles_;
  bool playing_ = false, byHand_ = false;
  float time_ = 0, owed_ = 0;
};

}  // namespace platform
