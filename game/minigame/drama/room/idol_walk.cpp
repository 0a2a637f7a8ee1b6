/*
 * Moves an idol's figure about the room and drives her animator. OnInitialize reads her points and
 * must come first; OnSetAbnormalState then picks the controller and either holds her still or lets
 * her go. While she is well, update takes her along her points, or lets her rest if she has no
 * second one, and starts a routine when she arrives or has waited long enough. moveWaitFlg is the
 * lock between the two: it is set before such a routine starts, update does nothing while it is
 * set, and the routine clears it when she may go on.
 */
#include "game/minigame/drama/room/idol_walk.h"

#include "game/chara/animator_param.h"
#include "game/data/context.h"
#include "game/minigame/common/game_main.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::RootPoint)
KNOWN(Vexa::Scenes::MiniGame::MG01::CharAnimationState)

namespace Vexa::Scenes::MiniGame::MG01 {

using platform::Clock;
using platform::Routine;
using platform::Vec3;
using platform::Wait;
using Vexa::Common::SetAnimationContollerParam::SetBoolX;
using Vexa::Common::SetAnimationContollerParam::SetIntegerX;

namespace {

constexpr float kPatience = 4;  // seconds in which an animator has to reach a state
constexpr float kTurn = 1;      // seconds

// Who isn't well, by RootPoint::MotionType; and who is, by her nature.
constexpr std::array<const char*, 2> motionControllerFileName{
    "Data/Controllers/WaitingRoom/stand/Waitingroom_stand",
    "Data/Controllers/WaitingRoom/sit/Waitingroom_sitdown"};
constexpr std::array<const char*, 4> waitMotionFileName{
    "Data/Controllers/WaitingRoom/normal/Waitingroom_normal",
    "Data/Controllers/WaitingRoom/normal/Waitingroom_oraora",
    "Data/Controllers/WaitingRoom/normal/Waitingroom_mild",
    "Data/Controllers/WaitingRoom/normal/Waitingroom_energy"};

}  // namespace

// ---------------------------------------------------------------- how she begins

void CharAnimationState::OnInitialize(const Node& root, int charId) {
  charId_ = charId;
  auto chara = Context::data().basedata()->GetCharaBase(charId);
  // motion_id counts from 1, so 3 picks entry 2 of waitMotionFileName, the mild one. An unknown
  // idol, or an id outside 1 to 4, counts as 1.
  bool isKnown =
      chara && chara->motion_id >= 1 && chara->motion_id <= static_cast<int>(waitMotionFileName.size());
  personalityType = isKnown ? chara->motion_id : 1;
  rootTrans.clear();
  if (root)
    for (auto& point : root->componentsBelow<RootPoint>(true)) {
      // The first point decides whether she stands or sits; the type of the others isn't read.
      if (rootTrans.empty()) motionType = point->GetMotionType();
      rootTrans.push_back(&point->node());
    }
  if (!rootTrans.empty()) {
    node().setPosition(rootTrans[0]->position());
    node().setRotation(rootTrans[0]->rotation());
  }
  // Taken once she has been put on her first point; faceForwards turns her back to this direction.
  front_ = node().rotation() * Vec3(0, 0, 1);
  if (auto idol = component<Vexa::Common::SDCharacter>()) anim = idol->mAnimator;
  setController(motionControllerFileName[static_cast<int>(motionType)]);
}

void CharAnimationState::setController(const std::string& name) {
  if (anim) anim->setController(name);
}

// The new controller hears of it in the next frame.
void CharAnimationState::OnSetAbnormalState(eAbnormalState state) {
  // Fever counts here too: whatever isn't Normal keeps update from moving her.
  moveWaitFlg = state != eAbnormalState::Normal;
  if (!anim) return;
  if (moveWaitFlg) {
    setController(motionControllerFileName[static_cast<int>(motionType)]);
    return SetIntegerX(anim, "improvement", static_cast<int>(state));
  }
  setController(waitMotionFileName[personalityType - 1]);
  SetBoolX(anim, "isStand", isStanding());
  // OnInitialize has put her on point 0, so the first walk goes to 1.
  if (walks()) SetDestination(1);
  SetIntegerX(anim, "stateId", static_cast<int>(walks() ? Type::Walk : Type::Animation_0));
}

// ---------------------------------------------------------------- while she is well

void CharAnimationState::SetDestination(int point) {
  if (rootTrans.empty()) return;
  currentDestinationNo = std::min(point, static_cast<int>(rootTrans.size()) - 1);
  Vec3 way = rootTrans[currentDestinationNo]->position() - node().position();
  // A way of length 0 has no direction and can't be normalized; on the point itself she gets a
  // zero vector.
  moveVec = glm::length(way) > 0 ? glm::normalize(way) : Vec3(0);
}

void CharAnimationState::update() {
  constexpr float kBored = 3;
  if (moveWaitFlg || !anim) return;
  if (currentDestinationNo >= 0 && walks()) return walk();
  waitTimer = std::min(waitTimer + Clock::delta(), kBored);
  if (waitTimer < kBored) return;
  // Locked before the routine starts, or the next frame would start another.
  moveWaitFlg = true;
  bool hasChoice = isStanding() && platform::Random::range(0, 2) == 1;
  startRoutine(rest(hasChoice ? Type::Animation_1 : Type::Animation_0));
}

void CharAnimationState::walk() {
  constexpr float moveSpeed = 0.3f;
  Vec3 target = rootTrans[currentDestinationNo]->position();
  float step = moveSpeed * Clock::delta(), distance = glm::length(target - node().position());
  float tolerance = Common::MGGameMain::IsSpeedUp ? 0.05f : 0.01f;
  // Aims anew from where she is now; the step below uses the moveVec set here.
  SetDestination(currentDestinationNo);
  // A long frame must not carry her past it.
  if (distance - step > tolerance) return node().setPosition(node().position() + moveVec * step);
  // With a frame of 0.1 s the step is 0.03. From 0.035 away 0.005 would be left, which is within
  // the tolerance, so she is put right on the point.
  node().setPosition(target);
  moveWaitFlg = true;
  startRoutine(visitPoint());
}

Routine CharAnimationState::rest(Type motion) {
  co_yield Wait{.routine = startRoutine(perform(motion))};
  moveWaitFlg = false;
  waitTimer = 0;
}

// She looks around, does something, and goes on to the next point.
Routine CharAnimationState::visitPoint() {
  set(Type::Wait);
  co_yield Wait{.routine = startRoutine(faceForwards())};
  co_yield Wait{.routine = startRoutine(perform(Type::Animation_1))};
  set(Type::Walk);
  // She would slide over the floor if she moved before the walk plays, so the unlocking waits for
  // it, but not much longer than 4 seconds.
  for (float waited = 0; !anim->current().isName("walk") && waited < kPatience; waited += Clock::delta())
    co_yield Wait{};
  // Must come before the lock opens, or walk would find her on the old point and start this visit
  // again.
  SetNextTarget();
  moveWaitFlg = false;
  // The lock is open already, so she turns while she walks.
  co_yield Wait{.routine = startRoutine(RotationToTarget())};
}

// To and fro.
void CharAnimationState::SetNextTarget() {
  // With three points she goes 1, 2, 1, 0, 1 and so on; between the ends directionValue stays as
  // it is.
  int last = static_cast<int>(rootTrans.size()) - 1;
  if (currentDestinationNo == last)
    directionValue = -1;
  else if (currentDestinationNo == 0)
    directionValue = 1;
  SetDestination(currentDestinationNo + directionValue);
}

Routine CharAnimationState::perform(Type motion) {
  constexpr float kNearlyDone = 0.9f;
  const char* tag = motion == Type::Animation_0 ? "AppealMotion_00" : "AppealMotion_01";
  set(motion);
  anim->setTrigger("OnAppeal");
  float waited = 0;
  while (anim) {
    auto now = anim->current();
    bool plays = now.isTag(tag);
    // While the motion plays, its progress counts; while it doesn't, the seconds waited do. They
    // go back to 0 during play, so a motion that doesn't start, or is left before 0.9, holds her
    // for about 4 seconds and not for good.
    if (plays ? now.normalizedTime > kNearlyDone : waited > kPatience) break;
    waited = plays ? 0 : waited + Clock::delta();
    co_yield Wait{};
  }
  co_yield Wait{};
}

// ---------------------------------------------------------------- turning

void CharAnimationState::turn(Vec3 way, float share) {
  // Height is dropped so that she stays upright when the target lies higher or lower.
  way.y = 0;
  if (glm::length(way) <= 0) return;
  auto aim = glm::quatLookAtLH(glm::normalize(way), Vec3(0, 1, 0));
  // The share is of the turn that is left, not of the whole: 0.5 halves the remaining angle, 1
  // ends on the aim.
  node().setRotation(glm::slerp(node().rotation(), aim, share));
}

Routine CharAnimationState::faceForwards() {
  for (float time = 0; time < kTurn; time += Clock::delta()) {
    turn(front_, time / kTurn);
    co_yield Wait{};
  }
  // The loop ends with a share below 1; this closes the last gap.
  turn(front_, 1);
}

Routine CharAnimationState::RotationToTarget() {
  // With no destination, -1, it ends at once, so an idol who stays can run it too. The way is
  // measured anew in each frame because she may be walking.
  for (float time = 0; time < kTurn && currentDestinationNo >= 0; time += Clock::delta()) {
    turn(rootTrans[currentDestinationNo]->position() - node().position(), time / kTurn);
    co_yield Wait{};
  }
}

// ---------------------------------------------------------------- she gets something

void CharAnimationState::OnRecovery(bool isNormal) {
  if (!anim) return;
  // A rest or visit still under way would go on to open the lock in the middle of her joy.
  stopRoutines();
  moveWaitFlg = true;
  anim->setTrigger("OnGrad");
  startRoutine(isNormal ? enjoyPresent() : recover());
}

Routine CharAnimationState::recover() {
  constexpr float kLongest = 1, kNearlyDone = 0.97f;
  for (float time = 0; time <= kLongest; time += Clock::delta()) {
    auto now = anim->current();
    if (now.isName("Grad") && now.normalizedTime > kNearlyDone) break;
    co_yield Wait{};
  }
  // Waits for Grad to be nearly done, or for a second at most, because the new controller replaces
  // the one that plays it.
  setController(waitMotionFileName[0]);
  SetBoolX(anim, "isStand", isStanding());
  if (walks()) {
    SetDestination(1);
    set(Type::Walk);
    // Unlike in visitPoint, the lock stays shut until she has turned.
    co_yield Wait{.routine = startRoutine(RotationToTarget())};
  } else {
    set(isStanding() ? Type::Animation_0 : Type::Wait);
  }
  moveWaitFlg = false;
}

Routine CharAnimationState::enjoyPresent() {
  constexpr float kNearlyDone = 0.97f;
  std::string state = isStanding() ? "Grad_Stand" : "Grad_Sit";
  co_yield Wait{.routine = startRoutine(faceForwards())};
  for (float waited = 0; waited < kPatience; waited += Clock::delta()) {
    auto now = anim->current();
    // The state has about a second to begin. Once it plays it may run to 0.97, but the loop ends
    // after 4 seconds in all.
    if (now.isName(state) ? now.normalizedTime > kNearlyDone : waited > kTurn) break;
    co_yield Wait{};
  }
  // A visit that was cut short may have left "stateId" at Wait. Her destination is kept, so she
  // goes on towards it.
  if (walks()) set(Type::Walk);
  co_yield Wait{.routine = startRoutine(RotationToTarget())};
  moveWaitFlg = false;
}

}  // namespace Vexa::Scenes::MiniGame::MG01
