#pragma once

#include <concepts>
#include <vector>

#include "platform/core/node.h"

// Joins the parts of a small 3D idol, each with a skeleton of its own, to one figure: the hair brings the
// head, and all meshes hang on the body's bones. The parts themselves go. The first of each kind is worn, the
// others are hidden and can take its place.
class VexaCombineMesh final : public platform::Component {
 public:
  using Objects = std::vector<platform::Ref<platform::Node>>;

  struct MeshList {
    FIELDS(m_faceMeshList, m_hairMeshList, m_bodyMeshList, m_Scale, m_Base, m_ShadowMain, m_ShadowL,
           m_ShadowR)
    Objects m_faceMeshList, m_hairMeshList, m_bodyMeshList;
    platform::Ref<platform::Node> m_Scale;  // above all bones
    platform::Ref<platform::Node> m_Base;   // the whole figure
    platform::Ref<platform::Node> m_ShadowMain, m_ShadowL, m_ShadowR;

    explicit operator bool() const { return bool(m_Base); }
    // Shows one of them, the first for a wrong index, and returns it.
    static platform::Ref<platform::Node> SetMesh(const Objects& list, int index);
    platform::Ref<platform::Node> SetMeshBody(int index) const { return SetMesh(m_bodyMeshList, index); }
    platform::Ref<platform::Node> SetMeshFace(int index) const { return SetMesh(m_faceMeshList, index); }
    platform::Ref<platform::Node> SetMeshHair(int index) const { return SetMesh(m_hairMeshList, index); }
  };

  FIELDS(m_faceList, m_hairList, m_bodyList, m_face, m_hair, m_body, m_hair2, m_do, m_debug)
  Objects m_faceList, m_hairList, m_bodyList;
  platform::Ref<platform::Node> m_face, m_hair, m_body, m_hair2;  // a figure by itself
  MeshList mMeshList;
  bool m_do = false;     // joins them in the next frame
  bool m_debug = false;  // shows all idols in all that they can wear, row by row

  // Nothing without a body. A missing face or hair leaves only itself out.
  static MeshList CombineMesh(const Objects& faceList, const Objects& hairList, const Objects& bodyList);
  // Of single parts; nothing when one of the first three is missing.
  template <std::same_as<platform::Ref<platform::Node>> Part>
  static MeshList CombineMesh(const Part& faceObj, const Part& hairObj, const Part& bodyObj,
                              const Part& hairObj2 = {}) {
    if (!faceObj || !hairObj || !bodyObj) return {};
    return CombineMesh(Objects{faceObj}, hairObj2 ? Objects{hairObj, hairObj2} : Objects{hairObj},
                       Objects{bodyObj});
  }
  // One of the idols in the clothes of a body, from the models that the game brings along: "a1", "0000100".
  // None when there is no such body.
  static MeshList Make(const std::string& idol, const std::string& body,
                       const platform::Ref<platform::Node>& parent);
  MeshList CombineMesh() { return mMeshList = CombineMesh(m_faceList, m_hairList, m_bodyList); }

  void update() override;

 private:
  void showAll();
};
