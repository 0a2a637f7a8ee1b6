#pragma once

#include "game/chara/sd_character.h"
#include "game/minigame/drama/drama_types.h"

namespace Vexa::Scenes::MiniGame::MG01 {

// What an idol does in the room: the value of "stateId" in her animator.
enum class eWaitAnimationType : std::int32_t {
  Wait,
  Walk,
  Animation_0,
  Animation_1,
  Animation_2,
  Animation_3
};

// A place in the room where an idol can be.
class RootPoint final : public platform::Component {
 public:
  enum class MotionType : std::int32_t { Stand, Sit };
  FIELDS(animTypeList, motionType)
  MotionType GetMotionType() const { return motionType; }
  const std::vector<eWaitAnimationType>& GetAnimType() const { return animTypeList; }

 private:
  std::vector<eWaitAnimationType> animTypeList;
  MotionType motionType = MotionType::Stand;
};

// How an idol passes the time before the shooting, on the object of her SDCharacter. Who is well walks from
// point to point, or does something now and then; who isn't stays where she is until she gets what helps.
class CharAnimationState final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;

  // Her points are below `root`.
  void OnInitialize(const Node& root, int charId);
  void OnSetAbnormalState(eAbnormalState state);
  // She was helped; or, when she was well, she has got a present.
  void OnRecovery(bool isNormal);
  void SetDestination(int point);  // one past the end is the last
  void Dispose() { stopRoutines(); }
  int CharId() const { return charId_; }

  void update() override;

 private:
  using Motion = RootPoint::MotionType;
  using Type = eWaitAnimationType;

  void walk();
  platform::Routine rest(Type motion);
  platform::Routine visitPoint();
  platform::Routine recover();
  platform::Routine enjoyPresent();
  platform::Routine perform(Type motion);
  platform::Routine faceForwards();
  platform::Routine RotationToTarget();
  void turn(platform::Vec3 way, float share);
  void SetNextTarget();
  void setController(const std::string& name);
  void set(Type state) { anim->setInteger("stateId", static_cast<int>(state)); }
  bool walks() const { return rootTrans.size() > 1; }
  bool isStanding() const { return motionType == Motion::Stand; }

  std::vector<Node> rootTrans;
  platform::Vec3 front_{0, 0, 1};  // where she looked at first
  platform::Ref<platform::Animator> anim;
  int charId_ = 0, personalityType = 1;
  int currentDestinationNo = -1;  // -1: she stays
  int directionValue = 1;
  bool moveWaitFlg = true;  // something is under way with her
  float waitTimer = 0;      // since she last did something
  platform::Vec3 moveVec{0};
  Motion motionType = Motion::Stand;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
