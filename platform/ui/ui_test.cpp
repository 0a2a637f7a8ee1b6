/*
 * Tests the UI through its public calls: hit tests, touches, layouts, texts and resize notices.
 * The Ui fixture resets the loop before and after a test and sets up a camera, a canvas and an
 * event system, to which the tests add rectangles. Hit tests may follow a change directly, while
 * sizes that layouts set are read after a frame, rebuildLayout() or Canvas::updateAll(). Steps
 * within a test build on the state that earlier ones left, so their order matters.
 */
#include <gtest/gtest.h>

#include "platform/core/loop.h"
#include "platform/input/input_feed.h"
#include "platform/render/camera.h"
#include "platform/text/glyph_atlas.h"
#include "platform/ui/canvas.h"
#include "platform/ui/effects.h"
#include "platform/ui/events.h"
#include "platform/ui/image.h"
#include "platform/ui/layout.h"
#include "platform/ui/mask.h"
#include "platform/ui/text.h"

namespace platform {
namespace {

// A screen with a camera, a canvas and the event system.
class Ui : public testing::Test {
 protected:
  Ui() {
    Loop::reset();
    camera = Node::create("camera")->add<Camera>();
    canvas = addCanvas("canvas", 0);
    auto system = Node::create("events");
    system->add<EventSystem>();
    system->add<InputModule>();
  }
  ~Ui() override { Loop::reset(); }

  Ref<Node> addCanvas(std::string name, int order, const Ref<Node>& parent = {}) {
    auto node = Node::create(std::move(name), parent);
    auto made = node->add<Canvas>();
    made->setCamera(camera);
    made->setSortingOrder(order);
    return node;
  }
  // A plain rectangle at a place counted from the parent's centre.
  static Ref<Node> add(std::string name, const Ref<Node>& parent, Vec2 place, Vec2 size) {
    auto node = Node::create(std::move(name), parent);
    auto rect = node->add<Rect>();
    rect->setSizeDelta(size);
    rect->setAnchoredPosition(place);
    node->add<Image>();
    return node;
  }
  // Names the foremost object under a point counted from the screen's centre, or gives an empty
  // string where nothing is hit.
  static std::string top(Vec2 fromCentre) {
    auto hits = EventSystem::hitTest(kScreenSize / 2.f + fromCentre);
    return hits.empty() ? "" : hits.front().node->name();
  }

  Ref<Camera> camera;
  Ref<Node> canvas;
};

// Writes down what it is told.
struct Listener : Component, PointerDownHandler, PointerUpHandler, PointerClickHandler, PointerExitHandler {
  // Every call appends a word, so one comparison checks which events came, how often and in what
  // order.
  std::string heard;
  void onPointerDown(PointerEvent&) override { heard += "down "; }
  void onPointerUp(PointerEvent& event) override { heard += event.dragging ? "up(dragged) " : "up "; }
  void onPointerClick(PointerEvent&) override { heard += "click "; }
  void onPointerExit(PointerEvent&) override { heard += "exit "; }
};
struct Mover : Component, BeginDragHandler, DragHandler, EndDragHandler {
  std::string heard;
  void onBeginDrag(PointerEvent&) override { heard += "begin "; }
  void onDrag(PointerEvent&) override { heard += "drag "; }
  void onEndDrag(PointerEvent&) override { heard += "end "; }
};

TEST_F(Ui, ScreenIsFilledInTheFrameOfCreation) {
  EXPECT_EQ(canvas->rect()->box().size(), kScreenSize);
  auto inner = addCanvas("inner", 3, canvas);
  inner->add<Rect>()->setSizeDelta({100, 50});
  EXPECT_EQ(Canvas::outermost(*inner)->node().name(), "canvas");
  EXPECT_EQ(inner->component<Canvas>()->camera(), camera);
  inner->component<Canvas>()->setCamera({});
  EXPECT_EQ(inner->component<Canvas>()->camera(), camera);  // that of the canvas above
  Canvas::updateAll();
  // An inner canvas keeps the size it was given; only an outermost one is made to fill the screen.
  EXPECT_EQ(inner->rect()->box().size(), Vec2(100, 50));
}

TEST_F(Ui, HitTestFollowsOrdersGroupsMasksAndShapes) {
  auto low = add("low", canvas, {0, 0}, {400, 400});
  auto high = add("high", addCanvas("above", 10), {0, 0}, {100, 100});
  add("later", canvas, {150, 0}, {100, 100});
  // Along x, low covers -200 to 200, high -50 to 50 and later 100 to 200. So 60 meets low alone,
  // 110 meets low and later, of which the one added last wins, and 300 lies past them all.
  EXPECT_EQ(top({0, 0}), "high");
  EXPECT_EQ(top({60, 0}), "low");
  EXPECT_EQ(top({110, 0}), "later");
  EXPECT_EQ(top({300, 0}), "");
  EXPECT_EQ(EventSystem::hitTest(kScreenSize / 2.f).size(), 2u);

  // An inner canvas sorts by its own order, or stays with its parent.
  auto inner = addCanvas("inner", 20, canvas);
  inner->add<Rect>();
  add("floating", inner, {0, 0}, {20, 20});
  EXPECT_EQ(top({0, 0}), "floating");
  // Now floating has the order 0 of the canvas around it and falls behind high, which has 10.
  inner->component<Canvas>()->setOverridesOrder(false);
  EXPECT_EQ(top({0, 0}), "high");

  auto group = high->parent()->add<CanvasGroup>();
  // The group sits on the canvas above high, so high lets touches through. Of the two left at
  // order 0, floating comes later in the tree than low.
  group->setCatchesTouches(false);
  EXPECT_EQ(top({0, 0}), "floating");
  inner->setActive(false);
  EXPECT_EQ(top({0, 0}), "low");
  low->component<Image>()->setTouchable(false);
  EXPECT_EQ(top({0, 0}), "");
  // High's own group no longer takes over the refusal from the group above it, so high is hit
  // again.
  high->add<CanvasGroup>()->setIgnoresParents(true);
  EXPECT_EQ(top({0, 0}), "high");

  // A canvas that is switched off shows nothing.
  high->parent()->component<Canvas>()->setEnabled(false);
  EXPECT_EQ(top({0, 0}), "");

  // What a mask hides can't be touched, and a turned and scaled rectangle is met where it is drawn.
  auto window = add("window", addCanvas("masked", 30), {0, 200}, {100, 100});
  window->add<RectMask>();
  add("row", window, {0, 0}, {600, 20});
  // The window covers -50 to 50 along x and cuts the 600 wide row down to that: 40 is inside, 60
  // is not.
  EXPECT_EQ(top({40, 200}), "row");
  EXPECT_EQ(top({60, 200}), "");
  window->component<RectMask>()->remove();
  Loop::frame(0.03f);
  EXPECT_EQ(top({60, 200}), "row");
  // A quarter turn makes the row run along y, from 200 - 300 to 200 + 300, and only 10 to either
  // side along x. So 60 misses it, and 360 is met.
  window->setLocalEuler({0, 0, 90});
  EXPECT_EQ(top({60, 200}), "");
  EXPECT_EQ(top({0, 360}), "row");
  // At half the scale the row reaches 150 from its centre, up to 350: 340 is still on it, 360 no
  // longer.
  window->setLocalScale({0.5f, 0.5f, 1});
  EXPECT_EQ(top({0, 340}), "row");
  EXPECT_EQ(top({0, 360}), "");
}

TEST_F(Ui, ATouchClicksOrDragsButNotBoth) {
  auto list = add("list", canvas, {0, 0}, {400, 400});
  auto mover = list->add<Mover>();
  auto button = add("button", list, {0, 0}, {100, 100});
  auto listener = button->add<Listener>();
  // The label lies on top but handles nothing, so a touch on it has to reach the button for clicks
  // and the list for drags.
  add("label", button, {0, 0}, {50, 50});
  Vec2 centre = kScreenSize / 2.f;

  // A move of 3 still counts as a tap, whereas the 30 further down starts a drag; then the button
  // hears the release but no click.
  EventSystem::touch(centre, true);
  EventSystem::touch(centre + Vec2(3, 0), true);
  EventSystem::touch(centre + Vec2(3, 0), false);
  EXPECT_EQ(std::exchange(listener->heard, ""), "down up click exit ");
  EXPECT_EQ(mover->heard, "");

  EventSystem::touch(centre, true);
  EventSystem::touch(centre + Vec2(30, 0), true);
  EventSystem::touch(centre + Vec2(40, 0), false);
  EXPECT_EQ(std::exchange(listener->heard, ""), "down up(dragged) exit ");
  EXPECT_EQ(std::exchange(mover->heard, ""), "begin drag end ");

  // From the screen itself, and the release is heard however short the tap was.
  InputFeed::touch(1, Touch::Phase::Began, centre);
  InputFeed::touch(1, Touch::Phase::Ended, centre);
  for (int i = 0; i < 3; ++i) Loop::frame(0.03f);
  EXPECT_EQ(std::exchange(listener->heard, ""), "down up click exit ");

  // Switched off in the middle of a press: it is let go of, and nobody is clicked.
  EventSystem::touch(centre, true);
  EventSystem::current()->setEnabled(false);
  EXPECT_EQ(std::exchange(listener->heard, ""), "down exit up ");
  EXPECT_FALSE(EventSystem::current());

  // Code may click what lies under something else, but not what is hidden.
  EXPECT_TRUE(EventSystem::click(button));
  // The list is visible, but neither it nor anything above it handles clicks.
  EXPECT_FALSE(EventSystem::click(list));
  button->setActive(false);
  EXPECT_FALSE(EventSystem::click(button));
  EXPECT_EQ(listener->heard, "click ");
}

TEST_F(Ui, LayoutsFollowTheirChildren) {
  auto list = add("list", canvas, {0, 0}, {300, 10});
  auto vertical = list->add<VerticalLayout>();
  vertical->setSpacing(10);
  vertical->setPadding({5, 20, 5, 30});
  // The layout sets the widths and leaves the heights to the children, so their 40 and 60 enter
  // the sum below.
  vertical->setControls(true, false);
  vertical->setExpands(true, false);
  list->add<ContentFitter>()->setFit(ContentFitter::Fit::None, ContentFitter::Fit::Preferred);
  auto first = add("first", list, {0, 0}, {50, 40});
  auto second = add("second", list, {0, 0}, {50, 60});
  Loop::frame(0.03f);
  EXPECT_EQ(list->rect()->height(), 160);  // 30 + 40 + 10 + 60 + 20
  // 300 less a padding of 5 on either side.
  EXPECT_EQ(second->rect()->width(), 290);
  // Counted down from the top edge at 160 / 2 = 80: padding, first child, gap and half of the
  // second child's 60 give -30.
  EXPECT_EQ(second->localPosition().y, 80 - 30 - 40 - 10 - 30);

  first->setActive(false);
  Loop::frame(0.03f);
  // A hidden child takes its gap with it: 30 + 60 + 20.
  EXPECT_EQ(list->rect()->height(), 110);
  second->add<LayoutElement>()->setIgnored(true);
  first->setActive(true);
  first->rect()->setHeight(100);
  rebuildLayout(*list);
  // The ignored second child no longer counts, though it is still active: 30 + 100 + 20.
  EXPECT_EQ(list->rect()->height(), 150);

  // What is left is shared out by weight; what lacks is taken down to the minimum.
  auto row = add("row", canvas, {0, 0}, {300, 50});
  auto horizontal = row->add<HorizontalLayout>();
  horizontal->setControls(true, true);
  std::vector<Ref<LayoutElement>> cells;
  for (int i : {0, 1}) {
    cells.push_back(add("cell", row, {0, 0}, {1, 1})->add<LayoutElement>());
    cells[i]->setPreferred({100, 30});
    cells[i]->setMin({20, 10});
    // The weights are 1 and 3. Of the 300, the preferred widths take 200, and the other 100 is
    // split into 25 and 75, which makes 125 and 175.
    cells[i]->setFlexible({i * 2 + 1, -1});
  }
  Loop::frame(0.03f);
  EXPECT_EQ(cells[0]->node().rect()->width(), 125);
  EXPECT_EQ(cells[1]->node().rect()->width(), 175);
  EXPECT_EQ(cells[1]->node().rect()->height(), 30);
  row->rect()->setWidth(120);
  Loop::frame(0.03f);
  // 120 lies halfway between the minimum sum of 40 and the preferred sum of 200, so each cell ends
  // halfway between 20 and 100.
  EXPECT_EQ(cells[0]->node().rect()->width(), 60);

  auto grid = add("grid", canvas, {0, 0}, {230, 500});
  grid->add<GridLayout>()->setSpacing({10, 20});
  for (int i = 0; i < 3; ++i) add("tile", grid, {0, 0}, {1, 1});
  Loop::frame(0.03f);
  // Two tiles of 100 and a gap of 10 fit into 230, a third doesn't. It opens the second row, 100 +
  // 20 below the top edge, and its centre is at (-65, 80).
  EXPECT_EQ(grid->children()[2]->localPosition(), Vec3(-115 + 50, 250 - 120 - 50, 0));
}

TEST_F(Ui, TextsAskForTheRoomTheyNeedAndReportWhatMakesTheirMeshStale) {
  auto label = add("label", canvas, {0, 0}, {10, 10});
  // The image that add() made has to go, since the UI list keeps one graphic for a node.
  label->component<Image>()->remove();
  Loop::frame(0.03f);
  auto text = label->add<Text>();
  text->setText("レッスン<b>の</b>成果 𠮷");
  label->add<ContentFitter>()->setFit(ContentFitter::Fit::Preferred, ContentFitter::Fit::Preferred);
  Loop::frame(0.03f);
  // The sum follows the text: four letters, the opening tag, one letter, the closing tag, two
  // letters with a space, and a last character that takes two UTF-16 units.
  EXPECT_EQ(text->mesh().vertices.size(), 6u * (4 + 3 + 1 + 4 + 3 + 2));
  EXPECT_FLOAT_EQ(label->rect()->width(), text->widthOf("レッスンの成果 𠮷"));
  EXPECT_FLOAT_EQ(label->rect()->height(), text->heightOf("一", 24));  // still one line
  // No frame runs in between, so the rectangle still has its width from size 24, and the text at
  // 48 needs twice that.
  EXPECT_FLOAT_EQ(label->rect()->width() * 2, (text->setFontSize(48), text->preferredWidth()));
  // Each third of a placeholder can be found by its index in the text.
  Vec3 first = text->mesh().vertices[0].place, second = text->mesh().vertices[1].place;
  EXPECT_EQ(first.y, second.y);
  EXPECT_GT(second.x, first.x);

  // Whoever listens may set the size once more before the mesh is built.
  int calls = 0;
  text->onMeshDirty.add({&*text, [&] { ++calls, text->setFontSize(30); }});
  text->setText("短い");
  // The listener has run within setText(), before any frame. The check on calls asks for at least
  // one and not for an exact number.
  EXPECT_EQ(text->fontSize(), 30);
  EXPECT_GE(calls, 1);
  Loop::frame(0.03f);
  EXPECT_FLOAT_EQ(label->rect()->width(), text->widthOf("短い"));
}

TEST_F(Ui, TextsKeepTheirFirstLettersWhenTheirLastStartTheAtlasOver) {
  Loop::frame(0.03f);
  constexpr int kSide = 200;
  // Fills the atlas until no square of 200 is left, so that the large letter below finds no room
  // and forces a new generation.
  while (glyphAtlas().add(kSide, kSide).width) {
  }
  auto label = add("label", canvas, {0, 0}, {600, 300});
  label->component<Image>()->remove();
  auto text = label->add<Text>();
  std::uint32_t before = glyphAtlas().generation();
  // The small letter gets its place first; the large one then starts the atlas over while the same
  // mesh is being made.
  text->setText("<size=10>一</size><size=200>海</size>");
  Loop::frame(0.03f);
  EXPECT_GT(glyphAtlas().generation(), before);
  // The opening tag is 9 units long, so the small letter is unit 9 and its vertices begin at 54.
  constexpr std::size_t kFirst = 6 * 9;  // behind its tag
  auto shown = text->mesh().vertices.at(kFirst).uv;
  // Forces a rebuild against the present atlas. Equal coordinates show that the frame had already
  // left the mesh up to date.
  text->markVertices();
  EXPECT_EQ(text->mesh().vertices.at(kFirst).uv, shown);
}

struct Watcher : Component {
  int resizes = 0;
  float height = 0;
  // Notes the height during the call, which shows whether the new size is already in place when
  // the hook runs.
  void resized() override { ++resizes, height = node().rect()->height(); }
};

TEST_F(Ui, ComponentsHearOfTheirNewSizeBeforeTheFrameIsDrawn) {
  auto outer = add("outer", canvas, {0, 0}, {300, 300});
  auto inner = add("inner", outer, {0, 0}, {0, 0});
  inner->rect()->stretch();
  auto watcher = inner->add<Watcher>();
  Loop::frame(0.03f);
  // Drops the notices of the first frame, so that the counts below belong to the changes made
  // here.
  watcher->resizes = 0;
  outer->setLocalPosition({10, 10, 0});
  Loop::frame(0.03f);
  // Moving the parent changes places but no sizes, so nothing is reported.
  EXPECT_EQ(watcher->resizes, 0);
  outer->rect()->setHeight(200);
  Canvas::updateAll();
  // The inner rectangle is stretched and shrinks along with the outer one, and a single update
  // reports that exactly once.
  EXPECT_EQ(watcher->resizes, 1);
  EXPECT_EQ(watcher->height, 200);
  EXPECT_EQ(inner->component<Image>()->mesh().vertices.size(), 6u);
}

}  // namespace
}  // namespace platform
