#include <map>

#include "game/minigame/drama/cuts/small_cuts.h"
#include "platform/models/solid.h"

// How a figure stands before anything has moved it, and which parts of its mesh are seen.

using platform::Mat4;
using platform::Solid;
using platform::Vec3;
using platform::Vec4;

namespace {

// The first three are the body, the hair and the face that she wears.
constexpr std::size_t kWorn = 3;

std::vector<platform::Node*> partsOf(const platform::Ref<platform::Node>& figure) {
  auto mesh = figure ? figure->find("mesh") : nullptr;
  return mesh ? mesh->children() : std::vector<platform::Node*>();
}

void showParts(const platform::Ref<platform::Node>& figure, bool others) {
  auto parts = partsOf(figure);
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (i < kWorn)
      parts[i]->setActive(true);
    else if (auto solid = parts[i]->component<Solid>())
      solid->setEnabled(others);
}

// From above, as a bone takes along what hangs on it. The places are those in the figure, wherever it stands
// now.
void place(platform::Node& bone, const std::map<platform::Node*, Mat4>& places, const Mat4& figure) {
  using Cuts = TimelineManagerActionTiny;
  if (auto found = places.find(&bone); found != places.end()) {
    Mat4 inWorld = figure * found->second;
    bone.setLocalScale(Cuts::ExtractScale(found->second));
    bone.setRotation(Cuts::ExtractRotation(inWorld));
    bone.setPosition(Cuts::ExtractPosition(inWorld));
  }
  for (platform::Node* child : std::vector(bone.children())) place(*child, places, figure);
}

}  // namespace

void TimelineManagerActionTiny::GoToBindPose(const Node& obj) {
  std::map<platform::Node*, Mat4> places;
  for (platform::Node* part : partsOf(obj)) {
    auto solid = part->component<Solid>();
    if (!solid || !solid->model()) continue;
    auto& bones = solid->bones();
    for (std::size_t i = 0; i < bones.size() && i < solid->model()->bones.size(); ++i)
      if (bones[i]) places.try_emplace(bones[i].get(), glm::inverse(solid->model()->bones[i].toBone));
  }
  if (!places.empty()) place(*obj, places, obj->matrix());
}

void TimelineManagerActionTiny::InitShape(const Node& go) { showParts(go, true); }
void TimelineManagerActionTiny::FinalizeShape(const Node& go) { showParts(go, false); }

platform::Quat TimelineManagerActionTiny::ExtractRotation(const Mat4& matrix) {
  return glm::quatLookAtLH(glm::normalize(Vec3(matrix[2])), glm::normalize(Vec3(matrix[1])));
}

Vec3 TimelineManagerActionTiny::ExtractScale(const Mat4& matrix) {
  return {glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])};
}
