/*
 * Tests the list of styles and the page where one of them rises, with prepared replies in place of
 * the server. Callbacks write words into told, and heard returns these and empties it, so a check
 * sees only what came since the last one. The first test goes through the list in both its types,
 * the second gives a style to the material page and has its rise refused. After a request wait
 * runs some frames, as the list fills itself only when its reply has come.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/http/define.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/data/testing/replies.h"
#include "game/styling/growth/enhance_view.h"
#include "game/styling/growth/material_view.h"
#include "game/styling/info/info_window.h"

namespace Vexa::Scenes::Styling::Enhance {
namespace {

using platform::Callback;
using platform::Node;
using Type = ListTypes::Type;

class StyleGrowthTest : public QRVFW::uGUI::ScreenTest {
 protected:
  StyleGrowthTest() {
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
    // Style 11 raises three limits at level 3 and one at level 4. The second test expects three
    // names, those for the level that the style has now.
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"浜名 汐音"}],
      "CharacterStyle":[
        {"id":11,"level":3,"type":1,"character_id":1,"name":"ケープ","coin":500,"para2_max_up":15,"para5_max_up":10,"para6_max_up":5},
        {"id":11,"level":4,"type":1,"character_id":1,"name":"ケープ","para2_max_up":20},
        {"id":12,"level":5,"type":2,"character_id":1,"name":"音叉"}]})");
  }
  template <class View>
  platform::Ref<View> make(const std::string& name) {
    return QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Styling/UI/" + name);
  }
  static void wait() {
    for (int i = 0; i < 20; ++i) {
      platform::Outside::waitForWork(0.1);
      frames(1);
    }
  }
  Callback<> goesBack() {
    return Callback<>::always([this] { told += "back "; });
  }
  CallChangeScene goesTo() {
    return CallChangeScene::always(
        [this](SceneState page) { told += "to" + std::to_string(static_cast<int>(page)) + " "; });
  }
  std::string heard() { return std::exchange(told, ""); }

  platform::Ref<Node> boot = Node::create("boot");
  std::string told;
};

TEST_F(StyleGrowthTest, ShelvesHoldWhatCanRiseOrBeLookedAt) {
  Replies server(boot);
  std::string styles =
      R"({"id":11,"level":3,"type":1,"chara_id":1},{"id":12,"level":5,"type":2,"chara_id":1,"lv_max":true},{"id":13,"type":3})";
  // Eight styles are sent. Style 11 and six times 12 make the seven pictures expected below; 13,
  // which has no master data here, isn't among them.
  for (int i = 0; i < 5; ++i) styles += R"(,{"id":12,"level":5,"type":2,"chara_id":1,"lv_max":true})";
  server.says("StyleMerge.do",
              R"("style_list":[)" + styles + R"(],"badge_list":[{"chara_id":1,"style_id":11}])");
  auto view = make<EnhanceView>("styles");
  view->Init(goesBack(), goesTo(), SetEnhanceData::always([&](const MaterialData& style, bool isFromEquip) {
               told += std::to_string(style.style->id) + (isFromEquip ? " from equip " : " ");
             }));
  auto data = std::make_shared<UI::ViewData>();
  auto shown = [&] {
    auto places = view->node().componentsBelow<ButtonLongPress>();
    auto isMarked = [](auto& mark) { return mark->node().activeInTree(); };
    return std::tuple(
        view->node().componentsBelow<ListLine>().size(), view->node().componentsBelow<StyleIcon>().size(),
        std::ranges::count_if(view->node().componentsBelow<Common::UI::Badge::View>(), isMarked));
  };
  // On the style and on the tab is a mark.
  view->Setup(Type::Enhance, data);
  wait();
  EXPECT_EQ(shown(), std::tuple(2u, 7u, 2));
  auto tap = [&](int place) { view->node().componentsBelow<ButtonLongPress>()[place]->onClick(); };
  tap(1);  // can't rise any more
  EXPECT_EQ(heard(), "");
  tap(0);
  // OnButton first hands over the style, with false for the equip page, and then changes the page.
  // 5 is the number of SceneState::Material.
  EXPECT_EQ(heard(), "11 to5 ");

  // Setup ignores a new type until Clear has run.
  view->Clear();
  view->Setup(Type::List, data);
  wait();
  EXPECT_EQ(shown(), std::tuple(2u, 7u, 0));
  // The style that couldn't be chosen for a rise can still be looked at, and no callback runs for
  // it.
  tap(1);
  EXPECT_EQ(heard(), "");
  EXPECT_TRUE(QRVFW::uGUI::Manager::Root()->componentBelow<UI::EquipInfoDialog>());
}

TEST_F(StyleGrowthTest, AStyleRisesOnceAndARefusalShowsWhatIsThere) {
  Replies server(boot);
  SvCharaStyle style;
  style.id = 11, style.level = 3, style.chara_id = 1, style.lv_up = true;
  auto view = make<MaterialView>("material");
  view->Init(goesBack(), goesTo(),
             Callback<const MaterialData&, SceneState>::always([&](auto&, SceneState next) {
               told += "then" + std::to_string(static_cast<int>(next)) + " ";
             }));
  view->SetEnhanceData(MaterialData(std::make_shared<SvCharaStyle>(style)), true);
  view->Setup();
  frames(1);
  auto table = view->node().find("page/place/table");
  EXPECT_EQ(textAt(*table, "pattern/what/txt"), "身体能力とアピール力と教養\nのLv上限がUP！");
  EXPECT_TRUE(table->find("pattern/what/2")->active());

  auto enhance = table->find("cost/enhance")->componentBelow<platform::Button>();
  server.refuses("StyleMergeExec.do", QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT + 1);
  // After the refusal this is the list to be read, in which style 11 is still at level 3 but lv_up
  // is false.
  server.says("StyleMerge.do", R"("style_list":[{"id":11,"level":3,"chara_id":1,"lv_up":false}])");
  enhance->click();
  // The first click locks the button, so only one request goes out.
  enhance->click();
  EXPECT_FALSE(enhance->interactable());
  wait();
  EXPECT_EQ(server.asked("StyleMergeExec.do"), 1);
  // The third callback has run once, and neither the way back nor a change of page was taken.
  EXPECT_EQ(heard(), "then3 ");
  EXPECT_FALSE(enhance->interactable());  // the server says that something is missing
}

}  // namespace
}  // namespace Vexa::Scenes::Styling::Enhance
