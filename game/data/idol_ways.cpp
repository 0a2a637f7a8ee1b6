/*
 * Turns an idol's XML file into an IdolWays the first time her code is asked for, and keeps it for
 * as long as the program runs. The reading hangs on of(); when() merely searches what is already
 * there and answers with an empty Act where nothing fits.
 */
#include "game/data/idol_ways.h"

#include <pugixml.hpp>
#include <sstream>

#include "platform/files/folders.h"

namespace Vexa {
namespace {

IdolWays::Act readAct(const pugi::xml_node& element) {
  return {element.attribute("pose").as_int(1), element.attribute("expression").as_string("smile"),
          element.text().get()};
}

IdolWays read(const std::string& code) {
  auto file = platform::Folders::content() / "idols" / (code + ".xml");
  pugi::xml_document document;
  if (auto result = document.load_file(file.c_str()); !result)
    platform::Log::error("can't read " + file.string() + ": " + result.description());
  // After a file that couldn't be opened this is a null node, whose attributes and children give
  // the defaults.
  pugi::xml_node root = document.document_element();
  IdolWays ways{readAct(root), root.attribute("page_camera").as_float(), {}, {}};
  for (auto element : root.children("say")) ways.acts[element.attribute("when").value()] = readAct(element);
  std::istringstream motions(root.child("motions").text().get());
  ways.motions.assign(std::istream_iterator<std::string>(motions), {});
  return ways;
}

}  // namespace

const IdolWays& IdolWays::of(const std::string& code) {
  static std::map<std::string, IdolWays> known{{"", {}}};
  // A map's entries stay in place when others are added, so references handed out earlier remain
  // valid.
  auto [found, isNew] = known.try_emplace(code);
  if (isNew) found->second = read(code);
  return found->second;
}

const IdolWays::Act& IdolWays::when(std::string_view occasion) const {
  static const Act kSilence;
  auto found = acts.find(occasion);
  return found == acts.end() ? kSilence : found->second;
}

}  // namespace Vexa
