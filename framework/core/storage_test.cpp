/*
 * Checks that packed texts and named values survive being written to files and read back, and that
 * bad input ends in a recognisable result. The text tests run routines frame by frame and compare
 * one string made of text and digest. The value test closes and reopens the manager, so what it
 * reads must have come from the file.
 */
#include <gmock/gmock.h>

#include "framework/core/compressed_text.h"
#include "framework/core/save_data_manager.h"
#include "framework/core/thread_pool.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/values/base64.h"
#include "platform/values/digest.h"
#include "platform/values/gzip.h"

namespace {

using platform::Loop;
using platform::Node;

struct Story : platform::Component {};

struct CompressedTextTest : testing::Test {
  CompressedTextTest() {
    Node::create("pool")->add<QRVFW::Thread::ThreadPool>();
    Loop::frame(0.1f);
  }
  // The body runs before the members go, so the loop is reset while the scratch data still exists.
  ~CompressedTextTest() override { Loop::reset(); }

  // What the routine says: the text and the digest, "none" where there is none.
  std::string result;
  CompressTextFileManager::Loaded heard() {
    // Clears what an earlier routine reported, so each run is judged by its own answer.
    result.clear();
    return {owner.get(), [this](const std::string& text, const std::optional<std::string>& digest) {
              result += text + " " + digest.value_or("none");
            }};
  }
  std::string run(platform::Routine routine) {
    auto running = owner->startRoutine(std::move(routine));
    // The limit turns a routine that never ends into a failed comparison instead of a hanging
    // test.
    for (int i = 0; running && i < 1000; ++i) platform::Outside::waitForWork(1), Loop::frame(0.1f);
    return result;
  }
  platform::ScratchData data;
  platform::Ref<Story> owner = Node::create("story")->add<Story>();
};

TEST_F(CompressedTextTest, KeepsPackedTexts) {
  const std::string packed = platform::gzip(R"({"script":"潮"})");
  // The digest is taken over the packed bytes, not over the text that comes out of them.
  const std::string whole = R"({"script":"潮"} )" + platform::md5Text(packed);
  EXPECT_EQ(run(CompressTextFileManager::save("chapter_script_1", platform::toBase64(packed), heard())),
            whole);
  EXPECT_EQ(platform::Files::read(CompressTextFileManager::convFilePath("chapter_script_1")), packed);
  EXPECT_EQ(run(CompressTextFileManager::load("chapter_script_1", heard())), whole);

  // Started directly because run() would step frames, and the answer for a file that isn't there
  // has to come within the start itself.
  owner->startRoutine(CompressTextFileManager::load("chapter_script_2", heard()));
  EXPECT_EQ(result, " none") << "without waiting a frame";
  // A lone space means an empty text with an empty digest, unlike the "none" reported for a file
  // that was never saved.
  EXPECT_EQ(run(CompressTextFileManager::save("broken", "?", heard())), " ");
  EXPECT_FALSE(platform::Files::exists(CompressTextFileManager::convFilePath("broken")));
  // The first 20 bytes encode to valid Base64 but hold an incomplete gzip stream, so the failure
  // comes at unpacking.
  EXPECT_EQ(run(CompressTextFileManager::save("cut", platform::toBase64(packed.substr(0, 20)), heard())),
            " ");
  EXPECT_EQ(run(CompressTextFileManager::load("cut", heard())), " ");
  EXPECT_EQ(run(CompressTextFileManager::save("../outside", platform::toBase64(packed), heard())), " ");
  EXPECT_EQ(run(CompressTextFileManager::load("", heard())), " ");
}

struct Deck {
  FIELDS(name, cards)
  std::string name;
  std::vector<int> cards;
};

TEST(SaveDataManagerTest, KeepsItsValuesWhenTheAppRests) {
  platform::ScratchData data;
  auto open = [] { Node::create("save")->add<SaveDataManager>(); };
  open();
  SaveDataManager::Write(3, "level");
  SaveDataManager::Write(true, "gone");
  SaveDataManager::WriteObject(Deck{"港", {1, 2}}, "deck");
  Loop::pause(true);
  Loop::frame(0.1f);
  // Drops the manager and its map, so the next one starts from what the pause wrote.
  Loop::reset();

  open();
  EXPECT_EQ(SaveDataManager::Read<int>("level"), 3);
  EXPECT_EQ(SaveDataManager::Read<int>("none"), 0);
  EXPECT_THROW(SaveDataManager::Read<std::string>("level"), std::bad_cast);
  EXPECT_THAT(SaveDataManager::ReadObject<Deck>("deck")->cards, testing::ElementsAre(1, 2));
  EXPECT_FALSE(SaveDataManager::ReadObject<Deck>("none"));
  SaveDataManager::Delete("gone");
  // Removing the manager is the other way to save: the deletion above is still unsaved and must be
  // written as it goes.
  SaveDataManager::Instance()->node().remove();
  Loop::frame(0.1f);

  open();
  // A missing value reads as false, while the stored one was true, so this shows that the deletion
  // reached the file.
  EXPECT_FALSE(SaveDataManager::Read<bool>("gone"));
  EXPECT_EQ(SaveDataManager::Read<int>("level"), 3);
  Loop::reset();
}

}  // namespace
