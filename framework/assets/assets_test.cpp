/*
 * Runs the asset manager against a local TLS server and a scratch folder, and checks what is
 * fetched, stored, loaded, reported and released. A test offers files, which also writes the
 * catalogue, then reads that catalogue, and only then asks for entries by name. Nothing moves on
 * by itself: frames() and untilDone() turn the main loop, and the callbacks fill `loaded`,
 * `errors` and `finished` for the test to compare. The server's threads share the maps of files
 * and counts with the test. The last two tests need no device and check the catalogue reader and
 * the checksum alone.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "framework/assets/crc32.h"
#include "framework/assets/manager.h"
#include "framework/assets/packs.h"
#include "framework/assets/proxy_manager.h"
#include "framework/assets/utility.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/net/testing/tls_server.h"
#include "platform/values/squeeze.h"

namespace QRVFW::Ab {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using State = Data::State;

// A bundle with a single file in it, named like its catalogue entry.
std::string bundle(const std::string& name, const std::string& text) {
  return platform::BundleFile::pack({{name, text}});
}

// A device, and a server that offers a few files and can be told to fail.
class AssetsTest : public testing::Test {
 protected:
  struct Line {
    // `needs` holds positions in the offered list, counted from 0 and separated by commas.
    std::string name, bytes, needs = {};
    bool raw = false, save = true;
    std::string hash = {};  // of the bytes, unless another one is given
    std::string category = "art", tags = "first,all";
  };

  AssetsTest() {
    // Versions 7 and 8 are both answered, so a test can move to a newer one. The rest of the path
    // is the key into `files`, `cuts` and `served`.
    server.http.Get("/Android/[78]/ja/(.*)", [this](const httplib::Request& asked, httplib::Response& reply) {
      std::lock_guard lock(mutex);
      std::string name = asked.matches[1];
      ++served[name];
      auto file = files.find(name);
      if (file == files.end()) return void(reply.status = 404);
      // A count of 4 spoils the next four answers, and the fifth is whole.
      if (cuts[name]-- <= 0) return reply.set_content(file->second, "application/octet-stream");
      // The connection stands still or ends in the middle.
      reply.set_content_provider(
          file->second.size(), "application/octet-stream",
          [this, bytes = file->second](std::size_t at, std::size_t, httplib::DataSink& sink) {
            // The first half goes out at once. The next call comes with `at` above 0, waits for as
            // long as `stalls` is set and then returns false, which ends the answer short of its
            // announced length.
            if (at == 0) return sink.write(bytes.data(), bytes.size() / 2);
            while (stalls) std::this_thread::sleep_for(std::chrono::milliseconds(5));
            return false;
          });
    });
    server.start();
    switchOn();
  }
  // This runs before the members are destroyed; the callbacks given to the manager point into this
  // object.
  ~AssetsTest() override { platform::Loop::reset(); }

  // Starts the game anew on the same device.
  void switchOn() {
    // Stored files and the server's offers outlast this. `loaded` isn't emptied either; take()
    // does that.
    platform::Loop::reset();
    finished = 0;
    errors.clear();
    manager = platform::Node::create("assets")->add<Manager>();
    manager->downloadParallelNum = 3;
    Manager::Initialize(server.url("/"), "7", Language::ja);
    auto note = [this](auto& place, const Entry& entry, const Exception& error) {
      // An error may come without an entry, and then the place stands for the name. Without the
      // first 19 characters of its text a record reads like "slow.png [code:Timeout] timeout".
      errors.push_back((entry ? entry->name : place) + " " + error.ToString().substr(19));
    };
    Manager::AddLoadErrorListener({manager.get(), note});
    Manager::AddFailedWriteListener({manager.get(), note});
    Manager::AddLoadFinishedListener({manager.get(), [this] { ++finished; }});
  }

  // Writes a catalogue with the version on top, one line of tab-separated fields for each file,
  // and the end mark. The catalogue is replaced as a whole, while files offered earlier can still
  // be fetched.
  void offer(const std::vector<Line>& lines) {
    std::string list = "7\n";
    std::lock_guard lock(mutex);
    for (auto& line : lines) {
      files["assets/" + line.name] = line.bytes;
      list += line.name + (line.save ? "\t1\t" : "\t0\t") + (line.raw ? "Raw" : "Asset") + "\t" +
              line.category + "\t" + line.tags + "\t" + std::to_string(line.bytes.size()) + "\t" +
              (line.hash.empty() ? CRC32::GetHashString(line.bytes) : line.hash) + "\t" + line.needs + "\n";
    }
    files["ab_list.txt"] = list + "[EOF]\n";
  }

  // Waits up to 0.05 s for work from other threads before each frame, and tells the game that 0.05
  // s have passed: frames(20) is one second of game time.
  static void frames(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(0.05);
      platform::Loop::frame(0.05f);
    }
  }
  // Gives up after 400 frames, 20 s of game time. The ASSERT leaves only this function, so the
  // calling test goes on after a failure.
  static void untilDone() {
    for (int i = 0; i < 400 && !Manager::IsDone(); ++i) frames(1);
    ASSERT_TRUE(Manager::IsDone());
  }
  // "" when the catalogue was read.
  std::string readCatalogue(bool redownload = true) {
    std::string error;
    int completed = 0;
    // Both callbacks hold locals by reference, so they have to be called before this returns;
    // untilDone() sees to that. The completed callback is expected exactly once, after a failure
    // too.
    Manager::LoadInitializeData(
        redownload, false, {manager.get(), [&] { ++completed; }},
        {manager.get(), [&](auto&, const Exception& e) { error = e.ToString().substr(19); }});
    untilDone();
    EXPECT_EQ(completed, 1);
    return error;
  }
  // Records whose callback is called.
  Completed done() {
    return {manager.get(), [this](const Entry& entry) { loaded.push_back(entry->name); }};
  }
  // Empties the record, so each check sees only what was called since the last one.
  std::vector<std::string> take() { return std::exchange(loaded, {}); }
  // Sets the count back to 0 as well, so it gives the requests since the last question. Some tests
  // call it for that alone.
  int timesServed(const std::string& name) {
    std::lock_guard lock(mutex);
    return std::exchange(served["assets/" + name], 0);
  }
  static std::filesystem::path fileOf(const std::string& name) {
    return Manager::AssetPath() + "assets/" + name;
  }

  platform::ScratchData data;
  std::mutex mutex;  // guards what the server's threads see
  std::map<std::string, std::string> files;
  std::map<std::string, int> cuts, served;
  std::atomic<bool> stalls = false;
  // Declared after the maps, the mutex and `stalls`, and so destroyed before them: its handlers
  // use them all.
  platform::TlsServer server;
  platform::Ref<Manager> manager;
  std::vector<std::string> errors, loaded;
  int finished = 0;
};

TEST_F(AssetsTest, BundlesAreDownloadedOnceAndReleasedWithTheirLastLoad) {
  offer({{"stage.prefab", bundle("stage.prefab", R"(<node name="stage"><node name="curtain"/></node>)")},
         {"notes.txt", bundle("notes.txt", "la la")},
         {"play.prefab", bundle("play.prefab", R"(<node name="play"/>)"), "0,1,9"},
         {"song.acb", "cue 1", "", true},
         {"news.txt", "today", "", true, false}});
  ASSERT_EQ(readCatalogue(), "");
  Entry stage = Manager::GetData("stage.prefab"), play = Manager::GetData("play.prefab");
  // play.prefab needs positions 0, 1 and 9. With five files offered there is no 9, and it is
  // passed over. That leaves three entries in total, while `datas` names only play.prefab, because
  // it brings stage.prefab along.
  auto plan = Utility::GetDownloadInfo(std::vector<std::string>{"play.prefab", "stage.prefab"});
  EXPECT_THAT(plan.datas, ElementsAre(play));
  EXPECT_EQ(plan.totalDatas.size(), 3u);

  auto loader = Manager::Load(play, done());
  EXPECT_EQ(Manager::Load(stage, done()), loader);  // they go together
  Manager::Download(Manager::GetData("song.acb"), done());
  Manager::Load(Manager::GetData("news.txt"), done());
  untilDone();
  EXPECT_THAT(take(), testing::UnorderedElementsAre("play.prefab", "stage.prefab", "song.acb", "news.txt"));
  EXPECT_EQ(finished, 2);  // the catalogue and this batch
  // Loaded only because play.prefab needs it, which is why its name was not among the callbacks.
  EXPECT_TRUE(Manager::GetData("notes.txt")->IsLoaded());
  EXPECT_TRUE(Manager::GetData("song.acb")->IsExists());
  // Offered with `save` off, so its bytes are kept in memory and no file is written.
  EXPECT_EQ(*Manager::LoadBinary("news.txt"), "today");
  EXPECT_FALSE(std::filesystem::exists(fileOf("news.txt")));
  auto original = Manager::LoadAsset<platform::Node>("stage.prefab");
  EXPECT_TRUE(platform::Node::copy(original)->find("curtain"));
  Manager::LoadScene("stage.prefab", Manager::SceneMode::Single);
  Manager::LoadSceneAsync("play.prefab", Manager::SceneMode::Single);
  frames(2);
  EXPECT_TRUE(platform::Node::any("play"));
  EXPECT_FALSE(platform::Node::any("stage"));

  // stage.prefab is held twice, by its own load and by that of play.prefab, so one Unload leaves
  // it loaded. Retain then adds a hold on play.prefab and its needs, the next Unload takes it
  // back, and the last one lets both go. The file stays on the device, and the asset itself is
  // gone one frame later.
  Manager::Unload(stage, true);
  EXPECT_TRUE(stage->IsLoaded());
  EXPECT_TRUE(original);
  Manager::Retain(play);  // with what it needs
  Manager::Unload(play, true);
  EXPECT_TRUE(play->IsLoaded() && stage->IsLoaded());
  Manager::Unload(play, true);
  EXPECT_TRUE(stage->IsExists());
  frames(1);
  EXPECT_FALSE(original);

  // The next start neither downloads nor hashes again.
  Manager::SaveHashFile();
  for (auto& name : {"stage.prefab", "song.acb", "news.txt"}) timesServed(name);
  switchOn();
  // With false the stored catalogue is used. The counts were set to 0 just before the restart, so
  // the sum below covers this run alone.
  ASSERT_EQ(readCatalogue(false), "");
  Manager::Load(Manager::GetData("stage.prefab"), done(), true);
  Manager::Download(Manager::GetData("song.acb"), done());
  untilDone();
  EXPECT_THAT(take(), testing::UnorderedElementsAre("stage.prefab", "song.acb"));
  EXPECT_EQ(timesServed("stage.prefab") + timesServed("song.acb"), 0);
}

TEST_F(AssetsTest, APackBringsWhatTheDeviceLacks) {
  std::string song(5000, 's'), tune(5000, 't'), lost(5000, 'l');
  // lost.awb has other bytes in the pack than the catalogue promises, so unpacking must not store
  // it.
  auto pack = platform::squeeze(
      platform::BundleFile::pack({{"song.awb", song}, {"tune.awb", tune}, {"lost.awb", "damaged"}}));
  auto inPack = [](const char* name, const std::string& bytes) {
    // An entry belongs to a pack by carrying the pack's name as a tag; else.awb lacks it.
    return Line{.name = name, .bytes = bytes, .raw = true, .tags = "first,start.pack"};
  };
  offer({inPack("song.awb", song),
         inPack("tune.awb", tune),
         inPack("lost.awb", lost),
         {.name = "else.awb", .bytes = song, .raw = true},
         {.name = "start.pack", .bytes = pack, .raw = true, .save = false, .category = "pack", .tags = ""}});
  ASSERT_EQ(readCatalogue(), "");
  Entries rest, all = Manager::GetDataTag({"first"});
  ASSERT_EQ(all.size(), 4u);
  // For a single entry no pack is chosen and the entry lands in `rest`. For all four the pack is
  // chosen, and only else.awb is left to be fetched by itself.
  EXPECT_THAT(Packs::ThatBring({all[0]}, &rest), IsEmpty());
  EXPECT_THAT(rest, ElementsAre(all[0]));
  Entries packs = Packs::ThatBring(all, &rest);
  ASSERT_EQ(packs.size(), 1u);
  EXPECT_THAT(rest, ElementsAre(all[3]));

  Manager::Load(packs[0], {manager.get(), [&](const Entry& loaded) {
                             // The pack isn't saved, so it is unpacked from the bytes in memory,
                             // inside the callback that hands them over.
                             Packs::Unpack(loaded->bytes, loaded, {manager.get(), [&] { ++finished; }});
                           }});
  for (int before = finished; finished < before + 2;) frames(1);  // that, and the loader
  // The same checks run twice, first right after unpacking and then after a new start, which shows
  // that the unpacked files are known again.
  for (bool isNewStart : {false, true}) {
    EXPECT_TRUE(Manager::Exists("song.awb") && Manager::Exists("tune.awb"));
    EXPECT_FALSE(Manager::Exists("lost.awb"));
    if (isNewStart) break;
    switchOn();
    ASSERT_EQ(readCatalogue(), "");
  }
  EXPECT_EQ(platform::Files::read(fileOf("tune.awb")), tune);
  EXPECT_EQ(timesServed("tune.awb") + timesServed("song.awb"), 0);
}

TEST_F(AssetsTest, FailedDownloadsAreTriedAgainThenReportedOnce) {
  std::string large(300000, 'x');
  offer({{"cut.png", large, "", true},
         {"lost.png", large, "", true},
         {"wrong.png", large, "", true, true, "ABC"}});
  ASSERT_EQ(readCatalogue(), "");
  // Four broken answers and a whole one make five requests, the full number of tries, so this
  // still succeeds and reports no error.
  cuts["assets/cut.png"] = 4;
  Manager::Download(Manager::GetData("cut.png"), done());
  untilDone();
  EXPECT_THAT(take(), ElementsAre("cut.png"));
  EXPECT_THAT(errors, IsEmpty());
  EXPECT_EQ(timesServed("cut.png"), 5);
  // The exact size shows that the halves from the broken tries were not added to the whole.
  EXPECT_EQ(platform::Files::size(fileOf("cut.png")), 300000);

  files.erase("assets/lost.png");
  // lost.png is now answered with 404, and wrong.png arrives whole but can't match the hash ABC.
  // Each is asked for five times and reported once.
  for (auto& [name, code] : {std::pair{"lost.png", "Unknown"}, {"wrong.png", "Hash"}}) {
    errors.clear();
    Manager::Download(Manager::GetData(name), done());
    untilDone();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_THAT(errors[0], testing::StartsWith(std::string(name) + " [code:" + code + "]"));
    EXPECT_EQ(timesServed(name), 5);
    EXPECT_TRUE(Manager::GetData(name)->IsNeedDownload());
  }
  EXPECT_THAT(take(), IsEmpty());
  // Nothing half is left behind.
  auto left = std::filesystem::directory_iterator(fileOf(""));
  // The one file left is cut.png.
  EXPECT_EQ(std::distance(begin(left), end(left)), 1);
}

TEST_F(AssetsTest, ADownloadThatStandsStillIsGivenUp) {
  manager->downloadTimeout = 0.3f;
  // This counts all tries, not the extra ones: 2 gives two requests.
  manager->downloadRetryNum = 2;
  offer({{"slow.png", std::string(300000, 'x'), "", true}});
  ASSERT_EQ(readCatalogue(), "");
  cuts["assets/slow.png"] = 2;
  stalls = true;
  Manager::Download(Manager::GetData("slow.png"), done());
  untilDone();
  // Lets go of the server's threads that still wait in the middle of an answer.
  stalls = false;
  EXPECT_THAT(errors, ElementsAre("slow.png [code:Timeout] timeout"));
  EXPECT_EQ(timesServed("slow.png"), 2);
}

TEST_F(AssetsTest, AFullDiskEndsTheDownloadAtOnce) {
  offer({{"large.usm", std::string(400000, 'x'), "", true}});
  ASSERT_EQ(readCatalogue(), "");
  // A file size limit plays the full disk. Writing past it raises SIGXFSZ, which would end the
  // process; ignored, it makes the write fail with an error instead.
  auto before = std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // Only the soft limit drops to 100000 bytes, a quarter of the file. The hard limit stays, so the
  // usual value can be set again.
  rlimit full{100000, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  Manager::Download(Manager::GetData("large.usm"), done());
  untilDone();
  setrlimit(RLIMIT_FSIZE, &usual);
  std::signal(SIGXFSZ, before);
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], testing::StartsWith("large.usm [code:FileIO]"));
  // Unlike a broken transfer, a failed write isn't tried again, and the part already written is
  // removed.
  EXPECT_EQ(timesServed("large.usm"), 1);
  EXPECT_TRUE(std::filesystem::is_empty(fileOf("")));

  // With the limit lifted the same entry can be downloaded, so the failure has left nothing that
  // blocks it.
  Manager::Download(Manager::GetData("large.usm"), done());
  untilDone();
  EXPECT_THAT(take(), ElementsAre("large.usm"));
}

TEST_F(AssetsTest, DamagedFilesAreFetchedAnew) {
  offer({{"a.txt", bundle("a.txt", "whole"), ""}, {"b.txt", "whole", "", true}});
  ASSERT_EQ(readCatalogue(), "");
  Manager::Download(Manager::DataList(), done());
  untilDone();
  take();
  // Damage that shows in the size is seen at the next start, any other when the file is read.
  std::ofstream(fileOf("a.txt"), std::ios::in | std::ios::out).seekp(-2, std::ios::end) << "##";
  std::ofstream(fileOf("b.txt")) << "who";
  Manager::Clear();
  ASSERT_EQ(readCatalogue(false), "");
  EXPECT_FALSE(Manager::Exists("b.txt"));
  Entry a = Manager::GetData("a.txt");
  ASSERT_TRUE(Manager::Exists(a));
  // The damage in a.txt shows only now: one error and no callback. The next Load fetches it anew.
  Manager::Load(a, done());
  untilDone();
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_EQ(errors.size(), 1u);
  Manager::Load(Manager::DataList(), done());
  untilDone();
  EXPECT_THAT(take(), testing::UnorderedElementsAre("a.txt", "b.txt"));
  EXPECT_EQ(Manager::LoadAsset(a)->bytes(), "whole");
}

TEST_F(AssetsTest, TwoLoadersShareOneTransfer) {
  offer({{"a.txt", bundle("a.txt", std::string(500000, 'a'))}, {"b.txt", bundle("b.txt", "b")}});
  ASSERT_EQ(readCatalogue(), "");
  Entry a = Manager::GetData("a.txt");
  // The first answer stops halfway and stays open, which holds the transfer in flight while the
  // second loader joins.
  cuts["assets/a.txt"] = 1;
  stalls = true;
  auto first = Manager::Download(a, done());
  while (timesServed("a.txt") == 0) frames(1);
  auto second = Manager::Load(Entries{a, Manager::GetData("b.txt")}, done());
  EXPECT_NE(first, second);
  frames(2);
  EXPECT_TRUE(a->IsDownloading());
  // The loop above has already taken the first request off the count, so 0 means that the second
  // loader made no request of its own.
  EXPECT_EQ(timesServed("a.txt"), 0);
  Manager::Exit(first);  // the second one goes on alone
  untilDone();
  stalls = false;
  EXPECT_THAT(take(), testing::UnorderedElementsAre("a.txt", "b.txt"));
  EXPECT_TRUE(a->IsLoaded());
  // The only cut is used up, so a single further request brings the file whole.
  EXPECT_EQ(timesServed("a.txt"), 1);

  Manager::Download(a, done());  // leaves it loaded
  untilDone();
  EXPECT_THAT(take(), ElementsAre("a.txt"));
  EXPECT_TRUE(a->IsLoaded());
}

TEST_F(AssetsTest, NothingIsCalledAfterAnExit) {
  // One file is large, the other has no bytes at all and lies in a folder of its own.
  offer({{"a.txt", std::string(500000, 'a'), "", true}, {"folder/empty.txt", "", "", true}});
  ASSERT_EQ(readCatalogue(), "");
  // Leaves after 0, 1 and 2 frames, to meet the downloads at different stages. The take() before
  // Exit drops what was rightly called until then.
  for (int wait : {0, 1, 2}) {
    Manager::Download(Manager::DataList(), done());
    frames(wait);
    take();
    Manager::Exit();
    untilDone();
    EXPECT_THAT(take(), IsEmpty());
  }
  // What is asked for right after it is not given up with the rest.
  Manager::Download(Manager::GetData("a.txt"), done());
  Manager::Exit();
  Manager::Download(Manager::DataList(), done());
  untilDone();
  // Two callbacks, not three: the first request for a.txt was given up, and both entries of the
  // later one arrive.
  EXPECT_THAT(take(), testing::SizeIs(2));
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(AssetsTest, ANewCatalogueBringsKnownEntriesUpToDate) {
  offer({{"a.txt", "old", "", true, true, "none"}, {"b.txt", "b", "", true}});
  ASSERT_EQ(readCatalogue(), "");
  Manager::Download(Manager::DataList());
  untilDone();
  Entry a = Manager::GetData("a.txt");
  // "none" is no hexadecimal number, so the entry has no hash to check against.
  EXPECT_FALSE(a->isHashCheck);
  offer({{"c.txt", "c", "", true}, {"b.txt", "b", "", true}, {"a.txt", bundle("a.txt", "new"), "0,1"}});
  ASSERT_EQ(readCatalogue(), "");
  // The entry is the same object as before, so what the game already holds sees the new values.
  EXPECT_EQ(Manager::GetData("a.txt"), a);
  EXPECT_TRUE(a->isHashCheck && a->IsAsset());
  // Needs follow the positions in the new list, where 0 is c.txt and 1 is b.txt.
  EXPECT_THAT(Manager::GetDependencyData(a),
              ElementsAre(Manager::GetData("c.txt"), Manager::GetData("b.txt")));
  // The stored a.txt no longer fits its entry, while b.txt is unchanged and needn't be fetched
  // again.
  EXPECT_FALSE(Manager::Exists(a));
  EXPECT_TRUE(Manager::Exists("b.txt"));
  Manager::Load(a, done());
  untilDone();
  EXPECT_EQ(Manager::LoadAsset(a)->bytes(), "new");
}

TEST_F(AssetsTest, OnlyWholeCataloguesOfTheRightVersionAreTaken) {
  // The list has to end with the mark and a line break, with nothing after it in that line, and
  // names may not lead out of the folder or hold a backslash. The last case passes with a byte
  // order mark and mixed line ends, and counts one entry because reading stops at the first mark.
  struct Case {
    std::string text, error;
  } cases[] = {
      {"7\na\t1\n", "[code:Parse] "},
      {"7\na\t1\n[EOF]", "[code:Parse] "},
      {"7\na\t1\n[EOF]\n ", "[code:Parse] "},
      {"8\na\t1\n[EOF]\n", "[code:Version] "},
      {"7\na\t1\n../hash_file.txt\t1\n[EOF]\n", "[code:Parse] "},
      {"7\na\t1\n/etc/passwd\t1\n[EOF]\n", "[code:Parse] "},
      {"7\na\t1\nx\\y\t1\n[EOF]\n", "[code:Parse] "},
      {"\xEF\xBB\xBF"
       "7\r\na\t1\r[EOF]\r\nb\t1\n[EOF]\r\n",
       ""},
  };
  for (auto& [text, error] : cases) {
    files["ab_list.txt"] = text;
    EXPECT_EQ(readCatalogue(), error) << text;
    EXPECT_EQ(Manager::DataMax(), error.empty() ? 1 : 0) << text;
  }
  // Nor is one taken that can't be stored.
  std::filesystem::remove_all(Manager::AssetPath());
  // A folder that isn't empty stands where the list should be written, so it can't be stored.
  std::filesystem::create_directories(Manager::AssetPath() + LIST_FILENAME + "/in the way");
  EXPECT_THAT(readCatalogue(), testing::StartsWith("[code:FileIO]"));
  std::filesystem::remove_all(Manager::AssetPath());
  EXPECT_EQ(readCatalogue(), "");

  // A stored one that has become outdated is replaced.
  files["ab_list.txt"] = "8\nb\t1\n[EOF]\n";
  Manager::Clear();
  Manager::Initialize(server.url("/"), "8", Language::ja);
  // False asks for the stored catalogue, but that one is of version 7, so the new one is fetched
  // all the same.
  EXPECT_EQ(readCatalogue(false), "");
  EXPECT_TRUE(Manager::GetData("b"));
}

TEST_F(AssetsTest, ProxiesShareOneLoad) {
  std::vector<Line> lines;
  for (char name = 'a'; name <= 'e'; ++name)
    lines.push_back({std::string(1, name), bundle(std::string(1, name), "text")});
  offer(lines);
  ASSERT_EQ(readCatalogue(), "");
  auto proxies = platform::Node::create("proxies")->add<ProxyManager>();
  proxies->unloadExecDataNum = 3;
  proxies->unloadDataNum = 2;
  std::vector<platform::Ref<LoadProxy>> told;
  auto ask = [&](const std::string& name) {
    auto proxy = platform::Node::create("asks")->add<LoadProxy>();
    proxy->onLoaded = {proxy.get(), [&told](auto& asset, LoadProxy& proxy) {
                         EXPECT_EQ(asset->bytes(), "text");
                         told.push_back(&proxy);
                       }};
    ProxyManager::Load(name, proxy, false, false);
    return proxy;
  };
  auto first = ask("a"), second = ask("a");
  frames(20);
  // Those who waited for the same load are told in reverse order of asking. A third one is told at
  // once, without a frame, as the asset is there.
  EXPECT_THAT(told, ElementsAre(second, first));
  auto third = ask("a");
  EXPECT_THAT(told, ElementsAre(second, first, third));
  // Three proxies, but only one hold on the entry.
  EXPECT_EQ(Manager::GetData("a")->refcount, 1);

  for (auto* name : {"b", "c", "d"}) ask(name), frames(20);
  EXPECT_EQ(told.size(), 6u);
  // With the limits of 3 and 2 set above, the entry asked for longest ago has been unloaded by the
  // time four were asked for.
  EXPECT_FALSE(Manager::GetData("a")->IsLoaded());
  EXPECT_TRUE(Manager::GetData("c")->IsLoaded());
  ProxyManager::Purge(false);
  // Though its entry is unloaded, "a" is handed out without a frame, so Purge(false) keeps the
  // asset. After Purge(true) the same question has to wait, and the count stays at 7.
  ask("a");
  EXPECT_EQ(told.size(), 7u);
  ProxyManager::Purge(true);
  ask("a");
  EXPECT_EQ(told.size(), 7u);
}

TEST(CatalogueTest, ReadsEachFieldOrItsDefault) {
  // "small" has only a name and takes every default, and the empty line is skipped. For "b" the
  // unreadable save flag, kind, size, hash and language each fall back by themselves without
  // spoiling the rest.
  Pack pack;
  Catalogue text(
      "7\nsmall\n\na\t1\tRaw\tart\tx,,y\t12\t 1a2B "
      "\t0,x,1\ten\tmore\nb\t?\tOdd\t\t\tmany\t0x1\t\tNowhere\na\t0\t\t\t\t\tFF\n[EOF]\n");
  pack.merge(*text.read(false));
  // Three entries from four lines: the second line for "a" changes its hash, while its save flag,
  // category and tags stay as they were.
  ASSERT_EQ(pack.dataList.size(), 3u);
  Data &small = *pack.find("small"), &a = *pack.find("a"), &b = *pack.find("b");
  EXPECT_TRUE(!small.save && small.IsAsset() && !small.isHashCheck && small.size == 0 && small.IsUnknown());
  EXPECT_TRUE(a.save && a.isHashCheck && a.category == "art");
  EXPECT_EQ(a.hash, 0xFFu);  // its second line
  EXPECT_THAT(a.tags, ElementsAre("x", "", "y"));
  // The empty tag between the commas stays in the entry's own list but isn't indexed, which leaves
  // x and y.
  EXPECT_EQ(pack.tagDic.size(), 2u);
  EXPECT_TRUE(!b.save && b.IsAsset() && !b.isHashCheck && b.size == 0 && b.language == Language::ja);
}

TEST(Crc32Test, InPiecesAsInOne) {
  EXPECT_EQ(CRC32::GetHashString(std::string_view("123456789")), "CBF43926");
  // The inner call runs first, over "12345", and its result is the start for "6789". A running
  // value isn't the checksum yet; GetHashUint finishes it.
  std::uint32_t running = CRC32::GetHash("6789", CRC32::GetHash("12345", CRC32::kStart));
  EXPECT_EQ(CRC32::GetHashUint(running), 0xCBF43926u);
  // Goes through the bytes of the hash and back to the same number, which fixes their order.
  EXPECT_EQ(CRC32::GetByteUint(CRC32::GetHashValue(running)), 0xCBF43926u);
}

}  // namespace
}  // namespace QRVFW::Ab
