#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/node.h"

namespace platform {

// Objects as content describes them: one XML file each below content/templates, at the path by which code
// asks for it. docs/templates.md tells how they are written.
class Templates {
 public:
  // The template itself, from which Node::copy makes objects. Read once; what is wrong in it is logged
  // then. None, with a log line, when there is no such file or it is no XML.
  static Ref<Node> get(std::string_view path);
  // A new object made from it.
  static Ref<Node> create(std::string_view path, const Ref<Node>& parent = {}) {
    Ref<Node> made = get(path);
    return made ? Node::copy(made, parent) : made;
  }
  static bool exists(std::string_view path);

  // One that doesn't lie in the content folder, from its XML. It may use those that do. `made` gets it before
  // it is filled, since it may name itself; and never, with a log line, when it is no XML.
  static void read(const std::string& name, std::string_view xml,
                   const std::function<void(std::shared_ptr<Node>)>& made);
  // Asked for names that the content folder doesn't have; the open bundles answer.
  static inline Ref<Node> (*elsewhere)(std::string_view name) = nullptr;

  // They say in XML what a file holds that is none, below content/models, content/shows or in a bundle. None
  // when they don't know it either, "" for a damaged one.
  using Describer = std::optional<std::string> (*)(const std::string& name, std::string_view bytes);
  static std::vector<Describer>& describers();

  // All paths below content/templates.
  static std::vector<std::string> all();
  // What was found wrong while reading, all templates together.
  static const std::vector<std::string>& faults();
  // Forgets what has been read. For tests.
  static void clear();
};

}  // namespace platform
