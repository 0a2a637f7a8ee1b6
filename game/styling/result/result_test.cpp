/*
 * Checks the page that follows a style's growth. The fixture holds an idol whose second style is
 * at level 1; the test hands that style to the view, raises the idol's level as a reply would, and
 * reads the rows. It also follows the way out through the OK button and the footer, which is away
 * while the page is shown.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/chara_data.h"
#include "game/data/testing/master_data.h"
#include "game/styling/result/result_view.h"
#include "game/ui/screen/footer.h"

namespace Vexa::Scenes::Styling::Enhance {
namespace {

using Common::UI::Footer::Manager;
using testing::ElementsAre;

class StyleResultTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The view is a member and so is made before this body runs: it has to bear being created
  // without master data or an idol, and gets its callback only at the end.
  StyleResultTest() {
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"浜名 汐音"}],
      "CharacterStyle":[{"id":12,"level":1,"type":2,"character_id":1,"name":"音叉","para2_max_up":5,"para4_max_up":6},
                        {"id":12,"level":2,"type":2,"character_id":1,"name":"音叉","para2_max_up":10,"para4_max_up":12}]})");
    platform::Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    hold(1);
    Manager::Create(Manager::NowTab::Style);
    view->Init({view.get(), [this](SceneState page) { pages.push_back(page); }});
  }
  // The idol's second style has that level.
  static void hold(int level) {
    using namespace ::HttpRequest::Chara;
    // Builds the idol anew each time and hands her over as an update, the way the level changes
    // between SetStyleData and Setup.
    auto idol = std::make_shared<SvChara>();
    idol->id = 1;
    idol->style = std::make_shared<SvStyleInfo>();
    idol->style->style2 = std::make_shared<SvEquipInfo>();
    idol->style->style2->id = 12, idol->style->style2->level = level;
    CharaData::update(platform::Shared<SvChara>(idol));
  }
  static MaterialData style(int id) {
    auto style = std::make_shared<SvCharaStyle>();
    // Always level 1, the one before the growth. The id decides whether master data and the idol
    // know the style.
    style->id = id, style->level = 1, style->chara_id = 1;
    return MaterialData(style);
  }
  std::vector<std::string> rows() const {
    std::vector<std::string> rows;
    // Joins name, before and after without a gap, so one string such as "演技力+6+12" checks a whole
    // row.
    for (auto& row : view->node().componentsBelow<ParamUpItem>())
      rows.push_back(textAt(row->node(), "name") + textAt(row->node(), "before/txt") +
                     textAt(row->node(), "after/txt"));
    return rows;
  }

  std::vector<SceneState> pages;
  platform::Ref<ResultView> view =
      QRVFW::uGUI::Manager::Create<ResultView>("Prefabs/Scenes/Styling/UI/result");
};

TEST_F(StyleResultTest, TellsWhatHasGrownAndLeadsBack) {
  // The style comes in while the idol still has level 1. The new values can be known only after
  // the update, so Setup follows it.
  view->SetStyleData(style(12), SceneState::Equip);
  hold(2);  // the reply
  view->Setup();
  // A second Setup must replace the rows: two are expected below, not four.
  view->Setup();
  frames(1);
  EXPECT_THAT(rows(), ElementsAre("身体能力+5+10", "演技力+6+12"));
  EXPECT_EQ(textAt(view->node(), "page/banner/cut_in/anim_root/base_cut_in/txt_desc_02"), "浜名 汐音　音叉");
  EXPECT_FALSE(Manager::GetView());
  press("OK");
  // The second press must not lead on again, so only one page is noted.
  press("OK");
  EXPECT_THAT(pages, ElementsAre(SceneState::Equip));
  view->Clear();
  frames(1);
  EXPECT_TRUE(Manager::GetView());
  EXPECT_FALSE(view->node().find("page")->active());

  // Nobody has it: there is a way on all the same.
  view->SetStyleData(style(99), SceneState::Enhance);
  // Style 99 is neither in the master data nor with the idol. There are no rows, but OK still
  // leads to the page that was given.
  view->Setup();
  EXPECT_TRUE(rows().empty());
  press("OK");
  EXPECT_THAT(pages, ElementsAre(SceneState::Equip, SceneState::Enhance));
}

}  // namespace
}  // namespace Vexa::Scenes::Styling::Enhance
