#include <gmock/gmock.h>

#include <fstream>

#include "framework/account/login_manager.h"
#include "framework/core/settings.h"
#include "framework/core/thread_pool.h"
#include "framework/http/define.h"
#include "framework/http/manager.h"
#include "platform/files/folders.h"
#include "platform/files/preferences.h"
#include "server/game_server.h"

namespace server {
namespace {

using namespace QRVFW;
using Common::Settings;

// A device with the framework's managers, on a server of its own. It plays the game's part: it takes every
// reply, and tries again when there is none.
class ServerTest : public testing::Test {
 protected:
  ServerTest() : folder_(std::filesystem::temp_directory_path() / ("server_test_" + std::to_string(getpid()))) {
    std::filesystem::remove_all(folder_);
    server = std::make_unique<GameServer>(folder_ / "server");
    switchOn("device");
  }
  ~ServerTest() override {
    Loop::reset();
    platform::HttpClient::trust({});
    server.reset();
    std::filesystem::remove_all(folder_);
  }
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
  template <class Done> static void until(Done done) {
    for (int i = 0; i < 500 && !done(); ++i) frames(1);
    ASSERT_TRUE(done());
  }
  // Result code of a bootstrap and a login.
  int logIn(bool* isNew = nullptr) {
    std::optional<int> result;
    login->GetUrl(http, {login.get(), [&](int code, const std::string&) { result = code; }}, Settings::get("check_code"), 0, 0, 2);
    until([&] { return result.has_value(); });
    if (*result != 0) return *result;
    result.reset();
    login->Login({login.get(), [&](bool newUser, int code, const std::string&) {
                    result = code;
                    if (isNew) *isNew = newUser;
                  }},
                 Settings::get("digest_salt"));
    until([&] { return result.has_value(); });
    return *result;
  }

  Login::HttpRequestDelegate http = [](std::shared_ptr<Http::Request> request, Login::HttpFinished finished, bool, bool) {
    using platform::Callback;
    request->onSuccess.add(Callback<const std::shared_ptr<Http::Response>&>::always([=](auto& reply) { finished(reply, 0, ""); }));
    std::weak_ptr<Http::Request> held = request;
    request->onError.add(Callback<int, const std::string&>::always([=](int code, const std::string& message) {
      finished(nullptr, code, message);
      held.lock()->Exit();
    }));
    for (auto* event : {&request->onClientError, &request->onTimeout, &request->onUnavailable})
      event->add(Callback<Http::Request&>::always([](Http::Request& request) { request.Retry(); }));
  };
  std::unique_ptr<GameServer> server;
  platform::Ref<Login::Manager> login;

 private:
  using Loop = platform::Loop;
  std::filesystem::path folder_;
};

TEST_F(ServerTest, ADeviceRegistersOnceAndLogsInAgain) {
  bool isNew = false;
  EXPECT_EQ(logIn(&isNew), 0);
  EXPECT_TRUE(isNew);
  std::string account = Login::Manager::Account();
  int user = Login::Manager::UserID();
  EXPECT_FALSE(account.empty());
  EXPECT_GT(user, 0);
  EXPECT_EQ(Http::Manager::AccountEncryptKey, account);

  switchOn("device");
  EXPECT_EQ(logIn(&isNew), 0);
  EXPECT_FALSE(isNew);
  EXPECT_EQ(Login::Manager::Account(), account);
  EXPECT_EQ(Login::Manager::UserID(), user);
}

TEST_F(ServerTest, AnAccountMovesToAnotherDevice) {
  ASSERT_EQ(logIn(), 0);
  std::string account = Login::Manager::Account(), transferId = Login::Manager::TransferId();
  std::optional<int> result;
  Login::HttpFinished finished = Login::HttpFinished::always([&](auto&, int code, const std::string&) { result = code; });
  login->RegistAccountTransferAsync(
      finished, std::make_shared<Login::AccountTransferRegistPassword>(transferId, "Kamome88"), Settings::get("digest_salt"));
  until([&] { return result.has_value(); });
  EXPECT_EQ(*result, 0);

  switchOn("other device");
  ASSERT_EQ(logIn(), 0);
  EXPECT_NE(Login::Manager::Account(), account);
  auto move = [&](const std::string& password) {
    result.reset();
    login->RequestAccountTransferAsync(http, finished,
                                       std::make_shared<Login::AccountTransferExecPassword>(transferId, password), "");
    until([&] { return result.has_value(); });
    return *result;
  };
  EXPECT_EQ(move("kamome88"), Common::Server::ResCode::TRANSFER_PASSWORD_DIFFER);
  EXPECT_NE(Login::Manager::Account(), account);
  EXPECT_EQ(move("Kamome88"), 0);
  EXPECT_EQ(Login::Manager::Account(), account);
  EXPECT_EQ(logIn(), 0);

  switchOn("device");
  EXPECT_EQ(logIn(), Common::Server::ResCode::UUID_CHECK_FAILURE);
}

TEST_F(ServerTest, MasterDataComesFromTheCacheUntilItIsDamaged) {
  ASSERT_EQ(logIn(), 0);
  auto versions = Login::Manager::BaseDataVersionList();
  auto url = std::ranges::find(versions, "Url", &Login::Manager::BaseDataVersion::type);
  ASSERT_NE(url, versions.end());
  auto fetch = [&](Login::Manager::BaseDataVersion version) {
    std::string text;
    std::optional<int> result;
    Login::Manager::BaseDataFinished finished(login.get(), [&](auto&, const std::string& json, int code, auto&) {
      text = json;
      result = code;
    });
    login->startRoutine(login->GetBaseDataStart(version, finished));
    until([&] { return result.has_value(); });
    EXPECT_EQ(*result == 0, !text.empty());
    return text;
  };
  std::string text = fetch(*url);
  EXPECT_THAT(text, testing::HasSubstr("shiomi.example"));
  std::filesystem::path file = platform::Folders::cache() / "Url.d";
  auto written = std::filesystem::last_write_time(file);
  EXPECT_EQ(fetch(*url), text);
  EXPECT_EQ(std::filesystem::last_write_time(file), written);

  std::ofstream(file) << "damaged";
  EXPECT_EQ(fetch(*url), text);
  EXPECT_GT(std::filesystem::file_size(file), 10u);
  EXPECT_EQ(fetch({"../Url", url->version}), "");
  login->RemoveBaseDataCaches();
  EXPECT_FALSE(std::filesystem::exists(file));
}

}  // namespace
}  // namespace server
