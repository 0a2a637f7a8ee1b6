/*
 * Builds one figure out of separate faces, hairs and bodies. The first body gives the skeleton,
 * the first hair may bring the head, and the meshes of all parts are moved over and tied to the
 * bones of the same names. The head has to be in place before the bones are collected, and the
 * meshes must have been moved before the face is connected to them. The resulting list holds the
 * meshes, of which SetMesh shows one at a time; Make and showAll build figures from the names of
 * templates.
 */
#include "game/chara/combine_mesh.h"

#include <map>

#include "game/chara/cat_eye_controller.h"
#include "game/data/idol_codes.h"
#include "platform/models/blob_shadow.h"
#include "platform/models/springs.h"
#include "platform/templates/templates.h"

KNOWN(VexaCombineMesh)

using platform::Log;
using platform::Node;
using platform::Ref;
using platform::Solid;
using platform::Vec3;

namespace {

constexpr const char* kNeck = "j_pelvis_c/j_spine_c/j_chest_c/j_neck_c";

using Bones = std::map<std::string_view, Node*>;
void collect(Node& bone, Bones& bones) {
  // With two bones of one name the first one met counts, and a parent is met before its children.
  // The keys are views of the names, so the bones must outlive the map.
  bones.try_emplace(bone.name(), &bone);
  for (Node* child : bone.children()) collect(*child, bones);
}

// The mesh takes the bones of these names. One that there isn't is another's, `instead`.
void hangOn(Solid& mesh, const Bones& bones, const Ref<Node>& instead) {
  std::vector<Ref<Node>> joined = mesh.bones();
  for (auto& bone : joined) {
    // An empty place in the mesh's list is filled with the other bone too. The list keeps its
    // length and order.
    auto same = bone ? bones.find(bone->name()) : bones.end();
    bone = same == bones.end() ? instead : Ref<Node>(same->second);
  }
  mesh.setBones(std::move(joined));
}

// Moves the parts' meshes to the figure. Only the first is shown.
VexaCombineMesh::Objects moveMeshes(const VexaCombineMesh::Objects& parts, const char* path,
                                    const Node& figure, const Ref<Node>& meshes, const Bones& bones,
                                    const Ref<Node>& instead) {
  VexaCombineMesh::Objects moved;
  for (auto& part : parts) {
    Ref<Node> mesh = part->find(path);
    Ref<Solid> solid = mesh ? mesh->component<Solid>() : Ref<Solid>();
    if (solid) {
      hangOn(*solid, bones, instead);
      // The first body is the figure itself, so its mesh already hangs where it should.
      if (part.get() != &figure) mesh->setParent(meshes, false);
      // Asked before the mesh is added, so this is true for the first one found, even if an
      // earlier part had none.
      mesh->setActive(moved.empty());
      moved.push_back(mesh);
    } else {
      Log::error(part->name() + " has no " + path);
    }
    // Has to come after the mesh was moved out, or the mesh would go with the part.
    if (part.get() != &figure) part->remove();
  }
  return moved;
}

// As motions do it; until one does, her eyes are open.
void calmFace(CatEyeController& face) {
  // Read by the face's controller, these mean open eyes, mouth 5 and brow 0. An untouched size of
  // 1 in y would mean shut eyes.
  const std::pair<Ref<Node>, Vec3> sizes[] = {{face.m_leftEyeControl, {1, 3, 0}},
                                              {face.m_rightEyeControl, {1, 3, 0}},
                                              {face.m_mouthControl, {1, 0, 0}},
                                              {face.m_eyebrowControl, {1, 0, 0}}};
  // A size other than 1 was set by someone else and is left alone.
  for (auto& [control, size] : sizes)
    if (control && control->localScale() == Vec3(1)) control->setLocalScale(size);
}

void connect(CatEyeController& face, const Ref<Node>& head, const VexaCombineMesh::MeshList& figure) {
  face.m_leftEyeControl = head->find("c_head_c/c_eye_l");
  face.m_rightEyeControl = head->find("c_head_c/c_eye_r");
  face.m_eyePoint = head->find("c_eye");
  face.m_mouthControl = head->find("c_mouth");
  face.m_eyebrowControl = head->find("c_eyebrows");
  // Needs the controls found above.
  calmFace(face);
  auto first = [](auto& list) { return list.empty() ? Ref<Node>() : list.front(); };
  face.CollectMaterials(first(figure.m_bodyMeshList), first(figure.m_hairMeshList));
}

Ref<Node> addShadow(const char* name, const Ref<Node>& figure, const Ref<Node>& bone) {
  Ref<Node> shadow = platform::Templates::create(std::string("Prefabs/Models/shadow/") + name, figure);
  if (auto spot = shadow ? shadow->component<platform::BlobShadow>() : nullptr) spot->setUnder(bone);
  return shadow;
}

}  // namespace

VexaCombineMesh::MeshList VexaCombineMesh::CombineMesh(const Objects& faceList, const Objects& hairList,
                                                       const Objects& bodyList) {
  MeshList figure;
  // On failure the list goes back empty, before anything has been moved or removed.
  if (bodyList.empty()) return figure;
  Ref<Node> body = bodyList.front(), meshes = body->find("mesh"), scale = body->find("scale");
  Ref<Node> neck = scale ? scale->find(kNeck) : Ref<Node>();
  if (!meshes || !neck) return Log::error(body->name() + " is no body: it has no skeleton"), figure;

  // The body ends at the head's joint. The head itself, with all that hangs on it, comes with the hair.
  Ref<Node> head = neck->find("j_head_c");
  Ref<Node> given =
      hairList.empty() ? Ref<Node>() : hairList.front()->find(std::string("scale/") + kNeck + "/j_head_c");
  // The hair's head takes the place of the body's own. This comes before collect, so that the
  // names lead to the new head's bones. Without hair the body keeps the head it has, if any.
  if (given) {
    if (head) head->remove();
    given->setParent(neck, false);
    head = given;
  }
  Bones bones;
  collect(*scale, bones);
  // There is one for certain, since the path to the neck leads through it.
  Ref<Node> pelvis = scale->find("j_pelvis_c");

  figure.m_Base = body;
  figure.m_Scale = scale;
  // A bone that the skeleton lacks is replaced by the pelvis for bodies, and by the head for hair
  // and faces.
  figure.m_bodyMeshList = moveMeshes(bodyList, "mesh/body", *body, meshes, bones, pelvis);
  figure.m_hairMeshList = moveMeshes(hairList, "mesh/hair", *body, meshes, bones, head);
  figure.m_faceMeshList = moveMeshes(faceList, "mesh/face", *body, meshes, bones, head);
  if (!figure.m_faceMeshList.empty() && head)
    if (auto face = figure.m_faceMeshList.front()->component<CatEyeController>())
      connect(*face, head, figure);

  figure.m_ShadowMain = addShadow("ch_shadow_pelvis", body, pelvis);
  figure.m_ShadowL = addShadow("ch_shadow_foot", body, pelvis->find("j_upperleg_l/j_lowerleg_l/j_foot_l"));
  figure.m_ShadowR = addShadow("ch_shadow_foot", body, pelvis->find("j_upperleg_r/j_lowerleg_r/j_foot_r"));
  // Springs that came with the body are kept, not doubled.
  if (!scale->component<platform::Springs>()) scale->add<platform::Springs>();
  return figure;
}

void VexaCombineMesh::update() {
  // Each flag is cleared as it is read, so one request builds once.
  if (std::exchange(m_do, false)) {
    if (m_face) CombineMesh(m_face, m_hair, m_body, m_hair2);
    if (!m_bodyList.empty()) CombineMesh();
  }
  if (std::exchange(m_debug, false)) showAll();
}

VexaCombineMesh::MeshList VexaCombineMesh::Make(const std::string& idol, const std::string& body,
                                                const Ref<Node>& parent) {
  auto part = [&](const std::string& name) {
    std::string path = "models/ch_" + idol + "_" + name;
    // For the idol a1 and the part 0000100_bo the path is models/ch_a1_0000100_bo. A part without
    // a template stays empty.
    return platform::Templates::exists(path) ? platform::Templates::create(path, parent) : Ref<Node>();
  };
  return CombineMesh(part("0000000_fa"), part("0000000_ha"), part(body + "_bo"));
}

void VexaCombineMesh::showAll() {
  constexpr float kBeside = 0.75f, kBehind = -1.2f;
  int column = 0;
  for (auto idol : Vexa::IdolCodes::kAll) {
    int row = 0;
    for (const char* body : {"0000100", "0000200", "0000300", "0000301", "0000302", "0000303", "0000304",
                             "0000400", "0000700", "0000800", "0000900"})
      if (auto figure = Make(std::string(idol), body, &node()))
        figure.m_Base->setLocalPosition(
            {kBeside * static_cast<float>(column), 0, kBehind * static_cast<float>(row++)});
    ++column;
  }
}

Ref<Node> VexaCombineMesh::MeshList::SetMesh(const Objects& list, int index) {
  if (list.empty()) return {};
  // A wrong index falls back to the first mesh instead of hiding them all.
  if (index < 0 || index >= static_cast<int>(list.size())) index = 0;
  for (int i = 0; i < static_cast<int>(list.size()); ++i)
    if (list[i]) list[i]->setActive(i == index);
  return list[index];
}
