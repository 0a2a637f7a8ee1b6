/*
 * Keeps a queue of cheers, throws the front one and turns a hit into points, a voice, a sound and
 * the idol's reaction. A cheer is made waiting, put at the throwing place and fired; then its own
 * update moves it until it meets an idol's volume or its life runs out. The hit comes back through
 * the callback handed over when it was made, which ends in PassionUp. The real flight and the
 * forecast in reaches share one formula, so the aim and the choice of AUTO rest on the same arc.
 */
#include "game/minigame/drama/filming/climax/cheers.h"

#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/filming/climax/flicks.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::Bullet)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::BulletManager)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

using platform::Clock;
using platform::Traveller;
using platform::Vec3;

namespace {

// The idols' volumes bear the number of their place. -1 for others.
int placeOf(const platform::Volume& volume) {
  // "Capsule_3" gives 3, while "Capsule_7" and "Capsule_12" give -1, so a place that is not -1 can
  // index the arrays of five.
  constexpr std::string_view kIdol = "Capsule_";
  const std::string& name = volume.node().name();
  if (!name.starts_with(kIdol) || name.size() != kIdol.size() + 1) return -1;
  int place = name.back() - '0';
  return place >= 0 && place <= 4 ? place : -1;
}

// What a cheer adds to a gauge.
int percentOf(bool special) {
  auto& game = *Common::MGGameMain::sMGGameMain->mBaseData;
  return platform::truncated(special ? game.apchan_special_heart : game.apchan_normal_heart);
}

}  // namespace

// ---------------------------------------------------------------- one cheer

void Bullet::OnInit(float life, bool special, Hit hit) {
  lifeTime = life;
  IsSpecial = special;
  onHitAction = std::move(hit);
  // Already while it waits: in a sped-up game the first step is a long one, and counts.
  auto way = node().add<Traveller>();
  way->onMeet.add({this, [this](const auto& volume) { meet(volume); }});
}

void Bullet::OnFire(Vec3 direction) {
  moveVec = direction;
  basePos = node().localPosition();
  isFire = true;
  // The forecast starts from the parent's origin, so the cheer must have been put in its place
  // before it is fired.
  target = reaches(*node().parent(), direction);
  if (trail) trail->setActive(true);
}

// In the units of the place from which it was thrown. It rises, and stays in the picture's depth.
Vec3 Bullet::next(Vec3 place, float height, Vec3 direction, float seconds) {
  // At z 0 the arc is at `height` itself, since 200 * 200 / 80 takes away the whole rise of 500.
  // It peaks 500 above that at z 200 and stays 375 above it once z stops at 300. The height
  // follows from z before the step.
  constexpr float kSpeed = 400, kFurthest = 300, kWidest = 500;
  constexpr float kRise = 500, kSummit = 200, kFlatness = 80;  // the arc
  float ratio = std::abs(direction.x) < 0.0001f ? 0 : direction.x / direction.z;
  float step = std::min(seconds, 1.f) * kSpeed, beyond = place.z - kSummit;
  return {std::clamp(place.x + ratio * step, -kWidest, kWidest), height + kRise - beyond * beyond / kFlatness,
          std::min(place.z + step, kFurthest)};
}

void Bullet::update() {
  if (!isFire) return;
  // A waiting cheer doesn't age, because only one in flight gets here.
  if ((lifeTime -= Clock::delta()) <= 0) return node().remove();
  node().setLocalPosition(next(node().localPosition(), basePos.y, moveVec, Clock::delta()));
  // At z 300 this takes 120 a second off a size that began at 100. Counting the way there, nothing
  // is left after about 1.2 seconds, which is where reaches stops looking, so the two must change
  // together.
  float smaller = node().localPosition().z / 100 * Clock::delta() * 40;
  Vec3 scale = node().localScale();
  node().setLocalScale({std::max(scale.x - smaller, 0.f), std::max(scale.y - smaller, 0.f), scale.z});
}

void Bullet::meet(const platform::Ref<platform::Volume>& volume) {
  int position = placeOf(*volume);
  bool isSeen = node().localScale().x > 0;  // what has missed everybody becomes nothing
  if (!isFire || position < 0 || !isSeen) return;
  isFire = false;  // one idol, however close they stand
  onHitAction(IsSpecial, position);
  node().remove();
}

int Bullet::reaches(const platform::Node& anchor, Vec3 direction) {
  constexpr float kStep = 1 / 30.f, kSeen = 1.2f;  // seconds; later it is too small
  Vec3 place(0);
  for (float time = 0; time < kSeen; time += kStep) {
    Vec3 before = std::exchange(place, next(place, 0, direction, kStep));
    // The first step tests only its end point and leaves out the stretch right in front of the
    // thrower.
    if (time == 0) before = place;
    for (auto& hit : platform::Volume::along(anchor.toWorld(before), anchor.toWorld(place)))
      if (int position = placeOf(*hit.volume); position >= 0) return position;
  }
  return -1;
}

// ---------------------------------------------------------------- those at hand

void BulletManager::OnInit(const platform::Ref<ClimaxGame>& game) {
  climaxGame = game;
  // LoadBullet takes the first of these at once and adds another, so kWaiting of them still wait
  // afterwards.
  for (int i = 0; i < kWaiting; ++i) standbyBullets.push_back(makeBullet());
  LoadBullet();
}

platform::Ref<Bullet> BulletManager::makeBullet() {
  constexpr int kOneIn = 20;
  // A draw of 40 makes a special cheer, one of 41 a normal one.
  return makeBullet(platform::Random::range(0, 100) % kOneIn == 0);
}

platform::Ref<Bullet> BulletManager::makeBullet(bool special) {
  auto bullet = platform::Node::copy(special ? specialBullet : normalBullet, &node())->component<Bullet>();
  bullet->OnInit(Bullet::BULLET_LIFE, special,
                 {this, [this](bool special, int position) { PassionUp(special, position); }});
  return bullet;
}

void BulletManager::put(const platform::Ref<Bullet>& bullet, const Node& place) {
  constexpr float kSize = 100;
  bullet->node().setParent(place, false);
  // The flight has to begin at the local origin, as reaches assumes.
  bullet->node().setLocalPosition(Vec3(0));
  bullet->node().setLocalScale(Vec3(kSize));
}

void BulletManager::LoadBullet() {
  currentBullet = standbyBullets.front();
  standbyBullets.erase(standbyBullets.begin());
  standbyBullets.push_back(makeBullet());
  // All move up by one, so the order shown is the order of throwing. Cheers beyond the last shown
  // place stay where they are.
  for (std::size_t i = 0; i < std::min(standbyBullets.size(), nullBulletPos.size()); ++i)
    put(standbyBullets[i], nullBulletPos[i]);
  put(currentBullet, currentBulletPos);
}

void BulletManager::OnFire() {
  // Fired before loading, since LoadBullet replaces currentBullet. The thrown cheer stays below
  // currentBulletPos, where underWay looks for it.
  currentBullet->OnFire(climaxGame->FlickData.moveVec);
  LoadBullet();
}

void BulletManager::FiveFire() {
  // The loaded cheer only lends its kind: fresh copies fly and it is removed itself. Each is put
  // before it is fired, because OnFire reads its parent and position.
  for (Vec3 direction : climaxGame->FlickData.moveVecAry) {
    auto bullet = makeBullet(currentBullet->IsSpecial);
    put(bullet, currentBulletPos);
    bullet->OnFire(direction);
  }
  currentBullet->node().remove();
  LoadBullet();
}

std::array<float, 5> BulletManager::underWay() const {
  std::array<float, 5> shares{};
  // The loaded cheer hangs here too, but isFire rules it out. A gain of 5 percent counts as 0.05,
  // the scale of the gauges' Amount.
  for (auto& bullet : currentBulletPos->componentsBelow<Bullet>())
    if (bullet->isFire && bullet->target >= 0)
      shares[bullet->target] += static_cast<float>(percentOf(bullet->IsSpecial)) * 0.01f;
  return shares;
}

void BulletManager::PassionUp(bool special, int position) {
  using Voice = MiniGameDataManager::eVoiceType;
  using Cue = Vexa::Sound::SE_MINIGAME;
  auto ids = MGContext::data().GetCharIdList();
  // The place indexes both the ids and the idols below; with three idols, a hit at place 3 ends
  // here.
  if (position >= std::ssize(ids)) return;
  MiniGameDataManager::VoicePlay(special ? Voice::ACTING_YELL_GOOD : Voice::ACTING_YELL_NORMAL, ids[position],
                                 true);
  Util::Sound::Player::Play(special ? Cue::SE_20_0117 : Cue::SE_20_0118);
  climaxGame->PassionGaugeManager->OnAdd(position, static_cast<float>(percentOf(special)));
  climaxGame->PassionGaugeManager->OnHitEffect(position, special);
  if (auto idol = MGContext::data().SDCharaData()[position]; idol && idol->mAnimator)
    idol->mAnimator->setTrigger("OnGrad");
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
