/*
 * Checks the canvas by stepping frames by hand and reading the picture's place, the background,
 * the question and the frame rate. The fixture packs a prefab with a one-second animation as the
 * movie and logs the canvas's callbacks in `told`, so an exact match shows both their order and
 * that none came twice.
 */
#include "game/ui/movie/movie_canvas.h"

#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Common::UI {
namespace {

using platform::Callback;
using platform::Clock;
using platform::Loop;
using platform::MovieStatus;
using platform::Node;
using platform::Ref;
using Question = Scenes::Dialog::UI::View;

constexpr const char* kScene =
    R"(<node name="film"><Animator controller="film"/><node name="picture"><Image/></node></node>)";
// x goes from 0 to 100 within the one second, so place() tells how far the movie is: about 50
// after half a second.
constexpr const char* kCourse = R"(<animator><layer><state name="play" length="1">
    <track object="picture" property="x" keys="0 0  1 100"/></state></layer></animator>)";

class MovieTest : public QRVFW::uGUI::ScreenTest {
 protected:
  MovieTest() {
    // Differs from the 30 of a running movie, so the tests can see it come back.
    Clock::setTargetFrameRate(60);
    file = platform::Folders::data() / "film.usm";
    write({{"film.prefab", kScene}, {"film.controller", kCourse}});
    canvas = CRIMovieCanvas::Create({}, "Event");
    canvas->onMovieEnd = Callback<>::always([this] { told += "end "; });
    canvas->onMovieError = Callback<>::always([this] { told += "error "; });
  }

  void write(const std::vector<std::pair<std::string, std::string>>& assets) const {
    // The write gives back an error, so false means that it worked.
    EXPECT_FALSE(platform::Files::write(file, platform::BundleFile::pack(assets)));
  }
  static void run(float seconds) {
    // Steps of 0.05 seconds: run(0.8f) makes about 16 frames.
    for (float time = 0; time < seconds; time += 0.05f) {
      platform::Outside::waitForWork(1);
      Loop::frame(0.05f);
    }
  }
  float place() const {
    auto picture = canvas->node().descendant("picture");
    return picture ? picture->localPosition().x : -1;
  }
  void tap() const { canvas->node().find("tap")->component<platform::Button>()->click(); }
  Ref<Question> question() const { return Node::any("UI")->componentBelow<Question>(); }

  platform::ScratchData data;
  std::filesystem::path file;
  Ref<CRIMovieCanvas> canvas;
  std::string told;
};

TEST_F(MovieTest, PlaysToItsEndAtThirtyFramesASecond) {
  canvas->Play(file);
  run(0.8f);
  EXPECT_EQ(canvas->status(), MovieStatus::Playing);
  EXPECT_GT(place(), 20);
  EXPECT_EQ(Clock::targetFrameRate(), 30);
  // 0.8 and 0.5 seconds are together more than the movie's one, so no end by then proves that it
  // started over.
  canvas->Play(file);  // from the beginning
  run(0.5f);
  EXPECT_EQ(told, "");
  run(2);
  EXPECT_EQ(told, "end ");
  EXPECT_EQ(canvas->status(), MovieStatus::Stopped);
  EXPECT_EQ(Clock::targetFrameRate(), 60);
  // A movie that is over ignores this; the next one must still run to its end.
  canvas->Pause(true);
  canvas->Play(file);
  run(3);
  EXPECT_EQ(told, "end end ");
}

TEST_F(MovieTest, ATapAsksWhetherToSkip) {
  canvas->PlayFadeIn(file, 0.5f, {1, 0, 0, 1});
  run(0.3f);
  auto background = canvas->node().find("bg")->component<platform::Image>();
  // Red was asked for, yet the fade is black.
  EXPECT_EQ(background->color().r, 0);
  EXPECT_GT(background->color().a, 0.2f);
  tap();
  // Taps are off during the fade.
  EXPECT_FALSE(question());
  run(0.7f);

  tap();
  tap();
  float stands = place();
  // Longer than the rest of the movie, which would have ended by now if the question didn't pause
  // it.
  run(2);
  ASSERT_TRUE(question());
  EXPECT_EQ(place(), stands);
  question()->BaseWindowView()->GetButton(0)->click();  // cancel
  run(0.3f);
  EXPECT_FALSE(question());
  EXPECT_GT(place(), stands);

  tap();
  run(0.3f);
  question()->BaseWindowView()->GetButton(1)->click();
  run(0.2f);
  EXPECT_EQ(told, "");  // the background clears first
  run(0.5f);
  EXPECT_EQ(told, "end ");
  EXPECT_EQ(background->color().a, 0);
}

TEST_F(MovieTest, GoesWithItsQuestion) {
  canvas->Play(file);
  run(0.4f);
  tap();
  run(0.1f);
  EXPECT_TRUE(question());
  canvas->node().remove();
  run(0.1f);
  EXPECT_FALSE(question());
  EXPECT_EQ(told, "");
  EXPECT_EQ(Clock::targetFrameRate(), 60);
}

TEST_F(MovieTest, TellsOnceThatAFileIsNoMovie) {
  for (auto& assets : std::vector<std::vector<std::pair<std::string, std::string>>>{
           {}, {{"text.txt", "no film"}}, {{"film.prefab", R"(<node name="film"/>)"}}}) {
    write(assets);
    canvas->Play(file);
    // About 20 frames, so an error told in each of them would show.
    run(1);
    EXPECT_EQ(std::exchange(told, ""), "error ");
  }
  canvas->Play(file.string() + ".missing");
  run(1);
  EXPECT_EQ(std::exchange(told, ""), "error ");
  canvas->onMovieError = nullptr;
  // The last bundle written still fails; without onMovieError that counts as an end.
  canvas->Play(file);
  run(1);
  EXPECT_EQ(told, "end ");
}

}  // namespace
}  // namespace Vexa::Common::UI
