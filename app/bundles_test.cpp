#include <gmock/gmock.h>

#include "framework/assets/catalogue.h"
#include "framework/assets/crc32.h"
#include "framework/core/settings.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/texture.h"
#include "platform/ui/look.h"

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
    if (!entry->IsAsset()) continue;
    auto bundle = platform::Bundle::open(file);
    ASSERT_TRUE(bundle) << file;
    bool isMovie = entry->name.ends_with(".usm");
    auto asset = isMovie ? bundle->all().front() : bundle->find(entry->name);
    ASSERT_TRUE(asset) << file;
    EXPECT_TRUE(!asset->is(".png") || asset->as<platform::Texture>()) << file;
    EXPECT_TRUE(!asset->is(".prefab") || asset->as<platform::Node>()) << file;
  }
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
      for (std::size_t at = 0; (at = text.find("\"img_", at)) != std::string::npos; ++named) {
        std::string name = text.substr(at + 1, text.find('"', at + 1) - at - 1);
        at += name.size();
        if (name.find('{') != std::string::npos) continue;  // names several, by a number
        EXPECT_NE(offered.find("\n" + name + ".png\t"), std::string::npos) << name << " in " << file.path();
      }
    }
  EXPECT_GT(named, 0);
}

}  // namespace
