/*
 * Runs a whole story stage through its camera, manager and people, and checks what comes out:
 * positions, opacities, material values, sounds and pixels. The fixture builds a thread pool, a
 * stage node and the camera template, whose manager the tests talk to. Places are either plain
 * layers made on the spot or copies of bundled content, and both enter through the manager's
 * AddBg. Tests step time with frames, so the number of frames between two checks belongs to what
 * is tested, and a check without frames before it demands an immediate effect. Tests that read
 * pixels open the window and turn drawing on first.
 */
#include <thread>

#include "framework/core/thread_pool.h"
#include "framework/sound/se_player.h"
#include "framework/ui/testing/screen_test.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/chara/drawn/flat_picture.h"
#include "game/chara/drawn/model_opacity.h"
#include "game/chara/effect_parts.h"  // effects carry them
#include "game/story/stage/check_color.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/depth_of_field.h"
#include "game/story/stage/effect_fade.h"
#include "game/story/stage/flip_image.h"
#include "game/story/stage/object_move.h"
#include "game/story/stage/place_sound.h"
#include "game/ui/parts/fade_mask.h"
#include "platform/animation/tween.h"
#include "platform/audio/output.h"
#include "platform/files/files.h"
#include "platform/render/bitmap.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"

using platform::Node;
using platform::Ref;
using platform::Templates;
using platform::Vec3;
using Vexa::Scenes::Drama::CharaModelBase;

// The stage as stories have it, with the places and models that the server offers.
class StageTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Clears depth alone, so that colours drawn before this camera's turn stay visible under the
  // window.
  static Camera windowCamera() {
    auto camera = plainCamera();
    camera->setCullingMask(2);
    camera->setClear(platform::Camera::Clear::Depth);
    return camera;
  }
  // The pool is made first and gets a frame of its own before the camera template is created. The
  // manager is a component of the camera's node, so the tests move camera_ and look at what the
  // manager does with the layers.
  StageTest() : ScreenTest(windowCamera) {
    Node::create("pool")->add<QRVFW::Thread::ThreadPool>();
    frames(1);
    stage_ = Node::create("stage");
    camera_ = Templates::create("Prefabs/Scenes/Drama/Camera/DramaCamera", stage_);
    camera_->setName("DramaCamera");
    manager_ = camera_->component<VexaDehoBgManager>();
  }
  // Reads a bundled template and returns a reference to it. The static list owns what was read, so
  // the reference stays good after the call and across tests. Callers copy the node rather than
  // change it.
  static Ref<Node> offered(const std::string& file) {
    static std::vector<std::shared_ptr<Node>> kept;
    auto xml = platform::Files::read("content/bundles/" + file + ".xml");
    EXPECT_TRUE(xml) << file;
    if (xml) Templates::read(file, *xml, [](std::shared_ptr<Node> made) { kept.push_back(std::move(made)); });
    return kept.back().get();
  }
  // The copy is there only to load its layers and hand them over with its light. It is removed
  // after AddBg, which needs both while it runs.
  void addPlace(const std::string& name) {
    auto place = Node::copy(offered("place/" + name), stage_);
    auto layers = place->add<LoadJpeg>();
    layers->LoadData();
    manager_->AddBg(name, layers->m_bgTextures, place->component<L2DLightingParam>());
    place->remove();
  }
  // Three layers, with a light that can be told apart.
  void addPlain(const std::string& name, float light) {
    // Layers are named after their depth, so "place/30" is the horizon and "place/6" the nearest.
    // The node made here never becomes a child of stage_, yet the tests find the place there: what
    // they look at is the manager's node, not this one. The light is the same grey in all three
    // colours, so comparing one component is enough.
    auto place = Node::create(name);
    auto param = place->add<L2DLightingParam>();
    param->ambient1 = {light, light, light, 1};
    std::vector<Ref<Node>> layers;
    for (float z : {30.f, 15.f, 6.f}) {
      layers.push_back(Node::create(std::to_string(static_cast<int>(z)), place));
      layers.back()->setLocalPosition({0, 0, z});
      layers.back()->add<FlatPicture>();
    }
    manager_->AddBg(name, layers, param);
    place->remove();
  }
  Vec3 layerAt(const std::string& place, const char* layer) {
    return stage_->find(place)->find(layer)->localPosition();
  }
  static float opacity(const Ref<Node>& node) { return node->componentBelow<FlatPicture>(true)->color().a; }

  // Returns a person who is loaded and registered with the manager but not shown yet; tests show
  // her with AddTaskFade. A larger x puts her further along the axis on which the camera moves
  // sideways.
  Ref<CharaModelBase> addPerson(const std::string& name, float x, float scale = 1) {
    auto person =
        Templates::create("Prefabs/Scenes/Drama/CharaModelPrefab", stage_)->component<CharaModelBase>();
    person->Init(name);
    person->LoadFrom(offered("drawn/model"));
    // Loading needs real time as well as frames. Each round sleeps a millisecond and steps the
    // stage by just 0.001, so that waiting hardly advances anything that is timed.
    while (!person->IsLoaded()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      frames(1, 0.001f);
    }
    manager_->SetChara(name, 0, &person->node());
    person->node().setLocalPosition({x, 0, 0});
    person->node().setLocalScale(Vec3(scale));
    return person;
  }

  Ref<Node> stage_, camera_;
  Ref<VexaDehoBgManager> manager_;
};

// The horizon follows the camera entirely and so seems to stand still, while nearer layers follow
// less and seem to slide the other way.
TEST_F(StageTest, NearLayersMoveAgainstTheCamera) {
  addPlain("place", 1);
  manager_->SetBg("place", 0);
  camera_->setLocalPosition({2, 0, 0});
  frames(1);
  // The expected shift is the camera's, times the layer's depth over that of the farthest: 2 * 30
  // / 30 = 2 and 2 * 15 / 30 = 1.
  EXPECT_NEAR(layerAt("place", "30").x, 2, 1e-5);
  EXPECT_NEAR(layerAt("place", "15").x, 1, 1e-5);
  // Moving forward shows in the scale instead: the horizon keeps 1, and the layer at half its
  // depth grows by half of the 0.5, to 1.25.
  camera_->setLocalPosition({0, 0, 0.5f});
  frames(1);
  EXPECT_NEAR(stage_->find("place/30")->localScale().x, 1, 1e-5);
  EXPECT_NEAR(stage_->find("place/15")->localScale().x, 1.25f, 1e-5);
}

TEST_F(StageTest, CrossFadesEndWithTheNewLight) {
  addPlain("old", 0.5f), addPlain("new", 1);
  manager_->SetBg("old", 1);
  EXPECT_FALSE(manager_->isFadeActive());  // nothing to fade from
  // A name that was never added changes nothing, and the place shown before stays.
  manager_->SetBg("nowhere", 1);
  EXPECT_EQ(manager_->shownBg(), "old");
  manager_->SetBg("new", 1);
  // Ten frames have to end within the fade, since the next checks want both places active at once.
  frames(10);
  EXPECT_TRUE(manager_->isFadeActive() && stage_->find("old")->active());
  EXPECT_LT(opacity(stage_->find("new/6")), 1);
  EXPECT_EQ(opacity(stage_->find("old/30")), 1);  // no dark between the two horizons
  // Skipping puts the end state in place within the call: the old place is off and the new one
  // opaque, with no frame in between.
  manager_->SkipFadeAnime();
  EXPECT_FALSE(stage_->find("old")->active());
  EXPECT_EQ(opacity(stage_->find("new/6")), 1);
}

// The cue follows from the place's name: "0022_2_dd" gives "0022" and "0022_2_nn" gives "0022_nn".
// Unlike in the test of cross fades, "nowhere" is a real place here, one that has no sound.
TEST_F(StageTest, PlacesSoundByThemselves) {
  auto sound = camera_->component<PlaceSound>();
  for (auto* place : {"0022_2_dd", "0022_2_nn", "nowhere"}) addPlain(place, 1);
  manager_->SetBg("0022_2_dd", 0);
  frames(2);
  EXPECT_EQ(sound->Cue(), "");  // not there yet
  // The sheet comes after the place on purpose. The cue has to be found later without another
  // SetBg.
  QRVFW::CRI::Sound::SE::Player::AddCueSheet(PlaceSound::SHEET, true);
  frames(60);
  EXPECT_EQ(sound->Cue(), "0022");
  EXPECT_GT(platform::Output::heard(), 0.001f);
  manager_->SetBg("0022_2_nn", 0);
  frames(2);
  EXPECT_EQ(sound->Cue(), "0022_nn");
  manager_->SetBg("nowhere", 0);
  // The cue is dropped and the output has to fall completely silent, so there is time for the last
  // sound to run out.
  frames(60);
  EXPECT_EQ(sound->Cue(), "");
  EXPECT_EQ(platform::Output::heard(), 0);
}

// A NORMAL fade passes through three stages here: it waits, then the person is drawn into a
// texture and faded as one picture, then she is back on the stage without a texture. The frame
// counts of 4, 2 and 8 pick one moment in each stage.
TEST_F(StageTest, PeopleComeAndGoOneFadeAtATime) {
  auto person = addPerson("A1_p1_c1", 0);
  EXPECT_EQ(person->idolTag(), "A1");
  EXPECT_FALSE(person->isEnableDisp());
  person->AddTaskFade(true, CharaModelBase::NORMAL, CharaModelBase::NORMAL, 0);
  frames(4);  // still waits
  EXPECT_EQ(person->fader()->GetOpacity(), 0);
  frames(2);
  EXPECT_GT(person->fader()->GetOpacity(), 0);
  EXPECT_GT(person->model()->position().y, 30);  // filmed off the stage
  EXPECT_TRUE(person->fader()->texture());
  // Once the fade is over, the texture has to be released and the model has to stand at its usual
  // height again, or she would stay off the stage.
  frames(8);
  EXPECT_FALSE(person->IsNowFade() || person->fader()->texture());
  EXPECT_LT(person->model()->position().y, 1);
  // The second wish to show is dropped while the first is under way.
  person->AddTaskFade(true, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  // With NONE there is nothing to wait for, so the person is hidden as soon as the call returns.
  person->AddTaskFade(false, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  EXPECT_FALSE(person->isEnableDisp());
  // This fade has only been asked for when it is skipped. SkipAllTask must still bring it to its
  // end, with the person shown at full opacity.
  person->AddTaskFade(true, CharaModelBase::NORMAL, CharaModelBase::NONE, 0);
  person->SkipAllTask();
  EXPECT_TRUE(person->isEnableDisp());
  EXPECT_EQ(person->fader()->GetOpacity(), 1);
}

// Someone else's clear view doesn't bring it back, but whoever leaves does.
TEST_F(StageTest, ALowSunHidesBehindPeople) {
  // One person stands in front of the sun and the other well to the side. The sun has to stay
  // hidden although the second leaves it free, and must return once the first is gone, with the
  // second still there.
  openWindow();
  platform::Window::setDrawing(true);
  addPlace("0022_2_ev");
  manager_->SetBg("0022_2_ev", 0);
  auto before = addPerson("B1_p1_c1", -2.2f), beside = addPerson("A3_p1_c1", 5.7f);
  for (auto& person : {before, beside})
    person->AddTaskFade(true, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  auto effect = Node::copy(offered("drawn/eff_low_sun"), camera_);
  manager_->SetSunEffect("eff_low_sun", effect);
  auto sun = CharaLightingManager::HasSun(effect);
  frames(2);
  picture("low_sun_hidden");
  EXPECT_FALSE(sun->active());
  // Hiding with NONE takes effect at once, so the sun is expected back before another frame.
  before->AddTaskFade(false, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  EXPECT_TRUE(sun->active());
  beside->lightingManager()->ShowGlasses(false);
  frames(5);
  picture("low_sun");

  // It glitters, and fades as a whole all the same.
  effect->component<VexaEffectFade>()->SetOpacity(0.5f);
  // Reads the material anew at each call, so the same lambda serves before and after the frames.
  // std::get throws if the value isn't a float.
  auto valueOf = [&](const char* name) {
    return std::get<float>(*sun->find("core")->component<FlatPicture>()->material()->value(name));
  };
  EXPECT_EQ(valueOf(kModelOpacity), 0.5f);
  float glitter = valueOf("_VexaEffectScale");
  // The glitter changes with time, while the opacity above is in the material as soon as it is
  // set.
  frames(5);
  EXPECT_NE(valueOf("_VexaEffectScale"), glitter);
}

TEST_F(StageTest, FadesCoverAndUncover) {
  std::shared_ptr<Node> made;
  // The two attributes name the child nodes that the component works on. Both start inactive, so
  // whatever is active later was switched on by the component.
  Templates::read("masks",
                  R"(<node name="masks"><ADVFadeMask fadeMaskObj="colour" transitionMaskObj="transition"/>
    <node name="colour" active="false"><Image/></node><node name="transition" active="false"><RawImage/></node></node>)",
                  [&](std::shared_ptr<Node> node) { made = std::move(node); });
  // The copy goes under the root of the windows; made keeps the original alive while it is copied.
  auto root = Node::copy(made.get(), QRVFW::uGUI::Manager::Root());
  auto masks = root->component<ADVFadeMask>();
  auto colour = root->find("colour");
  masks->SetFadeMask(ADVFadeMask::FADETYPE::_OUT, 0, 1, {0, 0, 0, 1});
  frames(5);
  EXPECT_TRUE(masks->IsFadeMaskActive());
  // A skipped _OUT ends covered: the colour is opaque and its node stays active until something
  // uncovers it.
  masks->SkipFade();
  EXPECT_EQ(colour->component<platform::Image>()->color().a, 1);
  EXPECT_TRUE(colour->active());
  // A mask that can't be found must not leave the screen covered. The transition still ends, and
  // it also takes away the colour left by the fade before.
  masks->SetTransitionMask(ADVFadeMask::FADETYPE::_IN, 0, 0.5f, {0, 0, 0, 1}, "no such mask");
  frames(20);
  EXPECT_FALSE(masks->IsFadeMaskActive() || colour->active() || root->find("transition")->active());
}

TEST_F(StageTest, LightReachesTheMaterialsOfPeople) {
  addPlain("dark", 0), addPlain("bright", 0.8f);
  auto person = addPerson("A1_p1_c1", 0);
  // A reference to the manager's own material, so the new name given below is what Init sees.
  auto& material = *person->lightingManager()->mat;
  auto shade = [&] { return std::get<platform::Vec4>(*material.value("_Ambient")).x; };
  manager_->SetBg("bright", 0);
  // No frame passes after SetBg: the light has to reach people within the call.
  EXPECT_FLOAT_EQ(shade(), 0.8f);
  manager_->SetBg("dark", 0);  // all black is no light
  EXPECT_FLOAT_EQ(shade(), 0.8f);
  // Pictures of light are asked for by the material's name, each set once.
  auto lighting = person->lightingManager();
  material.name = "live2d_a1_body_01";
  // The name is read in Init, so it runs again after the change. From "live2d_a1_body_01" the
  // parts "a1" and "01" return in "a1_mix_01_right".
  lighting->Init();
  EXPECT_EQ(lighting->m_right[0], "a1_mix_01_right");
}

TEST_F(StageTest, PicturesLeaveOnTheSideWhereTheyCame) {
  FlipImageManager pictures;
  pictures.Initialize(camera_);
  pictures.AddImageOnMemory("drum", platform::Texture::make(platform::Bitmap(400, 320)));
  // With true the picture stands at its place on the left at once, without sliding in.
  pictures.FlipImage("drum", "L", true);
  auto drum = pictures.shown("drum");
  EXPECT_EQ(drum->localPosition().x, -4.5f);
  // The name is given up immediately, while the node still slides out to the left. That is why
  // drum was taken before: it follows the node and turns empty when the node is finally removed.
  pictures.DeleteImage("drum", false);
  EXPECT_FALSE(pictures.shown("drum"));
  frames(20);
  EXPECT_LT(drum->localPosition().x, -5);
  frames(60);
  EXPECT_FALSE(drum);
}

TEST_F(StageTest, PlacesAlsoServeAsBackgroundsOfWindows) {
  openWindow();
  platform::Window::setDrawing(true);
  // Without the stage's camera, only the window can have drawn the place.
  camera_->remove();
  auto window = Node::create("window", QRVFW::uGUI::Manager::Root());
  window->add<platform::Canvas>();
  auto place = Node::copy(offered("place/0022_2_dd"), window);
  // Width and height grow to the units of the window, while depth shrinks to a hundredth, so the
  // layers keep their order but lie almost flat.
  place->setLocalScale({75, 75, 0.01f});
  frames(3);
  picture("place_in_window");
  auto seen = *platform::Window::picture();
  // Index 0 is red and 2 is blue.
  EXPECT_GT(seen.at(300, 20)[2], seen.at(300, 20)[0] + 60);    // the sky is blue
  EXPECT_GT(seen.at(700, 640)[0], seen.at(700, 640)[2] - 10);  // and the quay isn't
}

TEST_F(StageTest, WaitingMovesArePlacedWhenSkipped) {
  auto thing = Node::create("thing", stage_);
  auto& moves = ObjectMoveManager::Instance();
  moves.Move({.tgtObj = thing, .pos = {3, 0, 0}, .time = 0.5f, .delay = 1});
  // One update is far from the delay of 1, so the thing hasn't moved yet.
  moves.Update();
  EXPECT_EQ(thing->localPosition().x, 0);
  moves.Skip();
  EXPECT_EQ(thing->localPosition().x, 3);
  // The instance is shared, so it is dropped here and doesn't carry moves into another test.
  ObjectMoveManager::Destroy();
}

TEST_F(StageTest, FocusIsOnPeopleOrOnTheHorizon) {
  openWindow();
  platform::Window::setDrawing(true);
  addPlace("0022_2_dd");
  manager_->SetBg("0022_2_dd", 0);
  addPerson("C3_p4_c1", 0)->AddTaskFade(true, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  auto lens = camera_->component<VexaDepthOfField>();
  lens->SetEffect(VexaDepthOfField::EffectType::DOF);
  lens->SetScale(4);
  frames(4);
  // The eyes are sharp while the focus is on her: next to each other stand very different pixels.
  auto sharpest = [](int left, int top, int right, int bottom) {
    // Takes one picture and returns the largest step in green between horizontal neighbours. Blur
    // flattens such steps, so a higher result means a sharper area. It also reads the pixel at
    // right, which therefore has to lie within the picture.
    auto seen = *platform::Window::picture();
    int most = 0;
    for (int y = top; y < bottom; ++y)
      for (int x = left; x < right; ++x)
        most = std::max(most, std::abs(seen.at(x, y)[1] - seen.at(x + 1, y)[1]));
    return most;
  };
  auto sharpness = [&] { return sharpest(600, 190, 740, 240); };
  int onPeople = sharpness();
  picture("stage_focus_near");
  lens->SetFocalDistance(30);
  frames(2);
  picture("stage_focus_far");
  // The same area around the eyes must lose more than half of its sharpness when the focus moves
  // to the horizon.
  EXPECT_GT(onPeople, sharpness() * 2);

  // An old photo is sharp in its middle: flags hang in its corner.
  auto atTheEdge = [&] { return sharpest(0, 60, 150, 130); };
  lens->SetFocalDistance(0);
  lens->SetColorFilter({1, 0.8f, 0.5f, 1});
  lens->SetEffect(VexaDepthOfField::EffectType::COLOR);
  frames(2);
  // The corner is measured under COLOR first, with the same filter set as for SEPIA, to have a
  // value without the blur at the edge.
  int allSharp = atTheEdge();
  lens->SetEffect(VexaDepthOfField::EffectType::SEPIA);
  frames(2);
  picture("stage_old_photo");
  EXPECT_GT(sharpness(), onPeople / 4);
  EXPECT_LT(atTheEdge(), allSharp / 2);

  // Glow needs no focus.
  auto brightness = [] {  // of the empty sky
    auto seen = *platform::Window::picture();
    int sum = 0;
    // Adds the red of 130 pixels in one row, at most 130 * 255 = 33150.
    for (int x = 950; x < 1080; ++x) sum += seen.at(x, 150)[0];
    return sum;
  };
  lens->SetEffect(VexaDepthOfField::EffectType::NONE);
  frames(2);
  int plain = brightness();
  lens->SetBloom(2);
  frames(2);
  picture("stage_glow");
  EXPECT_GT(brightness(), plain * 1.1f);
  lens->enableBloom(false);
  frames(2);
  // Turning the glow off has to bring back the earlier brightness, within 2 percent.
  EXPECT_NEAR(brightness(), plain, plain * 0.02f);
}

// What a template brings can be looked at without a story, and people in its light.
TEST_F(StageTest, MakersOfPlacesSeeThemAtOnce) {
  // The manager names its layers in m_bg, and DebugInit builds a place from them under "debug"
  // without AddBg or SetBg.
  std::shared_ptr<Node> made;
  Templates::read("bench", R"(<node name="bench" position="0 0 0">
    <node name="seen" position="0 0 0"><VexaDehoBgManager><m_bg><item>far</item><item>near</item></m_bg></VexaDehoBgManager></node>
    <node name="far" position="0 0 30"/><node name="near" position="0 0 15"/></node>)",
                  [&](std::shared_ptr<Node> node) { made = std::move(node); });
  auto bench = Node::copy(made.get(), stage_);
  auto seen = bench->find("seen");
  seen->component<VexaDehoBgManager>()->DebugInit();
  // Here the manager's own node is moved, and the layers follow it as they follow the camera
  // elsewhere: 2 * 15 / 30 = 1 for the nearer one.
  seen->setLocalPosition({2, 0, 0});
  frames(1);
  EXPECT_NEAR(bench->find("debug/far")->localPosition().x, 2, 1e-5);
  EXPECT_NEAR(bench->find("debug/near")->localPosition().x, 1, 1e-5);

  auto person = addPerson("A1_p1_c1", 0);
  person->AddTaskFade(true, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  auto lighting = person->lightingManager();
  auto light = bench->add<L2DLightingParam>();
  lighting->node().add<VexaDehoCheckColor>()->m_bg = bench;
  // Two values, because the light has to be read again in later frames and not just once.
  for (float value : {0.3f, 0.6f}) {
    light->ambient1 = {value, value, value, 1};
    frames(1);
    EXPECT_FLOAT_EQ(std::get<platform::Vec4>(*lighting->mat->value("_Ambient")).x, value);
  }
}

// Leaves a picture of each place in build/pictures, to be looked at.
TEST_F(StageTest, EveryPlaceIsSeen) {
  openWindow();
  platform::Window::setDrawing(true);
  // PLACE picks the places whose names contain it; without it only "0022_2_dd" is shown.
  const char* only = std::getenv("PLACE");
  std::vector<Ref<CharaModelBase>> people{addPerson("B2_p3_c1", -5.7f), addPerson("C3_p4_c1", 0),
                                          addPerson("A1_p2_c1", 5.7f)};
  for (auto& person : people) person->AddTaskFade(true, CharaModelBase::NONE, CharaModelBase::NONE, 0);
  // The path is relative, so the test has to run where content lies. The stem drops the ending
  // that offered adds again.
  for (auto& file : std::filesystem::directory_iterator("content/bundles/place")) {
    std::string name = file.path().stem();
    if (only && name.find(only) == name.npos) continue;
    if (!only && name != "0022_2_dd") continue;
    addPlace(name);
    manager_->SetBg(name, 0);
    frames(20);
    EXPECT_EQ(manager_->shownBg(), name);
    picture("place_" + name);
  }
  // The message is evaluated only when the check fails, so front() isn't called on an empty list.
  EXPECT_TRUE(Templates::faults().empty()) << Templates::faults().front();
}
