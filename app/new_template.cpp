#include "app/new_template.h"

#include <cstdio>

#include "platform/core/classes.h"

namespace {

// Answers nothing, and notes what it is asked for.
class Lister : public platform::FieldSource {
 public:
  std::string attributes, records, objects;

  const std::string* text(std::string_view name, std::string_view kind) override {
    if (name.empty()) return nullptr;
    std::string field(name);
    constexpr std::string_view kObject = "object platform.";
    if (kind.starts_with("object ")) {
      attributes += "\n      " + field + "=\"" + field + "\"";
      std::string type(kind.starts_with(kObject) ? kind.substr(kObject.size()) : kind.substr(7));
      objects += "  <node name=\"" + field + "\">" + (type == "Node" ? "" : "<" + type + "/>") + "</node>\n";
    } else {
      attributes += "\n      " + field + "=\"" + std::string(kind) + "\"";
    }
    return nullptr;
  }
  void refuse(std::string_view, std::string_view) override {}
  void find(std::string_view, const std::string&, std::function<bool(platform::Ref<platform::Node>)>) override {}
  bool beginRecord(std::string_view name) override {
    records += "    <" + std::string(name) + "/>\n";
    return false;
  }
  void endRecord() override {}
  int beginList(std::string_view name) override {
    records += "    <" + std::string(name) + "><item></item></" + std::string(name) + ">\n";
    return -1;
  }
  void beginItem(int) override {}
  void endItem() override {}
  void endList() override {}
};

}  // namespace

int writeNewTemplate(const std::string& className) {
  const platform::ClassInfo* info = platform::findClass(className);
  if (!info) {
    std::fprintf(stderr, "no class %s\n", className.c_str());
    return 1;
  }
  auto sample = info->make();
  Lister fields;
  info->read(*sample, fields);
  std::size_t dot = className.rfind('.');
  std::string space = dot == std::string::npos ? "" : " namespace=\"" + className.substr(0, dot) + "\"";
  std::string name = className.substr(dot + 1);
  std::printf("<node%s>\n  <%s%s%s%s%s%s%s</node>\n", space.c_str(), name.c_str(), fields.attributes.c_str(),
              fields.records.empty() ? "/>\n" : ">\n", fields.records.c_str(), fields.records.empty() ? "" : "  </",
              fields.records.empty() ? "" : (name + ">\n").c_str(), fields.objects.c_str());
  return 0;
}
