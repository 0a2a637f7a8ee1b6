/*
 * Drives the controls as a player would: touches, wheel turns and keys go into InputFeed,
 * Loop::frame() runs the frames, and the tests compare what the listeners reported and what state
 * is left. The fixture builds a camera, the event objects and a root canvas, and make() puts a
 * control below it. Listeners append to heard, so both the order and the number of reports can be
 * checked. Input is fed first and handled in a later frame, so a frame has to run before its
 * effect is checked.
 */
#include <gmock/gmock.h>

#include "platform/input/input_feed.h"
#include "platform/render/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/dropdown.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/controls/selects_all.h"
#include "platform/ui/controls/slider.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/image.h"

namespace platform {
namespace {

using testing::ElementsAre;

class ControlsTest : public testing::Test {
 protected:
  ControlsTest() {
    Node::create("camera")->add<Camera>();
    auto events = Node::create("events");
    events->add<EventSystem>();
    events->add<InputModule>();
    root = Node::create("root");
    root->add<Canvas>();
  }
  ~ControlsTest() override { Loop::reset(); }
  template <class T>
  Ref<T> make(std::string name, Vec2 place, Vec2 size, Ref<Node> parent = {}) {
    // Without a parent the control goes below root.
    auto node = Node::create(std::move(name), parent ? parent : root);
    auto rect = node->add<Rect>();
    rect->setAnchoredPosition(place);
    rect->setSizeDelta(size);
    node->add<Image>();
    return node->add<T>();
  }
  // Places are counted from the middle of the screen. The phase follows from the previous call:
  // down after up begins a touch, down after down moves it, and up ends it. One frame of 0.1
  // seconds runs per call, so a tap takes two.
  void touch(Vec2 place, bool down) {
    bool was = std::exchange(down_, down);
    InputFeed::touch(1,
                     !down ? Touch::Phase::Ended
                     : was ? Touch::Phase::Moved
                           : Touch::Phase::Began,
                     kScreenSize / 2.f + place);
    Loop::frame(0.1f);
  }
  void tap(Vec2 place) { touch(place, true), touch(place, false); }
  Ref<Node> root;
  std::vector<std::string> heard;

 private:
  bool down_ = false;
};

TEST_F(ControlsTest, ButtonsCallTheirListenersWhenTapped) {
  auto button = make<Button>("button", {0, 0}, {200, 80});
  button->onClick().add({this->root.get(), [&] { heard.push_back("first"); }});
  button->onClick().add({this->root.get(), [&] { heard.push_back("second"); }});
  Loop::frame(0.1f);
  // The button reaches 100 units to each side, so the first tap hits it and the second misses.
  tap({50, 20});
  tap({150, 20});
  // Pressed on the button but released 300 units to its right: that is no tap, so each listener
  // has still been heard just once.
  touch({0, 0}, true), touch({300, 0}, true), touch({300, 0}, false);
  EXPECT_THAT(heard, ElementsAre("first", "second"));
  auto group = root->add<CanvasGroup>();
  group->setInteractable(false);
  tap({0, 0});
  // click() asks isInteractable() as a tap does, so the group's switch stops it too.
  button->click();
  group->setInteractable(true);
  button->setInteractable(false);
  tap({0, 0});
  EXPECT_EQ(heard.size(), 2u);
}

TEST_F(ControlsTest, QuickTapsLeaveAButtonItsSize) {
  auto button = make<Button>("button", {0, 0}, {200, 80});
  Loop::frame(0.1f);
  // The frames are 0.02 seconds long, and the loop ends on a press. The button is therefore
  // switched off while it is held, and must still be back at its full size a second later.
  for (bool down : {true, false, true, false, true}) {
    InputFeed::touch(1, down ? Touch::Phase::Began : Touch::Phase::Ended, kScreenSize / 2.f);
    Loop::frame(0.02f);
  }
  button->node().setActive(false);
  button->node().setActive(true);
  Loop::frame(1);
  EXPECT_EQ(button->node().localScale(), Vec3(1));
}

TEST_F(ControlsTest, OfAGroupOneIsOnAndTheOldOneReportsFirst) {
  auto group = Node::create("group", root)->add<ToggleGroup>();
  std::vector<Ref<Toggle>> toggles;
  for (int i = 0; i < 2; ++i) {
    toggles.push_back(make<Toggle>("toggle", {i * 200.f, 0}, {100, 100}));
    toggles[i]->setGroup(group);
    toggles[i]->onValueChanged().add(
        {root.get(), [this, i](bool on) { heard.push_back(std::to_string(i) + (on ? " on" : " off")); }});
  }
  Loop::frame(0.1f);
  toggles[0]->setOn(true);
  // Already on, so this second call reports nothing.
  toggles[0]->setOn(true);
  tap({200, 0});
  // A tap on the toggle that is on leaves it on: the group keeps one, and nothing more is heard.
  tap({200, 0});
  EXPECT_THAT(heard, ElementsAre("0 on", "0 off", "1 on"));
  group->setAllOff();
  // The silent change adds nothing to heard, yet the group must know its new current toggle.
  toggles[0]->setOnSilently(true);
  EXPECT_THAT(heard, ElementsAre("0 on", "0 off", "1 on", "1 off"));
  EXPECT_EQ(group->current(), toggles[0]);
}

TEST_F(ControlsTest, SlidersFollowTheFingerAndReportChangesOnly) {
  auto slider = make<Slider>("slider", {0, 0}, {400, 40});
  slider->setRange(0, 100);
  slider->setWholeNumbers(true);
  slider->onValueChanged().add(
      {root.get(), [&](float value) { heard.push_back(std::to_string(int(value))); }});
  Loop::frame(0.1f);
  // The slider's 400 units stand for 0 to 100. The middle gives 50; 101 to the right gives 301 /
  // 400, or 75.25, rounded to 75; the same place again reports nothing; 500 lies beyond the end
  // and gives 100.
  touch({0, 0}, true), touch({101, 0}, true), touch({101, 0}, true), touch({500, 0}, true),
      touch({500, 0}, false);
  // It is 100 already, so nothing is reported. The silent 3 after it shows up just in the
  // normalized value, 3 / 100.
  slider->setValue(100);
  slider->setValueSilently(3);
  EXPECT_THAT(heard, ElementsAre("50", "75", "100"));
  EXPECT_FLOAT_EQ(slider->normalizedValue(), 0.03f);
}

TEST_F(ControlsTest, ListsScrollRunOnAndComeBack) {
  auto view = make<ScrollView>("view", {0, 0}, {400, 300});
  auto content = Node::create("content", &view->node());
  auto rect = content->add<Rect>();
  // The content hangs from the view's top edge and is as wide as the view. It is 900 high in a
  // view of 300, which leaves 600 units to scroll; a normalized y of 1 is the top.
  rect->setAnchors({0, 1}, {1, 1});
  rect->setPivot({0.5f, 1});
  rect->setSizeDelta({0, 900});
  view->setContent(content);
  auto row = make<Button>("row", {0, -50}, {300, 100}, content);
  row->onClick().add({root.get(), [&] { heard.push_back("tapped"); }});
  Loop::frame(0.1f);
  EXPECT_EQ(view->normalizedPosition().y, 1);

  // The finger goes up 200 units in steps of 20 per 0.1 seconds, about 200 units a second. A
  // position below 0.75 means that more than 150 of the 600 units have been scrolled.
  for (int y = -100; y <= 100; y += 20) touch({0, static_cast<float>(y)}, true);
  EXPECT_GT(view->velocity().y, 50);
  touch({0, 100}, false);
  float left = view->normalizedPosition().y;
  EXPECT_LT(left, 0.75f);
  // The finger is gone, so what moves the content in this frame is the speed left from the drag.
  Loop::frame(0.1f);
  EXPECT_LT(view->normalizedPosition().y, left);
  EXPECT_TRUE(heard.empty());

  view->setNormalizedPosition({0, 1});
  EXPECT_EQ(rect->anchoredPosition(), Vec2(0, 0));
  // Pulls the content 240 units down from its top. Stretching lets it follow by at most about 92:
  // (1 - 1 / (240 * 0.55 / 300 + 1)) * 300.
  for (int y = 100; y >= -140; y -= 40) touch({0, static_cast<float>(y)}, true);
  EXPECT_LT(rect->anchoredPosition().y, -30);
  touch({0, -140}, false);
  // Just under a second, in which the content has to be back at its edge.
  for (int i = 0; i < 30; ++i) Loop::frame(0.033f);
  EXPECT_NEAR(rect->anchoredPosition().y, 0, 0.5f);
}

// Counts wheel notches. Were the wheel to reach it as a drag as well, onEndDrag() would spoil the
// count with -1.
struct Pages : Component, EndDragHandler, WheelHandler {
  int page = 0;
  void onEndDrag(PointerEvent&) override { page = -1; }
  void onWheel(int notches) override { page += notches; }
};

TEST_F(ControlsTest, TheWheelScrollsTheListUnderTheMouseWhicheverWayItGoes) {
  auto listOf = [&](const char* name, float x, Vec2 size) {
    auto view = make<ScrollView>(name, {x, 0}, {300, 300});
    auto content = make<Button>("content", {0, 0}, size, &view->node());
    content->onClick().add({root.get(), [&] { heard.push_back("tapped"); }});
    view->setContent(&content->node());
    // A list scrolls just along the axis on which its content is longer than the view's 300 units.
    view->setScrolls(size.x > 300, size.y > 300);
    view->setNormalizedPosition({0, 1});
    return view;
  };
  auto tall = listOf("tall", -200, {300, 900}), wide = listOf("wide", 200, {900, 300});
  // Lies on the tall list's content, below the mouse: the wheel has to get past it to the list and
  // leave its value at 0.
  auto slider = make<Slider>("slider", {0, 0}, {300, 300}, tall->content());
  // Feeds the notches once and then runs 40 frames, about 1.3 seconds, so that the movement has
  // come to rest before the check.
  auto turn = [](float x, int notches) {
    InputFeed::hover(kScreenSize / 2.f + Vec2(x, 0));
    InputFeed::wheel(notches);
    for (int i = 0; i < 40; ++i) Loop::frame(0.033f);
  };
  turn(-200, 1);
  // One notch goes 150 units, a quarter of the 600 there are to scroll. The other list must not
  // move.
  EXPECT_NEAR(tall->normalizedPosition().y, 0.75f, 0.01f);
  EXPECT_EQ(wide->normalizedPosition().x, 0);
  turn(-200, -9);
  EXPECT_NEAR(tall->normalizedPosition().y, 1, 0.01f);
  // At its end it stays, and comes back at the first notch.
  InputFeed::hover(kScreenSize / 2.f + Vec2(-200, 0));
  // Twenty notches ask for 3000 units where 600 exist. The surplus must neither show in a frame
  // nor be saved up, or the single notch back would not reach 0.25.
  for (int i = 0; i < 20; ++i) {
    InputFeed::wheel(1);
    Loop::frame(0.033f);
    EXPECT_GE(tall->normalizedPosition().y, -0.001f);
  }
  EXPECT_NEAR(tall->normalizedPosition().y, 0, 0.01f);
  turn(-200, -1);
  EXPECT_NEAR(tall->normalizedPosition().y, 0.25f, 0.01f);
  turn(200, 1);
  EXPECT_NEAR(wide->normalizedPosition().x, 0.25f, 0.01f);
  // It stops at a press elsewhere, and where input is switched off; neither lets it go on later.
  auto input = Node::any("events")->component<InputModule>();
  for (bool presses : {true, false}) {
    // One short frame leaves the wheel's movement under way, so there is something to stop.
    InputFeed::hover(kScreenSize / 2.f + Vec2(200, 0)), InputFeed::wheel(1);
    Loop::frame(0.033f);
    float there = wide->normalizedPosition().x;
    presses ? tap({0, 300}) : input->setEnabled(false);
    Loop::frame(0.033f);
    input->setEnabled(true);
    // No notches, just time: movement that was merely paused would go on here.
    turn(200, 0);
    EXPECT_EQ(wide->normalizedPosition().x, there);
  }
  turn(0, 1);  // nothing lies there
  // Stands in the gap between the lists, which end at -50 and begin at 50.
  auto pages = make<Pages>("pages", {0, 0}, {80, 80});
  turn(0, 2);
  EXPECT_EQ(pages->page, 2);
  EXPECT_EQ(slider->value(), 0);
  EXPECT_TRUE(heard.empty());
}

TEST_F(ControlsTest, FieldsTakeWhatTheirChecksAllow) {
  auto field = make<InputField>("field", {0, 0}, {400, 60});
  // Counted in UTF-16 units, so the emoji below takes two of the five.
  field->setLimit(5);
  field->addCheck([](const std::u16string&, int, char16_t unit) { return unit == u'x' ? u'\0' : unit; });
  field->onEndEdit().add({root.get(), [&] { heard.push_back(field->text()); }});
  Loop::frame(0.1f);
  // The field is not being edited yet, so this text must not turn up later.
  InputFeed::text("lost");
  Loop::frame(0.1f);
  tap({0, 0});
  InputFeed::text("あxい😀うえ");  // the last one is beyond the limit
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "あい😀う");
  using Key = EditKey::Key;
  // The caret goes from 5 to 4, and then to 2, since 3 is the middle of the emoji. Delete removes
  // both of its units.
  for (Key key : {Key::Left, Key::Left, Key::Delete}) InputFeed::key({key});
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "あいう");
  // Selects the first letter with shift, cuts it and pastes it at the end.
  for (EditKey key : {EditKey{Key::Home}, {Key::Right, true}, {Key::Cut}, {Key::End}, {Key::Paste}})
    InputFeed::key(key);
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "いうあ");
  // Faster than the frames.
  InputFeed::key({Key::Backspace}), InputFeed::text("お"), InputFeed::key({Key::Left}), InputFeed::text("え");
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "いうえお");
  tap({300, 300});
  EXPECT_THAT(heard, ElementsAre("いうえお"));
  // A name is written anew; the second tap only sets the caret.
  field->node().add<SelectsAll>();
  // The first tap begins editing and selects everything, so 港 replaces the old text. The next
  // comes while editing, and without a text component the caret goes to the end.
  tap({0, 0}), InputFeed::text("港");
  Loop::frame(0.1f);
  tap({0, 0}), InputFeed::text("町");
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "港町");
  // What is refused takes nothing away.
  InputFeed::key({Key::SelectAll}), InputFeed::text("x");
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "港町");
}

TEST_F(ControlsTest, WideLettersAreNarrowOnesWhereverTheirWidthMeansNothing) {
  using Kind = InputField::Kind;
  auto field = make<InputField>("field", {0, 0}, {400, 60});
  Loop::frame(0.1f);
  field->beginEdit();
  // The same wide input for each kind, with what should remain of it. Password narrows the letters
  // but still takes 港, which has no narrow form.
  for (auto [kind, taken] : {std::pair(Kind::Any, "Ａｂ　１－！港"),
                             {Kind::Number, "1-"},
                             {Kind::Alphanumeric, "Ab1"},
                             {Kind::Password, "Ab 1-!港"}}) {
    field->setKind(kind), field->setText("");
    InputFeed::text("Ａｂ　１－！港");
    Loop::frame(0.1f);
    EXPECT_EQ(field->text(), taken);
  }
}

TEST_F(ControlsTest, FieldsShowWhatIsBeingComposed) {
  auto field = make<InputField>("field", {0, 0}, {400, 60});
  auto shown = make<Text>("text", {0, 0}, {400, 60}, Ref<Node>(&field->node()));
  field->setTextComponent(shown);
  field->setText("港");
  field->onEndEdit().add({root.get(), [&] { heard.push_back("end"); }});
  Loop::frame(0.1f);
  // The tap misses the field, which ends at 200, so it is beginEdit() that starts the editing.
  tap({300, 0}), field->beginEdit();
  InputFeed::composition("あさ");
  InputFeed::key({EditKey::Key::Enter});  // the input method's
  Loop::frame(0.1f);
  // The word being composed is shown but does not belong to text() until it is handed over.
  EXPECT_EQ(shown->text(), "港あさ");
  EXPECT_EQ(field->text(), "港");
  InputFeed::composition("");
  InputFeed::text("朝");
  Loop::frame(0.1f);
  EXPECT_EQ(shown->text(), "港朝");
  // A word that gets too long for its line goes on below, and doesn't jump there.
  field->setText("港のみんなと今日もいっしょにアイドル");
  // アイドル begins at index 14. Place 15, after its first letter, is still on the first line and 18,
  // the end, is below: the line breaks inside the word.
  EXPECT_EQ(shown->caretAt(15).y, shown->caretAt(1).y);
  EXPECT_LT(shown->caretAt(18).y, shown->caretAt(1).y);
  // A word takes the place of what is selected from its first letter on.
  InputFeed::key({EditKey::Key::SelectAll});
  Loop::frame(0.1f);
  InputFeed::composition("町");
  Loop::frame(0.1f);
  EXPECT_EQ(shown->text(), "町");
  // Who goes elsewhere in the middle of a word keeps it.
  field->setText("港"), InputFeed::composition("町");
  Loop::frame(0.1f);
  field->node().setActive(false);
  EXPECT_EQ(field->text(), "港町");
  EXPECT_FALSE(field->editing() || Input::takesText());
  // One report, though disable() calls onDeselect() itself after endEdit().
  EXPECT_THAT(heard, ElementsAre("end"));
  // But not twice, when it is handed over in the frame that ends the field.
  field->node().setActive(true);
  field->setText("港"), field->beginEdit(), InputFeed::composition("町");
  Loop::frame(0.1f);
  // The text key clears the composed word before Enter ends the field. Otherwise onDeselect()
  // would type it again, giving 港町町.
  InputFeed::composition(""), InputFeed::text("町"), InputFeed::key({EditKey::Key::Enter});
  Loop::frame(0.1f);
  EXPECT_EQ(field->text(), "港町");
}

TEST_F(ControlsTest, DropdownsOpenAListOfTheirOptions) {
  auto dropdown = make<Dropdown>("dropdown", {0, 0}, {300, 60});
  Loop::frame(0.1f);
  dropdown->setOptions({"名前順", "ランク順", "新しい順"});
  dropdown->onValueChanged().add({root.get(), [&](int value) { heard.push_back(std::to_string(value)); }});
  dropdown->setValue(2);
  // 7 is brought down to 2, the last option, which is the value already, so there is no second
  // report.
  dropdown->setValue(7);
  dropdown->setValueSilently(1);
  EXPECT_THAT(heard, ElementsAre("2"));
}

}  // namespace
}  // namespace platform
