/*
 * Builds a Model from a glTF node: its bones, one shared list of points and corners, a material
 * for each part, and the ball each bone's points fill. readMesh runs the steps; the bones come
 * first, because addPart checks joints against their number and findReach needs their matrices.
 * Places, normals and matrices are mirrored on the way in. Damage in a mesh or skin ends the
 * reading, while most damage in a material is logged and leaves that material with what was set
 * before.
 */
#include "platform/models/mesh_reader.h"

#include <cstring>
#include <glm/gtc/type_ptr.hpp>

#include "platform/render/material.h"
#include "platform/render/shape.h"
#include "platform/render/texture.h"

namespace platform::gltf {
namespace {

// This limit also lets a bone's index fit the single byte that Point has for it.
constexpr std::size_t kMostBones = 32;

// Must follow the fields of Point in order and size, since makeShape copies the points as raw
// bytes: 3 + 3 + 2 floats, then 4 bytes for bones and 4 for weights.
const std::vector<Shape::Column> kColumns = {
    {3}, {3}, {2}, {4, Shape::Kind::Bytes}, {4, Shape::Kind::Shares}};

// ---------------------------------------------------------------- materials

const std::pair<const char*, Material::Value> kStandard[] = {
    {"_Color", Vec4(1)},    {"_ShadowColor", Vec4(1)}, {"_RimScale", 1.f},     {"_MouthScale", 1.f},
    {"_EyeOffset", -0.25f}, {"_Guruguru", 1.f},        {"head", Vec3(0, 1, 0)}};

// The kind of JSON value decides the type: a string is the name of a texture, a number a float,
// and a list of two to four numbers a vector of that length. Other lengths throw Damage, which
// readMaterial catches.
Material::Value valueOf(const tinygltf::Value& from, const auto& textureNamed) {
  if (from.IsString()) return textureNamed(from.Get<std::string>());
  if (from.IsNumber()) return static_cast<float>(from.GetNumberAsDouble());
  float numbers[4] = {};
  std::size_t count = from.ArrayLen();
  if (count < 2 || count > 4) throw Damage("a material's value has " + std::to_string(count) + " numbers");
  for (std::size_t i = 0; i < count; ++i) numbers[i] = static_cast<float>(from.Get(i).GetNumberAsDouble());
  if (count == 2) return Vec2(numbers[0], numbers[1]);
  if (count == 3) return Vec3(numbers[0], numbers[1], numbers[2]);
  return Vec4(numbers[0], numbers[1], numbers[2], numbers[3]);
}

std::shared_ptr<Texture> readTexture(const tinygltf::Model& file, int index, const std::string& name) {
  const tinygltf::Image& image = at(file.images, at(file.textures, index).source);
  // The bytes are copied out of the file and passed along with their owner, so they don't depend
  // on the file staying in memory.
  auto bytes = std::make_shared<const std::string>(bytesOf(file, image.bufferView));
  return Texture::read(*bytes, bytes, name + (image.name.empty() ? "" : "/" + image.name));
}

std::shared_ptr<Material> readMaterial(const tinygltf::Model& file, int index, const std::string& name) {
  auto material = std::make_shared<Material>("toon");
  // Set first, so that values from the file replace them; a part without a material gets just
  // these.
  addStandardValues(*material);
  if (index < 0) return material;
  const tinygltf::Material& from = at(file.materials, index);
  material->name = from.name;
  material->seeThrough = from.alphaMode == "BLEND";
  // The default for the outline follows the alpha mode; the extras further down can still replace
  // it, and seeThrough too.
  material->outline = material->seeThrough ? 0.f : 0.8f;
  // From here on damage costs only the rest of this material: what was set before the exception
  // stays, and the mesh goes on.
  try {
    if (int texture = from.pbrMetallicRoughness.baseColorTexture.index; texture >= 0)
      material->set("picture", readTexture(file, texture, name));
    const tinygltf::Value& extras = from.extras;
    if (!extras.IsObject()) return material;
    if (extras.Has("shader")) material->setShader(extras.Get("shader").Get<std::string>());
    if (extras.Has("seeThrough")) material->seeThrough = extras.Get("seeThrough").Get<bool>();
    if (extras.Has("outline"))
      material->outline = static_cast<float>(extras.Get("outline").GetNumberAsDouble());
    // Extras name a texture by its image's name, so the textures are searched for the first whose
    // image bears it.
    auto textureNamed = [&](const std::string& wanted) {
      for (std::size_t i = 0; i < file.textures.size(); ++i)
        if (at(file.images, file.textures[i].source).name == wanted)
          return readTexture(file, static_cast<int>(i), name);
      throw Damage("there is no texture " + wanted);
    };
    if (extras.Has("values"))
      for (auto& value : extras.Get("values").Keys())
        material->set(value, valueOf(extras.Get("values").Get(value), textureNamed));
  } catch (const Damage& damage) {
    Log::error("The material " + from.name + " of the model " + name + " is damaged: " + damage.what());
  }
  return material;
}

// ---------------------------------------------------------------- points

std::vector<float> column(const tinygltf::Model& file, const tinygltf::Primitive& part, const char* name,
                          int width) {
  auto found = part.attributes.find(name);
  // An attribute the part lacks gives an empty list, which addPart takes as a reason to keep the
  // defaults of Point.
  return found == part.attributes.end() ? std::vector<float>() : numbers(file, found->second, width);
}

// Four bytes that add up to 255.
std::array<std::uint8_t, 4> asShares(const float* weights) {
  float sum = weights[0] + weights[1] + weights[2] + weights[3];
  // Without any weight the point hangs wholly on its first bone.
  if (!(sum > 0)) return {255, 0, 0, 0};
  std::array<std::uint8_t, 4> shares{};
  int left = 255, heaviest = 0;
  for (int i = 0; i < 4; ++i) {
    shares[i] = static_cast<std::uint8_t>(std::clamp(weights[i] / sum, 0.f, 1.f) * 255);
    left -= shares[i];
    if (weights[i] > weights[heaviest]) heaviest = i;
  }
  // Rounding down leaves a few of the 255 over; the heaviest share takes them, where they show
  // least. Weights 1, 1, 0, 0 give 127 and 127, 1 is left, and the first becomes 128.
  shares[heaviest] = static_cast<std::uint8_t>(shares[heaviest] + left);
  return shares;
}

// Appends one part to the lists all parts share. Its corners count from its own first point in the
// file, so they are moved up by the number of points already there.
void addPart(const tinygltf::Model& file, const tinygltf::Primitive& part, std::size_t bones,
             std::vector<Point>& points, std::vector<std::uint16_t>& corners) {
  if (part.mode != -1 && part.mode != TINYGLTF_MODE_TRIANGLES) throw Damage("it isn't made of triangles");
  std::vector<float> places = column(file, part, "POSITION", 3), normals = column(file, part, "NORMAL", 3),
                     uvs = column(file, part, "TEXCOORD_0", 2), weights = column(file, part, "WEIGHTS_0", 4);
  std::vector<std::uint32_t> joints;
  if (auto found = part.attributes.find("JOINTS_0"); found != part.attributes.end())
    joints = wholeNumbers(file, found->second, 4);
  std::size_t first = points.size(), count = places.size() / 3;
  // Corners are stored in 16 bits, so all parts together may have 65535 points at most.
  if (!count || first + count > 0xFFFF) throw Damage("it has no points, or too many");
  for (std::size_t i = 0; i < count; ++i) {
    Point point;
    point.place = place({places[i * 3], places[i * 3 + 1], places[i * 3 + 2]});
    // A list holds three numbers for each element, so if the first of a point is there, the other
    // two are as well.
    if (normals.size() > i * 3)
      point.normal = place({normals[i * 3], normals[i * 3 + 1], normals[i * 3 + 2]});
    if (uvs.size() > i * 2) point.uv = {uvs[i * 2], 1 - uvs[i * 2 + 1]};  // counted from below
    // A point without both lists keeps the default: full weight on bone 0, the one bone of a mesh
    // without a skeleton.
    if (weights.size() > i * 4 && joints.size() > i * 4) {
      point.weights = asShares(&weights[i * 4]);
      for (int j = 0; j < 4; ++j) {
        // Checked for all four joints, even those of weight 0, before the index is cut down to a
        // byte.
        if (joints[i * 4 + j] >= bones) throw Damage("it hangs on a bone that isn't there");
        point.bones[j] = static_cast<std::uint8_t>(joints[i * 4 + j]);
      }
    }
    points.push_back(point);
  }
  if (part.indices < 0) {
    // Without indices each three points in turn are a triangle; dividing and multiplying drops an
    // incomplete last one, so 7 points give 6 corners.
    for (std::size_t i = 0; i < count / 3 * 3; ++i) corners.push_back(static_cast<std::uint16_t>(first + i));
    return;
  }
  for (std::uint32_t corner : wholeNumbers(file, part.indices, 1)) {
    // Compared with this part's own count before the shift; otherwise a wrong corner could land on
    // a point of another part or past the end.
    if (corner >= count) throw Damage("a triangle has a corner that isn't there");
    corners.push_back(static_cast<std::uint16_t>(first + corner));
  }
}

// ---------------------------------------------------------------- bones

std::vector<Model::Bone> readBones(const tinygltf::Model& file, int index) {
  // One bone with an identity matrix stands in for the missing skeleton, so findReach works for
  // both kinds of mesh.
  if (index < 0) return {{}};
  const tinygltf::Skin& skin = at(file.skins, index);
  if (skin.joints.empty() || skin.joints.size() > kMostBones)
    throw Damage("it has " + std::to_string(skin.joints.size()) + " bones; " + std::to_string(kMostBones) +
                 " are possible");
  std::vector<Model::Bone> bones(skin.joints.size());
  // Without these matrices the bones keep the identity.
  if (skin.inverseBindMatrices < 0) return bones;
  std::vector<float> values = numbers(file, skin.inverseBindMatrices, 16);
  for (std::size_t i = 0; i < bones.size() && i * 16 < values.size(); ++i) {
    bones[i].toBone = matrix(glm::make_mat4(&values[i * 16]));
  }
  return bones;
}

// A ball around the points that hang on it by a good part.
void findReach(Model::Bone& bone, std::size_t index, const std::vector<Point>& points) {
  constexpr int kGoodPart = 60;
  Vec3 low(1e9f), high(-1e9f);
  // Calls look with each matching place in the bone's own coordinates. It runs twice, as the
  // radius can be measured only once the middle is known.
  auto each = [&](auto look) {
    for (const Point& point : points)
      for (int i = 0; i < 4; ++i)
        if (point.bones[i] == index && point.weights[i] > kGoodPart)
          look(Vec3(bone.toBone * Vec4(point.place, 1)));
  };
  each([&](Vec3 place) { low = glm::min(low, place), high = glm::max(high, place); });
  // No point hangs on the bone by more than 60 of 255, so low and high kept their starting values;
  // reach stays 0.
  if (low.x > high.x) return;
  // The middle of the box around the points, not their average, so many points on one side don't
  // pull it over.
  Vec3 middle = (low + high) / 2.f;
  float radius = 0;
  each([&](Vec3 place) { radius = std::max(radius, glm::distance(middle, place)); });
  bone.reach = Vec4(middle, radius);
}

}  // namespace

std::shared_ptr<Shape> makeShape(const std::vector<Point>& points, std::vector<std::uint16_t> corners,
                                 std::vector<Shape::Part> parts) {
  std::vector<std::uint8_t> bytes(points.size() * sizeof(Point));
  std::memcpy(bytes.data(), points.data(), bytes.size());
  return std::make_shared<Shape>(kColumns, std::move(bytes), std::move(corners), std::move(parts));
}

void addStandardValues(Material& material) {
  // Fills gaps only; a value the material already has is kept.
  for (auto& [value, standard] : kStandard)
    if (!material.value(value)) material.set(value, standard);
}

std::shared_ptr<const Model> readMesh(const tinygltf::Model& file, const tinygltf::Node& node,
                                      const std::string& name) {
  auto model = std::make_shared<Model>();
  model->bones = readBones(file, node.skin);
  std::vector<Point> points;
  std::vector<std::uint16_t> corners;
  std::vector<Shape::Part> parts;
  for (const tinygltf::Primitive& part : at(file.meshes, node.mesh).primitives) {
    // Noted before addPart makes the list longer; the difference afterwards is the part's number
    // of corners.
    int first = static_cast<int>(corners.size());
    addPart(file, part, model->bones.size(), points, corners);
    parts.push_back({first, static_cast<int>(corners.size()) - first});
    // Added once for each part, in the same order, so that a part and its material share an index.
    model->materials.push_back(readMaterial(file, part.material, name));
  }
  if (points.empty()) throw Damage("it is empty");
  for (std::size_t i = 0; i < model->bones.size(); ++i) findReach(model->bones[i], i, points);
  // Must come before makeShape, which takes the corners away.
  if (node.skin < 0)
    for (std::uint16_t corner : corners) model->triangles.push_back(points[corner].place);
  model->shape = makeShape(points, std::move(corners), std::move(parts));
  return model;
}

}  // namespace platform::gltf
