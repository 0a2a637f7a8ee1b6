/*
 * Loads idols as small figures, as a drawn model and as photos, and checks that they are complete,
 * in place and counted correctly. A test calls open first, which plays to the home screen and then
 * builds a stage, a loader and a camera of its own above it. Loading goes on while frames pass: a
 * callback sets a flag or raises a number, and waitsFor lets the game run until then. The pictures
 * are left for the eye, while the expectations cover what can be counted.
 */
#include "app/testing/whole_game.h"
#include "game/chara/cat_eye_controller.h"
#include "game/chara/drawn/standalone_model.h"
#include "game/chara/face_photo.h"
#include "game/chara/sd_character.h"
#include "game/chara/sd_load_manager.h"
#include "game/data/idol_codes.h"
#include "game/minigame/common/mg_context.h"
#include "platform/animation/motion.h"
#include "platform/models/solid.h"
#include "platform/render/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/mask.h"

namespace {

using namespace Vexa::Common;
using platform::Node;
using platform::Ref;
using platform::Vec3;

constexpr int kStageClothes = 100, kIdols = Vexa::IdolCodes::kCount;

// The stage of a game whose files have come from the server.
class SmallIdols : public WholeGame {
 protected:
  void open() {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
    stage = Node::create("stage");
    loader = Node::create("loader")->add<SDLoadManager>();
    auto camera = Node::create("camera", stage)->add<platform::Camera>();
    camera->setOrthographic(false);
    camera->setDepth(100);  // over the home screen
    camera->setRange(0.1f, 60);
    camera->setBackground({0.74f, 0.78f, 0.94f, 1});
    camera->setFieldOfView(24);
    // The figures stand around the origin, so the camera is turned about to look back at them.
    // Tilted by 17 degrees it drops about 2.6 over the distance of 8.6, and so aims some 0.8 above
    // the middle of the floor.
    camera->node().setLocalPosition({0, 3.4f, 8.6f});
    camera->node().setLocalEuler({17, 180, 0});
  }
  Ref<Node> place(Vec3 at) {
    auto made = Node::create("place", stage);
    made->setLocalPosition(at);
    return made;
  }
  // Sets the bones once and doesn't play the motion. The figure must have been loaded, as mBase is
  // used unchecked.
  static void pose(const SDCharacter& idol, const std::string& motion) {
    platform::Pose pose(*idol.mBase);
    pose.add(*platform::Motion::get(motion), 0.5f);
    pose.apply();
  }
  Ref<Node> stage;
  Ref<SDLoadManager> loader;
};

TEST_F(SmallIdols, ArePutTogetherFromTheirParts) {
  open();
  std::vector<CharaModelData> all;
  // Nine stand in the back row and the rest in front, shifted by half a gap so that they show
  // between the others. The factor is negative because the camera faces the other way: idol 0 gets
  // x = 2.88 - 0.36 = 2.52, on the picture's left.
  for (int i = 0; i < kIdols; ++i)
    all.push_back({.modelId = kStageClothes,
                   .charId = i + 1,
                   .posId = i,
                   .parent = place({(i % 9 - 4) * -0.72f - (i < 9 ? 0.36f : 0), 0, i < 9 ? -2 : 0.3f})});
  bool loaded = false;
  loader->GroupLoadData(all, platform::Callback<>::always([&] { loaded = true; }));
  // Read before a frame has passed, so all of them must be counted as soon as they are asked for.
  // The count is shared by the whole game and has to be back at 0 afterwards.
  EXPECT_EQ(Vexa::MiniGameDataManager::LoadingCount, kIdols);
  ASSERT_TRUE(waitsFor("idols", [&] { return loaded; }));
  EXPECT_EQ(Vexa::MiniGameDataManager::LoadingCount, 0);

  for (auto& [place, idol] : loader->CurrentCharDataList) {
    ASSERT_TRUE(idol->mBase && idol->mCatEyeController && idol->EyeTargetNameNode) << place;
    // A bone outside her own figure would let one idol's motion bend another.
    for (auto& solid : idol->mBase->componentsBelow<platform::Solid>())
      for (auto& bone : solid->bones()) EXPECT_TRUE(bone && bone->isBelow(*idol->mBase)) << place;
    std::string alias = Vexa::Context::data().basedata()->GetCharaBase(idol->mCharId)->alias;
    // The motion's name is built from the alias, so the game's data and the table of codes have to
    // agree on it.
    EXPECT_EQ(alias, Vexa::IdolCodes::of(idol->mCharId));
    pose(*idol, "stance_" + alias);
  }
  frames(3);
  shot("small_idols");
  for (auto& [place, idol] : loader->CurrentCharDataList) idol->ChangeEmotion(place % 10);
  frames(10);
  shot("small_idols_emotions");

  // The eyes of some follow what is on the picture's left, those of the others what is on its right.
  for (auto& [number, idol] : loader->CurrentCharDataList) {
    // The key is called number here, since a variable named place would hide the function that
    // makes the targets.
    idol->ChangeEmotion(EmotionType::Non);
    idol->SetLockAt(place({number % 9 < 4 ? 9.f : -9.f, 1, 5}), 5);
  }
  frames(20);
  shot("small_idols_looking");
}

TEST_F(SmallIdols, AreShownWithoutWhatIsMissing) {
  open();
  // Of the five, one has clothes without files, one an unknown model, one an unknown idol, one is
  // removed and one has a missing controller. The group must still answer, and the first, second
  // and last must still get a figure.
  constexpr int kNoClothesYet = 300, kUnknown = 999;
  bool loaded = false;
  loader->GroupLoadData(
      {{.modelId = kNoClothesYet, .charId = 1, .posId = 0, .parent = stage},
       {.modelId = kUnknown, .charId = 2, .posId = 1, .ctlName = "Nowhere.controller", .parent = stage},
       {.modelId = kStageClothes, .charId = 77, .posId = 2, .parent = stage},
       {.modelId = kStageClothes, .charId = 3, .posId = 3, .parent = stage},
       {.modelId = kStageClothes, .charId = 4, .posId = 4, .ctlName = "Nowhere.controller", .parent = stage}},
      platform::Callback<>::always([&] { loaded = true; }));
  auto& idols = loader->CurrentCharDataList;
  // Her place is empty when her files arrive. She has to be counted as done all the same, or the
  // group would wait forever.
  idols[3]->node().remove();  // while she is being loaded
  ASSERT_TRUE(waitsFor("idols", [&] { return loaded; }));
  EXPECT_EQ(Vexa::MiniGameDataManager::LoadingCount, 0);
  EXPECT_TRUE(idols[0]->mBase && idols[0]->mBase->active());
  EXPECT_TRUE(idols[1]->mBase && idols[1]->mCatEyeController);
  EXPECT_TRUE(idols[4]->mBase && idols[4]->mBase->active());

  // The second wish counts, and answers once.
  int answers = 0;
  auto count = platform::Callback<>::always([&] { ++answers; });
  // Both calls come within one frame, so the first load is overtaken while it runs. The 5 frames
  // after the answer leave time for a second one to show up.
  idols[0]->LoadData(200, 5, 0, {}, count);
  idols[0]->LoadData(400, 6, 0, {}, count);
  ASSERT_TRUE(waitsFor("an idol", [&] { return answers > 0; }));
  frames(5);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(idols[0]->node().children().size(), 2u);  // one figure, and the sparks around her
}

// Screens show them in a picture of their own, and photos by their faces.
TEST_F(SmallIdols, DrawnOnesAndPhotosStandInFrames) {
  open();
  using Standalone = Vexa::Scenes::Live2DStandalone::Live2DStandaloneModel;
  // Takes the stage's camera with it, which has the same depth as the one made below.
  stage->remove();
  auto canvas = Node::create("frames")->add<platform::Canvas>();
  auto camera = Node::create("eye")->add<platform::Camera>();
  camera->setDepth(100);
  camera->setCullingMask(0);
  canvas->setCamera(camera);
  auto frame = [&](float x, platform::Vec2 size) {
    auto made = Node::create("frame", &canvas->node());
    made->add<platform::Rect>()->setSizeDelta(size);
    made->rect()->setAnchoredPosition({x, 0});
    return made;
  };
  int ready = 0;
  auto idol = Standalone::Create(1, 2, 1, true, false, platform::Callback<>::always([&] { ++ready; }));
  std::vector<Ref<VexaFaceDetector>> photos;
  // Raised by 190 before each use, which puts the cells at 130, 320 and 510. At 180 wide they
  // leave gaps of 10, and the large frame ends at -50, left of them all.
  float x = -60;
  for (const char* name : {"img_card_l_121_a1_0", "img_card_l_10141_a1_0", "img_card_l_431_a4_0"}) {
    auto cell = frame(x += 190, {180, 320});
    cell->add<platform::RectMask>();
    auto photo = Node::create("photo", cell);
    photo->add<platform::Rect>();
    photo->add<platform::RawImage>();
    photos.push_back(photo->add<VexaFaceDetector>());
    photos.back()->DoIt(name);
  }
  ASSERT_TRUE(waitsFor("an idol", [&] { return ready > 0; }));
  ASSERT_TRUE(waitsFor("photos", [&] { return std::ranges::all_of(photos, &VexaFaceDetector::IsLoadEnd); }));
  frame(-330, {560, 560})->add<platform::RawImage>()->setTexture(idol->renderTexture());
  frames(20);
  shot("idols_in_frames");
  // Each fills its frame.
  for (auto& photo : photos) {
    // The box is in the photo's own units, so scale and position bring it into those of the cell,
    // which reaches 90 to each side and 160 up and down. One unit is allowed for rounding. A box
    // from -180 to 180 at half size just fills the width, but moved by 2 it would leave a gap and
    // fail.
    platform::Box box = photo->node().rect()->box();
    platform::Vec2 at(photo->node().localPosition()), scale(photo->node().localScale());
    platform::Vec2 low = at + platform::Vec2(box.x, box.y) * scale,
                   high = at + platform::Vec2(box.right(), box.top()) * scale;
    EXPECT_TRUE(low.x < -89 && low.y < -159 && high.x > 89 && high.y > 159);
  }
}

}  // namespace
