/*
 * Checks the title bar through the nodes of its prefab: when it takes touches, when its title
 * changes and which page its help button opens. The tests move time on with `frames`, in steps of
 * 0.05, so the expectations between animations depend on the number of frames. Both work on the
 * same static manager, and the second also fills the shared game data and the tutorial state.
 */
#include "game/ui/screen/head_title.h"

#include <gtest/gtest.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/ui/window/web_view.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Common::UI::HeadTitle {
namespace {

using platform::Callback;
using platform::Node;
using Tutorial = Scenes::Tutorial::Manager;

class HeadTitleTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Searches anew on each call, because Create replaces the bar and a kept node would belong to
  // the old one. A bar has to be there.
  static platform::Ref<Node> find(const char* path) { return Node::any("ui_top_title_part")->find(path); }
  static std::string title() { return find("bar/line/title")->component<platform::Text>()->text(); }
  static bool takesTouches() {
    return Node::any("ui_top_title_part")->component<platform::CanvasGroup>()->catchesTouches();
  }
  static void frames(int count) { ScreenTest::frames(count, 0.05f); }

  platform::ScratchData data;
};

TEST_F(HeadTitleTest, ChangesItsTextsOutOfSight) {
  int backs = 0;
  // No bar exists yet, so this has to pass without any effect.
  Manager::Reset({.title = "nobody sees it"}, false);
  Manager::Create({.title = "replaced"});
  Manager::Create({.title = "フォト", .back = Callback<>::always([&] { ++backs; }), .icon = false});
  Manager::Start();
  // Touches are let in by the end of the entry animation, not by its start.
  EXPECT_FALSE(takesTouches());
  frames(8);
  EXPECT_TRUE(takesTouches());
  EXPECT_TRUE(find("bar/line/back/word")->active());
  EXPECT_FALSE(find("bar/line/back/icon")->active());
  find("bar/line/back")->component<platform::Button>()->click();
  EXPECT_EQ(backs, 1);

  Manager::Reset({.title = "強化"}, true);
  // The bar is on its way out: touches are off at once, but the old title still stands.
  frames(1);
  EXPECT_EQ(title(), "フォト");
  EXPECT_FALSE(takesTouches());
  // Now the title has changed, yet the bar is still coming in and takes no touches.
  frames(4);
  EXPECT_EQ(title(), "強化");
  EXPECT_FALSE(takesTouches());
  frames(8);
  EXPECT_TRUE(takesTouches());
  // The new content has no back action, so the button of the earlier one has to disappear.
  EXPECT_FALSE(find("bar/line/back")->active());
}

TEST_F(HeadTitleTest, HelpLeadsToThePageOfTheScreen) {
  using ::HttpRequest::Util::SvKV_IntStr;
  using ::HttpRequest::Util::SvKV_StrStr;
  ::HttpRequest::BaseData::SvBaseData document;
  // One page is relative and one is a whole address, for the two ways an address is built.
  for (auto& [key, value] : {std::pair("HELP_URL_3", "03.html"), {"HELP_URL_4", "https://other.example/"}})
    document.Message.push_back(std::make_shared<SvKV_StrStr>(SvKV_StrStr{key, value}));
  document.Url.push_back(std::make_shared<SvKV_IntStr>(SvKV_IntStr{2, "https://help.example/"}));
  Context::data().basedata()->merge(document);

  auto isHelpShown = [] { return find("bar/help")->active(); };
  auto opened = [](int id) {
    Manager::Create({.help_id = id});
    find("bar/help")->component<platform::Button>()->click();
    auto window = Node::any("ui_webview_window");
    std::string text;
    for (auto& shown : window->componentsBelow<platform::Text>(true)) text += shown->text();
    // Otherwise the next search by name could find this window again.
    window->remove();
    return text;
  };
  EXPECT_NE(opened(3).find("https://help.example/03.html"), std::string::npos);
  // The line break in front proves that the base address was not put before a whole address.
  EXPECT_NE(opened(4).find("\nhttps://other.example/"), std::string::npos);
  Manager::Create({.help_id = 0});
  EXPECT_FALSE(isHelpShown());

  // The first run explains itself.
  Tutorial::tutorial_status = std::make_shared<::HttpRequest::Tutorial::TutorialStatusResponse>();
  Tutorial::tutorial_status->flag_list = Tutorial::Flags(0);
  // The last check means something only if these flags count as the first run. Id 3 did show the
  // button above, so the tutorial must be what hides it.
  ASSERT_TRUE(Tutorial::IsTutorial());
  Manager::Create({.help_id = 3});
  EXPECT_FALSE(isHelpShown());
}

}  // namespace
}  // namespace Vexa::Common::UI::HeadTitle
