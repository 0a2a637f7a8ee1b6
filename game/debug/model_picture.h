#pragma once

#include <filesystem>
#include <memory>

#include "platform/render/camera.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::ModelViewer {

// Keeps what a camera films as PNG files, named by the time.
class ModelSditSS final : public platform::Component {
 public:
  FIELDS(camera, view, mInputField, mPath)
  OPERATIONS(PutPng)
  platform::Ref<platform::Camera> camera;
  platform::Ref<platform::RawImage> view;  // shows it meanwhile
  platform::Ref<platform::InputField> mInputField;
  std::string mPath;  // a folder among the game's files; from the start on, where that is
  std::shared_ptr<platform::Texture> mTex;

  void PutPng();
  void start() override;
};

}  // namespace Vexa::Scenes::ModelViewer
