/*
 * Keeps sprites ready under their file names and shows them as pictures below a node that hangs on
 * the camera. FlipImage makes a picture from the template and slides it to its resting place;
 * DeleteImage finds the way back from that place and removes the picture at the end. With isSkip
 * both happen at once.
 */
#include "game/story/stage/flip_image.h"

#include "game/chara/drawn/flat_picture.h"
#include "platform/animation/tween.h"
#include "platform/render/texture.h"
#include "platform/templates/templates.h"

using platform::Node;
using platform::Ref;
using platform::Sprite;
using platform::Tween;
using platform::Vec3;

namespace {

struct Way {
  const char* tag;
  Vec3 start, end;
};
// R comes from the right and rests at 4.5, L mirrors it, and C comes from the right to the middle.
const Way kWays[] = {
    {"R", {12, 0, 0}, {4.5f, 0, 0}}, {"C", {12, 0, 0}, {0, 0, 0}}, {"L", {-12, 0, 0}, {-4.5f, 0, 0}}};

void slide(const Ref<Node>& picture, Vec3 to, platform::Callback<> done = {}) {
  constexpr float kSpeed = 8;  // units a second
  // An earlier slide would go on pulling at the picture, so it ends first. The time follows from
  // the distance: from 12 to 4.5 takes 7.5 / 8, about 0.94 seconds.
  Tween::stop(*picture);
  Tween::path(picture, {picture->localPosition(), to},
              {.ease = platform::Ease::InOutQuad, .onEnd = std::move(done)}, kSpeed);
}

}  // namespace

void FlipImageManager::Initialize(const Ref<Node>& cameraTrans) {
  rootPos = Node::create("ImageRootPos", cameraTrans);
  rootPos->setLocalPosition({0, 2.27f, 17});
}

// The upper left part of the file is the picture, whatever its size.
void FlipImageManager::AddImageOnMemory(const std::string& fileName,
                                        const std::shared_ptr<platform::Texture>& tex2d) {
  if (!tex2d || spriteOnMemoryMap.contains(fileName)) return;
  platform::Vec2 size = fileName == frameImageName ? platform::Vec2(410, 330) : platform::Vec2(380, 300);
  auto sprite = Sprite::of(tex2d, fileName);
  // A smaller texture limits the cut: 256 by 512 gives 256 by 300 for a picture other than the
  // frame.
  sprite->rect = {0, 0, std::min<float>(size.x, tex2d->width()), std::min<float>(size.y, tex2d->height())};
  spriteOnMemoryMap[fileName] = sprite;
}

void FlipImageManager::FlipImage(const std::string& fileName, const std::string& posTag, bool isSkip) {
  auto sprite = spriteOnMemoryMap.find(fileName);
  if (shown(fileName) || sprite == spriteOnMemoryMap.end() || !rootPos) return;
  auto picture = platform::Templates::create("Prefabs/Scenes/Drama/UI/ADVItemImage", rootPos);
  if (!picture) return;
  imgObjMap[fileName] = picture;
  picture->setName(fileName);
  // With an unknown tag both ends stay at the middle, so the picture appears there without a
  // slide.
  Way way{"", Vec3(0), Vec3(0)};
  for (auto& known : kWays)
    if (posTag == known.tag) way = known;
  picture->setLocalPosition(isSkip ? way.end : way.start);
  picture->setLocalScale({SCALE, SCALE, 1});
  if (auto frame = spriteOnMemoryMap.find(frameImageName); frame != spriteOnMemoryMap.end())
    picture->find("Frame")->component<FlatPicture>()->setSprite(frame->second);
  picture->find("Image")->component<FlatPicture>()->setSprite(sprite->second);
  if (!isSkip) slide(picture, way.end);
}

Ref<Node> FlipImageManager::shown(const std::string& fileName) const {
  auto found = imgObjMap.find(fileName);
  return found == imgObjMap.end() ? nullptr : found->second;
}

void FlipImageManager::DeleteImage(const std::string& fileName, bool isSkip) {
  auto picture = shown(fileName);
  // Forgotten before it slides out, so the same name can be shown again while the old picture is
  // still leaving.
  imgObjMap.erase(fileName);
  if (!picture) return;
  if (isSkip) return picture->remove();
  Vec3 exit(0);
  // The resting place tells the way: a picture at 4.5 goes back to 12. One with an unknown tag
  // rests at 0 and so leaves as C does.
  for (auto& way : kWays)
    if (picture->localPosition() == way.end) {
      exit = way.start;
      break;
    }
  slide(picture, exit, platform::Callback<>::always([picture] {
          if (picture) picture->remove();
        }));
}

void FlipImageManager::DeleteAll(bool isSkip) {
  // Runs over a copy, because DeleteImage erases from imgObjMap, and the name it gets by reference
  // must outlive that.
  for (auto& [name, picture] : std::map(imgObjMap)) DeleteImage(name, isSkip);
}

void FlipImageManager::Destroy() {
  DeleteAll();
  FreeOnMemoryImage();
}
