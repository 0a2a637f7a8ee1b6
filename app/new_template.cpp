/*
 * Prints a starter XML template for a component class. A sample instance is read from a field
 * source that has no values: what the reading asks for through text() becomes an attribute or
 * inner text, records and lists become child elements, and object references also add nodes after
 * the component. Open elements sit on a stack with the component at the bottom, so each end call
 * has to match a begin that pushed.
 */
#include "app/new_template.h"

#include <cstdio>

#include "platform/core/classes.h"

namespace {

// Answers nothing, and notes what it is asked for as the XML that would answer.
class Lister : public platform::FieldSource {
 public:
  explicit Lister(const std::string& name) { open_.push_back({name, {}, {}}); }
  std::string xml() const { return write(open_.front(), 1); }
  std::string objects;

  const std::string* text(std::string_view name, std::string_view kind) override {
    std::string value(kind);
    constexpr std::string_view kShared = "std.shared_ptr<platform.";
    // Drops the wrapper and its closing bracket: std.shared_ptr<platform.Sprite> is noted as
    // Sprite.
    if (kind.starts_with(kShared)) value = kind.substr(kShared.size(), kind.size() - kShared.size() - 1);
    // A value without a name belongs to the list item on top of the stack, so its object is named
    // after the list one below.
    if (kind.starts_with("object "))
      value = addObject(std::string(name.empty() ? open_[open_.size() - 2].name : name), kind.substr(7));
    if (name.empty())
      open_.back().inner = value;
    else
      open_.back().attributes.push_back(std::string(name) + "=\"" + value + "\"");
    return nullptr;
  }
  void refuse(std::string_view, std::string_view) override {}
  void find(std::string_view, const std::string&,
            std::function<bool(platform::Ref<platform::Node>)>) override {}
  bool beginRecord(std::string_view name) override {
    // The root counts too, so beginRecord opens a seventh element at most. Without a limit, a
    // record that holds its own kind would go on for ever.
    if (open_.size() > kDeepest) return false;
    open_.push_back({std::string(name), {}, {}});
    return true;
  }
  void endRecord() override { close(); }
  int beginList(std::string_view name) override { return beginRecord(name) ? 1 : -1; }
  void beginItem(int) override { open_.push_back({"item", {}, {}}); }
  void endItem() override { close(); }
  void endList() override { close(); }

 private:
  static constexpr std::size_t kDeepest = 6;  // records may hold others of their own kind
  struct Element {
    std::string name;
    std::vector<std::string> attributes;
    std::string inner;
  };

  void close() {
    // Written before the pop, while the stack's size still gives the depth: a child of the root is
    // at 2 and gets four spaces.
    std::string xml = write(open_.back(), static_cast<int>(open_.size()));
    open_.pop_back();
    open_.back().inner += xml;
  }

  static std::string write(const Element& element, int depth) {
    std::string indent(depth * 2, ' '), xml = indent + "<" + element.name;
    for (auto& attribute : element.attributes) xml += (depth == 1 ? "\n" + indent + "    " : " ") + attribute;
    if (element.inner.empty()) return xml + "/>\n";
    // A newline at the end means child elements, so the closing tag gets its own line; plain text
    // stays between its tags.
    bool lines = element.inner.ends_with('\n');
    return xml + ">" + (lines ? "\n" : "") + element.inner + (lines ? indent : "") + "</" + element.name +
           ">\n";
  }

  // The object that a reference will name, with the component that the field wants.
  std::string addObject(const std::string& name, std::string_view type) {
    constexpr std::string_view kToolkit = "platform.";
    // Looked up by the full name, before the prefix goes. If platform.Text is known it gives
    // <Text/>; an unknown game.Foo gives a comment with that name.
    bool known = platform::findClass(type);
    if (type.starts_with(kToolkit)) type.remove_prefix(kToolkit.size());
    std::string component = known            ? "<" + std::string(type) + "/>"
                            : type == "Node" ? ""
                                             : "<!-- " + std::string(type) + " -->";
    objects += "  <node name=\"" + name + "\">" + component + "</node>\n";
    return name;
  }

  std::vector<Element> open_;
};

}  // namespace

int writeNewTemplate(const std::string& className) {
  const platform::ClassInfo* info = platform::findClass(className);
  if (!info) {
    std::fprintf(stderr, "no class %s\n", className.c_str());
    return 1;
  }
  std::size_t dot = className.rfind('.');
  std::string space = dot == std::string::npos ? "" : " namespace=\"" + className.substr(0, dot) + "\"";
  // Without a dot, npos + 1 wraps to 0 and the whole name is kept.
  Lister fields(className.substr(dot + 1));
  auto sample = info->make();
  info->read(*sample, fields);
  std::printf("<node%s>\n%s%s</node>\n", space.c_str(), fields.xml().c_str(), fields.objects.c_str());
  return 0;
}
