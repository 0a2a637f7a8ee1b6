/*
 * Sets up the common interface pieces in a headless window and checks their geometry, contrast and
 * answers to input. The fixture starts the loop afresh and builds the sample screen; the tests
 * then feed touches, step frames and read the outcome from meshes, nodes or a picture of the
 * window. Input is merely queued by the feed, so frames have to run between a touch and the check
 * of what it did. Loop, window and templates are shared by the whole process, which is why each
 * test begins and ends with a reset of the loop.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "app/driver.h"
#include "framework/core/time.h"
#include "game/data/context.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "platform/core/core.h"
#include "platform/input/input_feed.h"
#include "platform/render/bitmap.h"
#include "platform/render/screen.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/image.h"
#include "platform/ui/look.h"
#include "platform/ui/mask.h"
#include "platform/ui/text.h"

namespace {

using namespace platform;

constexpr const char* kPieces = "Prefabs/UI/Common/piece/";

// The common pieces as screens show them, with the real content.
class Pieces : public testing::Test {
 protected:
  // A constructor can't return early, so a window that fails to open is reported by EXPECT and the
  // setup goes on. The reset comes first so that the window and the screen belong to the fresh
  // loop.
  Pieces() {
    Loop::reset();
    EXPECT_TRUE(Window::openHeadless());
    Window::setDrawing(false);
    Look::read();
    Vexa::Context::firstScene.clear();
    Templates::create("Boot");
    screen = Templates::create("Prefabs/Scenes/Sample/Pieces");
    run(2);
  }
  ~Pieces() override { Loop::reset(); }

  // The step is fixed, so frames can be read as time: 90 frames are three seconds of the game.
  static void run(int frames) {
    while (frames-- > 0) Loop::frame(1 / 30.f);
  }
  // Returns the picture for reading pixels, and writes a file only if it gets a name. A window
  // that has no picture to give makes value() throw, which fails the test.
  static Bitmap picture(const std::string& name = {}) {
    Bitmap seen = Window::picture().value();
    std::filesystem::create_directories("build/pictures");
    if (!name.empty()) seen.write("build/pictures/" + name + ".png");
    return seen;
  }
  // A finger on the middle of an object, if it would reach it.
  static bool tap(const std::string& path) {
    // If nothing can be reached no touch is fed, yet the frames still run. The result tells
    // whether the finger would land, not whether the control did anything; tests use false to show
    // that something is disabled or covered.
    auto point = Driver::tappable(path);
    if (point) InputFeed::tap(*point);
    run(3);
    return point.has_value();
  }

  Ref<Node> screen;
};

// Relative luminance as WCAG defines it: each sRGB channel from 0 to 1 is made linear, then
// weighted. The weights add up to 1, so black gives 0 and white gives 1. Alpha plays no part.
float luminance(Color color) {
  auto linear = [](float part) {
    return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}
// The order of the two colours doesn't matter. Equal colours give 1, black and white give 1.05 /
// 0.05 = 21. With a list std::minmax returns copies, so nothing refers to the temporaries
// afterwards.
float contrast(Color a, Color b) {
  auto [low, high] = std::minmax({luminance(a), luminance(b)});
  return (high + 0.05f) / (low + 0.05f);
}

struct Glyph {
  Vec2 middle;  // on the screen
  Color color;
};
// Those that no mask hides.
std::vector<Glyph> glyphsOf(Text& text) {
  std::vector<Glyph> glyphs;
  auto mask = text.componentAbove<RectMask>();
  auto& vertices = text.mesh().vertices;
  // A glyph is six vertices in a row, the two triangles of a quad. The bound i + 5 keeps an
  // incomplete tail from being read.
  for (std::size_t i = 0; i + 5 < vertices.size(); i += 6) {
    Vec3 low = vertices[i].place, high = low;
    for (std::size_t k = i; k < i + 6; ++k)
      low = glm::min(low, vertices[k].place), high = glm::max(high, vertices[k].place);
    // A quad without width shows nothing and has no contrast to measure.
    if (low.x == high.x) continue;
    Vec3 middle = text.node().toWorld((low + high) / 2.f);
    // Just the middle decides: a glyph cut by the edge of the mask still counts while its middle
    // is inside.
    if (mask && !mask->node().rect()->box().contains(Vec2(mask->node().toLocal(middle)))) continue;
    // World coordinates have their origin in the middle of the screen; half the screen's size
    // moves it to the lower left corner.
    glyphs.push_back({Vec2(middle) + kScreenSize / 2.f, unpackColor(vertices[i].color)});
  }
  return glyphs;
}

// A text that belongs to no control counts as usable, so it has to be readable like the others.
bool isUsable(const Node& node) {
  auto control = node.componentAbove<Selectable>();
  return !control || control->isInteractable();
}

TEST_F(Pieces, TextsFitAndStandOut) {
  picture("pieces");
  auto texts = screen->componentsBelow<Text>();
  // Without this floor a screen that failed to load would pass, as the loops below would have
  // nothing to check.
  ASSERT_GT(texts.size(), 30u);
  for (auto& text : texts) {
    Box box = text->node().rect()->box();
    for (const Vertex& vertex : text->mesh().vertices) {
      if (text->text().empty()) break;
      constexpr float kEdge = 2;  // glyphs fade out over their edges
      if (vertex.place.x > box.x - kEdge && vertex.place.x < box.right() + kEdge &&
          vertex.place.y > box.y - kEdge && vertex.place.y < box.top() + kEdge)
        continue;
      ADD_FAILURE() << text->node().path() << " runs out of its box: " << text->text();
      break;
    }
  }

  // The glyphs are taken while the texts still stand. Then the texts are switched off and a frame
  // is run, so the second picture shows the bare background at the very places where the letters
  // were.
  std::vector<std::vector<Glyph>> glyphs;
  for (auto& text : texts) glyphs.push_back(glyphsOf(*text));
  for (auto& text : texts) text->setEnabled(false);
  run(1);
  Bitmap behind = picture();
  for (std::size_t i = 0; i < texts.size(); ++i) {
    if (!isUsable(texts[i]->node())) continue;  // pale on purpose
    // The greatest contrast there is, so a text with no visible glyph passes.
    float least = 21;
    for (const Glyph& glyph : glyphs[i]) {
      // Rows of the picture count from the top, glyph places from the bottom. In a picture 720
      // high, a glyph at y = 10.7 is looked up in row 720 - 1 - 10 = 709.
      const std::uint8_t* pixel =
          behind.at(static_cast<int>(glyph.middle.x), behind.height - 1 - static_cast<int>(glyph.middle.y));
      Color under{pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f, 1};
      least = std::min(least, contrast(glyph.color, under));
    }
    // 4.5 is the least contrast WCAG level AA asks of text in normal size.
    EXPECT_GE(least, 4.5f) << texts[i]->node().path() << ": " << texts[i]->text();
  }
}

TEST_F(Pieces, ControlsAnswerTaps) {
  int clicks = 0;
  for (const char* name : {"panel/start", "panel/choose", "panel/back", "rounds/r1", "rounds/r4"}) {
    auto button = screen->find(name)->component<Button>();
    button->onClick().add({button.get(), [&] { ++clicks; }});
    EXPECT_TRUE(tap(name)) << name;
    // The exchange sets the count back to zero for the next button, so a click too many is blamed
    // on the button that caused it.
    EXPECT_EQ(std::exchange(clicks, 0), 1) << name;
  }
  EXPECT_FALSE(tap("panel/off"));

  // These start switched on, so one tap has to switch them off. The tap stands first in the
  // condition because the state is read after it.
  for (const char* name : {"panel/check", "panel/switch", "chip_1"}) {
    auto toggle = screen->find(name)->component<Toggle>();
    EXPECT_TRUE(tap(name) && !toggle->isOn()) << name;
  }
  EXPECT_TRUE(tap("text:お祝い"));
  EXPECT_FALSE(screen->find("board/tab_1")->component<Toggle>()->isOn());
  EXPECT_EQ(screen->find("board/tab_2/anim_root/btn_tab_off/txt_desc")->component<Text>()->color(), Color{});

  EXPECT_TRUE(tap("text:新しい順"));
  picture("pieces_open");
  EXPECT_TRUE(tap("text:古い順"));
  // The choice has to reach the caption of the closed control, not just the list.
  EXPECT_EQ(screen->find("drop_down/txt")->component<Text>()->text(), "古い順");
  EXPECT_TRUE(tap("drop_down") && screen->find("drop_down/Dropdown List"));
  // With the list open again, a tap on something else has to close it.
  EXPECT_TRUE(tap("panel/start"));
  EXPECT_FALSE(screen->find("drop_down/Dropdown List"));
}

TEST_F(Pieces, TheCaretStandsBesideTheLastLetter) {
  auto field = screen->componentBelow<InputField>();
  auto text = field->node().find("area/txt")->component<Text>();
  field->beginEdit();
  // Both ways of laying out the line are tried, as the caret has to agree with either.
  for (bool wraps : {false, true}) {
    text->setWraps(wraps);
    field->setText("灯台");
    run(2);
    auto glyphs = glyphsOf(*text);
    ASSERT_EQ(glyphs.size(), 2u);
    Vec2 caret = EventSystem::screenPoint(*field->node().find("area/caret"));
    // These letters are as wide as the font is high, so the end of the last one lies half a font
    // size right of its middle: at size 28 that is 14, give or take 3.
    EXPECT_NEAR(caret.x - glyphs[1].middle.x, text->fontSize() / 2., 3);
    EXPECT_NEAR(caret.y, glyphs[1].middle.y, 3);
  }
  picture("pieces_caret");
}

TEST_F(Pieces, ListScrolls) {
  auto list = screen->find("board/list");
  auto bar = list->find("bar/area/handle");
  Vec2 from = EventSystem::screenPoint(*list);
  float row = EventSystem::screenPoint(*list->find("view/content/row_1")).y;
  float handle = EventSystem::screenPoint(*bar).y;
  // The finger goes up by 120, so the row has to rise by more than 80 while the handle of the bar
  // goes down.
  InputFeed::drag(from, from + Vec2(0, 120), 10);
  run(12);
  EXPECT_GT(EventSystem::screenPoint(*list->find("view/content/row_1")).y, row + 80);
  EXPECT_LT(EventSystem::screenPoint(*bar).y, handle - 30);
  // A longer drag towards the end, then three seconds to come to rest. A normalized position of 0
  // is the end of the list.
  InputFeed::drag(from, from + Vec2(0, 300), 5);
  run(90);
  EXPECT_NEAR(list->component<ScrollView>()->normalizedPosition().y, 0, 0.001f);
  picture("pieces_scrolled");
}

TEST_F(Pieces, WindowGrowsAroundItsContent) {
  auto window = Templates::create(std::string(kPieces) + "window", screen);
  auto frame = window->find("frame");
  frame->find("title/txt")->component<Text>()->setText("スタミナ回復");
  frame->find("row_2")->setActive(true);
  auto content = Node::create("message", frame->find("content"));
  content->add<Rect>()->setSizeDelta({700, 200});
  auto message = content->add<Text>();
  message->setText("APが足りません。\nアイテムを使って回復しますか？");
  message->setColor({0.17f, 0.18f, 0.32f, 1});
  message->setFontSize(28);
  run(1);
  picture("pieces_window");
  // Of the height of 444, 200 come from the message added above; a message of another height
  // changes the sum by the difference.
  EXPECT_EQ(frame->rect()->box().size(), Vec2(780, 80 + 48 + 200 + 116));
  EXPECT_FALSE(tap("panel/start"));  // the window keeps touches from what lies behind
  EXPECT_TRUE(tap("row_2/left"));

  // A button whose face code has changed is pressed in the new colour.
  auto button = frame->find("row_2/right")->component<Image>();
  button->setSprite("button/pink");
  // The touch is held over two frames so that the pressed sprite can be read before the finger
  // lifts.
  InputFeed::touch(1, Touch::Phase::Began, EventSystem::screenPoint(button->node()));
  run(2);
  EXPECT_EQ(button->sprite()->name, "button/pink_pressed");
  InputFeed::touch(1, Touch::Phase::Ended, EventSystem::screenPoint(button->node()));
  run(2);
  EXPECT_EQ(button->sprite()->name, "button/pink");
}

// The strips above and below the main screens, as the server's records fill them.
TEST_F(Pieces, StripsShowWhatTheServerTold) {
  namespace Common = Vexa::Common::UI;
  using namespace HttpRequest;
  // shows() below searches all trees, so the texts of the sample screen have to be gone.
  screen->remove();
  auto now = QRVFW::Common::Time::Manager::clientTime();
  // 10,001,000 ms at 300,000 a point are 33.3 points, so 34 are still missing and the strip shows
  // 66/100, not the 40 of the record. The 101 seconds left for the next point read 1:40 a moment
  // later.
  auto gauge = [&](int have, int max, std::int64_t missing) {
    return std::make_shared<User::SvUserAp>(User::SvUserAp{have, max, 300'000, now, now + missing});
  };
  auto head = std::make_shared<Home::SvHomeHeader>();
  head->user = std::make_shared<User::SvUser>();
  head->user->user_name = "灯台の支配人";
  // 50 of 80 is 62.5 percent, which is shown as 62%, cut and not rounded. The two amounts of the
  // next line are shown as their sum, 1,250.
  head->user->lv = 28, head->user->exp = 50, head->user->max_exp = 80;
  head->user->cp = std::make_shared<User::SvCp>(User::SvCp{1000, 250});
  // The second gauge holds more than its maximum, and is expected as 50/40 without being cut down.
  head->adv_stm = gauge(40, 100, 10'001'000), head->mgm_stm = gauge(50, 40, 0);
  Vexa::Context::data().userdata().userData = head->user;

  auto foot = std::make_shared<Home::SvHomeFooter>();
  foot->mini = std::make_shared<Util::SvLink>(Util::SvLink{.num_badge = 120, .info_txt = "新しいレッスン"});
  foot->card = std::make_shared<Util::SvLink>(Util::SvLink{.is_badge = true, .num_badge = 5});
  foot->gacha = std::make_shared<Util::SvLink>(Util::SvLink{.is_lock = true, .lock_txt = "第1章をクリア"});

  Common::SystemBG::View::Create("Strips");
  Common::Header::Manager::SetHeadStatus(head);
  Common::Header::Manager::SetHeadStatus(
      std::make_shared<Home::SvHomeHeader>());  // a broken record changes nothing
  Common::Header::Manager::Create(Common::Header::TYPE::NORMAL);
  Common::Header::Manager::Start();
  Common::Footer::Manager::SetFootStatus(foot);
  Common::Footer::Manager::Create(Common::Footer::Manager::NowTab::Home);
  Common::Footer::Manager::Start();
  run(20);
  picture("strips");

  auto shows = [](const std::string& text) {
    for (Node* top : Tree::top())
      for (auto& shown : top->componentsBelow<Text>())
        if (shown->text() == text) return true;
    return false;
  };
  for (const char* text :
       {"灯台の支配人", "62%", "66/100", "1:40", "50/40", "1,250", "99+", "新しいレッスン"})
    EXPECT_TRUE(shows(text)) << text;
  Common::Header::Manager::SetHeadStatusUserName("<size=300>灯");  // plain text
  auto name = Node::any("ui_status_part")->find("strip/player/name")->component<Text>();
  // If the tag were obeyed, a letter of size 300 would make the line far higher than this.
  EXPECT_LT(name->preferredHeight(), 60);
  EXPECT_FALSE(shows("第1章をクリア"));
  // The reason for the lock stays hidden until the locked entry is tapped.
  EXPECT_TRUE(tap("Menu5/lock"));
  run(20);
  EXPECT_TRUE(shows("第1章をクリア"));
  Common::Header::Manager::Dispose();
  Common::Footer::Manager::Dispose();
}

}  // namespace
