#pragma once

#include <vector>

#include "platform/core/node.h"

// Joins the parts of a small 3D idol, each with a skeleton of its own, to one figure: the hair brings the
// head, and all meshes hang on the body's bones. The parts themselves go. The first of each kind is worn, the
// others are hidden and can take its place.
class VexaCombineMesh final : public platform::Component {
 public:
  using Objects = std::vector<platform::Ref<platform::Node>>;

  struct MeshList {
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

  FIELDS(m_faceList, m_hairList, m_bodyList, m_do)
  Objects m_faceList, m_hairList, m_bodyList;
  MeshList mMeshList;
  bool m_do = false;  // joins them in the next frame

  // Nothing without a body. A missing face or hair leaves only itself out.
  static MeshList CombineMesh(const Objects& faceList, const Objects& hairList, const Objects& bodyList);
  MeshList CombineMesh() { return mMeshList = CombineMesh(m_faceList, m_hairList, m_bodyList); }

  void update() override {
    if (std::exchange(m_do, false)) CombineMesh();
  }
};
