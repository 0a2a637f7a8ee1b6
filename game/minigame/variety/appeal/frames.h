#pragma once

#include "game/minigame/variety/chara_manager.h"
#include "platform/core/rect.h"
#include "platform/render/camera.h"
#include "platform/ui/image.h"

// The row of framed idols that the player moves below what falls.
namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

class AppealChanceManager;
class MG02CharaController;

// Where an object is on the screen's plane.
platform::Box BoxOf(const platform::Node& node);

namespace CharaList {

class MG02CharaFrameList;

// An idol, filmed for her frame by the camera "chara_camera_" and the frame's number from 1.
class MG02CharaFrame final : public platform::Component {
 public:
  FIELDS(rawImage, frameAnimator, area, edge, colors)
  void OnInitialize(const platform::Ref<MG02CharaFrameList>& list, int number);
  int GetIndex() const { return index; }
  platform::Node& Area() const { return area ? *area : node(); }  // what catches
  void Caught(bool isSpecial);
  void Paint(int unit);  // in that unit's colour

  void destroy() override;

 private:
  platform::Ref<platform::RawImage> rawImage;
  platform::Ref<platform::Animator> frameAnimator;
  platform::Ref<platform::Node> area;
  platform::Ref<platform::Image> edge;
  std::vector<platform::Color> colors;  // by unit, from 1
  platform::Ref<MG02CharaFrameList> charaFrameList;
  platform::Ref<platform::Camera> charaCamera;
  int index = -1;
};

class MG02CharaFrameList final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(CharactersParent)
  static constexpr const char* FramePath = "Prefabs/Scenes/MiniGame/MG02/AppealChance/charaFrame_item_";

  void OnInitialize(int count, const Node& playArea);
  void SetParentSize();
  void CharaFramPos();
  void SetCharaController(const platform::Ref<MG02CharaController>& controller) {
    charaController = controller;
  }
  platform::Ref<MG02CharaFrame> GetFrame(int number) const;

  Node CharactersParent;  // what moves
  std::vector<platform::Ref<MG02CharaFrame>> charFrameList;

 private:
  float frameWidth() const;
  platform::Ref<MG02CharaController> charaController;
  int frameNum = 0;
};

}  // namespace CharaList

// Moves the row after the finger.
class MG02CharaController final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(controllerCamera, charaFrameList, moveSpeed)
  OPERATIONS(MoveCharacters)
  static constexpr int SDCHARCTER = 8;  // the layer of whatever a press takes hold of the row by

  void OnInitialize(const platform::Ref<MG02CharaManager>& idols, int count, const Node& playArea,
                    const platform::Ref<AppealChanceManager>& manager);
  void SetEndPosition();
  void CalcVector();
  void MoveCharacter();
  void StopMove();
  // For buttons: a step to the left (-1) or right.
  void MoveCharacters(int direction);

  void update() override;

 private:
  platform::Rect& row() const { return *charaFrameList->CharactersParent->rect(); }
  platform::Ref<platform::Camera> controllerCamera;
  platform::Ref<CharaList::MG02CharaFrameList> charaFrameList;
  float moveSpeed = 8000;  // units a second
  platform::Ref<MG02CharaManager> charaManager;
  Node Base;
  platform::Ref<AppealChanceManager> appealManager;
  platform::Vec3 endPosition{0}, moveVec{0};
  bool holding = false, initialized = false;
  int characterNum = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
