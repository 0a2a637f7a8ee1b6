/*
 * Loads the shared colours and type sizes from one XML file, colours into namedColors() and sizes
 * into a map kept here.
 */
#include "platform/ui/look.h"

#include <pugixml.hpp>

#include "platform/files/folders.h"

namespace platform {

static std::map<std::string, int, std::less<>> sizes;

void Look::read() {
  std::filesystem::path file = Folders::content() / "look/look.xml";
  pugi::xml_document document;
  // Without a readable file it only logs, and both tables stay as they are.
  if (auto result = document.load_file(file.c_str()); !result)
    return Log::error("can't read the look " + file.string() + ": " + result.description());
  for (pugi::xml_node color : document.first_child().children("color")) {
    Color value;
    if (fromText(value, color.attribute("value").value()))
      namedColors()[color.attribute("name").value()] = value;
    else
      Log::error("the look's colour " + std::string(color.attribute("name").value()) + " doesn't read");
  }
  // as_int gives 0 for a missing or unreadable size, the same answer as for an unknown name.
  for (pugi::xml_node text : document.first_child().children("text"))
    sizes[text.attribute("name").value()] = text.attribute("size").as_int();
}

int Look::textSize(std::string_view name) {
  auto found = sizes.find(name);
  return found == sizes.end() ? 0 : found->second;
}

}  // namespace platform
