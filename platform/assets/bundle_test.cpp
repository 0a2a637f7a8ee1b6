/*
 * Tests bundles from packing to release: references between them, reading in the background,
 * letting go of unused pictures, and refusing damaged files. Most bundles are packed in memory,
 * one is written to the scratch data folder. The tests run Loop::frame() by hand, because ended
 * templates, posted answers and the release of pictures wait for the loop.
 */
#include "platform/assets/bundle.h"

#include <gmock/gmock.h>

#include "platform/animation/controller.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/render/bitmap.h"
#include "platform/render/texture.h"
#include "platform/ui/image.h"
#include "platform/ui/sprite.h"

namespace platform {

// Its fields are filled from the attributes of the same names in the stage template below.
struct Stage : Component {
  FIELDS(door, self)
  Ref<Node> door, self;
};

}  // namespace platform
KNOWN(platform::Stage)

namespace platform {
namespace {

// The width is what tells one picture from another in the tests.
std::string picture(int width) {
  auto png = Bitmap(width, 2, {1, 0, 0, 1}).encode();
  return {png.begin(), png.end()};
}

// The bundle is open only as long as the result is held, since its destructor closes it.
std::shared_ptr<Bundle> open(const std::vector<std::pair<std::string, std::string>>& files) {
  return Bundle::read(BundleFile::pack(files), "test");
}

class BundleTest : public testing::Test {
 protected:
  ~BundleTest() override { Loop::reset(); }
  ScratchData data;
};

TEST_F(BundleTest, BundlesReferToOneAnother) {
  // The one that needs the others comes first.
  auto stage = open({{"stage.prefab", R"(<node name="stage" width="10" height="10">
      <Stage door="template:door" self="template:stage.prefab"/><Image sprite="hat.png"/></node>)"}});
  // The reference says just "door", so it has to fit the name without folder and extension.
  auto door = open({{"Models/door.prefab", R"(<node name="door"><node name="handle"/></node>)"}});
  auto hat = open({{"hat.png", picture(7)},
                   {"hat.controller", R"(<animator><layer><state name="tip"/></layer></animator>)"}});
  // The template is read only here, when all three bundles are open. The capitals check that case
  // doesn't matter.
  auto original = stage->load<Node>("STAGE");
  auto made = Node::copy(original);
  EXPECT_TRUE(made->component<Stage>()->door->find("handle"));
  // In a copy, a reference to the template itself has to lead to the copy, not to the original.
  EXPECT_EQ(made->component<Stage>()->self, made);
  auto texture = hat->load<Texture>("hat");
  EXPECT_EQ(texture->width(), 7);
  EXPECT_EQ(made->component<Image>()->sprite()->texture(), texture);
  EXPECT_TRUE(AnimatorController::get("hat")->layer[0].find("tip"));
  // The controller is left out by its extension.
  EXPECT_EQ(hat->loadAll<Texture>().size(), 1u);

  door->close(true);
  stage->close(false);
  // Templates of a bundle closed with its assets end with the frame, so the reference to the door
  // is empty only after this.
  Loop::frame(0.1f);
  EXPECT_FALSE(made->component<Stage>()->door);
  hat->close(true);  // what is shown stays
  EXPECT_EQ(made->component<Image>()->sprite()->texture(), texture);
  EXPECT_FALSE(AnimatorController::get("hat"));
}

TEST_F(BundleTest, OpensAndReadsInTheBackground) {
  auto file = Folders::data() / "a";
  std::string bytes = BundleFile::pack({{"a.png", picture(3)}, {"b.txt", "text"}, {"c.png", "damaged"}});
  ASSERT_FALSE(Files::write(file, bytes));
  // The last one expects a checksum of 1, which the file doesn't have.
  auto opening = Bundle::openLater(file), missing = Bundle::openLater(Folders::data() / "missing"),
       wrong = Bundle::openLater(file, 1);
  // Gives up after 100 rounds instead of hanging. Each round waits for background work, then runs
  // a frame in which the answers arrive.
  auto until = [](auto done) {
    for (int i = 0; i < 100 && !done(); ++i) Outside::waitForWork(1), Loop::frame(0.1f);
    ASSERT_TRUE(done());
  };
  until([&] { return opening->done && missing->done && wrong->done; });
  EXPECT_FALSE(missing->bundle || wrong->bundle);
  AssetRequest request(opening->bundle->all());
  // Two pictures are still waiting, as no frame has run since the request was made.
  EXPECT_FALSE(request.isDone());
  EXPECT_EQ(request.asset(), nullptr);
  until([&] { return request.isDone(); });
  EXPECT_TRUE(request.asset()->hasRead<Texture>());
  EXPECT_EQ(request.allAssets()[1]->bytes(), "text");
  // The damaged picture doesn't hold up the request; it just gives null.
  EXPECT_EQ(request.allAssets()[2]->as<Texture>(), nullptr);
}

TEST_F(BundleTest, UnusedAssetsGoAfterTheFrame) {
  UnusedAssets::release();
  // The release is posted, so it can't be over before a frame has run.
  EXPECT_FALSE(UnusedAssets::isReleased());
  Loop::frame(0.1f);
  EXPECT_TRUE(UnusedAssets::isReleased());
}

TEST_F(BundleTest, PicturesThatNobodyHoldsRestAndGo) {
  auto bundle =
      Bundle::read(BundleFile::pack({{"seen.png", picture(3)}, {"gone.png", picture(5)}}), "bundle");
  auto seen = bundle->load<Sprite>("seen");
  // Weak pointers, so that the test doesn't count as a holder. Only the sprite in seen keeps its
  // texture.
  std::weak_ptr<Texture> gone = bundle->load<Sprite>("gone")->texture(), kept = seen->texture();
  auto pass = [](int seconds) {
    for (int i = 0; i < seconds; ++i) Loop::frame(1);
  };
  // 8 seconds are less than the 10 a picture has to rest. The 12 after that make 20, enough for
  // the rest and the 5 seconds between two passes.
  pass(8);
  EXPECT_FALSE(gone.expired());
  pass(12);
  EXPECT_TRUE(gone.expired());
  EXPECT_FALSE(kept.expired());
  // Asked for again, the released picture is read from the bundle once more.
  EXPECT_EQ(bundle->load<Texture>("gone")->width(), 5);
  EXPECT_EQ(bundle->load<Texture>("seen"), kept.lock());
}

TEST_F(BundleTest, DamagedFilesAreRefused) {
  std::string whole = BundleFile::pack({{"a b.txt", "text"}});
  EXPECT_TRUE(BundleFile::read(whole));
  // In order: nothing at all, a list that breaks off, a file one byte short, a wrong mark, a size
  // beyond 64 bits, and a negative size.
  for (auto& damaged :
       {std::string(), whole.substr(0, 12), whole.substr(0, whole.size() - 1), "x" + whole,
        std::string("bundle 1\na.txt 99999999999999999999\n\n"), std::string("bundle 1\na.txt -1\n\n")})
    EXPECT_FALSE(BundleFile::read(damaged)) << damaged;
}

}  // namespace
}  // namespace platform
