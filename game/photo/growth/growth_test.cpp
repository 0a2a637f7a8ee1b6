/*
 * Tests the shared growth code with a small scene and view of its own. The first test follows a
 * request through success and two kinds of refusal, with `steps` noting which hooks ran. The
 * second drives the view's pieces in the order of a real screen: effect, taps, panel, banner,
 * rows, photo and button.
 */
#include <gmock/gmock.h>

#include "framework/core/mode.h"
#include "framework/core/time.h"
#include "framework/http/define.h"
#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/api/player/card.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/data/testing/replies.h"
#include "game/photo/growth/growth_scene.h"
#include "game/photo/growth/growth_view.h"
#include "game/ui/screen/head_title.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Polish {
namespace {

using Reply = ::HttpRequest::Card::CardEvoExecResponse;
// Shared by all tests in the file, so the fixture empties it before each one.
std::string steps;  // what happened

}  // namespace

// A screen on which photos get a shine, from the pieces that growth screens have.
struct Scene final : PhotoGrowth::GrowthScene {
  // `guide` stays 0, as this scene never calls `showGuide`.
  Scene()
      : GrowthScene({.group = "Polish", .title = "みがく", .choose = "どれ", .cost = "いくら", .help = 1}) {}
  // The bars bring the title bar whose back button the test clicks.
  void begin() override { showBars(), steps += "begin "; }
  void goBack() override { steps += "back "; }
  void showCost() override { steps += "cost "; }
  void polish() {
    grow<::HttpRequest::Card::CardEvoExecRequest>(
        {this, [](const Reply& reply) { steps += "grown" + std::to_string(reply.old_evo) + " "; }}, 4);
  }
};

struct View final : PhotoGrowth::GrowthView {
  FIELDS_AFTER(GrowthView, rows, place)
  platform::Ref<PhotoGrowth::ParameterRows> rows;
  platform::Ref<platform::Node> place;
  using GrowthView::endEffect, GrowthView::playEffect, GrowthView::putButton, GrowthView::putPhoto,
      GrowthView::showBanner, GrowthView::showPanel;
};

}  // namespace Vexa::Scenes::Polish
KNOWN(Vexa::Scenes::Polish::Scene)
KNOWN(Vexa::Scenes::Polish::View)

namespace Vexa::Scenes::PhotoGrowth {
namespace {

using platform::Node;
using platform::Ref;
using QRVFW::Scene::Manager;

class GrowthTest : public QRVFW::uGUI::ScreenTest {
 protected:
  GrowthTest() {
    Polish::steps.clear();
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
  }
  // Reading empties it, so each check sees only what has happened since the one before.
  static std::string heard() { return std::exchange(Polish::steps, ""); }
  // Each round gives work outside the frames up to half a second and then runs one frame, so that
  // a reply can come in and be handled.
  static void wait(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(0.5);
      frames(1);
    }
  }
  Ref<Node> boot = Node::create("boot");
};

TEST_F(GrowthTest, APhotoGrowsOnceAndARefusalLeadsToTheCosts) {
  Replies server(boot);
  boot->add<Manager>();
  Manager::Initialize("Vexa.Scenes");
  Manager::BootScene("Polish");
  wait(20);
  EXPECT_EQ(heard(), "begin ");
  auto* scene = static_cast<Polish::Scene*>(Manager::CurrentScene().get());
  // Clicks the real button, so the press passes the check in `GrowthScene::title` before it can
  // reach `goBack`.
  auto goBack = [] {
    Node::any("UI")
        ->componentBelow<Common::UI::HeadTitle::View>()
        ->node()
        .find("bar/line/back")
        ->component<platform::Button>()
        ->click();
  };

  server.says("CardEvoExec.do", R"("old_evo":2)");
  scene->polish();
  // Comes while the first request is out: `grow` returns at once, and the count below stays at 1.
  scene->polish();
  goBack();
  EXPECT_EQ(heard(), "");
  wait(20);
  EXPECT_EQ(heard(), "grown2 ");
  EXPECT_EQ(server.asked("CardEvoExec.do"), 1);
  // The same press as before now gets through, because the reply has cleared `isGrowing_`.
  goBack();
  EXPECT_EQ(heard(), "back ");

  server.refuses("CardEvoExec.do", QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT);
  scene->polish();
  wait(30);
  EXPECT_EQ(heard(), "");  // before the player has read why
  press("OK");
  wait(20);
  EXPECT_EQ(heard(), "cost ");
  // Stands for any code other than missing items: the costs come back with no "OK" to press.
  server.refuses("CardEvoExec.do", QRVFW::Server::ResCode::GACHA_FINISH);
  scene->polish();
  wait(20);
  EXPECT_EQ(heard(), "cost ");
}

TEST_F(GrowthTest, ItsPiecesTakeTurns) {
  // The rates count in thousandths: parameter 2 is 80 at level 1, and 80 * 1500 / 1000 = 120 at
  // level 9. There is no parameter 3, so its row has to stay hidden.
  addMasterData(R"({"Card":[{"id":4,"name":"一番火","rarity":3,"group_id":1,"param":[0,40,80]}],
    "CardLv":[{"rarity":3,"lv":1,"rate":1000},{"rarity":3,"lv":9,"rate":1500}],
    "CharacterGroup":[{"id":1,"name":"燈吾","list":[1]}]})");
  auto record = std::make_shared<CardData::SvCard>();
  record->base_id = 4, record->lv = 1;
  auto photo = CardData::create(record);
  Ref<Polish::View> view;
  // Owns the tree that `view` points into, so it has to last as long as the test uses the view.
  std::shared_ptr<Node> screen;
  platform::Templates::read("polish", R"(
    <node name="polish"><Canvas/>
      <Vexa.Scenes.Polish.View rows="b/rows" place="b/place" bannerPlace="." bannerItem="template:Prefabs/Scenes/PhotoStrengthen/UI/result_banner" effectTemplate="effect"><panels><item>a</item><item>b</item></panels></Vexa.Scenes.Polish.View>
      <node name="a"/>
      <node name="b"><use template="Prefabs/Scenes/PhotoStrengthen/UI/parameter_rows" name="rows"/><node name="place"/></node>
      <node name="effect" active="false"><Animator/></node>
    </node>)",
                            [&](std::shared_ptr<Node> made) { screen = made; });
  view = QRVFW::uGUI::Manager::Create<Polish::View>(Ref<Node>(screen.get()));
  Node& node = view->node();

  int taps = 0;
  auto effect = view->playEffect({{0.1f, Vexa::Sound::SE::SE_00_0020}}, 1, {view.get(), [&] { ++taps; }});
  // `playEffect` hides both panels, whichever was showing.
  EXPECT_FALSE(node.find("a")->active() || node.find("b")->active());
  auto tap = [] {
    platform::InputFeed::tap({300, 300});
    frames(3);
  };
  frames(10);
  // Too early: the mask that takes taps is made after one second. Of the two later taps only one
  // may count.
  tap();
  frames(30);
  EXPECT_EQ(taps, 0);
  tap();
  tap();
  EXPECT_EQ(taps, 1);

  // The panel comes before the banner, since `showPanel` takes a standing banner away.
  view->showPanel(1);
  view->endEffect();
  view->showBanner("結果", *photo);
  view->rows->Show(photo->getParamByLv(1), photo->getParamByLv(9));
  view->rows->CountUp();
  auto now = [&] { return textAt(node, "b/rows/2/next"); };
  EXPECT_EQ(now(), "80");
  frames(60);
  EXPECT_EQ(now(), "120");
  EXPECT_FALSE(node.find("b/rows/3")->active());
  // The 60 frames above also cover the second that `endEffect` leaves for the way out, after which
  // the reference is empty.
  EXPECT_FALSE(effect);

  // Asks for the bloomed picture of a photo that hasn't bloomed. The flowers must show while the
  // player's own record stays at 0.
  auto picture = view->putPhoto(view->place, photo, 1);
  EXPECT_TRUE(picture->node().find("flowers")->active());
  EXPECT_EQ(photo->data->evo, 0);
  // Put in the same place, so the picture has to go, and with no action the button can't be
  // pressed.
  Polish::View::putButton(view->place, "みがく", {});
  frames(2);
  EXPECT_FALSE(picture);
  EXPECT_FALSE(view->place->componentBelow<platform::Button>()->interactable());
}

}  // namespace
}  // namespace Vexa::Scenes::PhotoGrowth
