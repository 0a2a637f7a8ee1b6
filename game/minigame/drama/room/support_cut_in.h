#pragma once

#include <array>

#include "game/chara/sd_character.h"
#include "game/common/event_receiver.h"
#include "game/minigame/drama/room/idol_status.h"

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

class MGWaitingRoom;

// The names of the idols' poses in the cut-in.
struct CutInAnimState {
  static std::string Recover(int card);     // with what the card brings
  static std::string Abnormal(int status);  // still ailing
  static constexpr const char* kSmallHappy = "smallhappy01_A_start";
};

// Tells how far the cut-in is.
class CutInAnimationReceiver final : public platform::Component {
 public:
  OPERATIONS(OnSetPose, OnCutInOut)
  void OnSetPose() { onSetPose(); }
  void OnCutInOut() { onCutInOut(); }
  platform::Callback<> onSetPose, onCutInOut;
};

// Doubles of the idols side by side, filmed for the cut-in.
class RenderTexCharacter final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(_animator, modelRootList, mCamera)

  void LoadCharacter();
  void LoadEffect();
  void OnCutInPose(int card, const std::vector<SupportActionEff>& results);
  std::shared_ptr<platform::Texture> GetTexture();
  // A template: 0 for a little help, 1 for much, 2 for most.
  const Node& Effect(int grade) const { return effects_.at(grade); }

  std::vector<platform::Ref<Vexa::Common::SDCharacter>> SDCharacterList;  // by the place where they stand
  platform::Ref<MGActionManager> root;

 private:
  void loadItems(const Node& place);
  void pose(int idol, int card, const SupportActionEff& result);

  std::string _animator;  // the controller with the poses
  std::vector<Node> modelRootList;
  platform::Ref<platform::Camera> mCamera;
  std::array<Node, 3> effects_;
};

// The window that shows how each idol takes a card.
class CutInWindow final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  // The marks of one idol, for a little help, much, most.
  struct ResultAry {
    FIELDS(resultObj)
    std::vector<Node> resultObj;
  };
  FIELDS(resultAry, oornament, film)

  void OnInitialize(const platform::Ref<MGWaitingRoom>& room);
  // `played` comes at the end, before the window hides.
  void OnCutIn(int card, const std::vector<SupportActionEff>& results, platform::Callback<> played);
  // Hair and clothes don't swing while all eyes are on the doubles; nor would they ever again if a game that
  // is given up left it so.
  void RestSprings(bool rest);

  void lateUpdate() override;
  void disable() override { showIdols(true); }
  void destroy() override { RestSprings(false); }

 private:
  void showIdols(bool on);
  void showEffects(const std::vector<SupportActionEff>& results);

  std::vector<ResultAry> resultAry;
  std::vector<Node> oornament;  // behind those whom the card helped
  platform::Ref<platform::RawImage> film;
  platform::Ref<RenderTexCharacter> renderChar;
  platform::Ref<MGWaitingRoom> manager;
  std::vector<Node> shown_;  // the effects of this card
  bool springsRest_ = false, areIdolsSeen_ = true;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
