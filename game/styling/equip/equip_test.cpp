/*
 * Plays the equip page as a player would, with taps on the screen, prepared replies from the
 * server and seventeen idols. The fixture fills the master data and CharaData and calls Init
 * before a test starts; each test then calls open, which sends the request and runs frames while
 * the reply comes. What the page shows is read back from its nodes as short strings. What it tells
 * its callbacks is gathered in told, so that the order and number of the calls can be checked at
 * once.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/chara/sd_character.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/data/testing/replies.h"
#include "game/styling/equip/equip_view.h"
#include "game/styling/info/info_window.h"
#include "platform/files/preferences.h"

namespace Vexa::Scenes::Styling::Equip {
namespace {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Chara = ::HttpRequest::Chara::SvChara;
using Maker = QRVFW::uGUI::Manager;

constexpr const char* kStyles = "StyleEquipInfo.do";

class EquipTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // With eight idols to a page, 17 make (17 - 1) / 8 + 1 = 3 pages.
  static constexpr int kIdols = 17;  // one on the third page

  EquipTest() : server(boot) {
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
    addMasterData(R"({"Character":[)" + idolRows(kIdols) + R"(],
      "CharacterStyle":[{"id":11,"level":3,"type":1,"character_id":1,"name":"ケープ"},
                        {"id":12,"level":5,"type":2,"character_id":1,"name":"音叉"}],
      "CharacterCostume":[{"id":200,"name":"練習着"},{"id":300,"name":"コート"},{"id":301,"name":"はっぴ"},
                          {"id":302,"name":"制服"},{"id":303,"name":"袴"},{"id":304,"name":"燕尾服"}]})");
    for (int id = 1; id <= kIdols; ++id) addIdol(id);
    server.says(kStyles, R"("style_list":[{"id":11,"level":3,"max_level":5,"chara_id":1,"type":1},
      {"id":12,"level":5,"max_level":5,"chara_id":1,"type":2,"lv_max":true}],"badge_list":[{"chara_id":1,"style_id":11}])");
    // SetData finds nobody with this number and takes the first of the list, which is why the
    // first test starts with idol 1.
    platform::Preferences::write("StylingCharacterId", 99);  // there is no such idol
    page = Maker::Create<EquipView>("Prefabs/Scenes/Styling/UI/equip");
    // Clear returns at once while isSetup is false, so this must work before Init has made the
    // buttons.
    page->Cleanup();  // before it was ever set up
    page->Init(Callback<>::always([this] { told += "back "; }),
               CallChangeScene::always([this](SceneState next) {
                 told += next == SceneState::Material ? "materials " : "elsewhere ";
               }),
               Callback<const Enhance::MaterialData&, bool>::always([this](auto& style, bool isFromHere) {
                 told += std::to_string(style.style->id) + (isFromHere ? " from here, " : " ");
               }));
  }
  // CharaData is shared through static calls, so the idols would otherwise stay for the next test.
  ~EquipTest() override { CharaData::DataClear(); }

  // The first one has a costume, a treasure, and another that the server doesn't tell about.
  static void addIdol(int id) {
    auto idol = std::make_shared<Chara>();
    idol->id = id;
    idol->style = std::make_shared<::HttpRequest::Chara::SvStyleInfo>();
    if (id == 1) {
      idol->style->style1 = std::make_shared<::HttpRequest::Chara::SvEquipInfo>(11, 3, 5, 1);
      idol->style->style2 = std::make_shared<::HttpRequest::Chara::SvEquipInfo>(12, 5, 5, 2);
      // The reply has no style 13. Her slot still shows a level, which comes from here, but a tap
      // on it finds nothing to open.
      idol->style->style3 = std::make_shared<::HttpRequest::Chara::SvEquipInfo>(13, 1, 5, 2);
    }
    CharaData::update(platform::Shared<Chara>(idol));
  }
  void open() {
    page->Setup(std::make_shared<UI::ViewData>());
    for (int i = 0; i < 40; ++i) {
      platform::Outside::waitForWork(0.5);
      frames(1);
    }
  }
  Ref<Node> find(const std::string& path) const { return page->node().find("page/place/stand/" + path); }
  // The idols of the page that is shown; a star marks the selected one.
  std::string idols() const {
    std::string list;
    for (auto& icon : find("styles/idols/list")->componentsBelow<StylingCharacterIcon>()) {
      auto& face = icon->charaIcon();
      list +=
          std::to_string(face->CharId()) + (face->node().find("anim_root/selected")->active() ? "* " : " ");
    }
    return list;
  }
  static void tap(const Ref<Node>& node) {
    // Twenty frames let the booth finish its slide; until then the mode button and the way back do
    // nothing.
    platform::InputFeed::tap(platform::EventSystem::screenPoint(*node));
    frames(20);
  }
  // What she has on, and what the button says about it.
  std::string outfit() const {
    auto booth = find("middle/booth")->componentBelow<UI::FittingBooth>();
    // The mode button is made last, so it is the last one below its base. Its label is searched
    // for "ON<", the end of the coloured word; "OFF</color>" doesn't contain that.
    auto label = textAt(*find("buttons")->componentsBelow<platform::Button>().back()->node().parent(),
                        "btn_anim_root/null_txt/txt_02");
    return std::to_string(booth->idol()->sdCharacterNow()->mModelId) +
           (label.find("ON<") != std::string::npos ? " ON" : " OFF") +
           (find("outfits")->active() ? ", outfits" : "");
  }
  void tapOutfit(int place) {
    tap(&find("outfits/list")->componentsBelow<CellAvatarItem>().at(place)->node());
  }
  void changeMode() { tap(&find("buttons")->componentsBelow<platform::Button>().back()->node()); }

  Ref<Node> boot = Node::create("boot");
  Replies server;
  Ref<EquipView> page;
  std::string told;
};

TEST_F(EquipTest, ShowsOneIdolWithHerStyles) {
  open();
  EXPECT_EQ(idols(), "1* 2 3 4 5 6 7 8 ");
  std::string levels;
  for (const char* slot : {"costume/card", "treasure_1/card", "treasure_2/card", "accessory_1"})
    levels += textAt(*find("styles/worn"), std::string(slot) + "/level") + " ";
  EXPECT_EQ(levels, "Lv3/5 Lv5/5 Lv1/5 Lv-/- ");

  auto next = find("styles/idols/next"), back = find("styles/idols/back");
  EXPECT_FALSE(back->active());
  tap(next);
  EXPECT_EQ(idols(), "9 10 11 12 13 14 15 16 ");
  tap(next);
  // The page starts at 2 * 8 = 16 and ends at 17. The selected idol is on the first page, so no
  // icon has a star.
  EXPECT_EQ(idols(), "17 ");
  EXPECT_FALSE(next->active());
  tap(&find("styles/idols/list")->componentBelow<StylingCharacterIcon>()->node());
  EXPECT_EQ(idols(), "17* ");
  EXPECT_EQ(textAt(*find("styles/worn"), "costume/card/level"), "Lv-/-");

  page->OnBackButton();
  page->Clear();
  EXPECT_FALSE(page->node().find("page")->active());
  // OnBackButton has stored 17 and Clear has allowed a new Setup. Her place in the list is 16 and
  // 16 / 8 = 2, so the third page comes first.
  open();
  EXPECT_EQ(idols(), "17* ");
  EXPECT_EQ(told, "back ");
}

TEST_F(EquipTest, AStyleLeadsToItsMaterialsUnlessItCannotRise) {
  open();
  auto window = [] { return Maker::Root()->componentBelow<UI::EquipInfoDialog>(); };
  tap(find("styles/worn/treasure_2/card"));
  EXPECT_FALSE(window());
  tap(find("styles/worn/treasure_1/card"));
  EXPECT_FALSE(window()->button()->interactable());
  window()->Dispose();
  frames(1);
  tap(find("styles/worn/costume/card"));
  tap(&window()->button()->node());
  EXPECT_EQ(told, "11 from here, materials ");
}

TEST_F(EquipTest, OutfitsAreTriedOnAndKeptOnlyWhenThePlayerAgrees) {
  open();
  EXPECT_EQ(outfit(), "100 OFF");
  changeMode();
  EXPECT_EQ(find("outfits/list")->children().size(), 6u);
  EXPECT_LT(find("middle/booth")->localPosition().x, -300);
  tapOutfit(1);
  EXPECT_EQ(outfit(), "300 ON, outfits");
  page->OnBackButton();
  // The first call has started the slide, and isSliding stops this one. Otherwise it would reach
  // onBack, and told would hold "back " at the end.
  page->OnBackButton();  // a second tap doesn't leave the page
  frames(20);
  // 300 was only tried on, so leaving the mode puts back the 100 noted on the way in.
  EXPECT_EQ(outfit(), "100 OFF");

  changeMode();
  tapOutfit(0);
  tap(find("outfits/decision"));
  EXPECT_EQ(outfit(), "200 ON");
  EXPECT_EQ(find("middle/booth")->localPosition().x, 0);
  changeMode();
  tap(find("outfits/release"));
  EXPECT_EQ(outfit(), "100 OFF, outfits");
  changeMode();
  // Release only changes what is seen. 200 was kept by the decision before, so it returns.
  EXPECT_EQ(outfit(), "200 ON");
  tap(&find("styles/idols/list")->componentsBelow<StylingCharacterIcon>()[1]->node());
  EXPECT_EQ(outfit(), "100 OFF");
  EXPECT_EQ(told, "");
}

TEST_F(EquipTest, WithoutAnAnswerThereIsOnlyItsTitle) {
  // Without a reply showContent doesn't run, and Setup has hidden the styles and the buttons.
  server.refuses(kStyles, 30000);
  open();
  EXPECT_FALSE(find("styles")->active() || find("buttons")->active() || find("outfits")->active());
}

}  // namespace
}  // namespace Vexa::Scenes::Styling::Equip
