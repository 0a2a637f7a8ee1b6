/*
 * Keeps models and motions by name once they are read. describe takes in a model file and
 * findMotion looks up a motion; both are hooked into Templates and Motion during static
 * initialization. The content folder's motions are read in the background and enter the map
 * through a future, on the first search for one.
 */
#include "platform/models/model.h"

#include <future>

#include "platform/animation/motion.h"
#include "platform/files/background.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/models/mesh_reader.h"
#include "platform/models/model_file.h"
#include "platform/templates/templates.h"

namespace platform {
namespace {

constexpr std::string_view kMagic = "glTF";

// Those of the content folder stay, like its templates. What a bundle brings lives with whoever uses it; the
// templates that do are made right after its file was read.
std::map<std::string, std::weak_ptr<const Model>, std::less<>> models;
std::vector<std::shared_ptr<const Model>> kept, latest;
std::map<std::string, std::shared_ptr<const Motion>, std::less<>> motions;
std::future<std::vector<std::shared_ptr<const Motion>>> reading;  // those of the content folder

// There are many: they are read in the background as soon as there is a figure that might move.
void readMotions() {
  static bool begun = false;
  if (std::exchange(begun, true)) return;
  // A promise can't be copied; through a shared pointer the lambda that holds it can.
  auto read = std::make_shared<std::promise<std::vector<std::shared_ptr<const Motion>>>>();
  reading = read->get_future();
  Background::pictures().run([read, file = Folders::content() / "models" / "motions.glb"] {
    auto bytes = Files::read(file);
    auto found = bytes ? ModelFile::read("models/motions", *bytes) : std::nullopt;
    // A value is set even when the file is missing or unreadable; otherwise findMotion would wait
    // for a promise nobody keeps.
    read->set_value(found ? std::move(found->motions) : decltype(found->motions)());
  });
}

std::optional<std::string> describe(const std::string& name, std::string_view bytes) {
  // Nothing means the bytes are no glTF file; an empty text means they are one that couldn't be
  // read.
  if (!bytes.starts_with(kMagic)) return {};
  readMotions();
  auto file = ModelFile::read(name, bytes);
  if (!file) return "";
  // Lets go of the previous file's models; those no one else holds are gone, and their weak
  // entries then give null.
  latest.clear();
  for (auto& [mesh, model] : file->models) {
    models[name + "/" + mesh] = model;
    (name.starts_with("models/") ? kept : latest).push_back(model);
  }
  for (auto& motion : file->motions) motions[motion->name] = motion;
  return std::move(file->objects);
}

std::shared_ptr<const Motion> findMotion(std::string_view name) {
  readMotions();
  // get waits until the reading is done and leaves the future invalid, so this happens once.
  // try_emplace keeps a motion of the same name that describe has already stored.
  if (reading.valid())
    for (auto& motion : reading.get()) motions.try_emplace(motion->name, motion);
  auto found = motions.find(name);
  return found == motions.end() ? nullptr : found->second;
}

const bool kAnswers = (Templates::describers().push_back(describe), Motion::read = findMotion, true);

}  // namespace

std::shared_ptr<const Model> Model::get(std::string_view name) {
  auto found = models.find(name);
  return found == models.end() ? nullptr : found->second.lock();
}

std::shared_ptr<const Model> Model::ground(Vec2 size, std::shared_ptr<Material> material) {
  std::vector<gltf::Point> points;
  for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
    Vec2 place = (corner - 0.5f) * size;
    points.push_back({{place.x, 0, place.y}, {0, 1, 0}, corner});
  }
  auto model = std::make_shared<Model>();
  // Two triangles over the four corners; the same order is used again for the list of places
  // below.
  model->shape = gltf::makeShape(points, {0, 2, 1, 0, 3, 2});
  for (int corner : {0, 2, 1, 0, 3, 2}) model->triangles.push_back(points[corner].place);
  // This changes the caller's material, but only adds values it lacks.
  gltf::addStandardValues(*material);
  model->materials = {std::move(material)};
  // Half the diagonal reaches the corners: a ground of 6 by 8 has a radius of 5.
  model->bones = {{.reach = Vec4(0, 0, 0, glm::length(size) / 2)}};
  return model;
}

bool fromText(std::shared_ptr<const Model>& model, std::string_view name) {
  // An unknown name also clears what model held before.
  model = Model::get(name);
  return model != nullptr;
}

}  // namespace platform
