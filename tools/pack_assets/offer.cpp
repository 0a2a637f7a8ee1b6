/*
 * Turns XML descriptions into offers that carry their bytes in memory. The files directly in the
 * folder are sorted and go through one Reader, so its set of names refuses a name that two files
 * share. For each element of a group, `meant` finds the texts that a wildcard stands for, and
 * `add` makes one offer of each by putting the same text into the element's other attributes.
 * Files are looked for among the descriptions first, then in the content, while sprites come from
 * Pictures.
 */
#include "tools/pack_assets/offer.h"

#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "tools/pack_assets/pattern.h"

namespace {

namespace fs = std::filesystem;
using pugi::xml_node;

class Reader {
 public:
  Reader(fs::path descriptions, fs::path content)
      : descriptions_(std::move(descriptions)),
        content_(std::move(content)),
        pictures_(content_ / "art", content_ / "webp") {}

  void read(const fs::path& file) {
    pugi::xml_document document;
    if (auto result = document.load_file(file.c_str()); !result)
      throw std::runtime_error(file.string() + ": " + result.description());
    for (xml_node group : document.child("bundles").children("group"))
      for (xml_node element : group.children())
        if (element.type() == pugi::node_element)
          for (auto& filled : meant(element)) add(group, element, filled);
  }
  std::vector<Offer> offers;

 private:
  // What the open place in its source stands for, one text each; a single empty one when there is none.
  std::vector<std::string> meant(xml_node element) const {
    // `each` takes over from the source as the list to go through, for instance when a bundle has
    // no source of its own and only its assets use the wildcard. It is matched against files, even
    // if the element names a sprite.
    auto each = element.attribute("each");
    Pattern source(each ? each.value() : from(element));
    // The single empty text makes `read` add the element once.
    if (source.wild.empty()) return {""};
    std::vector<std::string> found;
    std::string filled;
    if (element.attribute("sprite") && !each) {
      for (auto& [name, picture] : pictures_.all())
        if (source.fits(name, filled)) found.push_back(filled);
    } else {
      // For "card/card_*.png" this lists "card" in both folders, and "card/card_12.png" gives
      // "12". The error code turns a folder that one side lacks into an empty list instead of an
      // exception.
      for (auto& folder : {descriptions_, content_}) {
        std::error_code missing;
        for (auto& entry : fs::directory_iterator((folder / source.before).parent_path(), missing))
          if (source.fits(entry.path().lexically_relative(folder), filled)) found.push_back(filled);
      }
    }
    if (found.empty()) throw std::runtime_error("nothing fits " + from(element));
    // Directories are listed in no fixed order, and this order decides the line numbers in the
    // catalogue.
    std::ranges::sort(found);
    return found;
  }

  static std::string from(xml_node element) {
    auto sprite = element.attribute("sprite");
    return sprite ? sprite.value() : element.attribute("file").value();
  }

  // Serves the element itself and its "asset" children, both with the same `filled`. A file among
  // the descriptions hides one of the same path in the content.
  std::string bytesOf(xml_node element, const std::string& filled) const {
    std::string source = Pattern(from(element)).fill(filled);
    if (element.attribute("sprite")) return pictures_.file(source);
    for (auto& folder : {descriptions_, content_})
      if (auto bytes = platform::Files::read(folder / source)) return *bytes;
    throw std::runtime_error("no file " + source);
  }

  void add(xml_node group, xml_node element, const std::string& filled) {
    // The element's own attribute wins over the group's, even when it is empty. With "12" filled
    // in, a name "card_*" becomes "card_12"; an attribute that neither has gives an empty text.
    auto value = [&](const char* name) {
      auto own = element.attribute(name);
      return Pattern((own ? own : group.attribute(name)).value()).fill(filled);
    };
    Offer offer{.name = value("name"), .category = value("category"), .tags = value("tags")};
    offer.save = value("save") != "false";
    std::istringstream needs(value("needs"));
    for (std::string one; needs >> one;) offer.needs.push_back(one);
    std::string kind = element.name();
    offer.raw = kind == "raw";
    if (!offer.raw && kind != "bundle") throw std::runtime_error(kind + " is neither a bundle nor raw");
    // The name becomes a file name in the output, so it must pass as one. The insertion both
    // checks for a repeated name and records this one.
    if (!platform::Files::isSafeName(offer.name) || !names_.insert(offer.name).second)
      throw std::runtime_error("\"" + offer.name + "\" is no name, or is there twice");

    if (offer.raw) {
      offer.bytes = bytesOf(element, filled);
    } else {
      // A bundle's own source, if there is one, goes in under the name of the offer, ahead of the
      // "asset" children, which bring their own names.
      std::vector<std::pair<std::string, std::string>> assets;
      if (!from(element).empty()) assets.emplace_back(offer.name, bytesOf(element, filled));
      for (xml_node asset : element.children("asset"))
        assets.emplace_back(Pattern(asset.attribute("name").value()).fill(filled), bytesOf(asset, filled));
      offer.bytes = platform::BundleFile::pack(assets);
    }
    offers.push_back(std::move(offer));
  }

  // The order matters: members are initialized as they are declared, and `pictures_` is built from
  // `content_`, whose parameter has been moved from by then.
  fs::path descriptions_, content_;
  Pictures pictures_;
  std::set<std::string> names_;
};

}  // namespace

std::vector<Offer> readOffers(const fs::path& descriptions, const fs::path& content) {
  std::vector<fs::path> files;
  // Doesn't go into subfolders, so packs/packs.xml isn't taken for a description of offers.
  for (auto& entry : fs::directory_iterator(descriptions))
    if (entry.path().extension() == ".xml") files.push_back(entry.path());
  std::ranges::sort(files);
  Reader reader(descriptions, content);
  for (auto& file : files) reader.read(file);
  // A member isn't moved on return by itself; without std::move all bytes would be copied.
  return std::move(reader.offers);
}
