/*
 * Manages pictures from loading to removal with two maps, one of sprites in memory and one of
 * pictures on show, both keyed by file name. Initialize comes first, then the sprites are added,
 * the frame's too, and only then can FlipImage show them.
 */
#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/core/node.h"
#include "platform/ui/sprite.h"

// Small framed pictures that slide in from the side of the stage, and out again.
class FlipImageManager {
 public:
  static constexpr float SCALE = 1.35f;
  static constexpr const char* frameImageName = "img_adv_win_image_frame";

  void Initialize(const platform::Ref<platform::Node>& cameraTrans);
  void AddImageOnMemory(const std::string& fileName, const std::shared_ptr<platform::Texture>& tex2d);
  void FlipImage(const std::string& fileName, const std::string& posTag, bool isSkip);
  void DeleteImage(const std::string& fileName, bool isSkip);
  void DeleteAll(bool isSkip = true);
  void FreeOnMemoryImage() { spriteOnMemoryMap.clear(); }
  void Destroy();
  platform::Ref<platform::Node> shown(const std::string& fileName) const;

 private:
  // Null until Initialize; FlipImage does nothing before that.
  platform::Ref<platform::Node> rootPos;
  // An entry goes when its picture starts to leave, not when it is gone.
  std::map<std::string, platform::Ref<platform::Node>> imgObjMap;
  std::map<std::string, std::shared_ptr<platform::Sprite>> spriteOnMemoryMap;
};
