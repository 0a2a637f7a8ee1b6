#pragma once

#include <array>

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/volumes/volume.h"

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

class ClimaxGame;

// A cheer. Thrown, it flies in an arc into the picture, smaller and smaller, until it reaches an idol.
class Bullet final : public platform::Component {
 public:
  FIELDS(trail)
  static constexpr float BULLET_LIFE = 10;
  using Hit = platform::Callback<bool, int>;  // whether it was a special one; the place where she stands

  void OnInit(float life, bool special, Hit hit);
  // Only the share of x in z counts.
  void OnFire(platform::Vec3 direction);
  // The place of whoever a cheer from `anchor` would reach; -1 for nobody.
  static int reaches(const platform::Node& anchor, platform::Vec3 direction);

  float lifeTime = BULLET_LIFE;  // seconds
  int target = -1;               // the place of whoever it will reach
  bool IsSpecial = false, isFire = false;
  Hit onHitAction;

  void update() override;

 private:
  static platform::Vec3 next(platform::Vec3 place, float height, platform::Vec3 direction, float seconds);
  void meet(const platform::Ref<platform::Volume>& volume);
  platform::Vec3 moveVec{0}, basePos{0};
  platform::Ref<platform::Node> trail;
};

// The cheers at hand. The player sees which of the next ones are special.
class BulletManager final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(normalBullet, specialBullet, currentBulletPos, nullBulletPos)

  void OnInit(const platform::Ref<ClimaxGame>& game);
  void OnFire();
  void FiveFire();  // one to each place
  void PassionUp(bool special, int position);
  // What the cheers that still fly will add to the gauges, as shares.
  std::array<float, 5> underWay() const;
  int aimedAt(platform::Vec3 direction) const { return Bullet::reaches(*currentBulletPos, direction); }

  platform::Ref<Bullet> currentBullet;
  std::vector<platform::Ref<Bullet>> standbyBullets;  // the next one first

 private:
  static constexpr int kWaiting = 5;
  platform::Ref<Bullet> makeBullet();
  platform::Ref<Bullet> makeBullet(bool special);
  void LoadBullet();
  void put(const platform::Ref<Bullet>& bullet, const Node& place);

  Node normalBullet, specialBullet, currentBulletPos;
  std::vector<Node> nullBulletPos;
  platform::Ref<ClimaxGame> climaxGame;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
