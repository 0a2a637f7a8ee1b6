/*
 * Merges the skeleton of one object into that of another by bone name, then points the part's
 * solids at the merged bones.
 */
#include "platform/models/figure.h"

#include "platform/models/solid.h"

namespace platform {
namespace {

// Moves what hangs on a bone to the one that takes its place.
void join(const Ref<Node>& into, Node& from, std::map<Node*, Ref<Node>>& joined) {
  joined[&from] = into;
  // A copy, because setParent takes children out of the list that is walked.
  for (Node* child : std::vector(from.children())) {
    if (auto same = into->find(child->name()))
      join(same, *child, joined);
    else
      child->setParent(into, false);
  }
}

}  // namespace

void putOn(const Ref<Node>& figure, const Ref<Node>& part) {
  // Gathered before join, which moves nodes out of the part.
  std::vector<Ref<Solid>> solids = part->componentsBelow<Solid>(true);
  std::map<Node*, Ref<Node>> joined;
  join(figure, *part, joined);
  for (auto& solid : solids) {
    std::vector<Ref<Node>> bones = solid->bones();
    for (auto& bone : bones)
      if (auto found = joined.find(bone.get()); found != joined.end()) bone = found->second;
    solid->setBones(std::move(bones));
  }
  part->remove();
}

}  // namespace platform
