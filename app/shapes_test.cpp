/*
 * Puts the templates that players meet on canvases of several shapes and reports texts and
 * controls that are cut off at an edge or lie over another of their kind. For each pair of
 * template and shape the test sets the phone and the canvas first, creates the template, lets it
 * run for a while and hands it to check(). That one gathers boxes in world coordinates through
 * thingsOn() and holds them against the visible area and against each other. Three tables name the
 * exceptions, by template and by object.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/data/context.h"
#include "platform/core/core.h"
#include "platform/services/testing/phone.h"
#include "platform/templates/document.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/controls/selectable.h"
#include "platform/ui/look.h"
#include "platform/ui/mask.h"
#include "platform/ui/text.h"

namespace {

using namespace platform;

struct Shape {
  const char* name;
  Vec2 size;                 // the canvas, in UI units
  float notch = 0, bar = 0;  // what is hidden at both sides and at the lower edge
  // Counted from the middle of the canvas, with y upward. The notch is taken off on both sides,
  // the bar only below: 1334 by 750 with 64 and 32 gives x -603, y -343, width 1206 and height
  // 718.
  Box seen() const { return {notch - size.x / 2, bar - size.y / 2, size.x - 2 * notch, size.y - bar}; }
};
const Shape kShapes[] = {
    {"16:9", {1334, 750}}, {"4:3", {1334, 1000}}, {"21:9", {1750, 750}}, {"a notch", {1334, 750}, 64, 32}};

// By the end of a template's path and a part of an object's. An empty part stands for all.
struct Exception {
  std::string_view path, object;
};
// Their code shows one of several, or puts each in its place.
const Exception kTakeTurns[] = {{"ui_option_window", ""},
                                {"ui_idol_info", ""},
                                {"styling_ui", ""},
                                {"ui_MGResult_info_window_act", ""},
                                {"ui_MGResult_info_window_live", ""},
                                {"ui_regist_twitter_window", ""},
                                {"ui_footer_menu_part", "/lock"},
                                {"GameMain", "bar/txt_"},
                                {"ScoreGauge", "bar/txt_"},
                                {"ui_gauge_item", "marks/"},
                                {"ui_goal_param_info", "marks/"},
                                {"bonus_row", "skill/txt"},
                                {"ui_cell_adv_chara_info_title", ""},
                                {"ui_sp_appeal_list_window_cell_item", ""}};
// A large area below others, or one that folds.
const Exception kLieBelow[] = {{"chapter_select_ui", "/mask"}, {"ui_adv_main", "txt_tap"},
                               {"idol_page", "/idol"},         {"", "banner/fold"},
                               {"event_banner", "fold/"},      {"ui_member_produce", "columns/"}};
// They come from beyond the edge, or are as wide as the screen on purpose.
const Exception kBeyond[] = {{"ui_chapter_schedule", "goal/fold"},
                             {"ui_member_produce", ""},
                             {"idol_page", "/idol"},
                             {"ui_idol_info", "idol_page/idol"},
                             {"ui_MGAct_Cut_01", "strip/"},
                             {"ui_result_goal", ""},
                             {"FrontUI/border", ""},
                             {"MGModeSelect", "doors/"},
                             {"ui_chapter_select_top", "doors/"}};

template <std::size_t N>
bool isOneOf(const Exception (&exceptions)[N], const std::string& path, const Node& node) {
  // The template's path must end with the one part, while the other may stand anywhere in the
  // node's path, so "marks/" covers all that lies below such a node. Empty parts match by
  // themselves.
  return std::ranges::any_of(exceptions, [&](auto& exception) {
    return path.ends_with(exception.path) && node.path().find(exception.object) != std::string::npos;
  });
}

// What is read or touched, with its place on the screen.
struct Thing {
  Ref<Node> node;
  Box box;
  // Texts are compared with texts only, and controls with controls.
  bool isText;
};

// The smallest upright box around the points once they are in the world. The bounds start
// reversed, so the first point sets both; without any point the width would be -2000000, so
// callers must pass at least one.
Box around(const Node& node, const std::vector<Vec3>& points) {
  Vec2 low(1e6f), high(-1e6f);
  for (const Vec3& point : points) {
    Vec2 at(node.toWorld(point));
    low = glm::min(low, at), high = glm::max(high, at);
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
// All four corners are taken, because two would not do for a node that is turned. The node must
// have a rect.
Box placeOf(const Node& node) {
  Box box = node.rect()->box();
  return around(
      node, {{box.x, box.y, 0}, {box.right(), box.y, 0}, {box.x, box.top(), 0}, {box.right(), box.top(), 0}});
}
// Measures the glyphs as drawn and not the text's rect, so words that run out of their rect are
// noticed and unused room in it is not. A mesh without vertices must not reach around().
Box glyphsOf(Text& text) {
  std::vector<Vec3> points;
  for (const Vertex& vertex : text.mesh().vertices) points.push_back(vertex.place);
  return points.empty() ? Box{} : around(text.node(), points);
}
// The inner box may stick out by less than 3 units on each side: with an edge at -667, -669 still
// passes and -670 does not.
bool holds(const Box& outer, const Box& inner) {
  constexpr float kEdge = 3;  // glyphs fade out over their edges
  return inner.x > outer.x - kEdge && inner.y > outer.y - kEdge && inner.right() < outer.right() + kEdge &&
         inner.top() < outer.top() + kEdge;
}
// Both directions must share more than 6 units. Buttons from 0 to 100 and from 95 to 195 share 5
// and merely touch, whatever their heights.
bool overlap(const Box& a, const Box& b) {
  constexpr float kTouch = 6;
  return std::min(a.right(), b.right()) - std::max(a.x, b.x) > kTouch &&
         std::min(a.top(), b.top()) - std::max(a.y, b.y) > kTouch;
}

std::vector<Thing> thingsOn(const Node& screen) {
  std::vector<Thing> things;
  auto add = [&](Node& node, const Box& box, bool isText) {
    // Only a list inside the template counts. What is not wholly within it is left out, even if
    // part of it shows, since a list cuts its cells at its edges by design.
    auto list = node.componentAbove<ScrollView>();
    bool isScrolledAway = list && list->node().isBelow(screen) && !holds(placeOf(list->node()), box);
    // What has no width or is almost faded out can't be seen, so it can't disturb anything.
    if (box.width > 0 && CanvasGroup::alphaOf(node) > 0.05f && !isScrolledAway)
      things.push_back({&node, box, isText});
  };
  for (auto& text : screen.componentsBelow<Text>())
    if (text->isActive() && !text->text().empty()) add(text->node(), glyphsOf(*text), true);
  // A control without a rect has no place to measure, and placeOf() would fail on it.
  for (auto& control : screen.componentsBelow<Selectable>())
    if (control->isActive() && control->node().rect()) add(control->node(), placeOf(control->node()), false);
  return things;
}

void check(const std::string& path, const Node& screen, const Shape& shape) {
  auto things = thingsOn(screen);
  for (std::size_t i = 0; i < things.size(); ++i) {
    const Thing& thing = things[i];
    // A control that covers the whole visible area is meant to reach past the edges, so it isn't
    // cut off. It can still lie over others, which is left to the tables.
    bool fillsScreen = !thing.isText && holds(thing.box, shape.seen());
    if (!fillsScreen && !holds(shape.seen(), thing.box) && !isOneOf(kBeyond, path, *thing.node))
      ADD_FAILURE() << path << ", " << shape.name << ": cut off is " << thing.node->path();
    // Starting behind i meets each pair once and no thing with itself.
    for (std::size_t k = i + 1; k < things.size(); ++k) {
      const Thing& other = things[k];
      // A label on its button is no clash, so things of different kinds are passed over.
      if (thing.isText != other.isText || !overlap(thing.box, other.box)) continue;
      // A control inside another one belongs there. For the tables below, it is enough that one of
      // the two is named.
      if (thing.node->isBelow(*other.node) || other.node->isBelow(*thing.node)) continue;
      if (isOneOf(kTakeTurns, path, *thing.node) || isOneOf(kTakeTurns, path, *other.node)) continue;
      if (isOneOf(kLieBelow, path, *thing.node) || isOneOf(kLieBelow, path, *other.node)) continue;
      // The failure doesn't end the test, so one run tells of all clashes.
      ADD_FAILURE() << path << ", " << shape.name << ": " << thing.node->path() << " lies over "
                    << other.node->path();
    }
  }
}

// Developers look at these.
bool isForPlayers(const std::string& path) {
  // These may stand anywhere in the path, whereas Boot has to be the whole of it.
  constexpr std::string_view kOthers[] = {"/Debug",        "/Test",     "/Sample/", "/Film/", "MGCharaViewer",
                                          "/Scenes/Show/", "DramaTest", "MGDebug",  "MGTest", "SoundTest"};
  return path != "Boot" &&
         std::ranges::none_of(kOthers, [&](auto other) { return path.find(other) != path.npos; });
}
// Pieces and cells have their place inside others, clear of the edges.
bool isScreen(const std::string& path) {
  // Found anywhere in the path: "ui_option_window" contains "_window" and so is no screen.
  constexpr std::string_view kParts[] = {"/piece/", "cell_", "_item", "Base", "_btn", "_part", "_window"};
  return std::ranges::none_of(kParts, [&](auto part) { return path.find(part) != path.npos; });
}

// Each template on a canvas of each shape.
TEST(Shapes, NothingIsCutOffOrLiesOverAnother) {
  Loop::reset();
  Look::read();
  // The name is static, so one left by another test in the same process would still be there when
  // Boot is created.
  Vexa::Context::firstScene.clear();
  Templates::create("Boot");
  auto canvas = Node::create("screen", Node::any("UI"))->add<Canvas>();
  for (auto& path : Templates::all()) {
    if (!isForPlayers(path)) continue;
    for (const Shape& shape : kShapes) {
      // Pieces don't keep clear of a notch by themselves, so they are tried on the plain shapes
      // only.
      if (shape.notch > 0 && !isScreen(path)) continue;
      auto phone = std::make_unique<Phone>();
      // Set before the template is created, which may ask for it as it comes up. For the notch
      // this is 64, 0, 1206 by 718: the bar shortens the height here, where seen() raises the
      // lower edge.
      phone->area = {shape.notch, 0, 1334 - 2 * shape.notch, 750 - shape.bar};
      DeviceService::set(std::move(phone));
      canvas->node().rect()->setSizeDelta(shape.size);
      Ref<Node> made = Templates::create(path, Ref<Node>(&canvas->node()));
      // Twenty frames of 0.05 make one second. A template may vanish in the meantime, so it is
      // looked at again each time and once more before the check.
      for (int i = 0; i < 20 && made && made->rect(); ++i) Loop::frame(0.05f);  // until it has come in
      if (made && made->rect()) check(path, *made, shape);
      if (made) made->remove();
      Loop::frame(0.03f);
    }
  }
  // The last phone had a notch; it must not stay behind for the tests that follow.
  DeviceService::set(nullptr);
  Loop::reset();
}

}  // namespace
