#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/models/model.h"

namespace platform {

struct Motion;

// What a glTF 2.0 binary file holds. Such files lie in content/models and in bundles; templates use them like
// any other: <use template="models/ch_a1_0000100_bo"/>.
//
// The file's left is +x, the world's is -x, so x is mirrored. A material's extras name its shader and values,
// a node's extras hold further components: {"components": "<SpringBone stiffness=\"0.4\"/>"}.
struct ModelFile {
  std::string objects;                                                      // as XML
  std::map<std::string, std::shared_ptr<const Model>, std::less<>> models;  // by the names of their meshes
  std::vector<std::shared_ptr<const Motion>> motions;

  // None, with a log line, when the file is damaged. A damaged part of it is left out. `name` is that by
  // which templates find it. On any thread.
  static std::optional<ModelFile> read(const std::string& name, std::string_view bytes);
};

}  // namespace platform
