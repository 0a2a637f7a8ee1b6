/*
 * Reads settings.xml at the first request and answers from memory afterwards, so edits to the file
 * are not seen while the program runs. A failed load is logged and not tried again.
 */
#include "framework/core/settings.h"

#include <map>
#include <pugixml.hpp>

#include "platform/core/log.h"
#include "platform/files/folders.h"

namespace QRVFW::Common {

const std::string& Settings::get(std::string_view name) {
  static const std::map<std::string, std::string, std::less<>> values = [] {
    std::map<std::string, std::string, std::less<>> read;
    pugi::xml_document document;
    auto result = document.load_file((platform::Folders::content() / "settings.xml").c_str());
    if (!result) platform::Log::error(std::string("settings.xml: ") + result.description());
    // An attribute that appears twice keeps its last value.
    for (auto attribute : document.child("settings").attributes()) read[attribute.name()] = attribute.value();
    return read;
  }();
  auto found = values.find(name);
  if (found != values.end()) return found->second;
  platform::Log::error("settings.xml has no " + std::string(name));
  // The caller gets a reference, so the empty string has to outlive the call.
  static const std::string none;
  return none;
}

}  // namespace QRVFW::Common
