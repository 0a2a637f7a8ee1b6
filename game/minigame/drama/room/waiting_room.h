#pragma once

#include "game/minigame/common/mg_records.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/room/card_hand.h"
#include "game/minigame/drama/room/idol_marks.h"
#include "game/minigame/drama/room/idol_status.h"
#include "game/minigame/drama/room/room_windows.h"
#include "game/minigame/drama/room/support_cut_in.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

// The first half of a drama: five idols wait for the shooting, most of them with something that bothers them.
// Each card that the player gives away fills them with passion, if it is the right one.
//   waiting_room.cpp  how it goes on from the flyer to the director's call
//   room_setup.cpp    what stands ready before it opens
//   idol_status.cpp   what a card does
//   card_hand.cpp     the cards under the player's finger, and AUTO's choice
class MGWaitingRoom final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(worldPrefab, infoWindowBtn, cardBase, arrowPrefab, markerPrefab, chatBaseAry, rootCutIn, hideUIList,
         charUIManager)
  static constexpr const char* CUTIN_PATH =
      "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/ui_MGWaitingRoom_cutin";
  static constexpr const char* GroupName = "MGWaitingRoom";
  static constexpr float WAIT_TIME = 4;  // seconds after the last card

  void OnSetUp(const platform::Ref<MGActionManager>& manager);
  void OnInitialize(int);
  void StartWaitngRoom();
  // The idols answer a card: what it was for each of them, as an eSupportResult.
  void PopCharaChat(const std::vector<int>& results, int card);
  // What a card did: how each idol took it, and how she feels now. The first entry is how it began.
  void Record(int card, const std::string& label, const std::vector<int>& results);
  const platform::Ref<VexaCameraLowResolution>& CameraEffect() const { return cameraEffect_; }

  platform::Ref<CharBase> CharData;
  platform::Ref<CutInWindow> CutIn;
  platform::Ref<CardBase> cardBase;
  platform::Ref<RenderTexCharacter> cutinRender;
  std::vector<platform::Ref<ChatBase>> chatBaseAry;  // by the place where the idols stand
  std::vector<Node> hideUIList;  // what steps aside when the player wants to see the picture only
  std::vector<DramaSupportActionData> ResultSupportActionList;
  platform::Ref<MGActionManager> actionManager;

  void awake() override;
  void update() override;
  void enable() override;
  void disable() override;
  void destroy() override;

 private:
  void InitCharaData();
  void addIconMarks();
  void bindInfoButton();
  void showTitle();
  void beginPassion();
  void SetUpMenuBtn();
  platform::Routine waitForPassion();
  void speak(int charId, int card, int result);
  void callIdols();
  void handOver();
  void cleanUp();

  Node worldPrefab, world_;  // the room itself, outside of the UI
  platform::Ref<platform::Button> infoWindowBtn;
  Node arrowPrefab, markerPrefab;  // on the idols' icons
  Node rootCutIn;
  platform::Ref<CharUIManager> charUIManager;
  platform::Ref<VexaCameraLowResolution> cameraEffect_;
  platform::Ref<ModelManager> modelManager;
  std::vector<Node> rootObjectList;  // where each idol can be
  eModeType currentMode = eModeType::WaitingRoom;
  bool isInitialized = false, sceneChangeFlg = false;
  bool hasBegun_ = false;  // the player can do something
  bool isEnding_ = false;  // there is nothing left to do
  float waitTimer = 0;
  platform::Ref<InfoWindow::View> infoWindowView;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
