#include <gmock/gmock.h>

#include "framework/device/native_plugin.h"
#include "framework/device/resident_process.h"
#include "framework/http/define.h"
#include "framework/services/bellu_handler.h"
#include "framework/services/bellu_manager.h"
#include "framework/services/kelvo_manager.h"
#include "framework/services/yelk_manager.h"
#include "platform/services/ads.h"
#include "platform/services/device.h"
#include "platform/services/notifications.h"
#include "server/records.h"
#include "server/testing/server_test.h"

namespace server {
namespace {

using Common::NativePlugin::CustomScheme;
using testing::ElementsAre;
using testing::IsEmpty;
using Code = Common::Server::ResCode;

template <class StandIn, class Service>
StandIn* installStandIn() {
  auto standIn = std::make_unique<StandIn>();
  StandIn* installed = standIn.get();
  Service::set(std::move(standIn));
  return installed;
}

// A device with the managers of the outside services, logged in.
class ServicesTest : public ServerTest {
 protected:
  // The login is checked in begin because ASSERT_EQ returns from its function without a value,
  // which a constructor doesn't allow.
  ServicesTest() { begin("device"); }
  ~ServicesTest() override {
    platform::AdService::set(nullptr);
    platform::PushService::set(nullptr);
  }
  void begin(const std::string& device) {
    switchOn(device);
    ads = installStandIn<platform::NoAds, platform::AdService>();
    push = installStandIn<platform::NoPush, platform::PushService>();
    auto boot = platform::Node::create("services");
    boot->add<YelkPass::Yelk::Handler>();
    yelk = boot->add<YelkPass::Yelk::Manager>();
    boot->add<Orvo::BelluBinding::BelluHandler>();
    bellu = boot->add<YelkPass::Bellu::Manager>();
    kelvo = boot->add<YelkPass::Kelvo::Manager>();
    boot->add<Common::ResidentProcess::Manager>();
    ASSERT_EQ(logIn(), 0);
  }
  void connectAds() {
    using namespace YelkPass::Yelk;
    yelk->StartInitialize("consumer", "secret", "action", Orientation::SensorLandscape, Effect::EffectUp,
                          Effect::EffectDown);
  }
  // The return is what makes the managers look again: for an ad id, a token or links.
  static void sendToBackgroundAndBack() {
    platform::Loop::pause(true);
    platform::Loop::pause(false);
  }
  std::optional<std::string> adIdOnServer() {
    // Opens the file a second time beside the running server, so it sees only what has been
    // committed.
    return Store(folder_ / "server/server.db").load(Login::Manager::Account(), "ad id");
  }

  // Borrowed from the services and replaced at each begin; not to be used after that through an
  // older copy.
  platform::NoAds* ads = nullptr;
  platform::NoPush* push = nullptr;
  platform::Ref<YelkPass::Yelk::Manager> yelk;
  platform::Ref<YelkPass::Bellu::Manager> bellu;
  platform::Ref<YelkPass::Kelvo::Manager> kelvo;
};

TEST_F(ServicesTest, TheAdKitIsGivenUpAfterThreeAttemptsAndTriedAgainAfterAPause) {
  ads->givenId = "ad-7";
  ads->connectResult = platform::NoAds::kFailure;
  connectAds();
  // Two waits of 10 seconds at 20 frames each are 400 frames; 10 more leave room for the attempts
  // themselves.
  frames(2 * 10 * 20 + 10);  // two waits of ten seconds
  EXPECT_EQ(ads->connections, 3);
  EXPECT_TRUE(yelk->IsYelkUnavailable());
  // givenId was set from the start, but it mustn't count before a connection has succeeded.
  EXPECT_EQ(yelk->YelkID(), "");

  ads->connectResult = platform::NoAds::kSuccess;
  sendToBackgroundAndBack();
  until([&] { return yelk->IsReady(); });
  int registered = 0;
  yelk->StartInitializeReward(Login::Manager::Account(), http,
                              YelkPass::Yelk::Manager::Registered::always([&](auto&) { ++registered; }), {});
  until([&] { return registered == 1; });
  EXPECT_EQ(adIdOnServer(), "ad-7");
  // Another id after a return has to reach the server without a second StartInitializeReward; the
  // callback given to the first one is called again.
  ads->givenId = "ad-8";
  sendToBackgroundAndBack();
  until([&] { return registered == 2; });
  EXPECT_EQ(adIdOnServer(), "ad-8");
}

// Three things are needed: the token, the app's data and the ad id. They arrive in this order, and
// until the last is there nothing may be registered.
TEST_F(ServicesTest, TheDeviceIsRegisteredForMessagesOnceAllIsKnown) {
  push->token = "token-1";
  bellu->RequestDeviceToken();
  frames(3);
  EXPECT_THAT(push->registrations, IsEmpty());
  bellu->StartInitialize("app", "secret", "me");
  frames(3);
  EXPECT_THAT(push->registrations, IsEmpty());  // the ad kit hasn't answered
  ads->givenId = "ad-7";
  connectAds();
  frames(5);
  EXPECT_THAT(push->registrations, ElementsAre("token-1 app me ad-7"));

  push->token = "token-2";
  sendToBackgroundAndBack();
  frames(5);
  // The new token adds one registration with the other values unchanged; the first entry stays in
  // the list.
  EXPECT_THAT(push->registrations, ElementsAre("token-1 app me ad-7", "token-2 app me ad-7"));
  EXPECT_TRUE(bellu->HideNotification());
}

TEST_F(ServicesTest, LinksAreSentUntilTheServerHasNoMoreUseForThem) {
  std::string invitation;
  std::vector<std::string> told;
  // told gathers both outcomes in the order they come: the text of a grant, or the code of a
  // refusal as a string. It runs again after begin, which has made a new manager without
  // callbacks.
  auto listen = [&] {
    told.clear();
    kelvo->StartInitialize("talvinn.kelvo", http, YelkPass::Kelvo::Manager::Granted::always([&](auto& reply) {
                             told.push_back(reply->info_msg);
                           }),
                           platform::Callback<int, const std::string&>::always(
                               [&](int code, auto&) { told.push_back(std::to_string(code)); }));
  };
  listen();
  kelvo->RequestInviteUrl(
      platform::Callback<const std::string&>::always([&](auto& link) { invitation = link; }));
  until([&] { return !invitation.empty(); });

  // Another account has to open the invitation, since nobody is rewarded for their own.
  begin("friend");
  platform::addLaunchLink("other.app://invite/1");
  for (const char* link : {"talvinn.kelvo://campaign/todaimatsuri", "talvinn.kelvo://campaign/nothing"})
    platform::addLaunchLink(link);
  platform::addLaunchLink(invitation);
  // The links arrive before StartInitialize has been called on this manager, so they have to wait
  // for listen.
  sendToBackgroundAndBack();
  frames(3);
  listen();
  until([&] { return told.size() == 3; });
  // Time for a fourth answer, which would spoil the list below.
  frames(3);
  EXPECT_THAT(told, ElementsAre("灯台まつり記念のダイヤ30個を受け取りました。",
                                std::to_string(Code::KELVO_REWARD_CAMP_NO_REWARD),
                                "招待特典としてダイヤ50個を受け取りました。"));
  // Granted and refused links are both gone; the one for another app was neither sent nor removed.
  EXPECT_THAT(CustomScheme::GetURLSchemeList(), ElementsAre("other.app://invite/1"));
  // 30 from the campaign and 50 from the invitation; the refused link adds nothing. Through the
  // unique_ptr the temporary store is an lvalue, and it lives to the end of the statement.
  EXPECT_EQ(load<Wallet>(*std::make_unique<Store>(folder_ / "server/server.db"), Login::Manager::Account(),
                         Wallet::kName)
                .free,
            80);
}

TEST_F(ServicesTest, ALinkThatCannotBeJudgedNowWaitsForTheNextReturn) {
  int asked = 0, failed = 0;
  kelvo->StartInitialize(
      "talvinn.kelvo",
      [&](auto request, auto finished, bool, bool) {
        // The server isn't asked here: this sender ends the request and answers at once, always
        // with the same code.
        ++asked;
        request->Exit();
        finished(nullptr, Code::KELVO_REWARD_GIFTBOX_FULL, "");
      },
      {}, platform::Callback<int, const std::string&>::always([&](int, auto&) { ++failed; }));
  platform::addLaunchLink("talvinn.kelvo://campaign/a;b");
  // Ten frames would show a repeat without a return. The counts have to be 1 and 1, then 2 and 2.
  for (int returns = 1; returns < 3; ++returns) {
    sendToBackgroundAndBack();
    frames(10);
    EXPECT_EQ(asked, returns);
    EXPECT_EQ(failed, returns);
  }
  // Unlike a refused link, this one is kept. Its semicolon comes back as %3B, while the colon and
  // the slashes stay.
  EXPECT_THAT(CustomScheme::GetURLSchemeList(), ElementsAre("talvinn.kelvo://campaign/a%3Bb"));
}

}  // namespace
}  // namespace server
