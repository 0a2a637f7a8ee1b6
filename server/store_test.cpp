/*
 * Tries the store, alone and behind the server, on a full device and with a damaged file.
 * FullDevice limits the size of files for its scope, so that writes fail inside it and work again
 * after it. Cases then check what was kept, what the player is told and whether asking again
 * helps.
 */
#include "server/store.h"

#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "framework/http/define.h"
#include "platform/files/files.h"
#include "server/testing/server_test.h"

namespace server {
namespace {

// What a full device does to a write: files can't grow any more.
class FullDevice {
 public:
  explicit FullDevice(rlim_t size) {
    // Passing the limit raises SIGXFSZ, which would end the process; when it is ignored, the write
    // fails with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &old_);
    // Only the soft limit goes down. A lowered hard limit couldn't be raised again without
    // privileges, and the destructor has to restore the old one.
    rlimit limit{size, old_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~FullDevice() { setrlimit(RLIMIT_FSIZE, &old_); }

 private:
  rlimit old_{};
};

TEST_F(ServerTest, OnlyThePlayerReadsTheStore) {
  EXPECT_EQ(std::filesystem::status(folder_ / "server").permissions(), std::filesystem::perms::owner_all);
}

TEST_F(ServerTest, AFullDeviceCostsOnlyWhatCouldNotBeWritten) {
  Store store(folder_ / "own/server.db");
  store.save("a", "player", "before");
  {
    // Room for the small text but not for the million bytes after it, so the failure comes in the
    // middle of the transaction.
    FullDevice full(200'000);
    auto write = [&] {
      Store::Transaction transaction(store);
      store.save("a", "player", "half");
      store.save("a", "progress", std::string(1'000'000, 'x'));
      transaction.commit();
    };
    // The exception passes commit by, so the transaction's destructor takes "half" back too.
    EXPECT_THROW(write(), std::runtime_error);
    EXPECT_THROW(write(), std::runtime_error);  // the next transaction begins all the same
  }
  EXPECT_EQ(store.load("a", "player"), "before");
  Store::Transaction transaction(store);
  store.save("a", "player", "after");
  transaction.commit();
  // A second connection proves that the text was committed.
  EXPECT_EQ(Store(folder_ / "own/server.db").load("a", "player"), "after");
}

TEST_F(ServerTest, WhatAFullDeviceCouldNotKeepCanBeSentAgain) {
  regist("1");
  std::string refused;
  {
    // With a limit of one byte even the smallest request can't be stored.
    FullDevice full(1);
    refused = regist("2");
  }
  EXPECT_NE(refused.find("\"res_code\":-5"), std::string::npos) << refused;
  EXPECT_NE(refused.find("MB"), std::string::npos) << refused;
  // The refusal mustn't be remembered as the reply to "2": with room again, the same request gets
  // an account.
  EXPECT_NE(regist("2").find("account_id"), std::string::npos);
}

TEST_F(ServerTest, ADamagedStoreIsKeptAndThePlayerHearsOfIt) {
  ASSERT_EQ(logIn(), 0);
  std::string said;
  auto hear = http;
  http = [&](std::shared_ptr<Http::Request> request, Login::HttpFinished finished, bool retry,
             bool disableLog) {
    hear(request,
         Login::HttpFinished::always([&, finished](auto& reply, int code, const std::string& message) {
           // Notes the message on its way to the client. finished is copied because the parameter
           // ends with the outer call.
           said = message;
           finished(reply, code, message);
         }),
         retry, disableLog);
  };
  auto begin = [&] {
    platform::Loop::reset();
    platform::HttpClient::trust({});
    // The old server is gone before its file is overwritten.
    server.reset();
    auto file = folder_ / "server/server.db";
    // said is empty only at the first start, so the file is damaged once. The second start finds a
    // sound store, yet the player has to hear of the loss again.
    if (said.empty()) std::ofstream(file) << std::string(8192, '?');
    server = std::make_unique<GameServer>(folder_ / "server", folder_ / "assets");
    switchOn("device");
  };
  for (int start = 0; start < 2; ++start) {  // also at the second start
    begin();
    EXPECT_EQ(logIn(), Common::Server::ResCode::UUID_CHECK_FAILURE);
    EXPECT_NE(said.find("壊れて"), std::string::npos) << said;
  }
  // The damaged bytes were moved as they were, and the second start hasn't replaced them.
  EXPECT_EQ(platform::Files::read(folder_ / "server/server.db.damaged"), std::string(8192, '?'));
  switchOn("new device");
  // A device that had no account to lose registers as usual.
  EXPECT_EQ(logIn(), 0);
}

}  // namespace
}  // namespace server
