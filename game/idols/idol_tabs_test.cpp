/*
 * Makes a status row for each of three parameters of one idol and checks its gauge, its missing
 * experience and the word before that. The row is built from its prefab, so the node paths below
 * have to match it.
 */
#include "game/idols/idol_tabs.h"

#include <gtest/gtest.h>

#include "framework/ui/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/api/records/chara.h"
#include "game/data/testing/master_data.h"

namespace Vexa::Scenes::IdolInfo::UI {
namespace {

class ParameterTest : public QRVFW::uGUI::ScreenTest {};

// A parameter tells its level, and what is missing to the next.
TEST_F(ParameterTest, ShowsHowFarItIsToTheNextLevel) {
  // The first has 30 of 120, so a quarter is filled and 90 are missing. The second has a max_exp
  // of 0, which must not be divided by. The third is at level 12, the highest, and shows a full
  // gauge in spite of 0 experience.
  struct {
    int lv, exp, max_exp;
    float fill;
    const char* missing;
  } cases[] = {{7, 30, 120, 0.25f, "90"}, {7, 0, 0, 0, "0"}, {12, 0, 50, 1, "MAX"}};
  CharaData idol;
  idol.data = std::make_shared<CharaData::SvChara>();
  for (auto& given : cases) {
    auto param = std::make_shared<HttpRequest::Chara::SvCharaParam>();
    param->lv = given.lv, param->max_lv = 12, param->exp = given.exp, param->max_exp = given.max_exp;
    idol.data->param.push_back(param);
  }
  for (int index = 0; auto& expected : cases) {
    // The index follows the order in which the parameters were added above.
    auto row = QRVFW::uGUI::Manager::Create<ParamListItem>("Prefabs/Scenes/IdolInfo/UI/piece/status_row");
    row->Setup(idol, index++);
    frames(1);
    EXPECT_FLOAT_EQ(row->node().find("gauge/fill")->component<platform::Image>()->fillAmount(),
                    expected.fill);
    EXPECT_EQ(row->node().find("next/value")->component<platform::Text>()->text(), expected.missing);
    EXPECT_EQ(row->node().find("next/suff")->active(), expected.lv < 12);
  }
}

}  // namespace
}  // namespace Vexa::Scenes::IdolInfo::UI
