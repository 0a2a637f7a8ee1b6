/*
 * Feeds input all at once and checks how it is spread over the frames that follow. The finger
 * tests compare short texts such as "0 Began 5", which stand for id, phase and x, so one
 * expectation covers all three. Input keeps its state globally, which is why the loop is reset
 * before each test.
 */
#include "platform/input/input.h"

#include <gmock/gmock.h>

#include "platform/core/loop.h"
#include "platform/input/input_feed.h"

namespace platform {
namespace {

using testing::ElementsAre;
using Phase = Touch::Phase;

class InputTest : public testing::Test {
 protected:
  InputTest() { Loop::reset(); }
  // What the next frame sees of each finger: its id, its phase and where it is.
  static std::vector<std::string> frame() {
    // The input step runs within this call, so the touches read below are those of this frame.
    Loop::frame(0.03f);
    std::vector<std::string> seen;
    for (auto& touch : Input::touches())
      seen.push_back(std::to_string(touch.id) + " " + std::string(enumName(touch.phase)) + " " +
                     std::to_string(static_cast<int>(touch.position.x)));
    return seen;
  }
};

TEST_F(InputTest, QuickTapsAreSeenFrameByFrame) {
  InputFeed::tap({5, 6});
  // Both taps come from the same scripted finger: the second begins only after the first has ended
  // and been erased.
  InputFeed::tap({7, 8});
  EXPECT_THAT(frame(), ElementsAre("0 Began 5"));
  EXPECT_TRUE(Input::pointerDown() && Input::pointerHeld());
  EXPECT_EQ(Input::pointer(), Vec2(5, 6));
  EXPECT_THAT(frame(), ElementsAre("0 Ended 5"));
  EXPECT_TRUE(Input::pointerUp() && !Input::pointerHeld());
  EXPECT_THAT(frame(), ElementsAre("0 Began 7"));
  EXPECT_THAT(frame(), ElementsAre("0 Ended 7"));
  EXPECT_THAT(frame(), ElementsAre());
  EXPECT_FALSE(Input::pointerUp());
  EXPECT_EQ(Input::pointer(), Vec2(7, 8));
}

TEST_F(InputTest, AFlickKeepsItsBeginning) {
  InputFeed::touch(900, Phase::Began, {10, 0});
  InputFeed::touch(900, Phase::Moved, {20, 0});
  // Both moves wait for the frame after Began and are merged there: 10 and 30 make a delta of 40.
  InputFeed::touch(900, Phase::Moved, {50, 0});
  EXPECT_THAT(frame(), ElementsAre("0 Began 10"));
  EXPECT_THAT(frame(), ElementsAre("0 Moved 50"));
  EXPECT_EQ(Input::touches()[0].delta, Vec2(40, 0));
  EXPECT_THAT(frame(), ElementsAre("0 Stationary 50"));
  InputFeed::cancelTouches();
  EXPECT_THAT(frame(), ElementsAre("0 Cancelled 50"));

  // The cancelled finger is still in the list now, but is erased before the drag begins, so id 0
  // is free again.
  InputFeed::drag({0, 0}, {30, 0}, 3);
  EXPECT_THAT(frame(), ElementsAre("0 Began 0"));
  EXPECT_THAT(frame(), ElementsAre("0 Moved 10"));
  EXPECT_THAT(frame(), ElementsAre("0 Moved 20"));
  EXPECT_THAT(frame(), ElementsAre("0 Moved 30"));
  EXPECT_THAT(frame(), ElementsAre("0 Ended 30"));
}

TEST_F(InputTest, SeveralFingersOrOne) {
  for (int finger : {40, 41}) InputFeed::touch(finger, Phase::Began, {finger, 0});
  EXPECT_THAT(frame(), ElementsAre("0 Began 40", "1 Began 41"));
  InputFeed::touch(40, Phase::Ended, {40, 0});
  EXPECT_THAT(frame(), ElementsAre("0 Ended 40", "1 Stationary 41"));
  // The finger that went up is still the primary one in this frame, so the pointer isn't at 41.
  EXPECT_EQ(Input::pointer(), Vec2(40, 0));
  InputFeed::touch(42, Phase::Began, {42, 0});
  // Finger 42 gets the id 0 that 40 left, but comes after 41, since the list goes by age and not
  // by id.
  EXPECT_THAT(frame(), ElementsAre("1 Stationary 41", "0 Began 42"));

  Input::setMultiTouch(false);
  // 41 is the older finger and stays, although its id is the higher one.
  EXPECT_THAT(frame(), ElementsAre("1 Stationary 41", "0 Cancelled 42"));
  InputFeed::touch(43, Phase::Began, {43, 0});
  InputFeed::touch(43, Phase::Moved, {44, 0});
  // 43 was dropped rather than delayed, and its move finds no finger.
  EXPECT_THAT(frame(), ElementsAre("1 Stationary 41"));
  InputFeed::touch(41, Phase::Ended, {41, 0});
  InputFeed::touch(45, Phase::Began,
                   {45, 0});  // the next finger is down before the frame saw the last one leave
  EXPECT_THAT(frame(), ElementsAre("1 Ended 41"));
  // 45 waited while 41 was over but still listed. With that one erased, 0 is the lowest free id.
  EXPECT_THAT(frame(), ElementsAre("0 Began 45"));
}

TEST_F(InputTest, KeysAndTextKeepTheirOrderAndLastOneFrame) {
  using Key = EditKey::Key;
  InputFeed::text("あ");
  InputFeed::text("い");
  InputFeed::key({Key::Backspace});
  InputFeed::text("う");
  InputFeed::composition("え");
  // The composition has not reached a frame yet, but it keeps this key out already.
  InputFeed::key({Key::Enter});  // the input method's
  frame();
  std::string typed;
  for (auto& key : Input::keys()) typed += key.key == Key::Text ? key.text : enumName(key.key);
  EXPECT_EQ(typed, "あいBackspaceう");
  // Nothing was fed since, so an empty list replaces the last one.
  frame();
  EXPECT_TRUE(Input::keys().empty());
}

TEST_F(InputTest, OnePressOfTheBackKeyHasOneAnswer) {
  auto seen = [] {
    frame();
    return std::pair(Input::escapeDown(), Input::escapeReleased());
  };
  const std::pair down(true, false), released(false, true), nothing(false, false);
  // The slow press is released after the frame that showed it, the quick one before; the frames
  // have to look the same.
  for (bool isQuick : {false, true}) {
    InputFeed::escape(true);
    if (isQuick) InputFeed::escape(false);
    EXPECT_EQ(seen(), down);
    if (!isQuick) InputFeed::escape(false);
    EXPECT_EQ(seen(), released);
  }
  InputFeed::escape(true);
  EXPECT_EQ(seen(), down);
  Input::answerEscape();
  EXPECT_FALSE(Input::escapeDown());
  // The release of an answered press still arrives, but no frame shows it.
  InputFeed::escape(false);
  EXPECT_EQ(seen(), nothing);
}

}  // namespace
}  // namespace platform
