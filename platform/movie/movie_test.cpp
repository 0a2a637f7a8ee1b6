/*
 * Runs a player through three small movies of one second each, in frames of 0.05 s, and tells by
 * the names of the nodes which of them is there. It covers the change to a second movie, the rest
 * at the end, a late addition and the removal of the stage.
 */
#include "platform/movie/movie_player.h"

#include <gmock/gmock.h>

#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/render/texture.h"

namespace platform {
namespace {

// A screen on a stage plays one movie after the other; each has a picture of its own name.
TEST(Movie, GoesOnWithWhatIsAppendedOnAPicture) {
  Loop::reset();
  ScratchData data;
  // The animator's only state doesn't loop, so the movie ends after its second. The inner node
  // bears the movie's name to be found by.
  auto movie = [](const std::string& name) {
    auto file = Folders::data() / (name + ".usm");
    EXPECT_FALSE(Files::write(
        file,
        BundleFile::pack({{name + ".prefab", "<node><Animator controller='" + name + "_c'/><node name='" +
                                                 name + "'><Image/></node></node>"},
                          {name + "_c.controller",
                           "<animator><layer><state name='play' length='1'/></layer></animator>"}})));
    return file;
  };
  auto player = Node::create("screen")->add<MoviePlayer>();
  EXPECT_GT(player->picture()->width(), 0);
  player->setFile(movie("first"));
  player->append(movie("second"));
  auto run = [](float seconds) {
    for (float time = 0; time < seconds; time += 0.05f) Outside::waitForWork(1), Loop::frame(0.05f);
  };
  player->play();
  // Leaves room for the loading states, yet ends before the movie does.
  run(0.7f);
  EXPECT_EQ(player->status(), MovieStatus::Playing);
  EXPECT_TRUE(Node::any("first"));
  EXPECT_FALSE(player->node().descendant("first"));  // it has a stage of its own
  run(1);
  EXPECT_EQ(player->status(), MovieStatus::Playing);
  EXPECT_FALSE(Node::any("first"));
  EXPECT_TRUE(Node::any("second"));
  run(1.5f);
  EXPECT_EQ(player->status(), MovieStatus::PlayEnd);
  player->append(movie("third"));
  // The player goes on from PlayEnd by itself, without another play().
  run(0.7f);
  EXPECT_TRUE(Node::any("third"));
  player->node().remove();
  run(0.1f);
  // The stage isn't below the player's node, so only destroy() takes it away.
  EXPECT_FALSE(Node::any("movie"));
  Loop::reset();
}

}  // namespace
}  // namespace platform
