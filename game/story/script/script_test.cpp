/*
 * Checks the parser on short texts and the script store on real files. The parser's results are
 * squeezed into one string so that a case fits on a line. The store works over several frames, so
 * its tests go through helpers that start a load or save and then run the loop until the store is
 * at rest.
 */
#include <gtest/gtest.h>

#include "framework/core/compressed_text.h"
#include "framework/core/thread_pool.h"
#include "game/story/script/script_manager.h"
#include "game/story/script/script_parser.h"
#include "platform/core/core.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/values/base64.h"
#include "platform/values/gzip.h"

using platform::Files;
using Vexa::Scenes::Drama::Script;
using Vexa::Scenes::Drama::ScriptManager;
using Vexa::Scenes::Drama::ScriptParser;

namespace {

// The words of each block, "a b|c", and where its tags lead.
std::string shape(const Script& script) {
  // An empty block shows as two bars in a row, but one at the very start leaves no mark, which is
  // why the empty text is checked by its number of blocks.
  std::string text;
  for (auto& block : script.sceneData) {
    if (!text.empty()) text += '|';
    for (auto& line : block) text += line[0] + '.';
  }
  for (auto& [tag, block] : script.sceneTagList) text += " " + tag + std::to_string(block);
  return text;
}

}  // namespace

TEST(ScriptParser, FindsBlocksAndTags) {
  // In the third case the doubled blank line makes block 1 empty, so t leads to 2, and the second
  // s doesn't move the first. In the last one END also drops the b of its open block.
  const std::pair<const char*, const char*> kCases[] = {
      {"a\tx\nb\n\nc", "a.b.|c."},
      {"a\r\n\r\nb\r\n", "a.|b."},
      {"tag\ts\na\n\n\nTAG\tt\nb\n\ntag\ts\nc", "a.||b.|c. s0 t2"},
      {"a\n\nb\nEND\nc", "a."},
  };
  for (auto [text, expected] : kCases) EXPECT_EQ(shape(ScriptParser::ParseTSV(text)), expected) << text;
  EXPECT_EQ(ScriptParser::ParseTSV("").scene_max(), 1);
  EXPECT_EQ(shape(ScriptParser::ParseCSV("tag,s\na,x\nend\n\n")), "a.end.|| s0");
  EXPECT_THROW(ScriptParser::ParseCSV("tag,s\ntag,s"), std::exception);

  auto line = ScriptParser::ParseTSV("text\tA1\t-1.5\t2x\t").sceneData[0][0];
  EXPECT_EQ(line.number(2), -1.5f);
  // Cell 3 has a letter after its digit, cell 4 is empty, -1.5 is no whole number, and cell 9
  // doesn't exist.
  EXPECT_FALSE(line.number(3) || line.number(4) || line.integer(2) || line.number(9));
  EXPECT_EQ(line[9], "");

  // A voice is found however its name is written.
  auto voices =
      ScriptParser::ParseTSV("Voice\tVoice_A1_01\tHello\tA1\nvoiceload\tSystemVoice/Title01").sceneData[0];
  EXPECT_EQ(voices[0][1] + " " + voices[0][2], "voice_a1_01 Hello");
  EXPECT_EQ(voices[1][1], "SystemVoice/title01");
}

class ScriptManagerTest : public testing::Test {
 protected:
  ScriptManagerTest() {
    platform::Node::create("pool")->add<QRVFW::Thread::ThreadPool>();
    platform::Loop::frame(0.1f);
  }
  ~ScriptManagerTest() override { platform::Loop::reset(); }
  static void settle() {
    // The limit turns a store that never comes to rest into a failed expectation instead of an
    // endless test.
    for (int i = 0; i < 1000 && ScriptManager::Get()->isRunning(); ++i) {
      platform::Outside::waitForWork(1);
      platform::Loop::frame(0.1f);
    }
  }
  static void save(int chapter, const std::string& json) {
    // save() takes the JSON zipped and then written as base64.
    ScriptManager::Get()->save(chapter, platform::toBase64(platform::gzip(json)));
    settle();
  }
  static void load(int chapter) {
    ScriptManager::Get()->load(chapter);
    settle();
  }

 private:
  platform::ScratchData data_;
};

TEST_F(ScriptManagerTest, KeepsTheChapterOnTheDevice) {
  auto store = ScriptManager::Get();
  load(7);
  EXPECT_EQ(store->status(), ScriptManager::STATUS::NO_DATA);
  EXPECT_FALSE(store->hash());

  // The first two entries share the key 1, 2, 3, so the later "b" has to win.
  save(7, R"({"chapter_id":7,"voice_file":"v","list":[{"type":1,"id":2,"index":3,"script":"a"},
              {"type":1,"id":2,"index":3,"script":"b"},{"type":2,"id":2,"index":3,"script":"c"}]})");
  ASSERT_TRUE(store->script(1, 2, 3));
  EXPECT_EQ(*store->script(1, 2, 3), "b");
  EXPECT_EQ(store->scripts(2), std::vector<std::string>{"c"});
  auto hash = store->hash();
  // No settle() is needed: empty data returns before anything is started.
  store->save(7, "");  // what the server sends when nothing has changed
  EXPECT_TRUE(store->script(1, 2, 3));

  // Loading another chapter empties the memory; without it load(7) would return at once and never
  // read the file.
  load(8);
  EXPECT_FALSE(store->script(1, 2, 3));
  load(7);
  EXPECT_TRUE(store->script(1, 2, 3));
  EXPECT_EQ(store->hash(), hash);
}

TEST_F(ScriptManagerTest, ForgetsWhatCantBeRead) {
  save(7, "no json");
  EXPECT_FALSE(ScriptManager::Get()->isRunning());
  // An empty hash, not a missing one: missing is what the store reports when nothing was ever
  // kept.
  EXPECT_EQ(ScriptManager::Get()->hash(), "");
  EXPECT_FALSE(Files::exists(CompressTextFileManager::convFilePath("chapter_script_7")));
}
