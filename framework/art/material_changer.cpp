/*
 * Swaps the materials of the graphics below an object by shader or material name, and swaps them
 * back when switched off. The replacements are copied and coloured in awake, before the first swap
 * uses them. A separate mesh effect pulls a graphic's vertices to the corners of the outermost
 * canvas.
 */
#include "framework/art/material_changer.h"

#include "platform/ui/canvas.h"

KNOWN(QRVFW::Art::GUI::MaterialChanger)
KNOWN(QRVFW::Art::GUI::Stretch)

namespace QRVFW::Art::GUI {

using platform::Material;
using platform::Vec2;
using platform::Vec3;

namespace {

const std::string& keyOf(const std::shared_ptr<Material>& material, MaterialChanger::Mode mode) {
  const Material& known = *(material ? material : Material::standard());
  return mode == MaterialChanger::Mode::ReplaceByShaderName ? known.shader() : known.name;
}

}  // namespace

void MaterialChanger::awake() {
  for (auto& pair : materials) {
    // Works on a copy, so that the colour does not reach others who use the same material. Each
    // pair must have a replacement, since it is dereferenced here.
    pair.replacement = std::make_shared<Material>(*pair.replacement);
    pair.replacement->set("_Color", color);
  }
}

void MaterialChanger::replace(bool useReplacement) {
  for (auto& graphic : node().componentsBelow<platform::Graphic>(true)) {
    // Taken before the swap, so each pair is compared with the material found at first. If several
    // pairs match, the last one wins.
    std::string key = keyOf(graphic->material(), mode);
    for (auto& [original, replacement] : materials)
      if (keyOf(useReplacement ? original : replacement, mode) == key)
        graphic->setMaterial(useReplacement ? replacement : original);
  }
  if (!alphaMask) alphaMask = componentAbove<uGUI::AlphaMask>();
  if (alphaMask && node().activeInTree()) alphaMask->Apply(node());
}

void Stretch::modify(platform::Mesh& mesh) {
  auto canvas = platform::Canvas::outermost(node());
  if (!canvas || mesh.vertices.empty()) return;
  Vec3 center(0);
  // The mean is finished before any vertex moves, as it decides the side for each. A vertex level
  // with it goes right or to the top.
  for (auto& vertex : mesh.vertices) center += vertex.place / static_cast<float>(mesh.vertices.size());
  platform::Box screen = canvas->node().rect()->box();
  for (auto& vertex : mesh.vertices) {
    Vec2 corner(vertex.place.x < center.x ? screen.x : screen.right(),
                vertex.place.y < center.y ? screen.y : screen.top());
    vertex.place = Vec3(Vec2(node().toLocal(canvas->node().toWorld(Vec3(corner, 0)))), vertex.place.z);
  }
}

}  // namespace QRVFW::Art::GUI
