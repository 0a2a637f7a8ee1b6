/*
 * Plays guides on a small screen with one button and checks what the player sees and which
 * callbacks run. The tests steer through the static calls of Manager and Simple::Scene, then let
 * time pass with frames() and touch with tap(). They read results from the node tree by path, so a
 * renamed node in a prefab breaks them. The fixture holds the master data, the button and a count
 * of its presses, which show whether a tap was held back by the guide or passed on.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/api/records/base_data.h"
#include "game/data/testing/master_data.h"
#include "game/guide/guide_manager.h"
#include "game/guide/guide_window.h"
#include "game/guide/simple_guide.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/services/testing/phone.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Tutorial {
namespace {

using GuideSystem::Manager;
using platform::Button;
using platform::EventSystem;
using platform::Node;
using platform::Ref;

// These repeat the flags in the master data below. Flag 90 has no name here; its list holds
// nothing but null, so it stands for a guide without steps.
constexpr int kTalk = 50, kSleeps = 60, kPages = 70, kNext = 80;

// A screen with one button in its middle, and some guides.
class GuideTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The order matters: the camera, the hook and the master data are set before anything is built,
  // and the page must exist before makeScreen() looks it up by name.
  GuideTest() {
    QRVFW::uGUI::Manager::CameraUI()->node().setLocalPosition({0, 0, -500});
    QRVFW::uGUI::hooks().overlayCamera = [] { return QRVFW::uGUI::Manager::CameraUI(); };
    addMasterData(R"({
      "TutorialFormat": [
        {"flag": 50, "list": [
          {"guide_type": 2, "text": "ようこそ。<br>案内します。"},
          null,
          {"text_upper": "ここを押してください。", "arrow_type": 3, "target_key": "arrow1", "button_key": "button1"},
          {"guide_type": 2, "text": "おわり", "arrow_type": 9, "spot_scale": 1, "target_key": "arrow1", "action_name": "OnGuideEnd"}]},
        {"flag": 60, "list": [
          {"text": "一"}, {"text": "二", "action_name": "OnGuideSleep"}, {"text": "三", "action_name": "Ring"}]},
        {"flag": 70, "list": [
          {"guide_type": 1, "text": "一", "image": "a"}, {"text": "二", "image": "b"}, {"text": "三", "image": "b"}]},
        {"flag": 80, "list": [{"text": "つづき"}]},
        {"flag": 90, "list": [null]}]})");
    Node::create("page")->add<platform::Canvas>()->setCamera(QRVFW::uGUI::Manager::CameraUI());
    makeScreen();
    frames(1);
  }
  // The hooks are shared beyond this fixture, so the camera set above is taken out again before
  // the next test.
  ~GuideTest() override { QRVFW::uGUI::hooks() = {}; }

  // Can be called again after the screen was removed: both refs then mean the new button, while
  // the count of presses runs on.
  void makeScreen() {
    screen = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/piece/button_blue", {.root = Node::any("page")});
    button = screen->component<Button>();
    button->onClick().add({button.get(), [this] { ++pressed; }});
  }
  // Twenty frames make a second, so frames(10) is half a second and frames(60) is three.
  static void frames(int count) { ScreenTest::frames(count, 0.05f); }
  // Presses and releases at one point, counted from the middle of the screen where the button
  // starts. The two frames let whatever waits for the tap run before the caller looks.
  static void tap(platform::Vec2 fromMiddle = {0, 0}) {
    platform::Vec2 point = platform::kScreenSize / 2.f + fromMiddle;
    EventSystem::touch(point, true);
    EventSystem::touch(point, false);
    frames(2);
  }
  // The first completes the text.
  static void goOn(platform::Vec2 fromMiddle = {0, 0}) {
    tap(fromMiddle);
    tap(fromMiddle);
  }
  // Looked up anew on each call, so it is null after the guide system was disposed of. The three
  // helpers below go through it unchecked and need an overlay that exists.
  static Ref<Node> overlay() { return Node::any("ui_tutorial_guide"); }
  static bool isShown(const char* path) { return overlay()->find(path)->activeInTree(); }
  static bool isDim() { return overlay()->find("dim")->component<platform::Image>()->enabled(); }
  // The raw text with its colour and size tags, which is why the tests look for a part of it and
  // don't compare the whole.
  static std::string words() {
    auto talk = overlay()->find("safe/talk/ui_talk_frame/txt_part_talk/txt_talk");
    return talk->component<platform::Text>()->text();
  }

  platform::ScratchData data;
  Ref<Node> screen;
  Ref<Button> button;
  int pressed = 0;
};

TEST_F(GuideTest, ItsWordsKeepClearOfTheBarAtTheLowerEdge) {
  constexpr float kBar = 32;
  auto phone = std::make_unique<platform::Phone>();
  phone->area.height -= kBar;
  platform::DeviceService::set(std::move(phone));
  ASSERT_TRUE(Manager::Create(kTalk));
  Manager::Start();
  frames(1);
  auto talk = overlay()->find("safe/talk");
  // The origin is the middle of the screen, so the lower edge lies at minus half the height. The
  // bottom of the talk box, its position plus the y of its box, has to stay at least 32 above
  // that.
  EXPECT_GE(talk->position().y + talk->rect()->box().y, -platform::kScreenSize.y / 2 + kBar);
  platform::DeviceService::set(nullptr);
}

TEST_F(GuideTest, LeadsThePlayerToAButton) {
  // 7 isn't in the master data and 90 has only a null step; both count as no guide.
  for (int flag : {7, 90}) EXPECT_FALSE(Manager::Create(flag));
  EXPECT_FALSE(Manager::IsNowGuideActive(kTalk));
  ASSERT_TRUE(Manager::Create(kTalk));
  std::vector<int> ends;
  // A second end function joins the first and doesn't replace it. Both are expected at the end, in
  // this order.
  for (int i : {1, 2}) Manager::SetEndFunc({button.get(), [&ends, i] { ends.push_back(i); }});
  EXPECT_FALSE(overlay()->active());
  Manager::Start();
  // A second start of a running guide must not disturb its first step.
  Manager::Start();
  EXPECT_TRUE(isDim() && isShown("safe/guide") && !isShown("pointer"));
  // Closes the tags that SetTalkText puts in front of the words. Found right after the last word,
  // it shows that the first tap completed the text.
  const std::string end = "</size></color>";
  tap();
  EXPECT_THAT(words(), testing::HasSubstr("ようこそ。\n案内します。" + end));
  EXPECT_TRUE(isShown("safe/talk/ui_talk_frame/null_txt_icon"));
  tap();  // reaches the guide, not the button below

  // The next step stands above, and waits for its button and its target.
  EXPECT_GT(overlay()->find("safe/talk")->localPosition().y, 0);
  EXPECT_FALSE(isShown("safe/guide") || isShown("pointer") || isDim());
  // Both taps miss the button, and neither control nor target is known yet, so the step stays
  // where it is.
  goOn({300, 200});
  EXPECT_EQ(pressed, 0);
  Manager::SetOnClickButton("button1", button);
  Manager::SetTargetTransform("arrow1", screen);
  frames(2);
  EXPECT_EQ(pressed, 0);
  // Type 3 is the third arrow, at the lower left. The step gives no spot_scale, so the circle
  // stays off.
  EXPECT_TRUE(isShown("pointer/ui_attention_arrow/anim_root/null_center/null_arrow_low_l"));
  EXPECT_FALSE(isShown("pointer/ui_attention_arrow/anim_root/null_center/circle"));

  // Its pointer goes wherever the target does.
  screen->setLocalPosition({100, 0, 0});
  frames(1);
  EXPECT_EQ(overlay()->find("pointer")->position(), screen->position());
  // The button now stands at x = 100. The first tap passes 200 above it and does nothing; the
  // second hits it, presses it and leads to the next step.
  tap({100, 200});
  EXPECT_EQ(pressed, 0);
  tap({100, 0});
  EXPECT_EQ(pressed, 1);
  EXPECT_THAT(words(), testing::Not(testing::HasSubstr("押して")));

  frames(2);
  // Type 9 is outside 1 to 8 and falls back to the arrow at the upper left. A spot_scale of 1
  // turns the circle on.
  EXPECT_TRUE(isDim() && isShown("pointer/ui_attention_arrow/anim_root/null_center/null_arrow_top_l") &&
              isShown("pointer/ui_attention_arrow/anim_root/null_center/circle"));
  EXPECT_TRUE(Manager::IsNowGuideActive(kTalk) && ends.empty());
  // Time for the short text to run out, so that the single tap below ends the guide and isn't
  // spent on completing the words.
  frames(5);
  tap({100, 0});
  EXPECT_THAT(ends, testing::ElementsAre(1, 2));
  EXPECT_FALSE(Manager::IsNowGuideActive(kTalk) || overlay()->active());
  EXPECT_EQ(pressed, 2);  // the last tap reaches what it points out
  // With the overlay gone the button gets the tap directly.
  tap({100, 0});
  EXPECT_EQ(pressed, 3);
}

TEST_F(GuideTest, SleepsAndGoesOn) {
  // Starts at -1, because 0 would be a valid step index.
  int rings = -1, ended = 0;
  ASSERT_TRUE(Manager::Create(kSleeps));
  Manager::SetActionFunc("Ring", {button.get(), [&](int step) { rings = step; }});
  Manager::SetEndFunc({button.get(), [&] { ++ended; }});
  Manager::Start();
  goOn();
  goOn();
  // The second step named OnGuideSleep: the overlay is hidden, yet the guide still counts as
  // active.
  EXPECT_TRUE(Manager::IsNowGuideActive(kSleeps) && !overlay()->active());
  Manager::Start();
  frames(10);
  EXPECT_THAT(words(), testing::HasSubstr("三"));
  goOn();  // the last step leads nowhere else, so it is over
  // The action gets the index counted from 0, so the third step reports 2.
  EXPECT_EQ(rings, 2);
  EXPECT_EQ(ended, 1);

  // Another one begins at its first step, whatever the last one was doing.
  Manager::Create(kSleeps);
  Manager::Start();
  goOn();
  goOn();
  Manager::Create(kNext);
  Manager::Start();
  frames(10);
  EXPECT_THAT(words(), testing::HasSubstr("つづき"));
}

TEST_F(GuideTest, OneGuidesEndCanBeginTheNext) {
  // The two kinds end by different ways, one through the overlay and one through its window. In
  // both, the end function creates a guide while the old one is still finishing.
  for (int first : {kSleeps, kPages}) {
    Manager::Create(first);
    Manager::SetEndFunc({button.get(), [] {
                           Manager::Create(kTalk);
                           Manager::Start();
                         }});
    Manager::Start();
    if (first == kSleeps) {
      goOn(), goOn();
      Manager::Start();
      goOn();
    } else {
      // Closing from code needs no visit to the last page, unlike the close button.
      Node::any("ui_tutorial_guide_window")->component<GuideWindow::UI::View>()->CloseWindow();
      frames(10);
    }
    EXPECT_TRUE(Manager::IsNowGuideActive(kTalk) && overlay()->active()) << first;
    frames(15);
    EXPECT_THAT(words(), testing::HasSubstr("ようこそ")) << first;
  }
}

TEST_F(GuideTest, NeverHoldsThePlayerAtWhatIsNotThere) {
  // The order counts: `loss >= Gone` below covers both cases in which the screen is removed.
  enum Loss { Hidden, Disabled, Gone, ScreenLeft };
  for (Loss loss : {Hidden, Disabled, Gone, ScreenLeft}) {
    int ended = 0;
    auto rest = Node::create("rest");
    Manager::Create(kTalk);
    // Not tied to the button as in the other tests, since this one removes the button and still
    // counts.
    Manager::SetEndFunc(platform::Callback<>::always([&] { ++ended; }));
    Manager::SetOnClickButton("button1", button);
    // Only ScreenLeft loses the target along with the button. In the other rounds the target stays
    // and just the button can't be pressed.
    Manager::SetTargetTransform("arrow1", loss == ScreenLeft ? screen : rest);
    Manager::Start();
    goOn();
    frames(2);
    if (loss == Hidden) screen->setActive(false);
    if (loss == Disabled) button->setInteractable(false);
    if (loss >= Gone) screen->remove(), frames(1);
    if (loss != ScreenLeft) goOn();
    EXPECT_TRUE(overlay()->active()) << loss;  // it may come back
    frames(60);
    EXPECT_FALSE(overlay()->active()) << loss;
    EXPECT_EQ(ended, loss != ScreenLeft) << loss;  // left in the middle it isn't done
    EXPECT_EQ(pressed, 0);
    if (screen) screen->setActive(true), button->setInteractable(true);
    // Gone needs a new button for the round after it; ScreenLeft is the last round.
    if (loss == Gone) makeScreen();
  }
  Manager::Dispose();
  frames(1);
  EXPECT_FALSE(Node::any("ui_tutorial_guide") || Node::any("TutorialGuideSystem"));
}

TEST_F(GuideTest, APagedGuideClosesAfterItsLastPage) {
  int ended = 0;
  Manager::Create(kPages);
  Manager::SetEndFunc({button.get(), [&] { ++ended; }});
  Manager::Start();
  frames(10);
  EXPECT_FALSE(overlay()->active());
  auto window = Node::any("ui_tutorial_guide_window")->component<GuideWindow::UI::View>();
  // Packs the page into one string: number, caption, "o" or "-" for whether back, close and next
  // can be pressed, and ">" or "." for whether the left and right arrows are shown.
  auto look = [&] {
    std::string state = window->node().find("number")->component<platform::Text>()->text() + " " +
                        window->node().find("caption")->component<platform::Text>()->text();
    for (int i = 0; i < 3; ++i) state += window->BaseWindowView()->GetButton(i)->interactable() ? " o" : " -";
    for (const char* arrow : {"left", "right"}) state += window->node().find(arrow)->active() ? " >" : " .";
    return state;
  };
  auto press = [&](int index) {
    window->BaseWindowView()->GetButton(index)->click();
    frames(30);
    return look();
  };
  // On the first page there is no way back, and close stays off until the last page has been seen.
  EXPECT_EQ(look(), "1/3 一 - - o . >");
  EXPECT_EQ(press(2), "2/3 二 o - o > >");
  auto pages = window->node().find("pages")->component<platform::ScrollView>();
  float before = pages->normalizedPosition().x;
  // Pages 2 and 3 share picture b, so the scroll jumps and one frame is enough. Three pages lie at
  // 0, 0.5 and 1.
  window->RightScroll();  // the same picture: no way between them
  frames(1);
  EXPECT_NEAR(before, 0.5f, 0.01f);
  EXPECT_NEAR(pages->normalizedPosition().x, 1, 0.01f);
  EXPECT_EQ(look(), "3/3 三 o o - > .");
  press(0);
  // Back on the first page close stays on, since the last page has been seen.
  EXPECT_EQ(press(0), "1/3 一 - o o . >");
  window->BaseWindowView()->GetButton(1)->click();
  frames(10);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(window || Manager::IsNowGuideActive(kPages));
}

TEST_F(GuideTest, ATopicIsExplainedOnce) {
  using Simple::Scene;
  constexpr int kDeck = 2, kChapter = 4, kUnknown = 7;
  EXPECT_TRUE(Scene::CheckTutorial(kDeck, false));
  // An unknown topic is answered with true as well, but opens no window.
  EXPECT_TRUE(Scene::CheckTutorial(kUnknown, true));
  EXPECT_FALSE(Scene::IsOpen());

  bool unseen = false;
  // The callback asks again while the window is closing. The topic must still count as unseen
  // then; it is noted as seen only afterwards.
  EXPECT_TRUE(Scene::CheckTutorial(kDeck, true, false,
                                   {button.get(), [&] { unseen = Scene::CheckTutorial(kDeck, false); }}));
  auto window = Node::any("ui_tutorial_window")->component<Simple::UI::View>();
  auto close = window->node().find("frame/close")->component<Button>();
  // There is nothing to the left of the first page, so this turn does nothing and the next one
  // leads to page 2 of 3. Close comes on with page 3 and stays on after turning back.
  window->LeftScroll();
  window->RightScroll();
  EXPECT_FALSE(close->interactable());
  window->RightScroll();
  window->LeftScroll();
  EXPECT_TRUE(close->interactable() && Scene::IsOpen());
  EXPECT_EQ(window->node().find("frame/number")->component<platform::Text>()->text(), "2/3");
  close->click();
  // A second click while the window closes must change nothing.
  close->click();
  EXPECT_TRUE(Scene::CheckTutorial(kDeck, false));
  frames(10);
  EXPECT_TRUE(unseen && !Scene::IsOpen() && !window);
  EXPECT_FALSE(Scene::CheckTutorial(kDeck, true));
  // The third argument gets a yes even for a topic already seen.
  EXPECT_TRUE(Scene::CheckTutorial(kDeck, false, true));

  // The only page is also the last, so it can be closed at once.
  Scene::CheckTutorial(kChapter, true);  // a single page
  window = Node::any("ui_tutorial_window")->component<Simple::UI::View>();
  EXPECT_TRUE(window->node().find("frame/close")->component<Button>()->interactable());
  Scene::ClearPrefs();
  EXPECT_TRUE(Scene::CheckTutorial(kDeck, false));
}

}  // namespace
}  // namespace Vexa::Scenes::Tutorial
