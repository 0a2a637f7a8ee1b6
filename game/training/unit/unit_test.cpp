/*
 * Plays through the unit screen, the page with all idols and the window that asks which parameters
 * count. The tests call the handlers a tap would reach, press buttons or send touches, and then
 * read the result from the nodes on the screen and from the lists the view gives out. Panels and
 * windows need time to come and go, so frames have to pass between an action and a look at what it
 * shows.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/api/play/calendar.h"
#include "game/data/item_data.h"
#include "game/guide/guide_manager.h"
#include "game/idols/unit_page.h"
#include "game/training/unit/member_produce_view.h"
#include "game/training/unit/recommend_check_window.h"
#include "game/training/unit/testing/unit_world.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Scenes::Training {
namespace {

using platform::Button;
using platform::Node;
using platform::Ref;
using QRVFW::Common::Json::readRecord;

class UnitTest : public QRVFW::uGUI::ScreenTest, protected MemberProduce::UnitWorld {
 protected:
  using View = MemberProduce::View;
  // ItemData is reached through static calls, so stacks from one test would still be there in the
  // next.
  UnitTest() {
    fill();
    ItemData::DataClear();
  }
  // The columns come before RecordCharaList, which notes the decks that changes() compares with.
  // Both arguments are JSON; without the second the deck edit has nothing set.
  void open(const std::string& columns, const std::string& edit = "{}") {
    view = View::Create();
    view->deck_edit = readRecord<::HttpRequest::Adv::SvAdvDeckEdit>(edit);
    view->setNormalCharaColumn(columnsOf(columns));
    view->RecordCharaList();
    view->SetItemList();
    frames(2);
  }
  // `uniq` tells the stack and `id` the kind of item. A number of 0 stands for a stack that has
  // run out.
  static void item(int uniq, int id, int num = 1) {
    auto stack = std::make_shared<::HttpRequest::Item::SvItem>();
    stack->uniq_id = uniq;
    stack->id = id;
    stack->num = num;
    ItemData::update(platform::Shared<::HttpRequest::Item::SvItem>(stack));
  }
  // Places count from 0 and the nodes from 1: place 0 is "columns/1".
  Ref<Node> column(int place) const { return view->node().find("columns/" + std::to_string(place + 1)); }
  std::string shown(int place, const char* path) const { return textAt(*column(place), path); }
  static Ref<Node> panel(const char* path) {
    return Node::any("FrontUI")->find(std::string("anim_root/") + path);
  }
  std::vector<int> idols() const {
    auto list = view->GetCharaList();
    return {list.begin(), list.end()};
  }
  Ref<View> view;
};

TEST_F(UnitTest, GuestsComeLeaveAndChangePlaces) {
  // The last column has more guests than a page has places.
  open(R"([{"chara":[1]}, {"chara":[2,3]}, {"chara":[3,4]}, null, {"chara":[2,3,4,99,98,97,1]}])");
  EXPECT_TRUE(column(1)->find("chara_frame/shift_mask")->active());
  // An empty entry from the server hides its column but keeps its place, so the guests after it
  // are still in column 4.
  EXPECT_FALSE(column(3)->active());
  EXPECT_EQ(shown(0, "text/deck/txt"), "デッキ1");
  EXPECT_EQ(shown(0, "text/photo_count/txt"), "×2");
  auto glow = view->node().find("foot/next/eff");
  EXPECT_FALSE(glow->active());

  // Nobody goes on without her unit.
  view->OnClickItemOpen();
  EXPECT_TRUE(Node::any("Dialog") || Node::any("ui_dialog"));

  view->OnClickChara(1);
  frames(10);
  EXPECT_TRUE(panel("02_chara_select")->activeInTree());
  // A guest is named by her place in the column's list: 1 in [2, 3] is idol 3. The last argument
  // is true in those calls where she already stands in another column.
  view->OnClickShiftChara(1, 0, false);
  EXPECT_THAT(idols(), testing::ElementsAre(1, 3, 0, 0, 0));
  frames(10);
  EXPECT_TRUE(panel("01_chara_info")->activeInTree());
  EXPECT_EQ(textAt(*panel("01_chara_info"), "root_01/skill_label/txt_char_name"), "硯 情報");

  // From a column into one that is free: the other one is empty then.
  view->OnClickChara(2);
  view->OnClickShiftChara(0, 0, true);
  EXPECT_THAT(idols(), testing::ElementsAre(1, 0, 3, 0, 0));
  EXPECT_TRUE(column(1)->find("chara_frame/shift_mask")->active());
  // Two change places when the other place is open to her.
  view->OnClickChara(4);
  view->OnClickShiftChara(0, 0, false);
  // The unit is 1, 0, 3, 0, 2 before this. Idol 3 takes the last column, and 2 would have to go to
  // the third, which lists only 3 and 4, so she leaves the unit.
  view->OnClickShiftChara(1, 0, true);
  EXPECT_THAT(idols(), testing::ElementsAre(1, 0, 0, 0, 3));  // 2 can't stand where 3 stood
  view->OnClickChara(2);
  view->OnClickShiftChara(1, 0, false);
  view->OnClickChara(4);
  // Now it is 1, 0, 4, 0, 3. Each of the two columns lists both idols, so nobody has to leave.
  view->OnClickShiftChara(2, 0, true);
  EXPECT_THAT(idols(), testing::ElementsAre(1, 0, 3, 0, 4));

  // The idol with a column of her own stays there, and the second page holds only her.
  view->CharaChange();
  frames(2);
  EXPECT_EQ(panel("02_chara_select/root_02/pages")->children().size(), 2u);
  auto front = Node::any("FrontUI")->component<MemberProduce::FrontUIView>();
  // The place comes first and the page second. (0, 1) is idol 1, whose click changes nothing; (0,
  // 0) is idol 2, who takes the column from 4.
  front->getButton(0, 1)->click();
  EXPECT_THAT(idols(), testing::ElementsAre(1, 0, 3, 0, 4));
  front->getButton(0, 0)->click();
  EXPECT_THAT(idols(), testing::ElementsAre(1, 0, 3, 0, 2));
  view->OnClickChara(1);
  // Four columns are in use and the second is still empty, so the button to go on doesn't glow
  // yet.
  EXPECT_FALSE(glow->active());
}

TEST_F(UnitTest, DecksAreChosenNamedAndFilled) {
  open(R"([{"chara":[1]}])");
  view->OnClickChara(0);
  frames(10);
  // Reads one place of the deck on show: -1 when it is locked, 0 when it is open but empty,
  // otherwise the id of its photo.
  auto card = [](int place) {
    auto slot = panel("01_chara_info")
                    ->find("root_01/card_all/card_list/null_card_s_ui_0" + std::to_string(place + 1));
    if (slot->find("lock")->active()) return -1;
    auto picture = slot->find("card")->component<Common::UI::CardImage::View>();
    return slot->find("card/empty")->active() ? 0 : picture->CardId();
  };
  auto cards = [&] { return std::vector{card(0), card(1), card(2), card(3), card(4)}; };
  EXPECT_THAT(cards(), testing::ElementsAre(11, 12, 0, -1, -1));
  EXPECT_NE(
      textAt(*panel("01_chara_info"), "root_01/card_all/card_list/null_card_s_ui_04/lock/txt").find("8"),
      std::string::npos);

  // The recommended deck has one photo, and can't be changed. The other places are open all the same.
  auto name = panel("01_chara_info")->find("root_01/deck_name_image")->component<platform::InputField>();
  view->OnClickAuto();
  EXPECT_THAT(cards(), testing::ElementsAre(11, 0, 0, -1, -1));
  EXPECT_EQ(name->text(), "AUTO デッキ");
  EXPECT_FALSE(name->interactable());
  view->OnClickPhoto(0);
  EXPECT_FALSE(Node::any("ui_card_list_window_item"));
  // -1 stands for the recommended deck; her own are told by their index from 0.
  EXPECT_THAT(view->GetDeckList(), testing::ElementsAre(-1));

  // Back to her own: the second, and from the last on to the first.
  view->OnClickDeckChange(1);
  EXPECT_THAT(cards(), testing::ElementsAre(0, 0, 0, -1, -1));
  EXPECT_THAT(view->GetDeckList(), testing::ElementsAre(1));
  view->OnClickDeckChange(true);
  EXPECT_THAT(view->GetDeckList(), testing::ElementsAre(0));
  // Backwards it goes round as well: from 0 to 1, the last of her two decks.
  view->OnClickDeckChange(false);
  EXPECT_THAT(view->GetDeckList(), testing::ElementsAre(1));

  name->setText("");
  view->OnEndEditDeckName();
  // An empty name isn't kept. The deck gets the standard one with its number counted from 1, so
  // index 1 becomes 2.
  EXPECT_EQ(name->text(), "デッキ2");
  name->setText("夏の支度");
  view->OnEndEditDeckName();
  EXPECT_EQ(shown(0, "text/deck/txt"), "夏の支度");

  view->OnClickPhoto(2);
  frames(20);
  auto window = Node::any("ui_card_list_window_item")->component<Common::UI::CardWindow::View>();
  ASSERT_TRUE(window);
  // The id is read while the window is still there; the tap closes it.
  int wanted = window->GetCardData(0)->base_data->id;
  window->onClickCard(0);
  window->onClickCard(0);  // a second tap meets a window that is closing
  frames(20);
  // The photo stays in the third place, where it was asked for, though the two before it are
  // empty.
  EXPECT_THAT(cards(), testing::ElementsAre(0, 0, wanted, -1, -1));
  // Name, photo and use have all changed, but in one and the same deck, so there is one entry.
  EXPECT_EQ(view->changes().size(), 1u);
  view->OnClickPhotoClose(true);
  frames(20);
  EXPECT_FALSE(panel("01_chara_info")->activeInTree());

  // The chapter has a single column.
  EXPECT_FALSE(column(1)->active());
  view->OnClickAutoRecommend();
  EXPECT_THAT(view->GetDeckList(), testing::ElementsAre(-1));
  EXPECT_EQ(shown(0, "text/deck/txt"), "AUTO デッキ");
}

TEST_F(UnitTest, TheFirstRunIsLedThroughTheDay) {
  using Guide = Tutorial::GuideSystem::Manager;
  QRVFW::uGUI::hooks().overlayCamera = [] { return QRVFW::uGUI::Manager::CameraUI(); };
  std::string steps;
  // Step 1 comes last: its entry ends the JSON list without a comma and names the action
  // OnGuideEnd. Step 2, for instance, gets the keys arrow2 and button2.
  for (int step : {2, 3, 4, 5, 6, 1}) {
    std::string number = std::to_string(step);
    steps += R"({"text":"こちら","arrow_type":5,"target_key":"arrow)" + number + R"(","button_key":"button)" +
             number + (step == 1 ? R"(","action_name":"OnGuideEnd"})" : R"("},)");
  }
  addMasterData(R"({"TutorialFormat":[{"flag":75,"list":[)" + steps + "]}]}");
  ASSERT_TRUE(Guide::Create(75));
  open(R"([{"chara":[1]}])");
  Guide::Start();
  int ends = 0;
  view->onClickNextScene = {view.get(), [&] { ++ends; }};

  // The touch goes through the event system at the target's point on the screen. Unlike a direct
  // call of the handler, it also shows that nothing lies in the way while the guide is up.
  auto tap = [](const Ref<Node>& target) {
    frames(60);  // until the guide has spoken
    ASSERT_TRUE(target);
    auto point = platform::EventSystem::screenPoint(*target);
    platform::EventSystem::touch(point, true);
    platform::EventSystem::touch(point, false);
    frames(20);
  };
  // Six taps follow, one for each step of the guide.
  tap(column(0));
  tap(panel("01_chara_info/root_01/card_all/card_list/null_card_s_ui_01"));
  auto window = Node::any("ui_card_list_window_item");
  ASSERT_TRUE(window);
  tap(&window->component<Common::UI::CardWindow::View>()->GetCardButton()->node());
  tap(panel("01_chara_info/root_01/btn/null_ui_btn_sp_blue"));
  tap(view->node().find("foot/next"));
  // The button at the foot only leads to the choice of items; the day goes on from the button
  // there.
  EXPECT_EQ(ends, 0);
  tap(panel("03_item_select/root_03/null_ui_btn_sp_blue"));
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Guide::IsNowGuideActive(75));
  QRVFW::uGUI::hooks() = {};
}

TEST_F(UnitTest, AllUnitsHaveAPageOfTheirOwn) {
  auto screen = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/DeckEdit/UI/ui_deckedit");
  auto page = screen->component<IdolInfo::UI::UnitInfoView>();
  auto decks = screen->component<View>();
  page->SetDeckEditCharaList({{{4}, 3}, {{1}, 0}});
  frames(1);
  // This comes one frame after the first call and replaces it: the lists below have no idol twice.
  // Nobody is known as 99, so she gets no item.
  page->SetDeckEditCharaList({{{1, 2, 99}, 0}, {{3}, 0}, {{4}, 3}});
  frames(10);
  decks->setUpValueAndArray(page);
  EXPECT_THAT(page->GetCharaIDList(), testing::ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(decks->GetCharaList(), testing::ElementsAre(1, 2, 3, 4));
  // Works because the ids 1 to 4 stand in this order, so that idol n is item n - 1. She is seen
  // when her cell is less than half a screen away from the middle.
  auto isSeen = [&](int idol) {
    float x = page->getDeckeditItemList()[idol - 1]->node().toWorld({0, 0, 0}).x;
    return std::abs(x - screen->toWorld({0, 0, 0}).x) < platform::kScreenSize.x / 2;
  };
  EXPECT_TRUE(isSeen(1) && isSeen(2) && !isSeen(3));
  screen->find("unit/arrow_r")->component<Button>()->click();
  frames(40);
  EXPECT_TRUE(isSeen(3) && !isSeen(1));
  // There are three pages: 1 and 2, then 3, then 4. From the second, one turn to the left leads to
  // the first and another round to the last.
  for (int i = 0; i < 2; ++i) {
    screen->find("unit/arrow_l")->component<Button>()->click();
    frames(40);
  }
  EXPECT_TRUE(isSeen(4));
}

TEST_F(UnitTest, ThreeItemsComeAlongAndNoTwoOfAKind) {
  addMasterData(
      R"({"Item":[{"id":1,"type":4,"group":7,"name":"お茶","text":"ほっとする"}, {"id":2,"type":4,"group":7},
                            {"id":3,"type":4}, {"id":4,"type":4}, {"id":5,"type":4}, {"id":6,"type":4}, {"id":9,"type":1}]})");
  // The stacks are numbered from 101 so that a mix-up of uniq_id and id would show. Item 9 is of
  // another type and never turns up among the slots.
  for (int id : {1, 2, 3, 4, 5, 6, 9}) item(100 + id, id, 2);
  open(R"([{"chara":[1]}])", R"({"ignore_item":[null, {"k":3,"v":"今日は不要"}]})");
  view->OnClickItemOpen();
  frames(10);
  auto icon = [](int slot) {
    auto path =
        "root_03/ui_select_item/content/null_ui_itemicon_m_item_0" + std::to_string(slot + 1) + "/icon";
    return panel("03_item_select")->find(path)->component<Common::UI::Item::ItemIconView>();
  };
  auto chosen = [&] {
    std::vector<std::int64_t> ids;
    for (auto& item : view->getUseItemData()) ids.push_back(item->uniq_id);
    return ids;
  };
  // Item 3 is marked from the start because the deck edit lists it under ignore_item.
  EXPECT_TRUE(icon(2)->isActiveFill());
  view->OnClickSelectItem(0);
  EXPECT_TRUE(icon(0)->IsSet());
  EXPECT_TRUE(icon(1)->isActiveFill());  // of the same group
  EXPECT_EQ(textAt(*panel("03_item_select"), "root_03/info/name"), "お茶");
  // Slot 1 shares group 7 with the item already chosen and slot 2 is ignored, so both taps do
  // nothing. Slots 3 and 4 bring 104 and 105.
  for (int slot : {1, 2, 3, 4}) view->OnClickSelectItem(slot);
  EXPECT_THAT(chosen(), testing::ElementsAre(101, 104, 105));

  // Five items fill the first page, so the second has only 106, in slot 0.
  view->OnClickItemChange(true);
  view->OnClickSelectItem(0);  // a fourth
  view->OnClickSelectItem(1);  // nothing is there
  EXPECT_THAT(chosen(), testing::ElementsAre(101, 104, 105));
  // Takes back the second of the chosen ones, 104, which makes room for 106. There is no eighth,
  // so the call with 7 changes nothing.
  view->OnClickUseItem(1);
  view->OnClickSelectItem(0);
  view->OnClickUseItem(7);
  EXPECT_THAT(chosen(), testing::ElementsAre(101, 105, 106));

  // What has run out meanwhile goes; the next refusal takes the rest, so that the day can end.
  item(105, 5, 0);
  view->dropExpiredItems();
  EXPECT_THAT(chosen(), testing::ElementsAre(101, 106));
  // Nothing has run out since the last call, so there is no single item to blame and the whole
  // choice is emptied.
  view->dropExpiredItems();
  EXPECT_TRUE(chosen().empty());

  int ends = 0;
  view->onClickNextScene = {view.get(), [&] { ++ends; }};
  press("決定");
  EXPECT_EQ(ends, 1);
}

TEST_F(UnitTest, OnlyOneKindOfParametersIsPicked) {
  using Window = DeckSelect::RecommendCheck::View;
  // What is agreed to with OK outlasts the window, so the test has data of its own for it.
  platform::ScratchData data;
  int closed = 0;
  auto make = [&] {
    Window::Create(platform::Callback<>::always([&] { ++closed; }));
    frames(20);
  };
  make();
  EXPECT_TRUE(Window::GetToggle()[6]);
  press("歌唱力");
  press("身体能力");
  // The first press switches off the last toggle, which stands for all. Single parameters go
  // together, so the second press leaves the first one on.
  EXPECT_EQ(Window::GetToggle(), (Window::Toggles{true, true}));
  press("キャンセル");
  frames(20);
  EXPECT_FALSE(Window::GetBtnResult());

  make();
  EXPECT_TRUE(Window::GetToggle()[6]);  // nothing was kept
  auto all = Node::any("ui_recommend_check_window")->find("toggles/7")->component<platform::Toggle>();
  all->setOn(false);
  press("OK");
  EXPECT_FALSE(Window::GetBtnResult());  // without a choice there is nothing to agree to
  press("歌唱力");
  press("OK");
  frames(20);
  EXPECT_TRUE(Window::GetBtnResult());
  make();
  // A new window starts without a result, though it remembers the toggles from the last OK.
  EXPECT_FALSE(Window::GetBtnResult());
  EXPECT_EQ(Window::GetToggle(), (Window::Toggles{true}));
  // The cancel and the second OK closed a window each. The OK without a choice left its window
  // open, and the third one is still there.
  EXPECT_EQ(closed, 2);
}

}  // namespace
}  // namespace Vexa::Scenes::Training
