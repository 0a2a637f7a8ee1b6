/*
 * Tests idols that are put together from parts, along with the faces, animations, turned texts and
 * photos that go with them. Most tests build a figure with idol(), set sizes, expressions, lights
 * or animator values, and then either run frames through Loop or call the face's late update
 * directly. What the face shows is read back from its material values. The text and photo tests
 * need no figure and look at vertices, scales and loaded files instead.
 */
#include <gmock/gmock.h>

#include "game/chara/cat_eye_controller.h"
#include "game/chara/combine_mesh.h"
#include "game/chara/face_photo.h"
#include "game/chara/vertical_text.h"
#include "game/common/common_load.h"
#include "game/common/event_receiver.h"
#include "game/common/testing/offered_files.h"
#include "platform/models/springs.h"
#include "platform/render/material.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"
#include "platform/ui/text.h"
#include "platform/values/random.h"

namespace {

using platform::Loop;
using platform::Node;
using platform::Ref;
using platform::Solid;
using platform::Vec3;
using testing::ElementsAre;

// Loop is reset before and after each test, so that none starts from what another left running.
class SmallIdol : public testing::Test {
 protected:
  SmallIdol() { Loop::reset(); }
  ~SmallIdol() override { Loop::reset(); }
  static Ref<Node> part(const std::string& name) { return platform::Templates::create("models/ch_" + name); }
  static VexaCombineMesh::MeshList idol() {
    return VexaCombineMesh::CombineMesh({part("a1_0000000_fa")}, {part("a1_0000000_ha")},
                                        {part("a1_0000100_bo")});
  }
  static float valueOf(CatEyeController& face, int material, std::string_view name) {
    // Nothing is checked on the way: the material and the value must exist, and std::get throws if
    // the value isn't a float.
    return std::get<float>(*face.GetMat(material)->value(name));
  }
};

TEST_F(SmallIdol, StandsWithWhatThereIs) {
  // Two bodies and no hair: the second body waits, and the head is where the neck ends.
  Ref<Node> other = part("a1_0000400_bo");
  auto bald = VexaCombineMesh::CombineMesh({part("a1_0000000_fa")}, {}, {part("a1_0000100_bo"), other});
  ASSERT_TRUE(bald);
  // CombineMesh takes the mesh out of each further part and removes the rest of it.
  EXPECT_TRUE(other->removed());
  ASSERT_EQ(bald.m_bodyMeshList.size(), 2u);
  EXPECT_FALSE(bald.m_bodyMeshList[1]->active());
  // The second body has to follow the skeleton of the first, since its own went away with its
  // part.
  for (auto& bone : bald.m_bodyMeshList[1]->component<Solid>()->bones())
    EXPECT_TRUE(bone->isBelow(*bald.m_Scale));
  EXPECT_EQ(bald.SetMeshBody(1), bald.m_bodyMeshList[1]);
  EXPECT_FALSE(bald.m_bodyMeshList[0]->active());
  // There are two bodies, so 5 is out of range and the first is shown again.
  EXPECT_EQ(bald.SetMeshBody(5), bald.m_bodyMeshList[0]);
  // Without a body there is no skeleton to build on, and the empty list counts as false.
  EXPECT_FALSE(VexaCombineMesh::CombineMesh({part("a1_0000000_fa")}, {part("a1_0000000_ha")}, {}));

  auto whole = idol();
  EXPECT_FALSE(whole.m_Scale->componentBelow<platform::SpringBone>(true) == nullptr);
  Loop::frame(0.1f);
}

TEST_F(SmallIdol, ShowsTheFaceThatAMotionAsksFor) {
  auto figure = idol();
  auto face = figure.m_faceMeshList.at(0)->component<CatEyeController>();
  ASSERT_TRUE(face);
  // Calls lateUpdate itself instead of running a frame, so the sizes set here are read at once.
  // Material 2 is the left eye, 3 the right and 1 the mouth.
  auto eyesAt = [&](Vec3 scale) {
    for (auto& eye : {face->m_leftEyeControl, face->m_rightEyeControl}) eye->setLocalScale(scale);
    face->lateUpdate();
    return valueOf(*face, 2, "_Pattern");
  };
  // A blink would write over the patterns compared below.
  face->m_mabataki = false;
  EXPECT_EQ(valueOf(*face, 2, "_Pattern"), 0);
  // With y at 3 the pattern is z + 3.
  EXPECT_EQ(eyesAt({1, 3, 4}), 7);
  EXPECT_EQ(eyesAt({1, 3, 4.5f}), 7);  // on the way to another
  EXPECT_EQ(eyesAt({1, 2, 1}), 1);
  // 18 + 3 is the dizzy pattern, the one case where the two eyes get different signs.
  EXPECT_EQ(eyesAt({1, 3, 18}), 21);
  EXPECT_EQ(valueOf(*face, 2, "_Guruguru"), 1);
  EXPECT_EQ(valueOf(*face, 3, "_Guruguru"), -1);

  auto mouthAt = [&](Vec3 scale) {
    face->m_mouthControl->setLocalScale(scale);
    // Half a second in all, more than the 0.06 seconds at most before a new mouth is shown.
    for (int i = 0; i < 10; ++i) Loop::frame(0.05f);
    return valueOf(*face, 1, "_Pattern");
  };
  // With z at 0 the y size counts down: 5 - 2.
  EXPECT_EQ(mouthAt({1, 2, 0}), 3);
  // Rounds to 4, and 5 + 4 = 9. The 2.5 after it is no whole number, so the mouth stays.
  EXPECT_EQ(mouthAt({1, 0, 3.9995f}), 9);
  EXPECT_EQ(mouthAt({1, 0, 2.5f}), 9);

  // An expression goes before the motion, and leaves no blush.
  face->m_facialExpression = CatEyeController::照れ;
  // The motion still asks for half-shut eyes, but the row of the expression says 5.
  EXPECT_EQ(eyesAt({1, 2, 1}), 5);
  EXPECT_EQ(valueOf(*face, 1, "_CheekPattern"), 1);
  face->m_facialExpression = CatEyeController::通常;
  // The same size counts again as soon as the expression is gone.
  EXPECT_EQ(eyesAt({1, 2, 1}), 1);
  EXPECT_EQ(valueOf(*face, 1, "_CheekPattern"), 0);
}

TEST_F(SmallIdol, StaysInTheShowsLightWhenThatOfAGiftGoesOut) {
  auto figure = idol();
  auto face = figure.m_faceMeshList.at(0)->component<CatEyeController>();
  face->SetSoloLight(0.5f);
  face->SetSpotLight(1);
  // The brighter of 1 and 0.5 is added to 1.
  EXPECT_EQ(valueOf(*face, 0, "_RimScale"), 2);
  face->SetSpotLight(0);
  // The solo light was kept while it was outshone, so 1 + 0.5 remains.
  EXPECT_EQ(valueOf(*face, 0, "_RimScale"), 1.5f);
}

TEST_F(SmallIdol, KnowsWhatEachScreenAsksOfHer) {
  // The names come with and without folders and endings, and in mixed case. Each must lead to a
  // controller as it stands.
  for (std::string name :
       {"Single.controller", "PairA.controller", "pairb.controller", "SingleProp.controller",
        "Reaction.controller", "ctl_minilive_deck_A00_1.overrideController",
        "ctl_minidrama_deck_A00_5.overridecontroller", "ctl_deck_out",
        "Assets/DownloadAssets/AssetBundle/Controllers/SDCharacter/MG01/SA/ctl_mg01_sa_18.controller",
        "Data/Controllers/WaitingRoom/stand/Waitingroom_stand",
        "Data/Controllers/WaitingRoom/sit/Waitingroom_sitdown",
        "Data/Controllers/WaitingRoom/normal/Waitingroom_normal",
        "Data/Controllers/WaitingRoom/normal/Waitingroom_mild",
        "Data/Controllers/WaitingRoom/normal/Waitingroom_oraora",
        "Data/Controllers/WaitingRoom/normal/Waitingroom_energy", "ctl_mg01_cutin",
        "ctl_climax_reaction_01.overridecontroller", "ctl_ResultSDChara_07.overridecontroller"}) {
    auto controller = platform::AnimatorController::get(name);
    ASSERT_TRUE(controller) << name;
    // A state may have no motion, and the pattern stance_* is let through without a lookup. Any
    // other name must be a motion that exists.
    for (auto& state : controller->layer[0].state)
      EXPECT_TRUE(state.motion.empty() || state.motion == "stance_*" || platform::Motion::get(state.motion))
          << name << ": " << state.name << " has no motion " << state.motion;
    // A transition to a state that isn't there would go unnoticed until it was taken.
    for (auto& way : controller->layer[0].transition)
      EXPECT_TRUE(controller->layer[0].find(way.to)) << name << ": no state " << way.to;
  }

  // A lesson: she begins, trains, and is proud of it.
  auto figure = idol();
  auto animator = figure.m_Base->add<platform::Animator>();
  animator->setController("Single.controller");
  auto heard = Vexa::Common::Animation::EventReceiver::Of(animator);
  std::vector<int> told;
  // Collects the numbers in the order in which the animation tells them, so that repeats show up
  // as well.
  heard->onEvent = platform::Callback<int>::always([&](int number) { told.push_back(number); });
  // Runs frames of 0.05 seconds until the time is used up, then names the state she is in.
  auto after = [&](float seconds) {
    for (; seconds > 0; seconds -= 0.05f) Loop::frame(0.05f);
    return animator->current().name;
  };
  EXPECT_EQ(after(0.1f), "ready");
  // Taken before the start, as the height the waving hand is compared with.
  Vec3 resting = figure.m_Scale->descendant("j_hand_l")->position();
  animator->setInteger("type", 1);
  animator->setTrigger("start");
  EXPECT_EQ(after(0.8f), "start_1");
  EXPECT_GT(figure.m_Scale->descendant("j_hand_l")->position().y, resting.y + 0.2f);  // waves
  animator->setInteger("lesson", 3);
  // The lesson is already chosen, but the opening has to play to its end first.
  EXPECT_EQ(after(0.5f), "start_1");  // first things first
  EXPECT_EQ(after(1.5f), "dance");
  // Both events have come by now, once each and in this order. The same check after the dance
  // shows that no more followed.
  EXPECT_THAT(told, ElementsAre(1, 100));
  while (animator->current().name == "dance") Loop::frame(0.05f);
  EXPECT_EQ(after(0.1f), "done");
  EXPECT_EQ(after(3), "proud");
  EXPECT_THAT(told, ElementsAre(1, 100));

  // The waiting room looks for names and tags.
  animator->setController("Data/Controllers/WaitingRoom/normal/Waitingroom_mild");
  animator->setBool("isStand", true);
  animator->setInteger("stateId", 1);
  EXPECT_EQ(after(0.2f), "walk");
  animator->setInteger("stateId", 3);
  animator->setTrigger("OnAppeal");
  after(0.2f);
  EXPECT_TRUE(animator->current().isTag("AppealMotion_01"));
  float furthest = 0;
  // Frames of 0.33 seconds are coarse enough to jump past the end of a motion. The state must
  // still be seen at 1 or more before she leaves it.
  while (animator->current().isTag("AppealMotion_01") && furthest < 1)
    Loop::frame(0.33f), furthest = std::max(furthest, animator->current().normalizedTime);
  EXPECT_GE(furthest, 1);  // whoever waits for the end sees it, however long a frame is
  EXPECT_EQ(after(0.4f), "stand");
}

TEST_F(SmallIdol, BlinksOnlyWithOpenEyes) {
  // A fixed seed makes the chance of each blink the same in every run.
  platform::Random::seed(1);
  auto figure = idol();
  auto face = figure.m_faceMeshList.at(0)->component<CatEyeController>();
  auto shutFrames = [&] {
    int shut = 0;
    // 600 frames of a thirtieth are 20 seconds. Frames that show pattern 2, the shut eye, are
    // counted.
    for (int i = 0; i < 600; ++i) Loop::frame(1 / 30.f), shut += valueOf(*face, 2, "_Pattern") == 2;
    return shut;
  };
  int shut = shutFrames();
  EXPECT_GT(shut, 2);
  // Shut for less than a tenth of the frames, so she blinks but doesn't doze.
  EXPECT_LT(shut, 60);
  face->m_facialExpression = CatEyeController::ニコ;
  // Two long frames help a blink under way past its shut step, as DoMabataki takes at most one
  // step per frame. After that the expression, whose row forbids blinking, lets no new one begin.
  Loop::frame(1);
  Loop::frame(1);
  EXPECT_EQ(shutFrames(), 0);
}

TEST_F(SmallIdol, DownwardTextKeepsWhatStandsUpright) {
  platform::Look::read();
  auto node = Node::create("text");
  node->add<platform::Rect>()->setSizeDelta({300, 40});
  auto text = node->add<platform::Text>();
  text->setText("あー");
  auto before = text->mesh().vertices;
  auto turned = node->add<VexaRotateText>();
  turned->NonRotatableCharacters = "ー";
  // Moves this character by 5 across and 2 up: the pair is given in the opposite order to x and y.
  turned->ShiftCharcterDataList = {{"ー", {2, 5}}};
  turned->refresh();
  auto after = text->mesh().vertices;
  // Six vertices for each of the two characters, so index 6 is the first of the second one.
  ASSERT_EQ(after.size(), 12u);
  EXPECT_NEAR(glm::distance(after[0].place, before[1].place), 0, 6);  // a quarter turn
  EXPECT_EQ(after[6].place, before[6].place + Vec3(5, 2, 0));
}

TEST_F(SmallIdol, PhotosAreFramedByTheirFaces) {
  // Each of these files holds its own name.
  Vexa::OfferedFiles files;
  const std::string kPhoto = "0.4,0.2,0.2,0.25", kPlain = "plain";
  for (auto& name : {kPhoto + ".txt", kPhoto + ".png", kPlain + ".png"})
    files.offer(name, "AssetBundle", "card_img");
  files.open(Node::create("boot"));

  std::vector<bool> found;
  // The middle file was never offered. Its place in the result must stay, but empty, so that the
  // pictures still match the names asked for.
  Vexa::MGCommonLoad<platform::Texture>(
      {kPlain + ".png", "nowhere.png", kPhoto + ".png"}, {},
      platform::Callback<const std::vector<std::shared_ptr<platform::Texture>>&>::always([&](auto& pictures) {
        for (auto& picture : pictures) found.push_back(bool(picture));
      }));
  auto node = Node::create("photo");
  node->add<platform::Rect>();
  node->add<platform::RawImage>();
  auto photo = node->add<VexaFaceDetector>();
  photo->DoIt(kPhoto);
  // Loading takes an unknown number of frames; the limit of 60 keeps a failure from hanging the
  // test.
  for (int i = 0; i < 60 && !photo->IsLoadEnd(); ++i) files.frames(1);
  ASSERT_TRUE(photo->IsLoadEnd());
  EXPECT_NEAR(node->localScale().x, 1.179f, 0.001f);
  EXPECT_NEAR(node->rect()->pivotPoint().y, 0.675f, 0.001f);
  EXPECT_THAT(found, ElementsAre(true, false, true));

  // No text file was offered for this photo, and the loading must come to an end all the same.
  photo->DoIt(kPlain);  // nobody has said where her face is
  for (int i = 0; i < 60 && !photo->IsLoadEnd(); ++i) files.frames(1);
  EXPECT_TRUE(photo->IsLoadEnd());
}

}  // namespace
