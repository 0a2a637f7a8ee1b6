/*
 * Takes the login cards through their life on a test screen, from hand-made server records to the
 * tap that closes them. Small builders make the records, closes() gives a card a callback that
 * counts in `closed`, and leave() plays the shared ending: an early tap, the prize window if one
 * is due, then two late taps. leave() sets `closed` back to 0, so one test can send several cards
 * through it. The frame counts must leave the animations room to finish.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/rewards/login/birthday_card.h"
#include "game/rewards/login/daily_sheet.h"
#include "game/rewards/login/stamp_card.h"

namespace Vexa::Common::UI::LoginBonus {
namespace {

using ::HttpRequest::Home::SvAddLoginBonus;
using ::HttpRequest::Home::SvLoginBonusPrize;
using ::HttpRequest::Util::SvPrize;
using platform::Node;

std::shared_ptr<SvPrize> coins(int num) {
  auto prize = std::make_shared<SvPrize>();
  prize->type = 2, prize->id = 1, prize->num = num;
  return prize;
}
// The amount follows from the day, so day 3 brings 300.
std::shared_ptr<SvLoginBonusPrize> entry(int day) {
  return std::make_shared<SvLoginBonusPrize>(SvLoginBonusPrize{day, coins(100 * day)});
}
// Days count from 1. `today` isn't checked against `days`, which lets a test ask for day 9 of 7 or
// for day 0.
std::shared_ptr<SvAddLoginBonus> cardOf(int days, int today) {
  auto card = std::make_shared<SvAddLoginBonus>();
  card->today = today;
  for (int day = 1; day <= days; ++day) card->detail_list.push_back(entry(day));
  return card;
}

class LoginTest : public QRVFW::uGUI::ScreenTest {
 protected:
  platform::Callback<> closes() {
    // It counts instead of setting a flag, so a card that closes twice shows up as 2.
    return platform::Callback<>::always([this] { ++closed; });
  }
  static bool shows(const std::string& text) {
    return std::ranges::any_of(QRVFW::uGUI::Manager::Root()->componentsBelow<platform::Text>(),
                               [&](auto& one) { return one->text() == text; });
  }
  static void tapAnywhere(const platform::Ref<Node>& card) {
    card->find("next/button")->component<platform::Button>()->click();
    frames(15);
  }
  // It goes with a tap, once the prize has been seen, and only once.
  void leave(const platform::Ref<Node>& card, bool hasPrize) {
    // The card is still coming in, so this tap must not close it.
    tapAnywhere(card);
    EXPECT_EQ(closed, 0);
    frames(150);
    EXPECT_EQ(shows("報酬獲得"), hasPrize);
    if (hasPrize) press("閉じる");
    frames(30);
    // Two clicks in a row, the second while the card is already going: `closed` must still end at
    // 1.
    card->find("next/button")->component<platform::Button>()->click();
    tapAnywhere(card);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(card);
    closed = 0;
  }
  int closed = 0;
};

// Rows hold seven at most and share one width, so 8 days give 4 and 4, not 7 and 1. 29 days would
// need five rows of 6; the four rows show 24 of them, and the prize of day 29 still comes without
// a cell.
TEST_F(LoginTest, StampCardsHaveRowsOfOneLength) {
  struct {
    int days, today;
    std::vector<int> rows;
    bool hasPrize = true;
  } cards[] = {{7, 7, {7, 0, 0, 0}},        {8, 1, {4, 4, 0, 0}},       {10, 5, {5, 5, 0, 0}},
               {22, 3, {6, 6, 6, 4}},       {28, 28, {7, 7, 7, 7}},     {29, 29, {6, 6, 6, 6}},
               {0, 1, {0, 0, 0, 0}, false}, {7, 9, {7, 0, 0, 0}, false}};
  for (auto& [days, today, rows, hasPrize] : cards) {
    SCOPED_TRACE(std::to_string(days) + " days, today " + std::to_string(today));
    auto card = &Universal::View::Create(cardOf(days, today), "", closes())->node();
    int day = 0;
    for (int row = 0; row < 4; ++row) {
      int shown = 0;
      for (auto& cell : card->find("card/foot/rows/" + std::to_string(row))->children()) {
        // A cell in a hidden row counts as hidden too, whatever its own flag says.
        if (!cell->activeInTree()) continue;
        ++shown;
        EXPECT_EQ(textAt(*cell, "day"), std::to_string(++day));
      }
      EXPECT_EQ(shown, rows[row]);
    }
    leave(card, hasPrize);
  }
}

TEST_F(LoginTest, ABirthdayOfSomebodyUnknownStillHasItsPresent) {
  leave(&Birth::View::Create(cardOf(1, 1), "", closes())->node(), true);
  leave(&Birth::View::Create(cardOf(0, 1), "", closes())->node(), false);
}

TEST_F(LoginTest, TheSheetLeadsOnWhateverTheDay) {
  auto open = [&](const std::shared_ptr<SvAddLoginBonus>& card) {
    return &Regular::View::Create(card, nullptr, 0, 0, nullptr, "", closes())->node();
  };
  auto icon = [](const platform::Ref<Node>& sheet, int day) {
    auto icons = sheet->find("card/days/" + std::to_string(day) + "/icon")->children();
    return std::ranges::count_if(icons, [](auto& icon) { return icon->active(); });
  };
  auto odd = cardOf(9, 8);  // there is no place for these two
  // A missing entry, a day below the first and an entry left at its defaults must not keep the
  // sheet from opening.
  odd->detail_list.push_back(nullptr);
  odd->detail_list.push_back(entry(-3));
  odd->detail_list.push_back(std::make_shared<SvLoginBonusPrize>());
  auto sheet = open(odd);
  EXPECT_EQ(icon(sheet, 7), 1);
  leave(sheet, true);
  leave(open(cardOf(7, 0)), false);

  // The seventh day turns to the next week.
  auto full = cardOf(7, 7);
  // Only day 2 has an entry for the next week, so after the turn place 1 must be empty and place 2
  // must show one icon.
  full->next_detail_list.push_back(entry(2));
  sheet = open(full);
  frames(60);
  EXPECT_EQ(icon(sheet, 1) + icon(sheet, 2), 2);
  frames(60);
  EXPECT_EQ(icon(sheet, 1), 0);
  EXPECT_EQ(icon(sheet, 2), 1);
}

TEST_F(LoginTest, ARecordIsToldBeforeTheDay) {
  auto sheet = &Regular::View::Create(cardOf(7, 3), nullptr, 5, 0, coins(50), "", closes())->node();
  frames(120);
  EXPECT_TRUE(shows("実績達成"));
  EXPECT_FALSE(shows("報酬獲得"));
  press("閉じる");
  frames(40);
  EXPECT_FALSE(shows("実績達成"));
  EXPECT_TRUE(shows("報酬獲得"));
  press("閉じる");
  frames(30);
  tapAnywhere(sheet);
  // Set back at once, since leave() below starts by expecting 0.
  EXPECT_EQ(std::exchange(closed, 0), 1);

  // With 12 left there is no record window, so leave() meets the day's prize first.
  sheet = &Regular::View::Create(cardOf(7, 3), nullptr, 5, 12, coins(50), "", closes())->node();
  EXPECT_EQ(textAt(*sheet, "card/record/left/days"), "12");
  leave(sheet, true);
  sheet = &Regular::View::Create(cardOf(7, 3), nullptr, 0, 0, coins(50), "", closes())->node();
  EXPECT_FALSE(sheet->find("card/record")->active());
}

}  // namespace
}  // namespace Vexa::Common::UI::LoginBonus
