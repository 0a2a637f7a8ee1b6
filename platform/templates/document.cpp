/*
 * Loads a template and works it into XML that stands on its own, without `use`, `extends` or list
 * references. resolveTemplate keeps the results by path and has resolve() run the steps in order:
 * class names, then lists, then expand(), which comes back to resolveTemplate for each template
 * used and lays the user's changes over a copy. `underWay` holds the paths being worked on and so
 * ends a circle of templates. A template that can't be worked out gives null.
 */
#include "platform/templates/document.h"

#include <cstring>
#include <map>
#include <set>

#include "platform/core/classes.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/templates/templates.h"

namespace platform {
namespace {

using pugi::xml_attribute;
using pugi::xml_node;

bool isObject(xml_node element) {
  return std::strcmp(element.name(), "node") == 0 || std::strcmp(element.name(), "use") == 0;
}

// The class that an element names: in full, in the file's own namespace, or one of the toolkit's.
std::string fullClassName(std::string name, const std::string& space) {
  // `button` in the namespace `game` is tried as game.button, button and platform.button, and at
  // last as platform.Button.
  for (const std::string& candidate : {space + "." + name, name, "platform." + name})
    if (findClass(candidate)) return candidate;
  name[0] = static_cast<char>(std::toupper(name[0]));
  return findClass("platform." + name) ? "platform." + name : std::string();
}

void nameClasses(xml_node node, const std::string& space, const std::string& path) {
  for (xml_node element : node.children()) {
    if (isObject(element)) {
      nameClasses(element, space, path);
    } else if (std::string name = fullClassName(element.name(), space); !name.empty()) {
      element.set_name(name.c_str());
    } else {
      reportTemplateFault(path + ": unknown component " + element.name());
    }
  }
}

xml_node childNode(xml_node parent, std::string_view path) {
  std::size_t slash = path.find('/');
  std::string first(path.substr(0, slash));
  // The first child of that name decides; a later one isn't tried when the rest of the path fails
  // below it. An element without a name matches a child without one.
  for (xml_node child : parent.children("node"))
    if (first == child.attribute("name").value())
      return slash == std::string_view::npos ? child : childNode(child, path.substr(slash + 1));
  return {};
}

// Lays `changes` over `base`: its attributes replace, its components and children join those of the same
// name or are added. A child's name may be a path, "anim_root/title", to one further below.
void merge(xml_node base, xml_node changes, const std::string& path) {
  for (xml_attribute attribute : changes.attributes()) {
    base.remove_attribute(attribute.name());
    base.append_copy(attribute);
  }
  for (xml_node element : changes.children()) {
    const char* name = element.attribute("name").value();
    xml_node same = isObject(element) ? childNode(base, name) : base.child(element.name());
    if (isObject(element) && same) {
      // merge() also lays the element's name over, which may be a path: without this, `title`
      // would end up as `anim_root/title`.
      std::string own = same.attribute("name").value();
      merge(same, element, path);
      same.attribute("name").set_value(own.c_str());
    } else if (isObject(element)) {
      if (std::strchr(name, '/')) reportTemplateFault(path + ": no object " + name + " in what it uses");
      base.append_copy(element);
    } else if (same) {
      for (xml_attribute attribute : element.attributes()) {
        same.remove_attribute(attribute.name());
        same.append_copy(attribute);
      }
      // The removals come before the first addition; in one loop, the second of two fields of the
      // same name could take away the first one just added.
      for (xml_node field : element.children()) {
        same.remove_child(field.name());
      }
      for (xml_node field : element.children()) same.append_copy(field);
    } else {
      base.append_copy(element);
    }
  }
}

// In place of <item all="NAME"/> come the items of that list in content/look/lists.xml.
void fillLists(xml_node element, const std::string& path) {
  // Read once for the whole run; forgetTemplateDocuments doesn't drop it.
  static const auto lists = [] {
    auto read = std::make_unique<pugi::xml_document>();
    read->load_file((Folders::content() / "look/lists.xml").c_str());
    return read;
  }();
  for (xml_node child = element.first_child(); child;) {
    xml_node next = child.next_sibling();
    std::string name = std::strcmp(child.name(), "item") == 0 ? child.attribute("all").value() : "";
    if (!name.empty()) {
      xml_node list = lists->first_child().find_child_by_attribute("name", name.c_str());
      if (!list) reportTemplateFault(path + ": no list " + name);
      // Inserting before the reference keeps the list's order. `next` was taken earlier, so what
      // is inserted isn't looked through again. An unknown list adds nothing, and the reference
      // goes all the same.
      for (xml_node item : list.children()) element.insert_copy_before(item, child);
      element.remove_child(child);
    } else {
      fillLists(child, path);
    }
    child = next;
  }
}

std::set<std::string> underWay;
// Holds null for a template that failed, so its faults aren't reported again until
// forgetTemplateDocuments.
std::map<std::string, std::shared_ptr<const TemplateDocument>> resolved;

std::shared_ptr<const TemplateDocument> readTemplate(const std::string& path);

// Puts in what the object and those below it use.
bool expand(xml_node node, const std::string& path) {
  // Inner objects first, so that merge() is given finished nodes only. One that fails is dropped,
  // and its siblings stay.
  for (xml_node child = node.first_child(); child;) {
    xml_node next = child.next_sibling();
    if (isObject(child) && !expand(child, path)) node.remove_child(child);
    child = next;
  }
  const char* attribute = std::strcmp(node.name(), "use") == 0 ? "template" : "extends";
  std::string used = node.attribute(attribute).value();
  node.remove_attribute(attribute);
  if (used.empty()) return std::strcmp(node.name(), "node") == 0;

  auto base = resolveTemplate(used);
  if (!base) {
    reportTemplateFault(path + ": can't use " + used);
    return false;
  }
  pugi::xml_document merged;
  merged.append_copy(base->root());
  merge(merged.first_child(), node, path);
  while (node.first_child()) node.remove_child(node.first_child());
  while (node.first_attribute()) node.remove_attribute(node.first_attribute());
  // The element is refilled in place, since the caller still holds it; a `use` becomes a plain
  // node.
  node.set_name("node");
  for (xml_attribute kept : merged.first_child().attributes()) node.append_copy(kept);
  for (xml_node kept : merged.first_child().children()) node.append_copy(kept);
  return true;
}

std::shared_ptr<const TemplateDocument> resolve(std::shared_ptr<TemplateDocument> document,
                                                const std::string& path,
                                                const pugi::xml_parse_result& result) {
  if (!result) {
    reportTemplateFault(path + ": " + result.description() + " at byte " + std::to_string(result.offset));
    return {};
  }
  xml_node root = document->root();
  if (!isObject(root)) {
    reportTemplateFault(path + ": the outermost element must be a node");
    return {};
  }
  std::string space = root.attribute("namespace").value();
  // Only nameClasses needs the namespace; left in, fillNode would report it as an unknown
  // attribute.
  root.remove_attribute("namespace");
  // Class names have to be full before expand(): each file has its own namespace, and merge()
  // matches components by element name.
  nameClasses(root, space, path);
  fillLists(root, path);
  if (!expand(root, path)) return {};
  return document;
}

std::shared_ptr<const TemplateDocument> readTemplate(const std::string& path) {
  std::string file = templateFile(path);
  if (file.empty()) {
    reportTemplateFault(path + ": there is no such template");
    return {};
  }
  auto document = std::make_shared<TemplateDocument>();
  if (file.ends_with(".xml")) return resolve(document, path, document->xml.load_file(file.c_str()));
  auto bytes = Files::read(file);
  return bytes ? resolveTemplate(path, *bytes) : nullptr;
}

}  // namespace

std::shared_ptr<const TemplateDocument> resolveTemplate(const std::string& path) {
  if (auto known = resolved.find(path); known != resolved.end()) return known->second;
  // With a using b and b using a, the second request for a ends here.
  if (!underWay.insert(path).second) {
    reportTemplateFault(path + ": uses itself");
    return {};
  }
  auto document = readTemplate(path);
  underWay.erase(path);
  return resolved[path] = document;
}

std::shared_ptr<const TemplateDocument> resolveTemplate(const std::string& name, std::string_view xml) {
  auto document = std::make_shared<TemplateDocument>();
  std::optional<std::string> described;
  for (auto describe : Templates::describers())
    if (!described) described = describe(name, xml);
  // The first describer with an answer decides; an empty answer gives null without any parsing.
  if (described && described->empty()) return {};
  if (described) xml = *described;
  return resolve(document, name, document->xml.load_buffer(xml.data(), xml.size()));
}

void forgetTemplateDocuments() { resolved.clear(); }

}  // namespace platform
