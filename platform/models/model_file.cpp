/*
 * Turns the bytes of a binary glTF file into a ModelFile. read() parses them, lets an ObjectWriter
 * walk the scene and write its nodes as XML, then reads the animations one by one. Meshes are read
 * during that walk, when a node that shows one is reached. The bones of a mesh and the end of a
 * spring refer to other nodes, so they are written after the walk, when paths and meshes are
 * known. A mesh or motion that throws Damage is logged and left out; damage elsewhere costs the
 * whole file.
 */
#include "platform/models/model_file.h"

#include <glm/gtc/type_ptr.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "platform/animation/motion.h"
#include "platform/core/rotation.h"
#include "platform/models/mesh_reader.h"

namespace platform {
namespace {

using namespace gltf;

// ---------------------------------------------------------------- objects

std::string text(const Vec3& value) {
  std::ostringstream text;
  text << value.x << ' ' << value.y << ' ' << value.z;
  return text.str();
}

struct Place {
  Vec3 position{0}, scale{1};
  Quat rotation{1, 0, 0, 0};
};

// A matrix with its 16 numbers wins over the separate parts. Parts that are absent keep the
// defaults of Place.
Place placeOf(const tinygltf::Node& node) {
  Place own;
  if (node.matrix.size() == 16) {
    Mat4 given = matrix(Mat4(glm::make_mat4(node.matrix.data())));
    own.position = Vec3(given[3]);
    // The length of a column is the scale along that axis, and dividing by it leaves the pure turn
    // that quat_cast needs: (0, 2, 0) gives the scale 2 and the axis (0, 1, 0). The lower bound
    // keeps a column of zeros from dividing by zero.
    for (int i = 0; i < 3; ++i)
      own.scale[i] = glm::length(Vec3(given[i])), given[i] /= std::max(own.scale[i], 1e-9f);
    own.rotation = glm::quat_cast(glm::mat3(given));
    return own;
  }
  if (node.translation.size() == 3) own.position = place(Vec3(glm::make_vec3(node.translation.data())));
  // Mirroring x doesn't change a scale along the axes, so it is taken as it stands.
  if (node.scale.size() == 3) own.scale = Vec3(glm::make_vec3(node.scale.data()));
  if (node.rotation.size() == 4) {
    Vec4 given = turn(Vec4(glm::make_vec4(node.rotation.data())));
    // glTF stores w last, while this constructor takes it first.
    own.rotation = Quat(given.w, given.x, given.y, given.z);
  }
  return own;
}

class ObjectWriter {
 public:
  ObjectWriter(const tinygltf::Model& file, const std::string& name, ModelFile& into)
      : file_(file), name_(name), into_(into) {}

  void write() {
    const std::vector<int>& tops = at(file_.scenes, std::max(file_.defaultScene, 0)).nodes;
    pugi::xml_node root = document_.append_child("node");
    // A lone top node becomes the root itself. Otherwise a nameless root at the origin holds them,
    // and their names do begin the paths.
    if (tops.size() == 1) {
      fill(root, tops.front(), "");
    } else {
      root.append_attribute("position") = "0 0 0";
      for (int top : tops) fill(root.append_child("node"), top, "");
    }
    // Only now are the paths of joints in later branches known. The kept xml_node values are
    // handles into document_, so they still lead to their elements.
    for (auto& [solid, skin] : solids_) {
      pugi::xml_node bones = solid.append_child("bones");
      for (int joint : at(file_.skins, skin).joints)
        bones.append_child("item").text() = paths_[joint].c_str();
    }
    for (auto& [spring, node] : springs_)
      if (!spring.attribute("end")) spring.append_attribute("end") = text(endOf(node)).c_str();
    std::ostringstream written;
    document_.save(written, "", pugi::format_raw | pugi::format_no_declaration);
    into_.objects = written.str();
  }

 private:
  void fill(pugi::xml_node element, int index, const std::string& above) {
    const tinygltf::Node& node = at(file_.nodes, index);
    // A node may be met only once. Through a circle the recursion would never end, and through a
    // second parent the object would be written twice.
    if (!paths_.try_emplace(index, above + node.name).second) throw Damage("its objects stand in a circle");
    Place own = placeOf(node);
    element.append_attribute("name") = node.name.c_str();
    element.append_attribute("position") = text(own.position).c_str();
    if (own.scale != Vec3(1)) element.append_attribute("scale") = text(own.scale).c_str();
    // w is the cosine of half the angle, so turns below about 0.16 degrees are dropped. The sign
    // doesn't matter, as q and -q are the same turn.
    if (std::abs(own.rotation.w) < 0.999999f)
      element.append_attribute("rotation") = text(toDegrees(own.rotation)).c_str();
    if (node.mesh >= 0) addSolid(element, node);
    if (node.extras.IsObject() && node.extras.Has("components")) {
      const std::string& components = node.extras.Get("components").Get<std::string>();
      element.append_buffer(components.data(), components.size());
      // Its end may depend on a mesh that the walk reaches later, so write() fills it in.
      if (pugi::xml_node spring = element.child("SpringBone")) springs_.emplace_back(spring, index);
    }
    std::string path = isRoot(index) ? "" : above + node.name + "/";
    for (int child : node.children) fill(element.append_child("node"), child, path);
  }
  // It isn't part of paths.
  bool isRoot(int index) const {
    return at(file_.scenes, std::max(file_.defaultScene, 0)).nodes == std::vector{index};
  }

  void addSolid(pugi::xml_node element, const tinygltf::Node& node) {
    std::string mesh = at(file_.meshes, node.mesh).name;
    try {
      // The right side is evaluated first, so a mesh that throws leaves no null entry for endOf()
      // to stumble on, and no Solid element either.
      into_.models[mesh] = readMesh(file_, node, name_);
    } catch (const Damage& damage) {
      return Log::error("The mesh " + mesh + " of the model " + name_ + " is left out: " + damage.what());
    }
    pugi::xml_node solid = element.append_child("Solid");
    solid.append_attribute("model") = (name_ + "/" + mesh).c_str();
    if (node.skin >= 0) solids_.emplace_back(solid, node.skin);
  }

  // Where a bone ends: at the next one, else behind the middle of what hangs on it.
  Vec3 endOf(int index) const {
    const tinygltf::Node& node = at(file_.nodes, index);
    // A child's position is already relative to this bone, so it serves as the end unchanged.
    if (!node.children.empty()) return placeOf(at(file_.nodes, node.children.front())).position;
    for (auto& owner : file_.nodes) {
      auto model = owner.mesh < 0 ? into_.models.end() : into_.models.find(file_.meshes[owner.mesh].name);
      if (model == into_.models.end() || owner.skin < 0) continue;
      auto& joints = file_.skins[owner.skin].joints;
      auto joint = std::ranges::find(joints, index);
      if (joint == joints.end()) continue;
      // A joint's index in the skin is also its bone's index in the model. A middle of (0, -0.5,
      // 0) gives an end at (0, -0.8, 0).
      const Vec4& reach = model->second->bones[joint - joints.begin()].reach;
      if (reach.w > 0) return Vec3(reach) * 1.6f;
    }
    return {0, -0.2f, 0};
  }

  const tinygltf::Model& file_;
  const std::string& name_;
  ModelFile& into_;
  pugi::xml_document document_;
  // By node index. It also records which nodes fill() has met.
  std::map<int, std::string> paths_;
  std::vector<std::pair<pugi::xml_node, int>> solids_, springs_;  // with their skin, or node
};

// ---------------------------------------------------------------- motions

Motion::Track readTrack(const tinygltf::Model& file, const tinygltf::Animation& animation,
                        const tinygltf::AnimationChannel& channel,
                        std::map<int, std::shared_ptr<const std::vector<float>>>& times) {
  const tinygltf::AnimationSampler& sampler = at(animation.samplers, channel.sampler);
  Motion::Track track{.bone = at(file.nodes, channel.target_node).name};
  track.part = channel.target_path == "rotation"      ? Motion::Part::Turn
               : channel.target_path == "translation" ? Motion::Part::Place
                                                      : Motion::Part::Size;
  track.steps = sampler.interpolation == "STEP";
  // Channels with the same input accessor share one list of times, which is read only for the
  // first of them.
  auto& shared = times[sampler.input];
  if (!shared) shared = std::make_shared<const std::vector<float>>(numbers(file, sampler.input, 1));
  track.times = shared;
  // Four numbers for each value, also where the file holds three, so that one stride fits turns,
  // places and sizes.
  std::vector<float> values = numbers(file, sampler.output, 4);
  // Curves come with a slope before and after each value; the values themselves are dense enough.
  std::size_t each = sampler.interpolation == "CUBICSPLINE" ? 3 : 1;
  // This also guards the indexing below and the back() in readMotion(), which need a time and all
  // its values.
  if (shared->empty() || values.size() != shared->size() * each * 4 || !std::ranges::is_sorted(*shared))
    throw Damage("its times don't fit its values");
  for (std::size_t i = 0; i < shared->size(); ++i) {
    // For a curve each / 2 is 1, which picks the middle of three: the value of time 2 starts at (2
    // * 3 + 1) * 4 = 28. Otherwise it is 0, and the value starts at 8.
    const float* from = &values[(i * each + each / 2) * 4];
    Vec4 value(from[0], from[1], from[2], from[3]);
    if (track.part == Motion::Part::Turn) value = turn(value);
    if (track.part == Motion::Part::Place) value = Vec4(place(Vec3(value)), 0);
    track.values.push_back(value);
  }
  return track;
}

std::shared_ptr<const Motion> readMotion(const tinygltf::Model& file, const tinygltf::Animation& animation) {
  auto motion = std::make_shared<Motion>();
  motion->name = animation.name;
  std::map<int, std::shared_ptr<const std::vector<float>>> times;
  for (auto& channel : animation.channels)
    if (channel.target_path != "weights")
      motion->tracks.push_back(readTrack(file, animation, channel, times));
  for (auto& [input, shared] : times) motion->length = std::max(motion->length, shared->back());
  return motion;
}

}  // namespace

std::optional<ModelFile> ModelFile::read(const std::string& name, std::string_view bytes) {
  tinygltf::TinyGLTF reader;
  // Pictures are unpacked later, in the background.
  reader.SetImageLoader([](tinygltf::Image*, int, std::string*, std::string*, int, int, const unsigned char*,
                           int, void*) { return true; },
                        nullptr);
  ModelFile read;
  std::string error, warning;
  try {
    tinygltf::Model file;
    if (!reader.LoadBinaryFromMemory(&file, &error, &warning,
                                     reinterpret_cast<const unsigned char*>(bytes.data()),
                                     static_cast<unsigned>(bytes.size())))
      throw Damage(error);
    ObjectWriter(file, name, read).write();
    for (auto& animation : file.animations) {
      // Caught for each motion, so a bad channel costs its whole motion but no other one.
      try {
        read.motions.push_back(readMotion(file, animation));
      } catch (const Damage& damage) {
        Log::error("The motion " + animation.name + " of " + name + " is left out: " + damage.what());
      }
    }
    return read;
  } catch (const std::exception& damage) {
    Log::error("The model " + name + " is damaged: " + damage.what());
    return {};
  }
}

}  // namespace platform
