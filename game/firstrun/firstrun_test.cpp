/*
 * Drives the name and birthday windows and the choice of the first idol through their nodes: text
 * is set in input fields, buttons are clicked, and the outcome is read back from the screen or the
 * view. The window tests run a table of inputs through a single window, so each row starts from
 * what the row before left behind. The idol tests share a fixture with five idols in two units,
 * which counts how often a choice is decided.
 */
#include "framework/core/time.h"
#include "framework/http/define.h"
#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/firstrun/choice_view.h"
#include "game/menu/profile/name_window.h"

namespace Vexa::Scenes::Tutorial {
namespace {

using NameWindow = NameEntry::UI::View;
using platform::Node;
using platform::Ref;

// ---------------------------------------------------------------- names and birthday

class NameWindowTest : public QRVFW::uGUI::ScreenTest {
 protected:
  static std::string typed(const Ref<NameWindow>& window, const char* field) {
    return window->node().find(field)->component<platform::InputField>()->text();
  }
  static void type(const Ref<NameWindow>& window, const char* field, const std::string& text) {
    window->node().find(field)->component<platform::InputField>()->setText(text);
  }
};

TEST_F(NameWindowTest, ANameThatBreaksARuleGivesWayToTheOldOne) {
  auto window = NameWindow::CreateName({});
  window->first_name("汐"), window->last_name("灯台"), window->nick_name("カモメ"),
      window->user_name("港のひと");
  // What a refused text gives way to is the name set above, not the last one accepted: 波 is taken
  // as a last name, yet the blank typed later brings back 灯台. The user name also refuses a lone あ,
  // while 𠮟, a single character that takes two UTF-16 units, passes.
  for (auto& [field, text, kept] :
       {std::tuple("first", "", "汐"), std::tuple("last", "波", "波"), std::tuple("nick", "", "カモメ"),
        std::tuple("user", "𠮟", "𠮟"), std::tuple("user", "あ", "港のひと"),
        std::tuple("user", "", "港のひと"), std::tuple("user", " 　\u200b", "港のひと"),
        std::tuple("last", "　", "灯台"), std::tuple("nick", "港🐟", "カモメ")}) {
    SCOPED_TRACE(std::string(field) + " " + text);
    type(window, field, text);
    window->CheckInputField();
    EXPECT_EQ(typed(window, field), kept);
  }
}

TEST_F(NameWindowTest, OnlyTheNameThatWasRefusedLastIsRed) {
  using Code = QRVFW::Server::ResCode;
  auto window = NameWindow::CreateName({});
  // Joins the names of the titles whose red part is above one half, so one comparison shows both
  // which title is red and that no other is.
  auto red = [&] {
    std::string titles;
    for (const char* title : {"user_txt", "name_txt", "nick_txt"})
      if (window->node().find(title)->component<platform::Text>()->color().r > 0.5f) titles += title;
    return titles;
  };
  EXPECT_EQ(red(), "");
  // The last code belongs to no name, and must clear the red left by the nickname before it.
  for (auto [code, title] : {std::pair(Code::REGIST_LAST_NAME_NG_WORD, "name_txt"),
                             std::pair(Code::REGIST_USER_NAME_NG_WORD, "user_txt"),
                             std::pair(Code::REGIST_NICK_NAME_NG_WORD, "nick_txt"), std::pair(40000, "")}) {
    window->markRefused(code);
    EXPECT_EQ(red(), title) << code;
  }
}

TEST_F(NameWindowTest, ABirthdayIsADayOfTheCalendar) {
  auto window = NameWindow::CreateBirthProf({});
  auto decide = window->BaseWindowView()->GetButton(1);
  // Typed text and the date that comes of it. Numbers out of range go to the nearest valid one, so
  // 13 becomes 12 and February 31 becomes 29, the day a leap year allows. An empty field gives 0,
  // meaning nothing chosen, while a typed 0 or a letter gives 1.
  struct {
    const char *month, *day;
    int sentMonth, sentDay;
  } const cases[] = {{"13", "5", 12, 5}, {"0", "1", 1, 1},   {"-3", "x", 1, 1},
                     {"2", "31", 2, 29}, {"4", "31", 4, 30}, {"", "31", 0, 31},
                     {"7", "", 7, 0},    {"7", "0", 7, 1},   {"", "", 0, 0}};
  for (auto& one : cases) {
    SCOPED_TRACE(std::string(one.month) + "/" + one.day);
    type(window, "month", one.month), type(window, "day", one.day);
    window->CheckInputField();
    EXPECT_EQ(window->birth_month(), one.sentMonth);
    EXPECT_EQ(window->birth_day(), one.sentDay);
    EXPECT_EQ(decide->interactable(), one.sentMonth != 0 && one.sentDay != 0);
  }
}

// ---------------------------------------------------------------- the first idol

class IdolChoiceTest : public QRVFW::uGUI::ScreenTest {
 protected:
  IdolChoiceTest() {
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    addMasterData(
        R"({"Character":[{"id":1,"unit_id":1,"name":"浜名 汐音"},{"id":2,"unit_id":1},{"id":3,"unit_id":1},
                                   {"id":4,"unit_id":2},{"id":5,"unit_id":2}],
                      "Card":[{"id":11,"rarity":3,"attr":[2],"skill_list":[{"card_lv":5,"text":"上がる"}]}]})");
    CharaSelect::UI::View::Units units(0);
    for (int id = 1; id <= 5; ++id) {
      auto idol = std::make_shared<::HttpRequest::Chara::SvChara>();
      idol->id = id;
      CharaData::update(platform::Shared<::HttpRequest::Chara::SvChara>(idol));
      // Ids 1 and 4 open a new unit, so the first gets idols 1 to 3 and the second 4 and 5.
      if (id == 1 || id == 4) units.push_back(std::make_shared<::HttpRequest::Chara::SvCharaUnitSelect>());
      auto offered = std::make_shared<::HttpRequest::Chara::SvCharaSelect>();
      offered->chara = id;
      offered->card = id + 10;  // all but the first are unknown
      units.back()->list.push_back(offered);
    }
    view = QRVFW::uGUI::Manager::Create<CharaSelect::UI::View>("Prefabs/UI/Tutorial/ui_character_select");
    view->onClickNextScene = {view.get(), [this] { ++decided; }};
    view->SetGroupCharaList(units, {}, {}, "test");
    frames(2);
  }
  // Searched anew on each call, so it gives null once the window has gone.
  static Ref<CharaSelect::ProfDialog::UI::View> window() {
    auto all = QRVFW::uGUI::Manager::Root()->componentsBelow<CharaSelect::ProfDialog::UI::View>();
    return all.empty() ? nullptr : all.front();
  }
  void pressArrow(const char* arrow) {
    window()->node().find(arrow)->componentsBelow<platform::Button>().at(0)->click();
    // Gives the window time to bring in the next idol before anything is read.
    frames(30);
  }

  Ref<CharaSelect::UI::View> view;
  int decided = 0;
};

TEST_F(IdolChoiceTest, AllIdolsIntroduceThemselvesInARound) {
  EXPECT_EQ(view->GetSelectCharaID(), -1);
  EXPECT_EQ(view->GetSelectCardID(), -1);
  // Taps pass an index over all units, counted from 0: index 2 is idol 3. The second tap must
  // change nothing while her window is open.
  view->OnClickChara(2);
  view->OnClickChara(0);  // one window at a time
  EXPECT_EQ(view->GetSelectCharaID(), 3);
  frames(30);
  for (int chara : {4, 5, 1}) {
    pressArrow("arrow_r");
    EXPECT_EQ(view->GetSelectCharaID(), chara);
    // The comparison serves as the page number: 1 for idols 4 and 5, 0 for idol 1 after the round
    // has wrapped.
    EXPECT_EQ(view->GetSelectPage(chara - 1), chara > 3);
  }
  pressArrow("arrow_l");
  EXPECT_EQ(view->GetSelectCardID(), 15);

  window()->BaseWindowView()->GetButton(1)->click();
  EXPECT_EQ(decided, 0);  // not before the window has gone
  frames(30);
  EXPECT_EQ(decided, 1);
  EXPECT_FALSE(window());
}

TEST_F(IdolChoiceTest, HerWindowShowsWhatIsKnownOfHer) {
  view->OnClickChara(0);
  auto& node = window()->node();
  auto stars = node.find("stars")->children();
  // Idol 1 comes with card 11, the only one in the master data, which has rarity 3 and a single
  // skill.
  EXPECT_EQ(std::ranges::count_if(stars, [](auto* star) { return star->active(); }), 3);
  EXPECT_EQ(node.find("about/profile/list")->children().size(), 4u);  // no school
  EXPECT_EQ(node.find("about/status/skills")->children().size(), 1u);
  EXPECT_FALSE(node.find("about/voice")->component<platform::Button>()->interactable());
}

}  // namespace
}  // namespace Vexa::Scenes::Tutorial
