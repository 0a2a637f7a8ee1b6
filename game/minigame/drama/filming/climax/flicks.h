#pragma once

#include "game/minigame/drama/filming/climax/cheers.h"
#include "game/minigame/drama/filming/climax/gauges.h"

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {
class MGPhotographing;
}

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

// The flick that is under way. Places are shares of the screen, upwards; times are the game's.
struct FlickData {
  static constexpr float FLICK_TIME = 2;  // seconds; what takes longer is none
  platform::Vec3 startPos{0}, endPos{0}, normalizeVec{0};
  platform::Vec3 moveVec{0};                   // how the cheer flies: x to the side, z into the picture
  std::array<platform::Vec3, 5> moveVecAry{};  // to each place
  double tapTime = 0, releaseTime = 0;
  bool isFlick = false;  // a throw is due in this frame

  // The direction in which a finger throws that goes that way. To the sides they are fixed: they lead to the
  // outermost idols.
  static platform::Vec3 directionOf(platform::Vec3 normalized);
};

// The ten seconds: each flick upwards throws a cheer. AUTO throws two a second to whoever needs them most.
class ClimaxGame final : public platform::Component {
 public:
  using Root = platform::Ref<MGPhotographing::MGPhotographing>;
  static constexpr std::array<float, 5> AUTO_RAD{90, 60, 120, 35, 145};  // degrees, by place
  FIELDS(bulletManager, aims)

  void OnSetUp(const platform::Ref<MGClimax::PassionGaugeManager>& gauges, const Root& photographing);
  void OnStart();
  void OnUpdate();
  void OnFinish() { showAim(-1); }

  platform::Ref<BulletManager> bulletManager;
  MGClimax::FlickData FlickData;
  platform::Ref<MGClimax::PassionGaugeManager> PassionGaugeManager;
  int YellCnt = 0;
  Root root;

 private:
  static platform::Vec3 towards(int position);
  void playAuto();
  void Auto(int position);
  void CheckFlick();
  void SetFiveMoveVec();
  void showAim(int position);
  std::vector<platform::Ref<platform::Node>> aims;  // the light at each idol's feet
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
