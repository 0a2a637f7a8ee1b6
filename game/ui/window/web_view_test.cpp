/*
 * Tests the web window against a page that only records what it is told, and then the plain page
 * itself with a real picture and with links. The fixture installs TestPages as the service, so a
 * window opens a TestPage, which the test finds in TestPages::last. The test then plays the
 * browser by raising onFinished, onFailed, onMessage or onKey on it. Until it does, a load stays
 * under way.
 */
#include "game/ui/window/web_view.h"

#include <gtest/gtest.h>

#include "framework/http/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/input/input_feed.h"
#include "platform/render/bitmap.h"
#include "platform/web/plain_page.h"

namespace Vexa::Common::UI::WebView {
namespace {

using platform::Node;
using platform::Ref;

// Does only what a test tells it to.
struct TestPage : platform::WebPage {
  void load(const std::string& address, const std::string& cookie) override {
    loads.push_back({address, cookie});
  }
  void loadHtml(const std::string& text) override { html = text; }
  void run(const std::string&) override {}
  void addScheme(std::string) override {}
  void setScrollMarks(bool) override {}
  void show() override { shown = true; }
  void hide(float) override { shown = false; }
  std::vector<std::pair<std::string, std::string>> loads;
  std::string html;
  bool shown = false;
};
struct TestPages : platform::WebPages {
  // The page goes on the node of the area, which is how a test gets from the page to its
  // WebViewBase with component().
  Ref<platform::WebPage> open(const Ref<Node>& area) override { return last = area->add<TestPage>(); }
  static inline Ref<TestPage> last;
};

class WebViewTest : public QRVFW::uGUI::ScreenTest {
 protected:
  WebViewTest() { platform::WebPageService::set(std::make_unique<TestPages>()); }
  // The service and the session are shared by the whole process, so they are reset here and the
  // next test doesn't inherit them.
  ~WebViewTest() override {
    platform::WebPageService::set(nullptr);
    QRVFW::Http::Manager::SessionID.clear();
  }
  platform::ScratchData data;
};

TEST_F(WebViewTest, LoadsTheLatestAddressAndShowsFailures) {
  QRVFW::Http::Manager::SetServerRoot("sim", "https://game.example/api/");
  QRVFW::Http::Manager::SessionID = "s1";
  int closed = 0;
  auto window =
      View::Create("お知らせ", "https://game.example/a", platform::Callback<>::always([&] { ++closed; }));
  auto page = TestPages::last;
  auto area = page->component<WebViewBase>();
  // Asked for while the first page loads and replaced by the next call, so it never reaches the
  // page.
  area->PlayWebView("https://game.example@other.example/b");
  area->PlayWebView("http://game.example/c");
  frames(3);
  ASSERT_EQ(page->loads.size(), 1u);
  // The address has the host of the server root and uses https, so the session goes with it.
  EXPECT_EQ(page->loads[0].second, "JSESSIONID=s1");
  page->onFinished();
  EXPECT_TRUE(page->shown);
  frames(2);
  ASSERT_EQ(page->loads.size(), 2u);
  // The host is the same, but the address is plain http, so the cookie is empty.
  EXPECT_EQ(page->loads[1], std::pair(std::string("http://game.example/c"), std::string()));

  auto status = window->node().find("page/status");
  // A cancelled load must leave the status hidden, while the 404 after it shows up both in the
  // text of the page and in the status.
  page->onFailed(platform::WebPage::kCancelled);
  EXPECT_FALSE(status->active());
  page->onFailed(404);
  EXPECT_NE(page->html.find("[code:404]"), std::string::npos);
  EXPECT_EQ(status->component<platform::Text>()->text(), "http error status code:404");
  EXPECT_TRUE(status->active());

  page->onKey(platform::WebPage::kBackKey);
  frames(30);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(window);
}

TEST_F(WebViewTest, BackKeyClosesTheTopmost) {
  auto events = Node::create("events");
  events->add<platform::EventSystem>();
  events->add<platform::InputModule>();
  std::vector<Ref<View>> windows;
  for (int i = 0; i < 2; ++i) {
    windows.push_back(View::Create("お知らせ", "https://game.example/a"));
    frames(30);
  }
  // Goes from the top down. After the first key the upper window is gone and the lower one still
  // stands; after the second both are gone.
  for (std::size_t left : {1, 0}) {
    platform::InputFeed::escape(true);
    frames(30);
    EXPECT_FALSE(windows[left]);
    EXPECT_EQ(windows[0] != nullptr, left > 0);
  }
}

TEST_F(WebViewTest, PictureIsTappedOnce) {
  int taps = 0;
  // Unescaped, the quote in this address would end the attribute of the picture and the rest would
  // begin a script.
  View::CreatePict("https://game.example/'><script>.png", platform::Callback<>::always([&] { ++taps; }));
  auto page = TestPages::last;
  EXPECT_EQ(page->html.find("<script>"), std::string::npos);
  page->onMessage({"pictviewtap", "action", {}});
  EXPECT_EQ(taps, 0);  // not there yet
  page->onFinished();
  // The page has finished now, so the first of the three taps counts and the other two find the
  // flag set.
  for (int i = 0; i < 3; ++i) page->onMessage({"pictviewtap", "action", {}});
  EXPECT_EQ(taps, 1);
}

TEST_F(WebViewTest, OwnPagesAreCopiedAndRenewed) {
  auto copy = platform::Folders::persistent() / "html/oss.txt";
  EXPECT_EQ(View::GetFileUrl("/html/oss.txt"), "file:" + copy.string());
  EXPECT_TRUE(platform::Files::exists(copy));
  // Makes the copy differ from the packaged file, so the next call has to write it anew. The write
  // returns an error code, which is false on success.
  ASSERT_FALSE(platform::Files::write(copy, "an earlier version's"));
  View::GetFileUrl("/html/oss.txt");
  EXPECT_EQ(platform::Files::read(copy),
            platform::Files::read(platform::Folders::content() / "html/oss.txt"));
  // In turn: a path that climbs out of the folder, one without the leading slash, one that names
  // no file, and an empty one.
  for (const char* path : {"/../settings.xml", "html/oss.txt", "/html/none.txt", ""})
    EXPECT_EQ(View::GetFileUrl(path), "") << path;
  View::Create("", "file:/etc/hostname?https://");
  EXPECT_EQ(TestPages::last->loads.at(0).first, "");
}

// Where the device has no browser of its own.
TEST_F(WebViewTest, APictureIsSeenAndCanBeTapped) {
  // Takes the fake away, so that get() below returns the page that the service itself provides.
  platform::WebPageService::set(nullptr);
  auto file = platform::Folders::data() / "notice.png";
  ASSERT_TRUE(platform::Bitmap(320, 160, {0.2f, 0.5f, 1, 1}).write(file.string()));
  auto area = Node::create("area", QRVFW::uGUI::Manager::Root());
  area->add<platform::Rect>()->setSizeDelta({640, 480});
  auto page = platform::WebPageService::get().open(area);
  int taps = 0;
  page->addScheme("tap");
  page->onMessage.add(platform::Callback<const platform::WebPage::Message&>::always([&](auto&) { ++taps; }));
  page->loadHtml("<body><a href='tap://action'><img src='file:" + file.string() + "'></a></body>");
  page->show();
  frames(2);
  auto picture = page->node().find("picture");
  ASSERT_TRUE(picture->activeInTree());
  EXPECT_EQ(picture->component<platform::Image>()->sprite()->size(), platform::Vec2(320, 160));
  // The address of the picture must not turn up as text on the page.
  for (auto& text : page->node().componentsBelow<platform::Text>())
    EXPECT_EQ(text->text().find("notice"), std::string::npos);
  // A click on the picture follows the link around it, and the scheme "tap" added above brings it
  // back as a message.
  picture->component<platform::Button>()->click();
  EXPECT_EQ(taps, 1);

  int failed = 0;
  page->onFailed.add(platform::Callback<int>::always([&](int code) { failed = code; }));
  // A picture that can't be found is reported as 404, and the one shown before is hidden.
  page->loadHtml("<body><img src='file:/none.png'></body>");
  frames(2);
  EXPECT_EQ(failed, 404);
  EXPECT_FALSE(picture->active());
}

TEST(PlainPage, ReadsDocumentsAndLinks) {
  using platform::PlainPage;
  // The style is dropped, and the entity is decoded only once, so "&amp;lt;" gives "&lt;" and not
  // an angle bracket. The heading, the paragraph and the br each lead to a new line, while the
  // line break inside the paragraph shrinks to one space.
  EXPECT_EQ(
      PlainPage::textOf(
          "<html><head><style>*{}</style></head><body>\n  <h3>A &amp;lt;</h3>\n  <p>B<br>C\n c</p></body>"),
      "A &lt;\nB\nC c");
  // The scheme ends at "://" and the path at the question mark; the arguments keep the order they
  // have in the link.
  auto link = PlainPage::messageOf("web-browser://a/b?x=1&y=2");
  EXPECT_EQ(link.scheme + " " + link.path, "web-browser a/b");
  ASSERT_EQ(link.arguments.size(), 2u);
  EXPECT_EQ(link.arguments[1], std::pair(std::string("y"), std::string("2")));
}

}  // namespace
}  // namespace Vexa::Common::UI::WebView
