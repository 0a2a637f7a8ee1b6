/*
 * Checks the motions and camera offsets that belong to each idol, then a Portrait on a node whose
 * model can't be loaded. The second test runs frames after each request, so that its failure
 * arrives before the next one.
 */
#include "game/idols/portrait.h"

#include <set>

#include "framework/ui/testing/screen_test.h"

namespace Vexa::Scenes::IdolInfo::UI {
namespace {

class PortraitTest : public QRVFW::uGUI::ScreenTest {};

TEST_F(PortraitTest, EachIdolHasWaysOfHerOwn) {
  std::set<std::string> idols;
  for (int idol = 1; idol <= 18; ++idol) {
    std::string all;
    std::set<std::string> cues;
    for (auto& motion : Portrait::GetMotions(idol)) {
      EXPECT_TRUE(motion.pose >= 1 && motion.pose <= 4 && motion.anim >= 0 && motion.anim <= 11) << idol;
      all += std::to_string(motion.pose) + "/" + std::to_string(motion.anim) + " ";
      cues.insert(motion.voice);
    }
    // The set drops duplicates, so seven means that no two motions share a cue.
    EXPECT_EQ(cues.size(), 7u);
    // The key lists pose and expression in order, such as "1/0 2/3 "; a repeated sequence isn't
    // inserted and fails here.
    EXPECT_TRUE(idols.insert(all).second) << idol << " moves like another one";
  }
  EXPECT_EQ(Portrait::GetMotions(18)[0].voice, "general_greeting_e2_0001");
  EXPECT_FLOAT_EQ(Portrait::GetOffsetCamera(9).y, -0.88f);
  EXPECT_EQ(Portrait::GetOffsetCamera(19), platform::Vec2(0));
}

// On this device there is no model at all.
TEST_F(PortraitTest, WhoCannotBeHadIsAskedForAgain) {
  auto node = platform::Node::create("idol");
  node->add<platform::RawImage>();
  auto portrait = node->add<Portrait>();
  portrait->SetIdolVisual(3);
  EXPECT_TRUE(portrait->isChanging());
  frames(5);
  for (auto change : {&Portrait::ChangeCostume, &Portrait::L2dMoveAction}) {
    EXPECT_FALSE(portrait->isChanging());
    (portrait.get()->*change)();
    EXPECT_TRUE(portrait->isChanging());
    frames(20);
  }
  EXPECT_FALSE(portrait->isChanging());
  // Neither failed change counts: costume and motion are still the first.
  EXPECT_EQ(std::pair(portrait->costumeId(), portrait->motion()), std::pair(1, 0));
  EXPECT_FALSE(platform::Node::any("Live2DStandalone"));
}

}  // namespace
}  // namespace Vexa::Scenes::IdolInfo::UI
