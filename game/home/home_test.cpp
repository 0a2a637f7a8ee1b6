/*
 * Checks the home screen without a server: replies are built by hand and given to the view or the
 * scene. HomeTest sets up the managers these need, and its tests work on a view alone or on jumps.
 * VisitTest boots the real Home scene with an empty reply and calls its windows directly. Scene
 * changes and closing windows take time, so the tests let frames pass before they look at the
 * outcome.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "framework/services/yelk_manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/home/home_scene.h"
#include "platform/files/preferences.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/web/web_page.h"

namespace Vexa::Scenes::Target {
// A destination that keeps the argument it was opened with, so a test can read what the jump
// passed on.
struct Scene : QRVFW::Scene::Base {
  ARGUMENTS(platform::Array<int>)
  void ReceiveArgument(const std::string&, const platform::Array<int>& values) {
    got.assign(values.begin(), values.end());
  }
  static inline std::vector<int> got;
};
}  // namespace Vexa::Scenes::Target
namespace Vexa::Scenes::Start {
// An empty scene to start from, so that a jump has something to leave.
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::Start
KNOWN(Vexa::Scenes::Start::Scene)
KNOWN(Vexa::Scenes::Target::Scene)

namespace Vexa::Scenes::Home {
namespace {

using ::HttpRequest::Home::SvHomeBanner;
using ::HttpRequest::Util::SvJumpAction;
using ::HttpRequest::Util::SvLink;
using platform::Node;
using QRVFW::Scene::Manager;

// `a` and `d` are the first and the last of the parameters; those between keep their defaults.
platform::Shared<SvJumpAction> jump(int type, const std::string& target, int a = 0, int d = 0) {
  return std::make_shared<SvJumpAction>(
      SvJumpAction{.type = type, .target = target, .para_a = a, .para_d = d});
}
platform::Shared<SvHomeBanner> banner(platform::Shared<SvJumpAction> act) {
  return std::make_shared<SvHomeBanner>(SvHomeBanner{.file = "banner", .act = std::move(act)});
}
platform::Shared<SvLink> link(SvLink link) { return std::make_shared<SvLink>(std::move(link)); }

class HomeTest : public QRVFW::uGUI::ScreenTest {
 protected:
  HomeTest() {
    auto boot = Node::create("boot");
    boot->add<Manager>();
    boot->add<QRVFW::YelkPass::Yelk::Manager>();
    boot->add<QRVFW::Common::Time::Manager>();
    Manager::Initialize("Vexa.Scenes");
  }
  // The hooks are shared by the whole program, so what one test puts there must not reach the
  // next.
  ~HomeTest() override { hooks() = {}; }
  // Each frame lasts 0.05 seconds, so 20 of them let one second pass.
  static void frames(int count) { ScreenTest::frames(count, 0.05f); }
};

TEST_F(HomeTest, ShowsWhatTheServerReplies) {
  auto view = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Home/ui_home_top", {.group = Scene::GroupName});
  ASSERT_TRUE(view);
  auto find = [&](const char* path) { return view->node().find(path); };
  auto text = [&](const char* path) { return find(path)->componentBelow<platform::Text>(true)->text(); };

  auto body = std::make_shared<View::Body>();
  body->train = link({.num_badge = 120, .info_txt = "あと4日"});
  body->news = link({.is_badge = true, .is_new = true, .num_badge = 5});
  body->present = link({.is_lock = true, .lock_txt = "第1章をクリア"});
  view->SetButtonStatus(body);
  EXPECT_EQ(text("train/info"), "あと4日");
  EXPECT_FALSE(find("train/campaign")->active());
  // A count of 120 is more than the mark has room for.
  EXPECT_EQ(text("train/mark"), "99+");
  EXPECT_EQ(find("links/info/mark")->children().size(), 1u);
  EXPECT_NE(text("links/info/mark"), "5");  // something new counts for more than how much
  EXPECT_TRUE(find("links/info/new")->active());

  // A lock tells its condition and keeps the way shut; the next reply opens it.
  int opened = 0;
  view->btnPresentAction.act = {view.get(), [&] { ++opened; }};
  // The button is locked, so this click must not reach the action; the lock lying on it answers
  // instead.
  view->btnPresentAction.btn->click();
  EXPECT_EQ(opened, 0);
  find("links/present/lock")->component<platform::Button>()->click();
  EXPECT_TRUE(Node::any("ui_txt_only_window"));
  body->present = link({.num_badge = 0});
  // The same view takes a second status, which proves that a lock can also be lifted.
  view->SetButtonStatus(body);
  view->btnPresentAction.btn->click();
  EXPECT_EQ(opened, 1);
  EXPECT_FALSE(find("links/present/lock")->active());

  // Offers that can't be had have neither a page nor a dot, and pages that are alone no arrows.
  auto pages = [&] { return find("banners/info/pages")->children().size(); };
  auto arrows = [&] { return find("banners/info/arrow_r")->children().size(); };
  View::Banners banners(0);
  for (auto& act : {jump(1, "Home"), jump(1, "NotYet"), jump(4, "OpenYelkOffer"), jump(5, "?")})
    banners.push_back(banner(act));
  view->SetInfoBanner(banners);
  // The dots are counted, of which there is one for each banner on offer: two of the four remain,
  // enough for arrows.
  EXPECT_EQ(pages(), 2u);
  EXPECT_EQ(arrows(), 1u);
  banners = View::Banners(0);
  // A banner without an action leads nowhere but is still shown, in contrast to a missing banner,
  // which hides its place.
  banners.push_back(banner(nullptr));
  view->SetInfoBanner(banners);
  EXPECT_EQ(pages(), 1u);
  EXPECT_EQ(arrows(), 0u);
  view->SetEventBanner(nullptr);
  EXPECT_FALSE(find("banners/event")->active());
}

TEST_F(HomeTest, LeadsWhereTheServerWants) {
  // Neither a missing action nor an unknown name may do any harm; the test just has to get past
  // them.
  Scene::JumpAction(nullptr);
  Scene::JumpAction(jump(4, "NoSuchAction"));
  // An address opens in a window over the screen, so no scene is needed yet. The window is
  // recognised by the address among its texts.
  Scene::JumpAction(jump(2, "https://shiomi.example/news"));
  auto page = Node::any("ui_webview_window");
  ASSERT_TRUE(page);
  auto texts = page->componentsBelow<platform::Text>(true);
  EXPECT_TRUE(
      std::ranges::any_of(texts, [](auto& text) { return text->text().ends_with("shiomi.example/news"); }));

  Manager::BootScene("Start");
  frames(20);
  Scene::JumpAction(jump(1, "Target", 0, 7));
  frames(20);
  ASSERT_TRUE(Manager::CurrentScene());
  EXPECT_EQ(Manager::CurrentScene()->sceneId->text(), "Target");
  // All four parameters arrive in order, the unset ones as 0.
  EXPECT_THAT(Target::Scene::got, testing::ElementsAre(0, 0, 0, 7));
}

class VisitTest : public HomeTest {
 protected:
  // The scratch data is a member and so exists before this body runs; the scene already finds it
  // when it boots. The reply is set before booting as well, but is as good as empty.
  VisitTest() {
    Scene::LocalHomeResponse = std::make_shared<Scene::Response>();
    Manager::BootScene("Home");
    frames(1);
    scene = dynamic_cast<Scene*>(Manager::CurrentScene().get());
  }
  ~VisitTest() override { Scene::LocalHomeResponse = {}; }
  static platform::Ref<platform::WebPage> page() {
    return QRVFW::uGUI::Manager::Root()->componentBelow<platform::WebPage>();
  }
  // Counts how often a window reports that it is done.
  platform::Callback<> closed() {
    return platform::Callback<>::always([this] { ++closings; });
  }

  platform::ScratchData data;
  Scene* scene = nullptr;
  int closings = 0;
};

// Two notices lead to the same screen. A tap on the first leaves Home, so the second must not be
// opened, nor counted as seen.
TEST_F(VisitTest, ANoticeThatLeadsAwayIsTheLast) {
  ASSERT_TRUE(scene);
  for (int id : {1, 2}) {
    auto notice = std::make_shared<::HttpRequest::Home::SvNotice>();
    notice->id = id, notice->view_cnt = 1, notice->end_time = std::numeric_limits<std::int64_t>::max();
    notice->file = "https://shiomi.example/notice.png";
    notice->act = jump(1, "Target");
    Scene::LocalHomeResponse->notice.push_back(notice);
  }
  scene->OpenPictureWebViewList(closed());
  ASSERT_TRUE(page());
  page()->onFinished();
  page()->onMessage({"pictviewtap", "action", {}});
  frames(20);
  EXPECT_EQ(Manager::CurrentScene()->sceneId->text(), "Target");
  // Each notice has its own counter: 1 for the one that was shown, 0 for the one that wasn't.
  EXPECT_EQ(platform::Preferences::read("PictViewIdCount_1", 0), 1);
  EXPECT_EQ(platform::Preferences::read("PictViewIdCount_2", 0), 0);
}

// Both the visit and the player's own tap open it.
TEST_F(VisitTest, TheNewsPageRemembersHowItWasClosed) {
  ASSERT_TRUE(scene);
  std::vector<platform::Ref<Common::UI::WebView::View>> pages;
  // Forced opening must work although the first call has opened the page already, so two windows
  // are there after the loop.
  for (bool force : {false, true}) {
    scene->OpenDailyInfoView(closed(), force);
    pages = QRVFW::uGUI::Manager::Root()->componentsBelow<Common::UI::WebView::View>();
  }
  ASSERT_EQ(pages.size(), 2u);
  for (auto& page : pages) {
    page->SetToDayUnView(true, true);
    page->CloseWindow();
    // The callback runs once the window has left, hence the wait before counting.
    frames(20);
  }
  EXPECT_EQ(closings, 2);
  EXPECT_EQ(platform::Preferences::read("IsUnViewHomeInfo", 0), 1);
  scene->is_dailyinfo_view_session = false;  // the next start, on the same day
  scene->OpenDailyInfoView(closed(), false);
  // Two closings came from the windows; the third comes at once, since the stored choice keeps the
  // page shut.
  EXPECT_EQ(closings, 3);
  EXPECT_FALSE(page());
}

}  // namespace
}  // namespace Vexa::Scenes::Home
