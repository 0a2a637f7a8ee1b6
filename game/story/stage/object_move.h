#pragma once

#include <string>
#include <vector>

#include "platform/core/node.h"

// Moves what stands on the stage: the camera, the text window, a character.
class ObjectMoveManager {
 public:
  struct MoveData {
    platform::Ref<platform::Node> tgtObj;
    platform::Vec3 pos{0};  // where it goes, in its parent's coordinates
    float time = 0, delay = 0;
    std::string easeType;  // "easeOutQuad"; what isn't known moves evenly
    bool isSkip = false;   // to its end at once
  };
  static ObjectMoveManager& Instance();
  static void Destroy();  // forgets what still waits

  void Move(const MoveData& data);
  void Update();  // once a frame
  // What still waits is placed at its end.
  void Skip();

 private:
  static void start(const MoveData& data);
  std::vector<MoveData> delayList;
};
