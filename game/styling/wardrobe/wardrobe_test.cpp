/*
 * Drives the wardrobe's view as a player would and checks what can be seen: the costume list, the
 * figure, the idol icons and the page arrows. The fixture fills the master data and the player's
 * idols, and open() then builds the view in the same order as the scene does, Init before Setup.
 * The tests read the state back from the nodes through helpers such as costumes() and seen(), so
 * they depend on the node paths of the prefab. Replies plays the server where a costume is
 * changed.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/chara/sd_character.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/data/testing/replies.h"
#include "game/styling/parts/costume_cell.h"
#include "game/styling/wardrobe/avatar_view.h"
#include "platform/files/preferences.h"

namespace Vexa::Scenes::StylingAvatar::UI {
namespace {

using platform::Node;
using platform::Ref;
using Chara = ::HttpRequest::Chara::SvChara;
using Maker = QRVFW::uGUI::Manager;

constexpr const char* kEdit = "CharaCostumeEdit.do";

// Idol 1 owns costumes 11 and 12 and wears 12; the other idols own none and wear none. Costume 11
// has the models of group 700, costume 12 those of group 200.
class WardrobeTest : public QRVFW::uGUI::ScreenTest {
 protected:
  static constexpr int kIdols = 17;  // one on the third page

  WardrobeTest() {
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
    addMasterData(R"({"Character":[)" + idolRows(kIdols) + R"(],"CharacterCostume":[
      {"id":11,"character_id":1,"group_id":700,"name":"ケープ"},{"id":12,"character_id":1,"group_id":200,"name":"練習着"}]})");
    for (int id = 1; id <= kIdols; ++id) addIdol(id, id == 1 ? 12 : 0);
  }
  // CharaData is shared by the whole process, so idols left in it would reach the next test.
  ~WardrobeTest() override { CharaData::DataClear(); }

  static void addIdol(int id, int worn) {
    auto idol = std::make_shared<Chara>();
    idol->id = id;
    idol->style = std::make_shared<::HttpRequest::Chara::SvStyleInfo>();
    idol->style->equip_costume_id = worn;
    for (int costume : {11, 12})
      if (id == 1)
        idol->style->costume_list.push_back(std::make_shared<::HttpRequest::Chara::SvCostume>(costume));
    CharaData::update(platform::Shared<Chara>(idol));
  }
  // The idol is written to the preferences before the view is created, because the view takes its
  // first selection from there. Idols 1 and 2 are marked as new, and so is costume 11 of idol 1.
  void open(int lastIdol) {
    platform::Preferences::write("StylingCharacterId", lastIdol);
    page = Maker::Create<AvatarView>("Prefabs/Scenes/StylingAvatar/ui_avatar");
    page->Init();
    ViewData isNew;
    isNew.charaBadgeList.push_back(std::make_shared<::HttpRequest::Chara::SvCostumeTopCharaBadge>(1));
    isNew.charaBadgeList.push_back(std::make_shared<::HttpRequest::Chara::SvCostumeTopCharaBadge>(2));
    isNew.costumeBadgeList.push_back(std::make_shared<::HttpRequest::Chara::SvCostumeTopCosBadge>(1, 11));
    page->Setup(isNew);
    frames(30);
  }
  // A request is answered outside the frame loop, so waiting for that work takes turns with frames
  // in which the view can deal with the reply.
  static void wait() {
    for (int i = 0; i < 30; ++i) {
      platform::Outside::waitForWork(0.5);
      frames(1);
    }
  }
  Ref<Node> find(const std::string& path) const { return page->node().find("page/" + path); }
  Ref<Styling::StylingCharacterIcon> icon(int idol) const {
    // The ids start at 1 and the icons follow in the same order, so idol 3 has the icon at place
    // 2.
    return find("idols")->componentsBelow<Styling::StylingCharacterIcon>().at(idol - 1);
  }
  bool isMarked(int idol) const {
    return icon(idol)->charaIcon()->node().find("anim_root/selected")->active();
  }
  void tap(const Ref<Node>& node) {
    platform::InputFeed::tap(platform::EventSystem::screenPoint(*node));
    frames(30);
  }
  // "12*" is worn, "11!" is new.
  std::string costumes() const {
    std::string list;
    for (auto& cell : find("costumes")->componentsBelow<Styling::Equip::CellAvatarItem>()) {
      // A cell may have no such node, hence the check before active().
      auto badge = cell->node().find("card/new/ui_icon_new");
      list += std::to_string(cell->avatarId()) + (cell->node().find("card/chosen")->active() ? "*" : "") +
              (badge && badge->active() ? "!" : "") + " ";
    }
    return list;
  }
  // Idol and model group of the figure itself. It is compared next to costumes(), because the list
  // and the figure could disagree.
  std::pair<int, int> seen() const {
    auto idol = page->node().componentBelow<Styling::UI::FittingBooth>()->idol()->sdCharacterNow();
    return {idol->mCharId, idol->mModelId};
  }
  bool canTakeOff() const { return find("costumes/off")->componentBelow<platform::Button>()->interactable(); }

  Ref<Node> boot = Node::create("boot");
  Ref<AvatarView> page;
};

// Follows one idol through a needless change, a refused one, an accepted one and taking the
// costume off.
TEST_F(WardrobeTest, WhatSheIsGivenSheWears) {
  Replies server(boot);
  open(1);
  EXPECT_EQ(costumes(), "11! 12* ");
  // Costume 12 belongs to group 200.
  EXPECT_EQ(seen(), std::pair(1, 200));
  EXPECT_TRUE(canTakeOff());

  page->OnSetAvatar(12);
  wait();
  EXPECT_EQ(server.asked(kEdit), 0);  // she wears it already
  // After a refusal the list and the figure must both stay as they were, and costume 11 keeps its
  // mark as new.
  server.refuses(kEdit, 30000);
  page->OnSetAvatar(11);
  wait();
  EXPECT_EQ(costumes(), "11! 12* ");
  EXPECT_EQ(seen(), std::pair(1, 200));

  // From here on the server accepts the change; an empty body is enough for that.
  server.says(kEdit, "");
  // The first cell is costume 11. This time the change comes from a touch on the card instead of a
  // direct call.
  tap(find("costumes")->componentsBelow<Styling::Equip::CellAvatarItem>()[0]->node().find("card"));
  wait();
  // Wearing it has also taken away its mark as new.
  EXPECT_EQ(costumes(), "11* 12 ");
  EXPECT_EQ(seen(), std::pair(1, 700));
  // The player's own data must follow too, not only this page.
  EXPECT_EQ(CharaData::getByCharaId(1)->costumeGroupId(), 700);

  press("外す");
  wait();
  EXPECT_EQ(costumes(), "11 12 ");
  // 100 is SelectData::defaultGroupId, the models without a costume.
  EXPECT_EQ(seen(), std::pair(1, 100));
  EXPECT_FALSE(canTakeOff());
}

TEST_F(WardrobeTest, AnotherIdolIsSelectedAndRemembered) {
  // An id that no idol has falls back to the first idol, who wears group 200.
  open(99);  // there is none
  EXPECT_EQ(seen(), std::pair(1, 200));
  EXPECT_FALSE(icon(1)->isBadge());  // the player looks at her
  EXPECT_TRUE(isMarked(1) && icon(2)->isBadge());

  // Kept to compare the object itself: a tap on the idol who is already selected must not load her
  // figure again.
  auto before = page->node().componentBelow<Styling::UI::FittingBooth>()->idol()->sdCharacterNow();
  tap(Ref<Node>(&icon(1)->node()));
  EXPECT_TRUE(isMarked(1));
  EXPECT_EQ(page->node().componentBelow<Styling::UI::FittingBooth>()->idol()->sdCharacterNow(), before);

  // Until she is there, nobody else can be chosen.
  platform::InputFeed::tap(platform::EventSystem::screenPoint(icon(2)->node()));
  // Three frames are too few for idol 2 to be loaded, whereas tap() would run thirty. The tap on
  // idol 3 therefore comes too early and is ignored.
  frames(3);
  tap(Ref<Node>(&icon(3)->node()));
  EXPECT_TRUE(isMarked(2) && !isMarked(1) && !isMarked(3));
  EXPECT_EQ(seen(), std::pair(2, 100));
  EXPECT_FALSE(icon(2)->isBadge());
  EXPECT_TRUE(find("costumes/none")->active());
  // Idol 2 owns no costumes, so the hint for an empty list shows and there is nothing to take off.
  EXPECT_EQ(costumes(), "");
  EXPECT_FALSE(canTakeOff());
  // Idol 2 has been loaded by now, so the same tap works.
  tap(Ref<Node>(&icon(3)->node()));
  EXPECT_EQ(seen().first, 3);
  page->SaveData();
  EXPECT_EQ(platform::Preferences::read("StylingCharacterId", 0), 3);
}

TEST_F(WardrobeTest, ArrowsLeadAsFarAsThereArePages) {
  // Of 17 idols one is on the third page, which makes eight to a page. Idol 9 is the first on the
  // second page, and both arrows show.
  open(9);
  auto arrows = [&] {
    frames(20);
    std::string arrows;
    for (const char* way : {"back", "next"})
      if (find(std::string("idols/") + way + "/ui_btn_arrow_01")->active()) arrows += way[0];
    return arrows;
  };
  EXPECT_EQ(arrows(), "bn");
  // This leads to the last page, where only the way back is left.
  tap(find("idols/next"));
  EXPECT_EQ(arrows(), "b");
  // Two steps back from the third page reach the first.
  tap(find("idols/back"));
  tap(find("idols/back"));
  EXPECT_EQ(arrows(), "n");
}

TEST_F(WardrobeTest, FingersMoveTheFigure) {
  open(1);
  auto figure = find("place/figure");
  auto touch = figure->componentBelow<FigureTouch>();
  auto body = [&] {
    return page->node()
        .componentBelow<Styling::UI::FittingBooth>()
        ->idol()
        ->sdCharacterNow()
        ->node()
        .localRotation();
  };
  auto drag = [&](float x, float y) { touch->onDragged({x, y}); };
  auto before = body();
  // Without the webcam a drag turns the body, and the figure keeps its place.
  drag(90, 40);
  EXPECT_NE(body(), before);
  EXPECT_EQ(figure->localPosition(), platform::Vec3(0));

  bool hasPicture = false;
  page->onSwitchWebcam = platform::Callback<bool>::always([&](bool isOn) { hasPicture = isOn; });
  // With the camera's picture on, the costume list makes room and drags move the figure.
  page->OnSwitchWebcam();
  EXPECT_TRUE(hasPicture);
  EXPECT_FALSE(find("costumes")->active());
  drag(90, 40);
  // The figure follows the finger one to one, from 0 to (90, 40).
  EXPECT_EQ(figure->localPosition(), platform::Vec3(90, 40, 0));
  // Now a drag up or down changes the size. Both drags are far longer than needed, to show that
  // the scale stops at 2.5 and at 0.5.
  page->OnControllWebcam();
  drag(0, 5000);
  EXPECT_EQ(figure->localScale(), platform::Vec3(2.5f, 2.5f, 1));
  drag(0, -5000);
  EXPECT_EQ(figure->localScale(), platform::Vec3(0.5f, 0.5f, 1));
  // Switching the webcam off undoes both the move and the scaling.
  page->OnSwitchWebcam();
  EXPECT_EQ(figure->localPosition(), platform::Vec3(0));
  EXPECT_EQ(figure->localScale(), platform::Vec3(1));
  EXPECT_TRUE(!hasPicture && find("costumes")->active());
}

}  // namespace
}  // namespace Vexa::Scenes::StylingAvatar::UI
