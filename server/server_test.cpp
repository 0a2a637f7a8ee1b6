/*
 * Plays a client against a server through whole exchanges: registering, logging in, losing
 * replies, moving an account, fetching master data and assets. switchOn changes the device, logIn
 * returns the result code, and until is given a predicate over what a callback sets. What the
 * client believes is read from the statics of Login::Manager, so a value to compare with later has
 * to be copied before the next login. Between steps the cases change files, the http sender or the
 * clock.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "framework/assets/manager.h"
#include "framework/http/define.h"
#include "platform/files/files.h"
#include "platform/files/preferences.h"
#include "server/clock.h"
#include "server/testing/server_test.h"

namespace server {
namespace {

// The same account has to come back after a restart, after garbage in the preferences and after
// their removal. So the device must be recognised by something other than that file.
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

  // The preferences are damaged or lost.
  for (const char* left : {"?", ""}) {
    // A non-empty string becomes the whole content of the file; for the empty one the file is
    // removed.
    auto file = platform::Folders::persistent() / "preferences";
    // The damage is done after the reset and before switchOn, so that the next login meets it.
    platform::Loop::reset();
    *left ? void(std::ofstream(file) << left) : void(std::filesystem::remove(file));
    switchOn("device");
    EXPECT_EQ(logIn(&isNew), 0);
    EXPECT_FALSE(isNew);
    EXPECT_EQ(Login::Manager::Account(), account);
  }
}

// The first argument tells requests apart: "1" sent twice has to give the identical text, account
// included, while "2" gets a reply of its own.
TEST_F(ServerTest, ARepeatedRequestGetsItsReplyAgain) {
  std::string reply = regist("1");
  EXPECT_THAT(reply, testing::HasSubstr("account_id"));
  EXPECT_EQ(regist("1"), reply);
  EXPECT_NE(regist("2"), reply);
  // "3" is a new request, so it is the other key that has it refused with -2.
  EXPECT_THAT(regist("3", "another key"), testing::HasSubstr("\"res_code\":-2"));
}

// The registration works and the login after it doesn't: the player is still new at the next one.
TEST_F(ServerTest, ANewPlayerIsAnnouncedOnce) {
  // A copy of the fixture's sender. The replacement has to call this one; calling http would call
  // itself.
  auto hear = http;
  int toLose = 1;
  http = [&](std::shared_ptr<Http::Request> request, Login::HttpFinished finished, bool retry,
             bool disableLog) {
    // && stops at other urls, so only Login.do counts toLose down: 1 > 0 loses the first login,
    // then 0 and -1 let the later ones through.
    bool isLost = request->Url() == "Login.do" && toLose-- > 0;
    // The request still goes out and only its answer is replaced, so the server may have handled a
    // login that the client takes for failed. finished is captured by value because it may be
    // needed after this call has returned.
    auto unheard = Login::HttpFinished::always([=](auto&, int, auto&) { finished(nullptr, -5, ""); });
    hear(request, isLost ? unheard : finished, retry, disableLog);
  };
  bool isNew = false;
  EXPECT_EQ(logIn(&isNew), -5);
  EXPECT_EQ(logIn(&isNew), 0);
  EXPECT_TRUE(isNew);
  EXPECT_EQ(logIn(&isNew), 0);
  EXPECT_FALSE(isNew);
}

TEST_F(ServerTest, AnAccountMovesToAnotherDevice) {
  ASSERT_EQ(logIn(), 0);
  std::string account = Login::Manager::Account(), transferId = Login::Manager::TransferId();
  std::optional<int> result;
  Login::HttpFinished finished =
      Login::HttpFinished::always([&](auto&, int code, const std::string&) { result = code; });
  login->RegistAccountTransferAsync(
      finished, std::make_shared<Login::AccountTransferRegistPassword>(transferId, "Kamome88"),
      Settings::get("digest_salt"));
  until([&] { return result.has_value(); });
  EXPECT_EQ(*result, 0);

  switchOn("other device");
  ASSERT_EQ(logIn(), 0);
  EXPECT_NE(Login::Manager::Account(), account);
  // result is emptied first; otherwise until would be content with the previous answer.
  auto move = [&](const std::string& password) {
    result.reset();
    login->RequestAccountTransferAsync(
        http, finished, std::make_shared<Login::AccountTransferExecPassword>(transferId, password), "");
    until([&] { return result.has_value(); });
    return *result;
  };
  using Code = Common::Server::ResCode;
  // Whoever guesses has to wait longer and longer; the player who remembers needn't wait long.
  for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(move("kamome88"), Code::TRANSFER_PASSWORD_DIFFER);
  // Only the capital K tells the right password from the guesses. After five of them even the
  // right one is put off.
  EXPECT_EQ(move("Kamome88"), Code::TRANSFER_PASSWORD_COOLTIME);
  clockLead += 61'000;
  EXPECT_EQ(move("kamome88"), Code::TRANSFER_PASSWORD_DIFFER);
  // The lead shows how the wait grows. After the fifth wrong guess 61'000 were enough to be heard
  // again; after the sixth they aren't, but 121'000 are.
  clockLead += 61'000;
  EXPECT_EQ(move("Kamome88"), Code::TRANSFER_PASSWORD_COOLTIME);
  EXPECT_NE(Login::Manager::Account(), account);
  clockLead += 60'000;
  EXPECT_EQ(move("Kamome88"), 0);
  // clockLead is declared outside this case, so it is put back for what follows.
  clockLead = 0;

  // That device is lost before it has logged in. The password is good for another one, then no more.
  switchOn("third device");
  ASSERT_EQ(logIn(), 0);
  auto preferences = platform::Folders::persistent() / "preferences";
  EXPECT_TRUE(platform::Preferences::flush());  // nothing is on its way there
  std::filesystem::remove(preferences);
  // A directory with something in it can't be overwritten by a file, nor can a file be renamed
  // onto it, so saving the preferences fails.
  std::filesystem::create_directories(preferences / "in the way");
  EXPECT_NE(move("Kamome88"), 0);  // it can't keep the account
  EXPECT_NE(Login::Manager::Account(), account);
  std::filesystem::remove_all(preferences);
  // The password has served the second device by now and still works. Only the login after this
  // move uses it up, as the last attempt shows.
  EXPECT_EQ(move("Kamome88"), 0);
  EXPECT_EQ(Login::Manager::Account(), account);
  EXPECT_EQ(logIn(), 0);
  EXPECT_EQ(move("Kamome88"), Code::TRANSFER_PASSWORD_NOT_EXIST);

  switchOn("device");
  // The first device isn't given a new account in place of the one that moved away; it is refused.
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
    Login::Manager::BaseDataFinished finished(login.get(),
                                              [&](auto&, const std::string& json, int code, auto&) {
                                                text = json;
                                                result = code;
                                              });
    login->startRoutine(login->GetBaseDataStart(version, finished));
    until([&] { return result.has_value(); });
    // Code and text have to agree: success without text fails the case, and so does text with an
    // error.
    EXPECT_EQ(*result == 0, !text.empty());
    return text;
  };
  std::string text = fetch(*url);
  EXPECT_THAT(text, testing::HasSubstr("html/help/"));
  std::filesystem::path file = platform::Folders::cache() / "Url.d";
  auto written = std::filesystem::last_write_time(file);
  EXPECT_EQ(fetch(*url), text);
  // An unchanged time means that the file wasn't written again, so the second text came from the
  // cache.
  EXPECT_EQ(std::filesystem::last_write_time(file), written);

  std::ofstream(file) << "damaged";
  EXPECT_EQ(fetch(*url), text);
  // "damaged" has 7 bytes, so more than 10 show that the file was replaced and not just passed
  // over.
  EXPECT_GT(std::filesystem::file_size(file), 10u);
  // A type that would lead out of the cache folder gives no text and, by the check in fetch, no
  // success.
  EXPECT_EQ(fetch({"../Url", url->version}), "");
  login->RemoveBaseDataCaches();
  EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(ServerTest, AssetsComeFromWhereTheServerSays) {
  auto offered = folder_ / "assets/Android" / Settings::get("asset_version") / "ja";
  // The version stands on the first line, then a line with tabs between its fields for the file,
  // then the end mark.
  std::string list = Settings::get("asset_version") + "\nnews.txt\t1\tRaw\n[EOF]\n";
  ASSERT_FALSE(platform::Files::write(offered / "ab_list.txt", list));
  ASSERT_FALSE(platform::Files::write(offered / "assets/news.txt", "the drum is back"));
  ASSERT_EQ(logIn(), 0);
  using Ab::Manager;
  platform::Node::create("assets")->add<Manager>();
  Manager::LoadInitializeData(true, false, {}, {});
  until(Manager::IsDone);
  // GetData can find the entry only once the list is in, hence a wait for the list and another for
  // the file.
  Manager::Load(Manager::GetData("news.txt"));
  until(Manager::IsDone);
  auto news = Manager::LoadBinary(Manager::GetData("news.txt"));
  ASSERT_TRUE(news);
  EXPECT_EQ(*news, "the drum is back");
}

}  // namespace
}  // namespace server
