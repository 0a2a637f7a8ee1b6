/*
 * Draws a stage with two idols and checks camera effects by measuring the finished picture. The
 * fixture builds the scene once per test, and look() renders it, saves it under a name and returns
 * average colours and a measure of sharpness. Tests compare these numbers with those of an earlier
 * plain look, so they depend on the order of the looks within a test. Effects are added to the
 * scene's camera or to a child object of it. The last test needs no scene and checks a plain
 * function.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/chara/camera/camera_low_resolution.h"
#include "game/chara/camera/depth_grayscale.h"
#include "game/chara/camera/movie_shader.h"
#include "game/chara/camera/screen_effects.h"
#include "game/chara/combine_mesh.h"
#include "platform/files/folders.h"
#include "platform/models/light.h"
#include "platform/render/bitmap.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"

namespace {

using platform::Node;
using platform::Ref;

// Two idols on a stage, drawn into a small picture that a second camera lays over the screen. Each look is
// left as a picture in build/pictures.
class CameraTest : public QRVFW::uGUI::ScreenTest {
 protected:
  static Camera windowCamera() {
    auto camera = plainCamera();
    camera->setCullingMask(2);
    // Clears depth but not colour, so what the scene's camera has drawn stays visible beneath the
    // window's layer.
    camera->setClear(platform::Camera::Clear::Depth);
    return camera;
  }
  CameraTest() : ScreenTest(windowCamera) {
    openWindow();
    stage_ = platform::Templates::create("Prefabs/Stage/ShowStage");
    platform::Templates::create("models/stage_floor", stage_);
    eye_ = stage_->find("TimelineCamera")->component<platform::Camera>();
    eye_->setBackground({0.3f, 0.5f, 0.9f, 1});
    float x = -0.5f;
    for (std::string idol : {"a1", "b1"}) {
      auto figure = VexaCombineMesh::Make(idol, "0000100", stage_);
      // The exchange returns the old x and stores the next one, so the first idol stands at -0.5
      // and the second at 0.5.
      figure.m_Base->setPosition({std::exchange(x, 0.5f), 0, 0});
    }
  }

  struct Look {
    float red = 0, green = 0, blue = 0;  // on average, 0 to 1
    float edges = 0;                     // how much neighbours differ
  };
  Look look(const std::string& name) {
    platform::Window::setDrawing(true);
    // Changes made by a test need frames to pass through update and drawing before the picture is
    // read.
    frames(2);
    picture(name);
    auto seen = platform::Window::picture();
    platform::Window::setDrawing(false);
    Look look;
    // Dividing by pixels times 255 turns the sums of bytes into averages from 0 to 1.
    float count = static_cast<float>(seen->width * seen->height) * 255;
    for (int y = 0; y < seen->height; ++y)
      for (int x = 0; x < seen->width; ++x) {
        auto* pixel = seen->at(x, y);
        look.red += pixel[0] / count, look.green += pixel[1] / count, look.blue += pixel[2] / count;
        // Compares green with the left and the upper neighbour. Pixels have four bytes, so index
        // -3 is the green of the pixel to the left. The first row and column lack a neighbour and
        // are left out.
        if (x && y)
          look.edges += (std::abs(pixel[1] - pixel[-3]) + std::abs(pixel[1] - seen->at(x, y - 1)[1])) / count;
      }
    return look;
  }

  Ref<Node> stage_;
  Camera eye_;
};

TEST_F(CameraTest, ASmallPictureIsShownInManyWays) {
  // A child of the scene's camera, because DoIt looks for its camera on the parent.
  auto output = Node::create("output", &eye_->node());
  auto camera = output->add<platform::Camera>();
  // This camera draws no objects of its own. It is there for the moment after its drawing, when
  // the small picture is laid over the screen.
  camera->setCullingMask(0);
  camera->setDepth(-5);
  auto small = output->add<VexaCameraLowResolution>();
  small->SetRes(375);
  Look plain = look("low_normal");
  // The background is mostly blue, which the tone looks below have to change.
  EXPECT_GT(plain.blue, plain.red + 0.05f);

  small->m_renderMode = VexaCameraLowResolution::RenderMode::Mono;
  Look grey = look("low_mono");
  EXPECT_NEAR(grey.blue, grey.red, 0.01f);
  small->m_renderMode = VexaCameraLowResolution::RenderMode::Sepia;
  Look sepia = look("low_sepia");
  EXPECT_GT(sepia.red, sepia.blue + 0.05f);

  small->m_crtFlag = true;
  small->crt.noiseX = 0.01f, small->crt.rgbNoise = 0.3f;
  small->crt.sinNoiseScale = 0.004f, small->crt.sinNoiseWidth = 30;
  Look television = look("low_crt");
  // Sepia is still set, yet blue leads again, since the television look returns before the tone is
  // applied.
  EXPECT_GT(television.blue, television.red);
  EXPECT_GT(television.edges, plain.edges);

  small->m_blur = 1, small->m_white = 0.3f;  // goes before the television
  Look soft = look("low_blur");
  // Blur lowers the differences between neighbours, and the white share lifts red.
  EXPECT_LT(soft.edges, plain.edges * 0.6f);
  EXPECT_GT(soft.red, plain.red + 0.1f);

  // The first call returns the picture drawn so far and the second its fresh replacement. The
  // camera has moved on to a third by then.
  auto first = small->GetCaptureImage(), second = small->GetCaptureImage();
  EXPECT_NE(first, second);
  EXPECT_NE(eye_->target(), second);
}

TEST_F(CameraTest, ACameraChangesItsOwnPicture) {
  Look plain = look("camera_plain");
  auto blur = eye_->node().add<VexaBlurController>();
  EXPECT_LT(look("camera_blur").edges, plain.edges * 0.7f);
  // At 0 the listener returns early, so the picture must match the plain one again.
  blur->val = 0;
  EXPECT_NEAR(look("camera_no_blur").edges, plain.edges, plain.edges * 0.05f);  // the idols blink
  auto television = eye_->node().add<VexaCRT>();
  television->look.rgbNoise = 0.5f;
  EXPECT_GT(look("camera_crt").edges, plain.edges);
}

TEST_F(CameraTest, DistancesAreAPicture) {
  auto distances = Node::create("distances", &eye_->node());
  // The camera has to be there before the depth component, which uses it as soon as it is enabled.
  auto copy = distances->add<platform::Camera>();
  copy->setOrthographic(false);
  copy->setFieldOfView(eye_->fieldOfView());
  // The far end is pulled in to 12, so distances on the stage spread over the range from 0 to 1.
  copy->setRange(eye_->near(), 12);
  auto depth = distances->add<PostProcessDepthGrayscale>();
  depth->seen = eye_;
  platform::Window::setDrawing(true);
  frames(2);
  auto* value =
      platform::Material::globals().empty() ? nullptr : &platform::Material::globals().back().second;
  ASSERT_TRUE(value);
  // Shown in the place of the scene.
  auto screen = Node::create("screen");
  auto canvas = screen->add<platform::Canvas>();
  canvas->setCamera(Node::create("last")->add<platform::Camera>());
  auto image = Node::create("image", screen);
  image->add<platform::Rect>()->setSizeDelta({1334, 750});
  image->add<platform::RawImage>()->setTexture(copy->target());
  Look seen = look("distances");
  EXPECT_NEAR(seen.red, seen.blue, 0.01f);
  EXPECT_GT(seen.red, 0.2f);
  // The bounds rule out a picture that is nearly all black, and one that is nothing but the white
  // background.
  EXPECT_LT(seen.red, 0.98f);
}

TEST_F(CameraTest, LightColoursBodiesAndParticlesFaceTheViewer) {
  Look plain = look("stage_plain");
  auto light = stage_->componentBelow<platform::Light>();
  light->setColor({1, 0.35f, 0.3f, 1});
  Look red = look("stage_red");
  EXPECT_LT(red.blue, plain.blue - 0.01f);
  // White again, so that the plain look stays a valid baseline for the sparks.
  light->setColor({1, 1, 1, 1});

  // The same sparks, seen from the side: flat on their object they are nearly lines.
  auto sparks = [&](const std::string& faces) {
    std::shared_ptr<Node> made;
    platform::Templates::read(
        "sparks",
        "<node name='sparks' position='0 0.9 1' rotation='0 86 0'><ParticleSystem "
        "sprite='place/glow' burst='30' duration='9' lifetime='9 9' speed='0 0' area='1.6 1.2' "
        "size='0.3 0.3' most='30' faces='" +
            faces + "'/></node>",
        [&](std::shared_ptr<Node> root) { made = std::move(root); });
    // A copy goes on the stage and is removed after the look, so the next call does not count
    // these sparks too.
    auto shown = Node::copy(made.get(), stage_);
    Look seen = look("sparks_" + faces);
    shown->remove();
    frames(1);
    // What the sparks add to the plain stage, summed over the three colours.
    return seen.red + seen.green + seen.blue - plain.red - plain.green - plain.blue;
  };
  // The floor of 0.001 keeps the comparison meaningful when the flat sparks add nothing or come
  // out slightly negative.
  EXPECT_GT(sparks("true"), 4 * std::max(sparks("false"), 0.001f));
}

TEST_F(CameraTest, AllIdolsShowAllThatTheyCanWear) {
  auto all = Node::create("wardrobe", stage_);
  all->setLocalPosition({-6.4f, 0, -1});
  all->add<VexaCombineMesh>()->m_debug = true;
  frames(1);
  auto clothes =
      std::ranges::count_if(std::filesystem::directory_iterator(platform::Folders::content() / "models"),
                            [](auto& file) { return file.path().stem().string().ends_with("_bo"); });
  // Without this, an empty folder would satisfy the comparison below with 0 on both sides.
  EXPECT_GT(clothes, 0);
  EXPECT_EQ(static_cast<long>(all->children().size()), clothes);
}

TEST(Movies, ArePaintedWithTheGamesShader) {
  EXPECT_EQ(VexaAttachMovieCustomShader::ShaderDispatch({1}, false), "movie");
  EXPECT_EQ(VexaAttachMovieCustomShader::ShaderDispatch({5}, false), "ui");
}

}  // namespace
