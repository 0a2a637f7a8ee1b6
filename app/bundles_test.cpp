#include <gmock/gmock.h>

#include "framework/assets/catalogue.h"
#include "framework/assets/crc32.h"
#include "framework/core/settings.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/texture.h"

namespace {

using namespace QRVFW;

// What the content build has packed for the server is what its catalogue says.
TEST(BundlesTest, AllThatIsOfferedCanBeLoaded) {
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
    auto asset = bundle->find(entry->name);
    ASSERT_TRUE(asset) << file;
    EXPECT_TRUE(!asset->is(".png") || asset->as<platform::Texture>()) << file;
    EXPECT_TRUE(!asset->is(".prefab") || asset->as<platform::Node>()) << file;
  }
}

}  // namespace
