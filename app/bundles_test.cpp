/*
 * Compares the packed content with the catalogue that lists it, and the catalogue with the game's
 * data. The first two tests read the catalogue's entries and open the files they name; the other
 * two search scripts and JSON as plain text for names of pictures and sounds, and look these up in
 * the catalogue's text. The folder depends on the asset version in the settings, so the content
 * has to be built for that version.
 */
#include <gmock/gmock.h>

#include "framework/assets/catalogue.h"
#include "framework/assets/crc32.h"
#include "framework/assets/packs.h"
#include "framework/core/settings.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/texture.h"
#include "platform/ui/look.h"
#include "platform/values/squeeze.h"

namespace {

using namespace QRVFW;

// What the content build has packed for the server is what its catalogue says.
TEST(BundlesTest, AllThatIsOfferedCanBeLoaded) {
  platform::Look::read();
  std::string version = Common::Settings::get("asset_version");
  auto folder = platform::Folders::content() / "bundles/Android" / version / "ja";
  std::string text = platform::Files::read(folder / "ab_list.txt").value_or("");
  Ab::Catalogue catalogue(text);
  EXPECT_TRUE(catalogue.isWhole());
  EXPECT_EQ(catalogue.version(), version);
  auto entries = catalogue.read(false);
  ASSERT_TRUE(entries);
  EXPECT_FALSE(entries->empty());
  for (auto& entry : *entries) {
    auto file = folder / entry->FullPath();
    EXPECT_EQ(platform::Files::size(file), entry->size) << file;
    EXPECT_EQ(Ab::CRC32::ComputeFileHash(file), entry->hash) << file;
    // Entries that aren't assets are checked by size and hash alone; only the others are opened as
    // bundles.
    if (!entry->IsAsset()) continue;
    auto bundle = platform::Bundle::open(file);
    ASSERT_TRUE(bundle) << file;
    // For a movie the first thing in the bundle is taken, whatever its name; other assets must be
    // found under the name in the catalogue.
    bool isMovie = entry->name.ends_with(".usm");
    auto asset = isMovie ? bundle->all().front() : bundle->find(entry->name);
    ASSERT_TRUE(asset) << file;
    // Reads as "if it is a picture, it loads as a texture". The next line does the same for
    // prefabs, and other kinds only have to be present.
    EXPECT_TRUE(!asset->is(".png") || asset->as<platform::Texture>()) << file;
    EXPECT_TRUE(!asset->is(".prefab") || asset->as<platform::Node>()) << file;
  }
}

// A new device takes what the packs bring for the files themselves.
TEST(BundlesTest, PacksHoldWhatBearsTheirName) {
  auto folder =
      platform::Folders::content() / "bundles/Android" / Common::Settings::get("asset_version") / "ja";
  auto entries = Ab::Catalogue(platform::Files::read(folder / "ab_list.txt").value_or("")).read(false);
  ASSERT_TRUE(entries);
  int packs = 0;
  std::int64_t first = 0;
  for (auto& entry : *entries) {
    if (entry->category != Ab::Packs::CATEGORY) continue;
    ++packs;
    auto bytes = platform::unsqueeze(platform::Files::read(folder / entry->FullPath()).value_or(""));
    auto pack = platform::BundleFile::read(bytes.value_or(""));
    ASSERT_TRUE(pack) << entry->name;
    // One map is filled from the files inside the pack, the other from the entries tagged with the
    // pack's name. Comparing them finds a file that is missing, one too many, or one whose bytes
    // differ from the catalogue's hash.
    std::map<std::string, std::uint32_t> held, bearing;
    for (auto& file : pack->items()) held[file.name] = Ab::CRC32::GetHashUint(file.bytes);
    bool isFirst = false;
    for (auto& other : *entries) {
      if (std::ranges::find(other->tags, entry->name) == other->tags.end()) continue;
      bearing[other->name] = other->hash;
      // This entry has at least the pack's name among its tags, so there is a front one. One entry
      // that begins with "first_load" makes the whole pack count for the first download.
      isFirst |= other->tags.front() == "first_load";
    }
    EXPECT_EQ(held, bearing) << entry->name;
    if (isFirst) first += entry->size;
  }
  EXPECT_GT(packs, 3);
  // 20,000,000 bytes are 160 Mbit, which take eight seconds at 20 Mbit/s.
  EXPECT_LT(first, 20'000'000) << "a new player waits for more than eight seconds at 20 Mbit/s";
}

// A picture that isn't offered leaves a hole on some screen, and nothing else tells of it.
TEST(BundlesTest, EveryPictureThatTheWorldNamesIsOffered) {
  auto content = platform::Folders::content();
  std::string version = Common::Settings::get("asset_version");
  auto offered = platform::Files::read(content / "bundles/Android" / version / "ja/ab_list.txt").value_or("");
  int named = 0;
  for (const char* folder : {"master", "server"})
    for (auto& file : std::filesystem::directory_iterator(content / folder)) {
      std::string text = platform::Files::read(file.path()).value_or("");
      // The match begins at the opening quote, and the name runs from behind it to the next quote.
      // Names skipped below are counted as well, since continue still runs the increment.
      for (std::size_t at = 0; (at = text.find("\"img_", at)) != std::string::npos; ++named) {
        std::string name = text.substr(at + 1, text.find('"', at + 1) - at - 1);
        at += name.size();
        if (name.find('{') != std::string::npos) continue;  // names several, by a number
        // The line break in front and the ending behind make it a match of the whole name: img_1
        // isn't found in a line for img_12.png.
        EXPECT_NE(offered.find("\n" + name + ".png\t"), std::string::npos) << name << " in " << file.path();
      }
    }
  // Without this the test would pass if the search found no names at all.
  EXPECT_GT(named, 0);
}

// A voice or music that isn't offered is silent, and nothing else tells of it.
TEST(BundlesTest, EveryVoiceAndAllMusicOfTheWorldIsOffered) {
  auto content = platform::Folders::content();
  std::string version = Common::Settings::get("asset_version");
  auto offered = platform::Files::read(content / "bundles/Android" / version / "ja/ab_list.txt").value_or("");
  // Each sheet that stands between these.
  auto look = [&](const std::filesystem::path& file, const std::string& before, char behind) {
    std::string text = platform::Files::read(file).value_or("");
    int found = 0;
    for (std::size_t at = 0; (at = text.find(before, at)) != std::string::npos; ++found) {
      at += before.size();
      // A script line that begins with voice, a tab, story_100201_02 and another tab gives
      // story_100201_02, which must be listed as story_100201_02.awb.
      std::string sheet = text.substr(at, text.find(behind, at) - at);
      EXPECT_NE(offered.find("\n" + sheet + ".awb\t"), std::string::npos) << sheet << " in " << file;
    }
    return found;
  };
  int spoken = 0, played = 0;
  for (auto& file : std::filesystem::recursive_directory_iterator(content / "scripts")) {
    // Files that lie directly in the scripts folder are passed over; only those in folders below
    // it are searched.
    if (file.path().parent_path().filename() == "scripts") continue;
    spoken += look(file.path(), "\nvoice\t", '\t');
    played += look(file.path(), "\nbgm\tplay\t", '\t');
  }
  EXPECT_GT(spoken, 0);
  EXPECT_GT(played, 0);
  EXPECT_GT(look(content / "master/Card.json", "voice\":\"", '"'), 0);
  // The files under server have a space after the colon and Card.json has none, so the searched
  // text differs. It has to match the files' spacing exactly.
  EXPECT_GT(look(content / "server/home.json", "voice\": \"", '"'), 0);
  EXPECT_GT(look(content / "server/calendars.json", "bgm\": \"", '"'), 0);
}

}  // namespace
