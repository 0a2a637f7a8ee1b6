/*
 * Runs the scrolling classes on a view of 300 by 500 with entries 100 apart. The tests move the
 * content by hand or send drag events, let frames pass, and then compare positions and the calls
 * they noted. `list()` joins a scroll view, the content and a `ReuseScroll`, and notes each update
 * as object name and entry, so "0=8" means that object 0 now shows entry 8.
 */
#include <gmock/gmock.h>

#include "framework/ui/fixed_scroll_rect.h"
#include "framework/ui/manager.h"
#include "framework/ui/page_view.h"
#include "framework/ui/reuse_scroll.h"
#include "platform/core/loop.h"
#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {
namespace {

using platform::Canvas;
using platform::Loop;
using platform::Node;
using platform::PointerEvent;
using platform::Rect;
using platform::Ref;
using platform::Vec2;

class ScrollTest : public testing::Test {
 protected:
  ScrollTest() {
    Loop::reset();
    root = Node::create("root");
    root->add<Canvas>();
    Manager::Initialize(root, Node::create("camera")->add<platform::Camera>());
    view = make("view", root, {300, 500});
    content = make("content", view, {300, 0});
    // Hung from the top edge with the pivot there too, so that the content's position is the
    // distance scrolled.
    content->rect()->setAnchors({0, 1}, {1, 1});
    content->rect()->setPivot({0.5f, 1});
    content->rect()->setOffsets({0, 0}, {0, 0});
    item = make("item", root, {300, 100});
    item->rect()->setAnchors({0.5f, 1}, {0.5f, 1});
  }
  ~ScrollTest() override { Loop::reset(); }
  static Ref<Node> make(const char* name, const Ref<Node>& parent, Vec2 size) {
    auto node = Node::create(name, parent);
    node->add<Rect>()->setSizeDelta(size);
    return node;
  }
  Ref<ReuseScroll> list(Ref<platform::ScrollView> scroll) {
    scroll->setContent(content);
    auto list = view->add<ReuseScroll>();
    list->SetSize(100);
    // Five entries fill the view; the rest leave room for those waiting behind the edge.
    list->SetReuseItemNum(8);
    list->onUpdateItem = {root.get(), [this](int entry, Ref<Node> item) {
                            shown.push_back(item->name() + "=" + std::to_string(entry));
                          }};
    return list;
  }
  std::vector<std::string> at(float position) {
    // Only what this one frame changes is returned.
    shown.clear();
    content->rect()->setAnchoredPosition({0, position});
    Loop::frame(0.01f);
    return shown;
  }

  Ref<Node> root, view, content, item;
  std::vector<std::string> shown;
};

TEST_F(ScrollTest, ItemObjectsComeBackInFront) {
  auto scroll = list(view->add<platform::ScrollView>());
  scroll->Setup(100, item);
  EXPECT_EQ(content->rect()->height(), 10000);
  EXPECT_EQ(content->rect()->anchoredPosition().y, 0);
  scroll->Refresh();
  // All 8 come from `Refresh()`; `Setup()` has noted none.
  EXPECT_EQ(shown.size(), 8u);
  EXPECT_THAT(at(200), testing::ElementsAre());
  // Two entries may wait behind the edge, so the first object moves only past 200.
  EXPECT_THAT(at(201), testing::ElementsAre("0=8"));
  EXPECT_THAT(at(301), testing::ElementsAre("1=9"));
  // Going back, nothing moves until the first object's entry comes into view: 1 is below 2, so the
  // last object returns to the front.
  EXPECT_THAT(at(100), testing::ElementsAre("1=1"));
  EXPECT_EQ(content->find("1")->rect()->anchoredPosition(), Vec2(0, -100));
  EXPECT_THAT(at(99), testing::ElementsAre("0=0"));

  // Far away each object changes once, and pulled over the edge one waits unseen.
  EXPECT_EQ(at(5050).size(), 8u);
  // 5050 / 100 is 50.5, rounded up to 51, less 2.
  EXPECT_EQ(scroll->CurrentItemIdx(), 49);
  EXPECT_EQ(at(0).size(), 8u);
  // The object is moved to entry -1, but it is hidden and so not updated.
  EXPECT_THAT(at(-50), testing::ElementsAre());
  EXPECT_EQ(scroll->CurrentItemIdx(), -1);
  scroll->Resize(1);
  EXPECT_NEAR(content->rect()->anchoredPosition().y, 0, 0.01f);
  scroll->Resize(20, 19);
  // The last entry is the end of the way: 20 * 100 less the view's 500.
  EXPECT_NEAR(content->rect()->anchoredPosition().y, 1500, 0.01f);
  scroll->Clear();
  Loop::frame(0.01f);
  EXPECT_TRUE(content->children().empty());
}

TEST_F(ScrollTest, AListIsFilledBeforeItIsShown) {
  // Nothing has woken the list yet, so `Clear()` and `Setup()` have to find the scroll view
  // themselves.
  root->setActive(false);
  auto scroll = list(view->add<platform::ScrollView>());
  scroll->Clear();
  scroll->Setup(100, item);
  root->setActive(true);
  EXPECT_EQ(content->children().size(), 8u);
  EXPECT_THAT(at(201), testing::ElementsAre("0=8"));
}

TEST_F(ScrollTest, PagesComeToRest) {
  auto pages = view->add<FixedScrollRect>();
  list(pages)->Setup(10, item);
  std::vector<int> heard;
  pages->onPageIndexDecided = {root.get(), [&](int page) { heard.push_back(page); }};
  // The minus tells the two callbacks apart, so the list heard also proves their order: first
  // decided, then stopped.
  pages->onScrollStopped = {root.get(), [&](int page) { heard.push_back(-page); }};
  PointerEvent event;
  // The nearest page wins, and just halfway, at 150, it is the lower one.
  for (auto [from, page] : {std::pair(160.f, 2), {150.f, 1}, {340.f, 3}}) {
    heard.clear();
    pages->onBeginDrag(event);
    content->rect()->setAnchoredPosition({0, from});
    pages->onEndDrag(event);
    for (int i = 0; i < 40; ++i) Loop::frame(0.03f);
    EXPECT_NEAR(content->rect()->anchoredPosition().y, page * 100, 0.1f);
    EXPECT_THAT(heard, testing::ElementsAre(page, -page));
  }
  pages->SetPage(4);
  // No frame runs in between: `SetPage()` moves the content at once.
  EXPECT_EQ(content->rect()->anchoredPosition().y, 400);
}

TEST_F(ScrollTest, FlicksTurnPages) {
  // A flick is timed by the real clock, which here has to advance with the frames.
  platform::Clock::stepReal(true);
  auto pages = make("pages", root, {300, 500});
  auto turner = pages->add<PageView>();
  std::vector<std::string> heard;
  turner->onChange = {root.get(), [&](int page, Ref<Node> object) {
                        heard.push_back(object->name() + "=" + std::to_string(page));
                      }};
  turner->Setup(2, item);
  auto flick = [&](Vec2 way, int frames) {
    PointerEvent event;
    turner->onBeginDrag(event);
    for (int i = 0; i < frames; ++i) Loop::frame(0.1f);
    event.position = way;
    turner->onEndDrag(event);
    // Long enough to come to rest: each frame leaves about 0.53 of the way, so 300 falls below 0.5
    // in some ten frames.
    for (int i = 0; i < 20; ++i) Loop::frame(0.03f);
  };
  flick({150, 0}, 1);    // there is none before the first
  flick({-100, 0}, 1);   // too short
  flick({-150, 0}, 11);  // too slow
  // Further across than along, so it is no flick for a horizontal view.
  flick({-150, 200}, 1);
  EXPECT_THAT(heard, testing::ElementsAre("0=0"));
  flick({-150, 0}, 1);
  EXPECT_EQ(turner->GetCurrent(), 1);
  EXPECT_FALSE(pages->find("0")->active());
  EXPECT_EQ(pages->find("1")->rect()->anchoredPosition(), Vec2(0, 0));
  // Page 1 is the last, and a horizontal view does not go round, so nothing happens.
  turner->Play(true);
  turner->Play(false);
  // Ignored, as the turn before it is still under way.
  turner->Play(false);
  EXPECT_THAT(heard, testing::ElementsAre("0=0", "1=1", "0=0"));
}

}  // namespace
}  // namespace QRVFW::uGUI
