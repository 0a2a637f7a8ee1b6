/*
 * Checks the small cuts in two ways. One test opens the viewer, goes through the dramas and looks
 * for pictures and lines that stayed empty; the other bends a figure and expects `GoToBindPose` to
 * undo it.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/chara/combine_mesh.h"
#include "game/minigame/drama/cuts/small_cuts.h"
#include "game/minigame/drama/viewer/film_scene.h"
#include "platform/templates/templates.h"

namespace {

using platform::Node;
using platform::Ref;

class CutsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  static Camera windowCamera() {
    auto camera = plainCamera();
    camera->setCullingMask(2);
    // Only the depth is cleared, so what was drawn before stays visible behind the window.
    camera->setClear(platform::Camera::Clear::Depth);
    return camera;
  }
  CutsTest() : ScreenTest(windowCamera) {}
};

// Every drama has ten photos and five lines, and three of each for its climax. All of them are left on one
// picture.
TEST_F(CutsTest, EveryDramaTellsItsMoments) {
  openWindow();
  auto page = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Film/FilmScene", {});
  auto view = page->component<Vexa::Scenes::Film::View>();
  const char* only = std::getenv("DRAMA");
  for (int drama = 0; drama < view->kDramas; ++drama) {
    // `DRAMA` counts from one: 3 runs only the drama at index 2. A text that isn't a number reads
    // as 0 and skips them all.
    if (only && std::atoi(only) != drama + 1) continue;
    frames(1);
    view->show(drama);
    for (int i = 0; i < 60 && !view->isReady(); ++i) frames(1);
    ASSERT_TRUE(view->isReady()) << drama + 1;
    frames(2);
    std::string number = std::to_string(drama + 1);
    // Drawing is on only for the frame that is kept as a picture.
    platform::Window::setDrawing(true);
    frames(1);
    picture("cuts_of_drama_" + number);
    platform::Window::setDrawing(false);
    for (auto& image : page->find("view")->componentsBelow<platform::RawImage>())
      EXPECT_TRUE(image->picture()) << number << " " << image->node().path();
    for (auto& line : page->find("view")->componentsBelow<platform::Text>())
      EXPECT_FALSE(line->text().empty()) << number << " " << line->node().path();
  }
}

// Wherever she stands, and however she was bent.
TEST_F(CutsTest, AFigureGoesBackToHowItWasMade) {
  auto figure = VexaCombineMesh::Make("a1", "0000100", {}).m_Base;
  std::vector<std::pair<Ref<Node>, platform::Vec3>> places;
  for (const char* bone : {"j_pelvis_c", "j_hand_l", "j_foot_r", "j_head_c"}) {
    Ref<Node> found = figure->descendant(bone);
    places.emplace_back(found, found->position());
  }
  const platform::Vec3 moved(3, 0, -2);
  figure->setPosition(moved);
  // Each place was noted before the figure moved. A bone that was at 0 1 0 must therefore come
  // back to 3 1 -2, although its own bend and those of the bones above it have shifted it.
  for (auto& [bone, place] : places) {
    bone->setLocalRotation(glm::angleAxis(1.f, platform::Vec3(1, 0, 0)));
    bone->setLocalPosition(bone->localPosition() * 1.5f);
  }
  TimelineManagerActionTiny::GoToBindPose(figure);
  for (auto& [bone, place] : places)
    EXPECT_LT(glm::distance(bone->position(), place + moved), 0.001f) << bone->name();
}

}  // namespace
