/*
 * Gives a camera a square picture of its own to film into, shows that picture in a view, and on
 * request reads it back and writes it to disk as a PNG.
 */
#include "game/debug/model_picture.h"

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/read_back.h"
#include "platform/render/texture.h"
#include "platform/values/date.h"

KNOWN(Vexa::Scenes::ModelViewer::ModelSditSS)

namespace Vexa::Scenes::ModelViewer {

void ModelSditSS::start() {
  constexpr int kSide = 720, kSamples = 4;
  // Joining an empty last part leaves a separator at the end, which PutPng relies on when it
  // appends the file name as plain text.
  mPath = (platform::Folders::persistent() / mPath / "").string();
  mInputField->setText(mPath);
  mTex = platform::Texture::makeTarget(kSide, kSide, true, kSamples);
  camera->setTarget(mTex);
  view->setTexture(mTex);
}

void ModelSditSS::PutPng() {
  using namespace std::chrono;
  auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  auto name = platform::formatDate(platform::dateTime(now, platform::TimeZone::Device), "yyyyMMddHHmmss");
  std::string file = mPath + name + ".png";
  auto bytes = platform::readBack(*mTex).encode();
  if (auto error = platform::Files::write(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()}))
    platform::Log::error("the picture " + file + " can't be written: " + error.message());
}

}  // namespace Vexa::Scenes::ModelViewer
