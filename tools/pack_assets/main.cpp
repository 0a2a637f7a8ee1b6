// Packs what the server offers for download, with its catalogue, from the descriptions in a folder:
//   pack_assets content/bundles BUILT_CONTENT OUTPUT_FOLDER
// Leaves alone what hasn't changed, and removes what is no longer offered.

#include <zlib.h>

#include <cstdio>
#include <pugixml.hpp>
#include <set>

#include "platform/files/files.h"
#include "tools/pack_assets/offer.h"
#include "tools/pack_assets/packs.h"

namespace {

namespace fs = std::filesystem;

// A file whose bytes are the same isn't touched, so its modification time stays. A missing file
// reads as an empty optional, which equals no string, so it is written even when `bytes` is empty.
void write(const fs::path& file, const std::string& bytes) {
  if (platform::Files::read(file) == bytes) return;
  if (auto error = platform::Files::write(file, bytes, platform::Files::Readers::Everyone))
    throw std::runtime_error(file.string() + ": " + error.message());
}

// 16 digits of a 64-bit value and the closing zero fit exactly. Leading zeros are left out: 255
// becomes "FF".
std::string hexadecimal(unsigned long value) {
  char text[17];
  std::snprintf(text, sizeof text, "%lX", value);
  return text;
}

// One line an entry: name, stored, type, category, tags, size, CRC-32, lines of the entries that it needs.
std::string catalogue(const std::string& version, const std::vector<Offer>& offers) {
  // Numbers the entries from 0 before any line is written, so that an entry can need one that
  // comes later. Names must differ: a repeated one wouldn't be inserted, and the numbers after it
  // would lag behind their lines.
  std::map<std::string, std::size_t> lines;
  for (auto& offer : offers) lines.emplace(offer.name, lines.size());
  std::string text = version + "\n";
  for (auto& offer : offers) {
    std::string needs;
    for (auto& name : offer.needs) {
      if (!lines.contains(name))
        throw std::runtime_error(offer.name + " needs " + name + ", which isn't offered");
      // An entry that needs the first and the fourth ends in "0,3".
      needs += (needs.empty() ? "" : ",") + std::to_string(lines[name]);
    }
    auto* bytes = reinterpret_cast<const Bytef*>(offer.bytes.data());
    for (const std::string& field :
         {offer.name, std::string(offer.save ? "1" : "0"), std::string(offer.raw ? "Raw" : "Asset"),
          offer.category, offer.tags, std::to_string(offer.bytes.size()),
          hexadecimal(crc32_z(0, bytes, offer.bytes.size()))})
      text += field + "\t";
    text += needs + "\n";
  }
  return text + "[EOF]\n";
}

void pack(const fs::path& descriptions, const fs::path& content, const fs::path& output) {
  pugi::xml_document settings;
  settings.load_file((content / "settings.xml").c_str());
  std::string version = settings.child("settings").attribute("asset_version").value();
  // A missing settings.xml ends here too, since its document stays empty.
  if (version.empty()) throw std::runtime_error("settings.xml has no asset_version");
  fs::path folder = output / "Android" / version / "ja";

  auto offers = readOffers(descriptions, content);
  // Comes after all offers are read, because packs copy their bytes and change their tags, and
  // before the catalogue, which lists both.
  addPacks(descriptions / "packs/packs.xml", content, offers);
  std::set<fs::path> offered;
  for (auto& offer : offers) {
    write(folder / "assets" / offer.name, offer.bytes);
    offered.insert(folder / "assets" / offer.name);
  }
  // Written after the files that it lists, so that it names none that isn't there yet.
  write(folder / "ab_list.txt", catalogue(version, offers));
  // Collected first and removed after the walk, since removing files under a running directory
  // iterator leaves open what it still visits. The paths compare equal because both sides begin
  // with the same `folder`.
  std::vector<fs::path> left;
  for (auto& entry : fs::recursive_directory_iterator(folder / "assets"))
    if (entry.is_regular_file() && !offered.contains(entry.path())) left.push_back(entry.path());
  for (auto& file : left) fs::remove(file);
}

}  // namespace

int main(int count, char** words) {
  if (count != 4) {
    std::fprintf(stderr, "usage: pack_assets DESCRIPTIONS CONTENT OUTPUT_FOLDER\n");
    return 2;
  }
  // Whatever the steps throw ends the run with 1; a wrong call gives 2.
  try {
    pack(words[1], words[2], words[3]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
