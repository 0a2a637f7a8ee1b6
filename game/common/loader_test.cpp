/*
 * Drives the loader frame by frame against a small set of offered files and checks who gets
 * called, what stays loaded and what the player is asked. The fixture puts in views that record
 * each question and keep its answer callback, so a test decides when and how the player replies.
 * Requests made through `note` write the names that arrive into `calls`, which `take` hands out
 * and empties. Most checks follow untilIdle, since queued requests move only as frames run.
 */
#include "game/common/loader.h"

#include <gmock/gmock.h>

#include "game/common/testing/offered_files.h"
#include "game/data/hooks.h"

namespace Vexa::Util::Loader {
namespace {

using platform::Callback;
using platform::Loop;
using platform::Node;
using platform::RawImage;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Store = QRVFW::Ab::Manager;

// Keeps the questions until the test answers.
struct Questions final : Views {
  std::vector<std::string> asked;
  Callback<bool> answer;
  void askRetry(const std::string& message, Callback<bool> again) override {
    asked.push_back(message);
    answer = again;
  }
};

class LoaderTest : public testing::Test {
 protected:
  // The loop is reset before the views are exchanged, so leftovers of an earlier test never reach
  // the new ones. `currentViews` owns them; `questions` is valid until the destructor puts the old
  // views back.
  LoaderTest() {
    Loop::reset();
    auto views = std::make_unique<Questions>();
    questions = views.get();
    before = std::exchange(currentViews(), std::move(views));
    server.offer("common.txt", "Asset", "adv_img");
    server.offer("a.png", "Asset", "card_img", "0");
    server.offer("b.png", "Asset", "card_img");
    server.offer("song.acb", "Raw", "bgm");
    server.offer("song.awb", "Raw", "bgm");
    server.open(Node::create("boot"));
  }
  ~LoaderTest() override {
    Loop::reset();
    currentViews() = std::move(before);
    dataHooks() = {};
  }

  static void frames(int count) { OfferedFiles::frames(count); }
  // Stops when the queue has drained, at a question, or after 200 frames. In the last two cases
  // Abort drops the listener, which refers to the local `drained` and must not outlive it; the
  // groups are let go of as well.
  void untilIdle() {
    bool drained = false;
    Manager::AddAllLoadFinishedListener(Callback<>::always([&] { drained = true; }));
    for (int i = 0; i < 200 && !drained && questions->asked.empty(); ++i) frames(1);
    if (!drained) Manager::Abort();
  }
  Completed note(const std::string& who = {}) {
    return Completed::always([this, who](const Entry& entry) { calls.push_back(who + entry->name); });
  }
  std::vector<std::string> take() { return std::exchange(calls, {}); }

  OfferedFiles server;
  std::unique_ptr<Views> before;
  Questions* questions = nullptr;
  std::vector<std::string> calls;
};

TEST_F(LoaderTest, WhatSeveralGroupsHoldStaysUntilTheLastOneGoes) {
  Manager::Load("a.png", "Home", note("home "));
  Manager::Load("a.png", "Shop", note("shop "));
  Manager::Load("common.txt", "Shop", note());
  untilIdle();
  EXPECT_THAT(take(), UnorderedElementsAre("home a.png", "shop a.png", "common.txt"));

  Entry picture = Store::GetData("a.png"), part = Store::GetData("common.txt");
  Manager::UnLoadGroup("Shop");
  EXPECT_TRUE(picture->IsLoaded());
  EXPECT_TRUE(part->IsLoaded());  // the picture needs it
  // Shop holds nothing by now, so this has nothing to give back; the picture goes with Home.
  Manager::UnLoadGroup("Shop");
  Manager::UnLoadGroup("Home");
  EXPECT_FALSE(picture->IsLoaded());
  EXPECT_FALSE(part->IsLoaded());

  // What another one has brought along is taken over.
  Manager::Load("a.png", "Home", note());
  untilIdle();
  Manager::Load("common.txt", "Shop", note());
  // No frame runs after the second Load, so common.txt, already there as a part of a.png, was
  // answered within the call itself.
  EXPECT_THAT(take(), ElementsAre("a.png", "common.txt"));
  Manager::UnLoadGroup("Home");
  EXPECT_TRUE(part->IsLoaded());
  Manager::UnLoadGroup("Shop");
  EXPECT_FALSE(part->IsLoaded());

  // One that arrives too late goes once its callers have had it.
  Manager::Load("b.png", "Home", note());
  // The group is gone before the first frame, yet the request stays queued. The caller still gets
  // the entry, and the loader then lets go of it because no group holds it.
  Manager::UnLoadGroup("Home");
  untilIdle();
  EXPECT_THAT(take(), ElementsAre("b.png"));
  EXPECT_FALSE(Store::GetData("b.png")->IsLoaded());
}

TEST_F(LoaderTest, AFailureHoldsTheQueueUntilThePlayerHasAnswered) {
  struct Case {
    const char* message;
    std::function<void(bool)> setWrong;
  };
  auto blocked = Store::AssetPath() + "assets/song.acb";  // a folder where the file belongs
  const Case cases[] = {
      {"データダウンロードエラー", [&](bool wrong) { server.setBroken(wrong); }},
      {"ダウンロード書き込みエラー",
       [&](bool wrong) {
         // The folder gets something inside because std::filesystem::remove would take away an
         // empty one, but fails on one with content.
         if (wrong)
           std::filesystem::create_directories(blocked + "/full");
         else
           std::filesystem::remove_all(blocked);
       }},
  };
  for (auto& [message, setWrong] : cases) {
    bool drained = false;
    setWrong(true);
    Manager::AddAllLoadFinishedListener(Callback<>::always([&] { drained = true; }));
    Manager::Download(Store::GetData(std::vector<std::string>{"song.acb"}), note());
    Manager::Load("b.png", "Home", note());
    for (int i = 0; i < 100 && questions->asked.empty(); ++i) frames(1);
    // Time for a second question to turn up, as two requests are queued; the next check allows
    // exactly one.
    frames(5);
    ASSERT_THAT(std::exchange(questions->asked, {}), ElementsAre(testing::StartsWith(message)));
    EXPECT_TRUE(Manager::isLoadError());
    EXPECT_FALSE(drained);

    setWrong(false);
    questions->answer(true);
    untilIdle();
    EXPECT_TRUE(drained);
    EXPECT_THAT(take(), UnorderedElementsAre("song.acb", "b.png"));
    Manager::UnLoadGroup("Home");
    // Without this the next case would find the files on the device and have nothing to fetch that
    // could fail.
    Store::RemoveCaches();
    EXPECT_FALSE(Store::GetData("b.png")->IsLoaded());  // the load that went wrong no longer counts
  }

  // Or back to the title, where nobody hears of it any more.
  bool rebooted = false;
  dataHooks().reboot = [&] {
    rebooted = true;
    Manager::Abort();
    Manager::Initialize();
  };
  cases[0].setWrong(true);
  Manager::Load("b.png", "Home", note());
  for (int i = 0; i < 100 && questions->asked.empty(); ++i) frames(1);
  cases[0].setWrong(false);
  questions->answer(false);
  // A question left in the list would make untilIdle give up before its first frame.
  questions->asked.clear();
  untilIdle();
  EXPECT_TRUE(rebooted);
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_THAT(Manager::GetGroupData("Home"), IsEmpty());
}

TEST_F(LoaderTest, AnImageShowsWhatWasAskedForLast) {
  auto cell = Node::create("cell")->add<RawImage>();
  Manager::LoadTexture("b.png", "List", cell);
  EXPECT_FALSE(cell->enabled()) << "a white box";
  untilIdle();
  auto b = cell->picture();
  ASSERT_TRUE(b);
  EXPECT_TRUE(cell->enabled());

  std::string got;
  auto arrived = [&](auto) { got += "+"; };
  auto failed = [&] { got += "-"; };
  Manager::LoadTexture("a.png", "List", cell, Callback<Manager::Picture>::always(arrived));
  // This one is newer but ready sooner, so a.png arrives last. Both callers are told, while the
  // cell must keep b.png.
  Manager::LoadTexture("b.png", "List", cell,
                       Callback<Manager::Picture>::always(arrived));  // it is there already
  untilIdle();
  EXPECT_EQ(cell->picture(), b);
  EXPECT_EQ(got, "++");

  // None of that name in the catalogue, and no picture in the bundle.
  Manager::LoadTexture("c.png", "List", cell, {}, Callback<>::always(failed));
  Manager::LoadTexture("common.txt", "List", cell, {}, Callback<>::always(failed));
  untilIdle();
  EXPECT_EQ(got, "++--");
}

TEST_F(LoaderTest, RequestsWaitWhileTheQueueIsPausedAndGiveWayToCancels) {
  Manager::DownloadPuase(true);
  Manager::DownloadSound("song", Callback<>::always([this] { calls.push_back("song"); }));
  Manager::Load("b.png", "", note());
  Manager::CancelLoad("b.png");
  // The wave bank isn't in the sum, as it is asked for only after the cue sheet has come. The
  // cancelled b.png is, since a cancel takes away the call and not the load.
  EXPECT_EQ(Manager::GetRemainDataSize(), Store::GetData("song.acb")->size + Store::GetData("b.png")->size);
  frames(5);
  EXPECT_TRUE(Store::IsDone());
  Manager::DownloadPuase(false);
  untilIdle();
  EXPECT_THAT(take(), ElementsAre("song"));
  EXPECT_TRUE(Store::GetData("b.png")->IsLoaded());
  EXPECT_EQ(Manager::CheckDownloadAsset("", "first_load").size(), 2u);  // a.png and what it needs
}

TEST(LoaderSizes, AreWrittenForPlayers) {
  // Below 1MB the size is a fraction: 1024 / 1048576 is about 0.00098, written as 0.001. From
  // there megabytes are whole, so 1.5MB loses its half. Exactly 1GB still counts as 1024MB, and
  // only above it do gigabytes with a decimal begin.
  const std::pair<std::uint64_t, const char*> cases[] = {
      {0, "0B"},        {1023, "1023B"},        {1024, "0.001MB"},     {1 << 20, "1MB"},
      {1572864, "1MB"}, {1073741824, "1024MB"}, {1610612736, "1.5GB"},
  };
  for (auto& [size, text] : cases) EXPECT_EQ(Manager::ByteToString(size), text);
}

}  // namespace
}  // namespace Vexa::Util::Loader
