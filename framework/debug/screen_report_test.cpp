#include "framework/debug/screen_report.h"

#include <gmock/gmock.h>

#include "platform/files/testing/scratch_data.h"
#include "platform/net/testing/tls_server.h"
#include "platform/render/window.h"
#include "platform/services/hardware.h"

namespace QRVFW::DevCap {

using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;

// A page that takes reports and wants its token back.
class ScreenReportTest : public testing::Test {
 protected:
  ScreenReportTest() {
    platform::Loop::reset();
    platform::Clock::stepReal(true);
    EXPECT_TRUE(platform::Window::openHeadless());
    server.http.Get("/token", [this](auto&, auto& reply) {
      reply.set_header("Set-Cookie", "csrftoken=abc; Path=/; Secure");
      reply.set_header("Set-Cookie", "session=7; HttpOnly");
      reply.set_content("the token", "text/plain");
      if (hasNoToken) reply.status = 500;
    });
    server.http.Post("/report", [this](const httplib::Request& request, auto& reply) {
      got = request;
      reply.set_content("thanks", "text/plain");
    });
    server.http.Get("/never", [this](auto&, auto&) { waitForEnd(); });
    server.http.Post("/never", [this](auto&, auto&) { waitForEnd(); });
    server.start();
    Manager::DevCapEnable = true;
    Manager::uploadURL = server.url("/report");
    manager = platform::Node::create("report")->add<Manager>();
  }
  ~ScreenReportTest() override {
    ends = true;
    platform::Loop::reset();
    Manager::DevCapEnable = false;
    Manager::uploadURL.clear(), Manager::token.clear();
  }
  void waitForEnd() const {
    while (!ends) ::usleep(1000);
  }
  static void frames(int count, float seconds) {
    while (count-- > 0) platform::Loop::frame(seconds);
  }
  void untilTold(std::size_t count) {
    for (int i = 0; i < 500 && told.size() < count; ++i)
      platform::Outside::waitForWork(0.1), frames(1, 0.001f);
    frames(2, 0.001f);
  }
  RequestRef request(const std::string& path = "/report") {
    return Request::Create(
        server.url(path), "seen", "given=1",
        UploadEndEvent::always([this](bool success, auto& text, auto& cookie) {
          told.push_back((success ? "+" : "-") + text + (cookie.empty() ? "" : " " + cookie));
        }));
  }
  std::string field(const std::string& name) const { return got.get_file_value(name).content; }
  static Manager::Image image() { return std::make_shared<platform::Bitmap>(2, 2); }

  platform::ScratchData data;
  std::atomic<bool> ends = false, hasNoToken = false;
  httplib::Request got;
  platform::TlsServer server;
  platform::Ref<Manager> manager;
  std::vector<std::string> told;
};

TEST_F(ScreenReportTest, SendsThePictureWithTheTokenAndItsCookies) {
  Manager::userID = 42;
  manager->StartCaptureAndUploadWithToken(request("/token"), request());
  untilTold(2);
  std::string cookies = got.get_header_value("Cookie");
  EXPECT_THAT(cookies, AnyOf("csrftoken=abc; session=7", "session=7; csrftoken=abc"));
  EXPECT_THAT(told, ElementsAre("+the token " + cookies, "+thanks"));
  EXPECT_EQ(got.get_header_value_count("Cookie"), 1u);
  EXPECT_EQ(got.get_header_value("Referer"), server.url("/report"));
  EXPECT_EQ(field("csrfmiddlewaretoken"), "the token");
  EXPECT_EQ(field("Account"), "42");
  EXPECT_EQ(field("Memo"), "seen");
  EXPECT_NE(field("OS"), "");
  std::string png = field("Capture");
  auto picture =
      platform::Bitmap::decode({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()}, "it");
  ASSERT_TRUE(picture);
  EXPECT_EQ(std::to_string(picture->width), field("Width"));

  // Without a new one the last one has to do.
  hasNoToken = true;
  manager->StartCaptureAndUploadWithToken(request("/token"), request());
  untilTold(4);
  EXPECT_EQ(told.back(), "+thanks");
  EXPECT_EQ(got.get_header_value("Cookie"), "");
  EXPECT_EQ(field("csrfmiddlewaretoken"), "the token");
}

TEST_F(ScreenReportTest, LaterHeadersReplaceThoseOfTheSameName) {
  using Headers = platform::HttpClient::Headers;
  Manager::uploadUserAgent = "bench";
  EXPECT_EQ(Manager::CreateWWWHeaders({{"Content-Type", "a"}, {"user-agent", "b"}}, {{"content-type", "c"}}),
            (Headers{{"User-Agent", "bench"}, {"content-type", "c"}}));
  Manager::uploadUserAgent.clear();
  EXPECT_THROW(Manager::KeyToFieldValue("Password", *request()), std::invalid_argument);
}

TEST_F(ScreenReportTest, EndsInTimeAndOneByOne) {
  manager->StartUpload(request(), nullptr);
  EXPECT_THAT(told, ElementsAre(std::string("-") + ErrorMessage::ImageInvalid));
  told.clear();

  manager->StartUpload(request("/never"), image());
  manager->StartRequestToken(request("/never"));
  manager->StartUpload(request(), image());
  manager->StartRequestToken(request("/token"));
  EXPECT_THAT(told, ElementsAre(std::string("-") + ErrorMessage::UploadingNow,
                                std::string("-") + ErrorMessage::RequestingTokenNow));
  told.clear();
  frames(10, 0.5f);
  EXPECT_THAT(told, IsEmpty());
  frames(2, 0.5f);
  EXPECT_THAT(told, ElementsAre(std::string("-") + ErrorMessage::RequestTokenTimeOut));
  frames(10, 0.5f);
  EXPECT_EQ(told.back(), std::string("-") + ErrorMessage::UploadTimeOut);

  manager->StartUpload(request(), image());
  untilTold(3);
  EXPECT_EQ(told.back(), "+thanks");
}

TEST_F(ScreenReportTest, FiveShakesInARow) {
  auto shake = [&](int count) {
    platform::Hardware::acceleration = {0, 2, 2};
    bool triggered = false;
    while (count-- > 0) triggered = manager->IsCaptureTriggerOn();
    platform::Hardware::acceleration = {0, 1, 0};
    return triggered;
  };
  EXPECT_FALSE(shake(4));
  EXPECT_FALSE(manager->IsCaptureTriggerOn());
  EXPECT_FALSE(shake(4));
  EXPECT_TRUE(shake(1));
  EXPECT_FALSE(shake(1));
}

TEST_F(ScreenReportTest, NothingIsSentWhileItIsOff) {
  manager->remove();
  Manager::DevCapEnable = false;
  platform::Node::create("another")->add<Manager>();
  frames(1, 0.1f);
  EXPECT_FALSE(Manager::Instance());
  Manager::UploadRequest(request(), image());
  Manager::TokenRequest(request("/token"));
  frames(2, 0.1f);
  EXPECT_EQ(platform::Outside::workUnderWay(), 0);
  EXPECT_THAT(told, IsEmpty());
}

}  // namespace QRVFW::DevCap
