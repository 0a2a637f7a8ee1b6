/*
 * Drives small UI parts frame by frame, at 0.1 seconds a frame by default, and compares what they
 * show or call back with fixed results. Settings are mostly written through eachField, which lets
 * a test pick fields by type or name. Many callbacks append to a string or a list, so that one
 * check covers their order as well as their number. The page tests share one helper that builds a
 * scroll view and another that plays a drag.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/ui/parts/def_to_string.h"
#include "game/ui/parts/gauges.h"
#include "game/ui/parts/one_shot.h"
#include "game/ui/parts/page_scroll.h"
#include "game/ui/parts/placing.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/parts/tweens.h"
#include "platform/render/screen.h"
#include "platform/templates/templates.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace {

using namespace platform;
using testing::ElementsAre;

class PartsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  PartsTest() { canvas->add<Canvas>(); }

  static void frames(int count, float seconds = 0.1f) { ScreenTest::frames(count, seconds); }
  Ref<Node> box(const std::string& name, Vec2 size, const Ref<Node>& parent = {}) const {
    auto node = Node::create(name, parent ? parent : canvas);
    node->add<Rect>()->setSizeDelta(size);
    return node;
  }

  Ref<Node> canvas = Node::create("canvas");
};

// ---------------------------------------------------------------- gauges

TEST_F(PartsTest, GaugesCountUpToTheirEnd) {
  auto gauge = Node::create("gauge")->add<Vexa::Common::UI::AnimationGauge>();
  std::vector<int> told;
  int ends = 0;
  gauge->OnUpdate = {gauge.get(), [&](int value) { told.push_back(value); }};
  // The first end starts a second run from within its own callback; the count keeps later ends
  // from starting more.
  gauge->OnEnd = {gauge.get(), [&] {
                    if (++ends == 1) gauge->StartAnimation(0, 5, 10);
                  }};
  gauge->StartAnimation(0, 250, 100);
  frames(6);
  // A third step of 100 would pass 250 and is cut there; in the second run 10 is cut to 5.
  EXPECT_THAT(told, ElementsAre(100, 200, 250, 5));
  gauge->ForceFinish();
  EXPECT_EQ(ends, 2);

  auto bar = box("bar", {100, 10})->add<Gauge>();
  bar->eachField(*bar, [&](std::string_view, auto& field) {
    if constexpr (std::is_same_v<std::decay_t<decltype(field)>, Ref<Image>>) field = bar->node().add<Image>();
  });
  bar->OnSetGauge(96);
  bar->OnTensionUp();
  EXPECT_FLOAT_EQ(bar->GetAmount(), 0.99f);
  bar->OnTensionUp();
  bar->OnTensionUp();
  EXPECT_EQ(bar->GetAmount(), 1);
}

TEST_F(PartsTest, SliderAnimationTellsOfEachWholeGauge) {
  auto after = box("after", {100, 10})->add<Slider>();
  auto animation = Node::create("animation")->add<SliderAnimation>();
  animation->eachField(*animation, [&](std::string_view name, auto& field) {
    if (name == "after_gauge") field = after;
  });
  // 99 is past the last frame and means no skip; 0 skips before the first frame and 6 on the way.
  for (int skippedAt : {99, 0, 6}) {
    std::string told;
    animation->SetParam(1, 0.5f, 2.3f, {after.get(), [&](bool) { told += "end"; }},
                        {after.get(), [&](bool) { told += "up "; }});
    animation->StartAnim();
    for (int frame = 0; frame < 15; ++frame) {
      if (frame == skippedAt) animation->SkipAnim();
      frames(1);
    }
    // From 0.5 to 2.3 the value passes 1 and 2, hence two calls, and 0.3 is left over.
    EXPECT_EQ(told, "up up end") << skippedAt;
    EXPECT_NEAR(after->normalizedValue(), 0.3f, 0.001f);
  }
}

// ---------------------------------------------------------------- pages

class PagesTest : public PartsTest {
 protected:
  // Each call replaces content and scroll, so released and order work on the view made last.
  template <class Scroll>
  Ref<Scroll> pages(int count, const std::string& attribute = {}) {
    auto view = box("view", {100, 100});
    content = box("content", {100.f * static_cast<float>(count), 100}, view);
    for (int i = 0; i < count; ++i) box(std::to_string(i), {100, 100}, content);
    scroll = view->add<ScrollView>();
    scroll->setScrolls(true, false);
    scroll->setInertia(false);
    scroll->setContent(content);
    auto made = view->add<Scroll>();
    made->eachField(*made, [&](std::string_view name, auto& field) {
      // A bool is on only if its name was given: "loop" turns on loop, and no name leaves them all
      // off.
      if constexpr (std::is_same_v<std::decay_t<decltype(field)>, bool>) field = name == attribute;
      if constexpr (std::is_same_v<std::decay_t<decltype(field)>, Ref<ScrollView>>) field = scroll;
    });
    made->Reset();
    return made;
  }
  // Plays a drag that starts at rest on page 0 and ends "at" pages further, and returns the page
  // chosen. The distance is divided by PageMax - 1 to normalize it, so two pages or more are
  // needed.
  template <class Scroll>
  int released(const Ref<Scroll>& pages, float at, Vec2 velocity = {}) {
    PointerEvent event;
    pages->SetPage(0);
    pages->Jump();
    pages->onBeginDrag(event);
    scroll->setNormalizedPosition(
        0, scroll->normalizedPosition().x + at / static_cast<float>(pages->PageMax() - 1));
    scroll->setVelocity(velocity);
    pages->onEndDrag(event);
    return pages->PageNum();
  }
  std::string order() const {
    std::string names;
    for (Node* page : content->children()) names += page->name();
    return names;
  }
  Ref<Node> content;
  Ref<ScrollView> scroll;
};

TEST_F(PagesTest, SnapToTheNearest) {
  auto pages = this->pages<SimplePageScroll>(4);
  // 1.6 rounds to 2; below one page the threshold of 0.3 parts 0.35 from 0.25; 2.5 rounds to the
  // even 2.
  for (auto [at, page] : {std::pair(1.6f, 2), {0.35f, 1}, {0.25f, 0}, {2.5f, 2}})
    EXPECT_EQ(released(pages, at), page) << at;
  // A flick needs more than 20 * 20 = 400, so 300 is judged by its 0.1 of a page and goes back,
  // while 500 turns.
  EXPECT_EQ(released(pages, 0.1f, {-300, 0}), 0);
  EXPECT_EQ(released(pages, 0.1f, {-500, 0}), 1);
  frames(60);
  EXPECT_NEAR(scroll->normalizedPosition().x, 1 / 3.f, 0.01f);
  for (int page : {2, 3}) {
    EXPECT_EQ(pages->PageNext(), page);
    frames(1);
    // One frame of gliding lifts the speed above page_overwrite_speed, so the call is refused.
    EXPECT_EQ(pages->PagePrev(), page) << "while it moves";
    frames(60);
  }
  EXPECT_EQ(pages->PageNext(), 3);
  auto round = this->pages<SimplePageScroll>(4, "loop");
  round->SetPage(3);
  EXPECT_EQ(round->PageNext(), 0);
  EXPECT_EQ(this->pages<SimplePageScroll>(1)->PageNext(), 0);
  frames(3);
  EXPECT_EQ(scroll->normalizedPosition().x, 0);
}

TEST_F(PagesTest, GoRoundForEver) {
  auto pages = this->pages<SimplePageScrollLoop>(5);
  EXPECT_EQ(order(), "34012");
  EXPECT_EQ(pages->PagePrev(), 4);
  frames(60);
  EXPECT_EQ(order(), "23401");
  // Page 4 has become the middle child, so the view is back at 0.5.
  EXPECT_NEAR(scroll->normalizedPosition().x, 0.5f, 0.01f);
  // One page back from page 0 is -1, which wraps to 4.
  EXPECT_EQ(released(pages, -1), 4);
  auto three = this->pages<SimplePageScrollLoop>(3);
  EXPECT_EQ(three->SetPage(-1), 2);
}

TEST_F(PartsTest, AFingerMovesALongListByItsSlider) {
  auto list = Templates::create("Prefabs/UI/Common/piece/long_list", canvas);
  auto rows = list->component<QRVFW::uGUI::ReuseScroll>();
  auto slider = list->component<Vexa::Common::UI::ScrollSlider>();
  rows->SetSize(100);
  rows->SetReuseItemNum(7);
  rows->Setup(100, box("row", {500, 100}));
  slider->setUp(100);
  frames(2);
  // The share in view is below the lower limit of 0.2, so a view of 400 gives 80.
  EXPECT_NEAR(list->find("slider/area/handle")->rect()->height(), 80, 1) << "a fifth of the list";
  hold(*list->find("slider"), 2);
  EXPECT_NEAR(rows->CurrentItemIdx(), 48, 2);
  list->component<ScrollView>()->setNormalizedPosition(1, 1);
  frames(2);
  EXPECT_EQ(list->find("slider")->component<Slider>()->value(), 0);
  rows->Resize(3);
  slider->setUp(3);
  frames(2);
  // Three rows need no bar; update hides the slider along with it, though setUp has just shown it.
  EXPECT_FALSE(list->find("slider")->active());
}

// ---------------------------------------------------------------- tweens

TEST_F(PartsTest, TweensRunBetweenTwoValues) {
  // Every float field gets the seconds, so the tweens below last one second.
  auto set = [](auto tween, float seconds, uGUITweenBase::PlayType type) {
    tween->eachField(*tween, [&](std::string_view, auto& field) {
      if constexpr (std::is_same_v<std::decay_t<decltype(field)>, float>) field = seconds;
      if constexpr (std::is_same_v<std::decay_t<decltype(field)>, uGUITweenBase::PlayType>) field = type;
    });
    return tween;
  };
  using enum uGUITweenBase::PlayType;
  auto mover = set(Node::create("mover")->add<uGUITweenPosition>(), 1, _PingPong);
  mover->_To = {10, 0, 0};
  auto spinner = set(Node::create("spinner")->add<uGUITweenRotation>(), 1, _Default);
  spinner->_To = {0, 0, 90};
  auto looper = set(Node::create("looper")->add<uGUITweenScale>(), 1, _Loop);
  looper->_To = {3, 3, 3};
  auto painted = box("painted", {10, 10});
  painted->add<Text>()->setColor({0, 1, 0, 1});
  painted->add<Image>();
  set(painted->add<uGUITweenColor>(), 1, _Default)->_To = {1, 0, 0, 1};

  frames(6);  // the first one stands at the beginning
  // Five frames have counted, 0.5 seconds, which is half of 10.
  EXPECT_NEAR(mover->node().localPosition().x, 5, 0.01f);
  frames(6);
  // At 1.1 seconds the ping-pong is 0.1 on its way back, 10 - 1, and the loop is 0.1 into its
  // second round, 1 + 2 * 0.1.
  EXPECT_NEAR(mover->node().localPosition().x, 9, 0.01f);
  EXPECT_NEAR(looper->node().localScale().x, 1.2f, 0.05f);
  EXPECT_NEAR(spinner->node().localEuler().z, 90, 0.01f);
  EXPECT_FALSE(spinner->enabled());
  EXPECT_EQ(painted->component<Image>()->color().g, 0);
  EXPECT_EQ(painted->component<Text>()->color().g, 1);
  // Enabling starts the finished tween again; here all five frames count, 0.5 seconds, so it
  // stands at 45.
  spinner->setEnabled(true);
  frames(5);
  EXPECT_NEAR(spinner->node().localEuler().z, 45, 0.01f);
}

// ---------------------------------------------------------------- touches

TEST_F(PartsTest, TouchAreaStandsBesideItsControl) {
  auto button = box("button", {100, 100})->add<Button>();
  int clicks = 0;
  button->onClick().add({button.get(), [&] { ++clicks; }});
  auto area = button->node().add<UICollisionEx>();
  // The fields are set after the component was added, so the first GraphicCast is removed and
  // awake builds it again.
  button->node().descendant("GraphicCast")->remove();
  area->eachField(*area, [](std::string_view name, auto& field) {
    if constexpr (std::is_same_v<std::decay_t<decltype(field)>, Vec2>)
      field = name == "scale" ? Vec2(2, 1) : Vec2(300, 0);
  });
  area->awake();
  frames(2);
  // Twice 100 wide and 300 to the right, the area spans 200 to 400: 350 hits, 410 misses, and the
  // button's own middle doesn't count.
  for (auto [x, expected] : {std::pair(0, 0), {350, 1}, {410, 0}}) {
    clicks = 0;
    InputFeed::tap(kScreenSize / 2.f + Vec2(x, 0));
    frames(4);
    EXPECT_EQ(clicks, expected) << x;
  }
}

TEST_F(PartsTest, LongPressIsNoClick) {
  auto press = box("press", {100, 100})->add<ButtonLongPress>();
  std::string told;
  press->onClick.add({press.get(), [&] { told += "click "; }});
  press->onLongPress.add({press.get(), [&] { told += "long "; }});
  struct Case {
    int frames;
    float way;
    const char* told;
  };
  // At 0.1 a frame, 0.5 seconds is a click and 0.9 a long press; a finger that moved by 70 gives
  // neither.
  for (auto& [held, way, expected] : {Case{5, 0, "click "}, {9, 0, "long "}, {5, 70, ""}}) {
    PointerEvent event;
    press->onPointerDown(event);
    frames(held);
    event.position.x += way;
    press->onPointerUp(event);
    frames(9);
    EXPECT_EQ(std::exchange(told, ""), expected);
  }
}

TEST_F(PartsTest, TypedTextIsTidied) {
  auto field = box("field", {100, 100})->add<InputField>();
  auto checks = field->node().add<InputFieldRestrict>();
  checks->eachField(*checks, [](std::string_view, auto& setting) {
    if constexpr (std::is_same_v<std::decay_t<decltype(setting)>, bool>) setting = true;
    if constexpr (std::is_same_v<std::decay_t<decltype(setting)>, int>) setting = 4;
  });
  // A heart, a lone half of a surrogate pair, the ideographic space and a line break are refused,
  // though the heart's neighbour 2765 passes.
  for (char16_t refused : {u'\u2764', u'\xD83D', u'\u3000', u'\n'})
    EXPECT_EQ(checks->ValidateInputChar(refused), 0);
  EXPECT_EQ(checks->ValidateInputChar(u'\u2765'), u'\u2765');
  // The limit of 4 counts UTF-16 units: abc and a two-unit emoji would make 5, so the emoji goes
  // whole, while ab and the emoji fit.
  for (auto [text, tidy] : {std::pair("a!?bcd", "a！？b"), {"abc😀d", "abc"}, {"ab😀d", "ab😀"}}) {
    field->setText(text);
    checks->ValidateInputString();
    EXPECT_EQ(field->text(), tidy);
  }
}

// ---------------------------------------------------------------- what comes later

TEST_F(PartsTest, CallsComeAfterTheirTime) {
  auto list = Node::create("list")->add<DelayEventCallList>();
  std::string told;
  auto add = [&](CallEventType type, float delay, char name) -> CallEventData& {
    CallEventData entry{.delaytime = delay, .Type = type};
    entry.onDelayCall.add({list.get(), [&told, name] { told += name; }});
    return list->AddEvent(std::move(entry));
  };
  add(CallEventType::One, 0.95f, 'o');
  add(CallEventType::Loop, 0.45f, 'l');
  CallEventData& sleeper = add(CallEventType::Sleep, 0.15f, 's');
  frames(10);
  // Sleep falls due at 0.2, the loop at 0.5 and 0.9, and One at 1.0, after which it is erased.
  EXPECT_EQ(told, "sllo");
  sleeper.Continue();
  list->EventPause(false);
  frames(10);
  EXPECT_TRUE(list->IsAllEnd());
  list->EventPause(true);
  frames(2);
  // The sleeper kept 0.05 from before and needs about 0.1 more; the loop, at 0.3 of its 0.45,
  // stays silent.
  EXPECT_EQ(told, "sllos");

  auto flying = Node::create("flying")->add<Vexa::Common::OneShotObbjectMove>();
  int arrived = 0;
  flying->Set({0, 0, 0}, {1, 0, 0}, Callback<>::always([&] { ++arrived; }));
  // Speed 1 at twice the pace makes 0.2 a frame: 0.6 after three frames, and the whole way within
  // seven.
  frames(3);
  EXPECT_EQ(arrived, 0);
  frames(4);
  EXPECT_EQ(arrived, 1);
  EXPECT_FALSE(flying);
}

TEST_F(PartsTest, CellsFitWhole) {
  auto outer = box("outer", {535, 100});
  auto inner = box("inner", {1, 30}, outer);
  auto fit = inner->add<UIRectCellStretch>();
  fit->eachField(*fit, [](std::string_view name, auto& field) {
    if constexpr (std::is_same_v<std::decay_t<decltype(field)>, Vec2>) field.x = name == "spacing" ? 10 : 100;
  });
  frames(2);
  // 535 - fmod(525, 100) = 510, five cells and the gap; a cell height of 0 leaves the 30 alone.
  EXPECT_EQ(inner->rect()->box().size(), Vec2(510, 30));
  EXPECT_EQ(Def2String::Month2Name(12) + Def2String::Month2Name(13) + Def2String::ChapterClearRank2Txt(5),
            "DECEMBERS");
}

}  // namespace
