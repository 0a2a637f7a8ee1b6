/*
 * Tests the two mini-game debug tools on a real screen. The first test builds a game by hand,
 * opens its window by pressing buttons and compares the texts that are shown. The second hands
 * typed times to the camera test and compares how far the camera and an idol have got.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/chara/sd_character.h"
#include "game/data/testing/master_data.h"
#include "game/debug/minigame/debug_window.h"
#include "game/debug/minigame/test_scene.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame {

class MiniGameDebugTest : public QRVFW::uGUI::ScreenTest {
 protected:
  using Node = platform::Node;
  static std::vector<std::string> shown() {
    std::vector<std::string> texts;
    for (auto& text : QRVFW::uGUI::Manager::Root()->componentsBelow<platform::Text>())
      texts.push_back(text->text());
    return texts;
  }
  // Exactly once: a text that is missing fails, and so does one that is written twice.
  static bool shows(const std::string& text) { return std::ranges::count(shown(), text) == 1; }
};

TEST_F(MiniGameDebugTest, TheWindowTellsHowTheIdolsBeganAndWhatTheyCan) {
  addMasterData(R"({
    "Minigame":[{"id":7,"type":1,"plus_param":4}],
    "Character":[{"id":3,"name":"浜名 汐音"}],
    "CharacterSkill":[{"id":9,"name":"潮風","text":"上がる","fire_target":2,"fire_rate":40},
                      {"id":10,"name":"波音","fire_rate":5}]})");
  MGDebug::MGDebugWindow::Create();
  EXPECT_TRUE(shown().empty()) << "there is no game";

  auto game = Node::create("game")->add<Common::MGGameMain>();
  game->GameType = 1;
  game->mBaseData = Context::data().basedata()->GetMinigameBase(7);
  game->DebugCharaDataList.push_back({.firstCondition = 4,
                                      .firstPassion = 82,
                                      .paramMainAry = {11, 12, 13},
                                      .charaData_ = {.charId = 3, .subBaseScore = 14}});
  for (int skill : {9, 10}) game->SetSkillList.push_back(std::make_shared<Common::MGSkillData>(skill, 2, 1));
  // Just skill 10 has fired, which is how the two tabs are told apart below.
  game->ActivateSkillList = {game->SetSkillList[1]};
  // The second call must find the window that is already there; the single text "Debug" below
  // proves that, and that the panel starts hidden.
  for (int i = 0; i < 2; ++i) MGDebug::MGDebugWindow::Create();
  frames(2);
  EXPECT_EQ(shown(), std::vector<std::string>{"Debug"});

  press("Debug");
  frames(2);
  // The page has already been filled by its own start(); a second filling would make each text
  // appear twice and fail shows().
  QRVFW::uGUI::Manager::Root()->componentsBelow<MGDebug::MGDebugParameter>().at(0)->SetUpAllParam();
  for (const char* text : {"Close", "【浜名 汐音】", "　初期調子　　　　　：最高", "　初期パッション　　：82",
                           "　サブ（演技力）　　：14"})
    EXPECT_TRUE(shows(text)) << text;

  press("スキル");
  frames(2);
  EXPECT_TRUE(shows("スキル名：潮風") && shows("スキル名：波音") && shows("発動率：40%"));
  EXPECT_FALSE(shows("【浜名 汐音】"));
  press("発動済み");
  frames(2);
  EXPECT_TRUE(shows("スキル名：波音"));
  EXPECT_FALSE(shows("スキル名：潮風"));
}

TEST_F(MiniGameDebugTest, CameraAndIdolsJumpToTheSameSecond) {
  auto stage = platform::Templates::create("Prefabs/Scenes/MiniGame/MGTest/CameraTest");
  auto idol = Node::create("idol", stage)->add<Vexa::Common::SDCharacter>();
  idol->mAnimator = idol->node().add<platform::Animator>();
  idol->mAnimator->setController("MiniGame/camera_test");
  stage->component<Common::MGCameraManager>()->SetCharcterList({idol});
  auto test = stage->component<MGTest::CameraTestMain>();
  frames(30);
  // Text that is no number, a negative one and "nan" all lead to second 0. Since 2.5 comes first,
  // the next entry has to jump back.
  for (auto [typed, second] : {std::pair{"2.5", 2.5f}, {"abc", 0.f}, {"-3", 0.f}, {"nan", 0.f}}) {
    test->TimeChange(typed);
    for (auto& animator : {test->mCameraAnim, idol->mAnimator}) {
      auto state = animator->current();
      // normalizedTime counts in lengths of the clip, so the product is in seconds.
      EXPECT_NEAR(state.normalizedTime * state.length, second, 0.01f) << typed;
    }
    frames(1);
  }
}

}  // namespace Vexa::Scenes::MiniGame
