/*
 * Tests files, folders, preferences and save data against a real file system. The fixture's
 * restart() resets the Loop, which makes the preferences save and forget what they hold, so that
 * later reads come from disk. Failures are brought about for real: a limit on file size stands for
 * a full disk, a directory takes the place of a file, and a child process is killed while it
 * writes.
 */
#include "platform/files/files.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <fstream>

#include "platform/files/preferences.h"
#include "platform/files/save_data.h"
#include "platform/files/testing/scratch_data.h"

namespace platform {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::Optional;

struct FilesTest : testing::Test {
  ScratchData data;
  // Declared after `data`, so the path is asked for once that has been constructed.
  fs::path preferences = Folders::persistent() / "preferences";

  // As after a new start of the program.
  static void restart() { Loop::reset(); }
};

// For as long as it lives no file can grow beyond this size, as on a full disk.
class FullDisk {
 public:
  // The signal is ignored because its default action ends the process; ignored, it lets write fail
  // with EFBIG instead.
  explicit FullDisk(rlim_t size) : handler_(::signal(SIGXFSZ, SIG_IGN)) {
    ::getrlimit(RLIMIT_FSIZE, &before_);
    // Lowers the soft limit and keeps the hard one, so that the destructor may raise it again
    // without privileges.
    rlimit limit{size, before_.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~FullDisk() {
    ::setrlimit(RLIMIT_FSIZE, &before_);
    ::signal(SIGXFSZ, handler_);
  }

 private:
  rlimit before_{};
  void (*handler_)(int);
};

// Sorted, since a directory is listed in no particular order.
std::vector<std::string> namesIn(const fs::path& folder) {
  std::vector<std::string> names;
  for (auto& entry : fs::directory_iterator(folder)) names.push_back(entry.path().filename());
  std::ranges::sort(names);
  return names;
}

TEST_F(FilesTest, namesFromOutside) {
  for (const char* safe :
       {"Card.d", "assets/chara/a1.png", "..a/b..", ".AssetBundle/x", "汐音 1.png", "a//b"})
    EXPECT_TRUE(Files::isSafeName(safe)) << safe;
  for (std::string_view unsafe :
       {"", "/", "/etc/passwd", "..", "../a", "a/..", "a/../../b", "a\\..\\b", "a\nb", "a\x7f"})
    EXPECT_FALSE(Files::isSafeName(unsafe)) << unsafe;
  // The length is given because the literal would otherwise end at the zero byte and be checked as
  // "a", which passes.
  EXPECT_FALSE(Files::isSafeName(std::string_view("a\0b", 3)));
}

TEST_F(FilesTest, removesOnlyBelowTheDataFolder) {
  // Starts with the same text as the data folder, so a check by string prefix would take it for a
  // folder inside.
  fs::path outside = fs::path(Folders::data().string() + "_outside");
  // An error_code is false when there is no error, so ASSERT_FALSE means that the write succeeded.
  ASSERT_FALSE(Files::write(outside / "kept", "x"));
  ASSERT_FALSE(Files::write(Folders::cache() / "a/b/c", "x"));
  fs::create_directory_symlink(outside, Folders::cache() / "link");
  // Covers the data folder itself in several spellings, ways out through ".." or a link, and
  // relative paths. Each must give an error.
  for (const fs::path& refused :
       {fs::path(), fs::path("/"), Folders::data(), Folders::data() / "", Folders::data() / ".",
        Folders::data() / "cache/..", outside, outside / "kept", Folders::data() / "../x",
        Folders::cache() / "link/kept", fs::path("content")})
    EXPECT_TRUE(Files::remove(refused)) << refused;
  EXPECT_TRUE(Files::exists(outside / "kept"));

  // Removes the link and leaves its target, whose content is checked below.
  EXPECT_FALSE(Files::remove(Folders::cache() / "link"));
  EXPECT_FALSE(Files::remove(Folders::cache() / "never was"));
  EXPECT_FALSE(Files::remove(Folders::cache() / "a/"));
  EXPECT_TRUE(Files::exists(outside / "kept"));
  EXPECT_TRUE(fs::is_empty(Folders::cache()));
  // Lies beside the data folder, so the test removes it itself.
  fs::remove_all(outside);
}

TEST_F(FilesTest, aFullDiskKeepsTheOldFile) {
  fs::path file = Folders::persistent() / "file";
  ASSERT_FALSE(Files::write(file, "old"));
  Preferences::write("name", "old");
  ASSERT_TRUE(Preferences::flush());
  {
    FullDisk disk(1000);
    // The first write takes 1000 of the 5000 bytes, the next one fails with EFBIG. The bytes went
    // to the temporary file, so "old" is still there.
    EXPECT_EQ(Files::write(file, std::string(5000, 'x')), std::errc::file_too_large);
    Preferences::write("name", std::string(5000, 'x'));
    // The failed save leaves Store::failed_ set. That is why the flush after this block writes
    // again, although no value has changed since.
    EXPECT_FALSE(Preferences::flush());
  }
  EXPECT_THAT(Files::read(file), Optional(std::string("old")));
  // No ".new" file may be left over from the failed writes.
  EXPECT_THAT(namesIn(Folders::persistent()), ElementsAre("file", "preferences"));
  // What couldn't be written isn't forgotten.
  EXPECT_TRUE(Preferences::flush());
  restart();
  EXPECT_EQ(Preferences::read("name", "").size(), 5000u);
}

TEST_F(FilesTest, readsInTheBackground) {
  std::string bytes(300'000, 'x');
  ASSERT_FALSE(Files::write(Folders::cache() / "large", bytes));
  std::vector<std::optional<std::string>> read;
  auto keep =
      Callback<std::optional<std::string>&>::always([&](auto& bytes) { read.push_back(std::move(bytes)); });
  Files::readLater(Folders::cache() / "large", keep);
  // Both jobs go to the one files thread, so the results come in the order of asking: first the
  // bytes, then none for the missing file.
  Files::readLater(Folders::cache() / "missing", keep);
  while (Outside::workUnderWay() > 0) Outside::waitForWork(1);
  // The reading is over, but the callbacks wait for the next frame.
  EXPECT_TRUE(read.empty());
  Loop::frame(0);
  EXPECT_THAT(read, ElementsAre(Optional(bytes), std::nullopt));
}

TEST_F(FilesTest, preferencesKeepTheirTypes) {
  Preferences::write("count", -3);
  Preferences::write("volume", 0.1f);
  Preferences::write("whole", 2.f);
  Preferences::write("name", "汐音 \"\\\n= end");
  Preferences::write("gone", 1);
  Preferences::remove("gone");
  Loop::frame(0);  // is enough to have them written
  // Forgetting the values first waits for the write that the frame has put in the background, so
  // the reads below see the finished file.
  restart();
  EXPECT_EQ(Preferences::read("count", 0), -3);
  // Compared exactly: the stored form must give back the same float, not one close to it.
  EXPECT_EQ(Preferences::read("volume", 0.f), 0.1f);
  EXPECT_EQ(Preferences::read("whole", 0.f), 2.f);
  // 2.f must come back as a float even though it has no fraction; asked for as an int it counts as
  // absent, which gives the 7.
  EXPECT_EQ(Preferences::read("whole", 7), 7);  // of another type
  EXPECT_EQ(Preferences::read("name", ""), "汐音 \"\\\n= end");
  EXPECT_EQ(Preferences::read("gone", 5), 5);
  EXPECT_FALSE(Preferences::exists("gone"));
  struct stat status;
  ASSERT_EQ(::stat(preferences.c_str(), &status), 0);
  // The mask drops the bits for the file type and leaves the permissions: reading and writing for
  // the owner alone.
  EXPECT_EQ(status.st_mode & 0777, 0600u);

  Preferences::removeAll();
  restart();
  EXPECT_FALSE(Preferences::exists("name"));
}

TEST_F(FilesTest, aDamagedFileIsKeptAsideAndReadAsFarAsItGoes) {
  Preferences::write("a", 1);
  Preferences::write("b", "text");
  Preferences::write("c", 3);
  restart();
  std::string sound = Files::read(preferences).value();
  // Cuts "text" after its first letter, so the value of "b" is incomplete and "c" is lost with the
  // rest.
  std::string damaged = sound.substr(0, sound.find("ext"));
  // The store has forgotten its values at the restart, so the next read loads this damaged file.
  ASSERT_FALSE(Files::write(preferences, damaged));
  EXPECT_EQ(Preferences::read("a", 0), 1);
  EXPECT_FALSE(Preferences::exists("b"));
  EXPECT_THAT(Files::read(preferences.string() + ".damaged"), Optional(damaged));
  restart();
  EXPECT_EQ(Preferences::read("a", 0), 1);
}

TEST_F(FilesTest, whatCantBeReadOnceIsntLost) {
  Preferences::write("account", "汐音");
  Preferences::write("volume", 1);
  restart();
  fs::path aside = preferences.string() + ".aside";
  fs::rename(preferences, aside);
  // Opening a directory for reading works, but read fails with EISDIR, which is a different
  // failure from a missing file.
  fs::create_directory(preferences);  // can be opened, but not read
  EXPECT_FALSE(Preferences::areReadable());
  Preferences::write("volume", 2);
  EXPECT_FALSE(Preferences::flush());

  fs::remove(preferences);
  fs::rename(aside, preferences);
  // With the file back, the store loads it before it saves: "account" comes from the file, while
  // "volume" keeps the newer 2.
  EXPECT_TRUE(Preferences::flush());
  restart();
  EXPECT_EQ(Preferences::read("account", ""), "汐音");
  EXPECT_EQ(Preferences::read("volume", 0), 2);
}

TEST_F(FilesTest, theDataFolderServesOneRunAtATime) {
  EXPECT_TRUE(Folders::claimData());
  // A lock by flock belongs to the opened file, not to the process, so a second claim from the
  // same process is refused like one from another.
  EXPECT_FALSE(Folders::claimData());
}

TEST_F(FilesTest, saveData) {
  std::map<int, bool> toggles{{0, true}, {6, false}};
  // The strings hold commas, brackets and quotes, which would break a list whose items aren't
  // escaped.
  StoredValues any{{"n", StoredValue(5)}, {"list", StoredValue(std::vector<std::string>{"a,]", "\"}"})}};
  EXPECT_FALSE(SaveData::exists("DECK"));
  EXPECT_EQ(SaveData::load<int>("DECK"), std::nullopt);
  EXPECT_TRUE(SaveData::save("DECK", toggles));
  EXPECT_TRUE(SaveData::save("EMPTY", std::vector<int>()));

  SaveData::Writer writer("SAVE.dat");
  writer.write("DICT", any);
  writer.write("other", 2.5);
  EXPECT_TRUE(writer.commit());
  writer.remove("other");
  // The removal waits for commit, so the file still has "other" here.
  EXPECT_TRUE(SaveData::loadAll("SAVE.dat").contains("other"));
  EXPECT_TRUE(writer.commit());

  EXPECT_THAT((SaveData::load<std::map<int, bool>>("DECK")), Optional(toggles));
  EXPECT_EQ(SaveData::load<int>("DECK"), std::nullopt);
  // An empty list that was saved is different from none.
  EXPECT_THAT(SaveData::load<std::vector<int>>("EMPTY"), Optional(ElementsAre()));
  StoredValues tags = SaveData::loadAll("SAVE.dat");
  EXPECT_EQ(tags.size(), 1u);
  auto read = tags.at("DICT").get<StoredValues>().value();
  EXPECT_EQ(read, any);
  EXPECT_THAT(read.at("list").get<std::vector<std::string>>(), Optional(ElementsAre("a,]", "\"}")));
  SaveData::remove("DECK");
  EXPECT_FALSE(SaveData::exists("DECK"));
}

// The other half of the next test, in a process of its own.
TEST(Preferences, DISABLED_writeUntilKilled) {
  Folders::setData(::getenv("TALVINN_TEST_DATA"));
  // Goes on from the count on disk, so that each round of the parent can expect a higher one.
  for (int count = Preferences::read("count", 0) + 1;; ++count) {
    Preferences::write("count", count);
    // The text follows from the count, which lets the parent see whether both come from the same
    // save. For 98 it is 98 % 97 * 1000 = 1000 letters and then "98".
    Preferences::write("text",
                       std::string(static_cast<std::size_t>(count % 97 * 1000), 'a') + std::to_string(count));
    if (!Preferences::flush()) std::abort();
  }
}

TEST_F(FilesTest, preferencesSurviveAKilledProcess) {
  ::setenv("TALVINN_TEST_DATA", Folders::data().c_str(), 1);
  int last = 0;
  // The wait before the kill grows from 1000 µs in round 0 to 1000 + 731 * 7 = 6117 µs in round 7,
  // so the kills meet the writer at different moments.
  for (int round = 0; round < 8; ++round) {
    const char* words[] = {"child", "--gtest_filter=*writeUntilKilled", "--gtest_also_run_disabled_tests",
                           nullptr};
    std::string before = Files::read(preferences).value_or("");
    pid_t child = 0;
    // Starts this same test program again, with the filter that picks the writing half.
    ASSERT_EQ(::posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(words), environ),
              0);
    // Waits until the child has saved at least once, for at most 5000 * 2 ms, about 10 seconds.
    for (int tries = 0; tries < 5000 && Files::read(preferences).value_or("") == before; ++tries)
      ::usleep(2000);
    ::usleep(static_cast<useconds_t>(1000 + 731 * round));
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);

    // Drops what this process remembers from the round before, so the count is read from the
    // child's file.
    restart();
    int count = Preferences::read("count", 0);
    EXPECT_GT(count, last);
    EXPECT_EQ(Preferences::read("text", ""),
              std::string(static_cast<std::size_t>(count % 97 * 1000), 'a') + std::to_string(count));
    // A kill in the middle of a write must not leave a file that reads as damaged.
    EXPECT_FALSE(Files::exists(preferences.string() + ".damaged"));
    last = count;
  }
}

}  // namespace
}  // namespace platform
