/*
 * Builds trees of nodes from template files and keeps one for each path asked for. Templates::get
 * has resolveTemplate work out the XML, makes the root, stores it, and only then fills it:
 * fillNode goes down the elements, sets places and reads components, while references to other
 * objects are put into Links and set once the tree stands. A fault inside an object doesn't stop
 * the build; it is gathered and logged. The file list, the trees and the faults last until
 * Templates::clear.
 */
#include "platform/templates/templates.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "platform/core/loop.h"
#include "platform/core/rect.h"
#include "platform/core/tree.h"
#include "platform/files/folders.h"
#include "platform/templates/document.h"
#include "platform/templates/xml_fields.h"

namespace platform {
namespace {

using pugi::xml_attribute;
using pugi::xml_node;

std::vector<std::string> found;
// Keyed by the path as it was asked for, while `files` takes no notice of case: two spellings
// build two trees.
std::map<std::string, std::shared_ptr<Node>, std::less<>> templates;
std::map<std::string, std::string, std::less<>> files;  // by path in lower case

std::string lowerCase(std::string_view text) {
  std::string lower(text);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
  return lower;
}

void listFiles() {
  namespace fs = std::filesystem;
  fs::path root = Folders::content() / "templates";
  std::error_code missing;
  // templates/Menu/Main.xml is listed as "menu/main", with the file's own path beside it.
  for (auto options = fs::directory_options::follow_directory_symlink;
       auto& entry : fs::recursive_directory_iterator(root, options, missing))
    if (entry.path().extension() == ".xml")
      files[lowerCase(entry.path().lexically_relative(root).replace_extension().string())] = entry.path();
  // Models and shows are taken from the top of their folder only, and their keys carry the folder:
  // models/Hero.glb becomes "models/hero".
  for (auto& entry : fs::directory_iterator(Folders::content() / "models", missing))
    if (entry.path().extension() == ".glb")
      files["models/" + lowerCase(entry.path().stem().string())] = entry.path();
  for (auto& entry : fs::directory_iterator(Folders::content() / "shows", missing))
    if (entry.path().extension() == ".show")
      files["shows/" + lowerCase(entry.path().stem().string())] = entry.path();
}

// ---------------------------------------------------------------- an object's place

// Reads one axis: the distances from the parent's two edges, the length, and the way from the centre.
// What is given decides which edges the rectangle hangs on; nothing given fills the parent.
struct Axis {
  const char *low, *high, *length, *centre;
};
constexpr Axis kAxes[] = {{"left", "right", "width", "x"}, {"bottom", "top", "height", "y"}};

void placeAxis(xml_node from, const Axis& names, int axis, Rect& rect) {
  xml_attribute low = from.attribute(names.low), high = from.attribute(names.high);
  xml_attribute length = from.attribute(names.length), centre = from.attribute(names.centre);
  // Both axes are read, but only this one changes, so the call for the other axis isn't undone.
  Vec2 min = rect.lowerAnchor(), max = rect.upperAnchor(), size = rect.sizeDelta(),
       place = rect.anchoredPosition();
  float pivot = rect.pivotPoint()[axis];
  // Stretched between both edges, also when only one distance or none is given without length or
  // centre. left 10 and right 20 with pivot 0.5 give the size -30 and the place 10 - 15 = -5: in a
  // parent 200 wide it reaches from 10 to 180.
  if ((low && high) || (!length && !centre)) {
    min[axis] = 0, max[axis] = 1;
    size[axis] = -low.as_float() - high.as_float();
    place[axis] = low.as_float() + size[axis] * pivot;
  } else {
    // Hung on one point: the low edge, else the high edge, else the middle; a length left out is
    // 100. With width 50 and pivot 0.5, left 10 gives 10 + 25 = 35 from the left edge and right 10
    // gives -35 from the right. `centre` counts only without low and high.
    size[axis] = length.as_float(100);
    min[axis] = max[axis] = low ? 0.f : high ? 1.f : 0.5f;
    if (low)
      place[axis] = low.as_float() + size[axis] * pivot;
    else if (high)
      place[axis] = -high.as_float() - size[axis] * (1 - pivot);
    else
      place[axis] = centre.as_float();
  }
  rect.setAnchors(min, max);
  rect.setSizeDelta(size);
  rect.setAnchoredPosition(place);
}

template <class T>
T valueOf(xml_node from, const char* name, T otherwise, const std::string& path) {
  // `otherwise` is both the fallback and where fromText puts what it reads; an attribute that
  // isn't there leaves it alone.
  if (xml_attribute given = from.attribute(name); given && !fromText(otherwise, given.value()))
    reportTemplateFault(path + ": " + name + "=\"" + given.value() + "\" doesn't read");
  return otherwise;
}

// One number stands for all axes.
Vec3 scaleOf(xml_node from, const std::string& path) {
  float all = 1;
  xml_attribute given = from.attribute("scale");
  // Only what doesn't read as one number is read as three, and only there is a fault reported.
  return given && fromText(all, given.value()) ? Vec3(all) : valueOf(from, "scale", Vec3(1), path);
}

// One number turns it in the plane of the screen.
Vec3 rotationOf(xml_node from, const std::string& path) {
  float turn = 0;
  return fromText(turn, from.attribute("rotation").value()) ? Vec3(0, 0, turn)
                                                            : valueOf(from, "rotation", Vec3(0), path);
}

bool takesRectangle(xml_node from, const Node& node) {
  for (const Axis& axis : kAxes)
    for (const char* name : {axis.low, axis.high, axis.length, axis.centre})
      if (from.attribute(name)) return true;
  // Without any of these, `position` makes a plain node; else the object does as its parent, and a
  // root gets a rectangle.
  return !from.attribute("position") && (!node.parent() || node.parent()->rect());
}

// ---------------------------------------------------------------- a component's fields

// Looks for a path from the object upwards: below it first, then from each one above, which the path may
// also begin with. "." is the object itself.
Ref<Node> lookUp(const Node& from, const std::string& path) {
  if (path == ".") return const_cast<Node*>(&from);
  // The nearest match wins. For "menu/title", an ancestor named menu is searched for menu/title
  // below it, then for title below it.
  for (Ref<Node> at = const_cast<Node*>(&from); at; at = at->parent()) {
    if (auto below = at->find(path)) return below;
    if (path == at->name()) return at;
    if (path.starts_with(at->name() + "/"))
      if (auto below = at->find(std::string_view(path).substr(at->name().size() + 1))) return below;
  }
  return {};
}

// Collects references until the whole tree stands.
struct Links {
  struct Link {
    // A bare pointer will do: build() holds the root until resolve() is done.
    Node* from;
    std::string path, what;
    std::function<bool(Ref<Node>)> set;
  };
  std::vector<Link> links;

  void resolve(const std::string& file) {
    for (Link& link : links) {
      constexpr std::string_view kTemplate = "template:";
      Ref<Node> target = link.path.starts_with(kTemplate) ? Templates::get(link.path.substr(kTemplate.size()))
                                                          : lookUp(*link.from, link.path);
      if (!target)
        reportTemplateFault(file + ": " + link.what + " names no object: " + link.path);
      else if (!link.set(target))
        reportTemplateFault(file + ": " + link.what + " can't be " + link.path);
    }
  }
};

// ---------------------------------------------------------------- the tree

void fillNode(xml_node from, Node& node, const std::string& file, Links& links) {
  for (xml_attribute attribute : from.attributes()) {
    static const std::set<std::string_view> kKnown = {
        "name",  "active", "layer", "tag", "left",  "right",    "top",      "bottom",
        "width", "height", "x",     "y",   "pivot", "position", "rotation", "scale"};
    if (!kKnown.contains(attribute.name()))
      reportTemplateFault(file + ": " + node.path() + " has no attribute " + attribute.name());
  }
  node.tag = from.attribute("tag").value();
  if (xml_attribute layer = from.attribute("layer")) node.setLayer(layerByName(layer.value()));
  node.setActive(valueOf(from, "active", true, file));
  node.setLocalScale(scaleOf(from, file));
  if (from.attribute("rotation")) node.setLocalEuler(rotationOf(from, file));
  if (takesRectangle(from, node)) {
    auto rect = node.add<Rect>();
    // The pivot comes first, as placeAxis works with it.
    rect->setPivot(valueOf(from, "pivot", Vec2(0.5f), file));
    for (int axis = 0; axis < 2; ++axis) placeAxis(from, kAxes[axis], axis, *rect);
  } else {
    node.setLocalPosition(valueOf(from, "position", Vec3(0), file));
  }

  for (xml_node element : from.children()) {
    if (element.type() != pugi::node_element) continue;
    if (std::strcmp(element.name(), "node") == 0) {
      fillNode(element, *Node::create(element.attribute("name").value(), &node), file, links);
      continue;
    }
    const ClassInfo* info = findClass(element.name());
    Ref<Component> component = info ? node.add(*info) : nullptr;
    if (!component) continue;  // reported when the file was read
    component->setEnabled(valueOf(element, "enabled", true, file));
    XmlFields fields(element, [&](const std::string& fault) {
      reportTemplateFault(file + ": " + node.path() + " " + fault);
    });
    fields.know("enabled");
    fields.onFind = [&](const std::string& what, const std::string& path,
                        std::function<bool(Ref<Node>)> set) {
      // The path may name an object further down the file, not yet made, so `set` waits with it.
      links.links.push_back({&node, path, node.path() + " " + what, std::move(set)});
    };
    info->read(*component, fields);
    fields.end();
  }
}

}  // namespace

std::string templateFile(std::string_view path) {
  if (files.empty()) listFiles();
  auto file = files.find(lowerCase(path));
  return file == files.end() ? std::string() : file->second;
}

void reportTemplateFault(const std::string& fault) {
  found.push_back(fault);
  Log::error("template " + fault);
}

static void build(const TemplateDocument& document, const std::string& file,
                  const std::function<void(std::shared_ptr<Node>)>& made) {
  std::string name = document.root().attribute("name").value();
  // "menu/main" gives "main". Without a slash, npos + 1 wraps round to 0 and the whole name is
  // taken.
  auto root = Tree::makeTemplate(name.empty() ? file.substr(file.rfind('/') + 1) : name);
  made(root);
  Links links;
  fillNode(document.root(), *root, file, links);
  links.resolve(file);
}

Ref<Node> Templates::get(std::string_view path) {
  if (auto known = templates.find(path); known != templates.end()) return known->second.get();
  // `elsewhere` is asked only for what has no file here; when it has nothing either,
  // resolveTemplate reports the fault.
  if (elsewhere && !exists(path))
    if (auto other = elsewhere(path)) return other;
  std::string file(path);
  auto document = resolveTemplate(file);
  if (!document) return {};
  build(*document, file,
        [&](auto root) { templates[file] = std::move(root); });  // now, since it may name itself
  return templates[file].get();
}

void Templates::read(const std::string& name, std::string_view xml,
                     const std::function<void(std::shared_ptr<Node>)>& made) {
  // Isn't kept here: the tree lasts only if `made` holds on to it.
  if (auto document = resolveTemplate(name, xml)) build(*document, name, made);
}

std::vector<Templates::Describer>& Templates::describers() {
  // Never destroyed, so it can be used while other statics are set up or torn down.
  static std::vector<Describer>& describers = *new std::vector<Describer>;
  return describers;
}

bool Templates::exists(std::string_view path) { return !templateFile(path).empty(); }

std::vector<std::string> Templates::all() {
  if (files.empty()) listFiles();
  std::vector<std::string> paths;
  std::filesystem::path root = Folders::content() / "templates";
  // Leaves out models and shows, and keeps the case of the file names; the order is that of the
  // lower-case keys.
  for (auto& [lower, file] : files)
    if (file.ends_with(".xml"))
      paths.push_back(std::filesystem::path(file).lexically_relative(root).replace_extension().string());
  return paths;
}

const std::vector<std::string>& Templates::faults() { return found; }

void Templates::clear() {
  templates.clear();
  files.clear();
  found.clear();
  // The documents go too, or the next get() would build from the old XML.
  forgetTemplateDocuments();
}

}  // namespace platform
