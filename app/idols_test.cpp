#include "app/testing/chapter_game.h"
#include "game/idols/idol_info_view.h"
#include "game/idols/idol_tabs.h"
#include "platform/ui/text.h"

namespace {

using platform::Node;
using Vexa::Scenes::IdolInfo::UI::View;

// The idols' tab of the footer: all of them by unit, and each of them.
class IdolsTest : public ChapterGame {
 protected:
  void open() {
    startAtHome();
    ASSERT_TRUE(taps({"text:アイドル"}));
    ASSERT_TRUE(comes("IdolInfo"));
    frames(60);
  }
  static Vexa::Scenes::IdolInfo::UI::ViewData& data() {
    return *Node::any("ui_idol_info")->component<View>()->viewData;
  }
  static bool isOnUnits() { return Node::any("unit_page")->find("all")->active(); }
  static std::string text(const std::string& path) {
    return Node::any("idol_page")->find(path)->component<platform::Text>()->text();
  }
  static std::string heading(const std::string& list) {
    return text("panel/" + list + "/heading/names/name");
  }
  static int idols() {
    return static_cast<int>(
        Node::any("unit_page")->componentsBelow<Vexa::Scenes::IdolInfo::UI::CellCharacterItem>().size());
  }
};

TEST_F(IdolsTest, StandInTheirUnitsAndLeadToOneAnother) {
  open();
  ASSERT_EQ(idols(), 18);
  for (int unit = 0; unit < 5; ++unit) {
    EXPECT_EQ(data().selectPage, unit);
    shot("idols_unit_" + std::to_string(unit + 1));
    ASSERT_TRUE(taps({"unit_page/all/page/arrow_r"}));
    frames(60);
  }
  EXPECT_EQ(data().selectPage, 0);

  ASSERT_TRUE(taps({"text:若竹 ささら"}));
  frames(60);
  EXPECT_FALSE(isOnUnits());
  EXPECT_EQ(heading("profile"), "若竹 ささら");
  shot("idols_profile");
  ASSERT_TRUE(taps({"text:ステータス"}));
  frames(30);
  auto parameters = Node::any("idol_page")->componentsBelow<Vexa::Scenes::IdolInfo::UI::ParamListItem>();
  ASSERT_EQ(parameters.size(), 6u);
  EXPECT_EQ(parameters[1]->node().find("name")->component<platform::Text>()->text(), "身体能力");
  shot("idols_status");

  // The next one is of another unit; the open tab stays.
  ASSERT_TRUE(taps({"idol_page/arrow_r"}));
  frames(60);
  EXPECT_EQ(heading("status"), "炭谷 燈吾");
  EXPECT_TRUE(Node::any("idol_page")->find("panel/status")->active());

  // Whoever comes back from another screen finds the same idol, and the units behind her.
  ASSERT_TRUE(taps({"text:コンテンツ", "text:フォトボックス"}));
  ASSERT_TRUE(comes("PhotoBox"));
  frames(60);
  backKey(60);
  ASSERT_TRUE(comes("IdolInfo"));
  frames(60);
  EXPECT_EQ(heading("profile"), "炭谷 燈吾");
  ASSERT_TRUE(taps({"idol_page/arrow_l"}));
  frames(60);
  EXPECT_EQ(heading("profile"), "若竹 ささら");
  ASSERT_TRUE(taps({"idol_page/arrow_r"}));
  frames(60);
  backKey(60);
  EXPECT_TRUE(isOnUnits());
  EXPECT_EQ(std::pair(data().selectPage, idols()), std::pair(1, 18));

  // Of two taps at once the second one counts for nothing.
  for (const char* path : {"CharaUnitList.do", "CharaInfo.do"}) refuse(path);
  auto units = Node::any("unit_page")->component<Vexa::Scenes::IdolInfo::UI::UnitInfoView>();
  units->OnClickChara(5);
  units->ChangeSubScene(Vexa::Scenes::IdolInfo::SubState::UnitInfo);
  frames(60);
  EXPECT_FALSE(isOnUnits());
  EXPECT_EQ(heading("profile"), "炭谷 燈吾");
  backKey(60);
  EXPECT_EQ(idols(), 18);  // they don't depend on what the server has to tell
  backKey(60);
  EXPECT_TRUE(comes("Home"));
}

}  // namespace
