/*
 * Plays the shop's windows and the store's purchases from the player's side, by pressing labelled
 * buttons and comparing what is shown with what the server holds. The fixture wraps the server's
 * routes so that a test can make one of them refuse or stay silent, and counts in `ends` how often
 * a chain reports that it is over. Requests are answered on another thread, so tests wait with
 * until() for a visible effect, and use a few more frames to catch a second, unwanted one.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/manager.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "game/data/testing/master_data.h"
#include "game/shop/dialogs/manager.h"
#include "game/shop/iap_control.h"
#include "game/ui/screen/header.h"
#include "platform/services/billing.h"
#include "platform/ui/look.h"
#include "server/testing/player_test.h"

namespace Vexa::Common::UI::Shop {
namespace {

using Common::Shop::InAppPurchase::IapControl;
using platform::Node;
using platform::ScriptedStore;
using Ui = QRVFW::uGUI::Manager;

constexpr int kDrink = 8001;  // 5 SP

// Each row expects the uses that fill the gauge and those that may go beyond. In the second row 30
// are lacking at 10 points each, which makes 3 and 4; in the third only 2 are held, which caps
// both. A full gauge, 0 points or a maximum of 0 still gives 1.
TEST(UsesTest, CountsWhatMakesSense) {
  struct {
    int category, points, held, now, max, toMax, overMax;
  } cases[] = {
      {3, 10, 3, 45, 40, 1, 1}, {3, 10, 5, 10, 40, 3, 4}, {3, 10, 2, 10, 40, 2, 2}, {2, 50, 9, 10, 40, 2, 1},
      {3, 0, 3, 10, 40, 1, 1},  {2, 50, 3, 0, 0, 1, 1},   {1, 10, 3, 0, 40, 1, 1},
  };
  for (auto& c : cases) {
    Uses::Option option{
        .use_type = 2, .user_item_num = c.held, .recovery_point = c.points, .category = c.category};
    Uses uses = Uses::of(option, {.now = c.now, .max = c.max}, Stamina::SP);
    EXPECT_EQ(std::pair(uses.toMax, uses.overMax), std::pair(c.toMax, c.overMax))
        << c.category << " " << c.now;
  }
}

// A player in the windows, on a server that can fail.
class ShopTest : public server::PlayerTest {
 protected:
  ShopTest() {
    platform::Look::read();
    Ui::Initialize(Node::create("UI"), Node::create("camera")->add<platform::Camera>());
    auto boot = Node::create("game");
    boot->add<QRVFW::Common::Time::Manager>();
    boot->add<Context>();
    addMasterData(R"({"Item":[{"id":8001,"type":1,"name":"SPドリンク","text":"SPを5回復します。"}]})");
    // Stands in for the player at an error message: it counts the message, repairs the server and
    // presses the button that repeats the request. The repair has to come first, or the repetition
    // would fail as well.
    dataHooks().showMessage = [this](SystemMessage message) {
      ++messages;
      breakRequest({});
      message.pressed(0);  // again
    };
    // Each route's own answer is saved in faultless_ and also captured by the wrapper, which calls
    // it unless this path is the broken one. A broken route returns before its own answer runs, so
    // a refused or unanswered request changes nothing for the player.
    for (auto& [path, route] : server::routes())
      route.answer = [this, path = path, own = faultless_[path] = route.answer](auto& fields, auto& caller) {
        Fault fault = brokenRequest();
        if (path != fault.path) return own(fields, caller);
        if (fault.code == 0) throw server::Unavailable();
        QRVFW::Http::Response reply;
        reply.res_code = fault.code;
        return "{" + server::commonMembers(reply) + "}";
      };
    Header::Manager::SetHeadStatus(get<::HttpRequest::ItemShop::ShopRequest>().head);
  }
  // The wrappers and the message hook capture `this` but sit in tables that outlive the fixture,
  // so both are reset here, while faultless_ still exists.
  ~ShopTest() override {
    stop();
    for (auto& [path, route] : server::routes()) route.answer = faultless_[path];
    dataHooks() = {};
    platform::BillingService::set(nullptr);
  }

  // The newest button with that label, or the first one, as soon as it can be pressed.
  void press(const std::string& label, bool first = false) {
    platform::Ref<platform::Button> found;
    // Later matches replace earlier ones, so the last in the walk wins unless `first` is set.
    // Buttons that can't be pressed yet are passed over, and the search is repeated until one is
    // found.
    until([&] {
      for (auto& text : Ui::Root()->componentsBelow<platform::Text>())
        if (auto button = text->text() == label ? text->componentAbove<platform::Button>() : nullptr)
          if (button->isInteractable() && !(first && found)) found = button;
      return bool(found);
    });
    if (found) found->click();
    frames(12);
  }
  static bool shows(const std::string& words) {
    auto texts = Ui::Root()->componentsBelow<platform::Text>();
    return std::ranges::any_of(texts,
                               [&](auto& text) { return text->text().find(words) != std::string::npos; });
  }
  Manager::End end() {
    return Manager::End::always([this] { ++ends; });
  }
  static int shownDiamonds() {
    auto& cp = *Header::Manager::GetHomeHeader()->user->cp;
    return cp.buy + cp.free;
  }

  struct Fault {
    std::string path;
    int code = 0;  // 0: no answer
  };
  void breakRequest(Fault fault) {
    std::lock_guard lock(mutex_);
    fault_ = std::move(fault);
  }
  int ends = 0, messages = 0;

 private:
  Fault brokenRequest() {
    std::lock_guard lock(mutex_);
    return fault_;
  }
  std::mutex mutex_;  // guards what the server's thread sees
  Fault fault_;
  std::map<std::string, decltype(server::Route::answer)> faultless_;
};

// The first Create loads the shop and its catalogue without a fault. GetInfo then drops both, so
// the first two paths are asked for again, while CreateBuyDia uses them and gets as far as the
// third request.
TEST_F(ShopTest, AChainThatIsRefusedEndsOnce) {
  for (const char* path : {"Shop.do", "ItemShopList.do", "CpShopList.do"}) {
    ends = 0;
    Manager::Create(Manager::Type::GetInfo, {}, {});
    frames(5);
    breakRequest({path, 104});
    if (path == std::string("CpShopList.do"))
      Manager::CreateBuyDia(end());
    else
      Manager::Create(Manager::Type::GetInfo, {}, end());
    until([&] { return ends > 0; });
    // Gives a second call of `end` the time to show up in the count.
    frames(5);
    EXPECT_EQ(ends, 1) << path;
    breakRequest({});
  }
  breakRequest({"ShopRecoveryList.do", 104});
  Manager::CreateRecoveryAP({}, end());
  // `ends` is still 1 from the last round, so the refused recovery list brings it to 2.
  until([&] { return ends == 2; });
}

TEST_F(ShopTest, StaminaIsPaidForOnceThoughTheAnswerIsMissing) {
  int before = held(kDrink);
  Manager::CreateRecoverySP({}, end());
  until([] { return shows("SPドリンク"); });
  press("使用する");  // the last one is for diamonds
  EXPECT_TRUE(shows("ダイヤ 30個を使用して"));
  press("キャンセル");
  EXPECT_EQ(ends, 0);
  press("閉じる");
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(held(kDrink), before);

  // Leaves 40 diamonds: enough for one recovery at 30, but not for two.
  change([](server::Player& player) { player.payCp(player.user.cp->buy + player.user.cp->free - 40); });
  Manager::CreateRecoverySP({}, end());
  press("使用する");
  // Code 0 means no answer. The message hook then repairs the route and repeats the request, so 40
  // - 30 = 10 diamonds remain after exactly one message.
  breakRequest({"UserTimeRecovery.do"});
  press("OK");
  until([] { return shows("回復しました。"); });
  EXPECT_EQ(messages, 1);
  EXPECT_EQ(diamonds(), 10);
  EXPECT_EQ(shownDiamonds(), 10);
  press("閉じる");
  EXPECT_EQ(ends, 2);

  // Too few for another one: nothing is sent.
  Manager::CreateRecoverySP({}, end());
  press("使用する");
  press("OK");
  EXPECT_TRUE(shows("ダイヤが 20個不足しています。"));
  press("キャンセル");
  EXPECT_EQ(ends, 3);
  EXPECT_EQ(diamonds(), 10);
}

TEST_F(ShopTest, ADrinkFillsItsGauge) {
  for (Stamina mode : {Stamina::AP, Stamina::SP}) {
    change([](server::Player& player) {
      for (auto* gauge : {&player.ap, &player.sp}) server::Player::refill(*gauge, -gauge->now);
    });
    Header::Manager::SetHeadStatus(get<::HttpRequest::ItemShop::ShopRequest>().head);
    int drink = mode == Stamina::AP ? 3001 : kDrink, before = held(drink);
    mode == Stamina::AP ? Manager::CreateRecoveryAP({}, end()) : Manager::CreateRecoverySP({}, end());
    // The first button belongs to the drink, the last one to diamonds.
    press("使用する", true);
    press("OK");
    until([] { return shows("回復しました。"); });
    EXPECT_EQ(held(drink), before - (mode == Stamina::AP ? 1 : 2));
    EXPECT_GT(RecoveryView::gaugeOf(*Header::Manager::GetHomeHeader(), mode).now, 0);
    press("閉じる");
  }
  EXPECT_EQ(ends, 2);
}

// Both codes show a message and hold `end` back until it is closed. After 201 the recovery window
// opens anew, so `end` waits for that one, too.
TEST_F(ShopTest, ARefusedUseTellsWhyAndEnds) {
  for (int code : {150000, 201}) {
    ends = 0;
    Manager::CreateRecoverySP({}, end());
    press("使用する");
    breakRequest({"UserTimeRecovery.do", code});
    press("OK");
    until([] { return !shows("よろしいですか"); });
    EXPECT_EQ(ends, 0);
    press("OK");
    breakRequest({});
    if (code == 201) press("閉じる");  // another look at what there is
    EXPECT_EQ(ends, 1) << code;
  }
}

TEST_F(ShopTest, WhatWasPaidForIsBookedOnce) {
  auto scripted = std::make_unique<ScriptedStore>();
  // The billing service takes ownership, so the plain pointer is kept for scripting the outcomes.
  // It is valid until the destructor replaces the service.
  ScriptedStore* store = scripted.get();
  platform::BillingService::set(std::move(scripted));
  auto shop = Node::create("shop");
  shop->add<IapControl::Store>();
  shop->add<IapControl>();
  IapControl::OnStart();
  until([] { return IapControl::IsPurchaseReady; });
  get<QRVFW::HttpRequest::InAppPurchase::UserAgeChangeExecRequest>(1990, 1, 1);

  int had = diamonds(), bought = 0;
  auto buy = [&](const char* product) {
    bool begins = IapControl::Buy(product, platform::Callback<>::always([&] { ++bought; }));
    // Refused while the first purchase is waiting, and before Buy stores anything, so the callback
    // of the first one is kept.
    EXPECT_FALSE(IapControl::Buy(product, {}));  // a second tap
    until([] { return !IapControl::IsBuying(); });
    frames(5);
    return begins;
  };
  using Outcome = ScriptedStore::Outcome;
  store->script.outcome = Outcome::Failed;
  EXPECT_TRUE(buy("jp.talvinn.dia.0060"));
  store->detectPurchase("jp.talvinn.promo.lantern");  // nobody's
  frames(20);
  EXPECT_EQ(bought, 0);
  store->script.outcome = Outcome::Deferred;
  EXPECT_TRUE(buy("jp.talvinn.dia.0060"));
  EXPECT_EQ(bought, 0);
  store->script.outcome = Outcome::Purchased;
  EXPECT_TRUE(buy("jp.talvinn.dia.0060"));
  EXPECT_EQ(bought, 1);
  // The promotion brings 100 and the one completed purchase 60; the failed and the deferred one
  // bring nothing. `bought` is 1 because the last Buy replaced the callback of the deferred one.
  EXPECT_EQ(diamonds(), had + 100 + 60);

  // By the player's taps.
  Header::Manager::SetHeadStatus(get<::HttpRequest::ItemShop::ShopRequest>().head);
  Manager::CreateBuyDia(end());
  press("購入する");
  until([] { return shows("ダイヤ[有償4900個、無償1100個]"); });
  EXPECT_EQ(DiaBuyView::BuyDiamondProductID(), "jp.talvinn.dia.6000");
  // The 6000 are the 4900 paid and 1100 free ones in the message, on top of the 160 from before.
  EXPECT_EQ(diamonds(), had + 160 + 6000);
  EXPECT_EQ(shownDiamonds(), diamonds());
  EXPECT_EQ(Manager::GetAddBuyCP() + Manager::GetAddFreeCP(), diamonds());
  press("閉じる");
  press("閉じる");
  EXPECT_EQ(ends, 1);
}

}  // namespace
}  // namespace Vexa::Common::UI::Shop
