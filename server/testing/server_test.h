/*
 * Gives a test a server and a client in one process, driven by hand, frame by frame. The
 * constructor starts the server on a fresh folder, and switchOn then builds the client's managers
 * around it. Logins go through logIn, other requests through the http delegate. A test has to run
 * frames, mostly by until, before it can count on a callback. The client needs the server's url
 * and authority, so it is set up after the server and taken down before it.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/account/login_manager.h"
#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/core/thread_pool.h"
#include "framework/http/manager.h"
#include "platform/files/folders.h"
#include "server/game_server.h"

namespace server {

using namespace QRVFW;
using Common::Settings;

// A device with the framework's managers, on a server of its own. It plays the game's part: it takes every
// reply, and tries again when there is none.
class ServerTest : public testing::Test {
 protected:
  ServerTest()
      : folder_(std::filesystem::temp_directory_path() / ("server_test_" + std::to_string(getpid()))) {
    // The name holds only the process id, so whatever an earlier test left under it goes first.
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_ / "assets");
    server = std::make_unique<GameServer>(folder_ / "server", folder_ / "assets");
    switchOn("device");
  }
  ~ServerTest() override {
    Loop::reset();
    platform::HttpClient::trust({});
    server.reset();
    std::filesystem::remove_all(folder_);
  }
  // Sets up a device on the running server. A name used before in this test finds its old data
  // folder again, a new name starts without data; the cookies go in either case.
  void switchOn(const std::string& device) {
    platform::Loop::reset();
    platform::Folders::setData(folder_ / device);
    platform::HttpClient::clearCookies();
    platform::HttpClient::trust(server->authority());
    Http::Manager::DefaultEncryptKey = Settings::get("default_key");
    Http::Manager::AccountEncryptKey = Settings::get("account_placeholder");
    Http::Connection::EncryptPad = Settings::get("key_pad");
    Http::Manager::SetServerRoot("root", server->url());
    auto boot = platform::Node::create("boot");
    boot->add<Http::Manager>();
    boot->add<Thread::ThreadPool>();
    login = boot->add<Login::Manager>();
    frames(1);
  }
  static void frames(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(1);
      platform::Loop::frame(0.05f);
    }
  }
  template <class Done>
  static void until(Done done) {
    // At most 500 frames, so a reply that never comes fails the test and doesn't hang it.
    for (int i = 0; i < 500 && !done(); ++i) frames(1);
    ASSERT_TRUE(done());
  }
  // Result code of a bootstrap and a login.
  int logIn(bool* isNew = nullptr) {
    std::optional<int> result;
    login->GetUrl(http, {login.get(), [&](int code, const std::string&) { result = code; }},
                  BuildTime::BUILD_VERSION, 0, 0, 2);
    until([&] { return result.has_value(); });
    if (*result != 0) return *result;
    // Emptied, or the wait for the login would end at once on the bootstrap's code.
    result.reset();
    login->Login({login.get(),
                  [&](bool newUser, int code, const std::string&) {
                    result = code;
                    if (isNew) *isNew = newUser;
                  }},
                 Settings::get("digest_salt"));
    until([&] { return result.has_value(); });
    return *result;
  }

  // A device that registers, as text; one counter is one request, however often it is sent.
  std::string regist(const std::string& counter, const std::string& key = Settings::get("default_key")) {
    Http::Connection connection;
    connection.EncryptKey = key;
    connection.AddField("platform", "2");
    connection.AddField("_tm_", counter);
    connection.Request(server->url() + "RegistAccount.do", true);
    until([&] { return !connection.IsBusy(); });
    return connection.IsError() ? "" : connection.Bytes();
  }

  Login::HttpRequestDelegate http = [](std::shared_ptr<Http::Request> request, Login::HttpFinished finished,
                                       bool, bool) {
    using platform::Callback;
    request->onSuccess.add(Callback<const std::shared_ptr<Http::Response>&>::always(
        [=](auto& reply) { finished(reply, 0, ""); }));
    // The request owns this callback; a shared pointer in it would keep the request alive for
    // good.
    std::weak_ptr<Http::Request> held = request;
    request->onError.add(Callback<int, const std::string&>::always([=](int code, const std::string& message) {
      finished(nullptr, code, message);
      held.lock()->Exit();
    }));
    // Sent again without a word to finished, which hears only of a reply or of onError's code.
    for (auto* event : {&request->onClientError, &request->onTimeout, &request->onUnavailable})
      event->add(Callback<Http::Request&>::always([](Http::Request& request) { request.Retry(); }));
  };
  std::unique_ptr<GameServer> server;
  platform::Ref<Login::Manager> login;
  std::filesystem::path folder_;

 private:
  using Loop = platform::Loop;
};

}  // namespace server
