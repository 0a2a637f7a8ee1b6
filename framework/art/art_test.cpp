/*
 * Tests particle behaviours, camera effects and picture components by running frames of the real
 * loop and comparing the outcome. ParticleBehaviourTest puts particles into a system that doesn't
 * move them itself, steps 0.1 at a time and reads back place and velocity. ArtPictureTest opens a
 * window without a display, draws coloured images and reads single pixels counted from the centre.
 * Both fixtures reset the loop at the end, so nodes don't pass from test to test; hooks that are
 * global have to be put back by the test itself.
 */
#include <gmock/gmock.h>

#include "framework/art/blur_scene.h"
#include "framework/art/material_changer.h"
#include "framework/art/mesh_parts.h"
#include "framework/art/particle_behaviours.h"
#include "framework/art/post_effects.h"
#include "framework/art/web_cam_tex.h"
#include "platform/render/bitmap.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace QRVFW::Art {
namespace {

using platform::Camera;
using platform::Image;
using platform::Loop;
using platform::Node;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

// ---------------------------------------------------------------- particles

class ParticleBehaviourTest : public testing::Test {
 protected:
  // The system stays still, so that only the behaviours move its particles.
  ParticleBehaviourTest() { system->setPlaysAtOnce(false); }
  ~ParticleBehaviourTest() override { Loop::reset(); }
  template <class T>
  Ref<T> with(std::vector<platform::Particle> particles) {
    // Replaces all particles of the one shared system. A test that tries several behaviours
    // therefore removes each before adding the next, or both would steer the new particles.
    system->particles() = std::move(particles);
    return system->node().add<T>();
  }
  static void frame() { Loop::frame(0.1f); }
  std::vector<platform::Particle>& particles() { return system->particles(); }
  static platform::Particle flying(Vec3 place, Vec3 velocity) {
    platform::Particle particle;
    particle.place = place, particle.velocity = velocity;
    // A lifetime of 10 is far longer than the few frames of 0.1 that a test runs, so no particle
    // expires midway.
    particle.left = particle.lifetime = 10;
    return particle;
  }
  Ref<platform::ParticleSystem> system = Node::create("system")->add<platform::ParticleSystem>();
};

// Compares by distance with a tolerance of 0.001, since the steps leave small rounding errors.
MATCHER_P(Near, expected, "") { return glm::distance(arg, Vec3(expected)) < 0.001f; }

TEST_F(ParticleBehaviourTest, BounceAndMagnetAndTornadoSteerThem) {
  // The first particle would go from 0.9 to 0.9 + 2 × 0.1 = 1.1, outside the sphere, so it is
  // expected on the surface at 1 with its velocity reversed. The second is below the ground level
  // of -0.5 and is expected on it, moving up.
  auto bounce =
      with<Particle::BounceInSphere>({flying({0.9f, 0, 0}, {2, 0, 0}), flying({0, -0.6f, 0}, {0, -1, 0})});
  bounce->bounceOnGround = true;
  bounce->groundLevel = -0.5f;
  frame();
  EXPECT_THAT(particles()[0].place, Near(Vec3(1, 0, 0)));
  EXPECT_THAT(particles()[0].velocity, Near(Vec3(-2, 0, 0)));
  EXPECT_THAT(particles()[1].place, Near(Vec3(0, -0.5f, 0)));
  EXPECT_THAT(particles()[1].velocity, Near(Vec3(0, 1, 0)));
  bounce->remove();

  // No target is set, and the pull goes to the origin: the resting particle starts towards it, and
  // the one already there keeps its direction but slows from 3 to 1.
  auto magnet = with<Particle::MagnetToTarget>({flying({10, 0, 0}, {0, 0, 0}), flying({0, 0, 0}, {0, 3, 0})});
  frame();
  EXPECT_THAT(particles()[0].velocity, Near(Vec3(-0.6f, 0, 0)));
  EXPECT_THAT(particles()[1].velocity, Near(Vec3(0, 1, 0)));
  magnet->remove();

  auto tornado = with<Particle::Tornado>({flying({1, 0, 0}, {0, 0, 0})});
  tornado->rotateVector = {0, 0, 1};
  // 900 degrees × 0.1 is a quarter turn about z, which takes (1, 0, 0) to (0, 1, 0).
  tornado->velocityScale = 900;
  frame();
  EXPECT_THAT(particles()[0].place, Near(Vec3(0, 1, 0)));
}

TEST_F(ParticleBehaviourTest, GridsAndTargetsPlaceThem) {
  // Two more than the 400 cells of a 20 by 20 grid, so that the wrap can be seen. Particle 1 is
  // one step of 0.1 up and half a step aside, particle 20 starts the next column, and particle 400
  // is back at the place of particle 0.
  std::vector<platform::Particle> many(402);
  for (std::uint32_t i = 0; i < many.size(); ++i) many[i] = flying({}, {}), many[i].seed = i;
  auto grid = with<Particle::PlaceToGrid>(many);
  grid->random = false;
  frame();
  EXPECT_THAT(particles()[0].place, Near(Vec3(-1, -1, 0)));
  EXPECT_THAT(particles()[1].place, Near(Vec3(-0.95f, -0.9f, 0)));
  EXPECT_THAT(particles()[20].place, Near(Vec3(-0.9f, -1, 0)));
  EXPECT_THAT(particles()[400].place, Near(particles()[0].place));
  grid->remove();

  auto tween = with<Particle::TweenToTarget>({flying({0, 0, 0}, {0, 0, 0})});
  tween->target = Node::create("target");
  tween->target->setPosition({4, 0, 0});
  // A single key makes the curve a constant 0.5. The target at 4 is 2 away from the system at 2,
  // so half the way is 1 in the system's own space.
  tween->lerpCurve.keys = {{.time = 0, .value = 0.5f}};
  system->node().setPosition({2, 0, 0});
  frame();
  EXPECT_THAT(particles()[0].place, Near(Vec3(1, 0, 0)));
}

TEST_F(ParticleBehaviourTest, ObjectsFollowThem) {
  auto follow = with<Particle::TransferTransformToOtherObject>({flying({1, 2, 3}, {}), flying({}, {})});
  // Three followers for two particles: the one left over must be switched off. The first lands at
  // 1 + 1 = 2 in x, because the system's own position is added.
  for (int i = 0; i < 3; ++i) follow->transforms.push_back(Node::create("follower"));
  system->node().setPosition({1, 0, 0});
  frame();
  EXPECT_THAT(follow->transforms[0]->position(), Near(Vec3(2, 2, 3)));
  EXPECT_TRUE(follow->transforms[1]->active());
  EXPECT_FALSE(follow->transforms[2]->active());
}

TEST_F(ParticleBehaviourTest, TheyWarpFromSideToSide) {
  auto warp = with<Particle::WarpToSide>({flying({0, 0, 0}, {0, 0, 1})});
  warp->twistAngleMax = 0;
  // With frequency 1, a single frame of 0.1 leaves the particle where it is. With -1, each frame
  // moves it, first to 1 and then back to 0.
  for (auto [frequency, x] : {std::pair(1.f, 0.f), {-1.f, 1.f}, {-1.f, 0.f}}) {
    warp->frequency = frequency;
    frame();
    EXPECT_FLOAT_EQ(particles()[0].place.x, x);
  }
}

// ---------------------------------------------------------------- pictures

class ArtPictureTest : public testing::Test {
 protected:
  ArtPictureTest() {
    // Comes before the window is opened, so that a picture test starts with an empty loop whatever
    // ran before.
    Loop::reset();
    EXPECT_TRUE(platform::Window::openHeadless());
  }
  ~ArtPictureTest() override { Loop::reset(); }
  static Ref<Image> image(const Ref<Node>& parent, platform::Box box, platform::Color color) {
    auto node = Node::create("image", parent);
    auto rect = node->add<platform::Rect>();
    rect->setSizeDelta(box.size());
    // Takes a box by its lower left corner, but the rect is placed by its centre: the box {0,
    // -200, 300, 400} is put at (150, 0).
    rect->setAnchoredPosition({box.x + box.width / 2, box.y + box.height / 2});
    auto image = node->add<Image>();
    image->setColor(color);
    return image;
  }
  // Red, green and blue at a place counted from the centre.
  static Vec3 pixel(int x, int y) {
    auto seen = platform::Window::picture().value();
    // Rows of the picture run downwards while y counts upwards, hence the subtraction. With a
    // height of 720, y = 0 reads row 359 and y = -1 row 360.
    const std::uint8_t* at = seen.at(seen.width / 2 + x, seen.height / 2 - 1 - y);
    return {at[0], at[1], at[2]};
  }
};

TEST_F(ArtPictureTest, PostEffectsSoftenGlowAndTone) {
  std::vector<bool> clears;
  // The hooks are shared by the whole process, so the old ones are kept and put back in the last
  // line.
  auto before =
      std::exchange(postEffectHooks(), {.enableClearCamera = [&](bool on) { clears.push_back(on); }});
  auto camera = Node::create("stage")->add<Camera>();
  camera->setDepth(-1);
  camera->setRange(0, 1000);
  auto canvas = Node::create("canvas")->add<platform::Canvas>();
  canvas->setCamera(camera);
  image(&canvas->node(), {0, -200, 300, 400}, {0.8f, 0.4f, 0, 1});
  auto effects = camera->node().add<IOSPostEffects>();
  effects->bloomStrength = 0;
  auto screen = Node::create("screen")->add<Camera>();
  screen->node().add<IOSPostEffectsFinalBlit>()->iOSPostEffects = effects;
  auto look = [&](int x) {
    Loop::frame(0.1f);
    return pixel(x, 0);
  };
  // 0.8 and 0.4 of 255 are 204 and 102. The image starts at x = 0, so 100 lies inside it and -6
  // lies just outside its left edge.
  EXPECT_EQ(look(100), Vec3(204, 102, 0));
  EXPECT_EQ(look(-6), Vec3(0));

  effects->focusTransform = Node::create("focus");  // at the camera itself: all else is out of focus
  EXPECT_GT(look(-6).x, 20);
  // Blur carries some red across the edge, but less than half of 204, as a point outside the edge
  // has more black than image around it.
  EXPECT_LT(look(-6).x, 102);
  // An aperture of 0 turns the blur off even though the focus is still set.
  effects->DOFApature = 0;
  EXPECT_EQ(look(-6), Vec3(0));

  effects->bloomStrength = 1;
  // With a cutoff of 0 the image itself counts as bright enough to glow, which lifts its red above
  // 204.
  effects->bloomCutoff = 0;
  EXPECT_GT(look(100).x, 215);
  effects->bloomStrength = 0;
  effects->UseFilter = true;
  effects->Filter = {0, 0, 1, 1};
  // A weight this large lets the blue filter win over the picture: red almost vanishes and blue
  // appears, though the image has none.
  effects->Weight = 1000;
  EXPECT_GT(look(100).z, 100);
  EXPECT_LT(look(100).x, 2);

  effects->setEnabled(false);
  EXPECT_EQ(look(100), Vec3(204, 102, 0));
  // The hook is called once in each direction over the whole test, and not once a frame: off while
  // the effects run, on again when they are disabled.
  EXPECT_THAT(clears, testing::ElementsAre(false, true));
  postEffectHooks() = std::move(before);
}

TEST_F(ArtPictureTest, PostEffectsDrawAtMostAThousandLines) {
  auto before = std::exchange(postEffectHooks(), {});
  IOSPostEffects effects;
  // The longer side is limited to 1000, so the width is 1080 × 1000 / 2400 = 450. The capture size
  // doesn't follow the screen.
  EXPECT_EQ(effects.sizes({1080, 2400}).camera, Vec2(450, 1000));
  EXPECT_EQ(effects.sizes({1080, 2400}).capture, Vec2(512, 512));
  postEffectHooks().performanceScale = [] { return 0.7f; };
  // The float 0.7 lies slightly below 0.7 and the sizes are cut, not rounded: just under 315
  // becomes 314, just under 700 becomes 699, and 358.4 becomes 358.
  EXPECT_EQ(effects.sizes({1080, 2400}).camera, Vec2(314, 699));
  EXPECT_EQ(effects.sizes({1080, 2400}).capture, Vec2(358, 358));
  postEffectHooks() = std::move(before);
}

TEST_F(ArtPictureTest, BlurSceneSoftensTheEdgesAndLetsLightGlow) {
  auto camera = Node::create("stage")->add<Camera>();
  auto canvas = Node::create("canvas")->add<platform::Canvas>();
  canvas->setCamera(camera);
  image(&canvas->node(), {-100, -100, 200, 200}, {1, 1, 1, 1});
  image(&canvas->node(), {200, -100, 200, 200}, {0, 0, 0.6f, 1});
  image(&canvas->node(), {-660, -400, 60, 800},
        {0, 0, 0.6f, 1});  // its right edge stands near the screen's left
  auto effect = camera->node().add<Tovik::Common::FX::BlurScene>();
  // Goes on, off and on again to show that the effect gives the camera's target back when disabled
  // and sets it up anew. The points checked lie 10 pixels beside the white square, inside the dark
  // one, and 3 pixels beside the strip at the left.
  for (bool on : {true, false, true}) {
    effect->setEnabled(on);
    Loop::frame(0.1f);
    EXPECT_EQ(pixel(0, 0), Vec3(255)) << on;
    EXPECT_EQ(pixel(-110, 0).x > 10, on) << pixel(-110, 0).x;  // the white one glows,
    EXPECT_NEAR(pixel(330, 0).x, 0, 8);                        // the dark one doesn't
    EXPECT_EQ(pixel(-597, 0).z > 10, on) << pixel(-597, 0).z;  // and is soft at the side
    EXPECT_EQ(camera->target() != nullptr, on);
  }
}

TEST(BlurSceneTest, SizesFollowTheCamera) {
  using Effect = Tovik::Common::FX::BlurScene;
  using Size = Effect::Size;
  using enum Effect::Resolution;
  // The longer side is set by the resolution, and the other follows in proportion with its
  // fraction cut: in Low, 1080 × 852 / 1920 = 479.25 gives 479. The bloom sizes work alike: 750 ×
  // 320 / 1334 is about 179.9 and gives 179.
  EXPECT_EQ(Effect::mainSize(Default, {1333, 750}), (Size{1334, 750}));
  EXPECT_EQ(Effect::mainSize(Middle, {1080, 1920}), (Size{639, 1136}));
  EXPECT_EQ(Effect::mainSize(Low, {1080, 1920}), (Size{479, 852}));
  EXPECT_EQ(Effect::bloomSize(Default, {640, 1136}), (Size{640, 1136}));
  EXPECT_EQ(Effect::bloomSize(Middle, {1334, 750}), (Size{320, 179}));
  EXPECT_EQ(Effect::bloomSize(Low, {1080, 1920}), (Size{159, 284}));
}

TEST_F(ArtPictureTest, GraphicsChangeTheirMaterialAndCoverTheScreen) {
  Node::create("camera")->add<Camera>();
  auto canvas = Node::create("canvas");
  canvas->add<platform::Canvas>();
  auto shown = image(canvas, {100, 100, 50, 50}, {1, 0, 0, 1});
  shown->node().add<GUI::Stretch>();
  Loop::frame(0.1f);
  // Far outside the 50 by 50 image, so it can be red only because Stretch has enlarged it.
  EXPECT_EQ(pixel(-600, -300), Vec3(255, 0, 0));

  // The canvas is inactive while the changer gets its list, so that the materials are already
  // there when activation applies them.
  canvas->setActive(false);
  auto changer = canvas->add<GUI::MaterialChanger>();
  changer->materials = {{nullptr, std::make_shared<platform::Material>("additive")}};
  canvas->setActive(true);
  EXPECT_EQ(shown->material()->shader(), "additive");
  changer->setEnabled(false);
  // The image had no material of its own, and disabling the changer must bring that state back.
  EXPECT_FALSE(shown->material());
}

TEST_F(ArtPictureTest, MeshesCarrySpritesAndPicturesThatMove) {
  using platform::Material;
  auto solid = platform::Templates::create("models/stage_floor")->componentBelow<platform::Solid>();
  // Looks the picture up anew at each call, because the component under test replaces the value in
  // the material.
  auto pictureOf = [&] {
    return std::get<std::shared_ptr<platform::Texture>>(*solid->material(0).value("picture"));
  };
  auto own = pictureOf();
  Node::create("camera")->add<Camera>();
  auto uses = solid->node().add<GUI::UseSpriteToMeshUV>();
  uses->sprite = platform::Sprite::get("icon/home");  // one of many in a picture
  // Called by hand after the sprite is set, since awake needs it. The new picture is as wide as
  // the sprite's own rect, which shows that it was cut out of the larger one.
  uses->awake();
  Loop::frame(0.1f);
  EXPECT_NE(pictureOf(), own);
  EXPECT_EQ(pictureOf()->width(), static_cast<int>(uses->sprite->rect.width));

  auto wind = Node::create("wind")->add<WindOrbit>();
  wind->m_ren = {solid}, wind->m_end = 2;
  Loop::frame(0.1f);
  EXPECT_FALSE(solid->enabled());
  wind->m_go = true;
  // Five frames of 0.1 bring the offset to 1. At that pace twelve frames would reach 2.4, beyond
  // m_end at 2, so after the next seven the movement has stopped and the mesh is hidden again.
  for (int i = 0; i < 5; ++i) Loop::frame(0.1f);
  EXPECT_NEAR(std::get<Vec2>(*solid->material(0).value("_MainTexOffset")).y, 1, 0.01f);
  for (int i = 0; i < 7; ++i) Loop::frame(0.1f);
  EXPECT_FALSE(wind->m_go || solid->enabled());

  auto system = Node::create("system")->add<platform::ParticleSystem>();
  system->setPlaysAtOnce(false);
  system->particles().emplace_back().color = {1, 0.5f, 0, 1};
  auto follow = system->node().add<Particle::TransferTransformToOtherObject>();
  follow->transforms = {&solid->node()}, follow->transferColor = true;
  // Called directly, so the colour is passed on without a frame running in between.
  follow->lateUpdate();
  EXPECT_EQ(std::get<platform::Vec4>(*solid->material(0).value("_Color")), platform::Vec4(1, 0.5f, 0, 1));

  // Colours become pixels, row by row.
  auto canvas = Node::create("canvas");
  canvas->add<platform::Canvas>();
  auto target = platform::Texture::makeTarget(2, 2);
  // The first colour ends up at the top left. At 400 by 400 each of the four pixels covers 200 by
  // 200, and the points at 150 lie beyond the centre of their pixel, away from the neighbouring
  // colours.
  CopyTex::Copy(*Material::standard(), *target, {{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {1, 1, 1, 1}});
  auto shown = Node::create("picture", canvas);
  shown->add<platform::Rect>()->setSizeDelta({400, 400});
  shown->add<platform::RawImage>()->setTexture(target);
  Loop::frame(0.1f);
  EXPECT_EQ(pixel(-150, 150), Vec3(255, 0, 0));
  EXPECT_EQ(pixel(150, 150), Vec3(0, 255, 0));
  EXPECT_EQ(pixel(-150, -150), Vec3(0, 0, 255));

  // What the device's camera sees covers a wide image without being distorted.
  auto seen = shown->add<WebCamTex>();
  seen->targetTexture = target;
  shown->rect()->setSizeDelta({400, 100});
  seen->Play();
  // The target is square and the image is 4 to 1, so the full width and a quarter of the height
  // are shown, centred: (1 - 0.25) / 2 = 0.375.
  EXPECT_EQ(shown->component<platform::RawImage>()->uvRect(), (platform::Box{0, 0.375f, 1, 0.25f}));
}

}  // namespace
}  // namespace QRVFW::Art
