/*
 * Builds a figure by creating the body first and putting the other parts on it, then adds springs
 * at its "scale" node and shadows under the pelvis and both feet.
 */
#include "game/debug/plain_figure.h"

#include "platform/models/blob_shadow.h"
#include "platform/models/figure.h"
#include "platform/models/springs.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Figures {

using platform::Node;
using platform::Ref;

static void addShadow(const Ref<Node>& figure, std::string_view bone, float size) {
  Ref<Node> above = figure->descendant(bone);
  // A body without this bone just goes without this one shadow.
  if (!above) return;
  auto shadow = Node::create("shadow", figure)->add<platform::BlobShadow>();
  shadow->setSize(size);
  shadow->setUnder(above);
}

Ref<Node> makeFigure(const std::string& idol, const std::string& clothes, const Ref<Node>& parent) {
  auto part = [&](const std::string& name) { return platform::Templates::create("models/ch_" + idol + "_" + name, parent); };
  Ref<Node> figure = part(clothes + "_bo");
  if (!figure) return {};
  // These two come from 0000000 whatever the clothes: "a1" in "0000100" takes ch_a1_0000100_bo,
  // ch_a1_0000000_fa and ch_a1_0000000_ha.
  for (const char* other : {"0000000_fa", "0000000_ha"})
    if (Ref<Node> more = part(other)) platform::putOn(figure, more);
  if (Ref<Node> scale = figure->find("scale")) scale->add<platform::Springs>();
  addShadow(figure, "j_pelvis_c", 0.22f);
  addShadow(figure, "j_foot_l", 0.09f);
  addShadow(figure, "j_foot_r", 0.09f);
  return figure;
}

}  // namespace Vexa::Scenes::Figures
