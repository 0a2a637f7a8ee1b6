/*
 * Opens windows, dialogs, menus and the waiting mark on a simulated screen and checks what the
 * player can press and what gets reported. A typical test creates a window whose delegates append
 * words to one string, lets frames pass so that it comes in or goes out, presses something, and
 * compares the string, so order and number of calls count as much as the calls themselves. Reading
 * the string empties it, which lets one test make several checks in a row. Windows are held by
 * references that turn null once the window is gone, and that is how closing is observed.
 */
#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/camera_registry.h"
#include "game/common/testing/game_cameras.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/dialog_view.h"
#include "game/ui/window/indicator.h"
#include "game/ui/window/text_window.h"
#include "platform/render/blur.h"

namespace Vexa::Scenes::Empty {
// Gives BootScene something to start that shows nothing: "Vexa.Scenes" and "Empty" together lead
// to this type by its registered name.
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::Empty
KNOWN(Vexa::Scenes::Empty::Scene)

namespace Vexa::Common::UI {
namespace {

using platform::Callback;
using platform::Node;
using Frame = BaseWindow::View;
using Message = TextWindow::View;
using SystemDialog = Scenes::Dialog::UI::View;

class WindowTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The word is copied into the callback but the fixture is captured by pointer, so a window must
  // not report after the test object is gone.
  Callback<> note(const std::string& what) {
    return Callback<>::always([this, what] { told += what + " "; });
  }
  Callback<int> noteIndex(const std::string& what) {
    return Callback<int>::always([this, what](int index) { told += what + std::to_string(index) + " "; });
  }
  // Takes the words out as it reads them, so a check sees just what came since the previous one.
  std::string heard() { return std::exchange(told, ""); }
  static void pressBackKey() {
    // Press and release both go in before the frames run; the 20 frames then give a window time to
    // close and report.
    platform::InputFeed::escape(true);
    platform::InputFeed::escape(false);
    frames(20);
  }

  std::string told;
};

TEST_F(WindowTest, AFrameSuitsItsTitleAndItsButtons) {
  auto frame = [](const std::optional<std::string>& title, bool fit) {
    return Frame::Create(title, QRVFW::uGUI::Layer::System, false, fit)->node().name();
  };
  EXPECT_EQ(frame("名前", false), "ui_base_window");
  // An empty title still counts as a title; the prefab without one is chosen for an absent
  // optional, or when the frame is to fit.
  EXPECT_EQ(frame("", false), "ui_base_window");
  EXPECT_EQ(frame({}, false), "ui_base_window_notitle");
  EXPECT_EQ(frame("名前", true), "ui_base_window_notitle_fit");

  auto window = Message::Create("確認", "よろしいですか？", {}, Message::BUTTON_TYPE::Type2);
  auto shown = window->BaseWindowView().as<Frame>();
  ASSERT_TRUE(shown);
  std::string kept = shown->GetButtonText(0)->text();
  // The empty caption must leave the old text in place, and the delegate set next joins this one
  // instead of replacing it, hence "first second ".
  window->SetButton(0, "", Frame::BUTTON_COLOR::White, note("first"), false);
  window->SetButtonDelegate(0, note("second"), false);
  EXPECT_EQ(shown->GetButtonText(0)->text(), kept);
  shown->GetButton(0)->click();
  EXPECT_EQ(heard(), "first second ");
  // A type outside the enum falls back to one button rather than none, so the window can still be
  // pressed.
  shown->SetButtonType(Frame::BUTTON_TYPE(-1));
  EXPECT_EQ(shown->GetButtonNum(), 1);
  // Changing the type drops the delegates of the buttons, so the click that follows reports
  // nothing.
  shown->SetButtonType(Frame::BUTTON_TYPE::Type2);
  shown->GetButton(0)->click();
  EXPECT_EQ(heard(), "");
  // Type2 has the slots 0 and 1, so these are the nearest indexes outside on both sides. Reading
  // gives null and setting is ignored.
  for (int missing : {-1, 2}) {
    EXPECT_FALSE(shown->GetButton(missing));
    window->SetButton(missing, "なし", note("missing"), true);
  }
}

TEST_F(WindowTest, TellsOfItsEndsOnceAndInOrder) {
  auto open = [&] {
    auto window = Message::Create("", "");
    window->SetOpenWindowDelegate(note("opened"));
    // Lost on purpose: the Set call after it replaces the delegates collected so far, while the
    // Add after that one extends them.
    window->AddCloseWindowDelegate(note("dropped"));
    window->SetCloseWindowDelegate(note("closed"));
    window->AddCloseWindowDelegate(note("after"));
    return window;
  };
  auto window = open();
  frames(20);
  EXPECT_EQ(heard(), "opened ");
  window->CloseWindow();
  EXPECT_EQ(heard(), "");
  // Disposing of a window that is already closing must not make it report a second time; the words
  // come once, after the frames.
  window->Dispose();
  frames(20);
  EXPECT_EQ(heard(), "closed after ");
  EXPECT_FALSE(window);

  window = open();
  window->CloseWindow();  // before it has come in
  frames(20);
  // No "opened" here, as the window was closed before its opening had finished, yet the closing
  // delegates still run.
  EXPECT_EQ(heard(), "closed after ");
  EXPECT_FALSE(window);
}

TEST_F(WindowTest, DialogsReportEachPressAndCloseWithTheFirstThatCloses) {
  using Dialog::Button;
  struct Case {
    Button::List buttons;
    std::vector<int> slots;  // pressed one after the other; the list's first button stands last in the row
    std::string told;
  };
  // Slots count from the other end of the list: with two buttons, slot 1 is entry 0. In the
  // OkCancel rows the second press comes after the dialog began to close and must stay silent. In
  // the TwitterTitle row entry 0 reports twice without closing, then entry 1 closes. An empty list
  // still gets one button, reported as 0.
  for (auto& [buttons, slots, told] :
       std::vector<Case>{{{}, {0}, "pressed0 closed0 "},
                         {Button::OkCancel(), {1, 0}, "pressed0 closed0 "},
                         {Button::OkCancel(), {0, 1}, "pressed1 closed1 "},
                         {Button::TwitterTitle(), {1, 1, 0}, "pressed0 pressed0 pressed1 closed1 "},
                         {Button::DeckEditCancel(), {0}, "pressed2 closed2 "}}) {
    auto dialog =
        SystemDialog::Create({.msg = "?", .buttons = buttons}, noteIndex("pressed"), noteIndex("closed"));
    for (int slot : slots) dialog->BaseWindowView()->GetButton(slot)->click();
    frames(20);
    EXPECT_EQ(heard(), told);
    EXPECT_FALSE(dialog);

    // The one that stands alone keeps the order of the list.
    auto alone = Dialog::View::Create("", "?", noteIndex("closed"), Dialog::Size::M, buttons);
    frames(20);
    auto made = alone->node().componentsBelow<ButtonCommon>();
    EXPECT_EQ(made.size(), buttons.size());
    // Without buttons there is nothing to press here, unlike the framed dialog above, which
    // supplies one itself.
    if (made.empty()) continue;
    made.back()->node().componentBelow<platform::Button>()->click();
    frames(20);
    EXPECT_EQ(heard(), "closed" + std::to_string(buttons.size() - 1) + " ");
    EXPECT_FALSE(alone);
  }
}

TEST_F(WindowTest, TheBackKeyClosesTheTopmostWindowOnly) {
  using Dialog::Button;
  auto below = Message::Create("下", "…");
  // Opened first and kept through the whole loop: had the key reached it under a dialog, "below"
  // would turn up in one of the checks.
  below->SetButtonDelegate(0, note("below"), true);
  struct Case {
    Button::List buttons;
    std::string told;  // nothing where each button leads somewhere
  };
  for (auto& [buttons, told] : std::vector<Case>{{{}, "closed0 "},
                                                 {Button::OkCancel(), "closed1 "},
                                                 {Button::TitleCancel(), "closed1 "},
                                                 {Button::DeckEditCancel(), "closed1 "},
                                                 {Button::RetryTitle(), ""},
                                                 {Button::Store(), ""}}) {
    auto dialog = SystemDialog::Create({.msg = "?", .buttons = buttons}, {}, noteIndex("closed"));
    frames(20);
    pressBackKey();
    EXPECT_EQ(heard(), told);
    EXPECT_EQ(dialog == nullptr, !told.empty());
    // Clears away a dialog that ignored the key, along with anything it says while going, so the
    // next row starts with an empty string.
    if (dialog) dialog->Dispose(), heard();
    frames(1);
  }
  pressBackKey();
  EXPECT_EQ(heard(), "below ");
  EXPECT_FALSE(below);

  auto choice = Message::Create("？", "…", noteIndex("closed"), Message::BUTTON_TYPE::Type2);
  choice->SetButtonDelegate(0, note("chosen"), true);
  frames(20);
  // Makes the key close the window without pressing a button: the index is -1 and "chosen" is not
  // heard.
  choice->SetBackKey(Message::kJustCloses);
  pressBackKey();
  EXPECT_EQ(heard(), "closed-1 ");
}

TEST_F(WindowTest, ASecondTapDoesNothing) {
  auto screen = Node::create("screen", Node::any("UI"));
  screen->add<platform::Canvas>();
  screen->add<platform::TouchArea>();
  screen->add<platform::Button>()->onClick().add(note("below"));
  auto window = Message::Create("", "");
  window->SetButtonDelegate(0, note("pressed"), true);
  frames(20);
  auto point = platform::EventSystem::screenPoint(window->BaseWindowView()->GetButton(0)->node());
  // Taps the same point in each frame until the window is gone. Taps during the closing must
  // neither press the button again nor fall through to the screen-wide button below.
  for (; window; frames(1)) platform::InputFeed::tap(point);
  EXPECT_EQ(heard(), "pressed ");
}

TEST_F(WindowTest, MessagesOnlyNoteWhatWasPressed) {
  auto window = Message::Create("引き継ぎ", "一行目<br>二行目", noteIndex("closed"),
                                Message::BUTTON_TYPE::Type2, false);
  EXPECT_EQ(window->node().componentBelow<platform::Text>()->text(), "一行目\n二行目");
  // The last argument of Create keeps the window open on a press. The index is remembered and
  // handed over when CloseWindow is called, so nothing is heard before that.
  window->BaseWindowView()->GetButton(1)->click();
  frames(20);
  EXPECT_EQ(heard(), "");
  window->CloseWindow();
  frames(20);
  EXPECT_EQ(heard(), "closed1 ");
}

// A text of any length leaves the buttons where they can be pressed.
TEST_F(WindowTest, LongTextsScroll) {
  // The length is counted in bytes: a sentence of 16 characters takes 48 in UTF-8, so the loop
  // stops at 84 copies, 4032 bytes.
  std::string text;
  while (text.size() < 4000) text += "しばらくしてからお試しください。";
  auto message = Message::Create("お知らせ", text);
  auto dialog = SystemDialog::Create({.title = "お知らせ", .msg = text, .size = Dialog::Size::L}, {});
  frames(20);
  for (auto& frame : {message->BaseWindowView(), dialog->BaseWindowView()})
    EXPECT_LT(std::abs(frame->GetButton(0)->node().position().y), 375 - 44);
}

TEST_F(WindowTest, AMenuClosesByItsButtonOrAnEntry) {
  for (bool byEntry : {false, true}) {
    auto menu = MenuWindow::View::Create("メニュー", noteIndex("closed"));
    menu->SetMenuButton({{"残る", "", note("stays")}, {"閉じる", "ui_icon_menu_07", note("goes"), true}});
    // The search finds the two entries but not the frame's own button, which is reached through
    // BaseWindowView below.
    auto entries = menu->node().componentsBelow<platform::Button>();
    ASSERT_EQ(entries.size(), 2u);
    entries[0]->click();
    frames(20);
    // An entry without the closing flag reports and leaves the menu open, so the second press
    // still finds it. Closing by an entry gives -1, closing by the frame's button gives 0.
    EXPECT_EQ(heard(), "stays ");
    (byEntry ? entries[1] : menu->BaseWindowView()->GetButton(0))->click();
    frames(20);
    EXPECT_EQ(heard(), byEntry ? "goes closed-1 " : "closed0 ");
  }
}

class BlurTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The blur sits on the main camera, so these tests need the game's cameras on top of the plain
  // screen.
  BlurTest() : ScreenTest(makeGameCameras) {}
};

TEST_F(BlurTest, AWindowThatNeverOpenedLeavesTheBlurOfOthers) {
  auto blurred = [] { return Util::Cam::Manager::GetMainCamera()->component<platform::Blur>()->enabled(); };
  auto open = Message::Create("開いている", "…");
  frames(20);
  EXPECT_TRUE(blurred());
  auto closed = Frame::Create("開かない", QRVFW::uGUI::Layer::System, true, false);
  // Goes before it ever came in, while another window still needs the blur; the blur may end only
  // when that one closes.
  closed->Dispose();
  frames(2);
  EXPECT_TRUE(blurred());
  open->CloseWindow();
  frames(20);
  EXPECT_FALSE(blurred());
}

TEST_F(WindowTest, TheWaitingMarkStaysForTheLastRequest) {
  auto isShown = [] {
    frames(20);
    auto mark = Node::any("UI")->componentBelow<SimpleAnimView>();
    return mark && mark->node().activeInTree();
  };
  // What lies below can't be touched meanwhile.
  Node::create("back")->add<QRVFW::Scene::BackKey>();
  struct Screen : platform::Component, QRVFW::Scene::IBackKey {
    void OnBackKey() override { ++presses; }
    int presses = 0;
  };
  auto canvas = Node::create("screen", Node::any("UI"));
  canvas->add<platform::Canvas>();
  auto screen =
      QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/piece/button_blue", {.root = canvas})->add<Screen>();
  screen->component<platform::Button>()->onClick().add({screen.get(), [&] { ++screen->presses; }});
  QRVFW::Scene::BackKey::Mount(screen);
  // One held touch and one back key: 2 when both get through to the screen, 0 when the mark blocks
  // both.
  auto pressesHeard = [&] {
    hold(screen->node(), 2);
    QRVFW::Scene::BackKey::Entry();
    frames(2);
    return std::exchange(screen->presses, 0);
  };
  EXPECT_EQ(pressesHeard(), 2);

  // A surplus stop must not count below zero. Otherwise two starts would add up to one, and the
  // first stop after them would already hide the mark. The loop ends with another surplus stop to
  // show the same for its second round.
  Indicator::StopView();  // without a request
  for (int time = 0; time < 2; ++time) {
    Indicator::StartView();
    Indicator::StartView();
    EXPECT_TRUE(isShown());
    Indicator::StopView();
    EXPECT_TRUE(isShown());
    EXPECT_EQ(pressesHeard(), 0);
    Indicator::StopView();
    // Asked before isShown lets its 20 frames pass, so the screen must answer again right after
    // the last stop.
    EXPECT_EQ(pressesHeard(), 2);
    EXPECT_FALSE(isShown());
    Indicator::StopView();
  }
  Indicator::Dispose();
}

// A request that failed holds up those behind it, so its question can be answered while they wait.
TEST_F(WindowTest, TheWaitingMarkLetsQuestionsThrough) {
  using QRVFW::Scene::Manager;
  Node::create("boot")->add<Manager>();
  Manager::Initialize("Vexa.Scenes");
  Manager::BootScene("Empty");
  frames(1);
  Indicator::StartView();
  Scenes::Dialog::Open({.msg = "?", .closed = noteIndex("closed")});
  frames(20);
  // Uses the kind of press that the mark swallows for an ordinary screen, which proves that the
  // dialog's button is really within reach.
  hold(Node::any("UI")->componentBelow<Frame>()->GetButton(0)->node(), 2);
  frames(20);
  EXPECT_EQ(heard(), "closed0 ");
  Indicator::Dispose();
}

}  // namespace
}  // namespace Vexa::Common::UI
