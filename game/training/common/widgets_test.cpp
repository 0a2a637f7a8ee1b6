/*
 * Tests the mini-game cell, the scaffold that joins scene, control and model, and the conversion
 * of server values. The cell is built from its real template and read back through its nodes. The
 * scaffold is run by hand through the calls a scene gets, from creation to destruction, with a
 * control that writes down those it receives.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/training/common/idol_info_cell.h"
#include "game/training/common/scene_base.h"
#include "game/training/common/server_values.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Training {
namespace {

using Gauge = Drama::Lesson::GoalParam::View;
using UiManager = QRVFW::uGUI::Manager;

class TrainingWidgetsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  TrainingWidgetsTest() {
    // One mini-game serves both chapters, so any difference between them comes from the tab: 7 is
    // in tab 1 and 8 in tab 2.
    addMasterData(R"({"Minigame":[{"id":101,"type":1,"diff":3,"name":"潮風メトロノーム","plus_param":4}],
                      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true,false]}],
                      "Chapter":[{"id":7,"tab":1},{"id":8,"tab":2}]})");
  }
  static Gauge::Border border(const std::string& json) {
    return QRVFW::Common::Json::readRecord<::HttpRequest::Adv::SvAdvMinigameBorder>(json);
  }
  platform::Ref<platform::Node> root = platform::Node::create("widgets", UiManager::Root());
};

TEST_F(TrainingWidgetsTest, MiniGameOfAChapterOrTheLackOfIt) {
  root->add<platform::Rect>();
  auto node = platform::Templates::create("Prefabs/UI/Adv/ui_cell_idol_info", root);
  auto cell = node->component<UI_cell_idol_info>();
  auto stars = [&] {
    return node->find("info/hard")->componentsBelow<MiniGame::MGMusicSelect::DifficultyStar>(true).size();
  };

  cell->setGoalParam(7, border(R"({"minigame_id":101,"border_s":100})"), true);
  EXPECT_EQ(textAt(*node, "info/title"), "潮風メトロノーム");
  EXPECT_EQ(textAt(*node, "info/hard/txt"), "難しさ");
  EXPECT_EQ(stars(), 5u);
  // The same cell is filled a second time. Four stars, not nine, show that those of the first call
  // were removed.
  cell->setGoalParam(8, border(R"({"minigame_id":101,"border_s":100})"), true);
  EXPECT_EQ(textAt(*node, "info/hard/txt"), "期待度");
  EXPECT_EQ(stars(), 4u);

  // 5 is the highest rank there is. 6 and 0 lie just outside the range and hide the icon.
  for (auto [rank, shown] : {std::pair{5, true}, {6, false}, {0, false}}) {
    cell->SetHighRank(rank);
    EXPECT_EQ(node->find("info/rank")->active(), shown) << rank;
  }
  // An empty border switches the cell over, even though it showed a mini-game before.
  cell->setGoalParam(7, {}, true);
  EXPECT_FALSE(node->find("info")->active());
  EXPECT_TRUE(node->find("none")->active());
}

// ---------------------------------------------------------------- the scaffold of the screens

struct Given {
  int number = 0;
};
// Has both scene_ and model_, the members SceneOf looks for at compile time and fills in. It has
// no result_, which must compile as well.
class TestControl final : public Scene::ControlBase {
 public:
  platform::Ref<QRVFW::Scene::Base> scene_;
  std::shared_ptr<Given> model_;
  // Static, because the control is gone by the time the test reads it.
  static inline std::string calls;

  void OnInit() override { calls += "init "; }
  void OnStart() override { calls += "start " + std::to_string(model_->number) + " "; }
  void OnOverrideDestroy() override {
    calls += "destroy";
    ControlBase::OnOverrideDestroy();
  }
};
class TestScene final : public Scene::SceneOf<TestControl, Given> {
 public:
  void give(int number) { model_->number = number; }
};

TEST_F(TrainingWidgetsTest, ScaffoldJoinsItsPartsAndRemovesThem) {
  TestScene scene;
  // OnDestroyScene() clears the UI group named by this ID's text, so the scene needs one before it
  // is destroyed.
  scene.sceneId = std::make_shared<QRVFW::Scene::SceneID>("Test", nullptr);
  scene.OnCreateScene("Vexa.Scenes", "Test", root);
  // Given after the control was made, and still seen by it, since scene and control share one
  // model. That is where the 3 in "start 3" comes from.
  scene.give(3);
  auto control = root->find("Test")->component<TestControl>();
  // SceneOf converts itself to the type that scene_ is declared with, here the framework's base
  // class.
  EXPECT_EQ(control->scene_.get(), &scene);
  scene.OnInitScene();
  scene.OnStartScene();
  scene.OnStartControl();
  EXPECT_TRUE(scene.enableBack);
  // Belongs to the group "Test", the same text as the scene's ID, and so must vanish with the
  // scene.
  UiManager::Create("Prefabs/UI/Common/ui_icon_new", {.group = "Test"});
  scene.OnDestroyScene();
  // OnStartControl() leaves no trace here, as TestControl doesn't override StartControl().
  EXPECT_EQ(TestControl::calls, "init start 3 destroy");
  // The control's node and the icon of the group are both gone, although the test removed neither
  // itself.
  EXPECT_FALSE(root->find("Test"));
  EXPECT_FALSE(UiManager::Root()->descendant("ui_icon_new"));
}

TEST(ServerValuesTest, ColoursAndPairs) {
  auto color = SvParam2Obj::GetColor({255, 128, 0, 255});
  // 128 of 255 is a little over a half, and a full 255 comes out as exactly 1.
  EXPECT_FLOAT_EQ(color.g, 128 / 255.f);
  EXPECT_FLOAT_EQ(color.a, 1);
  EXPECT_TRUE(SvParam2Obj::GetDict({}).empty());
}

}  // namespace
}  // namespace Vexa::Scenes::Training
