#include <gtest/gtest.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/item_data.h"
#include "game/data/testing/master_data.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "platform/services/testing/phone.h"

namespace Vexa::Common::UI {
namespace {

using platform::Node;

// What the main screens have at their edges, on a phone.
class StripTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Ownership of the phone moves to the service. `phone` is a bare pointer for changing its
  // values, and isn't to be used once the destructor has set the service to null.
  StripTest() {
    auto made = std::make_unique<platform::Phone>();
    phone = made.get();
    platform::DeviceService::set(std::move(made));
    Node::create("time")->add<QRVFW::Common::Time::Manager>();
  }
  ~StripTest() override { platform::DeviceService::set(nullptr); }
  // Both strips go before the base class tears down the screen, also after a test that made only
  // the header.
  void TearDown() override {
    Header::Manager::Dispose();
    Footer::Manager::Dispose();
    ScreenTest::TearDown();
  }
  platform::Phone* phone;
};

TEST_F(StripTest, ShowsTheBattery) {
  Header::Manager::Create(Header::TYPE::NORMAL);
  auto battery = Node::any("ui_status_part")->find("strip/clock/battery");
  auto shown = [&](float level, bool charges) {
    phone->battery = level, phone->charges = charges;
    frames(1);
    std::string segments;
    for (const char* name : {"1", "2", "3", "4", "5"}) segments += battery->find(name)->active() ? name : "";
    return segments + (battery->find("charging")->active() ? "+" : "");
  };
  // The expected segments fit a level in fifths, rounded down: 0.5 is 2.5 fifths and lights two,
  // 0.9 is 4.5 and lights four, 0.04 lights none.
  EXPECT_EQ(shown(0.5f, false), "12");
  EXPECT_EQ(shown(0.9f, true), "1234+");
  EXPECT_EQ(shown(0.04f, false), "");
  EXPECT_TRUE(battery->active());
  // A negative level hides the battery as a whole, while an empty one still shows its frame.
  shown(-1, false);
  EXPECT_FALSE(battery->active());
}

TEST_F(StripTest, StaysClearOfTheNotch) {
  openWindow();
  phone->area = {64, 0, 1334 - 2 * 64, 750 - 32};
  phone->battery = 0.6f;
  phone->charges = true;
  Header::Manager::Create(Header::TYPE::NORMAL);
  Header::Manager::Start();
  Footer::Manager::Create(Footer::Manager::NowTab::Home);
  Footer::Manager::Start();
  frames(30);
  picture("strips");
  // The left edge, taken as the centre less half the width. The middle of the screen is 0, so a
  // screen 1334 wide begins at -667.
  auto left = [](const char* strip, const char* path) {
    Node& node = *Node::any(strip)->find(path);
    return node.position().x - node.rect()->width() / 2;
  };
  // What the player reads or taps starts at -603 or further right, while the background of the bar
  // still has to reach the edge of the screen.
  EXPECT_GE(left("ui_status_part", "strip/player"), -667 + 64);
  EXPECT_GE(left("ui_footer_menu_part", "bar/Home"), -667 + 64);
  EXPECT_LE(left("ui_footer_menu_part", "bar/bg"), -667);
}

TEST_F(StripTest, CoinsThatHaveComeCountUp) {
  openWindow();
  addMasterData(R"({"Item":[{"id":1,"type":1,"name":"コイン"}]})");
  auto own = [](int coins) {
    auto record = std::make_shared<HttpRequest::Item::SvItem>();
    record->uniq_id = record->id = 1, record->num = coins;
    ItemData::update(platform::Shared<HttpRequest::Item::SvItem>(record));
  };
  auto head = std::make_shared<Header::SvHomeHeader>();
  head->user = std::make_shared<HttpRequest::User::SvUser>();
  head->adv_stm = head->mgm_stm = std::make_shared<Header::SvUserAp>();
  auto show = [&] {
    Header::Manager::SetHeadStatus(platform::Shared<Header::SvHomeHeader>(head));
    Header::Manager::Create(Header::TYPE::NORMAL);
    Header::Manager::Start();
    frames(15);
    return Node::any("ui_status_part")->find("strip/coins");
  };
  own(29500);
  EXPECT_FALSE(show()->find("gain")->active()) << "the first header has nothing to compare";
  // The amount seen before has to outlive this: the next header is a new one, and still shows
  // 30000 - 29500 = 500 as the gain.
  Header::Manager::Dispose();
  own(30000);
  auto coins = show();
  EXPECT_TRUE(coins->find("gain")->active());
  EXPECT_EQ(textAt(*coins, "gain/txt"), "+500");
  picture("strip_coins");
  // Compares text, which works here because an amount such as "29,900" has the same length and
  // sorts before "30,000".
  EXPECT_LT(textAt(*coins, "txt"), "30,000");
  frames(20);
  EXPECT_EQ(textAt(*coins, "txt"), "30,000");
  EXPECT_FALSE(coins->find("gain")->active());
}

}  // namespace
}  // namespace Vexa::Common::UI
