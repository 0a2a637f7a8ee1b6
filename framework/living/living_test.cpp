/*
 * Checks the living figures from single values up to whole characters. The life tests pass time by
 * hand through step and read values() in between, so they don't depend on the clock. The figure
 * and face tests look at points and pixels without a running loop. The character tests need the
 * platform's loop and a thread pool, which their fixture sets up before a test and resets after
 * it.
 */
#include <gtest/gtest.h>

#include <thread>

#include "framework/core/thread_pool.h"
#include "framework/living/character.h"
#include "framework/living/face.h"
#include "framework/living/figure.h"
#include "framework/living/stance.h"
#include "platform/core/loop.h"
#include "platform/core/node.h"
#include "platform/render/texture_pixels.h"

namespace QRVFW::Living {
namespace {

constexpr float kFrame = 1 / 30.f;

// How far a value has come from one expression to another.
float share(float Values::* value, const Life& life, const Values& from, const Values& to) {
  // 0 is still at from, 1 has arrived: on the way from 2 to 6, a value of 5 gives 0.75. The two
  // expressions must differ in this value, or it divides by zero.
  return (life.values().*value - from.*value) / (to.*value - from.*value);
}

TEST(LifeTest, ANewExpressionComesInAQuarterOfASecondEyesFirstHeadLast) {
  auto& acting = Acting::get();
  Life life;
  life.express(acting.expressions[0]);
  // A whole second lets the first expression settle, so that its values are a true starting point
  // for share.
  life.step(1);
  const Expression& next = *acting.expression("surprise");
  Values from = acting.expressions[0].values;
  life.express(next);
  life.step(0.1f);
  EXPECT_GT(share(&Values::iris, life, from, next.values), 0.9f);
  float mouth = share(&Values::mouth_form, life, from, next.values);
  EXPECT_GT(mouth, 0.2f);
  EXPECT_LT(mouth, 0.7f);
  EXPECT_LT(share(&Values::rise, life, from, next.values), 0.2f);
  // Together with the 0.1 before, this makes the quarter of a second after which even the head has
  // arrived.
  life.step(0.15f);
  EXPECT_NEAR(life.values().mouth_form, next.values.mouth_form, 0.01f);
  EXPECT_NEAR(life.values().rise, next.values.rise, 0.01f);
}

TEST(LifeTest, NoAnswerComesTwiceInARow) {
  Life life(5);
  auto* last = life.answer();
  for (int i = 0; i < 50; ++i) {
    auto* next = life.answer();
    EXPECT_NE(next, last);
    last = next;
  }
}

TEST(LifeTest, BlinksNowAndThenAndTheMouthFollowsTheVoice) {
  Life life(3);
  int blinks = 0;
  bool shut = false;
  // 1800 frames of a thirtieth of a second are one minute.
  for (int i = 0; i < 30 * 60; ++i) {
    life.step(kFrame);
    bool now = life.values().open_left < 0.4f;
    // Counts the change from open to shut, so lids that stay down for several frames are one
    // blink.
    blinks += now && !shut;
    shut = now;
  }
  EXPECT_GT(blinks, 8);
  EXPECT_LT(blinks, 40);

  life.setMouthOpen(0.8f);
  life.step(kFrame);
  EXPECT_FLOAT_EQ(life.values().mouth_open, 0.8f);
  life.setMouthOpen(0);
  // The mouth gets a second to close, whereas it had to open within a single frame.
  for (int i = 0; i < 30; ++i) life.step(kFrame);
  EXPECT_FLOAT_EQ(life.values().mouth_open, 0);
}

TEST(LifeTest, TheEyesReachWhoSpeaksBeforeTheHead) {
  Life life;
  life.step(1);
  life.attend(30, 0);
  life.step(0.1f);
  // After a tenth of a second the eyes are well on their way, while the head has done less than 12
  // of the 30 degrees.
  EXPECT_GT(life.values().look_x, 0.4f);
  EXPECT_LT(life.values().turn, 12);
  for (int i = 0; i < 30; ++i) life.step(kFrame);
  EXPECT_GT(life.values().turn, 16);
  EXPECT_LT(life.values().look_x, 0.6f);
}

TEST(FigureTest, EveryIdolHasAllLayersInEveryPose) {
  for (const char* idol : {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4", "c1", "c2", "c3", "c4", "d1",
                           "d2", "d3", "e1", "e2"})
    for (int pose = 1; pose <= 4; ++pose) {
      auto figure = Figure::read(idol, pose);
      ASSERT_TRUE(figure) << idol;
      // At most 65534 points, so an index to any of them fits into 16 bits.
      EXPECT_LT(figure->points.size(), 0xFFFFu);
      int empty = 0;
      for (auto& layer : figure->layers) empty += layer.count == 0;
      EXPECT_LE(empty, 4) << idol;  // ears, ornaments and hair over the shoulders aren't for everybody
    }
  // An unknown name gives null, not a figure with empty layers.
  EXPECT_FALSE(Figure::read("nobody", 1));
}

// Head and hair come from another picture than clothes.
TEST(FigureTest, EveryLayerShowsSomethingInAllClothes) {
  // The level at a quarter of the size, which is why width and height are divided by 4 below.
  constexpr int kQuarter = 2;
  for (const char* idol : {"b1", "c3"})
    for (int costume = 1; costume <= 5; ++costume) {
      auto figure = Figure::read(idol, 3, costume);
      ASSERT_TRUE(figure);
      auto pixels = figure->pixels(idol, costume);
      ASSERT_TRUE(pixels);
      int width = pixels->width / 4, height = pixels->height / 4;
      // Four floats for each point; the first two are its place in the picture as shares of width
      // and height.
      auto* fixed = reinterpret_cast<const float*>(figure->fixed.data());
      for (auto& layer : figure->layers) {
        if (!layer.count) continue;
        // The first and the last point of a layer are opposite corners of its rectangle. The
        // second coordinate falls from first to last, so the rows run from low to high.
        auto corner = [&](int point, int axis) { return fixed[4 * (layer.first + point) + axis]; };
        int left = static_cast<int>(corner(0, 0) * width),
            right = static_cast<int>(corner(layer.count - 1, 0) * width);
        int high = static_cast<int>(corner(0, 1) * height),
            low = static_cast<int>(corner(layer.count - 1, 1) * height);
        int seen = 0;
        // Four bytes a pixel, and the fourth is its opacity.
        for (int y = low; y < high; ++y)
          for (int x = left; x < right; ++x) seen += pixels->levels[kQuarter][4 * (y * width + x) + 3] > 0;
        // More than an eighth must show: a rectangle of 40 by 16 has 640 pixels and needs over 80.
        EXPECT_GT(seen, (right - left) * (high - low) / 8)
            << idol << costume << " " << &layer - figure->layers.data();
      }
    }
}

TEST(FaceTest, NothingShowsBetweenShutLidsAndClosedLips) {
  auto figure = Figure::read("a1", 1);
  ASSERT_TRUE(figure);
  Values values = Acting::get().expressions[0].values;
  // Takes values by reference and builds a new Face at every call, so the changes made further
  // down count in the next call.
  auto seen = [&](Figure::Bend bend) {
    Face face(figure->lids, values);
    int seen = 0;
    for (auto& layer : figure->layers)
      for (int i = 0; layer.bend == bend && i < layer.count; ++i) {
        auto point = face.bend(layer, figure->points[layer.first + i]);
        // A point shows if it has room on both sides, above and below, and isn't transparent.
        seen += std::min(point.above, point.below) > 0 && point.opacity > 0;
      }
    return seen;
  };
  EXPECT_GT(seen(Figure::Bend::Iris), 20);
  EXPECT_EQ(seen(Figure::Bend::Mouth), 0);
  values.open_left = values.open_right = 0, values.mouth_open = 1;
  EXPECT_EQ(seen(Figure::Bend::Iris), 0);
  EXPECT_GT(seen(Figure::Bend::Mouth), 10);
}

class CharacterTest : public testing::Test {
 protected:
  // Starts from an empty loop, so that no node of an earlier test takes part.
  CharacterTest() {
    platform::Loop::reset();
    platform::Node::create("pool")->add<Thread::ThreadPool>();
    platform::Loop::frame(kFrame);
  }
  void TearDown() override { platform::Loop::reset(); }
  static platform::Ref<Character> make(const std::string& idol) {
    auto character = platform::Node::create(idol)->add<Character>();
    character->show(idol);
    // Loading goes on beside the loop, so frames alternate with short sleeps. After 400 rounds, at
    // least 0.8 seconds, it gives up and hands back the character as it is; callers have to ask
    // isLoaded.
    for (int i = 0; i < 400 && !character->isLoaded(); ++i) {
      platform::Loop::frame(kFrame);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return character;
  }
};

TEST_F(CharacterTest, StandsWhereItsObjectStands) {
  auto character = make("b1");
  ASSERT_TRUE(character->isLoaded());
  character->node().setPosition({100, 50, 0});
  platform::Loop::frame(kFrame);
  EXPECT_NEAR(character->headPlace().x, 100, 12);
  // Upwards is positive here: with the node at 50, the head is above 100 and the body below -100.
  EXPECT_GT(character->headPlace().y, 100);
  EXPECT_LT(character->bodyPlace().y, -100);
  std::vector<platform::Vec4> places;
  character->tellReach(places);
  EXPECT_FALSE(places.empty());
}

// Lists make their cells by copying one.
TEST_F(CharacterTest, ACopyHasAPictureOfItsOwn) {
  auto character = make("b1");
  auto copy = platform::Node::copy(&character->node())->component<Character>();
  EXPECT_NE(copy->material(), character->material());
}

TEST_F(CharacterTest, AMissingIdolShowsNothing) {
  auto character = make("nobody");
  EXPECT_FALSE(character->isLoaded());
}

}  // namespace
}  // namespace QRVFW::Living
